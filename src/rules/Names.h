#pragma once
#include <string>
#include <string_view>

// What a player may be called, and log in with.
namespace MyGame::Rules {

constexpr int shortestPassword = 6;  // in 16-bit units
constexpr int goldOfNewName = 1000;  // free for whoever still bears the default name

// What a player is called before choosing a name.
std::string DefaultName(const std::string& accountId);
bool IsDefaultName(std::string_view name);

// Signs that have a meaning elsewhere; in the Chinese languages also the blank.
bool HasForbiddenSign(std::string_view name, std::string_view language);

struct LengthRange {
    int shortest, longest;
};
LengthRange NameLengths(std::string_view language);
int NameLength(std::string_view name);  // in 16-bit units, as the limits count it

}  // namespace MyGame::Rules
