#pragma once
#include <cstdint>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <string_view>

// Made once, in Json.cpp: that saves a sixth of the time of each file that includes this.
extern template class nlohmann::basic_json<nlohmann::ordered_map>;

namespace engine {

// Members keep the order in which they were written.
using Json = nlohmann::ordered_json;

// None for text that is not JSON.
std::optional<Json> ReadJson(std::string_view text);

// The text form of a value: a text as it stands, "" for null, "True" or "False", else its JSON.
std::string TextOf(const Json& value);

// Strict getters raise an error for a missing member or another type.
const Json& Member(const Json& object, std::string_view name);
const Json& Entry(const Json& list, size_t index);
int64_t StrictInt(const Json& value);
double StrictNumber(const Json& value);
bool StrictBool(const Json& value);
const std::string& StrictText(const Json& value);

// Lenient ones take a number or its text; 0 or "" for anything else, also for a missing member.
int64_t LenientInt(const Json& value);
int64_t LenientInt(const Json& object, std::string_view name);
double LenientNumber(const Json& value);
double LenientNumber(const Json& object, std::string_view name);
std::string LenientText(const Json& object, std::string_view name);

}  // namespace engine
