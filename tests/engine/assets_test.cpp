/*
 * Writes small bundles to a folder in the cache, reads them back and checks the textures, sprites,
 * templates and scenes that come out. Other tests build object trees straight from text and look
 * at how fields are bound and how mistakes are told. Shelf is the component that both kinds fill;
 * its b_created shows whether an object has been woken or only built. PackedFolder gives each test
 * an empty world and a folder, which Write fills.
 */
#include <doctest/doctest.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/assets/AssetKinds.h"
#include "engine/assets/BundleWriter.h"
#include "engine/assets/Resources.h"
#include "engine/assets/SceneReader.h"
#include "engine/core/Lifecycle.h"
#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "engine/drawing/Texture.h"
#include "engine/storage/Files.h"
#include "testing.h"

using namespace engine;

namespace {

class Shelf : public Component {
public:
    int count = 3;
    AssetRef<Sprite> sprite;
    Ref<Object> label;
    Ref<Shelf> other;
    std::vector<Ref<Object>> boxes;
    std::string text;
    bool b_created = false;

private:
    void OnCreated() override { b_created = true; }
};
// With Field an object reference is a duty: a Shelf is reported when label is not given and no
// object of that name lies below it. Optional lets other and boxes stay empty without a report.
const auto listedShelf = Class<Shelf>("Shelf")
                             .Field("count", &Shelf::count)
                             .Field("sprite", &Shelf::sprite)
                             .Field("label", &Shelf::label)
                             .Optional("other", &Shelf::other)
                             .Optional("boxes", &Shelf::boxes)
                             .Field("text", &Shelf::text);

// A folder of bundles that is gone after the test.
struct PackedFolder {
    std::string folder = Files::Where().cache + "/packed";
    PackedFolder()
    {
        World::Reset();
        std::filesystem::create_directories(folder);
        Resources::SetFolders({folder});
    }
    ~PackedFolder()
    {
        // Resources lets go of the folder before it is deleted.
        Resources::SetFolders({});
        std::filesystem::remove_all(folder);
    }

    static Sprite Part(Vec4 area)
    {
        Sprite sprite;
        sprite.area = area;
        return sprite;
    }

    // Stores the same two pixels twice: as itembg_q1.png, whose sprite covers both, and as the
    // atlas all, whose sprite corner is the right-hand pixel (x 1, width 1). The argument shelf is
    // the text of the template; the result is the path of the file.
    std::string Write(const std::string& name, const std::string& shelf = "<object name='x'/>")
    {
        const Texture texture = [] {
            Texture made;
            made.width = 2;
            made.height = 1;
            made.pixels = {1, 2, 3, 4, 5, 6, 7, 8};
            return made;
        }();
        BundleWriter writer(name);
        writer.Add("texture", "itembg_q1.png", PackTexture(texture));
        writer.Add("sprite", "itembg_q1.png", PackSprite(Part({0, 0, 2, 1}), false, "itembg_q1.png"));
        writer.Add("atlas", "all", PackTexture(texture), true);
        writer.Add("sprite", "corner", PackSprite(Part({1, 0, 1, 1}), true, "all"));
        writer.Add("template", "shelf.prefab", shelf);
        writer.Add("scene", "Hall", "<scene><object name='a'><Shelf label='b'/></object><object name='b'/></scene>");
        writer.Write(folder + "/" + name);
        return folder + "/" + name;
    }
};

}  // namespace

TEST_CASE_FIXTURE(PackedFolder, "what was taken from a bundle lives on, and the same file gives the same things")
{
    const std::string path =
        Write("icons", "<object name='shelf'><Shelf sprite='icons/itembg_q1' label='.'/></object>");
    const auto bundle = Bundle::FromFile(path);
    REQUIRE(bundle);
    const Ref<Object> shelf = bundle->GetTemplate("Shelf");
    const auto texture = bundle->Get<Texture>("ITEMBG_Q1");
    // A plain Close ends access through this bundle but leaves alone what was taken from it.
    // Opening the file again must find those same things instead of loading second ones.
    bundle->Close();
    CHECK_FALSE(bundle->Get<Texture>("itembg_q1.png"));

    const auto again = Bundle::FromFile(path);
    REQUIRE(shelf);
    CHECK(again->GetTemplate("shelf.prefab") == shelf);
    CHECK(again->Get<Texture>("itembg_q1.png") == texture);
    CHECK(shelf->Get<Shelf>()->sprite->texture == texture);
    CHECK_FALSE(shelf->Get<Shelf>()->b_created);

    // A template stays asleep, while its copy is woken. The label '.' means the object itself, so
    // in the copy it must point to the copy and not to the template.
    Object& copy = shelf->Copy();
    CHECK(copy.Get<Shelf>()->b_created);
    CHECK(copy.Get<Shelf>()->label == copy);

    // The full unload takes the template too, so the reference turns empty.
    again->Close(Bundle::Unload::full);
    World::Frame(0.1);
    CHECK_FALSE(shelf);
}

TEST_CASE_FIXTURE(PackedFolder, "a texture in an atlas can be had as sprite only")
{
    const auto bundle = Bundle::FromFile(Write("icons"));
    CHECK_FALSE(bundle->Get<Texture>("corner"));
    CHECK_FALSE(bundle->Get<Texture>("all"));
    REQUIRE(bundle->Get<Sprite>("corner"));
    CHECK(bundle->Get<Sprite>("corner")->texture->width == 2);
    CHECK(bundle->Get<Sprite>("itembg_q1")->texture == bundle->Get<Texture>("itembg_q1"));
    // Names come in the order they were added, and one shared by a texture and a sprite comes
    // once.
    CHECK(bundle->AssetNames() == std::vector<std::string>{"itembg_q1.png", "all", "corner", "shelf.prefab", "Hall"});
}

