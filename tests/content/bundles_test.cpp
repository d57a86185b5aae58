/*
 * Checks how the bundle manager opens, caches and closes bundles, reads tables from them and
 * switches scenes, using small bundles written to a folder in the cache. A test first writes its
 * bundles and announces the trouble it provokes, then makes the manager, and where needed a
 * SaveManager, whose creation loads the tables. Closing and scene switches are spread over time,
 * so frames have to run before their results can be seen. What the manager still holds is found by
 * deleting the files and asking for the bundles again.
 */
#include <doctest/doctest.h>

#include <algorithm>
#include <filesystem>

#include "account/player/SaveManager.h"
#include "content/BundleManager.h"
#include "data/Items.h"
#include "data/Levels.h"
#include "data/Numbers.h"
#include "data/Roles.h"
#include "data/Talents.h"
#include "engine/assets/BundleWriter.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TableFile.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/storage/FileTroubles.h"
#include "engine/storage/Files.h"
#include "engine/text/Csv.h"
#include "testing.h"

using namespace MyGame;
using namespace engine;

namespace {

// Bundles of a test's own and a bundle manager to read them.
struct Content {
    std::string folder = Files::Where().cache + "/packed";
    std::vector<std::string> log;
    int listener = ListenToLog([this](LogKind, const std::string& line) { log.push_back(line); });

    Content()
    {
        // Troubles and the world are shared by all tests of the process, so traces of an earlier
        // one are removed first.
        FileTroubles::Clear();
        World::Reset();
        std::filesystem::create_directories(folder);
        Resources::SetFolders({folder});
    }
    ~Content()
    {
        // The listener writes into this object's log, so it is taken away before anything else is
        // torn down.
        StopListeningToLog(listener);
        World::Reset();
        Resources::SetFolders({});
        std::filesystem::remove_all(folder);
    }

    BundleManager& Manager()
    {
        // The manager is made at first use, so a test can write bundles and announce trouble
        // before it exists.
        if (!BundleManager::me) Object::Create("bundles").Add<BundleManager>();
        return *BundleManager::me;
    }
    void Write(const std::string& name, const char* kind = "template", const char* text = "<object name='x'/>",
               const char* asset = nullptr)
    {
        BundleWriter writer(name);
        // Without a name the asset is called "Lobby" in a scene bundle and "x.prefab" in any
        // other. Making one side a std::string compares the letters and not the pointers.
        writer.Add(kind, asset ? asset : kind == std::string("scene") ? "Lobby" : "x.prefab", text);
        writer.Write(folder + "/" + name);
    }
    // Stand-ins for all of the game's bundles but its tables and scenes.
    void WriteAllOthers()
    {
        // The names are taken from the game's packed content, while each file written holds just
        // one small object. Names with "data" and those beginning with "scene_" are left for the
        // tests to write themselves.
        for (const auto& file : std::filesystem::directory_iterator(PackedContent()))
            if (const std::string name = file.path().filename();
                name.find("data") == name.npos && !name.starts_with("scene_"))
                Write(name);
    }
    static void ExpectMissing(const std::string& name)
    {
        // A missing bundle causes two messages, one that begins with the failure and one with the
        // path, and both have to be expected.
        for (const char* before : {"失败: ", "/packed/"}) ExpectTrouble(before + name);
    }
    void WriteTables(const std::string& name, std::vector<std::pair<std::string, std::string>> tables)
    {
        BundleWriter writer(name);
        for (const auto& [asset, csv] : tables) {
            auto rows = ReadCsv(csv);
            TableText text{rows[0], {rows.begin() + 1, rows.end()}};
            // The class of a table is found by its columns alone, so the header line in a test
            // must fit a known class.
            const TableClass* type = FindTableClass(text.columns);
            REQUIRE(type);
            writer.Add("table", asset, PackTable(*type, text));
        }
        writer.Write(folder + "/" + name);
    }

