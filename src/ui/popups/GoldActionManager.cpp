/*
 * Turns rewards into icons that fly from the middle of the screen to a counter. Other code starts
 * flights through the static callbacks, which OnCreated binds. An item with a count goes through
 * GoAction, which picks a ring, takes icons from that ring's pool, hands each to GoldAction and
 * starts one routine for the sound and particles on arrival. Boxes, single items and role cards
 * are instead copied for one flight and destroyed after it. Everything that flies is a child of
 * flying, which lets EndFlights clear the screen at once.
 */
#include "ui/popups/GoldActionManager.h"

#include <algorithm>
#include <utility>

#include "account/player/SaveManager.h"
#include "data/Items.h"
#include "data/Roles.h"
#include "engine/animation/Tween.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/ui/Image.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "ui/popups/GoldAction.h"
#include "ui/popups/RewardGoal.h"

namespace MyGame {

using namespace engine;

Callback<int, int> GoldActionManager::Action_ShowOnlyOneItem;
Callback<int, Vec2> GoldActionManager::Action_ShowDIYItem;
Callback<int> GoldActionManager::Action_ShowOnlyOneCard;
Callback<> GoldActionManager::Action_ShowCurrency;
Callback<> GoldActionManager::Action_EndFlights;

const Class<GoldActionManager> GoldActionManager::listed =
    Class<GoldActionManager>("GoldActionManager")
        .Field("flying", &GoldActionManager::flying)
        .Field("goldObj", &GoldActionManager::goldObj)
        .Field("diamondObj", &GoldActionManager::diamondObj)
        .Field("boxObj", &GoldActionManager::boxObj)
        .Field("carObj", &GoldActionManager::carObj)
        .Field("middlePoint", &GoldActionManager::middlePoint)
        .Field("pos_gold", &GoldActionManager::pos_gold)
        .Field("pos_diamond", &GoldActionManager::pos_diamond)
        .Field("pos_other", &GoldActionManager::pos_other)
        .Field("end_goldPoint", &GoldActionManager::end_goldPoint)
        .Field("end_diamondPoint", &GoldActionManager::end_diamondPoint)
        .Field("end_tiliPoint", &GoldActionManager::end_tiliPoint)
        .Field("end_skillPoint", &GoldActionManager::end_skillPoint)
        .Field("end_beerPoint", &GoldActionManager::end_beerPoint)
        .Field("end_taskPoint", &GoldActionManager::end_taskPoint)
        .Field("end_rolePoint", &GoldActionManager::end_rolePoint)
        .Field("end_userEXP", &GoldActionManager::end_userEXP)
        .Field("effect_gold", &GoldActionManager::effect_gold)
        .Field("effect_diamond", &GoldActionManager::effect_diamond)
        .Field("_moveTime_min", &GoldActionManager::_moveTime_min)
        .Field("_moveTime_max", &GoldActionManager::_moveTime_max)
        .Field("_scaleTime_min", &GoldActionManager::_scaleTime_min)
        .Field("_scaleTime_max", &GoldActionManager::_scaleTime_max)
        .Field("_startScale_min", &GoldActionManager::_startScale_min)
        .Field("_startScale_max", &GoldActionManager::_startScale_max)
        .Field("_flyTime", &GoldActionManager::_flyTime)
        .Field("_addWaitTime", &GoldActionManager::_addWaitTime)
        .Operation("Test", &GoldActionManager::Test);

void GoldActionManager::OnCreated()
{
    Action_ShowOnlyOneItem.Bind(*this, &GoldActionManager::GetDataAndGoAction);
    Action_ShowDIYItem.Bind(*this, &GoldActionManager::DIYItemAction);
    Action_ShowOnlyOneCard.Bind(*this, &GoldActionManager::StartNextCardAction);
    Action_ShowCurrency.Bind(*this, &GoldActionManager::ShowCurrencyAction);
    Action_EndFlights.Bind(*this, &GoldActionManager::EndFlights);
    // Rewards from ads take the same path as other items, with the count cut to a whole number.
    SaveManager::Action_AdRewardArrived.Bind(
        *this, [this](ItemCount reward) { GetDataAndGoAction(reward.item, int(reward.count)); });
}

constexpr int giftBox = 14, taskPoints = 19, bossItem = 21;

// A counter on screen comes first, then the item's own place in the table, and end_tiliPoint takes
// every item the table does not name. The answer holds for the moment only, as panels open and
// close.
Object& GoldActionManager::EndPoint_OneItem(int _itemLine) const
{
    if (const ObjectRef seen = RewardGoal::Seen(_itemLine)) return *seen;

    const std::pair<int, ObjectRef> counters[] = {
        {Item::gold, end_goldPoint},          {Item::lordExperience, end_userEXP}, {taskPoints, end_taskPoint},
        {Item::diamonds, end_diamondPoint},   {bossItem, end_skillPoint},          {Item::roleTicket, end_beerPoint},
        {Item::roleTicket + 1, end_beerPoint}};
    for (const auto& [item, counter] : counters)
        if (item == _itemLine) return *counter;
    return *end_tiliPoint;
}

void GoldActionManager::StopAllEffect()
{
    OFF_Effect(Item::gold);
    OFF_Effect(Item::diamonds);
}

void GoldActionManager::Test()
{
    GetDataAndGoAction(Item::gold, 300);
    GetDataAndGoAction(Item::diamonds, 5);
}

// ---- many icons of one item

void GoldActionManager::GetDataAndGoAction(int itemLine, int _addCount)
{
    // A count of zero or less starts neither icons nor sound.
    if (_addCount <= 0) return;
    GoAction(itemLine, _addCount);
    AudioControl::me->GoGUIAudio("coin_start");
}

// Gold has a ring of its own, the next item takes the second, and all further ones share the third.
void GoldActionManager::GoAction(int itemLine, int _addCount)
{
    // While the gold ring is taken, more gold is treated like any other item: it gets the second
    // ring if that is free, else the third, and the general icon with gold's picture.
    const bool b_gold = itemLine == Item::gold && !b_posCoinDoing, b_second = !b_gold && !b_posDiamondDoing;
    const std::vector<ObjectRef>& ring = b_gold ? pos_gold : b_second ? pos_diamond : pos_other;
    // Pool and ring must belong together, because a pool's keys are positions in its ring.
    // dic_saveOthers goes with pos_diamond, and dic_saveDiamond with pos_other.
    Pool& pool = b_gold ? dic_saveGold : b_second ? dic_saveOthers : dic_saveDiamond;
    if (b_gold || b_second) {
        bool& b_taken = b_gold ? b_posCoinDoing : b_posDiamondDoing;
        b_taken = true;
        // The capture refers to the member itself, not to the local name, so it may be used after
        // this method has returned.
        Delay(Arrival() + 1, [&b_taken] { b_taken = false; });
    }

    // One icon stands for one piece until the ring is full: 5 diamonds send 5 icons if the ring
    // has that many positions, and 300 gold send one to each position.
    for (int i = 0; i < std::min(_addCount, int(ring.size())); ++i) {
        Object& icon = CreatCoin(i, pool, b_gold ? *goldObj : *diamondObj);
        // Icons of the second and third pool may have carried another item last time, so the
        // picture is set for each flight.
        if (!b_gold) icon.GetBelow<Image>()->sprite = SaveManager::me->dataItemM[itemLine].icon;
        // The end point is read once, at the start; an icon does not follow a counter that moves.
        // The boss item's start scale of 2 makes GoldAction land it at scale 1 instead of 0.6.
        icon.Get<GoldAction>()->ActionMe({
            ._moveTime = RandomFloat(_moveTime_min, _moveTime_max),
            ._scaleTime = RandomFloat(_scaleTime_min, _scaleTime_max),
            ._startScale = itemLine == bossItem ? 2 : RandomFloat(_startScale_min, _startScale_max),
            .v3_middle = middlePoint->Position(),
            .target = ring[i],
            .v3_end = EndPoint_OneItem(itemLine).Position(),
            ._addWaitTime = _addWaitTime,
            .flyTime = _flyTime,
        });
    }
    StartRoutine(CallEffect(itemLine, _addCount));
}

Object& GoldActionManager::CreatCoin(int _pos, Pool& pool, const Object& original)
{
    // A position used for the first time gets an empty entry here and then its copy. Later flights
    // switch the same icon on again after EndSet has hidden it.
    ObjectRef& icon = pool[_pos];
    if (!icon) icon = original.Copy(flying.Get());
    icon->SetActive(true);
    return *icon;
}

// With the default _flyTime this is 0.72 at time scale 1 and 1.44 at time scale 2, the same real
// time in both cases.
float GoldActionManager::Arrival() const { return (_flyTime + 0.32f) * TimeScale(); }

Routine GoldActionManager::CallEffect(int _itemLine, int _count)
{
    // Switches off what an earlier batch may still be showing, so that the particles start anew on
    // arrival.
    StopAllEffect();
    co_await Seconds(Arrival());
    ON_Effect(_itemLine);
    // 1 piece plays coin_once, 2 to 4 play coin_endLittle, 5 or more play coin_end. The count is
    // that of the reward, not of the icons.
    AudioControl::me->GoGUIAudio(_count <= 1 ? "coin_once" : _count <= 4 ? "coin_endLittle" : "coin_end");
    co_await Seconds(2);
    StopAllEffect();
}

// Their particles play when they are switched on, and stop with them.
void GoldActionManager::ON_Effect(int _itemLine)
{
    if (_itemLine != Item::gold && _itemLine != Item::diamonds) return StopAllEffect();
    Object& effect = _itemLine == Item::gold ? *effect_gold : *effect_diamond;
    // The counter is looked up again, since another panel may have come to the front during the
    // flight.
    effect.SetPosition(EndPoint_OneItem(_itemLine).Position());
    effect.SetActive(true);
}

// Every item but gold means the diamond effect here.
void GoldActionManager::OFF_Effect(int _itemLine)
{
    (_itemLine == Item::gold ? effect_gold : effect_diamond)->SetActive(false);
}

void GoldActionManager::ShowCurrencyAction()
{
    // The waiting list is emptied as it is taken, so each entry flies once and the loop runs over
    // a list of its own.
    for (const auto& [item, count] : std::exchange(SaveManager::me->dic_delayItemShow, {}))
        GetDataAndGoAction(item, count);
    if (!SaveManager::me->dic_delayBoxShow.empty()) StartRoutine(ShowBoxIE());
}

void GoldActionManager::EndFlights()
{
    // Routines have to stop before the children go: StartNextCardActionIE reads its card's
    // position in every frame. As CallEffect stops too, the particles must be switched off here.
    StopAllRoutines();
    StopAllEffect();
    flying->DestroyChildren();
}

// ---- a single icon or card

constexpr float singleFlight = 2;  // game seconds

Routine GoldActionManager::ShowBoxIE()
{
    // One icon stands for all waiting boxes. With several of them the wait is one game second
    // longer: at time scale 2, three boxes take 2 + 1 game seconds, which is 1.5 real ones.
    FlyOneIcon(giftBox, middlePoint->Position());
    co_await Seconds(TimeScale());
    if (SaveManager::me->dic_delayBoxShow.size() > 1) co_await Seconds(1);
    SaveManager::me->dic_delayBoxShow.clear();
    UIManager::uiManager->RebackTimeScale();
}

void GoldActionManager::DIYItemAction(int _itemLine, Vec2 startPos)
{
    AudioControl::me->GoGUIAudioFormChild(GuiSound::fly);
    FlyOneIcon(_itemLine, startPos == Vec2(0) ? middlePoint->Position() : Vec3(startPos, 0));
    // The same delay as the icon's lifetime in FlyOneIcon, so the time scale is reset when the
    // icon goes.
    Delay(TimeScale(), [] { UIManager::uiManager->RebackTimeScale(); });
}

// It is seen for one real second, wherever it is by then.
void GoldActionManager::FlyOneIcon(int _itemLine, Vec3 start)
{
    Object& icon = boxObj->Copy(flying.Get());
    icon.SetActive(true);
    icon.Get<Image>()->sprite = SaveManager::me->dataItemM[_itemLine].icon;
    icon.SetPosition(start);
    // The tween runs in game seconds, the lifetime below in real ones: at time scale 1 the icon
    // goes after half of the tween's time, at 2 when the tween ends.
    Tween::Move(icon, EndPoint_OneItem(_itemLine).Position(), singleFlight);
    Tween::PunchScale(icon, Vec3(1), singleFlight, 1, 1);
    icon.DestroyAfter(TimeScale());
}

Routine GoldActionManager::StartNextCardActionIE(int _chKey)
{
    const TankDataClass& role = SaveManager::me->dataTankM[_chKey];
    Object& card = carObj->Copy(flying.Get());
    card.SetActive(true);
    card.Need<Image>("frame").sprite = UIManager::GetRoleQuality_A_Sprite(int(role.quality));
    card.Need<Image>("head").sprite = UIManager::GetRoleSmallSprite(role.headCath);
    card.SetPosition(middlePoint->Position());
    AudioControl::me->GoGUIAudioFormChild(GuiSound::fly);

    // Read once, so that the tween and the loop below use the same point. The loop ends as soon as
    // the card is within 0.45 of it, without waiting for the tweens to finish.
    const Vec3 end = end_rolePoint->Position();
    Tween::Move(card, end, singleFlight);
    Tween::Scale(card, 0.5f, singleFlight);
    Tween::TurnTo(card, {0, 0, 90}, singleFlight);
    while (glm::distance(card.Position(), end) > 0.45f) co_await NextFrame();
    card.Destroy();
    UIManager::uiManager->RebackTimeScale();
}

}  // namespace MyGame
