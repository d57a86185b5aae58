/*
 * Finds texts on the screen that are hard to read and returns them as flaws. ShownLabels walks the
 * canvases and collects the labels for both checks. OfLayout lays each one out again and compares
 * the result with its rectangle. OfContrast works on pictures: KeyedScreen recolours the labels
 * for a moment, and where a pixel takes on a label's key, FaintLabels has its colour in seen
 * compared with the ground or the outline. So seen has to show the same screen as the pictures
 * taken here.
 */
#include "engine/drive/Legibility.h"

#include <algorithm>
#include <cmath>
#include <regex>

#include "engine/display/Display.h"
#include "engine/drawing/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Walk.h"

namespace engine::Legibility {

static bool IsTagged(const Object& object, Name tag)
{
    return object.tag == tag || (object.Parent() && IsTagged(*object.Parent(), tag));
}

static std::vector<Label*> ShownLabels()
{
    struct Finder : Visitor {
        std::vector<Label*> found;
        bool WantsFaint() const override { return false; }
        void OnGraphic(Graphic& graphic, const Around& around) override
        {
            if (!IsA<Label>(graphic) || graphic.colour.a <= 0 || IsTagged(*graphic.object, "Fleeting")) return;
            auto& label = static_cast<Label&>(graphic);
            const Vec2 half = Screen::Size() / 2.f;
            // The origin is the middle of the screen, which reaches from -half to half. Within a
            // clipped area the clip is tested, not the label's own box.
            if (!label.text.empty() && Overlap(around.b_clipped ? around.clip : BoxOf(*label.object), {-half, half}))
                found.push_back(&label);
        }
    } finder;
    for (const Canvas* canvas : AllCanvases()) Walk(*canvas, finder);
    return finder.found;
}

static Flaw FlawOf(const Label& label, std::string what)
{
    std::string path = label.object->GetName();
    for (Ref<Object> up = label.object->Parent(); up && !up->Get<Canvas>(); up = up->Parent())
        path = up->GetName() + "/" + path;
    std::string text = WithoutTags(label.text);
    std::ranges::replace(text, '\n', ' ');
    return {path, std::move(what), text};
}

// Cuts off instead of rounding: a contrast of 4.46 gives 44 tenths and reads 4.4, where rounding
// would print 4.5 < 4.5. A whole number such as 22 gets no decimal.
static std::string OneDecimal(float number)
{
    const int tenths = int(number * 10);
    return std::to_string(tenths / 10) + (tenths % 10 ? "." + std::to_string(tenths % 10) : "");
}

// ---- layout

static bool BreaksAWord(const TextLayout& layout)
{
    // From 0x2000 on nothing counts as part of a word, so a line may end between two Chinese
    // characters, for example. isalnum is only asked about ASCII.
    const auto isLatin = [&](size_t i) {
        const char32_t character = layout.glyphs[i].character;
        return character < 0x80 ? bool(std::isalnum(int(character))) : character < 0x2000;
    };
    return std::ranges::any_of(layout.lines, [&](const Line& line) {
        // line.end is the index of the glyph after the line. A word is broken if word characters
        // meet there; a space or hyphen before the break is fine.
        return line.end > 0 && line.end < layout.glyphs.size() && isLatin(line.end - 1) && isLatin(line.end);
    });
}

std::vector<Flaw> OfLayout()
{
    static const std::regex unfilled(R"(\bL_\w+|\[f\d\])");
    constexpr float leading = 0.4f;  // of the size: what a line has of empty space above and below its glyphs

    std::vector<Flaw> flaws;
    for (const Note& note : ShownNotes()) flaws.push_back({"a note", "lies over all", note.text.substr(0, 50)});
    for (const Label* label : ShownLabels()) {
        const Vec2 room = label->object->Size();
        const TextLayout layout = LayOut(*label, room);
        if (layout.glyphs.empty()) continue;
        const auto note = [&](std::string what) { flaws.push_back(FlawOf(*label, std::move(what))); };

        // The smallest glyph speaks for the whole label. The 0.05 forgives rounding: 21.96 at
        // scale 1 becomes 22.01 and passes the limit of 22.
        const float size = std::ranges::min(layout.glyphs, {}, &LaidGlyph::size).size;
        const float drawn = size * std::abs(label->object->Scale().y) + 0.05f;
        const float least = IsTagged(*label->object, "SmallMark") ? leastSizeInMark : leastSize;
        if (drawn < least) note("size " + OneDecimal(drawn) + " < " + OneDecimal(least));
        if (layout.size.x > room.x + 1) note("width " + OneDecimal(layout.size.x) + " > " + OneDecimal(room.x));
        if (layout.size.y > room.y + size * leading)
            note("height " + OneDecimal(layout.size.y) + " > " + OneDecimal(room.y));
        if (!label->b_literal && BreaksAWord(layout)) note("a word is broken at width " + OneDecimal(room.x));
        if (!label->b_literal && std::regex_search(label->text, unfilled)) note("a key in place of its text");
    }
    return flaws;
}

// ---- contrast

static float Luminance(const uint8_t* pixel)
{
    const auto linear = [](float c) { return c <= 0.04045f ? c / 12.92f : std::pow((c + 0.055f) / 1.055f, 2.4f); };
    return 0.2126f * linear(pixel[0] / 255.f) + 0.7152f * linear(pixel[1] / 255.f) + 0.0722f * linear(pixel[2] / 255.f);
}

// The order of the two does not matter: equal colours give 1, black and white give 21.
static float Contrast(const uint8_t* a, const uint8_t* b)
{
    const float ratio = (Luminance(a) + 0.05f) / (Luminance(b) + 0.05f);
    return std::max(ratio, 1 / ratio);
}

// The nearest button at or above the object decides. One that is enabled still counts as disabled
// if its image has another look than normal.
static bool IsDisabled(const Object& object)
{
    const Ref<Button> button = object.Get<Button>();
    if (!button) return object.Parent() && IsDisabled(*object.Parent());
    const Ref<Image> face = object.Get<Image>();
    return !button->IsEnabled() || (face && face->look != UiLook::normal);
}

// A magenta for each label, which no panel has. Where a picture has just that colour, a glyph covers the pixel and
// nothing covers it.
static glm::ivec3 KeyColour(size_t label)
{
    // Steps of 8 keep different keys apart under the tolerance of 2 in IsKey. Label 0 gets 255, 0,
    // 255 and label 1 gets 247, 0, 215. Label 16 has the red of label 0 again, but 247 as its
    // blue. The first 256 labels all differ.
    return {255 - int(label % 16) * 8, 0, 255 - int((label / 16 + label * 5) % 16) * 8};
}

// What is on the screen with each label in the colour that its number gets.
static Texture PictureInColours(const std::vector<Label*>& labels, auto&& colourOf)
{
    // Glyphs inside a colour tag would not take on the label's colour, and so would never show its
    // key.
    static const std::regex colourTag("<(color=)?#[0-9A-Fa-f]+>");
    std::vector<std::pair<Colour, std::string>> before;
    for (size_t i = 0; i < labels.size(); ++i) {
        before.emplace_back(labels[i]->colour, labels[i]->text);
        labels[i]->colour = colourOf(i);
        if (!labels[i]->b_literal) labels[i]->text = std::regex_replace(labels[i]->text, colourTag, "");
    }
    Texture picture = Display::Picture();
    for (size_t i = 0; i < labels.size(); ++i) std::tie(labels[i]->colour, labels[i]->text) = before[i];
    return picture;
}

namespace {

// The screen once without its labels, and then with each in the colour of its key: whatever turns to a key is a glyph.
class KeyedScreen {
public:
    explicit KeyedScreen(const std::vector<Label*>& labels) : labels(labels)
    {
        ground = PictureInColours(labels, [](size_t) { return Colour{0, 0, 0, 0}; });
        Draw();
    }

