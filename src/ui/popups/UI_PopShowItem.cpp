/*
 * Turns rewards into icons, reveals them one after another and, once OK is pressed, sends the item
 * totals to their counters. The public ways in all end in CallGetObjectShow, which opens the
 * panel, appends to the queue toReveal and leaves the rest to one routine that drains it. A new
 * icon waits under saveGrid until that routine moves it into destroysGrid. b_iAmOpen links opening
 * and closing: a show that comes while it is set joins the present one, and the panel is only
 * taken away if the flag is still down when the closing animation ends.
 */
#include "ui/popups/UI_PopShowItem.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "economy/store/UI_RoleOncePackManager.h"
#include "economy/store/UI_Store.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"
#include "engine/ui/Button.h"
#include "engine/ui/Groups.h"
#include "engine/ui/Text.h"
#include "progression/talents/UI_ShowGetTalent.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/GoldActionManager.h"
#include "ui/popups/UI_RewardIcon.h"

namespace MyGame {

using namespace engine;

Ref<UI_PopShowItem> UI_PopShowItem::me;

const Class<UI_PopShowItem> UI_PopShowItem::listed = Class<UI_PopShowItem>("UI_PopShowItem")
                                                         .Static("me", &UI_PopShowItem::me)
                                                         .Field("b_iAmOpen", &UI_PopShowItem::b_iAmOpen)
                                                         .Field("buttonOK", &UI_PopShowItem::buttonOK)
                                                         .Field("tx_des", &UI_PopShowItem::tx_des)
                                                         .Field("tx_title", &UI_PopShowItem::tx_title)
                                                         .Field("saveGrid", &UI_PopShowItem::saveGrid)
                                                         .Field("destroysGrid", &UI_PopShowItem::destroysGrid)
                                                         .Field("itemCach", &UI_PopShowItem::itemCach)
                                                         .Operation("BtnCloseSet", &UI_PopShowItem::BtnCloseSet)
                                                         .Operation("MarkActionOver", &UI_PopShowItem::MarkActionOver);

void UI_PopShowItem::OnCreated()
{
    me = *this;
    ItemManager::Action_ShowRewards.Bind(*this, [this](const std::vector<Reward>& rewards) {
        if (IsRunning()) Show(rewards);  // some are booked while the lobby closes
    });
}

void UI_PopShowItem::Show(const std::vector<Reward>& rewards, const std::string& des, const std::string& title)
{
    std::vector<ObjectRef> icons;
    for (const Reward& reward : rewards) {
        icons.push_back(SetIconSprite(reward));
        AddToFlight(reward);
    }
    CallGetObjectShow(icons, des, title);
}

void UI_PopShowItem::CallItemShowCom(std::vector<std::string>& itemList, const std::string& des,
                                     const std::string& title)
{
    std::vector<Reward> rewards;
    // The exchanged list is a temporary that lives until the loop ends, so the caller's vector is
    // already empty while the texts are read.
    for (const std::string& text : std::exchange(itemList, {}))
        if (const auto reward = Reward::Read(text)) rewards.push_back(*reward);
    Show(rewards, des, title);
}

void UI_PopShowItem::CallItemShowComAndAdd(const Json& arrayList)
{
    std::vector<Reward> rewards;
    for (const Json& entry : arrayList) {
        const ItemCount given{int(LenientInt(entry, "item")), LenientInt(entry, "count")};
        SaveManager::me->SetItemToLocal(given.item, int(given.count), true);
        rewards.push_back(Reward::OfItem(given));
    }
    Show(rewards);
}

void UI_PopShowItem::CallGetObjectShow(const std::vector<ObjectRef>& icons, const std::string& des,
                                       const std::string& title)
{
    // Has to come before the queue is filled and the routine started: if the pop-up was closed, it
    // clears the grid of the icons of the last show.
    CallGetOpenSet(des, title);
    toReveal.insert(toReveal.end(), icons.begin(), icons.end());
    // A routine under way picks up the new icons by itself, because its loop tests the queue again
    // after each one. A second routine would take icons from the same queue at the same time.
    if (!co_show) co_show = StartRoutine(CallGetObjectShowMoreIE());
}

ObjectRef UI_PopShowItem::SetIconSprite(const Reward& reward)
{
    UI_RewardIcon& icon = AddRow<UI_RewardIcon>(*itemCach, *saveGrid);
    icon.Show(reward);
    return icon.object;
}

ObjectRef UI_PopShowItem::SetIconSprite(const SpriteRef& picture, const std::string& name)
{
    UI_RewardIcon& icon = AddRow<UI_RewardIcon>(*itemCach, *saveGrid);
    icon.ShowPicture(picture, name);
    return icon.object;
}

// ---- the show

void UI_PopShowItem::AddToFlight(const Reward& reward)
{
    if (reward.kind != Reward::Kind::item || reward.line < 0 || reward.line > 255) return;

    constexpr int64_t most = std::numeric_limits<int>::max();
    // One entry per item, in the order of first appearance: 10 and later 5 of the same item fly as
    // one 15. insert returns the place of the new entry, so known stays valid even if the vector
    // moved.
    auto known = std::ranges::find(onlyItem_Count, reward.line, &ItemCount::item);
    if (known == onlyItem_Count.end()) known = onlyItem_Count.insert(known, {reward.line, 0});
    // The total is capped at the int maximum because ShowGoldExpAction casts it to int. The addend
    // is clamped first, which keeps the 64-bit sum from overflowing: 2147483000 plus 5000 ends as
    // 2147483647, and a negative count adds 0.
    known->count = std::min(known->count + std::clamp<int64_t>(reward.count, 0, most), most);
}

void UI_PopShowItem::CallGetOpenSet(const std::string& des, const std::string& title)
{
    // Icons already revealed survive a call that comes while the pop-up is open; only a fresh
    // opening starts with an empty grid.
    if (!std::exchange(b_iAmOpen, true)) destroysGrid->object->DestroyChildren();
    tx_title->text = title.empty() ? LG::St("L_gongxihuode") : title;
    tx_des->text = des;
    talentGededList.clear();
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    UIManager::RestGrid(*destroysGrid->object);
}

// OK stays hidden until the queue is empty, so the button cannot close the pop-up halfway. An icon
// takes 0.1 + 0.055 game seconds, which makes about 1.55 for ten of them.
Routine UI_PopShowItem::CallGetObjectShowMoreIE()
{
    constexpr float waitItemAni = 0.1f, waifB = 0.055f;  // game seconds before and after an icon flashes
    UIManager::uiManager->ShowCanvasFreezeMask();
    buttonOK->object->SetActive(false);
    Object& grid = *destroysGrid->object;
    const float leastHeight = grid.Parent()->Size().y;
    // An icon leaves the queue only after both waits. Shows that arrive meanwhile append at the
    // back and do not disturb the one in hand.
    for (; !toReveal.empty(); toReveal.pop_front()) {
        Object& icon = *toReveal.front();
        icon.SetParent(&grid, Keep::local);
        // Measured after the icon has joined the grid. The parent's height is the least: with a
        // parent of 400, a preferred height of 250 gives 400 and one of 620 gives 620.
        grid.SetSize({grid.Size().x, std::max(leastHeight, destroysGrid->PreferredSize().y)});
        UIManager::TweenActive(icon, true);
        co_await Seconds(waitItemAni);
        // Each queued icon must carry a UI_RewardIcon, as those of SetIconSprite do.
        icon.Get<UI_RewardIcon>()->effect->SetActive(true);
        AudioControl::me->GoGUIAudioFormChild(GuiSound::reward);
        co_await Seconds(waifB);
    }
    CloseButtonON();
    UIManager::uiManager->HideCanvasFreezeMask();
}

void UI_PopShowItem::CloseButtonON()
{
    buttonOK->object->SetActive(true);
    buttonOK->pressed.Set(*this, &UI_PopShowItem::BtnCloseSet);
    buttonOK->pressed.Add(*this, &UI_PopShowItem::CheckFirstPackRoleCallPack);
}

// ---- closing

void UI_PopShowItem::BtnCloseSet()
{
    // Lowered before the animation starts. If a show raises it again before MarkActionOver is
    // called, the panel stays open.
    b_iAmOpen = false;
    ShowGoldExpAction();
    Animator::Fire(*object, "Close");
    if (!talentGededList.empty()) StartRoutine(ShowTalentGet(std::exchange(talentGededList, {})));
}

// Meanwhile new rewards may have come.
void UI_PopShowItem::MarkActionOver()
{
    if (!b_iAmOpen) UIManager::uiManager->SetClosePannel(*object);
}

void UI_PopShowItem::ShowGoldExpAction()
{
    // The totals are taken out before the first one flies, so the next show begins counting from
    // nothing. The cast loses nothing, since AddToFlight caps each total.
    for (const auto& [item, count] : std::exchange(onlyItem_Count, {}))
        GoldActionManager::Action_ShowOnlyOneItem(item, int(count));
}

// The number of cards is announced first, and which talents they are follows after the wait. The
// list is taken by value because the routine needs it after the wait, when the caller's temporary
// is long gone.
Routine UI_PopShowItem::ShowTalentGet(std::vector<int> talentLines)
{
    UI_ShowGetTalent::b_frmPopShowItem = true;
    UI_ShowGetTalent::Action_CloseBtnScale(true);
    UI_ShowGetTalent::Action_CallShowMe(int(talentLines.size()));
    UIManager::uiManager->ShowCanvasFreezeMask();
    co_await Seconds(1.2f);  // the cards are laid
    UIManager::uiManager->HideCanvasFreezeMask();
    UI_ShowGetTalent::Action_ShowGetOver(talentLines, true);
    UI_ShowGetTalent::Action_BtnOpenAll();
}

void UI_PopShowItem::CheckFirstPackRoleCallPack()
{
    // The flag is used up by the first OK, so the offer does not come again until somebody sets it
    // anew.
    if (std::exchange(b_haveFirstPackRole, false)) UI_RoleOncePackManager::Ac_CallRolePackPop(UI_Store::firstPackChKey);
}

}  // namespace MyGame
