#pragma once
#include <string>

// What a talent does, in words, with the colours that texts understand. Its basic attribute grows with every level,
// the main one with each fifth; the main one counts only on roles for which the talent is recommended.
namespace MyGame {

// For tooltips: title and text. The main attribute is grey where it has no effect: on this role, or on the one that
// wears the talent now.
std::string GetTalentDes(int _talentLine, int _level, int _star, int forChKey = -1);

// The talent home's two lines. The first lists the value of each fifth level and marks the present one, the second
// tells what the next level brings.
std::string GetTalentDes_Compared(int _talentLine, int _star, int _nowLevel);
std::string GetTalentDes_Compared_ATT3(int _talentLine, int _star, int _nowLevel);

// Both at this star and level, without a look ahead.
std::string GetTargetStarTalentDes(int _talentLine, int _star, int _nowLevel);

}  // namespace MyGame
