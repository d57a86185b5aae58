/*
 * Makes three row types known to the engine's table loading: levels, groups of enemies in a wave,
 * and steps of reward tracks. Each static constant runs TableRows as it is initialized, which
 * lists the class, and the chained Field calls then describe its columns. A level row leads to its
 * waves through the path in waveDataChild, so both types must be registered before levels are
 * loaded and played.
 */
#include "data/Levels.h"

#include "data/TableRows.h"

namespace MyGame {

// One column list serves the loop mode, the challenges and the other level tables in GameTables,
// so a changed column affects them all. The diff column packs two numbers into one string: "12|3"
// means enemy level 12 and 3 added damage to the base.
static const auto levelRows = TableRows<LevelDataClass>("LevelDataClass")
                                  .Field("name", &LevelDataClass::name)
                                  .Field("sceneID", &LevelDataClass::sceneID)
                                  .Field("reverse", &LevelDataClass::reverse)
                                  .Field("chaterEnd", &LevelDataClass::chaterEnd)
                                  .Field("_ticketNeed", &LevelDataClass::_ticketNeed)
                                  .Field("waveDataChild", &LevelDataClass::waveDataChild)
                                  .Field("diff", &LevelDataClass::diff)
                                  .Field("item1", &LevelDataClass::item1)
                                  .Field("item2", &LevelDataClass::item2)
                                  .Field("item3", &LevelDataClass::item3)
                                  .Field("item4", &LevelDataClass::item4)
                                  .Field("item5", &LevelDataClass::item5)
                                  .Field("barID", &LevelDataClass::barID)
                                  .Field("dialogueData", &LevelDataClass::dialogueData);

// GameTables holds no table of this type; a level names its own by path. _hpUp is a share while
// _damageUp is a plain amount, so the same number means different things in the two columns.
static const auto waveChildRows = TableRows<WaveChildDataClass>("WaveChildDataClass")
                                      .Field("name", &WaveChildDataClass::name)
                                      .Field("_wave", &WaveChildDataClass::_wave)
                                      .Field("_delayTime", &WaveChildDataClass::_delayTime)
                                      .Field("_routeID", &WaveChildDataClass::_routeID)
                                      .Field("_enemyLines", &WaveChildDataClass::_enemyLines)
                                      .Field("_hpUp", &WaveChildDataClass::_hpUp)
                                      .Field("_damageUp", &WaveChildDataClass::_damageUp)
                                      .Field("_count", &WaveChildDataClass::_count)
                                      .Field("_gapTime", &WaveChildDataClass::_gapTime)
                                      .Field("_climboutRouteID", &WaveChildDataClass::_climboutRouteID)
                                      .Field("_newEnemyID", &WaveChildDataClass::_newEnemyID);

// Shared by stage boxes, layer boxes, the pass track and the chests of daily tasks, among others.
// The item columns carry the same names as those of LevelDataClass but belong to a separate list,
// so a sixth reward would have to be added to each.
static const auto levelStageRewardRows = TableRows<LevelStageRewardDataClass>("LevelStageRewardDataClass")
                                             .Field("name", &LevelStageRewardDataClass::name)
                                             .Field("tip", &LevelStageRewardDataClass::tip)
                                             .Field("_needStar", &LevelStageRewardDataClass::_needStar)
                                             .Field("previousLevel", &LevelStageRewardDataClass::previousLevel)
                                             .Field("item1", &LevelStageRewardDataClass::item1)
                                             .Field("item2", &LevelStageRewardDataClass::item2)
                                             .Field("item3", &LevelStageRewardDataClass::item3)
                                             .Field("item4", &LevelStageRewardDataClass::item4)
                                             .Field("item5", &LevelStageRewardDataClass::item5);

}  // namespace MyGame
