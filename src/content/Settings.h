#pragma once
#include <string>
#include <string_view>
#include <vector>

// What belongs to a release and not to the code: addresses, names and keys. It stands in
// assets/resources/settings.json.
namespace MyGame::Settings {

std::string Text(std::string_view name);  // empty when it isn't there
std::vector<std::string> List(std::string_view name);

}  // namespace MyGame::Settings
