/*
 * Lives the days of a simulated player by calling the backend's functions directly. Each visit
 * repeats a round of collecting, spending and choosing a team, with a battle between one round and
 * the next. Nearly all changes go through Ask, which also adds up the income that limits spending
 * on talents; the team, the worn talents and the time last seen are written straight into the
 * account. The results of battles on new stages decide later who stands by the road, who stays at
 * home and how many battles a visit has.
 */
#include "balancing/FreePlayer.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "backend/functions/Functions.h"
#include "data/Talents.h"
#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/storage/Files.h"
#include "engine/text/Numbers.h"
#include "rules/Cells.h"
#include "rules/Claims.h"
#include "rules/LoopLevels.h"
#include "rules/LordLevel.h"
#include "rules/RandomBoxes.h"
#include "rules/Roles.h"
#include "rules/Store.h"
#include "rules/Summon.h"
#include "rules/Talents.h"
#include "rules/Tasks.h"

namespace balancing {

using namespace MyGame;
using namespace MyGame::Backend;

// A list of one entry, as the client writes it: ['3=16']
template <class... Piece>
static std::string ListOf(const Piece&... pieces)
{
    std::ostringstream text;
    ((text << "['") << ... << pieces) << "']";
    return text.str();
}

// Both columns rise.
static std::vector<std::pair<float, float>> ReadStrengths()
{
    // A file that cannot be read counts as empty and ends in the error below.
    const std::string text = engine::Files::Read(PROJECT_FOLDER "/tools/balancing/strength.csv").value_or("");
    std::vector<std::pair<float, float>> table;
    for (const std::string_view line : Rules::Pieces(text, '\n')) {
        const auto cells = Rules::Pieces(line, ',');
        float strength = 0, layer = 0;
        // Lines whose first two cells are not both numbers, such as a heading, are passed over.
        if (cells.size() >= 2 && engine::ReadNumber(cells[0], strength) && engine::ReadNumber(cells[1], layer))
            table.emplace_back(strength, layer);
    }
    // ChanceOn draws its curve through two neighbouring rows, so one is not enough.
    if (table.size() < 2) throw engine::Error("strength.csv needs two rows");
    return table;
}

// The account is kept by reference and changed in place, so it must outlive the player. Progress
// is counted from the start of the day on which the account was created, so a player who clears
// nothing also gets stuck after two days.
FreePlayer::FreePlayer(Account& account, const Tables& tables, uint64_t seed)
    : account(account),
      tables(tables),
      strengths(ReadStrengths()),
      server(ReadServerData(engine::Resources::Get<engine::TextAsset>("server")->text)),
      chance(seed),
      today(StartOf(DayOf(account.created))),
      lastProgress(today)
{
}

// As in the backend, a refused call changes nothing.
Json FreePlayer::Ask(std::string_view function, const Json& parameters)
{
    // The function works on a copy, which replaces the account only when the answer is not null.
    // Because of that replacement, references and iterators into the account must not be used
    // after a call to Ask.
    Account changed = account;
    Call call{parameters, changed, tables, server, storage, chance, now};
    const Json answer = cloudFunctions.at(function)(call);
    if (answer.is_null()) return answer;
    // Has to run before the account is replaced, as it compares both. Only net rises count: a call
    // that takes 100 gold and gives back 30 adds nothing, and spending does not lower the total.
    for (const auto& [item, stock] : changed.items) earned[item] += std::max<int64_t>(stock - account.Stock(item), 0);
    account = std::move(changed);
    return answer;
}

void FreePlayer::Take(ItemCount reward)
{
    // Goes through Ask so that rewards count as income, too.
    Ask("UpLoadCoins", {{"rc_coinArr", ListOf(reward.item, '|', reward.count)}});
}

void FreePlayer::Count(TaskType type, int count, const std::string& id)
{
    for (const auto& [kind, tasks] : {std::pair{"daily", tables.dataTaskDailyM}, {"week", tables.dataTaskWeekM}})
        for (int line = 0; line < tasks.Count(); ++line)
            if (Rules::TaskKey(tasks[line].type, tasks[line].id) == Rules::TaskKey(type, id))
                Ask("SaveTaskMain", {{"rc_taskID", ListOf(kind, '|', line, '|', count)}});
}

void FreePlayer::LiveDay()
{
    Visit(9);
    Visit(21);
    today += day;
}

void FreePlayer::Visit(int hourOfDay)
{
    // Each visit starts at its fixed hour, however long the battles of the last one took.
    now = today + hourOfDay * hour;
    account.lastSeen = now;
    Ask("LoadHaveRole");
    Ask("GetLevelOpenData");
    Count(TaskType::loginGame);

    // Wins do not reset this within a visit. From the second defeat on, the stage is lowered until
    // its chance reaches 0.8, or to stage 0 whatever its chance. A player who is stuck keeps
    // trying the newest stage instead.
    int lost = 0;
    // The exit is in the middle, so the round of collecting and spending also runs after the last
    // battle and uses what it brought. The order matters: chips from Shop and Draw are there for
    // RaiseRoles, the team is ranked by the new levels, and talents are handed out to the team
    // just chosen.
    for (int fought = 0;; ++fought) {
        TakeGifts();
        ClaimTasks();
        ClaimStages();
        OpenBoxes();
        RaiseTalents();
        Shop();
        Draw();
        RaiseRoles();
        FieldStrongestRoles(account, tables, KnowsTheRoad() ? 3 : 1, StaysAtHome());
        WearBestTalents(account, tables);
        RaiseTechnology();
        // Once more, for the tasks that the spending has just completed. Their rewards are used in
        // the next round.
        ClaimTasks();
        const bool b_stuck = now - lastProgress > 2 * day;
        // Three battles are fought at 0, 1 and 2, and the fourth round returns here.
        if (fought >= (b_stuck ? 6 : 3) || !Has(Rules::priceOfBattle)) return;

        // After two defeats, a stage that is safe.
        int layer = std::min(Rules::NextLayer(account.levels), tables.dataLevelXunHuan.Count() - 1);
        while (lost >= 2 && !b_stuck && layer > 0 && ChanceOn(layer) < 0.8f) --layer;
        lost += !Fight(layer);
        // Moves the clock for the calls that follow: three battles from 9:00 on end at 9:24.
        now += 8 * minute;
    }
}

// ---- income

void FreePlayer::TakeGifts()
{
    Ask("GetDailyPackage", {{"rc_dataDailyLine", 0}});
    if (now - account.idleFrom >= hour && Ask("GetAllAutoItem") != "0") Count(TaskType::getAutoTimeGold);
    // A refusal is null, so the task advances only when the box was really handed out. The same
    // goes for the ads below.
    if (!Ask("BuyTalentBox", {{"rc_typeID", "freeQ1"}}).is_null()) Count(TaskType::buyTalentGacha);
    if (!Ask("OverDayADReward", {{"rc_rewardID", account.dayAds}}).is_null()) Count(TaskType::ADCount);
    if (!Ask("BuyADBox", {{"rc_typeID", "ADBox_gold"}}).is_null()) Count(TaskType::ADCount);
    // Remembers up to which level the lord has been rewarded. A rise from 3 to 5 pays the reward
    // twice, once for each level. NextTechnology uses this number as well.
    for (; lordLevel < Rules::LordLevel(account.Stock(Item::lordExperience)); ++lordLevel)
        for (const ItemCount reward : Rules::lordLevelReward) Take(reward);
}

void FreePlayer::ClaimTasks()
{
    // The tasks are copied for the loop, because every Ask inside can replace the account and with
    // it the map that is walked.
    for (const auto& [kind, tasks] : {std::pair{"daily", tables.dataTaskDailyM}, {"week", tables.dataTaskWeekM}})
        for (const auto& [line, progress] : Tasks(account.tasks[kind])) {
            if (progress.status != "1") continue;
            Ask("OverTaskMain", {{"rc_taskID", ListOf(kind, '|', line)}});
            for (const std::string& cell : {tasks[line].item1, tasks[line].item2, tasks[line].item3})
                Take(Rules::ReadReward(cell));
        }

    // Counted after the loop above, so that tasks claimed a moment ago already help to open a
    // chest.
    const auto claimed =
        std::ranges::count_if(account.tasks["daily"], [](const auto& task) { return task.second.status == "0"; });
    for (int line = 0; line < tables.dataTaskDailyListReward.Count(); ++line) {
        const LevelStageRewardDataClass& chest = tables.dataTaskDailyListReward[line];
        if (claimed < chest._needStar || std::ranges::count(account.claims.dailyChests, line)) continue;
        Ask("OverTaskMain", {{"rc_dailyRewardID", ListOf(line)}});
        for (int column = 0; column < 5; ++column) Take(Rules::ReadReward(Rules::RewardCell(chest, column)));
    }
}

void FreePlayer::ClaimStages()
{
    const int cleared = Rules::HighestClearedLayer(account.levels);
    if (cleared < 0) return;
    // Asking for the highest cleared layer is enough, since this runs again after each battle.
    for (int box = 0; box < 3; ++box) Ask("GetLevelStarReward", {{"rc_dataLines", ListOf(cleared, '|', box)}});
    for (int line = 0; line < tables.dataLevelStageRewardM.Count(); ++line)
        Ask("GetLevelStageReward", {{"rc_dataLine", line}});
    for (int line = 0; line < tables.dataPassReward.Count(); ++line)
        if (tables.dataPassReward[line]._needStar == cleared)
            Ask("GetPassReward", {{"rc_dataLines", ListOf(line, "|item1")}});
}

void FreePlayer::OpenBoxes()
{
    Ask("EnemyRandomBox_GetData");
    for (const Rules::BoxQuality& quality : Rules::boxQualities)
        while (Has({quality.item, 1}))
            Ask("EnemyRandomBox_UpAndGetNew",
                {{"rc_up" + std::string(quality.name), ListOf(0)}, {"rc_canGetChildID", account.boxes.step}});

    // The step chooses which box the points are saved for. After the last step the next one is 0
    // again.
    const Rules::BoxQuality& next = Rules::boxQualities[Rules::qualityShunXu[account.boxes.step]];
    if (account.boxes.points < next.needPoints) return;
    Ask("EnemyRandomBox_UpAndGetNew",
        {{"rc_getSliderBoxes", ListOf(next.name)},
         {"rc_canGetChildID", (account.boxes.step + 1) % std::size(Rules::qualityShunXu)}});
    // The box itself is opened in the next round, as the loop above is already over.
    Take({next.item, 1});
}

// ---- spending

// Chips for the team, and stones for whatever lacks nothing else. The gold for the next technology is kept back.
void FreePlayer::Shop()
{
    const ItemCount technology = NextTechnology();
    const int goldKept = technology.item == Item::gold ? technology.count : 0;
    // The larger of two needs, not their sum: if the technology takes 20 stones and a role of the
    // team 35, the target is 35. Roles that still lack chips do not count.
    int stonesWanted = technology.item == Item::breakthroughStone ? technology.count : 0;
    for (const int key : account.teams.season) {
        const OwnedRole& role = *account.Role(key);
        const Rules::BreakthroughPrice price = Rules::PriceOfBreakthrough(role.level);
        if (Rules::NeedsBreakthrough(role.level, role.breakthrough) && role.chips >= price.chips)
            stonesWanted = std::max(stonesWanted, price.stones);
    }

    const auto isWanted = [&](const StoreItemDataClass& row) {
        // The gold kept back must remain after the purchase: with 500 kept, an item for 300 needs
        // a stock of 800.
        if (row._needItem != Item::gold || !Has({Item::gold, row._needCount + goldKept})) return false;
        // The check for the team comes first, because only then is the role known to be owned and
        // Role() can be followed.
        if (row.type == StoreItemType::role)
            return std::ranges::count(account.teams.season, row._line) > 0 &&
                   account.Role(row._line)->breakthrough < Rules::MAX_CHARACTER_LEVEL;
        return row.type == StoreItemType::item && row._line == Item::breakthroughStone &&
               !Has({Item::breakthroughStone, stonesWanted});
    };
    Ask("RefreshStore");
    // The offer is copied, since each purchase can replace the account. A new offer is paid for
    // only while the gold beyond what is kept covers twenty times its price, and a refusal ends
    // the loop.
    do {
        for (const int line : std::vector(account.store.offer))
            if (isWanted(tables.dataStoreM[line])) Ask("BuyRandomStoreItem", {{"rc_storeItemLine", line}});
    } while (Has({Item::gold, 20 * Rules::goldOfRefresh + goldKept}) &&
             !Ask("RefreshStore", {{"rc_buyRefresh", true}}).is_null());
}

void FreePlayer::Draw()
{
    constexpr int oneForTicket = 1, tenForDiamonds = 4;
    for (const int kind : {oneForTicket, tenForDiamonds})
        for (const Rules::SummonOffer offer = Rules::OfferOfSummon(kind); Has(offer.price);) {
            Ask("GaChaRole", {{"rc_type", kind}});
            // Counts the roles drawn, not the draws.
            Count(TaskType::buyRoleGacha, offer.roles);
        }
    while (!Ask("BuyTalentBox", {{"rc_typeID", "paid"}, {"rc_count", 1}}).is_null()) Count(TaskType::buyTalentGacha);
}

// The team has the first claim to stones.
void FreePlayer::RaiseRoles()
{
    // The index moves on only when nothing more can be done for a role, so each one takes all the
    // levels it can pay for before the next has its turn.
    for (size_t i = 0; i < account.roles.size();) {
        OwnedRole role = account.roles[i];
        const bool b_breaks = Rules::NeedsBreakthrough(role.level, role.breakthrough);
        const Rules::BreakthroughPrice price = Rules::PriceOfBreakthrough(role.level);
        // Roles outside the team must leave ten stones over: for a price of 20 they need 30.
        const int keptBack = std::ranges::count(account.teams.season, role.key) ? 0 : 10;
        // A breakthrough that is due blocks further levels, even when chips and gold would do for
        // them.
        if (b_breaks && role.chips >= price.chips && Has({Item::breakthroughStone, price.stones + keptBack})) {
            role.breakthrough = role.level;
        } else if (!b_breaks && role.level < Rules::MAX_CHARACTER_LEVEL &&
                   role.chips >= Rules::GetNeedChip(role.level + 1) &&
                   Has({Item::gold, Rules::RoleLevelGold(tables.dataTankM[role.key], role.level + 1)})) {
            ++role.level;
            Count(TaskType::roleUpLevelCount);
        } else {
            ++i;
            continue;
        }
        // Both values are sent each time, although only one of them has changed.
        Ask("ChangeRoleLevels", {{"rc_newLevels", ListOf(role.key, '=', role.level)},
                                 {"rc_newTupo", ListOf(role.key, '=', role.breakthrough)}});
    }
}

// The price of the next node; nothing while the lord's level is too low.
ItemCount FreePlayer::NextTechnology() const
{
    const auto [line, node] = Rules::NextTechnology(account.technology);
    // Past the last row there is nothing to find, and the empty price stops RaiseTechnology and
    // makes Shop keep nothing back.
    const TechnologyDataClass* row = Find(tables.dataTechnologyM, line);
    return row && Rules::TechnologyIsOpen(line, lordLevel) ? Rules::TechnologyPrice(*row, node) : ItemCount{};
}

void FreePlayer::RaiseTechnology()
{
    // The check of the count is needed, as an empty price can always be paid and the loop would
    // not end.
    for (ItemCount price = NextTechnology(); price.count > 0 && Has(price); price = NextTechnology()) {
        const auto [line, node] = Rules::NextTechnology(account.technology);
        Ask("TechnologyLevelUp", {{"rc_newLevels", ListOf(line, '=', node)}});
    }
}

// For a fifth of all the gold that has come in. Talents gain most at every fifth level, so they are raised one after
// another, and experience is bought when only that is missing.
void FreePlayer::RaiseTalents()
{
    constexpr int experienceForDiamonds = 0;
    while (true) {
        const int line = CheapestTalent();
        if (line < 0) return;

        const int level = account.talents[line].level + 1, grade = int(tables.dataTalent[line].quality);
        const int gold = Rules::LevelUpTalentNeedGold(level, grade);
        // The budget is a share of all income, less what talents have cost so far: of 10000 gold
        // earned and 1500 spent, 500 remain. It is checked before any diamonds go into experience.
        if (gold > std::min(account.Stock(Item::gold), earned[Item::gold] / 5 - goldForTalents)) return;
        while (!Has({Item::talentExperience, Rules::LevelUpTalentNeedEXP(level, grade)}))
            if (Ask("BuyDiamondStoreItem", {{"rc_storeItemLine", experienceForDiamonds}, {"rc_buyCount", 1}}).is_null())
                return;

        goldForTalents += gold;
        Ask("TalentLevelUp", {{"rc_newLevels", ListOf(line, '=', level)}});
        Count(TaskType::talentUpLevelCount);
    }
}

// Of those that are worn, the one that needs the least gold until its next fifth level; -1 when all are complete.
int FreePlayer::CheapestTalent() const
{
    int cheapest = -1;
    int64_t least = INT64_MAX;
    for (const OwnedRole& role : account.roles)
        for (const int line : role.talents) {
            if (line < 0 || account.talents.at(line).level >= Rules::_maxTalentLevel) continue;
            int level = account.talents.at(line).level;
            int64_t gold = 0;
            // At least one level is added before the test, so a talent at level 5 is priced up to
            // 10, and one at level 7 for levels 8, 9 and 10. On a tie the one found first wins.
            do gold += Rules::LevelUpTalentNeedGold(++level, int(tables.dataTalent[line].quality));
            while (level % 5 != 0);
            if (gold >= least) continue;
            cheapest = line;
            least = gold;
        }
    return cheapest;
}

// ---- battles

std::optional<size_t> FreePlayer::StaysAtHome() const
{
    if (defeats < 6) return {};
    // The rank is by strength, from 0. Six to eight defeats leave out the strongest role, nine to
    // eleven the second, and with a team of six it starts over at 24.
    return size_t(defeats / 3 - 2) % account.teams.season.size();
}

// Between the rows, and beyond them, the logarithm of the even strength follows the layer.
float FreePlayer::ChanceOn(int layer) const
{
    constexpr float steepness = 6;         // measured: with a tenth more strength, five battles in eight are won
    constexpr float ofMoreByRoad = 1.25f;  // measured, too
    // The search leaves out the first and the last row, so there is always a row below, and a
    // layer outside the table continues the curve of the nearest pair.
    const auto above = std::find_if(strengths.begin() + 1, strengths.end() - 1,
                                    [&](const auto& row) { return row.second > float(layer); });
    const auto below = above - 1;
    const float share = (float(layer) - below->second) / (above->second - below->second);
    // Between rows of strength 2 at layer 10 and 4 at layer 20, layer 15 has a share of 0.5 and an
    // even strength of about 2.83. Layer 30 has a share of 2 and comes to 8.
    const float even = below->first * std::pow(above->first / below->first, share);
    const float strength = TeamStrength(account, tables) * (KnowsTheRoad() ? ofMoreByRoad : 1);
    // Exactly the even strength gives 0.5, twice as much about 0.98.
    return 1 / (1 + std::pow(even / strength, steepness));
}

int FreePlayer::GuessWaves(int layer)
{
    constexpr int wavesOfDefeat = 18;
    // Draws from 0 to 999, so a chance of 0.5 wins on 0 to 499. There is nothing in between:
    // either all waves are held or the fixed number of a defeat.
    return float(chance() % 1000) < 1000 * ChanceOn(layer) ? Rules::wavesOfLayer : wavesOfDefeat;
}

bool FreePlayer::Fight(int layer)
{
    // Has to be asked before the result is saved, because a win moves the next layer on. Old
    // stages are always guessed, and their results leave defeats and progress untouched.
    const bool b_new = layer >= Rules::NextLayer(account.levels);
    const int waves = fight && b_new ? fight(account, layer) : GuessWaves(layer);
    const bool b_won = Rules::IsCleared(waves);

    ++battles;
    if (b_new) {
        if (b_won) lastProgress = now;
        defeats = b_won ? 0 : defeats + 1;
        // Keeps the longest row of defeats for good, so once it reaches three, KnowsTheRoad stays
        // true even after a win sets defeats back to 0.
        if (defeats > mostDefeats) {
            mostDefeats = defeats;
            hardestLayer = layer;
        }
    }
    Ask("CheckTickets", {{"rc_modeID", 0}});
    // Saved after a defeat, too, with the waves that were held; the task for a finished stage
    // advances only after a win.
    Ask("SaveLevelXunHuan", {{"rc_saveLevel", Rules::LoopLevelID(layer)}, {"rc_waveOver", waves}});
    if (b_won) Count(TaskType::typeLevelOver, 1, std::to_string(Rules::loopMode));
    return b_won;
}

}  // namespace balancing
