#pragma once

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Lists what the tiers of the collection book are good for, once the lobby has settled.
class UI_HandBookAtt : public engine::Component {
    engine::Ref<engine::Text> attTypesCach;  // template of a row; its child tells the bonus
    engine::Ref<engine::Object> grid;

    void OnStarted() override;
    engine::Routine ListIE();

    static const engine::Class<UI_HandBookAtt> listed;
};

}  // namespace MyGame
