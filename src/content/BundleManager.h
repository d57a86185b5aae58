#pragma once
#include <memory>
#include <string>
#include <vector>

#include "data/DataTable.h"
#include "engine/Names.h"
#include "engine/assets/Bundle.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/core/Scenes.h"

namespace MyGame {

struct DialogueDataClass;
struct MyDataClass;
struct StringStringDataClass;
struct TraitsDataClass;
struct WaveChildDataClass;

// What the battle field tells the content room.
enum class BattleStatus { none, running, over };

// All packed content comes from here: it keeps bundles open by name, closes them by fixed rules, switches to
// the lobby and fills the tables. The login scene makes the only one; it stays as long as the program runs.
//
// Whatever cannot be had is logged and comes back empty; what the game cannot go on without is told to the
// player, too (engine/storage/FileTroubles.h). Assets stay good when their bundle is closed.
class BundleManager : public engine::Component {
public:
    static engine::Ref<BundleManager> me;
    using OpenBundle = std::shared_ptr<engine::Bundle>;

    // For development, taken from the login scene: tables come from the resource folder and the lobby from the
    // list of scenes.
    static bool b_lobbyAndDataNotUseBundle;
    bool b_isGooglePlatform = false;  // this build is for Google Play

    // ---- bundles and what is in them

    // Opens the bundle unless it is open already. After a failure the next call tries again.
    OpenBundle LoadOneAB(const std::string& pachName);
    void Load_Batlle_Ani_AB();

    // The whole texture as a new sprite.
    engine::AssetRef<engine::Sprite> LoadHeadSpriteAB(const std::string& pach, const std::string& assetName);
    // A sprite of an atlas. Missing ones are not logged.
    engine::AssetRef<engine::Sprite> LoadHeadSpriteAB_PackingOver(const std::string& pach,
                                                                  const std::string& assetName);
    engine::AssetRef<engine::Texture> LoadHeadTexture2DAB(const std::string& pach, const std::string& assetName);

    engine::AssetRef<engine::Mixer> LoadAudioMixer();  // of the whole game but the login

    // A template to copy. Its bundle is closed after the delay, in game seconds; 99 keeps it open.
    engine::Ref<engine::Object> LoadPrefabAB(const std::string& pach, const std::string& assetName, float _unloadDelay);

    // A scrambled file as what it holds. Empty when it cannot be read.
    static std::vector<uint8_t> Decrypt_AndroidPackagedFile(const std::string& filePath);

    // ---- closing bundles

    // Those that the lobby does not need all the time, one a frame.
    void BreakAB();
    // All but the common ones, at once.
    void BreakABALL();
    // One bundle, if it is open now.
    void BreakAB_Path(const std::string& path, float _delay);

    // ---- switching scenes, for the loading panel

    // The panel sets the flag before it asks for a switch. The switch clears it right before `operation`
    // holds the progress of the new scene; that is empty again when the switch is done.
    static bool b_loadoing;
    static std::shared_ptr<const engine::Scenes::Progress> operation;

    void GoLobby();
    void GoBattle(int _sceneID);
    void GoBattle(const std::string& sceneName);

    // Set by the battle field.
    static BattleStatus (*battleStatus)();

    // ---- tables

    // Fills all tables of the player's state before it returns.
    void GetLocalData();
    static bool b_getlocalDataOver;  // stays true from the first time on

    // These are read anew with each call.
    TableRef<TraitsDataClass> GetTraitsData();
    TableRef<MyDataClass> GetTraitsPassData();
    TableRef<DialogueDataClass> GetDialogueData(const std::string& dataName);
    TableRef<StringStringDataClass> GetStringStringData(const std::string& dataName);
    TableRef<WaveChildDataClass> LoadLevelWaveAB(const std::string& pach, const std::string& assetName);

    // ---- downloaded bundles

    // Lists the files in the folder and, as "folder/file", those one level below it.
    void GetPersistentDataPath_HaveFiles(const std::string& FileSaveDirectory);
    std::vector<std::string> list_inUpdateDirectoryFiles;
    std::string updateFilePath;  // the folder that was listed last
    static bool b_getInUpdateDirectoryFilesOver;

private:
    struct CachedBundle {
        std::string name;
        OpenBundle bundle;  // empty when a scene switch could not open it
    };
    std::vector<CachedBundle> dic_bundle;  // in the order of their loading
    engine::RoutineHandle co_breakAB;
    int co_breakBattleAB = 0;

    void OnCreated() override;
    void OnDestroyed() override;

    OpenBundle GetCheckAB(const std::string& pach);
    OpenBundle LoadAndCache(const std::string& key);
    void LoadAssetBundleIfNotExists(const std::string& bundleName);
    OpenBundle LoadAssetBundleUnified(const std::string& bundleName);
    OpenBundle LoadEncyptBundle(const std::string& assetBundleName);
    CachedBundle* FindCached(const std::string& name);
    std::vector<std::string> CachedNames() const;
    engine::Routine BreakABIE();
    void Release(const std::string& name);
    void Forget(const std::string& name);

    engine::Routine LoadToLobbyIE();
    engine::Routine LoadToBattleIE(std::string sceneName);
    void LoadBattleBundles();
    void StopSwitch(const char* sceneKey);
    void FirstInBattleBreakAB(float _delay);

    engine::AssetRef<engine::Asset> LocalTable(std::string_view path, const std::type_info& type);
    template <class Row>
    TableRef<Row> LocalTable(const std::string& path);

    static const engine::Class<BundleManager> listed;
};

}  // namespace MyGame
