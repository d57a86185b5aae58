/*
 * Checks which copy of a bundle the manager takes, how it counts the bundles others depend on, and
 * that scrambled files read back unchanged. Most tests write bundles whose text tells where they
 * lie, and load that text through the manager to see which copy was used. Loaded bundles stay with
 * the manager, so one has to be unloaded before another copy of it can show.
 */
#include <doctest/doctest.h>

#include "content/FileUpdateMgr.h"
#include "content/JAssetBundleMgr.h"
#include "content/JStream.h"
#include "engine/assets/BundleWriter.h"
#include "engine/assets/Resources.h"
#include "engine/core/World.h"
#include "engine/storage/Files.h"
#include "testing.h"

using namespace MyGame;
using namespace engine;

namespace {

struct Downloads {
    // The comma resets the world before the manager is fetched, so the manager belongs to the new
    // world.
    JAssetBundleMgr& manager = (World::Reset(), JAssetBundleMgr::Instance());
    std::string packaged = Files::Where().packaged, updates = FileUpdateMgr::FileSaveDirectory();

    ~Downloads()
    {
        World::Reset();
        Files::Delete(packaged);
        Files::Delete(updates);
    }
    // A bundle with one text, "x", that tells where it came from.
    void Write(const std::string& folder, const std::string& name, const std::string& text)
    {
        Files::CreateFolders(folder);
        BundleWriter writer(name);
        writer.Add("text", "x", text);
        writer.Write(folder + "/" + name);
    }
    std::string TextIn(const std::string& bundle)
    {
        const auto text = manager.LoadAssetFromBundle<TextAsset>(bundle, "x");
        // A missing bundle and a missing text both give "none".
        return text ? text->text : "none";
    }
};

}  // namespace

TEST_CASE_FIXTURE(Downloads, "bundles of the last update come from the downloads, all others from the package")
{
    ExpectTrouble("there is no bundle");
    for (const char* name : {"maps", "sounds", "wave_data"}) Write(packaged, name, std::string("packaged ") + name);
    Write(updates + "/x", "maps", "new maps");
    // This file lies among the downloads but is not in the record of the last update, so the
    // packaged copy must win.
    Write(updates, "sounds", "left over");
    Write(updates, "wave_data", "new waves");
    CHECK(TextIn("maps") == "packaged maps");
    CHECK(manager.UnLoad("maps", true));

    // The third value is the folder below the downloads, so maps is read from "x/maps". The entry
    // for wave_data names none and leads to the downloads folder itself.
    manager.updateRecordCfg = VersionFileCfg{"", "", {{"maps", {0, "", "x"}}, {"wave_data", {}}}};
    CHECK(TextIn("maps") == "new maps");
    CHECK(TextIn("sounds") == "packaged sounds");
    for (const bool b_stream : {false, true}) {
        manager.decrypt_useStream = b_stream;
        CHECK(TextIn("wave_data") == "new waves");
        // Without this the second pass would get the loaded bundle again and never try the stream.
        manager.UnLoad("wave_data", true);
    }
}

TEST_CASE_FIXTURE(Downloads, "a bundle brings those it depends on")
{
    for (const char* name : {"room", "kit", "fonts"}) Write(packaged, name, name);
    BundleWriter manifest("Android");
    manifest.Add("manifest", "BundleManifest", R"({"room": ["fonts", "kit"]})");
    manifest.Write(packaged + "/Android");

    // With false as the last argument the room itself is not cached, while the two it depends on
    // are. Capitals in the name make no difference.
    REQUIRE(manager.LoadAssetBundle("Room", true, false));
    CHECK(manager.HasCach_ab("kit"));
    CHECK(manager.HasCach_ab("fonts"));
    CHECK_FALSE(manager.HasCach_ab("room"));
    const auto room = manager.LoadBundle("room", true);
    // A reference to the room counts for what it depends on and not for the room: fonts stands at
    // 1, and kit is one lower because of the next line.
    manager.AddAssetBundleloadRef("ROOM");
    manager.SubBundleRef("kit");
    CHECK(room->refCount == 0);
    CHECK(manager.LoadBundle("fonts", true)->refCount == 1);
    CHECK(manager.LoadBundle("kit", true)->refCount == 0);
}

TEST_CASE_FIXTURE(Downloads, "every kind of asset comes out of the game's own bundles")
{
    Files::Folders folders = Files::Where();
    // The old folders are kept to be put back at the end. The fixture read its own paths before
    // the change, so its destructor does not delete the game's content.
    const Files::Folders before = folders;
    folders.packaged = PackedContent();
    Files::SetFolders(folders);
    Resources::SetFolders({PackedContent()});

    CHECK(manager.Load_Audio_From_Bundle("com_audio", "click"));
    CHECK(manager.LoadSpriteFromBundle("com_ui", "panel"));
    CHECK(manager.LoadTextrueFromBundle("icon_head_hero", "gunner"));
    Object& parent = Object::Create("parent");
    CHECK(manager.CopyFromBundle("com_ui", "bar", &parent)->Parent() == parent);
    CHECK(manager.Load_Scene_From_Bundle("Scene_Login", "login", false)->assetBundle);
    CHECK(manager.HasCach_ab("com_ui"));
    CHECK(JAssetBundleMgr::CreateLoaderGround()._loadedBunlde.empty());

    std::istringstream tables = JAssetBundleMgr::Decrypt_AndroidMemoryStream("com_data");
    CHECK(Bundle::FromStream(tables)->Name() == "com_data");
    // A missing file gives an empty result and not a failure.
    CHECK(JAssetBundleMgr::Decrypt_AndroidFileMemory("nothing").empty());

    Resources::SetFolders({});
    Files::SetFolders(before);
}

TEST_CASE_FIXTURE(Downloads, "unloading an unknown bundle claims its name")
{
    ExpectTrouble("there is no bundle");
    Write(packaged, "maps", "here");
    // Unloading a bundle that was never loaded returns false but leaves an entry without a bundle,
    // so the load below finds nothing although the file exists. The second unload removes that
    // entry.
    CHECK_FALSE(manager.UnLoad("maps", false));
    CHECK(TextIn("maps") == "none");
    CHECK(manager.UnLoad("maps", false));
    CHECK(TextIn("maps") == "here");
    CHECK(TextIn("missing") == "none");
}

TEST_CASE_FIXTURE(Downloads, "a scrambled file reads the same in parts of any size")
{
    std::vector<uint8_t> bytes(10000);
    // The values wrap at 256: byte 36 is 252 and byte 37 is 3.
    for (size_t i = 0; i < bytes.size(); ++i) bytes[i] = uint8_t(i * 7);
    const std::string path = updates + "/file";
    Files::CreateFolders(updates);
    auto written = bytes;
    // Write scrambles the caller's buffer in place, so a copy is passed, which then equals what is
    // in the file.
    JStream(path, std::ios::out).Write(written.data(), 0, written.size());
    CHECK(written != bytes);
    CHECK(Files::Read(path) == std::string(written.begin(), written.end()));

    for (const size_t part : {1, 999, 4096, 20000}) {
        // Each read may ask for a full part even at the end of the file, so the buffer has room
        // for one part more. The largest part is twice the whole file.
        std::vector<uint8_t> read(bytes.size() + part);
        JStream file(path);
        size_t end = 0;
        while (const size_t count = file.Read(read.data(), end, part)) end += count;
        read.resize(end);
        CHECK(read == bytes);
    }
}
