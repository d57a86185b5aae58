#include "account/player/ItemManager.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Items.h"
#include "data/Roles.h"
#include "data/Talents.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "rules/Cells.h"
#include "ui/UIManager.h"
#include "ui/lobby/UI_GoldExpPannel.h"

namespace MyGame {

engine::Ref<ItemManager> ItemManager::me;
engine::Callback<std::vector<Reward>> ItemManager::Action_ShowRewards;

const engine::Class<ItemManager> ItemManager::listed = engine::Class<ItemManager>("ItemManager")
                                                           .Static("me", &ItemManager::me)
                                                           .Field("goldExpCom", &ItemManager::goldExpCom);

void ItemManager::LocalResetGoldExpShow() { goldExpCom->LocalResetGoldExpShow(); }

// "20|50": one of a table's `lines`, and a count. A broken entry is logged and left out.
static std::vector<ItemCount> ReadPairs(const engine::Json& list, int lines)
{
    std::vector<ItemCount> pairs;
    for (const engine::Json& entry : list) {
        const std::vector<int> numbers = Rules::Numbers(engine::TextOf(entry));
        if (numbers.size() >= 2 && numbers[0] >= 0 && numbers[0] < lines && numbers[1] >= 0)
            pairs.push_back({numbers[0], numbers[1]});
        else
            engine::LogError("no reward: " + engine::TextOf(entry));
    }
    return pairs;
}

std::vector<ItemCount> ItemManager::MergeSameItemKey(const std::vector<ItemCount>& items)
{
    std::vector<ItemCount> merged;
    for (const ItemCount& given : items) Rules::AddTo(merged, given);
    return merged;
}

void ItemManager::CreatLocalAndShowMoreTypeItems(const engine::Json& obj)
{
    if (UIManager::uiManager) UIManager::uiManager->ForceCloseWaitBuy();
    SaveManager& player = *SaveManager::me;
    const engine::Json grant = BackendManager::jsonStringToHashtable(obj);

    const std::vector<ItemCount> items = ReadPairs(grant.value("item", engine::Json()), player.dataItemM.Count());
    for (const auto& [item, count] : items) player.SetItemToLocalNoTip(item, int(count), true);
    std::vector<Reward> shown = RewardsOf(MergeSameItemKey(items));

    const engine::Json talents = grant.value("talent", engine::Json());
    for (const engine::Json& talent : talents) {
        int line = -1;
        engine::ReadNumber(engine::TextOf(talent), line);
        if (line < 0 || line >= player.dataTalent.Count()) {
            engine::LogError("no talent: " + engine::TextOf(talent));
            continue;
        }
        shown.push_back(player.AddTalent(line));
    }
    for (const ItemCount& role : ReadPairs(grant.value("role", engine::Json()), player.dataTankM.Count()))
        shown.push_back(player.AddRole(role.item, int(role.count)));
    if (grant.contains("item") || !shown.empty()) Action_ShowRewards(shown);
}

}  // namespace MyGame
