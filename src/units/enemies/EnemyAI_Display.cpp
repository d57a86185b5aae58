// What one sees and hears of an enemy: its bar, colours, effects and sounds. Nothing here changes a fight.
#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/effects/EffectAudio.h"
#include "battle/effects/TexturesManager.h"
#include "battle/hud/TextBloodManager.h"
#include "battle/hud/UI_HpSlider.h"
#include "battle/hud/UI_WaveTips.h"
#include "content/BattlePool.h"
#include "engine/animation/Animator.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Renderer.h"
#include "engine/pool/ObjectPool.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "units/enemies/EnemyAI.h"

namespace MyGame {

using engine::Colour;
using engine::GameTime;
using engine::ObjectPool;
using engine::Ref;

void EnemyAI::OnFrame()
{
    if (flashUntil > 0 && engine::IsDue(flashUntil, GameTime())) RestColor();
    HPSliderMoveMe();
}

void EnemyAI::SetTrigger(const char* trigger)
{
    animator->ResetTriggers();
    animator->SetTrigger(trigger);
}

void EnemyAI::Play_Audio(const ObjectRef& audio)
{
    if (audio && !SaveManager::audioStop) AudioControl::me->GoAuodio(audio);
}

// ---- the bar: shown for a while after each hit, that of a boss always

void EnemyAI::CreatHpSlider()
{
    const GameManager& field = *GameManager::gameManager;
    const Ref<ObjectPool> pool = BattlePool();
    if (!pool || !field.hpSlider) return;

    const ObjectRef bar = pool->SpawnBelow(field.hpSlider, *field.bloodBox);
    bar->SetFirst();  // below those of the roles
    hpSlider = bar->Get<engine::Slider>();
    whiteSlider = bar->Need<engine::Slider>("white");
    hpSlider->SetValue(1);
    whiteSlider->SetValue(1);
    hpSlider->Get<UI_HpSlider>()->BloodChangeToReset();
    ShowBlockSlider();
    SetBarShown(thisIsBoss);
    barUntil = 0;
}

void EnemyAI::SetBarShown(bool b_shown)
{
    b_barShown = b_shown;
    hpSlider->object->SetActive(b_shown);
}

void EnemyAI::HPSliderMoveMe()
{
    if (!b_barShown || !hpSlider) return;
    if (barUntil > 0 && engine::IsDue(barUntil, GameTime())) {
        barUntil = 0;
        SetBarShown(false);
        return;
    }
    hpSlider->object->SetAnchored(GameManager::gameManager->WorldToUIPosition(hpPosition->Position()));
    UIManager::SetTextOrHpSliderScale(*hpSlider->object);
    const float sunk = whiteSlider->Value() - 0.64f * engine::FrameTime();
    whiteSlider->SetValue(std::max(sunk, hpSlider->Value()));
    ZsSliderTime(_autoTime, _triggerTime);
}

void EnemyAI::ShowHpSlider()
{
    if (!hpSlider) return;
    SetBarShown(true);
    ShowBlockSlider();
    if (_blockCount > 0) return;

    hpSlider->SetValue(_hp / _allhp);
    if (_hp <= 0.45f * _allhp) hpSlider->Get<UI_HpSlider>()->BloodChangeToRed();
}

void EnemyAI::BossBigSliderSet() { GameManager::gameManager->uI_WaveTip->SetBossSlider(_allhp, _hp); }

// A hit that its block shield swallows starts no such time.
void EnemyAI::DelayHideHpSlider()
{
    if (!thisIsBoss) barUntil = GameTime() + 3;
}

// It was healed.
void EnemyAI::HPColorToBack()
{
    if (!hpSlider) return;
    hpSlider->SetValue(_hp / _allhp);
    if (_hp >= 0.45f * _allhp) hpSlider->Get<UI_HpSlider>()->BloodChangeToReset();
}

void EnemyAI::ShowBlockSlider()
{
    const Ref<engine::Image> block = hpSlider->Get<UI_HpSlider>()->blockIMG;
    if (block) block->amount = _blockCount > 0 ? float(_blockCount) / float(_blockCountSave) : 0;
}

void EnemyAI::CreatZsSlider()
{
    const ObjectRef& original = GameManager::gameManager->hpSliderEnemySkill;
    if (!hpSlider || !original || zsSlider) return;
    zsSlider = BattlePool()->SpawnBelow(original, *hpSlider->object)->Get<engine::Slider>();
}

void EnemyAI::ZsSliderTime(float _now, float _max)
{
    if (zsSlider) zsSlider->SetValue(std::min(_now / _max, 1.f));
}

void EnemyAI::DeadSetHpSlider()
{
    if (haveGoldEffect) haveGoldEffect->Destroy();
    hpPosition->SetActive(false);
    for (const Ref<engine::Slider>& bar : {zsSlider, hpSlider})
        if (bar) BattlePool()->GiveBack(bar->object);
    hpSlider = whiteSlider = zsSlider = nullptr;
}

// ---- colours

void EnemyAI::ChangeColor(std::string_view name)
{
    if (b_iAmDead || !TexturesManager::me) return;
    const TexturesManager& colours = *TexturesManager::me;
    if (name == GameManager::HitName) {
        if (flashUntil > 0) return;
        ChangeColor32Method(colours.hit);
        flashUntil = GameTime() + 0.25;
        return;
    }

    const struct {
        std::string_view name;
        const Colour& colour;
        float share;
    } tints[] = {
        {GameManager::SlowBuffName, colours.buff_Ice, 0.6f},
        {GameManager::IceBuffName, colours.buff_Ice, 0.9f},
        {GameManager::BleedBuffName, colours.buff_Bleed, 0.55f},
        {GameManager::BurningBuffName, colours.buff_Bunring, 0.7f},
        {GameManager::DuBuffName, colours.buff_FuShi, 0.55f},
        {GameManager::FushiBuffName, colours.buff_FuShi, 0.55f},
        {GameManager::StunBuffName, colours.dead, 0.8f},
    };
    for (const auto& tint : tints)
        if (tint.name == name) ApplyBuffColor(tint.colour, tint.share);
}

void EnemyAI::ApplyBuffColor(Colour buffTexture, float mix) { ChangeTextMethod(buffTexture, mix); }

void EnemyAI::ChangeColor32Method(Colour colour)
{
    static const engine::Name body("_AlbedoColor");
    for (const Ref<engine::MeshRenderer>& part : meshRenderers) part->OwnMaterial().SetColour(body, colour);
}

void EnemyAI::ChangeTextMethod(Colour colour, float share)
{
    static const engine::Name tint("_EffectColor"), intensity("_EffectIntensity");
    for (const Ref<engine::MeshRenderer>& part : meshRenderers) {
        part->OwnMaterial().SetColour(tint, colour);
        part->OwnMaterial().SetFloat(intensity, share);
    }
}

void EnemyAI::RestColor()
{
    flashUntil = 0;
    ChangeColor32Method({});
}

// The colour of the latest one stays until nothing befalls it any more.
void EnemyAI::RestColorText()
{
    if (!B_debuffDoing()) ForceResetColorText();
}

void EnemyAI::ForceResetColorText() { ChangeTextMethod({}, 0); }

// ---- effects

ObjectRef EnemyAI::CreatEffect(std::string_view path, float _life, engine::Vec3 V3, bool noSave)
{
    const Ref<ObjectPool> pool = BattlePool();
    if (SaveManager::b_fpsIsLow || !pool) return nullptr;
    return Keep(pool->Spawn(UIManager::GetBattleEffectPrefab(std::string(path)), V3), _life, noSave);
}

ObjectRef EnemyAI::CreatEffect(std::string_view path, float _life, engine::Object& parent, bool noSave)
{
    const Ref<ObjectPool> pool = BattlePool();
    if (SaveManager::b_fpsIsLow || !pool) return nullptr;
    return Keep(pool->SpawnBelow(UIManager::GetBattleEffectPrefab(std::string(path)), parent), _life, noSave);
}

ObjectRef EnemyAI::CreatEffect(const ObjectRef& obj, float _life, engine::Object& parent)
{
    const Ref<ObjectPool> pool = BattlePool();
    if (SaveManager::b_fpsIsLow || !pool) return nullptr;
    return Keep(pool->SpawnBelow(obj, parent), _life, false);
}

ObjectRef EnemyAI::Keep(const ObjectRef& effect, float _life, bool noSave)
{
    if (!effect) return nullptr;
    ObjectPool& pool = *BattlePool();
    std::erase_if(effectPool, [&](const KeptEffect& old) { return pool.SpawnNumber(old.object) != old.spawnNumber; });
    if (!noSave) effectPool.push_back({effect, pool.SpawnNumber(effect)});
    if (_life != 99) pool.GiveBack(effect, _life);
    EffectAudio::PlayOf(*effect);
    return effect;
}

ObjectRef EnemyAI::CreatHaloEffect(std::string_view path) { return CreatEffect(path, 99, *object); }

ObjectRef EnemyAI::Wrap(std::string_view path)
{
    constexpr float madeFor = 1.3f;
    const ObjectRef effect = CreatHaloEffect(path);
    if (effect) effect->SetLocalScale(engine::Vec3(std::max(myBoxSize.x / madeFor, 1.f)));
    return effect;
}

void EnemyAI::RemoveHaloEffect(const ObjectRef& effect)
{
    const Ref<ObjectPool> pool = BattlePool();
    for (const KeptEffect& kept : effectPool)
        if (kept.object == effect && pool->SpawnNumber(effect) == kept.spawnNumber) pool->GiveBack(effect);
}

void EnemyAI::DestroyPoolObject()
{
    const Ref<ObjectPool> pool = BattlePool();
    for (const KeptEffect& effect : std::exchange(effectPool, {}))
        if (pool && pool->SpawnNumber(effect.object) == effect.spawnNumber) pool->GiveBack(effect.object);
}

void EnemyAI::SelfEffect(float waitTime)
{
    if (!atkEffect || SaveManager::b_fpsIsLow) return;
    atkEffect->SetActive(false);
    atkEffect->SetActive(true);
    Delay(waitTime, [this] { atkEffect->SetActive(false); });
}

// ---- numbers

void EnemyAI::PlayHitName(HitType type, float _damage)
{
    if (!TextBloodManager::me || (type == HitType::normal && !SaveManager::openBtext)) return;
    TextBloodManager::me->BloodTextAni(_damage, type == HitType::crit ? nullptr : "", model->Position());
}

}  // namespace MyGame
