/*
 * Switches two groups of objects and two of cameras against each other, so that one of each pair
 * is on while the other is off. The lists are named after the start: what startNeedHide and
 * camerNeedHide hold is on in battle.
 */
#include "battle/authoring/JB_ShowHide.h"

#include "engine/core/Class.h"
#include "engine/drawing/Camera.h"

namespace MyGame {

const engine::Class<JB_ShowHide> JB_ShowHide::listed =
    engine::Class<JB_ShowHide>("JB_ShowHide")
        .Optional("startNeedHide", &JB_ShowHide::startNeedHide)
        .Optional("startNeedShow", &JB_ShowHide::startNeedShow)
        .Optional("camerNeedHide", &JB_ShowHide::camerNeedHide)
        .Optional("camerNeedShow", &JB_ShowHide::camerNeedShow)
        .Operation("SettingBattleMode", &JB_ShowHide::SettingBattleMode)
        .Operation("SettingStartMode", &JB_ShowHide::SettingStartMode);

void JB_ShowHide::Switch(bool b_battle)
{
    for (const ObjectRef& ofBattle : startNeedHide) ofBattle->SetActive(b_battle);
    for (const ObjectRef& ofStart : startNeedShow) ofStart->SetActive(!b_battle);
    // Cameras are switched as components, so their objects stay as they are.
    for (const auto& ofBattle : camerNeedHide) ofBattle->SetEnabled(b_battle);
    for (const auto& ofStart : camerNeedShow) ofStart->SetEnabled(!b_battle);
}

}  // namespace MyGame
