/*
 * Decodes and encodes UTF-8 one character at a time. Length16 and First16 both walk the text with
 * TakeCharacter and count 2 for a character above U+FFFF, so their units agree. TakeCharacter
 * removes at least one byte from a text that is not empty, which is what ends their loops.
 */
#include "engine/text/Unicode.h"

namespace engine {

constexpr char32_t broken = 0xFFFD;

char32_t TakeCharacter(std::string_view& text)
{
    if (text.empty()) return 0;
    const unsigned char first = text[0];
    text.remove_prefix(1);
    if (first < 0x80) return first;

    // 0x80 to 0xC1 start no valid character: they are continuation bytes or would begin a
    // needlessly long form.
    const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC2 ? 1 : 0;
    if (more == 0 || first > 0xF4) return broken;

    // The first byte keeps its low 5, 4 or 3 bits: E2 82 AC gives 2, then 0x82, then 0x20AC.
    char32_t character = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        // The byte that does not fit stays in the text and starts the next character.
        if (text.empty() || (text[0] & 0xC0) != 0x80) return broken;
        character = character << 6 | (text[0] & 0x3F);
        text.remove_prefix(1);
    }
    constexpr char32_t smallest[] = {0, 0x80, 0x800, 0x10000};
    const bool b_half = character >= 0xD800 && character < 0xE000;
    return character < smallest[more] || character > 0x10FFFF || b_half ? broken : character;
}

void AddCharacter(std::string& text, char32_t character)
{
    if (character < 0x80) {
        text += char(character);
        return;
    }
    const int more = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    constexpr unsigned char marks[] = {0, 0xC0, 0xE0, 0xF0};
    // The way back: 0x20AC has two more bytes and gives E2, then 82 and AC.
    text += char(marks[more] | character >> (6 * more));
    for (int i = more - 1; i >= 0; --i) text += char(0x80 | (character >> (6 * i) & 0x3F));
}

int Length16(std::string_view text)
{
    int units = 0;
    while (!text.empty()) units += TakeCharacter(text) > 0xFFFF ? 2 : 1;
    return units;
}

std::string_view First16(std::string_view text, int units)
{
    std::string_view rest = text;
    while (!rest.empty()) {
        std::string_view after = rest;
        units -= TakeCharacter(after) > 0xFFFF ? 2 : 1;
        if (units < 0) break;
        rest = after;
    }
    return text.substr(0, text.size() - rest.size());
}

std::string LowerCase(std::string text)
{
    for (char& character : text)
        if (character >= 'A' && character <= 'Z') character += 'a' - 'A';
    return text;
}

std::string ReplaceAll(std::string text, std::string_view old, std::string_view replacement)
{
    if (old.empty()) return text;
    // Going on behind the replacement keeps it from being searched itself; turning "a" into "aa"
    // would otherwise not end.
    for (size_t at = 0; (at = text.find(old, at)) != text.npos; at += replacement.size())
        text.replace(at, old.size(), replacement);
    return text;
}

}  // namespace engine
