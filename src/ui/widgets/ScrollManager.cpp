/*
 * Fits the height of a scrolled list to the children it shows, then lets UIManager arrange the
 * grid.
 */
#include "ui/widgets/ScrollManager.h"

#include <algorithm>
#include <utility>

#include "engine/core/Class.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<ScrollManager> ScrollManager::listed =
    Class<ScrollManager>("ScrollManager")
        .Field("_startChild", &ScrollManager::_startChild)
        .Field("_oneSize", &ScrollManager::_oneSize)
        .Field("b_baseAdd", &ScrollManager::b_baseAdd)
        .Field("b_notStartAwake", &ScrollManager::b_notStartAwake)
        .Field("b_gridPosSetOver", &ScrollManager::b_gridPosSetOver)
        .Field("b_setOver", &ScrollManager::b_setOver)
        .Operation("SetThisScoll", &ScrollManager::SetThisScoll)
        .Operation("ReSetScollSizeAndGrid", &ScrollManager::ReSetScollSizeAndGrid)
        .Operation("ReSetScollSize", &ScrollManager::ReSetScollSize);

void ScrollManager::OnStarted()
{
    if (!b_setOver && !b_notStartAwake) Delay(4.2f, [this] { SetThisScoll(); });
    if (b_baseAdd) sizeSaveY = object->Size().y;
}

void ScrollManager::SetThisScoll()
{
    // A set b_gridPosSetOver skips one call only, as the exchange clears it.
    if (!std::exchange(b_gridPosSetOver, false)) ReSetScollSizeAndGrid();
}

void ScrollManager::ReSetScollSizeAndGrid()
{
    ReSetScollSize();
    UIManager::RestGrid(*object);
}

void ScrollManager::ReSetScollSize()
{
    if (!object->HasRect()) return;

    float rows = 0;
    // Children that are inactive or have an x scale of 0 take up no row.
    for (int i = _startChild; i < object->ChildCount(); ++i)
        if (object->Child(i)->IsActiveSelf() && object->Child(i)->LocalScale().x != 0) rows += _oneSize;
    const Vec2 size = object->Size();
    // With _oneSize 200, three shown children need 600. At a height of 900 that stays 900, or
    // becomes 1500 with b_baseAdd, which adds to the starting height and so does not grow with
    // repeated calls.
    object->SetSize({size.x, b_baseAdd ? rows + sizeSaveY : std::max(rows, size.y)});
}

}  // namespace MyGame
