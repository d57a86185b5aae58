#include "backend/Ranking.h"

#include <algorithm>

#include "rules/LoopLevels.h"
#include "rules/Names.h"

namespace MyGame::Backend {

std::vector<Standing> SeasonBoard(Storage& storage)
{
    std::vector<Standing> board;
    for (const Account& account : storage.LoadAll())
        if (const int layers = Rules::HighestClearedLayer(account.levels) + 1; layers > 0)
            board.push_back({account.id, ShownName(account), layers});
    std::ranges::stable_sort(board, std::ranges::greater(), &Standing::layers);
    return board;
}

int SeasonPlace(Storage& storage, const std::string& account)
{
    const std::vector<Standing> board = SeasonBoard(storage);
    const auto own = std::ranges::find(board, account, &Standing::account);
    return own == board.end() ? -1 : int(own - board.begin());
}

std::string ShownName(const Account& account)
{
    if (!account.userName.empty()) return account.userName;
    return Rules::DefaultName(account.id);
}

}  // namespace MyGame::Backend
