#pragma once
#include <functional>
#include <string>

// The purchasing module of the platform's store. There is none here: the stand-in takes no money and
// does as it is told. Nothing is called back inside a call.
namespace engine {

// What a ready module offers. It stays until the program ends.
class StoreController {
public:
    void Buy(const std::string& productId);
};

struct PurchaseListener {
    std::function<void(StoreController&)> ready;
    std::function<void(const std::string& reason, const std::string& message)> failed;
    std::function<void(const std::string& productId)> bought;
    std::function<void(const std::string& productId, const std::string& reason)> notBought;
};

namespace Purchases {

void AddConsumable(const std::string& productId);
void Initialise(PurchaseListener listener);

// How the stand-in behaves: the next ones fail for this reason.
void FailInitialise(int count, std::string reason, std::string message);
void FailPurchases(int count, std::string reason);

}  // namespace Purchases
}  // namespace engine
