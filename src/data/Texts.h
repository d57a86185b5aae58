#pragma once
#include "data/Common.h"

namespace MyGame {

// A step of a dialogue, played from the first line to the last.
struct DialogueDataClass {
    std::string name;          // unused
    int _wave = 0;             // in battle: waits for this many waves; 999 waits for a release; below 1 does not wait
    float _triggerWvTime = 0;  // and, above 0, for this time of the wave's clock
    std::string headPath;      // picture of the speaker, "UIImage/…"; empty keeps the last
    std::string des1;          // up to three pages; empty and "0" are skipped
    std::string des2;
    std::string des3;
    int _guideShowID = 0;     // step of the lobby guide shown with it; below 1: none
    std::string _lessTaskID;  // voice clip, when it contains "Audio"
};
TABLE_CLASSES(DialogueDataClass);

// A text entry: a help page, a line of the collection book.
struct StringStringDataClass {
    std::string name;  // the second text
    std::string string0;
    std::string string1;  // of a help page: the picture beside its title
};
TABLE_CLASSES(StringStringDataClass);

}  // namespace MyGame
