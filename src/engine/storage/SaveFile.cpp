/*
 * Passes typed values by key to one key-value file, constructed at the first call; a pointer from
 * Find leads into its memory and ends with the entry.
 */
#include "engine/storage/SaveFile.h"

namespace engine::SaveFile {

static KeyValueFile& Kept()
{
    static KeyValueFile file("save.db");
    return file;
}

bool Exists(std::string_view key) { return Find(key); }
void Save(std::string_view key, StoredValue value) { Kept().Put(key, std::move(value)); }
void Delete(std::string_view key) { Kept().Remove(key); }
std::vector<std::string> Keys() { return Kept().Keys(); }
bool IsOnDisk() { return Kept().IsOnDisk(); }
const StoredValue* Find(std::string_view key) { return Kept().Find(key); }

}  // namespace engine::SaveFile
