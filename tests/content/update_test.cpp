// The downloader of the login scene with its real panel, against servers on this machine.
#include <algorithm>
#include <atomic>
#include <mutex>

#include "account/login/LoginCheck.h"
#include "account/login/MyGmaeServerPath.h"
#include "content/BundleManager.h"
#include "content/FileUpdateMgrMulHeader.h"
#include "content/FileUpdateView.h"
#include "content/JAssetBundleMgr.h"
#include "engine/WebServer.h"
#include "engine/services/Device.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Hash.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "play/played_game.h"

using namespace MyGame;
using namespace engine;

namespace {

constexpr const char *oldDay = "2030/01/05 10:12:00", *newDay = "2030/02/01 08:00:00";

// Size and hash are computed from the text given here. A test that serves another text under the
// same name therefore offers a damaged file.
VersionFileCfg Version(const char* app, const char* day, std::vector<std::pair<std::string, std::string>> files)
{
    VersionFileCfg version{app, day, {}};
    for (const auto& [name, text] : files) version.files.push_back({name, {int64_t(text.size()), Md5(text), ""}});
    return version;
}

struct Updating : PlayedGame {
    std::mutex answering;                       // two files come at a time, each on a thread of its own
    std::map<std::string, std::string> served;  // by path
    std::vector<std::string> asked;             // "GET path range"
    // The manner holds for one GET only; the one after it is answered soundly again.
    enum { sound, busy, silent, stalled } nextGet = sound;
    std::atomic<bool> b_over = false;
    // The server comes after the state its threads use, so it starts later and is destroyed
    // sooner.
    WebServer server{[this](const std::string& request, const WebServer::Send& send) { Answer(request, send); }};

    Ref<FileUpdateMgrMulHeader> updates;
    bool b_complete = false;

    Updating()
    {
        // The login scene has to run for a moment before its downloader can be found.
        Play("wait 0.2");
        updates = World::FindFirst<FileUpdateMgrMulHeader>();
        CHECK(updates->svrUrl == MyGmaeServerPath::svrUrl);
        updates->svrUrl = MyGmaeServerPath::svrUrl = server.Address();
        // Both addresses lead to this one server. Answer looks only at what follows "/Android/",
        // so the second offers the same files.
        MyGmaeServerPath::svrUrlBeifen = server.Address() + "second/";
        updates->complete.Add(*updates, [this] { b_complete = true; });
        updates->view->intit();
    }
    // Answers that hang wait for this flag, so it must be set before the server is destroyed.
    ~Updating() { b_over = true; }

    void Answer(const std::string& request, const WebServer::Send& send)
    {
        std::unique_lock lock(answering);
        const std::string path = request.substr(request.find("/Android/") + 9);
        const std::string name = path.substr(0, path.find_first_of(" ?"));
        const size_t range = request.find("bytes=");
        // The number after "bytes=" is where the rest of a file begins: "bytes=10-" gives 10,
        // because stoi stops at the dash. A request without a range starts at 0.
        const size_t from = range == request.npos ? 0 : size_t(std::stoi(request.substr(range + 6)));
        asked.push_back(request.substr(0, request.find(' ')) + " " + name + " " + std::to_string(from));
        if (!served.contains(name)) return send("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n");

        const std::string body = served[name].substr(from);
        const std::string head = "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n";
        // A HEAD request is answered before nextGet is taken, so it does not use up the manner
        // meant for a GET.
        if (request.starts_with("HEAD")) return send(head);
        const auto manner = std::exchange(nextGet, sound);
        if (manner == sound) return send(head + body);
        if (manner == busy) return send("HTTP/1.1 503 Busy\r\nContent-Length: 4\r\n\r\nbusy");
        // The head promises the whole length but the last byte is held back, so the client goes on
        // waiting.
        if (manner == stalled) send(head + body.substr(0, body.size() - 1));
        // The lock is given up before the endless wait, or no other request could be answered.
        lock.unlock();
        while (!b_over) std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }

