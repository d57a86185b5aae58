// What hurts, weakens and marks enemies for a while.
#include <algorithm>
#include <cmath>
#include <limits>

#include "battle/GameManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/text/Numbers.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::Name;
using engine::Ref;
using engine::stepLength;

float EnemyAI::OnMe(float seconds) const { return thisIsBoss ? seconds / 2 : seconds; }

float EnemyAI::AfterArmour(float damage, bool b_WL)
{
    const float left = GetCutHuJiaDmg(damage, TrueDefen(b_WL)) * (1 - (b_WL ? _defenWLPer : _defenYSPer));
    return std::max(left, 1.f);
}

// ---- what comes every real second

struct PlagueKind {
    bool EnemyLife::*flag = nullptr;    // set while it runs
    float EnemyLife::*value = nullptr;  // likewise
    const char* tint = "";
    const char* effect = "";
    const char* effectEachTime = "";
    float firstWait = realSecond;
};

constexpr PlagueKind DeBuff_Burning{&EnemyLife::b_burningStart, nullptr, GameManager::BurningBuffName,
                                    "Effect/EF_debuff_burning1"};
constexpr PlagueKind DeBuff_Corrosion{&EnemyLife::b_fushiStart, nullptr, GameManager::FushiBuffName,
                                      "Effect/EF_debuff_fushi1"};
constexpr PlagueKind DeBuff_DU[]{
    // Bleeding, and poison.
    {&EnemyLife::b_bleedStart, nullptr, GameManager::BleedBuffName, "Effect/EF_debuff_liuxue"},
    {&EnemyLife::b_du, &EnemyLife::debuff_downHealFrmDu, GameManager::DuBuffName, "Effect/EF_debuff_fushi2"},
};
constexpr PlagueKind DeBuff_LingGuang{&EnemyLife::b_lingGMarkStart, &EnemyLife::_upLingGMarkUpDmg};
constexpr PlagueKind DeBuff_DownHeal{.value = &EnemyLife::debuff_downHeal, .firstWait = 1};
constexpr PlagueKind DeBuff_TimeSetDamage{.effectEachTime = "Effect/EF_debuff_ciGu"};

void EnemyAI::Call_DeBuff_Burning(float _burningDamage, float _duration, float _burning_boomDmg, int _chKey)
{
    const float damage = _burningDamage * (1 - _defenBurningP);
    Befall(DeBuff_Burning, _duration,
           {.damage = damage < 0 ? 1 : damage, .lastDamage = _burning_boomDmg, ._chKey = _chKey});
}

void EnemyAI::Call_DeBuff_Corrosion(float _corPer, float _maxDamage, float _duration, int _chKey)
{
    Befall(DeBuff_Corrosion, _duration, {.damage = std::min(GetCorFrmHpDamage(_corPer), _maxDamage), ._chKey = _chKey});
}

float EnemyAI::GetCorFrmHpDamage(float _corPer) { return AfterArmour(_hp * _corPer * (1 - _defenFushiP), false); }

void EnemyAI::Call_DeBuff_DU(float _per, float _duration, float _tankDamage, Wound _typeID, int _chKey, float _downHeal)
{
    const Wound kind = b_du ? Wound::poison : b_bleedStart ? Wound::bleeding : _typeID;  // the one that runs goes on
    Befall(DeBuff_DU[int(kind)], _duration,
           {.damage = GetBleedFrmHpDamage(_tankDamage * _per), ._chKey = _chKey, .value = _downHeal});
}

float EnemyAI::GetBleedFrmHpDamage(float _tankDamage) { return std::min(_tankDamage, AfterArmour(_tankDamage, true)); }

void EnemyAI::Call_DeBuff_LingGuang(float _uplingGMarkDeEnmP, float _duration)
{
    Befall(DeBuff_LingGuang, _duration, {.value = _uplingGMarkDeEnmP});
}

void EnemyAI::Call_DeBuff_DownHeal(float _per, float _duration)
{
    if (!b_isSuperBoss) Befall(DeBuff_DownHeal, _duration, {.value = std::min(_per, 1.f)});
}

void EnemyAI::Call_DeBuff_TimeSetDamage(float _damage, float _duration, int _chKey)
{
    const Plague plague{.kind = &DeBuff_TimeSetDamage,
                        .damage = AfterArmour(_damage, true),
                        ._chKey = _chKey,
                        .most = int(_duration),
                        .done = 1,
                        .wait = realSecond};
    if (plague.most < 1) return;
    plagues.push_back(plague);
    Suffer(plague);
}

void EnemyAI::Befall(const PlagueKind& kind, float seconds, Plague plague)
{
    seconds = OnMe(seconds);
    if (b_wudi) return;
    const auto running = std::ranges::find(plagues, &kind, &Plague::kind);
    if (running != plagues.end()) {
        running->most = std::max(running->most, int(seconds));
        running->done = std::min(running->done, 1);
        if (plague.damage > running->damage) {
            running->damage = plague.damage;
            running->lastDamage = std::max(running->lastDamage, plague.lastDamage);
            running->_chKey = plague._chKey;
        }
        return;
    }

    plague.kind = &kind;
    plague.most = int(std::lrint(seconds));
    plague.wait = kind.firstWait;
    plague.effect = Wrap(kind.effect);
    plagues.push_back(plague);
    if (kind.flag) this->*kind.flag = true;
    if (kind.value) this->*kind.value = plague.value;
    ChangeColor(kind.tint);
}

