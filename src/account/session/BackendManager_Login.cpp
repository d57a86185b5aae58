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

// In the player's language, else in English, else in any.
static std::string InLanguage(const Json& texts)
{
    if (!texts.is_object() || texts.empty()) return "";
    for (const std::string& language : {BackendManager::language, std::string("English")})
        if (texts.contains(language)) return TextOf(texts[language]);
    return TextOf(texts.front());
}

// Nobody is let in before the version of the code patch is known.
static Routine PostSet(Json has)
{
    co_await Until([] { return BackendManager::me->serverCodeFixVersion.has_value(); });

    auto& shown = BackendManager::me->dic_postType_content;
    for (const char* part : {"postContent", "pub_talentBoxPer"})
        if (has.contains(part)) shown[part] = InLanguage(has[part]);
    UI_StartPost::me->SetPost(int(LenientInt(has, "severType")), shown["postContent"]);
}

void BackendManager::GetServer_GetPost()
{
    const auto answered = [this](const Json& answer) {
        UIManager::openWait = false;
        _networkReconnectCount = 0;
        const Json post = answer.is_null() ? answer : jsonStringToHashtable(answer);
        if (post.is_null()) {
            Log("获取公告失败");
            return ErrorToRetrun(true);
        }
        StartRoutine(PostSet(post));
    };
    const auto failed = [this](const BackendError& error) {
        LogError("GetPost返回ERROR " + error.Report());
        if (_networkReconnectCount < 5) {
            ++_networkReconnectCount;
            return GetServer_GetPost();
        }
        UIManager::openWait = false;
        ErrorToRetrun(true);
    };
    AskOnce("GetPost", {{"rc_get", "get"}}, answered, failed);
}

}  // namespace MyGame
