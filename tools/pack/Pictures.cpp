#include <algorithm>
#include <climits>
#include <cstring>

#include "engine/assets/AssetKinds.h"
#include "engine/core/Log.h"
#include "pack/PictureRecipe.h"
#include "pack/Sources.h"

namespace packer {

using namespace engine;

// ---- many pictures on one atlas, so that a screen is drawn in few draw calls

namespace {
struct Placed {
    DrawnPicture drawn;
    std::string name;
};
}  // namespace

constexpr int atlasGap = 2;

// The tallest first, each as near to the top as it fits. Gives the size that they take together. Positions are even, so
// that no texel of the next mipmap level is shared.
static glm::ivec2 Arrange(std::vector<Placed>& pictures, int width)
{
    std::vector<Placed*> order;
    for (Placed& picture : pictures) order.push_back(&picture);
    std::ranges::stable_sort(order, std::greater(), [](const Placed* one) { return one->drawn.pixels.height; });

    glm::ivec2 used(0);
    std::vector<int> filled(width);  // how far down, in each column
    for (Placed* one : order) {
        const Texture& pixels = one->drawn.pixels;
        const glm::ivec2 room = (glm::ivec2(pixels.width, pixels.height) + 2 * atlasGap + 1) / 2 * 2;
        glm::ivec2 best(0, INT_MAX);
        for (int x = 0; x + room.x <= width; x += 2) {
            if (x > 0 && filled[x] == filled[x - 1]) continue;
            const int top = *std::max_element(&filled[x], &filled[x] + room.x);
            if (top < best.y) best = {x, top};
        }
        if (best.y == INT_MAX) throw Error(one->name + " is too wide for an atlas");
        std::fill_n(&filled[best.x], room.x, best.y + room.y);
        one->drawn.shape.area.x = float(best.x + atlasGap);
        one->drawn.shape.area.y = float(best.y + atlasGap);
        used = glm::max(used, best + room);
    }
    return used;
}

// The edge of each picture is repeated around it: sampling between two pixels then never meets its neighbour.
static Texture MakeAtlas(std::vector<Placed>& pictures)
{
    constexpr int gap = atlasGap, widest = 2048;
    int narrowest = 0;
    for (const Placed& picture : pictures) narrowest = std::max(narrowest, picture.drawn.pixels.width + 2 * gap);

    int bestWidth = widest, leastArea = INT_MAX;
    for (int width = widest; width > narrowest; width -= 64) {
        const glm::ivec2 size = Arrange(pictures, width);
        if (size.y > widest || size.x * size.y >= leastArea) continue;
        leastArea = size.x * size.y;
        bestWidth = width;
    }
    const glm::ivec2 size = Arrange(pictures, bestWidth);

    Texture atlas;
    atlas.width = size.x;
    atlas.height = size.y;
    atlas.pixels.resize(size_t(size.x) * size.y * 4);
    for (const Placed& one : pictures) {
        const Texture& from = one.drawn.pixels;
        const int left = int(one.drawn.shape.area.x), top = int(one.drawn.shape.area.y);
        for (int row = -gap; row < from.height + gap; ++row)
            for (int column = -gap; column < from.width + gap; ++column) {
                const int fromX = std::clamp(column, 0, from.width - 1), fromY = std::clamp(row, 0, from.height - 1);
                std::memcpy(&atlas.pixels[(size_t(top + row) * size.x + left + column) * 4],
                            &from.pixels[(size_t(fromY) * from.width + fromX) * 4], 4);
            }
    }
    return atlas;
}

// ---- the sources

namespace {
// Pictures that are drawn together, when the first of them is asked for.
class Group {
public:
    Group(std::shared_ptr<pugi::xml_document> text, std::vector<pugi::xml_node> recipes)
        : text(std::move(text)), recipes(std::move(recipes))
    {
    }

    const std::vector<Placed>& Pictures()
    {
        const auto raise = [](pugi::xml_node element, const std::string& mistake) {
            throw Error(element.attribute(sourceAttribute).value() + (": " + mistake));
        };
        if (pictures.empty())
            for (const pugi::xml_node recipe : recipes)
                pictures.push_back({DrawPicture(recipe, raise), recipe.attribute("name").value()});
        return pictures;
    }
    Texture TakePixels() { return std::move(pictures[0].drawn.pixels); }  // its shape stays
    const Texture& Atlas()
    {
        Pictures();
        if (atlas.pixels.empty()) atlas = MakeAtlas(pictures);
        return atlas;
    }

private:
    std::shared_ptr<pugi::xml_document> text;  // keeps the recipes
    std::vector<pugi::xml_node> recipes;
    std::vector<Placed> pictures;
    Texture atlas;
};
}  // namespace

// All on one atlas, of which only sprites can be had.
static void AddAtlas(Sources& sources, const File& file, const std::string& bundle, std::shared_ptr<Group> group,
                     const std::vector<pugi::xml_node>& recipes)
{
    std::string all;
    for (const pugi::xml_node recipe : recipes) all += TextOf(recipe);
    sources.Add(bundle, {.kind = "atlas",
                         .name = file.name,
                         .madeFrom = all,
                         .make = [group] { return PackTexture(group->Atlas()); },
                         .b_anyThread = true,
                         .prepare = [group] { group->Atlas(); }});
    for (size_t i = 0; i < recipes.size(); ++i)
        sources.Add(bundle, {"sprite", recipes[i].attribute("name").value(), all, [group, i, atlas = file.name] {
                                 group->Atlas();
                                 return PackSprite(group->Pictures()[i].drawn.shape, true, atlas);
                             }});
}

// Each for itself, as picture and as sprite.
static void AddAlone(Sources& sources, const std::string& bundle, std::shared_ptr<Group> group, pugi::xml_node recipe)
{
    const std::string name = recipe.attribute("name").value(), text = TextOf(recipe);
    sources.Add(bundle, {.kind = "texture",
                         .name = name,
                         .madeFrom = text,
                         .make = [group] { return PackTexture(group->TakePixels()); },
                         .b_anyThread = true,
                         .prepare = [group] { group->Pictures(); }});
    sources.Add(bundle, {"sprite", name, text,
                         [group, name] { return PackSprite(group->Pictures()[0].drawn.shape, false, name); }});
}

// On an atlas it would take memory whenever any of the others is shown, for the one draw call that it saves.
static bool IsLarge(pugi::xml_node recipe)
{
    constexpr float largestArea = 40'000;  // square canvas units
    Vec2 size(0);
    return ReadFloats(recipe.attribute("size").value(), &size.x, 2) && size.x * size.y > largestArea;
}

// "pictures/kit.xml" is the bundle "kit", "pictures/battle_map/desert.xml" a part of "battle_map".
void AddPictures(Sources& sources, const File& file)
{
    const std::string bundle = file.bundle.empty() ? file.name : file.bundle;
    const std::shared_ptr<pugi::xml_document> text = sources.includes.Read(file.path);
    const auto all = text->document_element().children("picture");
    const bool b_atlas = text->document_element().attribute("atlas").as_bool();

    std::vector<pugi::xml_node> onAtlas;
    for (const pugi::xml_node recipe : all) {
        if (b_atlas && !IsLarge(recipe))
            onAtlas.push_back(recipe);
        else
            AddAlone(sources, bundle, std::make_shared<Group>(text, std::vector{recipe}), recipe);
    }
    if (!onAtlas.empty()) AddAtlas(sources, file, bundle, std::make_shared<Group>(text, onAtlas), onAtlas);
}

}  // namespace packer
