/*
 * Packs small source folders with packer::Pack and checks both what comes out and what is refused.
 * Kitchen writes a set of sources without mistakes; a case then replaces or adds files and packs
 * again. The first cases load the bundles through Resources and compare version files, the later
 * ones compare the mistakes told with tables of expected places and texts. The table class and the
 * component at the top are registered before the cases run, because the packer and the loader find
 * them by name.
 */
#include <doctest/doctest.h>

#include <filesystem>
#include <fstream>

#include "content/VersionFile.h"
#include "engine/assets/Manifest.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TableClass.h"
#include "engine/core/World.h"
#include "engine/drawing/PackedPixels.h"
#include "engine/drawing/Texture.h"
#include "engine/services/Localisation.h"
#include "engine/storage/Files.h"
#include "engine/text/Json.h"
#include "pack/Pack.h"
#include "testing.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

struct PlateDataClass {
    std::string name;
    int weight = 0;
    AssetRef<Sprite> icon;
};
// The names are the column heads of the table and need not match the members: plateWeight fills
// weight. The mistakes expected below use these names too.
const auto listedRow = Record<PlateDataClass>()
                           .Field("name", &PlateDataClass::name)
                           .Field("plateWeight", &PlateDataClass::weight)
                           .Field("plateIcon", &PlateDataClass::icon);

class Plates : public Asset {
public:
    std::vector<PlateDataClass> rows;
};
// A variable only so that the registration runs during static initialisation, before a case can
// pack. The first function makes a table with a given number of rows, the second hands out the
// address of one row. The rows are resized before addresses are given out and must not grow later,
// or those addresses would dangle. The cast relies on being handed a table that the first function
// made.
const bool b_listed = [] {
    ListTableClass({"PlateDataClassObject", &FieldsOf<PlateDataClass>(),
                    [](int rows) -> AssetRef<Asset> {
                        auto plates = std::make_shared<Plates>();
                        plates->rows.resize(rows);
                        return plates;
                    },
                    [](Asset& table, int line) -> void* { return &static_cast<Plates&>(table).rows[line]; }});
    return true;
}();

class Cupboard : public Component {
public:
    Ref<Object> door;
    std::string sign;
};
// Makes Cupboard known to the XML sources, with door and sign as its attributes. An attribute that
// is not listed here counts as a mistake, as the row with colour shows.
const auto listed = Class<Cupboard>("Cupboard").Field("door", &Cupboard::door).Field("sign", &Cupboard::sign);

// Sources that pack without a mistake, and the folder their bundles go to.
struct Kitchen {
    // Must stay above from and to: members are initialised in the order of their declaration, and
    // both are built from top.
    fs::path top = fs::path(engine::Files::Where().cache) / "sources";
    std::string from = (top / "sources").string(), to = (top / "bundles").string();

    Kitchen()
    {
        World::Reset();
        Localisation::SetLanguage("English");
        // Clears what a run that was cut short may have left, since old bundles would change the
        // number of files written.
        fs::remove_all(top);
        Write("terms.csv", "key,English\nL_plate,Plate\nL_dish,\"Dish, deep\"\n");
        // The empty line between the rows makes no row, so L_dish is rows[1], but it does count
        // when a mistake tells its line.
        Write("tables/DataPlate.csv", "name,plateWeight,plateIcon\nL_plate,3,icons/plate\n\nL_dish,5,icons/plate\n");
        Write("pictures/icons.xml",
              "<pictures><picture name='plate' size='4 4'><box fill='#ff0000'/></picture></pictures>");
        // A dot as door means the object itself. The panel declares sign with an empty default,
        // and $sign stands for what a <use> passes in, which is Cups in the shelf below.
        Write("panels/kit/door.xml",
              "<panel size='10 20'><defaults sign=''/>\n<Cupboard door='.' sign='$sign'/></panel>");
        Write("objects/shelf.xml", "<object name='shelf'>\n<use panel='kit/door' name='left' sign='Cups'/>\n</object>");
    }
    ~Kitchen()
    {
        // Resources lets go of the bundles before their folder is removed. Being in the
        // destructor, this also happens when a REQUIRE ends the case early.
        Resources::SetFolders({});
        fs::remove_all(top);
    }

