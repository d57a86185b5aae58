#pragma once

namespace engine {

// A slow device gets a simpler picture rather than a jerky game.
enum class PictureQuality {
    full,
    plain,  // hard shadows, no multisampling, a simpler shader for the UI
    half,   // besides, the 3D picture and its shadows at half the size
};

// Chooses the quality by the time that frames take to draw.
class QualityChooser {
public:
    void AddFrame(double realSeconds, int refreshRate = 60);  // of the screen, in hertz
    PictureQuality Chosen() const { return quality; }

private:
    PictureQuality quality = PictureQuality::full;
    double slowSeconds = 0, fastSeconds = 0;
    double patience = 3;   // seconds of fast frames before a better quality is tried
    double triedFor = -1;  // seconds since then; negative when it has held or failed

    void Step(int by);
};

}  // namespace engine
