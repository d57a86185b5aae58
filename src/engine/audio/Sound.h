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

    // Music from a bundle has no samples, but stays compressed: the speaker streams it, one piece at a time.
    std::vector<uint8_t> ogg;
    float streamedSeconds = 0;

    float Seconds() const { return streamedSeconds + float(samples.size()) / float(rate * channels); }
};

}  // namespace engine
