#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace MyGame {

// The message pop-up: a title, a text and a button. Whoever calls it says what the button does, because
// otherwise it still does what the last caller wanted:
//
//     UI_PopCom::me->CallPopCom(LG::St("L_ui_resetText"), LG::St("L_ui_yes"));
//     UI_PopCom::me->OnOK(*this, [this] { Reset(); });
class UI_PopCom : public engine::Component {
public:
    static engine::Ref<UI_PopCom> me;

    // Without a title it says "Notice".
    void CallPopCom(const std::string& des, const std::string& btnName, const std::string& title = "");
    // The only way on is the button.
    void CallForcePopCom(const std::string& des, const std::string& btnName, const std::string& title = "");
    // Shows rewards, "20|50" or "t3|1". The list is empty afterwards.
    void CallItemShow(std::vector<std::string>& itemList, const std::string& des, const std::string& btnName,
                      const std::string& title);

    // What the button does before the message closes.
    void OnOK(engine::Thing& owner, std::function<void()> action);

    void BtnCloseSet();

    engine::Ref<engine::Button> buttonOK;
    engine::Ref<engine::Button> btn_close;  // the large one
    bool b_iAmOpen = false;

private:
    engine::Ref<engine::Button> btn_closeSmall;
    engine::Ref<engine::Button> btn_BG;  // around the message
    engine::Ref<engine::Text> tx_des;
    engine::Ref<engine::Text> tx_desTop;  // above rewards
    engine::Ref<engine::Text> tx_title;
    engine::Ref<engine::Object> destroysGrid;  // the rewards

    void OnStarted() override;
    void Open(const std::string& btnName, const std::string& title);

    static const engine::Class<UI_PopCom> listed;
};

}  // namespace MyGame
