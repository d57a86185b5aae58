/*
 * Answers pointer events on a button with sounds, a highlight and a tween. OnPointer hands each
 * kind to one method: enter applies the highlight that buttonLightType chooses, leave takes it
 * back, release plays UpAudio and may start the tween and bring obj_selectLight, and click plays
 * the named interface sound. Handles accepts enter and leave only if mouseInOut is set.
 */
#include "ui/widgets/UI_ButtonFeedBack.h"

#include "account/player/SaveManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_ButtonFeedBack> UI_ButtonFeedBack::listed =
    Class<UI_ButtonFeedBack>("UI_ButtonFeedBack")
        .Optional("UpAudio", &UI_ButtonFeedBack::UpAudio)
        .Field("sound", &UI_ButtonFeedBack::sound)
        .Field("tweenAniON", &UI_ButtonFeedBack::tweenAniON)
        .Field("selectLightAniON", &UI_ButtonFeedBack::selectLightAniON)
        .Optional("obj_selectLight", &UI_ButtonFeedBack::obj_selectLight)
        .Field("v2_selectLigth", &UI_ButtonFeedBack::v2_selectLigth)
        .Field("b_firstSlider", &UI_ButtonFeedBack::b_firstSlider)
        .Field("mouseInOut", &UI_ButtonFeedBack::mouseInOut)
        .Optional("InAudio", &UI_ButtonFeedBack::InAudio)
        .Field("buttonLightType", &UI_ButtonFeedBack::buttonLightType)
        .Optional("selectImage", &UI_ButtonFeedBack::selectImage)
        .Optional("selectObj", &UI_ButtonFeedBack::selectObj)
        .Field("selectColor", &UI_ButtonFeedBack::selectColor)
        .Field("toVector2", &UI_ButtonFeedBack::toVector2)
        .Field("removeV3", &UI_ButtonFeedBack::removeV3);

void UI_ButtonFeedBack::OnStarted()
{
    // Read once, before a highlight can change it, so that PointerExit has a colour to go back to.
    // A colour that other code gives the image later is lost when the pointer leaves.
    if (const Ref<Image> myImage = Get<Image>()) saveColor = myImage->colour;
}

bool UI_ButtonFeedBack::Handles(PointerEvent::Kind kind) const
{
    if (kind == PointerEvent::enter || kind == PointerEvent::leave) return mouseInOut;
    return kind == PointerEvent::release || kind == PointerEvent::click;
}

void UI_ButtonFeedBack::OnPointer(const PointerEvent& event)
{
    if (event.kind == PointerEvent::enter) PointerEnter();
    if (event.kind == PointerEvent::leave) PointerExit();
    if (event.kind == PointerEvent::release) PointerUp();
    if (event.kind == PointerEvent::click) Clicked();
}

void UI_ButtonFeedBack::PointerEnter()
{
    ResetAudio(InAudio);
    // The image takes over the local position but keeps its parent, so it covers the button only
    // if both parents have the same local space.
    if (buttonLightType == ButtonLightType::image) selectImage->SetLocalPosition(object->LocalPosition());
    if (buttonLightType == ButtonLightType::color) Get<Image>()->colour = selectColor;
    if (buttonLightType != ButtonLightType::toChid) return;

    // Only toChid gets here. The parent comes first, because order, scale and position then count
    // relative to this button.
    selectObj->SetParent(object.Get(), Keep::local);
    selectObj->SetFirst();
    selectObj->SetLocalScale(Vec3(1));
    selectObj->SetLocalPosition({toVector2, 0});
}

void UI_ButtonFeedBack::PointerExit()
{
    // The parking place is a local position. In the toChid case the object stays a child of this
    // button and merely lies far to the side.
    if (buttonLightType == ButtonLightType::image) selectImage->SetLocalPosition(removeV3);
    if (buttonLightType == ButtonLightType::color) Get<Image>()->colour = saveColor;
    if (buttonLightType == ButtonLightType::toChid) selectObj->SetLocalPosition(removeV3);
}

void UI_ButtonFeedBack::PointerUp()
{
    ResetAudio(UpAudio);
    if (tweenAniON) UIManager::TweenActive(*object, true);
    if (!selectLightAniON) return;

    obj_selectLight->SetParent(object.Get(), Keep::local);
    obj_selectLight->SetLocalScale(Vec3(1));
    obj_selectLight->SetLocalPosition({v2_selectLigth, 0});
    if (b_firstSlider) obj_selectLight->SetFirst();
}

void UI_ButtonFeedBack::Clicked()
{
    const Ref<Button> button = Get<Button>();
    // An object without a Button counts as working, while one with a disabled Button stays silent.
    // UpAudio, if set, replaces the named sound.
    const bool b_works = !button || button->IsEnabled();
    if (b_works && !UpAudio && AudioControl::me) AudioControl::me->GoGUIAudio(sound);
}

void UI_ButtonFeedBack::ResetAudio(const Ref<AudioSource>& source)
{
    if (source && !SaveManager::audioStop) source->Play();
}

}  // namespace MyGame
