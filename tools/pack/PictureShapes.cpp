/*
 * Turns an element of a recipe into a function that gives, for a point, its distance from the edge
 * of the shape. ShapeOf finds the row of shapeKinds with the element's name, and its make reads
 * the attributes by way of Numbers, Points and Pair. The functions keep copies of what they need,
 * so they can be called long after the element is gone. With "strewn", Strewn wraps the finished
 * function and asks it for nearby copies. Joining shapes is taking the smallest distance, and
 * rounding or thickening one is subtracting from it.
 */
#include "pack/PictureShapes.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>

namespace packer {

using engine::Vec2;
using Element = pugi::xml_node;

// ---- attributes

std::vector<float> Numbers(Element element, const char* name)
{
    const char* text = element.attribute(name).value();
    std::vector<float> numbers;
    for (char* end; *text; text = end) {
        while (*text == ' ' || *text == ',') ++text;
        const float number = std::strtof(text, &end);
        // strtof leaves end at text when it finds no number. Without the break, a trailing blank
        // or a word would keep the loop here for good. "96 x 64" therefore gives only 96.
        if (end == text) break;
        numbers.push_back(number);
    }
    return numbers;
}

std::vector<Vec2> Points(Element element, const char* name)
{
    const std::vector<float> numbers = Numbers(element, name);
    std::vector<Vec2> points;
    // A last number without a partner is dropped: "1 2 3" gives the one point (1, 2).
    for (size_t i = 0; i + 1 < numbers.size(); i += 2) points.emplace_back(numbers[i], numbers[i + 1]);
    return points;
}

Vec2 Pair(Element element, const char* name, Vec2 otherwise)
{
    const std::vector<Vec2> points = Points(element, name);
    // A single number is no pair, so size="96" gives the other value, as if it were left out.
    return points.empty() ? otherwise : points[0];
}

// ---- each kind of shape

static float ToSegment(Vec2 point, Vec2 from, Vec2 to)
{
    const Vec2 way = to - from;
    // The tiny lower limit avoids 0 / 0 when both ends are the same point; the result is then the
    // distance to that point.
    const float share = std::clamp(glm::dot(point - from, way) / std::max(glm::dot(way, way), 1e-9f), 0.f, 1.f);
    return glm::distance(point, from + way * share);
}

static Distance Box(Vec2 size, float corner)
{
    // A corner can't be rounder than half of the shorter side: 40 on a box of 96 x 64 becomes 32.
    const float round = std::min({corner, size.x / 2, size.y / 2});
    return [=](Vec2 p) {
        // Measured from a box that is smaller by the corner, which is taken off again at the end.
        // For 96 x 64 with corner 14, the point (50, 0) gives over = (16, -18), so 16 + 0 - 14 = 2
        // outside. The second term counts only inside, where over has no positive part.
        const Vec2 over = glm::abs(p) - size / 2.f + round;
        return glm::length(glm::max(over, 0.f)) + std::min(std::max(over.x, over.y), 0.f) - round;
    };
}

// The rounding is added around the corners, so the shape grows by it on all sides. Without corners
// all points are far outside.
static Distance Polygon(std::vector<Vec2> corners, float round)
{
    return [=](Vec2 p) {
        float nearest = 1e9f;
        bool b_inside = false;
        for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
            const Vec2 a = corners[i], b = corners[j];
            nearest = std::min(nearest, ToSegment(p, a, b));
            // Each edge crossed on the way to the right switches between outside and inside. The
            // first condition also rules out level edges, for which the division would be by zero.
            if ((a.y > p.y) != (b.y > p.y) && p.x < (b.x - a.x) * (p.y - a.y) / (b.y - a.y) + a.x) b_inside = !b_inside;
        }
        return (b_inside ? -nearest : nearest) - round;
    };
}

static Distance Star(float radius, float inner, int points)
{
    std::vector<Vec2> corners;
    for (int i = 0; i < points * 2; ++i) {
        const float angle = float(i) / float(points) * 3.14159265f;
        corners.push_back(Vec2(std::sin(angle), std::cos(angle)) * (i % 2 ? inner : radius));
    }
    return Polygon(std::move(corners), 0);
}

static Distance Way(std::vector<Vec2> points, float width)
{
    return [=](Vec2 p) {
        float nearest = 1e9f;
        for (size_t i = 0; i + 1 < points.size(); ++i)
            nearest = std::min(nearest, ToSegment(p, points[i], points[i + 1]));
        return nearest - width / 2;
    };
}

