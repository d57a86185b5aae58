/*
 * Keeps parts of log lines that are expected, and tells which warnings and errors contain none of
 * them.
 */
#include "engine/drive/Troubles.h"

#include <algorithm>
#include <vector>

namespace engine::Troubles {

static std::vector<std::string> announced;

void Announce(std::string part) { announced.push_back(std::move(part)); }

void ForgetAnnounced() { announced.clear(); }

// Upper and lower case differ. An empty part matches every line.
bool IsUnannounced(LogKind kind, const std::string& line)
{
    return kind != LogKind::information &&
           std::ranges::none_of(announced, [&](const std::string& part) { return line.find(part) != line.npos; });
}

}  // namespace engine::Troubles