void EnemyAI::AdvancePlagues()
{
    for (Plague& plague : plagues) {
        plague.wait -= float(stepLength);
        if (plague.wait > 0) continue;
        plague.wait += realSecond;
        if (plague.done++ >= plague.most) {
            End(std::exchange(plague, {}));
            continue;
        }
        Suffer(plague);
        if (b_iAmDead) return;
    }
    std::erase_if(plagues, [](const Plague& plague) { return !plague.kind; });
}

void EnemyAI::Suffer(const Plague& plague)
{
    if (*plague.kind->effectEachTime) CreatEffect(plague.kind->effectEachTime, 1, *object);
    DamageMe({.damage = plague.damage, .chKey = plague._chKey});
}

void EnemyAI::End(const Plague& plague)
{
    const PlagueKind& kind = *plague.kind;
    if (kind.flag) this->*kind.flag = false;
    if (kind.value) this->*kind.value = 0;
    RemoveHaloEffect(plague.effect);
    RestColorText();
    if (plague.lastDamage <= 0) return;
    CreatEffect("Effect/EF_hit_baopoSmall", 1.5f, *object);
    DamageMe({.damage = plague.lastDamage, .chKey = plague._chKey});
}

// ---- what changes for a while, and then back

bool EnemyAI::Lasts(Name name) const
{
    return std::ranges::any_of(deBuffList,
                               [&](const TimedChange& change) { return change.name == name || change.key == name; });
}

void EnemyAI::For(float seconds, Name name, std::function<void()> end)
{
    std::erase_if(deBuffList, [&](const TimedChange& change) { return change.name == name; });
    deBuffList.push_back({name, seconds, std::move(end)});
}

void EnemyAI::EndNow(Name name)
{
    const auto change = std::ranges::find(deBuffList, name, &TimedChange::name);
    if (change == deBuffList.end()) return;
    const auto end = std::move(change->end);
    deBuffList.erase(change);
    end();
}

void EnemyAI::AdvanceChanges()
{
    for (TimedChange& change : deBuffList) change.left -= float(stepLength);
    const auto firstOver = [&] {
        return std::ranges::find_if(deBuffList, [](const TimedChange& change) { return change.left <= 0; });
    };
    for (auto over = firstOver(); over != deBuffList.end(); over = firstOver()) EndNow(over->name);
}

void EnemyAI::Lower(float EnemyLife::*value, float change, float seconds, Name name, const char* effect)
{
    seconds = OnMe(seconds);
    if (b_wudi || Lasts(name)) return;
    this->*value += change;
    const ObjectRef shown = Wrap(effect);
    For(seconds, name, [=, this] {
        RemoveHaloEffect(shown);
        const float rest = this->*value - change;
        this->*value = rest * change > 0 ? rest : 0;  // TrueDefen may have forgotten some of it
    });
}

void EnemyAI::Call_DeBuff_DownDefenWL(float _downPer, float _duration, Name type)
{
    Lower(&EnemyLife::_downDefenWL, _downPer, _duration, type, "Effect/EF_debuff_downDeWL");
}

void EnemyAI::Call_DeBuff_DownDefenYS(float _downPer, float _duration, Name type)
{
    Lower(&EnemyLife::_downDefenYS, _downPer, _duration, type, "Effect/EF_debuff_downDeYS");
}

void EnemyAI::Call_DeBuff_LoseEye(float _downPer, float _duration)
{
    if (b_wudi) return;
    CreatEffect("Effect/EF_debuff_loseEye", OnMe(_duration), *hpPosition);  // also when it is blind already
    Lower(&EnemyLife::_upHitRateP, -_downPer, _duration, "DownHitRate", "");
}

void EnemyAI::LowerResistance(float EnemyLife::*value, float share, float seconds, Name kind, Name key)
{
    EndNow(kind);
    this->*value -= share;
    deBuffList.push_back({kind, seconds, [=, this] { this->*value += share; }, key});
}

void EnemyAI::Call_DeBuff_DownDefenFuShiP(float _downPer, float _duration, Name type)
{
    LowerResistance(&EnemyLife::_defenFushiP, _downPer, _duration, "DownDefenFuShiP", type);
}

void EnemyAI::Call_DeBuff_DownDefenBurningP(float _downPer, float _duration, Name type)
{
    LowerResistance(&EnemyLife::_defenBurningP, _downPer, _duration, "DownDefenBurningP", type);
}

