#pragma once
#include <deque>
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"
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
    // The one that books, too: a list of objects with "item" and "count".
    void CallItemShowComAndAdd(const engine::Json& arrayList);
    // For icons of SetIconSprite. Nothing of them flies.
    void CallGetObjectShow(const std::vector<ObjectRef>& icons, const std::string& des = "",
                           const std::string& title = "");

    // An icon of one reward, still unseen. The caller gives it its place.
    ObjectRef SetIconSprite(const Reward& reward);
    ObjectRef SetIconSprite(const engine::AssetRef<engine::Sprite>& picture, const std::string& name);  // no reward

    bool b_iAmOpen = false;
    bool b_haveFirstPackRole = false;  // OK also offers the packs of the role that came with the first payment
    std::vector<int> talentGededList;  // set after a show: OK also shows these talents, granted already, on cards

    void BtnCloseSet();
    void MarkActionOver();  // the closing animation has ended

private:
    engine::Ref<engine::Button> buttonOK;
    engine::Ref<engine::Text> tx_des, tx_title;
    ObjectRef saveGrid;  // keeps new icons
    engine::Ref<engine::GridGroup> destroysGrid;
    ObjectRef itemCach;  // template

    std::deque<ObjectRef> toReveal;
    std::vector<ItemCount> onlyItem_Count;  // what will fly, in the order of the list
    engine::RoutineHandle co_show;

    void OnCreated() override;
    void AddToFlight(const Reward& reward);
    void CallGetOpenSet(const std::string& des, const std::string& title);
    engine::Routine CallGetObjectShowMoreIE();
    void CloseButtonON();
    void ShowGoldExpAction();
    engine::Routine ShowTalentGet(std::vector<int> talentLines);
    void CheckFirstPackRoleCallPack();

    static const engine::Class<UI_PopShowItem> listed;
};

}  // namespace MyGame
