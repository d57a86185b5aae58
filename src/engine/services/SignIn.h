#pragma once
#include <functional>
#include <string>

// Logins through an account that the player has elsewhere. This build knows no such provider and says so.
namespace engine::SignIn {

enum class Provider { google, facebook };

struct Result {
    std::string code;  // proves to the backend who the player is; empty after a failure
    std::string error;
};

// Empty when the provider can be asked.
std::string WhyUnavailable(Provider provider);

// The callback comes in the next frame at the earliest, whether or not the caller still exists.
void Ask(Provider provider, std::function<void(const Result&)> callback);

}  // namespace engine::SignIn
