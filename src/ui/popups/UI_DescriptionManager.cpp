/*
 * Fills the one tooltip that the whole game shares and opens it for whichever UI_Description was
 * tapped. OpenDescription stores that component in selectCom, and the helpers then read it to
 * choose the buttons, the item details and the text. The buttons are wired through Offer, so an
 * action chosen in the tooltip runs after the tooltip has been closed. A description of type box
 * takes another path: it is shown as a message of UI_PopCom and not in the tooltip's own box.
 */
#include "ui/popups/UI_DescriptionManager.h"

#include <utility>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "battle/IdleModeManager.h"
#include "data/Items.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/drawing/Screen.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/Text.h"
#include "progression/roles/UI_RoleSet.h"
#include "progression/talents/UI_Talent.h"
#include "progression/talents/UI_TalentHome.h"
#include "progression/talents/UI_TalentPoint.h"
#include "progression/talents/UI_TalentWash.h"
#include "progression/technology/UI_Technology.h"
#include "progression/technology/UI_TechnologyChild.h"
#include "rules/LoopLevels.h"
#include "rules/Talents.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/UI_Description.h"
#include "ui/popups/UI_GetWay.h"
#include "ui/popups/UI_PopCom.h"

namespace MyGame {

using namespace engine;

Ref<UI_DescriptionManager> UI_DescriptionManager::me;

const Class<UI_DescriptionManager> UI_DescriptionManager::listed =
    Class<UI_DescriptionManager>("UI_DescriptionManager")
        .Static("me", &UI_DescriptionManager::me)
        .Field("box", &UI_DescriptionManager::box)
        .Field("tx_title", &UI_DescriptionManager::tx_title)
        .Field("tx_des", &UI_DescriptionManager::tx_des)
        .Field("im_icon", &UI_DescriptionManager::im_icon)
        .Field("detailGroup", &UI_DescriptionManager::detailGroup)
        .Field("tx_haveCount", &UI_DescriptionManager::tx_haveCount)
        .Field("btn_getWay", &UI_DescriptionManager::btn_getWay)
        .Field("btn_go", &UI_DescriptionManager::btn_go)
        .Field("btn_go2", &UI_DescriptionManager::btn_go2)
        .Field("Need", &UI_DescriptionManager::Need)
        .Field("im_need", &UI_DescriptionManager::im_need);

// Returns without touching the open tooltip when the source is locked, has no type, or is a talent
// book while the talent wash is busy opening. Past these checks the old tooltip is closed before
// selectCom changes, and the new one is filled before it is shown.
void UI_DescriptionManager::OpenDescription(UI_Description& desCom)
{
    if (desCom.b_lock) return;
    if (desCom.type == DescriptionType::none) return Log("desCom.type == null");
    if (desCom.type == DescriptionType::talentBook && UI_TalentWash::me && UI_TalentWash::me->b_Opening) return;

    UIManager::uiManager->CloseDescription();
    UIManager::uiManager->selectDescription = std::exchange(selectCom, desCom);
    UIManager::b_descpriOpen = true;
    // Below the nodes of technology: "Activate" would be deaf for a while where a tap has just opened this.
    box->SetAnchored({0, desCom.type == DescriptionType::tech ? -140.f : 0.f});
    // ShowBtn and ShowDetail take no argument and read selectCom, so they must stay below the line
    // that sets it.
    ShowBtn();
    ShowDetail();
    if (desCom.type == DescriptionType::box) {
        SetBoxPop(desCom._line);
    } else {
        // With b_inputDes the component holds a text key that LG::St looks up; otherwise des is
        // already the finished text.
        SetTxDes(desCom.b_inputDes ? LG::St(desCom.inputDes) : desCom.des);
        im_icon->sprite = desCom.icon;
        // A description without an icon hides the image, so the picture of the previous tooltip
        // does not stay behind.
        im_icon->object->SetActive(bool(desCom.icon));
        SetPannelOpen();
    }
    if (!desCom.b_inputDes) AudioControl::me->GoGUIAudioFormChild(GuiSound::page);
}

void UI_DescriptionManager::CloseDescription() { UIManager::uiManager->SetChildClosePannel(*object); }

void UI_DescriptionManager::SetPannelOpen()
{
    UIManager::uiManager->SetActiveGoodTrue99(*object, UIManager::lastSibling);
}

// Splits a text such as "Name<br>Effect" into the title "Name" and the body "Effect". Without
// "<br>", or when the split gives fewer than two pieces, the title is hidden and the whole text
// becomes the body. Pieces after the second are not shown.
void UI_DescriptionManager::SetTxDes(const std::string& des)
{
    std::vector<std::string> pieces;
    if (des.find("<br>") != des.npos)
        pieces = UIManager::StringToStringList(ReplaceAll(des, UIManager::titleSeparator, "|"));
    const bool b_titled = pieces.size() >= 2;
    tx_title->text = b_titled ? pieces[0] : "";
    tx_title->object->SetActive(b_titled);

    // Pairs of a colour code in the text and the one that replaces it in the body. They are
    // applied one after the other, so a new code must not equal the first code of a later pair, or
    // it would be replaced twice.
    constexpr std::pair<const char*, const char*> colours[] = {
        {"B5D1FF", "FFFFFF"}, {"89ECAF", "e05a25"}, {"FFEC4A", "3dd31a"}};
    tx_des->text = b_titled ? pieces[1] : des;
    for (const auto& [from, to] : colours) tx_des->text = ReplaceAll(tx_des->text, from, to);
}

// Opens the role page and then its talent page. Offer has already closed the tooltip when its
// button leads here; the call at the end serves callers that come another way.
void UI_DescriptionManager::GoToRoleSetOpenTalent()
{
    UI_RoleSet::me->BtnOpenSet();
    UI_Talent::me->BtnOpenSet();
    UIManager::uiManager->CloseDescription();
}

// Puts the box beside the touch, whose position counts from the middle of the screen; fromCorner
// is the same point counted from a corner. On a screen 1334 wide the box needs 636. A touch at x =
// 0 leaves 667, so v2Fix1 applies; at x = 100 only 567 is left, and v2Fix2 moves the box 1040 to
// the other side.
void UI_DescriptionManager::FixPosition()
{
    constexpr Vec2 v2Fix1{-70, -200}, v2Fix2{-1040, -200}, Y_Fix1{0, 200}, Y_Fix2{0, 50};
    const Vec2 screen = Screen::Size(), touch = Input::Position(), fromCorner = touch + screen / 2.f;
    // Wider screens need more room: at a width of 1734 it is 636 + 400 * 0.471 = 824.4.
    const float roomNeeded = 636 + (screen.x >= 1335 ? (screen.x - 1334) * 0.471f : 0);

    Vec2 place = touch + (screen.x - fromCorner.x > roomNeeded ? v2Fix1 : v2Fix2);
    // Near the upper edge the box goes down by 50. Within 360 of the lower edge it goes up by 200,
    // which cancels the -200 that both offsets contain.
    if (screen.y - fromCorner.y < 65) place -= Y_Fix2;
    if (fromCorner.y < 360) place += Y_Fix1;
    box->SetAnchored(place);
}

void UI_DescriptionManager::ActionAni() { Animator::Fire(*object, "Awake"); }

// ---- what stands below the text

void UI_DescriptionManager::ShowDetail()
{
    // b_setThisItem lets a description of another type show an item's details, too. The item is
    // then _setItemline, while _line keeps its meaning for the type.
    const bool b_item = selectCom->type == DescriptionType::item || selectCom->b_setThisItem;
    detailGroup->SetActive(b_item);
    if (!b_item) return;

    const int item = selectCom->b_setThisItem ? selectCom->_setItemline : selectCom->_line;
    tx_haveCount->text = std::to_string(SaveManager::me->Stock(item));
    // The lambda holds the item number itself, so it does not depend on what selectCom points to
    // when the button is pressed.
    if (UI_GetWay::me) btn_getWay->pressed.Set(*this, [item] { UI_GetWay::me->CallSetMe(item); });
}

void UI_DescriptionManager::ShowBtn()
{
    // Everything is hidden first because the tooltip is reused: each return below, here and in the
    // helpers, then leaves no button of the previous description.
    for (const ObjectRef& part : {btn_go->object, btn_go2->object, Need}) part->SetActive(false);
    if (selectCom->btnName.empty()) return;

    const DescriptionType type = selectCom->type;
    if (type == DescriptionType::talent || type == DescriptionType::talentBook) ShowTalentButtons();
    if (type == DescriptionType::tech) ShowTechButton();
}

// Offers nothing unless the source has a UI_TalentPoint, the role page exists and no battle is
// running. With the role page closed, the single button leads there. With it open, btn_go leads to
// the talent wash, and btn_go2 to the talent home if layer 30 is won and the talent is below its
// highest level.
void UI_DescriptionManager::ShowTalentButtons()
{
    if (!selectCom->Get<UI_TalentPoint>() || !UI_RoleSet::me || IdleModeManager::b_inBattle) return;
    if (!UI_RoleSet::me->iAmOpen) return Offer(*btn_go2, selectCom->btnName, [this] { GoToRoleSetOpenTalent(); });

    constexpr int shortcutOpensAtLayer = 30;  // from a slot to the talent home
    if (SaveManager::B_IsWon(Rules::LoopLevelID(shortcutOpensAtLayer)) &&
        UI_TalentHome::LevelOf(selectCom->_line) < Rules::_maxTalentLevel)
        Offer(*btn_go2, LG::St("L_gotolevelup"),
              [line = selectCom->_line] { UI_TalentHome::me->OpenMeFrmRoleSet(line, true); });
    Offer(*btn_go, LG::St("L_zaichu"), [] { UI_TalentWash::me->BtnDown(); });
}

void UI_DescriptionManager::ShowTechButton()
{
    // The technology page's selection follows the tapped node even if the node is locked or
    // already active and gets no button below.
    const int node = UI_Technology::me->_select_i = selectCom->_line;
    const Ref<UI_TechnologyChild> row = UI_Technology::me->selectTech;
    if (!row || row->B_Lock(node) || row->B_Active(node)) return;

    Offer(*btn_go, selectCom->btnName, [row] { row->ActiveMe(); });
    Need->SetActive(true);
    im_need->sprite = SaveManager::me->dataItemM[row->NeedItem(node)].icon;
    Text& price = *Need->GetBelow<Text>(true);
    price.text = UIManager::ToThousand(row->needCounts[node]);
    // The price only changes colour: the button is offered whether or not the player can pay.
    const bool b_enough = SaveManager::me->CanPay({row->NeedItem(node), row->needCounts[node]});
    price.colour = b_enough ? UIManager::color_white : UIManager::color_red;
}

// The tooltip closes first: a second tap must not pay again.
void UI_DescriptionManager::Offer(Button& button, const std::string& label, std::function<void()> action)
{
    button.object->SetActive(true);
    button.GetBelow<Text>(true)->text = label;
    // The lambda keeps its own copy of the action, which therefore outlives this call.
    button.pressed.Set(*this, [action] {
        UIManager::uiManager->CloseDescription();
        action();
    });
}

// Asks before opening a box, and only where a lobby exists. OnOK must follow CallPopCom, since it
// does nothing if that message was passed over for a heavier one.
void UI_DescriptionManager::SetBoxPop(int boxLine)
{
    if (!LobbyManager::me) return;

    const ItemDataClass& item = SaveManager::me->dataItemM[boxLine];
    UI_PopCom::me->CallPopCom(LG::St(item.des) + " " + LG::St("L_tip_lijiopen"), LG::St("L_openall"));
    UI_PopCom::me->OnOK(*this, [boxLine] { BackendManager::me->SaveToServer_OpenBox(boxLine); });
}

}  // namespace MyGame
