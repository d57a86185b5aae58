// What raises a role for a while. All buffs and debuffs of a role run in one list.
#include <algorithm>
#include <limits>
#include <ranges>

#include "battle/GameManager.h"
#include "battle/hud/Dashboard.h"
#include "engine/core/Clock.h"
#include "engine/physics/Collider.h"
#include "engine/text/Numbers.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

// Keeps the raises of a role in buffList: the Call_Buff_ methods describe a Buff, and StartRaise
// or StartBuff adds its amount to up to two float members by pointer. UpdateBuffs moves two clocks
// on and ends what is due, while UpDMGCount_Add ends what is limited by a number of attacks. Both
// end an entry through EndBuff, which takes the same amount off again and then calls the buff's
// own ended method. A name admits one running entry, so a second call with it is refused, not
// prolonged.
constexpr float endless = std::numeric_limits<float>::infinity();

// ---- how they run

// False, and nothing happens, while one of the same name runs.
bool TankAI::StartBuff(Buff buff, float duration)
{
    // Comes before the fields are raised: a refusal must leave no amount behind that no entry
    // would take off.
    if (BuffListHaveThis(buff.name)) return false;
    for (float TankAI::*field : {buff.field, buff.second})
        if (field) this->*field += buff.amount;

    buff.length = duration;
    buff.end = (buff.b_realSeconds ? realClock : gameClock) + duration;
    // The first heal from the list comes one second in; a heal at the very start is up to the
    // caller, as in Call_Buff_UpHPRecover.
    buff.nextHeal = gameClock + 1;
    buffList.push_back(std::move(buff));
    return true;
}

// An always-on skill hands its 99 over as real seconds.
bool TankAI::IsForGood(float duration) { return duration == forGood || duration >= forGood * realSecond; }

// A buff that may also be given for good.
bool TankAI::StartRaise(Buff buff, float duration)
{
    // That of an always-on skill comes only once, but must not keep out the timed ones of its name for ever.
    if (duration != forGood && IsForGood(duration)) buff.name += " always";
    // Asked while the name is still there. A forGood call is refused while a timed entry of its
    // name runs; otherwise it loses its name below, so that further forGood calls add up.
    if (BuffListHaveThis(buff.name)) return false;
    if (duration == forGood) buff.name.clear();
    if (IsForGood(duration)) return StartBuff(std::move(buff), endless);
    const float longer = buff.b_longerAfterKills ? Clear_LayerBuff_BuffDurationUP() : 1;
    return StartBuff(std::move(buff), duration * longer);
}

bool TankAI::BuffListHaveThis(std::string_view name) const
{
    // An empty name matches nothing, so nameless buffs can run side by side.
    return !name.empty() && std::ranges::find(buffList, name, &Buff::name) != buffList.end();
}

void TankAI::UpdateBuffs()
{
    gameClock += engine::stepLength;
    // Dividing by the time scale gives real time: at double speed a step of 0.02 adds only 0.01
    // here, so a buff on this clock lasts twice as many steps.
    realClock += engine::stepLength / engine::TimeScale();
    // By index, since EndBuff erases and an ended method may append, and either would spoil an
    // iterator. After an end the next entry has moved to i, so i stays.
    for (size_t i = 0; i < buffList.size();) {
        // The end is looked at before the heal, so a heal that falls due together with the end is
        // not given.
        if (engine::IsDue(buffList[i].end, buffList[i].b_realSeconds ? realClock : gameClock)) {
            EndBuff(i);
            continue;
        }
        if (buffList[i].healEachSecond > 0 && engine::IsDue(buffList[i].nextHeal, gameClock)) {
            // Counted from the last due time and not from the clock, so that small delays do not
            // add up.
            buffList[i].nextHeal += 1;
            SetHeal(buffList[i].healEachSecond);
        }
        ++i;
    }
}

void TankAI::UpDMGCount_Add()
{
    for (size_t i = 0; i < buffList.size();) {
        if (buffList[i].attacks > 0 && --buffList[i].attacks == 0)
            EndBuff(i);
        else
            ++i;
    }
}

// An end may start other buffs.
void TankAI::EndBuff(size_t place)
{
    // Taken out of the list before anything else happens: the ended method then finds the name
    // free and may change the list without touching this copy.
    const Buff buff = std::move(buffList[place]);
    buffList.erase(buffList.begin() + ptrdiff_t(place));
    // Takes off the stored amount, not a newly reckoned one: Call_Buff_UpDodge and Call_Buff_UpHp
    // derive theirs from a value that may have changed since.
    for (float TankAI::*field : {buff.field, buff.second})
        if (field) this->*field -= buff.amount;
    if (buff.healEachSecond > 0)
        Dashboard::SaveStatData_Heal(*this, int(buff.length) * engine::Whole(buff.healEachSecond));
    // Comes last, because EndHp, EndBlock and ShowRange need the fields as they are without this
    // buff.
    if (buff.ended) (this->*buff.ended)(buff.amount);
}

