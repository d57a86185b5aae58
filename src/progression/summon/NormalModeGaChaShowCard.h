#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_GaChaCard;
class UI_NewRoleBox;

struct SummonedRole;

// Turns over the cards of NormalModeGaChaRole::list_gachaChKeys: one, or ten and then all of them side by side. New
// roles are introduced.
class NormalModeGaChaShowCard : public engine::Component {
public:
    bool b_carIsNewRole = false;   // cards show an empty bar
    bool b_nowIsLuckTime = false;  // it lies over a battle, with the blurred picture behind it
    engine::Ref<UI_NewRoleBox> newRoleBox;

    void Show_Idle(bool b_tenGacha);  // the first card arrives and waits for the backend
    void Show_Card();
    void Show_Card_More();
    void BtnMarkSkip() { b_skip = true; }
    void BtnInLuckTimeColseSet();
    void CloseMe();

    // Introduces a role, also one that came in another way. 1: plainly, 2: by its grade, 3: grandly and not as new.
    void ShowNewRoleBox(int chKey, int actionType);

private:
    engine::Ref<engine::Object> carBox_1;                        // the stage of one card
    engine::Ref<engine::Object> showPanel_Wait, showPanel_Show;  // face down, and turned over
    engine::Ref<UI_GaChaCard> showPanel_Show_Card;
    std::vector<engine::Ref<engine::Image>> glows;  // in the colour of the card's grade
    engine::Ref<engine::Object> ef_Q4_showOver;
    engine::Ref<engine::Text> tx_cardCount;    // cards to come; its parent is the counter
    engine::Ref<engine::Button> btn_select_1;  // to the next card
    engine::Ref<engine::Object> btn_skip;
    engine::Ref<engine::Object> moreCardsOverShow;
    std::vector<engine::Ref<UI_GaChaCard>> moreCards;
    engine::Ref<engine::Object> btn_moreOverBack;  // to the hall

    int _child = 0;       // times that the player has gone on
    bool b_skip = false;  // the player wants to see the rest at once

    void OnStarted() override;
    void ShowWait();
    engine::Routine ShowOneOverIE(SummonedRole card, engine::Ref<engine::Object> wayOn);
    engine::Routine Show_Card_MoreIE(std::vector<SummonedRole> cards);
    engine::Routine ShowGridIE(std::vector<SummonedRole> cards);

    static const engine::Class<NormalModeGaChaShowCard> listed;
};

}  // namespace MyGame
