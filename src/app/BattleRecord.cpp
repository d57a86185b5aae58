/*
 * Measures a fight by looking at the running battle again and again. Each look overwrites the
 * entry of the current wave, so an entry ends up holding what was last seen of it. Losses of the
 * base come in between through an event bound at the first look, and the script reports its own
 * actions. The closing figures are put together from these notes and need at least one look
 * before.
 */
#include "app/BattleRecord.h"

#include <algorithm>
#include <cstdio>
#include <ranges>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/field/SupplyHome.h"
#include "battle/hud/Dashboard.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "data/Enemies.h"
#include "data/Levels.h"
#include "engine/core/Clock.h"
#include "rules/Cells.h"
#include "ui/LG.h"

namespace MyGame {

using namespace engine;

void BattleRecord::Observe()
{
    if (EnemyOpen::b_isVictory) return;  // the base is whole again
    const int wave = std::min(EnemyOpen::me->_waveNow, EnemyOpen::_waveMax);
    // A wave lower than the last noted one means another battle: after wave 12, a look at wave 1
    // drops all notes and starts anew.
    if (fought.empty() || wave < fought.back().wave) {
        *this = {};
        began = lastAction = RealTime();
        EnemyAI::Action_LapEnds.Bind(*SupplyHome::me, [this](const EnemyAI& enemy) { NoteLap(enemy); });
    }
    if (fought.empty() || wave > fought.back().wave) fought.push_back({.wave = wave});

    Wave& now = fought.back();
    now.seconds = RealTime() - began;
    now.baseHp = SupplyHome::me->_hp;
    now.points = kCreatRandomRoleManager::me->Points();
    now.most = std::max(now.most, now.points);
    now.roles = GameManager::gameManager->InBattleTankCount();
    FollowBosses();
}

double BattleRecord::AsGap(double pause)
{
    constexpr double longestPause = 5;
    return pause > longestPause ? pause : 0;
}

void BattleRecord::NoteAction(const std::string& kind)
{
    constexpr int secondBoss = 20;
    if (fought.empty() || EnemyOpen::b_isVictory) return;
    // Counted before levels are sorted out below, so they show up here although they do not end a
    // gap: merges at seconds 10 and 17 with a level at 14 leave a gap of 7.
    if (fought.back().wave >= secondBoss) ++statistics.lateActions[kind];
    if (kind == "level") return;  // the same tap over and over is nothing to decide
    ++fought.back().actions;
    fought.back().gapSeconds += AsGap(RealTime() - lastAction);
    lastAction = RealTime();
}

// By its part in the plan. Who comes by name may have several rows, and those count as one.
static std::string GroupOf(const EnemyAI& enemy)
{
    if (enemy.thisIsBoss) return "Bosses";
    // A row fits when the wave, _hpUp and one of its lines agree. Where its name is the enemy's
    // tip, the enemy's name is the key, which joins such rows.
    if (!enemy.b_iamSunmon)
        for (const WaveChildDataClass& group : SaveManager::me->getWave)
            if (group._wave == EnemyOpen::me->_waveNow && group._hpUp == enemy._hpUp_frmWave &&
                std::ranges::count(Rules::Numbers(group._enemyLines), enemy._dataLine))
                return group.name == enemy.receviedData->tip ? LG::St(enemy.receviedData->name) : group.name;
    return "Called by others";
}

// The last one ends the battle, before anybody looks on again.
void BattleRecord::NoteLap(const EnemyAI& enemy)
{
    // _hp is taken as it was before this blow. With 3 left and a blow of 10, only 3 count as lost.
    const float before = SupplyHome::me->_hp, lost = std::min(enemy._homeDamage, before);
    statistics.baseDamage[GroupOf(enemy)] += lost;
    statistics.waveDamage[fought.back().wave] += lost;
    fought.back().baseHp = before - lost;
    fought.back().seconds = RealTime() - began;
    losses.push_back({fought.back().seconds, lost});
}

double BattleRecord::SecondsOfLastHalf() const
{
    // Half of all losses, used up from the latest one backwards. With 4 at second 10, 4 at 50 and
    // 2 at 60, left goes 5, 3, -1, and the answer is 60 - 50 = 10.
    float left = 0;
    for (const Loss& loss : losses) left += loss.hp / 2;
    for (const Loss& loss : losses | std::views::reverse)
        if ((left -= loss.hp) <= 0) return losses.back().second - loss.second;
    return 0;
}

void BattleRecord::FollowBosses()
{
    // The gone are cleared first, so that below only bosses that still have their box are asked
    // for _hp. One that vanishes when the base has fallen was not beaten and gets no time.
    std::erase_if(bosses, [this](const Boss& boss) {
        if (!boss.life && SupplyHome::me->_hp > 0) statistics.bossSeconds[boss.wave] = RealTime() - boss.came;
        return !boss.life;
    });

    for (const Ref<EnemyAI>& enemy : GameManager::gameManager->allEnemys)
        if (enemy && enemy->thisIsBoss && enemy->MyBox() && !std::ranges::count(bosses, enemy->MyBox(), &Boss::life))
            bosses.push_back({enemy, enemy->MyBox(), fought.back().wave, RealTime()});

    for (const Boss& boss : bosses)
        if (boss.enemy->_hp < boss.enemy->_allhp)
            statistics.bossUnhurtSeconds.try_emplace(boss.wave, RealTime() - boss.came);
}

BattleStatistics BattleRecord::Statistics() const
{
    BattleStatistics all = statistics;
    all.waves = EnemyOpen::me->_waveOver;
    all.baseHp = fought.back().baseHp;
    all.seconds = fought.back().seconds;
    all.secondsOfLastHalf = SecondsOfLastHalf();
    // The pause still open at the last look. It is measured up to there and not to now, so waiting
    // after the battle adds nothing.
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
    // The pause after the last action belongs to no wave, so these gaps can add up to less than
    // gapSeconds in Statistics().
    for (const Wave& wave : fought)
        std::printf("wave %d: second %.0f, base %.0f, points %d, at most %d, roles %d, actions %d, gaps %.0f\n",
                    wave.wave, wave.seconds, wave.baseHp, wave.points, wave.most, wave.roles, wave.actions,
                    wave.gapSeconds);
}

}  // namespace MyGame
