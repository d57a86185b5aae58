#include <set>

#include "account/session/BackendManager.h"
#include "engine/core/Log.h"
#include "engine/net/BackendClient.h"
#include "engine/text/Json.h"
#include "ui/UIManager.h"

namespace MyGame {

using engine::Json;

// Looking something up is nothing that the player did.
static const std::set<std::string> lookUps = {"GetLocalDeviceID", "GetSetTime", "GetRankData", "GetBackendRankData"};

void BackendManager::Ask(const std::string& function, const Json& parameters, OnAnswer onAnswer, CallRules rules)
{
    const auto answered = [this, onAnswer](const Json& answer) {
        _networkReconnectCount = 0;
        if (onAnswer) onAnswer(answer);
    };
    const auto failed = [=, this](const engine::BackendError& error) {
        engine::Log(rules.failure + " " + function + ": " + error.Report());
        if (MayTryAgain(rules.resends)) Ask(function, parameters, onAnswer, rules);
    };
    AskOnce(function, parameters, answered, failed);
}

void BackendManager::AskOnce(const std::string& function, const Json& parameters, OnAnswer onAnswer,
                             OnFailure onFailure)
{
    const auto answered = [onAnswer](const Json& answer) {
        if (onAnswer) onAnswer(answer);
    };
    const auto failed = [onFailure](const engine::BackendError& error) {
        if (onFailure) onFailure(error);
    };
    engine::BackendClient::RunCloudFunction({function, parameters, !lookUps.contains(function)},
                                            WhileThisLasts(answered), WhileThisLasts(failed));
}

void BackendManager::AskWaiting(engine::Thing& panel, const std::string& function, const Json& parameters,
                                Outcomes outcomes, CallRules rules)
{
    const auto answered = [panel = engine::Ref(panel), outcomes](const Json& answer) {
        UIManager::openWait = false;
        if (answer.is_null()) {
            if (outcomes.refused) outcomes.refused();
            return;
        }
        if (outcomes.book) outcomes.book(answer);
        if (outcomes.show && panel) outcomes.show(answer);
    };
    const auto failed = [onFailure = outcomes.failed](const engine::BackendError& error) {
        UIManager::openWait = false;
        onFailure(error);
    };
    UIManager::openWait = true;
    if (outcomes.failed)
        AskOnce(function, parameters, answered, failed);
    else
        Ask(function, parameters, answered, std::move(rules));
}

bool BackendManager::MayTryAgain(int resends)
{
    if (_networkReconnectCount >= resends) {
        NetWorkErroPop();
        return false;
    }
    ++_networkReconnectCount;
    return true;
}

std::string BackendManager::CloudList(const std::vector<std::string>& items)
{
    std::string list = "['";
    for (const std::string& item : items) list += (&item == items.data() ? "" : "','") + item;
    return list + "']";
}

// Answers may hold texts that are JSON themselves.
static Json Decoded(const Json& answer, Json empty)
{
    if (answer.is_structured()) return answer;
    const std::string text = engine::TextOf(answer);
    if (text.empty() || text == "0") return empty;
    return engine::ReadJson(text).value_or(nullptr);
}

Json BackendManager::jsonToArrayList(const Json& obj)
{
    Json list = Decoded(obj, Json::array());
    if (!list.is_null() && !list.is_array()) throw engine::Error("JSON: a list wanted, found " + list.dump());
    return list;
}

Json BackendManager::jsonStringToHashtable(const Json& obj)
{
    Json object = Decoded(obj, Json::object());
    if (object.is_null() || object.is_object()) return object;
    engine::LogError("BackendManager - Failing JSON string: " + object.dump());
    return Json::object();
}

}  // namespace MyGame
