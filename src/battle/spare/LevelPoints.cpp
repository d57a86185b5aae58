/*
 * Writes two numbers side by side: the full amount once at the start, and the present one whenever
 * SetPointNow is called.
 */
#include "battle/spare/LevelPoints.h"

#include "account/player/SaveManager.h"
#include "battle/field/MapCube.h"
#include "data/Numbers.h"
#include "engine/core/Class.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Text.h"

namespace MyGame {

const engine::Class<LevelPoints> LevelPoints::listed = engine::Class<LevelPoints>("LevelPoints")
                                                           .Field("pointNow", &LevelPoints::pointNow)
                                                           .Field("pointFull", &LevelPoints::pointFull);

void LevelPoints::OnStarted()
{
    pointFull->text = engine::PrintNumber(SaveManager::me->dataMyM[MyLine::battleLevelGrowth]._count);
}

void LevelPoints::SetPointNow(const MapCube& mapCube)
{
    // Levels of 2, 1 and 3 show as 6. The text does not follow the slot by itself, so a changed
    // level needs another call.
    pointNow->text = std::to_string(mapCube.levelDamage + mapCube.levelRange + mapCube.levelRatetime);
}

}  // namespace MyGame