void EnemyAI::Call_DeBuff_Silent(float _duration)
{
    const float seconds = OnMe(_duration);
    if (b_wudi || b_isSuperBoss) return;
    EndNow("silent");
    const ObjectRef shown = CreatEffect("Effect/EF_debuff_chenMo", 99, *hpPosition);
    silent = true;
    if (haloEffect) haloEffect->SetActive(false);
    For(seconds, "silent", [this, shown] {
        RemoveHaloEffect(shown);
        silent = false;
        if (haloEffect) haloEffect->SetActive(true);
    });
}

// ---- its attack

constexpr const char *byDebuff = "downDamage", *byHalo = "DownDamage";  // two changes, apart by one letter

// From all that holds now, so that nothing which ends takes off more than its own.
void EnemyAI::SumDamage()
{
    const float share = std::max(1 + _upDamageP - _downDamageHaloP, 0.f) * (1 - _downDamageP);
    _damageWL = _saveDamageWL * share;
    _damageYS = _saveDamageYS * share;
}

void EnemyAI::Call_DeBuff_DownDamage(float _downPer, float _duration)
{
    const float seconds = OnMe(_duration);
    if (b_wudi || Lasts(byDebuff)) return;
    const ObjectRef shown = Wrap("Effect/EF_debuff_downDmg");
    _downDamageP = std::min(_downPer, 1.f);
    SumDamage();
    For(seconds, byDebuff, [this, shown] {
        RemoveHaloEffect(shown);
        _downDamageP = 0;
        SumDamage();
    });
}

void EnemyAI::DeBuffHalo_DownDamage_ON(float _downPer)
{
    if (Lasts(byHalo)) return;
    _downDamageHaloP = _downPer;
    SumDamage();
    const ObjectRef saveHaloEffect = CreatEffect("Effect/EF_debuff_lightingDwDe", 99, *hpPosition);
    For(std::numeric_limits<float>::infinity(), byHalo, [=, this] {
        _downDamageHaloP = 0;
        SumDamage();
        RemoveHaloEffect(saveHaloEffect);
    });
}

void EnemyAI::DeBuffHalo_DownDamage_OFF() { EndNow(byHalo); }

// ---- what blows up

void EnemyAI::Call_DeBuff_KaiTangYJ(float _damage, float _duration)
{
    if (Lasts("KaiTangYJ")) return;
    _kaiTYJDamage = _damage;
    const ObjectRef yinjiEffect = CreatEffect("Effect/EF_debuff_kaitangYJ", 99, *hpPosition);
    For(_duration, "KaiTangYJ", [this, yinjiEffect] {
        _kaiTYJDamage = 0;
        RemoveHaloEffect(yinjiEffect);
    });
}

void EnemyAI::ActiveKAITDamage()
{
    const float damage = _kaiTYJDamage;
    if (damage <= 0) return;
    EndNow("KaiTangYJ");
    BoomMe(damage, 3, "Effect/EF_hit_zzKaiTangS");
}

// It thaws: a moment later its ice hurts the others.
void EnemyAI::CheckLianHuanShuangBao(int _chKey)
{
    if (!b_freezStart || _freezLianHuanBaoDMG <= 0) return;
    const float damage = GetCutHuJiaDmg(std::exchange(_freezLianHuanBaoDMG, 0.f), TrueDefen(false));
    Delay(0.2f, [=, this] { DeBuff_LianHuanShuangBao(damage, _chKey); });
}

void EnemyAI::DeBuff_LianHuanShuangBao(float damage, int _chKey)
{
    CreatEffect("EF_hit_IceLianHuan", 2, *object);
    for (const Ref<EnemyAI>& enemy : EnemiesInRange(7))
        if (enemy.Get() != this) enemy->DamageMe({.damage = damage, .chKey = _chKey, .b_silent = true});
}

void EnemyAI::BoomMe(float _damage, float _range, std::string_view effectPath)
{
    CreatEffect(effectPath, 1, object->Position());
    for (const Ref<EnemyAI>& enemy : EnemiesInRange(_range)) enemy->DamageMe({.damage = _damage});
}

std::vector<Ref<EnemyAI>> EnemyAI::EnemiesInRange(float range) const
{
    std::vector<Ref<EnemyAI>> enemies;
    for (const BodyBox& body : GameManager::GetRangeTarget(*object, range, UnitSide::enemies))
        if (const Ref<EnemyAI> enemy = EnemyOf(body)) enemies.push_back(enemy);
    return enemies;
}

// ---- the end

void EnemyAI::DeBuff_Thunder(float _float, float _tankAllDamage, const Ref<TankAI>& tankAI)
{
    constexpr int certain = 100;
    if (_hp <= 0 || b_isSuperBoss) return;
    if (engine::Whole(_float) != certain && engine::RandomFloat(0, 1) > (1 - _hp / _allhp) * _float) return;
    if (thisIsBoss) {
        DamageMe({.damage = 2 * _tankAllDamage, .chKey = tankAI->chKey});
        return;
    }
    _offsetDefen = 0;  // nothing saves it
    DamageMe({.damage = _hp + 1, .by = tankAI, .b_throughBlock = true});
}

}  // namespace MyGame
