#pragma once
#include <functional>
#include <map>
#include <optional>

#include "backend/Call.h"
#include "balancing/Accounts.h"
#include "data/Tasks.h"

namespace balancing {

// Somebody who never pays. Comes in the morning and in the evening for three battles each, takes the gifts and the
// gold boxes of the lobby, and spends it on the strongest team. Once it has lost three battles in a row, three roles of
// the team stand by the road for good; after six on one stage, and after each three more, another one stays at home.
// After two days without a new stage it gets up to six battles a visit, from the stamina that every player has saved.
class FreePlayer {
public:
    FreePlayer(Account& account, const Tables& tables, uint64_t seed);

    void LiveDay();

    // Fights a battle on a new stage and says how many waves were held. strength.csv decides the others, and all when
    // this is empty.
    std::function<int(const Account& account, int layer)> fight;

    int battles = 0;
    int mostDefeats = 0;            // in a row on one stage
    int hardestLayer = 0;           // where that was
    std::map<int, int64_t> earned;  // by item, in all days

private:
    using Json = engine::Json;

    Account& account;
    const Tables& tables;
    const std::vector<std::pair<float, float>> strengths;  // of a team, and the layer that it wins half of the time
    const MyGame::Backend::ServerData server;
    MyGame::Backend::Storage storage{":memory:"};
    MyGame::Backend::Chance chance;
    MyGame::Backend::Time today;
    MyGame::Backend::Time now = 0;
    MyGame::Backend::Time lastProgress;  // when a new stage was cleared
    int lordLevel = 0;
    int64_t goldForTalents = 0;  // spent so far
    int defeats = 0;             // since the last new stage

    bool KnowsTheRoad() const { return mostDefeats >= 3; }
    std::optional<size_t> StaysAtHome() const;  // by its rank

    Json Ask(std::string_view function, const Json& parameters = Json::object());
    bool Has(MyGame::ItemCount price) const { return account.Stock(price.item) >= price.count; }
    void Take(MyGame::ItemCount reward);
    void Count(MyGame::TaskType type, int count = 1, const std::string& id = "0");

    void Visit(int hourOfDay);
    void TakeGifts();
    void ClaimTasks();
    void ClaimStages();
    void OpenBoxes();
    void Shop();
    void Draw();
    void RaiseRoles();
    MyGame::ItemCount NextTechnology() const;
    void RaiseTechnology();
    void RaiseTalents();
    int CheapestTalent() const;
    float ChanceOn(int layer) const;
    int GuessWaves(int layer);
    bool Fight(int layer);
};

}  // namespace balancing
