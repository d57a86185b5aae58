#pragma once
#include <optional>
#include <string>
#include <string_view>

// Secrets such as a password, never written as plain text: they are sealed under a key that only this
// device holds and only this user may read.
namespace engine::Credentials {

void Save(std::string_view name, std::string_view secret);
std::optional<std::string> Load(std::string_view name);  // none also for what another device has sealed
void Delete(std::string_view name);

}  // namespace engine::Credentials
