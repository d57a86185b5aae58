#pragma once
#include <string>

#include "engine/core/Component.h"

namespace MyGame {

// The speech bubble. It says one thing at a time; what comes meanwhile is not heard.
class UI_RoleChat : public engine::Component {
public:
    // For so many real seconds: at this position of a widget, or without one over this point of the world.
    void CallTipsChat(const std::string& des, engine::Vec2 vector2, engine::Object* targetParent, float _lifeTime);

private:
    engine::RoutineHandle co_chat;
    engine::Routine ChatIE(float _lifeTime);

    static const engine::Class<UI_RoleChat> listed;
};

}  // namespace MyGame
