/*
 * Looks up the game's texts in a table that holds, for each term, one text per language. LoadTerms
 * fills the table, `current` picks the language, and a change of either raises `version`.
 */
#include "engine/services/Localisation.h"

#include <algorithm>
#include <array>
#include <unordered_map>

#include "engine/text/Csv.h"

namespace engine::Localisation {

// The position here is the index into Texts and the meaning of `current`, which starts at 2,
// English.
static const std::array<std::string, 5> languages{"Chinese", "Chinese (Taiwan)", "English", "Korean", "Vietnam"};
using Texts = std::array<std::string, languages.size()>;

namespace {
struct TextHash {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
}  // namespace
static std::unordered_map<std::string, Texts, TextHash, std::equal_to<>> terms;
static size_t current = 2;
static int version = 0;

// An unknown name gives 5, the number of languages, which HasLanguage tests for.
static size_t IndexOf(std::string_view name) { return size_t(std::ranges::find(languages, name) - languages.begin()); }

bool HasLanguage(std::string_view name) { return IndexOf(name) < languages.size(); }
const std::string& Language() { return languages[current]; }

bool SetLanguage(std::string_view name)
{
    if (!HasLanguage(name)) return false;
    current = IndexOf(name);
    ++version;
    return true;
}

void LoadTerms(std::string_view csv)
{
    terms.clear();
    ++version;
    auto lines = ReadCsv(csv);
    if (lines.empty()) return;

    const std::vector<std::string> columns = std::move(lines.front());
    lines.erase(lines.begin());
    for (auto& line : lines) {
        Texts& texts = terms[line[0]];
        // Stops at the shorter of line and heading, and skips columns that name no known language.
        // Cells that are missing stay empty, which Find treats as no text. If a term comes twice,
        // the later line's cells replace the earlier ones.
        for (size_t i = 1; i < std::min(line.size(), columns.size()); ++i)
            if (HasLanguage(columns[i])) texts[IndexOf(columns[i])] = std::move(line[i]);
    }
}

const std::string* Find(std::string_view term)
{
    const auto found = terms.find(term);
    if (found == terms.end() || found->second[current].empty()) return nullptr;
    return &found->second[current];
}

int Version() { return version; }

}  // namespace engine::Localisation

namespace engine {

const std::string& LocalisedString::Text() const
{
    // The result refers either to the loaded table or to this object's own term, so it lives no
    // longer than they do.
    const std::string* text = Localisation::Find(term);
    return text ? *text : term;
}

}  // namespace engine
