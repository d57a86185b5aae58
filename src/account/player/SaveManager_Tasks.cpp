#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "economy/tasks/UI_Task.h"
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
    if (!progress.empty()) StartRoutine(SaveTaskLodingIE(std::move(progress)));
}

// One upload after another.
engine::Routine SaveManager::SaveTaskLodingIE(std::vector<std::string> saveType_saveLine)
{
    if (UI_Task::me) UI_Task::me->ResetOutTaskShow(saveType_saveLine);
    co_await engine::Until([this] { return !savedTask; });
    BackendManager::me->SaveToServer_Task(saveType_saveLine);
}

void SaveManager::CheckSaveTask() { AddTaskMainAndSave(TaskType::typeLevelOver, std::to_string(_xunhuanTypeMinus)); }

}  // namespace MyGame
