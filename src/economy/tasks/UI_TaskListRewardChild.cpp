#include "economy/tasks/UI_TaskListRewardChild.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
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
    if (_heapOverCount < need)
        SetLook(Look::locked);
    else
        SetLook(b_taken ? Look::getOver : Look::canGet);
}

// Gold is worth an hour of idle income, whatever the table says.
std::vector<ItemCount> UI_TaskListRewardChild::Contents() const
{
    std::vector<ItemCount> contents = Rewards::Of(SaveManager::me->dataTaskDailyListReward[_myID]);
    for (ItemCount& reward : contents)
        if (reward.item == Item::gold) reward.count = SaveManager::me->_NowOneMinutesGold() * 60;
    return contents;
}

void UI_TaskListRewardChild::SetLook(Look look)
{
    UIManager::SetImageGray(*Get<Image>(), look == Look::getOver);
    redPoint->SetActive(look == Look::canGet);
    UIManager::TweenActive(*object, look == Look::canGet);
    if (look != Look::canGet) object->SetLocalScale(Vec3(1));

    const Ref<Button> button = Get<Button>();
    button->pressed.Clear();
    if (look == Look::locked) button->pressed.Add(*this, [this] { UI_Task::me->ShowItems(*this); });
    if (look == Look::canGet) button->pressed.Add(*this, &UI_TaskListRewardChild::GetReward);
}

void UI_TaskListRewardChild::GetReward()
{
    const std::vector<ItemCount> contents = Contents();
    Rewards::Grant(contents);
    Rewards::PopUp(contents);
    SaveManager::me->dic_taskDailyListRewardGetOveID.push_back(_myID);
    BackendManager::me->readySave_TaskDailyRewardOverID.push_back(_myID);
    SetLook(Look::getOver);
}

}  // namespace MyGame
