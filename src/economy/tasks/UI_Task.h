#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_TaskChild;
class UI_TaskListRewardChild;
class UI_Toggles;

// The daily and weekly tasks, and the chests that open with the daily ones. What a player does is counted by
// SaveManager::AddTaskMainAndSave; here it is shown, and the rewards are taken. The kinds of tasks are "main",
// "branch", "daily" and "week"; the first two have no page.
class UI_Task : public engine::Component {
public:
    static engine::Ref<UI_Task> me;

    void BtnCloseSet();       // sends what was taken
    void CheckTaskUpDoing();  // keeps the player waiting while taken rewards are on their way

    // Progress that was made, and that the backend has got. Entries are kind, line and count: "daily|3|1".
    void ResetOutTaskShow(const std::vector<std::string>& saveType_saveLine);
    void ShowTaskBillTips(const std::vector<std::string>& saveType_saveLine);

    // ---- for the rows and the chests

    void ShowRedPoint(const std::string& type);  // a task of this kind is complete
    void CheckCloseRedPoint();                   // a reward was taken
    void UpdateDailyListReward();
    engine::Ref<engine::Object> mp_items, itemGrid;  // what is inside a chest

private:
    engine::Ref<engine::Object> page_daily, page_week;
    engine::Ref<engine::Object> gridDaily, gridWeek;
    engine::Ref<UI_TaskChild> ui_TaskChildCach;  // template of a row
    engine::Ref<engine::Button> btn_inTask;      // in the lobby
    engine::Ref<engine::Button> btn_firstIn;     // the tab that opens first
    engine::Ref<engine::Object> redPo_dailyPage, redPo_weekPage, outRedPoint;
    std::vector<engine::Ref<UI_TaskListRewardChild>> listRewardChilds;
    engine::Ref<engine::Slider> taskListRewardSlider;

    void OnCreated() override;
    void OnStarted() override;
    engine::Routine AwakeSet();
    void CreatChilds(const std::string& type, engine::Object& grid, int count);
    void ReSetSliding();

    void SetInTaskButton(bool lockBtn);
    void SetFirstBtn(const std::string& type);
    void OpenMe();
    void BtnPage(std::string type);
    void BtnHideItems();

    engine::Routine ResetOutTaskShowIE(std::vector<std::string> saveType_saveLine);
    engine::Routine WaitForUpload();

    static const engine::Class<UI_Task> listed;
};

}  // namespace MyGame
