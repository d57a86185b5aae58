#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

// The player's teams. The lobby shows the season team, and battles draw their roles from it. Comes and goes with
// SaveManager.
class TeamDataManager : public engine::Component {
public:
    static engine::Ref<TeamDataManager> me;

    // ---- teams by their type
    std::map<std::string, std::vector<int>> dic_TeamDataOtherMode;  // "season" to its role keys, in order
    static bool b_serverGetTeamDataOver;                            // the season team is known
    static bool b_seasonTeamNeedUpdate;  // it was changed and not saved yet: set it with each change

    static const std::vector<int>& SeasonTeam();  // empty while there is none
    bool B_InTeam(int _chKey) const;
    void DataRplace_ChangeTeam(int upChKey, int downChKey);  // the new role goes to the end

    // ---- sending. Of other types than "season" and "normal" an empty list is sent.
    void Cloud_SaveNowTeam(const std::string& type);
    void SaveToServer_TeamData(const std::string& type, const std::string& arryToString);  // entries joined by "','"
    std::vector<std::string> GetNowSeasonTeam() const;                                     // "0=7" for role 7

    // ---- the "normal" team: whoever stands on the battle map. Slots of the bench count from 100.
    std::map<int, int> dic_chKey_mapCubeID_My;         // role to its first slot, as last noted
    std::vector<std::string> GetNowPlaceTeam() const;  // "102=5" for role 5 on slot "P=2"
    void ServerSaveXunHuanTeam();  // in the loop mode: sends it ten game seconds after the last call
    void SaveLocalMyTeamData();    // in the loop mode: notes it here and in SaveManager::inTeamList

    // ---- loading
    void ReGet();  // again: roles that the season team lacks are added
    void ReplaceData_Place_MyTeam(const engine::Json& re);
    void FirstGameCreat();

    // ---- what roles on the slots of the other side have, in place of the player's own. No mode fills them.
    std::map<int, int> dic_ChKey_Level;
    std::map<std::string, std::map<std::string, float>> dic_WeaKey_Att;
    std::map<int, std::array<int, 3>> dic_ChKey_TalentIDs;
    std::map<int, int> dic_TalentLine_Level;

private:
    std::map<std::string, int> savesSent;  // by type
    int goServerUpTeam = 0;                // the delayed call

    void OnCreated() override;
    engine::Routine Cloud_MyNormalModeTeamPlaceIE();
    void ReadSeasonTeam(const engine::Json& answer);

    static const engine::Class<TeamDataManager> listed;
};

}  // namespace MyGame
