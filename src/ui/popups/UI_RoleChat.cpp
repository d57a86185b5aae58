#include "ui/popups/UI_RoleChat.h"

#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/ui/Text.h"

namespace MyGame {

using namespace engine;

const Class<UI_RoleChat> UI_RoleChat::listed = Class<UI_RoleChat>("UI_RoleChat");

void UI_RoleChat::CallTipsChat(const std::string& des, Object& targetParent, float _lifeTime)
{
    if (co_chat) return;

    object->SetActive(true);
    object->SetParent(&targetParent, Keep::world);
    object->SetAnchored({0, 0});
    GetBelow<Text>()->text = des;
    co_chat = StartRoutine(ChatIE(_lifeTime));
}

Routine UI_RoleChat::ChatIE(float _lifeTime)
{
    Animator::Fire(*object, "Awake");
    co_await Seconds(_lifeTime);
    Animator::Fire(*object, "Close");
    co_await Seconds(0.5f);
    object->SetActive(false);
}

}  // namespace MyGame
