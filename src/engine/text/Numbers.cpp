/*
 * Turns numbers into text and rounds them, using to_chars for fractions because it ignores the
 * locale. Print first drops the digits beyond a type's precision and then looks for the shortest
 * form. The float form of PrintFixed goes through Rounded for numbers below a million, so it
 * shares the half-to-even rule.
 */
#include "engine/text/Numbers.h"

#include <limits>

namespace engine {

std::string_view Trimmed(std::string_view text)
{
    const char* blanks = " \t\r\n";
    const size_t first = text.find_first_not_of(blanks);
    if (first == text.npos) return {};
    return text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

// Rounds to `digits` significant digits by writing and reading back: a float 38.8 arrives as
// 38.7999992, is written as 3.880000e+01 and ends as "38.8".
static std::string Print(double number, int digits)
{
    char text[400];
    const auto cut = std::to_chars(text, text + sizeof text, number, std::chars_format::scientific, digits - 1);
    double shown = 0;
    std::from_chars(text, cut.ptr, shown);

    const bool b_readable = shown == 0 || (std::abs(shown) > 1e-7 && std::abs(shown) < 1e21);
    const auto format = b_readable ? std::chars_format::fixed : std::chars_format::general;
    return std::string(text, std::to_chars(text, text + sizeof text, shown, format).ptr);
}

std::string PrintNumber(float number) { return Print(number, 7); }
std::string PrintNumber(double number) { return Print(number, 15); }

std::string PrintFixed(float number, int decimals)
{
    // A float 2.35 lies just under 2.35, yet times 10 it becomes 23.5 and then 24, so this prints
    // "2.4" and not "2.3".
    return PrintFixed(std::abs(number) < 1e6f ? double(Rounded(number, decimals)) : double(number), decimals);
}

std::string PrintFixed(double number, int decimals)
{
    char text[400];
    return std::string(text, std::to_chars(text, text + sizeof text, number, std::chars_format::fixed, decimals).ptr);
}

std::string PrintPadded(int64_t number, int digits)
{
    std::string text = std::to_string(number);
    const size_t sign = number < 0;
    // Zeros go behind the sign, which does not count as a digit: -5 with 3 digits gives "-005".
    if (text.size() - sign < size_t(digits)) text.insert(sign, digits + sign - text.size(), '0');
    return text;
}

std::string PrintHex(std::string_view bytes)
{
    std::string text;
    for (const unsigned char byte : bytes) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

float Rounded(float number, int decimals)
{
    if (!std::isfinite(number)) return 0;
    const float power = std::pow(10.f, float(decimals));
    const float scaled = number * power;
    return std::isfinite(scaled) ? std::nearbyint(scaled) / power : number;
}

int Whole(float number)
{
    if (std::isnan(number)) return 0;
    // The largest int has no float of its own, so the test is against 2^31, from which on the cast
    // is undefined.
    if (number >= 2147483648.f) return std::numeric_limits<int>::max();
    if (number <= -2147483648.f) return std::numeric_limits<int>::min();
    return int(number);
}

int RoundedWhole(float number) { return Whole(std::nearbyint(number)); }

}  // namespace engine
