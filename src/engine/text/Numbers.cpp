#include "engine/text/Numbers.h"

namespace engine {

std::string_view Trimmed(std::string_view text)
{
    const char* blanks = " \t\r\n";
    const size_t first = text.find_first_not_of(blanks);
    if (first == text.npos) return {};
    return text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

static std::string Print(double number, int digits)
{
    char text[64];
    const auto [end, error] = std::to_chars(text, text + sizeof text, number, std::chars_format::general, digits);
    return std::string(text, end);
}

std::string PrintNumber(float number) { return Print(number, 7); }
std::string PrintNumber(double number) { return Print(number, 15); }

}  // namespace engine
