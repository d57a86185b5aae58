#pragma once
#include "economy/store/UI_StoreHead.h"
#include "engine/core/Component.h"

namespace MyGame {

// A gift for the first purchase with real money. Its button leaves the lobby once it has been taken.
class UI_FirstPay : public engine::Component {
public:
    void BtnOpenSet();
    void BtnCloseSet();
    void BtnGet();
    void CheckFirstPayPackShow();  // draws it; the pop-up goes two seconds after the gift was taken

private:
    UI_StoreHead::Slots gridFirstPayPack;
    engine::Ref<engine::Object> btn_firstPackGet, obj_firstPackGetOver;
    engine::Ref<engine::Object> btn_frmFirstPayGoToBuyDiamond;
    engine::Ref<engine::Object> btn_goFirstPayPack, redPoint;  // in the lobby

    StoreOffer pack;

    static const engine::Class<UI_FirstPay> listed;
};

}  // namespace MyGame
