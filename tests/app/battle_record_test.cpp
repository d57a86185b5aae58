/*
 * Lets the home lose a battle with hardly any health left and compares the statistics that the
 * record gathered on the way.
 */
#include "app/BattleRecord.h"

#include "battle/battle_fixture.h"

using namespace MyGame;

TEST_CASE_FIXTURE(WholeBattle, "the record of a lost battle has each hit, the last one too")
{
    StartBattle();
    BattleRecord record;
    record.Observe();
    SupplyHome::me->_hp = 1.5f;  // an enemy takes 1 with each lap
    REQUIRE(RunUntil([] { return GameManager::_victoryID > 0; }));

    const BattleStatistics battle = record.Statistics();
    float lost = 0;
    for (const auto& [group, damage] : battle.baseDamage) lost += damage;
    // The last hit counts only what was left: 1 + 0.5, not 1 + 1.
    CHECK(lost == 1.5f);
    CHECK(battle.baseHp == 0);
    CHECK(battle.secondsOfLastHalf > 0);  // two laps, of 1 and 0.5
}
