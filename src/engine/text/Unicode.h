#pragma once
#include <string>
#include <string_view>

// All text is UTF-8. Broken bytes read as U+FFFD.
namespace engine {

// Takes the first character off the text; 0 when it is empty.
char32_t TakeCharacter(std::string_view& text);

void AddCharacter(std::string& text, char32_t character);

// How long the game's rules think a text is: in 16-bit units, so most emoji count twice.
int Length16(std::string_view text);

// The first `units` of these; a character that would be cut in two stays out.
std::string_view First16(std::string_view text, int units);

std::string LowerCase(std::string text);  // only A to Z change

std::string ReplaceAll(std::string text, std::string_view old, std::string_view replacement);

}  // namespace engine
