#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// An arrow beside a list: grey while the list cannot move its way.
class ScrollLeftRightButton : public engine::Component {
public:
    void LinkToScrollBarSetMeStatus(ObjectRef scrollbar);  // for the bar's `changed`

private:
    bool b_iAmLeft = false;  // it points to the start

    static const engine::Class<ScrollLeftRightButton> listed;
};

}  // namespace MyGame
