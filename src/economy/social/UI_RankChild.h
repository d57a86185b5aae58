#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

// A player on a leaderboard, with the way to the player's team.
class UI_RankChild : public engine::Component {
public:
    // From a board of the backend {"StatValue":31,"Profile":{…}}, or of those who have cleared a level
    // {"teamLevel":40,"userName":"…","lordHead":1,"role":{…}}. Ranks count from 0.
    void SetMe(const engine::Json& thisUserData, int board, int rank);

private:
    engine::Ref<engine::Text> tx_point, tx_allDamage, tx_rank, tx_userName;
    engine::Ref<engine::Image> im_rankType;
    engine::Ref<engine::Image> im_rank123;             // a medal
    std::vector<engine::Ref<engine::Image>> im_heads;  // the highest roles, for a cleared level
    engine::Ref<engine::Button> btn_look;

    void ShowStanding(const engine::Json& entry, int board, int rank);
    void ShowClear(const engine::Json& entry, int board);
    void SetHeadImage(const engine::Json& roleHas);

    static const engine::Class<UI_RankChild> listed;
};

}  // namespace MyGame
