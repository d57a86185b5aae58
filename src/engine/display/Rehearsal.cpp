/*
 * Walks the object trees with a stack and prepares images and labels before they are shown.
 * Advance is called after each frame: a change in what is shown makes Begin fill the stack anew,
 * and a quiet frame lets Step do a limited amount of work. Whatever is unfinished stays on top of
 * the stack for the next try. HasNext brings in the waiting lists when the stack runs empty.
 */
#include "engine/display/Rehearsal.h"

#include "engine/assets/Bundle.h"
#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "engine/display/Glyphs.h"
#include "engine/display/Graphics.h"
#include "engine/drawing/Font.h"
#include "engine/drawing/Screen.h"
#include "engine/services/Localisation.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace engine {

static void MakeGlyphsOf(const Label& label, const std::string& text)
{
    // A copy, so the label keeps its own text. The pieces are thrown away: only the glyphs made on
    // the way are wanted, laid out at the label's real size.
    Writing writing = label;
    writing.text = text;
    std::vector<Piece> unused;
    AddGlyphs(LayOut(writing, label.object->Size()), writing, Vec4(0), unused);
}

// False while it expects more texts.
static bool PrepareGlyphs(Label& label)
{
    if (!label.later.empty()) {
        MakeGlyphsOf(label, label.later.back());
        label.later.pop_back();
        return false;
    }
    // One that was never switched on has not been filled in yet.
    const std::string* term = label.text.empty() ? Localisation::Find(label.term) : nullptr;
    MakeGlyphsOf(label, term ? *term : label.text);
    return true;
}

// False while its texture is on the way.
static bool PrepareTexture(const Image& image)
{
    if (!image.sprite || !image.sprite->texture) return true;
    const Sprite& sprite = *image.sprite;
    // Texels for each pixel: 200 texels shown on 100 pixels give 2, which is over 1.8, so half the
    // detail will do. A sprite with a border is judged by its scale instead, as its size says
    // little about how its corners are drawn.
    const Vec2 shown = image.object->Size() * Screen::PixelsPerUnit(), texels{sprite.area[2], sprite.area[3]};
    const float shrunk = sprite.border == Vec4(0) ? std::max(texels.x / shown.x, texels.y / shown.y)
                                                  : sprite.pixelsPerUnit / Screen::PixelsPerUnit();
    return Graphics::Prepare(*sprite.texture, shrunk >= Graphics::nearlyHalf ? Detail::half : Detail::full);
}

void Rehearsal::Advance(bool b_quiet)
{
    const Showing now{Scenes::ActiveName(), Camera::Main(), Localisation::Version(), GlyphGeneration()};
    if (now != showing)
        Begin(now);
    else if (b_quiet && glyphCount == GlyphCount())
        Step();
    // Taken after Step, so that the glyphs it made don't pass for the next frame's own.
    glyphCount = GlyphCount();
}

void Rehearsal::Begin(const Showing& now)
{
    // Has to come before `showing` is replaced, or the scene would never seem new.
    Graphics::BeginRehearsal(now.scene != showing.scene);
    showing = now;
    inactive.clear();
    off.clear();
    shown.clear();
    b_hadTemplates = false;
    for (Object* root : World::Roots()) shown.push_back(*root);
}

void Rehearsal::Step()
{
    constexpr size_t mostObjects = 100, enoughGlyphs = 12, enoughBytes = 1 << 20;
    const size_t uploaded = Graphics::count.uploadedBytes;
    // The limits are checked between objects, so one long text may go past 12 glyphs.
    for (size_t i = 0; i < mostObjects && HasNext() && GlyphCount() < glyphCount + enoughGlyphs &&
                       Graphics::count.uploadedBytes < uploaded + enoughBytes;
         ++i) {
        const Ref<Object> object = shown.back();
        if (const Ref<Image> image = object ? object->Get<Image>() : nullptr)
            if (!PrepareTexture(*image)) return;
        // An unfinished label stays on the stack and is taken up again within this same frame,
        // each text counting as one of the 100 turns. An unfinished texture ends the step instead.
        if (const Ref<Label> label = object ? object->Get<Label>() : nullptr)
            if (!PrepareGlyphs(*label)) continue;
        shown.pop_back();
        // The object may have gone since it was put on the stack.
        if (!object) continue;
        for (Object* child : object->Children()) {
            const Ref<Canvas> canvas = child->Get<Canvas>();
            (!child->IsActiveSelf() ? inactive : canvas && !canvas->IsEnabled() ? off : shown).push_back(*child);
        }
    }
}

bool Rehearsal::HasNext()
{
    // `off` gets its turn only if `inactive` was empty too. What is found below either goes
    // through the same lists, and templates are fetched once after each Begin.
    for (auto* next : {&inactive, &off})
        if (shown.empty()) shown.swap(*next);
    if (shown.empty() && !std::exchange(b_hadTemplates, true)) shown = Bundle::Templates();
    return !shown.empty();
}

}  // namespace engine
