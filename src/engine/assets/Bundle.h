#pragma once
#include <cstdint>
#include <iosfwd>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Object.h"

namespace engine {

// An archive of named assets, written by the packer. Names match without regard to case, with or without
// their extension: "ItemBg_Q1" finds "itembg_q1.png".
//
// What was taken from a bundle lives on, with all it refers to, when the bundle is gone. The same file can
// be open more than once; it gives the same assets each time.
class Bundle {
public:
    // None when there is nothing to read or it is no bundle; the log says why. The bytes and the stream
    // hold a bundle that is no longer scrambled.
    static std::shared_ptr<Bundle> FromFile(const std::string& path);
    static std::shared_ptr<Bundle> FromBytes(std::vector<uint8_t> bytes);
    static std::shared_ptr<Bundle> FromStream(std::istream& stream);
    ~Bundle();

    // None when the bundle has no such asset of this type.
    template <class A>
    AssetRef<A> Get(std::string_view name) const
    {
        return std::dynamic_pointer_cast<A>(Get(name, typeid(A)));
    }
    AssetRef<Asset> Get(std::string_view name, const std::type_info& type) const;

    // An object tree to copy from. Templates stay until the program ends: references to them stay good.
    Ref<Object> GetTemplate(std::string_view name) const;

    // What `BuildScene` makes a scene from; empty when the bundle has no such scene.
    std::string SceneText(std::string_view scene) const;

    const std::string& Name() const { return name; }  // as it was packed
    std::vector<std::string> AssetNames() const;

    // Closes the archive; afterwards it gives nothing. `full` forgets what was taken from it, too: its
    // templates are destroyed.
    enum class Unload { gentle, full };
    void Close(Unload kind = Unload::gentle);

    // All that are open now.
    static const std::vector<const Bundle*>& Open();
    static std::vector<Ref<Object>> Templates();  // that were taken so far

private:
    struct Archive;
    explicit Bundle(std::unique_ptr<Archive> archive);
    static std::shared_ptr<Bundle> Opened(std::unique_ptr<Archive> archive, const std::string& from);

    AssetRef<Asset> Get(std::string_view assetName, const struct AssetKind& kind) const;

    std::unique_ptr<Archive> archive;
    std::string name;
};

// Bundles whose name contains "data" lie scrambled on disk: every byte is combined with one constant.
// Doing it twice gives back the first bytes.
bool IsScrambled(std::string_view bundleName);
void Scramble(uint8_t* bytes, size_t count);

}  // namespace engine
