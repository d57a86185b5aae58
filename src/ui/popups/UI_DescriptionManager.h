#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_Description;
struct DescriptionAction;

// The tooltip. There is one for everything; UI_Description says what it belongs to.
class UI_DescriptionManager : public engine::Component {
public:
    static engine::Ref<UI_DescriptionManager> me;

    void OpenDescription(UI_Description& desCom);
    void CloseDescription();  // use UIManager::CloseDescription

private:
    engine::Ref<engine::Text> tx_title, tx_des;
    engine::Ref<engine::Object> detailGroup;  // of an item: how many the player has, and where it comes from
    engine::Ref<engine::Text> tx_haveCount;
    engine::Ref<engine::Object> btn_getWay;
    engine::Ref<engine::Object> btn_go, btn_go2;

    void OnCreated() override { me = *this; }
    void SetTxDes(const std::string& des);
    void ShowItem(int itemLine);
    void ShowBtn(engine::Object& button, const DescriptionAction* action);
    void SetBoxPop(int boxLine);

    static const engine::Class<UI_DescriptionManager> listed;
};

}  // namespace MyGame
