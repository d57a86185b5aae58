#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class TalentFace;

// A talent in a list from which the player chooses.
class UI_TalentBookItem : public engine::Component {
public:
    int _talentLine = -1;
    engine::Ref<engine::Button> button;

    void ShowOwned(int line);  // with its stars and level, and the role that wears it
    void ShowPlain(int line);

private:
    engine::Ref<TalentFace> face;
    engine::Ref<engine::Image> im_equipRole;

    static const engine::Class<UI_TalentBookItem> listed;
};

}  // namespace MyGame
