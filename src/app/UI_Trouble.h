#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/storage/FileTroubles.h"

namespace MyGame {

// Tells the player what is wrong with the files on this device, and what to do about it. Its notice lies over all
// scenes and needs nothing of them, since the trouble may be that a scene could not be built.
class UI_Trouble : public engine::Component {
public:
    static engine::Ref<UI_Trouble> me;

    bool b_cannotStart = false;  // set by the game: the only way on is out
    bool b_quit = false;         // the player has taken it

private:
    engine::Ref<engine::Object> notice;
    engine::Ref<engine::Text> tx_trouble;
    engine::Ref<engine::Button> btn_trouble;

    engine::FileTrouble::Kind told{};
    int quietFrames = 0;  // in which it is not told again

    void OnCreated() override;
    void OnFrame() override;
    void Show(const engine::FileTrouble& trouble);
    void Btn_OK();

    static const engine::Class<UI_Trouble> listed;
};

}  // namespace MyGame
