/*
 * Stages short fights and returns, as text, what FightNotes counted in them. The constructor
 * readies the account and begins one battle. Each fight then writes its own waves into the stage's
 * table, places its roles, and lets Watch run frames and take notes between the changes it makes
 * to the units by hand. Notes start as a copy of the empty nothingYet, so no fight adds to
 * another's counts.
 */
#include "battle/fights/Arena.h"

#include "battle/picks/SkillButton.h"
#include "data/Enemies.h"
#include "data/Levels.h"
#include "data/Numbers.h"
#include "data/Skills.h"
#include "engine/core/Random.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Arena::Arena() : WholeBattle({{}}), ground(MapCubeParent::SlotsOf(*MapCubeParent::me->groundMapCubeParent))
{
    BackendClient::Connect(&deaf);
    save.dic_HaveItems[Item::stamina] = 1000;
    save.dataMyM.asset->Table.Rows[MyLine::battleLevelBase]._count = 1e6f;  // nothing to pick
    BeginAnew();
    for (const TankDataClass& role : save.dataTankM) UIManager::GetRolePrefab(role.prefabCath);  // once for all fights
}

// Send comes before StartBattle so that the battle opens on the planned waves. The seed is set
// last, so random numbers drawn while starting up do not shift those of the fight.
void Arena::BeginAnew() const
{
    Send({}, 1);
    StartBattle();
    KillAll();
    SupplyHome::me->_hp = 1000;
    SeedRandom(1);
}

// ---- who comes

// The groups are the second wave, since the first has fallen.
void Arena::Send(const std::vector<Group>& groups, int followers) const
{
    // The whole table is replaced, so nothing of an earlier plan stays. Its first row is the
    // single enemy that BeginAnew fells; each wave from 2 to _waveMax brings the given number of
    // followers.
    std::vector<WaveChildDataClass> plan{{._enemyLines = "1", ._count = 1}};
    for (int wave = 2; wave <= EnemyOpen::_waveMax; ++wave)
        plan.push_back({._wave = wave, ._enemyLines = "3", ._count = followers, ._gapTime = 3});
    for (const auto& [enemy, count, delay, hpUp, gap] : groups)
        plan.push_back({._wave = 1,
                        ._delayTime = delay,
                        ._enemyLines = std::to_string(enemy),
                        ._hpUp = hpUp,
                        ._count = count,
                        ._gapTime = gap});
    const LevelDataClass& stage = save.dataLevelXunHuan[save._xunhuanSelectBattleLine];
    UIManager::GetLevelWaveData(stage.waveDataChild).asset->Table.Rows = plan;
}

// The partner goes first and the role last, because the role is found as the last entry of
// list_inBattleTanks.
TankAI& Arena::Place(int role, int partnerSlot) const
{
    REQUIRE(GameManager::gameManager->CreatOneTank(plainRole, *ground[partnerSlot], 0));
    Run(0.5f);
    REQUIRE(GameManager::gameManager->CreatNewRoleToPlace(role));
    Run(0.5f);
    return *GameManager::list_inBattleTanks.back();
}

// ---- fights

// At the game's lowest frame rate, which saves half of the work.
static void Watch(FightNotes& notes, float seconds)
{
    for (int look = 0; look < int(seconds / FightNotes::interval); ++look) {
        World::Frame(FightNotes::interval / 2);
        World::Frame(FightNotes::interval / 2);
        notes.Observe();
    }
}

