#pragma once
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"

// Lists in docs of what the game does. If the file has it otherwise, the case fails and shows what has changed. The new
// list then lies in `changed` beside the program, from where one command takes over all that have changed.

using KeptLines = engine::OrderedMap<std::string, std::vector<std::string>>;  // the parts of each entry by its name

// Lines of a name and its parts: "Gunner, role: attack power 41.2, range 15.8".
KeptLines ReadNamedLines(const std::string& list);

// Names on lines of their own, each above its parts, which have four blanks in front.
KeptLines ReadHeadedLines(const std::string& list);

void CompareWithKept(const std::string& list, const std::string& file,
                     KeptLines (*read)(const std::string& list) = ReadNamedLines);