void TankAI::StopMyBuff()
{
    // Entries marked b_keepsOn outlive the first call; the second removes the freeze and the
    // blindness among them. Heals over time and the weak halo run on.
    StopAllBaseCorout();
    CleanDeBuff();
}

void TankAI::StopAllBaseCorout()
{
    // Backwards, so that an erase moves only entries already seen. What an ended method appends
    // lies behind the next i and survives.
    for (size_t i = buffList.size(); i-- > 0;)
        if (!buffList[i].b_keepsOn) EndBuff(i);
    StopMoreAttacks();
}

void TankAI::EndAlwaysOn()
{
    // Buffs counted by attacks are endless too; the test of attacks leaves them running.
    for (size_t i = buffList.size(); i-- > 0;)
        if (buffList[i].length == endless && buffList[i].attacks == 0) EndBuff(i);
}

void TankAI::StopMoreAttacks()
{
    if (!moreAttacks) return;
    StopRoutine(moreAttacks);
    EndMoreAttacks();
}

void TankAI::AddWhatBuffsGive(size_t buffs, float times)
{
    // New entries go to the end, so these are the oldest. With times at -1 their amounts leave the
    // fields, with 1 they come back; the list itself stays as it is.
    for (const Buff& buff : buffList | std::views::take(buffs))
        for (float TankAI::*field : {buff.field, buff.second})
            if (field) this->*field += times * buff.amount;
}

// ---- attributes

void TankAI::Call_Buff_UpDefen(float _float, float duration, int type, const std::string& buffName)
{
    constexpr int physical = 1, elemental = 2;
    StartRaise({.name = buffName,
                .field = type != elemental ? &TankAI::_upDefenWLP : nullptr,
                .second = type != physical ? &TankAI::_upDefenYSP : nullptr,
                .amount = _float},
               duration);
}

void TankAI::Call_Buff_UpDamage(float _float, float duration, const std::string& buffName)
{
    StartRaise({.name = buffName, .field = &TankAI::_upDamageP, .amount = _float, .b_realSeconds = true}, duration);
}

void TankAI::Call_Buff_UpAtkSpeed(float _float, float duration, const std::string& buffName)
{
    StartRaise({.name = buffName, .field = &TankAI::_upRatetimeP, .amount = _float, .b_longerAfterKills = true},
               duration);
}

void TankAI::Call_Buff_UpCrit(float _float, float duration, const std::string& buffName)
{
    StartRaise({.name = buffName, .field = &TankAI::_crit, .amount = _float}, duration);
}

void TankAI::Call_Buff_UpCritDmg(float _float, float duration, const std::string& buffName)
{
    StartRaise({.name = buffName, .field = &TankAI::_critDamageP, .amount = _float, .b_longerAfterKills = true},
               duration);
}

void TankAI::Call_Buff_UpRange(float _float, float duration, const std::string& buffName)
{
    // A raise for good goes into _radiusSave instead of the field, or it would count twice. Two of
    // 0.2 for good make 10 into 14.4, while two timed ones make it 14.
    const bool b_forGood = IsForGood(duration);
    if (!StartRaise({.name = buffName,
                     .field = b_forGood ? nullptr : &TankAI::_upRadiusP,
                     .amount = _float,
                     .ended = &TankAI::ShowRange,
                     .b_longerAfterKills = true},
                    duration))
        return;
    if (b_forGood) _radiusSave *= 1 + _float;
    ShowRange(0);
}

void TankAI::ShowRange(float) { Get<engine::SphereCollider>()->radius = _radiusSave * (1 + _upRadiusP); }

void TankAI::Call_Buff_UpSkillDmg(float _float, float duration, const std::string& buffName)
{
    StartRaise({.name = buffName, .field = &TankAI::_upSkillDmgP, .amount = _float}, duration);
}

void TankAI::Call_Buff_UpSkillEFP(float _float, float duration, const std::string& buffName)
{
    StartRaise({.name = buffName, .field = &TankAI::_upSkillEFP, .amount = _float}, duration);
}

void TankAI::Call_Buff_UpDodge(float _float, float duration, int b_triggerID)
{
    // A share of the dodge at this moment, other running buffs included: 0.5 on a dodge of 0.2
    // adds 0.1.
    StartRaise(
        {.name = "Buff_UpDodge" + std::to_string(b_triggerID), .field = &TankAI::_dodge, .amount = _dodge * _float},
        duration);
}

