/*
 * Reads reward cells from table text and brings the results to the player as slots, flying items
 * or a pop-up. It keeps no state of its own and works through the managers' shared me, which have
 * to exist by then; only PopUp tests for its own.
 */
#include "economy/rewards/Rewards.h"

#include <algorithm>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "economy/rewards/UI_RewardSlot.h"
#include "engine/core/Log.h"
#include "engine/core/Object.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/GoldActionManager.h"
#include "ui/popups/UI_PopCom.h"
#include "ui/popups/UI_PopShowItem.h"

namespace MyGame {

using namespace engine;

ItemCount Rewards::Read(const std::string& cell)
{
    if (!cell.empty() && cell != "0" && Rules::Numbers(cell).size() < 2)
        LogError("表格里该掉落物品的格式填写有误");  // a reward cell of the table is malformed
    return Rules::ReadReward(cell);
}

void Rewards::ShowAll(const Object& grid, const std::vector<ItemCount>& rewards)
{
    // The grid sets the limit: with three slots and five rewards, the last two aren't shown.
    for (int place = 0; place < grid.ChildCount(); ++place) {
        if (place < int(rewards.size()))
            grid.Child(place)->Get<UI_RewardSlot>()->Show(rewards[place]);
        else
            grid.Child(place)->SetActive(false);
    }
}

std::string Rewards::ClaimList(const std::string& track, const std::vector<std::string>& claims)
{
    const std::string list = BackendManager::CloudList(claims);
    // Only the log line is shortened, by two characters at each end; the caller gets the whole
    // list.
    Log(track + " = " + list.substr(2, list.size() - 4));  // without the brackets
    return list;
}

void Rewards::ClaimRefused()
{
    LogError("失败:奖励异常,作弊嫌疑,踢回登入");  // an irregular reward, maybe cheating: back to the login
    BackendManager::me->ErrorToRetrun(true);
}

void Rewards::AskIfLost(Thing& owner, int64_t stamina, const char* buttonTerm, const std::function<void()>& action)
{
    // If mostStamina were 100, a stock of 90 and 20 more would lose 10. With a stock of 130 the
    // sum gives 50, and min holds it to the 20 that are brought.
    const int64_t lost = std::min(SaveManager::me->Stock(Item::stamina) + stamina - Rules::mostStamina, stamina);
    if (lost <= 0) return action();
    const std::string text = UIManager::ReplaceF1(LG::St("L_tip_yichu"), std::to_string(lost));
    UI_PopCom::me->CallPopCom(UIManager::ReplaceF2(text, std::to_string(stamina)), LG::St(buttonTerm));
    UI_PopCom::me->OnOK(owner, action);
}

void Rewards::Fly(const std::vector<ItemCount>& rewards)
{
    for (const auto& [item, count] : rewards) GoldActionManager::Action_ShowOnlyOneItem(item, int(count));
}

void Rewards::PopUp(const std::vector<ItemCount>& rewards, const std::string& des)
{
    if (UI_PopShowItem::me) UI_PopShowItem::me->Show(RewardsOf(ItemManager::MergeSameItemKey(rewards)), des);
}

}  // namespace MyGame
