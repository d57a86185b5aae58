#include "progression/talents/UI_TalentHome.h"

#include <algorithm>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/roles/UI_RoleSet.h"
#include "progression/talents/TalentFace.h"
#include "progression/talents/TalentTexts.h"
#include "progression/talents/UI_RecomendScroll.h"
#include "progression/talents/UI_Talent.h"
#include "progression/talents/UI_TalentBox.h"
#include "progression/talents/UI_TalentGacha.h"
#include "progression/talents/UI_TalentHomeHead.h"
#include "progression/talents/UI_TalentStarLook.h"
#include "rules/Talents.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIEffectManager.h"
#include "ui/UIManager.h"
#include "ui/lobby/UI_GoldExpPannel.h"
#include "ui/popups/UI_GetWay.h"
#include "ui/widgets/UI_Toggles.h"

namespace MyGame {

using namespace engine;

Ref<UI_TalentHome> UI_TalentHome::me;

const Class<UI_TalentHome> UI_TalentHome::listed =
    Class<UI_TalentHome>("UI_TalentHome")
        .Static("me", &UI_TalentHome::me)
        .Field("b_iAmOpen", &UI_TalentHome::b_iAmOpen)
        .Field("grid_talent", &UI_TalentHome::grid_talent)
        .Field("list_talent", &UI_TalentHome::list_talent)
        .Field("headCach", &UI_TalentHome::headCach)
        .Field("pages", &UI_TalentHome::pages)
        .Field("btn_pageHave", &UI_TalentHome::btn_pageHave)
        .Field("btn_pageQulaityDown", &UI_TalentHome::btn_pageQulaityDown)
        .Field("btn_pageQulaityUP", &UI_TalentHome::btn_pageQulaityUP)
        .Field("redPoint_Out", &UI_TalentHome::redPoint_Out)
        .Field("left", &UI_TalentHome::left)
        .Field("obj_tipsBox", &UI_TalentHome::obj_tipsBox)
        .Field("face", &UI_TalentHome::face)
        .Field("tx_title", &UI_TalentHome::tx_title)
        .Field("tx_des", &UI_TalentHome::tx_des)
        .Field("tx_desSmall", &UI_TalentHome::tx_desSmall)
        .Field("slider_star", &UI_TalentHome::slider_star)
        .Field("im_equipRole", &UI_TalentHome::im_equipRole)
        .Field("ui_RecomendScroll", &UI_TalentHome::ui_RecomendScroll)
        .Field("btnTs_levelUp", &UI_TalentHome::btnTs_levelUp)
        .Field("selectLight", &UI_TalentHome::selectLight)
        .Field("tx_levelUp", &UI_TalentHome::tx_levelUp)
        .Field("tx_needGold", &UI_TalentHome::tx_needGold)
        .Field("tx_needChip", &UI_TalentHome::tx_needChip)
        .Operation("BtnOpenSet", &UI_TalentHome::BtnOpenSet)
        .Operation("BtnCloseSetSave", &UI_TalentHome::BtnCloseSetSave)
        .Operation("SelectChoicePannelPage", &UI_TalentHome::SelectChoicePannelPage)
        .Operation("BtnLevelUp", &UI_TalentHome::BtnLevelUp)
        .Operation("BtnCallTalentStarLook", &UI_TalentHome::BtnCallTalentStarLook);

enum HomePage { ownedPage = 0, bestFirstPage = 98, bestLastPage = 99 };

struct LevelPrice {
    int gold = 0;
    int experience = 0;
    bool B_Enough() const
    {
        auto& items = SaveManager::me->dic_HaveItems;
        return items[Item::gold] >= gold && items[Item::talentExperience] >= experience;
    }
};

static int LevelOf(int line) { return ValueOr(SaveManager::me->dic_TalentLine_Level, line, 1); }

static LevelPrice PriceOfNextLevel(int line)
{
    const int quality = int(SaveManager::me->dataTalent[line].quality);
    const int newLevel = LevelOf(line) + 1;
    return {Rules::TalentLevelGold(newLevel, quality), Rules::TalentLevelExperience(newLevel, quality)};
}

bool UI_TalentHome::B_HaveThisTalent(int _talentLine)
{
    return SaveManager::me->dic_TalentLine_Level.contains(_talentLine);
}

bool UI_TalentHome::B_CanLevelUp(int _talentLine)
{
    return B_HaveThisTalent(_talentLine) && LevelOf(_talentLine) < Rules::topTalentLevel &&
           PriceOfNextLevel(_talentLine).B_Enough();
}

// ---- the lobby's red point

void UI_TalentHome::OnStarted()
{
    StartRoutine(FollowRedPointIE());
    UI_TalentGacha::me->closed.Add(*this, [this] {
        if (b_iAmOpen) BtnOpenSet();
    });
}

Routine UI_TalentHome::FollowRedPointIE()
{
    while (true) {
        bool b_canDo = UI_TalentBox::B_FreeIsReady();
        for (const auto& [line, level] : SaveManager::me->dic_TalentLine_Level) b_canDo |= B_CanLevelUp(line);
        redPoint_Out->SetActive(b_canDo);
        co_await RealSeconds(1);
    }
}

// ---- the screen

void UI_TalentHome::BtnOpenSet()
{
    b_iAmOpen = true;
    ItemManager::me->goldExpCom->HideAll();  // the screen has counters of its own
    if (dic_talentLine_headCom.empty()) CreatHeads();
    ResetHeads();
    const bool b_none = SaveManager::me->dic_TalentLine_Level.empty();
    SelectChoicePannelPage(b_none ? bestLastPage : ownedPage);
    obj_tipsBox->Find("tx_tip")->Get<Text>()->text = LG::St(b_none ? "L_ui_noTalents" : "L_ui_pickOne");
    if (selectHead) ResetAttShow();
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

void UI_TalentHome::OpenMeFrmRoleSet(int _talentLine)
{
    BtnOpenSet();
    ResetLeft(*dic_talentLine_headCom.at(_talentLine));
}

void UI_TalentHome::BtnCloseSetSave()
{
    b_iAmOpen = false;
    if (BackendManager::me->talent_LevelIsEditChge) BackendManager::me->SaveToServer_TalentLevel();
    UIManager::uiManager->SetClosePannel(*object);
    if (UI_RoleSet::me->iAmOpen)
        ItemManager::me->goldExpCom->Show_TuPoshi(true);
    else
        ItemManager::me->goldExpCom->Show_Gold_Diamond(false);
}

void UI_TalentHome::CreatHeads()
{
    for (int line = 0; line < SaveManager::me->dataTalent.Count(); ++line) {
        const Ref<UI_TalentHomeHead> head = headCach->object->Copy(grid_talent.Get()).Get<UI_TalentHomeHead>();
        head->_talentLine = line;
        dic_talentLine_headCom[line] = head;
    }
}

void UI_TalentHome::ResetHeads()
{
    for (const auto& [line, head] : dic_talentLine_headCom) head->ShowMe();
}

void UI_TalentHome::SelectChoicePannelPage(int id)
{
    std::vector<int> lines;
    for (const auto& [line, head] : dic_talentLine_headCom) {
        const bool b_shown = id != ownedPage || B_HaveThisTalent(line);
        head->object->SetActive(b_shown);
        if (b_shown) lines.push_back(line);
    }
    std::ranges::stable_sort(lines, {}, [&](int line) {
        const int quality = int(SaveManager::me->dataTalent[line].quality);
        return id == bestLastPage ? quality : -quality;
    });
    for (size_t i = 0; i < lines.size(); ++i) dic_talentLine_headCom[lines[i]]->object->SetSiblingIndex(int(i));

    const Ref<Button> page = id == ownedPage       ? btn_pageHave
                             : id == bestFirstPage ? btn_pageQulaityDown
                                                   : btn_pageQulaityUP;
    pages->BtnSwitchChange(page->object);
    list_talent->SetPosition(0);
}

// ---- the selected talent

void UI_TalentHome::ResetLeft(UI_TalentHomeHead& head)
{
    selectHead = head;
    left->SetActive(true);
    obj_tipsBox->SetActive(false);
    selectLight->SetActive(true);
    selectLight->SetParent(head.lightPoint.Get(), Keep::local);
    ui_RecomendScroll->CallRecomendScroll(head._talentLine);
    ResetAttShow();
    AudioControl::me->GoGUIAudioFormChild(GuiSound::book);
}

void UI_TalentHome::ResetAttShow()
{
    const int line = selectHead->_talentLine;
    const int level = LevelOf(line), star = SaveManager::me->_TalentStar(line);
    face->Show(line);
    tx_title->text = LG::St(SaveManager::me->dataTalent[line].name);
    tx_des->text = GetTalentDes_Compared(line, star, level);
    tx_desSmall->text = GetTalentDes_Compared_ATT3(line, star, level);
    TalentFace::SliderShow(*slider_star, line, SaveManager::me->_HaveTalentChip(line));
    const int wearer = UI_Talent::_TalentIsEquipChkey(line);
    im_equipRole->object->SetActive(wearer >= 0);
    if (wearer >= 0) im_equipRole->sprite = UIManager::GetRoleSprite_ChKey(wearer);

    btnTs_levelUp->SetActive(B_HaveThisTalent(line) && level < Rules::topTalentLevel);
    const LevelPrice price = PriceOfNextLevel(line);
    const auto& items = SaveManager::me->dic_HaveItems;
    const auto show = [](Text& text, int need, int have) {
        text.object->Parent()->SetActive(need > 0);
        text.text = UIManager::ToThousand(need);
        text.colour = have >= need ? UIManager::color_white : UIManager::color_red;
    };
    show(*tx_needGold, price.gold, ValueOr(items, Item::gold, 0));
    show(*tx_needChip, price.experience, ValueOr(items, Item::talentExperience, 0));
    UIManager::SetImageGray(*btnTs_levelUp->Get<Image>(), ValueOr(items, Item::talentExperience, 0) < price.experience);
    tx_levelUp->text = LG::St(price.experience > 0 ? "L_tupo" : "L_shengji");
}

void UI_TalentHome::BtnCallTalentStarLook() { UI_TalentStarLook::me->CallMe(selectHead->_talentLine); }

void UI_TalentHome::BtnLevelUp()
{
    const LevelPrice price = PriceOfNextLevel(selectHead->_talentLine);
    if (SaveManager::me->Stock(Item::talentExperience) < price.experience)
        return UIManager::uiManager->CallPrompt(LG::St("L_tip_nosuipian"), Prompt::brief);
    if (!price.B_Enough()) {
        UIManager::uiManager->CallPrompt(LG::St("L_tip_nogold"), Prompt::brief);
        return UI_GetWay::me->CallSetMe(Item::gold);
    }
    LevelUpSet();
}

void UI_TalentHome::LevelUpSet()
{
    SaveManager& player = *SaveManager::me;
    const int line = selectHead->_talentLine;
    const LevelPrice price = PriceOfNextLevel(line);
    const int newLevel = ++player.dic_TalentLine_Level[line];
    player.SetItemToLocal(Item::talentExperience, price.experience, false);
    player.SetItemToLocal(Item::gold, price.gold, false);
    BackendManager::me->AddTalentLevelToReadyDic(line, newLevel);
    player.AddTaskMainAndSave(TaskType::talentUpLevelCount);

    ResetAttShow();
    ResetHeads();
    UIEffectManager::me->CallUIEffectFrmChild(UIEffect::talentRaised, *face->object, 2);
    AudioControl::me->GoGUIAudio("levelUp");
}

}  // namespace MyGame
