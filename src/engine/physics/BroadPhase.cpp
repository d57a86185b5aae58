/*
 * Compares one ball with a whole list and answers apart, unsure or touching for each entry. The
 * lists are kept at whole bunches, so LookAround may run past `count` to the end of the last
 * bunch. Slots without a ball hold "not a number" as radii and so come out as apart.
 */
#include "engine/physics/BroadPhase.h"

#include <limits>

namespace engine {

void Balls::Resize(std::size_t size)
{
    size = WholeBunches(size);
    for (auto* list : {&x, &y, &z}) list->resize(size);
    for (auto* list : {&outer, &inner}) list->resize(size, std::numeric_limits<float>::quiet_NaN());
}

void Balls::Set(std::size_t slot, const Ball& ball)
{
    x[slot] = ball.x;
    y[slot] = ball.y;
    z[slot] = ball.z;
    outer[slot] = ball.outer;
    inner[slot] = ball.inner;
}

// Every comparison with "not a number" fails.
void Balls::Remove(std::size_t slot) { outer[slot] = inner[slot] = std::numeric_limits<float>::quiet_NaN(); }

#ifdef __x86_64__
__attribute__((target_clones("avx2", "default")))  // newer processors take twice as many in one go
#endif
void LookAround(const Ball& ball, const Balls& others, std::size_t count, uint8_t* __restrict answers)
{
    const float* __restrict x = others.x.data();
    const float* __restrict y = others.y.data();
    const float* __restrict z = others.z.data();
    const float* __restrict outer = others.outer.data();
    const float* __restrict inner = others.inner.data();
    for (std::size_t i = 0; i < WholeBunches(count); ++i) {
        const float dx = x[i] - ball.x, dy = y[i] - ball.y, dz = z[i] - ball.z;
        const float distance = dx * dx + dy * dy + dz * dz;
        const float far = outer[i] + ball.outer, close = inner[i] + ball.inner;
        // Both sides are squares, which spares the root. With outer radii of 1 and inner ones of
        // 0.5, a squared distance of 2.25 passes 4 but not 1, so the sum is 1, `unsure`.
        answers[i] = uint8_t((distance <= far * far) + (distance <= close * close));
    }
}

}  // namespace engine
