#pragma once

// Gold and lord experience that come in while the player is away. They grow with the levels won.
namespace MyGame::Rules {

int IdleGold(int levelsWon);  // per minute
int IdleExperience(int levelsWon);
inline int IdleLimit(bool b_vipCard) { return b_vipCard ? 1440 : 720; }  // minutes

}  // namespace MyGame::Rules
