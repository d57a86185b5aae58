#include "ui/popups/UI_PopShowItem.h"

#include <algorithm>
#include <utility>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "economy/store/UI_RoleOncePackManager.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Groups.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/talents/UI_TalentHome.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/GoldActionManager.h"
#include "ui/popups/UI_Description.h"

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
    ItemManager::Action_ShowRewards.Bind(*this, [this](const std::vector<Reward>& rewards) { Show(rewards); });
}

void UI_PopShowItem::CallItemShowCom(std::vector<std::string>& itemList, const std::string& des,
                                     const std::string& title)
{
    std::vector<Reward> rewards;
    for (const std::string& text : std::exchange(itemList, {}))
        if (const auto reward = Reward::Read(text)) rewards.push_back(*reward);
    Show(rewards, des, title);
}

void UI_PopShowItem::Show(const std::vector<Reward>& rewards, const std::string& des, const std::string& title)
{
    if (!b_iAmOpen) {
        destroysGrid->object->DestroyChildren();
        onlyItem_Count.clear();
    }
    b_iAmOpen = true;
    for (const Reward& reward : rewards) {
        SetIconSprite(reward);
        if (reward.kind == Reward::Kind::item) AddToFlight(reward.line, int(reward.count));
    }

    tx_title->text = title.empty() ? LG::St("L_gongxihuode") : title;
    tx_des->text = des;
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    if (!co_show) co_show = StartRoutine(CallGetObjectShowMoreIE());
}

void UI_PopShowItem::AddToFlight(int item, int count)
{
    const auto known = std::ranges::find(onlyItem_Count, item, &std::pair<int, int>::first);
    if (known != onlyItem_Count.end())
        known->second += count;
    else
        onlyItem_Count.emplace_back(item, count);
}

// ---- icons

struct RewardLook {
    SpriteRef frame, picture;
    std::string count;
    std::string des;  // of the tooltip
};

static RewardLook LookOfTalent(int line)
{
    const TalentDataClass& talent = SaveManager::me->dataTalent[line];
    return {UIManager::GetQualityBgFrID(int(talent.quality)), talent.icon, "x1",
            UI_TalentHome::GetTalentDes(talent, line, 1, 1)};
}

static RewardLook LookOfRole(int chKey, const std::string& count)
{
    const TankDataClass& role = SaveManager::me->dataTankM[chKey];
    return {UIManager::GetQualityBgFrID(int(role.quality)), UIManager::GetRoleSmallSprite(role.headCath), "x" + count,
            LG::St(role.name) + UIManager::titleSeparator + LG::St(role.description)};
}

static RewardLook LookOfItem(int line, const std::string& count)
{
    const ItemDataClass& item = SaveManager::me->dataItemM[line];
    return {UIManager::GetQualityBg(item.quality), item.icon, count, LG::St(item.des)};
}

Ref<Object> UI_PopShowItem::SetIconSprite(const Reward& reward)
{
    const std::string count = std::to_string(reward.count);
    const RewardLook look = reward.kind == Reward::Kind::talent ? LookOfTalent(reward.line)
                            : reward.kind == Reward::Kind::role ? LookOfRole(reward.line, count)
                                                                : LookOfItem(reward.line, count);

    Object& icon = itemCach->Copy(saveGrid.Get());
    icon.SetActive(true);
    icon.Find("im_quality")->Get<Image>()->sprite = look.frame;
    icon.Find("im_icon")->Get<Image>()->sprite = look.picture;
    icon.Find("tx_count")->Get<Text>()->text = look.count;
    icon.Get<UI_Description>()->des = look.des;
    icon.Get<UI_Description>()->type = DescriptionType::skill;
    return icon;
}

// ---- the show

constexpr int firstPackRole = 11;  // comes with the first payment

Routine UI_PopShowItem::CallGetObjectShowMoreIE()
{
    UIManager::uiManager->ShowCanvasFreezeMask();
    buttonOK->object->SetActive(false);
    Object& grid = *destroysGrid->object;
    const float leastHeight = grid.Parent()->Size().y;
    while (saveGrid->ChildCount() > 0) {
        Object& icon = *saveGrid->Child(0);
        icon.SetParent(&grid, Keep::local);
        grid.SetSize({grid.Size().x, std::max(leastHeight, destroysGrid->PreferredSize().y)});
        UIManager::TweenActive(icon, true);
        co_await Seconds(0.1f);
        icon.Find("effect")->SetActive(true);
        AudioControl::me->GoGUIAudioFormChild(GuiSound::reward);
        co_await Seconds(0.055f);
    }
    buttonOK->object->SetActive(true);
    UIManager::uiManager->HideCanvasFreezeMask();
}

void UI_PopShowItem::BtnCloseSet()
{
    b_iAmOpen = false;
    for (const auto& [item, count] : onlyItem_Count) GoldActionManager::Action_ShowOnlyOneItem(item, count);
    Animator::Fire(*object, "Close");
    if (std::exchange(b_haveFirstPackRole, false)) UI_RoleOncePackManager::Ac_CallRolePackPop(firstPackRole);
}

// Meanwhile new rewards may have come.
void UI_PopShowItem::MarkActionOver()
{
    if (!b_iAmOpen) UIManager::uiManager->SetClosePannel(*object);
}

}  // namespace MyGame
