#pragma once
#include "engine/storage/KeyValueFile.h"

// What the player would miss: typed values by key, kept over restarts and apart from the preferences.
// Types: int, float, bool, std::string (also for bytes), std::vector<int>, std::map<int, bool>.
namespace engine::SaveFile {

bool Exists(std::string_view key);
void Save(std::string_view key, StoredValue value);
void Delete(std::string_view key);
std::vector<std::string> Keys();
bool IsOnDisk();  // false when the file could not be opened: values last only until the program ends

const StoredValue* Find(std::string_view key);

// `SaveFile::Load<int>("count")`; `otherwise` when it is missing or of another type.
template <class Value>
Value Load(std::string_view key, Value otherwise = {})
{
    const StoredValue* stored = Find(key);
    const Value* value = stored ? std::get_if<Value>(stored) : nullptr;
    return value ? *value : otherwise;
}

}  // namespace engine::SaveFile
