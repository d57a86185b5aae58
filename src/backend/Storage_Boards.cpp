// What boards show of each account stands in indexed tables, so that nobody has to read all accounts for them.
#include <map>

#include "backend/Ranking.h"
#include "backend/Storage.h"
#include "rules/LoopLevels.h"

namespace MyGame::Backend {

using engine::Json;

// A file from before there were these tables gets them filled from its accounts.
void Storage::OpenBoards()
{
    // This one table stands for all that follows, as everything is created and filled within a
    // single transaction.
    if (!database.Run("SELECT 1 FROM sqlite_master WHERE name = 'standings'").empty()) return;

    auto change = Begin();
    database.Run(
        "CREATE TABLE standings(account TEXT PRIMARY KEY, name TEXT, layers INTEGER, cleared TEXT, shown TEXT)");
    database.Run("CREATE INDEX standings_by_layers ON standings(layers DESC, account)");
    database.Run(
        "CREATE TABLE clears(level TEXT, team_level INTEGER, account TEXT, PRIMARY KEY(level, team_level, account)) "
        "WITHOUT ROWID");
    database.Run("CREATE INDEX clears_by_account ON clears(account)");
    for (const Account& account : LoadAll()) SaveStanding(account);
    change.Commit();
}

void Storage::SaveStanding(const Account& account)
{
    Json cleared = Json::array();
    for (const auto& [level, waves] : account.levels)
        if (Rules::IsCleared(waves)) cleared.push_back(level);
    const Json row = ClearRow(account);
    const std::string clearedText = cleared.dump(), shown = row.dump();
    // Both texts are compared with what is stored, and if neither has changed, none of the writes
    // below is needed.
    if (!database
             .Run("SELECT 1 FROM standings WHERE account = ? AND cleared = ? AND shown = ?",
                  {account.id, clearedText, shown})
             .empty())
        return;

    // Stored one higher than the highest cleared layer; the season queries take only rows above 0.
    const int layers = Rules::HighestClearedLayer(account.levels) + 1;
    database.Run("REPLACE INTO standings VALUES(?, ?, ?, ?, ?)",
                 {account.id, ShownName(account), std::to_string(layers), clearedText, shown});
    // The team level is part of the key, so without this a changed team level would leave the old
    // rows beside the new ones.
    database.Run("DELETE FROM clears WHERE account = ?", {account.id});
    // json_each makes one row of each array element: three cleared levels give three rows with the
    // same team level and account. The INTEGER column turns the team level into a number, so 9
    // sorts before 10.
    database.Run("INSERT INTO clears SELECT value, ?, ? FROM json_each(?)",
                 {row["teamLevel"].dump(), account.id, clearedText});
}

std::vector<Standing> Storage::SeasonBoard(int most)
{
    std::vector<Standing> board;
    // Accounts with equal layers are ordered by id, the same rule that SeasonPlace counts by.
    for (const Database::Row& row : database.Run(
             "SELECT account, name, layers FROM standings WHERE layers > 0 ORDER BY layers DESC, account LIMIT ?",
             {std::to_string(most)}))
        board.push_back({row[0], row[1], NumberIn(row[2])});
    return board;
}

int Storage::SeasonPlace(std::string_view account)
{
    // The place is the number of rows ahead: those with more layers, plus those with as many and a
    // smaller id. If a and b have 5 layers and c has 7, then c gets 0, a gets 1 and b gets 2.
    const auto rows = database.Run(
        "SELECT (SELECT count(*) FROM standings WHERE layers > own.layers)"
        " + (SELECT count(*) FROM standings WHERE layers = own.layers AND account < own.account)"
        " FROM standings own WHERE account = ? AND layers > 0",
        {account});
    return rows.empty() ? -1 : NumberIn(rows[0][0]);
}

Json Storage::Clears(int most)
{
    Json clears = Json::object();
    std::map<std::string, Json> read;  // by account: the same players lead on many levels
    // Walks from one level to the next greater one, starting with the empty text, which sorts
    // before every other. Querying level by level lets LIMIT apply to each of them separately.
    for (std::string level;;) {
        const auto rows = database.Run(
            "SELECT level, account, shown FROM clears JOIN standings USING(account)"
            " WHERE level = (SELECT min(level) FROM clears WHERE level > ?) ORDER BY team_level, account LIMIT ?",
            {level, std::to_string(most)});
        if (rows.empty()) return clears;

        level = rows[0][0];
        for (const Database::Row& row : rows) {
            const auto [entry, b_new] = read.try_emplace(row[1]);
            // Parsed once for each account, then copied into every level where it appears.
            if (b_new) entry->second = Json::parse(row[2]);
            clears[level].push_back(entry->second);
        }
    }
}

}  // namespace MyGame::Backend
