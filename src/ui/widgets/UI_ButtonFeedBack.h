#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Enum.h"
#include "engine/ui/PointerEvents.h"

namespace MyGame {

// How a button shows that the pointer is over it: an image moves to it, it changes colour, an object moves into it.
NAMED_ENUM(ButtonLightType, image, color, toChid, none);

// Lets players hear and see that they have touched a button.
class UI_ButtonFeedBack : public engine::Component, public engine::PointerHandler {
    // ---- when the finger leaves
    engine::Ref<engine::AudioSource> UpAudio;
    std::string sound = "click";    // without a source of its own: this interface sound, and only for a tap that works
    bool tweenAniON = true;         // its tween starts anew
    bool selectLightAniON = false;  // obj_selectLight moves into it
    ObjectRef obj_selectLight;
    engine::Vec2 v2_selectLigth{0};
    bool b_firstSlider = false;  // behind its other children

    // ---- while the pointer is over it
    bool mouseInOut = false;
    engine::Ref<engine::AudioSource> InAudio;
    ButtonLightType buttonLightType = ButtonLightType::none;
    ObjectRef selectImage, selectObj;
    engine::Colour selectColor, saveColor;
    engine::Vec2 toVector2{0};          // where selectObj goes
    engine::Vec3 removeV3{4000, 0, 0};  // where a highlight is parked

    void OnStarted() override;
    bool Handles(engine::PointerEvent::Kind kind) const override;
    void OnPointer(const engine::PointerEvent& event) override;
    void PointerEnter();
    void PointerExit();
    void PointerUp();
    void Clicked();
    static void ResetAudio(const engine::Ref<engine::AudioSource>& source);

    static const engine::Class<UI_ButtonFeedBack> listed;
};

}  // namespace MyGame
