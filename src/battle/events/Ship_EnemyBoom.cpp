#include "battle/events/Ship_EnemyBoom.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/effects/EffectAudio.h"
#include "battle/field/EnemyOpen.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

const engine::Class<Ship_EnemyBoom> Ship_EnemyBoom::listed = engine::Class<Ship_EnemyBoom>("Ship_EnemyBoom")
                                                                 .Field("points", &Ship_EnemyBoom::points)
                                                                 .Field("ef_tipCach", &Ship_EnemyBoom::ef_tipCach)
                                                                 .Field("ef_boomCach", &Ship_EnemyBoom::ef_boomCach)
                                                                 .Field("_time", &Ship_EnemyBoom::_time);

// The next battle begins with a full minute and without warnings.
void Ship_EnemyBoom::OnSwitchedOff()
{
    _time = 0;
    for (const ObjectRef& effect : std::exchange(effects, {}))
        if (effect) effect->Destroy();
}

static float UnpausedFrameTime() { return SaveManager::gamePause ? 0 : engine::FrameTime(); }

void Ship_EnemyBoom::OnFrame()
{
    constexpr float betweenRuns = 60;
    _time += UnpausedFrameTime();
    if (_time <= betweenRuns) return;
    _time = 0;

    std::erase_if(effects, [](const ObjectRef& effect) { return !effect; });
    std::vector<ObjectRef> left = points;
    for (int bombs = BombsOfThisWave(); bombs > 0 && !left.empty(); --bombs) {
        const auto drawn = left.begin() + engine::RandomInt(0, int(left.size()));
        StartRoutine(BombIE(*drawn));
        left.erase(drawn);
    }
}

int Ship_EnemyBoom::BombsOfThisWave() { return EnemyOpen::me ? std::min(EnemyOpen::me->_waveNow / 2, 3) : 0; }

engine::Routine Ship_EnemyBoom::BombIE(ObjectRef point)
{
    for (float left = engine::RandomFloat(0, 2); left > 0; left -= UnpausedFrameTime()) co_await engine::NextFrame();
    const ObjectRef warning = Show(*ef_tipCach, *point);
    for (float left = 7.5f; left > 0; left -= UnpausedFrameTime()) co_await engine::NextFrame();

    warning->DestroyAfter(2.5f);
    Hit(point->Position());
    Show(*ef_boomCach, *point)->DestroyAfter(4.5f);
}

ObjectRef Ship_EnemyBoom::Show(const engine::Object& effect, const engine::Object& point)
{
    engine::Object& shown = effect.CopyAt(point.Position(), engine::noTurn, &*object);
    EffectAudio::PlayOf(shown);
    return effects.emplace_back(shown);
}

void Ship_EnemyBoom::Hit(engine::Vec3 point)
{
    constexpr float reach = 5;
    for (const BodyBox& body : GameManager::GetRangeTarget(point, reach, UnitSide::enemies))
        if (const engine::Ref<EnemyAI> enemy = EnemyOf(body))
            enemy->SetDamage(0.1f * enemy->_allhp + 300, nullptr, GameManager::typeEnemyDamage_Nor);

    for (const BodyBox& body : GameManager::GetRangeTarget(point, reach, UnitSide::roles))
        if (const engine::Ref<TankAI> role = TankOf(body))
            role->SetDamage((role->PlaceInGround() ? 0.15f : 0.45f) * role->_allhp, false, 0, false);
}

}  // namespace MyGame
