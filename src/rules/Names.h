#pragma once
#include <string_view>

// What a player may be called.
namespace MyGame::Rules {

// Signs that have a meaning elsewhere; in the Chinese languages also the blank.
bool HasForbiddenSign(std::string_view name, std::string_view language);

struct LengthRange {
    int shortest, longest;
};
LengthRange NameLengths(std::string_view language);
int NameLength(std::string_view name);  // in 16-bit units, as the limits count it

}  // namespace MyGame::Rules
