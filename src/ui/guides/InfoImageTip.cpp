/*
 * Leads through the pages of a picture tip while the battle is held. The pages must be in deses
 * and sprites before CallMe, which shows page 0 at once; each tap then runs BtnNext until the
 * pages are used up and End releases the battle. A tip read to its end is noted in the save under
 * its number.
 */
#include "ui/guides/InfoImageTip.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_InfoImageSet> UI_InfoImageSet::listed = Class<UI_InfoImageSet>("UI_InfoImageSet")
                                                           .Field("deses", &UI_InfoImageSet::deses)
                                                           .Field("sprites", &UI_InfoImageSet::sprites);

const Class<InfoImageTip> InfoImageTip::listed = Class<InfoImageTip>("InfoImageTip")
                                                     .Field("myDes", &InfoImageTip::myDes)
                                                     .Field("myImage", &InfoImageTip::myImage)
                                                     .Field("btn_Next", &InfoImageTip::btn_Next)
                                                     .Optional("battleClickAction", &InfoImageTip::battleClickAction);

void InfoImageTip::OnStarted() { btn_Next->pressed.Add(*this, &InfoImageTip::BtnNext); }

void InfoImageTip::CallMe(int id, const std::string& clickActionName)
{
    _getID = id;
    _next = 1;
    // Held in the name of this object; End must release it with the same one.
    GameManager::HoldBattle(*this);
    AwakeSet();
    if (LobbyManager::me)
        UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    else
        UIManager::uiManager->SetChildOpenPannel(*object);

    if (battleClickAction) {
        // The object has to be active before the animation is fired on it.
        battleClickAction->SetActive(!clickActionName.empty());
        if (!clickActionName.empty()) Animator::Fire(*battleClickAction, clickActionName);
    }
    AudioControl::me->GoGUIAudio("click");
}

void InfoImageTip::BtnNext()
{
    AudioControl::me->GoGUIAudio("click");
    // _next is the page to come. With three pages, two taps show pages 1 and 2, and the third
    // finds _next at 3, notes the tip and ends.
    if (_next >= deses.size()) {
        // A tip called with -1 is never noted, and a number already in the list is not added
        // twice.
        const bool b_new = _getID != -1 && std::ranges::count(SaveManager::me->newGameInfoOver, _getID) == 0;
        if (b_new) SaveManager::me->SaveNewGameInfoOver(_getID);
        return End();
    }
    // Reached with texts left but no sprite: three texts and two sprites end at the second tap.
    if (_next >= sprites.size()) return End();  // a broken tip does not count as read

    // The hint where to tap belongs to the first page alone.
    if (battleClickAction) battleClickAction->SetActive(false);
    ShowPage(_next++);
}

// What a page lacks stays from the one before.
void InfoImageTip::ShowPage(size_t page)
{
    if (page < deses.size() && !deses[page].empty()) myDes->text = LG::St(deses[page]);
    if (page < sprites.size() && sprites[page]) myImage->sprite = sprites[page];
}

void InfoImageTip::End()
{
    GameManager::ReleaseBattle(*this);
    _next = 1;
    object->SetActive(false);
}

}  // namespace MyGame
