#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

// The player's name and level, in the corner of the lobby and in the settings.
class UI_Lord : public engine::Component {
public:
    static engine::Callback<std::string> action_GetSetUserName;  // shows this name
    static engine::Callback<> action_RefreshLordLevel;
    static std::string userName;  // as shown; who has none of their own is called "Loard" and a part of the id

private:
    engine::Ref<engine::Text> tx_userName, tx_userNamePop;  // the second of each in the settings
    engine::Ref<engine::Text> tx_userLevel, tx_userLevelPop;
    engine::Ref<engine::Slider> slider_userLv, slider_userLvPop;
    engine::Ref<engine::Text> tx_id;
    engine::Ref<engine::Text> tx_needEXP;
    engine::Ref<engine::Object> redPoint_outTech;  // a new level has come, or the next node can be activated

    void OnCreated() override;
    void OnStarted() override;
    void GetSetUserName(std::string name);
    void RefresLordLevel();
    engine::Routine FollowTechPointIE();

    static const engine::Class<UI_Lord> listed;
};

}  // namespace MyGame
