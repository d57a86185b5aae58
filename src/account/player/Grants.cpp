#include "account/player/Grants.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Items.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"

namespace MyGame {

std::vector<ItemCount> Rewards::Receive(const engine::Json& answer)
{
    SaveManager& player = *SaveManager::me;
    std::vector<ItemCount> rewards;
    for (const engine::Json& entry : BackendManager::jsonToArrayList(answer)) {
        const int64_t item = engine::LenientInt(entry, "item");
        const int64_t count = engine::LenientInt(entry, "count");
        if (item <= 0 || item >= player.dataItemM.Count() || count < 0 || count > Rules::mostOfOneItem) {
            engine::LogError("no reward: " + entry.dump());
            continue;
        }
        player.SetItemToLocal(int(item), int(count), true);
        if (count > 0) rewards.push_back({int(item), count});
    }
    return rewards;
}

void Rewards::Grant(const std::vector<ItemCount>& rewards)
{
    for (const auto& [item, count] : rewards) {
        SaveManager::me->SetItemToLocal(item, int(count), true);
        SaveManager::me->SaveLocal_ReadyToServerCoins(item, int(count));
    }
}

}  // namespace MyGame
