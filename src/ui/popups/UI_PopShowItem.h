#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "rules/Reward.h"

namespace MyGame {

// The reward pop-up: shows one after another what the player has just received. It only shows; whoever calls
// it has booked everything already. Its OK lets the items fly to their counters.
class UI_PopShowItem : public engine::Component {
public:
    static engine::Ref<UI_PopShowItem> me;

    // Without a title it says "You received". Called while it is open, it shows these rewards, too.
    void Show(const std::vector<Reward>& rewards, const std::string& des = "", const std::string& title = "");

    // The same for texts that Reward::Read knows; others are left out. The list is empty afterwards.
    void CallItemShowCom(std::vector<std::string>& itemList, const std::string& des = "",
                         const std::string& title = "");

    // An icon of one reward. The caller gives it its place.
    engine::Ref<engine::Object> SetIconSprite(const Reward& reward);

    bool b_iAmOpen = false;
    bool b_haveFirstPackRole = false;  // OK also offers the packs of the role that came with the first payment

    void BtnCloseSet();
    void MarkActionOver();  // the closing animation has ended

private:
    engine::Ref<engine::Button> buttonOK;
    engine::Ref<engine::Text> tx_des, tx_title;
    engine::Ref<engine::Object> saveGrid;  // keeps icons that are still to come
    engine::Ref<engine::GridGroup> destroysGrid;
    engine::Ref<engine::Object> itemCach;  // template

    std::vector<std::pair<int, int>> onlyItem_Count;  // what will fly, in the order of the list
    engine::RoutineHandle co_show;

    void OnCreated() override;
    void AddToFlight(int item, int count);
    engine::Routine CallGetObjectShowMoreIE();

    static const engine::Class<UI_PopShowItem> listed;
};

}  // namespace MyGame
