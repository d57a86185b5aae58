#pragma once
#include <string>
#include <vector>

namespace engine {

class Object;

// A text, the name of a picture, how full a bar is, or that something is grey.
struct SeenWord {
    const Object* object = nullptr;
    const Object* thing = nullptr;  // the button, card or row that it stands on
    std::string word;
};

// What a player can tell off the screen, without what lies below a panel that fills it, from back to front.
// With `b_onlyFixed` only texts that come from a term and were filled in by nobody else.
std::vector<SeenWord> ReadWords(bool b_onlyFixed);

// The same as a line for each button, card or row.
std::vector<std::string> ReadScreen(bool b_onlyFixed);

}  // namespace engine
