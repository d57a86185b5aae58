#include "engine/display/Rehearsal.h"

#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "engine/display/Glyphs.h"
#include "engine/drawing/Font.h"
#include "engine/ui/Text.h"

namespace engine {

static void MakeGlyphsOf(const Label& label)
{
    std::vector<Piece> unused;
    AddGlyphs(LayOut(label, label.object->Size()), label, Vec4(0), unused);
}

void Rehearsal::Advance()
{
    if (scene != Scenes::ActiveName() || glyphGeneration != GlyphGeneration()) {
        scene = Scenes::ActiveName();
        glyphGeneration = GlyphGeneration();
        waiting.clear();
        for (Object* root : World::Roots()) waiting.push_back(*root);
    } else if (glyphCount == GlyphCount()) {
        Step();
    }
    glyphCount = GlyphCount();
}

void Rehearsal::Step()
{
    constexpr size_t mostObjects = 100, enoughGlyphs = 12;
    for (size_t i = 0; i < mostObjects && !waiting.empty() && GlyphCount() < glyphCount + enoughGlyphs; ++i) {
        const Ref<Object> object = waiting.back();
        waiting.pop_back();
        if (!object || !object->IsActive()) continue;

        if (const Ref<Label> label = object->Get<Label>()) MakeGlyphsOf(*label);
        for (Object* child : object->Children()) waiting.push_back(*child);
    }
}

}  // namespace engine
