// How a role takes hits, is healed and falls.
#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/MapCube.h"
#include "battle/hud/Dashboard.h"
#include "battle/hud/TextBloodManager.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/text/Numbers.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "units/Seconds.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

void TankAI::SetDamage(float _damage, bool b_heal, float _hitRate, bool frmTankDmg)
{
    if (DeadHp() || IAmHideTank()) return;
    if (b_heal) {
        SetHeal(_damage);
        return;
    }
    // Comes after the healing branch, so this flag stops damage but not healing.
    if (frmTankDmg) return;

    if (buff_antiHalo) AntiDamage();  // also when the hit then fails
    // The order matters: a hit stopped by one of the first two tests never reaches Dodge and
    // leaves its heap alone.
    if (Buff_HitWudi() || wuDi > 0 || Dodge(_hitRate, false)) return;
    // Rolled even for an unblockable hit, so the answers to a block still come while the damage
    // stays whole.
    const bool b_blocked = Block();
    constexpr float unblockable = 100;
    if (b_blocked && _hitRate < unblockable) _damage *= 0.5f - _devBuff_JieJingBD;
    // The shield comes before the defence, so it is worn down by the damage before that reduction.
    _damage = Shield(_damage);
    if (_damage <= 0) return;

    _damage = SetOffsetDefen(_damage);
    _hp -= _damage;
    ReShowHpSlider();
    Dashboard::SaveStatData_Bear(chKey, engine::Whole(_damage));
    if (SaveManager::openBtext) TextBloodManager::me->AtkTankTextAni(_damage, model->Position());
    TalentBuff_ZhenDang();
    Buff_HitHpRateUp();
    // Looked at last, so a deadly hit still sets off the two effects above.
    if (DeadHp()) Dead();
}

// A hit that was not dodged makes the next dodge likelier, unless there was no chance.
bool TankAI::Dodge(float _hitRate, bool must)
{
    // The hit rate is taken off the chance, which can become negative: 0.2 + 0.1 - 0.05 gives 25.
    // With must, the sum below is always over 100.
    const int chance = must ? 100 : engine::Whole((_dodge + _upDodgeP - _hitRate) * 100);
    if (_heapDodgeInt + chance + engine::RandomInt(1, 100) < 100) {
        // At a chance of 25 the first try needs a roll of 75, the next one 50. A negative chance
        // must not shrink the heap.
        _heapDodgeInt += std::max(chance, 0);
        return false;
    }
    _heapDodgeInt = 0;
    TextAni("L_b_sanbi", engine::Colour());
    TalentBuffAtk_LingQiaoHuiJi();
    TalentBuffAtk_JinJiBZ();
    Buff_DodMamageUp();
    return true;
}

bool TankAI::Block()
{
    const float chance = _block + _upBlockP;
    if (chance <= 0 || !TryActivateSkill("Block", chance)) return false;
    TextAni("L_b_block", GameManager::blockColor);
    AudioControl::me->GoGUIAudio("block");
    if (buff_antiBlockHalo) AntiDamage();
    TalentBuff_GeDangFJ();
    TalentBuffAtk_TieGu();
    TalentBuffAtk_JinJiBZ();
    if (_buff_backAtk > 0) {
        CreatEffect("Effect_EF_ready_xuanFengFanJi", 2.5f, model->Position());
        // Zero makes HitRangeEnemy work out the damage from _buff_backAtk.
        HitRangeEnemy(0);
    }
    return true;
}

bool TankAI::Buff_HitWudi()
{
    if (!TryActivateSkill("hitWudi", buff_hitWudi_Per)) return false;
    TextAni("L_b_mianyi", engine::Colour());
    return true;
}

// What the shield lets through. It is gone with its last point.
float TankAI::Shield(float damage)
{
    if (use_shieldAll_Value <= 0) return damage;
    const float through = std::max(damage - use_shieldAll_Value, 0.f);
    // May go below zero: 80 damage on a shield of 50 lets 30 through and leaves -30, which ends
    // the shield.
    use_shieldAll_Value -= damage;
    if (through > 0 && !shieldEffectSave) engine::LogError("找不到护盾特效");  // "the shield's effect is missing"
    if (use_shieldAll_Value <= 0) EndShield(0);
    return through;
}

float TankAI::SetOffsetDefen(float _damage) const
{
    // At least a fifth of the damage gets through, and a negative sum does not make it worse. With
    // 0.5 and 0.2 a hit of 100 becomes 30.
    return _damage * (1 - std::clamp(_offsetDefen + GameManager::_allTankOffsetDefenUp, 0.f, 0.8f));
}

void TankAI::AntiDamage()
{
    if (!B_HaveEnemyInMyRange()) return;
    if (buff_antiTrue_Value > 0) RangeAtkEnemy_TrueDmg(buff_antiTrue_Value * GetAllDamage());
    if (_talentBuff_JingJiCK > 0 && engine::RandomFloat(0, 1) <= _talentBuff_JingJiCK)
        RangeAtkEnemy_TrueDmg(2 * _allhp);
}

void TankAI::Dead()
{
    AudioControl::me->GoGUIAudio("chetui");
    if (iAmSumon)
        myMapCube->RemoveTank();
    else
        myMapCube->DestroyTank();
}

void TankAI::SetHeal(float _damage)
{
    // Tested here again, because talents call this directly and not by way of SetDamage.
    if (DeadHp() || IAmHideTank()) return;
    // At a buff_healUp of 0.2, healing of 100 gives 120, but never more than full health.
    _hp = std::min(_hp + _damage * (1 + buff_healUp), _allhp);
    ReShowHpSlider();
    HPColorToBack();
    TextBloodManager::me->HealTextAni(-_damage, model->Position());
}

void TankAI::HPRecover()
{
    if (DeadHp() || _hp >= _allhp) return;
    _timerRecover += realStep;
    // One portion every five seconds. At full health the clock stands still and keeps its value.
    if (_timerRecover < 5) return;
    _timerRecover = 0;
    _hp = std::min(_hp + _hpRecover, _allhp);
    ReShowHpSlider();
    HPColorToBack();
}

void TankAI::TextAniTalent(const char* term) { TextAni(term, GameManager::colorTalent); }

void TankAI::TextAni(const char* term, engine::Colour colour)
{
    TextBloodManager::me->TextAni(LG::St(term), model->Position(), colour, 2);
}

}  // namespace MyGame
