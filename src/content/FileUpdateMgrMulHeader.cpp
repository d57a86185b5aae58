/*
 * Fetches the files listed in _needUpdateCfg over HTTP and keeps the panel informed meanwhile.
 * C_DownLoadFiles fills the waiting list, starts the first transfers and then watches the counters
 * once per frame. Each transfer that ends well takes the next name off the list, so the transfers
 * keep themselves going. They share missingFiles, download_bytes and download_Speed with the
 * routines that show progress and speed. A failure only sets flags: OnFrame passes it on to the
 * panel, and missingFiles stays above 0, so the run does not end.
 */
#include "content/FileUpdateMgrMulHeader.h"

#include "account/login/LoginCheck.h"
#include "content/FileUpdateView.h"
#include "content/Patience.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Hash.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

namespace MyGame {

const engine::Class<FileUpdateMgrMulHeader> FileUpdateMgrMulHeader::listed =
    engine::Class<FileUpdateMgrMulHeader>("FileUpdateMgrMulHeader")
        .Field("view", &FileUpdateMgrMulHeader::view)
        .Operation("retryBtnClick", &FileUpdateMgrMulHeader::retryBtnClick);

void FileUpdateMgrMulHeader::OnFrame()
{
    // The exchange clears the flag while reading it, so two transfers that fail in the same frame
    // bring up one message.
    if (std::exchange(_showReTryDownLoadFileFail, false))
        view->ShowReTryDownLoadFile(true, *this, &FileUpdateMgr::retryDownload);
}

// ---- all files

engine::Routine FileUpdateMgrMulHeader::C_DownLoadFiles()
{
    engine::Log("多携程 断点续传模式 下载");  // several at a time, resumable
    download_bytes = 0;
    b_failed = false;
    waitFiles.clear();
    for (const auto& [name, file] : _needUpdateCfg.files) waitFiles.push_back(name);
    // The counters have to stand before the first transfer starts, since a transfer adds to
    // download_bytes and lowers missingFiles as it goes.
    missingFiles = int(waitFiles.size());
    allSize_bytes = Cal_updateSize_Bytes(_needUpdateCfg);

    for (int i = 0; i < max_sameDownLoad; ++i) StartNextFile();
    const engine::RoutineHandle speed = StartRoutine(CountSpeed());

    // The share is stored about every 2 percent and not on every frame. mark moves one step per
    // frame, so a run that resumes at 0.10 stores on about five frames in a row until mark has
    // caught up.
    constexpr float saveEvery = 0.02f;
    float mark = saveEvery;
    engine::RoutineHandle watchdog;
    do {
        co_await engine::EndOfFrame();
        // With a total of 0 bytes the share is 1, which avoids a division by zero. The loop body
        // still runs once when the list is empty.
        const float share = allSize_bytes ? float(download_bytes) / float(allSize_bytes) : 1;
        ShowProgress(share);
        if (share >= mark) {
            mark += saveEvery;
            engine::Preferences::SetFloat("progressFileDown", share);
        }
        // Started once per run: the handle is set from then on, though the share stays above 0.99
        // for many frames.
        if (share > 0.99f && !watchdog) watchdog = StartRoutine(RestartStalled());
    } while (missingFiles > 0);
    StopRoutine(speed);
    StopRoutine(watchdog);
}

void FileUpdateMgrMulHeader::ShowProgress(float share)
{
    constexpr int64_t megabyte = 1'000'000;
    const int64_t wholeMegabytes = allSize_bytes / megabyte;
    view->load_value->SetValue(share);
    // The share can pass 1, because download_bytes counts what really lies on the device or
    // arrives, while the total comes from the list. Only the printed percentage is capped.
    view->load_txPer->text = engine::PrintFixed(std::min(share * 100, 100.f), 1) + "%";
    view->curFile->text = engine::PrintFixed(double(download_bytes) / megabyte, 3) + "MB/" +
                          engine::PrintFixed(double(wholeMegabytes), 3) + "MB (" + s_donwloadSpeed + ")";
}

engine::Routine FileUpdateMgrMulHeader::CountSpeed()
{
    for (;;) {
        ++LoginCheck::me->_downLoadCount;
        // Has to come before the exchange below, which sets download_Speed back to 0 for the next
        // second.
        LoginCheck::me->_downLoadAllSpeed += download_Speed;
        s_donwloadSpeed = bytes2KbStr(std::exchange(download_Speed, 0));
        co_await engine::Seconds(1);
    }
}

// The last bytes of a download may never come.
engine::Routine FileUpdateMgrMulHeader::RestartStalled()
{
    co_await engine::Seconds(5);
    // After a failure the retry button is the player's to press, so nothing is restarted here.
    if (view->b_downLoadOver || b_failed) co_return;
    engine::Log("强制断点重下!!!!!!!");  // resumes by force
    retryDownload();
}

// ---- one file

void FileUpdateMgrMulHeader::StartNextFile()
{
    if (waitFiles.empty()) return;
    // A copy, because pop_back destroys the string in the list.
    const std::string name = waitFiles.back();
    waitFiles.pop_back();
    engine::Log("剩余需要更新数量：" + std::to_string(waitFiles.size()));  // files left
    StartRoutine(C_DownLoadFile(*_needUpdateCfg.Find(name), name));
}

// What is there may be the beginning of another version.
static void DeleteOtherVersion(const std::string& path, const std::string& file_name, const std::string& md5)
{
    const std::string begunKey = "fileMd5:" + file_name;
    const std::string begun = engine::Preferences::GetText(begunKey);
    if (!begun.empty() && begun != md5) engine::Files::Delete(path);
    engine::Preferences::SetText(begunKey, md5);
}

engine::Routine FileUpdateMgrMulHeader::C_DownLoadFile(FileInFoForUpdate file, std::string file_name)
{
    const std::string path = engine::Files::PathIn(FileSaveDirectory(), file.PathOf(file_name));
    const std::string address = svrUrl + "Android/" + file.PathOf(file_name);
    // Must come before the file is measured or appended to; otherwise the rest of the new version
    // would be joined to the beginning of an old one.
    DeleteOtherVersion(path, file_name, file.md5);
    if (engine::MD5File(path) == file.md5) {
        // Nothing is transferred for a file that is already right, so its listed size is added to
        // keep the share correct.
        download_bytes += file.size;
        SingleFileDwonLoadComplete();
        co_return;
    }

    const engine::HttpRequest head = engine::HttpRequest::Head(address);
    Patience patience;
    co_await engine::Until([&] { return head.HasEnded() || patience.IsOver(head); });
    int64_t length = 0;
    if (head.HasFailed() || !engine::ReadNumber(head.Header("Content-Length"), length)) {
        Fail(head.Error(), address);
        co_return;
    }

    engine::Files::Append(path, "");
    // A negative length counts as 0, so it reaches neither the progress nor the Range header. With
    // 400 of 1000 bytes there, the request below asks for bytes=400-1000.
    const int64_t there = std::max<int64_t>(engine::Files::Length(path), 0);
    download_bytes += there;
    if (there < length) {
        const engine::HttpRequest rest = engine::HttpRequest::Get(
            address, {{"Range", "bytes=" + std::to_string(there) + "-" + std::to_string(length)}});
        // The second request gets its own patience; the time spent on the first does not count
        // against it.
        patience = {};
        for (size_t written = 0; !rest.HasEnded();) {
            co_await engine::NextFrame();
            if (patience.IsOver(rest)) co_return Fail("no answer", address);
            if (rest.Status() >= 400) continue;  // the body is the server's excuse

            const std::string_view arrived = rest.Body();
            // Body() holds all that has arrived so far, so only the part after `written` is new.
            // If it grows from 300 to 500 bytes, the last 200 are appended.
            Keep(path, arrived.substr(written));
            written = arrived.size();
        }
        if (rest.HasFailed()) {
            Fail(rest.Error(), address);
            co_return;
        }
    }

    if (engine::MD5File(path) != file.md5) {
        // A file with wrong content is removed so that the next try begins at 0. After a broken
        // connection the file stays, and the next try goes on from its end.
        engine::Files::Delete(path);
        Fail("wrong MD5", address);
        co_return;
    }
    SingleFileDwonLoadComplete();
}

void FileUpdateMgrMulHeader::Keep(const std::string& path, std::string_view fresh)
{
    if (!fresh.empty()) engine::Files::Append(path, fresh);
    download_bytes += int64_t(fresh.size());
    download_Speed += int64_t(fresh.size());
}

void FileUpdateMgrMulHeader::SingleFileDwonLoadComplete()
{
    --missingFiles;
    // While a failure is still waiting for OnFrame, no further file is started.
    if (!_showReTryDownLoadFileFail) StartNextFile();
}

void FileUpdateMgrMulHeader::Fail(const std::string& error, const std::string& address)
{
    engine::LogError("download failed: " + error + " " + address);
    _showReTryDownLoadFileFail = b_failed = true;
}

}  // namespace MyGame