// Irregular spots, the same for the same seed.
static Distance Patches(Vec2 area, int count, float size, uint32_t seed)
{
    const auto next = [&] {
        seed = seed * 1664525u + 1013904223u;
        return float(seed >> 8) / float(1 << 24);
    };
    std::vector<std::vector<Vec2>> spots(count);
    for (auto& corners : spots) {
        const Vec2 middle = (Vec2(next(), next()) - 0.5f) * area;
        const Vec2 shape = size * Vec2(0.6f + 0.8f * next(), 0.4f + 0.5f * next());
        for (int i = 0; i < 9; ++i) {
            const float angle = float(i) / 9 * 6.2831853f;
            corners.push_back(middle + shape * Vec2(std::cos(angle), std::sin(angle)) * (0.75f + 0.5f * next()));
        }
    }
    std::vector<Distance> all;
    for (auto& corners : spots) all.push_back(Polygon(std::move(corners), 0));
    return [all](Vec2 p) {
        float nearest = 1e9f;
        for (const Distance& one : all) nearest = std::min(nearest, one(p));
        return nearest;
    };
}

// Copies of a small shape, one somewhere in each square of a grid, and not all of one size.
static Distance Strewn(Distance shape, float square, uint32_t seed)
{
    const auto share = [seed](Vec2 cell, uint32_t which) {
        uint32_t mixed = seed + which * 7919u + uint32_t(int(cell.x)) * 374761393u + uint32_t(int(cell.y)) * 668265263u;
        mixed = (mixed ^ mixed >> 13) * 1274126177u;
        return float((mixed ^ mixed >> 16) & 0xffff) / 0xffff;
    };
    return [=](Vec2 p) {
        // The four cells looked at surely hold only the copies whose middles are within half a
        // square, so no greater distance is promised. Copies grow up to 1.2 times: for a square of
        // 40, a shape should reach at most about 16 from its middle.
        float nearest = square / 2;
        for (const float x : {-0.5f, 0.5f})
            for (const float y : {-0.5f, 0.5f}) {
                const Vec2 cell = glm::floor(p / square + Vec2(x, y));
                const Vec2 middle = (cell + Vec2(share(cell, 0), share(cell, 1))) * square;
                const float scale = 0.6f + 0.6f * share(cell, 2);
                // The distance is scaled back, so that lines and soft edges keep their width on
                // copies of different size.
                nearest = std::min(nearest, shape((p - middle) / scale) * scale);
            }
        return nearest;
    };
}

namespace {
struct ShapeKind {
    const char* name;
    Distance (*make)(Element element, Vec2 whole);
};
}  // namespace

static const ShapeKind shapeKinds[] = {
    {"box", [](Element e, Vec2 whole) { return Box(Pair(e, "size", whole), e.attribute("corner").as_float()); }},
    {"circle",
     [](Element e, Vec2 whole) {
         const float radius = e.attribute("radius").as_float(std::min(whole.x, whole.y) / 2);
         return Distance([=](Vec2 p) { return glm::length(p) - radius; });
     }},
    {"polygon", [](Element e, Vec2) { return Polygon(Points(e, "corners"), e.attribute("corner").as_float()); }},
    {"star",
     [](Element e, Vec2) {
         const float radius = e.attribute("radius").as_float();
         return Star(radius, e.attribute("inner").as_float(radius * 0.45f), e.attribute("points").as_int(5));
     }},
    {"way", [](Element e, Vec2) { return Way(Points(e, "points"), e.attribute("width").as_float(4)); }},
    {"patches",
     [](Element e, Vec2 whole) {
         return Patches(whole, e.attribute("count").as_int(10), e.attribute("size").as_float(50),
                        e.attribute("seed").as_uint(1));
     }},
};

Distance ShapeOf(Element element, Vec2 whole)
{
    for (const ShapeKind& kind : shapeKinds) {
        if (std::strcmp(element.name(), kind.name) != 0) continue;
        const Distance shape = kind.make(element, whole);
        const float square = element.attribute("strewn").as_float();
        return square > 0 ? Strewn(shape, square, element.attribute("seed").as_uint(1)) : shape;
    }
    // An empty function: test it before the call, which would throw.
    return {};
}

}  // namespace packer
