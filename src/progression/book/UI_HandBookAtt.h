#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Lists what the tiers of the collection book are good for.
class UI_HandBookAtt : public engine::Component {
private:
    engine::Ref<engine::Text> attTypesCach;  // template of a row; its child tells the bonus
    engine::Ref<engine::Object> grid;

    void OnStarted() override;

    static const engine::Class<UI_HandBookAtt> listed;
};

}  // namespace MyGame
