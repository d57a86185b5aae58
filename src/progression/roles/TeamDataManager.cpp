/*
 * Keeps the season team and carries teams to and from the backend. Once created, it waits for the
 * server load, asks for the saved teams and reads the season team from the answer; a null answer
 * means a new account, which starts with the roles it owns. Later changes to the season team set
 * b_seasonTeamNeedUpdate and are sent when BackendManager runs sendingAll. The normal team has no
 * list of its own for sending: it is read off the battle map when it goes out.
 */
#include "progression/roles/TeamDataManager.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "battle/GameManager.h"
#include "battle/field/MapCube.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "rules/Cells.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using namespace engine;

Ref<TeamDataManager> TeamDataManager::me;
bool TeamDataManager::b_serverGetTeamDataOver = false;
bool TeamDataManager::b_seasonTeamNeedUpdate = false;

const Class<TeamDataManager> TeamDataManager::listed =
    Class<TeamDataManager>("TeamDataManager")
        .Static("me", &TeamDataManager::me)
        .Static("b_serverGetTeamDataOver", &TeamDataManager::b_serverGetTeamDataOver)
        .Static("b_seasonTeamNeedUpdate", &TeamDataManager::b_seasonTeamNeedUpdate);

void TeamDataManager::OnCreated()
{
    me = *this;
    // Both flags are static and outlive the component, so they have to be reset by hand.
    b_serverGetTeamDataOver = false;  // another account may have logged in
    b_seasonTeamNeedUpdate = false;
    BackendManager::me->sendingAll.Add(*this, [this] {
        if (b_seasonTeamNeedUpdate) Cloud_SaveNowTeam("season");
    });
    ReGet();
}

// ---- the season team

const std::vector<int>& TeamDataManager::SeasonTeam()
{
    // Gives the returned reference something lasting to point to while there is no season team.
    static const std::vector<int> none;
    const auto season = me->dic_TeamDataOtherMode.find("season");
    return season == me->dic_TeamDataOtherMode.end() ? none : season->second;
}

bool TeamDataManager::B_InTeam(int _chKey) const { return std::ranges::count(SeasonTeam(), _chKey) > 0; }

void TeamDataManager::DataRplace_ChangeTeam(int upChKey, int downChKey)
{
    // This check also guards the erase below, which needs find to succeed.
    if (B_InTeam(downChKey)) {
        std::vector<int>& team = dic_TeamDataOtherMode["season"];
        team.erase(std::ranges::find(team, downChKey));
        // The new role goes to the end, not into the old one's place: 9 for 5 turns {3, 5, 8} into
        // {3, 8, 9}.
        team.push_back(upChKey);
    }
    b_seasonTeamNeedUpdate = true;
}

// ---- sending

void TeamDataManager::Cloud_SaveNowTeam(const std::string& type)
{
    // Any type other than these two sends an empty text.
    const std::string joined = type == "normal"   ? BackendManager::Joined(GetNowPlaceTeam())
                               : type == "season" ? BackendManager::Joined(GetNowSeasonTeam())
                                                  : "";
    Log("【server保存阵容】  " + joined);  // the team goes to the backend
    SaveToServer_TeamData(type, joined);
}

// Saves do not wait for one another: an older one must neither confirm a later change nor be sent again over it.
void TeamDataManager::SaveToServer_TeamData(const std::string& type, const std::string& arryToString)
{
    // Counts the saves of each type, so that a failed one can tell whether a newer has been
    // started.
    const int number = ++savesSent[type];
    // The answer comes after this function has returned, so type and text are captured by value.
    const auto onAnswer = [this, type, arryToString](const Json& answer) {
        // Any answer, even a refusal, shows that the connection works, so the count starts again.
        BackendManager::me->_networkReconnectCount = 0;
        if (answer != true) return LogError("保存[阵容]失败！");  // the team was not saved
        Log("保存[阵容]成功");                                    // it was
        // The mark goes only if the team is still the one sent. If {3, 5} is confirmed after a
        // change to {3, 8}, the mark stays and the change goes out later.
        if (type == "season" && arryToString == BackendManager::Joined(GetNowSeasonTeam()))
            b_seasonTeamNeedUpdate = false;
    };
    const auto onFailure = [this, type, arryToString, number](const BackendError&) {
        // If save 4 fails when 5 has already started, it is dropped. A retry takes a new number
        // and so counts as the newest.
        if (number == savesSent[type] && BackendManager::me->MayTryAgain()) SaveToServer_TeamData(type, arryToString);
    };
    BackendManager::me->AskOnce("SaveSpecialModeTeam",
                                {{"rc_teamArray", BackendManager::CloudList({arryToString})}, {"rc_type", type}},
                                onAnswer, onFailure);
}

std::vector<std::string> TeamDataManager::GetNowSeasonTeam() const
{
    std::vector<std::string> entries;
    // Season roles have no slot, so a 0 stands in its place: role 12 becomes "0=12".
    for (int chKey : SeasonTeam()) entries.push_back("0=" + std::to_string(chKey));
    return entries;
}

// ---- the team on the battle map

