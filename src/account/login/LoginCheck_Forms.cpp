#include "account/login/LoginCheck.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "content/FileUpdateMgr.h"
#include "engine/core/Log.h"
#include "engine/net/BackendClient.h"
#include "engine/storage/Credentials.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/SaveFile.h"
#include "engine/text/Hash.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/UI_PopCom.h"
#include "ui/settings/UI_LinkAccount.h"

namespace MyGame {

using namespace engine;

static void Tell(const char* term, Prompt kind) { UIManager::uiManager->CallPrompt(LG::St(term), kind); }

// ---- what registering and linking have in common

bool LoginCheck::CheckForm()
{
    const std::string &email = email_regId->GetText(), &password = email_regPassword->GetText();
    const char* wrong = email.empty()                   ? "L_lgn_zh"
                        : email.find('@') == email.npos ? "L_lgn_maer"
                        : password.empty()              ? "L_lgn_mm"
                        : password.size() < 6           ? "L_lgn_cder"
                                                        : nullptr;
    if (wrong) Tell(wrong, Prompt::brief);
    return !wrong;
}

// Accounts need a name of their own before the player has chosen one.
static std::string RandomUserName()
{
    constexpr std::string_view signs = "QP0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";
    std::string name = SecretBytes(12);
    for (char& sign : name) sign = signs[static_cast<unsigned char>(sign) % signs.size()];
    return name;
}

// ---- a new account

void LoginCheck::Btn_OpenRegisterPannle()
{
    if (startToLobby) return LogError("Same To Lobby");
    loginWithEmailPannle->SetActive(false);
    registerPannel->SetActive(true);
    UIManager::uiManager->SetChildOpenPannel(*registerPannel);
}

void LoginCheck::Btn_CloseRegisterPannle()
{
    UIManager::uiManager->SetChildClosePannel(*registerPannel);
    loginWithEmailPannle->SetActive(true);
    UIManager::uiManager->SetChildOpenPannel(*loginWithEmailPannle);
}

void LoginCheck::Btn_Register()
{
    if (startToLobby) return LogError("Same To Lobby");
    if (!CheckForm()) return;

    UIManager::openWait = true;
    BackendManager& backend = *BackendManager::me;
    BackendClient::Register(
        {email_regId->GetText(), email_regPassword->GetText(), RandomUserName()},
        backend.WhileThisLasts(*this, [this](const LoginResult& result) { OnRegisterSuccess(result); }),
        backend.WhileThisLasts(*this, [this](const BackendError& error) { OnRegisterFailure(error); }));
}

void LoginCheck::OnRegisterSuccess(const LoginResult& result)
{
    BackendManager::SaveAccount(email_regId->GetText(), email_regPassword->GetText());
    BackendManager::userName = BackendManager::backendID = result.accountId;
    StartRoutine(OnRegisterSuccessIE());
}

Routine LoginCheck::OnRegisterSuccessIE()
{
    UIManager::openWait = false;
    startToLobby = true;
    registerPannel->SetActive(false);
    mp_tiaokuan->SetActive(true);
    co_await Until([this] { return !mp_tiaokuan->IsActiveSelf(); });

    if (b_needIDCard) {
        CallIdCardPannel();
        co_return;
    }
    Tell("L_lgn_mok", Prompt::lasting);
    BackendManager::me->SetUserAge("20");
    ShowWaitAni(true);
    LoginSet();
}

void LoginCheck::OnRegisterFailure(const BackendError& error)
{
    ShowWaitAni(false);
    UIManager::openWait = false;
    if (error.message == "Cannot resolve destination host") return Tell("L_er_network", Prompt::lasting);
    if (error.message != "Email address not available") return Tell("L_lgn_samec", Prompt::lasting);

    Tell("L_lgn_samem", Prompt::lasting);
    email_id->SetText(email_regId->GetText());
    email_password->SetText("");
    ShowHideReBackButton(true);
}

// ---- an e-mail for the guest who is logged in

void LoginCheck::Btn_BlindEmail()
{
    if (!CheckForm()) return;

    UIManager::openWait = true;
    BackendManager& backend = *BackendManager::me;
    BackendClient::AddEmailLogin(
        {email_regId->GetText(), email_regPassword->GetText(), RandomUserName()},
        backend.WhileThisLasts(*this, [this](const Done&) { OnAddSuccess(); }),
        backend.WhileThisLasts(*this, [this](const BackendError& error) { OnAddFailure(error); }));
}

void LoginCheck::OnAddSuccess()
{
    UIManager::openWait = false;
    BackendManager::SaveAccount(email_regId->GetText(), email_regPassword->GetText());
    BackendManager::me->anonymousMode = false;
    Tell("L_lgn_linkok", Prompt::lasting);
    UIManager::uiManager->SetChildClosePannel(*object);
    if (!LobbyManager::me) return;
    UI_LinkAccount::me->SetLinkButtonShow();
    BackendManager::me->ErrorToRetrun(false);
}

void LoginCheck::OnAddFailure(const BackendError& error)
{
    UIManager::openWait = false;
    if (error.message == "Email address not available") {
        UIManager::CallOverPop(LG::St("L_lgn_linksame"), LG::St("L_queding"));
        return;
    }
    if (error.message != "User already linked to a different account") {
        LogError(error.Report());
        return Tell("L_er_network", Prompt::lasting);
    }

    BackendManager::me->anonymousMode = false;
    UIManager::CallOverPop(LG::St("L_youkeyiblindmail"), LG::St("L_queding"));
    UIManager::uiManager->SetChildClosePannel(*object);
    if (LobbyManager::me) UI_LinkAccount::me->SetLinkButtonShow();
    if (b_needIDCard && BackendManager::me->_userAge <= 0) CallIdCardPannel();
}

// ---- a forgotten password

void LoginCheck::SendRecoveryEmail()
{
    const std::string& email = email_id->GetText();
    if (email.empty()) return Tell("L_lgn_backm", Prompt::brief);
    if (email.find('@') == email.npos) return Tell("L_lgn_maer", Prompt::brief);
    if (ToDayCountOver("SendRecoveryEmail", "SendRecoveryEmailDate", 5, false))
        return Tell("L_todayismax", Prompt::brief);

    UIManager::openWait = true;
    const auto sent = [this](const Done&) {
        UIManager::openWait = false;
        UIManager::CallOverPop(LG::St("L_lgn_mimachongz"), LG::St("L_queding"));
        ShowHideReBackButton(false);
    };
    const auto failed = [](const BackendError& error) {
        UIManager::openWait = false;
        LogError(error.Report());
        Tell("L_er_network", Prompt::lasting);
    };
    BackendManager& backend = *BackendManager::me;
    BackendClient::SendRecoveryEmail(email, serverID, backend.WhileThisLasts(*this, sent),
                                     backend.WhileThisLasts(*this, failed));
}

// ---- tools

void LoginCheck::Btn_ClearAllData()
{
    UI_PopCom::me->CallPopCom(LG::St("L_lgn_czhuxiao"), LG::St("L_lgn_zhuxiao"));
    UI_PopCom::me->OnOK(*this, [this] { ClearData(true); });
}

void LoginCheck::ClearData(bool b_errorToReturn)
{
    Preferences::DeleteAll();
    Credentials::Delete("account");
    for (const char* key : {"saveByte", "selectTeamID", "pickWestGateX"}) SaveFile::Delete(key);
    if (b_errorToReturn) BackendManager::me->ErrorToRetrun(true);
}

void LoginCheck::Btn_FixClient()
{
    UI_PopCom::me->CallPopCom(LG::St("L_lgn_fixclient"), LG::St("L_xiufukehuduan"));
    UI_PopCom::me->OnOK(*this, [this] { StartRoutine(FixClientIE(true)); });
}

// One file a moment, so that the wait can be seen to go on.
Routine LoginCheck::FixClientIE(bool b_errorToReturn)
{
    UIManager::openWait = true;
    const std::string downloads = FileUpdateMgr::FileSaveDirectory();
    std::vector<std::string> folders{downloads};
    for (const std::string& folder : Files::ListFolders(downloads)) folders.push_back(downloads + "/" + folder);
    for (const std::string& folder : folders)
        for (const std::string& file : Files::ListFiles(folder)) {
            Files::Delete(folder + "/" + file);
            co_await Seconds(0.01f);
        }
    Files::Delete(downloads);

    UIManager::openWait = false;
    Log("老的更新文件删除完毕！！");
    ClearData(b_errorToReturn);
}

}  // namespace MyGame
