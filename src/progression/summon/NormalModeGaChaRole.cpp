/*
 * Carries a summon from the request to the cards on show. Cloud_GachaRole opens the waiting view
 * and sends the request, at times after a pause. The answer goes through Book, which writes
 * points, roles, tasks and the summon count to the save, then through OverSet_Cloud_GachaRole,
 * which refreshes the bars and turns up the cards. CreatRoleAction ends the show and brings the
 * pages back. Booking is separate from showing, so roles are kept even if this object is gone by
 * then. For a paid summon B_NeedHave has to run first, as it sets the _selectNeedCount read here.
 */
#include "progression/summon/NormalModeGaChaRole.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Roles.h"
#include "data/Tasks.h"
#include "economy/services/AppAnalyticsExamples.h"
#include "economy/services/AttributionManager.h"
#include "economy/tasks/UI_Task.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/summon/NormalModeGaChaChoice.h"
#include "progression/summon/NormalModeGaChaShowCard.h"
#include "rules/Summon.h"
#include "ui/UIManager.h"
#include "ui/popups/GoldActionManager.h"

namespace MyGame {

using namespace engine;

Ref<NormalModeGaChaRole> NormalModeGaChaRole::me;
std::string NormalModeGaChaRole::upPoolRoleA_LG;
std::string NormalModeGaChaRole::upPoolRoleB_LG;

const Class<NormalModeGaChaRole> NormalModeGaChaRole::listed =
    Class<NormalModeGaChaRole>("NormalModeGaChaRole")
        .Static("me", &NormalModeGaChaRole::me)
        .Static("upPoolRoleA_LG", &NormalModeGaChaRole::upPoolRoleA_LG)
        .Static("upPoolRoleB_LG", &NormalModeGaChaRole::upPoolRoleB_LG)
        .Field("normalModeGaChaChoice", &NormalModeGaChaRole::normalModeGaChaChoice)
        .Field("normalModeGaChaShowCard", &NormalModeGaChaRole::normalModeGaChaShowCard)
        .Field("redPoint", &NormalModeGaChaRole::redPoint)
        .Operation("CheckGoldAndGoGaCha", &NormalModeGaChaRole::CheckGoldAndGoGaCha)
        .Operation("Cloud_GachaRole", &NormalModeGaChaRole::Cloud_GachaRole)
        .Operation("CreatRoleAction", &NormalModeGaChaRole::CreatRoleAction);

// The entries of SaveManager::list_GachaPointDetail.
constexpr int firstPoints = 0, secondPoints = 1, allSummons = 2;

static const char* KindOfPull(bool b_ten) { return b_ten ? "ten_pull" : "single_pull"; }

void NormalModeGaChaRole::OnCreated()
{
    me = *this;
    upPoolRoleA_LG = upPoolRoleB_LG = "";
    // A save may hold fewer entries, while the constants above index three; added ones start at 0.
    if (SaveManager::me && SaveManager::me->list_GachaPointDetail.size() < 3)
        SaveManager::me->list_GachaPointDetail.resize(3);
}

void NormalModeGaChaRole::OnFrame()
{
    CheckRedPoint();
    if (normalModeGaChaChoice->b_iAmOpen || _heapGacha + _heapGachaMore == 0) return;

    constexpr float breakNeeded = 6 * 2.3f;  // game seconds
    // 6 * 2.3 = 13.8 seconds with the hall closed clear both counters. Time with it open is not
    // counted, yet does not reset _time either.
    _time += FrameTime();
    if (_time <= breakNeeded) return;
    _time = 0;
    _heapGacha = _heapGachaMore = 0;
}

void NormalModeGaChaRole::CheckGoldAndGoGaCha()
{
    if (AppAnalyticsExamples::me) {
        AppAnalyticsExamples::me->TrackUserAction("gacha", "ui_open", "main");
        AppAnalyticsExamples::me->TrackFeatureUsage("gacha_system", "browse", 1);
    }
    normalModeGaChaChoice->BtnOpenSet();
    UI_Task::me->CheckTaskUpDoing();
}

void NormalModeGaChaRole::CheckRedPoint() { redPoint->SetActive(SaveManager::me->CanPay(Rules::ticketsOfTenSummons)); }

int NormalModeGaChaRole::GachaLevel()
{
    const SaveManager& player = *SaveManager::me;
    const int total = player.list_GachaPointDetail.at(allSummons);
    const int level = Rules::SummonLevel(player.dataGachaRole, total);
    int all = 0;
    // The sum serves the report alone: with counts 10, 20 and 30, a total of 60 or more is
    // reported as "max_level", while the returned level comes from the rules.
    for (const MyDataClass& row : player.dataGachaRole) all += int(row._count);
    if (AppAnalyticsExamples::me)
        AppAnalyticsExamples::me->TrackUserJourney("gacha_level",
                                                   total < all ? "level_" + std::to_string(level) : "max_level", total);
    return level;
}

// ---- asking

void NormalModeGaChaRole::Cloud_GachaRole(int _selectType)
{
    // Kind 0 is told by its price: 100 or more makes it a pull of ten.
    const bool b_ten =
        _selectType == 2 || _selectType == 4 || (_selectType == 0 && normalModeGaChaChoice->_selectNeedCount >= 100);
    const Pull pull{_selectType, normalModeGaChaChoice->_selectPos, b_ten};
    if (AppAnalyticsExamples::me)
        AppAnalyticsExamples::me->TrackGachaStart(KindOfPull(b_ten), _selectType == -1 ? "free" : "paid", _selectType);
    if (_selectType == -1) UIManager::uiManager->ShowBlur(*normalModeGaChaShowCard->object);
    UIManager::uiManager->UITimeScale();
    normalModeGaChaShowCard->Show_Idle(b_ten);
    // Emptied now, so that CreatRoleAction after a failed request does not show a role of the
    // previous summon.
    list_gachaChKeys.clear();

    // From zero, summons 1 to 4 go at once and the 5th waits, 6 to 9 go and the 10th waits. The
    // 11th goes and lifts _heapGachaMore to 11, so the 12th waits and sets it back to 0, with
    // _heapGacha left at 1.
    constexpr int inARow = 4, inAll = 10;
    if (_heapGachaMore > inAll) {
        _heapGachaMore = 0;
    } else if (_heapGacha < inARow) {
        ++_heapGacha;
        ++_heapGachaMore;
        return Backend_GaChaRole(pull);
    } else {
        _heapGacha = 0;
        ++_heapGachaMore;
    }
    StartRoutine(Backend_GaChaRoleIE(pull, 4));
}

Routine NormalModeGaChaRole::Backend_GaChaRoleIE(Pull pull, float _delay)
{
    // The first second passes without a spinner, the other three of a 4 second delay with one. Its
    // scope ends before the request is sent.
    co_await Seconds(1);
    {
        const WaitSpinner spinner;
        co_await Seconds(_delay - 1);
    }
    Backend_GaChaRole(pull);
}

void NormalModeGaChaRole::Backend_GaChaRole(Pull pull)
{
    const Json parameters = {{"rc_type", std::to_string(pull.type)},
                             {"rc_luck", "false"},
                             {"rc_count", normalModeGaChaChoice->_selectNeedCount},
                             {"rc_maxLayer", SaveManager::me->GetNowXHMyMaxLayer()}};
    // hall is checked before use, because the object may be gone when the answer comes; pull is a
    // copy, so the answer is tied to the kind and page of its own request.
    const auto onAnswer = [hall = Ref(*this), pull](const Json& answer) {
        const Json re = answer.is_null() ? answer : BackendManager::jsonStringToHashtable(answer);
        if (!re.contains("role") || !re["role"].is_array()) {
            // The backend may have charged for it: only a new login tells.
            LogError("GaChaRole: no roles in the answer to a summon of kind " + std::to_string(pull.type));
            if (hall) hall->CreatRoleAction(1);
            return BackendManager::me->NetWorkErroPop();
        }
        std::vector<SummonedRole> cards = Book(re, pull);
        if (hall) hall->OverSet_Cloud_GachaRole(std::move(cards), pull);
    };
    BackendManager::me->Ask("GaChaRole", parameters, onAnswer, {"召唤失败，重新请求"});  // asking again
}

// ---- what came of it

std::vector<SummonedRole> NormalModeGaChaRole::Book(const Json& re, Pull pull)
{
    SetPoint(int(LenientInt(re, "point")), pull.type);
    const std::vector<SummonedRole> cards = CreatRoleAndAddPoint(re["role"], pull);

    // Counts what the answer lists, including entries that CreatRoleAndAddPoint skipped. One entry
    // counts as 1, another number as 10.
    const int total = int(re["role"].size());
    SaveManager::me->AddTaskMainAndSave(TaskType::buyRoleGacha, "0", total == 1 ? 1 : 10);
    if (AppAnalyticsExamples::me) {
        const int newCount = int(std::ranges::count(cards, true, &SummonedRole::b_new));
        AppAnalyticsExamples::me->TrackUserAction(
            "gacha", "summary", "pulls_" + std::to_string(total) + "_new_" + std::to_string(newCount));
        AppAnalyticsExamples::me->TrackUserJourney("gacha_complete", KindOfPull(pull.b_ten), newCount);
    }
    NormalModeGaChaChoice::AddAndShowPijiuLevelProgress(total == 1);
    AttributionManager::Attribution_BuyRoleGacha();
    return cards;
}

// Tickets from the first page count for the guarantee of the second, too.
void NormalModeGaChaRole::SetPoint(int _point, int _selectType)
{
    // The answer's value replaces the old one and is not added to it. Kinds -1 to 2 share the
    // first entry, 3 and up use the second.
    SaveManager::me->list_GachaPointDetail[_selectType <= 2 ? firstPoints : secondPoints] =
        std::clamp(_point, 0, Rules::summonPointsForSure);
}

static bool B_IsNewRole(int chKey) { return std::ranges::count(SaveManager::me->haveChList, chKey) == 0; }

std::vector<SummonedRole> NormalModeGaChaRole::CreatRoleAndAddPoint(const Json& roleKeyList, Pull pull)
{
    std::vector<SummonedRole> cards;
    for (const Json& role : roleKeyList) {
        const int chKey = int(LenientInt(role));
        // Such an entry is skipped, so there may be fewer cards than summons.
        if (chKey < 0 || chKey >= SaveManager::me->dataTankM.Count()) {
            LogError("GaChaRole: the answer names no role by " + role.dump());
            continue;
        }
        // Newness is asked before AddRole: if a ten holds the same new role twice, the first card
        // is new and the second is not.
        const SummonedRole& card = cards.emplace_back(SummonedRole{chKey, B_IsNewRole(chKey)});
        if (AppAnalyticsExamples::me)
            AppAnalyticsExamples::me->TrackGachaResult(chKey, card.b_new, KindOfPull(pull.b_ten),
                                                       int(roleKeyList.size()));
        SaveManager::me->AddRole(chKey);
    }
    return cards;
}

void NormalModeGaChaRole::OverSet_Cloud_GachaRole(std::vector<SummonedRole> cards, Pull pull)
{
    list_gachaChKeys = std::move(cards);
    // Of several new roles with a quality above 2, the last is the one offered on leaving.
    for (const auto& [chKey, b_new] : list_gachaChKeys)
        if (b_new && SaveManager::me->GetTankQuality(chKey) > 2) normalModeGaChaChoice->SetLastNewRole(chKey);
    // Has to come before SetSlider, which copies its value from the slider set here.
    ResetShowPointSlider(pull.page);
    normalModeGaChaChoice->SetSlider();
    if (!UIManager::uiManager->IsOpen(*normalModeGaChaShowCard->object)) return;  // the player was sent elsewhere
    list_gachaChKeys.size() == 1 ? normalModeGaChaShowCard->Show_Card() : normalModeGaChaShowCard->Show_Card_More();
}

void NormalModeGaChaRole::CreatRoleAction(int _selectID)
{
    if (_selectID != 1 && _selectID != 3) return;
    normalModeGaChaShowCard->CloseMe();
    normalModeGaChaChoice->ShowMovePannel(true);
    if (!normalModeGaChaChoice->b_iAmOpen) UIManager::uiManager->ClearBlur();  // of a free summon
    if (!list_gachaChKeys.empty()) GoldActionManager::Action_ShowOnlyOneCard(list_gachaChKeys[0].chKey);
}

void NormalModeGaChaRole::ResetShowPointSlider(int _pos)
{
    // Page 1 has the first points, page 2 the second; page 0 reads the second as well, but its bar
    // is hidden.
    const int points = SaveManager::me->list_GachaPointDetail[_pos == 1 ? firstPoints : secondPoints];
    // Without the cast, integer division would show 0 until the bar is full.
    normalModeGaChaChoice->slider_progress->SetValue(float(points) / Rules::summonPointsForSure);
    normalModeGaChaChoice->slider_text->text =
        std::to_string(points) + "/" + std::to_string(Rules::summonPointsForSure);
}

}  // namespace MyGame
