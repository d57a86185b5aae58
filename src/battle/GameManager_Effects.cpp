// What lights up on the field for a moment.
#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/effects/EffectAudio.h"
#include "battle/effects/ReturnEffect.h"
#include "battle/field/GetWaypointManager.h"
#include "battle/field/SmearMove.h"
#include "battle/hud/UI_TweenFlyingSet.h"
#include "battle/hud/UI_Warning.h"
#include "content/BattlePool.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Random.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Particles.h"
#include "engine/pool/ObjectPool.h"
#include "engine/ui/Canvas.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::ObjectPool;
using engine::Ref;
using engine::Vec3;

// Shows effects, banners, voices, route marks and flying icons, each for a limited time. Effects
// have three kinds of ownership: borrowed from the battle pool, kept by a role in its own map, or
// copied and destroyed. A life equal to this constant is a signal and not a time: CreatEffect,
// ReturnPool and InstantiateEffectRe then set no timer, and ending the effect is up to the caller.
// Banners and voices allow one at a time, the banner by replacing the old one, the voice by
// ignoring the new one.
constexpr float FOREVER_DURATION = 99;

static void Play_ObjAudio(const engine::Object& effect) { EffectAudio::PlayOf(effect); }

// ---- out of the pool

ObjectRef GameManager::CreatEffect(const std::string& effectName, float _life, Vec3 position, float _scalePer)
{
    // Without a pool or prefab the result is null, so callers that use the effect have to check
    // it.
    const Ref<ObjectPool> pool = BattlePool();
    const ObjectRef effect = pool ? pool->Spawn(UIManager::GetBattleEffectPrefab(effectName), position) : nullptr;
    if (!effect) return nullptr;
    Play_ObjAudio(*effect);
    // Set on each spawn, because a pooled object may still have the scale of its last use.
    effect->SetLocalScale(Vec3(_scalePer));
    if (_life != FOREVER_DURATION) pool->GiveBack(effect, _life);
    return effect;
}

// Its beams are made as long as the way.
ObjectRef GameManager::CreateChainEffect(const std::string& effectName, Vec3 start, Vec3 end, float _life)
{
    // From (0,0,0) to (0,0,6) the effect stands at (0,0,3), looks at the end and has particles of
    // size 6. Unlike CreatEffect, it goes back after _life whatever the value.
    const Ref<ObjectPool> pool = BattlePool();
    const ObjectRef beam =
        pool ? pool->Spawn(UIManager::GetBattleEffectPrefab(effectName), (start + end) * 0.5f) : nullptr;
    if (!beam) return nullptr;
    beam->LookAt(end);
    for (const Ref<engine::ParticleSystem>& part : beam->GetAllBelow<engine::ParticleSystem>())
        part->startSize = glm::distance(start, end);
    pool->GiveBack(beam, _life);
    return beam;
}

// ---- a role's own

ObjectRef GameManager::InstantiatePool(std::map<int, ObjectRef>& poolDic, const ObjectRef& effect, Vec3 position,
                                       const ObjectRef& parent)
{
    if (!effect) return nullptr;
    // One copy for each original in the given map, made at first use or when the old copy is gone.
    // Showing it again while it still runs moves that same copy and does not add a second.
    ObjectRef& own = poolDic[effect->Id()];
    if (!own) own = effect->Copy();
    own->SetActive(false);  // its particles start anew
    own->SetParent(parent.Get());
    own->SetPosition(position);
    own->SetActive(true);
    return own;
}

// One that is off already would else be off again as soon as it is next shown.
void GameManager::ReturnPool(const ObjectRef& effect, float _destroyTime)
{
    if (!effect || !effect->IsActiveSelf() || _destroyTime == FOREVER_DURATION) return;
    // The timer component stays on the object and is used again, so repeated returns do not pile
    // up timers on one effect.
    const Ref<ReturnEffect> before = effect->Get<ReturnEffect>();
    ReturnEffect& timer = before ? *before : effect->Add<ReturnEffect>();
    timer.StartRetrun(_destroyTime);
}

// ---- made and destroyed

ObjectRef GameManager::InstantiateEffectRe(const std::string& effectName, float _life, Vec3 position,
                                           const ObjectRef& parent)
{
    const ObjectRef original = UIManager::GetBattleEffectPrefab(effectName);
    if (!original) return nullptr;
    engine::Object& effect = original->Copy(parent.Get());
    // With a parent the effect sits at the parent's origin, and position is ignored.
    if (parent) {
        effect.SetLocalPosition(Vec3(0));
        effect.SetLocalScale(Vec3(1));
    } else {
        effect.SetPosition(position);
    }
    Play_ObjAudio(effect);
    if (_life != FOREVER_DURATION) effect.DestroyAfter(_life);
    return effect;
}

// For effects that nobody holds on to. The inner call sets no timer and the one here is always
// set, so even a life of 99 ends, after 99 seconds.
void GameManager::InstantiateEffect(const std::string& effectName, float _life, Vec3 position, const ObjectRef& parent)
{
    const ObjectRef effect = InstantiateEffectRe(effectName, FOREVER_DURATION, position, parent);
    if (effect) effect->DestroyAfter(_life);
}

// ==== signals

void GameManager::CameraShake()
{
    engine::Object& camera = *mainCamera->object;
    // An animator that moves the camera would overwrite the shake.
    if (const Ref<engine::Animator> animator = camera.Get<engine::Animator>()) animator->SetEnabled(false);
    engine::Tween::StopAll(camera, engine::Tween::Kill::completed);  // two at once would leave it aside
    engine::Tween::ShakePosition(camera, 0.3f, {.strength = 0.38f, .vibrato = 5});
}

