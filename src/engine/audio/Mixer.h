#pragma once
#include <map>
#include <string>
#include <string_view>

#include "engine/core/Asset.h"

namespace engine {

// Volumes that many sources share. A source feeds one group; "MusicVolume" is the volume of the group
// "Music", and "MasterVolume" counts for every group.
class Mixer : public Asset {
public:
    // In decibels: 0 as recorded, -80 silent.
    void SetVolume(std::string name, float decibels) { volumes[std::move(name)] = decibels; }
    float Volume(std::string_view name) const;

    float Gain(const std::string& group) const;  // 0 to 1, and more above 0 dB

private:
    std::map<std::string, float, std::less<>> volumes;
};

}  // namespace engine
