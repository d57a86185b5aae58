/*
 * Keeps accounts, logins, names, comments and shared values in one SQL database. An account is
 * stored as text, and reading it back goes through ReadIfSound, which yields nothing for a state
 * that cannot be used. Save remembers the last account together with its text, so that Find can
 * skip parsing while the stored text is still the same. It also refreshes what the boards show of
 * that account. Methods that run several statements open no transaction here; the caller does that
 * with Begin.
 */
#include "backend/Storage.h"

#include "engine/core/Log.h"
#include "engine/text/Numbers.h"

namespace MyGame::Backend {

// An existing table is left as it is, so a column changed here does not reach files that already
// have the table. The table damaged_accounts has no key, which lets the same account be set aside
// more than once.
constexpr std::string_view tables[] = {
    "CREATE TABLE IF NOT EXISTS accounts(id TEXT PRIMARY KEY, version INTEGER, state TEXT) WITHOUT ROWID",
    "CREATE TABLE IF NOT EXISTS logins(kind TEXT, name TEXT, account TEXT, password TEXT, recovery TEXT,"
    " PRIMARY KEY(kind, name)) WITHOUT ROWID",
    "CREATE TABLE IF NOT EXISTS names(name TEXT PRIMARY KEY, account TEXT UNIQUE) WITHOUT ROWID",
    "CREATE TABLE IF NOT EXISTS comments(role INTEGER, account TEXT, text TEXT, up INTEGER DEFAULT 0,"
    " down INTEGER DEFAULT 0, reports INTEGER DEFAULT 0, PRIMARY KEY(role, account)) WITHOUT ROWID",
    "CREATE TABLE IF NOT EXISTS shared(key TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID",
    "CREATE TABLE IF NOT EXISTS damaged_accounts(id TEXT, version INTEGER, state TEXT)",
};

Storage::Storage(const std::filesystem::path& file) : database(file)
{
    for (std::string_view table : tables) database.Run(table);
    // Comes after the tables, since filling new boards reads the accounts.
    OpenBoards();
}

// These words are stored in the logins table, and HasEmail spells out 'email' in its own query.
// Changing one here would cut off the logins already saved.
static std::string_view NameOf(LoginKind kind) { return kind == LoginKind::device ? "device" : "email"; }

std::optional<Login> Storage::FindLogin(LoginKind kind, std::string_view name)
{
    const auto rows = database.Run("SELECT account, password, recovery FROM logins WHERE kind = ? AND name = ?",
                                   {NameOf(kind), name});
    if (rows.empty()) return std::nullopt;
    return Login{rows[0][0], rows[0][1], rows[0][2]};
}

void Storage::SaveLogin(LoginKind kind, std::string_view name, const Login& login)
{
    // An existing login of this kind and name is replaced as a whole, even if it led to another
    // account.
    database.Run("REPLACE INTO logins(kind, name, account, password, recovery) VALUES(?, ?, ?, ?, ?)",
                 {NameOf(kind), name, login.account, login.password, login.recovery});
}

bool Storage::HasEmail(std::string_view account)
{
    return !database.Run("SELECT 1 FROM logins WHERE kind = 'email' AND account = ?", {account}).empty();
}

bool Storage::Knows(std::string_view account)
{
    return !database.Run("SELECT 1 FROM accounts WHERE id = ?", {account}).empty();
}

static std::optional<Account> ReadIfSound(std::string_view id, std::string_view state)
{
    try {
        // A state that parses but carries another id is refused too, though without a line in the
        // log.
        if (Account account = ReadAccount(state); account.id == id) return account;
    } catch (const std::exception& error) {
        engine::Log("account " + std::string(id) + ": " + error.what());
    }
    return std::nullopt;
}

Account Storage::Load(std::string_view account)
{
    // Find gives none for a missing account as well as for a damaged one, so both raise the same
    // error here.
    if (std::optional<Account> found = Find(account)) return std::move(*found);
    throw UnreadableAccount({engine::FileTrouble::fileDamaged, database.File().string()},
                            "account " + std::string(account) + " cannot be read");
}

std::optional<Account> Storage::Find(std::string_view account)
{
    const auto rows = database.Run("SELECT state FROM accounts WHERE id = ?", {account});
    if (rows.empty()) return std::nullopt;
    const std::string& state = rows[0][0];
    // The row is still fetched each time; only the parsing is saved. Until the first Save lastText
    // is empty, and without the test for an empty state such a row would match it and yield a
    // default Account.
    return !state.empty() && state == lastText ? lastSaved : ReadIfSound(account, state);
}

void Storage::SetAside(std::string_view account)
{
    // This copies the row; the one in accounts stays where it is.
    database.Run("INSERT INTO damaged_accounts SELECT id, version, state FROM accounts WHERE id = ?", {account});
}

std::vector<Account> Storage::LoadAll()
{
    std::vector<Account> accounts;
    for (const Database::Row& row : database.Run("SELECT id, state FROM accounts ORDER BY id"))
        if (std::optional<Account> read = ReadIfSound(row[0], row[1])) accounts.push_back(std::move(*read));
    return accounts;
}

void Storage::Save(const Account& account)
{
    std::string text = WriteAccount(account);
    // Most calls only ask: without a change nothing has to reach the disk.
    database.Run(
        "INSERT INTO accounts(id, version, state) VALUES(?, ?, ?) ON CONFLICT(id) DO UPDATE"
        " SET version = excluded.version, state = excluded.state WHERE state <> excluded.state",
        {account.id, std::to_string(accountFormat), text});
    // Called even if the statement above found nothing to change; SaveStanding makes its own
    // comparison.
    SaveStanding(account);
    // Set only after the statements have gone through. Should the transaction be rolled back
    // later, the stored text differs from lastText and Find parses it again.
    lastSaved = account;
    lastText = std::move(text);
}

bool Storage::TakeName(std::string_view name, std::string_view account)
{
    const auto rows = database.Run("SELECT account FROM names WHERE name = ?", {name});
    // An account that asks for the name it already has succeeds without a change. When the name is
    // someone else's, the account keeps its old one, because nothing has been released yet.
    if (!rows.empty()) return rows[0][0] == account;

    // The account column is UNIQUE, so the old name has to go before the new row can be inserted.
    ReleaseName(account);
    database.Run("INSERT INTO names(name, account) VALUES(?, ?)", {name, account});
    return true;
}

void Storage::ReleaseName(std::string_view account) { database.Run("DELETE FROM names WHERE account = ?", {account}); }

int Storage::NumberIn(const std::string& cell)
{
    int number = 0;
    engine::ReadNumber(cell, number);
    return number;
}

std::vector<Comment> Storage::Comments()
{
    std::vector<Comment> comments;
    for (const Database::Row& row :
         database.Run("SELECT role, account, text, up, down, reports FROM comments ORDER BY role, up DESC, account"))
        comments.push_back({NumberIn(row[0]), row[1], row[2], {NumberIn(row[3]), NumberIn(row[4]), NumberIn(row[5])}});
    return comments;
}

void Storage::SaveComment(int role, std::string_view account, std::string_view text)
{
    // REPLACE drops the old row, and the columns not given here start from their defaults: a
    // rewritten comment loses its votes and reports.
    database.Run("REPLACE INTO comments(role, account, text) VALUES(?, ?, ?)", {std::to_string(role), account, text});
}

void Storage::Vote(int role, std::string_view account, int vote)
{
    constexpr std::string_view counts[] = {
        "UPDATE comments SET up = up + 1 WHERE role = ? AND account = ?",
        "UPDATE comments SET down = down + 1 WHERE role = ? AND account = ?",
        "UPDATE comments SET reports = reports + 1 WHERE role = ? AND account = ?",
    };
    // The vote is an index in the order of Comment::votes, and the caller has to pass 0, 1 or 2.
    // Without such a comment the statement changes no row.
    database.Run(counts[vote], {std::to_string(role), account});
}

std::string Storage::Shared(std::string_view key)
{
    const auto rows = database.Run("SELECT value FROM shared WHERE key = ?", {key});
    // A key that was never set and one that holds an empty value look the same to the caller.
    return rows.empty() ? "" : rows[0][0];
}

void Storage::Share(std::string_view key, std::string_view value)
{
    database.Run("REPLACE INTO shared(key, value) VALUES(?, ?)", {key, value});
}

}  // namespace MyGame::Backend
