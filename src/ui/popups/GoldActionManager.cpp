#include "ui/popups/GoldActionManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/ui/Image.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Callback<int, int> GoldActionManager::Action_ShowOnlyOneItem;
Callback<int, Vec2> GoldActionManager::Action_ShowDIYItem;
Callback<int> GoldActionManager::Action_ShowOnlyOneCard;
Callback<> GoldActionManager::Action_ShowCurrency;

const Class<GoldActionManager> GoldActionManager::listed =
    Class<GoldActionManager>("GoldActionManager")
        .Field("diamondObj", &GoldActionManager::diamondObj)
        .Field("boxObj", &GoldActionManager::boxObj)
        .Field("carObj", &GoldActionManager::carObj)
        .Field("middlePoint", &GoldActionManager::middlePoint)
        .Field("end_goldPoint", &GoldActionManager::end_goldPoint)
        .Field("end_diamondPoint", &GoldActionManager::end_diamondPoint)
        .Field("end_tiliPoint", &GoldActionManager::end_tiliPoint)
        .Field("end_skillPoint", &GoldActionManager::end_skillPoint)
        .Field("end_beerPoint", &GoldActionManager::end_beerPoint)
        .Field("end_taskPoint", &GoldActionManager::end_taskPoint)
        .Field("end_rolePoint", &GoldActionManager::end_rolePoint)
        .Field("end_userEXP", &GoldActionManager::end_userEXP)
        .Field("effect_gold", &GoldActionManager::effect_gold)
        .Field("effect_diamond", &GoldActionManager::effect_diamond);

void GoldActionManager::OnCreated()
{
    Action_ShowOnlyOneItem.Bind(*this, &GoldActionManager::GetDataAndGoAction);
    Action_ShowDIYItem.Bind(*this, &GoldActionManager::DIYItemAction);
    Action_ShowOnlyOneCard.Bind(*this, &GoldActionManager::StartNextCardAction);
    Action_ShowCurrency.Bind(*this, &GoldActionManager::ShowCurrencyAction);
    SaveManager::Action_AdRewardArrived.Bind(
        *this, [this](ItemCount reward) { GetDataAndGoAction(reward.item, int(reward.count)); });
}

constexpr int taskPoints = 19, bossItem = 21;  // items that have a counter of their own

Object& GoldActionManager::EndPoint_OneItem(int _itemLine) const
{
    const std::pair<int, Ref<Object>> counters[] = {
        {Item::gold, end_goldPoint},          {Item::lordExperience, end_userEXP}, {taskPoints, end_taskPoint},
        {Item::diamonds, end_diamondPoint},   {bossItem, end_skillPoint},          {Item::roleTicket, end_beerPoint},
        {Item::roleTicket + 1, end_beerPoint}};
    for (const auto& [item, counter] : counters)
        if (item == _itemLine) return *counter;
    return *end_tiliPoint;
}

// All times are the player's own: battles run faster.
static float Paced(float seconds) { return seconds * std::max(TimeScale(), 0.1f); }

// ---- many icons of one item

constexpr int mostIcons = 20, mostCoins = 60;
constexpr float flyTime = 0.4f;

void GoldActionManager::GetDataAndGoAction(int _itemLine, int _addCount)
{
    if (_addCount <= 0) return;
    for (int place = 0; place < std::min(_addCount, mostIcons); ++place) ActionMe(_itemLine, place);
    AudioControl::me->GoGUIAudio("coin_start");
    StartRoutine(CallEffect(_itemLine, _addCount));
}

