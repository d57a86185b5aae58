/*
 * Shows a level-up with its sound and both levels, and a talent point where one is due. CallMe
 * fills in the panel before it opens it; BtnCloseSet clears the lobby's userLvUpAniDoing and
 * closes it.
 */
#include "ui/lobby/UI_UserLvUp.h"

#include "engine/core/Class.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_UserLvUp> UI_UserLvUp::listed = Class<UI_UserLvUp>("UI_UserLvUp")
                                                   .Field("tx_oldLevel", &UI_UserLvUp::tx_oldLevel)
                                                   .Field("tx_newLevel", &UI_UserLvUp::tx_newLevel)
                                                   .Field("p_getGeniusPoint", &UI_UserLvUp::p_getGeniusPoint)
                                                   .Operation("BtnCloseSet", &UI_UserLvUp::BtnCloseSet);

void UI_UserLvUp::CallMe(int _newUserLv)
{
    AudioControl::me->GoGUIAudioFormChild(GuiSound::cardGood);
    // The old level is derived, not passed in: 8 shows 7 and 8.
    tx_oldLevel->text = std::to_string(_newUserLv - 1);
    tx_newLevel->text = std::to_string(_newUserLv);
    // Level 8 shows the talent point, level 6 hides it again.
    p_getGeniusPoint->SetActive(UIManager::isPowerOfTwo(_newUserLv));
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

void UI_UserLvUp::BtnCloseSet()
{
    LobbyManager::me->userLvUpAniDoing = false;
    UIManager::uiManager->SetClosePannel(*object);
}

}  // namespace MyGame
