// What leaves the muzzle: the shot itself, its light and its sound.
#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "data/Weapons.h"
#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "units/roles/TankAI.h"
#include "units/shots/BulletAI.h"

namespace MyGame {

// Fetches the bullet templates of a role, turns them into fired shots, and gives the muzzle its
// light and sound. GetSetBullet has to run first, since SetDataToBullet copies one of the two
// templates for its target and fills the copy from the values the role holds at that moment.
// ShowShot stands apart from this: it handles a whole volley at once, however many bullets follow.
void TankAI::GetSetBullet()
{
    bullet = UIManager::GetBulletPrefab(SaveManager::me->dataWeaponM[_weaLine].bulletCath);
    bulletEmpty = UIManager::GetBulletPrefab("Bullet/Bullet_emptyNoAudioGun");
    // The speed goes onto the template itself, so this is done once here and not for each shot.
    if (bullet && bulletEmpty) bulletEmpty->Get<BulletAI>()->_getNewSpeed = bullet->Get<BulletAI>()->_speed;
}

void TankAI::SetDataToBullet(const BodyBox& target, const Shot& shot)
{
    const ObjectRef& original = shot.kind == ShotKind::alwaysBuff ? bulletEmpty : bullet;
    // Without a template this target gets no shot, but the volley goes on with the next one.
    if (!original) {
        engine::LogError("bullet == null");
        return;
    }
    BulletAI& fired = *original->CopyAt(bulletStartPositon->Position()).Get<BulletAI>();

    // This overwrites the bullet's whole ShotValues part, so it has to come before the lines
    // below, which add to or scale the copied values.
    static_cast<ShotValues&>(fired) = *this;
    fired._crit += _crit_Get;
    fired._critDamageP += _critDamageP_Get + _critDamageP_wzyx;
    fired._hitRate *= 1 + _upHitRateP;
    fired._slowTime *= 1 + _talentBuff_LianDaiSf;
    fired._devBuff_MaiChongF1 *= NextAtkTime();
    fired.buff_bulletRangeUp_Per = _BoomRangeUp();
    // It runs for each bullet, so a volley at three targets calls SetHeal three times, with 50
    // each time if _allhp is 500.
    if (thunderMaxTrue) {
        constexpr float sure = 100;
        fired.thunderTrue = true;
        fired._thunderFloat = sure;
        SetHeal(0.1f * _allhp);
    }
    fired._runSpeedUp = buff_Bullet_SpeedUp + _devBuff_DandaoUp;

    fired.moveID = MoveKind::straight;
    fired.atkID = shot.atkID;
    fired.typeID = shot.kind;
    fired.in_triggerID = shot.triggerID;
    if (readySkill) {
        fired.re_debuffObject = readySkill->debuffObject;
        fired.re_debuffLife = readySkill->debuff_life;
    }
    // The total has to be known first, because SetSpecialDamage takes it as input; SetTarget then
    // hands over all three amounts.
    _damageGo_zhenshi = GetAllDamage_B();
    SetSpecialDamage(target, _damageGo_zhenshi);
    fired.SetTarget(target->object, _damageGo_zhenshi, _damageGo_dianCi, _damageGo_reNeng, object);
}

float TankAI::GetAllDamage() const
{
    // The larger base decides which set of bonuses counts, and a tie goes to WL. The percentages
    // are summed before they multiply: base 100, add 20, and bonuses of 0.1 and 0.2 give 120 * 1.3
    // = 156.
    if (_damageWL >= _damageYS) return (_damageWL + _damageWLAdd) * (1 + _upDamageWLP + _upDamageP);
    return (_damageYS + _damageYSAdd) * (1 + _upDamageYSP + _upDamageP);
}

float TankAI::GetAllDamage_B() const
{
    // SetOneBullet zeroes both bases for a skill that brings no damage of its own. The first
    // branch then still yields the flat part: an add of 20 with bonuses of 0.3 gives 26.
    if (b_damageWL >= b_damageYS) return (b_damageWL + _damageWLAdd) * (1 + _upDamageWLP + _upDamageP);
    return (b_damageYS + _damageYSAdd) * (1 + _upDamageYSP + _upDamageP);
}

// ---- light and sound

void TankAI::ShowShot(const Shot& shot)
{
    // ID 0 is the plain attack. Its sound comes before the frame rate check, so a slow device
    // loses the effects but keeps this sound.
    if (shot.triggerID == 0) Play_ReadyHitAudio();
    if (SaveManager::b_fpsIsLow) return;
    if (shot.triggerID == 0) CallSelfEffect();
    if (shot.triggerID != 0) CallReadyEffect(SlotOf(shot.triggerID));
    CallWeaReadyEffect();
}

void TankAI::Play_ReadyHitAudio()
{
    if (readyHitAudio) AudioControl::me->GoAuodio(readyHitAudio);
}

// The muzzle's own light; it starts anew with each attack.
void TankAI::CallSelfEffect()
{
    if (!selfEffect) return;
    // The routine of the last attack must end here, or its final step would switch the new light
    // off too early.
    StopRoutine(corot_selfEffect);
    corot_selfEffect = StartRoutine(SelfEffect());
}

engine::Routine TankAI::SelfEffect()
{
    if (_scalePer > 0) selfEffect->SetLocalScale(engine::Vec3(_radiusSave * _scalePer));
    // For a role that hits its whole range this replaces the scale set above: a radius grown from
    // 10 to 15 gives 1.5.
    if (weaAtkMode == AttackMode::myRange) selfEffect->SetLocalScale(engine::Vec3(_radiusSave / _radiusOriginal));
    // Switching on a light that is still on would change nothing, so it goes off first.
    selfEffect->SetActive(false);
    selfEffect->SetActive(true);
    co_await engine::Seconds(_selfEffectLife > 0 ? _selfEffectLife : 0.5f);
    selfEffect->SetActive(false);
}

void TankAI::CallReadyEffect(const SkillSlot& slot)
{
    if (!slot.readyEffect) return;
    if (slot.readyEf_life == 0 || !readyEfPosition) {
        // "The ready effect has no life"; "the role has no point for ready effects".
        engine::LogWarning(slot.readyEf_life == 0
                               ? slot.readyEffect->GetName() + " _getTriggerID = " + std::to_string(slot._triggerID) +
                                     ",该readyEffect没有填写持续时间，请检查"
                               : "该角色readyEffect挂点为空，请挂接");
        return;
    }
    // The effect is borrowed from poolDic and handed back when its life is over; LeaveField
    // destroys what the pool holds.
    const ObjectRef effect = GameManager::InstantiatePool(poolDic, slot.readyEffect, readyEfPosition->Position());
    effect->SetRotation(readyEfPosition->Rotation());
    Play_ObjAudio(effect);
    GameManager::ReturnPool(effect, slot.readyEf_life * realSecond);
}

void TankAI::CallWeaReadyEffect()
{
    const ObjectRef effect =
        weaReadyEffect ? CreatEffect(weaReadyEffect, 1, weaEFPoint ? *weaEFPoint : *model) : nullptr;
    if (!effect) return;
    // With a mount point the effect sits at that point in its normal size; without one it hangs on
    // the model, five times as large and turned like the role.
    effect->SetLocalScale(engine::Vec3(weaEFPoint ? 1 : 5));
    effect->SetLocalRotation(weaEFPoint ? engine::Quat(glm::radians(engine::Vec3(1))) : object->LocalRotation());
    if (weaEFPoint) effect->SetLocalPosition(engine::Vec3(0));
}

}  // namespace MyGame
