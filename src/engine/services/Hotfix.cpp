/*
 * Reads a code patch to the end of its stream and logs how many bytes it had, keeping none of
 * them.
 */
#include "engine/services/Hotfix.h"

#include <istream>
#include <iterator>
#include <string>

#include "engine/core/Log.h"

namespace engine::Hotfix {

void Load(std::istream& patch, bool)
{
    const auto bytes = std::distance(std::istreambuf_iterator<char>(patch), {});
    Log("code patch of " + std::to_string(bytes) + " bytes read; this build runs none");
}

}  // namespace engine::Hotfix
