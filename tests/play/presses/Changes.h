#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/text/Json.h"

// What a press has changed, in words: "; items Gold 140 -> 20; Level up: 140 -> 150". Empty when nothing has.

using Belongings = std::map<std::string, engine::Json>;  // as MyGame::Snapshot gives them
std::string Changes(const Belongings& before, const Belongings& after);

// A button, card or row, and what it says. Times of day are left out.
struct Sighting {
    std::string place;
    std::vector<std::string> words;

    std::string Line() const;
};
using Screenful = std::vector<Sighting>;
Screenful LookAtScreen();
std::string Changes(Screenful before, Screenful after);
Screenful WhatIsNew(Screenful before, Screenful after);  // wherever it stands
