// Hits on an enemy, its block shield, its death and what that brings.
#include <algorithm>

#include "battle/GameManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/guides/UI_BossItemShow.h"
#include "battle/hud/Dashboard.h"
#include "battle/hud/UI_WaveTips.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "data/Enemies.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/core/Clock.h"
#include "units/WholeDamage.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::Ref;

// ---- armour

float EnemyAI::GetCutHuJiaDmg(float _myDamage, float _enemyDefen)
{
    if (_myDamage <= 1) return 1;
    const float resisted = 1.5f * _myDamage;
    return std::max(_myDamage * resisted / (resisted + std::max(_enemyDefen, 0.f)), 1.f);
}

float EnemyAI::TrueDefen(bool b_WL)
{
    const float defence = b_WL ? _defenWL + _addDefenWL : _defenYS + _addDefenYS;
    // What several debuffs take off beyond everything is forgotten, and not there when the first of them ends.
    float& lowered = b_WL ? _downDefenWL : _downDefenYS;
    lowered = std::clamp(lowered, 0.f, 1.f);
    return std::max(defence * (1 - lowered), 0.f);
}

bool EnemyAI::B_debuffDoing() const
{
    return b_freezStart || b_slowStart || b_stunStart || b_burningStart || b_fushiStart || b_du || b_bleedStart;
}

// ---- hits

void EnemyAI::SetDamage(float _damage, const Ref<TankAI>& tankAI, HitType type, bool b_OffText)
{
    DamageMe({.damage = _damage, .type = type, .by = tankAI, .b_silent = b_OffText});
}

void EnemyAI::SetDamage_chKey(float _damage, int _chKey, bool b_OFFText, bool b_penetrateBlock)
{
    DamageMe({.damage = _damage, .chKey = _chKey, .b_silent = b_OFFText, .b_throughBlock = b_penetrateBlock});
}

void EnemyAI::SetCutHuJia_SetDamage(float _damage, ZhuDamage zhuDamage, int _chKey, bool b_penetrateBlock)
{
    const bool b_WL = zhuDamage == ZhuDamage::WuLi;
    const float left = GetCutHuJiaDmg(_damage, b_WL ? _defenWL : _defenYS) * (1 - (b_WL ? _defenWLPer : _defenYSPer));
    DamageMe({.damage = left, .chKey = _chKey, .b_throughBlock = b_penetrateBlock && _chKey >= 0});
}

void EnemyAI::SetDamageFrmUserSkill(float _damage, int _enemyCount)
{
    if (_enemyCount < 1) return;
    const float share = _damage / float(_enemyCount);
    DamageMe({.damage = share});
    Dashboard::_maxUserSkillData0Damage = std::max(Dashboard::_maxUserSkillData0Damage, int(share));
}

void EnemyAI::DamageMe(const Hit& hit)
{
    if (_hp <= 0 || !(hit.damage > 0) || !object->IsActive()) return;
    if (_blockCount > 0 && !hit.b_throughBlock) {
        BlockMinus(hit.by);
        return;
    }

    const float taken = hit.damage * (1 - std::max(_offsetDefen, 0.f));
    Dashboard::SaveStatData_Damage(hit.chKey == -1 && hit.by ? hit.by->chKey : hit.chKey, WholeDamage(taken));
    if (!hit.b_silent) PlayHitName(hit.type, hit.damage);
    ChangeColor(GameManager::HitName);

    _hp -= taken;
    if (thisIsBoss) BossBigSliderSet();
    ShowHpSlider();
    DelayHideHpSlider();
    if (_hp <= 0) {
        Dead(hit.by);
        return;
    }
    LessHpSkill();
    if (thisIsBoss) BossGetDamageGold();
}

void EnemyAI::BlockMinus(const Ref<TankAI>& tankAI)
{
    _blockCount -= tankAI ? std::max(tankAI->_buff_breakBlock, 1) : 1;
    ShowHpSlider();
    if (_blockCount > 0) return;

    if (changeAnimator) {
        saveOriginAni = animator->controller;
        animator->SetController(changeAnimator);
    }
    if (changeScaleZero) changeScaleZero->SetLocalScale({0, 0, 0});
}

// ---- rewards

// A boss pays for every percent of hit points that it loses.
void EnemyAI::BossGetDamageGold()
{
    const int lostPercent = int((_allhp - _hp) / _allhp * 100);
    const int steps = lostPercent - paidPercent;
    if (steps < 1) return;
    paidPercent = lostPercent;

    constexpr EnemyType type = EnemyType::BossDamageType;
    GetGoldAction((kCreatRandomRoleManager::_EnemyTypeToCPoint(type) + 1) * steps);
    kCreatRandomRoleManager::AC_GetFrmEneyDead(type, steps, false);
}

void EnemyAI::GetGold()
{
    if (b_iamSunmon || EnemyOpen::me->DoingMaxWave()) return;
    kCreatRandomRoleManager::AC_GetFrmEneyDead(enemyType, 1, thisIsBoss);
    GetGoldAction(kCreatRandomRoleManager::_EnemyTypeToCPoint(enemyType));
}

void EnemyAI::GetGoldAction(int _count)
{
    if (_count > 0) GameManager::gameManager->FlyingAction(model->Position(), _count, "gamePoint");
}

// ---- death

void EnemyAI::Dead(const Ref<TankAI>& tankAI)
{
    if (b_isSuperBoss) {
        _hp = 1;
        return;
    }

    GetGold();
    if (thisIsBoss) SetBossDead();
    LifeTimeMarkToEnmeyOpen();
    RemoveMeEnmeyRouteDic();
    LeaveField();
    if (tankAI) tankAI->DeadSetTankSkill();
    DeadAction(tankAI);
    DeadSetEnemyLife();
    DelayDeadIE();
}

void EnemyAI::SetBossDead()
{
    EnemyOpen::me->IsBossTime(false);
    GameManager::gameManager->uI_WaveTip->ExitBossSlider();
    if (UI_BossItemShow::me) UI_BossItemShow::me->CallMe();
}

void EnemyAI::CheckLifeTime() { _checkLife += float(engine::stepLength); }

void EnemyAI::LifeTimeMarkToEnmeyOpen()
{
    if (!b_needCheckLifeTime || _checkLife > 4) return;
    EnemyOpen::me->b_enemyDeadIsQuickly = true;
    _checkLife = 0;
}

void EnemyAI::RemoveMeEnmeyRouteDic() { GameManager::dic_enmInsID_routeID.erase(object->Id()); }

void EnemyAI::DeadAction(const Ref<TankAI>& tankAI)
{
    FallDown();
    Play_Audio(deadAudio);
    animator->SetFloat("CSpeed", 1);
    SetTrigger(tankAI && tankAI->myjob == Job::teHuo ? "DeadBoom" : "Dead");
    if (!tankAI || tankAI->myjob != Job::sheJu) return;

    // The shot of a heavy gun throws it back.
    ApplyModelRotation(tankAI->object->Position());
    model->SetRotation(heading);
    Delay(0.03f, [this] { JiTui_Big(); });
}

void EnemyAI::JiTui_Big() { engine::Tween::MoveLocal(*model, GameManager::GetBehindV3(*model, nullptr, 2), 0.2f); }

void EnemyAI::DeadSetEnemyLife()
{
    --EnemyOpen::_enemyLife;
    if (!b_iamSunmon) EnemyOpen::me->MinusNowWaveEnemyCount();
}

void EnemyAI::DelayDeadIE()
{
    DeadSkill();
    Delay(thisIsBoss ? 4 : 2, [this] { ClearPoolManagerPool(); });
}

}  // namespace MyGame
