#pragma once
#include <string>
#include <vector>

#include "engine/core/Object.h"
#include "engine/drawing/Camera.h"

namespace engine {

// Closed panels wait in the scene long before they are seen. This goes once through each scene, and again when another
// camera or language shows it, and makes the glyphs of its texts and uploads its textures, a few in every frame that
// needed none itself. It counts work and not time, so that the same run fills the glyph atlases the same way.
class Rehearsal {
public:
    void Advance(bool b_quiet);  // after a frame; a quiet one has uploaded no textures itself

private:
    struct Showing {
        std::string scene;
        Ref<Camera> camera;
        int texts = 0, glyphs = 0;  // another number means another language, or another size of the screen
        bool operator==(const Showing&) const = default;
    };

    void Begin(const Showing& now);
    void Step();
    bool HasNext();

    Showing showing;
    size_t glyphCount = 0;  // after the last frame
    // Each with all below it; the last comes first. What is shown now goes before what may open over it, that before
    // canvases that are off, and templates follow.
    std::vector<Ref<Object>> shown, inactive, off;
    bool b_hadTemplates = false;
};

}  // namespace engine
