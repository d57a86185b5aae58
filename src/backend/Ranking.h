#pragma once
#include "backend/Storage.h"

// The season board: the players of this backend by the layers they have cleared. Nobody is invented.
namespace MyGame::Backend {

struct Standing {
    std::string account;
    std::string name;  // as boards show it
    int layers = 0;
};

std::vector<Standing> SeasonBoard(Storage& storage);            // the best first
int SeasonPlace(Storage& storage, const std::string& account);  // from 0; -1 without a place

std::string ShownName(const Account& account);

}  // namespace MyGame::Backend
