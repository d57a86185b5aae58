#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The roles for which a talent is recommended; a tap describes one. It comes with <use panel="talents/roles"/>.
class UI_RecomendScroll : public engine::Component {
public:
    void CallRecomendScroll(int _talentLine);

private:
    std::vector<engine::Ref<engine::Image>> heads;  // frames with a portrait on each; as many roles can be shown
    engine::Ref<engine::Object> tx_All;             // it is good for every role

    static const engine::Class<UI_RecomendScroll> listed;
};

}  // namespace MyGame
