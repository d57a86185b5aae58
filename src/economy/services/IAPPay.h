#pragma once
#include <functional>
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Payment through the platform's store, for builds that have one.
class IAPPay : public engine::Component {
public:
    static engine::Ref<IAPPay> me;

    // Runs `paid` once the player has paid. After a failure the purchase wait closes, and nothing else happens.
    void BuyProductID(const std::string& productId, std::function<void()> paid);

private:
    static engine::StoreController* m_StoreController;  // none until the platform's store is ready
    std::function<void()> onPaid;                       // one purchase at a time

    void OnCreated() override { me = *this; }
    void OnStarted() override;
    static void InitializePurchasing();

    static const engine::Class<IAPPay> listed;
};

}  // namespace MyGame
