/*
 * Adds decibels and turns the sum into a factor for samples.
 */
#include "engine/audio/Mixer.h"

#include <cmath>

namespace engine {

float Mixer::Volume(std::string_view name) const
{
    const auto found = volumes.find(name);
    return found == volumes.end() ? 0 : found->second;
}

float Mixer::Gain(const std::string& group) const
{
    // -6 for the master and -14 for the group make -20, thus 0.1.
    const float decibels = Volume("MasterVolume") + (group == "Master" ? 0 : Volume(group + "Volume"));
    return decibels <= -80 ? 0 : std::pow(10.f, decibels / 20);
}

}  // namespace engine
