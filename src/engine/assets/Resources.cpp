/*
 * Finds assets, templates and scenes across the bundles that lie in a list of folders. A path is
 * split into bundle and asset; the bundle is opened at its first use, kept in a table, and then
 * asked for the asset. SetFolders has to come first: it empties that table and registers the
 * function that finds scenes. A scene comes by name from a bundle that is open, or by number from
 * one opened just for that.
 */
#include "engine/assets/Resources.h"

#include <filesystem>
#include <map>

#include "engine/assets/SceneReader.h"
#include "engine/assets/Scrambled.h"
#include "engine/core/Scenes.h"
#include "engine/services/Localisation.h"

namespace engine::Resources {

static std::vector<std::string> folders;
static std::vector<std::string> scenes;
static std::map<std::string, std::shared_ptr<Bundle>, std::less<>> bundles;  // null: there is none

static Scenes::Source SceneSource(int index, std::string_view name);

void SetFolders(std::vector<std::string> newFolders)
{
    folders = std::move(newFolders);
    // Pointers that Open gave out before must not be used after this.
    bundles.clear();
    Scenes::SetProvider(SceneSource);
    // Needs the new folders, since it opens a bundle from them.
    const auto terms = Get<TextAsset>("terms");
    Localisation::LoadTerms(terms ? terms->text : "");
}

const std::vector<std::string>& Folders() { return folders; }

void SetScenes(std::vector<std::string> names) { scenes = std::move(names); }

// ---- bundles

static std::shared_ptr<Bundle> Load(const std::string& bundleName)
{
    for (const std::string& folder : folders) {
        const std::string path = folder + "/" + bundleName;
        if (!std::filesystem::is_regular_file(path)) continue;
        // The first folder with such a file decides, even when the file turns out to be damaged.
        return IsScrambled(bundleName) ? OpenScrambled(path) : Bundle::FromFile(path);
    }
    return nullptr;
}

std::string PackedName(const std::string& bundleName)
{
    struct {
        std::string_view written, packed;
    } static constexpr names[] = {
        {"kit", "com_ui"},
        {"effects", "com_effect"},
        {"common", "lobby_lobby_notbreak"},
        {"lobby", "lobby_lobby_other"},
        {"battle", "battle_ui"},
        {"units", "battle_ani"},
    };
    for (const auto& [written, packed] : names)
        if (bundleName == written) return std::string(packed);
    return bundleName;
}

const Bundle* Open(const std::string& bundleName)
{
    // Null counts as known, so a missing bundle is not looked for again until the next SetFolders.
    const auto known = bundles.find(bundleName);
    if (known != bundles.end()) return known->second.get();

    std::shared_ptr<Bundle> bundle = Load(PackedName(bundleName));
    // For "kit" the file "com_ui" is tried first, then one called "kit".
    if (!bundle && PackedName(bundleName) != bundleName) bundle = Load(bundleName);
    return (bundles[bundleName] = std::move(bundle)).get();
}

// ---- assets

namespace {

struct Location {
    const Bundle* bundle;  // null: no such thing
    // Part of the path that was asked for, so it must not outlive that text.
    std::string_view asset;
};

}  // namespace

static Location Find(std::string_view path)
{
    // A bundle named by the first part wins: "kit/button_main" is "button_main" in "kit". Else
    // "Data/DataMy" becomes "DataMy" in "com_data", and what fits neither goes to "resources" as a
    // whole.
    const size_t slash = path.find('/');
    if (slash != path.npos)
        if (const Bundle* bundle = Open(std::string(path.substr(0, slash)))) return {bundle, path.substr(slash + 1)};

    // Folders of the resource folder whose content a bundle holds anyway.
    struct {
        std::string_view folder, bundle;
    } static constexpr homes[] = {
        {"Data/", "com_data"},
        {"Level/", "data_data_loop"},
    };
    for (const auto& home : homes)
        if (path.starts_with(home.folder)) return {Open(std::string(home.bundle)), path.substr(path.rfind('/') + 1)};
    return {Open("resources"), path};
}

AssetRef<Asset> Get(std::string_view path, const std::type_info& type)
{
    const auto [bundle, asset] = Find(path);
    return bundle ? bundle->Get(asset, type) : nullptr;
}

Ref<Object> GetTemplate(std::string_view path)
{
    const auto [bundle, asset] = Find(path);
    return bundle ? bundle->GetTemplate(asset) : nullptr;
}

// ---- scenes

static Scenes::Source SceneNamed(const std::string& name, const Bundle& bundle)
{
    std::string text = bundle.SceneText(name);  // the bundle may be closed before the switch
    // A source without `build` tells SceneSource that the scene is not here.
    if (text.empty()) return {};
    return SceneOf(name, std::move(text));
}

static Scenes::Source SceneSource(int index, std::string_view name)
{
    if (!name.empty()) {
        for (const Bundle* bundle : Bundle::Open())
            if (Scenes::Source source = SceneNamed(std::string(name), *bundle); source.build) return source;
        return {};
    }

    if (index < 0 || index >= int(scenes.size())) return {};
    // Load rather than Open: the bundle is not kept in the table, and the source has its own copy
    // of the text.
    const std::shared_ptr<Bundle> bundle = Load(SceneBundle(scenes[index]));
    return bundle ? SceneNamed(scenes[index], *bundle) : Scenes::Source{};
}

std::string SceneBundle(std::string_view scene)
{
    std::string name = "scene_";
    for (char letter : scene) name += char(std::tolower(static_cast<unsigned char>(letter)));
    return name;
}

}  // namespace engine::Resources
