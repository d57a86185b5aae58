#pragma once
#include <charconv>
#include <cmath>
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
    if constexpr (std::floating_point<Number>)
        if (!std::isfinite(read)) return false;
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

std::string PrintFixed(float number, int decimals);  // always that many: "4.0"
std::string PrintFixed(double number, int decimals);
std::string PrintPadded(int64_t number, int digits);  // zeros in front: "007"
std::string PrintHex(std::string_view bytes);         // two lower-case digits each

// An exact half goes to the even neighbour, in single precision: 2.25 gives 2.2 and 2.35 gives 2.4.
// What is no number gives 0.
float Rounded(float number, int decimals = 0);

// Whole numbers for any float, also for none and for what is too large. `Whole` cuts toward 0.
int Whole(float number);
int RoundedWhole(float number);

}  // namespace engine
