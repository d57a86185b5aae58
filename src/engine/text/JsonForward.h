#pragma once
#include <nlohmann/json_fwd.hpp>

// For headers that only mention JSON; Json.h is for those who read or make it.
namespace engine {

using Json = nlohmann::ordered_json;

}  // namespace engine
