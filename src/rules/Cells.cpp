/*
 * Splits a table cell at its separator and reads the pieces as numbers; the other readers all
 * build on Pieces.
 */
#include "rules/Cells.h"

#include "engine/text/Numbers.h"

namespace MyGame::Rules {

// The pieces are views into the caller's text and must not outlive it. Dropped empty pieces shift
// later positions: "20||50" has 50 at position 1.
std::vector<std::string_view> Pieces(std::string_view cell, char separator)
{
    std::vector<std::string_view> pieces;
    while (!cell.empty()) {
        const std::string_view piece = cell.substr(0, cell.find(separator));
        if (!piece.empty()) pieces.push_back(piece);
        // The last piece has no separator behind it, so the step is limited to what is left.
        cell.remove_prefix(std::min(piece.size() + 1, cell.size()));
    }
    return pieces;
}

std::vector<int> Numbers(std::string_view cell, char separator)
{
    std::vector<int> numbers;
    for (std::string_view piece : Pieces(cell, separator)) {
        int number = 0;
        engine::ReadNumber(piece, number);
        // An unreadable piece still takes its place as 0, which keeps the later positions right.
        numbers.push_back(number);
    }
    return numbers;
}

std::vector<float> Decimals(std::string_view cell)
{
    std::vector<float> numbers;
    for (std::string_view piece : Pieces(cell)) {
        float number = 0;
        engine::ReadNumber(piece, number);
        numbers.push_back(number);
    }
    return numbers;
}

int NumberAt(std::string_view cell, size_t at)
{
    const std::vector<int> numbers = Numbers(cell);
    return at < numbers.size() ? numbers[at] : 0;
}

ItemCount ReadReward(std::string_view cell)
{
    const std::vector<int> numbers = Numbers(cell);
    if (numbers.size() < 2) return {};
    return {numbers[0], numbers[1]};
}

}  // namespace MyGame::Rules
