#pragma once
#include <array>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "engine/text/JsonForward.h"

namespace engine {
struct BackendError;
}

namespace MyGame {

class UI_PopCom;

// What happens when the connection fails: the call is sent again at once, so many times at most.
struct CallRules {
    std::string failure;  // for the log
    int resends = 5;
    bool b_afterCoins = false;  // each attempt waits until the backend has the coins that it may be paid with
    std::function<void(bool b_sentAgain)> onFailure;  // told of each one
};

// The game's connection to its backend, and what belongs to one session of the player. Each login scene brings a
// new one; it goes along to the lobby, and the return to the login ends it.
class BackendManager : public engine::Component {
public:
    static engine::Ref<BackendManager> me;

    // ==== calls (BackendManager_Calls.cpp)
    //
    //     BackendManager::me->Ask("OpenBox", {{"rc_boxLine", "55"}}, [](const engine::Json& answer) { ... });
    //
    // A null answer mostly means that the backend refused. Answers run even when the panel that asked has
    // gone, so they reach it by its handle; they do not come any more once the session has ended.

    using OnAnswer = std::function<void(const engine::Json& answer)>;
    using OnFailure = std::function<void(const engine::BackendError&)>;

    // Failures in a row count for all calls together. After the last resend the player is told, and returns
    // to the login.
    void Ask(const std::string& function, const engine::Json& parameters, OnAnswer onAnswer, CallRules rules = {});

    // Never sent again. The handlers may be left out.
    void AskOnce(const std::string& function, const engine::Json& parameters, OnAnswer onAnswer = {},
                 OnFailure onFailure = {});

    // What a panel does with an answer that the player waits for. Each may be left out.
    struct Outcomes {
        OnAnswer book;                  // changes the player's state; also when the panel has gone
        OnAnswer show;                  // after that, while the panel lives
        std::function<void()> refused;  // a null answer, in place of both; also when the panel has gone
        OnFailure failed;               // given: the call is never sent again, as by AskOnce
    };
    // Shows the wait spinner until the call has ended, whichever way.
    void AskWaiting(engine::Thing& panel, const std::string& function, const engine::Json& parameters,
                    Outcomes outcomes, CallRules rules = {});

    // For whoever repeats more than one call: true, and counted, while it may be tried again. False: the
    // player is told.
    bool MayTryAgain(int resends = 5);
    int _networkReconnectCount = 0;  // failures in a row; 0 again with each answer

    // A name that comes twice keeps its last value.
    static engine::Json CreateBackendParam(std::initializer_list<std::pair<std::string, engine::Json>> parameters);

    // The texts of calls: "['a','b']" for a list, "a','b" for its inside.
    static std::string Joined(const std::vector<std::string>& items);
    static std::string CloudList(const std::vector<std::string>& items);

    // A handler for other calls of the backend's client that is forgotten once its owner has gone or the session has
    // ended.
    auto WhileThisLasts(engine::Thing& owner, auto handler)
    {
        return [session = engine::Ref(*this), owner = engine::Ref(owner), handler](const auto& given) {
            if (owner && session && !session->b_returning) handler(given);
        };
    }

    // An answer as a list or an object; "0" is an empty one. Null for a text that is not JSON.
    static engine::Json jsonToArrayList(const engine::Json& obj);
    static engine::Json jsonStringToHashtable(const engine::Json& obj);

    // ==== the end of the session (BackendManager_Session.cpp)

    void NetWorkErroPop();  // tells the player; the only way on is back to the login
    void NetWorkOfflineLongPop();
    // frmSignOut: the login scene waits for the player instead of logging in by itself.
    void ErrorToRetrun(bool frmSignOut);

    static engine::Callback<> Action_SessionEnds;  // or the game; the battle hands in the waves held so far

    // Every minute in the lobby: is the backend open, may this player still play, is it the only device?
    void CheckLocalDeviceID();

    // ==== the device (BackendManager_Device.cpp)

    std::string GetDeviceID();                 // stays the same on this device; guests log in by it
    static std::string GetReliableDeviceID();  // as the device looks now
    static std::string GetMacAddress();        // "" when it has none
    static std::string GenerateFallbackDeviceID();
    static std::string GenerateEmergencyDeviceID();
    void SetLocalDeviceID(std::string localDeviceID);
    std::string saveLocalDeviceID;
    std::optional<std::string> serverCodeFixVersion;  // none until the backend has answered; may be empty
    void SetUpVersion(const std::string& fixkeys);    // reports versions, a little later
    static std::string clientAndServerVerison;

    // ==== loading the account (BackendManager_Load.cpp)

    void StartGetData();
    bool B_ServerLoadOver() const { return _getServerCount >= _getServerFull; }
    bool loadingServerOver = false;  // the lobby may open