    // The soft edge of a glyph can have the key of a label that is covered. A second picture, which hands out the keys
    // backwards, tells the two apart.
    void Draw()
    {
        // The new picture is not in keyed yet while its colours are handed out, so keyed.size() is
        // its number: 0 from the constructor, 1 from the next call.
        keyed.push_back(PictureInColours(labels, [this](size_t label) {
            const Vec3 key = Vec3(KeyOf(keyed.size(), label)) / 255.f;
            return Colour{key.r, key.g, key.b, 1};
        }));
    }

    // pixel is the offset of its first byte, at four bytes to a pixel. The key has to show in each
    // picture drawn so far, and a ground that has this colour by itself is ruled out.
    bool IsGlyph(size_t label, size_t pixel) const
    {
        for (size_t picture = 0; picture < keyed.size(); ++picture)
            if (!IsKey(keyed[picture], picture, label, pixel)) return false;
        return !IsKey(ground, 0, label, pixel);
    }

    const std::vector<Label*>& labels;
    Texture ground;

private:
    std::vector<Texture> keyed;

    glm::ivec3 KeyOf(size_t picture, size_t label) const
    {
        return KeyColour(picture == 0 ? label : labels.size() - label);
    }

    bool IsKey(const Texture& in, size_t picture, size_t label, size_t pixel) const
    {
        const uint8_t* found = &in.pixels[pixel];
        const glm::ivec3 off = glm::abs(glm::ivec3(found[0], found[1], found[2]) - KeyOf(picture, label));
        return std::max({off.r, off.g, off.b}) <= 2;
    }
};

}  // namespace

// Of each pixel of its glyphs, with what surrounds them.
static std::vector<float> ContrastsOf(size_t index, const KeyedScreen& screen, const Texture& seen)
{
    constexpr uint8_t outline[] = {15, 20, 31};
    const Label& label = *screen.labels[index];
    const Vec4 box = BoxOf(*label.object);
    const Vec2 half = Screen::Size() / 2.f;
    std::vector<float> contrasts;
    // Rows count down from the top, the box counts up from the middle. On a screen of 1920 by
    // 1080, a box from -100, -20 to 100, 20 covers columns 860 to 1059 and rows 520 to 559.
    for (int y = std::max(0, int(half.y - box[3])); y < std::min(seen.height, int(half.y - box[1])); ++y)
        for (int x = std::max(0, int(half.x + box[0])); x < std::min(seen.width, int(half.x + box[2])); ++x)
            if (const size_t at = (size_t(y) * seen.width + x) * 4; screen.IsGlyph(index, at))
                contrasts.push_back(
                    Contrast(&seen.pixels[at], label.outline > 0 ? outline : &screen.ground.pixels[at]));
    return contrasts;
}

static std::vector<Flaw> FaintLabels(const KeyedScreen& screen, const Texture& seen)
{
    constexpr size_t fewestPixels = 8;
    std::vector<Flaw> flaws;
    for (size_t i = 0; i < screen.labels.size(); ++i) {
        const Label& label = *screen.labels[i];
        if (IsDisabled(*label.object)) continue;
        std::vector<float> contrasts = ContrastsOf(i, screen, seen);
        if (contrasts.size() < fewestPixels) continue;

        // A speck of the ground does no harm, a word in another colour does.
        std::ranges::sort(contrasts);
        // Of 100 sorted pixels the sixth lowest counts, so five may be worse. With fewer than 20
        // pixels it is the lowest.
        const float contrast = contrasts[contrasts.size() / 20];
        if (contrast < leastContrast)
            flaws.push_back(FlawOf(label, "contrast " + OneDecimal(contrast) + " < " + OneDecimal(leastContrast)));
    }
    return flaws;
}

std::vector<Flaw> OfContrast(const Texture& seen)
{
    const std::vector<Label*> labels = ShownLabels();
    KeyedScreen screen(labels);
    // The second picture can only take pixels away from a label, so it is drawn only if the first
    // one leaves a suspicion.
    if (FaintLabels(screen, seen).empty()) return {};
    screen.Draw();
    return FaintLabels(screen, seen);
}

}  // namespace engine::Legibility
