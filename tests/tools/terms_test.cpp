#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

#include "engine/text/Csv.h"
#include "testing.h"

static std::set<std::string> KeysOfTerms()
{
    std::stringstream csv;
    csv << std::ifstream("assets/terms.csv").rdbuf();
    std::set<std::string> keys;
    for (const std::vector<std::string>& row : engine::ReadCsv(csv.str())) keys.insert(row[0]);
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
            line = line.substr(0, line.find("// "));
            for (size_t start = 0; (start = line.find("\"L_", start)) != line.npos; ++named) {
                const size_t end = line.find('"', ++start);
                const std::string term = line.substr(start, end - start);
                const bool b_prefix = line.compare(end, 3, "\" +") == 0;  // a number follows
                const auto key = keys.lower_bound(term);
                if (key == keys.end() || (b_prefix ? !key->starts_with(term) : *key != term))
                    FAIL_CHECK(entry.path().string(), ": there is no term ", term);
            }
        }
    }
    CHECK(named > 0);
}
