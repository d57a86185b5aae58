#pragma once
#include <string>

#include "engine/core/Component.h"

namespace MyGame {

// Lies over the button of a feature until the player has won a certain level. Right after that battle it announces
// what is new.
class UI_NewGameMask : public engine::Component {
public:
    // "1|40004"; "my_17": the level stands in that line of the tuning table; two joined by ":": either will do.
    std::string levelID;

private:
    std::string modeName;                        // the feature's name, a term
    engine::Ref<engine::Object> openRedPoint;    // lit when the feature has just opened
    engine::Ref<engine::Object> needHideButton;  // unseen while the feature is locked
    int _guideID = 0;                            // the lobby's guide that follows; 0: none

    void OnCreated() override;
    void OnStarted() override;
    void Announce() const;
    void CallTip() const;

    static const engine::Class<UI_NewGameMask> listed;
};

}  // namespace MyGame
