#pragma once
#include <string>
#include <vector>

#include "economy/store/StoreOffer.h"
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class SaveManager;

// Payment through the platform's store, for builds that have one. A purchase may outlast the lobby that began it,
// so it belongs to no component.
class IAPPay : public engine::Component {
public:
    static engine::Ref<IAPPay> me;

    // Once the player has paid, the backend is asked for the offer's goods. After a failure, and while another
    // purchase is pending, the purchase wait closes and nothing else happens.
    void BuyProductID(const StoreOffer& offer, const std::string& productId);

private:
    static engine::StoreController* m_StoreController;
    static bool b_storeReady;  // the controller has been handed over
    static bool b_pending;
    static StoreOffer pending;
    static engine::Ref<SaveManager> buyer;  // whoever logs in next must not get the goods
    std::vector<std::string> Catalog;       // product ids

    void OnCreated() override { me = *this; }
    void OnStarted() override;
    bool IsInitialized() const { return b_storeReady && !Catalog.empty(); }
    void RefreshIAPItems();
    void InitializePurchasing();
    static void BuyPack(const std::string& getItemArr);

    static const engine::Class<IAPPay> listed;
};

}  // namespace MyGame
