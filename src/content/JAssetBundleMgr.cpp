/*
 * Turns a bundle's name into an opened bundle and hands out the assets in it. The asset getters go
 * through OpenedBundle to LoadBundle, which remembers the result in cache_BundleMap, and on to
 * LoadAssetBundle, which first opens what the manifest lists as needed. OpenFile then picks the
 * plain or the scrambled way, and updateRecordCfg decides between the download directory and the
 * packaged files. That record therefore has to be set before the first bundle is opened: a cached
 * bundle is not looked up again.
 */
#include "content/JAssetBundleMgr.h"

#include "content/EncryptSys.h"
#include "content/FileUpdateMgr.h"
#include "content/JStream.h"
#include "engine/assets/Manifest.h"
#include "engine/assets/Scrambled.h"
#include "engine/audio/Sound.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/drawing/Texture.h"
#include "engine/storage/Files.h"
#include "engine/text/Json.h"
#include "engine/text/Unicode.h"

namespace MyGame {

engine::Ref<JAssetBundleMgr> JAssetBundleMgr::_Instance;

const engine::Class<JAssetBundleMgr> JAssetBundleMgr::listed =
    engine::Class<JAssetBundleMgr>("JAssetBundleMgr")
        .Field("encrypt_assetBundle", &JAssetBundleMgr::encrypt_assetBundle)
        .Field("decrypt_useStream", &JAssetBundleMgr::decrypt_useStream);

JAssetBundleMgr& JAssetBundleMgr::Instance()
{
    if (!_Instance) {
        engine::Object& object = engine::Object::Create("JAssetBundleMgr");
        // The cache lives in this object, so it has to outlast a change of scene.
        object.KeepOverScenes();
        _Instance = object.Add<JAssetBundleMgr>();
    }
    return *_Instance;
}

// ---- assets

std::shared_ptr<engine::Bundle> JAssetBundleMgr::OpenedBundle(const std::string& name)
{
    const auto info = LoadBundle(name, true);
    // Two different things give none here: a name that is only claimed has no info, and a bundle
    // that could not be opened has an info without a bundle.
    return info ? info->assetBundle : nullptr;
}

engine::AssetRef<engine::Sound> JAssetBundleMgr::Load_Audio_From_Bundle(const std::string& bundle,
                                                                        const std::string& assetName)
{
    return LoadAssetFromConfig<engine::Sound>(bundle, assetName);
}

engine::AssetRef<engine::Texture> JAssetBundleMgr::LoadTextrueFromBundle(const std::string& bundle,
                                                                         const std::string& assetName)
{
    return LoadAssetFromConfig<engine::Texture>(bundle, assetName);
}

engine::AssetRef<engine::Sprite> JAssetBundleMgr::LoadSpriteFromBundle(const std::string& bundle,
                                                                       const std::string& assetName)
{
    return LoadAssetFromConfig<engine::Sprite>(bundle, assetName);
}

engine::Ref<engine::Object> JAssetBundleMgr::LoadTemplateFromBundle(const std::string& bundle,
                                                                    const std::string& assetName)
{
    const auto open = OpenedBundle(bundle);
    return open ? open->GetTemplate(assetName) : nullptr;
}

engine::Ref<engine::Object> JAssetBundleMgr::CopyFromBundle(const std::string& bundle, const std::string& assetName,
                                                            engine::Object* parent)
{
    const engine::Ref<engine::Object> found = LoadTemplateFromBundle(bundle, assetName);
    // A missing bundle or template ends here as none, so nothing is copied.
    return found ? engine::Ref(found->Copy(parent)) : nullptr;
}

std::shared_ptr<AssetBundleInfo> JAssetBundleMgr::Load_Scene_From_Bundle(std::string assetBundleName,
                                                                         const std::string& assetName, bool show)
{
    // Done before the cache is asked, so "Town" and "town" share one entry.
    assetBundleName = engine::LowerCase(assetBundleName);
    // Tests the entry's value and not whether the name is known. A claimed name is therefore
    // opened here, whereas LoadBundle would return none for it.
    if (!cache_BundleMap[assetBundleName]) {
        const auto opened = LoadAssetBundle(assetBundleName, true, false);
        cache_BundleMap[assetBundleName] = std::make_shared<AssetBundleInfo>(AssetBundleInfo{0, opened, ""});
    }
    // The bundle is opened first because the scene may lie in it. If the scene is not found, that
    // is logged and the info is returned all the same.
    if (show && !engine::Scenes::Load(assetName)) engine::LogError("there is no scene " + assetName);
    return cache_BundleMap[assetBundleName];
}

// ---- bundles

std::shared_ptr<AssetBundleInfo> JAssetBundleMgr::LoadBundle(const std::string& bundle, bool Dependencies)
{
    // A known name is enough to skip the opening, whatever its entry holds.
    if (!HasCach_ab(bundle)) {
        cache_BundleMap[bundle] = nullptr;  // two bundles may need each other
        const auto opened = LoadAssetBundle(bundle, Dependencies, false);
        // Replaces the claim even when the opening failed. The failure is remembered too, and the
        // file is not tried again until UnLoad has removed the entry.
        cache_BundleMap[bundle] = std::make_shared<AssetBundleInfo>(AssetBundleInfo{0, opened, ""});
    }
    return cache_BundleMap[bundle];
}

std::shared_ptr<engine::Bundle> JAssetBundleMgr::LoadAssetBundle(std::string assetBundleName, bool Dependencies,
                                                                 bool logoDependencies)
{
    assetBundleName = engine::LowerCase(assetBundleName);
    engine::Log("assetBundleName=>" + assetBundleName);
    // What the bundle needs is opened before the bundle itself. These go straight to OpenFile, so
    // their own needs are not looked up: only names that DependenciesOf returns are opened. A name
    // that is merely claimed counts as cached and stays closed.
    if (Dependencies)
        for (const std::string& needed : manifest().DependenciesOf(assetBundleName))
            if (!HasCach_ab(needed))
                cache_BundleMap[needed] =
                    std::make_shared<AssetBundleInfo>(AssetBundleInfo{0, OpenFile(needed), needed});

    auto opened = OpenFile(assetBundleName);
    if (logoDependencies && opened) engine::Log("GetAllDependencies :" + engine::Json(opened->AssetNames()).dump());
    return opened;
}

bool JAssetBundleMgr::UnLoad(const std::string& assetBundleName, bool unloadAllLoadedObjects)
{
    // For a name that is not known, the first call claims it and returns false. A second call
    // finds the empty entry, closes nothing, removes the claim and returns true, after which the
    // bundle can be loaded again.
    if (!HasCach_ab(assetBundleName)) {
        cache_BundleMap[assetBundleName] = nullptr;
        return false;
    }
    if (const auto info = cache_BundleMap[assetBundleName]) {
        engine::Log("Unload assetBundle=>" + assetBundleName);
        using Unload = engine::Bundle::Unload;
        // refCount is not asked: the bundle is closed even if others still count on it. Those who
        // kept the shared pointer then hold a closed bundle.
        if (info->assetBundle) info->assetBundle->Close(unloadAllLoadedObjects ? Unload::full : Unload::gentle);
    }
    cache_BundleMap.erase(assetBundleName);
    return true;
}

// Counts only what the bundle depends on, not the bundle itself. The name is put in lower case
// because LoadAssetBundle asks the manifest in that form too.
void JAssetBundleMgr::AddAssetBundleloadRef(const std::string& name)
{
    for (const std::string& needed : manifest().DependenciesOf(engine::LowerCase(name))) AddBundleRef(needed);
}

void JAssetBundleMgr::CountRef(const std::string& name, int change)
{
    // Uses find because operator[] would add an empty entry for an unknown name. That would claim
    // it, and LoadBundle would no longer open it. Unknown and claimed names are passed over.
    const auto known = cache_BundleMap.find(name);
    if (known != cache_BundleMap.end() && known->second) known->second->refCount += change;
}

const engine::Manifest& JAssetBundleMgr::manifest()
{
    if (!_manifest) {
        // Goes through OpenFile like any other bundle, so a manifest brought by an update is used
        // in place of the packaged one.
        const auto bundle = OpenFile("Android");
        _manifest = bundle ? bundle->Get<engine::Manifest>("BundleManifest") : nullptr;
        // The empty manifest is kept as well, so a missing file is looked for once and not at
        // every call.
        if (!_manifest) _manifest = std::make_shared<engine::Manifest>();  // nothing is known to need anything
    }
    return *_manifest;
}

// ---- files

std::vector<uint8_t> JAssetBundleMgr::Decrypt_AndroidFileMemory(const std::string& name)
{
    // Reads from the packaged directory even if an update has brought a newer file of that name.
    // An unreadable file becomes an empty text, and decrypt is then given no bytes.
    const std::string file =
        engine::Files::Read(engine::Files::PathIn(engine::Files::Where().packaged, name)).value_or("");
    std::vector<uint8_t> bytes(file.begin(), file.end());
    EncryptSys::decrypt(bytes);
    return bytes;
}

std::istringstream JAssetBundleMgr::Decrypt_AndroidMemoryStream(const std::string& name)
{
    const std::vector<uint8_t> bytes = Decrypt_AndroidFileMemory(name);
    return std::istringstream(std::string(bytes.begin(), bytes.end()));
}

std::shared_ptr<engine::Bundle> JAssetBundleMgr::OpenFile(const std::string& name) const
{
    // With encrypt_assetBundle set the name no longer matters, and the manifest's bundle is taken
    // as scrambled too.
    if (encrypt_assetBundle || engine::IsScrambled(name)) return LoadEncyptBundle(name);
    return engine::Bundle::FromFile(getFilePathFromPackagedOrUpdatePath(name));
}

std::shared_ptr<engine::Bundle> JAssetBundleMgr::LoadEncyptBundle(const std::string& name) const
{
    const std::string path = getFilePathFromPackagedOrUpdatePath(name);
    // Reading as a stream takes both a downloaded file and decrypt_useStream. A packaged file is
    // opened by OpenScrambled whatever the setting.
    if (Is_PackagedFile(name) || !decrypt_useStream) {
        engine::Log((Is_PackagedFile(name) ? "packagedFile" : "fileMemory") + name);
        return engine::OpenScrambled(path);
    }
    engine::Log("fileStream" + name);
    JStream file(path);
    return engine::Bundle::FromStream(file);
}

bool JAssetBundleMgr::Is_PackagedFile(const std::string& name) const
{
    // Decided by the record alone, without a look at the disk. As long as no record is set, every
    // name counts as packaged.
    return !updateRecordCfg || !updateRecordCfg->Find(name);
}

std::string JAssetBundleMgr::getFilePathFromPackagedOrUpdatePath(const std::string& name) const
{
    // This check also guards the next line: once it has failed, the record is set and Find has an
    // entry for the name. The path below is put together just as FileUpdateMgrMulHeader does when
    // it saves a file, so the two have to change together.
    if (Is_PackagedFile(name)) return engine::Files::PathIn(engine::Files::Where().packaged, name);
    return engine::Files::PathIn(FileUpdateMgr::FileSaveDirectory(), updateRecordCfg->Find(name)->PathOf(name));
}

}  // namespace MyGame
