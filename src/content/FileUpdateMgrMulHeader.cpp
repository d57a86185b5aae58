#include "content/FileUpdateMgr.h"
#include "content/FileUpdateView.h"
#include "engine/core/Log.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Hash.h"
#include "engine/text/Numbers.h"

namespace MyGame {

void FileUpdateMgr::retryDownload()
{
    StopAllRoutines();
    StartRoutine(progress(true));
}

engine::Routine FileUpdateMgr::C_DownLoadFiles(VersionFileCfg needed)
{
    constexpr int atOnce = 2;
    const int64_t allSize = SizeOf(needed);
    waitFiles.clear();
    for (const auto& [name, file] : needed.files) waitFiles.push_back(name);
    download_bytes = 0;
    transfers = 0;
    b_failed = false;
    const engine::RoutineHandle speed = StartRoutine(CountSpeed());

    float savedShare = 0;
    bool b_nearEnd = false;
    for (;;) {
        while (transfers < atOnce && !waitFiles.empty() && !b_failed) {
            const std::string name = waitFiles.back();
            waitFiles.pop_back();
            StartRoutine(C_DownLoadFile(name, needed.files.at(name)));
        }
        const float share = allSize ? float(download_bytes) / float(allSize) : 1;
        view->ShowProgress(share, engine::PrintFixed(download_bytes / 1e6, 3) + "MB/" +
                                      engine::PrintFixed(allSize / 1e6, 3) + "MB (" + s_donwloadSpeed + ")");
        if (transfers == 0) break;

        if (share >= savedShare + 0.02f) {
            savedShare = share;
            engine::Preferences::SetFloat("progressFileDown", share);
        }
        if (share > 0.99f && !b_nearEnd) {
            b_nearEnd = true;
            Delay(5, [this] { RestartStalled(); });
        }
        co_await engine::EndOfFrame();
    }
    StopRoutine(speed);
}

// The last bytes of a download may never come.
void FileUpdateMgr::RestartStalled()
{
    if (transfers == 0 || b_failed) return;
    engine::Log("强制断点重下!!!!!!!");
    retryDownload();
}

engine::Routine FileUpdateMgr::C_DownLoadFile(std::string name, FileInFoForUpdate file)
{
    ++transfers;
    const std::string path = engine::Files::PathIn(FileSaveDirectory(), file.PathOf(name));
    const std::string address = usedUrl + "Android/" + file.PathOf(name);

    // What is there may be the beginning of another version.
    const std::string begunKey = "fileMd5:" + name;
    const std::string begun = engine::Preferences::GetText(begunKey);
    if (!begun.empty() && begun != file.md5) engine::Files::Delete(path);
    engine::Preferences::SetText(begunKey, file.md5);

    const int64_t there = std::max<int64_t>(engine::Files::Length(path), 0);
    download_bytes += there;
    if (engine::Md5OfFile(path) == file.md5) {
        --transfers;
        co_return;
    }

    const engine::HttpRequest head = engine::HttpRequest::Head(address);
    co_await engine::Until([&] { return head.HasEnded(); });
    int64_t length = 0;
    bool b_arrived = !head.HasFailed() && engine::ReadNumber(head.Header("Content-Length"), length);
    if (b_arrived && there < length) {
        const engine::HttpRequest rest = engine::HttpRequest::Get(
            address, {{"Range", "bytes=" + std::to_string(there) + "-" + std::to_string(length)}});
        for (size_t written = 0;;) {
            const std::string_view fresh = std::string_view(rest.Body()).substr(written);
            if (!fresh.empty()) engine::Files::Append(path, fresh);
            written += fresh.size();
            download_bytes += int64_t(fresh.size());
            receivedBytes += int64_t(fresh.size());
            if (rest.HasEnded()) break;
            co_await engine::NextFrame();
        }
        b_arrived = !rest.HasFailed();
    }

    --transfers;
    if (b_arrived && engine::Md5OfFile(path) == file.md5) co_return;
    if (b_arrived) engine::Files::Delete(path);  // complete, but wrong
    engine::LogError("download failed: " + address);
    b_failed = true;
    view->ShowReTryDownLoadFile(true);
}

std::string FileUpdateMgr::PrintSpeed(double bytesPerSecond)
{
    return engine::PrintFixed(bytesPerSecond / 1024, 2) + "kb/s";
}

engine::Routine FileUpdateMgr::CountSpeed()
{
    for (;;) {
        const auto received = double(std::exchange(receivedBytes, 0));
        allSpeeds += received;
        ++speedSamples;
        s_donwloadSpeed = PrintSpeed(received);
        co_await engine::Seconds(1);
    }
}

}  // namespace MyGame
