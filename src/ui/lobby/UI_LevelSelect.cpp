/*
 * Lets the player page through the layers and keeps the choice in SaveManager. RefreshShow sets
 * the upper end and picks a layer to start from, and SelectSet is the one place that stores and
 * shows a choice, for the page buttons too.
 */
#include "ui/lobby/UI_LevelSelect.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "data/Levels.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Callback<> UI_LevelSelect::ac_RefreshShow;

const Class<UI_LevelSelect> UI_LevelSelect::listed =
    Class<UI_LevelSelect>("UI_LevelSelect")
        .Field("tx_selectLayer", &UI_LevelSelect::tx_selectLayer)
        .Field("im_btnLeft", &UI_LevelSelect::im_btnLeft)
        .Field("im_btnRight", &UI_LevelSelect::im_btnRight)
        .Field("btn_goBattle", &UI_LevelSelect::btn_goBattle)
        .Operation("BtnPageTo_Left", &UI_LevelSelect::BtnPageTo_Left)
        .Operation("BtnPageTo_Right", &UI_LevelSelect::BtnPageTo_Right);

void UI_LevelSelect::RefreshShow()
{
    const SaveManager& player = *SaveManager::me;
    const int next = player.GetNextLayer(), selected = player._xunhuanSelectBattleLine;
    // Once all layers are cleared, next may lie behind the table: with 50 rows, 50 becomes 49.
    _maxLayer = std::min(next, player.dataLevelXunHuan.Count() - 1);

    im_btnLeft->object->SetActive(next > 1);
    im_btnRight->object->SetActive(next > 1);
    // After clearing layer 4, next is 5 and the choice moves on to 5. An older choice such as 2
    // stays, while 0 or less also goes to next.
    const bool b_justCleared = selected + 1 == next;
    SelectSet(b_justCleared || selected <= 0 ? next : selected);
}

void UI_LevelSelect::CheckStamina()
{
    const bool b_none = SaveManager::me->Stock(Item::stamina) <= 0;
    btn_goBattle->SetEnabled(!b_none);
    UIManager::SetImageGray(*btn_goBattle->Get<Image>(), b_none);
}

void UI_LevelSelect::BtnPageTo_Left() { SelectSet(_selectLayer - 1); }
void UI_LevelSelect::BtnPageTo_Right() { SelectSet(_selectLayer + 1); }

void UI_LevelSelect::SelectSet(int layer)
{
    // Needs _maxLayer from RefreshShow. Paging beyond either end stays where it is, so the grey
    // page buttons do no harm when pressed.
    _selectLayer = std::clamp(layer, 0, _maxLayer);
    SaveManager::me->_xunhuanSelectBattleLine = _selectLayer;
    tx_selectLayer->text = UIManager::ReplaceF1(LG::St("L_lv_layer"), std::to_string(_selectLayer + 1));
    SetBtnGray();
}

void UI_LevelSelect::SetBtnGray()
{
    UIManager::SetImageGray(*im_btnLeft, _selectLayer == 0);
    UIManager::SetImageGray(*im_btnRight, _selectLayer == _maxLayer);
}

}  // namespace MyGame
