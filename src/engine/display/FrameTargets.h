#pragma once
#include <memory>

#include "engine/display/Graphics.h"
#include "engine/display/Quality.h"

namespace engine {

// What a frame is drawn into on its way to the window. Where it can be, the last of these is the window itself, which
// spares a copy of each frame.
class FrameTargets {
public:
    // Makes them anew when the window's size in pixels or the quality has changed, and tells whether that was so.
    bool Fit(Vec2 pixels, PictureQuality wanted);

    const Graphics::RenderTarget& Main() const { return *smooth; }  // all is drawn here
    std::unique_ptr<Graphics::RenderTarget> CopyOfMain() const;     // as a texture
    // For the 3D picture of a slow device; null while that goes into the main one.
    const Graphics::RenderTarget* Background() const { return half.get(); }

    void MergeSamples();  // after the last drawing
    const Graphics::RenderTarget& Finished() const { return flat ? *flat : *smooth; }
    void FillWindow();  // with the finished frame

private:
    void Make(int width, int height, bool b_bars);

    Vec2 window{0};
    PictureQuality quality = PictureQuality::full;
    GLenum format = GL_RGBA8;  // of the window's pixels
    int framesShown = 0;       // since they were made
    // `flat` is there only when `smooth` has samples to merge.
    std::unique_ptr<Graphics::RenderTarget> smooth, flat, half;
};

}  // namespace engine
