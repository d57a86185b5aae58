#pragma once
#include <string>
#include "engine/core/Component.h"

namespace MyGame {

class MapCube;

// For whoever lays out maps: works on all slots below its object. The game never calls it.
class JB_MapCubeSetting : public engine::Component {
public:
    std::string mapName;  // a map type id, "40000" to "40900"

    void SaveThisPos();  // where the slots stand now is their position on that map; nothing for another name
    void SetPos();       // they go there; for another name to their positions on the first map
    engine::Vec3 GetV3(const MapCube& slot) const;

    void ShowMark() { SwitchMarks(true); }
    void HideMark() { SwitchMarks(false); }

private:
    int NamedMap() const;  // 0: none
    void SwitchMarks(bool b_on);

    static const engine::Class<JB_MapCubeSetting> listed;
};

}  // namespace MyGame
