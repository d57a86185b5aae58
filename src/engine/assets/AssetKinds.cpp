/*
 * Turns the bytes of asset files into live assets, and writes the packed form of textures, sprites
 * and sounds. A table ties each kind's name to its C++ type and reader; KindOf searches it by type
 * and AllKinds hands out the whole of it. Each Pack function and the reader of the same kind share
 * one byte or text layout, so they have to change together. References inside animation files go
 * through AssetBinder, which asks the neighbouring bundle before the general Resources.
 */
#include "engine/assets/AssetKinds.h"

#include <cstring>
#include <sstream>

#include "engine/animation/ClipReader.h"
#include "engine/assets/Manifest.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TableFile.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/Ogg.h"
#include "engine/audio/Sound.h"
#include "engine/core/Log.h"
#include "engine/drawing/Font.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/PackedPixels.h"
#include "engine/drawing/Texture.h"
#include "engine/text/Json.h"

namespace engine {

// ---- textures

namespace {

// Pixels that only its sprites can be taken from.
class Atlas : public Texture {};

// Written as raw memory behind the pixels, 8 bytes in all. Changing a field or its order makes
// files packed earlier unreadable.
struct TextureTail {
    uint32_t halfAt;
    uint16_t width, height;
};

}  // namespace

std::string PackTexture(const Texture& texture)
{
    const PackedPixels packed = PackPixels(texture);
    // Width and height are stored in 16 bits, so neither side may exceed 65535.
    const TextureTail tail{packed.halfAt, uint16_t(texture.width), uint16_t(texture.height)};
    return std::string(packed.bytes.begin(), packed.bytes.end())
        .append(reinterpret_cast<const char*>(&tail), sizeof tail);
}

// P decides whether the result is a plain Texture or an Atlas; the bytes are laid out alike for
// both.
template <class P>
static AssetRef<Asset> ReadTexture(AssetFile& file)
{
    TextureTail tail;
    // Everything before the tail is pixels: a file of 1032 bytes holds 1024 of them.
    const size_t pixelBytes = file.bytes.size() - sizeof tail;
    std::memcpy(&tail, &file.bytes[pixelBytes], sizeof tail);
    auto texture = std::make_shared<P>();
    texture->width = tail.width;
    texture->height = tail.height;
    // The tail must have been copied out by now, since this gives the buffer away. Keeping the
    // tail at the end means the pixels already sit at the front, and the resize merely cuts it
    // off.
    texture->packed = {std::move(file.bytes), tail.halfAt};
    texture->packed.bytes.resize(pixelBytes);
    return texture;
}

// Writes one line of values parted by spaces, in exactly the order ReadSprite takes them. The
// texture name is read back up to the next space, so it must not be empty or contain one.
std::string PackSprite(const Sprite& sprite, bool b_inAtlas, std::string_view textureName)
{
    std::ostringstream text;
    text << b_inAtlas << ' ' << textureName;
    for (const Vec4& part : {sprite.area, sprite.border, sprite.overhang})
        text << ' ' << part.x << ' ' << part.y << ' ' << part.z << ' ' << part.w;
    text << ' ' << sprite.pivot.x << ' ' << sprite.pivot.y << ' ' << sprite.pixelsPerUnit << ' ' << sprite.b_opaque;
    return text.str();
}

static AssetRef<Asset> ReadSprite(AssetFile& file)
{
    std::istringstream text{std::string(file.Text())};
    auto sprite = std::make_shared<Sprite>();
    bool b_inAtlas = false;
    std::string texture;
    text >> b_inAtlas >> texture;
    for (Vec4* part : {&sprite->area, &sprite->border, &sprite->overhang})
        text >> part->x >> part->y >> part->z >> part->w;
    text >> sprite->pivot.x >> sprite->pivot.y >> sprite->pixelsPerUnit >> sprite->b_opaque;
    // Atlas and Texture are separate kinds matched by exact type, so the flag has to choose which
    // one to ask the bundle for.
    sprite->texture = b_inAtlas ? file.bundle.Get<Atlas>(texture) : file.bundle.Get<Texture>(texture);
    return sprite;
}

// ---- sounds

namespace {

// Leads the file as raw memory; the sound data starts right behind it.
struct SoundHead {
    int32_t rate;
    int32_t channels;
    float oggSeconds;  // 0: samples follow, else an Ogg file
};

}  // namespace

std::string PackSound(const Sound& sound)
{
    constexpr float shortestOgg = 0.7f;  // real seconds; clicks and shots must not wait for a decoder
    const bool b_ogg = sound.Seconds() >= shortestOgg;
    // The length doubles as the format flag: a sound of 0.5 seconds stores 0 and raw samples, one
    // of 2 seconds stores 2 and Ogg data.
    const SoundHead head{sound.rate, sound.channels, b_ogg ? sound.Seconds() : 0};
    std::string bytes(reinterpret_cast<const char*>(&head), sizeof head);
    if (b_ogg) return bytes + EncodeOgg(sound);
    bytes.append(reinterpret_cast<const char*>(sound.samples.data()), sound.samples.size() * sizeof(int16_t));
    return bytes;
}

static AssetRef<Asset> ReadSound(AssetFile& file)
{
    SoundHead head;
    std::memcpy(&head, file.bytes.data(), sizeof head);
    auto sound = std::make_shared<Sound>();
    sound->rate = head.rate;
    sound->channels = head.channels;
    // Ogg data stays encoded here and samples stays empty, so the length has to come from the
    // head.
    if (head.oggSeconds > 0) {
        sound->oggSeconds = head.oggSeconds;
        sound->ogg = std::move(file.bytes);
        // Drops the head so that the buffer begins with the Ogg data itself.
        sound->ogg.erase(sound->ogg.begin(), sound->ogg.begin() + sizeof head);
        return sound;
    }
    const auto* samples = reinterpret_cast<const int16_t*>(file.bytes.data() + sizeof head);
    // The count covers 16-bit values, not bytes: 2000 bytes after the head give 1000 samples,
    // those of all channels together.
    sound->samples.assign(samples, samples + (file.bytes.size() - sizeof head) / sizeof(int16_t));
    return sound;
}

// {"MusicVolume": -6}
static AssetRef<Asset> ReadMixer(AssetFile& file)
{
    auto mixer = std::make_shared<Mixer>();
    const Json text = Json::parse(file.Text());
    for (const auto& [name, decibels] : text.items()) mixer->SetVolume(name, decibels);
    return mixer;
}

// ---- animation

template <class A, AssetRef<A> (*read)(pugi::xml_node, Binder*)>
static AssetRef<Asset> ReadAnimation(AssetFile& file)
{
    pugi::xml_document text;
    text.load_buffer(file.bytes.data(), file.bytes.size());
    // Lets the clip or controller find what it refers to in its own bundle first. The binder lives
    // only for this call, so the reader must not keep the pointer.
    AssetBinder binder(&file.bundle);
    return read(text.document_element(), &binder);
}

// ---- surfaces

static AssetRef<Asset> ReadShader(AssetFile& file) { return FindShader(Trimmed(file.Text())); }

// {"shader": "Transparent", "texture": "battle_map/map_40000", "_AlbedoColor": "#ff8800", "_AlphaCutoff": 0.5}
static AssetRef<Asset> ReadMaterial(AssetFile& file)
{
    auto material = std::make_shared<Material>();
    const Json text = Json::parse(file.Text());
    // The two reserved names are tested first, because their values are strings like colours are.
    // After them a number becomes a float property, and a string that ReadColour accepts becomes a
    // colour property; other strings are passed over.
    for (const auto& [name, value] : text.items()) {
        Colour colour;
        if (name == "shader")
            material->shader = FindShader(value.get<std::string>());
        else if (name == "texture")
            material->texture = Resources::Get<Texture>(value.get<std::string>());
        else if (value.is_number())
            material->SetFloat(name, value);
        else if (ReadColour(value.get<std::string>(), colour))
            material->SetColour(name, colour);
    }
    return material;
}

// ---- others

// {"family": "Noto Sans", "bold": true}
static AssetRef<Asset> ReadFont(AssetFile& file)
{
    const Json text = Json::parse(file.Text());
    auto font = std::make_shared<Font>();
    // The family is required, and parsing throws without it; bold may be left out and then counts
    // as false.
    font->family = text.at("family");
    font->b_bold = text.value("bold", false);
    return font;
}

static AssetRef<Asset> ReadText(AssetFile& file)
{
    auto text = std::make_shared<TextAsset>();
    text->text = file.Text();
    return text;
}

// {"scene_lobby": ["com_language", "kit"]}
static AssetRef<Asset> ReadManifest(AssetFile& file)
{
    auto manifest = std::make_shared<Manifest>();
    manifest->dependencies = Json::parse(file.Text());
    return manifest;
}

static AssetRef<Asset> ReadTableAsset(AssetFile& file) { return ReadTable(file.Text()); }

// ---- the table

static const AssetKind kinds[] = {
    {"texture", &typeid(Texture), ReadTexture<Texture>},
    {"atlas", &typeid(Atlas), ReadTexture<Atlas>},
    {"sprite", &typeid(Sprite), ReadSprite},
    {"sound", &typeid(Sound), ReadSound},
    {"mixer", &typeid(Mixer), ReadMixer},
    {"clip", &typeid(Clip), ReadAnimation<Clip, ReadClip>},
    {"controller", &typeid(Controller), ReadAnimation<Controller, ReadController>},
    {"material", &typeid(Material), ReadMaterial},
    {"shader", &typeid(Shader), ReadShader},
    {"font", &typeid(Font), ReadFont},
    {"text", &typeid(TextAsset), ReadText},
    {"manifest", &typeid(Manifest), ReadManifest},
    {"table", nullptr, ReadTableAsset},  // the class of its rows is named inside
};

const AssetKind& KindOf(const std::type_info& type)
{
    // Types are compared exactly, so a derived class does not match its base. The entry without a
    // type accepts whatever reaches it, which is why it must stay last: a kind listed after it
    // would never be found.
    for (const AssetKind& kind : kinds)
        if (!kind.type || *kind.type == type) return kind;
    throw Error("no kind of asset");
}

// The span views the static table, so it stays valid and copies nothing.
std::span<const AssetKind> AllKinds() { return kinds; }

// ---- what files refer to

Ref<Object> AssetBinder::FindObject(std::string_view path)
{
    // A template in the bundle beside wins over one of the same path elsewhere. Without such a
    // bundle the search goes straight to Resources.
    if (const Ref<Object> found = beside ? beside->GetTemplate(path) : nullptr) return found;
    return Resources::GetTemplate(path);
}

// Follows the same order as FindObject, with the type narrowing the search in both places.
AssetRef<Asset> AssetBinder::FindAsset(std::string_view path, const std::type_info& type)
{
    if (const AssetRef<Asset> found = beside ? beside->Get(path, type) : nullptr) return found;
    return Resources::Get(path, type);
}

}  // namespace engine
