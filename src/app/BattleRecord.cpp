#include "app/BattleRecord.h"

#include <algorithm>
#include <cstdio>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/field/SupplyHome.h"
#include "battle/hud/Dashboard.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "engine/core/Clock.h"
#include "rules/Cells.h"
#include "ui/LG.h"

namespace MyGame {

using namespace engine;

void BattleRecord::Observe()
{
    if (EnemyOpen::b_isVictory) return;  // the base is whole again
    const int wave = std::min(EnemyOpen::me->_waveNow, EnemyOpen::_waveMax);
    if (fought.empty() || wave < fought.back().wave) {
        *this = {};
        began = lastAction = RealTime();
    }
    if (fought.empty() || wave > fought.back().wave) fought.push_back({.wave = wave});

    Wave& now = fought.back();
    now.seconds = RealTime() - began;
    now.baseHp = SupplyHome::me->_hp;
    now.points = kCreatRandomRoleManager::me->Points();
    now.most = std::max(now.most, now.points);
    now.roles = GameManager::gameManager->InBattleTankCount();
    FollowEnemies();
}

double BattleRecord::AsGap(double pause)
{
    constexpr double longestPause = 5;
    return pause > longestPause ? pause : 0;
}

void BattleRecord::NoteAction()
{
    if (fought.empty() || EnemyOpen::b_isVictory) return;
    ++fought.back().actions;
    fought.back().gapSeconds += AsGap(RealTime() - lastAction);
    lastAction = RealTime();
}

// By its part in the plan. Who comes by name may have several rows, and those count as one.
static std::string GroupOf(const EnemyAI& enemy)
{
    if (enemy.thisIsBoss) return "Bosses";
    if (!enemy.b_iamSunmon)
        for (const WaveChildDataClass& group : SaveManager::me->getWave)
            if (group._wave == EnemyOpen::me->_waveNow && group._hpUp == enemy._hpUp_frmWave &&
                std::ranges::count(Rules::Numbers(group._enemyLines), enemy._dataLine))
                return group.name == enemy.receviedData.tip ? LG::St(enemy.receviedData.name) : group.name;
    return "Called by others";
}

void BattleRecord::FollowEnemies()
{
    std::erase_if(walkers, [this](const Walker& walker) {
        if (!walker.life && walker.b_boss && SupplyHome::me->_hp > 0)
            statistics.bossSeconds[walker.wave] = RealTime() - walker.came;
        return !walker.life;
    });

    for (const Ref<EnemyAI>& enemy : GameManager::gameManager->allEnemys)
        if (enemy && enemy->MyBox() && !std::ranges::count(walkers, enemy->MyBox(), &Walker::life))
            walkers.push_back(
                {enemy, enemy->MyBox(), GroupOf(*enemy), enemy->thisIsBoss, fought.back().wave, RealTime()});

    for (Walker& walker : walkers) {
        const EnemyAI& enemy = *walker.enemy;
        if (walker.b_boss && enemy._hp < enemy._allhp)
            statistics.bossUnhurtSeconds.try_emplace(walker.wave, RealTime() - walker.came);
        if (walker.b_nearBase && enemy._index <= 1) statistics.baseDamage[walker.group] += enemy._homeDamage;
        walker.b_nearBase = enemy._remainDistanceIndex() <= 1;
    }
}

BattleStatistics BattleRecord::Statistics() const
{
    BattleStatistics all = statistics;
    all.waves = EnemyOpen::me->_waveOver;
    all.baseHp = fought.back().baseHp;
    all.seconds = fought.back().seconds;
    all.gapSeconds = AsGap(began + all.seconds - lastAction);
    for (const Wave& wave : fought) all.gapSeconds += wave.gapSeconds;
    for (const auto& [role, damage] : Dashboard::dicStatData_chKey_Damage)
        all.damageShares[role] = Dashboard::Share(role);
    return all;
}

void BattleRecord::Print() const
{
    const BattleStatistics all = Statistics();
    std::printf("waves %d base %.0f seconds %.0f", all.waves, all.baseHp, all.seconds);
    for (const auto& [role, share] : all.damageShares) std::printf(" %d=%.3f", role, share);
    std::printf("\n");
}

void BattleRecord::PrintWaves() const
{
    for (const Wave& wave : fought)
        std::printf("wave %d: second %.0f, base %.0f, points %d, at most %d, roles %d, actions %d, gaps %.0f\n",
                    wave.wave, wave.seconds, wave.baseHp, wave.points, wave.most, wave.roles, wave.actions,
                    wave.gapSeconds);
}

}  // namespace MyGame
