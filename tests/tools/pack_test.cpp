#include <doctest/doctest.h>

#include <filesystem>
#include <fstream>

#include "engine/assets/Manifest.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TableClass.h"
#include "engine/core/World.h"
#include "engine/drawing/PackedPixels.h"
#include "engine/drawing/Picture.h"
#include "engine/services/Localisation.h"
#include "engine/storage/Files.h"
#include "engine/text/Csv.h"
#include "pack/Pack.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

struct PlateDataClass {
    std::string name;
    int weight = 0;
    AssetRef<Sprite> icon;
};
const auto listedRow = Record<PlateDataClass>()
                           .Field("name", &PlateDataClass::name)
                           .Field("plateWeight", &PlateDataClass::weight)
                           .Field("plateIcon", &PlateDataClass::icon);

class Plates : public Asset {
public:
    std::vector<PlateDataClass> rows;
};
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
const auto listed = Class<Cupboard>("Cupboard").Field("door", &Cupboard::door).Field("sign", &Cupboard::sign);

// Sources that pack without a mistake, and the folder their bundles go to.
struct Kitchen {
    fs::path top = fs::path(engine::Files::Where().cache) / "sources";
    std::string from = (top / "sources").string(), to = (top / "bundles").string();

    Kitchen()
    {
        World::Reset();
        Localisation::SetLanguage("English");
        fs::remove_all(top);
        Write("terms.csv", "key,English\nL_plate,Plate\nL_dish,\"Dish, deep\"\n");
        Write("tables/DataPlate.csv", "name,plateWeight,plateIcon\nL_plate,3,icons/plate\n\nL_dish,5,icons/plate\n");
        Write("pictures/icons.xml",
              "<pictures><picture name='plate' size='4 4'><box fill='#ff0000'/></picture></pictures>");
        Write("panels/kit/door.xml",
              "<panel size='10 20'><defaults sign=''/>\n<Cupboard door='.' sign='$sign'/></panel>");
        Write("objects/shelf.xml", "<object name='shelf'>\n<use panel='kit/door' name='left' sign='Cups'/>\n</object>");
    }
    ~Kitchen()
    {
        Resources::SetFolders({});
        fs::remove_all(top);
    }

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
    CHECK(plates->rows[1].icon->picture == Resources::Get<Picture>("icons/plate"));
    const Picture& plate = *plates->rows[1].icon->picture;
    std::vector<uint8_t> pixels(size_t(plate.width) * plate.height * 4);
    CHECK((UnpackPixels(plate, pixels.data()) && pixels[0] == 255));
    CHECK(Resources::GetTemplate("objects/shelf")->Child(0)->Get<Cupboard>()->sign == "Cups");
    REQUIRE(Localisation::Find("L_dish"));
    const auto manifest = Resources::Get<Manifest>("Android/BundleManifest");
    CHECK(manifest->DependenciesOf("com_data") == std::vector<std::string>{"icons"});
    Resources::SetFolders({});

    CHECK(packer::Pack(from, to).written == 0);
    Write("tables/DataPlate.csv", "name,plateWeight,plateIcon\nL_plate,4,icons/plate\n");
    CHECK(packer::Pack(from, to).written == 1);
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
        {"terms.csv", "key,English,Korean\nL_plate,Plate,a\nL_dish,Dish [f1],b\n", "terms.csv:3, Korean",
         "L_dish fills in other values than English"},
        {"terms.csv", "key,English,Korean\nL_plate,Plate\nL_dish,Dish,b\n", "terms.csv:2, Korean",
         "L_plate has no text"},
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
    };
    for (const auto& [path, text, place, mistake] : cases) {
        const Kitchen fresh;
        fresh.Write(path, text);
        const std::vector<Mistake> mistakes = packer::Pack(from, to).mistakes;
        REQUIRE(mistakes.size() == 1);
        CHECK(mistakes[0].place == place);
        CHECK(mistakes[0].text == mistake);
    }
}
