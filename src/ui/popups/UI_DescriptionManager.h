#pragma once
#include <functional>
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_Description;

// The tooltip. There is one for everything; UI_Description says what it belongs to.
class UI_DescriptionManager : public engine::Component {
public:
    static engine::Ref<UI_DescriptionManager> me;

    void OpenDescription(UI_Description& desCom);
    void CloseDescription();  // use UIManager::CloseDescription
    void SetPannelOpen();
    void SetTxDes(const std::string& des);
    void GoToRoleSetOpenTalent();

    void FixPosition();  // beside the finger, in place of the middle
    void ActionAni();    // arrives once more

private:
    engine::Ref<UI_Description> selectCom;  // what it shows

    ObjectRef box;  // all but the veil
    engine::Ref<engine::Text> tx_title, tx_des;
    engine::Ref<engine::Image> im_icon;
    ObjectRef detailGroup;  // of an item: how many the player has, and where it comes from
    engine::Ref<engine::Text> tx_haveCount;
    engine::Ref<engine::Button> btn_getWay, btn_go, btn_go2;
    ObjectRef Need;                      // the price on btn_go
    engine::Ref<engine::Image> im_need;  // what it is paid in

    void OnCreated() override { me = *this; }
    void ShowDetail();
    void ShowBtn();
    void ShowTalentButtons();
    void ShowTechButton();
    void Offer(engine::Button& button, const std::string& label, std::function<void()> action);
    void SetBoxPop(int boxLine);

    static const engine::Class<UI_DescriptionManager> listed;
};

}  // namespace MyGame
