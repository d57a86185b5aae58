/*
 * Runs SQL over one SQLite connection, and turns failures to open, prepare or step into
 * exceptions. The constructor opens and checks the file, and on damage sets it aside and opens a
 * new one. Run returns rows as text, and a Transaction encloses several calls of Run on the same
 * connection.
 */
#include "backend/Database.h"

#include <sqlite3.h>

#include <memory>
#include <utility>

#include "backend/ServerTime.h"
#include "engine/core/Log.h"

namespace MyGame::Backend {

namespace {

// A type of its own lets the constructor tell damage, which a new file cures, from troubles such
// as a locked or unwritable file.
struct Damaged : engine::Error {
    using Error::Error;
};

// The message belongs to the connection, so this must be called before Close.
[[noreturn]] void Raise(sqlite3* connection, int result)
{
    const std::string message = std::string("database: ") + sqlite3_errmsg(connection);
    if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB) throw Damaged(message);
    throw engine::Error(message);
}

void SetAside(const std::filesystem::path& file)
{
    const std::string mark = ".damaged-" + std::to_string(std::time(nullptr));
    // The log and its index move along with the file. A leftover -wal beside the new database
    // could be taken for its own, and the old one may need it to be complete.
    for (const char* part : {"", "-wal", "-shm"}) {
        const std::string from = file.string() + part;
        if (std::filesystem::exists(from)) std::filesystem::rename(from, file.string() + mark + part);
    }
    engine::LogError("The accounts in " + file.filename().string() + " can't be read. The file was kept as " +
                     file.filename().string() + mark + ", and a new one begun.");
}

}  // namespace

Database::Database(const std::filesystem::path& file)
{
    try {
        Open(file);
    } catch (const Damaged&) {
        Close();
        SetAside(file);
        Open(file);
    } catch (...) {
        // No destructor runs for an object whose constructor threw, so the connection is closed
        // here.
        Close();
        throw;
    }
}

Database::~Database() { Close(); }

void Database::Open(const std::filesystem::path& file)
{
    const int result = sqlite3_open(file.string().c_str(), &connection);
    if (result != SQLITE_OK) Raise(connection, result);
    sqlite3_busy_timeout(connection, 2000);
    // sqlite3_open hardly reads the file, so damage shows up here first. The check comes before
    // the journal mode, which may write to it.
    if (Run("PRAGMA quick_check(1)")[0][0] != "ok") throw Damaged("database: damaged");
    Run("PRAGMA journal_mode = WAL");
    // In WAL mode this syncs the log at each commit, which a finished Commit relies on. Foreign
    // keys are set for the connection, not the file, so they have to be switched on at each
    // opening.
    Run("PRAGMA synchronous = FULL");
    Run("PRAGMA foreign_keys = ON");
}

// Leaves null behind, and SQLite ignores closing null, so a second call does no harm.
void Database::Close() { sqlite3_close(std::exchange(connection, nullptr)); }

std::vector<Database::Row> Database::Run(std::string_view sql, std::initializer_list<std::string_view> values)
{
    sqlite3_stmt* prepared = nullptr;
    int result = sqlite3_prepare_v2(connection, sql.data(), int(sql.size()), &prepared, nullptr);
    const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> statement(prepared, sqlite3_finalize);
    if (result != SQLITE_OK) Raise(connection, result);

    int place = 0;
    // Places count from 1. SQLITE_STATIC makes no copy, so the values must stay alive until the
    // statement is finished, as the caller's arguments do.
    for (std::string_view value : values)
        sqlite3_bind_text(prepared, ++place, value.data(), int(value.size()), SQLITE_STATIC);

    std::vector<Row> rows;
    while ((result = sqlite3_step(prepared)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int column = 0; column < sqlite3_column_count(prepared); ++column) {
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(prepared, column));
            // NULL becomes an empty text. The length is asked after the text, since fetching the
            // text may convert the value.
            row.emplace_back(text ? text : "", sqlite3_column_bytes(prepared, column));
        }
    }
    if (result != SQLITE_DONE) Raise(connection, result);
    return rows;
}

// IMMEDIATE takes the write lock at once, so a competing writer is met here and not halfway
// through the changes.
Database::Transaction::Transaction(Database& database) : database(database) { database.Run("BEGIN IMMEDIATE"); }

Database::Transaction::~Transaction()
{
    if (b_open) engine::Guarded("taking changes back", [this] { database.Run("ROLLBACK"); });
}

void Database::Transaction::Commit()
{
    database.Run("COMMIT");
    // Reached only if COMMIT did not throw; otherwise the destructor still rolls back.
    b_open = false;
}

}  // namespace MyGame::Backend
