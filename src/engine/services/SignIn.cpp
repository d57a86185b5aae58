/*
 * Answers a login request with the reason why its provider is unavailable, leaving the code empty.
 */
#include "engine/services/SignIn.h"

#include "engine/core/World.h"

namespace engine::SignIn {

std::string WhyUnavailable(Provider provider)
{
    return std::string(provider == Provider::google ? "Google" : "Facebook") + " login is not available on this device";
}

void Ask(Provider provider, std::function<void(const Result&)> callback)
{
    // Captures copies, because the answer runs after Ask has returned.
    World::Answer([=] { callback({.error = WhyUnavailable(provider)}); });
}

}  // namespace engine::SignIn
