// What slows enemies, holds them fast and throws them about.
#include <algorithm>
#include <utility>

#include "battle/GameManager.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "units/enemies/EnemyAI.h"

namespace MyGame {

using engine::stepLength;
using engine::Tween;
using engine::Vec3;

// ---- slower, up to standing still

constexpr float stunned = 0, netted = 0.02f, held = 0.03f;  // shares of its speed that mean more than that

// From all that holds now, so that a halo which ends takes no slow with it.
void EnemyAI::SumSpeed()
{
    constexpr float rooted = 0.015f;  // units per second
    _speed = _saveSpeed * _slowTo * (1 + _upSpeedP);
    if (notMoveStart) _speed = std::min(_speed, rooted);
}

void EnemyAI::SetSlow(float slowPersent, float _inputSlowDuration, bool b_freez)
{
    const float seconds = OnMe(_inputSlowDuration);
    if (b_wudi || slowPersent >= 1 || _hp <= 0) return;

    const bool b_stun = slowPersent == stunned && !b_freez;
    if ((b_stun && b_stunStart) || (b_freez && b_freezStart)) {
        LastAtLeast(seconds);
        ActiveKAITDamage();
        return;
    }
    if (!b_freez && (b_stunStart || b_freezStart)) return;
    if (slowPersent > held && b_slowStart) {
        LastAtLeast(seconds);
        _slowTo = std::min(_slowTo, slowPersent);
        SumSpeed();
        return;
    }
    if (_defenSlowP >= 100 ? slowPersent == stunned : _defenSlowP >= 1) return;

    b_slowStart = true;
    b_freezStart = b_freez;
    _timerslow = 0;
    _slowDURATION = seconds;
    _slowTo = slowPersent;
    SumSpeed();
    if (b_freez) {
        ChangeColor(GameManager::IceBuffName);
        animator->SetFloat("CSpeed", 0);
    } else if (slowPersent > held) {
        ChangeColor(GameManager::SlowBuffName);
        animator->SetFloat("CSpeed", std::max(slowPersent, 0.25f));
    } else
        Hold(slowPersent);
    if (b_freez || b_stun || slowPersent == held) ActiveKAITDamage();
}

void EnemyAI::Hold(float slowPersent)
{
    b_held = true;
    b_casting = false;
    b_stunStart = slowPersent == stunned;
    SetTrigger(b_stunStart ? "Stun" : "Idle");
    RemoveHaloEffect(stunEffectObject);  // a net, perhaps
    if (b_stunStart) {
        ChangeColor(GameManager::StunBuffName);
        stunEffectObject = CreatEffect("EF_debuff_stun", 99, *hpPosition);
    }
    if (slowPersent == netted) stunEffectObject = Wrap("EF_debuff_wang");
    if (b_stunStart || slowPersent == netted || slowPersent == held) return;
    ChangeColor(GameManager::SlowBuffName);
    animator->SetFloat("CSpeed", 0.25f);
}

// A boss has its time halved twice.
void EnemyAI::Call_DeBuff_BuSha(float _duration)
{
    if (b_wudi) return;
    ClearMoveDeBuff();
    SetSlow(netted, OnMe(_duration), false);
}

void EnemyAI::LastAtLeast(float seconds)
{
    if (seconds <= _slowDURATION - _timerslow) return;
    _timerslow = 0;
    _slowDURATION = seconds;
}

void EnemyAI::DeBuff_SlowStun()
{
    if (!b_slowStart) return;
    _timerslow += float(stepLength);
    if (_timerslow < _slowDURATION) return;
    CheckLianHuanShuangBao(-1);
    ClearMoveDeBuff();
}

void EnemyAI::ClearMoveDeBuff()
{
    const bool b_wasHeld = std::exchange(b_held, false);
    b_slowStart = b_freezStart = b_stunStart = false;
    _slowTo = 1;
    SumSpeed();
    animator->SetFloat("CSpeed", 1);
    RestColorText();
    RemoveHaloEffect(stunEffectObject);
    if (b_wasHeld) CheckHaveAtkTarget();
}

// ---- rooted

void EnemyAI::Call_Debuff_DoNotMove(float _duration)
{
    if (b_freezStart || b_stunStart) return;
    _timerNotMove = 0;
    _notMove_Duration = _duration;
    notMoveStart = true;
    SumSpeed();
}

void EnemyAI::Debuff_DoNotMove()
{
    if (!notMoveStart) return;
    _timerNotMove += float(stepLength);
    if (_timerNotMove < _notMove_Duration) return;
    notMoveStart = false;
    SumSpeed();
}

// ---- in the air

void EnemyAI::SetFlying()
{
    if (b_wudi || _hp <= 0 || b_flyStart || b_climoutDoing) return;
    b_flyStart = true;
    _timefly = 0;
    FlyingAction();
}

void EnemyAI::FlyingAction()
{
    const auto angle = [](float least) {
        const float degrees = engine::RandomFloat(least, 2 * least);
        return engine::RandomFloat(0, 1) > 0.5f ? degrees : -degrees;
    };
    const Vec3 turn{angle(15), angle(30), angle(15)};
    Land();
    flightStart = object->Position();
    flight = Tween::Sequence()
                 .Append(Tween::Move(*object, flightStart + Vec3(0, 5, 0), 0.3f))
                 .Join(Tween::TurnBy(*model, turn, 0.6f).Ease(engine::Ease::linear))
                 .Wait(0.3f)
                 .Append(Tween::Move(*object, flightStart, 0.6f).Ease(engine::Ease::inQuad))
                 .Append(Tween::ShakePosition(*object, 0.2f, {.strength = 0.3f}));
}

// Something else moves it while it is still falling.
void EnemyAI::Land()
{
    if (!flight) return;
    flight.Stop();
    object->SetPosition(flightStart);
}

// It dies in the air. Its last clip begins from how the model stands.
void EnemyAI::FallDown()
{
    if (!flight) return;
    flight.Stop();
    model->SetRotation(heading);
    Tween::Move(*object, flightStart, 0.4f).Ease(engine::Ease::inQuad);
}

void EnemyAI::DeBuff_Fly()
{
    if (!b_flyStart) return;
    _timefly += float(stepLength);
    if (_timefly <= 1.25f) return;
    b_flyStart = false;
    b_turning = true;  // back to where it was looking
}

// ---- somewhere else

void EnemyAI::Call_DeBuff_EnemyRoundPush(const ObjectRef& _target, float _inpushDistance, float _inpushDuration)
{
    Vec3 away = _target ? object->Position() - _target->Position() : model->Forward();
    away.y = 0;
    const float length = glm::length(away);
    if (length < 0.00001f) return;
    const Vec3 way = away / length * (thisIsBoss ? 1 : _inpushDistance);

    // Bit by bit, as it walks on meanwhile and may even begin a new lap.
    Tween::To<float>(
        *this, 1, thisIsBoss ? 0.3f : _inpushDuration, [] { return 0.f; },
        [this, way, done = 0.f](float share) mutable {
            object->SetPosition(object->Position() + way * (share - done));
            done = share;
        });
}

void EnemyAI::Call_DeBuff_ChuanSong()
{
    if (_hp <= 0) return;
    Land();
    _index = 0;
    if (!waypoints.empty()) object->SetPosition(waypoints[0]->Position());
    ClearMoveDeBuff();
    ClearMyAction();
}

}  // namespace MyGame