    void Have(const std::string& name, const std::string& text)
    {
        Files::Write(FileUpdateMgr::FileSaveDirectory() + "/" + name, text);
    }
    void Offer(const VersionFileCfg& local, const VersionFileCfg& remote)
    {
        Have("FileCfg.json", PrintVersionFile(local));
        served["FileCfg.json"] = PrintVersionFile(remote);
    }
    std::string Downloaded(const std::string& name)
    {
        return Files::Read(FileUpdateMgr::FileSaveDirectory() + "/" + name).value_or("none");
    }
    bool Asked(const std::string& request)
    {
        // The server's threads add to this list while the test reads it.
        const std::lock_guard lock(answering);
        return std::ranges::count(asked, request) > 0;
    }
    void WaitFor(const char* name)
    {
        REQUIRE(Wait([&] { return IsOnScreen(*World::Find(name)); }));
    }
    void Press(const char* button)
    {
        WaitFor(button);
        Play("press " + std::string(button));
    }
    void WaitForEnd()
    {
        REQUIRE(Wait([&] { return b_complete; }));
    }
};

}  // namespace

TEST_CASE("a version file keeps its order, and one that leads out of its folder is refused")
{
    ExpectTrouble("outside its folder");
    struct {
        // The refused cases are a name that climbs out, a parent folder that does, an absolute
        // path, and text that is not JSON.
        const char* json;
        bool b_good;
    } cases[] = {
        {R"({"app_version":"1.0","files":{"icons":{"size":5,"md5":"a","fatherFolder":"x"},"art":{}}})", true},
        {R"({"files":{"../icons":{}}})", false},
        {R"({"files":{"icons":{"fatherFolder":".."}}})", false},
        {R"({"files":{"/etc":{}}})", false},
        {"no list", false},
    };
    for (const auto& [json, b_good] : cases) CHECK_MESSAGE(json2Cfg(json).has_value() == b_good, json);

    const auto version = json2Cfg(cases[0].json);
    CHECK(version->files[0].second.PathOf("icons") == "x/icons");
    CHECK(json2Cfg(PrintVersionFile(*version))->files == version->files);
}

TEST_CASE_FIXTURE(Updating, "an update fetches what has changed and goes on where it had stopped")
{
    const std::string large(1 << 20, 'n');
    served = {{"same", "as before"}, {"changed", large}, {"begun", "half of it is here"}};
    // The local list has "mine", which the server lacks, and does not have "begun", which the
    // server offers.
    Offer(Version("1.0", oldDay, {{"same", "as before"}, {"changed", "old"}, {"mine", "only here"}}),
          Version("1.0", newDay, {served.begin(), served.end()}));
    Have("changed", "old");
    // The stored hash tells which version a partial file belongs to. That of "changed" is of the
    // old text, so it is fetched from the start. That of "begun" is the one wanted, so its 10
    // bytes are kept and the request starts at 10.
    Preferences::SetText("fileMd5:changed", Md5("old"));
    Have("begun", "half of it");
    Preferences::SetText("fileMd5:begun", Md5("half of it is here"));
    Preferences::SetFloat("progressFileDown", 0.25f);

    updates->StartDownLoad(false);
    WaitFor("btn_okStartDownLoad");
    // The large file is 1 MB and the stored progress is 0.25, so three quarters are left to
    // announce.
    CHECK(World::Find("popTip")->Find("tx_des")->Get<Text>()->text.find("0.750MB") != std::string::npos);
    Play("gone btn_bigAnonymous 0.1");
    // Nothing is fetched until the player has agreed.
    CHECK_FALSE(Asked("GET changed 0"));
    Press("btn_okStartDownLoad");
    WaitForEnd();

    // The second pair of brackets keeps doctest from printing a megabyte of text if the check
    // fails.
    CHECK((Downloaded("changed") == large));
    CHECK(Downloaded("begun") == "half of it is here");
    CHECK(Asked("GET begun 10"));
    CHECK_FALSE(Asked("GET same 0"));
    CHECK(json2Cfg(Downloaded("FileCfg.json"))->files_version == newDay);
    // The record names only the two files that were fetched, and this is how the bundle manager
    // knows which ones to take from the downloads.
    CHECK(json2Cfg(Downloaded("UpdateRecordCfg.json"))->files.size() == 2);
    CHECK(JAssetBundleMgr::Instance().updateRecordCfg->files.size() == 2);
    CHECK(BundleManager::me->list_inUpdateDirectoryFiles.size() == 4);
    CHECK(LoginCheck::downUpdateLog.starts_with("27.0.0|downSpeed="));
    CHECK(updates->view->load_txPer->text == "100.0%");
    // The version shown is the new day in digits, time first: 08:00:00 and 2030/02/01 become
    // 080000-20300201.
    Play("until btn_bigAnonymous 1\nexpect tx_serverVersion = 080000-20300201");
}

