// The code patch that belongs to the backend's present version: from the last time, or from the region's server.
// Its publisher's signature lies beside it, with ".sign" added to the name.
#include <sstream>

#include "account/login/LoginCheck.h"
#include "account/login/MyGmaeServerPath.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "content/Patience.h"
#include "engine/core/Log.h"
#include "engine/net/Http.h"
#include "engine/services/Hotfix.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/SaveFile.h"
#include "engine/text/Hash.h"
#include "engine/text/Numbers.h"

namespace MyGame {

using namespace engine;

std::string LoginCheck::FileSaveDirectory() { return Files::Where().data; }

void LoginCheck::AddressLoad()
{
    MarkLog_Fix();
    downFix_changeCount = 0;
    StartRoutine(AddressLoadIE());
}

void LoginCheck::MarkLog_Fix() { markLogTime = SaveManager::GetLocalNowTime(); }

Routine LoginCheck::AddressLoadIE()
{
    co_await Until([] { return BackendManager::me->serverCodeFixVersion.has_value(); });

    const auto patch = SaveFile::Load<std::string>("saveByte"), signature = SaveFile::Load<std::string>("saveByteSign");
    const std::string version = Preferences::GetText("myCodeVersion");
    Log("自己代码版本号:" + version);  // the version that is here
    if (patch.empty() || version != *BackendManager::me->serverCodeFixVersion ||
        !IsSigned(patch, signature, patchKey)) {
        Log("热修复 : 等待");  // waits for the patch
        co_load = StartRoutine(C_DownLoadFile(patchFileName));
        co_return;
    }
    Log("热修复 : 无需");  // nothing to fetch
    AddressOver = true;
    SetBytesToPatch(patch);
    BackendManager::me->SetUpVersion(OverLog_Fix());
}

// One attempt. Each that fails starts the next: without the patch nobody may play.
Routine LoginCheck::C_DownLoadFile(std::string file_name)
{
    StartRoutine(CheckCodeDownLoadWait());
    if (svrCodeURL.empty()) svrCodeURL = MyGmaeServerPath::svrUrl;
    const std::string path = FileSaveDirectory() + "/" + file_name, url = svrCodeURL + file_name;
    const auto tryAgain = [&](const std::string& error) {
        LogError("code patch: " + error + " " + url);
        StartRoutine(C_DownLoadFile(file_name));
    };

    const HttpRequest head = HttpRequest::Head(url);
    Patience patience;
    do co_await NextFrame();
    while (!head.HasEnded() && !patience.IsOver(head));
    co_load = {};
    if (!head.HasEnded()) co_return ChangeServer();
    int64_t total = 0;
    if (head.HasFailed() || !ReadNumber(head.Header("Content-Length"), total)) co_return tryAgain(head.Error());

    Files::Write(path, "");
    if (total <= 0) {  // this version has no patch
        AddressOver = true;
        co_return BackendManager::me->SetUpVersion(OverLog_Fix());
    }

    const HttpRequest patch = HttpRequest::Get(url, {{"Range", "bytes=0-" + std::to_string(total)}});
    const HttpRequest signature = HttpRequest::Get(url + ".sign");
    patience = {};
    for (size_t written = 0;; co_await NextFrame()) {
        if (patch.HasFailed() || signature.HasFailed()) co_return tryAgain(patch.Error() + signature.Error());
        if (written < patch.Body().size()) Files::Append(path, std::string_view(patch.Body()).substr(written));
        written = patch.Body().size();
        if (patch.HasEnded() && signature.HasEnded()) break;
        if (patience.IsOver(patch)) co_return ChangeServer();
    }

    if (!IsSigned(patch.Body(), signature.Body(), patchKey)) co_return tryAgain("not signed by its publisher");
    FixOver(patch.Body(), signature.Body());
    BackendManager::me->SetUpVersion(OverLog_Fix());
}

Routine LoginCheck::CheckCodeDownLoadWait()
{
    co_await Seconds(8);
    ++downFix_changeCount;
    if (!co_load) co_return;
    StopRoutine(co_load);
    ChangeServer();
}

void LoginCheck::ChangeServer()
{
    Log("更换为备份URL重新读取");  // asks the other server
    svrCodeURL = MyGmaeServerPath::OtherThan(svrCodeURL);
    co_load = StartRoutine(C_DownLoadFile(patchFileName));
}

void LoginCheck::FixOver(const std::string& bytes, const std::string& signature)
{
    SetBytesToPatch(bytes);
    SaveFile::Save("saveByte", bytes);
    SaveFile::Save("saveByteSign", signature);
    Preferences::SetText("myCodeVersion", *BackendManager::me->serverCodeFixVersion);
    AddressOver = true;
    Log("热修复 : 完毕");  // the patch is there
}

void LoginCheck::SetBytesToPatch(const std::string& bytes)
{
    if (bytes.empty()) return LogError("bytes NULL");
    std::istringstream patch(bytes);
    Hotfix::Load(patch, true);
}

// For the report of versions; empty when nothing had to be fetched.
std::string LoginCheck::OverLog_Fix() const
{
    if (svrCodeURL.empty()) return "";
    return MyGmaeServerPath::MarkOf(svrCodeURL) +
           "|useTime=" + std::to_string(SaveManager::GetDifferTimeSecond(markLogTime)) +
           "|changeCount=" + std::to_string(downFix_changeCount);
}

}  // namespace MyGame
