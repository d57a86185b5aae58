#include <doctest/doctest.h>

#include <algorithm>
#include <mutex>
#include <thread>

#include "content/FileUpdateMgr.h"
#include "content/FileUpdateView.h"
#include "content/JAssetBundleMgr.h"
#include "engine/WebServer.h"
#include "engine/core/World.h"
#include "engine/services/Device.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Hash.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "testing.h"

using namespace MyGame;
using namespace engine;

namespace {

constexpr const char *oldDay = "2030/01/05 10:12:00", *newDay = "2030/02/01 08:00:00";

VersionFileCfg Version(const char* app, const char* day, std::map<std::string, std::string> files)
{
    VersionFileCfg version{app, day, {}};
    for (const auto& [name, text] : files) version.files[name] = {int64_t(text.size()), Md5(text), ""};
    return version;
}

// An update server with some files, and a downloader whose panel says yes to everything.
struct Updating {
    std::map<std::string, std::string> served;  // by path
    std::vector<std::string> asked;             // "GET path range"
    std::mutex answering;                       // two files come at a time, each on a thread of its own
    WebServer server{[this](const std::string& request, const WebServer::Send& send) { Answer(request, send); }};

    FileUpdateMgr* updates = nullptr;
    FileUpdateView* view = nullptr;
    bool b_complete = false;

    Updating()
    {
        World::Reset();
        Preferences::DeleteAll();
        Files::Delete(FileUpdateMgr::FileSaveDirectory());

        Object& panel = Object::CreateUI("panel");
        panel.SetActive(false);
        view = &panel.Add<FileUpdateView>();
        const auto make = [&]<class T>(Ref<T>& part) { part = Object::CreateUI("part", &panel).Add<T>(); };
        for (Ref<Text>* text : {&view->load_txPer, &view->title, &view->tx_des, &view->curFile, &view->msgText})
            make(*text);
        for (Ref<Button>* button :
             {&view->retryBtn, &view->gotoAppStoreBtn, &view->retryDownloadFileBtn, &view->btn_okStartDownLoad})
            make(*button);
        make(view->load_value);
        for (Ref<Object>* group : {&view->panel, &view->msgPanel, &view->popTip, &view->barTip})
            *group = Object::CreateUI("group", &panel);
        panel.SetActive(true);

        updates = &Object::Create("updates").Add<FileUpdateMgr>();
        updates->svrUrl = updates->svrUrlBeifen = server.Address();
        updates->view = *view;
        updates->complete.Add(*updates, [this] { b_complete = true; });
    }

