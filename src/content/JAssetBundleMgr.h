#pragma once
#include <map>
#include <memory>
#include <optional>
#include <sstream>
#include <string>
#include <vector>

#include "content/VersionFile.h"
#include "engine/Names.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/Manifest.h"
#include "engine/core/Component.h"

namespace MyGame {

struct AssetBundleInfo {
    int refCount = 0;                             // only counted: nothing is closed at 0
    std::shared_ptr<engine::Bundle> assetBundle;  // empty when it could not be opened
    std::string bundle;                           // set for bundles that others needed
};

// For whoever wants to note the bundles that belong together.
struct AssetBundleLoaderGround {
    std::vector<std::string> _loadedBunlde;
};

// The bundle manager for downloaded content: it takes a bundle from the downloads when the last update brought it,
// else from what came with the game, and opens the bundles it depends on. The game itself uses BundleManager.
class JAssetBundleMgr : public engine::Component {
public:
    // Made on first use; stays as long as the program runs.
    static JAssetBundleMgr& Instance();

    bool encrypt_assetBundle = false;               // all bundles are scrambled, not only those whose name says so
    bool decrypt_useStream = false;                 // unscramble downloaded ones part by part
    std::optional<VersionFileCfg> updateRecordCfg;  // what the last update brought

    // ---- assets, none when missing. The bundle is opened if need be

    template <class A>
    engine::AssetRef<A> LoadAssetFromBundle(const std::string& bundle, const std::string& assetName)
    {
        const auto open = OpenedBundle(bundle);
        return open ? open->Get<A>(assetName) : nullptr;
    }
    template <class A>
    engine::AssetRef<A> LoadAssetFromConfig(const std::string& bundle, const std::string& assetName)
    {
        return LoadAssetFromBundle<A>(bundle, assetName);
    }
    engine::AssetRef<engine::Sound> Load_Audio_From_Bundle(const std::string& bundle, const std::string& assetName);
    engine::AssetRef<engine::Texture> LoadTextrueFromBundle(const std::string& bundle, const std::string& assetName);
    engine::AssetRef<engine::Sprite> LoadSpriteFromBundle(const std::string& bundle, const std::string& assetName);
    engine::Ref<engine::Object> LoadTemplateFromBundle(const std::string& bundle, const std::string& assetName);
    engine::Ref<engine::Object> CopyFromBundle(const std::string& bundle, const std::string& assetName,
                                               engine::Object* parent = nullptr);

    // Switches to the scene when `show` is set, else only opens its bundle.
    std::shared_ptr<AssetBundleInfo> Load_Scene_From_Bundle(std::string assetBundleName, const std::string& assetName,
                                                            bool show);

    // ---- bundles

    // Opens the bundle unless its name is known. A name that was claimed without a bundle gives none.
    std::shared_ptr<AssetBundleInfo> LoadBundle(const std::string& bundle, bool Dependencies);

    // Opens the bundle anew and leaves it to the caller; only those it depends on are kept here.
    std::shared_ptr<engine::Bundle> LoadAssetBundle(std::string assetBundleName, bool Dependencies,
                                                    bool logoDependencies);

    // False for an unknown name, which is then claimed: its assets are not loaded until it is unloaded again.
    bool UnLoad(const std::string& assetBundleName, bool unloadAllLoadedObjects);
    bool HasCach_ab(const std::string& name) const { return cache_BundleMap.contains(name); }

    void AddAssetBundleloadRef(const std::string& name);  // for all that the bundle depends on
    void AddBundleRef(const std::string& name) { CountRef(name, 1); }
    void SubBundleRef(const std::string& name) { CountRef(name, -1); }

    const engine::Manifest& manifest();  // read on first use; empty when there is none
    static AssetBundleLoaderGround CreateLoaderGround() { return {}; }

    // A scrambled file that came with the game, as what it holds. Empty when it cannot be read.
    static std::vector<uint8_t> Decrypt_AndroidFileMemory(const std::string& name);
    static std::istringstream Decrypt_AndroidMemoryStream(const std::string& name);

private:
    static engine::Ref<JAssetBundleMgr> _Instance;
    std::map<std::string, std::shared_ptr<AssetBundleInfo>> cache_BundleMap;  // empty: the name is only claimed
    engine::AssetRef<engine::Manifest> _manifest;

    std::shared_ptr<engine::Bundle> OpenedBundle(const std::string& name);
    std::shared_ptr<engine::Bundle> OpenFile(const std::string& name) const;
    std::shared_ptr<engine::Bundle> LoadEncyptBundle(const std::string& name) const;
    bool Is_PackagedFile(const std::string& name) const;
    std::string getFilePathFromPackagedOrUpdatePath(const std::string& name) const;
    void CountRef(const std::string& name, int change);

    static const engine::Class<JAssetBundleMgr> listed;
};

}  // namespace MyGame
