/*
 * Sorts the words of a command line into named options and bare whole numbers, on top of the
 * program's defaults, and reads option values as numbers on demand.
 */
#include "balancing/Options.h"

#include "engine/core/Log.h"
#include "engine/text/Numbers.h"
#include "rules/Cells.h"

namespace balancing {

Options::Options(std::span<char*> words, Known known) : values(std::move(known))
{
    for (auto word = words.begin(); word != words.end(); ++word) {
        const auto option = values.find(*word);
        if (option == values.end()) {
            if (!engine::ReadNumber(*word, numbers.emplace_back()))
                throw engine::Error("no option here: " + std::string(*word));
        } else if (option->second.empty()) {
            option->second = "yes";
        } else {
            // With "--seeds 5" the loop itself moves on to the 5, so that it isn't taken for a
            // nameless number afterwards.
            if (++word == words.end()) throw engine::Error(option->first + " lacks its value");
            option->second = *word;
        }
    }
}

int Options::Number(const std::string& name) const
{
    int number = 0;
    // A negative number is refused as well, so callers can cast the result to an unsigned type.
    if (!engine::ReadNumber(Text(name), number) || number < 0) throw engine::Error(name + " wants a number");
    return number;
}

std::vector<int> Options::Numbers(const std::string& name) const
{
    std::vector<int> list;
    for (const std::string_view piece : MyGame::Rules::Pieces(Text(name), ','))
        if (!engine::ReadNumber(piece, list.emplace_back())) throw engine::Error(name + " wants numbers");
    if (list.empty()) throw engine::Error(name + " wants numbers");
    return list;
}

}  // namespace balancing
