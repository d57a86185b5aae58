#include "engine/display/Quality.h"

#include <algorithm>

namespace engine {

void QualityChooser::AddFrame(double realSeconds)
{
    // A fast frame may include the wait for a screen of 60 Hz. One slow frame alone is a scene being built.
    constexpr double slow = 0.030, fast = 0.019, shortestFrame = 1 / 120.0, slowEnough = 0.5, trial = 10;
    constexpr int fewestSlowFrames = 3;

    slowFrames = realSeconds > slow ? slowFrames + 1 : 0;
    slowSeconds = realSeconds > slow ? slowSeconds + realSeconds : 0;
    fastSeconds = realSeconds < fast ? fastSeconds + std::max(realSeconds, shortestFrame) : 0;
    if (triedFor >= 0) triedFor += std::max(realSeconds, shortestFrame);
    if (triedFor > trial) triedFor = -1;

    if (slowFrames >= fewestSlowFrames && slowSeconds >= slowEnough && quality != PictureQuality::half) {
        if (triedFor >= 0) patience *= 4;  // or the picture would go to and fro
        triedFor = -1;
        Step(1);
    } else if (fastSeconds >= patience && quality != PictureQuality::full) {
        triedFor = 0;
        Step(-1);
    }
}

void QualityChooser::Step(int by)
{
    quality = PictureQuality(int(quality) + by);
    slowFrames = 0;
    slowSeconds = fastSeconds = 0;
}

}  // namespace engine