    // Those that can still be opened without a file are in the cache.
    std::vector<std::string> StillOpen(const std::vector<std::string>& names)
    {
        // All files are deleted before the first bundle is asked for. This uses the files up, so
        // it belongs at the end of a test, and the result keeps the order of the names given.
        for (const std::string& name : names) {
            std::filesystem::remove(folder + "/" + name);
            ExpectMissing(name);
        }
        std::vector<std::string> open;
        for (const std::string& name : names)
            if (Manager().LoadOneAB(name)) open.push_back(name);
        return open;
    }
    bool Logged(const std::string& line) const { return std::ranges::find(log, line) != log.end(); }
};

void RunGameSeconds(float seconds)
{
    // The end is fixed once in game time. At normal speed 0.3 seconds take about 18 frames.
    for (const double end = GameTime() + seconds; !IsDue(end, GameTime());) World::Frame(1 / 60.0);
}

// The order matters: the paced pass spares the first seven, so tests cut the list to seven to get
// what should remain.
const std::vector<std::string> usualBundles = {
    "com_ui",     "com_audio",         "lobby_lobby_notbreak", "lobby_lobby_audio", "battle_ani",
    "battle_com", "icon_icon_markcom", "lobby_lobby_ui",       "battle_ui",
};

}  // namespace

TEST_CASE_FIXTURE(Content, "a bundle stays open, a failure is tried again unless a scene switch met it")
{
    for (const char* name : {"icons", "battle_ani"}) ExpectMissing(name);
    // This failure is not remembered: once the file exists, the same request succeeds.
    CHECK_FALSE(Manager().LoadOneAB("icons"));
    Write("icons");
    const auto icons = Manager().LoadOneAB("icons");
    REQUIRE(icons);
    CHECK(Manager().LoadOneAB("icons") == icons);

    // Loading ahead for a scene switch does remember its failure, so the bundle is refused below
    // even though its file has been written by then.
    Manager().Load_Batlle_Ani_AB();
    Write("battle_ani");
    CHECK_FALSE(Manager().LoadOneAB("battle_ani"));
    ExpectTrouble("卸载失败, key = battle_ani");  // there is nothing to close
    // Closing all also drops the remembered failure, after which the bundle can be opened.
    Manager().BreakABALL();
    CHECK(Manager().LoadOneAB("battle_ani"));

    Write("com_language");
    // A slash and an underscore in a name lead to the same bundle.
    CHECK(Manager().LoadOneAB("com/language") == Manager().LoadOneAB("com_language"));
}

TEST_CASE_FIXTURE(Content, "the paced pass closes one bundle a frame and spares what the lobby needs")
{
    for (const std::string& name : usualBundles) {
        Write(name);
        Manager().LoadOneAB(name);
    }
    const auto lobby = Manager().LoadOneAB("lobby_lobby_ui"), battle = Manager().LoadOneAB("battle_ui");
    // The open list is asked because the references held here would stay set even after the
    // bundles were closed.
    const auto isOpen = [](const auto& bundle) { return std::ranges::count(Bundle::Open(), bundle.get()) == 1; };
    Manager().BreakAB();
    // A second call during a pass must not start another one, which would close two bundles in a
    // frame.
    Manager().BreakAB();
    while (isOpen(battle)) World::Frame(1 / 60.0);
    // The pass waits at least a tenth of a second before it closes anything. The battle's bundle
    // goes first and the lobby's one frame later.
    CHECK(GameTime() >= 0.1);
    CHECK(isOpen(lobby));
    World::Frame(1 / 60.0);
    CHECK_FALSE(isOpen(lobby));

    RunGameSeconds(0.2f);
    auto spared = usualBundles;
    spared.resize(7);
    CHECK(StillOpen(usualBundles) == spared);
}

TEST_CASE_FIXTURE(Content, "closing all keeps the common bundles")
{
    for (const std::string& name : usualBundles) {
        Write(name);
        Manager().LoadOneAB(name);
    }
    Manager().BreakABALL();
    // This is stricter than the paced pass: battle_ani and the lobby's two kept bundles go as
    // well, and no frame is needed.
    CHECK(StillOpen(usualBundles) ==
          std::vector<std::string>{"com_ui", "com_audio", "battle_com", "icon_icon_markcom"});
}

