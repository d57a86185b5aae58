#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class TalentFace;

// A talent that suits the selected role: what it looks like, and what it can do.
class UI_RecomendChild : public engine::Component {
public:
    void SetMe(int _talentLine);

private:
    engine::Ref<TalentFace> face;
    engine::Ref<engine::Text> tx_des;
    engine::Ref<engine::Object> obj_lock;  // the player does not have it

    static const engine::Class<UI_RecomendChild> listed;
};

}  // namespace MyGame
