/*
 * Works out for one row of the technology track which nodes are locked, available or activated,
 * and buys the available one. SetMe ties the row to its table line and must come first, since the
 * other steps read _dataLine, states and needCounts. SelectMe makes this row the selected one in
 * UI_Technology; ActiveMe buys the node that _select_i names there. Progress is one reached node
 * in SaveManager, and states is derived from it, so it is worked out again after a purchase.
 */
#include "progression/technology/UI_TechnologyChild.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Talents.h"
#include "engine/core/Class.h"
#include "engine/ui/Text.h"
#include "progression/technology/UI_Technology.h"
#include "progression/technology/UI_TechnologyBall.h"
#include "rules/Cells.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_TechnologyChild> UI_TechnologyChild::listed =
    Class<UI_TechnologyChild>("UI_TechnologyChild")
        .Field("btn_ball", &UI_TechnologyChild::btn_ball)
        .Field("tx_needLordLevel", &UI_TechnologyChild::tx_needLordLevel)
        .Field("obj_lock", &UI_TechnologyChild::obj_lock)
        .Operation("SelectMe", &UI_TechnologyChild::SelectMe);

using NodeState = UI_TechnologyBall::State;

void UI_TechnologyChild::SetMe(int line)
{
    _dataLine = line;
    needCounts = Rules::Numbers(SaveManager::me->dataTechnologyM[line]._needCount);
    // A short price list gets zeros and a long one is cut, so needCounts[i] exists for each state.
    needCounts.resize(states.size());
    for (int i = 0; i < int(states.size()); ++i) {
        btn_ball[i]->SetMe({line, i});
        ActiveCheck(i);
    }
    tx_needLordLevel->text = std::to_string(line + 1);
    obj_lock->SetActive(!Rules::TechnologyIsOpen(line, SaveManager::me->_lordLevel));
}

// The level of the row wins over progress: the node next in turn stays locked until the player's
// level opens its row.
void UI_TechnologyChild::ActiveCheck(int i)
{
    const Rules::TechnologyNode node{_dataLine, i};
    if (!Rules::TechnologyIsOpen(_dataLine, SaveManager::me->_lordLevel))
        states[i] = NodeState::locked;
    else if (node <= Reached())
        states[i] = NodeState::activated;
    else
        states[i] = node == Rules::NextTechnology(Reached()) ? NodeState::available : NodeState::locked;
    btn_ball[i]->Show(states[i]);
}

void UI_TechnologyChild::SelectMe()
{
    UI_Technology::me->selectTech = *this;
    for (int i = 0; i < int(btn_ball.size()); ++i) btn_ball[i]->Describe({_dataLine, i});
}

void UI_TechnologyChild::ActiveMe()
{
    SaveManager& player = *SaveManager::me;
    const int i = UI_Technology::me->_select_i;
    // Also keeps a _select_i outside the row from reaching needCounts[i].
    if (B_Lock(i) || B_Active(i)) return;
    const ItemCount price{NeedItem(i), needCounts[i]};
    if (!player.CanPay(price)) return UIManager::uiManager->CallPrompt(LG::St("L_needitemno"), Prompt::brief);

    player.Pay(price);
    // Replaces the whole map, and has to come before ActiveCheck, which reads it through Reached.
    player.dic_TechnologyActiveLine_child = {{_dataLine, i}};
    ActiveCheck(i);
    AddToServerDic(i);
    // The backend should know of all gold before it charges for the node.
    if (price.item == Item::gold) player.ClearAndUpload_ReadyToServerCoins();
    btn_ball[i]->ShowActivation();
    UIManager::uiManager->CloseDescription();

    // The next node may lie in another row, whose state dates from before this purchase.
    const Rules::TechnologyNode next = Rules::NextTechnology({_dataLine, i});
    if (const Ref<UI_TechnologyChild> row = UI_Technology::me->Row(next.line)) row->ActiveCheck(next.node);
}

void UI_TechnologyChild::AddToServerDic(int i) const
{
    BackendManager::me->readyDic_technology_ActiveLine.push_back(std::to_string(_dataLine) + "=" + std::to_string(i));
    BackendManager::me->technology_LevelIsEditChge = true;
}

// The cast turns a negative index into a huge one, so -1 counts as locked.
bool UI_TechnologyChild::B_Lock(int i) const { return size_t(i) >= states.size() || states[i] == NodeState::locked; }
bool UI_TechnologyChild::B_Active(int i) const
{
    return size_t(i) < states.size() && states[i] == NodeState::activated;
}
int UI_TechnologyChild::NeedItem(int i) const
{
    return Rules::TechnologyPrice(SaveManager::me->dataTechnologyM[_dataLine], i).item;
}

Rules::TechnologyNode UI_TechnologyChild::Reached()
{
    const std::map<int, int>& reached = SaveManager::me->dic_TechnologyActiveLine_child;
    if (reached.empty()) return {};
    return {reached.begin()->first, reached.begin()->second};
}

}  // namespace MyGame
