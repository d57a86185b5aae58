#include "account/login/LoginCheck.h"
#include "account/login/UI_StartPost.h"
#include "account/session/BackendManager.h"
#include "engine/core/Log.h"
#include "engine/net/BackendClient.h"
#include "engine/storage/Credentials.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Json.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

// ---- the saved e-mail login

constexpr const char *savedEmail = "account", *savedPassword = "account";

void BackendManager::SaveAccount(const std::string& accountString, const std::string& passwordString)
{
    Preferences::SetText(savedEmail, accountString);
    Credentials::Save(savedPassword, passwordString);
}

// Earlier versions kept "e-mail|password" as plain text.
static void TakeOverOldAccount()
{
    constexpr const char* oldKey = "list_Account_password";
    const std::string old = Preferences::GetText(oldKey);
    Preferences::Delete(oldKey);
    const size_t bar = old.find('|');
    if (bar != old.npos && bar == old.rfind('|')) BackendManager::SaveAccount(old.substr(0, bar), old.substr(bar + 1));
}

std::optional<std::pair<std::string, std::string>> BackendManager::LoadAccount()
{
    TakeOverOldAccount();
    const std::string email = Preferences::GetText(savedEmail);
    const auto password = Credentials::Load(savedPassword);
    if (email.empty() || !password) return std::nullopt;
    return std::pair(email, *password);
}

// ---- the announcement

void BackendManager::GetServer_GetPost()
{
    const auto answered = [this](const Json& answer) {
        UIManager::openWait = false;
        _networkReconnectCount = 0;
        const Json post = answer.is_null() ? answer : jsonStringToHashtable(answer);
        if (post.is_null()) {
            Log("获取公告失败");  // there is no announcement
            return ErrorToRetrun(true);
        }
        Log("BackendManager - jsonStringToHashtable success, calling PostSet");
        StartRoutine(PostSet(post));
    };
    const auto failed = [this](const BackendError& error) {
        const std::string details = error.Report().substr(error.message.size());
        LogError("BackendManager - GetServer_GetPost error callback");
        LogError("BackendManager - Error: " + (error.message.empty() ? "NULL" : error.message));
        LogError("BackendManager - Error Details: " + (details.empty() ? "NULL" : details));
        if (_networkReconnectCount < 5) {
            Log("GetPost返回ERROR，自动重试");  // tries again by itself
            ++_networkReconnectCount;
            return GetServer_GetPost();
        }
        LogError("GetPost返回ERROR，连续失败5次，退回登陆");  // five failures in a row: back to the login
        UIManager::openWait = false;
        LoginCheck::me->startToLobby = false;
        LoginCheck::me->CloseLoadNetPannel(false);
        ErrorToRetrun(true);
    };
    AskOnce("GetPost", {{"rc_get", "get"}}, answered, failed);
}

// Nobody is let in before the version of the code patch is known.
Routine BackendManager::PostSet(Json has)
{
    co_await Until([this] { return serverCodeFixVersion.has_value(); });

    const int type = int16_t(LenientInt(has, "severType"));
    const Json texts = has.value("postContent", Json());
    const std::string key = texts.contains(language) ? language : "English";
    if (!texts.contains(key)) {
        LogError("没有该语言相关公告");  // no announcement in this language
        // The gate still decides. Maintenance without a word reads as closed.
        UI_StartPost::me->SetPost(type == 0 ? -1 : type, "");
        co_return;
    }

    for (const char* part : {"postContent", "pub_talentBoxPer"})
        if (has.contains(part) && has[part].contains(key)) dic_postType_content[part] = TextOf(has[part][key]);
    UI_StartPost::me->SetPost(type, TextOf(texts[key]));
}

}  // namespace MyGame