void TankAI::Call_Buff_UpHp(float _float, float duration, int b_triggerID)
{
    StartRaise({.name = "Buff_UpHp_" + std::to_string(b_triggerID),
                .field = &TankAI::_allhp,
                .amount = _allhp * _float,
                .ended = &TankAI::EndHp},
               duration);
}

void TankAI::EndHp(float)
{
    // The maximum has just dropped, say from 1200 to 1000, so 1150 life must come down to 1000.
    _hp = std::min(_hp, _allhp);
    ReShowHpSlider();
}

void TankAI::Call_Buff_Block(float _float, float duration, int b_triggerID)
{
    StartRaise({.name = "Buff_Block" + std::to_string(b_triggerID),
                .field = &TankAI::_upBlockP,
                .amount = _float,
                .ended = &TankAI::EndBlock},
               duration);
}

void TankAI::EndBlock(float) { _upBlockP = std::max(_upBlockP, 0.f); }

void TankAI::Call_Buff_UpCountDamage(int _addDamage, int count, const std::string& buffName)
{
    // With a count of 3 the third UpDMGCount_Add ends it, however long that takes. Without a
    // positive count it gets no time either.
    StartBuff({.name = buffName,
               .field = &TankAI::_damageWLAdd,
               .second = &TankAI::_damageYSAdd,
               .amount = float(_addDamage),
               .attacks = count},
              count > 0 ? endless : 0);
}

// ---- life

void TankAI::Call_Buff_WuDi(float duration, int b_triggerID)
{
    // wuDi is a counter: with two different ids running, it stays above 0 until both have ended.
    StartBuff({.name = "Buff_WuDi" + std::to_string(b_triggerID), .field = &TankAI::wuDi, .amount = 1}, duration);
}

void TankAI::Call_Buff_ShieldAll(float points, float duration, const std::string& buffName)
{
    if (!StartRaise({.name = buffName, .ended = &TankAI::EndShield}, duration)) return;
    use_shieldAll_Value = points;
    if (duration != forGood) shieldEffectSave = CreatEffect("Effect_EF_buff_shield", forGood, *object);
}

void TankAI::EndShield(float)
{
    use_shieldAll_Value = 0;
    GameManager::ReturnPool(shieldEffectSave, 0);
}

void TankAI::Call_Buff_UpHPRecover(float heal, float duration, const std::string& buffName)
{
    const float times = engine::Rounded(duration);
    // The heal at the start makes up for the one that the end swallows: 3 seconds heal at 0, 1 and
    // 2, which matches the length times heal that EndBuff reports.
    if (times >= 1 && StartBuff({.name = buffName, .healEachSecond = heal, .b_keepsOn = true}, times)) SetHeal(heal);
}

// ---- enemies around

void TankAI::Call_Buff_ForceTaunt()
{
    if (!PlaceInGround()) return;
    if (!StartBuff({.name = "Buff_ForceTaunt", .field = &TankAI::_forceTauntCount, .amount = float(_tauntAddCount)},
                   _tauntTime))
        return;
    int taken = 0;
    for (const BodyBox& body : enemylist) {
        const engine::Ref<EnemyAI> enemy = EnemyOf(body);
        if (!enemy || enemy->_hp <= 0) continue;
        enemy->ResetGetPont();
        enemy->listTank.clear();
        // Enemies beyond the limit have still lost their old targets above; they are just not
        // forced onto this role. Dead ones do not use up a place.
        if (taken++ >= MostAttackers()) continue;
        enemy->CreatEffect("Effect/EF_debuff_taunt", 2, enemy->object->Position());
        ForceToTaunt(*enemy);
    }
}

void TankAI::Call_Buff_WeakHalo(float life, float _downPer, const std::string& buffName)
{
    if (!StartBuff({.name = buffName, .ended = &TankAI::EndWeakHalo, .b_keepsOn = true}, life)) return;
    // A copy, because enemylist may change while the halo runs, and the OFF must reach the same
    // enemies that got the ON.
    weakened = enemylist;
    for (const BodyBox& body : weakened)
        if (const engine::Ref<EnemyAI> enemy = EnemyOf(body)) enemy->DeBuffHalo_DownDamage_ON(_downPer);
}

void TankAI::EndWeakHalo(float)
{
    for (const BodyBox& body : weakened)
        if (const engine::Ref<EnemyAI> enemy = EnemyOf(body)) enemy->DeBuffHalo_DownDamage_OFF();
    weakened.clear();
}

}  // namespace MyGame
