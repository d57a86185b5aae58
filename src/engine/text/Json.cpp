/*
 * Reads JSON and takes values out of it in two ways. The strict getters check the type and throw
 * through RaiseWrongType, whose message names the wanted and the found type. The lenient ones fall
 * back step by step to 0 or an empty text; their forms with a name go through MemberOrNull, so a
 * missing member takes the same path as a null value.
 */
#include "engine/text/Json.h"

#include <cmath>

#include "engine/core/Log.h"
#include "engine/text/Numbers.h"

template class nlohmann::basic_json<nlohmann::ordered_map>;

namespace engine {

std::optional<Json> ReadJson(std::string_view text)
{
    Json value = Json::parse(text, nullptr, false);
    if (value.is_discarded()) return std::nullopt;
    return value;
}

std::string TextOf(const Json& value)
{
    if (value.is_null()) return "";
    if (value.is_string()) return value.get_ref<const std::string&>();
    if (value.is_boolean()) return PrintNumber(value.get<bool>());
    // Bytes that are not valid UTF-8 become U+FFFD, where the default handler would throw.
    return value.dump(-1, ' ', false, Json::error_handler_t::replace);
}

[[noreturn]] static void RaiseWrongType(const Json& value, const char* wanted)
{
    throw Error(std::string("JSON: ") + wanted + " wanted, found " + value.type_name());
}

const Json& Member(const Json& object, std::string_view name)
{
    if (!object.is_object()) RaiseWrongType(object, "an object");
    const auto found = object.find(name);
    if (found == object.end()) throw Error("JSON: no member " + std::string(name));
    return *found;
}

const Json& Entry(const Json& list, size_t index)
{
    if (!list.is_array()) RaiseWrongType(list, "a list");
    if (index >= list.size()) throw Error("JSON: no entry " + std::to_string(index));
    return list[index];
}

int64_t StrictInt(const Json& value)
{
    if (!value.is_number_integer()) RaiseWrongType(value, "a whole number");
    return value.get<int64_t>();
}

double StrictNumber(const Json& value)
{
    if (!value.is_number()) RaiseWrongType(value, "a number");
    return value.get<double>();
}

bool StrictBool(const Json& value)
{
    if (!value.is_boolean()) RaiseWrongType(value, "true or false");
    return value.get<bool>();
}

const std::string& StrictText(const Json& value)
{
    if (!value.is_string()) RaiseWrongType(value, "a text");
    return value.get_ref<const std::string&>();
}

// For a value that is no object, find gives end(), so a list or a number also yields the shared
// null. That one is static because a reference to it is returned.
static const Json& MemberOrNull(const Json& object, std::string_view name)
{
    static const Json none;
    const auto found = object.find(name);
    return found == object.end() ? none : *found;
}

int64_t LenientInt(const Json& value)
{
    // Not by way of a double, which would lose digits above 2^53.
    if (value.is_number_integer()) return value.get<int64_t>();
    int64_t whole = 0;
    if (value.is_string() && ReadNumber(value.get_ref<const std::string&>(), whole)) return whole;

    // A text such as "3.7" gets here: it is no whole number, so it is read as 3.7 and cut to 3.
    const double number = LenientNumber(value);
    // The bound stays below 2^63, about 9.22e18, from which on the cast is undefined.
    return std::abs(number) < 9e18 ? int64_t(number) : 0;
}

double LenientNumber(const Json& value)
{
    if (value.is_number()) return value.get<double>();
    double number = 0;
    if (value.is_string()) ReadNumber(value.get_ref<const std::string&>(), number);
    return number;
}

int64_t LenientInt(const Json& object, std::string_view name) { return LenientInt(MemberOrNull(object, name)); }
double LenientNumber(const Json& object, std::string_view name) { return LenientNumber(MemberOrNull(object, name)); }
std::string LenientText(const Json& object, std::string_view name) { return TextOf(MemberOrNull(object, name)); }

}  // namespace engine
