#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame::Rules {
struct TraitStep;
}

namespace MyGame {

// One trait of the selected role: when it comes, and what it does. A new skill tells more in its tooltip.
class UI_Traits_Child : public engine::Component {
public:
    void InitMe(const Rules::TraitStep& step, int chKey);

private:
    engine::Ref<engine::Text> tx_level;  // leads up to the condition: "Level", or "Level 15 ·" before "Breakthrough"
    engine::Ref<engine::Text> tx_needLevel, tx_des;
    engine::Ref<engine::Image> im_icon;
    engine::Ref<engine::Object> mark_Over;  // the role has it

    std::string Description(int trait) const;
    std::string DescriptionTransfor(int tier, int chKey);

    static const engine::Class<UI_Traits_Child> listed;
};

// All traits of the selected role.
class UI_Traits : public engine::Component {
public:
    static engine::Callback<> Ac_UpgradUI;  // shows those of the selected role

    void BtnCloseMe();

private:
    engine::Ref<engine::Object> grid;
    engine::Ref<UI_Traits_Child> child;  // template of a row
    std::vector<engine::Ref<UI_Traits_Child>> childSave;

    void OnStarted() override;
    void UpgradUI();

    static const engine::Class<UI_Traits> listed;
};

}  // namespace MyGame
