/*
 * Compares the local list of content files with the server's and acts on the difference.
 * StartDownLoad is the entry for first tries and retries alike: while curStep is fetchList it runs
 * LoadSvrVersion, which on success sets the step to download and calls StartDownLoad again, and
 * that starts progress. There a different app version leads to AskForNewApp, equal file versions
 * end the matter, and otherwise the needed files are worked out and the player is asked, except on
 * a retry. co_load tells the watchdog CheckWait that a request for the list is still pending.
 */
#include "content/FileUpdateMgr.h"

#include "account/login/LoginCheck.h"
#include "account/login/MyGmaeServerPath.h"
#include "account/player/SaveManager.h"
#include "content/BundleManager.h"
#include "content/FileUpdateView.h"
#include "content/JAssetBundleMgr.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/net/Http.h"
#include "engine/services/Device.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Numbers.h"
#include "engine/text/Times.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

const engine::Class<FileUpdateMgr> FileUpdateMgr::listed =
    engine::Class<FileUpdateMgr>("FileUpdateMgr")
        .Field("view", &FileUpdateMgr::view)
        .Operation("retryBtnClick", &FileUpdateMgr::retryBtnClick);

constexpr const char *versionFile = "/FileCfg.json", *recordFile = "/UpdateRecordCfg.json";

void FileUpdateMgr::OnCreated() { svrUrl = MyGmaeServerPath::svrUrl; }

void FileUpdateMgr::StartDownLoad(bool retryDown)
{
    markTime = SaveManager::GetLocalNowTime();
    if (curStep == Step::fetchList) {
        view->title->text = LG::St("L_up_zhengzaicf");
        co_load = StartRoutine(LoadSvrVersion());
        return;
    }
    view->title->text = LG::St("L_up_zhengzaicl");
    // A retry replaces the earlier run, so that two of them do not write to the view and the files
    // at once.
    StopRoutine(tempCor);
    tempCor = StartRoutine(progress(retryDown));
}

void FileUpdateMgr::retryBtnClick()
{
    view->ShowRetry(false);
    StartDownLoad(true);
}

void FileUpdateMgr::retryDownload()
{
    // This ends an earlier progress and any waiting watchdog too, so nothing old can interfere
    // with the new start.
    StopAllRoutines();
    view->ShowReTryDownLoadFile(false);
    StartDownLoad(true);
}

std::string FileUpdateMgr::FileSaveDirectory() { return LoginCheck::FileSaveDirectory() + "/AssetBundles"; }

// Without a record file the value that JAssetBundleMgr holds stays as it is.
void FileUpdateMgr::LoadUpdateRecordCfg()
{
    const auto record = engine::Files::Read(FileSaveDirectory() + recordFile);
    if (record) JAssetBundleMgr::Instance().updateRecordCfg = json2Cfg(*record);
}

// The division is done in double to keep the fraction: 1536 bytes count as 1.5.
std::string FileUpdateMgr::bytes2KbStr(int64_t bytes) { return engine::PrintFixed(double(bytes) / 1024, 2) + "kb/s"; }

engine::Routine FileUpdateMgr::C_DownLoadFiles() { co_await engine::NextFrame(); }

// ---- the server's list

engine::Routine FileUpdateMgr::LoadSvrVersion()
{
    // The time makes the address new, so that no cache on the way answers with an old list.
    if (_serverFileCfgPPath.empty())
        _serverFileCfgPPath = svrUrl + "Android/FileCfg.json?=" + std::to_string(engine::LocalNow().ticks);
    engine::Log(_serverFileCfgPPath);
    const engine::HttpRequest list = engine::HttpRequest::Get(_serverFileCfgPPath);
    StartRoutine(CheckWait());
    do co_await engine::NextFrame();
    while (!list.HasEnded());

    // Cleared as soon as the answer is in; a watchdog that wakes later sees no pending request and
    // leaves the server as it is.
    co_load = {};
    LoginCheck::downCheckVersionLog = MyGmaeServerPath::MarkOf(svrUrl) +
                                      "|useTime=" + std::to_string(SaveManager::GetDifferTimeSecond(markTime)) +
                                      "|changeCount=" + std::to_string(downFix_changeCount);

    // A failed request is not parsed at all. It ends in the retries below, just like a list that
    // cannot be read.
    if (const auto read = list.HasFailed() ? std::nullopt : json2Cfg(list.Body())) {
        svrFileCfg = *read;
        curStep = Step::download;
        StartDownLoad(false);
        co_return;
    }
    engine::LogError("the list of files cannot be had: " + list.Error());
    constexpr int retries = 3;
    // With _retry at 0, 1 or 2 a new request starts at once; at 3 the count goes back to 0 and the
    // player gets the retry button.
    if (_retry < retries) {
        retryBtnClick();
        ++_retry;
    } else {
        _retry = 0;
        view->ShowRetry(true);
    }
}

// Each request has its watchdog, and none is stopped: an old one may meet a later request.
engine::Routine FileUpdateMgr::CheckWait()
{
    co_await engine::Seconds(8);
    ++downFix_changeCount;
    if (!co_load) co_return;

    // The slow request is stopped before another one starts, so that its late answer is not
    // handled as well.
    StopRoutine(co_load);
    // LoadSvrVersion builds an address only when this is empty; a kept one would lead to the old
    // server again.
    _serverFileCfgPPath.clear();
    engine::Log("更换为备份URL重新读取");  // asks the other server
    svrUrl = MyGmaeServerPath::OtherThan(svrUrl);
    co_load = StartRoutine(LoadSvrVersion());
}

