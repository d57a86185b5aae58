#pragma once
#include <charconv>
#include <concepts>
#include <string>
#include <string_view>

// Numbers as text, the same on every device whatever its language.
namespace engine {

std::string_view Trimmed(std::string_view text);

// Optional blanks and sign, "." as decimal point. False, and the number untouched, for anything else or
// a value that does not fit.
template <class Number>
requires std::integral<Number> || std::floating_point<Number>
bool ReadNumber(std::string_view text, Number& number)
{
    text = Trimmed(text);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    Number read{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
    if (error != std::errc() || end != text.data() + text.size() || text.empty()) return false;
    number = read;
    return true;
}

// Shortest form; at most 7 significant digits for a float: "38.8", "0.516129".
std::string PrintNumber(float number);
std::string PrintNumber(double number);
template <std::integral Number>
std::string PrintNumber(Number number)
{
    if constexpr (std::same_as<Number, bool>)
        return number ? "True" : "False";
    else
        return std::to_string(number);
}

}  // namespace engine