    // Replaces a file that is already there, which is how a case puts a mistake into sound
    // sources. The stream is a temporary and closes at the end of its statement, so the text is on
    // disk before the next call to Pack. It is const so that the loops can use it on a const
    // Kitchen.
    void Write(const std::string& path, const std::string& text) const
    {
        fs::create_directories((from / fs::path(path)).parent_path());
        std::ofstream(from / fs::path(path)) << text;
    }
};

}  // namespace

TEST_CASE_FIXTURE(Kitchen, "sources become bundles, and only those that changed are written again")
{
    const packer::Outcome first = packer::Pack(from, to);
    REQUIRE(first.mistakes.empty());
    CHECK(first.written == 6);

    Resources::SetFolders({to});
    const auto plates = Resources::Get<Plates>("com_data/DataPlate");
    REQUIRE(plates);
    CHECK(plates->rows[1].weight == 5);
    CHECK(plates->rows[1].icon->texture == Resources::Get<Texture>("icons/plate"));
    const Texture& plate = *plates->rows[1].icon->texture;
    // The picture is filled with #ff0000, so the first byte of what is unpacked is 255. The outer
    // CHECK fails if unpacking itself does.
    CHECK(UnpackPixels(plate, Detail::full, [](int, int, const uint8_t* pixels) { CHECK(pixels[0] == 255); }));
    // The sign has come all the way from the <use> in the shelf through $sign in the panel into
    // the field.
    CHECK(Resources::GetTemplate("objects/shelf")->Child(0)->Get<Cupboard>()->sign == "Cups");
    REQUIRE(Localisation::Find("L_dish"));
    const auto manifest = Resources::Get<Manifest>("Android/BundleManifest");
    // The table names icons/plate, so its bundle needs the bundle icons to be loaded as well.
    CHECK(manifest->DependenciesOf("com_data") == std::vector<std::string>{"icons"});
    Resources::SetFolders({});

    // Reads the file again at each call, so that before keeps the first state while later calls
    // see what the last Pack has written.
    const auto version = [&] { return *MyGame::json2Cfg(Files::Read(to + "/FileCfg.json").value_or("")); };
    const MyGame::VersionFileCfg before = version();
    CHECK(packer::Pack(from, to).written == 0);
    CHECK(MyGame::NeededFiles(version(), before).files.empty());

    // A spreadsheet program puts a byte-order mark before the first column, and a file of its own beside the table.
    Write("tables/DataPlate.csv", "\xEF\xBB\xBFname,plateWeight,plateIcon\nL_plate ,4,icons/plate\n");
    // Neither this lock file nor the backup below ends in .csv. If they were taken for tables, the
    // second Pack would tell mistakes or write more than the one bundle.
    Write("tables/.~lock.DataPlate.csv#", ",me");
    Write("tables/DataPlate.csv~", "name,plateWeight,plateIcon\nL_plate,3,icons/plate\n");
    const packer::Outcome second = packer::Pack(from, to);
    CHECK(second.mistakes.empty());
    CHECK(second.written == 1);
    // What a player with the first version has to fetch: the one bundle that changed. Its listed
    // size must be that of the file on disk.
    const auto needed = MyGame::NeededFiles(version(), before).files;
    REQUIRE(needed.size() == 1);
    CHECK(needed[0].second.size == Files::Length(to + "/" + needed[0].first));
}

TEST_CASE_FIXTURE(Kitchen, "a component that is left out of <use> moves nothing")
{
    Write("panels/kit/door.xml", "<panel size='10 20'><object name='handle'/><object name='lock'/></panel>");
    // An empty if leaves the component out. It must not take a place among the children either, so
    // handle is still the first one.
    Write("objects/shelf.xml", "<object><use panel='kit/door'><Cupboard if=''/></use></object>");
    REQUIRE(packer::Pack(from, to).mistakes.empty());
    Resources::SetFolders({to});
    CHECK(Resources::GetTemplate("objects/shelf")->Child(0)->Child(0)->GetName() == "handle");
}

