#pragma once
#include <string>

#include "engine/core/Component.h"

namespace engine {
template <class T>
class Class;
}

namespace MyGame {

// Shows what the game's operators announce.
class UI_PostManger : public engine::Component {
    engine::Ref<engine::Object> mp_post;  // while it is there

    void CallMe(std::string type);  // "postContent"
    void BtnClosePost();

    static const engine::Class<UI_PostManger> listed;
};

}  // namespace MyGame
