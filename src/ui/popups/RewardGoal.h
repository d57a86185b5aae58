#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// The picture of an item beside its count, or of whatever else takes it: rewards of the item fly there.
class RewardGoal : public engine::Component {
public:
    static ObjectRef Seen(int item);  // the one that lies in front; none when no panel shows one

private:
    int item = 0;

    void OnSwitchedOn() override;
    void OnSwitchedOff() override;

    static const engine::Class<RewardGoal> listed;
};

}  // namespace MyGame
