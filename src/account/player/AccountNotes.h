#pragma once
#include <string>
#include <utility>

#include "account/session/BackendManager.h"
#include "engine/storage/SaveFile.h"

// What only this device knows of an account, such as the lessons that its player has had. Several accounts may play
// here, so each has notes of its own. Earlier versions kept some for all of them; they count until there is an own one.
namespace MyGame::AccountNotes {

inline std::string KeyOf(const std::string& note) { return note + "@" + BackendManager::backendID; }

template <class Value>
Value Load(const std::string& note, Value otherwise = {})
{
    return engine::SaveFile::Load<Value>(KeyOf(note), engine::SaveFile::Load<Value>(note, std::move(otherwise)));
}

inline void Save(const std::string& note, engine::StoredValue value)
{
    engine::SaveFile::Save(KeyOf(note), std::move(value));
}

}  // namespace MyGame::AccountNotes
