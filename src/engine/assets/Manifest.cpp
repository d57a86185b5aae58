/*
 * Looks up a bundle's dependencies, and answers with a shared empty list for an unknown bundle.
 */
#include "engine/assets/Manifest.h"

namespace engine {

const std::vector<std::string>& Manifest::DependenciesOf(const std::string& bundle) const
{
    static const std::vector<std::string> none;
    const auto found = dependencies.find(bundle);
    return found == dependencies.end() ? none : found->second;
}

}  // namespace engine
