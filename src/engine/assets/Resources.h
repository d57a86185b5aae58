#pragma once
#include "engine/assets/Bundle.h"

// The packed content as a whole, open as long as the program runs. What files and code refer to by
// "bundle/asset" is found here: "kit/button_main". So are the things that belong to no bundle of the
// game's own, by their path: "PlatformManager", "Data/DataMy".
namespace engine::Resources {

// Where the bundles lie. The first folder that has a bundle counts. From then on scenes can be loaded and
// terms have their texts.
void SetFolders(std::vector<std::string> folders);
const std::vector<std::string>& Folders();

// What scene numbers stand for: the first name is scene 0. A scene that is loaded by its name needs an open
// bundle that holds it.
void SetScenes(std::vector<std::string> names);
std::string SceneBundle(std::string_view scene);  // "Lobby" lies in "scene_lobby"

// None when it does not exist; the callers decide whether that is worth a line in the log.
template <class A>
AssetRef<A> Get(std::string_view path);
AssetRef<Asset> Get(std::string_view path, const std::type_info& type);
Ref<Object> GetTemplate(std::string_view path);

// What every screen refers to has a short name there, "kit", and is packed under the name by which the game opens and
// closes its bundle, "com_ui". Other names stay as they are.
std::string PackedName(const std::string& bundleName);

// A bundle by its exact or its short name; null when there is none.
const Bundle* Open(const std::string& bundleName);

template <class A>
AssetRef<A> Get(std::string_view path)
{
    return std::dynamic_pointer_cast<A>(Get(path, typeid(A)));
}

}  // namespace engine::Resources
