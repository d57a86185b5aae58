/*
 * Takes an account from one day to the next and works out what depends on the time: limits, daily
 * and weekly tasks, rank rewards, idle minutes and store offers. StartDay leads: it compares the
 * clock with the stored day and week, renews what is due, and only then stores the new ones. The
 * clock may be set back and forward again, so days already left and times of idle income are
 * remembered, which keeps them from counting twice.
 */
#include "backend/Days.h"

#include <algorithm>

#include "backend/Booking.h"
#include "data/Numbers.h"
#include "engine/text/Times.h"
#include "rules/Cells.h"
#include "rules/Claims.h"
#include "rules/IdleIncome.h"
#include "rules/Store.h"

namespace MyGame::Backend {

void FillNewAccount(Call& call)
{
    Account& account = call.account;
    Give(call, call.server.newAccount);
    account.lordHeads = call.server.lordHeads;
    account.idleFrom = account.created;
    account.talentBox.freeTime = ReadTime("2000/01/01");  // long enough ago for a free draw at once
    // Comes after Give, because the offer leaves out what the account already has in full.
    NewOffer(call);
}

// A line that the operators have added since the last login appears with its full limit.
static void RenewLimits(Call& call, bool b_newDay, bool b_newWeek)
{
    Store& store = call.account.store;
    for (int line = 0; const StoreItemDataClass& row : call.tables.dataStoreDiamondM) {
        if (row._buyLimit > 0) {
            // try_emplace leaves an existing entry alone. With a limit of 5 and 2 left, the same
            // day keeps the 2 and a new day sets 5, while a line not seen before starts at 5. The
            // key is the row's position in the table, so rows without a limit are counted too.
            const auto [left, b_added] = store.diamondLeft.try_emplace(line, row._buyLimit);
            if (b_newDay) left->second = row._buyLimit;
        }
        ++line;
    }
    for (int line = 0; const StoreItemDataClass& row : call.server.giftPacks) {
        const std::string type(Rules::GetLimitPackType(row.giftPackType));
        if (row._buyLimit > 0) {
            const auto [left, b_added] = store.packLeft[type].try_emplace(line, row._buyLimit);
            // Packs of other limit types are not refilled here: what was bought stays used up.
            if ((type == "day" && b_newDay) || (type == "week" && b_newWeek)) left->second = row._buyLimit;
        }
        ++line;
    }
}

// The last row is for everybody whose rank no other row names.
static void LeaveRankReward(Call& call)
{
    const int place = call.storage.SeasonPlace(call.account.id);
    const auto& rewards = call.tables.dataRankReward_Season;
    if (place < 0 || !rewards || rewards.Count() == 0) return;

    const auto isOfPlace = [&](const MyDataClass& row) {
        const std::vector<int> places = Rules::Numbers(row.type, '-');
        // Places count from 0 and the table's ranks from 1, so a row with the numbers 4 and 10
        // covers places 3 to 9.
        return !places.empty() && place + 1 >= places.front() && place + 1 <= places.back();
    };
    auto row = std::find_if(rewards.begin(), rewards.end(), isOfPlace);
    // Stepping back is possible because an empty table has returned above.
    if (row == rewards.end()) --row;

    for (const std::string* cell : {&row->rankItem1, &row->rankItem2})
        if (const ItemCount reward = Rules::ReadReward(*cell); reward.count > 0)
            Rules::AddTo(call.account.claims.rankReward, reward);
}

// Keeps the latest 100 different entries and drops the one that was added first.
static void Remember(std::vector<int64_t>& lately, int64_t time)
{
    constexpr size_t most = 100;
    if (std::ranges::count(lately, time)) return;
    lately.push_back(time);
    if (lately.size() > most) lately.erase(lately.begin());
}

// The pairs take turns, each for a week.
static std::vector<int> RateUpRoles(const ServerData& server, int64_t monday)
{
    if (server.rateUpRoles.empty()) return {};
    // Mondays lie 7 days apart, so the quotient grows by one each week. With three pairs,
    // quotients of 10, 11 and 12 choose pairs 2, 0 and 1.
    const auto& pair = server.rateUpRoles[size_t(monday / 7 + 1) % server.rateUpRoles.size()];
    return {pair.begin(), pair.end()};
}

bool IsNewDay(const Account& account, Time now)
{
    // If the clock goes from day 100 back to 98, day 100 is remembered. Returning to it is later
    // than 98, yet does not bring the daily things again.
    return DayOf(now) > account.day && !std::ranges::count(account.earlierDays, DayOf(now));
}

static bool IsNewWeek(const Account& account, Time now)
{
    const int64_t week = MondayOf(DayOf(now));
    // The remembered days are compared by their Mondays, so one day played in a week is enough to
    // make that week old.
    return week > account.week && !std::ranges::count(account.earlierDays, week, MondayOf);
}

void StartDay(Call& call)
{
    Account& account = call.account;
    const int64_t today = DayOf(call.now);
    // Both have to be worked out before the day and week are overwritten further down.
    const bool b_newDay = IsNewDay(account, call.now), b_newWeek = IsNewWeek(account, call.now);
    RenewLimits(call, b_newDay, b_newWeek);

    if (b_newWeek) {
        // The week is -1 until the first login, when there is no finished week to reward.
        if (account.week >= 0) LeaveRankReward(call);
        account.tasks["week"].clear();
    }
    if (b_newDay) {
        account.tasks["daily"].clear();
        account.claims.dailyChests.clear();
        account.store.paidRefreshes = Rules::refreshesPerDay;
        for (const char* box : {"ADBox_gold", "ADBox_tiliAD", "ADBox_tiliDiamond"})
            account.store.adBoxes[box] = Rules::_maxNoCdCount;
        account.talentBox.freeCount = 0;
        account.dayAds = 0;
    } else {
        // After the clock was set back, this day has what was left of the other one.
        for (SignIn& track : account.signIn)
            if (track.claimedDay == account.day) track.claimedDay = today;
    }
    if (account.day >= 0 && account.day != today) Remember(account.earlierDays, account.day);
    account.day = today;

    // Whatever the operators change in the list, a running week keeps its two roles.
    if (account.week != MondayOf(today) || account.rateUpRoles.empty())
        account.rateUpRoles = RateUpRoles(call.server, MondayOf(today));
    // Stored last, since the choice of the two roles above still compares with the old week.
    account.week = MondayOf(today);

    // After the device's clock was set back, nothing should wait for a time that lies far ahead.
    for (Time* since : {&account.store.offerTime, &account.talentBox.freeTime, &account.idleFrom})
        *since = std::min(*since, call.now);
    // These are texts and compared as such, so the earlier time wins only as long as SlashTime
    // puts larger units first and pads its numbers.
    for (OwnedRole& role : account.roles) role.firstGet = std::min(role.firstGet, SlashTime(call.now));
}

int IdleMinutes(const Account& account, Time now)
{
    const int limit = Rules::IdleLimit(!account.store.vipCards.empty());
    Time from = account.idleFrom;
    // With a limit of 600 minutes, income taken 100 minutes ahead of the present clock moves the
    // start there, and the clamp below gives 0. One taken 600 or more ahead is passed over, so
    // that nobody waits longer than a full limit.
    for (const Time taken : account.idleTaken)
        if (taken - limit * minute < now) from = std::max(from, taken);  // the clock was ahead then
    return int(std::clamp<Time>((now - from) / minute, 0, limit));
}

void NoteIdleTaken(Account& account, Time now)
{
    // StartDay pulls idleFrom back when the clock is set back; the remembered time stays as it
    // was, and IdleMinutes relies on it.
    account.idleFrom = now;
    Remember(account.idleTaken, now);
}

// Who was away for long gets the second sign-in track, from its first day.
void NoteReturn(Account& account, Time now)
{
    // Needs lastSeen as the previous visit left it, so it is overwritten only at the end.
    const Time away = (now - account.lastSeen) / minute;
    if (away >= Rules::minutesAwayForReturn) {
        account.awayMinutes = int(away);
        account.signIn[1].count = 0;
    }
    account.lastSeen = now;
}

bool SignInRuns(const Account& account, size_t track)
{
    // awayMinutes stays set after a return, so the second track ends by its count alone.
    return account.signIn[track].count < Rules::signInDays && (track == 0 || account.awayMinutes > 0);
}

void NewOffer(Call& call)
{
    std::vector<int> lines;
    for (int line = 0; line < call.tables.dataStoreM.Count(); ++line)
        if (!HasAllOf(call, call.tables.dataStoreM[line])) lines.push_back(line);
    std::ranges::shuffle(lines, call.chance);
    lines.resize(std::min<size_t>(lines.size(), Rules::linesOfOffer));
    call.account.store.offer = lines;
    call.account.store.offerTime = call.now;
}

std::vector<std::string> DoubleDiamondDays(const Call& call)
{
    std::vector<std::string> starts;
    // Yesterday and tomorrow are looked at as well: if the 14th is listed, its start is already
    // given on the 13th and still on the 15th.
    for (const int ahead : {-1, 0, 1}) {
        const Time start = StartOf(DayOf(call.now) + ahead);
        if (std::ranges::count(call.server.doubleDiamondDaysOfMonth, engine::CalendarOf(engine::FromUnix(start)).day))
            starts.push_back(DashTime(start));
    }
    return starts;
}

std::optional<RateUp> RateUpOfWeek(const Call& call)
{
    if (call.account.rateUpRoles.empty()) return std::nullopt;
    // The week is stored as its Monday, so seven days later is the start of the next one, when the
    // offer ends. StartDay must have set it before.
    return RateUp{call.account.rateUpRoles, StartOf(call.account.week + 7)};
}

}  // namespace MyGame::Backend