TEST_CASE_FIXTURE(Kitchen, "each mistake is told with its file, line and cell")
{
    struct {
        const char* path;
        const char* text;
        const char* place;
        const char* mistake;
    } cases[] = {
        {"tables/DataPlate.csv", "name,plateWeight,plateIcon\nL_dish,heavy,icons/plate\n",
         "tables/DataPlate.csv:2, plateWeight", "cannot be \"heavy\""},
        {"tables/DataPlate.csv", "name,plateWeight,plateIcon\n\"L_dish\",1,icons/plate\nL_dish,1,icons/cup\n",
         "tables/DataPlate.csv:3, plateIcon", "cannot be \"icons/cup\""},
        {"tables/DataPlate.csv", "name,plateWeight,plateIcon\nL_cup,1,icons/plate\n", "tables/DataPlate.csv:2, name",
         "there is no term L_cup"},
        {"tables/DataPlate.csv", "name,plateWeight,plateIcon,colour\nL_dish,1,icons/plate,red\n",
         "tables/DataPlate.csv:1", "PlateDataClassObject has no field colour"},
        {"tables/DataPlate.csv", "name,plateWeight\nL_dish,1\n", "tables/DataPlate.csv:1",
         "there is no column plateIcon"},
        {"tables/DataPlate.csv", "name;plateWeight;plateIcon\nL_dish;1;icons/plate\n", "tables/DataPlate.csv:1",
         "must name each column, with commas between them"},
        {"tables/DataPlate.csv", "L_dish,1,icons/plate\n", "tables/DataPlate.csv:1",
         "must name each column, with commas between them"},
        {"terms.csv", "key\tEnglish\nL_plate\tPlate\nL_dish\tDish\n", "terms.csv:1",
         "must name each column, with commas between them"},
        {"terms.csv", "key,English,Korean\nL_plate,Plate,a\nL_dish,Dish [f1],b\n", "terms.csv:3, Korean",
         "L_dish fills in other values than English"},
        {"terms.csv", "key,English\nL_plate,Plate\nL_dish,\xB5\xFA\n", "terms.csv:3",
         "has lost letters: save the file as UTF-8"},
        {"terms.csv", "key,English\nL_plate,???\nL_dish,??\n", "terms.csv:2",
         "has lost letters: save the file as UTF-8"},
        {"terms.csv", "key,English,Korean\nL_plate,Plate\nL_dish,Dish,b\n", "terms.csv:2, Korean",
         "L_plate has no text"},
        {"terms.csv", "key,English,Korean\nL_plate,Plate,a\nL_dish,Dish, round,b\n", "terms.csv:3, key",
         "L_dish has a comma too many, or lacks quotes"},
        {"objects/shelf.xml", "<object>\n<Cupboard door='.' colour='red'/></object>", "objects/shelf.xml:2",
         "Cupboard has no field colour"},
        {"objects/shelf.xml", "<object>\n\n<Cupboard/></object>", "objects/shelf.xml:3",
         "Cupboard.door finds no object of its name below it"},
        {"objects/shelf.xml", "<object>\n<use panel='kit/door' colour='red'/></object>", "objects/shelf.xml:2",
         "panels/kit/door.xml takes no colour"},
        {"objects/shelf.xml", "<object>\n<use panel='kit/door'><Cupboard door='window'/></use></object>",
         "objects/shelf.xml:2", "Cupboard.door cannot be \"window\""},
        {"panels/kit/door.xml", "<panel><defaults sign=''/>\n<Cupboard sign='$sign'/></panel>",
         "panels/kit/door.xml:2, used in objects/shelf.xml:2", "Cupboard.door finds no object of its name below it"},
        {"objects/shelf.xml", "<object>\n<use panel='kit/window'/></object>", "objects/shelf.xml:2",
         "there is no panels/kit/window.xml"},
        {"objects/shelf.xml", "<object>\n<Cupboard door='.' sign='$$5 $price'/></object>", "objects/shelf.xml:2",
         "nothing gives $price"},
        {"objects/shelf.xml", "<object>\n<object></object>", "objects/shelf.xml:2", "Start-end tags mismatch"},
        {"animations/shelf/open.xml", "<clip name='open'><turn part='left' keys='0:0 0 0, 1:0 x 0'/></clip>",
         "animations/shelf/open.xml", "clip open: cannot read <turn> of part \"left\""},
    };
    // Reading the broken clip of the last row also raises a warning, which would otherwise fail
    // the case. One announcement is enough, as it holds to the end of the case.
    ExpectTrouble("cannot read <turn>");
    for (const auto& [path, text, place, mistake] : cases) {
        // Writes sound sources again in each round, so that no row sees the file of the one
        // before. It uses the same folder as the fixture, which is why from and to of the case
        // still point to the right place, and it removes that folder at the end of the round.
        const Kitchen fresh;
        fresh.Write(path, text);
        const std::vector<Mistake> mistakes = packer::Pack(from, to).mistakes;
        // One fault must not draw further mistakes after it. REQUIRE also protects the access to
        // mistakes[0] below.
        REQUIRE(mistakes.size() == 1);
        CHECK(mistakes[0].source == place);
        CHECK(mistakes[0].text == mistake);
    }
}

