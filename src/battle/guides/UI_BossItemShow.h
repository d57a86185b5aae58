#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// What a fallen boss leaves behind. The player is shown the first one ever; later ones only fly to their
// counter.
class UI_BossItemShow : public engine::Component {
public:
    static engine::Ref<UI_BossItemShow> me;
    static bool b_iAmOpen;  // from the boss's death on; its wave does not end before

    void CallMe();       // a boss has fallen
    void ForeceClose();  // the battle is over: nothing comes any more
    static int DroppedItem() { return 21; }

private:
    engine::Ref<engine::Image> im_item;
    engine::Ref<engine::Text> tx_name, tx_des;
    bool b_showOver = false;  // the player has been shown one

    void OnCreated() override;
    engine::Routine ShowIE();
    void Present();
    void Close();

    static const engine::Class<UI_BossItemShow> listed;
};

}  // namespace MyGame
