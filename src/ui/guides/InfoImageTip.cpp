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

void InfoImageTip::CallMe(const Ref<UI_InfoImageSet>& newPages, int id, const std::string& clickActionName)
{
    pages = newPages;
    _getID = id;
    _next = 0;
    GameManager::HoldBattle(*this);
    ShowPage();
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    if (battleClickAction) {
        battleClickAction->SetActive(!clickActionName.empty());
        if (!clickActionName.empty()) Animator::Fire(*battleClickAction, clickActionName);
    }
}

void InfoImageTip::BtnNext()
{
    if (_next < pages->deses.size()) {
        if (battleClickAction) battleClickAction->SetActive(false);
        ShowPage();
        return;
    }

    GameManager::ReleaseBattle(*this);
    std::vector<int>& read = SaveManager::me->newGameInfoOver;
    if (_getID != -1 && std::ranges::find(read, _getID) == read.end()) SaveManager::me->SaveNewGameInfoOver(_getID);
    UIManager::uiManager->SetClosePannel(*object);
}

void InfoImageTip::ShowPage()
{
    myDes->text = LG::St(pages->deses[_next]);
    myImage->sprite = pages->sprites[_next];
    ++_next;
    if (AudioControl::me) AudioControl::me->GoGUIAudio("click");
}

}  // namespace MyGame
