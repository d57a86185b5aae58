#pragma once
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"

// Lists in docs of what the game does. If the file has it otherwise, the case fails and shows what has changed. The new
// list then lies beside the program.

using KeptLines = engine::OrderedMap<std::string, std::vector<std::string>>;  // the parts of each line by its name

// Lines of a name and its parts: "Gunner, role: attack power 41.2, range 15.8".
KeptLines ReadKeptLines(const std::string& list);

void CompareWithKept(const std::string& list, const std::string& file,
                     KeptLines (*read)(const std::string& list) = ReadKeptLines);
