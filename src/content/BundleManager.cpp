/*
 * Keeps opened bundles in dic_bundle by name and hands out the assets in them. A getter looks in
 * the list first; on a miss the loader picks a folder, tells from the name whether the file is
 * scrambled, and opens it by path or from unscrambled bytes. Closing ends in Forget, which closes
 * the bundle and drops its entry, so that the next request loads it anew. Entries are kept under
 * names with underscores, and the methods that do not call KeyOf expect that form.
 */
#include "content/BundleManager.h"

#include <algorithm>

#include "account/login/LoginCheck.h"
#include "content/EncryptSys.h"
#include "engine/assets/Resources.h"
#include "engine/audio/Mixer.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/drawing/Texture.h"
#include "engine/storage/Files.h"
#include "engine/text/Numbers.h"

namespace MyGame {

engine::Ref<BundleManager> BundleManager::me;
bool BundleManager::b_lobbyAndDataNotUseBundle = false;
bool BundleManager::b_getInUpdateDirectoryFilesOver = false;

const engine::Class<BundleManager> BundleManager::listed =
    engine::Class<BundleManager>("BundleManager")
        .Static("me", &BundleManager::me)
        .Static("b_lobbyAndDataNotUseBundle", &BundleManager::b_lobbyAndDataNotUseBundle)
        .Static("b_getInUpdateDirectoryFilesOver", &BundleManager::b_getInUpdateDirectoryFilesOver)
        .Static("b_loadoing", &BundleManager::b_loadoing)
        .Static("b_getlocalDataOver", &BundleManager::b_getlocalDataOver);

void BundleManager::OnCreated()
{
    me = *this;
    object->KeepOverScenes();
    engine::Log("BundleManager - Awake Start");
    // Without a LoginCheck the flag keeps the value it has.
    if (LoginCheck::me) b_lobbyAndDataNotUseBundle = LoginCheck::me->b_lobbyAndDataNotUseBundle;

    const auto platform = engine::Resources::Get<engine::TextAsset>("PlatformManager");
    const std::string_view platformName = platform ? engine::Trimmed(platform->text) : "";
    // The text is trimmed first, because a line break at its end would spoil the comparison.
    // Without the asset the name is empty and the flag is false.
    b_isGooglePlatform = platformName == "google";
    engine::Log("BundleManager - Awake End, b_isGooglePlatform: " + engine::PrintNumber(b_isGooglePlatform));
}

void BundleManager::OnDestroyed()
{
    // This one is static and would otherwise outlive the manager.
    operation = nullptr;
    dic_bundle.clear();  // closes them: the next manager may have others of the same names
}

// ---- bundles

// The fonts are asked for as "com/language".
static std::string KeyOf(std::string name)
{
    // "com/language" becomes "com_language", so both spellings find the same entry instead of
    // opening the bundle twice.
    std::ranges::replace(name, '/', '_');
    return name;
}

BundleManager::OpenBundle BundleManager::LoadOneAB(const std::string& pachName)
{
    if (const CachedBundle* cached = FindCached(KeyOf(pachName))) return cached->bundle;

    OpenBundle bundle = LoadAndCache(KeyOf(pachName));
    if (bundle)
        engine::Log("加载完毕 " + pachName);  // loaded
    else
        engine::LogError("[LoadOneAB] 加载失败: " + pachName);  // failed
    return bundle;
}

BundleManager::OpenBundle BundleManager::GetCheckAB(const std::string& pach)
{
    if (const CachedBundle* cached = FindCached(KeyOf(pach))) return cached->bundle;

    OpenBundle bundle = LoadAndCache(KeyOf(pach));
    if (!bundle) engine::LogError("[GetCheckAB] 加载失败: " + pach);  // failed
    return bundle;
}

// Stores successes only: a name that failed gets no entry here, and the next call goes to the disk
// again.
BundleManager::OpenBundle BundleManager::LoadAndCache(const std::string& key)
{
    OpenBundle bundle = LoadAssetBundleUnified(key);
    if (bundle) dic_bundle.push_back({key, bundle});
    return bundle;
}

void BundleManager::Load_Batlle_Ani_AB() { LoadAssetBundleIfNotExists("battle_ani"); }

// Unlike LoadAndCache, this makes an entry even when loading fails. The name then counts as
// present and is not tried again here until Forget drops the entry. It takes the finished key,
// since KeyOf is not applied.
void BundleManager::LoadAssetBundleIfNotExists(const std::string& bundleName)
{
    if (!FindCached(bundleName)) dic_bundle.push_back({bundleName, LoadAssetBundleUnified(bundleName)});
}

// The first folder that has the bundle, so that a downloaded one comes before the packaged one.
static std::string PathOf(const std::string& bundleName)
{
    const auto& folders = engine::Resources::Folders();
    for (const std::string& folder : folders)
        if (const std::string path = folder + "/" + bundleName; engine::Files::Exists(path)) return path;
    // No folder has the file. A path in the first one is returned all the same, so that the
    // attempt to open it fails in the usual way and the log can name a path.
    return folders.empty() ? bundleName : folders.front() + "/" + bundleName;
}

BundleManager::OpenBundle BundleManager::LoadAssetBundleUnified(const std::string& bundleName)
{
    engine::Log("[LoadAssetBundleUnified] 开始加载: " + bundleName);  // begins
    OpenBundle bundle = LoadEncyptBundle(bundleName);
    if (bundle)
        engine::Log("[LoadAssetBundleUnified] 加载成功: " + bundleName);  // loaded
    else                                                                  // failed, and the path that was tried
        engine::LogError("[LoadAssetBundleUnified] 加载失败: " + bundleName + "，尝试的路径: " + PathOf(bundleName));
    return bundle;
}

// The bundle's name decides the route, not the content of the file. A plain bundle is opened
// straight from its path; a scrambled one is first read whole into memory and unscrambled there.
BundleManager::OpenBundle BundleManager::LoadEncyptBundle(const std::string& assetBundleName)
{
    const std::string path = PathOf(assetBundleName);
    const bool b_scrambled = engine::IsScrambled(assetBundleName);
    const std::string route = b_scrambled ? "[LoadEncyptBundle] scrambled " : "[LoadEncyptBundle] plain ";
    engine::Log(route + assetBundleName + " from " + path);

    OpenBundle bundle;
    if (!b_scrambled)
        bundle = engine::Bundle::FromFile(path);
    else if (std::vector<uint8_t> bytes = Decrypt_AndroidPackagedFile(path); !bytes.empty())
        bundle = engine::Bundle::FromBytes(std::move(bytes));
    else
        engine::LogError(route + "加载失败: " + assetBundleName + " has no bytes in " + path);

    if (!bundle) engine::LogError(route + "加载失败: " + assetBundleName);  // failed
    return bundle;
}

// An empty vector stands for every failure that is caught here, and an empty file gives the same,
// so the caller needs to test for emptiness only.
std::vector<uint8_t> BundleManager::Decrypt_AndroidPackagedFile(const std::string& filePath)
{
    engine::Log("[Decrypt_Android] Attempting to read from: " + filePath);
    try {
        const std::optional<std::string> file = engine::Files::Read(filePath);
        if (!file) {
            engine::LogError("[Decrypt_Android] 加载失败: " + filePath + ": it is missing or cannot be opened");
            return {};
        }
        engine::Log("[Decrypt_Android] Successfully read " + std::to_string(file->size()) + " bytes from " + filePath);
        // A copy as bytes, because decrypt works in place on such a vector.
        std::vector<uint8_t> bytes(file->begin(), file->end());
        EncryptSys::decrypt(bytes);
        return bytes;
    } catch (const std::exception& error) {
        engine::LogError("[Decrypt_Android] Exception loading file " + filePath + ": " + error.what());
        return {};
    }
}

// The pointer leads into dic_bundle, so it is good only until an entry is added or erased. Use it,
// or copy the bundle out, before changing the list.
BundleManager::CachedBundle* BundleManager::FindCached(const std::string& name)
{
    const auto found = std::ranges::find(dic_bundle, name, &CachedBundle::name);
    return found == dic_bundle.end() ? nullptr : &*found;
}

// ---- assets

engine::AssetRef<engine::Sprite> BundleManager::LoadHeadSpriteAB(const std::string& pach, const std::string& assetName)
{
    const OpenBundle bundle = GetCheckAB(pach);
    if (!bundle) return nullptr;
    if (const auto texture = bundle->Get<engine::Texture>(assetName)) return engine::SpriteOf(texture);
    // "It may be a sprite of an atlas, which the other getter reads."
    engine::Log("texture2D == null:" + assetName +
                ", 也可能是读取的是打包了的图集中图标，需要调用LoadHeadSpriteAB_PackingOver");
    return nullptr;
}

engine::AssetRef<engine::Sprite> BundleManager::LoadHeadSpriteAB_PackingOver(const std::string& pach,
                                                                             const std::string& assetName)
{
    const OpenBundle bundle = GetCheckAB(pach);
    return bundle ? bundle->Get<engine::Sprite>(assetName) : nullptr;
}

engine::AssetRef<engine::Texture> BundleManager::LoadHeadTexture2DAB(const std::string& pach,
                                                                     const std::string& assetName)
{
    const OpenBundle bundle = GetCheckAB(pach);
    auto picture = bundle ? bundle->Get<engine::Texture>(assetName) : nullptr;
    // A bundle that could not be opened was logged when its loading failed; only a picture missing
    // from an open bundle is reported here.
    if (bundle && !picture) engine::LogError("texture2D == null:" + assetName);
    return picture;
}

engine::AssetRef<engine::Mixer> BundleManager::LoadAudioMixer()
{
    const OpenBundle bundle = GetCheckAB("com_audio");
    auto mixer = bundle ? bundle->Get<engine::Mixer>("MyAudioMixer") : nullptr;
    if (bundle && !mixer) engine::LogError("AudioMixer == null:");
    return mixer;
}

engine::Ref<engine::Object> BundleManager::LoadPrefabAB(const std::string& pach, const std::string& assetName,
                                                        float _unloadDelay)
{
    constexpr float keepOpen = 99;
    const OpenBundle bundle = GetCheckAB(pach);
    const engine::Ref<engine::Object> found = bundle ? bundle->GetTemplate(assetName) : nullptr;
    if (bundle && !found) engine::LogError("prefab == null :" + assetName + " in " + pach);
    // This happens whether or not the template was found. A delay of 0 closes the bundle before
    // the template is returned, 5 closes it later, and exactly 99 leaves it alone.
    if (_unloadDelay != keepOpen) BreakAB_Path(pach, _unloadDelay);
    return found;
}

// ---- closing

static bool IsCommon(const std::string& name) { return name.find("com") != name.npos || name == "data_wave_xh"; }

// These are mostly tests for a part of the name: "battle_com" stays because of "com" and
// "lobby_lobby_audio" because of "_audio", while "battle_ui" fits nothing and is closed. The scene
// keys "abLobby" and "battleScene" do not fit either, so a pass releases the scenes' own bundles
// too.
static bool LobbyNeeds(const std::string& name)
{
    return IsCommon(name) || name.find("_audio") != name.npos || name == "lobby_lobby_notbreak" || name == "battle_ani";
}

void BundleManager::BreakAB()
{
    // While the handle is set, another call starts nothing, so that two passes do not work through
    // the list side by side.
    if (!co_breakAB) co_breakAB = StartRoutine(BreakABIE());
}

engine::Routine BundleManager::BreakABIE()
{
    // The names are copied first because Release erases entries, and other code may change the
    // list between the frames. A name that has gone in the meantime is no error: Release then
    // finds nothing to do.
    const std::vector<std::string> names = CachedNames();
    co_await engine::Seconds(0.1f);
    for (const std::string& name : names) {
        if (LobbyNeeds(name)) continue;
        co_await engine::NextFrame();
        Release(name);
    }
}

// Keeps less than BreakABIE does: only IsCommon counts, so bundles with "_audio", "battle_ani" and
// "lobby_lobby_notbreak" go as well unless their names contain "com".
void BundleManager::BreakABALL()
{
    for (const std::string& name : CachedNames())
        if (!IsCommon(name)) Release(name);
    co_breakAB = {};
}

void BundleManager::BreakAB_Path(const std::string& path, float _delay)
{
    const std::string key = KeyOf(path);
    if (!FindCached(key)) return;
    // The delayed call holds its own copy of the key and looks the name up again when the time is
    // up, so a bundle that is gone by then is simply not found.
    if (_delay <= 0)
        Forget(key);
    else
        Delay(_delay, [this, key] { Forget(key); });
}

// The newest first.
std::vector<std::string> BundleManager::CachedNames() const
{
    // Each name is put in front of the earlier ones: bundles loaded as a, b, c come back as c, b,
    // a.
    std::vector<std::string> names;
    for (const CachedBundle& cached : dic_bundle) names.insert(names.begin(), cached.name);
    return names;
}

// The passes expect a bundle under every name.
void BundleManager::Release(const std::string& name)
{
    // An entry without a bundle is reported, and then dropped like the others. A name without an
    // entry passes silently.
    if (const CachedBundle* cached = FindCached(name); cached && !cached->bundle)
        engine::LogError("dic_bundle[key].卸载失败, key = " + name);  // cannot be unloaded
    Forget(name);
}

void BundleManager::Forget(const std::string& name)
{
    // Close is called outright, because others may still share the pointer and dropping the entry
    // alone would not end their hold. It must come before the erasure, which makes `cached`
    // invalid.
    if (const CachedBundle* cached = FindCached(name); cached && cached->bundle) cached->bundle->Close();
    std::erase_if(dic_bundle, [&](const CachedBundle& cached) { return cached.name == name; });
}

// ---- downloaded bundles

void BundleManager::GetPersistentDataPath_HaveFiles(const std::string& FileSaveDirectory)
{
    updateFilePath = FileSaveDirectory;
    list_inUpdateDirectoryFiles = engine::Files::ListFiles(updateFilePath);
    for (const std::string& folder : engine::Files::ListFolders(updateFilePath))
        for (const std::string& file : engine::Files::ListFiles(updateFilePath + "/" + folder))
            list_inUpdateDirectoryFiles.push_back(folder + "/" + file);
    // Raised last, so that whoever sees the flag finds the list filled.
    b_getInUpdateDirectoryFilesOver = true;
}

}  // namespace MyGame
