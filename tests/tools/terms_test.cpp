/*
 * Holds the terms in assets/terms.csv against what uses them: the sources under src, the tables
 * under assets/tables, and a list of words that were given up. Column 0 of a row is the key, the
 * others hold one language each, and row 0 names them. Paths are relative, so the tests have to
 * run from the folder that holds both assets and src.
 */
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <sstream>

#include "engine/storage/Files.h"
#include "engine/text/Csv.h"
#include "testing.h"

// Row 0 of the result is the header; callers that loop over the rows meet it as well.
static std::vector<std::vector<std::string>> Terms()
{
    std::stringstream csv;
    csv << std::ifstream("assets/terms.csv").rdbuf();
    return engine::ReadCsv(csv.str());
}

// Sorted on purpose: the search for a prefix below relies on the order of the keys.
static std::set<std::string> KeysOfTerms()
{
    std::set<std::string> keys;
    for (const std::vector<std::string>& row : Terms()) keys.insert(row[0]);
    return keys;
}

// The packer checks those of tables and panels.
TEST_CASE("every term that the code names is there")
{
    const std::set<std::string> keys = KeysOfTerms();
    int named = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
        if (entry.path().extension() != ".cpp" && entry.path().extension() != ".h") continue;
        std::ifstream file(entry.path());
        for (std::string line; std::getline(file, line);) {
            // Cuts off a trailing comment, so terms that are only mentioned there don't count.
            // Without one, find gives npos and the line stays whole.
            line = line.substr(0, line.find("// "));
            for (size_t start = 0; (start = line.find("\"L_", start)) != line.npos; ++named) {
                // Stepping over the opening quote gives the term without it, and keeps the next
                // search from finding the same literal again.
                const size_t end = line.find('"', ++start);
                const std::string term = line.substr(start, end - start);
                const bool b_prefix = line.compare(end, 3, "\" +") == 0;  // a number follows
                // If any key begins with the term, the first key not less than the term does too,
                // so this one lookup serves prefixes and whole terms.
                const auto key = keys.lower_bound(term);
                if (key == keys.end() || (b_prefix ? !key->starts_with(term) : *key != term))
                    FAIL_CHECK(entry.path().string(), ": there is no term ", term);
            }
        }
    }
    // A walk that found no literal would otherwise pass without having checked anything.
    CHECK(named > 0);
}

// A text that was copied for another row, and not changed, still tells of the first one.
TEST_CASE("no two rows of a table read the same")
{
    std::map<std::string, std::vector<std::string>> terms;
    for (const std::vector<std::string>& row : Terms()) terms[row[0]] = row;
    for (const auto& file : std::filesystem::directory_iterator("assets/tables")) {
        const auto rows = engine::ReadCsv(*engine::Files::Read(file.path().string()));
        for (size_t column = 0; column < rows[0].size(); ++column) {
            if (rows[0][column] != "name" && rows[0][column] != "des" && rows[0][column] != "description") continue;
            std::map<std::pair<size_t, std::string>, std::string> said;  // text of a language: its first term
            for (const std::vector<std::string>& row : rows) {
                // Rows that are too short and cells that are no key are passed over.
                const auto found = column < row.size() ? terms.find(row[column]) : terms.end();
                if (found == terms.end()) continue;
                const auto& [term, texts] = *found;
                for (size_t language = 1; language < texts.size(); ++language) {
                    // emplace keeps an entry that is already there. If A and B both read "Sword",
                    // B gets A back and fails, while A used in two rows gets itself and passes.
                    const std::string& first = said.emplace(std::pair(language, texts[language]), term).first->second;
                    CHECK_MESSAGE(first == term, file.path().string() << ": " << term << " reads like " << first);
                }
            }
        }
    }
}

TEST_CASE("one thing has one name in each language")
{
    const struct {
        const char* language;
        const char* givenUp;
    } names[] = {
        {"English", "advert"},        {"Chinese", "领主"},          {"Chinese", "天赋宝箱"},
        {"Chinese (Taiwan)", "眩暈"}, {"Chinese (Taiwan)", "領主"}, {"Chinese (Taiwan)", "留言"},
        {"Chinese (Taiwan)", "信箱"}, {"Korean", "영주"},           {"Korean", "보스 핵"},
        {"Vietnam", "lãnh chúa"},     {"Vietnam", "e-mail"},        {"Vietnam", "bên đường"},
    };
    const auto rows = Terms();
    for (const auto& [language, givenUp] : names) {
        // A language missing from the header gives a column past the end, and at() then throws
        // instead of letting the test pass.
        const size_t column = size_t(std::ranges::find(rows[0], language) - rows[0].begin());
        for (const std::vector<std::string>& row : rows)
            CHECK_MESSAGE(row.at(column).find(givenUp) == std::string::npos, row[0] << " says " << givenUp);
    }
}
