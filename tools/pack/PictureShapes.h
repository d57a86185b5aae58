#pragma once
#include <functional>
#include <pugixml.hpp>
#include <vector>

#include "engine/core/Math.h"

// The shapes of picture recipes, and how recipes write numbers. PictureRecipe.h lists them for whoever draws.
namespace packer {

// How far a point lies outside of a shape; negative inside.
using Distance = std::function<float(engine::Vec2)>;

// The shape of an element in a picture of this size. None for an element that is no shape.
Distance ShapeOf(pugi::xml_node element, engine::Vec2 whole);

// What an attribute lists: "1, 2 3", "x y, x y", "x y". Empty, or the other value, when it is left out.
std::vector<float> Numbers(pugi::xml_node element, const char* name);
std::vector<engine::Vec2> Points(pugi::xml_node element, const char* name);
engine::Vec2 Pair(pugi::xml_node element, const char* name, engine::Vec2 otherwise);

}  // namespace packer
