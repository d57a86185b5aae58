/*
 * Puts the field's slots where the present map wants them. The slots found at creation are kept in
 * sceneOrder. A change of level first restores that order, then lets each layout of the map switch
 * slots on or off and write their positions, and lastly moves the slots that are on.
 */
#include "battle/field/MapCubeParent.h"

#include "battle/LevelData.h"
#include "battle/field/MapCube.h"
#include "battle/field/MapLayout.h"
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
        .Optional("layouts", &MapCubeParent::layouts)
        .Field("modeSeason_Queue", &MapCubeParent::modeSeason_Queue);

void MapCubeParent::OnCreated()
{
    me = *this;
    // Taken once, before a level has changed anything. Slots that NewParking makes later are not
    // added, so level changes leave them where they are.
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
    // Sending each slot to the end in turn leaves them in the order of sceneOrder. This has to
    // come before TakeLayout, which matches slots to positions by index.
    for (const engine::Ref<MapCube>& slot : sceneOrder) slot->object->SetLast();
    for (const engine::Ref<MapLayout>& layout : layouts) {
        if (layout->map != map) continue;
        TakeLayout(*groundMapCubeParent, map, layout->ground);
        TakeLayout(*tableMapCubeParent, map, layout->bench);
        TakeLayout(*npcMapCubeParent, map, layout->AlongRoad(npcMapCubeParent->ChildCount()));
    }
    // Comes after the layouts, because they decide which slots are on and write the position under
    // this map's key.
    for (const engine::Ref<MapCube>& slot : sceneOrder)
        if (slot->object->IsActive()) slot->ChangeToNewLevelPos(map);
}

// Slots for which the map has no position are off.
void MapCubeParent::TakeLayout(const engine::Object& group, int map, const std::vector<engine::Vec2>& places)
{
    const auto slots = group.GetAllBelow<MapCube>(true);
    for (size_t i = 0; i < slots.size(); ++i) {
        // With 12 slots and 10 places, slots 0 to 9 are on, and 10 and 11 are off. Places beyond
        // the last slot are ignored.
        slots[i]->object->SetActive(i < places.size());
        if (i < places.size()) slots[i]->dic_type_vec3[map] = {places[i].x, 0, places[i].y};
    }
}

void MapCubeParent::RebackHidedPoint()
{
    for (const std::string& name : modeSeason_Queue) object->Need<MapCube>(name).object->SetActive(true);
}

MapCube& MapCubeParent::NewParking()
{
    engine::Object& slot = mapcube_firstUse->object->CopyAt(MapCube::vector4000, engine::noTurn, &*object);
    slot.SetName(parkingName);
    slot.SetActive(true);
    return *slot.Get<MapCube>();
}

}  // namespace MyGame
