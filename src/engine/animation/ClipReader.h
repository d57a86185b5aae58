#pragma once
#include <pugixml.hpp>

#include "engine/animation/Controller.h"

// Reads the XML elements that Clip.h and Controller.h describe. What cannot be read is logged as an error
// and left out.
namespace engine {

// The binder finds what stands outside the element: a controller's clips, an event's object or asset.
AssetRef<Clip> ReadClip(pugi::xml_node element, Binder* binder = nullptr);
AssetRef<Controller> ReadController(pugi::xml_node element, Binder* binder = nullptr);

}  // namespace engine
