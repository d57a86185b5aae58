#pragma once
#include <string>

namespace MyGame {

// From now on the whole log goes into log.txt in this folder, and the last run's stays as log.previous.txt.
// Warnings and errors go to the terminal too; without a folder or room for the file, only there.
void KeepLog(const std::string& folder);

}  // namespace MyGame
