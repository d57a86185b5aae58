/*
 * Runs the login from the start of its scene to the request for the server. OnStarted prepares the
 * shared managers, then AwakeIE resumes a kept login or lets the player choose; the guest and the
 * e-mail way both end in OnLoginSuccess or OnLoginFailure. Success passes the terms and the age
 * check before LoginSet, while failure tries again, explains itself or reports a ban. The flags
 * startToLobby and loginSeting keep later steps from running twice, and anonymousMode tells a
 * retry which way was tried last.
 */
#include "account/login/LoginCheck.h"

#include <algorithm>

#include "account/login/LoginCheck.inl"
#include "account/login/LoginDataManager.h"
#include "account/session/BackendManager.h"
#include "content/BundleManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/net/BackendClient.h"
#include "engine/services/Device.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/SaveFile.h"
#include "engine/text/Numbers.h"
#include "engine/text/Times.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "rules/Names.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/UI_PopCom.h"

namespace MyGame {

using namespace engine;

Ref<LoginCheck> LoginCheck::me;
std::string LoginCheck::downCheckVersionLog;
std::string LoginCheck::downUpdateLog;

// What only the login scene has is optional.
const Class<LoginCheck> LoginCheck::listed =
    Class<LoginCheck>("LoginCheck")
        .Static("me", &LoginCheck::me)
        .Static("downCheckVersionLog", &LoginCheck::downCheckVersionLog)
        .Static("downUpdateLog", &LoginCheck::downUpdateLog)
        .Field("serverID", &LoginCheck::serverID)
        .Field("b_needIDCard", &LoginCheck::b_needIDCard)
        .Field("b_usePlatformIAP", &LoginCheck::b_usePlatformIAP)
        .Field("b_closeAD", &LoginCheck::b_closeAD)
        .Field("b_closePurchase", &LoginCheck::b_closePurchase)
        .Field("b_closeHotFix", &LoginCheck::b_closeHotFix)
        .Field("b_lobbyAndDataNotUseBundle", &LoginCheck::b_lobbyAndDataNotUseBundle)
        .Field("patchKey", &LoginCheck::patchKey)
        .Field("AddressOver", &LoginCheck::AddressOver)
        .Field("startToLobby", &LoginCheck::startToLobby)
        .Field("email_regId", &LoginCheck::email_regId)
        .Field("email_regPassword", &LoginCheck::email_regPassword)
        .Optional("loginDataManager", &LoginCheck::loginDataManager)
        .Optional("bundleManagerCach", &LoginCheck::bundleManagerCach)
        .Optional("loginPannel", &LoginCheck::loginPannel)
        .Optional("canEmptyLoginPannel", &LoginCheck::canEmptyLoginPannel)
        .Optional("btn_bigAnonymous", &LoginCheck::btn_bigAnonymous)
        .Optional("loginAndRegis", &LoginCheck::loginAndRegis)
        .Optional("loginWithEmailPannle", &LoginCheck::loginWithEmailPannle)
        .Optional("Login", &LoginCheck::Login)
        .Optional("email_id", &LoginCheck::email_id)
        .Optional("email_password", &LoginCheck::email_password)
        .Optional("btn_anonymous", &LoginCheck::btn_anonymous)
        .Optional("btn_reback", &LoginCheck::btn_reback)
        .Optional("registerPannel", &LoginCheck::registerPannel)
        .Optional("btnBox", &LoginCheck::btnBox)
        .Optional("btn_clear", &LoginCheck::btn_clear)
        .Optional("tx_clientVersion", &LoginCheck::tx_clientVersion)
        .Optional("tx_serverVersion", &LoginCheck::tx_serverVersion)
        .Optional("loadNetWorkPannel", &LoginCheck::loadNetWorkPannel)
        .Optional("checkBarSlider", &LoginCheck::checkBarSlider)
        .Optional("mp_tiaokuan", &LoginCheck::mp_tiaokuan)
        .Optional("idCardCheckP", &LoginCheck::idCardCheckP)
        .Optional("InputName", &LoginCheck::InputName)
        .Optional("inputID", &LoginCheck::inputID)
        .Optional("btn_goIdCardCheck", &LoginCheck::btn_goIdCardCheck)
        .Optional("less18AgePannel", &LoginCheck::less18AgePannel)
        .Operation("Btn_AnonyMousLogin", &LoginCheck::Btn_AnonyMousLogin)
        .Operation("Btn_Login", &LoginCheck::Btn_Login)
        .Operation("CheckEmptyActive", &LoginCheck::CheckEmptyActive)
        .Operation("Btn_CloseForms", &LoginCheck::Btn_CloseForms)
        .Operation("Btn_OpenRegisterPannle", &LoginCheck::Btn_OpenRegisterPannle)
        .Operation("Btn_CloseRegisterPannle", &LoginCheck::Btn_CloseRegisterPannle)
        .Operation("Btn_Register", &LoginCheck::Btn_Register)
        .Operation("Btn_BlindEmail", &LoginCheck::Btn_BlindEmail)
        .Operation("SendRecoveryEmail", &LoginCheck::SendRecoveryEmail)
        .Operation("Btn_ClearAllData", &LoginCheck::Btn_ClearAllData)
        .Operation("Btn_FixClient", &LoginCheck::Btn_FixClient)
        .Operation("Btn_Less18AgeOK", &LoginCheck::Btn_Less18AgeOK)
        .Operation("Btn_AcceptTerms", &LoginCheck::Btn_AcceptTerms);

// ---- the start

void LoginCheck::OnCreated()
{
    me = *this;
    // An operator's own title only counts for what the lobby asks.
    const auto saved = SaveFile::Load<std::string>("BackendSettings_TitleId");
    // In the lobby an empty saved title changes nothing: the client keeps the title it already
    // has.
    if (!LobbyManager::me)
        BackendClient::SetTitleId(serverID);
    else if (!saved.empty())
        BackendClient::SetTitleId(saved);
}

void LoginCheck::OnStarted()
{
    UIManager::openWait = false;
    if (tx_clientVersion) tx_clientVersion->text = Device::Application().version;
    // This component can also exist beside a LobbyManager. The player is logged in by then, so
    // nothing below may run: it would start a second login.
    if (LobbyManager::me) {
        // The build decides this once, in the login scene.
        if (BackendManager::me) b_needIDCard = BackendManager::me->b_needIDCard;
        return;
    }

    // The last session may have ended in a battle.
    SetTimeScale(1);
    Device::Screen().b_neverSleeps = false;
    // A manager that already exists is kept, and with it the loginResult that AwakeIE looks for.
    if (!LoginDataManager::me) loginDataManager->Copy();
    if (!BundleManager::me) bundleManagerCach->Copy();
    StartRoutine(AwakeIE());
}

Routine LoginCheck::AwakeIE()
{
    b_postGetOver = false;
    ShowHideLoginPannle(false);
    co_loadNetWork = StartRoutine(WaitingBar());
    // Both are used without a test from here on, also by the login calls that follow.
    co_await Until([] { return BackendManager::me && LoginDataManager::me; });

    // Held in a local: OnLoginSuccess resets the one in LoginDataManager while it still reads the
    // result it was given.
    if (const auto kept = LoginDataManager::me->loginResult) {
        ShowWaitAni(true);
        OnLoginSuccess(*kept);
        co_return;
    }
    AwakeSet();
    const bool b_ownWish = Preferences::GetInt("frmSignOut") == 1;
    // The guest login starts by itself only on the Google platform, with no saved account and no
    // sign-out by the player's own wish. After such a sign-out the player has to choose;
    // OnLoginSuccessIE clears the mark at the next login.
    if (BundleManager::me->b_isGooglePlatform && !b_ownWish && !BackendManager::LoadAccount())
        btn_bigAnonymous->GetBelow<Button>()->Press();
}

// ---- the two ways to log in

void LoginCheck::Btn_AnonyMousLogin()
{
    ShowWaitAni(true);
    loginWithEmailPannle->SetActive(false);
    LoginWithAnonyMode(true);
}

// The same device always reaches the same account.
void LoginCheck::LoginWithAnonyMode(bool b_creatNew)
{
    // Recorded before the call, because ReLogin reads it to repeat the same kind of login.
    BackendManager::me->anonymousMode = true;
    Log("LoginCheck - LoginWithAnonyMode called");
    BackendClient::LoginWithCustomId(BackendManager::me->GetDeviceID(), b_creatNew,
                                     CallbackTo(&LoginCheck::OnLoginSuccess), CallbackTo(&LoginCheck::OnLoginFailure));
}

// Wrong passwords are counted for each address.
constexpr int passwordsADay = 6;
static std::string CountKey(const std::string& email) { return email + "_errPass_Count"; }
static std::string DayKey(const std::string& email) { return email + "_errPass_Day"; }

// The day may stay, since ToDayCountOver looks at it only when the count is full.
void LoginCheck::ForgetWrongPasswords(const std::string& email) { SaveFile::Delete(CountKey(email)); }

void LoginCheck::Btn_Login()
{
    btn_clear->object->SetActive(true);
    if (startToLobby) {
        Log("Same To Lobby");
        return;
    }

    const std::string &email = email_id->GetText(), &password = email_password->GetText();
    const char* wrong = email.empty()                                  ? "L_lgn_zh"
                        : password.empty()                             ? "L_lgn_mm"
                        : Length16(password) < Rules::shortestPassword ? "L_lgn_cder"
                                                                       : nullptr;
    // The first fault found decides the message: a missing address comes before a missing
    // password, and that before a short one. Nothing is sent, so none of these uses up a try.
    if (wrong) {
        UIManager::uiManager->CallPrompt(LG::St(wrong), Prompt::brief);
        CheckEmptyActive();
        return;
    }
    // The last argument, true, only asks. A try is counted in OnLoginFailure, once the backend has
    // refused the password; after six of them on one day the next press ends here.
    if (ToDayCountOver(CountKey(email), DayKey(email), passwordsADay, true)) {
        ShowWaitAni(false);
        UIManager::uiManager->CallPrompt(LG::St("L_todayismax"), Prompt::brief);
        return;
    }

    ShowWaitAni(true);
    loginWithEmailPannle->SetActive(false);
    LoginWithEmailAddress();
}

void LoginCheck::LoginWithEmailAddress()
{
    BackendManager::me->anonymousMode = false;
    Log("LoginCheck - LoginWithEmailAddress called");
    // Reads the input fields at the moment of the call, also when ReLogin repeats it.
    // OnEmailLoginSuccess reads them again to save the account, so their text must not change
    // before the answer.
    BackendClient::LoginWithEmail(email_id->GetText(), email_password->GetText(),
                                  CallbackTo(&LoginCheck::OnEmailLoginSuccess),
                                  CallbackTo(&LoginCheck::OnLoginFailure));
}

// The login is saved only now: a mistyped one must take neither the place of one that works nor the guest's button.
void LoginCheck::OnEmailLoginSuccess(const LoginResult& result)
{
    const std::string& email = email_id->GetText();
    BackendManager::SaveAccount(email, email_password->GetText());
    ForgetWrongPasswords(email);
    b_withEmail = true;
    OnLoginSuccess(result);
}

// Tells whether the count under countKey is full for today and, unless b_notAdd is set, adds one
// try. With _maxCount 6 a stored 5 becomes 6 and the call still returns false; the next call on
// that day returns true and writes nothing.
bool LoginCheck::ToDayCountOver(const std::string& countKey, const std::string& dateKey, int _maxCount, bool b_notAdd)
{
    const std::string today = PrintTime(LocalNow(), "yyyy-MM-dd");
    const int count = SaveFile::Load<int>(countKey);
    const bool b_full = count >= _maxCount;
    // A full count blocks only on the day stored with it. The day is local, so the block ends at
    // the player's midnight.
    if (b_full && SaveFile::Load<std::string>(dateKey) == today) return true;
    if (b_notAdd) return false;

    SaveFile::Save(dateKey, today);
    SaveFile::Save(countKey, b_full ? 0 : count + 1);
    return false;
}

// ---- logged in

void LoginCheck::OnLoginSuccess(const LoginResult& result)
{
    Log("LoginCheck - OnLoginSuccess called");
    Log("LoginCheck - OnLoginSuccess - result is null: False");
    Log("LoginCheck - OnLoginSuccess - startToLobby: " + PrintNumber(startToLobby));
    if (startToLobby) {
        Log("startToLobby");
        return;
    }
    ForgetOtherProviders();
    // Used up here: a result left behind would log the player in again the next time AwakeIE runs.
    LoginDataManager::me->loginResult.reset();
    BackendManager::userName = BackendManager::backendID = result.accountId;
    Log("LoginCheck - Set BackendId: " + result.accountId);
    Log("LoginCheck - NewlyCreated: " + PrintNumber(result.b_newlyCreated));
    // Only the flag goes into the routine, which may wait for the player longer than the reference
    // to the result is valid.
    StartRoutine(OnLoginSuccessIE(result.b_newlyCreated));
}

Routine LoginCheck::OnLoginSuccessIE(bool newlyCreated)
{
    Log("LoginCheck - OnLoginSuccessIE - newlyCreated: " + PrintNumber(newlyCreated));
    if (newlyCreated) {
        Log("LoginCheck - Showing terms for new account");
        mp_tiaokuan->SetActive(true);
        // The panel itself is the signal: Btn_AcceptTerms hides it, and until then a new account
        // gets no further.
        co_await Until([this] { return !mp_tiaokuan->IsActiveSelf(); });
        Log("LoginCheck - Terms accepted");
    }
    loginWithEmailPannle->SetActive(false);
    Preferences::SetInt("frmSignOut", 0);
    _reloginCount = 0;
    // From here on Btn_Login and OnLoginSuccess return at once, so a late press or a second answer
    // cannot start the entry again.
    startToLobby = true;
    Log("LoginCheck - Calling CheckAgeGoLogin");
    CheckAgeGoLogin();
}

// ReLogin repeats nothing while one of these marks is above 0, so a login by device or e-mail has
// to clear them.
void LoginCheck::ForgetOtherProviders()
{
    Preferences::SetInt("loginWithGoogle", 0);
    Preferences::SetInt("loginWithFacebook", 0);
}

void LoginCheck::Btn_AcceptTerms() { mp_tiaokuan->SetActive(false); }

void LoginCheck::CheckAgeGoLogin()
{
    if (b_needIDCard) {
        StartRoutine(GetCheckUserAge(false));
        return;
    }
    // No age is asked for on this path, so a fixed 99 is stored before the login goes on.
    BackendManager::me->_userAge = 99;
    LoginSet();
}

void LoginCheck::LoginSet()
{
    // The guard is set before any work, so a second call asks for no second server.
    if (loginSeting) return;
    loginSeting = true;
    Log("LoginCheck - LoginSet called");

    BackendManager& backend = *BackendManager::me;
    backend.SetLocalDeviceID(backend.GetDeviceID());
    // With b_closeHotFix set AddressLoad is not called, so AddressOver has to be set by hand; code
    // that waits for it would otherwise wait without end.
    if (b_closeHotFix)
        AddressOver = true;
    else
        AddressLoad();
    backend.GetServer_GetPost();
}

// ---- not logged in

void LoginCheck::OnLoginFailure(const BackendError& error)
{
    // The report has to begin with the message; what follows it is the details. A report shorter
    // than the message would make substr throw.
    const std::string details = error.Report().substr(error.message.size());
    Log("LoginCheck - OnLoginFailure called");
    Log("LoginCheck - Error message: " + (error.message.empty() ? "NULL" : error.message));
    Log("LoginCheck - Error details: " + (details.empty() ? "NULL" : details));
    Log("LoginCheck - Full error: " + error.Report());
    Log("登入失败：" + error.message);  // the login has failed

    // The player is told what is wrong with the files; the password has nothing to do with it.
    if (error.message == storageFailure) {
        ShowWaitAni(false);
        return AwakeSet();
    }

    constexpr std::string_view badConnection[] = {"Failed to receive data", "Unable to complete SSL connection",
                                                  "Cannot connect to destination host"};
    const bool b_mayPass = std::ranges::find(badConnection, error.message) != std::end(badConnection);
    // Counting from 0, failures one to five each start another login and the sixth goes on to
    // NetworkEnd. OnLoginSuccessIE sets the count back to 0, so the next login has all five again.
    if (b_mayPass && _reloginCount < 5) {
        ReLogin();
        return Log("自动重试：" + std::to_string(++_reloginCount));  // tries again by itself
    }
    // A host name that cannot be resolved is not tried again; the player hears of it at once.
    if (b_mayPass || error.message == "Cannot resolve destination host") return NetworkEnd();
    if (error.message == "The account making this request is currently banned") return GetUserBanAndShowPop(error);

    FailureSet();
    if (error.message == "User not found") {
        UIManager::uiManager->CallPrompt(LG::St("L_lgn_nomm"), Prompt::lasting);
        const auto saved = BackendManager::LoadAccount();
        // The data is cleared only when the unknown address is the saved one. Another address that
        // was merely mistyped leaves the saved login as it is.
        if (!saved || saved->first != email_id->GetText()) return;
        ClearData(false);
        return ShowHideGuestButtons(true);
    }
    const std::string& email = email_id->GetText();
    // Only a refused password uses up one of the day's tries; other errors leave the count alone.
    if (error.message == "Invalid email address or password")
        ToDayCountOver(CountKey(email), DayKey(email), passwordsADay, false);
    UIManager::uiManager->CallPrompt(LG::St("L_lgn_nomc"), Prompt::lasting);
    ShowHideReBackButton(true);
}

// The login that has failed, once more: who typed an e-mail must not end up in the device's guest account.
void LoginCheck::ReLogin()
{
    if (Preferences::GetInt("loginWithGoogle") > 0 || Preferences::GetInt("loginWithFacebook") > 0) return;
    if (BackendManager::me->anonymousMode)
        LoginWithAnonyMode(true);
    else
        LoginWithEmailAddress();
}

void LoginCheck::NetworkEnd()
{
    ShowWaitAni(false);
    // The same step AwakeIE takes when no login was kept, so the player can begin again.
    AwakeSet();
    UIManager::uiManager->CallPrompt(LG::St("L_er_network"), Prompt::lasting);
}

void LoginCheck::GetUserBanAndShowPop(const BackendError& error)
{
    std::string ban_reason, ban_expires;  // the last of several
    for (const auto& [reason, expires] : error.details) {
        ban_reason = reason;
        // back() needs at least one entry. When no reason brings an expiry, ban_expires stays
        // empty and the help text is shown in place of a day and a reason.
        if (!expires.empty()) ban_expires = expires.back();
    }
    const std::string rest = ban_expires.empty()
                                 ? LG::St("L_ban_help")
                                 : LG::St("L_ban_maxday") + ban_expires + LG::St("L_ban_reson") + ban_reason;
    UI_PopCom::me->CallForcePopCom(LG::St("L_ban_des") + rest, LG::St("L_queding"));
    // Unlike the other failures, a ban waits for the player's OK before FailureSet and ClearData
    // run, so the message is read first.
    UI_PopCom::me->OnOK(*this, [this] {
        FailureSet();
        ClearData(true);
    });
}

}  // namespace MyGame
