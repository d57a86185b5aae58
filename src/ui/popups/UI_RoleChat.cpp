/*
 * Puts a speech bubble on a widget or over a point of the world, then lets a routine play it in,
 * hold it and play it out. co_chat is the guard: while it is held, a further call returns before
 * it touches text or place.
 */
#include "ui/popups/UI_RoleChat.h"

#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/drawing/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_RoleChat> UI_RoleChat::listed = Class<UI_RoleChat>("UI_RoleChat");

void UI_RoleChat::CallTipsChat(const std::string& des, Vec2 vector2, Object* targetParent, float _lifeTime)
{
    if (co_chat) return;

    object->SetActive(true);
    if (targetParent) {
        object->SetParent(targetParent, Keep::world);
        object->SetLocalPosition(Vec3(vector2, 0));
    } else {
        Object& canvas = *UIManager::uiManager->battleTopCanvas->object;
        object->SetParent(&canvas, Keep::local);
        // An earlier call with a parent kept the world placement and may have left another local
        // scale, so it is set back here.
        object->SetLocalScale(Vec3(1));
        object->SetAnchored(LocalPoint(canvas, Vec2(Camera::Main()->ToScreen(Vec3(vector2, 0)))));
    }
    GetBelow<Text>()->text = des;
    if (AudioControl::me) AudioControl::me->GoGUIAudio("hi");
    co_chat = StartRoutine(ChatIE(_lifeTime));
}

Routine UI_RoleChat::ChatIE(float _lifeTime)
{
    Animator::Fire(*object, "Awake");
    co_await RealSeconds(_lifeTime);  // it takes as long to read in a battle
    Animator::Fire(*object, "Close");
    // Leaves the closing animation half a game second before the object is switched off. The
    // bubble is busy for this time, too.
    co_await Seconds(0.5f);
    object->SetAnchored({0, 0});
    object->SetActive(false);
}

}  // namespace MyGame
