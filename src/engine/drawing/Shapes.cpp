/*
 * Builds bodies and ground shapes by appending flat faces to a mesh. Whatever the shape, its
 * corners go through AddFace, which applies the transform of the look, derives the normal from the
 * order of the corners and cuts the face into triangles. The order is thus the one thing each
 * shape must get right: reversed, a face looks inwards. Calls add to what the mesh already holds,
 * so several shapes can share one.
 */
#include "engine/drawing/Shapes.h"

#include <algorithm>
#include <cmath>

namespace engine::Shapes {

// Corners stand clockwise when seen from outside. Each face has points of its own, which makes it flat.
static void AddFace(Mesh& mesh, const Look& look, std::span<const Vec3> corners)
{
    // Room for at most 8 corners; a face needs at least 3, flat and convex.
    Vec3 positions[8];
    for (size_t i = 0; i < corners.size(); ++i) positions[i] = Vec3(look.transform * Vec4(corners[i], 1));
    const Vec3 across = glm::cross(positions[1] - positions[0], positions[2] - positions[0]);
    const float length = glm::length(across);
    // A face without area has no normal and is dropped. The first three corners decide, so they
    // must not lie in one line. Shapes rely on this for sides that shrink to nothing.
    if (length < 1e-9f) return;

    // Indices have 16 bits, so a mesh must stay within 65536 points.
    const auto first = uint16_t(mesh.points.size());
    for (size_t i = 0; i < corners.size(); ++i)
        mesh.points.push_back(
            {.position = positions[i], .normal = across / length, .colour = look.colour, .glow = look.glow});
    // A fan around the first corner: four corners give 0 1 2 and 0 2 3.
    for (size_t i = 1; i + 1 < corners.size(); ++i)
        mesh.corners.insert(mesh.corners.end(), {first, uint16_t(first + i), uint16_t(first + i + 1)});
    mesh.version++;
}

static void AddFace(Mesh& mesh, const Look& look, std::initializer_list<Vec3> corners)
{
    AddFace(mesh, look, std::span(corners.begin(), corners.size()));
}

// Six sides pulled in by the bevel, then twelve slanted edges and eight corner triangles that
// close the gaps. The bevel is limited to the smallest half size, or opposite edges would cross. A
// size of 1.25 0.4 1.85 with a bevel of 0.05 has outer 0.625 0.2 0.925 and inner 0.575 0.15 0.875.
void AddBox(Mesh& mesh, const Look& look, Vec3 size, float bevel)
{
    const Vec3 outer = size / 2.f;
    const Vec3 inner = outer - Vec3(std::min({bevel, outer.x, outer.y, outer.z}));

    // Each side with its normal and the two directions along it; the cross product of those is the normal.
    struct Side {
        int axis, along, up;
    };
    constexpr Side sides[] = {{0, 1, 2}, {1, 2, 0}, {2, 0, 1}};
    const auto corner = [&](const Side& side, float out, float along, float up) {
        Vec3 position;
        position[side.axis] = out * outer[side.axis];
        position[side.along] = along * inner[side.along];
        position[side.up] = up * inner[side.up];
        return position;
    };
    // On the negative side `along` runs backwards, which turns the normal outwards there, too.
    for (const Side& side : sides)
        for (const float out : {-1.f, 1.f})
            AddFace(mesh, look,
                    {corner(side, out, -out, -1), corner(side, out, out, -1), corner(side, out, out, 1),
                     corner(side, out, -out, 1)});
    // Without a bevel, inner equals outer and the sides already meet.
    if (bevel <= 0) return;

    for (const Side& side : sides)  // the edges along `up`, between the sides of `axis` and `along`
        for (const float out : {-1.f, 1.f})
            for (const float along : {-1.f, 1.f}) {
                const auto edge = [&](bool b_ofAxis, float up) {
                    Vec3 position;
                    position[side.axis] = out * (b_ofAxis ? outer : inner)[side.axis];
                    position[side.along] = along * (b_ofAxis ? inner : outer)[side.along];
                    position[side.up] = up * inner[side.up];
                    return position;
                };
                // Each change of sign mirrors the edge and would reverse its corners; running `up`
                // the other way makes up for it.
                const float turn = out * along;
                AddFace(mesh, look, {edge(true, -turn), edge(false, -turn), edge(false, turn), edge(true, turn)});
            }
    for (const float x : {-1.f, 1.f})
        for (const float y : {-1.f, 1.f})
            for (const float z : {-1.f, 1.f}) {
                const Vec3 a{x * outer.x, y * inner.y, z * inner.z}, b{x * inner.x, y * outer.y, z * inner.z},
                    c{x * inner.x, y * inner.y, z * outer.z};
                // An odd number of negative signs mirrors the triangle, so two corners change
                // places.
                if (x * y * z > 0)
                    AddFace(mesh, look, {a, b, c});
                else
                    AddFace(mesh, look, {a, c, b});
            }
}

// Starts at z and turns towards x. An index equal to sides comes back to the start and closes the
// round.
static Vec3 OnCircle(int index, int sides, float radius, float height)
{
    const float turn = 6.2831853f * float(index) / float(sides);
    return {std::sin(turn) * radius, height, std::cos(turn) * radius};
}

static void AddCap(Mesh& mesh, const Look& look, float radius, float height, int sides, bool b_up)
{
    for (int i = 0; i < sides; ++i) {
        const Vec3 middle{0, height, 0}, a = OnCircle(i, sides, radius, height),
                                         b = OnCircle(i + 1, sides, radius, height);
        if (b_up)
            AddFace(mesh, look, {middle, a, b});
        else
            AddFace(mesh, look, {middle, b, a});
    }
}

// Stands around the origin, from minus half the height to plus half. A radius of 0 at one end
// makes a cone, which has no cap there.
void AddCylinder(Mesh& mesh, const Look& look, float top, float bottom, float height, int sides)
{
    const float up = height / 2;
    for (int i = 0; i < sides; ++i) {
        const Vec3 a = OnCircle(i, sides, bottom, -up), b = OnCircle(i + 1, sides, bottom, -up),
                   c = OnCircle(i + 1, sides, top, up), d = OnCircle(i, sides, top, up);
        // At a tip two corners coincide. With bottom 0 those would be the first two of the four,
        // and AddFace would drop the whole side for want of a normal.
        if (top == 0)
            AddFace(mesh, look, {a, b, c});
        else if (bottom == 0)
            AddFace(mesh, look, {a, c, d});
        else
            AddFace(mesh, look, {a, b, c, d});
    }
    if (top > 0) AddCap(mesh, look, top, up, sides, true);
    if (bottom > 0) AddCap(mesh, look, bottom, -up, sides, false);
}

// Cuts a triangle into four and pushes the new corners out onto the ball, once for each level of
// detail. The corners stay at length 1 until the last level, where the radius comes in.
static void AddBallFace(Mesh& mesh, const Look& look, Vec3 a, Vec3 b, Vec3 c, float radius, int detail)
{
    if (detail == 0) return AddFace(mesh, look, {a * radius, b * radius, c * radius});
    const Vec3 ab = glm::normalize(a + b), bc = glm::normalize(b + c), ca = glm::normalize(c + a);
    AddBallFace(mesh, look, a, ab, ca, radius, detail - 1);
    AddBallFace(mesh, look, ab, b, bc, radius, detail - 1);
    AddBallFace(mesh, look, ca, bc, c, radius, detail - 1);
    AddBallFace(mesh, look, ab, bc, ca, radius, detail - 1);
}

// Starts from the twenty triangles of an icosahedron, and each level makes four of one: detail 1
// has 80 faces and 240 points. Detail 5 has 61440 points, nearly all that 16-bit indices can
// reach.
void AddBall(Mesh& mesh, const Look& look, float radius, int detail)
{
    const float t = (1 + std::sqrt(5.f)) / 2;
    Vec3 corners[] = {{-1, t, 0},  {1, t, 0},  {-1, -t, 0}, {1, -t, 0}, {0, -1, t},  {0, 1, t},
                      {0, -1, -t}, {0, 1, -t}, {t, 0, -1},  {t, 0, 1},  {-t, 0, -1}, {-t, 0, 1}};
    for (Vec3& corner : corners) corner = glm::normalize(corner);
    constexpr int faces[][3] = {{0, 11, 5},  {0, 5, 1},  {0, 1, 7},  {0, 7, 10}, {0, 10, 11}, {1, 5, 9}, {5, 11, 4},
                                {11, 10, 2}, {10, 7, 6}, {7, 1, 8},  {3, 9, 4},  {3, 4, 2},   {3, 2, 6}, {3, 6, 8},
                                {3, 8, 9},   {4, 9, 5},  {2, 4, 11}, {6, 2, 10}, {8, 6, 7},   {9, 8, 1}};
    for (const auto& [a, b, c] : faces) AddBallFace(mesh, look, corners[a], corners[b], corners[c], radius, detail);
}

// Stands upright around the z axis. `radius` reaches to the middle of the tube, so the ring
// measures radius plus tube on the outside.
void AddRing(Mesh& mesh, const Look& look, float radius, float tube, int sides)
{
    constexpr int around = 8;
    const auto position = [&](int side, int turn) {
        const float along = 6.2831853f * float(side) / float(sides), across = 6.2831853f * float(turn) / around;
        const float out = radius + tube * std::cos(across);
        return Vec3(out * std::cos(along), out * std::sin(along), tube * std::sin(across));
    };
    for (int i = 0; i < sides; ++i)
        for (int j = 0; j < around; ++j)
            AddFace(mesh, look, {position(i, j), position(i + 1, j), position(i + 1, j + 1), position(i, j + 1)});
}

// Each edge of the outline makes a triangle to the middle in front, one behind and a side between
// them. The outline must therefore go around 0 0, with every edge in view from there. A peak lifts
// only the middle, which slopes the faces.
void AddPlate(Mesh& mesh, const Look& look, std::span<const Vec2> corners, float depth, float peak)
{
    const float half = depth / 2;
    for (size_t i = 0; i < corners.size(); ++i) {
        Vec2 a = corners[i], b = corners[(i + 1) % corners.size()];
        // Puts each edge in the same turning sense, so the outline may be given either way round.
        // From 0 1 to 1 0 compares 0 with 1 and is swapped.
        if (a.x * b.y < b.x * a.y) std::swap(a, b);
        AddFace(mesh, look, {Vec3(0, 0, half + peak), Vec3(a, half), Vec3(b, half)});
        AddFace(mesh, look, {Vec3(0, 0, -half - peak), Vec3(b, -half), Vec3(a, -half)});
        AddFace(mesh, look, {Vec3(a, -half), Vec3(b, -half), Vec3(b, half), Vec3(a, half)});
    }
}

void AddDisc(Mesh& mesh, const Look& look, float radius, int sides) { AddCap(mesh, look, radius, 0, sides, true); }

// Lies on the ground facing up, with the second coordinate as z. The fan starts at the first
// corner, from which the whole outline must be in view. Each triangle is a face of its own, so the
// limit of AddFace on corners does not apply.
void AddPolygon(Mesh& mesh, const Look& look, std::span<const Vec2> corners)
{
    // Twice the area, with a sign that tells which way round the corners go: 0 0, 4 1, 2 5 gives
    // 18, and so its triangles are reversed to face up.
    float area = 0;
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vec2 a = corners[i], b = corners[(i + 1) % corners.size()];
        area += a.x * b.y - b.x * a.y;
    }
    const auto at = [&](size_t i) { return Vec3(corners[i].x, 0, corners[i].y); };
    const size_t firstPoint = mesh.points.size();
    for (size_t i = 1; i + 1 < corners.size(); ++i)
        if (area < 0)
            AddFace(mesh, look, {at(0), at(i), at(i + 1)});
        else
            AddFace(mesh, look, {at(0), at(i + 1), at(i)});

