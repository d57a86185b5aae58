/*
 * Turns an XML recipe into pixels, along with the measures needed to stretch them. DrawPicture
 * makes one Drawing, hands it the recipe's children in order, so that later ones lie over earlier
 * ones, and takes the result from Finish. A shape, a text or a model first becomes a Layer, which
 * knows only how far pixels are covered; Shade and Put then lay colours through it onto the shared
 * pixels. Recipes count in units from the middle with y up, layers in pixels from the top left
 * corner with y down. Mistakes go to the report, and drawing carries on.
 */
#include "pack/PictureRecipe.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <sstream>

#include "engine/assets/SceneReader.h"
#include "engine/display/Portrait.h"
#include "engine/drawing/Font.h"
#include "engine/text/Unicode.h"
#include "pack/PictureShapes.h"

namespace packer {

using namespace engine;
using Element = pugi::xml_node;

// Lengths in a recipe are in units, so the default size of 64 by 64 becomes 128 by 128 pixels.
constexpr float pixelsPerUnit = 2;

// ---- attributes

// One number for all four sides, two for the sides and for above and below, or left, top, right, bottom.
static Vec4 Sides(Element element, const char* name)
{
    const std::vector<float> numbers = Numbers(element, name);
    if (numbers.size() == 1) return Vec4(numbers[0]);
    // "8 4" gives left 8, top 4, right 8, bottom 4. A count other than one, two or four gives zero
    // on all sides.
    if (numbers.size() == 2) return Vec4(numbers[0], numbers[1], numbers[0], numbers[1]);
    return numbers.size() == 4 ? Vec4(numbers[0], numbers[1], numbers[2], numbers[3]) : Vec4(0);
}

namespace {
// "#ffd35e #ffa41f", "#000000 2": colours first, then numbers.
struct Paint {
    std::vector<Colour> colours;
    std::vector<float> numbers;
    // A number left out counts as 0, so a shadow with a colour alone is neither soft nor moved.
    float Number(size_t index) const { return index < numbers.size() ? numbers[index] : 0; }
    // Numbers without a colour count as no paint at all.
    explicit operator bool() const { return !colours.empty(); }
};
}  // namespace

static Paint ReadPaint(Element element, const char* name, const Report& report)
{
    Paint paint;
    std::string_view text = element.attribute(name).value();
    while (!(text = Trimmed(text)).empty()) {
        // For the last word find gives npos, and substr then takes all that is left.
        const std::string_view word = text.substr(0, text.find(' '));
        text.remove_prefix(word.size());
        Colour colour;
        float number = 0;
        // The colour is tried first. A word that is neither is reported and left out, and the
        // words after it are still read.
        if (ReadColour(word, colour))
            paint.colours.push_back(colour);
        else if (ReadNumber(word, number))
            paint.numbers.push_back(number);
        else
            report(element, std::string(name) + " cannot be \"" + std::string(word) + "\"");
    }
    return paint;
}

// ---- layers

namespace {
// Some of a picture's pixels. The first ones outside are `right` and `bottom`.
struct Area {
    int left, top, right, bottom;

    Area Moved(int across, int down) const { return {left + across, top + down, right + across, bottom + down}; }
    Area Grown(int by) const { return {left - by, top - by, right + by, bottom + by}; }
    // Areas that do not meet give an empty one, never a negative size, which Layer relies on for
    // its memory. {0, 0, 4, 4} within {10, 0, 20, 4} has left 10 and right max(4, 10) = 10, so its
    // width is 0.
    Area Within(const Area& other) const
    {
        const int x = std::max(left, other.left), y = std::max(top, other.top);
        return {x, y, std::max(std::min(right, other.right), x), std::max(std::min(bottom, other.bottom), y)};
    }
    // The smallest area around both. An empty area still counts with its corners, so a search has
    // to start from one turned inside out, as in Cover.
    Area With(const Area& other) const
    {
        return {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
                std::max(bottom, other.bottom)};
    }
    int Width() const { return right - left; }
    int Height() const { return bottom - top; }

