#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

// The card of the selected role: who it is, and its way into the team.
class UI_Left : public engine::Component {
public:
    static engine::Callback<> Ac_CallLeftSet;  // shows the selected role
    engine::Ref<engine::Object> left_base;     // all that it shows

    void CallLeftSet();
    void BtnCloseSet();

private:
    std::vector<engine::Ref<engine::Image>> bg_colors;  // stripes in the colours of its grade
    engine::Ref<engine::Image> im_cardBG, im_card, im_3DBG, im_3DRole;
    engine::Ref<engine::Text> tx_des, mark_tx_atkMode, mark_tx_dingwei;  // DingWei: what it is good at
    engine::Ref<engine::Image> mark_im_dingwei;
    engine::Ref<engine::Object> btn_SetToTeam, mark_inTeam;

    void OnCreated() override;
    void OnStarted() override;
    void ShowCard(int chKey);

    static const engine::Class<UI_Left> listed;
};

}  // namespace MyGame