// ---- what it asks for

static void ListDownloads() { BundleManager::me->GetPersistentDataPath_HaveFiles(FileUpdateMgr::FileSaveDirectory()); }

engine::Routine FileUpdateMgr::progress(bool retryDown)
{
    const VersionFileCfg local = LocalVersion();
    LoginCheck::me->SetServerVison(local.files_version);
    // Tested before the file versions: with another app version the lists of files are not
    // compared at all.
    if (local.app_version != svrFileCfg.app_version) {
        StartRoutine(AskForNewApp(local.app_version));
        co_return;
    }
    if (local.files_version == svrFileCfg.files_version) {
        engine::Log("无需更新");  // nothing to update
        view->title->text = "";
        // Nothing new was worked out in this run, so the record of the last update is taken from
        // the disk.
        LoadUpdateRecordCfg();
        view->load_value->SetValue(1);
        view->load_txPer->text = "100%";
        view->HidePannel();
        complete.Call();
        ListDownloads();
        co_return;
    }

    _needUpdateCfg = NeededFiles(svrFileCfg, local);
    if (!retryDown) {
        // The stored share that is done already is taken off the size, capped at 1 so that the
        // rest cannot fall below zero. With 40 needed and 0.25 stored, the panel shows 30.
        const float left = 1 - std::min(engine::Preferences::GetFloat("progressFileDown"), 1.f);
        // Reset before the panel opens, because a true left over from an earlier question would
        // end the wait below at once.
        view->b_goDownLoad = false;
        view->ShowPannel(engine::PrintFixed(Cal_updateSize_Mb(_needUpdateCfg) * left, 3));
        co_await engine::Until([this] { return view->b_goDownLoad; });
        view->title->text = "";
    }
    co_await engine::Ended(StartRoutine(C_DownLoadFiles()));
    co_await engine::Seconds(1);
    DownLoadOk_WriteCfg();

    const LoginCheck& login = *LoginCheck::me;
    // The divisor is at least 1, so a count of 0 does not divide by zero. A total of 6144 over 3
    // downloads gives 2048, printed as 2 kb/s.
    const int64_t speed = login._downLoadAllSpeed / std::max(login._downLoadCount, 1);
    LoginCheck::downUpdateLog = MyGmaeServerPath::MarkOf(svrUrl) + "|downSpeed=" + bytes2KbStr(speed) +
                                "|changeCount=" + std::to_string(downFix_changeCount);
}

// The list that came with the app stands in for one that was never downloaded. Without either, all files are new.
VersionFileCfg FileUpdateMgr::LocalVersion()
{
    const std::string path = FileSaveDirectory() + versionFile;
    // The folder has to exist before the packaged list can be written into it.
    engine::Files::CreateFolders(FileSaveDirectory());
    if (!engine::Files::Exists(path)) {
        const std::string packaged = engine::Files::Where().packaged + versionFile;
        const auto android_txt = engine::Files::Read(packaged);
        if (!android_txt)
            engine::Log("Not File_Exists_Android" + packaged);
        else if (!android_txt->empty())
            engine::Files::Write(path, *android_txt);
    }
    // Read after the copying, from the same path, so that a packaged list counts in this very
    // call. A missing file is parsed as empty text.
    const auto read = json2Cfg(engine::Files::Read(path).value_or(""));
    return read ? *read : VersionFileCfg{engine::Device::Application().version, {}, {}};
}

// Takes the version by value, because progress ends right after starting this routine and its
// local list goes with it.
engine::Routine FileUpdateMgr::AskForNewApp(std::string localVersion)
{
    engine::Log(localVersion + "!=服务器的" + svrFileCfg.app_version);  // is not the server's
    engine::Log("大版本不一致请到商店更新");                            // only the store can help
    // With the list gone, the next LocalVersion takes the packaged one again, which may then be
    // that of a newer app.
    engine::Files::Delete(FileSaveDirectory() + versionFile);
    engine::Log("localFileCfgPath删除！");  // deleted
    LoginCheck::me->ClearAllDwonLoadFiles();
    co_await engine::Seconds(3);
    co_await engine::Until([] { return !UIManager::openWait; });
    ListDownloads();
    view->ShowGotoAppStore();
}

void FileUpdateMgr::DownLoadOk_WriteCfg()
{
    // Storing the server's list as the local one is what lets the next start find equal versions
    // and skip the update.
    engine::Files::Write(FileSaveDirectory() + versionFile, PrintVersionFile(svrFileCfg));
    engine::Files::Write(FileSaveDirectory() + recordFile, PrintVersionFile(_needUpdateCfg));
    JAssetBundleMgr::Instance().updateRecordCfg = _needUpdateCfg;
    // Back to 0, so that the next update is shown with its full size.
    engine::Preferences::SetFloat("progressFileDown", 0);
    engine::Log("更新完成写入配置");  // the update is done and noted

    view->b_downLoadOver = true;
    view->UpdateComplete();
    view->HidePannel();
    // Read back from the disk, so that the version passed on is the one really stored.
    LoginCheck::me->SetServerVison(LocalVersion().files_version);
    ListDownloads();
    // Called last, so that listeners find the version set and the files listed.
    complete.Call();
}

}  // namespace MyGame