    template <class Visit>
    void Each(Visit visit) const
    {
        for (int y = top; y < bottom; ++y)
            for (int x = left; x < right; ++x) visit(x, y);
    }
};

// How much of each pixel a shape covers, 0 to 1. It is only as large as the shape; nothing is covered around it.
struct Layer {
    Area area;
    std::vector<float> cover;
    explicit Layer(const Area& area) : area(area), cover(size_t(area.Width()) * area.Height()) {}
    // Takes the picture's coordinates, not the layer's own, and they must lie within `area`. Rows
    // follow each other without gaps.
    size_t IndexOf(int x, int y) const { return size_t(y - area.top) * area.Width() + (x - area.left); }
    float& At(int x, int y) { return cover[IndexOf(x, y)]; }
    float At(int x, int y) const { return cover[IndexOf(x, y)]; }

    // Covers what the other does, too, that many pixels away.
    void Add(const Layer& other, int across, int down, float share = 1)
    {
        // Clipping to both areas keeps both lookups in range. The larger cover wins instead of the
        // sum, so copies that overlap do not go above 1.
        other.area.Moved(across, down).Within(area).Each([&](int x, int y) {
            At(x, y) = std::max(At(x, y), share * other.At(x - across, y - down));
        });
    }
};
}  // namespace

// Three passes of a box come close to a soft lens.
static void Soften(Layer& layer, int reach)
{
    std::vector<float> before;
    const auto pass = [&](float* first, int next, int length) {
        before.assign(size_t(length + 2 * reach), 0);
        for (int i = 0; i < length; ++i) before[reach + i] = first[i * next];
        float sum = 0;
        // The sum starts one value short of a full window. Each step adds the newest value, writes
        // the average and drops the oldest, so the cost does not depend on the reach.
        for (int i = 0; i < 2 * reach; ++i) sum += before[i];
        for (int i = 0; i < length; ++i) {
            sum += before[i + 2 * reach];
            first[i * next] = sum / float(2 * reach + 1);
            sum -= before[i];
        }
    };
    const int width = layer.area.Width(), height = layer.area.Height();
    // Each round spreads the cover by `reach`, three times in all. The layer needs that much room
    // around the shape, or the softness is cut off; Shade makes it.
    for (int i = 0; i < 3; ++i) {
        for (int y = 0; y < height; ++y) pass(&layer.cover[size_t(y) * width], 1, width);
        for (int x = 0; x < width; ++x) pass(&layer.cover[x], width, height);
    }
}

// What is covered, and all that lies within `units` of it, as far as the picture goes.
static Layer Grown(const Layer& layer, float units, const Area& picture)
{
    const float reach = units * pixelsPerUnit;
    const int most = int(std::ceil(reach));
    Layer grown(layer.area.Grown(most).Within(picture));
    for (int down = -most; down <= most; ++down)
        for (int across = -most; across <= most; ++across) {
            // Full up to `reach`, then fading to nothing over one more pixel, which keeps the rim
            // smooth. With a reach of 3, the offset (3, 1) is 3.16 away and gets 0.84, while (3,
            // 3) is 4.24 away and gets nothing.
            const float share = std::min(reach + 1 - glm::length(Vec2(across, down)), 1.f);
            if (share > 0) grown.Add(layer, across, down, share);
        }
    return grown;
}

namespace {
class Drawing {
public:
    Drawing(Element recipe, const Report& report);
    void Draw(Element element);
    DrawnPicture Finish() const;

private:
    // Measures at the middle of the pixel, hence the 0.5. With a size of 64 and no overhang, pixel
    // (0, 0) is at (-31.75, 31.75).
    Vec2 UnitsAt(int x, int y) const  // from the middle of the visible part
    {
        return {(x + 0.5f) / pixelsPerUnit - overhang[0] - size.x / 2,
                size.y / 2 + overhang[1] - (y + 0.5f) / pixelsPerUnit};
    }
    // The result is not rounded: the middle of pixel (0, 0) comes back as (0.5, 0.5).
    Vec2 PixelAt(Vec2 units) const  // the other way
    {
        return (Vec2(units.x + size.x / 2, size.y / 2 - units.y) + Vec2(overhang[0], overhang[1])) * pixelsPerUnit;
    }
    Area Around(Vec2 units, float pixels) const;
    Layer Cover(const Distance& distance) const;
    void CoverSquare(const Area& square, const Distance& distance, Layer& layer) const;
    enum class Side { inside, outside, both };
    Side SideOf(const Area& square, const Distance& distance) const;
    struct Span {
        // Starts inside out, so that the first pixel found sets both ends.
        float top = -1e9f, bottom = 1e9f, reach = 0;
    };
    template <class ToLocal>
    Span SpanOf(const Layer& cover, ToLocal toLocal) const;
    void DrawShape(Element element, const Distance& shape);
    void DrawLetters(Element element);
    void DrawModel(Element element);
    void Shade(Element element, const Layer& cover);
    template <class ColourAt>
    void Put(const Layer& cover, ColourAt colourAt);

