#pragma once

#include "engine/core/Component.h"

namespace MyGame {

// The panel of one role. New levels and changed talents are sent when it closes.
//
//     UI_TeamEdit::me->selectChKey = chKey;
//     UI_RoleSet::me->BtnOpenSet();
class UI_RoleSet : public engine::Component {
public:
    static engine::Ref<UI_RoleSet> me;
    static constexpr int _mySlib = 0;  // the role's card and its talent page come after this sibling

    bool iAmOpen = false;

    void BtnOpenSet();
    void BtnCloseSet();

    // Levels are on their way, and have arrived. After every third time the button stays covered for a while.
    void ShowMask_BtnLvUp();
    void HideMask_BtnLvUp();

private:
    engine::Ref<engine::Object> mask_btnLvUp;
    engine::Ref<engine::Object> fromPannel;  // the way back: the role screen or the bag
    int _toServerCount = 0;                  // uploads since the last pause

    void OnCreated() override;
    engine::Routine PauseIE();
    engine::Routine HideMaskIE();

    static const engine::Class<UI_RoleSet> listed;
};

}  // namespace MyGame
