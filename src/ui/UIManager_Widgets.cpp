/*
 * Small helpers that panels call to grey pictures, reset grids and text sizes, draw star rows,
 * fill the star slider and make a head tappable, with the pointer and screen rotation queries at
 * the end. ShowTargetStar and ShowRoleStar differ just in how they choose the number and the
 * sprite; both hand a StarRow to ShowStarRow, which does the drawing. OFF_DeviceAutoFlip and
 * ON_DeviceAutoFlip are opposites and write the same screen fields.
 */
#include <algorithm>

#include "account/player/SaveManager.h"
#include "engine/animation/TweenComponent.h"
#include "engine/services/Device.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "rules/Roles.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"

namespace MyGame {

using namespace engine;

void UIManager::SetImageGray(Graphic& image, bool goGray) { image.look = goGray ? UiLook::grey : UiLook::normal; }
void UIManager::SetImageGrayBlue(Graphic& image, bool goGray)
{
    image.look = goGray ? UiLook::greyBlue : UiLook::normal;
}

void UIManager::RestGrid(Object& pannel)
{
    pannel.SetAnchored({0, 0});
    if (const Ref<ScrollList> list = pannel.GetInParents<ScrollList>()) list->Scroll(0);  // it may still run on
}

// Moves the panel down by its whole height: one 300 high lands at y -300. Unlike RestGrid it
// leaves a surrounding scroll list alone.
void UIManager::RestGridForceY(Object& pannel) { pannel.SetAnchored({0, -pannel.Size().y}); }

void UIManager::SetTextOrHpSliderScale(Object& tex)
{
    // Just x is tested, and just growth is undone: a scale of 1.3 goes back to 1, one of 0.8
    // stays.
    if (tex.LocalScale().x > 1) tex.SetLocalScale(Vec3(1));
}

constexpr int starsInRow = 3;

static void ShowStarRow(const UIManager::StarRow& row, Object& starParent)
{
    // Bounded by the children as well as by the row, so a parent with fewer than three places
    // works too. Each place visited needs an Image.
    for (int i = 0; i < std::min(starParent.ChildCount(), starsInRow); ++i) {
        Object& place = *starParent.Child(i);
        place.SetActive(i < row.count);
        place.Get<Image>()->sprite = row.star;
    }
}

void UIManager::ShowTargetStar(int _showStar, int _qID, Object& starParent)
{
    ShowStarRow({_showStar, _qID >= 2 ? sp_star2 : _qID == 1 ? sp_star1 : sp_star0}, starParent);
}

UIManager::StarRow UIManager::GetShowStarAndSprite(int _tupoLevel) const
{
    int stars = 0;
    // The level itself is not the number of stars; what counts is the breakthroughs on the way up
    // to it.
    for (int level = 1; level <= _tupoLevel; ++level) stars += Rules::NeedsBreakthrough(level, 0);
    // Every three stars the row starts over with the next sprite. 3 stars: grade 0, three of
    // sp_star0. 4 stars: grade 1, one of sp_star1. 10 stars: grade is held at 2 and the count at
    // three. With 0 stars, -1 / 3 is 0 in C++, so the row is sp_star0 with none shown.
    const int grade = std::min((stars - 1) / starsInRow, 2);
    return {std::min(stars - grade * starsInRow, starsInRow), grade == 2 ? sp_star2 : grade == 1 ? sp_star1 : sp_star0};
}

void UIManager::ShowRoleStar(int chKey, Object& starParent)
{
    ShowStarRow(GetShowStarAndSprite(SaveManager::me->Get_ChKey_TuPoLevel(chKey)), starParent);
}

void UIManager::ShowSlider(int chKey, const Ref<Slider>& slider_star, int moreChips)
{
    if (!slider_star) return;

    const SaveManager& player = *SaveManager::me;
    const Ref<Text> text = slider_star->GetBelow<Text>(true);
    // Settled first, because a role at the maximum is shown without asking for the chips of a next
    // step.
    if (player.B_ChKey_IsMaxLevelAndMaxTupo(chKey)) {
        if (text) text->text = "Max";
        slider_star->SetValue(1);
        return;
    }
    const int chips = player.Get_ChKey_StarChips(chKey) + moreChips, need = player.ChipsOfNextStep(chKey);
    if (text) text->text = std::to_string(chips) + "/" + std::to_string(need);
    // Both are cast, since 3 / 10 in whole numbers would be 0. With 8 chips, 4 more and 10 needed,
    // the text is "12/10" and the value 1.2.
    slider_star->SetValue(float(chips) / float(need));
}

void UIManager::TweenActive(const Object& ts, bool b_Active) { TweenComponent::SetActive(ts, b_Active); }

void UIManager::HeroHeadScriptsCanClickDes(Graphic& head, int _tankLine)
{
    head.b_touchable = true;
    // A head that is set up again keeps the button it got the first time.
    Ref<Button> button = head.Get<Button>();
    if (!button) button = head.object->Add<Button>();
    button->pressed.Set(head, [_tankLine] { LobbyManager::me->CallMP_PopRoleDesSet(_tankLine); });
}

// ---- the device

bool UIManager::b_TouchUI() { return Pointer::IsOverUI(); }

bool UIManager::B_Click() { return Input::IsPressed(); }

bool UIManager::DeviceAutoRotationIsOn() { return Device::Info().b_autoRotation; }

void UIManager::OFF_DeviceAutoFlip()
{
    ScreenHabits& screen = Device::Screen();
    // Pins the screen to the saved direction; all four permissions are withdrawn with it.
    screen.orientation = b_saveFlipIsPortrait ? Orientation::portrait : Orientation::landscapeLeft;
    screen.b_portrait = screen.b_portraitUpsideDown = screen.b_landscapeLeft = screen.b_landscapeRight = false;
}

void UIManager::ON_DeviceAutoFlip()
{
    ScreenHabits& screen = Device::Screen();
    screen.orientation = Orientation::automatic;
    screen.b_portrait = screen.b_portraitUpsideDown = screen.b_landscapeLeft = screen.b_landscapeRight = true;
}

}  // namespace MyGame
