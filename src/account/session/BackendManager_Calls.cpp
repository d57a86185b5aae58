/*
 * Sends calls to the backend and decides what becomes of their answers and failures. Ask may wait
 * for the coins, Attempt adds the resending, and AskOnce hands the call to the client; a failed
 * attempt that may be repeated goes round through Ask again. While the session lasts, the outcome
 * goes to the handlers. After its end answers are dropped, and only failed uploads that IsOwed
 * names are still tried, through SendLate.
 */
#include <set>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Log.h"
#include "engine/net/BackendClient.h"
#include "engine/text/Json.h"
#include "ui/UIManager.h"

namespace MyGame {

using engine::Json;

// Looking something up is nothing that the player did.
static bool IsPlayerEvent(const std::string& function, const Json& parameters)
{
    static const std::set<std::string> lookUps = {"GetLocalDeviceID", "GetRankData", "GetBackendRankData"};
    // Here the parameter decides: with saveNow, as SaveDataNowTimeToCloud sends it, the call is no
    // event of the player.
    if (function == "GetSetTime") return engine::LenientText(parameters, "rc_getSetTimeData") != "saveNow";
    return !lookUps.contains(function);
}

// These tell the backend what the player has already seen happen, so they are never given up lightly.
static bool IsOwed(const std::string& function)
{
    static const std::set<std::string> uploads = {
        "UpLoadCoins",   "OverTaskMain",    "SaveTaskMain",         "ChangeRoleLevels",    "TechnologyLevelUp",
        "TalentLevelUp", "TalentWash",      "HandBookQualityAwake", "SaveSpecialModeTeam", "EnemyRandomBox_UpAndGetNew",
        "MailStatusSet", "SaveLevelXunHuan"};
    return uploads.contains(function);
}

// The player's name and team stand on the leaderboards.
static bool IsOnBoards(const std::string& function)
{
    static const std::set<std::string> shown = {"SetUserName",      "ChangeLordHead", "SaveSpecialModeTeam",
                                                "ChangeRoleLevels", "TalentLevelUp",  "TalentWash"};
    return shown.contains(function);
}

// After the end of its session, a few more times, as long as nobody has logged in anew.
static void SendLate(const engine::CloudCall& call, const std::string& account, int attempts)
{
    // AskOnce starts this with 5, and each failure takes one off, so there are at most five late
    // sends. A SaveManager that exists again or a different backendID ends them early.
    if (attempts == 0 || SaveManager::me || account != BackendManager::backendID) return;
    engine::BackendClient::RunCloudFunction(
        call, {}, [=](const engine::BackendError&) { SendLate(call, account, attempts - 1); });
}

void BackendManager::Ask(const std::string& function, const Json& parameters, OnAnswer onAnswer, CallRules rules)
{
    if (!rules.b_afterCoins) return Attempt(function, parameters, onAnswer, rules);
    SendWhen([] { return !SaveManager::b_upCoinDoing; }, [=, this] { Attempt(function, parameters, onAnswer, rules); });
}

void BackendManager::Attempt(const std::string& function, const Json& parameters, OnAnswer onAnswer, CallRules rules)
{
    const auto answered = [this, onAnswer](const Json& answer) {
        _networkReconnectCount = 0;
        if (onAnswer) onAnswer(answer);
    };
    const auto failed = [=, this](const engine::BackendError& error) {
        engine::Log(rules.failure + " " + function + ": " + error.Report());

        // After its last resend it gets another chance with all that waits, when the player leaves.
        if (_networkReconnectCount >= rules.resends && IsOwed(function))
            held.push_back({[] { return false; }, [=, this] { Attempt(function, parameters, onAnswer, rules); }});

        // Must come after the check above, because it raises the count. With 5 resends and a count
        // of 4 it makes 5 and allows one more try; a check made afterwards would see 5 and also
        // put the call on hold, so that it could be sent twice.
        const bool b_again = MayTryAgain(rules.resends);
        if (rules.onFailure) rules.onFailure(b_again);
        if (b_again) Ask(function, parameters, onAnswer, rules);
    };
    AskOnce(function, parameters, answered, failed);
}

void BackendManager::AskOnce(const std::string& function, const Json& parameters, OnAnswer onAnswer,
                             OnFailure onFailure)
{
    const engine::CloudCall call{function, parameters, IsPlayerEvent(function, parameters)};
    const auto answered = [this, function, onAnswer](const Json& answer) {
        b_rankNeedUpData |= IsOnBoards(function);
        if (onAnswer) onAnswer(answer);
    };
    // Holds a Ref and copies instead of using this, because a failure can arrive when the
    // component has gone.
    const auto failed = [session = engine::Ref(*this), account = backendID, call,
                         onFailure](const engine::BackendError& error) {
        constexpr int lateAttempts = 5;
        if (session && !session->b_returning) {
            if (onFailure) onFailure(error);
        } else if (IsOwed(call.function)) {
            SendLate(call, account, lateAttempts);
        }
    };
    // Only the answer is wrapped. The failure handler has to run after the session too, since it
    // starts the late attempts.
    engine::BackendClient::RunCloudFunction(call, WhileThisLasts(*this, answered), failed);
}

void BackendManager::AskWaiting(engine::Thing& panel, const std::string& function, const Json& parameters,
                                Outcomes outcomes, CallRules rules)
{
    const auto answered = [panel = engine::Ref(panel), outcomes](const Json& answer) {
        // Cleared before the handlers run, so that a waiting call started by one of them keeps its
        // spinner.
        UIManager::openWait = false;
        if (answer.is_null()) {
            if (outcomes.refused) outcomes.refused();
            return;
        }
        if (outcomes.book) outcomes.book(answer);
        // The panel is tested only now, since book runs first and may have closed it.
        if (outcomes.show && panel) outcomes.show(answer);
    };
    const auto failed = [onFailure = outcomes.failed](const engine::BackendError& error) {
        UIManager::openWait = false;
        // Called without a test, as this handler is only passed on when outcomes.failed is set.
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
    // With 5 resends, failures that find the count at 0 to 4 are repeated; the sixth in a row
    // finds 5 and brings up the notice. The count is shared, so failures of other calls use up the
    // same tries.
    if (_networkReconnectCount >= resends) {
        NetWorkErroPop();
        return false;
    }
    ++_networkReconnectCount;
    return true;
}

Json BackendManager::CreateBackendParam(std::initializer_list<std::pair<std::string, Json>> parameters)
{
    Json named = Json::object();
    for (const auto& [name, value] : parameters) named[name] = value;
    return named;
}

std::string BackendManager::Joined(const std::vector<std::string>& items)
{
    std::string joined;
    // The first item is known by its address, not its text, so equal items are still separated: a
    // and a give a','a.
    for (const std::string& item : items) joined += (&item == items.data() ? "" : "','") + item;
    return joined;
}

std::string BackendManager::CloudList(const std::vector<std::string>& items) { return "['" + Joined(items) + "']"; }

// Answers may hold texts that are JSON themselves.
static Json Decoded(const Json& answer, Json empty)
{
    if (answer.is_structured()) return answer;
    const std::string text = engine::TextOf(answer);
    if (text.empty() || text == "0") return empty;
    // Text that is not JSON becomes null, which both callers hand on; empty text and "0" have
    // already left as the empty value.
    return engine::ReadJson(text).value_or(nullptr);
}

Json BackendManager::jsonToArrayList(const Json& obj)
{
    Json list = Decoded(obj, Json::array());
    // A wrong kind is an error here, whereas jsonStringToHashtable logs it and goes on with an
    // empty object.
    if (!list.is_null() && !list.is_array()) throw engine::Error("JSON: a list wanted, found " + list.dump());
    return list;
}

Json BackendManager::jsonStringToHashtable(const Json& obj)
{
    Json object = Decoded(obj, Json::object());
    if (object.is_null() || object.is_object()) return object;
    engine::LogError(std::string("BackendManager - JsonDecode failed with exception: an object wanted, found ") +
                     object.type_name());
    engine::LogError("BackendManager - Exception stack trace: BackendManager::jsonStringToHashtable");
    engine::LogError("BackendManager - Failing JSON string: " + object.dump());
    return Json::object();
}

}  // namespace MyGame