std::string Arena::Train(int role, const Act& before, const Act& inTheMiddle) const
{
    const bool b_laysMines = save.dataTankM[role].job == Job::zhiBu;
    if (b_laysMines) return FightAtRoad(role, before, inTheMiddle);  // somebody has to step on them

    constexpr int count = 12, healer = 5;
    Send({{.enemy = healer}, {.enemy = 3, .count = count - 1, .gap = 0.02f}}, 1);
    constexpr int farAway = 7;
    TankAI& fighter = Place(role, farAway);
    REQUIRE(RunUntil([] { return Enemies().size() == count; }));
    const std::vector<Ref<EnemyAI>> enemies = Enemies();
    for (int i = 0; i < count; ++i) {
        enemies[i]->_allhp = 1e5f;
        enemies[i]->_index = int(enemies[i]->waypoints.size());
        // Three rows of four, 1.4 apart. For i = 5 the column is 1 and, by whole division, the row
        // is 1: x is 1.4 * -0.5 = -0.7 and z is 1.4 * 2 = 2.8 from the fighter.
        enemies[i]->object->SetPosition(fighter.object->Position() + 1.4f * Vec3(i % 4 - 1.5f, 0, 1 + i / 4));
    }
    enemies.front()->thisIsBoss = true;
    if (before) before(fighter);

    constexpr float seconds = 3;
    const std::function<void(EnemyAI&)> plights[] = {
        [](EnemyAI& enemy) { enemy._blockCount = enemy._blockCountSave = 3; },
        [](EnemyAI& enemy) { enemy.SetSlow(0.5f, seconds * realSecond, false); },
        [](EnemyAI& enemy) { enemy.SetSlow(0, seconds * realSecond, false); },
        [](EnemyAI& enemy) { enemy.Call_DeBuff_Burning(1, seconds * realSecond, 0, -1); },
        [](EnemyAI& enemy) { enemy._hp = 0.25f * enemy._allhp; },
    };
    const SkillTriggerDataClass& skill = save.dataSkillTriggerM[save.dataTankM[role].trigger1_ID];
    const bool b_slow = skill.triggerIs == TriggerIs::timeEvery && skill._tiFloat >= 20;
    // Five plights of 3 seconds make 15 seconds a round, so this is 75 seconds or 30.
    const size_t rounds = b_slow ? 5 : 2;  // every skill is to come more than once
    FightNotes notes = nothingYet;
    for (size_t i = 0; i < rounds * std::size(plights); ++i) {
        if (inTheMiddle && i == std::size(plights)) inTheMiddle(fighter);
        if (i == 3) fighter.Call_DeBuff_Frezz(seconds / 2 * realSecond, false);
        if (i == 7) GameManager::gameManager->skillButtons[int(PlayerSkill::freeze)]->OnPointerUp();
        for (const Ref<EnemyAI>& enemy : Enemies()) {
            // Full health and no blocks undo what the last window left, before the next plight is
            // set. At i = 7 that is number 7 % 5 = 2, the slow to 0.
            enemy->_hp = enemy->_allhp;
            enemy->_blockCount = 0;
            plights[i % std::size(plights)](*enemy);
        }
        // This follows the plights, or the last of them would cut the 1 to 0.25. _allhp drops as
        // well, so that a survivor is not filled up again in the next window.
        if (i + 1 < count) enemies[i + 1]->_hp = enemies[i + 1]->_allhp = 1;  // the first one, who heals, stays
        // Without this, health set by hand above, such as 100000 down to 1, would count as lost in
        // the fight.
        notes.LookAway();
        Watch(notes, seconds);
    }
    return notes.Tell();
}

std::string Arena::FightAtRoad(int role, const Act& before, const Act& inTheMiddle) const
{
    const float stronger = 0.2f * float(save.Get_ChKey_Level(role) - 1);
    Send({{.enemy = 1, .count = 20, .hpUp = stronger},
          {.enemy = 9, .delay = 6, .hpUp = 0.4f * stronger - 0.6f},
          {.enemy = 3, .count = 10, .delay = 16, .hpUp = stronger}},
         100);
    constexpr int firstAtRoad = 0;
    TankAI& fighter = Place(role, firstAtRoad);
    if (before) before(fighter);

    constexpr float half = 15;
    FightNotes notes = nothingYet;
    notes.b_watchesEffects = true;
    Watch(notes, half);
    if (inTheMiddle) inTheMiddle(fighter);
    for (const Ref<EnemyAI>& enemy : Enemies()) enemy->SetSlow(0.7f, half / 2, false);
    Watch(notes, half);
    return notes.Tell();
}

std::string Arena::FightAgainst(int enemy) const
{
    const bool b_boss = save.dataEnemyM[enemy].type == EnemyType::Boss;
    Send({{.enemy = enemy, .count = b_boss ? 1 : 3}, {.enemy = 1, .count = 6, .gap = 2}}, 100);
    save.dic_ChKey_Level[plainRole] = b_boss ? 20 : 5;
    for (int slot = 0; slot < 3; ++slot) GameManager::gameManager->CreatOneTank(plainRole, *ground[slot], 0);
    Run(0.5f);

    FightNotes notes = nothingYet;
    notes.enemyLine = enemy;
    Watch(notes, 25);
    // Those of the kind that still stand are felled before the last five seconds, so that what
    // follows from their fall is noted too.
    for (const Ref<EnemyAI>& one : Enemies())
        if (one->_dataLine == enemy) one->DamageMe({.damage = 1e9f, .b_throughBlock = true});
    Watch(notes, 5);
    return notes.Tell();
}

}  // namespace MyGame