    // Only a reference, so the caller's report must outlive the drawing.
    const Report& report;
    // Keep the order of these members: `picture` is worked out from `size` and `overhang`, and
    // `pixels` from `picture`, and members are initialised as they are declared.
    Vec2 size;
    Vec4 overhang;  // left, top, right, bottom
    Vec4 border;
    // Starts at 0, 0, so `right` and `bottom` are also the width and height.
    Area picture;
    std::vector<Vec4> pixels;  // colours times their alpha
    // Put applies it to each layer separately, so at 0.5 a shape's shadow shows through its fill.
    float opacity = 1;         // of the shape being drawn
};
}  // namespace

Drawing::Drawing(Element recipe, const Report& report)
    : report(report),
      size(Pair(recipe, "size", {64, 64})),
      overhang(Sides(recipe, "overhang")),
      border(Sides(recipe, "border")),
      picture{0, 0, int(std::lround((size.x + overhang[0] + overhang[2]) * pixelsPerUnit)),
              int(std::lround((size.y + overhang[1] + overhang[3]) * pixelsPerUnit))},
      pixels(size_t(picture.right) * picture.bottom)
{
}

// Lays a colour over what is there. `colourAt` gives it for a pixel.
template <class ColourAt>
void Drawing::Put(const Layer& cover, ColourAt colourAt)
{
    // The cover must lie within the picture, since `pixels` is indexed without a check. `colourAt`
    // is asked only about pixels that are covered.
    cover.area.Each([&](int x, int y) {
        const float share = cover.At(x, y);
        if (share <= 0) return;
        const Colour colour = colourAt(x, y);
        const float alpha = std::min(share, 1.f) * colour.a * opacity;
        Vec4& pixel = pixels[size_t(y) * picture.right + x];
        // With colours already multiplied by alpha, one sum serves all four channels. White at
        // alpha 0.5 over solid black gives 0.5 + 0 * 0.5 = 0.5, and an alpha of 0.5 + 1 * 0.5 = 1.
        pixel = Vec4(colour.r * alpha, colour.g * alpha, colour.b * alpha, alpha) + pixel * (1 - alpha);
    });
}

Area Drawing::Around(Vec2 units, float pixels) const
{
    const Vec2 middle = PixelAt(units);
    // One pixel more than asked for makes up for cutting off the fraction of the middle. A middle
    // at 64 and 10.2 pixels give 52 up to 77.
    return Area{int(middle.x), int(middle.y), int(middle.x) + 1, int(middle.y) + 1}
        .Grown(int(std::ceil(pixels)) + 1)
        .Within(picture);
}

// A square whose middle is far from the edge lies inside or outside as a whole.
Drawing::Side Drawing::SideOf(const Area& square, const Distance& distance) const
{
    // A corner is about 0.71 widths from the middle; 0.75 and one pixel more also allow for the
    // soft edge. For a width of 32 the limit is 25 pixels. This holds only if `distance` changes
    // by no more than one unit per unit moved.
    const float far = square.Width() * 0.75f + 1;
    const float middle =
        distance(UnitsAt(square.left + square.Width() / 2, square.top + square.Height() / 2)) * pixelsPerUnit;
    return middle > far ? Side::outside : middle < -far ? Side::inside : Side::both;
}

Layer Drawing::Cover(const Distance& distance) const
{
    // A power of two, so that CoverSquare can halve it down to 2 without losing a column or row.
    constexpr int size = 32;
    std::vector<Area> squares;
    // Inside out, so that the first square replaces it. If no square is kept, Within turns it into
    // an empty area.
    Area all{picture.right, picture.bottom, 0, 0};
    for (int top = 0; top < picture.bottom; top += size)
        for (int left = 0; left < picture.right; left += size) {
            const Area square{left, top, left + size, top + size};
            if (SideOf(square, distance) == Side::outside) continue;
            squares.push_back(square);
            all = all.With(square);
        }
    Layer layer(all.Within(picture));
    for (const Area& square : squares) CoverSquare(square, distance, layer);
    return layer;
}

void Drawing::CoverSquare(const Area& square, const Distance& distance, Layer& layer) const
{
    const Side side = SideOf(square, distance);
    if (side == Side::outside) return;
    // Only squares that the edge may cross are split, down to a width of 2. The rest are filled
    // without asking for the distance at every pixel.
    if (const int half = square.Width() / 2; side == Side::both && half >= 2) {
        for (const int top : {square.top, square.top + half})
            for (const int left : {square.left, square.left + half})
                CoverSquare({left, top, left + half, top + half}, distance, layer);
        return;
    }
    square.Within(picture).Each([&](int x, int y) {
        // The distance in pixels becomes cover: a pixel whose middle is on the edge gets 0.5, one
        // 0.25 pixels inside gets 0.75, and one half a pixel outside gets 0.
        layer.At(x, y) =
            side == Side::inside ? 1 : std::clamp(0.5f - distance(UnitsAt(x, y)) * pixelsPerUnit, 0.f, 1.f);
    });
}

// A soft shadow below what is covered.
void Drawing::Shade(Element element, const Layer& cover)
{
    // The first number is the softness, the second how far down the shadow falls. This has to run
    // before the shape itself is put, or the shadow would lie on top.
    const Paint shadow = ReadPaint(element, "shadow", report);
    if (!shadow) return;
    const int reach = int(std::lround(shadow.Number(0) * pixelsPerUnit / 2));
    const int down = int(std::lround(shadow.Number(1) * pixelsPerUnit));
    // "#000000 4 3" gives a reach of 4 pixels and a fall of 6. The three passes of Soften then
    // spread it by 12, which is why the area grows by three times the reach.
    Layer shade(cover.area.Moved(0, down).Within(picture).Grown(3 * reach).Within(picture));
    shade.Add(cover, 0, down);
    if (reach > 0) Soften(shade, reach);
    Put(shade, [&](int, int) { return shadow.colours[0]; });
}

static Colour Blend(const std::vector<Colour>& colours, float share)
{
    // Needs at least one colour. With three colours, a share of 0.75 gives 1.5, halfway between
    // the second and third. A share of 1 lands on the last colour, where `next` has to stop as
    // well.
    const float at = std::clamp(share, 0.f, 1.f) * float(colours.size() - 1);
    const size_t index = std::min(size_t(at), colours.size() - 1), next = std::min(index + 1, colours.size() - 1);
    const Colour a = colours[index], b = colours[next];
    const float part = at - float(index);
    return {a.r + (b.r - a.r) * part, a.g + (b.g - a.g) * part, a.b + (b.b - a.b) * part, a.a + (b.a - a.a) * part};
}

// Where the colours of a shape begin and end.
template <class ToLocal>
Drawing::Span Drawing::SpanOf(const Layer& cover, ToLocal toLocal) const
{
    Span span;
    cover.area.Each([&](int x, int y) {
        // The faint pixels of the soft edge do not count towards the span.
        if (cover.At(x, y) < 0.5f) return;
        const Vec2 local = toLocal(UnitsAt(x, y));
        span.top = std::max(span.top, local.y);
        span.bottom = std::min(span.bottom, local.y);
        span.reach = std::max(span.reach, glm::length(local));
    });
    // They change in the part that is stretched only: a tall panel and a low one look alike.
    span.top = std::min(span.top, size.y / 2 - border[1]);
    // With a height of 64 and a lower border of 8, the last colour is reached at -24 at the
    // lowest. Blend clamps the share, so everything beneath has that colour too.
    span.bottom = std::max(span.bottom, border[3] - size.y / 2);
    return span;
}

void Drawing::DrawShape(Element element, const Distance& shape)
{
    const Vec2 at = Pair(element, "at", {0, 0});
    const float turn = glm::radians(element.attribute("turn").as_float());
    const Vec2 axis{std::cos(turn), std::sin(turn)};
    // Undoes the move, then the turn, so a shape need only know its distance around its own
    // origin. A positive turn is anticlockwise. Neither step changes lengths, so the limits in
    // SideOf still hold.
    const auto toLocal = [=](Vec2 p) {
        p -= at;
        return Vec2(p.x * axis.x + p.y * axis.y, p.y * axis.x - p.x * axis.y);
    };
    const Layer cover = Cover([&](Vec2 p) { return shape(toLocal(p)); });

    const Paint lip = ReadPaint(element, "lip", report);
    const int depth = int(std::lround(lip.Number(0) * pixelsPerUnit));
    Layer withLip(lip ? cover.area.With(cover.area.Moved(0, depth)).Within(picture) : Area{});
    // The lip is the shape repeated at each pixel row from 0 to `depth`: 3 units make 7 copies.
    // Without a lip the layer is empty and Add changes nothing.
    for (int down = 0; down <= depth; ++down) withLip.Add(cover, 0, down);

    const Paint line = ReadPaint(element, "line", report);
    Layer edge(Area{});
    if (line) {
        edge = cover;
        // Adding to the distance shrinks the shape, and what that takes away is the line. With a
        // width of 2, a point 1 unit inside is covered only by the outer shape and belongs to the
        // line; one 3 units inside is covered by both and cancels out.
        const Layer inside = Cover([&](Vec2 p) { return shape(toLocal(p)) + line.Number(0); });
        inside.area.Each([&](int x, int y) { edge.At(x, y) -= inside.At(x, y); });
    }

    const Paint fill = ReadPaint(element, "fill", report);
    // A shape with a line but no fill casts the shadow of the line alone, so its middle stays
    // clear. A lip takes part in the shadow.
    Shade(element, lip ? withLip : line && !fill ? edge : cover);
    if (lip) Put(withLip, [&](int, int) { return lip.colours[0]; });

    if (fill.colours.size() == 1) Put(cover, [&](int, int) { return fill.colours[0]; });
    if (fill.colours.size() > 1) {
        // The span and the colours are both measured in the shape's own coordinates, so the
        // gradient turns with it.
        const Span span = SpanOf(cover, toLocal);
        const bool b_middle = element.attribute("middle").as_bool();
        // With `middle`, the colours run from the shape's origin out to its farthest covered
        // pixel; otherwise they run from top to bottom.
        Put(cover, [&](int x, int y) {
            const Vec2 local = toLocal(UnitsAt(x, y));
            return Blend(fill.colours, b_middle ? glm::length(local) / span.reach
                                                : (span.top - local.y) / std::max(span.top - span.bottom, 0.01f));
        });
    }
    // Comes last, so that the fill does not hide the line, which lies inside the shape's edge.
    if (line) Put(edge, [&](int, int) { return line.colours[0]; });
}

// ---- glyphs

// The colour between four pixels of a glyph's page.
static Colour Sample(const Texture& page, Vec2 at, const Vec4& area)
{
    // Staying half a pixel inside the glyph's area keeps its neighbours on the page out. Taking
    // 0.5 off puts pixel middles on whole numbers: in an area from 10 to 20, the position 20
    // becomes 19 with no part of pixel 20.
    const Vec2 inside = glm::clamp(at, Vec2(area[0], area[1]) + 0.5f, Vec2(area[2], area[3]) - 0.5f) - 0.5f;
    const int x = int(inside.x), y = int(inside.y);
    const Vec2 part = inside - Vec2(x, y);
    Vec4 sum(0);
    for (int i = 0; i < 4; ++i) {
        const int px = std::min(x + i % 2, page.width - 1), py = std::min(y + i / 2, page.height - 1);
        const uint8_t* p = &page.pixels[(size_t(py) * page.width + px) * 4];
        // Colours are weighted by alpha too, so clear pixels do not tint the rim. One solid white
        // pixel among three clear ones, at equal shares, gives white with an alpha of 0.25.
        const float share = (i % 2 ? part.x : 1 - part.x) * (i / 2 ? part.y : 1 - part.y) * (p[3] / 255.f);
        sum += Vec4(p[0] / 255.f, p[1] / 255.f, p[2] / 255.f, 1) * share;
    }
    return sum.a > 0 ? Colour{sum.r / sum.a, sum.g / sum.a, sum.b / sum.a, sum.a} : Colour{0, 0, 0, 0};
}

namespace {
// Glyphs side by side on a line that starts at 0. In pixels, y up.
struct Lettering {
    struct Placed {
        // Not owned: it points to what GlyphOf returned, which has to stay in place until the line
        // is drawn.
        const Glyph* glyph;
        float pen;
    };
    std::vector<Placed> glyphs;
    Vec2 from{1e9f}, to{-1e9f};  // what they cover
};
}  // namespace

static Lettering LettersOf(Element element)
{
    Font font;
    font.b_bold = element.attribute("bold").as_bool(true);
    // Glyphs are asked for in pixels, so the default of 24 units means 48.
    const float letterSize = element.attribute("size").as_float(24) * pixelsPerUnit;
    const float outline = element.attribute("outline").as_float() * pixelsPerUnit;
    std::u32string text;
    // TakeCharacter takes each character off the front of `left`, which is what ends the loop.
    for (std::string_view left = element.attribute("text").value(); !left.empty();) text += TakeCharacter(left);

    Lettering line;
    float pen = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        // U+FE0F asks for the character before it to be shown as an emoji. It becomes a flag on
        // that character and is then skipped, so the two make one glyph.
        const bool b_emoji = i + 1 < text.size() && text[i + 1] == 0xFE0F;
        const Glyph& glyph = GlyphOf(font, letterSize, b_emoji ? text[i] | asEmoji : text[i], outline);
        i += b_emoji;
        // A glyph without a page has nothing to draw and does not widen the extent, but it still
        // moves the pen.
        if (glyph.page) {
            line.glyphs.push_back({&glyph, pen});
            line.from = glm::min(line.from, glyph.from + Vec2(pen, 0));
            line.to = glm::max(line.to, glyph.to + Vec2(pen, 0));
        }
        pen += glyph.advance;
    }
    return line;
}

