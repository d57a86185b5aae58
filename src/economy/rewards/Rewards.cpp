#include "economy/rewards/Rewards.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Log.h"
#include "engine/core/Object.h"
#include "engine/text/Json.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/GoldActionManager.h"
#include "ui/popups/UI_Description.h"
#include "ui/popups/UI_PopShowItem.h"

namespace MyGame {

using namespace engine;

void Rewards::Show(Object& slot, const ItemCount& reward)
{
    const ItemDataClass& item = SaveManager::me->dataItemM[reward.item];
    slot.SetActive(true);
    slot.FindChild("im_quality")->Get<Image>()->sprite = UIManager::GetQualityBg(item.quality);
    slot.FindChild("im_icon")->Get<Image>()->sprite = item.icon;
    slot.FindChild("tx_count")->Get<Text>()->text = UIManager::ToThousand(int(reward.count));
    slot.Get<UI_Description>()->SetItemDes(reward.item);
}

void Rewards::ShowAll(const Object& grid, const std::vector<ItemCount>& rewards)
{
    for (int place = 0; place < grid.ChildCount(); ++place) {
        if (place < int(rewards.size()))
            Show(*grid.Child(place), rewards[place]);
        else
            grid.Child(place)->SetActive(false);
    }
}

void Rewards::Fly(const std::vector<ItemCount>& rewards)
{
    for (const auto& [item, count] : rewards) GoldActionManager::Action_ShowOnlyOneItem(item, int(count));
}

void Rewards::PopUp(const std::vector<ItemCount>& rewards, const std::string& des)
{
    if (!rewards.empty()) UI_PopShowItem::me->Show(RewardsOf(rewards), des);
}

}  // namespace MyGame