// It grows while it scatters around the middle, then flies on.
void GoldActionManager::ActionMe(int _itemLine, int place)
{
    if (coins.size() < mostCoins && (coins.empty() || coins[nextCoin].flight)) {
        nextCoin = coins.size();
        coins.push_back({diamondObj->Copy(diamondObj->Parent().Get()), {}});
    }
    Coin& coin = coins[nextCoin];
    nextCoin = (nextCoin + 1) % coins.size();
    coin.flight.Stop();

    Object& icon = *coin.icon;
    icon.SetActive(true);
    icon.GetBelow<Image>()->sprite = SaveManager::me->dataItemM[_itemLine].icon;
    icon.SetPosition(middlePoint->Position());
    icon.SetLocalScale(Vec3(0.2f));

    const float angle = float(place) * 2.4f, distance = 60 + 12 * float(place);  // a spiral without gaps
    const Vec3 scattered = middlePoint->Position() + Vec3(std::cos(angle), std::sin(angle), 0) * distance;
    const float scatterTime = RandomFloat(0.15f, 0.5f) + 0.03f * float(place);
    const bool b_special = _itemLine == bossItem;
    const float grown = b_special ? 2 : RandomFloat(0.7f, 1.1f);

    coin.flight =
        Tween::Sequence()
            .Append(Tween::Move(icon, scattered, Paced(scatterTime)))
            .Join(Tween::Scale(icon, grown, Paced(scatterTime)))
            .Append(Tween::Move(icon, EndPoint_OneItem(_itemLine).Position(), Paced(flyTime)).Ease(Ease::inQuad))
            .Join(Tween::Scale(icon, b_special ? 1 : 0.6f, Paced(flyTime)))
            .Then(*this, [icon = coin.icon] { icon->SetActive(false); });
}

Routine GoldActionManager::CallEffect(int _itemLine, int _count)
{
    co_await Seconds(Paced(flyTime + 0.32f));
    AudioControl::me->GoGUIAudio(_count <= 1 ? "coin_once" : _count <= 4 ? "coin_endLittle" : "coin_end");

    const Ref<Object> effect = _itemLine == Item::gold       ? effect_gold
                               : _itemLine == Item::diamonds ? effect_diamond
                                                             : nullptr;
    if (!effect) co_return;
    effect->SetActive(false);  // begins anew
    effect->SetActive(true);
}

void GoldActionManager::ShowCurrencyAction()
{
    for (const auto& [item, count] : std::exchange(SaveManager::me->dic_delayItemShow, {}))
        GetDataAndGoAction(item, count);
}

// ---- a single icon or card

constexpr float singleFlight = 0.9f;

void GoldActionManager::DIYItemAction(int _itemLine, Vec2 startPos)
{
    Object& icon = boxObj->Copy(boxObj->Parent().Get());
    icon.SetActive(true);
    icon.Get<Image>()->sprite = SaveManager::me->dataItemM[_itemLine].icon;
    icon.SetPosition(startPos == Vec2(0) ? middlePoint->Position() : Vec3(startPos, 0));
    AudioControl::me->GoGUIAudioFormChild(GuiSound::fly);

    Tween::PunchScale(icon, Vec3(1), Paced(singleFlight), 1);
    Tween::Move(icon, EndPoint_OneItem(_itemLine).Position(), Paced(singleFlight)).Then(icon, [&icon] {
        icon.Destroy();
        UIManager::uiManager->RebackTimeScale();
    });
}

void GoldActionManager::StartNextCardAction(int _chKey)
{
    const TankDataClass& role = SaveManager::me->dataTankM[_chKey];
    Object& card = carObj->Copy(carObj->Parent().Get());
    card.SetActive(true);
    card.Child(0)->Get<Image>()->sprite = UIManager::GetRoleQuality_A_Sprite(int(role.quality));
    card.Child(1)->Get<Image>()->sprite = UIManager::GetRoleSmallSprite(role.headCath);
    card.SetPosition(middlePoint->Position());
    AudioControl::me->GoGUIAudioFormChild(GuiSound::fly);

    Tween::Scale(card, 0.5f, Paced(singleFlight));
    Tween::TurnTo(card, {0, 0, 90}, Paced(singleFlight));
    Tween::Move(card, end_rolePoint->Position(), Paced(singleFlight)).Then(card, [&card] {
        card.Destroy();
        UIManager::uiManager->RebackTimeScale();
    });
}

}  // namespace MyGame