// ---- the banner

void GameManager::CallWarning(const std::string& des, float _life, Warning _aniType)
{
    if (SaveManager::gamePause || !t_warning) return;

    // The old routine has to stop first, or its end would hide the new banner too early.
    StopRoutine(co_warning);
    t_warning->object->SetActive(false);  // its animation starts over
    co_warning = StartRoutine(CallWarningIE(des, _life, _aniType));
}

// des is a copy, because the routine outlives the caller's string.
engine::Routine GameManager::CallWarningIE(std::string des, float _life, Warning _aniType)
{
    t_warning->Show(des);
    if (_aniType == Warning::boss || _aniType == Warning::bossWithMusic) {
        AudioControl::me->StopMusic(View::battle);
        t_warning->Play(im_warning_Boss, "Awake");
    } else if (_aniType == Warning::goldBox) {
        t_warning->Play(im_warning_GoldBox, "GoldBox");
    }

    co_await engine::Seconds(_life);
    // Both boss banners silence the battle music at the start, but only this kind starts the boss
    // music, once the banner has had its time.
    if (_aniType == Warning::bossWithMusic) AudioControl::me->GoBossMusic();
    t_warning->object->SetActive(false);
}

// ---- voices, one at a time

static engine::Routine TalkIE(Ref<engine::AudioSource> voice)
{
    voice->Play();
    co_await engine::Until([&voice] { return !voice->IsPlaying(); });
    // Destroying the voice empties saveTalkSource, which lets CallTankAudio speak again.
    voice->object->Destroy();
}

void GameManager::CallTankAudio(int _chKey)
{
    if (SaveManager::audioStop || saveTalkSource) return;

    // If several roles share the key, the first in the list speaks.
    const auto speaker =
        std::ranges::find_if(list_inBattleTanks, [&](const auto& tank) { return tank->chKey == _chKey; });
    if (speaker == list_inBattleTanks.end()) return;

    const TankAI& tank = **speaker;
    ObjectRef line;
    // In one case out of two a wave line is tried, the one for the wave's end before the one for
    // its start. A role with neither falls back to its usual line.
    if (engine::RandomInt(0, 2) == 1) line = tank.waveOverTallk ? tank.waveOverTallk : tank.waveStartTallk;
    if (!line) line = tank.tankTalkAudio;
    if (!line) return;

    saveTalkSource = line->Copy().Get<engine::AudioSource>();
    StartRoutine(TalkIE(saveTalkSource));
}

// ---- the way that enemies will take

void GameManager::MarkSmear(int _routeID) { StartRoutine(MarkSmearIE(_routeID, 2)); }

// With a count of 2 the marks start at 0 and 2.5 seconds.
engine::Routine GameManager::MarkSmearIE(int _routeID, int _count)
{
    for (int i = 0; i < _count; ++i) {
        MarkSmearCreat(_routeID);
        co_await engine::Seconds(2.5f);
    }
}

void GameManager::MarkSmearCreat(int _routeID)
{
    const Route waypoints = GetWaypointManager::me->GetOne(_routeID);
    // A route without points has no front() to start from.
    if (waypoints.empty()) return;

    engine::Object& mark = smear->CopyAt(waypoints.front()->Position());
    // The route is handed over before the mark is switched on, so it does not start without one.
    mark.Get<SmearMove>()->waypoints = waypoints;
    mark.SetActive(true);
}

// ---- what a kill brings, on its way to the counter

// Away from the first icon, on both axes.
static engine::Vec2 GetFlyingStartPos(engine::Vec2 first)
{
    // Each axis moves by 50 to 99 in portrait or 25 to 49 otherwise, in either direction, so no
    // icon starts on top of the first.
    const int least = UIManager::b_saveFlipIsPortrait ? 50 : 25;
    const auto offset = [=] {
        return float(engine::RandomInt(least, 2 * least) * (engine::RandomInt(0, 2) == 1 ? 1 : -1));
    };
    return first + engine::Vec2{offset(), offset()};
}

void GameManager::FlyingAction(Vec3 startPoint, int _showCount, const std::string& type)
{
    // However large the reward, at most 15 icons fly.
    StartRoutine(FlyingActionIE(startPoint, std::min(_showCount, 15), type));
}

engine::Routine GameManager::FlyingActionIE(Vec3 startPoint, int _showCount, std::string type)
{
    const bool b_points = type == "gamePoint";
    const ObjectRef original = b_points ? ts_gamePoint : ts_flyingGold;
    const ObjectRef end = b_points ? point_gamePoint : point_GoldEndPoint;
    if (!original || !end) co_return;

    const engine::Vec2 start = WorldToUIPosition(startPoint);
    // The target is converted into bloodBox's own space, since the icons are its children.
    const engine::Vec2 target = engine::LocalPoint(*bloodBox, engine::CentreOnScreen(*end));
    for (int i = 0; i < _showCount; ++i) {
        UI_TweenFlyingSet& icon = *BattlePool()->SpawnBelow(original, *bloodBox)->Get<UI_TweenFlyingSet>();
        icon.object->SetLocalScale(Vec3(UIManager::b_saveFlipIsPortrait ? 2.7f : 1));
        if (b_points) {
            icon.ToMove(start, target, end);
            // Points leave one after another from the same spot. Gold leaves all at once, so its
            // icons are spread around the first.
            co_await waitReal015f;
        } else {
            icon.ToMove(i == 0 ? start : GetFlyingStartPos(start), target);
        }
    }
}

}  // namespace MyGame
