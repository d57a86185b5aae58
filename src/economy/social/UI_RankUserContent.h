#pragma once
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

class UI_ChildRankRole;

// Another player's team.
class UI_RankUserContent : public engine::Component {
public:
    static engine::Ref<UI_RankUserContent> me;

    // {"0":{"tankLine":14,"level":10,…}}: an entry for each role, as UI_ChildRankRole takes it
    void CallTeam(const std::string& userName, int lordHead, const engine::Json& roles);

    // Fetches the team of a player on a leaderboard, once for each board.
    void CallPlayer(const std::string& userName, const std::string& playerId, int board);

    static std::vector<engine::Json> HighestFirst(const engine::Json& roles);  // by level

private:
    engine::Ref<engine::Text> tx_userName;
    engine::Ref<engine::Image> im_lordHead;
    engine::Ref<engine::Object> grid;
    std::vector<engine::Ref<UI_ChildRankRole>> uI_ChildRankRoles;
    engine::Ref<engine::Object> obj_idlePannel;  // shown while a team is fetched

    std::map<std::pair<int, std::string>, engine::Json> fetchedTeams;  // by board and player
    std::string awaitedPlayer;

    void OnCreated() override { me = *this; }
    void Open(const std::string& userName);
    void ShowRole(int lordHead, const engine::Json& roles);
    void BtnCloseSet();

    static const engine::Class<UI_RankUserContent> listed;
};

}  // namespace MyGame
