/*
 * Shows one message at a time in a single pop-up that all callers share. The Call methods describe
 * their message to Show, which either fills and opens the pop-up or passes the message over
 * because a heavier one is open. The result stays in b_passedOver, and OnOK, AddItems and
 * AddPicture check it so that a caller whose message was not shown cannot change the one on
 * screen. Therefore they must be called right after the message they belong to.
 */
#include "ui/popups/UI_PopCom.h"

#include <utility>

#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_PopShowItem.h"

namespace MyGame {

using namespace engine;

Ref<UI_PopCom> UI_PopCom::me;

const Class<UI_PopCom> UI_PopCom::listed = Class<UI_PopCom>("UI_PopCom")
                                               .Static("me", &UI_PopCom::me)
                                               .Field("b_iAmOpen", &UI_PopCom::b_iAmOpen)
                                               .Field("buttonOK", &UI_PopCom::buttonOK)
                                               .Field("buttonOther", &UI_PopCom::buttonOther)
                                               .Field("tx_mark", &UI_PopCom::tx_mark)
                                               .Field("btn_close", &UI_PopCom::btn_close)
                                               .Field("btn_BG", &UI_PopCom::btn_BG)
                                               .Field("tx_des", &UI_PopCom::tx_des)
                                               .Field("tx_desTop", &UI_PopCom::tx_desTop)
                                               .Field("tx_title", &UI_PopCom::tx_title)
                                               .Field("destroysGrid", &UI_PopCom::destroysGrid)
                                               .Operation("BtnCloseSet", &UI_PopCom::BtnCloseSet);

void UI_PopCom::OnCreated() { me = *this; }

void UI_PopCom::CallPopCom(const std::string& des, const std::string& btnName, const std::string& title)
{
    Show({.title = title.empty() ? LG::St("L_thishi") : title, .des = des, .btnName = btnName});
}

void UI_PopCom::CallForcePopCom(const std::string& des, const std::string& btnName, const std::string& title)
{
    Show({.title = title.empty() ? LG::St("L_thishi") : title,
          .des = des,
          .btnName = btnName,
          .b_canClose = false,
          .weight = Weight::forced});
}

void UI_PopCom::CallLastPopCom(const std::string& des, const std::string& btnName, const std::string& title)
{
    Show({.title = title.empty() ? LG::St("L_thishi") : title,
          .des = des,
          .btnName = btnName,
          .b_canClose = false,
          .weight = Weight::last});
}

// The mark takes the button's place after the action was set, so with a mark the action is stored
// but the button that would run it is hidden. Show brings the button back for the next message.
void UI_PopCom::CallPopComAction(const std::string& des, const std::string& btnName, const std::string& title,
                                 std::function<void()> action, const std::string& overMark, bool b_markToRed)
{
    CallPopCom(des, btnName, title);
    OnOK(*this, std::move(action));
    if (b_passedOver || overMark.empty()) return;

    buttonOK->object->SetActive(false);
    tx_mark->object->SetActive(true);
    tx_mark->text = overMark;
    tx_mark->colour = b_markToRed ? UIManager::color_red : UIManager::color_green;
}

void UI_PopCom::CallPopComTwoButton(const std::string& des, const std::string& btnNameA, const std::string& btnNameB,
                                    const std::string& title)
{
    CallPopCom(des, btnNameA, title);
    // Without this return, a message that was passed over would add its second button to the
    // heavier one on screen.
    if (b_passedOver) return;

    buttonOther->object->SetActive(true);
    buttonOther->GetBelow<Text>()->text = btnNameB;
}

void UI_PopCom::CallOverPop(const std::string& des, const std::string& btnName)
{
    // The weight stays plain, which is what keeps the tap beside the message working although
    // there is no close button.
    Show({.title = LG::St("L_thishi"), .des = des, .btnName = btnName, .b_canClose = false});
    OnOK();
}

// If the message is passed over, this returns before the list is touched, so the caller still has
// its rewards.
void UI_PopCom::CallItemShow(std::vector<std::string>& itemList, const std::string& des, const std::string& btnName,
                             const std::string& title)
{
    Show({.title = title, .desTop = des, .btnName = btnName, .b_canClose = false, .b_rewards = true});
    if (b_passedOver) return;
    OnOK();
    // The exchange empties the caller's list and the loop runs over the old content. An entry that
    // Reward::Read cannot read is left out without stopping the others.
    for (const std::string& item : std::exchange(itemList, {}))
        if (const std::optional<Reward> reward = Reward::Read(item)) AddItems({*reward});
}

void UI_PopCom::AddItems(const std::vector<Reward>& items)
{
    if (b_passedOver) return;
    for (const Reward& item : items) AddIcon(*UI_PopShowItem::me->SetIconSprite(item));
}

void UI_PopCom::AddPicture(const SpriteRef& picture, const std::string& name)
{
    if (!b_passedOver) AddIcon(*UI_PopShowItem::me->SetIconSprite(picture, name));
}

// Show hides the grid for messages without rewards, so the first icon added afterwards has to
// bring it back.
void UI_PopCom::AddIcon(Object& icon)
{
    destroysGrid->SetActive(true);
    icon.SetParent(destroysGrid.Get(), Keep::local);
    icon.SetLocalScale(Vec3(1));
}

// Set puts the caller's action on the button and Add puts the closing behind it, so callers need
// not close the message themselves.
void UI_PopCom::OnOK(Thing& owner, std::function<void()> action)
{
    if (b_passedOver) return;
    buttonOK->pressed.Set(owner, std::move(action));
    buttonOK->pressed.Add(*this, &UI_PopCom::BtnCloseSet);
}

void UI_PopCom::Show(const Message& message)
{
    // The weights rise from plain over forced to last, and only a lighter message is passed over.
    // While a forced one is open, a plain one is refused, but another forced one or a last one
    // replaces it. IsOpen is asked as well because b_iAmOpen stays true if the panel is closed by
    // a way other than BtnCloseSet.
    b_passedOver = b_iAmOpen && message.weight < shownWeight && UIManager::uiManager->IsOpen(*object);
    if (b_passedOver) return;

    shownWeight = message.weight;
    // From here on each part is set again, since the previous message may have left icons, a mark
    // or a second button.
    destroysGrid->DestroyChildren();
    tx_title->text = message.title;
    tx_des->text = message.des;
    tx_des->object->SetActive(!message.des.empty());
    tx_desTop->text = message.desTop;
    tx_desTop->object->SetActive(!message.desTop.empty());
    destroysGrid->SetActive(message.b_rewards);
    buttonOther->object->SetActive(false);
    tx_mark->object->SetActive(false);
    buttonOK->object->SetActive(true);
    buttonOK->Renew();
    buttonOK->GetBelow<Text>()->text = message.btnName;
    btn_close->object->SetActive(message.b_canClose);
    // Only plain messages can be closed by a tap beside them; for the others the button remains.
    btn_BG->SetEnabled(message.weight == Weight::plain);
    b_iAmOpen = true;
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    if (message.weight != Weight::plain) RaiseAboveAll();
}

// Also above the currency bar, guides, wait masks and whatever opens later.
void UI_PopCom::RaiseAboveAll()
{
    constexpr int aboveAll = 100;
    // The canvas is made for the first message that needs it and used again for later ones.
    if (!noticeCanvas) {
        noticeCanvas = Object::CreateUI("noticeCanvas");
        noticeCanvas->Add<Canvas>().order = aboveAll;
    }
    object->SetParent(noticeCanvas.Get(), Keep::local);
}

void UI_PopCom::BtnCloseSet()
{
    // With this cleared, Show accepts the next message whatever its weight, so shownWeight needs
    // no reset.
    b_iAmOpen = false;
    UIManager::uiManager->SetClosePannel(*object);
}

}  // namespace MyGame
