/*
 * Sells products through the platform's store and asks the backend for the goods once they are
 * paid. On start, where the build's flags allow it, the product ids are fetched, registered as
 * consumables and the store is started; BuyProductID gets through only after that. The offer and
 * its buyer then wait in static members until the store answers through the callbacks of
 * InitializePurchasing, and either answer clears the pending mark.
 */
#include "economy/services/IAPPay.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "content/BundleManager.h"
#include "economy/store/UI_Store.h"
#include "engine/core/Class.h"
#include "engine/net/BackendClient.h"
#include "engine/services/Purchases.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<IAPPay> IAPPay::me;
StoreController* IAPPay::m_StoreController = nullptr;
bool IAPPay::b_storeReady = false;
bool IAPPay::b_pending = false;
StoreOffer IAPPay::pending;
Ref<SaveManager> IAPPay::buyer;

const Class<IAPPay> IAPPay::listed = Class<IAPPay>("IAPPay")
                                         .Static("me", &IAPPay::me)
                                         .Static("b_storeReady", &IAPPay::b_storeReady)
                                         .Static("b_pending", &IAPPay::b_pending);

// The store's callbacks may come at a time without a UIManager, hence the check.
static void ClosePurchaseWait()
{
    if (UIManager::uiManager) UIManager::uiManager->ForceCloseWaitBuy();
}

void IAPPay::BuyProductID(const StoreOffer& offer, const std::string& productId)
{
    if (!IsInitialized()) {
        LogError("IAP 还未初始化！请检测网路问题例如VPN是否开启？");  // not initialised; is there a connection?
        return ClosePurchaseWait();
    }
    // There is room for one offer only. A second one would replace it, and the first payment would
    // then fetch the goods of the second.
    if (b_pending) {
        Log("not bought: " + productId + ", another purchase is pending");
        return ClosePurchaseWait();
    }
    // The mark, the offer and the buyer are set before Buy, because BuyPack drops any payment that
    // it finds without them.
    b_pending = true;
    pending = offer;
    buyer = SaveManager::me;
    m_StoreController->Buy(productId);
}

void IAPPay::OnStarted()
{
    if (BundleManager::me->b_isGooglePlatform && BackendManager::b_usePlatformIAP && !BackendManager::b_closePurchase)
        RefreshIAPItems();
}

void IAPPay::RefreshIAPItems()
{
    // The answer may come after the lobby has closed, so the reference is tested before use.
    // Catalog is filled first because InitializePurchasing reads it.
    const auto onCatalog = [owner = Ref(*this)](const std::vector<std::string>& products) {
        Log("Catalog 数量是" + std::to_string(products.size()));  // its size
        if (!owner) return;
        owner->Catalog = products;
        owner->InitializePurchasing();
    };
    const auto onFailure = [](const BackendError& error) {
        LogError("购物车商品获取失败！" + error.Report());  // no catalog
    };
    BackendClient::GetCatalog(onCatalog, onFailure);
}

// The platform keeps this listener for as long as the program runs, longer than any lobby.
void IAPPay::InitializePurchasing()
{
    // The controller is static but Catalog belongs to the component. In a later lobby the fresh
    // catalog alone makes this true, and the store is not started twice.
    if (IsInitialized()) return Log("IsInitialized 已初始化,无需再次启动");  // no need to start it again

    for (const std::string& product : Catalog) {
        Log("product " + product);
        Purchases::AddConsumable(product);
    }
    // This callback and the three below capture nothing and touch only static members, so they
    // still work when this component is gone.
    const auto ready = [](StoreController& controller) {
        m_StoreController = &controller;
        b_storeReady = true;
    };
    const auto failed = [](const std::string& reason, const std::string& message) {
        if (message.empty()) return Log("the platform's store did not start: " + reason);
        LogError("the platform's store did not start: " + reason + " " + message);
        ClosePurchaseWait();
    };
    const auto bought = [](const std::string& product) { BuyPack(BackendManager::CloudList({product})); };
    const auto notBought = [](const std::string& product, const std::string& reason) {
        Log("not bought: " + product + ", " + reason);
        // If the mark stayed, BuyProductID would refuse every later purchase.
        b_pending = false;
        ClosePurchaseWait();
    };
    Purchases::Initialise({ready, failed, bought, notBought});
}

void IAPPay::BuyPack(const std::string& getItemArr)
{
    // The mark is cleared before the goods are asked for, so a repeated report of the same payment
    // asks for nothing.
    if (!b_pending) return;
    b_pending = false;
    if (!buyer) return LogError("IAPPay: " + getItemArr + " was paid after its buyer had signed out");

    UI_Store::Call_BackendAPI(pending, getItemArr, 1);
}

}  // namespace MyGame
