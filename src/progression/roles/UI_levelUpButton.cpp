/*
 * Turns pointer events into one action per click, or a series of them while the button is held. A
 * press starts RepeatIE, and the next event handled here stops it; longPressTriggered lasts until
 * the next press, so the click that ends a long hold does not act once more.
 */
#include "progression/roles/UI_levelUpButton.h"

#include "account/player/SaveManager.h"
#include "engine/core/Clock.h"
#include "progression/roles/UI_TeamEdit.h"

namespace MyGame {

using namespace engine;

const Class<UI_levelUpButton> UI_levelUpButton::listed =
    Class<UI_levelUpButton>("UI_levelUpButton")
        .Field("b_isRoleLevelup", &UI_levelUpButton::b_isRoleLevelup)
        .Field("customAction", &UI_levelUpButton::customAction);

// Game seconds.
constexpr float durationThreshold = 0.5f;  // until it begins to repeat
// Counted from the first action, the next ones fall at about 0.2, 0.4, 0.6 and 0.8 seconds; 0.8 is
// past fastAfter, so 0.9 and 1.0 follow.
constexpr float waitSlow = 0.2f, waitFast = 0.1f;
constexpr float fastAfter = 0.7f;

bool UI_levelUpButton::Handles(PointerEvent::Kind kind) const
{
    return kind == PointerEvent::press || kind == PointerEvent::release || kind == PointerEvent::leave ||
           kind == PointerEvent::click;
}

void UI_levelUpButton::OnPointer(const PointerEvent& event)
{
    StopRoutine(co_repeat);
    if (event.kind == PointerEvent::press) {
        longPressTriggered = false;
        co_repeat = StartRoutine(RepeatIE());
    } else if (event.kind == PointerEvent::click && !longPressTriggered) {
        Act();
    }
}

Routine UI_levelUpButton::RepeatIE()
{
    co_await Seconds(durationThreshold);
    longPressTriggered = true;
    for (const double begun = GameTime();;) {
        const int gold = SaveManager::me->Stock(Item::gold);
        Act();
        // A level-up that was refused spends no gold, so an unchanged stock ends the series.
        // customAction has no such test and repeats until a pointer event.
        if (b_isRoleLevelup && SaveManager::me->Stock(Item::gold) == gold) co_return;  // why not was told once
        co_await Seconds(GameTime() - begun > fastAfter ? waitFast : waitSlow);
    }
}

void UI_levelUpButton::Act() { b_isRoleLevelup ? UI_TeamEdit::me->LevelUp() : customAction.Call(); }

}  // namespace MyGame
