#include "content/FileUpdateMgr.h"

#include "content/FileUpdateView.h"
#include "content/JAssetBundleMgr.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/net/Http.h"
#include "engine/services/Device.h"
#include "engine/services/LocalisedString.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Numbers.h"
#include "engine/text/Times.h"

namespace MyGame {

std::string FileUpdateMgr::downCheckVersionLog;
std::string FileUpdateMgr::downUpdateLog;
engine::Callback<std::string> FileUpdateMgr::Action_SetServerVison;

const engine::Class<FileUpdateMgr> FileUpdateMgr::listed =
    engine::Class<FileUpdateMgr>("FileUpdateMgr")
        .Field("view", &FileUpdateMgr::view)
        .Operation("retryBtnClick", &FileUpdateMgr::retryBtnClick);

constexpr const char *versionFile = "/FileCfg.json", *recordFile = "/UpdateRecordCfg.json";

std::string FileUpdateMgr::FileSaveDirectory() { return engine::Files::Where().data + "/AssetBundles"; }

// ---- the server's list

void FileUpdateMgr::StartDownLoad()
{
    if (usedUrl.empty()) usedUrl = svrUrl;
    view->SetTitle("L_up_zhengzaicf");
    co_load = StartRoutine(LoadSvrVersion());
}

void FileUpdateMgr::retryBtnClick()
{
    view->ShowRetry(false);
    StartDownLoad();
}

// Tells the servers apart in the reports.
static std::string MarkOf(const std::string& address) { return address.size() > 8 ? address.substr(8, 6) : ""; }

engine::Routine FileUpdateMgr::LoadSvrVersion()
{
    // The time makes every address new, so that nobody on the way answers with an old list.
    const engine::HttpRequest list =
        engine::HttpRequest::Get(usedUrl + "Android/FileCfg.json?=" + std::to_string(engine::LocalNow().ticks));
    const double begun = engine::RealTime();
    Delay(8, [this] { ChangeServer(); });
    co_await engine::Until([&] { return list.HasEnded(); });
    co_load = {};
    downCheckVersionLog = MarkOf(usedUrl) + "|useTime=" + std::to_string(int(engine::RealTime() - begun)) +
                          "|changeCount=" + std::to_string(downFix_changeCount);

    const auto read = list.HasFailed() ? std::nullopt : ReadVersionFile(list.Body());
    if (read) {
        svrFileCfg = *read;
        StartRoutine(progress(false));
        co_return;
    }
    engine::LogError("the list of files cannot be had: " + list.Error());
    constexpr int retries = 3;
    if (_retry++ < retries) {
        StartDownLoad();
    } else {
        _retry = 0;
        view->ShowRetry(true);
    }
}

void FileUpdateMgr::ChangeServer()
{
    ++downFix_changeCount;
    if (!co_load) return;
    engine::Log("更换为备份URL重新读取");
    StopRoutine(co_load);
    usedUrl = usedUrl == svrUrl ? svrUrlBeifen : svrUrl;
    co_load = StartRoutine(LoadSvrVersion());
}

// ---- what it asks for

engine::Routine FileUpdateMgr::progress(bool retryDown)
{
    view->SetTitle("L_up_zhengzaicl");
    const VersionFileCfg local = LocalVersion();
    Action_SetServerVison(local.files_version);
    if (local.app_version != svrFileCfg.app_version) {
        AskForNewApp(local);
        co_return;
    }
    if (local.files_version == svrFileCfg.files_version) {
        engine::Log("无需更新");
        view->SetTitle("");
        LoadUpdateRecordCfg();
        view->ShowProgress(1, "");
        view->HidePannel();
        complete.Call();
        co_return;
    }

    const VersionFileCfg needed = NeededFiles(svrFileCfg, local);
    if (!retryDown) {
        const float left = 1 - std::min(engine::Preferences::GetFloat("progressFileDown"), 1.f);
        view->ShowPannel(engine::PrintFixed(float(SizeOf(needed)) / 1048576 * left, 3));
        co_await engine::Until([this] { return view->b_goDownLoad; });
    }
    view->SetTitle("");
    co_await engine::Ended(StartRoutine(C_DownLoadFiles(needed)));
    if (b_failed) co_return;  // the player is asked to try again
    co_await engine::Seconds(1);
    Finish(needed);
}

// The list that came with the app stands in for one that was never downloaded.
VersionFileCfg FileUpdateMgr::LocalVersion() const
{
    const std::string path = FileSaveDirectory() + versionFile;
    if (!engine::Files::Exists(path))
        if (const auto packaged = engine::Files::Read(engine::Files::Where().packaged + versionFile))
            engine::Files::Write(path, *packaged);
    const auto read = ReadVersionFile(engine::Files::Read(path).value_or(""));
    return read ? *read : VersionFileCfg{engine::Device::Application().version, {}, {}};
}

void FileUpdateMgr::AskForNewApp(const VersionFileCfg& local)
{
    engine::Log(local.app_version + "!=服务器的" + svrFileCfg.app_version);
    engine::Log("大版本不一致请到商店更新");
    engine::Files::Delete(FileSaveDirectory());
    view->ShowGotoAppStore();
}

void FileUpdateMgr::Finish(const VersionFileCfg& fetched)
{
    engine::Files::Write(FileSaveDirectory() + versionFile, PrintVersionFile(svrFileCfg));
    engine::Files::Write(FileSaveDirectory() + recordFile, PrintVersionFile(fetched));
    LoadUpdateRecordCfg();
    engine::Preferences::SetFloat("progressFileDown", 0);
    engine::Log("更新完成写入配置");
    view->UpdateComplete();
    Action_SetServerVison(svrFileCfg.files_version);
    complete.Call();
    downUpdateLog = MarkOf(usedUrl) + "|downSpeed=" + PrintSpeed(speedSamples ? allSpeeds / speedSamples : 0) +
                    "|changeCount=" + std::to_string(downFix_changeCount);
}

// Tells the other bundle manager which bundles lie among the downloads.
void FileUpdateMgr::LoadUpdateRecordCfg()
{
    const auto record = engine::Files::Read(FileSaveDirectory() + recordFile);
    if (record) JAssetBundleMgr::Instance().updateRecordCfg = ReadVersionFile(*record);
}

}  // namespace MyGame
