#pragma once
#include <optional>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class TalentFace;

// A drawn talent, and what it brought.
struct DrawnTalent {
    enum Gain { newTalent, newStar, chip, experience } gain = newTalent;
    int talentLine = 0;
    int chips = 0;  // with this one
};

// A card of the talent reveal. The player can tap it before its talent has arrived: then it opens by itself. A tap on
// an open one describes the talent.
class ui_ShowGetTalentChild : public engine::Component {
public:
    void ShowClosed();
    void SetToMe(const DrawnTalent& drawn) { talent = drawn; }
    void Open();
    bool B_IsOpen() const { return b_isOpen; }

private:
    engine::Ref<TalentFace> face;
    engine::Ref<engine::Text> tx_name;
    engine::Ref<engine::Slider> slider_star;
    engine::Ref<engine::Object> im_newMark, im_starUpMark, im_item7Mark;
    engine::Ref<engine::Text> tx_chipCount;  // of talent experience
    engine::Ref<engine::Image> im_glow;

    std::optional<DrawnTalent> talent;
    engine::RoutineHandle co_open;
    bool b_isOpen = false;

    void OnStarted() override;
    void DoPointer();
    engine::Routine OpenIE();
    void ShowTalent();

    static const engine::Class<ui_ShowGetTalentChild> listed;
};

}  // namespace MyGame