    Vec2 least = corners[0], most = corners[0];
    for (const Vec2 corner : corners) {
        least = glm::min(least, corner);
        most = glm::max(most, corner);
    }
    // The points were stored transformed, so this takes them back to the outline's own
    // coordinates. The transform must be invertible.
    const Mat4 back = glm::inverse(look.transform);
    for (size_t i = firstPoint; i < mesh.points.size(); ++i) {
        const Vec4 position = back * Vec4(mesh.points[i].position, 1);
        // Stretches the texture over the bounding box, with its top at the greatest z: corner 2 5
        // of the outline above gets 0.5, 0.
        mesh.points[i].inTexture = {(position.x - least.x) / (most.x - least.x),
                                    (most.y - position.z) / (most.y - least.y)};
    }
}

// One flat face for each stretch between two points; fewer than two points draw nothing.
// Neighbouring points must differ, as a stretch without length has no direction.
void AddRoad(Mesh& mesh, const Look& look, std::span<const Vec2> way, float width)
{
    // The right edge of the road at each point; at a corner, where the edges of both stretches meet.
    const auto edge = [&](size_t i) {
        const Vec2 before = i > 0 ? glm::normalize(way[i] - way[i - 1]) : glm::normalize(way[1] - way[0]);
        const Vec2 after = i + 1 < way.size() ? glm::normalize(way[i + 1] - way[i]) : before;
        const Vec2 right = glm::normalize(Vec2(before.y, -before.x) + Vec2(after.y, -after.x));
        // Longer at a bend, so that the stretches keep their width: a right angle at width 2 gives
        // 1.41 instead of 1. The limit of 0.3 stops sharp bends from growing long spikes.
        return right * (width / 2 / std::max(glm::dot(right, Vec2(after.y, -after.x)), 0.3f));
    };
    const auto at = [](Vec2 position) { return Vec3(position.x, 0, position.y); };
    // Both stretches at a point use the same edge there, so they join without a gap.
    for (size_t i = 0; i + 1 < way.size(); ++i)
        AddFace(
            mesh, look,
            {at(way[i] - edge(i)), at(way[i + 1] - edge(i + 1)), at(way[i + 1] + edge(i + 1)), at(way[i] + edge(i))});
}

}  // namespace engine::Shapes
