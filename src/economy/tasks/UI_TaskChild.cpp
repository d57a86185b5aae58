/*
 * Shows one task as a row and gives its reward. The row knows its task by kind and line; progress
 * and completion are read from SaveManager's maps, so ResetTask can be called again whenever they
 * change. A tap on the button checks the state, hands the stamina in the reward to a question, and
 * goes on to Take, which notes the task for the backend, grants the reward and marks it taken.
 */
#include "economy/tasks/UI_TaskChild.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Items.h"
#include "data/Tasks.h"
#include "economy/rewards/Rewards.h"
#include "economy/services/AttributionManager.h"
#include "economy/tasks/UI_Task.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_TaskChild> UI_TaskChild::listed = Class<UI_TaskChild>("UI_TaskChild")
                                                     .Field("tx_inDes", &UI_TaskChild::tx_inDes)
                                                     .Field("tx_progress", &UI_TaskChild::tx_progress)
                                                     .Field("slider_progress", &UI_TaskChild::slider_progress)
                                                     .Field("mark_over", &UI_TaskChild::mark_over)
                                                     .Field("btn_complet", &UI_TaskChild::btn_complet)
                                                     .Field("im_complet", &UI_TaskChild::im_complet)
                                                     .Field("tx_complet_Count", &UI_TaskChild::tx_complet_Count)
                                                     .Field("iconGrid", &UI_TaskChild::iconGrid)
                                                     .Operation("BtnComplet", &UI_TaskChild::BtnComplet)
                                                     .Operation("BtnOK", &UI_TaskChild::BtnOK);

void UI_TaskChild::AwkSetData(const std::string& type, int line)
{
    thisType = type;
    _myDataLine = line;
    ResetTask();
}

const TaskDataClass& UI_TaskChild::Task() const { return SaveManager::me->TasksOf(thisType).dataTask[_myDataLine]; }
std::map<int, bool>& UI_TaskChild::MyDicTask() const { return SaveManager::me->TasksOf(thisType).ended; }
std::map<int, int>& UI_TaskChild::MyDicOverCountTask() const { return SaveManager::me->TasksOf(thisType).counts; }

// The map has three answers: no entry means still running, true means complete with the reward
// waiting, false means taken. A missing entry reads as false here, so neither running nor taken
// tasks can be taken.
bool UI_TaskChild::B_CanTake() const { return ValueOr(MyDicTask(), _myDataLine, false); }

void UI_TaskChild::ResetTask()
{
    const TaskDataClass& task = Task();
    const bool b_running = !MyDicTask().contains(_myDataLine);
    const bool b_complete = B_CanTake();
    b_dailyWeekIsOver = !b_running && !b_complete;

    // An ended task shows its full goal without asking the counter. With a goal of 5 and a count
    // of 2 the text is "2/5" and the slider 0.4; a count above the goal still gives the slider 1.
    const int count = b_running ? ValueOr(MyDicOverCountTask(), _myDataLine, 0) : task._needCoun;
    const std::string goal = std::to_string(task._needCoun);
    tx_inDes->text = UIManager::ReplaceF1(LG::St(task.des), goal);
    tx_progress->text = b_dailyWeekIsOver ? "" : std::to_string(count) + "/" + goal;
    slider_progress->SetValue(count >= task._needCoun ? 1 : float(count) / float(task._needCoun));
    mark_over->SetActive(b_dailyWeekIsOver);
    btn_complet->object->SetActive(b_complete);
    ShowItem();

    if (!b_complete) return;
    object->SetFirst();
    UI_Task::me->ShowRedPoint(thisType);
}

void UI_TaskChild::ShowItem()
{
    const std::vector<ItemCount> rewards = Rewards::Of(Task());
    Rewards::ShowAll(*iconGrid, rewards);
    im_complet->object->SetActive(!rewards.empty());
    if (rewards.empty()) return;
    im_complet->sprite = SaveManager::me->dataItemM[rewards.back().item].icon;
    tx_complet_Count->text = std::to_string(rewards.back().count);
}

// ---- taking the reward

void UI_TaskChild::BtnComplet()
{
    if (B_DataError()) return;
    int64_t stamina = 0;
    // Only stamina is added up, as AskIfLost is given that amount, with Take as the step to go on
    // with.
    for (const auto& [item, count] : Rewards::Of(Task())) stamina += item == Item::stamina ? count : 0;
    Rewards::AskIfLost(*this, stamina, "L_lingqu", [this] { Take(); });
}

void UI_TaskChild::Take()
{
    SaveToReadyDic();
    OverTaskMainLocalSet();
    // Comes after the entry was set to false, because the chests count the false entries of the
    // daily map; weekly tasks don't count for them.
    if (thisType == "daily") UI_Task::me->UpdateDailyListReward();
}

bool UI_TaskChild::B_DataError() const
{
    if (B_CanTake()) return false;
    // Already taken, or not complete: the button should not be there.
    LogError(b_dailyWeekIsOver ? "错误，该任务已领取过，不该出现完成按钮" : "无该数据，任务未完成，不该出现完成按钮");
    return true;
}

void UI_TaskChild::SaveToReadyDic() const
{
    BackendManager::me->readySave_TaskList.push_back(thisType + "|" + std::to_string(_myDataLine));
}

void UI_TaskChild::OverTaskMainLocalSet()
{
    const std::vector<ItemCount> rewards = Rewards::Of(Task());
    Rewards::Grant(rewards);
    Rewards::Fly(rewards);

    // Must come before the two calls below: ResetTask would otherwise show the reward as still
    // waiting and put the red point back, and CheckCloseRedPoint would keep it lit.
    MyDicTask()[_myDataLine] = false;
    ResetTask();
    UI_Task::me->CheckCloseRedPoint();
    AttributionManager::Attribution_TaskOver();
}

void UI_TaskChild::BtnOK() { UIManager::uiManager->SetClosePannel(*UI_Task::me->object); }

}  // namespace MyGame