    // ==== changes that wait to be sent (BackendManager_Uploads.cpp)
    //
    // Panels change the player's state at once, note it here, and send it when they close.

    // All of it leaves at once, in one frame: when the game ends or goes to the background, and before the return to
    // the login. A panel that keeps changes of its own adds a handler that sends them.
    void SendWhatWaits();
    engine::Event<> sendingAll;

    // Claims leave in the same frame as the coins that they earned, so that the backend stores both or neither.
    void SendClaims();
    engine::Event<> sendingClaims;  // for a panel that keeps claims of its own; SendWhatWaits calls it too

    // Sends now, or in the first frame in which the way is free. SendWhatWaits does not wait for that.
    void SendWhen(std::function<bool()> b_free, std::function<void()> send);

    void AddChkeyLevelToReadyDic(int chKey, int level);
    void AddChkeyTuPoToReadyDic(int chKey, int level);
    void SaveToServer_ChLevel();
    bool ch_LevelIsEditChge = false;                         // something is not confirmed yet
    static engine::Callback<bool> Action_RoleLevelsSending;  // true: on their way, false: there

    std::vector<std::string> readyDic_technology_ActiveLine;  // "line=node"
    bool technology_LevelIsEditChge = false;                  // set it too
    void SaveToServer_TechnologyLevel();
    static engine::Callback<bool> Action_TechnologySending;

    void AddTalentLevelToReadyDic(int talentLine, int newLevel);
    void SaveToServer_TalentLevel();
    bool talent_LevelIsEditChge = false;
    bool talentLevelsOnTheirWay = false;  // until the answer, whatever it says
    // Roles have grown, by levels, breakthroughs or talents: those on the field work out their attributes anew.
    static engine::Callback<> Reset_InBattleTalentAtt;

    void AddTalentLocationToReadyDic(int chKey);  // the talents that the role wears now
    void AddToReadyTalent(int chKey, const std::array<int, 3>& talentLines);
    void Cloud_TalentWash();

    engine::OrderedMap<std::string, std::vector<std::string>> readyDic_handBookType_LineOrqID;  // "role" to "line|tier"
    void GetServer_HandBookAwakeStatus();
    static engine::Callback<> Reset_HandBookAwakeAtt;  // the field takes the new bonuses

    std::vector<std::string> readySave_TaskList;       // "daily|3": its reward was taken
    std::vector<int> readySave_TaskDailyRewardOverID;  // opened chests
    void SaveToServer_OverTaskMain();
    void ReComplet(const std::string& arryToString, const std::string& arryDailyRewardID);  // both already joined

    void SaveToServer_Task(const std::vector<std::string>& saveType_saveLine);  // "daily|3|1": progress
    static engine::Callback<std::vector<std::string>> Action_TasksSaved;        // the same entries
    void ReSaveTask(const std::vector<std::string>& saveType_saveLine) { SaveToServer_Task(saveType_saveLine); }

    // Locks of roles (0) and weapons (1) by key. No call takes them to the backend.
    std::map<int, std::map<std::string, int>> readyDic_typeID_KeyOrLockStatus;
    bool b_lockChge = false;

    // ==== the player (BackendManager_Player.cpp)

    static std::string userName;
    static std::string userGroup;  // gets mails of its own
    static std::string backendID;  // of the account
    static std::string countryCode;
    static std::string language;
    bool anonymousMode = false;  // a guest

    void SetUserName(std::string inputName, bool b_free);
    static engine::Callback<std::string> Action_NameChanged;  // shows it and closes what asked for it
    std::string lordHeadID;                                   // a portrait that was chosen but not sent
    void SaveToServer_LordHeadID();
    void SaveToServer_OpenBox(int myLine);  // all boxes of this kind
    void GetServer_GetPlayModeData();

    // ==== for modes that are not played (BackendManager_Modes.cpp)

    void SaveToServer_MinusCount(OnAnswer overAction, const std::string& type);  // one try less of this mode
    void SaveRank_ChongTu(const std::string& vic);
    void SaveDroppedData_Level(const std::string& levelID, int star);
    std::vector<std::string> list_DroppedSaveLevelID_Star;  // "1|40003=12"

    // A record of the backend as attributes by name.
    static engine::OrderedMap<std::string, float> GetDataToSetWeaAtt(const engine::Json& weaChildHas);
    static engine::OrderedMap<std::string, float> GetDataToSetDevAtt(const engine::Json& devChildHas);

    // ==== age and curfew (BackendManager_Age.cpp)

    int _userAge = 18;  // -1: the backend knows no identity
    bool b_needIDCard = false;
    bool isNotLessAgeTime = false;  // minors may not play now
    static bool b_getAgeDoing;
    bool saveAgeDoing = false;
    static int _ABTestID;
    void GetUserAge(bool b_frmIDCheckOver);
    void GetUserAge_OverSet(const engine::Json& re, bool b_frmIDCheckOver);
    void SetUserAge(const std::string& age);
    static bool IsBetweenAge18Time(const std::string& serverNowTime);
    void CheckFangChenMi(const std::string& serverNowTime);

