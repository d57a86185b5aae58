#pragma once
#include <vector>
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// For whoever edits the scene: shows it as it starts, or as it is in battle. The game never calls it.
class JB_ShowHide : public engine::Component {
public:
    void SettingBattleMode() { Switch(true); }
    void SettingStartMode() { Switch(false); }

private:
    std::vector<ObjectRef> startNeedHide, startNeedShow;
    std::vector<engine::Ref<engine::Camera>> camerNeedHide, camerNeedShow;

    void Switch(bool b_battle);

    static const engine::Class<JB_ShowHide> listed;
};

}  // namespace MyGame
