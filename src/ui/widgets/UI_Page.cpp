/*
 * Moves one shared highlight into the tab that was pressed, and plays a sound if the tab has one.
 * The button calls SetMe, and other code can call it too, to choose a tab without a tap.
 */
#include "ui/widgets/UI_Page.h"

#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "ui/AudioControl.h"

namespace MyGame {

using namespace engine;

const Class<UI_Page> UI_Page::listed = Class<UI_Page>("UI_Page")
                                           .Field("selecLight", &UI_Page::selecLight)
                                           .Field("pageType", &UI_Page::pageType)
                                           .Field("_jobID", &UI_Page::_jobID)
                                           .Field("b_firstSibling", &UI_Page::b_firstSibling)
                                           .Field("v2_fix", &UI_Page::v2_fix)
                                           .Optional("auidoObj", &UI_Page::auidoObj);

void UI_Page::OnStarted() { Get<Button>()->pressed.Add(*this, &UI_Page::SetMe); }

void UI_Page::SetMe()
{
    selecLight->SetParent(object.Get(), Keep::local);
    // Offset and scale are set after the change of parent, so that they count relative to this
    // tab.
    selecLight->SetLocalPosition({v2_fix, 0});
    selecLight->SetLocalScale(Vec3(1));
    selecLight->SetSiblingIndex(b_firstSibling ? 0 : object->ChildCount());
    if (auidoObj) AudioControl::me->GoAuodio(auidoObj);
}

}  // namespace MyGame
