#pragma once
#include "engine/core/Class.h"
#include "engine/ui/Graphic.h"

namespace engine {

// A class of graphics, listed with the fields that all of them have.
template <class T>
Class<T> GraphicClass(std::string name)
{
    return Class<T>(std::move(name))
        .Field("colour", &T::colour)
        .Field("look", &T::look)
        .Field("touchable", &T::b_touchable);
}

}  // namespace engine
