#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// One role in the list below.
class UI_StatDataChild : public engine::Component {
public:
    engine::Ref<engine::Image> im_head;
    engine::Ref<engine::Text> tx_name, tx_level;
    engine::Ref<engine::Text> tx_damage;
    engine::Ref<engine::Slider> slider_Damage;

    // Damage taken and heals: nothing fills these columns, so the template hides them.
    engine::Ref<engine::Text> tx_bear, tx_heal;
    engine::Ref<engine::Slider> slider_Bear, slider_Heal;

private:
    static const engine::Class<UI_StatDataChild> listed;
};

// The team and what each role has done so far, told anew for as long as it is open. The field makes it when it is
// first asked for.
class UI_StatData : public engine::Component {
public:
    void AwakeSetMe();  // shows the present numbers
    void BtnCloseStatDataPannel();

private:
    std::vector<engine::Ref<UI_StatDataChild>> uI_StatDataChildrens;

    void OnFrame() override;

    static const engine::Class<UI_StatData> listed;
};

}  // namespace MyGame
