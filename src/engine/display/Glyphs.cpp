/*
 * Characters are looked up in the installed fonts with FreeType, drawn as small bitmaps and packed
 * onto texture pages that text is drawn from. GlyphOf answers from a map and on a miss has
 * MakeGlyph find a face, render a stamp and put it on a page. Map and pages live and die together:
 * GlyphGeneration drops them when the scale changes or the graphics session that held them is
 * gone, so page pointers last only as long as its number. Widths and line heights are measured
 * apart from this, without drawing. Only the opening of faces is guarded for several threads; the
 * maps, the pages and the use of a face are not.
 */
#include "engine/display/Glyphs.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_STROKER_H

#include <algorithm>
#include <cmath>
#include <cstring>
#include <deque>
#include <mutex>
#include <unordered_map>

#include "engine/core/Log.h"
#include "engine/display/Display.h"
#include "engine/display/Graphics.h"
#include "engine/drawing/Font.h"
#include "engine/drawing/Screen.h"

namespace engine {

// ---- the installed fonts

namespace {

// The paths are relative to fontFolder. A family without a bold file of its own names the regular
// one twice.
struct FontFile {
    const char* family;
    const char* regular;
    const char* bold;
    int index = 0;  // of the face within the file
};

}  // namespace

// A character comes from the wanted family, else from the first below that has it.
static constexpr FontFile fontFiles[] = {
    {"Noto Sans", "truetype/noto/NotoSans-Regular.ttf", "truetype/noto/NotoSans-Bold.ttf"},
    {"Noto Sans CJK SC", "opentype/noto/NotoSansCJK-Regular.ttc", "opentype/noto/NotoSansCJK-Bold.ttc", 2},
    {"Noto Color Emoji", "truetype/noto/NotoColorEmoji.ttf", "truetype/noto/NotoColorEmoji.ttf"},
    {"Noto Sans Symbols", "truetype/noto/NotoSansSymbols-Regular.ttf", "truetype/noto/NotoSansSymbols-Bold.ttf"},
    {"Noto Sans Symbols2", "truetype/noto/NotoSansSymbols2-Regular.ttf", "truetype/noto/NotoSansSymbols2-Regular.ttf"},
};
// Places in fontFiles, which have to follow when its order changes.
constexpr int chineseFile = 1, emojiFile = 2;

static std::string fontFolder = "/usr/share/fonts";

// Counts only for faces that have not been asked for yet, as OpenedFace keeps its first result.
void SetFontFolder(std::string folder) { fontFolder = std::move(folder); }

static std::string PathOf(int file, bool b_bold)
{
    return fontFolder + "/" + (b_bold ? fontFiles[file].bold : fontFiles[file].regular);
}

// For any thread: each face has a library of its own.
static FT_Face OpenedFace(int file, bool b_bold)
{
    static struct {
        std::once_flag opened;
        FT_Face face = nullptr;
    } faces[std::size(fontFiles)][2];

    auto& entry = faces[file][b_bold];
    // A second thread waits here until the first has opened the face. A failure is kept as well:
    // the face stays null and is not tried again.
    std::call_once(entry.opened, [&] {
        FT_Library library = nullptr;
        if (FT_Init_FreeType(&library)) return;
        if (FT_New_Face(library, PathOf(file, b_bold).c_str(), fontFiles[file].index, &entry.face))
            FT_Done_FreeType(library);
    });
    return entry.face;
}

void OpenLargeFonts()
{
    // Opening these ahead spares the first text that needs them the wait. Text that comes
    // meanwhile waits in OpenedFace and does not open them twice.
    for (const bool b_bold : {true, false}) OpenedFace(chineseFile, b_bold);
}

// Null when the font is not installed.
static FT_Face FaceOf(int file, bool b_bold)
{
    static bool b_told[std::size(fontFiles)][2];
    const FT_Face face = OpenedFace(file, b_bold);
    // The flag is touched only when the face is missing, so each missing file is logged once.
    if (!face && !std::exchange(b_told[file][b_bold], true)) LogError("no font at " + PathOf(file, b_bold));
    return face;
}

// An unknown family counts as the first in the table.
static int FileOf(const Font& font)
{
    for (size_t i = 0; i < std::size(fontFiles); ++i)
        if (font.family == fontFiles[i].family) return int(i);
    return 0;
}

// The face that has the character. `character` becomes its index there.
static FT_Face FaceWith(const Font& font, char32_t& character)
{
    // The wanted file comes first, then the whole table, in which it appears again at the cost of
    // one more lookup. Chinese in Noto Sans tries 0, 0, 1 and is found; with the asEmoji bit the
    // order starts 2, 0, 1.
    int order[1 + std::size(fontFiles)] = {character & asEmoji ? emojiFile : FileOf(font)};
    for (size_t i = 0; i < std::size(fontFiles); ++i) order[i + 1] = int(i);

    const char32_t wanted = character & ~asEmoji;
    for (const int file : order) {
        const FT_Face face = FaceOf(file, font.b_bold);
        if (!face) continue;
        character = FT_Get_Char_Index(face, wanted);
        if (character) return face;
    }
    // The index is 0 by now, which in a font is the glyph for what it lacks.
    return FaceOf(0, font.b_bold);  // its sign for unknown characters
}

// ---- glyphs on their pages

namespace {

// Grey stamps have one byte for each pixel, coloured ones four. Press works out which from the
// size of `pixels`.
struct Stamp {
    int width = 0, height = 0;
    int left = 0, top = 0;        // from the pen to its upper left corner, y up
    std::vector<uint8_t> pixels;  // like those of its page
};

struct Spot {
    const Texture* page = nullptr;
    int left = 0, top = 0;
};

}  // namespace

// The gap keeps an empty pixel around each glyph, so that sampling at its edge does not pick up a
// neighbour.
constexpr int pageSize = 1024, glyphGap = 1;

namespace {

// x and y are where the next glyph goes, rowHeight is the tallest in the current row. The texture
// is held by pointer, so it stays where glyphs point to.
struct AtlasPage {
    std::unique_ptr<Texture> texture;
    int x = glyphGap, y = glyphGap, rowHeight = 0;
};

}  // namespace
static std::deque<AtlasPage> letters, emoji;

// Once a page is uploaded, new glyphs go to the graphics card alone, and end with the display. 0 while there are none.
static int onlyInSession = 0;

// The texture has only the rows that are in use.
static void Press(const Stamp& stamp, Texture& onto, int left, int top)
{
    // Bytes for each pixel: 480 bytes for 10 x 12 make 4. The stamp must not be empty, or this
    // divides by zero; MakeGlyph returns before that.
    const size_t pixel = stamp.pixels.size() / stamp.width / stamp.height, row = onto.width * pixel;
    // Includes the gap below the stamp. New rows come zeroed from resize, which is what makes the
    // gaps empty.
    const size_t used = (top + stamp.height + glyphGap) * row;
    if (onto.pixels.size() < used) onto.pixels.resize(used);
    for (int y = 0; y < stamp.height; ++y)
        std::memcpy(&onto.pixels[(top + y) * row + left * pixel], &stamp.pixels[y * stamp.width * pixel],
                    stamp.width * pixel);
}

// Fills pages row by row.
static Spot PutOnPage(const Stamp& stamp, bool b_coloured)
{
    constexpr int gap = glyphGap;
    std::deque<AtlasPage>& pages = b_coloured ? emoji : letters;
    if (!pages.empty()) {
        AtlasPage& last = pages.back();
        // Only the last page is filled. At x = 1000 a stamp 30 wide would end at 1031 with its
        // gap, so a new row begins: with y = 1 and a rowHeight of 28, at y = 30.
        if (last.x + stamp.width + gap > pageSize) {
            last.x = gap;
            last.y += last.rowHeight + gap;
            last.rowHeight = 0;
        }
    }
    // Checked after the row break, as that may have moved y past the end. The stamp has to fit on
    // an empty page, which MakeGlyph makes sure of.
    if (pages.empty() || pages.back().y + stamp.height + gap > pageSize) {
        pages.emplace_back().texture.reset(b_coloured ? new Texture : new Graphics::WhiteTexture);
        Texture& fresh = *pages.back().texture;
        fresh.assetName = "glyphs";
        fresh.width = fresh.height = pageSize;
        fresh.kept.b_shrinks = false;
        if (Display::IsOpen()) {  // uploaded while it is empty, it never takes room here
            fresh.pixels.resize(pageSize * (b_coloured ? 4 : 1));
            Graphics::IdOf(&fresh);
        }
    }

    AtlasPage& page = pages.back();
    const Spot spot{page.texture.get(), page.x, page.y};
    // A page in graphics memory gets only the changed rectangle. A stamp of 10 x 12 goes up as 12
    // x 14, one pixel further left and up; this covers the gaps around it, but no neighbour's
    // pixels.
    if (Graphics::IsUploaded(*page.texture)) {
        Texture framed;  // by its gap: the rest of an uploaded page is undefined
        framed.width = stamp.width + 2 * gap;
        framed.height = stamp.height + 2 * gap;
        Press(stamp, framed, gap, gap);
        Graphics::UpdatePart(*page.texture, framed, page.x - gap, page.y - gap);
        // These pixels have no copy in memory, so GlyphGeneration must start over when the session
        // changes.
        onlyInSession = Graphics::session;
    } else {
        Press(stamp, *page.texture, page.x, page.y);
    }
    page.x += stamp.width + gap;
    page.rowHeight = std::max(page.rowHeight, stamp.height);
    return spot;
}

static Stamp StampOf(const FT_Bitmap& bitmap, int left, int top)
{
    Stamp stamp{int(bitmap.width), int(bitmap.rows), left, top, {}};
    stamp.pixels.reserve(bitmap.width * bitmap.rows);
    for (unsigned y = 0; y < bitmap.rows; ++y) {
        // Rows may be padded: the pitch, not the width, leads to the next one.
        const uint8_t* row = bitmap.buffer + y * bitmap.pitch;
        stamp.pixels.insert(stamp.pixels.end(), row, row + bitmap.width);
    }
    return stamp;
}

// Gives the whole shape grown by `outline` pixels, not a ring, so it can lie beneath the plain
// glyph.
static Stamp DrawOutlined(FT_Face face, float outline)
{
    FT_Glyph glyph;
    if (FT_Get_Glyph(face->glyph, &glyph)) return {};
    FT_Stroker stroker;
    FT_Stroker_New(face->glyph->library, &stroker);
    // FreeType takes the radius in 64ths of a pixel: 2 pixels are 128.
    FT_Stroker_Set(stroker, FT_Fixed(outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    // This call and the next replace the glyph and free the one before, so a single FT_Done_Glyph
    // is left to do. The bitmap belongs to the glyph and is copied before that.
    FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
    FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true);
    const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
    Stamp stamp = StampOf(drawn->bitmap, drawn->left, drawn->top);
    FT_Stroker_Done(stroker);
    FT_Done_Glyph(glyph);
    return stamp;
}

// Emoji come as bitmaps of one size: the mean of the pixels that fall into each new one.
static Stamp Shrink(const FT_GlyphSlot slot, float scale)
{
    const FT_Bitmap& from = slot->bitmap;
    Stamp stamp;
    // At least one pixel, as the steps below divide by it.
    stamp.width = std::max(1, int(std::lround(from.width * scale)));
    stamp.height = std::max(1, int(std::lround(from.rows * scale)));
    stamp.left = int(std::lround(slot->bitmap_left * scale));
    stamp.top = int(std::lround(slot->bitmap_top * scale));
    stamp.pixels.resize(stamp.width * stamp.height * 4);

    // Source pixels for each new one. From 5 to 2 the step is 2.5: the first new pixel takes
    // source pixels 0 and 1 whole and half of 2.
    const float stepX = float(from.width) / stamp.width, stepY = float(from.rows) / stamp.height;
    for (int y = 0; y < stamp.height; ++y)
        for (int x = 0; x < stamp.width; ++x) {
            const float left = x * stepX, right = left + stepX, top = y * stepY, bottom = top + stepY;
            float sum[4] = {}, area = 0;
            for (int fromY = int(top); fromY < std::min(std::ceil(bottom), float(from.rows)); ++fromY)
                for (int fromX = int(left); fromX < std::min(std::ceil(right), float(from.width)); ++fromX) {
                    // The part of the source pixel that lies within the new one, as an area from 0
                    // to 1.
                    const float share = (std::min(bottom, fromY + 1.f) - std::max(top, float(fromY))) *
                                        (std::min(right, fromX + 1.f) - std::max(left, float(fromX)));
                    const uint8_t* pixel = from.buffer + fromY * from.pitch + fromX * 4;
                    for (int i = 0; i < 4; ++i) sum[i] += share * pixel[i];
                    area += share;
                }
            uint8_t* to = &stamp.pixels[(y * stamp.width + x) * 4];
            // The mean alpha. The colours are divided by the summed alpha instead, which undoes
            // the multiplication: red 128 at alpha 128 becomes 255 at alpha 128.
            const float alpha = sum[3] / area;
            for (int i = 0; i < 3; ++i)  // blue comes first, and all are multiplied with alpha
                to[i] = sum[3] > 0 ? uint8_t(std::min(255.f, sum[2 - i] / sum[3] * 255 + 0.5f)) : 0;
            to[3] = uint8_t(alpha + 0.5f);
        }
    return stamp;
}

// ---- glyphs

namespace {

// `file` is that of the wanted family, even if the character is found in another. `character`
// keeps its asEmoji bit, so both looks of a character have their own entry.
struct GlyphKey {
    int file;
    bool b_bold;
    float size, pixelsPerUnit, outline;
    char32_t character;
    bool operator==(const GlyphKey&) const = default;
};

struct GlyphHash {
    size_t operator()(const GlyphKey& key) const
    {
        size_t hash = key.character * 2 + key.b_bold;
        for (const float part : {key.size, key.pixelsPerUnit, key.outline, float(key.file)})
            hash = hash * 0x9E3779B97F4A7C15 + std::hash<float>()(part);
        return hash;
    }
};

}  // namespace

// Control characters, the zero-width space and joiner, and the variation selectors take no room
// and get no sign for unknown characters.
static bool IsInvisible(char32_t character)
{
    return character < 0x20 || character == 0x200B || character == 0x200D ||
           (character >= 0xFE00 && character <= 0xFE0F);
}

// Renders in pixels and answers in canvas units. What has no picture, such as a space, still comes
// back with its advance, and the caller stores that too.
static Glyph MakeGlyph(const Font& font, const GlyphKey& key)
{
    if (IsInvisible(key.character)) return {};
    char32_t index = key.character;
    const FT_Face face = FaceWith(font, index);
    if (!face) return {};

    Glyph glyph;
    const float perUnit = key.pixelsPerUnit;
    Stamp stamp;
    if (FT_HAS_FIXED_SIZES(face)) {
        FT_Select_Size(face, 0);
        if (FT_Load_Glyph(face, index, FT_LOAD_COLOR)) return {};
        // From the bitmap's size to the wanted one: size 30 at 2 pixels per unit, from bitmaps
        // made for 120, gives 0.5.
        const float scale = key.size * perUnit / face->size->metrics.y_ppem;
        glyph.advance = face->glyph->advance.x / 64.f * scale / perUnit;
        glyph.b_coloured = true;
        // Emoji get no outline: asked for one, they give only their advance, so the outlined text
        // keeps its spacing.
        if (key.outline == 0) stamp = Shrink(face->glyph, scale);
    } else {
        // With no resolution given, FreeType counts 72 dots per inch, so a point is a pixel. The
        // size is in 64ths.
        FT_Set_Char_Size(face, 0, FT_F26Dot6(std::lround(key.size * perUnit * 64)), 0, 0);
        if (FT_Load_Glyph(face, index, FT_LOAD_TARGET_LIGHT)) return {};
        // The unrounded advance, in 65536ths of a pixel. The rounded one would drift away from
        // what AdvanceOf measures.
        glyph.advance = face->glyph->linearHoriAdvance / 65536.f / perUnit;
        if (key.outline > 0) {
            stamp = DrawOutlined(face, key.outline * perUnit);
        } else {
            FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL);
            stamp = StampOf(face->glyph->bitmap, face->glyph->bitmap_left, face->glyph->bitmap_top);
        }
    }
    if (stamp.width == 0 || stamp.height == 0) return glyph;
    // At most 1022 pixels each way fit between the gaps.
    if (std::max(stamp.width, stamp.height) + 2 * glyphGap > pageSize) return glyph;

    const Spot spot = PutOnPage(stamp, glyph.b_coloured);
    const float page = float(spot.page->width);
    glyph.page = spot.page;
    // Lower left and upper right from the pen, y up. A stamp of 10 x 24 with left 1 and top 20, at
    // 2 pixels per unit, spans (0.5, -2) to (5.5, 10). The area on the page counts from the top
    // instead.
    glyph.from = Vec2(stamp.left, stamp.top - stamp.height) / perUnit;
    glyph.to = Vec2(stamp.left + stamp.width, stamp.top) / perUnit;
    glyph.area = Vec4(spot.left, spot.top, spot.left + stamp.width, spot.top + stamp.height) / page;
    return glyph;
}

// An unordered_map does not move its entries when it grows, so references from GlyphOf hold until
// GlyphGeneration clears it.
static std::unordered_map<GlyphKey, Glyph, GlyphHash> glyphs;
constexpr float greatest = 300;  // canvas units; larger glyphs would not fit on a page

// Whoever keeps glyphs or their pages compares this number and fetches them again when it has
// changed.
int GlyphGeneration()
{
    static int generation = 0;
    static float scale = 0;
    const bool b_lost = onlyInSession != 0 && onlyInSession != Graphics::session;
    // The exchange stands first so that the new scale is stored in any case. The first call always
    // clears, as no real scale is 0.
    if (const float now = Screen::PixelsPerUnit(); std::exchange(scale, now) != now || b_lost) {
        onlyInSession = 0;
        glyphs.clear();
        letters.clear();
        emoji.clear();
        ++generation;
    }
    return generation;
}

const Glyph& GlyphOf(const Font& font, float size, char32_t character, float outline)
{
    // Has to come before the lookup, or a glyph of the old scale or of a lost page could be found.
    GlyphGeneration();
    // Size 500 is drawn as 300, the same limit that AdvanceOf uses, so pictures and widths agree.
    const GlyphKey key{FileOf(font),           font.b_bold, std::clamp(size, 1.f, greatest), Screen::PixelsPerUnit(),
                       std::max(outline, 0.f), character};
    const auto found = glyphs.find(key);
    return found != glyphs.end() ? found->second : glyphs.emplace(key, MakeGlyph(font, key)).first->second;
}

size_t GlyphCount() { return glyphs.size(); }

static float AdvanceAtSizeOne(const Font& font, char32_t character)
{
    if (IsInvisible(character)) return 0;
    // Turns `character` into its index in the face, which the calls below expect.
    const FT_Face face = FaceWith(font, character);
    if (!face) return 0;
    if (FT_HAS_FIXED_SIZES(face)) {
        FT_Select_Size(face, 0);
        if (FT_Load_Glyph(face, character, FT_LOAD_COLOR | FT_LOAD_BITMAP_METRICS_ONLY)) return 0;
        return face->glyph->advance.x / 64.f / face->size->metrics.y_ppem;
    }
    FT_Fixed advance = 0;
    // In the font's own units, whatever size the face is set to: 600 of 1000 gives 0.6. On failure
    // it stays 0.
    FT_Get_Advance(face, character, FT_LOAD_NO_SCALE, &advance);
    return float(advance) / face->units_per_EM;
}

float AdvanceOf(const Font& font, float size, char32_t character)
{
    // Measured at size one, so these outlast changes of scale and size: 0.6 at size 30 is 18.
    static std::unordered_map<char32_t, float> advances[std::size(fontFiles)][2];
    const auto [entry, b_new] = advances[FileOf(font)][font.b_bold].try_emplace(character);
    if (b_new) entry->second = AdvanceAtSizeOne(font, character);
    return entry->second * std::clamp(size, 1.f, greatest);
}

// Scales one of the face's measures: a height of 1200 in 1000 units at size 20 gives 24. Without a
// font, or with one that has only bitmaps, it is the size itself. Unlike in AdvanceOf, the size is
// not limited.
static float ShareOfEm(const Font& font, float size, FT_Short FT_FaceRec::*part)
{
    const FT_Face face = FaceOf(FileOf(font), font.b_bold);
    return face && face->units_per_EM ? size * float(face->*part) / face->units_per_EM : size;
}

float LineHeight(const Font& font, float size) { return ShareOfEm(font, size, &FT_FaceRec::height); }
float Ascent(const Font& font, float size) { return ShareOfEm(font, size, &FT_FaceRec::ascender); }

}  // namespace engine
