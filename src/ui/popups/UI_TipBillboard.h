#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

// Banners that slide in, stay for a moment and go, without stopping the player.
class UI_TipBillboard : public engine::Component {
public:
    static engine::Ref<UI_TipBillboard> me;

    // Says in the middle what is new in the lobby: SaveManager::dic_tipBillboards_guideID.
    static engine::Callback<> Ac_CallNewSysTemTip;
    // Shows SaveManager::list_tipInUpBillboards at the upper edge, once nothing lies over the lobby.
    static engine::Callback<> Ac_CallTipInUpBillboard;
    // One banner in the middle, with a small title and a text.
    static engine::Callback<std::string, std::string> Ac_CallMiddleTipDIY;

    bool RevealIsShown() const;  // of a new role or talent, which nothing may cover

private:
    engine::Ref<engine::Object> middleTip, upTip;
    engine::Ref<engine::Text> tx_miContent, tx_miSmallTitle, tx_upContent;
    std::vector<engine::Ref<engine::Object>> reveals;
    engine::RoutineHandle co_newSystemBill, co_upBill;

    void OnCreated() override;
    void CallNewSysTemTip();
    void CallTipInUpBillboard();
    void CallMiddleTipDIY(std::string title, std::string middleContent);
    void ShowMiddle(const std::string& title, const std::string& content);
    engine::Routine CallNewSysTemTipIE();
    engine::Routine CallTipInUpBillboardIE();
    engine::Routine CallMiddleTipDIYIE(std::string title, std::string middleContent);

    static const engine::Class<UI_TipBillboard> listed;
};

}  // namespace MyGame
