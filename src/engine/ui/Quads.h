#pragma once
#include "engine/drawing/UiList.h"

// Small helpers for the four-cornered pieces of the UI.
namespace engine {

// A straight one: left, bottom, right, top; its area in the texture as left, top, right, bottom.
UiQuad Straight(const Vec4& box, const Vec4& uv, const Texture* texture = nullptr);

bool IsStraight(const UiQuad& quad);       // its sides are level and upright
void Crop(UiQuad& quad, const Vec4& box);  // a straight one; cuts the texture with it

}  // namespace engine
