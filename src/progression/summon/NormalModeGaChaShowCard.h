#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

struct SummonedRole;
class UI_GaChaCard;
class UI_NewRoleBox;

// Turns over the cards of a summon: one, or ten and then all of them side by side. New roles are introduced.
class NormalModeGaChaShowCard : public engine::Component {
public:
    void Show_Idle(bool b_tenGacha);                         // the first card arrives and waits for the backend
    void Show_Card(const std::vector<SummonedRole>& cards);  // turns over one after another; all are granted already
    void CloseMe();

    void ShowNewRoleBox(int chKey);  // introduces a role, also one that came in another way

private:
    engine::Ref<engine::Object> carBox_1;  // the stage: one card, face down at first
    engine::Ref<UI_GaChaCard> showCard;
    std::vector<engine::Ref<engine::Image>> glows;  // in the colour of the card's grade
    engine::Ref<engine::Text> tx_cardCount;         // cards to come
    engine::Ref<engine::Object> btn_skip, Btn_Select;
    engine::Ref<engine::Object> moreCardsOverShow;
    std::vector<engine::Ref<UI_GaChaCard>> moreCards;
    engine::Ref<engine::Object> btn_moreOverBack;
    engine::Ref<UI_NewRoleBox> newRoleBox;

    bool b_next = false;  // the player has seen the card
    bool b_skip = false;  // and wants to see the rest at once

    void OnStarted() override;
    void BtnNext() { b_next = true; }
    void BtnMarkSkip() { b_skip = true; }

    engine::Routine Show_CardIE(std::vector<SummonedRole> cards);
    engine::Routine ShowOneOverIE(SummonedRole card);
    engine::Routine Show_CardMoreIE(std::vector<SummonedRole> cards, size_t introduced);

    static const engine::Class<NormalModeGaChaShowCard> listed;
};

}  // namespace MyGame
