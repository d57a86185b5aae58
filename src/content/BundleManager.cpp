#include "content/BundleManager.h"

#include <algorithm>

#include "engine/assets/Resources.h"
#include "engine/assets/Scrambled.h"
#include "engine/audio/Mixer.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/drawing/Picture.h"
#include "engine/storage/Files.h"
#include "engine/text/Numbers.h"

namespace MyGame {

engine::Ref<BundleManager> BundleManager::me;
bool BundleManager::b_lobbyAndDataNotUseBundle = false;

const engine::Class<BundleManager> BundleManager::listed =
    engine::Class<BundleManager>("BundleManager")
        .Static("me", &BundleManager::me)
        .Static("b_lobbyAndDataNotUseBundle", &BundleManager::b_lobbyAndDataNotUseBundle)
        .Static("b_loadoing", &BundleManager::b_loadoing)
        .Static("b_getlocalDataOver", &BundleManager::b_getlocalDataOver);

void BundleManager::OnCreated()
{
    me = *this;
    object->KeepOverScenes();
    const auto platform = engine::Resources::Get<engine::TextAsset>("PlatformManager");
    b_isGooglePlatform = platform && engine::Trimmed(platform->text) == "google";
}

void BundleManager::OnDestroyed()
{
    operation = nullptr;
    dic_bundle.clear();  // closes them: the next manager may have others of the same names
}

// ---- bundles

// The fonts are asked for as "com/language".
static std::string KeyOf(std::string name)
{
    std::ranges::replace(name, '/', '_');
    return name;
}

BundleManager::OpenBundle BundleManager::LoadOneAB(const std::string& pachName)
{
    const bool b_known = FindCached(KeyOf(pachName));
    OpenBundle bundle = GetCheckAB(pachName);
    if (bundle && !b_known) engine::Log("加载完毕 " + pachName);
    return bundle;
}

BundleManager::OpenBundle BundleManager::GetCheckAB(const std::string& pach)
{
    const std::string key = KeyOf(pach);
    if (const CachedBundle* cached = FindCached(key)) return cached->bundle;

    OpenBundle bundle = LoadAssetBundleUnified(key);
    if (bundle) dic_bundle.push_back({key, bundle});
    return bundle;
}

void BundleManager::Load_Batlle_Ani_AB() { LoadAssetBundleIfNotExists("battle_ani"); }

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
    return folders.empty() ? bundleName : folders.front() + "/" + bundleName;
}

BundleManager::OpenBundle BundleManager::LoadAssetBundleUnified(const std::string& bundleName)
{
    engine::Log("[LoadAssetBundleUnified] 开始加载: " + bundleName);
    const std::string path = PathOf(bundleName);
    OpenBundle bundle = engine::IsScrambled(bundleName) ? LoadEncyptBundle(path) : engine::Bundle::FromFile(path);
    if (bundle)
        engine::Log("[LoadAssetBundleUnified] 加载成功: " + bundleName);
    else
        engine::LogError("[LoadAssetBundleUnified] 加载失败: " + bundleName + "，尝试的路径: " + path);
    return bundle;
}

BundleManager::OpenBundle BundleManager::LoadEncyptBundle(const std::string& path)
{
    return engine::OpenScrambled(path);
}

BundleManager::CachedBundle* BundleManager::FindCached(const std::string& name)
{
    const auto found = std::ranges::find(dic_bundle, name, &CachedBundle::name);
    return found == dic_bundle.end() ? nullptr : &*found;
}

// ---- assets

engine::AssetRef<engine::Sprite> BundleManager::LoadHeadSpriteAB(const std::string& pach, const std::string& assetName)
{
    const OpenBundle bundle = GetCheckAB(pach);
    const auto picture = bundle ? bundle->Get<engine::Picture>(assetName) : nullptr;
    if (picture) return engine::SpriteOf(picture);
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

engine::AssetRef<engine::Picture> BundleManager::LoadHeadTexture2DAB(const std::string& pach,
                                                                     const std::string& assetName)
{
    const OpenBundle bundle = GetCheckAB(pach);
    auto picture = bundle ? bundle->Get<engine::Picture>(assetName) : nullptr;
    if (!picture) engine::LogError("texture2D == null:" + assetName);
    return picture;
}

engine::AssetRef<engine::Mixer> BundleManager::LoadAudioMixer()
{
    const OpenBundle bundle = GetCheckAB("com_audio");
    auto mixer = bundle ? bundle->Get<engine::Mixer>("MyAudioMixer") : nullptr;
    if (!mixer) engine::LogError("AudioMixer == null:");
    return mixer;
}

engine::Ref<engine::Object> BundleManager::LoadPrefabAB(const std::string& pach, const std::string& assetName,
                                                        float _unloadDelay)
{
    constexpr float keepOpen = 99;
    const OpenBundle bundle = GetCheckAB(pach);
    if (!bundle) return nullptr;

    const engine::Ref<engine::Object> found = bundle->GetTemplate(assetName);
    if (!found) engine::LogError("no template " + assetName + " in " + pach);
    if (_unloadDelay != keepOpen) BreakAB_Path(pach, _unloadDelay);
    return found;
}

// ---- closing

static bool IsCommon(const std::string& name) { return name.find("com") != name.npos || name == "data_wave_xh"; }

static bool LobbyNeeds(const std::string& name)
{
    return IsCommon(name) || name.find("_audio") != name.npos || name == "lobby_lobby_notbreak" || name == "battle_ani";
}

void BundleManager::BreakAB()
{
    if (!co_breakAB) co_breakAB = StartRoutine(BreakABIE());
}

engine::Routine BundleManager::BreakABIE()
{
    const std::vector<std::string> names = CachedNames();
    co_await engine::Seconds(0.1f);
    for (const std::string& name : names) {
        if (LobbyNeeds(name)) continue;
        co_await engine::NextFrame();
        Release(name);
    }
}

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
    if (_delay <= 0)
        Release(key);
    else
        Delay(_delay, [this, key] { Release(key); });
}

// The newest first.
std::vector<std::string> BundleManager::CachedNames() const
{
    std::vector<std::string> names;
    for (const CachedBundle& cached : dic_bundle) names.insert(names.begin(), cached.name);
    return names;
}

void BundleManager::Release(const std::string& name)
{
    const CachedBundle* cached = FindCached(name);
    if (!cached) return;
    if (cached->bundle)
        cached->bundle->Close();
    else
        engine::LogError("dic_bundle[key].卸载失败, key = " + name);
    dic_bundle.erase(dic_bundle.begin() + (cached - dic_bundle.data()));
}

}  // namespace MyGame
