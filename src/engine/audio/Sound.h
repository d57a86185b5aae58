#pragma once
#include <cstdint>
#include <vector>

#include "engine/core/Asset.h"

namespace engine {

// Samples of a recording, one or two channels side by side.
class Sound : public Asset {
public:
    int rate = 32000;  // a second, for each channel
    int channels = 1;
    std::vector<int16_t> samples;

    // All but the short ones from a bundle have no samples, but stay compressed until the speaker plays them.
    std::vector<uint8_t> ogg;
    float oggSeconds = 0;

    float Seconds() const { return oggSeconds + float(samples.size()) / float(rate * channels); }
    bool IsStreamed() const { return oggSeconds >= 6; }  // music: one piece at a time
};

}  // namespace engine
