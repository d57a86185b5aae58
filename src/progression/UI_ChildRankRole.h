#pragma once
#include <vector>

#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace engine {
class Image;
class Text;
template <class T>
class Class;
}  // namespace engine

namespace MyGame {

// One role of another player's team.
class UI_ChildRankRole : public engine::Component {
public:
    // {"tankLine": 3, "level": 12, "tansferID": "At1", "talent": ["5|4|10"]}; the last two may be missing.
    void SetOneRole(const engine::Json& chHas);

private:
    engine::Ref<engine::Image> im_roleIcon, headBG;
    engine::Ref<engine::Text> tx_roleLv;
    engine::Ref<engine::Image> im_tansfer;                 // with its tier below it
    std::vector<engine::Ref<engine::Object>> talentHeads;  // "head", "bg_level", "tx_point", "star"

    void ShowTransfer(const engine::Json& chHas);
    void ShowTalent(engine::Object& head, const std::string& entry);

    static const engine::Class<UI_ChildRankRole> listed;
};

}  // namespace MyGame
