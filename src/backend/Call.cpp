/*
 * Turns the text parameters of a cloud call into numbers, flags and lists. Int raises Nonsense for
 * bad input, whereas the list and entry readers return something empty, which their callers have
 * to check.
 */
#include "backend/Call.h"

#include "engine/text/Numbers.h"

namespace MyGame::Backend {

int Call::Int(std::string_view name, int least, int most) const
{
    int number = 0;
    if (!engine::ReadNumber(Text(name), number) || number < least || number > most) throw Nonsense();
    return number;
}

bool Call::Flag(std::string_view name) const
{
    const std::string text = Text(name);
    return text == "True" || text == "true";
}

std::vector<std::string> Call::List(std::string_view name) const
{
    const std::string whole = Text(name);
    std::string_view text = whole;
    // Four characters are cut off below, so a shorter text has to be turned away: "[']" passes
    // both other tests with only three.
    if (!text.starts_with("['") || !text.ends_with("']") || text.size() < 4) return {};
    text.remove_prefix(2);
    text.remove_suffix(2);

    constexpr std::string_view comma = "','";
    std::vector<std::string> items;
    // For a','b the first round finds the separator at 1, takes a and removes four characters; the
    // second finds none, takes b and ends the loop. Empty pieces are skipped.
    for (size_t end = 0; end != text.npos; text.remove_prefix(end == text.npos ? 0 : end + comma.size())) {
        end = text.find(comma);
        if (const std::string_view item = text.substr(0, end); !item.empty()) items.emplace_back(item);
    }
    return items;
}

std::vector<int> ReadEntry(std::string_view entry, size_t count)
{
    std::vector<int> numbers;
    while (true) {
        const size_t end = entry.find_first_of("|=");
        int number = 0;
        if (!engine::ReadNumber(entry.substr(0, end), number)) return {};
        numbers.push_back(number);
        if (end == entry.npos) break;
        entry.remove_prefix(end + 1);
    }
    return numbers.size() == count ? numbers : std::vector<int>();
}

NamedEntry ReadNamedEntry(std::string_view entry, size_t count)
{
    const size_t end = entry.find('|');
    if (end == entry.npos) return {};
    // The count is that of the numbers alone, without the name. The name is a view into the
    // caller's text and must not outlive it.
    return {entry.substr(0, end), ReadEntry(entry.substr(end + 1), count)};
}

}  // namespace MyGame::Backend
