/*
 * Shows the player's name, id, level and progress, in the lobby and in the popup alike, and the
 * red point for technology. Other code reaches it through the two static callbacks bound in
 * OnCreated. The level is redrawn when a battle is counted, while a routine looks at the red point
 * every second.
 */
#include "ui/lobby/UI_Lord.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Talents.h"
#include "engine/core/Class.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/technology/UI_TechnologyChild.h"
#include "rules/Names.h"

namespace MyGame {

using namespace engine;

Callback<std::string> UI_Lord::action_GetSetUserName;
Callback<> UI_Lord::action_RefreshLordLevel;
std::string UI_Lord::userName;

const Class<UI_Lord> UI_Lord::listed = Class<UI_Lord>("UI_Lord")
                                           .Static("userName", &UI_Lord::userName)
                                           .Field("tx_userName", &UI_Lord::tx_userName)
                                           .Field("tx_userNamePop", &UI_Lord::tx_userNamePop)
                                           .Field("tx_userLevel", &UI_Lord::tx_userLevel)
                                           .Field("tx_userLevelPop", &UI_Lord::tx_userLevelPop)
                                           .Field("slider_userLv", &UI_Lord::slider_userLv)
                                           .Field("slider_userLvPop", &UI_Lord::slider_userLvPop)
                                           .Field("tx_id", &UI_Lord::tx_id)
                                           .Field("tx_needEXP", &UI_Lord::tx_needEXP)
                                           .Field("redPoint_outTech", &UI_Lord::redPoint_outTech);

void UI_Lord::OnCreated()
{
    action_GetSetUserName.Bind(*this, &UI_Lord::GetSetUserName);
    action_RefreshLordLevel.Bind(*this, &UI_Lord::RefresLordLevel);
}

void UI_Lord::OnStarted()
{
    SaveManager::me->LordLevel_CheckUP();  // a battle that broke off may have been paid only now
    SaveManager::me->InitGetLordLevelAndNeed();
    // Drawn after the two calls above, so a level gained by them shows at once.
    RefresLordLevel();
    SaveManager::me->battleCounted.Add(*this, &UI_Lord::RefresLordLevel);
    StartRoutine(FollowTechPointIE());
}

void UI_Lord::GetSetUserName(std::string name)
{
    const std::string& id = BackendManager::backendID;
    // A name equal to the id stands for none chosen yet and is replaced by the default name.
    // SetNamePanel tests the userName stored below for that default to see whether a new name is
    // free.
    if (name == id) name = Rules::DefaultName(id);

    // Both copies are set together, so the session and the panels agree on the name.
    BackendManager::userName = userName = name;
    tx_id->text = id;
    tx_userName->text = tx_userNamePop->text = name;
}

void UI_Lord::RefresLordLevel()
{
    const SaveManager& player = *SaveManager::me;
    // Level 0 is shown as 1.
    tx_userLevel->text = tx_userLevelPop->text = std::to_string(player._lordLevel + 1);
    slider_userLv->SetValue(player.LordLevel_ReMainExpPer());
    slider_userLvPop->SetValue(player.LordLevel_ReMainExpPer());
    tx_needEXP->text = player.LordLevel_ReMainExpString();
    // Only switches the point on. Switching it off is left to FollowTechPointIE, which weighs both
    // reasons for it.
    if (SaveManager::b_lordLevelNeedUp) redPoint_outTech->SetActive(true);
}

static bool CanActivateTechnology()
{
    const SaveManager& player = *SaveManager::me;
    const auto [line, node] = Rules::NextTechnology(UI_TechnologyChild::Reached());
    // The order matters: the line may lie behind the last row when all is reached, and the first
    // test keeps the price from being read there.
    return line < player.dataTechnologyM.Count() && Rules::TechnologyIsOpen(line, player._lordLevel) &&
           player.CanPay(Rules::TechnologyPrice(player.dataTechnologyM[line], node));
}

// What a node costs comes and goes everywhere.
Routine UI_Lord::FollowTechPointIE()
{
    while (true) {
        // Either reason is enough: a level up that is still pending, or a next node that is open
        // and can be paid.
        redPoint_outTech->SetActive(SaveManager::b_lordLevelNeedUp || CanActivateTechnology());
        co_await RealSeconds(1);
    }
}

}  // namespace MyGame