TEST_CASE_FIXTURE(Content, "a template outlives its bundle, which closes after the delay")
{
    Write("role_x");
    const auto isOpen = [] {
        return std::ranges::count(Bundle::Open(), "role_x", [](const Bundle* open) { return open->Name(); }) > 0;
    };
    Manager().BreakAB_Path("role_x", 0.2f);  // not open yet: nothing to close later
    const Ref<Object> x = Manager().LoadPrefabAB("role_x", "x.prefab", 99);
    // The 0.3 seconds outlast the 0.2 asked for before the bundle was open, so that request would
    // have shown its effect by now.
    RunGameSeconds(0.3f);
    const auto bundle = Manager().LoadOneAB("role_x");
    CHECK(isOpen());

    // The template is found without its extension and in capitals, and the new delay of 0.5
    // replaces the 99 given before: the bundle is open after 0.4 seconds and closed after 0.6.
    CHECK(Manager().LoadPrefabAB("role_x", "X", 0.5f) == x);
    RunGameSeconds(0.4f);
    CHECK(isOpen());
    RunGameSeconds(0.2f);
    CHECK_FALSE(isOpen());
    CHECK(x);
    ExpectTrouble("prefab == null :y");
    ExpectMissing("nothing");
    CHECK_FALSE(Manager().LoadPrefabAB("role_x", "y", 99));
    CHECK_FALSE(Manager().LoadPrefabAB("nothing", "x", 0.5f));
}

TEST_CASE_FIXTURE(Content, "the player's state has its tables as soon as it is made")
{
    WriteAllOthers();
    // Only three tables are supplied, so dataTankM has to stay empty while the others load. The
    // quoted "x,y" shows that a comma inside quotes does not split a field.
    WriteTables("com_data", {{"DataMy", "type,_count,rankItem1,rankItem2\na,1.5,,\nb,2,\"x,y\",20|5\n"},
                             {"DataItem(Cloud)",
                              "name,tip,type,quality,id,idTips,icon,getWay,_useWay,des,tip_des\n"
                              "L_i0,Gold,0,Q2,,,,,0,,\n"},
                             {"DataTraits", "name,tip,_skillD,_float,desType,description\nt,t,5,0.1,isInt,d\n"}});
    WriteTables("data_data_loop", {{"W00.asset",
                                    "name,_wave,_delayTime,_routeID,_enemyLines,_hpUp,_damageUp,_count,_gapTime,"
                                    "_climboutRouteID,_newEnemyID\na,0,1,0,1|2,0,0,3,1.2,0,0\n"}});
    Manager();
    // No frame runs before the checks, so the tables must be loaded while the component is being
    // added.
    SaveManager& save = Object::Create("save").Add<SaveManager>();
    CHECK(BundleManager::b_getlocalDataOver);
    REQUIRE(save.dataMyM);
    CHECK(save.dataMyM[1]._count == 2);
    CHECK(save.dataMyM[1].rankItem1 == "x,y");
    CHECK(save.dataItemM[0].quality == ItemQuality::Q2);
    CHECK_FALSE(save.dataTankM);

    CHECK(Manager().GetTraitsData()[0].desType == DesType::isInt);
    CHECK_FALSE(Manager().GetDialogueData("DataDialogue_New"));
    // The table was written as "W00.asset" and is found in small letters.
    CHECK(Manager().LoadLevelWaveAB("data_data_loop", "w00.asset")[0]._enemyLines == "1|2");
    ExpectTrouble("w77.asset");
    CHECK_FALSE(Manager().LoadLevelWaveAB("data_data_loop", "w77.asset"));
    CHECK(Logged("wave == null :w77.asset"));
}

