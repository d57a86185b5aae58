/*
 * Counts the player's progress in four kinds of tasks and uploads it. AddTaskMainAndSave turns an
 * event into a key, TaskSave books it on each matching task that is still open, and the entries go
 * to SaveTaskLodingIE, which announces them at once and uploads them when the way is free. The
 * local counts change before the backend hears of them.
 */
#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Log.h"
#include "rules/Tasks.h"

namespace MyGame {

std::array<SaveManager::TaskKind, 4> SaveManager::TaskKinds()
{
    // The maps are referred to, not copied: AddTaskCount writes the player's progress through
    // them, although it gets a const TaskKind.
    return {{{"main", dataTaskMainM, dic_taskMainLine_overCount, dic_TaskOverSave_Main},
             {"branch", dataTaskBranchM, dic_taskBranLine_overCount, dic_TaskOverSave_Branch},
             {"daily", dataTaskDailyM, dic_taskDailyLine_overCount, dic_TaskOverSave_Daily},
             {"week", dataTaskWeekM, dic_taskWeekLine_overCount, dic_TaskOverSave_Week}}};
}

SaveManager::TaskKind SaveManager::TasksOf(const std::string& kind)
{
    const std::array<TaskKind, 4> kinds = TaskKinds();
    const auto found = std::ranges::find(kinds, kind, &TaskKind::name);
    if (found == kinds.end()) throw engine::Error("no tasks are called " + kind);
    return *found;
}

void SaveManager::AddTaskMainAndSave(TaskType taskType, const std::string& id, int _addCount)
{
    std::vector<std::string> progress;
    for (const TaskKind& kind : TaskKinds())
        for (const std::string& entry : TaskSave(Rules::TaskKey(taskType, id), kind, _addCount))
            progress.push_back(entry);
    if (!progress.empty()) SaveTaskLodingIE(progress);
}

std::vector<std::string> SaveManager::TaskSave(const std::string& key, const TaskKind& kind, int _addCount)
{
    std::vector<std::string> progress;
    for (int line = 0; line < kind.dataTask.Count(); ++line) {
        const TaskDataClass& task = kind.dataTask[line];
        // Ended tasks are passed over, so their counts stand still and bring no further uploads.
        if (kind.ended.contains(line) || Rules::TaskKey(task.type, task.id) != key) continue;

        AddTaskCount(kind, line, _addCount);
        progress.push_back(std::string(kind.name) + "|" + std::to_string(line) + "|" + std::to_string(_addCount));
    }
    return progress;
}

void SaveManager::AddTaskCount(const TaskKind& kind, int _line, int _addCount)
{
    kind.counts[_line] += _addCount;
    if (Rules::IsComplete(kind.dataTask[_line], kind.counts[_line])) kind.ended[_line] = true;
}

// One upload after another.
void SaveManager::SaveTaskLodingIE(const std::vector<std::string>& saveType_saveLine)
{
    Action_TasksAdvanced(saveType_saveLine);
    // The entries are captured by value because the sending may happen in a later frame, when the
    // caller's list has gone.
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

    // XunHuan reports only its fixed ID below. A Challenge level reports twice: its own ID as
    // assignLevelOver, then 10000 as typeLevelOver.
    if (levelMode != LevelMode::XunHuan) AddTaskMainAndSave(TaskType::assignLevelOver, _getLevelID);
    if (firstLevels.contains(levelMode)) AddTaskMainAndSave(TaskType::typeLevelOver, firstLevels.at(levelMode));
}

}  // namespace MyGame
