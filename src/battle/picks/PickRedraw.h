#pragma once
#include <functional>
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The button on both picks that draws anew for a watched ad, three times in a battle.
class PickRedraw : public engine::Component {
public:
    void Show();  // how many are used up
    // Only an ad that was watched counts. Nothing happens after the third.
    void WatchAd(std::function<void()> drawAgain);
    void ClearADCount() { ADCount = 0; }

private:
    static constexpr int ADCountMax = 3;
    int ADCount = 0;
    engine::Ref<engine::Text> tx_ADCount;

    static const engine::Class<PickRedraw> listed;
};

}  // namespace MyGame
