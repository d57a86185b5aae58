#include "engine/display/Quality.h"

#include <algorithm>

namespace engine {

void QualityChooser::AddFrame(double realSeconds, int refreshRate)
{
    // Each frame may include the wait for the screen. From 22 ms on the game would ask for fewer frames: a simpler
    // picture comes first.
    const double wait = 1.0 / refreshRate, slow = std::max(0.020, wait * 1.25), fast = std::max(0.012, wait * 1.2);
    constexpr double shortestFrame = 1 / 120.0, slowEnough = 0.5, trial = 10;
    constexpr double longestFrame = 0.2;  // one slow frame alone is a scene being built, however long it takes

    // Neither count starts anew at one odd frame: no device is slow, or fast, in every single one.
    const double seconds = std::clamp(realSeconds, shortestFrame, longestFrame);
    slowSeconds = std::max(slowSeconds + (realSeconds > slow ? seconds : -seconds), 0.0);
    fastSeconds = std::max(fastSeconds + (realSeconds < fast ? seconds : -10 * seconds), 0.0);
    if (triedFor >= 0) triedFor += seconds;
    if (triedFor > trial) triedFor = -1;

    if (slowSeconds >= slowEnough && quality != PictureQuality::half) {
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
    slowSeconds = fastSeconds = 0;
}

}  // namespace engine
