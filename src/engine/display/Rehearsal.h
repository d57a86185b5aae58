#pragma once
#include <string>
#include <vector>

#include "engine/core/Object.h"

namespace engine {

// Closed panels wait in the scene long before they are seen. This goes once through each scene and makes the glyphs of
// their texts and uploads their textures, a few in every frame that needed no new glyphs itself. It counts work and not
// time, so that the same run fills the glyph atlases the same way.
class Rehearsal {
public:
    void Advance();  // after a frame has been drawn

private:
    void Step();

    std::string scene;
    int glyphGeneration = 0;
    size_t glyphCount = 0;             // after the last frame
    std::vector<Ref<Object>> waiting;  // each with all below it; the last comes first
};

}  // namespace engine
