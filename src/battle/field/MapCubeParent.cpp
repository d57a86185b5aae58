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
        .Field("npcMapCubeParent", &MapCubeParent::npcMapCubeParent)
        .Field("mapcube_firstUse", &MapCubeParent::mapcube_firstUse)
        .Field("modeSeason_Queue", &MapCubeParent::modeSeason_Queue);

void MapCubeParent::OnCreated()
{
    me = *this;
    sceneOrder = AllSlots();
}

std::vector<engine::Ref<MapCube>> MapCubeParent::SlotsOf(const engine::Object& group)
{
    return group.GetAllBelow<MapCube>();
}

std::vector<engine::Ref<MapCube>> MapCubeParent::AllSlots() const { return object->GetAllBelow<MapCube>(true); }

void MapCubeParent::MoveToNewLevelPos()
{
    const int map = LevelData::MapTypeID();
    for (const engine::Ref<MapCube>& slot : sceneOrder) {
        slot->object->SetLast();
        if (slot->object->IsActive()) slot->ChangeToNewLevelPos(map);
    }
}

void MapCubeParent::RebackHidedPoint()
{
    for (const std::string& name : modeSeason_Queue) object->Need<MapCube>(name).object->SetActive(true);
}

MapCube& MapCubeParent::NewParking()
{
    engine::Object& slot = mapcube_firstUse->object->CopyAt({4000, 0, 0}, engine::noTurn, &*object);
    slot.SetName(parkingName);
    slot.SetActive(true);
    return *slot.Get<MapCube>();
}

}  // namespace MyGame
