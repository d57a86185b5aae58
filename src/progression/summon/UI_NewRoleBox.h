#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

struct Reward;

// Introduces a role that the player has just got.
class UI_NewRoleBox : public engine::Component {
public:
    bool b_iAmOpen = false;

    void ShowMe(int chKey, int actionType);  // as NormalModeGaChaShowCard::ShowNewRoleBox
    void BtnClose();

    // After ShowMe: the role was there before, and this is what its copy became.
    void ShowCopy(const Reward& copy);

private:
    engine::Ref<engine::Image> im_qulityBG, card;
    engine::Ref<engine::Object> im_newMark;
    engine::Ref<engine::Text> tx_name, tx_skill_des;
    engine::Ref<engine::Text> mark_atkMode;  // how it attacks
    engine::Ref<engine::Image> im_dingwei;   // what it is good at
    engine::Ref<engine::Text> tx_dingwei;

    static const engine::Class<UI_NewRoleBox> listed;
};

}  // namespace MyGame