TEST_CASE_FIXTURE(Updating, "a broken transfer keeps what was there, a damaged file goes, and the button tries again")
{
    ExpectTrouble("download failed");
    // The served text is as long as the promised one, so only its hash gives it away.
    served["icons"] = "right and wrong";
    Offer(Version("1.0", oldDay, {}), Version("1.0", newDay, {{"icons", "right and sound"}}));
    Have("icons", "right");
    updates->StartDownLoad(false);
    WaitFor("btn_okStartDownLoad");
    // The manner is set after the list has been checked, since that request is a GET too and would
    // use it up.
    nextGet = busy;
    Press("btn_okStartDownLoad");
    WaitFor("retryDownloadFileBtn");
    // The four bytes that came with the 503 must not be added to the file.
    CHECK(Downloaded("icons") == "right");

    Press("retryDownloadFileBtn");
    // The transfer now finishes with the wrong hash, so the whole file is deleted and the next try
    // starts afresh.
    REQUIRE(Wait([&] { return Downloaded("icons") == "none"; }));
    WaitFor("retryDownloadFileBtn");
    CHECK_FALSE(b_complete);

    served["icons"] = "right and sound";
    nextGet = silent;
    Press("retryDownloadFileBtn");
    Play("gone msgPanel 0.1");
    WaitFor("retryDownloadFileBtn");  // after ten seconds without a byte
    Press("retryDownloadFileBtn");
    Play("gone msgPanel 0.1");
    WaitForEnd();
    CHECK(Downloaded("icons") == "right and sound");
}

TEST_CASE_FIXTURE(Updating,
                  "a silent server gives way to the other, and a last byte that never comes is asked for again")
{
    served["icons"] = std::string(1000, 'x');
    Offer(Version("1.0", oldDay, {}), Version("1.0", newDay, {{"icons", served["icons"]}}));
    // Set before the start, this meets the request for the list of files, which then goes to the
    // second server.
    nextGet = silent;
    updates->StartDownLoad(false);
    WaitFor("btn_okStartDownLoad");
    CHECK(updates->svrUrl == MyGmaeServerPath::svrUrlBeifen);
    CHECK(LoginCheck::downCheckVersionLog.ends_with("|changeCount=1"));

    nextGet = stalled;
    Press("btn_okStartDownLoad");
    WaitForEnd();
    // Of 1000 bytes 999 had arrived, so the download goes on with the last one.
    CHECK(Asked("GET icons 999"));
}

TEST_CASE_FIXTURE(Updating, "without news nothing is fetched")
{
    // The lists differ but the day is the same, and the day alone decides whether there is news.
    Offer(Version("1.0", oldDay, {}), Version("1.0", oldDay, {{"icons", "x"}}));
    updates->StartDownLoad(false);
    WaitForEnd();
    CHECK(updates->view->load_txPer->text == "100%");
    CHECK(asked.size() == 1);
}

TEST_CASE_FIXTURE(Updating,
                  "the check is repeated three times before the player is asked; a newer app leads to the store")
{
    ExpectTrouble("the list of files cannot be had");
    updates->StartDownLoad(false);
    WaitFor("retryBtn");
    // The server has no list yet, so the first check and its three repeats fail before the player
    // sees the button.
    CHECK(asked.size() == 4);

    // The link opener captures nothing, so it needs a static variable to write to.
    static std::string opened;
    Device::SetLinkOpener([](const std::string& address) { opened = address; });
    Offer(Version("1.0", oldDay, {}), Version("2.0", newDay, {{"icons", "x"}}));
    Have("maps/old", "old");
    Press("retryBtn");
    Press("gotoAppStoreBtn");
    CHECK(opened == MyGmaeServerPath::StoreURL());
    // The way to the store also clears the downloads, files in subfolders included.
    CHECK(Downloaded("FileCfg.json") == "none");
    CHECK(Downloaded("maps/old") == "none");
    Device::SetLinkOpener(nullptr);
}
