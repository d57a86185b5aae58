#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"

namespace MyGame {

struct Reward;

// The message pop-up: a title, a text and a button. Whoever calls it says what the button does; otherwise
// it still does what the last caller wanted:
//
//     UI_PopCom::me->CallPopCom(LG::St("L_ui_clearText"), LG::St("L_ui_yes"));
//     UI_PopCom::me->OnOK(*this, [this] { ClearData(); });
class UI_PopCom : public engine::Component {
public:
    static engine::Ref<UI_PopCom> me;

    // Without a title it says "Notice".
    void CallPopCom(const std::string& des, const std::string& btnName, const std::string& title = "");
    // The only way on is the button. It lies above everything, and plain messages do not come while it is open.
    void CallForcePopCom(const std::string& des, const std::string& btnName, const std::string& title = "");
    // The same for the end of the session: only another one of its kind takes its place.
    void CallLastPopCom(const std::string& des, const std::string& btnName, const std::string& title = "");
    // With its action. A mark, green or red, stands in place of the button.
    void CallPopComAction(const std::string& des, const std::string& btnName, const std::string& title,
                          std::function<void()> action, const std::string& overMark = "", bool b_markToRed = false);
    // The second button only closes, unless the caller gives buttonOther more to do.
    void CallPopComTwoButton(const std::string& des, const std::string& btnNameA, const std::string& btnNameB,
                             const std::string& title = "");
    // No close button, but a tap beside it closes it, too.
    void CallOverPop(const std::string& des, const std::string& btnName);
    // Shows rewards, "20|50" or "t3|1". The list is empty afterwards.
    void CallItemShow(std::vector<std::string>& itemList, const std::string& des, const std::string& btnName,
                      const std::string& title);
    // Below the text of the message that was just called: rewards, and what is no reward.
    void AddItems(const std::vector<Reward>& items);
    void AddPicture(const engine::AssetRef<engine::Sprite>& picture, const std::string& name);

    // What the button does before the message closes. Without arguments it only closes.
    void OnOK(engine::Thing& owner, std::function<void()> action);
    void OnOK()
    {
        OnOK(*this, [] {});
    }

    void BtnCloseSet();

    engine::Ref<engine::Button> buttonOK, buttonOther;
    bool b_iAmOpen = false;

private:
    engine::Ref<engine::Button> btn_close;
    engine::Ref<engine::Button> btn_BG;  // all around the message
    engine::Ref<engine::Text> tx_des;
    engine::Ref<engine::Text> tx_desTop;  // above the rewards
    engine::Ref<engine::Text> tx_title, tx_mark;
    engine::Ref<engine::Object> destroysGrid;  // the rewards

    enum class Weight { plain, forced, last };  // a message never takes the place of a heavier one
    Weight shownWeight = Weight::plain;
    bool b_passedOver = false;  // the latest message was not shown, so the button is not its caller's
    engine::Ref<engine::Object> noticeCanvas;

    struct Message {
        std::string title, des, desTop, btnName;
        bool b_canClose = true;  // it has a close button
        bool b_rewards = false;
        Weight weight = Weight::plain;
    };
    void Show(const Message& message);
    void AddIcon(engine::Object& icon);
    void RaiseAboveAll();
    void OnCreated() override;

    static const engine::Class<UI_PopCom> listed;
};

}  // namespace MyGame
