#pragma once
#include <memory>

#include "engine/display/Graphics.h"
#include "engine/drawing/Frame.h"

namespace engine {

// Spares what would look like the last frame: all of it, when the window shows the same already, or what lies behind a
// thick veil, of which one picture lasts.
class StillPicture {
public:
    void Forget();  // the next frame is drawn whole

    bool IsShown(const Frame& frame) const;
    void NoteShown(const Frame& frame);  // by the window

    const Graphics::RenderTarget* Veiled(const Frame& frame) const;  // null when it has to be drawn
    void KeepVeiled(const Frame& frame, std::unique_ptr<Graphics::RenderTarget> drawn);

private:
    bool StandsStill(const Frame& frame) const;

    bool b_shown = false;  // the window shows `shown`, and nothing that moves
    UiList shown;
    std::unique_ptr<Graphics::RenderTarget> veiled;
    size_t quadsVeiled = 0;
};

}  // namespace engine
