// What enemies do to a role beside damage: it freezes, is stunned, or misses.
#include <algorithm>
#include <cmath>

#include "battle/GameManager.h"
#include "battle/effects/TexturesManager.h"
#include "content/BattlePool.h"
#include "engine/animation/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "ui/UIManager.h"
#include "units/roles/TankAI.h"

namespace MyGame {

// Freeze, stun and blindness run as entries of buffList that raise no field; their effect lies in
// b_freeze and _debuff_loseEye, which the ended methods set back. Freeze and stun share one name,
// so whichever runs first keeps the other out. DodgeEnemySkill and LoseEye roll the chances, and
// CleanDeBuff takes everything off without the usual ends.
constexpr const char *frozen = "freeze", *blind = "loseEye";

// ---- frozen or stunned: never both

void TankAI::Call_DeBuff_Frezz(float duration, bool b_force)
{
    if (!b_force && (DodgeEnemySkill() || B_HaveYaunSDunDefen())) return;
    // Erased without EndFreeze, which would set the role moving again. With the name free, the new
    // freeze is not refused.
    if (b_force) std::erase_if(buffList, [](const Buff& buff) { return buff.name == frozen; });
    if (!StartDebuff(frozen, duration, &TankAI::EndFreeze)) return;
    b_freeze = true;
    // A forced freeze may replace a running one whose effect was never given back, as Thaw was
    // skipped.
    GameManager::ReturnPool(holdEffect, 0);
    holdEffect = CreatEffect("Effect_EF_hit_bossIce", forGood, *object);
    ChangeColor("ice");
    myAnimator->SetFloat("CSpeed", 0);
}

void TankAI::Call_DeBuff_Stun(float duration)
{
    // Unlike a freeze, a stun rolls no dodge; only the shield or a running entry keeps it out.
    if (B_HaveYaunSDunDefen() || !StartDebuff(frozen, duration, &TankAI::EndFreeze)) return;
    b_freeze = true;
    holdEffect = CreatEffect("Effect_EF_debuff_stun", forGood, hpPosition->Position() + engine::Vec3(0, 0.7f, 0));
    if (holdEffect) holdEffect->SetParent(&*object, engine::Keep::world);
    IdleAction();
}

// Holds while life is at or below the share: with 0.7, a role at 60 percent is guarded and one at
// 80 percent is not.
bool TankAI::B_HaveYaunSDunDefen() const { return _devBuff_YuanSDun > 0 && _devBuff_YuanSDun >= RemainPerHP(); }

// Whole seconds; less than one ends before its next step.
bool TankAI::StartDebuff(const char* name, float duration, void (TankAI::*ended)(float))
{
    return StartBuff({.name = name, .ended = ended, .b_keepsOn = true}, std::floor(duration));
}

void TankAI::EndFreeze(float)
{
    Thaw();
    // A skill that was cut short must be finished off, or b_skillTime would stay set.
    if (b_skillTime)
        SkillAniEnd(false);
    else
        EndNextToIdle();
}

void TankAI::Thaw()
{
    b_freeze = false;
    ResetColor();
    GameManager::ReturnPool(holdEffect, 0);
    myAnimator->SetFloat("CSpeed", 1 / FixActionRate());
}

bool TankAI::DodgeEnemySkill()
{
    if (_buff_debuffDodge <= 0 || engine::RandomFloat(0, 1) > _buff_debuffDodge) return false;
    TextAni("L_b_mianyi", engine::Colour());
    return true;
}

// ---- blind

void TankAI::Call_DeBuff_LoseEye(float float_, float duration)
{
    const auto running = std::ranges::find(buffList, blind, &Buff::name);
    if (running != buffList.end()) {
        // A further hit only restarts the time, with the old length and strength: a blindness of 5
        // seconds hit again after 3 ends at 8.
        running->end = gameClock + running->length;
        return;
    }
    if (!StartDebuff(blind, duration, &TankAI::EndLoseEye)) return;
    _debuff_loseEye = float_;
    loseEyeEffect = GameManager::gameManager->CreatEffect("EF_debuff_loseEye", forGood, hpPosition->Position(), Size());
    if (loseEyeEffect) loseEyeEffect->SetParent(&*object, engine::Keep::world);
}

void TankAI::EndLoseEye(float)
{
    _debuff_loseEye = 0;
    if (loseEyeEffect) BattlePool()->GiveBack(loseEyeEffect);
    loseEyeEffect = nullptr;
}

bool TankAI::LoseEye()
{
    if (_debuff_loseEye <= 0 || engine::RandomFloat(0, 1) >= _debuff_loseEye) return false;
    TextAni("L_b_diushi", UIManager::color_red);
    return true;
}

// ---- all gone at once

void TankAI::CleanDeBuff()
{
    // Nothing needs to be taken off the fields here, since StartDebuff sets none. EndFreeze is
    // passed over because it would carry on a skill.
    std::erase_if(buffList, [](const Buff& buff) { return buff.name == frozen || buff.name == blind; });
    // Does no harm to a role that can see: the chance is set to 0 and a missing effect is skipped.
    EndLoseEye(0);
    if (!b_freeze) return;
    Thaw();
    b_skillTime = false;  // no clip will end it
    IdleAction();
}

}  // namespace MyGame
