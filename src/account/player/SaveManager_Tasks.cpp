#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "rules/Tasks.h"

namespace MyGame {

std::array<SaveManager::TaskKind, 4> SaveManager::TaskKinds()
{
    return {{{"main", dataTaskMainM, dic_taskMainLine_overCount, dic_TaskOverSave_Main},
             {"branch", dataTaskBranchM, dic_taskBranLine_overCount, dic_TaskOverSave_Branch},
             {"daily", dataTaskDailyM, dic_taskDailyLine_overCount, dic_TaskOverSave_Daily},
             {"week", dataTaskWeekM, dic_taskWeekLine_overCount, dic_TaskOverSave_Week}}};
}

void SaveManager::AddTaskMainAndSave(TaskType taskType, const std::string& id, int _addCount)
{
    const std::string event = Rules::TaskKey(taskType, id);
    std::vector<std::string> progress;
    for (const TaskKind& kind : TaskKinds())
        for (int line = 0; line < kind.tasks.Count(); ++line) {
            const TaskDataClass& task = kind.tasks[line];
            if (kind.ended.contains(line) || Rules::TaskKey(task.type, task.id) != event) continue;

            kind.counts[line] += _addCount;
            if (Rules::IsComplete(task, kind.counts[line])) kind.ended[line] = true;
            progress.push_back(std::string(kind.name) + "|" + std::to_string(line) + "|" + std::to_string(_addCount));
        }
    if (!progress.empty()) SaveTaskLodingIE(progress);
}

// One upload after another.
void SaveManager::SaveTaskLodingIE(const std::vector<std::string>& saveType_saveLine)
{
    Action_TasksAdvanced(saveType_saveLine);
    BackendManager::me->SendWhen([this] { return !savedTask; },
                                 [saveType_saveLine] { BackendManager::me->SaveToServer_Task(saveType_saveLine); });
}

void SaveManager::CheckSaveTask()
{
    static const std::map<LevelMode, std::string> firstLevels = {{LevelMode::Challenge, "10000"},
                                                                 {LevelMode::PaTa, "20000"},
                                                                 {LevelMode::ChongTu, "30000"},
                                                                 {LevelMode::XunHuan, "40000"},
                                                                 {LevelMode::Season, "50000"}};

    if (levelMode != LevelMode::XunHuan) AddTaskMainAndSave(TaskType::assignLevelOver, _getLevelID);
    if (firstLevels.contains(levelMode)) AddTaskMainAndSave(TaskType::typeLevelOver, firstLevels.at(levelMode));
}

}  // namespace MyGame
