#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// The colours that units take on. The scene sets them.
class TexturesManager : public engine::Component {
public:
    static engine::Ref<TexturesManager> me;

    engine::Colour hit;  // for a moment
    engine::Colour buff_Ice, buff_Bunring, buff_FuShi, buff_Bleed;
    engine::Colour dead;

private:
    void OnCreated() override { me = *this; }

    static const engine::Class<TexturesManager> listed;
};

}  // namespace MyGame
