#pragma once
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

// The screen of one role. It opens over any other panel; new levels are sent when it closes.
//
//     UI_TeamEdit::me->selectChKey = chKey;
//     UI_RoleSet::me->BtnOpenSet();
class UI_RoleSet : public engine::Component {
public:
    static engine::Ref<UI_RoleSet> me;

    bool iAmOpen = false;
    engine::Event<> closed;

    void BtnOpenSet();
    void BtnCloseSet();

private:
    engine::Ref<engine::Object> mask_btnLvUp;  // lies over the level-up button while levels are being sent
    int _toServerCount = 0;                    // sent since the last pause

    // What lies behind this screen is hidden while it is open: beside the panels one sees the role itself.
    std::vector<engine::Ref<engine::Object>> behind;
    void ShowBehind(bool b_shown);

    void OnCreated() override;
    void ShowMask_BtnLvUp();
    engine::Routine HideMask_BtnLvUp();
    engine::Routine PauseIE();

    static const engine::Class<UI_RoleSet> listed;
};

}  // namespace MyGame
