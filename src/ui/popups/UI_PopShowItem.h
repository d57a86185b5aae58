#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The reward pop-up: shows one after another what the player has just received. It only shows; whoever calls
// it has booked everything already. Its OK lets the items fly to their counters.
class UI_PopShowItem : public engine::Component {
public:
    static engine::Ref<UI_PopShowItem> me;

    // Rewards are "20|50" (an item and how many), "t12|3" (a talent) and "r7|2" (a role); others are left out.
    // The list is empty afterwards. Without a title it says "You received". Called while it is open, it shows
    // these rewards, too.
    void CallItemShowCom(std::vector<std::string>& itemList, const std::string& des = "",
                         const std::string& title = "");

    // An icon of one reward: "20" and "50", or "t3" and "1". The caller gives it its place.
    engine::Ref<engine::Object> SetIconSprite(const std::string& itemID, const std::string& count);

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
