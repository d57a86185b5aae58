#include "progression/talents/UI_ShowGetTalent.h"

#include <algorithm>
#include <utility>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "economy/store/UI_Store.h"
#include "engine/animation/Animator.h"
#include "engine/animation/TweenComponent.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "progression/talents/TalentFace.h"
#include "progression/talents/UI_Talent.h"
#include "progression/talents/UI_TalentBookItem.h"
#include "progression/talents/UI_TalentHome.h"
#include "progression/talents/ui_ShowGetTalentChild.h"
#include "rules/Cells.h"
#include "ui/AudioControl.h"
#include "ui/UIEffectManager.h"
#include "ui/UIManager.h"
#include "ui/widgets/UI_ButtonDisHide.h"

namespace MyGame {

using namespace engine;

bool UI_ShowGetTalent::iAmOpen = false;
bool UI_ShowGetTalent::b_frmPopShowItem = false;
bool UI_ShowGetTalent::b_frmStore = false;
Callback<int> UI_ShowGetTalent::Action_CallShowMe;
Callback<std::vector<int>, bool> UI_ShowGetTalent::Action_ShowGetOver;
Callback<std::vector<std::string>, std::vector<int>> UI_ShowGetTalent::Action_ShowGetTalentBooksPop;
Callback<> UI_ShowGetTalent::Action_BtnOpenAll;
Callback<> UI_ShowGetTalent::Action_BtnCloseSet;
Callback<> UI_ShowGetTalent::Action_ShowCloseButton;
Callback<bool> UI_ShowGetTalent::Action_CloseBtnActive;
Callback<bool> UI_ShowGetTalent::Action_CloseBtnScale;
Callback<> UI_ShowGetTalent::Action_CloseBtnInvoke;

const Class<UI_ShowGetTalent> UI_ShowGetTalent::listed =
    Class<UI_ShowGetTalent>("UI_ShowGetTalent")
        .Static("iAmOpen", &UI_ShowGetTalent::iAmOpen)
        .Static("b_frmPopShowItem", &UI_ShowGetTalent::b_frmPopShowItem)
        .Static("b_frmStore", &UI_ShowGetTalent::b_frmStore)
        .Field("ui_showChilds_Ls", &UI_ShowGetTalent::ui_showChilds_Ls)
        .Field("btn_openAll", &UI_ShowGetTalent::btn_openAll)
        .Field("btn_close", &UI_ShowGetTalent::btn_close)
        .Field("btn_bigClose", &UI_ShowGetTalent::btn_bigClose)
        .Field("bigBg", &UI_ShowGetTalent::bigBg)
        .Operation("BtnOpenAll", &UI_ShowGetTalent::BtnOpenAll)
        .Operation("BtnCloseSet", &UI_ShowGetTalent::BtnCloseSet);

void UI_ShowGetTalent::OnCreated()
{
    iAmOpen = b_frmPopShowItem = b_frmStore = false;  // the lobby before may have gone with it open
    Action_CallShowMe.Bind(*this, &UI_ShowGetTalent::CallShowMe);
    Action_ShowGetOver.Bind(*this, &UI_ShowGetTalent::ShowGetOver);
    Action_ShowGetTalentBooksPop.Bind(*this, &UI_ShowGetTalent::ShowGetTalentBooksPop);
    Action_BtnOpenAll.Bind(*this, &UI_ShowGetTalent::BtnOpenAll);
    Action_BtnCloseSet.Bind(*this, &UI_ShowGetTalent::BtnCloseSet);
    Action_ShowCloseButton.Bind(*this, &UI_ShowGetTalent::ShowCloseButton);
    Action_CloseBtnActive.Bind(*this, &UI_ShowGetTalent::CloseBtnActive);
    Action_CloseBtnScale.Bind(*this, &UI_ShowGetTalent::CloseBtnScale);
    Action_CloseBtnInvoke.Bind(*this, &UI_ShowGetTalent::CloseBtnInvoke);
    UIManager::uiManager->leavingPages.Add(*this, [this] {
        if (iAmOpen) BtnCloseSet();
    });
}

// ---- laying the cards

void UI_ShowGetTalent::CallShowMe(int count)
{
    AudioControl::me->GoGUIAudioFormChild(GuiSound::talent);
    iAmOpen = true;
    btn_bigClose->SetActive(false);
    if (b_frmPopShowItem)
        UIManager::uiManager->SetChildClosePannel(*UIManager::uiManager->main);
    else if (const Ref<UI_ButtonDisHide> switcher = Get<UI_ButtonDisHide>())
        switcher->HidePannel();

    bigBg->SetActive(true);
    for (const Ref<ui_ShowGetTalentChild>& card : ui_showChilds_Ls) card->object->SetActive(false);
    for (const Ref<ui_ShowGetTalentChild>& card : PlacesFor(std::max(count, 1))) card->ShowClosed();
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    Animator::Fire(*object, count == 5 ? "Awake5" : "Awake1");
    _openCount = 0;
    btn_openAll->object->SetActive(true);
    btn_close->object->SetActive(false);
}

// Around the middle. Other numbers of cards have no layout.
std::vector<Ref<ui_ShowGetTalentChild>> UI_ShowGetTalent::PlacesFor(size_t count) const
{
    if (count % 2 == 0 || count > ui_showChilds_Ls.size()) return {};
    const auto first = ui_showChilds_Ls.begin() + ptrdiff_t(ui_showChilds_Ls.size() - count) / 2;
    return {first, first + ptrdiff_t(count)};
}

static const char* RevealType(int line)
{
    if (UI_TalentHome::B_TalentStarIsMax(line)) return "item7";
    if (!UI_TalentHome::B_HaveThisTalent(line)) return "new";
    return UI_TalentHome::B_AddOneTalentIsStarUp(line) ? "starUp" : "chip";
}

void UI_ShowGetTalent::ShowGetOver(std::vector<int> talentLines, bool onlyShow)
{
    std::vector<std::string> keys;
    std::vector<int> chips;
    for (int line : talentLines) {
        keys.push_back(std::to_string(line) + "=" + RevealType(line));
        if (!onlyShow) UI_Talent::me->AddTalentBook(line);
        chips.push_back(SaveManager::me->_HaveTalentChip(line));
    }
    ShowGetTalentBooksPop(keys, chips);
}

void UI_ShowGetTalent::ShowGetTalentBooksPop(std::vector<std::string> keys, std::vector<int> chips)
{
    const std::vector<Ref<ui_ShowGetTalentChild>> places = PlacesFor(keys.size());
    for (size_t i = 0; i < places.size(); ++i) {
        const std::string type = keys[i].substr(keys[i].find('=') + 1);
        UI_TalentBookItem& book =
            UI_Talent::me->CreatTalentDetail(Rules::Numbers(keys[i], '=').at(0), type, false, chips.at(i));
        book.face->ShowLevel(0);
        book.face->im_qualityMark->object->SetActive(false);
        book.status = UI_TalentBookItem::Status::onlyShow;
        if (const Ref<TweenComponent> pop = book.GetBelow<TweenComponent>()) pop->Destroy();
        destoryList.push_back(book.object);
        places[i]->SetToMe(book, type);
    }
}

// ---- opening them

Routine UI_ShowGetTalent::WaitForBoxIE()
{
    if (b_frmPopShowItem || BackendManager::me->talentBoxIsGetOver) co_return;
    const WaitSpinner spinner;
    co_await Until([] { return BackendManager::me->talentBoxIsGetOver || !iAmOpen; });
}

void UI_ShowGetTalent::ShowCloseButton()
{
    if (++_openCount >= int(destoryList.size())) ShowWaysOut();
}

void UI_ShowGetTalent::ShowWaysOut()
{
    btn_openAll->object->SetActive(false);
    btn_close->object->SetActive(true);
    btn_bigClose->SetActive(true);
}

void UI_ShowGetTalent::CloseBtnActive(bool b_shown) { btn_openAll->object->SetActive(b_shown); }
void UI_ShowGetTalent::CloseBtnScale(bool b_gone) { btn_openAll->object->SetLocalScale(Vec3(!b_gone)); }

void UI_ShowGetTalent::BtnOpenAll() { StartRoutine(OpenAllIE()); }

Routine UI_ShowGetTalent::OpenAllIE()
{
    co_await Ended(StartRoutine(WaitForBoxIE()));
    for (const Ref<ui_ShowGetTalentChild> card : ui_showChilds_Ls) {
        card->Open();
        co_await Until([card] { return !card->B_ShowDoing(); });
    }
    if (iAmOpen) ShowWaysOut();
}

// ---- leaving

void UI_ShowGetTalent::CloseBtnInvoke() { btn_close->Press(); }

void UI_ShowGetTalent::BtnCloseSet()
{
    iAmOpen = false;
    bigBg->SetActive(false);
    UIManager::uiManager->SetClosePannel(*object);
    UIEffectManager::me->DestroyAllUIEffect();
    for (const Ref<Object>& book : std::exchange(destoryList, {})) book->Destroy();
    for (const Ref<ui_ShowGetTalentChild>& card : ui_showChilds_Ls) {
        if (card->B_ShowDoing()) UIManager::openWait = false;  // its wait ends with it
        card->object->SetActive(false);
    }

    if (b_frmPopShowItem || b_frmStore) UIManager::uiManager->ShowMainPannel();
    if (std::exchange(b_frmPopShowItem, false)) return Action_CloseBtnScale(false);
    if (const Ref<UI_ButtonDisHide> switcher = Get<UI_ButtonDisHide>()) switcher->DisPlayPannel();
    if (std::exchange(b_frmStore, false)) UI_Store::me->CallMeSet();
}

}  // namespace MyGame
