#pragma once
#include <map>
#include <span>
#include <string>
#include <vector>

namespace balancing {

// What follows the first word of the command: options that this program knows, and whole numbers.
class Options {
public:
    using Known = std::map<std::string, std::string>;  // defaults; an option without one is a switch

    // Throws when the words are not understood.
    Options(std::span<char*> words, Known known);

    bool Has(const std::string& name) const { return !Text(name).empty(); }
    const std::string& Text(const std::string& name) const { return values.at(name); }
    int Number(const std::string& name) const;
    std::vector<int> Numbers(const std::string& name) const;  // of a list such as 0,1,5

    std::vector<int> numbers;  // without a name: layers, or days

private:
    Known values;
};

// `tools/balance WORD ...`
struct Program {
    const char* word;
    const char* usage;
    Options::Known options;
    bool (*run)(const Options& options);  // false when something has failed
};
extern const Program stages, days, slips;

}  // namespace balancing
