#include "engine/display/Rehearsal.h"

#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "engine/display/Glyphs.h"
#include "engine/display/Graphics.h"
#include "engine/drawing/Font.h"
#include "engine/drawing/Screen.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace engine {

static void MakeGlyphsOf(const Label& label)
{
    std::vector<Piece> unused;
    AddGlyphs(LayOut(label, label.object->Size()), label, Vec4(0), unused);
}

// False while its texture is on the way.
static bool PrepareTexture(const Image& image)
{
    if (!image.sprite || !image.sprite->texture) return true;
    const Sprite& sprite = *image.sprite;
    const Vec2 shown = image.object->Size() * Screen::PixelsPerUnit(), texels{sprite.area[2], sprite.area[3]};
    const float shrunk = sprite.border == Vec4(0) ? std::max(texels.x / shown.x, texels.y / shown.y)
                                                  : sprite.pixelsPerUnit / Screen::PixelsPerUnit();
    return Graphics::Prepare(*sprite.texture, shrunk >= Graphics::nearlyHalf ? Detail::half : Detail::full);
}

void Rehearsal::Advance()
{
    if (scene != Scenes::ActiveName() || glyphGeneration != GlyphGeneration()) {
        if (scene != Scenes::ActiveName()) Graphics::BeginScene();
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
    constexpr size_t mostObjects = 100, enoughGlyphs = 12, enoughBytes = 1 << 20;
    const size_t uploaded = Graphics::count.uploadedBytes;
    for (size_t i = 0; i < mostObjects && !waiting.empty() && GlyphCount() < glyphCount + enoughGlyphs &&
                       Graphics::count.uploadedBytes < uploaded + enoughBytes;
         ++i) {
        const Ref<Object> object = waiting.back();
        if (const Ref<Image> image = object ? object->Get<Image>() : nullptr; image && object->IsActive())
            if (!PrepareTexture(*image)) return;
        waiting.pop_back();
        if (!object || !object->IsActive()) continue;

        if (const Ref<Label> label = object->Get<Label>()) MakeGlyphsOf(*label);
        for (Object* child : object->Children()) waiting.push_back(*child);
    }
}

}  // namespace engine
