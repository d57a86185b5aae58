#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_TalentBookItem;

// A card of the talent reveal. The player can tap it before its talent has arrived: then it opens by itself.
class ui_ShowGetTalentChild : public engine::Component {
public:
    void ShowClosed();
    void SetToMe(UI_TalentBookItem& book, const std::string& revealType);  // hidden until the card is open
    void Open();                                                           // nothing for one that is hidden or opened
    bool B_ShowDoing() const { return bool(co_open); }

private:
    engine::Ref<engine::Object> cover;  // breaks open
    engine::Ref<engine::Image> im_glow, im_front;
    engine::Ref<engine::Object> ef_Q4;        // sparks of the good ones
    engine::Ref<engine::Object> talentPoint;  // carries the book
    engine::Ref<engine::Text> tx_name;

    engine::Ref<UI_TalentBookItem> saveBook;
    std::string type;
    engine::RoutineHandle co_open;

    engine::Routine OpenIE();
    void Break(int quality);
    void ShowBook();

    static const engine::Class<ui_ShowGetTalentChild> listed;
};

}  // namespace MyGame
