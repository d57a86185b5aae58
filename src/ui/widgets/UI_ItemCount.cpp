/*
 * Asks for the stock in every frame, but writes the text only when the number has changed.
 */
#include "ui/widgets/UI_ItemCount.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Text.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_ItemCount> UI_ItemCount::listed = Class<UI_ItemCount>("UI_ItemCount").Field("item", &UI_ItemCount::item);

void UI_ItemCount::OnFrame()
{
    const int count = SaveManager::me->Stock(item);
    // shown starts at -1, so a first count of 0 is written too.
    if (count == shown) return;
    shown = count;
    Get<Text>()->text = UIManager::ToThousand(count);
}

}  // namespace MyGame
