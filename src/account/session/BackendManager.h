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
#include "engine/text/JsonForward.h"

namespace engine {
struct BackendError;
}

namespace MyGame {

// What happens when the line fails: the call is sent again at once, so many times at most.
struct CallRules {
    std::string failure;  // for the log
    int resends = 5;
};

// The game's line to its backend, and what belongs to one session of the player. Each login scene brings a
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

    // The texts of calls: "['a','b']" for a list.
    static std::string CloudList(const std::vector<std::string>& items);

    // A handler for other calls of the backend's client that is forgotten once the session has ended.
    auto WhileThisLasts(auto handler)
    {
        return [session = engine::Ref(*this), handler](const auto& given) {
            if (session && !session->b_returning) handler(given);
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

    // Every minute in the lobby: is the backend open, may this player still play, is it the only device?
    void CheckLocalDeviceID();

    // ==== the device (BackendManager_Device.cpp)

    std::string GetDeviceID();  // stays the same on this device; guests log in by it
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

    void AddTalentLocationToReadyDic(int chKey);  // the talents that the role wears now
    void Cloud_TalentWash();

    std::map<std::string, std::vector<std::string>> readyDic_handBookType_LineOrqID;  // "role" to "line|tier"
    void GetServer_HandBookAwakeStatus();

    std::vector<std::string> readySave_TaskList;       // "daily|3": its reward was taken
    std::vector<int> readySave_TaskDailyRewardOverID;  // opened chests
    void SaveToServer_OverTaskMain();

    void SaveToServer_Task(const std::vector<std::string>& saveType_saveLine);  // "daily|3|1": progress
    static engine::Callback<std::vector<std::string>> Action_TasksSaved;        // the same entries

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

    // ==== age and curfew (BackendManager_Age.cpp)

    int userAge = 18;  // -1: the backend knows no identity
    bool b_needIDCard = false;
    bool isNotLessAgeTime = false;  // minors may not play now
    static bool b_getAgeDoing;
    bool saveAgeDoing = false;
    static int _ABTestID;
    void GetUserAge(bool b_frmIDCheckOver);
    void SetUserAge(const std::string& age);
    static bool IsBetweenAge18Time(const std::string& serverNowTime);
    void CheckFangChenMi(const std::string& serverNowTime);

    // ==== the saved e-mail login and the announcement (BackendManager_Login.cpp)

    static void SaveAccount(const std::string& accountString, const std::string& passwordString);
    static std::optional<std::pair<std::string, std::string>> LoadAccount();  // e-mail and password
    void GetServer_GetPost();
    std::map<std::string, std::string> dic_postType_content;  // "postContent", "pub_talentBoxPer"

    // ==== switches, set by the login scene, and marks for others

    static bool b_usePlatformIAP;  // real money goes through the platform's store
    static bool b_closeAD;         // rewards come without an ad
    static bool b_closePurchase;
    bool b_rankNeedUpData = false;  // the leaderboards are out of date

private:
    std::map<int, int> readyDic_chKey_level, readyDic_chKey_tupoLevel;
    std::map<int, int> readyDic_talentLine_newLevel;
    std::map<int, std::array<int, 3>> readyDic_chKey_talents;

    int _getServerCount = 0;  // answers
    static constexpr int _getServerFull = 6;
    engine::Ref<engine::Object> saveSceneObject;
    float _serch18AgeGameTime = 0;
    bool b_returning = false;

    void OnCreated() override;
    void OnFrame() override;

    static bool InLobby();
    void TellAndReturn(const std::string& text, const std::string& button, const std::string& title = "");

    // ---- loading the account
    using Reader = void (BackendManager::*)(const engine::Json&);
    engine::Routine GetDataFormServer();
    void Load(const char* function, const engine::Json& parameter, Reader reader, const char* failure);
    static engine::Json Part(const engine::Json& answer, size_t part);
    void LoadServer_HaveRole_Server(const engine::Json& obj);
    void LoadServer_HaveItems_OverSet(const engine::Json& obj);
    static void ReadProfile(const engine::Json& profile);
    void LoadServerGetDay_Overset(const engine::Json& obj);
    static void ReadSignIn(const engine::Json& tracks);
    static void ReadSaveTime(const engine::Json& saved);
    void LoadServer_LevelOpenInfo_OverSet(const engine::Json& obj);
    void GetServer_GetStoreData_OverSet(const engine::Json& obj);
    void LoadServer_GetTaskData_Overset(const engine::Json& obj);

    // ---- changes that wait to be sent
    engine::Routine Cloud_ChLevel(std::string levels, std::string tuPoLevels);
    engine::Routine Cloud_TechnologyLevel(std::string levels);
    engine::Routine SaveToServer_OverTaskMainIE(std::string tasks, std::string chests);

    void CheckLocalDeviceID_OverSet(const engine::Json& obj);
    engine::Routine SetUpVersionIE(std::string fixLog);
    void SetUserName_Server(const std::string& inputName, bool b_free);
    void OpenBox_OverSet(const engine::Json& obj, int myLine);

    static const engine::Class<BackendManager> listed;
};

}  // namespace MyGame
