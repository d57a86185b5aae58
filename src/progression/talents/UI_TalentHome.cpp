#include "progression/talents/UI_TalentHome.h"

#include <algorithm>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Roles.h"
#include "data/Tasks.h"
#include "engine/core/Class.h"
#include "engine/drawing/Texture.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/book/UI_HandBook.h"
#include "progression/roles/UI_RoleSet.h"
#include "progression/roles/UI_TeamEdit.h"
#include "progression/talents/TalentFace.h"
#include "progression/talents/UI_RecomendScroll.h"
#include "progression/talents/UI_Talent.h"
#include "progression/talents/UI_TalentBox.h"
#include "progression/talents/UI_TalentHomeHead.h"
#include "progression/talents/UI_TalentStarLook.h"
#include "rules/Cells.h"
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
        .Field("btn_openToMe", &UI_TalentHome::btn_openToMe)
        .Field("btn_returnInRoleSet", &UI_TalentHome::btn_returnInRoleSet)
        .Field("mp_talentStarLook", &UI_TalentHome::mp_talentStarLook)
        .Field("redPoint_Out", &UI_TalentHome::redPoint_Out)
        .Field("redPoint_box", &UI_TalentHome::redPoint_box)
        .Field("tx_canUpCount", &UI_TalentHome::tx_canUpCount)
        .Field("left", &UI_TalentHome::left)
        .Field("obj_tipsBox", &UI_TalentHome::obj_tipsBox)
        .Field("tx_tip", &UI_TalentHome::tx_tip)
        .Field("face", &UI_TalentHome::face)
        .Field("tx_title", &UI_TalentHome::tx_title)
        .Field("tx_des", &UI_TalentHome::tx_des)
        .Field("tx_desSmall", &UI_TalentHome::tx_desSmall)
        .Field("slider_star", &UI_TalentHome::slider_star)
        .Field("im_equipRole", &UI_TalentHome::im_equipRole)
        .Field("ui_RecomendScroll", &UI_TalentHome::ui_RecomendScroll)
        .Field("btnTs_levelUp", &UI_TalentHome::btnTs_levelUp)
        .Field("mark_highest", &UI_TalentHome::mark_highest)
        .Field("btnImg_red", &UI_TalentHome::btnImg_red)
        .Field("btnImg_yellow", &UI_TalentHome::btnImg_yellow)
        .Field("selectLight", &UI_TalentHome::selectLight)
        .Field("tx_levelUp", &UI_TalentHome::tx_levelUp)
        .Field("tx_needGold", &UI_TalentHome::tx_needGold)
        .Field("tx_needChip", &UI_TalentHome::tx_needChip)
        .Operation("BtnOpenSet", &UI_TalentHome::BtnOpenSet)
        .Operation("BtnCloseSetSave", &UI_TalentHome::BtnCloseSetSave)
        .Operation("ReturnToMe", &UI_TalentHome::ReturnToMe)
        .Operation("SelectChoicePannelPage", &UI_TalentHome::SelectChoicePannelPage)
        .Operation("BtnLevelUp", &UI_TalentHome::BtnLevelUp)
        .Operation("BtnCallTalentStarLook", &UI_TalentHome::BtnCallTalentStarLook);

namespace {
enum HomePage { ownedPage = 0, bestFirstPage = 98, bestLastPage = 99 };
}

void UI_TalentHome::OnStarted()
{
    CreatHeads();
    UIManager::uiManager->SetChildClosePannel(*left);
    obj_tipsBox->SetActive(true);
    btn_returnInRoleSet->object->SetActive(false);
    StartRoutine(FollowRedPointIE());
    SaveManager::me->itemsChanged.Add(*this, [this] {
        if (selectHead) ShowPrice();
    });
    Delay(3, [this] {
        if (!b_iAmOpen) ResetPosY();
    });
}

void UI_TalentHome::CreatHeads()
{
    const SaveManager& player = *SaveManager::me;
    for (int line = 0; line < player.dataTalent.Count(); ++line) {
        dic_talentLine_Recomlines[line];
        UI_TalentHomeHead& head = AddRow<UI_TalentHomeHead>(*headCach->object, *grid_talent);
        head._talentLine = line;
        dic_talentLine_headCom[line] = head;
        ResetHead(line);
    }
    for (int chKey = 0; chKey < player.dataTankM.Count(); ++chKey)
        for (int line : Rules::Numbers(player.dataTankM[chKey].recomLines))
            dic_talentLine_Recomlines[line].push_back(chKey);
    SelectChoicePannelPage(bestFirstPage);
}

void UI_TalentHome::ResetHead(int _talentLine)
{
    const auto head = dic_talentLine_headCom.find(_talentLine);
    if (head == dic_talentLine_headCom.end()) return;
    head->second->ResetStarAndSliderShow();
    head->second->ResetExpShow();
    head->second->CheckLockAndShow();
    if (head->second == selectHead && _selectLine == _talentLine) ResetAttShow(_talentLine);
}

