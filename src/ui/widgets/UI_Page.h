#pragma once
#include "engine/core/Component.h"
#include "engine/core/Enum.h"

namespace MyGame {

NAMED_ENUM(PageType, job, other);

// A tab: a tap brings the highlight that it shares with the others.
class UI_Page : public engine::Component {
public:
    void SetMe();

    PageType pageType{};  // what its page lists
    int _jobID = 0;

private:
    ObjectRef selecLight;
    bool b_firstSibling = false;  // the highlight lies behind the tab's other children
    engine::Vec2 v2_fix{0};
    ObjectRef auidoObj;  // template of a sound

    void OnStarted() override;

    static const engine::Class<UI_Page> listed;
};

}  // namespace MyGame
