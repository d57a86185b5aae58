/*
 * Takes a chest through its looks: locked, ready to be taken, and taken. UpdateUI picks the look
 * from the number of rewarded daily tasks and the list of chests already opened; the look decides
 * what a tap does, and GetReward moves the chest on to the last look by itself.
 */
#include "economy/tasks/UI_TaskListRewardChild.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Levels.h"
#include "economy/rewards/Rewards.h"
#include "economy/tasks/UI_Task.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_TaskListRewardChild> UI_TaskListRewardChild::listed =
    Class<UI_TaskListRewardChild>("UI_TaskListRewardChild")
        .Field("redPoint", &UI_TaskListRewardChild::redPoint)
        .Field("tx_need", &UI_TaskListRewardChild::tx_need);

void UI_TaskListRewardChild::UpdateUI(int _heapOverCount, int id)
{
    _myID = id;
    const SaveManager& player = *SaveManager::me;
    const bool b_taken = std::ranges::count(player.dic_taskDailyListRewardGetOveID, id) > 0;
    const int need = player.dataTaskDailyListReward[id]._needStar;
    tx_need->text = std::to_string(need);
    // With a need of 3, a count of 2 locks the chest; from 3 on, the list of opened chests decides
    // between the other two looks.
    if (_heapOverCount < need)
        SetLock();
    else
        b_taken ? SetGetOver() : SetCanGet();
}

// ---- looks

void UI_TaskListRewardChild::SetLock()
{
    // SetLook goes first, since it clears the button's handlers; added before it, the handler
    // would be lost, and without the clearing they would pile up.
    SetLook(false, false);
    Get<Button>()->pressed.Add(*this, &UI_TaskListRewardChild::ShowItems);
}

void UI_TaskListRewardChild::SetCanGet()
{
    SetLook(true, false);
    Get<Button>()->pressed.Add(*this, &UI_TaskListRewardChild::GetReward);
}

void UI_TaskListRewardChild::SetGetOver() { SetLook(false, true); }

void UI_TaskListRewardChild::SetLook(bool b_canGet, bool b_taken)
{
    b_canTake = b_canGet;
    Get<Button>()->pressed.Clear();
    UIManager::SetImageGray(*Get<Image>(), b_taken);
    redPoint->SetActive(b_canGet);
    UIManager::TweenActive(*object, b_canGet);
    if (!b_canGet) object->SetLocalScale(Vec3(1));
}

// ---- contents

void UI_TaskListRewardChild::GetReward()
{
    const std::vector<ItemCount> contents = Contents();
    Rewards::Grant(contents);
    Rewards::PopUp(contents);
    SaveData();
    // Clears b_canTake before CheckCloseRedPoint asks the chests, or this one would keep the red
    // point lit.
    SetGetOver();
    UI_Task::me->CheckCloseRedPoint();
}

void UI_TaskListRewardChild::SaveData()
{
    SaveManager::me->dic_taskDailyListRewardGetOveID.push_back(_myID);
    BackendManager::me->readySave_TaskDailyRewardOverID.push_back(_myID);
}

void UI_TaskListRewardChild::ShowItems()
{
    const UI_Task& panel = *UI_Task::me;
    panel.mp_items->SetActive(true);
    panel.mp_items->SetAnchored(object->Anchored());
    Rewards::ShowAll(*panel.itemGrid, Contents());
}

std::vector<ItemCount> UI_TaskListRewardChild::Contents() const
{
    std::vector<ItemCount> contents = Rewards::Of(SaveManager::me->dataTaskDailyListReward[_myID]);
    // At 50 gold a minute a gold reward becomes 50 * 60 = 3000. It is worked out at each call, so
    // what is shown and what is granted follow the income of that moment.
    for (ItemCount& reward : contents) reward.count = _IsOneHourGold(reward);
    return contents;
}

// Gold is worth an hour of idle income, whatever the table says.
int64_t UI_TaskListRewardChild::_IsOneHourGold(const ItemCount& reward)
{
    return reward.item == Item::gold ? SaveManager::me->_NowOneMinutesGold() * 60 : reward.count;
}

}  // namespace MyGame