// ---- what can be done here

// Gold comes and goes everywhere, and the free box comes back by the clock.
Routine UI_TalentHome::FollowRedPointIE()
{
    while (true) {
        CanLevelUpCount();
        co_await RealSeconds(1);
    }
}

void UI_TalentHome::CanLevelUpCount()
{
    int count = 0;
    for (const auto& [line, head] : dic_talentLine_headCom) {
        head->ResetExpShow();
        count += head->b_canUp;
    }
    tx_canUpCount->object->Parent()->SetLocalScale(Vec3(count > 0));
    if (const std::string number = std::to_string(count); number != tx_canUpCount->text) {
        tx_canUpCount->text = number;
        UIManager::TweenActive(*tx_canUpCount->object, true);
    }

    const bool b_freeBox = UI_TalentBox::B_FreeIsReady();
    redPoint_box->SetActive(b_freeBox);
    redPoint_Out->SetActive(count > 0 || b_freeBox);
}

// ---- opening and closing

void UI_TalentHome::BtnOpenSet()
{
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    StartOpening();
}

void UI_TalentHome::StartOpening()
{
    b_iAmOpen = true;
    StopRoutine(co_wait);
    co_wait = StartRoutine(BtnOpenSetIE());
}

// No level is bought while the last ones are on their way.
Routine UI_TalentHome::BtnOpenSetIE()
{
    if (BackendManager::me->talentLevelsOnTheirWay) {
        const WaitSpinner spinner;
        co_await Until([] { return !BackendManager::me->talentLevelsOnTheirWay; });
    }
    CanLevelUpCount();
    const bool b_none = SaveManager::me->dic_TalentLine_Level.empty();
    (b_none ? btn_pageQulaityUP : btn_pageHave)->Press();
    tx_tip->text = LG::St(b_none ? "L_ui_noTalents" : "L_ui_pickOne");
    if (selectHead)
        ResetAttShow(selectHead->_talentLine);
    else if (!b_none)
        grid_talent->GetBelow<UI_TalentHomeHead>()->DownPointer();
    ItemManager::me->goldExpCom->Show_SuiPian_Gold(false);
}

void UI_TalentHome::OpenMeFrmRoleSet(int _talentLine, bool b_open)
{
    b_open ? BtnOpenSet() : StartOpening();
    dic_talentLine_headCom.at(_talentLine)->Get<Button>()->Press();
    btn_returnInRoleSet->object->SetActive(true);
    ScrollTo(_talentLine);
}

void UI_TalentHome::BtnCloseSetSave()
{
    b_iAmOpen = false;
    if (BackendManager::me->talent_LevelIsEditChge) BackendManager::me->SaveToServer_TalentLevel();
    UIManager::uiManager->SetClosePannel(*object);
    if (btn_returnInRoleSet->object->IsActiveSelf()) Delay(0.5f, [this] { CloseBtnReturnInRoleSet(); });
    if (UI_RoleSet::me->iAmOpen)
        ItemManager::me->goldExpCom->Show_TuPoshi(true);
    else
        ItemManager::me->goldExpCom->Show_Gold_Diamond(false);
}

void UI_TalentHome::CloseBtnReturnInRoleSet()
{
    btn_returnInRoleSet->object->SetActive(false);
    UI_Talent::me->ResetTalentPannle(UI_TeamEdit::me->selectChKey);
}

void UI_TalentHome::ReturnToMe() { btn_openToMe->Press(); }

// ---- the grid

void UI_TalentHome::SelectChoicePannelPage(int id)
{
    std::vector<int> lines;
    for (const auto& [line, head] : dic_talentLine_headCom) {
        const bool b_shown = id != ownedPage || B_HaveThisTalent(line);
        head->object->SetActive(b_shown);
        if (b_shown) lines.push_back(line);
    }
    const int direction = id == ownedPage || id == bestFirstPage ? -1 : 1;
    std::ranges::stable_sort(lines, {},
                             [&](int line) { return direction * int(SaveManager::me->dataTalent[line].quality); });
    for (size_t i = 0; i < lines.size(); ++i) dic_talentLine_headCom[lines[i]]->object->SetSiblingIndex(int(i));

    const Ref<Button> page = id == ownedPage       ? btn_pageHave
                             : id == bestFirstPage ? btn_pageQulaityDown
                                                   : btn_pageQulaityUP;
    pages->BtnSwitchChange(page->object);
    ResetPosY();
}

void UI_TalentHome::ScrollTo(int _talentLine) { StartRoutine(ScrollToIE(_talentLine)); }

Routine UI_TalentHome::ScrollToIE(int _talentLine)
{
    co_await Ended(co_wait);
    co_await EndOfFrame();  // the page is laid out
    const Object& head = *dic_talentLine_headCom.at(_talentLine)->object;
    const float room = grid_talent->Size().y - list_talent->Viewport()->Size().y;
    const float above = -head.LocalPosition().y - head.Size().y;
    list_talent->SetPosition(room > 0 ? std::clamp(above / room, 0.f, 1.f) : 0);
}