TEST_CASE_FIXTURE(PackedFolder, "bundles with data in their name lie scrambled on disk")
{
    ExpectTrouble("there is no bundle");
    const std::string path = Write("com_data");
    CHECK_FALSE(Bundle::FromFile(path));

    std::ifstream file(path, std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(file), {});
    // Scrambling a second time gives the plain bytes back. FromFile takes the bytes as they lie
    // and fails, while Resources::Open below copes with the scrambled file by itself.
    Scramble(reinterpret_cast<uint8_t*>(bytes.data()), bytes.size());
    std::istringstream stream(bytes);
    REQUIRE(Bundle::FromStream(stream));
    CHECK(Resources::Open("com_data")->Name() == "com_data");
    CHECK_FALSE(Bundle::FromBytes({1, 2, 3}));
    CHECK_FALSE(IsScrambled("Data"));
}

TEST_CASE_FIXTURE(PackedFolder, "a scene is found by number, and by name while its bundle is open")
{
    ExpectTrouble("there is no scene Hall");
    Write("scene_hall");
    Resources::SetScenes({"Hall"});
    // The bundle lies in the folder but is not open, so the name leads nowhere, while number 0
    // finds it through the list given to SetScenes.
    CHECK_FALSE(Scenes::Load("Hall"));
    CHECK(Scenes::Load(0));
    World::Frame(0.1);
    CHECK(World::Find("a")->Get<Shelf>()->label == World::Find("b"));
    CHECK(World::Find("a")->Get<Shelf>()->b_created);

    const auto bundle = Bundle::FromFile(folder + "/scene_hall");
    CHECK(Scenes::Load("Hall"));
    // Closed before the next frame runs: the load asked for above must still finish.
    bundle->Close();
    World::Frame(0.1);
    CHECK(Scenes::ActiveName() == "Hall");
    CHECK(World::Find("a"));
}

TEST_CASE_FIXTURE(PackedFolder, "fields bind to the descendants of their name unless the text says otherwise")
{
    Object& root = BuildTree(R"(
        <object name="root">
            <object name="shelf" at="1 2 3">
                <Shelf count="5" text="two words" other="next"/>
                <object name="label"/>
                <object name="boxes"><object name="1"/><object name="2"/></object>
            </object>
            <object name="next">
                <object name="label"/>
                <Shelf boxes="shelf/boxes/[1], label" enabled="false"/>
            </object>
            <object name="canvas">
                <Canvas/>
                <object name="card" at="10 20" size="200 100"><object name="text" fill="10 0 20 0"/></object>
            </object>
        </object>)");
    const Ref<Object> shelf = root.Child(0), next = root.Child(1);
    const Ref<Shelf> first = shelf->Get<Shelf>(), second = next->Get<Shelf>();
    CHECK(first->count == 5);
    CHECK(first->text == "two words");
    // A reference takes the child of its name, and the list boxes takes the children of the object
    // boxes. In the second shelf [1] counts from 0, so it means the object named 2.
    CHECK(first->label == shelf->Child(0));
    CHECK(first->other == second);
    CHECK(first->boxes == std::vector{shelf->Child(1)->Child(0), shelf->Child(1)->Child(1)});
    CHECK(second->label == next->Child(0));
    CHECK(second->boxes == std::vector{shelf->Child(1)->Child(1), next->Child(0)});
    CHECK(shelf->Position() == Vec3(1, 2, 3));
    // The fill cuts 10 from the left and 20 from the right: 200 - 30 = 170 wide, with the middle
    // shifted by (10 - 20) / 2 = -5.
    CHECK(root.Find("text")->Size() == Vec2(170, 100));
    CHECK(root.Find("text")->LocalPosition() == Vec3(-5, 0, 0));

    CHECK_FALSE(first->b_created);
    Lifecycle::Wake(root);
    CHECK(first->b_created);
}

TEST_CASE_FIXTURE(PackedFolder, "each mistake in a tree is told with its place")
{
    // Cases about other fields give label='.', as a missing label would be a second mistake. A
    // capital letter makes an element a component class, hence the different messages for Shelv
    // and shelf. Two numbers in at are too few here, though they do for the card inside the canvas
    // above.
    struct {
        const char* text;
        const char* mistake;
    } cases[] = {
        {"<Shelf label='.' colour='red'/>", "Shelf has no field colour"},
        {"<Shelf label='.' count='many'/>", "Shelf.count cannot be \"many\""},
        {"<Shelf label='.' sprite='kit/none'/>", "Shelf.sprite cannot be \"kit/none\""},
        {"<Shelf/>", "Shelf.label finds no object of its name below it"},
        {"<Shelv/>", "there is no class Shelv"},
        {"<shelf/>", "unknown element <shelf>"},
        {"<object at='1 2'/>", "at=\"1 2\" cannot be read"},
        {"<object colour='red'/>", "objects have no colour"},
    };
    for (const auto& [text, mistake] : cases) {
        std::vector<Mistake> mistakes;
        // The faulty element has no _at of its own, so the place told is that of the object around
        // it.
        BuildTree("<object name='root' _at='panels/shelf.xml:7'>" + std::string(text) + "</object>", &mistakes);
        REQUIRE(mistakes.size() == 1);
        CHECK(mistakes[0].text == mistake);
        CHECK(mistakes[0].source == "panels/shelf.xml:7");
    }
}
