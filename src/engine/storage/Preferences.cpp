/*
 * Puts typed get and set calls on top of one key-value file, which is constructed at the first
 * call and read from disk at its first use. Get hands out a copy, so a result stays good after
 * later changes.
 */
#include "engine/storage/Preferences.h"

#include "engine/storage/KeyValueFile.h"

namespace engine::Preferences {

static KeyValueFile& Kept()
{
    static KeyValueFile file("preferences.db");
    return file;
}

template <class Value>
static Value Get(std::string_view key, Value otherwise)
{
    const StoredValue* stored = Kept().Find(key);
    // No conversion takes place: an int 5 asked for as a float gives `otherwise`.
    const Value* value = stored ? std::get_if<Value>(stored) : nullptr;
    return value ? *value : otherwise;
}

bool Exists(std::string_view key) { return Kept().Find(key); }
int GetInt(std::string_view key, int otherwise) { return Get(key, otherwise); }
float GetFloat(std::string_view key, float otherwise) { return Get(key, otherwise); }
std::string GetText(std::string_view key, std::string otherwise) { return Get(key, std::move(otherwise)); }

void SetInt(std::string_view key, int value) { Kept().Put(key, value); }
void SetFloat(std::string_view key, float value) { Kept().Put(key, value); }
void SetText(std::string_view key, std::string value) { Kept().Put(key, std::move(value)); }

void Delete(std::string_view key) { Kept().Remove(key); }
void DeleteAll() { Kept().Clear(); }

}  // namespace engine::Preferences
