#pragma once
#include <string>

#include "engine/core/Log.h"

// A healthy run logs no warning and no error. Scripts and tests announce those that they provoke, and fail on others.
namespace engine::Troubles {

void Announce(std::string part);  // lines that contain it are expected from now on
void ForgetAnnounced();
bool IsUnannounced(LogKind kind, const std::string& line);

}  // namespace engine::Troubles