    void Answer(const std::string& request, const WebServer::Send& send)
    {
        const std::lock_guard lock(answering);
        const std::string path = request.substr(request.find("/Android/") + 9);
        const std::string name = path.substr(0, path.find_first_of(" ?"));
        const size_t range = request.find("bytes=");
        const size_t from = range == request.npos ? 0 : size_t(std::stoi(request.substr(range + 6)));
        asked.push_back(request.substr(0, request.find(' ')) + " " + name + " " + std::to_string(from));
        if (!served.contains(name)) return send("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n");
        const std::string body = served[name].substr(from);
        send("HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
             (request.starts_with("HEAD") ? "" : body));
    }
    void Have(const VersionFileCfg& version)
    {
        Files::Write(FileUpdateMgr::FileSaveDirectory() + "/FileCfg.json", PrintVersionFile(version));
    }
    std::string Downloaded(const std::string& name)
    {
        return Files::Read(FileUpdateMgr::FileSaveDirectory() + "/" + name).value_or("none");
    }
    template <class Condition>
    void RunUntil(Condition condition)
    {
        for (int frames = 0; !condition() && frames < 2000; ++frames) {
            World::Frame(0.02);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        REQUIRE(condition());
    }
    bool Asked(const std::string& request)
    {
        const std::lock_guard lock(answering);
        return std::ranges::count(asked, request) > 0;
    }
};

}  // namespace

TEST_CASE("a version file that leads out of its folder is refused")
{
    ExpectTrouble("outside its folder");
    struct {
        const char* json;
        bool b_good;
    } cases[] = {
        {R"({"app_version":"1.0","files_version":"","files":{"icons":{"size":5,"md5":"a","fatherFolder":"x"}}})", true},
        {R"({"files":{"../icons":{}}})", false},
        {R"({"files":{"icons":{"fatherFolder":".."}}})", false},
        {R"({"files":{"/etc":{}}})", false},
        {"no list", false},
    };
    for (const auto& [json, b_good] : cases) CHECK_MESSAGE(ReadVersionFile(json).has_value() == b_good, json);

    const auto version = ReadVersionFile(cases[0].json);
    CHECK(version->files.at("icons").PathOf("icons") == "x/icons");
    CHECK(ReadVersionFile(PrintVersionFile(*version))->files == version->files);
}

TEST_CASE_FIXTURE(Updating, "an update fetches what has changed and goes on where it had stopped")
{
    served = {{"same", "as before"}, {"changed", "new text"}, {"begun", "half of it is here"}};
    served["FileCfg.json"] = PrintVersionFile(Version("1.0", newDay, served));
    Have(Version("1.0", oldDay, {{"same", "as before"}, {"changed", "old"}, {"mine", "only here"}}));
    Files::Write(FileUpdateMgr::FileSaveDirectory() + "/changed", "old");
    Preferences::SetText("fileMd5:changed", Md5("old"));
    Files::Write(FileUpdateMgr::FileSaveDirectory() + "/begun", "half of it");
    Preferences::SetText("fileMd5:begun", Md5("half of it is here"));

    updates->StartDownLoad();
    RunUntil([&] { return view->btn_okStartDownLoad->object->IsActiveSelf(); });
    CHECK_FALSE(Asked("GET changed 0"));
    view->BtnOKGoDownLoad();
    RunUntil([&] { return b_complete; });

    CHECK(Downloaded("changed") == "new text");
    CHECK(Downloaded("begun") == "half of it is here");
    CHECK(Asked("GET begun 10"));
    CHECK_FALSE(Asked("GET same 0"));
    CHECK(ReadVersionFile(Downloaded("FileCfg.json"))->files_version == newDay);
    CHECK(ReadVersionFile(Downloaded("UpdateRecordCfg.json"))->files.size() == 2);
    CHECK(JAssetBundleMgr::Instance().updateRecordCfg->files.size() == 2);
}

TEST_CASE_FIXTURE(Updating, "a file that arrives damaged is deleted and can be fetched again")
{
    ExpectTrouble("download failed");
    served["FileCfg.json"] = PrintVersionFile(Version("1.0", newDay, {{"icons", "right"}}));
    served["icons"] = "wrong";
    Have(Version("1.0", oldDay, {}));
    updates->StartDownLoad();
    RunUntil([&] { return view->btn_okStartDownLoad->object->IsActiveSelf(); });
    view->BtnOKGoDownLoad();
    RunUntil([&] { return view->retryDownloadFileBtn->object->IsActiveSelf(); });
    CHECK(Downloaded("icons") == "none");
    CHECK_FALSE(b_complete);

    served["icons"] = "right";
    updates->retryDownload();
    RunUntil([&] { return b_complete; });
    CHECK(Downloaded("icons") == "right");
}

TEST_CASE_FIXTURE(Updating, "without news nothing is fetched; a newer app throws the old files away")
{
    served["FileCfg.json"] = PrintVersionFile(Version("1.0", oldDay, {{"icons", "x"}}));
    Have(Version("1.0", oldDay, {}));
    updates->StartDownLoad();
    RunUntil([&] { return b_complete; });
    CHECK(view->load_txPer->text == "100%");
    CHECK(asked.size() == 1);

    served["FileCfg.json"] = PrintVersionFile(Version("2.0", newDay, {{"icons", "x"}}));
    updates->StartDownLoad();
    RunUntil([&] { return view->gotoAppStoreBtn->object->IsActiveSelf(); });
    CHECK(Downloaded("FileCfg.json") == "none");
}

TEST_CASE_FIXTURE(Updating, "the check is repeated three times before the player is asked")
{
    ExpectTrouble("the server answered 404");
    updates->StartDownLoad();
    RunUntil([&] { return view->retryBtn->object->IsActiveSelf(); });
    CHECK(asked.size() == 4);
}
