/*
 * Keeps a position for each slot and map in the slot's own dic_type_vec3, with the map type id as
 * key. Saving writes the slots' present places under the map that mapName names, and SetPos puts
 * them back from there through GetV3.
 */
#include "battle/authoring/JB_MapCubeSetting.h"

#include "battle/LevelData.h"
#include "battle/field/MapCube.h"
#include "engine/core/Class.h"

namespace MyGame {

const engine::Class<JB_MapCubeSetting> JB_MapCubeSetting::listed =
    engine::Class<JB_MapCubeSetting>("JB_MapCubeSetting")
        .Field("mapName", &JB_MapCubeSetting::mapName)
        .Operation("SaveThisPos", &JB_MapCubeSetting::SaveThisPos)
        .Operation("SetPos", &JB_MapCubeSetting::SetPos)
        .Operation("ShowMark", &JB_MapCubeSetting::ShowMark)
        .Operation("HideMark", &JB_MapCubeSetting::HideMark);

void JB_MapCubeSetting::SaveThisPos()
{
    const int map = NamedMap();
    if (map == 0) return;
    // Positions are relative to the parent, so a layout holds when the whole tree is moved. Saving
    // again replaces what that map had.
    for (const auto& slot : object->GetAllBelow<MapCube>()) slot->dic_type_vec3[map] = slot->object->LocalPosition();
}

void JB_MapCubeSetting::SetPos()
{
    for (const auto& slot : object->GetAllBelow<MapCube>()) slot->object->SetLocalPosition(GetV3(*slot));
}

engine::Vec3 JB_MapCubeSetting::GetV3(const MapCube& slot) const
{
    // A slot without an entry yields the place it has now, so SetPos leaves it there.
    const auto saved = slot.dic_type_vec3.find(NamedMap() != 0 ? NamedMap() : LevelData::firstMap);
    return saved == slot.dic_type_vec3.end() ? slot.object->LocalPosition() : saved->second;
}

int JB_MapCubeSetting::NamedMap() const
{
    // The text must match exactly: "40300" gives 40300, but "40350" gives 0.
    for (int map = LevelData::firstMap; map <= LevelData::lastMap; map += 100)
        if (mapName == std::to_string(map)) return map;
    return 0;
}

// The mark of a slot is its first child.
void JB_MapCubeSetting::SwitchMarks(bool b_on)
{
    for (const auto& slot : object->GetAllBelow<MapCube>())
        if (slot->object->ChildCount() > 0) slot->object->Child(0)->SetActive(b_on);
}

}  // namespace MyGame