namespace {

struct PlacedRole {
    std::string slot;  // its number, as the slot's name writes it
    int chKey = -1;
};

// Lists the occupied slots in the order of mapCubeList. It is empty while there is no GameManager.
std::vector<PlacedRole> RolesOnTheMap()
{
    constexpr int benchFrom = 100;
    std::vector<PlacedRole> placed;
    if (!GameManager::gameManager) return placed;
    for (const Ref<MapCube>& cube : GameManager::gameManager->mapCubeList) {
        if (!cube || cube->B_TankisNULL()) continue;
        const std::string& name = cube->object->GetName();
        const size_t sign = name.find('=');
        if (sign == name.npos) {
            if (!name.empty()) LogWarning("TeamDataManager: the slot " + name + " has no number");
            continue;
        }
        // Takes what stands between the first '=' and the second, or the end of the name: both
        // "a=7" and "a=7=b" give "7".
        std::string slot = name.substr(sign + 1, name.find('=', sign + 1) - sign - 1);
        // A 'P' anywhere in the name moves the slot up by 100, so "P=3" becomes "103" and stays
        // apart from slot 3. Plain slots must therefore stay below 100.
        if (name.find('P') != name.npos) slot = std::to_string(Rules::NumberAt(slot, 0) + benchFrom);
        const TankAI& role = *cube->tankAI;
        placed.push_back({slot, role.chKey});
    }
    return placed;
}

}  // namespace

std::vector<std::string> TeamDataManager::GetNowPlaceTeam() const
{
    std::vector<std::string> entries;
    for (const auto& [slot, chKey] : RolesOnTheMap()) entries.push_back(slot + "=" + std::to_string(chKey));
    return entries;
}

void TeamDataManager::ServerSaveXunHuanTeam()
{
    constexpr float _maxTime = 10;
    if (SaveManager::me->levelMode != LevelMode::XunHuan) return;
    // Each call starts the wait anew, so changes at 0, 4 and 9 lead to one save at 19. The team is
    // read only then, as it stands at that time.
    CancelDelay(goServerUpTeam);
    goServerUpTeam = Delay(_maxTime, [this] { Cloud_SaveNowTeam("normal"); });
}

void TeamDataManager::SaveLocalMyTeamData()
{
    if (SaveManager::me->levelMode != LevelMode::XunHuan) return;
    Log("【local保存阵容】");  // the team is noted on this device
    // Both lists are rebuilt together from the map, so that roles taken off it do not linger.
    dic_chKey_mapCubeID_My.clear();
    SaveManager::me->inTeamList.clear();
    // try_emplace keeps the first slot of a role and reports whether it was new, so inTeamList
    // names each role once.
    for (const auto& [slot, chKey] : RolesOnTheMap())
        if (dic_chKey_mapCubeID_My.try_emplace(chKey, Rules::NumberAt(slot, 0)).second)
            SaveManager::me->inTeamList.push_back(chKey);
}

// ---- loading

void TeamDataManager::ReGet() { StartRoutine(Cloud_MyNormalModeTeamPlaceIE()); }

Routine TeamDataManager::Cloud_MyNormalModeTeamPlaceIE()
{
    // Handling the answer needs the player's roles from SaveManager, so nothing is asked before
    // the load is over.
    co_await Until([] { return BackendManager::me->B_ServerLoadOver(); });
    BackendManager::me->Ask("GetNormalModeTeamData", {{"rc_get", "get"}},
                            [this](const Json& answer) { ReplaceData_Place_MyTeam(answer); },
                            {"服务器出错获取[敌方数据]失败！重试"});  // the teams could not be fetched
}

void TeamDataManager::ReplaceData_Place_MyTeam(const Json& re)
{
    dic_chKey_mapCubeID_My.clear();
    if (re.is_null()) {
        Log("新账号，无上阵");  // a new account has no team
        FirstGameCreat();
    } else {
        ReadSeasonTeam(BackendManager::jsonStringToHashtable(re));
    }
    // Set last and on both paths, even if the answer held no team: whoever sees it true finds the
    // reading done.
    b_serverGetTeamDataOver = true;
}

void TeamDataManager::ReadSeasonTeam(const Json& answer)
{
    // Without a list the season team stays as it is.
    if (!answer.contains("season_team") || !answer["season_team"].is_array())
        return LogError("阵容数据 == null");  // no team in it

    for (const Json& role : answer["season_team"]) {
        if (role.is_null()) continue;
        int chKey = -1;
        // chKey must be an index into dataTankM: with 20 roles, 19 is taken and 20 is logged and
        // skipped. One bad entry does not stop the rest, and a repeated role is added once.
        if (!ReadNumber(TextOf(role), chKey) || chKey < 0 || chKey >= SaveManager::me->dataTankM.Count())
            LogWarning("TeamDataManager: the season team names no role by " + role.dump());
        else if (!B_InTeam(chKey))
            dic_TeamDataOtherMode["season"].push_back(chKey);
    }
    Log("获取阵容完毕");  // the team is there
}

// A new account starts with all the roles it has.
void TeamDataManager::FirstGameCreat()
{
    const std::vector<int>& owned = SaveManager::me->haveChList;
    // A season team already there is never replaced, and an account without roles gets none.
    if (owned.empty() || dic_TeamDataOtherMode.contains("season")) return;
    dic_TeamDataOtherMode["season"] = owned;
    // Sent at once, without waiting for sendingAll.
    Cloud_SaveNowTeam("season");
}

}  // namespace MyGame
