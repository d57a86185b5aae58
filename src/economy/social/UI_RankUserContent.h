#pragma once
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/text/Json.h"

namespace MyGame {

class UI_ChildRankRole;

// Another player's team.
class UI_RankUserContent : public engine::Component {
public:
    // Whose team it is: portrait and name. Call this first.
    static engine::Callback<int, std::string> Ac_SetLoardName;

    // With true, a player's "Profile" on a board, whose team is fetched. With false the team itself:
    // {"0":{"tankLine":14,"level":10,…}}, an entry for each role, as UI_ChildRankRole takes it.
    static engine::Callback<engine::Json, bool, int> Ac_CallMe;

    static std::vector<engine::Json> HighestFirst(const engine::Json& roleHas);  // by level

private:
    engine::Ref<engine::Text> tx_userName;
    engine::Ref<engine::Image> im_lordHead;
    engine::Ref<engine::Object> box;
    engine::Ref<engine::GridGroup> grid;
    std::vector<engine::Ref<UI_ChildRankRole>> uI_ChildRankRoles;
    engine::Ref<engine::Object> obj_idlePannel;  // shown while a team is fetched

    using Player = std::pair<int, std::string>;  // the board, and the backend's id
    std::map<Player, engine::Json> fetchedTeams;
    Player awaited;
    int _lordID = 0;
    std::string userName;

    void OnCreated() override;
    void SetLordNameAndID(int lordID, std::string name);
    void CallMe(engine::Json has, bool frmBackendData, int typeID);
    void Cloud_ToGetThisUserData_OverSet(const engine::Json& answer, const Player& player);
    void ShowFetched(const engine::Json& team);
    void ShowRole(int lordHead, const engine::Json& roleHas);
    void ShowSlotRows(int rows);
    void BtnCloseSet();

    static const engine::Class<UI_RankUserContent> listed;
};

}  // namespace MyGame
