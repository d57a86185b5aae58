#include "battle/field/MapCubeParent.h"

#include "battle/LevelData.h"
#include "battle/field/MapCube.h"
#include "engine/core/Class.h"

namespace MyGame {

engine::Ref<MapCubeParent> MapCubeParent::me;

const engine::Class<MapCubeParent> MapCubeParent::listed =
    engine::Class<MapCubeParent>("MapCubeParent")
        .Static("me", &MapCubeParent::me)
        .Field("tableMapCubeParent", &MapCubeParent::tableMapCubeParent)
        .Field("groundMapCubeParent", &MapCubeParent::groundMapCubeParent)
        .Field("npcMapCubeParent", &MapCubeParent::npcMapCubeParent);

std::vector<engine::Ref<MapCube>> MapCubeParent::SlotsOf(const engine::Object& group)
{
    return group.GetAllBelow<MapCube>();
}

std::vector<engine::Ref<MapCube>> MapCubeParent::AllSlots() const
{
    std::vector<engine::Ref<MapCube>> slots;
    for (const auto& group : {tableMapCubeParent, groundMapCubeParent, npcMapCubeParent})
        for (const auto& slot : SlotsOf(*group)) slots.push_back(slot);
    return slots;
}

void MapCubeParent::MoveToNewLevelPos()
{
    for (const auto& slot : AllSlots()) slot->ChangeToNewLevelPos(LevelData::GetLevelData().sceneID);
}

}  // namespace MyGame
