/*
 * Sets the width of its object from the size and number of its entries and leaves the height
 * alone. Both ways wait first, SetWidth for 0.2 s and SetWidthWithActive for 0.5 s.
 */
#include "ui/widgets/UI_WidthManager.h"

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/ui/Button.h"

namespace MyGame {

using namespace engine;

const Class<UI_WidthManager> UI_WidthManager::listed =
    Class<UI_WidthManager>("UI_WidthManager")
        .Operation("SetWidth", &UI_WidthManager::SetWidth)
        .Operation("SetWidthWithActive", &UI_WidthManager::SetWidthWithActive);

void UI_WidthManager::SetWidth()
{
    // A second call during the wait starts it anew, so only the last one measures.
    StopRoutine(co_width);
    co_width = StartRoutine(SetWidthIE());
}

void UI_WidthManager::SetWidthWithActive()
{
    Delay(0.5f, [this] {
        // An active child that is scaled to a width of 0 counts as hidden.
        const auto isShown = [](const Object* child) { return child->IsActiveSelf() && child->LocalScale().x != 0; };
        if (object->ChildCount() > 0) Fit(*object->Child(0), std::ranges::count_if(object->Children(), isShown));
    });
}

Routine UI_WidthManager::SetWidthIE()
{
    co_await Seconds(0.2f);
    const std::vector<Ref<Button>> buttons = object->GetAllBelow<Button>();
    if (!buttons.empty()) Fit(*buttons.front()->object, buttons.size());
}

void UI_WidthManager::Fit(const Object& entry, size_t count)
{
    // Three entries, the first 100 wide, give 100 * 3 * 1.2 = 360.
    object->SetSize({entry.Size().x * float(count) * 1.2f, object->Size().y});
}

}  // namespace MyGame
