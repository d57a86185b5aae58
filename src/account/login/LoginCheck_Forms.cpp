/*
 * Registers new accounts, gives a guest an e-mail login, asks for a recovery mail and wipes what
 * is stored on the device. Registering and linking share one form: CheckForm tests it,
 * AccountInForm turns it into a request, and the backend answers through a success or a failure
 * handler. UIManager::openWait is raised before each request and has to be lowered on both ways
 * out. The e-mail and password are saved after the backend has agreed. Both tools for wiping end
 * in ClearData.
 */
#include <cstring>
#include <random>

#include "account/login/LoginCheck.h"
#include "account/login/LoginCheck.inl"
#include "account/session/BackendManager.h"
#include "content/FileUpdateMgr.h"
#include "engine/core/Log.h"
#include "engine/net/BackendClient.h"
#include "engine/storage/Credentials.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/SaveFile.h"
#include "engine/text/Hash.h"
#include "engine/text/Unicode.h"
#include "engine/ui/InputField.h"
#include "rules/Names.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/UI_PopCom.h"
#include "ui/settings/UI_LinkAccount.h"

namespace MyGame {

using namespace engine;

// Takes the key of a term, not a text for the player, and looks it up in LG.
static void Tell(const char* term, Prompt kind) { UIManager::uiManager->CallPrompt(LG::St(term), kind); }

// ---- what registering and linking have in common

bool LoginCheck::CheckForm()
{
    const std::string &email = email_regId->GetText(), &password = email_regPassword->GetText();
    // The first fault decides the prompt. The empty tests stand before the finer ones, which an
    // empty text would fail as well: without them a missing e-mail would be reported as a
    // malformed one.
    const char* wrong = email.empty()                                  ? "L_lgn_zh"
                        : email.find('@') == email.npos                ? "L_lgn_maer"
                        : password.empty()                             ? "L_lgn_mm"
                        : Length16(password) < Rules::shortestPassword ? "L_lgn_cder"
                                                                       : nullptr;
    if (wrong) Tell(wrong, Prompt::brief);
    return !wrong;
}

// Accounts need a name of their own before the player has chosen one.
EmailAccount LoginCheck::AccountInForm() const
{
    // "QP" is no prefix: it joins the pool, which then has 64 characters. Q and P are in it twice,
    // so each is drawn with a chance of 2 in 64 and the others with 1 in 64.
    return {email_regId->GetText(), email_regPassword->GetText(), GetRandomString(12, true, true, true, false, "QP")};
}

std::string LoginCheck::GetRandomString(int length, bool useNum, bool useLow, bool useUpp, bool useSpe,
                                        std::string custom)
{
    std::string pool = std::move(custom);
    if (useNum) pool += "0123456789";
    if (useLow) pool += "abcdefghijklmnopqrstuvwxyz";
    if (useUpp) pool += "ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    if (useSpe) pool += R"(!"#$%&'()*+,-./:;<=>?@[\]^_`{|}~)";
    // Without this the upper bound below, size minus one, would wrap round to a huge number and
    // the draw would read outside the pool.
    if (pool.empty()) return "";

    uint32_t seed = 0;
    // The temporary bytes live until the end of the statement, so they can be copied straight out
    // of it.
    std::memcpy(&seed, SecretBytes(sizeof seed).data(), sizeof seed);
    std::mt19937 generator(seed);
    // Both bounds are included, hence the minus one.
    std::uniform_int_distribution<size_t> draw(0, pool.size() - 1);
    // The size is compared as an int so that a length of zero or less gives an empty text.
    // Compared unsigned, a negative length would count as enormous.
    std::string text;
    while (int(text.size()) < length) text += pool[draw(generator)];
    return text;
}

// Its owner may want to log in with it. The lobby has no form for that.
void LoginCheck::OfferTakenEmail()
{
    if (!email_id) return;
    // The password typed for the new account is not carried over, as the address belongs to an
    // account that already has its own.
    email_id->SetText(email_regId->GetText());
    email_password->SetText("");
}

// ---- a new account

void LoginCheck::Btn_OpenRegisterPannle()
{
    // A registration during the way to the lobby would change the account under a login that has
    // already succeeded.
    if (startToLobby) return LogError("Same To Lobby");
    loginWithEmailPannle->SetActive(false);
    registerPannel->SetActive(true);
    UIManager::uiManager->SetChildOpenPannel(*registerPannel);
}

void LoginCheck::Btn_CloseRegisterPannle()
{
    loginWithEmailPannle->SetActive(true);
    UIManager::uiManager->SetChildOpenPannel(*Login);
    UIManager::uiManager->SetChildClosePannel(*registerPannel);
}

void LoginCheck::Btn_Register()
{
    if (startToLobby) return LogError("Same To Lobby");
    if (!CheckForm()) return;

    UIManager::openWait = true;
    BackendClient::Register(AccountInForm(), CallbackTo(&LoginCheck::OnRegisterSuccess),
                            CallbackTo(&LoginCheck::OnRegisterFailure));
}

// The form is saved only now: one that is refused must not take the place of a login that works.
void LoginCheck::OnRegisterSuccess(const LoginResult& result)
{
    // The form is read a second time here, so it must still hold what Btn_Register sent.
    BackendManager::SaveAccount(email_regId->GetText(), email_regPassword->GetText());
    BackendManager::userName = BackendManager::backendID = result.accountId;
    BackendManager::me->anonymousMode = false;
    ForgetOtherProviders();
    StartRoutine(OnRegisterSuccessIE());
}

Routine LoginCheck::OnRegisterSuccessIE()
{
    UIManager::openWait = false;
    // From here Btn_Register and Btn_OpenRegisterPannle refuse to work, even while the player is
    // still reading the terms.
    startToLobby = true;
    registerPannel->SetActive(false);
    mp_tiaokuan->SetActive(true);
    // Waits for the panel of the terms to be switched off itself.
    co_await Until([this] { return !mp_tiaokuan->IsActiveSelf(); });

    // The routine ends here, but the login does not: IDCardCheking carries it on once the identity
    // form has been answered.
    if (b_needIDCard) {
        CallIdCardPannel();
        co_return;
    }
    Tell("L_lgn_mok", Prompt::lasting);
    // Where no identity is asked for, 20 is stored as the age. It lies above 17, so
    // GetCheckUserAge would not treat the player as a minor.
    BackendManager::me->SetUserAge("20");
    ShowWaitAni(true);
    LoginSet();
}

void LoginCheck::OnRegisterFailure(const BackendError& error)
{
    ShowWaitAni(false);
    UIManager::openWait = false;
    // The waits are ended before this return, otherwise the player would be left behind them.
    if (error.message == storageFailure) return;  // has a notice of its own
    if (error.message == "Cannot resolve destination host") return Tell("L_er_network", Prompt::lasting);
    // Errors are told apart by their exact text, so these strings must match the client's. An
    // unknown one gets the general prompt, and a taken address goes on below to the login form.
    if (error.message != "Email address not available") return Tell("L_lgn_samec", Prompt::lasting);

    Tell("L_lgn_samem", Prompt::lasting);
    OfferTakenEmail();
    ShowHideReBackButton(true);
}

// ---- an e-mail for the guest who is logged in

void LoginCheck::Btn_BlindEmail()
{
    // Unlike Btn_Register this does not look at startToLobby, as the guest it serves is logged in
    // already.
    if (!CheckForm()) return;

    UIManager::openWait = true;
    BackendClient::AddEmailLogin(AccountInForm(), CallbackTo(&LoginCheck::OnAddSuccess),
                                 CallbackTo(&LoginCheck::OnAddFailure));
}

void LoginCheck::OnAddSuccess(const Done&)
{
    UIManager::openWait = false;
    BackendManager::SaveAccount(email_regId->GetText(), email_regPassword->GetText());
    Tell("L_lgn_linkok", Prompt::lasting);
    Preferences::SetInt("anonymousModeGameTime", 0);
    BackendManager::me->anonymousMode = false;
    // The lobby has a link button that must follow the new state. It is updated after
    // anonymousMode has changed.
    if (LobbyManager::me) {
        UI_LinkAccount::me->SetLinkButtonShow();
        BackendManager::me->ErrorToRetrun(false);
    }
    UIManager::uiManager->SetChildClosePannel(*object);
}

void LoginCheck::OnAddFailure(const BackendError& error)
{
    UIManager::openWait = false;
    if (error.message == storageFailure) return;  // has a notice of its own
    if (error.message == "Email address not available") {
        UIManager::CallOverPop(LG::St("L_lgn_linksame"), LG::St("L_queding"));
        // The form stays open, so that another address can be tried.
        return OfferTakenEmail();
    }
    if (error.message != "User already linked to a different account") {
        // The player reads of a network problem in either case. The log keeps the real message
        // when it was something else.
        if (error.message != "Cannot resolve destination host") LogError(error.message);
        return Tell("L_er_network", Prompt::lasting);
    }

    // An account that is already linked is no guest's, so the state ends up much as after a
    // success. The typed e-mail and password are not saved, as the backend has refused them.
    BackendManager::me->anonymousMode = false;
    if (registerPannel) registerPannel->SetActive(false);
    UIManager::uiManager->SetChildClosePannel(*object);
    if (LobbyManager::me) UI_LinkAccount::me->SetLinkButtonShow();
    if (b_needIDCard && BackendManager::me->_userAge <= 0) CallIdCardPannel();
    UIManager::CallOverPop(LG::St("L_youkeyiblindmail"), LG::St("L_queding"));  // last, so that it lies on top
}

// ---- a forgotten password

void LoginCheck::SendRecoveryEmail()
{
    const std::string& email = email_id->GetText();
    if (email.empty()) return Tell("L_lgn_backm", Prompt::brief);
    if (email.find('@') == email.npos) return Tell("L_lgn_maer", Prompt::brief);
    // This call also counts the attempt, so it stands after the checks of the address: a typing
    // error costs nothing. Five requests a day pass and the sixth is refused. A request that fails
    // later has still been counted.
    if (ToDayCountOver("SendRecoveryEmail", "SendRecoveryEmailDate", 5, false))
        return Tell("L_todayismax", Prompt::brief);

    UIManager::openWait = true;
    BackendClient::SendRecoveryEmail(email, serverID, CallbackTo(&LoginCheck::SendEmailSuccess),
                                     CallbackTo(&LoginCheck::SendEmailFailure));
}

// The local backend sends no mail: it leaves the new password in a file.
void LoginCheck::SendEmailSuccess(const Done&)
{
    UIManager::openWait = false;
    ForgetWrongPasswords(email_id->GetText());
    const std::string outbox = Files::Where().data + "/backend/outbox.txt";
    // The path of the outbox is put into the message, so that the player can find the new
    // password.
    UIManager::CallOverPop(UIManager::ReplaceF1(LG::St("L_lgn_mimachongz"), outbox), LG::St("L_queding"));
    ShowHideReBackButton(false);
}

void LoginCheck::SendEmailFailure(const BackendError& error)
{
    Log(error.message);
    UIManager::openWait = false;
    if (error.message == storageFailure) return;  // has a notice of its own
    if (error.message == "User not found") return Tell("L_lgn_nomm", Prompt::lasting);
    // A message that does not name the backend is told as a network problem. One that does is
    // shown with the name replaced.
    if (error.message.find(backendProduct) == std::string::npos) return Tell("L_er_network", Prompt::lasting);
    // Players read no product's name.
    UIManager::uiManager->CallPrompt(ReplaceAll(error.message, backendProduct, "VIVIVEZODOZADUR"), Prompt::lasting);
}

// ---- tools

void LoginCheck::Btn_ClearAllData()
{
    UI_PopCom::me->CallPopCom(LG::St("L_lgn_czhuxiao"), LG::St("L_lgn_zhuxiao"));
    // Nothing is deleted before the player confirms.
    UI_PopCom::me->OnOK(*this, [this] { ClearData(true); });
}

void LoginCheck::ClearData(bool b_errorToReturn)
{
    Preferences::DeleteAll();
    Credentials::Delete("account");
    // Save files have to be deleted by their keys, as clearing the preferences does not name them.
    // A new one that should vanish with the account belongs in this list.
    for (const char* key : {"saveByte", "saveByteSign", "selectTeamID", "pickWestGateX"}) SaveFile::Delete(key);
    if (b_errorToReturn) BackendManager::me->ErrorToRetrun(true);
}

void LoginCheck::Btn_FixClient()
{
    UI_PopCom::me->CallPopCom(LG::St("L_lgn_fixclient"), LG::St("L_xiufukehuduan"));
    UI_PopCom::me->OnOK(*this, [this] { StartRoutine(FixClientIE(true)); });
}

void LoginCheck::ClearAllDwonLoadFiles() { StartRoutine(FixClientIE(false)); }

// One file a moment, so that the wait can be seen to go on.
Routine LoginCheck::FixClientIE(bool b_errorToReturn)
{
    UIManager::openWait = true;
    const std::string downloads = FileUpdateMgr::FileSaveDirectory();
    // The download folder itself comes first, then the folders in it, whose names need its path in
    // front.
    std::vector<std::string> folders{downloads};
    for (const std::string& folder : Files::ListFolders(downloads)) folders.push_back(downloads + "/" + folder);
    for (const std::string& folder : folders)
        for (const std::string& file : Files::ListFiles(folder)) {
            Files::Delete(folder + "/" + file);
            // The pause sets a lower limit for the whole: 500 files take at least five seconds.
            co_await Seconds(0.01f);
        }
    Files::Delete(downloads);
    // This is the class's own FileSaveDirectory, not the one of FileUpdateMgr used above, so the
    // patch needs a deletion of its own.
    if (const std::string patch = FileSaveDirectory() + "/" + patchFileName; Files::Exists(patch)) {
        Files::Delete(patch);
        co_await Seconds(0.01f);
    }

    UIManager::openWait = false;
    Log("老的更新文件删除完毕！！");  // the old downloads are gone
    // Preferences and the saved login go in both cases. The flag decides merely whether
    // ErrorToRetrun follows, which is why this comes last.
    ClearData(b_errorToReturn);
}

}  // namespace MyGame
