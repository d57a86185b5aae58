#pragma once
#include <string>

#include "data/Tasks.h"

namespace MyGame::Rules {

// What an event and a task must share for the event to count: "1=40000".
inline std::string TaskKey(TaskType type, const std::string& id) { return std::to_string(int(type)) + "=" + id; }

inline bool IsComplete(const TaskDataClass& task, int count) { return count >= task._needCoun; }

}  // namespace MyGame::Rules