void UI_TalentHome::ResetPosY() { UIManager::RestGrid(*grid_talent); }

// ---- the selected talent

void UI_TalentHome::ResetLeft(int _talentLine, UI_TalentHomeHead& ui_head)
{
    UIManager::uiManager->SetChildOpenPannel(*left);
    selectHead = ui_head;
    ui_RecomendScroll->CallRecomendScroll(_talentLine);
    ResetAttShow(_talentLine);
    obj_tipsBox->SetActive(false);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::book);
}

void UI_TalentHome::ResetAttShow(int _talentLine)
{
    _selectLine = _talentLine;
    _selectLevel = LevelOf(_talentLine);
    const int star = SaveManager::me->_TalentStar(_talentLine);
    face->Show(_talentLine);
    tx_title->text = LG::St(SaveManager::me->dataTalent[_talentLine].name);
    tx_des->text = GetTalentDes_Compared(_talentLine, star);
    tx_desSmall->text = GetTalentDes_Compared_ATT3(_talentLine, star, _selectLevel);
    ResetStarSlider(*slider_star, _talentLine, -1);

    const int wearer = UI_Talent::_TalentIsEquipChkey(_talentLine);
    im_equipRole->object->Parent()->SetActive(wearer >= 0);
    if (wearer >= 0) im_equipRole->sprite = UIManager::GetRoleSprite_ChKey(wearer);
    ShowPrice();
    if (_selectNeedExp > 0)
        btnTs_levelUp->Get<Button>()->Renew();  // a breakthrough costs more than the levels before it
}

void UI_TalentHome::ShowPrice()
{
    const SaveManager& player = *SaveManager::me;
    const int quality = int(player.dataTalent[_selectLine].quality);
    _selectNeedExp = Rules::LevelUpTalentNeedEXP(_selectLevel + 1, quality);
    _needGold = Rules::LevelUpTalentNeedGold(_selectLevel + 1, quality);
    const bool b_breakthrough = _selectNeedExp > 0, b_short = !player.CanPay({Item::talentExperience, _selectNeedExp});

    const bool b_highest = _selectLevel >= Rules::_maxTalentLevel;
    btnTs_levelUp->object->SetActive(!b_highest);
    mark_highest->SetActive(b_highest);
    btnTs_levelUp->sprite = b_breakthrough ? btnImg_red : btnImg_yellow;
    UIManager::SetImageGray(*btnTs_levelUp, b_short);
    tx_levelUp->text = LG::St(b_breakthrough ? "L_tupo" : "L_shengji");
    tx_needChip->object->Parent()->SetActive(b_breakthrough);
    tx_needChip->text = std::to_string(_selectNeedExp);
    tx_needChip->colour = b_short ? UIManager::color_red : UIManager::color_white;
    tx_needGold->text = UIManager::ToThousand(_needGold);
    tx_needGold->colour = player.CanPay({Item::gold, _needGold}) ? UIManager::color_white : UIManager::color_red;
}

void UI_TalentHome::BtnLevelUp()
{
    if (_selectLevel >= Rules::_maxTalentLevel) return;
    if (!SaveManager::me->CanPay({Item::talentExperience, _selectNeedExp}))
        return UIManager::uiManager->CallPrompt(LG::St("L_tip_nosuipian"), Prompt::brief);
    if (SaveManager::me->CanPay({Item::gold, _needGold})) return LevelUpSet();

    UIManager::uiManager->CallPrompt(LG::St("L_tip_nogold"), Prompt::brief);
    UI_GetWay::me->CallSetMe(Item::gold);
}

void UI_TalentHome::LevelUpSet()
{
    SaveManager& player = *SaveManager::me;
    const int line = selectHead->_talentLine, newLevel = LevelOf(line) + 1;
    player.dic_TalentLine_Level[line] = newLevel;
    player.Pay({Item::talentExperience, _selectNeedExp});
    player.Pay({Item::gold, _needGold});
    ResetAttShow(line);
    CanLevelUpCount();

    UIEffectManager::me->CallUIEffectFrmChild(UIEffect::talentRaised, *selectHead->object, Vec3{-5, 25, 0}, 2);
    AudioControl::me->GoGUIAudio("levelUp");
    BackendManager::me->AddTalentLevelToReadyDic(line, newLevel);
    UI_HandBook::me->ResetHandBookHeads();
    player.AddTaskMainAndSave(TaskType::talentUpLevelCount);
}

void UI_TalentHome::BtnCallTalentStarLook() { mp_talentStarLook->CallMe(_selectLine); }
void UI_TalentHome::BtnCallTalentStarLookOnly1Level() { mp_talentStarLook->CallOnlyDesAndRecomend(_selectLine); }

}  // namespace MyGame
