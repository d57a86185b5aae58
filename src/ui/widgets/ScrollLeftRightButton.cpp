/*
 * Greys an arrow by the state of the scroll bar passed in, each time the bar reports a change.
 */
#include "ui/widgets/ScrollLeftRightButton.h"

#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<ScrollLeftRightButton> ScrollLeftRightButton::listed =
    Class<ScrollLeftRightButton>("ScrollLeftRightButton")
        .Field("b_iAmLeft", &ScrollLeftRightButton::b_iAmLeft)
        .Operation("LinkToScrollBarSetMeStatus", &ScrollLeftRightButton::LinkToScrollBarSetMeStatus);

void ScrollLeftRightButton::LinkToScrollBarSetMeStatus(ObjectRef scrollbar)
{
    const ScrollBar& bar = *scrollbar->Get<ScrollBar>();
    const bool b_atEnd = b_iAmLeft ? bar.Value() <= 0 : bar.Value() >= 1;
    // A size of 1 or more means the whole list is in view, so both arrows turn grey. Otherwise the
    // left one does at value 0, the right one at 1.
    UIManager::SetImageGray(*Get<Image>(), bar.Size() >= 1 || b_atEnd);
}

}  // namespace MyGame
