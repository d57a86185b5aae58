/*
 * Acts out a store with a set of known products and two counters of planned failures. Initialise
 * keeps the listener and answers with the controller or a failure; Buy then answers through the
 * same listener. Its functions must therefore be filled in before Buy, as calling an empty
 * std::function throws.
 */
#include "engine/services/Purchases.h"

#include <set>

#include "engine/core/World.h"

namespace engine {

namespace {
struct Failures {
    int count = 0;
    std::string reason;
    std::string message;

    // Uses up one planned failure: a count of 2 gives true, true, then false. The reason stays
    // readable after the last one.
    bool Take()
    {
        if (count == 0) return false;
        --count;
        return true;
    }
};
}  // namespace

static std::set<std::string> products;
static PurchaseListener listener;
static StoreController controller;
static Failures atStart, atPurchase;

void StoreController::Buy(const std::string& productId)
{
    World::Answer([productId] {
        const bool b_unknown = !products.contains(productId);
        // An unknown product is tested first, so it does not use up a planned failure.
        if (b_unknown || atPurchase.Take())
            listener.notBought(productId, b_unknown ? "ProductUnavailable" : atPurchase.reason);
        else
            listener.bought(productId);
    });
}

namespace Purchases {

void AddConsumable(const std::string& productId) { products.insert(productId); }

void Initialise(PurchaseListener newListener)
{
    listener = std::move(newListener);
    World::Answer([] {
        if (atStart.Take())
            listener.failed(atStart.reason, atStart.message);
        else
            listener.ready(controller);
    });
}

void FailInitialise(int count, std::string reason, std::string message)
{
    atStart = {count, std::move(reason), std::move(message)};
}

void FailPurchases(int count, std::string reason) { atPurchase = {count, std::move(reason), ""}; }

}  // namespace Purchases
}  // namespace engine
