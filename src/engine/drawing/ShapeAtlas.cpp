/*
 * Draws the particle shapes side by side into one texture, 1024 by 128 pixels, at the first call
 * of ShapeAtlas. Each shape is a function from a position to an alpha; the colour is white
 * throughout, so that a tint shows unchanged. AreaOf finds the cell of a shape by its number in
 * the enum.
 */
#include <cmath>

#include "engine/drawing/Effects.h"

namespace engine {

constexpr int cell = 128, cells = 8;

// Rises from 0 to 1 without a kink at either end; a quarter of the way gives about 0.16.
static float Smooth(float from, float to, float value)
{
    const float t = std::clamp((value - from) / (to - from), 0.f, 1.f);
    return t * t * (3 - 2 * t);
}

namespace {
// How much of a shape is at a position from -1 to 1; a little is left free at the edge.
struct DrawnShape {
    ParticleShape shape;
    float (*alpha)(float x, float y);
};
}  // namespace

// Leaves nearly 4 of a cell's 128 pixels free at each side, which keeps neighbours apart when the
// texture is filtered.
static constexpr float edge = 0.94f, soft = 0.04f;

static float Round(float x, float y) { return std::hypot(x, y) / edge; }

// The order must be that of ParticleShape, since AreaOf relies on it.
static const DrawnShape drawnShapes[cells] = {
    {ParticleShape::dot, [](float x, float y) { return std::pow(std::max(0.f, 1 - Round(x, y)), 1.5f); }},
    {ParticleShape::disc, [](float x, float y) { return 1 - Smooth(1 - soft, 1, Round(x, y)); }},
    {ParticleShape::ring,
     [](float x, float y) {
         const float away = Round(x, y);
         return Smooth(0.55f, 0.9f, away) * (1 - Smooth(1 - soft, 1, away));
     }},
    {ParticleShape::star,
     [](float x, float y) {
         // Four tips along the axes: the sum reaches 1 at the edge there, but on the diagonal
         // already at a quarter of the way.
         const float tip = std::pow(std::abs(x) / edge, 0.5f) + std::pow(std::abs(y) / edge, 0.5f);
         return 1 - Smooth(0.85f, 1, tip);
     }},
    {ParticleShape::square,
     [](float x, float y) { return 1 - Smooth(1 - soft, 1, std::max(std::abs(x), std::abs(y)) / edge); }},
    {ParticleShape::smoke,
     [](float x, float y) {
         float alpha = 0;  // a few balls that overlap
         constexpr float balls[][3] = {
             {0, 0, 0.6f}, {-0.4f, 0.2f, 0.45f}, {0.38f, 0.25f, 0.48f}, {0.1f, -0.42f, 0.45f}};
         // The greatest alpha counts, not the sum, so overlaps are no denser than the balls.
         for (const auto& [ballX, ballY, radius] : balls)
             alpha = std::max(alpha, 1 - Smooth(0.7f, 1, std::hypot(x - ballX, y - ballY) / radius));
         return alpha;
     }},
    {ParticleShape::streak,
     [](float x, float y) {
         const float ends = 1 - Smooth(0.75f, 1, std::abs(x) / edge);
         return ends * std::pow(std::max(0.f, 1 - std::abs(y) / edge), 1.5f);
     }},
    {},
};

const Texture& ShapeAtlas()
{
    static const Texture texture = [] {
        Texture made;
        made.assetName = "shapes";
        made.width = cell * cells;
        made.height = cell;
        made.pixels.reserve(size_t(made.width) * made.height * 4);
        for (int y = 0; y < cell; ++y)
            for (int x = 0; x < cell * cells; ++x) {
                const DrawnShape& shape = drawnShapes[x / cell];
                // Measured at the middle of a pixel, so both sides come out alike: -0.992 for the
                // first, 0.992 for the last.
                const auto position = [](int pixel) { return (float(pixel) + 0.5f) / cell * 2 - 1; };
                // The eighth cell has no function and stays clear.
                const float alpha = shape.alpha ? shape.alpha(position(x % cell), position(y)) : 0;
                made.pixels.insert(made.pixels.end(), {255, 255, 255, uint8_t(alpha * 255 + 0.5f)});
            }
        return made;
    }();
    return texture;
}

// Left, top, right and bottom as shares of the texture: the ring, number 2, has 0.25, 0, 0.375, 1.
Vec4 AreaOf(ParticleShape shape) { return {float(shape) / cells, 0, float(int(shape) + 1) / cells, 1}; }

}  // namespace engine
