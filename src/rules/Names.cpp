/*
 * Builds and recognises default names, and checks the signs and length of chosen ones.
 */
#include "rules/Names.h"

namespace MyGame::Rules {

constexpr std::string_view defaultName = "Loard";

// An id shorter than four characters is used whole.
std::string DefaultName(const std::string& accountId) { return std::string(defaultName) + accountId.substr(0, 4); }
// Finds the default name anywhere in the text, not just at its start.
bool IsDefaultName(std::string_view name) { return name.find(defaultName) != name.npos; }

static bool IsChinese(std::string_view language) { return language.find("Chinese") != language.npos; }

bool HasForbiddenSign(std::string_view name, std::string_view language)
{
    // Some signs take several bytes in UTF-8, so they are strings and not single characters.
    constexpr std::string_view signs[] = {"{", ";", "'", "，", "。", "/", "？", "?", ".", "*", "=", "+", "|", "_", ":"};
    for (std::string_view sign : signs)
        if (name.find(sign) != name.npos) return true;
    return IsChinese(language) && name.find(' ') != name.npos;
}

LengthRange NameLengths(std::string_view language)
{
    return IsChinese(language) ? LengthRange{2, 7} : LengthRange{3, 19};
}

// Counts UTF-16 units in UTF-8 text: continuation bytes add nothing, a first byte adds 1, and that
// of a four-byte sign adds 2 for its surrogate pair. An emoji of four bytes thus counts 2.
int NameLength(std::string_view name)
{
    int units = 0;
    for (unsigned char byte : name) {
        const bool b_startsSign = (byte & 0xC0) != 0x80;
        const bool b_needsTwoUnits = byte >= 0xF0;
        units += b_startsSign + b_needsTwoUnits;
    }
    return units;
}

}  // namespace MyGame::Rules
