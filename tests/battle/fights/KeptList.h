#pragma once
#include <string>

// Lines of a name and its parts, "Gunner, role: attack power 41.2, range 15.8". If that file of docs has them
// otherwise, the case fails and shows what has changed. The new list then lies beside the program.
void CompareWithKept(const std::string& list, const std::string& file);
