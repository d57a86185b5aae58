#pragma once
#include <functional>
#include <string>

#include "content/Settings.h"
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace engine {
struct Done;
struct EmailAccount;
}  // namespace engine

namespace MyGame {

// The login scene, until UI_StartPost lets the player into the lobby. The lobby has another one, which only
// serves its form for linking an e-mail.
class LoginCheck : public engine::Component {
public:
    static engine::Ref<LoginCheck> me;  // the latest

    // ==== login (LoginCheck.cpp)

    void Btn_AnonyMousLogin();  // as a guest
    void Btn_Login();           // with the e-mail and password on screen

    bool b_lobbyAndDataNotUseBundle = false;  // a setting of the scene, for BundleManager

    // Somebody is logged in. Nobody else can until the scene begins anew.
    bool startToLobby = false;
    bool b_withEmail = false;  // it was an e-mail login, and not a guest's or the registration of a new account
    void Btn_AcceptTerms();
    // The last step of every login: asks the backend for what decides whether the player may enter.
    void LoginSet();
    static void ForgetOtherProviders();  // notes that nobody is logged in through Google or Facebook

    // True when something has already happened `_maxCount` times today. Otherwise it is counted, unless
    // `b_notAdd` is set. Counts that stayed below the limit go on the next day.
    static bool ToDayCountOver(const std::string& countKey, const std::string& dateKey, int _maxCount, bool b_notAdd);

    // ==== what is on screen (LoginCheck_Panels.cpp)

    void AwakeSet();                // offers the ways to log in
    void ShowWaitAni(bool b_show);  // a wait in their place, or them again
    void CloseLoadNetPannel(bool b_needAni);
    bool b_postGetOver = false;  // the backend is closed: there is nothing to wait for
    void CheckEmptyActive();     // the form for e-mail and password
    void Btn_CloseForms();       // back from there to the first choice

    // For the downloader of bundles and its panel.
    void StopIdleCheck();  // ends the waiting bar
    void ClearLoginPannel(bool b_clear);
    void SetServerVison(std::string serverVison);  // of the files

    // How its last check and its last download went. Static, as the report of versions leaves from the lobby.
    static std::string downCheckVersionLog, downUpdateLog;
    int _downLoadCount = 0;         // samples of its speed
    int64_t _downLoadAllSpeed = 0;  // their sum, in bytes a second

    // ==== account forms and tools (LoginCheck_Forms.cpp)

    void Btn_OpenRegisterPannle();
    void Btn_CloseRegisterPannle();
    void Btn_Register();
    void Btn_BlindEmail();  // gives the guest who is logged in an e-mail and a password
    void SendRecoveryEmail();

    // Drawn from `custom` and the chosen kinds of characters: digits, small and capital letters, punctuation.
    static std::string GetRandomString(int length, bool useNum, bool useLow, bool useUpp, bool useSpe,
                                       std::string custom);

    void Btn_ClearAllData();       // preferences, with the saved e-mail login
    void Btn_FixClient();          // the same and all downloads
    void ClearAllDwonLoadFiles();  // the same without asking, and the scene stays

    // ==== code patch (LoginCheck_Patch.cpp)

    bool AddressOver = false;                // it is loaded, or not wanted
    static std::string FileSaveDirectory();  // of all that is downloaded

    // ==== age and identity (LoginCheck_Age.cpp)

    void GoCheckIDCard();  // with the name and the number on screen
    void Btn_Less18AgeOK();
    static bool IsChinaName(const std::string& inputName);
    static bool CheckIdCard18(const std::string& idNumber);
    static bool CheckIdCard15(const std::string& idNumber);

private:
    // ---- settings of the scene
    std::string serverID;  // whose accounts are meant
    bool b_needIDCard = false;
    bool b_usePlatformIAP = false;
    bool b_closeAD = false;
    bool b_closePurchase = false;
    bool b_closeHotFix = false;
    engine::Ref<engine::Object> loginDataManager, bundleManagerCach;  // templates of what outlives the scene
    std::string patchKey = Settings::Text("patchKey");                // of who signs code patches

    void OnCreated() override;
    void OnStarted() override;
    engine::Routine AwakeIE();

