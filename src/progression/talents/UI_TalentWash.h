#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class TalentFace;
class UI_TalentBookItem;
class UI_TalentPoint;

// Puts talents into the slots of roles and takes them out. A talent sits on one role at a time. What has changed is
// sent when the role's panel or the role bag closes.
class UI_TalentWash : public engine::Component {
public:
    static engine::Ref<UI_TalentWash> me;
    bool b_Opening = false;                          // the player chooses a talent for UI_Talent::selectTalent
    engine::Ref<UI_TalentBookItem> readyWashTalent;  // the chosen one; none while the panel is closed
    engine::Ref<engine::Object> bagPoint;            // carries the bag meanwhile

    void CallWashPannel();  // opens the choice
    void SelectOneTalentBook(UI_TalentBookItem& uI_TalentBookItem, const std::string& des);
    void BtnGoWash();              // the role puts on the chosen talent
    void BtnDown();                // takes off what is in the slot
    void BtnReadyTalentBackBag();  // leaves the choice

private:
    engine::Ref<engine::Text> tx_des, tx_nullTip;
    engine::Ref<TalentFace> picked;
    engine::Ref<engine::Button> btn_goWash;
    engine::Ref<engine::Object> ts_selectLight;

    void OnCreated() override { me = *this; }
    void SelectLightIn(engine::Object& parent);
    void SelectLightOut();
    void Ready_Wash(int _unEquipChKey);
    void Cloud_TalentWash_OverSet(int selectChKey, UI_TalentPoint& slot, int _unEquipChKey);
    void PutOn(UI_TalentPoint& slot, int selectChKey, int _unEquipChKey);

    static const engine::Class<UI_TalentWash> listed;
};

}  // namespace MyGame
