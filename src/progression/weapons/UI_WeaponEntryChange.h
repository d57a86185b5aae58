#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

class UI_WeaponEntryChangeChild;

// Exchanges an entry of the weapon that UI_WeaponEdit shows: the player pays for an offer of the backend, then keeps it
// or throws it away.
class UI_WeaponEntryChange : public engine::Component {
public:
    void CallMe();
    void BtnCleseMe();

    // ---- for its rows
    void Select(UI_WeaponEntryChangeChild& row);
    void ShowCanGetEntrys();  // what the selected entry may become

private:
    std::vector<engine::Ref<UI_WeaponEntryChangeChild>> entryCagChilds;  // entries 0 to 2 are the normal ones
    engine::Ref<engine::Object> grid;
    engine::Ref<engine::Image> im_Quality, im_head;
    engine::Ref<engine::Button> btn_goChange;
    engine::Ref<engine::Text> tx_goChange, tx_needItem1, tx_needItem2;  // gold and crystals
    engine::Ref<engine::Object> ef_doing, canGetShowPannel, checkPannel;
    engine::Ref<engine::Text> tx_canGetAtts;
    engine::Ref<UI_WeaponEntryChangeChild> selectEntryChild;
    engine::Ref<UI_WeaponEntryChangeChild> checkedEntryChild, oldEntryChild;  // the offer, and what it would replace

    std::string newEntryAttName;  // the offer; "" for none
    float _newEntruAtt = 0;

    void Btn_Cloud_GetNewEntry();
    void EndRolling();
    void ShowOffer(const std::string& key, float value);
    engine::Routine CountDownIE();
    void BtnPopCancleNewEntry();
    void ForgetOffer();
    void Btn_Cloud_ChangeNewEntry();
    void ShowTaken(bool b_oldFound, bool b_added);
    void BtnCloseCanGetShowSet();
    std::string CanGetText() const;

    static const engine::Class<UI_WeaponEntryChange> listed;
};

// An entry: its text, and how far its value is on the way from the lowest to the highest.
class UI_WeaponEntryChangeChild : public engine::Component {
public:
    std::string myAttNameKey;
    float _myAtt = 0;
    int _myID = 0;  // its row

    engine::Ref<engine::Text> tx_att;
    engine::Ref<engine::Slider> sc_progress;

    void SetEntry(const std::string& key, float value, int row);  // all but its text
    void ShowProGress();
    void SelectMe();

private:
    void BtnShowCanGet();

    static const engine::Class<UI_WeaponEntryChangeChild> listed;
};

}  // namespace MyGame