    // A callback for the backend's client. It is not called once this panel or the session has gone.
    template <class Answer>
    std::function<void(const Answer&)> CallbackTo(void (LoginCheck::*handler)(const Answer&));

    // ---- login
    bool loginSeting = false;
    int _reloginCount = 0;
    void LoginWithAnonyMode(bool b_creatNew);
    void LoginWithEmailAddress();
    void ReLogin();
    static void ForgetWrongPasswords(const std::string& email);
    void OnEmailLoginSuccess(const engine::LoginResult& result);
    void OnLoginSuccess(const engine::LoginResult& result);
    engine::Routine OnLoginSuccessIE(bool newlyCreated);
    void OnLoginFailure(const engine::BackendError& error);
    void NetworkEnd();
    void GetUserBanAndShowPop(const engine::BackendError& error);
    void CheckAgeGoLogin();

    // ---- what is on screen
    engine::Ref<engine::Object> loginPannel;          // all that follows up to the tools
    engine::Ref<engine::Object> canEmptyLoginPannel;  // the first choice: guest or e-mail
    engine::Ref<engine::Object> btn_bigAnonymous;
    engine::Ref<engine::Object> loginAndRegis;                // the forms
    engine::Ref<engine::Object> loginWithEmailPannle, Login;  // and the form in it
    engine::Ref<engine::InputField> email_id, email_password;
    engine::Ref<engine::Button> btn_anonymous, btn_reback;
    engine::Ref<engine::Object> registerPannel;
    engine::Ref<engine::InputField> email_regId, email_regPassword;
    engine::Ref<engine::Object> btnBox;  // the tools
    engine::Ref<engine::Button> btn_clear;
    engine::Ref<engine::Text> tx_clientVersion, tx_serverVersion;
    engine::Ref<engine::Object> loadNetWorkPannel;
    engine::Ref<engine::Slider> checkBarSlider;
    engine::Ref<engine::Object> mp_tiaokuan;  // the terms of use
    engine::Ref<engine::Object> idCardCheckP;
    engine::Ref<engine::InputField> InputName, inputID;
    engine::Ref<engine::Button> btn_goIdCardCheck;
    engine::Ref<engine::Object> less18AgePannel;

    engine::RoutineHandle co_loadNetWork;
    engine::Routine WaitingBar();
    void CallLoadNetPannel();
    void OpenEmailLogin();
    void ShowHideLoginPannle(bool show);
    void ShowHideGuestButtons(bool b_show);
    void ShowHideReBackButton(bool b_show);
    void FailureSet();

    // ---- forms and tools
    bool CheckForm();
    engine::EmailAccount AccountInForm() const;
    void OfferTakenEmail();
    void OnRegisterSuccess(const engine::LoginResult& result);
    engine::Routine OnRegisterSuccessIE();
    void OnRegisterFailure(const engine::BackendError& error);
    void OnAddSuccess(const engine::Done& result);
    void OnAddFailure(const engine::BackendError& error);
    void SendEmailSuccess(const engine::Done& result);
    void SendEmailFailure(const engine::BackendError& error);
    void ClearData(bool b_errorToReturn);
    engine::Routine FixClientIE(bool b_errorToReturn);

    // ---- code patch
    static constexpr const char* patchFileName = "game.patch.bytes";
    std::string svrCodeURL;         // where it comes from; empty when it was here already
    std::string markLogTime;        // when the search began
    int downFix_changeCount = 0;    // watchdogs that have fired
    engine::RoutineHandle co_load;  // the attempt that a watchdog may replace
    void AddressLoad();
    void MarkLog_Fix();
    engine::Routine AddressLoadIE();
    engine::Routine C_DownLoadFile(std::string file_name);
    engine::Routine CheckCodeDownLoadWait();
    void ChangeServer();
    void FixOver(const std::string& bytes, const std::string& signature);
    static void SetBytesToPatch(const std::string& bytes);
    std::string OverLog_Fix() const;

    // ---- age and identity
    engine::Routine GetCheckUserAge(bool b_frmIDCheckOver);
    void CallIdCardPannel();
    engine::Routine IDCardCheking();
    void SendAway();
    void CallLess18Age();

    static const engine::Class<LoginCheck> listed;
};

}  // namespace MyGame
