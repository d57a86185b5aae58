#include "progression/summon/NormalModeGaChaRole.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "economy/services/AppAnalyticsExamples.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "progression/summon/NormalModeGaChaChoice.h"
#include "progression/summon/NormalModeGaChaShowCard.h"
#include "rules/Summon.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<NormalModeGaChaRole> NormalModeGaChaRole::me;

const Class<NormalModeGaChaRole> NormalModeGaChaRole::listed =
    Class<NormalModeGaChaRole>("NormalModeGaChaRole")
        .Static("me", &NormalModeGaChaRole::me)
        .Field("normalModeGaChaChoice", &NormalModeGaChaRole::normalModeGaChaChoice)
        .Field("normalModeGaChaShowCard", &NormalModeGaChaRole::normalModeGaChaShowCard)
        .Field("redPoint", &NormalModeGaChaRole::redPoint);

void NormalModeGaChaRole::OnCreated()
{
    me = *this;
    SaveManager::me->list_GachaPointDetail.resize(3);
}

void NormalModeGaChaRole::OnFrame()
{
    constexpr int manyTickets = 10;
    redPoint->SetActive(SaveManager::me->Stock(Item::roleTicket) >= manyTickets);

    constexpr float breakNeeded = 13.8f;
    if (normalModeGaChaChoice->b_iAmOpen || _heapGacha + _heapGachaMore == 0) return;
    _time += FrameTime();
    if (_time > breakNeeded) _heapGacha = _heapGachaMore = _time = 0;
}

// ---- asking

void NormalModeGaChaRole::Cloud_GachaRole(int _selectType)
{
    const bool b_ten = Rules::OfferOfSummon(_selectType).roles > 1;
    if (AppAnalyticsExamples::me)
        AppAnalyticsExamples::me->TrackGachaStart(b_ten ? "ten_pull" : "single_pull", "paid", 0);
    normalModeGaChaShowCard->Show_Idle(b_ten);

    constexpr int inARow = 4, inAll = 10;
    if (_heapGachaMore > inAll) {
        _heapGachaMore = 0;
        StartRoutine(Backend_GaChaRoleIE(_selectType));
        return;
    }
    ++_heapGachaMore;
    if (_heapGacha < inARow) {
        ++_heapGacha;
        Backend_GaChaRole(_selectType);
    } else {
        _heapGacha = 0;
        StartRoutine(Backend_GaChaRoleIE(_selectType));
    }
}

Routine NormalModeGaChaRole::Backend_GaChaRoleIE(int _selectType)
{
    co_await Seconds(1);
    UIManager::openWait = true;
    co_await Seconds(3);
    UIManager::openWait = false;
    Backend_GaChaRole(_selectType);
}

void NormalModeGaChaRole::Backend_GaChaRole(int _selectType)
{
    const Json parameters = {{"rc_type", std::to_string(_selectType)},
                             {"rc_luck", "false"},
                             {"rc_count", Rules::OfferOfSummon(_selectType).price.count},
                             {"rc_maxLayer", SaveManager::me->GetNowXHMyMaxLayer()}};
    const auto onAnswer = [hall = Ref(*this), _selectType](const Json& answer) {
        if (hall) hall->OverSet_Cloud_GachaRole(BackendManager::jsonStringToHashtable(answer), _selectType);
    };
    BackendManager::me->Ask("GaChaRole", parameters, onAnswer, {"召唤失败，重新请求"});
}

// ---- what came of it

void NormalModeGaChaRole::OverSet_Cloud_GachaRole(const Json& re, int _selectType)
{
    SaveManager& player = *SaveManager::me;
    const Rules::SummonOffer offer = Rules::OfferOfSummon(_selectType);
    if (!re.contains("role")) {
        LogError("the backend refused a summon of kind " + std::to_string(_selectType));
        player.SetItemToLocal(offer.price.item, int(offer.price.count), true);
        return normalModeGaChaShowCard->CloseMe();
    }

    std::vector<SummonedRole> cards;
    for (const Json& role : re["role"]) {
        const int chKey = int(LenientInt(role));
        const bool b_new = std::ranges::count(player.haveChList, chKey) == 0;
        player.AddRole(chKey);
        cards.push_back({chKey, b_new});
        if (b_new && player.GetTankQuality(chKey) > 2) normalModeGaChaChoice->_lastNewQ4Role = chKey;
        if (AppAnalyticsExamples::me)
            AppAnalyticsExamples::me->TrackGachaResult(chKey, b_new, offer.roles > 1 ? "ten_pull" : "single_pull",
                                                       int(re["role"].size()));
    }

    // Points of the two pools, then all summons so far.
    const int points = std::clamp(int(LenientInt(re, "point")), 0, Rules::summonPointsForSure);
    player.list_GachaPointDetail[offer.price.item == Item::roleTicket ? 0 : 1] = points;
    player.list_GachaPointDetail[2] += int(cards.size());
    player.AddTaskMainAndSave(TaskType::buyRoleGacha, "0", int(cards.size()));
    normalModeGaChaChoice->ResetMe();
    normalModeGaChaShowCard->Show_Card(cards);
}

}  // namespace MyGame
