#include "progression/roles/TeamDataManager.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"

namespace MyGame {

engine::Ref<TeamDataManager> TeamDataManager::me;
bool TeamDataManager::b_serverGetTeamDataOver = false;
bool TeamDataManager::b_seasonTeamNeedUpdate = false;

const engine::Class<TeamDataManager> TeamDataManager::listed =
    engine::Class<TeamDataManager>("TeamDataManager")
        .Static("me", &TeamDataManager::me)
        .Static("b_serverGetTeamDataOver", &TeamDataManager::b_serverGetTeamDataOver)
        .Static("b_seasonTeamNeedUpdate", &TeamDataManager::b_seasonTeamNeedUpdate);

void TeamDataManager::OnCreated()
{
    me = *this;
    b_serverGetTeamDataOver = false;  // another account may have logged in
    b_seasonTeamNeedUpdate = false;
    BackendManager::me->sendingAll.Add(*this, [this] {
        if (b_seasonTeamNeedUpdate) Cloud_SaveNowTeam("season");
    });
    ReGet();
}

bool TeamDataManager::B_InTeam(int _chKey) const
{
    const auto season = dic_TeamDataOtherMode.find("season");
    return season != dic_TeamDataOtherMode.end() && std::ranges::count(season->second, _chKey);
}

void TeamDataManager::DataRplace_ChangeTeam(int upChKey, int downChKey)
{
    if (B_InTeam(downChKey)) {
        std::vector<int>& team = dic_TeamDataOtherMode["season"];
        std::erase(team, downChKey);
        team.push_back(upChKey);
    }
    b_seasonTeamNeedUpdate = true;
}

void TeamDataManager::Cloud_SaveNowTeam(const std::string& type)
{
    std::vector<std::string> entries;
    if (type == "season")
        for (int chKey : dic_TeamDataOtherMode[type]) entries.push_back("0=" + std::to_string(chKey));

    const auto onAnswer = [type](const engine::Json& answer) {
        if (answer != true)
            engine::LogError("保存[阵容]失败！");
        else if (type == "season")
            b_seasonTeamNeedUpdate = false;
    };
    BackendManager::me->Ask("SaveSpecialModeTeam",
                            {{"rc_teamArray", BackendManager::CloudList(entries)}, {"rc_type", type}}, onAnswer);
}

// ---- loading

void TeamDataManager::ReGet() { StartRoutine(Cloud_MyNormalModeTeamPlaceIE()); }

engine::Routine TeamDataManager::Cloud_MyNormalModeTeamPlaceIE()
{
    co_await engine::Until([] { return BackendManager::me->B_ServerLoadOver(); });
    const auto onAnswer = [this](const engine::Json& answer) {
        engine::Guarded("season team", [&] { ReplaceData_Place_MyTeam(answer); });
        b_serverGetTeamDataOver = true;
    };
    BackendManager::me->Ask("GetNormalModeTeamData", {{"rc_get", "get"}}, onAnswer,
                            {"服务器出错获取[敌方数据]失败！重试"});
}

void TeamDataManager::ReplaceData_Place_MyTeam(const engine::Json& re)
{
    if (re.is_null()) return FirstGameCreat();

    const engine::Json answer = BackendManager::jsonStringToHashtable(re);
    if (!answer.contains("season_team")) {
        engine::LogError("阵容数据 == null");
        return;
    }
    std::vector<int>& team = dic_TeamDataOtherMode["season"];
    for (const engine::Json& role : answer["season_team"]) {
        const int chKey = int(engine::LenientInt(role));
        if (!std::ranges::count(team, chKey)) team.push_back(chKey);
    }
}

// A new account starts with all the roles it has.
void TeamDataManager::FirstGameCreat()
{
    const std::vector<int>& owned = SaveManager::me->haveChList;
    if (owned.empty() || dic_TeamDataOtherMode.contains("season")) return;
    dic_TeamDataOtherMode["season"] = owned;
    Cloud_SaveNowTeam("season");
}

}  // namespace MyGame
