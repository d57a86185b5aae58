#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_TalentBookBag;
class UI_TalentBookItem;

// Puts talents into the slots of roles and takes them out. A talent sits on one role at a time. What has changed is
// sent when the role's screen closes.
class UI_TalentWash : public engine::Component {
public:
    static engine::Ref<UI_TalentWash> me;
    bool b_Opening = false;  // the player chooses a talent for UI_Talent::selectTalent

    void CallWashPannel();  // opens the choice
    void SelectOneTalentBook(UI_TalentBookItem& book);
    void BtnGoWash();              // the role puts on the chosen talent
    void BtnDown();                // takes off what is in the slot
    void BtnReadyTalentBackBag();  // leaves the choice

private:
    engine::Ref<UI_TalentBookBag> bag;
    engine::Ref<engine::Text> tx_des, tx_nullTip;
    engine::Ref<engine::Button> btn_goWash;
    engine::Ref<engine::Object> ts_selectLight;
    engine::Ref<UI_TalentBookItem> readyWashTalent;  // the chosen one

    void OnCreated() override { me = *this; }
    void Cloud_TalentWash_OverSet(int _talentLine);

    static const engine::Class<UI_TalentWash> listed;
};

}  // namespace MyGame