TEST_CASE_FIXTURE(Kitchen, "numbers, rows and waves that would harm the game are refused")
{
    const std::string shape = "enemy,waves,count,oneMoreEvery,hp,route,landing,delay,lasts\n";
    const std::string layers = "shape,hp,wavePower,lasts,eased,light\n";
    const std::string growth = "hpPerLayer,hpPerWave,hpTowardBoss,homeDamageFromWave,bossDamagePerLayer\n";
    const std::string technology = "name,_attType,_att,_needItem,_needCount\n";
    const auto server = [](const char* key, const char* value) {
        Json file = Json::parse(*Files::Read("assets/server/server.json"));
        file[key] = Json::parse(value);
        return file.dump();
    };
    struct {
        std::string path, text, place, mistake;
    } cases[] = {
        {"tables/W.csv", "name,damageWL,penetWLP,offHandCath\n,2O,0,0\n", "tables/W.csv:2, damageWL",
         "\"2O\" is no number"},
        {"tables/T.csv", technology + ",0|0|0,,0|0|0,1|1|1\n", "tables/T.csv:2, _att", "has 0 numbers and needs 3"},
        {"tables/W.csv", "name,damageWL,penetWLP,entrys\n,1,0,7_1\n", "tables/W.csv:2, entrys",
         "DataEntry has no row 7"},
        {"tables/R.csv", "name,traitsIDs,At1,growing_Dmg_Lv\n,0,=7,1|1|1|1|1\n", "tables/R.csv:2, At1",
         "DataSkill_Trigger has no row 7"},
        {"tables/K.csv", "name,_needCoun,factorID,item1\n,1,,50\n,2,,50|-7\n", "tables/K.csv:3, item1",
         "needs a count"},
        {"tables/DataStore(Cloud).csv", "backendID,type,_line\n,role,7\n", "tables/DataStore(Cloud).csv",
         "the game needs 2 rows or more"},
        {"tables/S.csv", "backendID,type,_line\n,role,7\n", "tables/S.csv:2, _line",
         "DataTank(RO)(Cloud) has no row 7"},
        {"tables/I.csv", "name,_useWay,getWay,icon,des\nL_plate,0,,icons/plate,a\nL_dish,0,,icons/plate,b\n",
         "tables/I.csv:3, icon", "is also that of L_plate"},
        {"tables/DataSkill_Passvie.csv", "selfName,_typeID,face,b_getSkillZY\n,100,,0\n",
         "tables/DataSkill_Passvie.csv:2, _typeID", "there is no effect 100"},
        {"tables/DataEnemySkill.csv", "selfName,_typeID,face,b_getSkillZY\n,20,,0\n",
         "tables/DataEnemySkill.csv:2, _typeID", "there is no effect 20"},
        {"tables/DataEnemySkill.csv", "selfName,_typeID,face,b_getSkillZY\n,0,,0\n,12,,0\n,18,,0\n",
         "tables/DataEnemy(RO).csv:2, _skillID2", "takes the place of an earlier skill of its kind"},
        {"tables/DataTalent3Select1.csv", "name,_skillD,_float,desType\n,0,0,isPer\n",
         "tables/DataTalent3Select1.csv:2, name", "icon_icon_traits has no tf_passID0"},
        {"tables/L.csv", "sceneID,waveDataChild\n0,Loop/W07\n", "tables/L.csv:2, waveDataChild",
         "there is no wave plan Loop/W07"},
        {"tables/DataLevelXunHuan(Cloud).csv", "sceneID,waveDataChild\n40050,Loop/W00\n",
         "tables/DataLevelXunHuan(Cloud).csv:2, sceneID", "there is no map 40050 in panels/battle/field.xml"},
        {"tables/DataPassReward(Cloud).csv", "previousLevel,_needStar\n,2\n,2\n",
         "tables/DataPassReward(Cloud).csv:3, _needStar", "must be more than 2 above it"},
        {"tables/DataGachaRole(Cloud).csv", "type,_count,rankItem1\n,10,0.4|0.4|0.57\n",
         "tables/DataGachaRole(Cloud).csv:2, rankItem1", "must be three chances that make 1, not 1.37"},
        {"tables/DataStore(Cloud).csv", "backendID,type,_needCount\n,item,-5\n",
         "tables/DataStore(Cloud).csv:2, _needCount", "cannot be below 0"},
        {"waves/growth.csv", growth + "1,0,1,x,0\n", "waves/growth.csv:2, homeDamageFromWave", "cannot be \"x\""},
        {"waves/common.csv", shape + "Scout,0,1,0,1,0,0,0,0\n\nScout,5-31,1,0,1,0,0,0,0\n", "waves/common.csv:4, waves",
         "cannot be \"5-31\""},
        {"waves/common.csv", shape + "Scout,0,1\n", "waves/common.csv:2", "3 cells for 9 columns"},
        {"waves/layers.csv", "shap,hp,wavePower,lasts,eased,light\nmarch,1,0,1,,Scout\n", "waves/layers.csv:1",
         "there is no column shape"},
        {"waves/common.csv", shape + "Scout,1,1,0,1,0,0,0,0\n", "waves/layers.csv:2", "nobody comes in wave 0"},
        {"waves/layers.csv", layers + "march,1,0,1,,Scout|Scoot\n", "waves/layers.csv:2, light",
         "cannot be \"Scout|Scoot\""},
        {"waves/layers.csv", layers + "march,220,0,1,,Scout\n", "waves/layers.csv:2, hp", "cannot be \"220\""},
        {"waves/layers.csv", layers + "stroll,1,0,1,,Scout\n", "waves/layers.csv:2, shape", "cannot be \"stroll\""},
        {"waves/layers.csv", layers + "march,1,0,1,light,Scout\n", "waves/layers.csv:2, eased", "cannot be \"light\""},
        {"waves/layers.csv", layers + "march,1,0,1,lihgt=0.8,Scout\n", "waves/layers.csv:2, eased",
         "cannot be \"lihgt=0.8\""},
        {"server/server.json", "{\n\"pack\": 99", "server/server.json:2", "this is no JSON"},
        {"fonts/Plain.json", "{\"name\":", "fonts/Plain.json:1", "this is no JSON"},
        {"fonts/Plain.json", "{\"name\": 1, \"in\": {\"name\": 2},\n\"name\": 3}", "fonts/Plain.json:2",
         "there is another name"},
        {"resources/settings.json", "{}", "resources/settings.json, version", "must not be empty"},
        {"server/server.json", server("signIn", "[]"), "server/server.json:1, signIn", "must be a list of 2 or more"},
        {"server/server.json", server("packs", "[5]"), "server/server.json:1, packs", "cannot hold 5"},
        {"server/server.json", server("codes", R"({"a": "20"})"), "server/server.json:1, codes", "cannot be \"20\""},
        {"server/server.json", server("codes", R"({"a": "20=7|r1=1"})"), "server/server.json:1, codes",
         "can only hold items"},
        {"server/server.json", server("codes", R"({"@summer30": "20=7"})"), "server/server.json:1, codes",
         "players need 9 signs with @ and g, not \"@summer30\""},
        {"server/server.json", server("newAccount", R"("r0=1|20:300")"), "server/server.json:1, newAccount",
         "cannot be \"r0=1|20:300\""},
        {"server/server.json", server("newAccount", R"("r0=1|r1=1|r2=1|r3=1|r4=1|r5=1|r6=1")"),
         "server/server.json:1, newAccount", "needs 1 to 6 roles, which are the first team"},
        {"server/server.json", server("mails", R"([{"id": "a", "gets": "20=50"}])"), "server/server.json:1, gets",
         "is not one of id published group content get"},
        {"server/server.json", server("mails", R"([{"id": "a", "get": "20:50"}])"), "server/server.json:1, a",
         "cannot be \"20:50\""},
        {"server/server.json", server("mails", R"([{"id": "a", "get": "1=1000, 20=50"}])"), "server/server.json:1, a",
         "cannot be \"1=1000, 20=50\""},
        {"server/server.json", server("mails", R"([{"id": "a"}, {"id": "a"}])"), "server/server.json:1, a",
         "there are two mails with this id"},
        {"server/server.json", server("mails", R"([{"id": "a", "content": {"English": "Title. Text"}}])"),
         "server/server.json:1, a", "needs a title, one | and a text in English"},
        {"server/server.json", server("mails", R"([{"id": "a", "published": "04.01.2027 09:00"}])"),
         "server/server.json:1, a", "published must be like 2027/01/31 09:00:00, not \"04.01.2027 09:00\""},
        {"server/server.json", server("postContent", R"({"Korean": "a"})"), "server/server.json:1, postContent",
         "needs a text in English"},
        {"server/server.json", server("vipCards", R"([{"item": 1, "money": -40}])"), "server/server.json:1, vipCards",
         "needs a price of 0 or more: {\"item\":1,\"money\":-40}"},
        {"server/server.json", server("talentGradePercent", "[60, 41]"), "server/server.json:1, talentGradePercent",
         "must make 100, not 101"},
        {"server/server.json", server("talentGradePercent", "[60, 40]"), "server/server.json:1, pub_talentBoxPer",
         "must tell 60% 40% 15 50 in English"},
        {"server/server.json", server("vipCards", R"([{"item": 1}, {"item": 1}])"), "server/server.json:1, vipCards",
         "there is no term L_vip1"},
        {"server/server.json", server("vipCards", R"([{"item": 1}, {"item": 1}])"), "server/server.json:1, vipCards",
         "lobby_once_pack has no card_1"},
        {"server/server.json", server("lordHeads", "[7]"), "server/server.json:1, lordHeads",
         "icon_head_lord has no lordHead_7"},
        {"server/server.json", server("rateUpRoles", "[[99, 0]]"), "server/server.json:1, rateUpRoles",
         "DataTank(RO)(Cloud) has no row 99"},
        {"server/server.json", server("rateUpRoles", "[[0, 1]]"), "server/server.json:1, rateUpRoles",
         "role 0 is only for battles"},
        {"server/server.json", server("rateUpRoles", "[[0, 1]]"), "server/server.json:1, rateUpRoles",
         "role 1 is no legend"},
        {"server/server.json", server("rateUpRoles", "[[0]]"), "server/server.json:1, rateUpRoles",
         "needs the rows of two roles, not [0]"},
        {"server/server.json", server("ratesFromHKD", R"({"USD": "0,125"})"), "server/server.json:1, USD",
         "needs a number above 0, not \"0,125\""},
        {"server/server.json", server("severType", R"("open")"), "server/server.json:1, severType",
         "must be 1, 0, -1 or -2"},
    };
    for (const auto& one : cases) {
        const Kitchen fresh;
        fresh.Write("waves/growth.csv", growth + "1,0,1,31,0\n");
        // The column light names who comes where a shape says light, so the march below sends
        // Scouts.
        fresh.Write("waves/layers.csv", layers + "march,1,0,1,,Scout\n");
        fresh.Write("waves/shapes.csv", "shape,hp\nmarch,1\n");
        // Covers the waves 1 to 30 and leaves wave 0 to common.csv. The row that moves the common
        // Scout to wave 1 therefore finds wave 0 empty.
        fresh.Write("waves/shapes/march.csv", shape + "light,1-30,1,0,1,0,0,0,0\n");
        fresh.Write("waves/common.csv", shape + "Scout,0,1,0,1,0,0,0,0\n");
        // The first Scout uses the skills 1 and 2. In the row with the effects 0, 12 and 18 these
        // are 12 and 18, which are of one kind, so the second would displace the first.
        fresh.Write("tables/DataEnemy(RO).csv", "tip,_moveSpeed,_skillID1,_skillID2\nScout,1,1,2\nScout,1,0,0\n");
        // Row 0 is a summon and row 1 has quality 0, so that each is refused as a rate-up role for
        // a reason of its own.
        fresh.Write("tables/DataTank(RO)(Cloud).csv", "name,iAmSummon,quality,traitsIDs\n,TRUE,2,0\n,FALSE,0,0\n");
        // Written last, because a row may replace one of the files above.
        fresh.Write(one.path, one.text);
        // Looks for the expected mistake among all that are told. These small tables lack columns
        // and rows that the real game has, so others are told as well and their number says
        // nothing here.
        const auto isIt = [&](const Mistake& told) { return told.source == one.place && told.text == one.mistake; };
        CHECK_MESSAGE(std::ranges::any_of(packer::Pack(from, to).mistakes, isIt), one.place);
    }
}

