/*
 * Opens one SQLite file, runs statements on it and turns SQLite's result codes into errors that
 * name the kind of trouble. The constructor ends with an open connection or with an exception and
 * none; a file found corrupt may be renamed and replaced on the way. Statements go through Run,
 * also those of Transaction, which learns from the connection whether it is nested.
 */
#include "engine/storage/Database.h"

#include <sqlite3.h>

#include <memory>
#include <utility>

#include "engine/core/Log.h"
#include "engine/storage/FileTroubles.h"
#include "engine/storage/Files.h"
#include "engine/text/Hash.h"

namespace engine {

namespace {

struct Corrupt : StorageError {
    Corrupt(const std::filesystem::path& file, const std::string& text)
        : StorageError({FileTrouble::fileDamaged, file.string()}, text)
    {
    }
};

}  // namespace

Database::Database(const std::filesystem::path& file, Access access) : file(file)
{
    try {
        try {
            Open(access);
        } catch (const Corrupt&) {
            if (access == Access::peek) throw;
            Close();
            SetAside();
            // This second try stands in a handler, so another Corrupt goes to the outer catch and
            // sets nothing aside again.
            Open(access);
        }
    } catch (...) {
        // The destructor does not run when the constructor throws.
        Close();
        throw;
    }
}

Database::~Database() { Close(); }

void Database::Open(Access access)
{
    if (access == Access::peek) {
        // Encoded because a ? or # in the path would end it early in an address. With immutable,
        // SQLite takes no lock and ignores the -wal file; damage shows only at the first query.
        const std::string address = "file:" + PercentEncoded(file.string()) + "?immutable=1";
        const int result =
            sqlite3_open_v2(address.c_str(), &connection, SQLITE_OPEN_READONLY | SQLITE_OPEN_URI, nullptr);
        if (result != SQLITE_OK) Raise(result);
        return;
    }

    const bool b_onDisk = file != ":memory:";
    if (b_onDisk && !Files::Exists(file)) MakeNew();
    // SQLite would begin it anew without a word.
    if (Files::Length(file) == 0) throw Corrupt(file, file.string() + " is empty");
    if (const int result = sqlite3_open(file.c_str(), &connection); result != SQLITE_OK) Raise(result);
    sqlite3_busy_timeout(connection, 2000);
    // sqlite3_open does not read the file yet, so one that is no database fails here, still within
    // reach of the constructor's catch.
    Run("PRAGMA journal_mode = WAL");
    if (Run("PRAGMA quick_check(1)")[0][0] != "ok") throw Corrupt(file, file.string() + " is damaged");
    Run("PRAGMA synchronous = FULL");
    Run("PRAGMA foreign_keys = ON");
}

// Under another name until its first page is written: a start that is cut short must not leave an empty file.
void Database::MakeNew()
{
    const std::string unfinished = file.string() + ".new";
    Files::Delete(unfinished);
    if (const int result = sqlite3_open(unfinished.c_str(), &connection); result != SQLITE_OK) Raise(result);
    // Changing the mode writes the first page, which the rename below has to wait for.
    Run("PRAGMA journal_mode = WAL");
    Close();
    std::rename(unfinished.c_str(), file.c_str());
}

void Database::Close() { sqlite3_close(std::exchange(connection, nullptr)); }

void Database::SetAside()
{
    const std::string name = file.string();
    std::string copy = name + ".damaged";
    // With x.db.damaged and x.db.damaged-2 present, the copy becomes x.db.damaged-3.
    for (int number = 2; Files::Exists(copy); ++number) copy = name + ".damaged-" + std::to_string(number);

    if (std::rename(name.c_str(), copy.c_str()) != 0)
        throw StorageError({FileTrouble::cannotWrite, file.parent_path().string()}, name + " cannot be set aside");
    // A -wal left behind would be taken for that of the new file. Either part may be missing, so
    // the results do not count.
    for (const char* part : {"-wal", "-shm"}) std::rename((name + part).c_str(), (copy + part).c_str());
    setAsideAs = copy;
    LogError(name + " is damaged; it is kept as " + copy + ", and a new one begins");
}

void Database::Raise(int result) const
{
    // The message belongs to the latest call on the connection, so Raise must come before another
    // call or Close.
    const std::string text = file.string() + ": " + sqlite3_errmsg(connection), folder = file.parent_path().string();
    switch (result) {
        case SQLITE_CORRUPT:
        case SQLITE_NOTADB:
            throw Corrupt(file, text);
        case SQLITE_ERROR:
            throw StorageError({FileTrouble::fileDamaged, file.string()}, text);  // its tables are not ours
        case SQLITE_BUSY:
        case SQLITE_LOCKED:
            throw StorageError({FileTrouble::locked, file.string()}, text);
        case SQLITE_FULL:
            throw StorageError({FileTrouble::diskFull, folder}, text);
        case SQLITE_READONLY:
        case SQLITE_PERM:
        case SQLITE_CANTOPEN:
        case SQLITE_IOERR:
            if (Files::IsDiskFull(folder)) throw StorageError({FileTrouble::diskFull, folder}, text);
            throw StorageError({FileTrouble::cannotWrite, file.string()}, text);
        default:
            throw Error(text);
    }
}

std::vector<Database::Row> Database::Run(std::string_view sql, std::initializer_list<std::string_view> values)
{
    sqlite3_stmt* prepared = nullptr;
    int result = sqlite3_prepare_v2(connection, sql.data(), int(sql.size()), &prepared, nullptr);
    const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> statement(prepared, sqlite3_finalize);
    if (result != SQLITE_OK) Raise(result);

    int index = 0;
    // SQLITE_STATIC makes no copy: the bytes must last until the statement is finalized, which
    // they do as arguments of this call.
    for (std::string_view value : values)
        sqlite3_bind_text(prepared, ++index, value.data(), int(value.size()), SQLITE_STATIC);

    std::vector<Row> rows;
    while ((result = sqlite3_step(prepared)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int column = 0; column < sqlite3_column_count(prepared); ++column) {
            // Fetched before its length, since sqlite3_column_text may convert the value and
            // change the number of bytes. A NULL becomes an empty string.
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(prepared, column));
            row.emplace_back(text ? text : "", sqlite3_column_bytes(prepared, column));
        }
    }
    if (result != SQLITE_DONE) Raise(result);
    return rows;
}

bool Database::IsInTransaction() const { return !sqlite3_get_autocommit(connection); }

Database::Transaction::Transaction(Database& database) : database(database), b_inner(database.IsInTransaction())
{
    // IMMEDIATE takes the write lock now, so waiting for another writer happens here and not
    // halfway through the changes.
    database.Run(b_inner ? "SAVEPOINT inner_changes" : "BEGIN IMMEDIATE");
}

Database::Transaction::~Transaction()
{
    // After some errors, such as a full disk, SQLite has taken everything back by itself.
    if (!b_open || !database.IsInTransaction()) return;
    Guarded("taking changes back", [this] {
        database.Run(b_inner ? "ROLLBACK TO inner_changes" : "ROLLBACK");
        // ROLLBACK TO undoes the changes but keeps the savepoint open; RELEASE ends it.
        if (b_inner) database.Run("RELEASE inner_changes");
    });
}

void Database::Transaction::Commit()
{
    // Nested savepoints share a name, and SQLite takes the innermost. When this throws, b_open
    // stays true and the destructor rolls back.
    database.Run(b_inner ? "RELEASE inner_changes" : "COMMIT");
    b_open = false;
}

}  // namespace engine
