#include <utility>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

void SaveManager::SetItemToLocal(int _itemLine, int _count, bool add)
{
    if (!add && !dic_HaveItems.contains(_itemLine)) {
        engine::LogError("要消耗的物品不存在");
        return;
    }
    int& stock = dic_HaveItems[_itemLine];
    stock =
        int(add ? Rules::StockAfterAdding(_itemLine, stock, _count) : std::max<int64_t>(int64_t(stock) - _count, 0));

    if (_itemLine == Item::talentTicket || _itemLine == Item::roleTicket) Action_TicketsChanged();
    Action_StockChanged();
}

void SaveManager::AddMiusTalentEXPToLocal(int _count, bool add) { SetItemToLocal(Item::talentExperience, _count, add); }

void SaveManager::CallGetItemTip(int _itemLine, int _count)
{
    const ItemDataClass& item = dataItemM[_itemLine];
    UIManager::uiManager->CallPrompt(LG::L_huode.Text() + "<color=#" +
                                         UIManager::QualityColorString(int(item.quality)) + ">[" + LG::St(item.name) +
                                         "x" + std::to_string(_count) + "]</color>",
                                     Prompt::stacked);
}

// ---- rewards that the game decides alone

void SaveManager::SaveLocal_ReadyToServerCoins(int _itemLine, int _addCount)
{
    dic_readyUpServerItems[_itemLine] += _addCount;
}

// Rewards that are noted from here on go with the next upload.
void SaveManager::ClearAndUpload_ReadyToServerCoins()
{
    if (dic_readyUpServerItems.empty()) return;

    std::vector<std::string> entries;
    for (const auto& [item, count] : std::exchange(dic_readyUpServerItems, {}))
        entries.push_back(std::to_string(item) + "|" + std::to_string(count));
    Server_UPLoadToServerCoins(BackendManager::CloudList(entries));
}

void SaveManager::Server_UPLoadToServerCoins(const std::string& coins)
{
    b_upCoinDoing = true;
    const auto onAnswer = [this, coins](const engine::Json& answer) {
        if (!answer.is_null()) {
            b_upCoinDoing = false;
            return;
        }
        engine::Log("服务器保存[同步货币]失败！time limit或者api调用过多? 1秒后重试");
        Delay(1, [this, coins] { Server_UPLoadToServerCoins(coins); });
    };
    BackendManager::me->Ask("UpLoadCoins", {{"rc_coinArr", coins}}, onAnswer, {"服务器保存[同步货币]失败！再试"});
}

// ---- counters

void SaveManager::SaveUseLocalCount(const std::string& type, int _count) { dic_SaveUse_Count[type] += _count; }

int SaveManager::SavedInt(const std::string& key, int otherwise) const
{
    int number = 0;
    return engine::ReadNumber(ValueOr(dic_saveTime_data, key, ""), number) ? number : otherwise;
}

int SaveManager::GetUseLocalCount(const std::string& type) const { return ValueOr(dic_SaveUse_Count, type, 0); }

void SaveManager::RestUseLocalCount(const std::string& type)
{
    if (const auto counter = dic_SaveUse_Count.find(type); counter != dic_SaveUse_Count.end()) counter->second = 0;
}

}  // namespace MyGame