TEST_CASE_FIXTURE(Kitchen, "what many rows rely on is told once")
{
    const std::string shape = "enemy,waves,count,oneMoreEvery,hp,route,landing,delay,lasts\n";
    // The rows of DataTraits must stand where their names say, L_q1 in row 1. With L_q0 doubled,
    // L_q1 slides to row 2 and is told as 1 too low; the L_q2 behind it has slid as well but is
    // not told again. With L_q1 missing, L_q2 stands in row 1, which is 1 too high.
    const struct {
        std::string path, text, place, mistake;
    } cases[] = {
        {"waves/shapes/march.csv", shape + "Scoot,0-30,1,0,1,0,0,0,0\n", "waves/shapes/march.csv:2, enemy",
         "cannot be \"Scoot\""},
        {"tables/DataTraits.csv", "name,tip,_skillD\nL_q0,,0\nL_q0,,0\nL_q1,,0\nL_q2,,0\n",
         "tables/DataTraits.csv:4, name", "L_q1 stands 1 too low: a row after L_q0 is doubled, or new and not last"},
        {"tables/DataTraits.csv", "name,tip,_skillD\nL_q0,,0\nL_q2,,0\n", "tables/DataTraits.csv:3, name",
         "L_q2 stands 1 too high: a row after L_q0 is missing, has moved, or is new and not last"},
        {"tables/DataTraits.csv", "name,tip,_skillD\nL_q0,,0\nL_q1,0\nL_q2,,99\n", "tables/DataTraits.csv:3",
         "2 cells for 3 columns"},
        {"pictures/icons.xml",
         "<pictures>\n<each name='plate|cup' size='4 4'><picture name='$name'/></each></pictures>",
         "pictures/icons.xml:2", "size has 1 values, name has 2"},
        {"tables/DataLevelXunHuan(Cloud).csv", "sceneID,waveDataChild\n40050,Loop/W00\n40050,Loop/W01\n",
         "tables/DataLevelXunHuan(Cloud).csv:2, sceneID", "there is no map 40050 in panels/battle/field.xml"},
    };
    for (const auto& [path, text, place, mistake] : cases) {
        const Kitchen fresh;
        // The two rows of layers.csv below make the plans Loop/W00 and Loop/W01 that this table
        // asks for. Both use the shape march, so a wrong enemy in march.csv concerns two plans and
        // must still be told once.
        fresh.Write("tables/L.csv", "sceneID,waveDataChild\n0,Loop/W00\n0,Loop/W01\n");
        fresh.Write("waves/growth.csv",
                    "hpPerLayer,hpPerWave,hpTowardBoss,homeDamageFromWave,bossDamagePerLayer\n1,0,1,31,0\n");
        fresh.Write("waves/layers.csv", "shape,hp,wavePower,lasts,eased\nmarch,1,0,1,\nmarch,1,0,1,\n");
        fresh.Write("waves/shapes.csv", "shape,hp\nmarch,1\n");
        fresh.Write("waves/shapes/march.csv", shape + "Scout,0-30,1,0,1,0,0,0,0\n");
        fresh.Write("waves/common.csv", shape + "Scout,0,1,0,1,0,0,0,0\n");
        fresh.Write("tables/DataEnemy(RO).csv", "tip,_moveSpeed,_skillID1\nScout,1,0\nScout,1,0\n");
        fresh.Write("tables/DataTraits.csv", "name,tip,_skillD\n,,0\n,,0\n,,0\n");
        fresh.Write("tables/R.csv", "name,traitsIDs,growing_Dmg_Lv\n,2=1,1|1|1|1|1\n");
        fresh.Write(path, text);
        std::vector<Mistake> mistakes = packer::Pack(from, to).mistakes;
        // The tables here are cut down to a few columns, and the packer tells each missing one.
        // These are dropped before counting, so that exactly the mistake of the row has to remain.
        std::erase_if(mistakes, [](const Mistake& one) { return one.text.starts_with("there is no column"); });
        REQUIRE(mistakes.size() == 1);
        CHECK(mistakes[0].source == place);
        CHECK(mistakes[0].text == mistake);
    }
}
