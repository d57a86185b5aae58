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

    std::map<std::string, std::vector<int>> dic_TeamDataOtherMode;  // "season" to its role keys, in order
    static bool b_serverGetTeamDataOver;                            // the season team is known
    static bool b_seasonTeamNeedUpdate;  // it was changed and not saved yet: set it with each change

    // The opposing team, as SaveManager holds the player's.
    std::map<std::string, std::map<std::string, float>> dic_WeaKey_Att;
    std::map<int, std::array<int, 3>> dic_ChKey_TalentIDs;
    std::map<int, int> dic_TalentLine_Level;
    std::map<int, int> dic_ChKey_Level;

    bool B_InTeam(int _chKey) const;
    void DataRplace_ChangeTeam(int upChKey, int downChKey);  // the new role goes to the end
    void Cloud_SaveNowTeam(const std::string& type);         // "season"
    void ReGet();                                            // loads the season team again

private:
    void OnCreated() override;
    engine::Routine Cloud_MyNormalModeTeamPlaceIE();
    void ReplaceData_Place_MyTeam(const engine::Json& re);
    void FirstGameCreat();

    static const engine::Class<TeamDataManager> listed;
};

}  // namespace MyGame
