/*
 * Turns what the canvases show into words. ReadWords walks the graphics from back to front, makes
 * a word of each label or image that is in sight, and starts afresh at each panel that veils the
 * screen. ReadScreen joins neighbouring words that stand on the same thing into one line and puts
 * the notes at the end.
 */
#include "engine/drive/Reading.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/drawing/Screen.h"
#include "engine/drawing/Texture.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Walk.h"

namespace engine {

static bool IsFleeting(const Object& object)
{
    return object.tag == "Fleeting" || (object.Parent() && IsFleeting(*object.Parent()));
}

// The ground of a panel that fills the screen. A flash lets touches through.
static bool Veils(const Graphic& graphic, const Around& around)
{
    constexpr float veiling = 0.5f;
    const Vec4 box = BoxOf(*graphic.object);
    // One unit of slack on each side, so that a panel still counts as filling the screen when its
    // edges are rounded.
    const Vec2 half = Screen::Size() / 2.f - 1.f;
    return graphic.b_touchable && !around.b_clipped && graphic.colour.a * around.alpha > veiling && box[0] <= -half.x &&
           box[1] <= -half.y && box[2] >= half.x && box[3] >= half.y;
}

// The largest thing around it that is no panel.
static const Object* ThingAround(const Object& object)
{
    constexpr float leastPanel = 100'000;  // square units
    const Object* thing = &object;
    for (Ref<Object> up = object.Parent(); up && up->HasRect(); up = up->Parent()) {
        // A parent of 300 by 300 is 90,000 and still belongs to the thing, one of 400 by 300 is
        // 120,000 and ends the climb. The object itself is returned if its parent is already too
        // large.
        if (up->Size().x * up->Size().y > leastPanel) break;
        thing = up.Get();
    }
    return thing;
}

static std::string WordOf(const Label& label, bool b_onlyFixed)
{
    // A text that differs from what its term was filled in with has been changed since, and is not
    // fixed.
    if (b_onlyFixed && (label.term.empty() || label.text != label.filledIn)) return {};
    std::string text = WithoutTags(label.text);
    std::ranges::replace(text, '\n', ' ');
    return text;
}

// The grounds of buttons and panels can be stretched, and say nothing.
static std::string WordOf(const Image& image)
{
    // A bar from 0 to 200 that stands at 50 reads <25%>.
    if (const Ref<Slider> bar = image.object->Get<Slider>())
        return "<" + std::to_string(std::lround(100 * (bar->Value() - bar->minimum) / (bar->maximum - bar->minimum))) +
               "%>";
    const std::string grey = image.look == UiLook::normal ? "" : "grey";
    if (!image.sprite || image.sprite->border != Vec4(0)) return grey.empty() ? "" : "<grey>";
    return "<" + image.sprite->assetName + (grey.empty() ? "" : " " + grey) + ">";
}

std::vector<SeenWord> ReadWords(bool b_onlyFixed)
{
    struct Reader : Visitor {
        std::vector<SeenWord> words;
        bool b_onlyFixed = false;

        bool WantsFaint() const override { return false; }
        void OnGraphic(Graphic& graphic, const Around& around) override
        {
            // What was read so far lies below this panel, so it is dropped. This comes before the
            // other tests, so even a veil without a word of its own clears the list.
            if (Veils(graphic, around)) return words.clear();
            const Vec2 half = Screen::Size() / 2.f;
            if (graphic.colour.a <= 0 || IsFleeting(*graphic.object) ||
                !Overlap(around.b_clipped ? around.clip : BoxOf(*graphic.object), {-half, half}))
                return;

            std::string word;
            if (IsA<Label>(graphic)) word = WordOf(static_cast<const Label&>(graphic), b_onlyFixed);
            if (IsA<Image>(graphic) && !b_onlyFixed) word = WordOf(static_cast<const Image&>(graphic));
            if (!word.empty()) words.push_back({graphic.object.Get(), ThingAround(*graphic.object), std::move(word)});
        }
    } reader;
    reader.b_onlyFixed = b_onlyFixed;
    for (const Canvas* canvas : AllCanvases()) Walk(*canvas, reader);
    return std::move(reader.words);
}

std::vector<std::string> ReadScreen(bool b_onlyFixed)
{
    std::vector<std::string> lines;
    const Object* last = nullptr;
    for (const SeenWord& seen : ReadWords(b_onlyFixed)) {
        // The thing is never null, so the first word always opens a line and lines.back() exists.
        // A thing that returns after another one gets a new line.
        if (std::exchange(last, seen.thing) != seen.thing) lines.emplace_back();
        lines.back() += (lines.back().empty() ? "" : " | ") + seen.word;
    }
    for (const Note& note : ShownNotes()) lines.push_back(note.text);
    return lines;
}

}  // namespace engine
