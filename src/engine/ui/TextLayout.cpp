/*
 * Turns a text with tags into lines of placed glyphs, and those into quads. LayOut runs ArrangeAt,
 * once or at ever smaller sizes: ReadCharacters takes the tags out and gives each character its
 * size, colour and underline, then TakeLine cuts off one line after another. The layout knows
 * nothing of alignment; AddGlyphs, AddUnderlines and PenAt get that from ForEachLine, so drawn
 * text and pen positions agree. Glyph indices count characters after the tags are gone, not bytes
 * of the text.
 */
#include "engine/ui/TextLayout.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Class.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Quads.h"

namespace engine {

static const Font& FontOf(const Writing& writing)
{
    static const Font usual, bold = [] {
        Font font;
        font.b_bold = true;
        return font;
    }();
    return writing.font ? *writing.font : writing.b_bold ? bold : usual;
}

// ---- tags

namespace {

struct Style {
    Colour colour;
    bool b_ownColour;
};

// What the open tags have set so far; the last entry counts.
struct OpenTags {
    std::vector<Style> colours{{{}, false}};
    std::vector<float> sizes;
    int underlines = 0;
};

}  // namespace

// False when it is no tag but a text that happens to stand in angle brackets.
static bool ReadTag(std::string_view tag, OpenTags& open)
{
    // The first entry is the writing's own and is never removed, so a stray closing tag does
    // nothing and back() has something to return.
    const auto close = [](auto& list) {
        if (list.size() > 1) list.pop_back();
    };
    if (tag == "/color") {
        close(open.colours);
    } else if (tag == "/size") {
        close(open.sizes);
    } else if (tag == "u") {
        ++open.underlines;
    } else if (tag == "/u") {
        // Kept from going below 0, or a stray closing tag would cancel the next opening one.
        open.underlines = std::max(0, open.underlines - 1);
    } else if (tag.starts_with("#") || tag.starts_with("color=")) {
        Colour colour;
        // Reading starts at the #, so "#..." and "color=#..." come to the same.
        if (!ReadColour(tag.substr(tag.find('#') == tag.npos ? tag.size() : tag.find('#')), colour)) return false;
        open.colours.push_back({colour, true});
    } else if (tag.starts_with("size=")) {
        std::string_view number = tag.substr(5);
        const bool b_share = number.ends_with('%');
        if (b_share) number.remove_suffix(1);
        float size = 0;
        if (!ReadNumber(number, size)) return false;
        // A percentage refers to the writing's own size, not to the tag around it: at 40,
        // "size=50%" inside "size=60" gives 20. It shrinks along with the writing, while a plain
        // number stays.
        open.sizes.push_back(b_share ? open.sizes.front() * size / 100 : size);
    } else {
        return false;
    }
    return true;
}

static std::vector<LaidGlyph> ReadCharacters(std::string_view text, float size, bool b_literal)
{
    std::vector<LaidGlyph> glyphs;
    OpenTags open;
    open.sizes.push_back(size);
    const auto add = [&](char32_t character) {
        const Style& style = open.colours.back();
        glyphs.push_back({character, open.sizes.back(), style.colour, style.b_ownColour, open.underlines > 0});
    };
    while (!text.empty()) {
        // Without a closing bracket the < is an ordinary character. If the tag is unknown, only
        // the < is taken as text and reading goes on behind it, so in "a < b <u>c" the second
        // bracket still opens a tag.
        const size_t end = text[0] == '<' && !b_literal ? text.find('>') : text.npos;
        if (end != text.npos) {
            const std::string_view tag = text.substr(1, end - 1);
            const bool b_break = tag == "br";
            if (b_break) add('\n');
            if (b_break || ReadTag(tag, open)) {
                text.remove_prefix(end + 1);
                continue;
            }
        }
        const char32_t character = TakeCharacter(text);
        // U+FE0F asks for the emoji form of the character before it; it becomes a flag there and
        // takes no place of its own. Dropping '\r' makes "\r\n" a single break.
        if (character == 0xFE0F && !glyphs.empty())
            glyphs.back().character |= asEmoji;
        else if (character != '\r')
            add(character);
    }
    return glyphs;
}

std::string WithoutTags(std::string_view text)
{
    std::string plain;
    // The size has no effect here. The flag must come off, as it is not part of the code point.
    for (const LaidGlyph& laid : ReadCharacters(text, 1, false)) AddCharacter(plain, laid.character & ~asEmoji);
    return plain;
}

// ---- lines

static bool IsBlank(char32_t character) { return character == ' ' || character == '\t' || character == 0x3000; }

// Chinese and Japanese may break between any two characters.
static bool IsWordless(char32_t character)
{
    return (character >= 0x2E80 && character < 0xA000) || (character >= 0xF900 && character < 0xFB00) ||
           (character >= 0xFF00 && character < 0xFFF0);
}

static bool MayBreakBetween(char32_t before, char32_t after)
{
    constexpr std::u32string_view neverFirst = U"，。、！？：；）》」』】”’…,.!?:;)]}%";
    constexpr std::u32string_view neverLast = U"（《「『【“‘([{";
    // The order of the checks matters: a blank stays with the line before it, and after a blank a
    // break is allowed whatever follows. The two lists only hold back breaks without a blank,
    // which exist just beside a wordless character.
    if (IsBlank(after)) return false;
    if (IsBlank(before)) return true;
    if (neverFirst.find(after) != neverFirst.npos || neverLast.find(before) != neverLast.npos) return false;
    return IsWordless(before) || IsWordless(after);
}

// "+ 35%" and "2 s" stay together.
static bool BelongsToTheWordBefore(const std::vector<LaidGlyph>& glyphs, size_t i)
{
    if (i < 2 || !IsBlank(glyphs[i - 1].character)) return false;
    const char32_t before = glyphs[i - 2].character;
    return before == '+' || (before >= '0' && before <= '9');
}

// One line of glyphs, from `first` on; gives them their positions.
static Line TakeLine(std::vector<LaidGlyph>& glyphs, size_t first, const Font& font, float width)
{
    float pen = 0;
    // `poorBreak` collects places behind a number, a plus or a slash; it is used only when the
    // line has no better one.
    size_t end = first, lastBreak = first, poorBreak = first;
    for (; end < glyphs.size() && glyphs[end].character != '\n'; ++end) {
        LaidGlyph& laid = glyphs[end];
        if (end > first && MayBreakBetween(glyphs[end - 1].character, laid.character))
            (BelongsToTheWordBefore(glyphs, end) ? poorBreak : lastBreak) = end;
        if (end > first && glyphs[end - 1].character == '/') poorBreak = end;
        laid.x = pen;
        pen += AdvanceOf(font, laid.size, laid.character);
        // Blanks may hang over the edge. With advances of 10 and a width of 55, "abc def"
        // overflows at e and goes back to d. Without any break the word is cut at this glyph. `end
        // > first` leaves at least one glyph on a line, or ArrangeAt would never get on in a very
        // narrow room.
        if (pen > width + 0.01f && end > first && !IsBlank(laid.character)) {
            if (lastBreak > first)
                end = lastBreak;
            else if (poorBreak > first)
                end = poorBreak;
            break;
        }
    }

    Line line{first, end};
    for (size_t i = first; i < end; ++i) {
        const LaidGlyph& laid = glyphs[i];
        // Blanks at the end do not count, or they would push centred and right-aligned lines to
        // the left.
        if (!IsBlank(laid.character)) line.width = laid.x + AdvanceOf(font, laid.size, laid.character);
    }
    return line;
}

static TextLayout ArrangeAt(const Writing& writing, float size, float width)
{
    const Font& font = FontOf(writing);
    TextLayout layout{ReadCharacters(writing.text, size, writing.b_literal)};
    std::vector<LaidGlyph>& glyphs = layout.glyphs;
    for (size_t next = 0; next < glyphs.size();) {
        Line line = TakeLine(glyphs, next, font, width);
        next = line.end;
        // The '\n' belongs to no line. Skipping it is also what gets past an empty line: "a\n\nb"
        // makes three lines, while a '\n' at the very end adds none.
        if (next < glyphs.size() && glyphs[next].character == '\n') ++next;

        // An empty line has no glyphs to measure and takes the height of the writing's size.
        float largest = line.first == line.end ? size : 0;
        for (size_t i = line.first; i < line.end; ++i) largest = std::max(largest, glyphs[i].size);
        line.height = LineHeight(font, largest) * writing.lineSpacing;
        line.ascent = Ascent(font, largest);
        layout.size = {std::max(layout.size.x, line.width), layout.size.y + line.height};
        layout.lines.push_back(line);
    }
    return layout;
}

TextLayout LayOut(const Writing& writing, Vec2 room)
{
    const float width = writing.b_wrap ? room.x : 1e9f;
    TextLayout layout = ArrangeAt(writing, writing.size, width);
    if (!writing.b_shrink) return layout;

    // By whole units, so that no size that still reads well is stepped over.
    constexpr float leading = 0.25f;  // of the size: the empty space above and below the glyphs may stand out
    // Each round tests the layout of the round before and then steps down, as from 30 to 28, 26
    // and 24. Rounding down makes each step smaller than the last size, so the loop ends, at about
    // 42 % of the size even if the text still does not fit.
    for (float size = writing.size; size > std::max(writing.size * 0.42f, 2.f);) {
        if (layout.size.x <= room.x + 0.5f && layout.size.y <= room.y + size * leading) break;
        size = std::floor(size * 0.96f);
        layout = ArrangeAt(writing, size, width);
    }
    return layout;
}

// ---- positions in the rectangle

// Calls with the glyphs of each line and the point where its base line starts.
static void ForEachLine(const TextLayout& layout, const Writing& writing, const Vec4& box, auto&& call)
{
    // The alignments count in rows of three, from the upper left: 5 gives 2 / 2 = 1 across, the
    // right, and 1 / 2 = 0.5 down, the middle. The first division of the row is one of whole
    // numbers.
    const float acrossShare = int(writing.align) % 3 / 2.f, downShare = int(writing.align) / 3 / 2.f;
    float top = box[3] - (box[3] - box[1] - layout.size.y) * downShare;
    for (const Line& line : layout.lines) {
        call(line, Vec2(box[0] + (box[2] - box[0] - line.width) * acrossShare, top - line.ascent));
        top -= line.height;
    }
}

static void AddUnderlines(const TextLayout& layout, const Writing& writing, const Vec4& box, std::vector<Piece>& pieces)
{
    ForEachLine(layout, writing, box, [&](const Line& line, Vec2 start) {
        for (size_t i = line.first; i < line.end; ++i) {
            const LaidGlyph& laid = layout.glyphs[i];
            if (!laid.b_underlined) continue;
            // Each piece reaches to the start of the next glyph, so that the underline has no gaps
            // between letters. At size 28 it is 2 thick and its lower edge lies 4 below the base
            // line.
            const float end = i + 1 < line.end ? layout.glyphs[i + 1].x : line.width;
            const float thickness = laid.size / 14, low = start.y - laid.size / 7;
            Piece piece{Straight({start.x + laid.x, low, start.x + end, low + thickness}, {0, 0, 1, 1})};
            piece.quad.colour = laid.colour;
            piece.b_ownColour = laid.b_ownColour;
            pieces.push_back(piece);
        }
    });
}

void AddGlyphs(const TextLayout& layout, const Writing& writing, const Vec4& box, std::vector<Piece>& pieces)
{
    const Font& font = FontOf(writing);
    constexpr Colour shadowColour{0, 0, 0, 0.4f}, outlineColour{0.06f, 0.08f, 0.12f, 1};
    struct Pass {
        const Colour* dark;
        float outline, down;
    };
    // The outlines of all glyphs lie below all glyphs, or they would cut into their neighbours.
    std::vector<Pass> passes;
    // Passes are drawn in this order, the glyphs themselves last. The shadow takes the outlined
    // shape too, so it is as broad as what casts it.
    if (writing.shadow > 0) passes.push_back({&shadowColour, writing.outline, writing.shadow});
    if (writing.outline > 0) passes.push_back({&outlineColour, writing.outline, 0});
    passes.push_back({nullptr, 0, 0});
    pieces.reserve(pieces.size() + passes.size() * layout.glyphs.size());

    for (const Pass& pass : passes) {
        ForEachLine(layout, writing, box, [&](const Line& line, Vec2 start) {
            for (size_t i = line.first; i < line.end; ++i) {
                const LaidGlyph& laid = layout.glyphs[i];
                const Glyph& glyph = GlyphOf(font, laid.size, laid.character, pass.outline);
                if (!glyph.page) continue;
                const Vec2 pen = start + Vec2(laid.x, -pass.down);
                Piece piece{Straight({pen + glyph.from, pen + glyph.to}, glyph.area, glyph.page)};
                piece.b_ownColour = true;
                // Shadow and outline have fixed colours. In the last pass the colour of a tag
                // counts, except for glyphs that bring their own colours; with neither, the piece
                // is marked as having no colour of its own.
                if (pass.dark)
                    piece.quad.colour = *pass.dark;
                else if (laid.b_ownColour && !glyph.b_coloured)
                    piece.quad.colour = laid.colour;
                else
                    piece.b_ownColour = glyph.b_coloured;
                pieces.push_back(piece);
            }
        });
    }
    AddUnderlines(layout, writing, box, pieces);
}

Vec2 PenAt(const TextLayout& layout, const Writing& writing, const Vec4& box, size_t glyph)
{
    // Stays like this when there are no lines: the left edge at middle height.
    Vec2 pen{box[0], (box[1] + box[3]) / 2};
    ForEachLine(layout, writing, box, [&](const Line& line, Vec2 start) {
        // Where a line was wrapped, its end is also the first glyph of the next, and the later
        // call wins: the pen goes to the start of the new line. Before a '\n' only the earlier
        // line matches, and the pen stays behind its last glyph, blanks included.
        if (glyph < line.first || glyph > line.end) return;
        pen = start;
        if (glyph < line.end)
            pen.x += layout.glyphs[glyph].x;
        else if (glyph > line.first)
            pen.x += layout.glyphs[glyph - 1].x +
                     AdvanceOf(FontOf(writing), layout.glyphs[glyph - 1].size, layout.glyphs[glyph - 1].character);
    });
    return pen;
}

}  // namespace engine
