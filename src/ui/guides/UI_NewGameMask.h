#pragma once
#include <string>

#include "engine/core/Component.h"

namespace MyGame {

// Lies over the button of a feature until the player has won a certain level. The first lobby after that announces
// what is new.
class UI_NewGameMask : public engine::Component {
public:
    // "1|40004"; "my_17": the level stands in that row of the tuning table; two joined by ":": either will do.
    std::string levelID;

    void CheckOpen();
    bool CheckActive(const std::string& levelKey);  // true: the feature is open and the mask gone
    // Its number lies below the highest cleared layer. So it opens "1|4", but no level of the loop mode, such as 40004.
    static bool CheckXunHuanLastIsMath(const std::string& levelKey);
    bool CanOpen(const std::string& levelKey, const std::string& nextKey) const;  // it is news for the player
    void CallTip();                                                               // names the level to win

private:
    std::string modeName;                                             // the feature's name, a term
    ObjectRef openRedPoint, openRedPoint_Other, openRedPoint_Other2;  // lit when the feature has just opened
    int _guideID = 0;                                                 // the lobby's guide that follows; 0: none
    bool b_needHide = false, b_needActive = false;
    ObjectRef needHideButton, needActiveButton;  // at scale 0, and off, while the feature is locked

    void OnCreated() override;
    void OnStarted() override { CheckOpen(); }
    void ShowFeature(bool b_open) const;
    void Announce() const;

    static const engine::Class<UI_NewGameMask> listed;
};

}  // namespace MyGame
