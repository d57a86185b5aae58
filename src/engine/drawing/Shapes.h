#pragma once
#include <span>

#include "engine/drawing/Mesh.h"

// Puts a mesh together from simple bodies with flat faces.
namespace engine::Shapes {

struct Look {
    Mat4 transform{1};  // of the body within the mesh
    Colour colour;
    float glow = 0;
};

void AddBox(Mesh& mesh, const Look& look, Vec3 size, float bevel = 0);  // bevel: width of its slanting edges
void AddCylinder(Mesh& mesh, const Look& look, float top, float bottom, float height, int sides);  // two radii
void AddBall(Mesh& mesh, const Look& look, float radius, int detail);  // 20 faces, four times as many with each detail
void AddRing(Mesh& mesh, const Look& look, float radius, float tube, int sides = 24);  // stands upright, facing z
// Upright, facing z. Every corner must be in sight of the origin, which stands out by `peak` on both sides.
void AddPlate(Mesh& mesh, const Look& look, std::span<const Vec2> corners, float depth, float peak);

// ---- flat on the ground, seen from above

void AddDisc(Mesh& mesh, const Look& look, float radius, int sides);
// Corners are x and z, without inner angles. A texture lies over all of it, its top far away.
void AddPolygon(Mesh& mesh, const Look& look, std::span<const Vec2> corners);
void AddRoad(Mesh& mesh, const Look& look, std::span<const Vec2> way, float width);  // x and z of its middle

}  // namespace engine::Shapes
