#include <algorithm>
#include <cstring>

#include "engine/assets/AssetKinds.h"
#include "engine/core/Log.h"
#include "pack/PictureRecipe.h"
#include "pack/Sources.h"

namespace packer {

using namespace engine;

// ---- many pictures on one atlas, so that a screen is drawn in few draw calls

struct Placed {
    DrawnPicture drawn;
    std::string name;
};

// Rows of falling height. The edge of each picture is repeated around it: sampling between two pixels then
// never meets its neighbour.
static Texture MakeAtlas(std::vector<Placed>& pictures)
{
    constexpr int width = 2048, gap = 2;
    std::vector<Placed*> order;
    for (Placed& picture : pictures) order.push_back(&picture);
    std::ranges::stable_sort(order, std::greater(), [](const Placed* one) { return one->drawn.pixels.height; });

    int x = gap, y = gap, rowHeight = 0;
    for (Placed* one : order) {
        const Texture& pixels = one->drawn.pixels;
        if (x + pixels.width + gap > width) {
            x = gap;
            y += rowHeight + 2 * gap;
            rowHeight = 0;
        }
        one->drawn.shape.area.x = float(x);
        one->drawn.shape.area.y = float(y);
        x += pixels.width + 2 * gap;
        rowHeight = std::max(rowHeight, pixels.height);
    }

    Texture atlas;
    atlas.width = width;
    atlas.height = y + rowHeight + gap;
    atlas.pixels.resize(size_t(width) * atlas.height * 4);
    for (const Placed* one : order) {
        const Texture& from = one->drawn.pixels;
        const int left = int(one->drawn.shape.area.x), top = int(one->drawn.shape.area.y);
        for (int row = -gap; row < from.height + gap; ++row)
            for (int column = -gap; column < from.width + gap; ++column) {
                const int fromX = std::clamp(column, 0, from.width - 1), fromY = std::clamp(row, 0, from.height - 1);
                std::memcpy(&atlas.pixels[(size_t(top + row) * width + left + column) * 4],
                            &from.pixels[(size_t(fromY) * from.width + fromX) * 4], 4);
            }
    }
    return atlas;
}

// ---- the sources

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

// All on one atlas, of which only sprites can be had.
static void AddAtlas(Sources& sources, const File& file, const std::string& bundle, std::shared_ptr<Group> group,
                     const std::vector<pugi::xml_node>& recipes)
{
    std::string all;
    for (const pugi::xml_node recipe : recipes) all += TextOf(recipe);
    sources.Add(bundle, {"atlas", file.name, all, [group] { return PackTexture(group->Atlas()); }});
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
    sources.Add(bundle, {"texture", name, text, [group] { return PackTexture(group->Pictures()[0].drawn.pixels); }});
    sources.Add(bundle, {"sprite", name, text,
                         [group, name] { return PackSprite(group->Pictures()[0].drawn.shape, false, name); }});
}

// "pictures/kit.xml" is the bundle "kit", "pictures/battle_map/desert.xml" a part of "battle_map".
void AddPictures(Sources& sources, const File& file)
{
    const std::string bundle = file.bundle.empty() ? file.name : file.bundle;
    const std::shared_ptr<pugi::xml_document> text = sources.includes.Read(file.path);
    const auto all = text->document_element().children("picture");
    const std::vector<pugi::xml_node> recipes(all.begin(), all.end());

    if (text->document_element().attribute("atlas").as_bool())
        return AddAtlas(sources, file, bundle, std::make_shared<Group>(text, recipes), recipes);
    for (const pugi::xml_node recipe : recipes)
        AddAlone(sources, bundle, std::make_shared<Group>(text, std::vector{recipe}), recipe);
}

}  // namespace packer