// Clear outside of the glyph.
static Colour ColourAt(const Lettering::Placed& placed, Vec2 point)
{
    const Glyph& glyph = *placed.glyph;
    const Vec2 low = glyph.from + Vec2(placed.pen, 0), high = glyph.to + Vec2(placed.pen, 0);
    if (point.x < low.x || point.y < low.y || point.x > high.x || point.y > high.y) return {0, 0, 0, 0};
    const Vec2 pageSize(glyph.page->width, glyph.page->height);
    // The glyph's area is given in shares of its page, and Sample wants pixels.
    const Vec4 area = glyph.area * Vec4(pageSize, pageSize);
    // The line has y up and the page has y down, so the glyph's upper edge is share 0.
    const Vec2 share{(point.x - low.x) / (high.x - low.x), (high.y - point.y) / (high.y - low.y)};
    const Vec2 spot = Vec2(area[0], area[1]) + share * (Vec2(area[2], area[3]) - Vec2(area[0], area[1]));
    return Sample(*glyph.page, spot, area);
}

void Drawing::DrawLetters(Element element)
{
    const Lettering line = LettersOf(element);
    if (line.glyphs.empty())
        return report(element, "no font draws \"" + std::string(element.attribute("text").value()) + "\"");

    // In the middle of what is drawn, whatever the glyphs' own position on their line.
    const Vec2 middle = (line.from + line.to) / 2.f;
    const Vec2 at = Pair(element, "at", {0, 0});
    const float turn = glm::radians(element.attribute("turn").as_float());
    const Paint fill = ReadPaint(element, "fill", report);
    // Letters use the first fill colour only.
    const Colour plain = fill ? fill.colours[0] : Colour{};

    const Vec2 axis{std::cos(turn), std::sin(turn)};
    // Half the diagonal reaches every corner of the text, whichever way it is turned.
    Layer cover(Around(at, glm::distance(line.from, line.to) / 2));
    std::vector<Colour> colours(cover.cover.size());
    cover.area.Each([&](int x, int y) {
        // In pixels, as the glyphs are. Turning back and adding `middle` puts the centre of the
        // lettering at `at`.
        const Vec2 away = (UnitsAt(x, y) - at) * pixelsPerUnit;
        const Vec2 p = Vec2(away.x * axis.x + away.y * axis.y, away.y * axis.x - away.x * axis.y) + middle;
        for (const Lettering::Placed& placed : line.glyphs) {
            const Colour found = ColourAt(placed, p);
            // Where glyphs overlap, the one that covers the pixel most gives both cover and
            // colour, so the two always belong together.
            if (found.a <= cover.At(x, y)) continue;
            cover.At(x, y) = found.a;
            // The alpha is already in the cover; keeping it in the colour as well would apply it
            // twice.
            colours[cover.IndexOf(x, y)] = placed.glyph->b_coloured ? Colour{found.r, found.g, found.b, 1} : plain;
        }
    });
    Shade(element, cover);
    Put(cover, [&](int x, int y) { return colours[cover.IndexOf(x, y)]; });
}

