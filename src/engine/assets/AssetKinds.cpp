#include "engine/assets/AssetKinds.h"

#include <algorithm>
#include <cstring>
#include <sstream>

#include "engine/assets/TableFile.h"
#include "engine/core/Log.h"
#include "engine/drawing/Font.h"
#include "engine/drawing/Picture.h"
#include "engine/text/Json.h"

namespace engine {

// ---- pictures

// Pixels that only its sprites can be taken from.
class Sheet : public Picture {};

std::string PackPicture(const Picture& picture)
{
    const uint16_t size[2] = {uint16_t(picture.width), uint16_t(picture.height)};
    std::string bytes(reinterpret_cast<const char*>(size), sizeof size);
    bytes.append(picture.pixels.begin(), picture.pixels.end());
    return bytes;
}

template <class P>
static AssetRef<Asset> ReadPicture(const AssetFile& file)
{
    uint16_t size[2];
    std::memcpy(size, file.bytes.data(), sizeof size);
    auto picture = std::make_shared<P>();
    picture->width = size[0];
    picture->height = size[1];
    picture->pixels.assign(file.bytes.begin() + sizeof size, file.bytes.end());
    return picture;
}

std::string PackSprite(const Sprite& sprite, bool b_inSheet, std::string_view pictureName)
{
    std::ostringstream text;
    text << b_inSheet << ' ' << pictureName;
    for (float number : {sprite.area.x, sprite.area.y, sprite.area.z, sprite.area.w, sprite.pivot.x, sprite.pivot.y,
                         sprite.border.x, sprite.border.y, sprite.border.z, sprite.border.w, sprite.pixelsPerUnit})
        text << ' ' << number;
    return text.str();
}

static AssetRef<Asset> ReadSprite(const AssetFile& file)
{
    std::istringstream text{std::string(file.bytes)};
    auto sprite = std::make_shared<Sprite>();
    bool b_inSheet = false;
    std::string picture;
    text >> b_inSheet >> picture;
    for (Vec4* part : {&sprite->area}) text >> part->x >> part->y >> part->z >> part->w;
    text >> sprite->pivot.x >> sprite->pivot.y;
    for (Vec4* part : {&sprite->border}) text >> part->x >> part->y >> part->z >> part->w;
    text >> sprite->pixelsPerUnit;
    sprite->picture = b_inSheet ? file.bundle.Get<Sheet>(picture) : file.bundle.Get<Picture>(picture);
    return sprite;
}

// ---- others

static AssetRef<Asset> ReadFont(const AssetFile& file)
{
    const Json text = Json::parse(file.bytes);
    auto font = std::make_shared<Font>();
    font->family = text.at("family");
    font->b_bold = text.value("bold", false);
    return font;
}

static AssetRef<Asset> ReadText(const AssetFile& file)
{
    auto text = std::make_shared<TextAsset>();
    text->text = file.bytes;
    return text;
}

static AssetRef<Asset> ReadTableAsset(const AssetFile& file) { return ReadTable(file.bytes); }

// ---- the table

static const AssetKind kinds[] = {
    {"picture", &typeid(Picture), ReadPicture<Picture>},
    {"sheet", &typeid(Sheet), ReadPicture<Sheet>},
    {"sprite", &typeid(Sprite), ReadSprite},
    {"font", &typeid(Font), ReadFont},
    {"text", &typeid(TextAsset), ReadText},
    {"table", nullptr, ReadTableAsset},  // the class of its rows is named inside
};

const AssetKind& KindOf(const std::type_info& type)
{
    for (const AssetKind& kind : kinds)
        if (!kind.type || *kind.type == type) return kind;
    throw Error("no kind of asset");
}

}  // namespace engine
