// The code patch that belongs to the backend's present version: from the last time, or from the region's server.
#include <sstream>

#include "account/login/LoginCheck.h"
#include "account/login/MyGmaeServerPath.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/net/Http.h"
#include "engine/services/Hotfix.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/SaveFile.h"
#include "engine/text/Hash.h"

namespace MyGame {

using namespace engine;

constexpr const char* patchFileName = "game.patch.bytes";  // its signature lies beside it, with ".sign" added

void LoginCheck::AddressLoad()
{
    markLogTime = SaveManager::GetLocalNowTime();
    downFix_changeCount = 0;
    StartRoutine(AddressLoadIE());
}

static void SetBytesToPatch(const std::string& bytes)
{
    std::istringstream patch(bytes);
    Hotfix::Load(patch, true);
}

Routine LoginCheck::AddressLoadIE()
{
    co_await Until([] { return BackendManager::me->serverCodeFixVersion.has_value(); });

    const auto patch = SaveFile::Load<std::string>("saveByte"), signature = SaveFile::Load<std::string>("saveByteSign");
    const std::string version = Preferences::GetText("myCodeVersion");
    Log("自己代码版本号:" + version);
    if (!patch.empty() && version == *BackendManager::me->serverCodeFixVersion &&
        IsSigned(patch, signature, patchKey)) {
        Log("热修复 : 无需");
        SetBytesToPatch(patch);
        AddressOver = true;
    } else {
        Log("热修复 : 等待");
        const RoutineHandle download = StartRoutine(C_DownLoadFile());
        co_await Ended(download);
    }
    BackendManager::me->SetUpVersion(OverLog_Fix());
}

// Whether a request has ended, or was silent for so long that another server may do better.
struct Patience {
    size_t received = 0;
    double lastHeard = RealTime();

    bool IsOver(const HttpRequest& request)
    {
        if (std::exchange(received, request.Body().size()) != request.Body().size()) lastHeard = RealTime();
        return request.HasEnded() || RealTime() - lastHeard > 8;
    }
};

// Goes on until the patch is there: without it nobody may play.
Routine LoginCheck::C_DownLoadFile()
{
    svrCodeURL = MyGmaeServerPath::svrUrl;
    while (true) {
        const std::string url = svrCodeURL + patchFileName;
        const HttpRequest length = HttpRequest::Head(url), signature = HttpRequest::Get(url + ".sign");
        Patience answer;
        co_await Until([&] { return answer.IsOver(length); });

        const bool b_answered = length.HasEnded() && !length.HasFailed();
        const std::string range = "bytes=0-" + length.Header("Content-Length");
        const HttpRequest patch = b_answered ? HttpRequest::Get(url, {{"Range", range}}) : HttpRequest();
        Patience arrival;
        co_await Until([&] { return arrival.IsOver(patch) && (!b_answered || signature.HasEnded()); });

        if (IsSigned(patch.Body(), signature.Body(), patchKey)) {
            FixOver(patch.Body(), signature.Body());
            co_return;
        }
        LogError("热修复 : " + url + " " + length.Error() + patch.Error());
        ChangeServer();
        co_await RealSeconds(1);
    }
}

void LoginCheck::ChangeServer()
{
    Log("更换为备份URL重新读取");
    ++downFix_changeCount;
    const bool b_first = svrCodeURL == MyGmaeServerPath::svrUrl;
    svrCodeURL = b_first ? MyGmaeServerPath::svrUrlBeifen : MyGmaeServerPath::svrUrl;
}

void LoginCheck::FixOver(const std::string& bytes, const std::string& signature)
{
    SetBytesToPatch(bytes);
    SaveFile::Save("saveByte", bytes);
    SaveFile::Save("saveByteSign", signature);
    Preferences::SetText("myCodeVersion", *BackendManager::me->serverCodeFixVersion);
    AddressOver = true;
    Log("热修复 : 完毕");
}

// For the report of versions; empty when nothing had to be fetched.
std::string LoginCheck::OverLog_Fix() const
{
    if (svrCodeURL.empty()) return "";
    const std::string host = svrCodeURL.substr(std::min<size_t>(8, svrCodeURL.size()), 6);
    return host + "|useTime=" + std::to_string(SaveManager::GetDifferTimeSecond(markLogTime)) +
           "|changeCount=" + std::to_string(downFix_changeCount);
}

}  // namespace MyGame
