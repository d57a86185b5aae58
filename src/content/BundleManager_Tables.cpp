/*
 * Fills the tables of the player's state and hands out single ones on request. Tables are named by
 * a resource path: LocalTable reads that path from the resource folder when
 * b_lobbyAndDataNotUseBundle is set, and otherwise looks in the bundle of tables. GetLocalData
 * passes it to LoadTables as the source, and SaveManager::me must exist by then.
 */
#include "account/player/SaveManager.h"
#include "content/BundleManager.h"
#include "data/Levels.h"
#include "data/Numbers.h"
#include "data/Roles.h"
#include "data/Talents.h"
#include "data/Texts.h"
#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/storage/FileTroubles.h"

namespace MyGame {

bool BundleManager::b_getlocalDataOver = false;

constexpr const char* tablesBundle = "com_data";

void BundleManager::GetLocalData()
{
    engine::Log("[GetLocalDataIE] Asset Delivery 初始化完成，开始加载资源");  // ready, begins to load
    // Rows of items and talents refer to pictures in these.
    for (const char* icons : {"icon_icon_itemcom", "icon_icon_skill", "icon_icon_talent", "icon_icon_traits",
                              "icon_icon_technology", "icon_head_hero"})
        LoadOneAB(icons);

    // Opened ahead of the tables, so that a missing bundle is noted once and ends the method
    // before b_getlocalDataOver is set.
    if (!b_lobbyAndDataNotUseBundle && !LoadOneAB(tablesBundle)) {
        engine::LogError("abCom == null");
        engine::FileTroubles::Note({engine::FileTrouble::contentDamaged});
        return;
    }
    LoadTables(*SaveManager::me,
               [this](std::string_view path, const std::type_info& type) { return LocalTable(path, type); });
    if (!SaveManager::me->dataTankM) engine::FileTroubles::Note({engine::FileTrouble::contentDamaged});
    b_getlocalDataOver = true;
}

engine::AssetRef<engine::Asset> BundleManager::LocalTable(std::string_view path, const std::type_info& type)
{
    if (b_lobbyAndDataNotUseBundle) return engine::Resources::Get(path, type);
    const OpenBundle bundle = LoadOneAB(tablesBundle);
    // In the bundle an asset goes by the last part of its path: "Data/DataTraits" is asked for as
    // "DataTraits". A path without a slash is used whole, since npos + 1 wraps round to 0.
    return bundle ? bundle->Get(path.substr(path.rfind('/') + 1), type) : nullptr;
}

// The typed form of the method above. The cast yields null both for a missing asset and for one of
// another type, so callers have one case to test.
template <class Row>
TableRef<Row> BundleManager::LocalTable(const std::string& path)
{
    using Object = typename TableRef<Row>::Object;
    return std::dynamic_pointer_cast<Object>(LocalTable(path, typeid(Object)));
}

TableRef<TraitsDataClass> BundleManager::GetTraitsData() { return LocalTable<TraitsDataClass>("Data/DataTraits"); }

TableRef<MyDataClass> BundleManager::GetTraitsPassData() { return LocalTable<MyDataClass>("Data/DataTraitsPassvie"); }

TableRef<DialogueDataClass> BundleManager::GetDialogueData(const std::string& dataName)
{
    return LocalTable<DialogueDataClass>("Data/Dialogue/" + dataName);
}

TableRef<StringStringDataClass> BundleManager::GetStringStringData(const std::string& dataName)
{
    return LocalTable<StringStringDataClass>("Data/" + dataName);
}

TableRef<WaveChildDataClass> BundleManager::LoadLevelWaveAB(const std::string& pach, const std::string& assetName)
{
    const OpenBundle bundle = GetCheckAB(pach);
    TableRef<WaveChildDataClass> waves;
    if (b_lobbyAndDataNotUseBundle)
        waves = engine::Resources::Get<WaveChildDataClassObject>("Level/" + assetName);
    else if (bundle)
        waves = bundle->Get<WaveChildDataClassObject>(assetName);
    // Both sources meet here, so a missing bundle and a missing asset are told to the player in
    // the same way, and the caller gets null.
    if (!waves) {
        engine::LogError("wave == null :" + assetName);
        engine::FileTroubles::Note({engine::FileTrouble::contentDamaged});
    }
    return waves;
}

}  // namespace MyGame
