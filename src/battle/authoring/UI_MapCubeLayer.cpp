/*
 * Moves a tree of objects to the authoring layer and remembers its parts, so that CloseEffect can
 * find them later; before ChangeLayer it has nothing to work on.
 */
#include "battle/authoring/UI_MapCubeLayer.h"

#include "data/Layers.h"
#include "engine/core/Class.h"

namespace MyGame {

const engine::Class<UI_MapCubeLayer> UI_MapCubeLayer::listed =
    engine::Class<UI_MapCubeLayer>("UI_MapCubeLayer")
        .Operation("ChangeLayer", &UI_MapCubeLayer::ChangeLayer)
        .Operation("CloseEffect", &UI_MapCubeLayer::CloseEffect);

void UI_MapCubeLayer::ChangeLayer()
{
    object->SetLayerRecursively(engine::Layers::Authoring);
    changed = {object};
    // The list grows while it is read, so an index is used: growth would invalidate iterators.
    for (size_t i = 0; i < changed.size(); ++i)
        for (engine::Object* child : changed[i]->Children()) changed.emplace_back(child);
}

void UI_MapCubeLayer::CloseEffect()
{
    for (const ObjectRef& part : changed)
        if (part && part->GetName() == "SelectEffect") part->SetActive(false);
}

}  // namespace MyGame
