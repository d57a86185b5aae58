#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Comma-separated lines with the usual quoting; empty lines are left out.
std::vector<std::vector<std::string>> ReadCsv(std::string_view text);

}  // namespace engine
