/*
 * Builds the rows of the daily and weekly tasks, keeps their order and red points right, and
 * passes progress on to them. OnCreated sets me, which must have happened before rows are built,
 * since a complete row reaches the panel through me while it is being filled. The state lives in
 * SaveManager; rows, chests and red points are read from it again after a change. Rewards are
 * taken while the panel is open, and BtnCloseSet sends them.
 */
#include "economy/tasks/UI_Task.h"

#include <algorithm>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "battle/IdleModeManager.h"
#include "data/Levels.h"
#include "data/Tasks.h"
#include "economy/services/AttributionManager.h"
#include "economy/tasks/UI_TaskChild.h"
#include "economy/tasks/UI_TaskListRewardChild.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "rules/Cells.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/UI_GoldExpPannel.h"
#include "ui/popups/UI_TipBillboard.h"

namespace MyGame {

using namespace engine;

Ref<UI_Task> UI_Task::me;

const Class<UI_Task> UI_Task::listed = Class<UI_Task>("UI_Task")
                                           .Static("me", &UI_Task::me)
                                           .Field("page_daily", &UI_Task::page_daily)
                                           .Field("page_week", &UI_Task::page_week)
                                           .Field("gridDaily", &UI_Task::gridDaily)
                                           .Field("gridWeek", &UI_Task::gridWeek)
                                           .Field("ui_TaskChildCach", &UI_Task::ui_TaskChildCach)
                                           .Field("btn_inTask", &UI_Task::btn_inTask)
                                           .Field("redPo_dailyPage", &UI_Task::redPo_dailyPage)
                                           .Field("redPo_weekPage", &UI_Task::redPo_weekPage)
                                           .Field("outRedPoint", &UI_Task::outRedPoint)
                                           .Field("listRewardChilds", &UI_Task::listRewardChilds)
                                           .Field("taskListRewardSlider", &UI_Task::taskListRewardSlider)
                                           .Field("mp_items", &UI_Task::mp_items)
                                           .Field("itemGrid", &UI_Task::itemGrid)
                                           .Operation("BtnPage", &UI_Task::BtnPage)
                                           .Operation("BtnHideItems", &UI_Task::BtnHideItems)
                                           .Operation("BtnCloseSet", &UI_Task::BtnCloseSet);

void UI_Task::OnCreated()
{
    me = *this;
    SaveManager::Action_TasksAdvanced.Bind(*this, [this](std::vector<std::string> tasks) { ResetOutTaskShow(tasks); });
    BackendManager::Action_TasksSaved.Bind(*this, [this](std::vector<std::string> saved) { ShowTaskBillTips(saved); });
}

// ---- the rows

void UI_Task::OnStarted()
{
    StartRoutine(AwakeSet());
    SetFirstBtn("daily");
}

Routine UI_Task::AwakeSet()
{
    SetInTaskButton(true);
    co_await Until([] { return !SaveManager::me->savedTask; });
    SetInTaskButton(false);

    CreatChilds("daily", *gridDaily, SaveManager::me->dataTaskDailyM.Count());
    CreatChilds("week", *gridWeek, SaveManager::me->dataTaskWeekM.Count());
    ReSetSliding();
    UpdateDailyListReward();

    co_await Seconds(1);
    // Counted after the rows exist, because ResetOutTaskShowIE can refresh only rows that are
    // already in the grids.
    SaveManager::me->AddTaskMainAndSave(TaskType::loginGame);
}

void UI_Task::CreatChilds(const std::string& type, Object& grid, int count)
{
    // The index becomes the row's Line(), which is its place in the task table and the key of its
    // saved state, so it must keep matching the table.
    for (int line = 0; line < count; ++line)
        AddRow<UI_TaskChild>(*ui_TaskChildCach->object, grid).AwkSetData(type, line);
}

// What can be taken comes first, and what is done with last.
void UI_Task::ReSetSliding()
{
    for (const Ref<Object>& grid : {gridDaily, gridWeek}) {
        std::vector<Ref<UI_TaskChild>> rows = grid->GetAllBelow<UI_TaskChild>(true);
        std::ranges::sort(rows, {}, [](const Ref<UI_TaskChild>& row) {
            return std::tuple(!row->B_CanTake(), row->B_Taken(), row->Line());
        });
        for (const Ref<UI_TaskChild>& row : rows) row->object->SetLast();
    }
}

void UI_Task::UpdateDailyListReward()
{
    // An entry with false has had its reward taken. One with true is complete but still waiting,
    // and doesn't count towards the chests.
    const auto b_taken = [](const auto& task) { return !task.second; };
    const int taken = int(std::ranges::count_if(SaveManager::me->dic_TaskOverSave_Daily, b_taken));
    for (size_t chest = 0; chest < listRewardChilds.size(); ++chest)
        listRewardChilds[chest]->UpdateUI(taken, int(chest));

    const auto& steps = SaveManager::me->dataTaskDailyListReward;
    // The last chest's need is the full length of the slider. With 3 taken of 5 it stands at 0.6;
    // an empty table gives a need of 0, which takes the branch with 1 and so avoids a division by
    // zero.
    const int need = steps.Count() > 0 ? steps[steps.Count() - 1]._needStar : 0;
    taskListRewardSlider->SetValue(taken >= need ? 1 : float(taken) / float(need));
    CheckCloseRedPoint();
}

void UI_Task::BtnHideItems() { mp_items->SetActive(false); }

// ---- the way in

void UI_Task::SetInTaskButton(bool lockBtn)
{
    if (lockBtn)
        btn_inTask->pressed.Set(*this, [] { UIManager::uiManager->CallPrompt(LG::St("L_huoquzhong"), Prompt::brief); });
    else
        btn_inTask->pressed.Set(*this, &UI_Task::OpenMe);
}

void UI_Task::OpenMe()
{
    ReSetSliding();
    UIManager::uiManager->SetOpenPannel_LastSibling_ShowBlur(*object);
    // ShowRedPoint may have moved this to the kind that last had a complete task, so the panel
    // opens where there is something to take.
    btn_firstIn->Press();
    ItemManager::me->goldExpCom->Show_Gold_Diamond(true);
    AttributionManager::Attribution_ClickSystem("Task");
}

void UI_Task::SetFirstBtn(const std::string& type)
{
    // The tab's button is found as the parent of its red point, so the red point must stay a
    // direct child of it.
    btn_firstIn = (type == "daily" ? redPo_dailyPage : redPo_weekPage)->Parent()->Get<Button>();
}

void UI_Task::BtnPage(std::string type)
{
    BtnHideItems();
    page_daily->SetActive(type == "daily");
    page_week->SetActive(type == "week");
}

void UI_Task::BtnCloseSet()
{
    UIManager::uiManager->SetClosePannel(*object);
    UIManager::uiManager->ClearBlur();
    ItemManager::me->goldExpCom->Show_Gold_Diamond(false);
    BackendManager::me->SaveToServer_OverTaskMain();
    SaveManager::me->ClearAndUpload_ReadyToServerCoins();
    // Whoever comes from here knows what is done.
    std::erase_if(SaveManager::me->list_tipInUpBillboards,
                  [](const std::string& news) { return news.starts_with(std::string(LG::L_wcrenwu)); });
}

// ---- red points

void UI_Task::ShowRedPoint(const std::string& type)
{
    (type == "daily" ? redPo_dailyPage : redPo_weekPage)->SetActive(true);
    UIManager::uiManager->ActiveTrue(*outRedPoint);
    SetFirstBtn(type);
}

void UI_Task::CheckCloseRedPoint()
{
    const auto b_somethingToTake = [](const Ref<Object>& grid) {
        return std::ranges::any_of(grid->GetAllBelow<UI_TaskChild>(true),
                                   [](const Ref<UI_TaskChild>& row) { return row->B_CanTake(); });
    };
    const bool b_chest = std::ranges::any_of(listRewardChilds, &UI_TaskListRewardChild::B_CanTake);
    // Chests count for the daily tab and the way in, not for the weekly tab.
    const bool b_daily = b_chest || b_somethingToTake(gridDaily), b_week = b_somethingToTake(gridWeek);
    redPo_dailyPage->SetActive(b_daily);
    redPo_weekPage->SetActive(b_week);
    outRedPoint->SetActive(b_daily || b_week);
}

// ---- progress

void UI_Task::ResetOutTaskShow(const std::vector<std::string>& saveType_saveLine)
{
    if (object->IsActive()) StartRoutine(ResetOutTaskShowIE(saveType_saveLine));
}

// Takes the list by value: the routine goes on after its caller has returned, when a reference
// could point at a list that is gone.
Routine UI_Task::ResetOutTaskShowIE(std::vector<std::string> saveType_saveLine)
{
    SetInTaskButton(true);
    co_await Until([] { return !SaveManager::me->savedTask; });
    SetInTaskButton(false);

    for (const std::string& entry : saveType_saveLine) {
        const std::vector<std::string> parts = UIManager::StringToStringList(entry);
        // "daily|3|1" refreshes the daily row whose Line() is 3; the count isn't used, as
        // ResetTask reads it from the save. Kinds without a page are skipped, or they would land
        // in the weekly grid below.
        if (!UI_TaskChild::B_WeekOrDayly(parts[0])) continue;
        const Ref<Object> grid = parts[0] == "daily" ? gridDaily : gridWeek;
        for (const Ref<UI_TaskChild>& row : grid->GetAllBelow<UI_TaskChild>(true))
            if (std::to_string(row->Line()) == parts[1]) row->ResetTask();
    }
}

void UI_Task::ShowTaskBillTips(const std::vector<std::string>& saveType_saveLine)
{
    std::vector<std::string>& waiting = SaveManager::me->list_tipInUpBillboards;
    for (const std::string& entry : saveType_saveLine) {
        const std::vector<std::string> parts = UIManager::StringToStringList(entry);
        const SaveManager::TaskKind kind = SaveManager::me->TasksOf(parts[0]);
        const int line = Rules::NumberAt(entry, 1);
        const std::string text = std::string(LG::L_wcrenwu) + LG::St(kind.dataTask[line].name);
        // Only a task that is complete and not yet taken is announced, and a text that is still
        // waiting is not queued a second time.
        if (ValueOr(kind.ended, line, false) && !std::ranges::count(waiting, text)) waiting.push_back(text);
    }
    if (!IdleModeManager::b_inBattle) UI_TipBillboard::Ac_CallTipInUpBillboard();
}

void UI_Task::CheckTaskUpDoing()
{
    if (SaveManager::me->overTaskDoing) StartRoutine(WaitForUpload());
}

Routine UI_Task::WaitForUpload()
{
    UIManager::uiManager->CallWaitBuyPannle(true, LG::St("L_zhengzaijiaz"));
    // Ends only when overTaskDoing is cleared, so whatever sets that flag also decides how long
    // the player is kept waiting.
    co_await Until([] { return !SaveManager::me->overTaskDoing; });
    UIManager::uiManager->ForceCloseWaitBuy();
}

}  // namespace MyGame
