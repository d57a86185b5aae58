#include "economy/services/IAPPay.h"

#include <utility>

#include "account/session/BackendManager.h"
#include "content/BundleManager.h"
#include "engine/core/Class.h"
#include "engine/net/BackendClient.h"
#include "engine/services/Purchases.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<IAPPay> IAPPay::me;
StoreController* IAPPay::m_StoreController = nullptr;

const Class<IAPPay> IAPPay::listed = Class<IAPPay>("IAPPay").Static("me", &IAPPay::me);

static void StopWaiting()
{
    if (UIManager::uiManager) UIManager::uiManager->ForceCloseWaitBuy();
}

void IAPPay::OnStarted()
{
    const bool b_used = BundleManager::me->b_isGooglePlatform && BackendManager::b_usePlatformIAP;
    if (!b_used || BackendManager::b_closePurchase || m_StoreController) return;

    const auto onCatalog = [](const std::vector<std::string>& products) {
        for (const std::string& product : products) Purchases::AddConsumable(product);
        InitializePurchasing();
    };
    BackendClient::GetCatalog(onCatalog,
                              [](const BackendError& error) { LogError("购物车商品获取失败！" + error.Report()); });
}

// The platform keeps this listener for as long as the program runs, longer than any lobby.
void IAPPay::InitializePurchasing()
{
    const auto failed = [](const std::string& reason, const std::string& message) {
        LogError("the platform's store did not start: " + reason + " " + message);
        StopWaiting();
    };
    const auto bought = [](const std::string&) {
        if (me && me->onPaid) std::exchange(me->onPaid, {})();
    };
    const auto notBought = [](const std::string& product, const std::string& reason) {
        Log("not bought: " + product + ", " + reason);
        if (me) me->onPaid = {};
        StopWaiting();
    };
    Purchases::Initialise({[](StoreController& ready) { m_StoreController = &ready; }, failed, bought, notBought});
}

void IAPPay::BuyProductID(const std::string& productId, std::function<void()> paid)
{
    if (productId.empty() || !m_StoreController) {
        LogError(productId.empty() ? "BackendID 是 null 或者 Empty"
                                   : "IAP 还未初始化！请检测网路问题例如VPN是否开启？");
        return StopWaiting();
    }
    onPaid = std::move(paid);
    m_StoreController->Buy(productId);
}

}  // namespace MyGame