TEST_CASE_FIXTURE(Content, "without its tables the game says so")
{
    WriteAllOthers();
    ExpectMissing("com_data");
    ExpectTrouble("abCom == null");
    Manager();
    const SaveManager& save = Object::Create("save").Add<SaveManager>();
    CHECK(Logged("abCom == null"));
    // A missing table bundle is reported to the player as damaged content.
    CHECK(FileTroubles::First().value().kind == FileTrouble::contentDamaged);
    CHECK_FALSE(BundleManager::b_getlocalDataOver);
    CHECK_FALSE(save.dataMyM);
}

TEST_CASE_FIXTURE(Content, "the lobby switch shows its progress, then closes what the lobby needs no longer")
{
    WriteAllOthers();
    Write("scene_lobby", "scene", "<scene><object name='hall'/></scene>");
    for (const std::string& name : usualBundles) {
        Write(name);
        Manager().LoadOneAB(name);
    }

    BundleManager::b_loadoing = true;
    Manager().GoLobby();
    CHECK_FALSE(BundleManager::b_loadoing);
    REQUIRE(BundleManager::operation);
    // The limit of 100 frames makes a switch that never ends fail the test and not hang it.
    for (int frames = 0; BundleManager::operation && frames < 100; ++frames) World::Frame(1 / 60.0);
    CHECK_FALSE(BundleManager::operation);
    CHECK(Scenes::ActiveName() == "Lobby");
    CHECK(World::Find("hall"));
    RunGameSeconds(0.5f);
    auto spared = usualBundles;
    spared.resize(7);
    CHECK(StillOpen(usualBundles) == spared);
}

TEST_CASE_FIXTURE(Content, "a lobby that cannot be loaded is told, and tried again the next time")
{
    WriteAllOthers();
    ExpectMissing("scene_lobby");
    ExpectTrouble("there is no scene Lobby");
    Manager().GoLobby();
    CHECK(FileTroubles::First());
    FileTroubles::Clear();
    // A failed switch must leave no operation behind, or the game would seem to be loading still.
    CHECK_FALSE(BundleManager::operation);

    Write("scene_lobby", "scene", "<scene><object name='hall'/></scene>");
    // The failure was not remembered, so the same manager opens the lobby now that its file
    // exists.
    Manager().GoLobby();
    CHECK(BundleManager::operation);
    CHECK_FALSE(FileTroubles::First());
}

TEST_CASE_FIXTURE(Content, "a battle scene gets its panel, and closes bundles five seconds later if it still runs")
{
    WriteAllOthers();
    Write("com_data");
    Write("scene_lvid7", "scene", "<scene><object name='arena'/></scene>", "LvID7");
    Write("battle_canvas", "template", "<object name='hud'/>", "battleui.prefab");
    Write("battle_ui");
    Object& save = Object::Create("save");
    // The switch to the battle removes the objects of the old scene, and the player's state has to
    // survive it.
    save.KeepOverScenes();
    Manager();
    save.Add<SaveManager>().inBattle = true;
    // The status comes from a replaceable static function, which is kept here and put back at the
    // end.
    const auto statusBefore = std::exchange(BundleManager::battleStatus, [] { return BattleStatus::none; });

    Manager().GoBattle(7);
    RunGameSeconds(0.5f);
    CHECK(Scenes::ActiveName() == "LvID7");
    CHECK(World::Find("hud (Copy)"));
    CHECK_FALSE(BundleManager::operation);

    BundleManager::battleStatus = [] { return BattleStatus::running; };
    const auto battleUi = Manager().LoadOneAB("battle_ui");
    // The first check comes 4.5 seconds after the switch was asked for and the second after 6, so
    // the five seconds end between them. The reference is kept, but a closed bundle gives no
    // templates.
    RunGameSeconds(4);
    CHECK(battleUi->GetTemplate("x"));
    RunGameSeconds(1.5f);
    CHECK_FALSE(battleUi->GetTemplate("x"));
    BundleManager::battleStatus = statusBefore;
}
