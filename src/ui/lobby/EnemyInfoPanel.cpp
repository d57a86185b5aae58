/*
 * Fills a panel with one enemy's data and brings it to the front. CallMe reads a row of dataEnemyM
 * from SaveManager, translates its texts, prints its figures and opens the panel through
 * UIManager. CloseMe plays a sound and has UIManager close it again.
 */
#include "ui/lobby/EnemyInfoPanel.h"

#include "account/player/SaveManager.h"
#include "data/Enemies.h"
#include "engine/core/Class.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<EnemyInfoPanel> EnemyInfoPanel::listed = Class<EnemyInfoPanel>("EnemyInfoPanel")
                                                         .Field("im_head", &EnemyInfoPanel::im_head)
                                                         .Field("tx_title", &EnemyInfoPanel::tx_title)
                                                         .Field("tx_des", &EnemyInfoPanel::tx_des)
                                                         .Field("tx_hp", &EnemyInfoPanel::tx_hp)
                                                         .Field("tx_defenWL", &EnemyInfoPanel::tx_defenWL)
                                                         .Field("tx_defenYS", &EnemyInfoPanel::tx_defenYS)
                                                         .Operation("CloseMe", &EnemyInfoPanel::CloseMe);

// _enemyLine is the row in dataEnemyM and has to exist there.
void EnemyInfoPanel::CallMe(int _enemyLine)
{
    const EnemyDataClass& enemy = SaveManager::me->dataEnemyM[_enemyLine];
    im_head->sprite = UIManager::GetMonsterSprite(enemy.icon);
    // The table holds the keys of the terms; LG::St gives the text to show.
    tx_title->text = LG::St(enemy.name);
    tx_des->text = LG::St(enemy.des);
    tx_hp->text = PrintNumber(enemy._hp);
    tx_defenWL->text = PrintNumber(enemy._defenWL);
    tx_defenYS->text = PrintNumber(enemy._defenYS);
    // Opened last, so that the panel comes up with the new enemy and not with the one before.
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

void EnemyInfoPanel::CloseMe()
{
    AudioControl::me->GoGUIAudio("close");
    UIManager::uiManager->CloseOnce(*object);
}

}  // namespace MyGame
