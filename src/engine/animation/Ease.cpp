/*
 * Turns a share of the time into a share of the way through a table of curves. The table has the
 * order of the enum, as an Ease is used as the index of its entry, both for the curve and for its
 * name.
 */
#include "engine/animation/Ease.h"

#include <cmath>
#include <numbers>

namespace engine {

constexpr float pi = std::numbers::pi_v<float>;

static float OutBounce(float t)
{
    constexpr float height = 7.5625f, width = 2.75f;  // four arches, each lower than the last
    if (t < 1 / width) return height * t * t;
    // Shifts t so that the arch has its lowest point at 0: the value is 0.75 at 1.5 / 2.75 and
    // back at 1 at 2 / 2.75, where the next arch takes over.
    if (t < 2 / width) return t -= 1.5f / width, height * t * t + 0.75f;
    if (t < 2.5f / width) return t -= 2.25f / width, height * t * t + 0.9375f;
    return t -= 2.625f / width, height * t * t + 0.984375f;
}

static float OutBack(float t)
{
    constexpr float beyond = 1.70158f;  // a tenth of the way past the goal
    const float left = t - 1;
    return 1 + left * left * ((beyond + 1) * left + beyond);
}

namespace {
struct EaseCurve {
    std::string_view name;
    float (*curve)(float share);
};
}  // namespace
static const EaseCurve curves[] = {
    {"linear", [](float t) { return t; }},
    {"inQuad", [](float t) { return t * t; }},
    {"outQuad", [](float t) { return t * (2 - t); }},
    {"inOutQuad", [](float t) { return t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t); }},
    {"inSine", [](float t) { return 1 - std::cos(t * pi / 2); }},
    {"outSine", [](float t) { return std::sin(t * pi / 2); }},
    {"inOutSine", [](float t) { return (1 - std::cos(t * pi)) / 2; }},
    {"outBack", OutBack},
    {"outBounce", OutBounce},
    {"outElastic", [](float t) { return 1 + std::pow(2.f, -10 * t) * std::sin((t - 0.075f) * 2 * pi / 0.3f); }},
};

float Eased(Ease ease, float share)
{
    // Makes both ends exact: the formula of outElastic would end near 1.0005. Between the ends
    // outBack and outElastic do go past 1.
    if (share <= 0) return 0;
    if (share >= 1) return 1;
    return curves[int(ease)].curve(share);
}

bool ReadEase(std::string_view name, Ease& ease)
{
    // An unknown name leaves `ease` as it was.
    for (const EaseCurve& entry : curves) {
        if (entry.name != name) continue;
        ease = Ease(&entry - curves);
        return true;
    }
    return false;
}

std::string FieldRules<Ease>::Print(const Ease& field, std::string_view)
{
    return std::string(curves[int(field)].name);
}

}  // namespace engine
