/*
 * Keeps typed values in memory and in one SQLite table, one row a value. Open reads the whole
 * table through Load, and later reads use the map alone. A change goes to the file through Run
 * first, which throws when it fails, and only then into the map, so a failed write leaves the map
 * as it was.
 */
#include "engine/storage/Shelf.h"

#include <sqlite3.h>

#include <cstring>

#include "engine/core/Log.h"
#include "engine/storage/Files.h"
#include "engine/text/Json.h"

namespace engine {

static std::vector<Shelf*>& Shelves()
{
    static std::vector<Shelf*> shelves;
    return shelves;
}

Shelf::Shelf(const char* fileName) : fileName(fileName) { Shelves().push_back(this); }

Shelf::~Shelf()
{
    Close();
    std::erase(Shelves(), this);
}

void Shelf::CloseAll()
{
    for (Shelf* shelf : Shelves()) shelf->Close();
}

// The pointer leads into the map, so a caller must not keep it past Remove, Clear or a new Load.
const StoredValue* Shelf::Find(std::string_view key)
{
    Open();
    const auto found = values.find(key);
    return found == values.end() ? nullptr : &found->second;
}

void Shelf::Put(std::string_view key, StoredValue value)
{
    // Equal means of the same type too: an int 1 over a float 1 is written.
    if (const StoredValue* present = Find(key); present && *present == value) return;
    Run("INSERT OR REPLACE INTO entries VALUES (?1, ?2, ?3)", key, &value);
    values.insert_or_assign(std::string(key), std::move(value));
}

void Shelf::Remove(std::string_view key)
{
    if (!Find(key)) return;
    Run("DELETE FROM entries WHERE key = ?1", key);
    values.erase(values.find(key));
}

void Shelf::Clear()
{
    Open();
    Run("DELETE FROM entries");
    values.clear();
}

std::vector<std::string> Shelf::Keys()
{
    Open();
    std::vector<std::string> keys;
    for (const auto& [key, value] : values) keys.push_back(key);
    return keys;
}

// ---- the file: one row a value, with the number of its type

static std::string ToText(const StoredValue& value)
{
    // Text keeps its bytes as they are, which a JSON string could not promise; the other types
    // become JSON, such as [1,2] for a vector of ints.
    return std::visit(
        [](const auto& held) -> std::string {
            using Held = std::remove_cvref_t<decltype(held)>;
            if constexpr (std::same_as<Held, std::string>)
                return held;
            else if constexpr (std::same_as<Held, std::map<int, bool>>)
                return Json(std::vector<std::pair<int, bool>>(held.begin(), held.end())).dump();
            else
                return Json(held).dump();
        },
        value);
}

// Each step tries the next type of StoredValue: 3 goes past int, float and bool and returns the
// text itself. Files hold these numbers, so moving a type within the variant would make old rows
// read as something else.
template <size_t type = 0>
static StoredValue FromText(size_t wanted, const std::string& text)
{
    if constexpr (type == std::variant_size_v<StoredValue>) {
        throw Error("unknown type " + std::to_string(wanted));
    } else if (wanted != type) {
        return FromText<type + 1>(wanted, text);
    } else {
        using Held = std::variant_alternative_t<type, StoredValue>;
        if constexpr (std::same_as<Held, std::string>) {
            return text;
        } else if constexpr (std::same_as<Held, std::map<int, bool>>) {
            const auto pairs = Json::parse(text).template get<std::vector<std::pair<int, bool>>>();
            return Held(pairs.begin(), pairs.end());
        } else {
            return Json::parse(text).template get<Held>();
        }
    }
}

void Shelf::Open()
{
    if (file) return;
    const std::string path = Files::PathIn(Files::Where().data, fileName);
    Files::CreateFolders(Files::Where().data);
    if (Load(path)) return;

    LogError(std::string(fileName) + " is damaged; it is kept as " + fileName + ".damaged and a new one begins");
    Close();
    Files::Delete(path + ".damaged");
    std::rename(path.c_str(), (path + ".damaged").c_str());
    // SQLite would take a -wal under this name for that of the new file.
    Files::Delete(path + "-wal");
    Files::Delete(path + "-shm");
    if (!Load(path)) throw Error(path + " cannot be used");
}

bool Shelf::Load(const std::string& path)
{
    // Close leaves the old values in place, and a failed try may have left some.
    values.clear();
    if (sqlite3_open(path.c_str(), &file) != SQLITE_OK) return false;
    sqlite3_busy_timeout(file, 2000);
    const char* prepare =
        "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA secure_delete = ON;"
        "CREATE TABLE IF NOT EXISTS entries (key TEXT PRIMARY KEY, type INTEGER, value BLOB) WITHOUT ROWID";
    // sqlite3_exec runs the statements in order and stops at the first that fails. They are the
    // first to read the file, so one that is no database ends here.
    if (sqlite3_exec(file, prepare, nullptr, nullptr, nullptr) != SQLITE_OK) return false;

    sqlite3_stmt* rows = nullptr;
    if (sqlite3_prepare_v2(file, "SELECT key, type, value FROM entries", -1, &rows, nullptr) != SQLITE_OK) return false;
    int result;
    while ((result = sqlite3_step(rows)) == SQLITE_ROW) {
        const auto text = [&](int column) {
            const void* bytes = sqlite3_column_blob(rows, column);
            return std::string(static_cast<const char*>(bytes), size_t(sqlite3_column_bytes(rows, column)));
        };
        const std::string key = text(0);
        // The right side of an assignment is evaluated first, so a value that FromText refuses
        // leaves no empty entry under its key.
        Guarded(fileName, [&] { values[key] = FromText(size_t(sqlite3_column_int(rows, 1)), text(2)); });
    }
    sqlite3_finalize(rows);
    return result == SQLITE_DONE;
}

void Shelf::Close()
{
    sqlite3_close(file);
    file = nullptr;
}

void Shelf::Run(const char* statement, std::string_view key, const StoredValue* value)
{
    sqlite3_stmt* row = nullptr;
    int result = sqlite3_prepare_v2(file, statement, -1, &row, nullptr);
    // Must live until sqlite3_step has run, since SQLITE_STATIC makes no copy.
    const std::string text = value ? ToText(*value) : "";
    // The statement of Clear has no place for a key.
    if (sqlite3_bind_parameter_count(row) > 0) sqlite3_bind_text(row, 1, key.data(), int(key.size()), SQLITE_STATIC);
    if (value) {
        sqlite3_bind_int(row, 2, int(value->index()));
        sqlite3_bind_blob(row, 3, text.data(), int(text.size()), SQLITE_STATIC);
    }
    // An error from prepare stays in `result` and reaches the throw below.
    if (result == SQLITE_OK) result = sqlite3_step(row);
    sqlite3_finalize(row);
    if (result != SQLITE_DONE) throw Error(std::string(fileName) + ": " + sqlite3_errmsg(file));
}

}  // namespace engine
