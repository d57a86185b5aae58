/*
 * Keeps the values of a file in memory and sends each change to SQLite as it is made. The calls
 * that read or change values begin with Open, which loads the rows once, checks them against their
 * digests and remembers having tried; after that, reads touch only the map. While `file` is null,
 * Write does nothing and changes stay in memory.
 */
#include "engine/storage/KeyValueFile.h"

#include "engine/core/Log.h"
#include "engine/storage/Database.h"
#include "engine/storage/FileTroubles.h"
#include "engine/storage/Files.h"
#include "engine/text/Hash.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"

namespace engine {

// Made within the constructor of the first file, so it outlives files that are static, whose
// destructors still use it at exit.
static std::vector<KeyValueFile*>& AllFiles()
{
    static std::vector<KeyValueFile*> files;
    return files;
}

KeyValueFile::KeyValueFile(const char* fileName) : fileName(fileName) { AllFiles().push_back(this); }

KeyValueFile::~KeyValueFile()
{
    Close();
    std::erase(AllFiles(), this);
}

void KeyValueFile::CloseAll()
{
    for (KeyValueFile* each : AllFiles()) each->Close();
}

const StoredValue* KeyValueFile::Find(std::string_view key)
{
    Open();
    const auto found = values.find(key);
    return found == values.end() ? nullptr : &found->second;
}

void KeyValueFile::Put(std::string_view key, StoredValue value)
{
    if (const StoredValue* present = Find(key); present && *present == value) return;
    // A StorageError is dealt with in Write, and the value is still kept in memory; another error
    // leaves here before the map changes.
    WriteRow(key, value);
    values.insert_or_assign(std::string(key), std::move(value));
}

void KeyValueFile::Remove(std::string_view key)
{
    if (!Find(key)) return;
    Write("DELETE FROM entries WHERE key = ?", {key});
    values.erase(values.find(key));
}

void KeyValueFile::Clear()
{
    Open();
    Write("DELETE FROM entries");
    values.clear();
}

std::vector<std::string> KeyValueFile::Keys()
{
    Open();
    std::vector<std::string> keys;
    for (const auto& [key, value] : values) keys.push_back(key);
    return keys;
}

bool KeyValueFile::IsOnDisk()
{
    Open();
    return bool(file);
}

// ---- the file: one row a value, with the number of its type

static std::string ToText(const StoredValue& value)
{
    // Text goes in byte for byte, the rest as JSON; a map of 3 to true becomes the list of pairs
    // [[3,true]], since keys of a JSON object are strings.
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

// Walks the types of StoredValue until the number fits: 2 passes int and float and parses a bool,
// 6 runs off the end and throws. The numbers are on disk, so the order of those types must stay,
// with new ones at the end.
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

// One flipped bit in the name of a guest's device would open a new account.
static std::string DigestOf(std::string_view key, std::string_view type, std::string_view value)
{
    // The line breaks keep key a1 with type 2 apart from key a with type 12.
    return Md5(std::string(key) + '\n' + std::string(type) + '\n' + std::string(value));
}

void KeyValueFile::WriteRow(std::string_view key, const StoredValue& value)
{
    const std::string type = std::to_string(value.index()), text = ToText(value);
    Write("INSERT OR REPLACE INTO entries (key, type, value, digest) VALUES (?, ?, CAST(? AS BLOB), ?)",
          {key, type, text, DigestOf(key, type, text)});
}

void KeyValueFile::Open()
{
    // Set before trying, so a file that fails is not tried again at each use, only after Close.
    if (std::exchange(b_opened, true)) return;
    const std::string path = Files::PathIn(Files::Where().data, fileName);
    if (!Files::Where().b_readOnly) {
        try {
            Files::CreateFolders(Files::Where().data);
            auto opened = std::make_unique<Database>(path);
            if (!opened->SetAsideAs().empty()) FileTroubles::Note({FileTrouble::settingsDamaged, opened->SetAsideAs()});
            // With WAL, NORMAL skips the sync at each commit: a change survives the end of the
            // program, but a power cut may lose the last ones.
            opened->Run("PRAGMA synchronous = NORMAL");
            opened->Run("PRAGMA secure_delete = ON");
            opened->Run(
                "CREATE TABLE IF NOT EXISTS entries"
                " (key TEXT PRIMARY KEY, type INTEGER, value BLOB, digest TEXT) WITHOUT ROWID");
            const bool b_old = opened->Run("SELECT 1 FROM pragma_table_info('entries') WHERE name = 'digest'").empty();
            if (b_old) opened->Run("ALTER TABLE entries ADD COLUMN digest TEXT");
            Load(*opened);
            // Set only when the rows are read: an error before this leaves `file` null. WriteRow
            // below needs it.
            file = std::move(opened);
            if (b_old)
                for (const auto& [key, value] : values) WriteRow(key, value);
            return;
        } catch (const StorageError& error) {
            LogError(error.what());
            FileTroubles::Note(error.trouble);
        }
    }

    // Enough to tell the trouble in the player's language.
    try {
        Database peeked(path, Database::Access::peek);
        Load(peeked);
    } catch (const Error& error) {
        Log(error.what());
    }
}

void KeyValueFile::Load(Database& from)
{
    // Files of earlier versions have no digests.
    for (const Database::Row& row : from.Run("SELECT * FROM entries")) {
        if (row.size() > 3 && !row[3].empty() && row[3] != DigestOf(row[0], row[1], row[2])) {
            LogWarning(std::string(fileName) + ": the value of " + row[0] + " is damaged and counts as missing");
            continue;
        }
        // A number that no type has, so a row whose type is not read ends in the error of FromText
        // and stores nothing.
        size_t type = std::variant_npos;
        ReadNumber(row[1], type);
        Guarded(fileName, [&] { values.insert_or_assign(row[0], FromText(type, row[2])); });
    }
}

void KeyValueFile::Close()
{
    file.reset();
    values.clear();
    b_opened = b_failing = false;
}

void KeyValueFile::Write(std::string_view sql, std::initializer_list<std::string_view> parameters)
{
    if (!file) return;
    try {
        file->Run(sql, parameters);
        b_failing = false;
    } catch (const StorageError& error) {
        LogError(error.what());
        // Of several failed writes in a row only the first is noted, until one succeeds or the
        // file is closed.
        if (!std::exchange(b_failing, true)) FileTroubles::Note(error.trouble);
    }
}

}  // namespace engine
