#include "engine/ui/Graphic.h"

namespace engine {

Vec4 Graphic::Box() const
{
    const Vec2 size = object->Size(), from = -object->GetRect().pivot * size;
    return {from, from + size};
}

}  // namespace engine
