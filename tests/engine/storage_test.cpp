#include <doctest/doctest.h>
#include <sys/stat.h>

#include "engine/core/Log.h"
#include "engine/full_disk.h"
#include "engine/storage/Credentials.h"
#include "engine/storage/Database.h"
#include "engine/storage/FileTroubles.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/SaveFile.h"
#include "testing.h"

using namespace engine;

static void Restart() { Files::SetFolders(Files::Where()); }

TEST_CASE("deleting all preferences leaves the save file whole, over a restart too")
{
    Preferences::SetInt("level", 7);
    Preferences::SetFloat("share", 0.1f);
    SaveFile::Save("count", -3);
    SaveFile::Save("name", "中'; DROP TABLE entries; --");
    SaveFile::Save("bytes", std::string("\0\xFF\0", 3));
    SaveFile::Save("list", std::vector{3, 1, 2});
    SaveFile::Save("on", std::map<int, bool>{{4, true}, {1, false}});
    Restart();
    CHECK(Preferences::GetInt("level") == 7);
    CHECK(Preferences::GetFloat("share") == 0.1f);
    CHECK(Preferences::GetText("level", "none") == "none");

    Preferences::DeleteAll();
    Restart();
    CHECK_FALSE(Preferences::Exists("level"));
    CHECK(Preferences::GetFloat("share", 2) == 2);
    CHECK(SaveFile::Load<int>("count") == -3);
    CHECK(SaveFile::Load<std::string>("name") == "中'; DROP TABLE entries; --");
    CHECK(SaveFile::Load<std::string>("bytes") == std::string("\0\xFF\0", 3));
    CHECK(SaveFile::Load<std::vector<int>>("list") == std::vector{3, 1, 2});
    CHECK(SaveFile::Load<std::map<int, bool>>("on") == std::map<int, bool>{{1, false}, {4, true}});
    SaveFile::Delete("list");
    Restart();
    CHECK(SaveFile::Keys() == std::vector<std::string>{"bytes", "count", "name", "on"});
}

TEST_CASE("a damaged store is set aside and told, never over an older copy")
{
    ExpectTrouble("save.db is damaged");
    const std::string path = Files::Where().data + "/save.db";
    for (const char* damage : {"this is no database at all, whatever its name says", ""}) {
        SaveFile::Save("count", 1);
        Restart();
        Files::Write(path, damage);
        FileTroubles::Clear();
        CHECK_FALSE(SaveFile::Exists("count"));
        CHECK(FileTroubles::First().value().kind == FileTrouble::settingsDamaged);
    }
    CHECK(Files::Read(path + ".damaged")->starts_with("this is no"));
    CHECK(Files::Length(path + ".damaged-2") == 0);
    FileTroubles::Clear();
}

TEST_CASE("a value that was changed on the disk counts as missing, and one of earlier versions is believed")
{
    ExpectTrouble("is damaged and counts as missing");
    const std::string path = Files::Where().data + "/save.db";
    Files::Write(path + ".new", "");  // of a start that was cut short
    SaveFile::Save("device", "abc");
    SaveFile::Save("count", 1);
    const auto change = [&](const char* sql) {
        Restart();
        Database(path).Run(sql);
    };
    change("UPDATE entries SET value = CAST('abd' AS BLOB) WHERE key = 'device'");
    CHECK_FALSE(SaveFile::Exists("device"));
    CHECK(SaveFile::Load<int>("count") == 1);

    change("ALTER TABLE entries DROP COLUMN digest");
    CHECK(SaveFile::Load<int>("count") == 1);
    change("UPDATE entries SET key = 'cound' WHERE key = 'count'");
    CHECK_FALSE(SaveFile::Exists("cound"));
    change("DELETE FROM entries");  // later cases would hear of the damage
}

TEST_CASE("a healthy store that cannot be written is left alone, and its values last in memory")
{
    ExpectTrouble("preferences.db");
    const std::string path = Files::Where().data + "/preferences.db";
    Preferences::SetInt("level", 7);
    Restart();
    FileTroubles::Clear();
    {
        const FullDisk full;
        CHECK(Preferences::GetInt("level") == 7);
        Preferences::SetInt("level", 8);
        CHECK(Preferences::GetInt("level") == 8);
    }
    CHECK(FileTroubles::First().value().path == path);
    CHECK_FALSE(Files::Exists(path + ".damaged"));

    Restart();
    CHECK(Preferences::GetInt("level") == 7);
    Preferences::DeleteAll();
    FileTroubles::Clear();
}

TEST_CASE("secrets are sealed under a key of this device")
{
    Credentials::Save("password", "correct horse");
    CHECK(Credentials::Load("password") == "correct horse");
    const std::string data = Files::Where().data;
    struct stat key {};
    REQUIRE(stat((data + "/device.key").c_str(), &key) == 0);
    CHECK((key.st_mode & 0777) == 0600);
    Restart();
    CHECK(Files::Read(data + "/credentials.db")->find("horse") == std::string::npos);

    Files::Delete(data + "/device.key");
    CHECK_FALSE(Credentials::Load("password"));
    Credentials::Delete("password");
}

TEST_CASE("a file name from outside stays in its folder")
{
    const std::string folder = Files::Where().cache;
    for (const char* bad : {"../x", "/etc/passwd", "a/../../x", "..", "a\\..\\x"})
        CHECK_THROWS_AS(Files::PathIn(folder, bad), Error);

    const std::string path = Files::PathIn(folder, "updates/a..b/../one.txt");
    CHECK(path == folder + "/updates/one.txt");
    CHECK(Files::Length(path) == -1);
    CHECK((Files::Write(path, "ab") && Files::Append(path, "c")));
    CHECK(Files::Read(path) == "abc");
    CHECK(Files::Length(path) == 3);
    CHECK(Files::ListFolders(folder) == std::vector<std::string>{"updates"});
    CHECK(Files::ListFiles(folder + "/updates") == std::vector<std::string>{"one.txt"});
    CHECK(Files::Delete(folder));
    CHECK_FALSE(Files::Read(path));
}
