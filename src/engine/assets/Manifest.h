#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/Asset.h"

namespace engine {

// Which other bundles the things in a bundle refer to: "BundleManifest" in the bundle "Android".
class Manifest : public Asset {
public:
    // Direct and indirect ones, each after those it needs itself.
    const std::vector<std::string>& DependenciesOf(const std::string& bundle) const;

    std::map<std::string, std::vector<std::string>> dependencies;
};

}  // namespace engine
