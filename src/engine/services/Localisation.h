#pragma once
#include <string>
#include <string_view>

#include "engine/core/Class.h"
#include "engine/services/LocalisedString.h"

// The game's texts by term, in the player's language.
namespace engine::Localisation {

// The languages are "Chinese", "Chinese (Taiwan)", "English", "Korean" and "Vietnam".
bool HasLanguage(std::string_view name);
const std::string& Language();
bool SetLanguage(std::string_view name);  // an unknown name changes nothing

// Comma-separated: a line with "key" and the languages' names, then a line for each term. Replaces what
// was loaded before.
void LoadTerms(std::string_view csv);

// The text in the present language, null when it has none. Good until the terms are loaded again.
const std::string* Find(std::string_view term);

// Raised whenever texts may have changed, so that what shows them knows.
int Version();

}  // namespace engine::Localisation

namespace engine {

template <>
struct FieldRules<LocalisedString> {
    static void Begin(LocalisedString& field, const std::string& name) { field.term = name; }
    static bool Read(LocalisedString& field, std::string_view text, Binder&)
    {
        field.term = text;
        return true;
    }
    static std::string Print(const LocalisedString& field, std::string_view) { return field.Text(); }
};

}  // namespace engine
