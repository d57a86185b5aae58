#pragma once
#include <span>
#include <string>

#include "engine/assets/Bundle.h"
#include "engine/core/Class.h"

// All kinds of assets in one table: the folder that a kind has in a bundle, and how its bytes are read.
namespace engine {

struct AssetFile {
    const Bundle& bundle;  // where else to look for what it needs
    std::string_view name;
    std::vector<uint8_t> bytes;  // a reader may take them
    std::string_view Text() const { return {reinterpret_cast<const char*>(bytes.data()), bytes.size()}; }
};

struct AssetKind {
    std::string_view folder;
    const std::type_info* type;  // null: the class is named by the bytes
    AssetRef<Asset> (*read)(AssetFile& file);
};

const AssetKind& KindOf(const std::type_info& type);
std::span<const AssetKind> AllKinds();

// Finds what a file refers to: beside it in its own bundle, else as "bundle/asset".
class AssetBinder : public Binder {
public:
    explicit AssetBinder(const Bundle* beside = nullptr) : beside(beside) {}
    Ref<Object> FindObject(std::string_view path) override;
    AssetRef<Asset> FindAsset(std::string_view path, const std::type_info& type) override;

private:
    const Bundle* beside;
};

// Object trees and scenes are read by `SceneReader.h`.
constexpr std::string_view templateFolder = "template", sceneFolder = "scene";

// A texture as bundles hold it: the packed pixels, then its sizes. So they can be taken over without a copy.
std::string PackTexture(const class Texture& texture);
std::string PackSound(const class Sound& sound);
// `b_inAtlas`: the pixels belong to an atlas, which cannot be had as a texture.
std::string PackSprite(const class Sprite& sprite, bool b_inAtlas, std::string_view textureName);

}  // namespace engine
