#pragma once
#include <functional>
#include <string>
#include <vector>

// Each tale is told by a process of its own, which begins as this one is now. What one does, the others never see; so
// they are the same in any order, and new ones change none. An error or a warning in the log becomes a part of the
// tale.
std::vector<std::string> TellSideBySide(const std::vector<std::function<std::string()>>& tales);