// ---- models, drawn as the game draws them

void Drawing::DrawModel(Element element)
{
    std::ostringstream text;
    element.child("object").print(text, "", pugi::format_raw);
    std::vector<Mistake> mistakes;
    Object& model = BuildTree(text.str(), &mistakes);
    // The model is built from a copy of the text, so its mistakes are reported against the
    // portrait element.
    for (const Mistake& mistake : mistakes) report(element, mistake.text);

    const Vec2 room = Pair(element, "size", size);
    PortraitLook look{.width = int(room.x * pixelsPerUnit), .height = int(room.y * pixelsPerUnit)};
    // The look's own value is passed as the default, so an attribute left out changes nothing.
    look.turn = element.attribute("turn").as_float(look.turn);
    look.tilt = element.attribute("tilt").as_float(look.tilt);
    look.zoom = element.attribute("zoom").as_float(look.zoom);
    look.sun = element.attribute("sun").as_float(look.sun);
    const Texture portrait = DrawPortrait(model, look);
    // Before the check below, so that the model is also destroyed when there is no portrait.
    model.Destroy();
    if (portrait.pixels.empty()) return report(element, "there is no graphics driver to draw it with");

    const Vec2 at = Pair(element, "at", {0, 0});
    // The upper left corner: half the room to the left and, since y is up, half of it added to y.
    const Vec2 corner = PixelAt(at + Vec2(-room.x, room.y) / 2.f);
    const int left = int(std::lround(corner.x)), top = int(std::lround(corner.y));
    // Takes the picture's coordinates. They must lie within the portrait, which holds for `cover`
    // but not for the wider `outlined`.
    const auto pixelAt = [&](int x, int y) {
        return &portrait.pixels[(size_t(y - top) * portrait.width + (x - left)) * 4];
    };
    Layer cover(Area{left, top, left + portrait.width, top + portrait.height}.Within(picture));
    cover.area.Each([&](int x, int y) { cover.At(x, y) = pixelAt(x, y)[3] / 255.f; });
    const Paint outline = ReadPaint(element, "outline", report);
    const Layer outlined = outline ? Grown(cover, outline.Number(0), picture) : cover;
    Shade(element, outlined);
    // The whole grown silhouette is filled, and the model is then put over it, which leaves only
    // the rim in view.
    if (outline) Put(outlined, [&](int, int) { return outline.colours[0]; });
    Put(cover, [&](int x, int y) {
        const uint8_t* pixel = pixelAt(x, y);
        return Colour{pixel[0] / 255.f, pixel[1] / 255.f, pixel[2] / 255.f, 1};
    });
}

