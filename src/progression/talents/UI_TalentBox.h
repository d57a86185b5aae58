#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

// A button that opens talent boxes: for tickets, or the free one that comes back after a while, a few times a day.
class UI_TalentBox : public engine::Component {
public:
    static bool B_FreeIsReady();

private:
    std::string myTypeID;                 // "freeQ1" is the free one
    int _myCount = 0;                     // tickets; as many talents come out, one of the free box
    engine::Ref<engine::Text> tx_detail;  // of the free one: when it comes back
    engine::Ref<engine::Button> btn_buy;

    void OnStarted() override;
    void OnFrame() override;
    bool B_IsFree() const { return myTypeID == "freeQ1"; }
    void BuyBox();
    static void Cloud_BuyTalentBox_OverSet(const engine::Json& answer, int tickets);

    static const engine::Class<UI_TalentBox> listed;
};

}  // namespace MyGame
