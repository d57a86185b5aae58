#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// How a movement is spread over its time. Scene files write the names: "outBack".
enum class Ease : uint8_t {
    linear,
    inQuad,
    outQuad,
    inOutQuad,
    inSine,
    outSine,
    inOutSine,
    outBack,
    outBounce,
    outElastic,
};

float Eased(Ease ease, float share);  // of the time, 0..1; answers the share of the way
bool ReadEase(std::string_view name, Ease& ease);

class Binder;
template <class F>
struct FieldRules;
template <>
struct FieldRules<Ease> {
    static bool Read(Ease& field, std::string_view text, Binder&) { return ReadEase(text, field); }
    static std::string Print(const Ease& field, std::string_view);
};

}  // namespace engine
