#pragma once

// Gold and lord experience that come in while the player is away. They grow with the levels played.
namespace MyGame::Rules {

int IdleGold(int openLevels);  // per minute
int IdleExperience(int openLevels);
inline int IdleLimit(bool b_vipCard) { return b_vipCard ? 1440 : 720; }  // minutes

}  // namespace MyGame::Rules
