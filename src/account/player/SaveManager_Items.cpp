/*
 * Keeps the local stock of items, uploads the rewards that the game grants by itself, and holds
 * named counters. Rewards gather in dic_readyUpServerItems until ClearAndUpload_ReadyToServerCoins
 * turns them into one text and sends it. Noting a reward there leaves the local stock alone, so
 * the caller has to change that separately.
 */
#include <utility>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "content/BundleManager.h"
#include "data/Items.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

// Spending stops at 0: taking 5 from a stock of 3 leaves 0, and the subtraction runs in 64 bits so
// that it cannot overflow. An item without an entry can be added but not spent. Listeners are
// called last and so read the new stock.
void SaveManager::SetItemType(int _itemLine, int _count, bool add)
{
    if (!add && !dic_HaveItems.contains(_itemLine)) {
        engine::LogError("要消耗的物品不存在");  // no such item to spend
        return;
    }
    int& stock = dic_HaveItems[_itemLine];
    stock =
        int(add ? Rules::StockAfterAdding(_itemLine, stock, _count) : std::max<int64_t>(int64_t(stock) - _count, 0));

    TypeItemAddedToSet(_itemLine);
    if (ItemManager::me) ItemManager::me->LocalResetGoldExpShow();
    itemsChanged.Call();
}

void SaveManager::TypeItemAddedToSet(int _itemLine)
{
    if (_itemLine == Item::talentTicket || _itemLine == Item::roleTicket) Action_TicketsChanged();
}

void SaveManager::FixItemZero() { StartRoutine(FixItemZeroIE()); }

engine::Routine SaveManager::FixItemZeroIE()
{
    // Both the local data and the item table must be there first: the table gives the number of
    // lines, and try_emplace then fills only the gaps. Afterwards SetItemType finds an entry for
    // each line of the table, even at 0.
    co_await engine::Until([this] { return BundleManager::b_getlocalDataOver && dataItemM; });
    for (int line = 0; line < dataItemM.Count(); ++line) dic_HaveItems.try_emplace(line, 0);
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
    // Counts of one item add up: 5 and then 3 go out as a single entry of 8.
    dic_readyUpServerItems[_itemLine] += _addCount;
}

// Rewards that are noted from here on go with the next upload.
void SaveManager::ClearAndUpload_ReadyToServerCoins()
{
    // Must precede the empty check, since it may add a level's reward to the very list that is
    // sent below.
    NoteLordLevelReward();
    if (dic_readyUpServerItems.empty()) return;

    std::vector<std::string> entries;
    for (const auto& [item, count] : std::exchange(dic_readyUpServerItems, {}))
        entries.push_back(std::to_string(item) + "|" + std::to_string(count));
    const std::string coins = BackendManager::Joined(entries);
    engine::Log("同步货币! 被转换出来的【货币】数组是:" + coins);  // the coins that are sent

    BackendManager::me->SendClaims();
    Server_UPLoadToServerCoins(coins);
}

void SaveManager::Server_UPLoadToServerCoins(const std::string& arryToString)
{
    // Stays true through a refusal and the wait after it; only an accepted upload lowers it.
    b_upCoinDoing = true;
    const auto onAnswer = [this, arryToString](const engine::Json& answer) {
        Server_UPLoadToServerCoins_OverSet(answer, arryToString);
    };
    BackendManager::me->Ask("UpLoadCoins", {{"rc_coinArr", BackendManager::CloudList({arryToString})}}, onAnswer,
                            {"服务器保存[同步货币]失败！再试"});  // not saved; again
}

void SaveManager::Server_UPLoadToServerCoins_OverSet(const engine::Json& re, const std::string& arryToString)
{
    if (!re.is_null()) {
        engine::Log("服务器[同步货币]成功!");  // they have arrived
        b_upCoinDoing = false;
        return;
    }
    engine::Log("服务器保存[同步货币]失败！time limit或者api调用过多? 1秒后重试");  // refused; again in a second
    // The text travels with the callback because the list it came from is already empty; without
    // it the refused coins would be lost.
    BackendManager::me->SendWhen([due = engine::GameTime() + 1] { return engine::IsDue(due, engine::GameTime()); },
                                 [this, arryToString] { Server_UPLoadToServerCoins(arryToString); });
}

// ---- counters

void SaveManager::SaveUseLocalCount(const std::string& type, int _count) { dic_SaveUse_Count[type] += _count; }

int SaveManager::SavedInt(const std::string& key, int otherwise) const
{
    int number = 0;
    // A missing key and text that is no number both give otherwise, but a saved "0" counts as 0.
    return engine::ReadNumber(ValueOr(dic_saveTime_data, key, ""), number) ? number : otherwise;
}

int SaveManager::GetUseLocalCount(const std::string& type) const { return ValueOr(dic_SaveUse_Count, type, 0); }

void SaveManager::RestUseLocalCount(const std::string& type)
{
    if (const auto counter = dic_SaveUse_Count.find(type); counter != dic_SaveUse_Count.end()) counter->second = 0;
}

}  // namespace MyGame
