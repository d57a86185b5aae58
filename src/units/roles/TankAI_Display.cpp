// What one sees of a role: its weapon, bar and marks, colours and effects. Only an area that a skill leaves changes a
// fight.
#include <algorithm>
#include <utility>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/effects/EffectAudio.h"
#include "battle/effects/EffectSetRangeDamage.h"
#include "battle/effects/TexturesManager.h"
#include "battle/field/MapCube.h"
#include "battle/hud/UI_HpSlider.h"
#include "content/BattlePool.h"
#include "data/Weapons.h"
#include "engine/animation/Animator.h"
#include "engine/core/Log.h"
#include "engine/drawing/Renderer.h"
#include "engine/pool/ObjectPool.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/UIManager.h"
#include "units/roles/TankAI.h"
#include "units/roles/WeaponAnimator.h"
#include "units/shots/BulletAI.h"

namespace MyGame {

using engine::Vec3;

// ---- its weapon and its model

static ObjectRef PutInto(engine::Object& hand, const std::string& weaponCath)
{
    // Without a prefab the hand stays empty, and the caller gets null instead of a weapon.
    const ObjectRef original = UIManager::GetWeaPrefab(weaponCath);
    if (!original) return nullptr;
    engine::Object& weapon = original->Copy(&hand);
    weapon.SetLocalPosition(Vec3(0));
    weapon.SetLocalRotation(engine::noTurn);
    UIManager::RereshMeshShader_FixOutLine_NoShared(weapon);
    return weapon;
}

void TankAI::GetSetMyWeaponAndAnimator(int weaLine)
{
    // Fetched even if the hand is already full, so that myAnimator follows the present model; the
    // rest is done only for an empty hand.
    myAnimator = model->Get<engine::Animator>();
    if (maHandPoint->ChildCount() > 0) return;

    const WeaponDataClass& row = SaveManager::me->dataWeaponM[weaLine];
    const ObjectRef weapon = PutInto(*maHandPoint, row.maHandCath);
    if (weapon)
        if (const engine::Ref<WeaponAnimator> moves = weapon->Get<WeaponAnimator>()) TakeMovesOf(*moves);

    // Both an empty path and "0" stand for a weapon without a second piece.
    if (row.offHandCath.empty() || row.offHandCath == "0") return;
    if (offHandPoint)
        PutInto(*offHandPoint, row.offHandCath);
    else
        engine::LogError(object->GetName() +
                         "的offHandPoint是需要的，但目前是空,取消角色创建");  // "lacks its off hand"
}

// A weapon may bring the way it is handled, and an effect of its own.
void TankAI::TakeMovesOf(const WeaponAnimator& weapon)
{
    const bool b_own = myAnimator && myAnimator->controller;
    // The flag alone is not enough: a role without a controller of its own still takes that of the
    // weapon.
    const bool b_keepsOwn = b_useMyAnimator && b_own;
    if (weapon.newAnimator && !b_keepsOwn) myAnimator->SetController(weapon.newAnimator);
    // "The role is to move as its weapon says, but the weapon has no animation."
    if (!weapon.newAnimator && !b_keepsOwn)
        engine::LogError("该角色标记为使用武器动作，但该武器没有挂接动画，导致角色动作为空");
    // "The role is to move in its own way, but its model has no animation."
    if (b_useMyAnimator && !b_own) engine::LogError("该角色标记为使用自己动作，但自己model里没有动画");

    // The first ready effect stays; a later weapon does not replace it.
    if (!weapon.haveReadyEffect || weaReadyEffect) return;
    weaReadyEffect = UIManager::GetBattleEffectPrefab(weapon.weaReadyEffectName);
    if (weapon.efNeedParent) weaEFPoint = weapon.weaEFPoint;
}

void TankAI::HideWeaPoint()
{
    b_weaponHidden = true;
    for (const ObjectRef& hand : {maHandPoint, offHandPoint})
        if (hand) hand->SetLocalScale(Vec3(0));
}

void TankAI::ShowWeaPoint()
{
    // Clears the flag while reading it, so only the first call after a hide does anything. Hands
    // come back at a scale of 1, whatever they had before.
    if (!std::exchange(b_weaponHidden, false)) return;
    for (const ObjectRef& hand : {maHandPoint, offHandPoint})
        if (hand) hand->SetLocalScale(Vec3(1));
}

// Belongs after GetSetMyWeaponAndAnimator, which sets myAnimator and may swap the controller whose
// clips are measured here.
void TankAI::GetAniLength()
{
    myAnimator->b_physics = true;
    if (!myAnimator->controller) {
        engine::LogError("myAnimator.controller == null");
        return;
    }
    const auto lengthOf = [this](std::string_view wanted, float otherwise) {
        for (const engine::AssetRef<engine::Clip>& clip : myAnimator->controller->Clips()) {
            const std::string name = engine::LowerCase(clip->assetName);
            // The first clip whose lower-case name contains the word wins. Clips of length 0 are
            // passed over, so a length found here is above 0.
            if (name.find(wanted) != std::string::npos && clip->length > 0) return clip->length;
        }
        return otherwise;
    };
    _myAtkClipLength = lengthOf("atk", _myAtkClipLength);
    // Without a skill clip the skill takes as long as _ratetime, while the attack above keeps the
    // length it had.
    _skillRatetime = lengthOf("skill", _ratetime);
}

void TankAI::TargetScaleSet()
{
    if (!targetScaleObj) return;
    targetScaleObj->SetLocalScale(targetLocalScale);
    targetScaleObj->SetLocalPosition(targetLocalPosition);
}

// ---- its bar

void TankAI::ResetSlider()
{
    GameManager& field = *GameManager::gameManager;
    // The bar is copied once and used again on later calls; everything below brings it up to date.
    if (!hpSlider) {
        if (!field.hpSlider_My) return;
        engine::Object& bar = field.hpSlider_My->Copy(&*(myMapCube->iAmEbase ? field.bloodBoxEnemy : field.bloodBox));
        bar.SetFirst();
        hpSlider = bar.Get<engine::Slider>();
        zsSlider = bar.Get<UI_HpSlider>()->zsSlider;
    }
    hpSlider->object->SetActive(object->LocalScale() != Vec3(0));  // a new role is unseen until it jumps in
    ShowBarByPlace();
    ResetZsSlider();
    HPColorToBack();
    ReShowHpSlider();
    // Must follow SetActive above, because an inactive bar is not moved.
    HpSliderPosMove(hpSlider);
}

// On the bench nobody attacks it, and its bar would only be in the way.
void TankAI::ShowBarByPlace()
{
    if (!hpSlider) return;
    const Vec3 shown(PlaceInGround() ? 1 : 0);
    // Hides the first two children by scale and leaves the bar itself active, so it keeps
    // following the role. The bar needs at least these two children.
    for (int i = 0; i < 2; ++i) hpSlider->object->Child(i)->SetLocalScale(shown);
}

void TankAI::ResetZsSlider()
{
    if (zsSlider) zsSlider->object->SetActive(zsSliderTypeID == TriggerIs::timeEvery || iAmSumon);
}

void TankAI::CreatRelifeSlider()
{
    const GameManager& field = *GameManager::gameManager;
    if (relifeSlider || !field.relifeSlider) return;
    engine::Object& bar = field.relifeSlider->Copy(field.bloodBox.Get());
    bar.SetFirst();
    relifeSlider = bar.Get<engine::Slider>();
    relifeSlider->SetValue(1);
    HpSliderPosMove(relifeSlider);
}

void TankAI::ReShowHpSlider()
{
    if (hpSlider) hpSlider->SetValue(_hp / _allhp);
}

void TankAI::HPColorToBack()
{
    // Below 45 percent the colour is left alone: with 1000 life at most, 450 resets it and 449
    // does not.
    if (hpSlider && _hp >= 0.45f * _allhp) hpSlider->Get<UI_HpSlider>()->BloodChangeToReset();
}

void TankAI::HpSliderPosMove(const engine::Ref<engine::Slider>& slider)
{
    if (!slider || !slider->object->IsActiveSelf()) return;
    PutOver(*slider->object, hpPosition->Position());
    UIManager::SetTextOrHpSliderScale(*slider->object);
}

void TankAI::PutOver(engine::Object& mark, Vec3 place)
{
    const engine::Vec2 onCanvas = GameManager::gameManager->WorldToUIPosition(place);
    // Writes only when the place has changed, so a role that stands still does not touch the
    // canvas.
    if (mark.Anchored() != onCanvas) mark.SetAnchored(onCanvas);
}

// ---- its marks

void TankAI::CreatMark()
{
    const GameManager& field = *GameManager::gameManager;
    const auto create = [&](const ObjectRef& original, ObjectRef& mark) {
        // A mark that exists is kept, so calling this again makes no second one. A missing
        // original just means no mark.
        if (mark || !original) return;
        mark = original->Copy(field.box_tankLevelMark.Get());
        mark->SetActive(false);
    };
    create(field.ts_myLevelMark, ts_myLevelMark);
    create(field.ts_canMergeMark, ts_canMergeMark);
    ShowMyLevelMarks();
}

// Five stars at most; what lies beyond is written as a number.
void TankAI::ShowMyLevelMarks()
{
    if (!ts_myLevelMark) return;
    ts_myLevelMark->SetActive(_battleStar > 0);
    if (_battleStar <= 0) return;

    constexpr int most = 5;
    for (int star = 1; star <= most; ++star) {
        const ObjectRef shape = ts_myLevelMark->FindChild("star_" + std::to_string(star));
        if (!shape) continue;
        // Exactly one shape is lit: 3 stars light star_3, while 5 and 7 both light star_5, the
        // latter with "7" written on it.
        shape->SetActive(star == std::min(_battleStar, most));
        const engine::Ref<engine::Text> number = star == most ? shape->GetBelow<engine::Text>(true) : nullptr;
        if (number) number->text = _battleStar > most ? std::to_string(_battleStar) : "";
    }
    MyMarkPosToMe();
}

void TankAI::BattleStarScale()
{
    // Multiplies the scale the model has now, so it must run once for each fresh model: a second
    // call above four stars would make 1.5 into 2.25.
    model->SetLocalScale(model->LocalScale() * Size());
    const Vec3 foot(0, 1, 0);  // of the model, on its slot
    // Beyond 1, mix goes past its second end: a point at height 3 moves to 1 + 2 * 1.5 = 4, in
    // step with the grown model. At size 1 it stays.
    hpPosition->SetLocalPosition(glm::mix(foot, hpPosition->LocalPosition(), Size()));
}

float TankAI::Size() const { return _battleStar > 4 ? 1.5f : 1; }

void TankAI::HideMyLevelMarks()
{
    if (ts_myLevelMark) ts_myLevelMark->SetActive(false);
}

void TankAI::ShowCanMergeMark()
{
    if (!ts_canMergeMark) return;
    // Before the placing, since MyMarkPosToMe skips inactive marks and would leave this one at its
    // old spot.
    ts_canMergeMark->SetActive(true);
    MyMarkPosToMe();
}

void TankAI::HideCanMergeMark()
{
    if (ts_canMergeMark) ts_canMergeMark->SetActive(false);
}

void TankAI::DestroyMyMarks()
{
    for (const ObjectRef& mark : {ts_myLevelMark, ts_canMergeMark, ts_levelUpMark})
        if (mark) mark->Destroy();
}

void TankAI::MyMarkPosToMe()
{
    for (const ObjectRef& mark : {ts_myLevelMark, ts_canMergeMark, ts_levelUpMark})
        if (mark && mark->IsActiveSelf()) PutOver(*mark, object->Position());
}

// ---- colours

void TankAI::ChangeColorMethod(engine::Colour colour, float intensity)
{
    static const engine::Name effectColour = "_EffectColor", effectIntensity = "_EffectIntensity";
    for (const engine::Ref<engine::MeshRenderer>& renderer : meshRenderers) {
        if (!renderer) continue;
        engine::Material& material = renderer->OwnMaterial();
        material.SetColour(effectColour, colour);
        material.SetFloat(effectIntensity, intensity);
    }
    // Lets ResetColor return at once when there is no tint to remove.
    b_tinted = intensity > 0;
}

void TankAI::ResetColor()
{
    if (b_tinted) ChangeColorMethod(engine::Colour(), 0);
}

void TankAI::ChangeColor(std::string_view name)
{
    const TexturesManager& colours = *TexturesManager::me;
    // Death outranks every name: a role without life that is to turn "ice" gets the dead colour.
    // An unknown name changes nothing.
    if (DeadHp() || name == "dead")
        ChangeColorMethod(colours.dead, 0.5f);
    else if (name == "ice")
        ChangeColorMethod(colours.buff_Ice, 0.5f);
    else if (name == "burning")
        ChangeColorMethod(colours.buff_Bunring, 0.5f);
}

void TankAI::DeadColor() { ChangeColor("dead"); }

// ---- effects

void TankAI::CreatQualityEffect()
{
    const int quality = int(receivedTankData.quality);
    // One effect for each role, and none for quality 0; 2 and above share the second effect.
    if (ef_roleQuality || quality <= 0) return;
    ef_roleQuality = GameManager::gameManager->InstantiateEffectRe(quality == 1 ? "EF_buff_roleQ2" : "EF_buff_roleQ3",
                                                                   forGood, object->Position(), object);
}

void TankAI::Play_ObjAudio(const ObjectRef& effect) { EffectAudio::PlayOf(*effect); }

void TankAI::ObjLookAtTank(const ObjectRef& effect) const { GameManager::LookAtTarget(effect, object, false); }

ObjectRef TankAI::CreatEffect(const std::string& path, float life, Vec3 position)
{
    // Null on a low frame rate, so callers have to check the result. The versions with a parent do
    // not ask for this setting.
    if (SaveManager::b_fpsIsLow) return nullptr;
    const ObjectRef effect = SpawnEffect(UIManager::GetBattleEffectPrefab(path), life, position, nullptr);
    if (effect && readyEfPosition) effect->SetRotation(readyEfPosition->Rotation());
    return effect;
}

ObjectRef TankAI::CreatEffect(const std::string& path, float life, engine::Object& parent)
{
    return CreatEffect(UIManager::GetBattleEffectPrefab(path), life, parent);
}

ObjectRef TankAI::CreatEffect(const ObjectRef& effect, float life, engine::Object& parent)
{
    return SpawnEffect(effect, life, object->Position(), parent);
}

// Lives are real seconds.
ObjectRef TankAI::SpawnEffect(const ObjectRef& original, float life, Vec3 position, const ObjectRef& parent)
{
    const ObjectRef effect = GameManager::InstantiatePool(poolDic, original, position, parent);
    if (!effect) return nullptr;
    // Only an effect hung on the role itself grows with its stars; one set at a place keeps its
    // scale.
    if (parent == object) effect->SetLocalScale(Vec3(Size()));
    Play_ObjAudio(effect);
    // forGood is a mark and not a time, so it is handed on without the factor.
    GameManager::ReturnPool(effect, life == forGood ? forGood : life * realSecond);
    return effect;
}

void TankAI::DestroyBullet(int triggerID, const ObjectRef& hitNormalEffect, Vec3 hitPos, BulletAI& landed,
                           float _trailLife, float _boomRangeScale)
{
    // Trigger 0 is a hit without a skill slot. A slot without a hit effect falls back on the
    // normal one below.
    const ObjectRef ofSkill = triggerID != 0 ? SlotOf(triggerID).hitEffect : nullptr;
    // "The effect has no life, so it cannot play."
    if (ofSkill && SlotOf(triggerID).hitEf_life <= 0) engine::LogWarning("该特效没填持续时间，这会导致播不出来");
    // An area takes over the whole landing: no other effect is made, and the bullet goes at once
    // without waiting for its trail.
    if (ofSkill && rangeTypeID != AreaType::none && ofSkill->Get<EffectSetRangeDamage>()) {
        LeaveArea(SlotOf(triggerID), hitPos, _boomRangeScale);
        landed.object->Destroy();
        return;
    }
    ObjectRef effect;
    // A low frame rate drops the normal hit effect but not that of a skill.
    const bool b_own = !ofSkill && hitNormalEffect && !SaveManager::b_fpsIsLow;
    if (b_own && landed.b_moreEffect) {
        effect = UIManager::GetPoolEffectPrefab(hitNormalEffect, hitPos, landed._hitLife, 5, 10);
        if (effect) Play_ObjAudio(effect);
    } else if (b_own || ofSkill) {
        effect = b_own ? SpawnEffect(hitNormalEffect, landed._hitLife, hitPos, nullptr)
                       : SpawnEffect(ofSkill, SlotOf(triggerID).hitEf_life, hitPos, nullptr);
        ObjLookAtTank(effect);
    }
    // Comes after the spawning and replaces the scale, so the effect fits the reach of the blast.
    if (effect) effect->SetLocalScale(Vec3(_boomRangeScale));
    // The bullet outlives its hit by the life of its trail, so that the trail can fade.
    landed.object->DestroyAfter(_trailLife * realSecond);
}

// The effect of a skill that stays where it has hit, and works on.
void TankAI::LeaveArea(const SkillSlot& slot, Vec3 place, float size)
{
    // Taken straight from the pool, not through SpawnEffect, so no return is timed here; the life
    // goes to SetAreaDamage instead. The effect must carry an EffectSetRangeDamage, which
    // DestroyBullet has checked.
    const ObjectRef area = BattlePool()->Spawn(slot.hitEffect, place);
    Play_ObjAudio(area);
    ObjLookAtTank(area);
    area->SetLocalScale(Vec3(size));
    area->Get<EffectSetRangeDamage>()->SetAreaDamage(debuff_areaDamage, debuff_areaDamage_duration, rangeTypeID, *this,
                                                     slot.hitEf_life);
}

}  // namespace MyGame
