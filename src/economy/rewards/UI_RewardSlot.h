#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "rules/Items.h"

namespace MyGame {

// One reward on the frame of its grade, as panels/rewards/slot builds it. A tap tells what it is. Each Show
// switches the slot on.
class UI_RewardSlot : public engine::Component {
public:
    engine::Ref<engine::Image> im_icon;
    engine::Ref<engine::Text> tx_count;

    void Show(const ItemCount& reward);  // "1.2K"
    void ShowItem(int item, const std::string& count);
    void ShowRole(int role, int grade, const std::string& count);
    void ShowTalent(int talent, int grade, int level, int star, const std::string& count);
    void Describe(const std::string& des);  // in place of what the tooltip would say

private:
    engine::Ref<engine::Image> im_quality;
    int shownRole = -1;

    void OnCreated() override;
    void Fill(engine::AssetRef<engine::Sprite> frame, engine::AssetRef<engine::Sprite> icon, const std::string& count);

    static const engine::Class<UI_RewardSlot> listed;
};

}  // namespace MyGame
