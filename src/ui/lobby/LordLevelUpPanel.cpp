/*
 * Fills and opens the panel for a new level, and on closing sends its rewards off and brings the
 * music back. CallMe gives the background button to LobbyManager, not to CloseMe, so the lobby
 * decides how the closing goes on.
 */
#include "ui/lobby/LordLevelUpPanel.h"

#include "account/player/SaveManager.h"
#include "data/Talents.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "rules/Cells.h"
#include "rules/LoopLevels.h"
#include "rules/LordLevel.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/GoldActionManager.h"

namespace MyGame {

using namespace engine;

const Class<LordLevelUpPanel> LordLevelUpPanel::listed = Class<LordLevelUpPanel>("LordLevelUpPanel")
                                                             .Field("BG", &LordLevelUpPanel::BG)
                                                             .Field("tx_lordLevel", &LordLevelUpPanel::tx_lordLevel)
                                                             .Field("tx_moreTech", &LordLevelUpPanel::tx_moreTech)
                                                             .Field("newNodes", &LordLevelUpPanel::newNodes);

void LordLevelUpPanel::CallMe(int level)
{
    BG->pressed.Set(*this, [] { LobbyManager::me->CloseLordLevelUp(); });
    // Levels count from 0 and are shown from 1: level 4 reads "5".
    tx_lordLevel->text = std::to_string(level + 1);
    ShowTechnology(level);
    GoldActionManager::Action_EndFlights();  // it covers the counters
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    AudioControl::me->StopMusic(View::lobby);
}

void LordLevelUpPanel::ShowTechnology(int level) const
{
    const SaveManager& player = *SaveManager::me;
    // The level is also the row of the technology table that it opens. Past the last row b_more is
    // false, which hides the text and keeps the loop from indexing beyond the table.
    const bool b_more = level < player.dataTechnologyM.Count();
    tx_moreTech->object->SetActive(b_more && SaveManager::B_IsWon(Rules::LoopLevelID(0)));
    for (int node = 0; b_more && node < int(newNodes.size()); ++node) {
        // The place of an icon picks its number in _attType, so newNodes must stand in the order
        // of that list.
        const int type = Rules::NumberAt(player.dataTechnologyM[level]._attType, node);
        newNodes[node]->sprite = UIManager::GetTechSprite("icon_tech_" + std::to_string(type));
    }
}

void LordLevelUpPanel::CloseMe()
{
    for (const auto& [item, count] : Rules::lordLevelReward)
        GoldActionManager::Action_ShowOnlyOneItem(item, int(count));
    // Makes up for the StopMusic in CallMe.
    AudioControl::me->GoMusic();
    UIManager::uiManager->CloseOnce(*object);
}

}  // namespace MyGame