    // ==== the saved e-mail login and the announcement (BackendManager_Login.cpp)

    static void SaveAccount(const std::string& accountString, const std::string& passwordString);
    static std::optional<std::pair<std::string, std::string>> LoadAccount();  // e-mail and password
    void GetServer_GetPost();
    engine::Routine PostSet(engine::Json has);
    std::map<std::string, std::string> dic_postType_content;  // "postContent", "pub_talentBoxPer"

    // ==== switches, set by the login scene, and marks for others

    static bool b_usePlatformIAP;  // real money goes through the platform's store
    static bool b_closeAD;         // rewards come without an ad
    static bool b_closePurchase;
    bool b_rankNeedUpData = false;    // the leaderboards are out of date
    bool talentBoxIsGetOver = false;  // the talents that were bought last have arrived
    static bool forceIdel;

    // Whether the account's links were looked up, and to which logins it is linked.
    bool b_linkCheckOver = false;
    bool b_facebookLinkOver = false;
    bool b_googleLinkOver = false;
    bool b_emailLinkOver = false;

private:
    engine::OrderedMap<int, int> readyDic_chKey_level, readyDic_chKey_tupoLevel;
    engine::OrderedMap<int, int> readyDic_talentLine_newLevel;
    engine::OrderedMap<int, std::array<int, 3>> readyDic_chKey_talents;

    struct HeldCall {
        std::function<bool()> b_free;
        std::function<void()> send;
        bool b_claim = false;
    };
    std::vector<HeldCall> held;  // the oldest first
    bool b_sendingAll = false;   // nothing is held back

    bool startCheck = false;  // the load is under way
    int _getServerCount = 0;  // its answers, counted from -1
    static constexpr int _getServerFull = 5;
    engine::Ref<engine::Object> saveSceneObject;
    float _serch18AgeGameTime = 0;
    bool b_returning = false;

    void OnCreated() override;
    void OnFrame() override;
    void OnPause(bool b_paused) override;
    void OnQuit() override;

    void Attempt(const std::string& function, const engine::Json& parameters, OnAnswer onAnswer, CallRules rules);
    void EndSession();

    static bool InLobby();
    void TellAndReturn(const std::string& text, const std::string& button, const std::string& title = "");
    void ShowLastNotice();
    std::string noticeText, noticeButton, noticeTitle;  // why the session ends
    engine::Ref<UI_PopCom> noticeShownBy;

    // ---- loading the account
    engine::Routine GetDataFormServer();
    void Load(const char* function, const char* parameter, const char* value, OnAnswer onAnswer, const char* failure);
    void LoadServer_HaveRole();
    void LoadServer_haveItems();
    void LoadServer_GetDay();
    void LoadServer_levelOpenInfo();
    void GetServer_GetStoreData();
    void LoadServer_GetTaskData();

    // ---- reading its answers (BackendManager_Replies.cpp); each raises an error where it cannot go on
    static void LoadServer_HaveRole_Server(const engine::Json& obj);
    static void LoadServer_HaveItems_OverSet(const engine::Json& obj);
    static void LoadServerGetDay_Overset(const engine::Json& obj);
    static void LoadServer_LevelOpenInfo_OverSet(const engine::Json& obj);
    static void GetServer_GetStoreData_OverSet(const engine::Json& obj);
    static void LoadServer_GetTaskData_Overset(const engine::Json& obj);

    // ---- changes that wait to be sent
    void Hold(HeldCall call);
    void SendHeld(const std::function<bool(const HeldCall&)>& b_due);
    void Cloud_ChLevel(const std::string& arryToString, const std::string& arrTuPoLeves);
    void Cloud_TechnologyLevel(const std::string& arryToString);
    void Cloud_TalentLevel(const std::string& arryToString);
    void Cloud_TalentWashGo(const std::string& rc_washArr, const std::vector<int>& roles);
    CallRules RulesOfLevels(const char* resent, bool b_afterCoins);
    void RolesHaveGrown() const;

    void CheckLocalDeviceID_OverSet(const engine::Json& obj);
    engine::Routine SetUpVersionIE(std::string fixLog);
    void Cloud_ChangeDisplayName(const std::string& inputName, bool b_free);
    void SetUserName_Server(const std::string& inputName, bool b_free);
    void SetUserName_OverSet(bool re, const std::string& inputName, bool b_free);
    void OpenBox_OverSet(const engine::Json& obj, int myLine);

    static const engine::Class<BackendManager> listed;
};

}  // namespace MyGame
