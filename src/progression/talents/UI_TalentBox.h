#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

// A button that opens talent boxes: for tickets, or the free one that comes back after a while, a few times a day.
class UI_TalentBox : public engine::Component {
public:
    bool b_isInStoreTalentGacha = false;  // it stands on the store's page, to which the reveal then returns

    static bool B_FreeIsReady();

    void AwakeSetMe();
    void SetStatus(const std::string& statusName);  // "countTime", "lock" or "free" for the free one, else "normal"
    void BuyBox();

private:
    std::string myTypeID;                         // "freeQ1" is the free one
    int _myCount = 0;                             // tickets; as many talents come out, one of the free box
    engine::Ref<engine::Text> tx_detail, tx_btn;  // of the free one: when it comes back, and its label
    engine::ObjectRef redPoint_free;
    engine::Ref<engine::Button> btn_buy;
    std::string status;
    float _coutTime = 0;  // since the countdown was last written

    void OnStarted() override { AwakeSetMe(); }
    void OnFrame() override;
    bool B_IsFree() const { return myTypeID == "freeQ1"; }
    static void Cloud_BuyTalentBox_OverSet(const engine::Json& answer, bool b_free, int tickets);

    static const engine::Class<UI_TalentBox> listed;
};

}  // namespace MyGame
