#pragma once
#include "backend/Storage.h"

// What boards show of a player of this backend. Nobody is invented.
namespace MyGame::Backend {

// One member for each owned role of the season team: {"tankLine":14,"level":10,"weaponKey":"3|0|0",
// "tansferID":"At1","talent":["35|5|2"]}: a transfer if it has one, talents with their level and chips.
engine::Json TeamOf(const Account& account);

engine::Json ClearRow(const Account& account);  // on the board of a level

std::string ShownName(const Account& account);

}  // namespace MyGame::Backend
