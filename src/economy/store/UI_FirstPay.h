#pragma once
#include "economy/store/StoreOffer.h"
#include "engine/core/Component.h"

namespace MyGame {

// A gift for the first purchase with real money. Its button leaves the lobby once it has been taken.
class UI_FirstPay : public engine::Component {
public:
    void BtnOpenSet();
    void BtnCloseSet();
    void BtnGet();

private:
    engine::Ref<engine::Object> gridFirstPayPack;
    engine::Ref<engine::Object> btn_firstPackGet;
    engine::Ref<engine::Object> btn_frmFirstPayGoToBuyDiamond;
    engine::Ref<engine::Object> btn_goFirstPayPack;  // in the lobby

    StoreOffer pack;

    void OnStarted() override;
    void CheckFirstPayPackShow();

    static const engine::Class<UI_FirstPay> listed;
};

}  // namespace MyGame
