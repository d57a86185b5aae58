/*
 * Registers the fields of three panels by name and fills the level-up panel. Apart from Show, the
 * panels have no behaviour here: their buttons and texts are public, for LobbyManager to fill and
 * answer. Show takes a level, reads the matching row of the technology table from SaveManager and
 * sets the panel's texts and pictures from it.
 */
#include "ui/lobby/LobbyPanels.h"

#include "account/player/SaveManager.h"
#include "data/Talents.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "rules/Cells.h"
#include "rules/LoopLevels.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<SetNamePanel> SetNamePanel::listed = Class<SetNamePanel>("SetNamePanel")
                                                     .Field("inputUserName", &SetNamePanel::inputUserName)
                                                     .Field("btn_setOver", &SetNamePanel::btn_setOver)
                                                     .Field("btn_close", &SetNamePanel::btn_close)
                                                     .Field("price", &SetNamePanel::price);

// The length of newNodes sets how many pictures Show fills.
const Class<LordLevelUpPanel> LordLevelUpPanel::listed = Class<LordLevelUpPanel>("LordLevelUpPanel")
                                                             .Field("BG", &LordLevelUpPanel::BG)
                                                             .Field("tx_lordLevel", &LordLevelUpPanel::tx_lordLevel)
                                                             .Field("tx_moreTech", &LordLevelUpPanel::tx_moreTech)
                                                             .Field("newNodes", &LordLevelUpPanel::newNodes);

// level counts from 0 and is also the row of the technology table: level 3 prints "4" and reads
// row 3.
void LordLevelUpPanel::Show(int level) const
{
    tx_lordLevel->text = std::to_string(level + 1);

    const SaveManager& player = *SaveManager::me;
    // Guards the row access below. Past the end of the table the line about technology is off and
    // the pictures stay as they were.
    const bool b_more = level < player.dataTechnologyM.Count();
    // The line also stays off until the loop level of layer 0 is won, though the pictures are set
    // regardless.
    tx_moreTech->object->SetActive(b_more && SaveManager::B_IsWon(Rules::LoopLevelID(0)));
    for (int node = 0; b_more && node < int(newNodes.size()); ++node) {
        // Each picture takes the number at its own place in _attType: with "2|5|7", node 1 gets 5
        // and so the sprite "icon_tech_5".
        const int type = Rules::NumberAt(player.dataTechnologyM[level]._attType, node);
        newNodes[node]->sprite = UIManager::GetTechSprite("icon_tech_" + std::to_string(type));
    }
}

const Class<EnemyInfoPanel> EnemyInfoPanel::listed = Class<EnemyInfoPanel>("EnemyInfoPanel")
                                                         .Field("BG", &EnemyInfoPanel::BG)
                                                         .Field("im_head", &EnemyInfoPanel::im_head)
                                                         .Field("tx_title", &EnemyInfoPanel::tx_title)
                                                         .Field("tx_des", &EnemyInfoPanel::tx_des)
                                                         .Field("tx_hp", &EnemyInfoPanel::tx_hp)
                                                         .Field("tx_defenWL", &EnemyInfoPanel::tx_defenWL)
                                                         .Field("tx_defenYS", &EnemyInfoPanel::tx_defenYS);

}  // namespace MyGame