// ---- the whole

void Drawing::Draw(Element element)
{
    // A group only passes its children on. Its own attributes, `alpha` among them, are not read.
    if (std::strcmp(element.name(), "shapes") == 0) {
        for (const Element child : element.children()) Draw(child);
        return;
    }
    // Set anew for each element, so that nothing carries over from the one before.
    opacity = element.attribute("alpha").as_float(1);
    if (std::strcmp(element.name(), "letter") == 0) return DrawLetters(element);
    if (std::strcmp(element.name(), "portrait") == 0) return DrawModel(element);
    if (const Distance shape = ShapeOf(element, size)) return DrawShape(element, shape);
    report(element, "there is no shape " + std::string(element.name()));
}

DrawnPicture Drawing::Finish() const
{
    DrawnPicture drawn;
    drawn.pixels.width = picture.right;
    drawn.pixels.height = picture.bottom;
    drawn.pixels.pixels.resize(pixels.size() * 4);
    uint8_t* to = drawn.pixels.pixels.data();
    for (const Vec4& pixel : pixels) {
        // Divides the alpha out again: (0.5, 0, 0, 0.5) becomes full red at half alpha. The lower
        // limit avoids dividing by zero where nothing was drawn.
        const float alpha = std::max(pixel.a, 1e-6f);
        for (const float value : {pixel.r / alpha, pixel.g / alpha, pixel.b / alpha, pixel.a}) *to++ = ToByte(value);
    }
    drawn.shape.area = {0, 0, picture.right, picture.bottom};
    drawn.shape.b_opaque = std::ranges::all_of(pixels, [](const Vec4& pixel) { return pixel.a > 0.999f; });
    drawn.shape.overhang = overhang * pixelsPerUnit;
    // Measured from the picture's outer edge, so the overhang is added: a border of 8 and an
    // overhang of 4 make 24 pixels. Without a border the field is left as it was.
    if (border != Vec4(0)) drawn.shape.border = (border + overhang) * pixelsPerUnit;
    drawn.shape.pixelsPerUnit = pixelsPerUnit;
    return drawn;
}

DrawnPicture DrawPicture(Element recipe, const Report& report)
{
    Drawing drawing(recipe, report);
    for (const Element element : recipe.children()) drawing.Draw(element);
    return drawing.Finish();
}

}  // namespace packer
