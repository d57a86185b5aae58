/*
 * Runs the summon hall: paging, payment, the bars and the featured roles. BtnOpenSet and
 * CloseAction frame a visit, and its state lies in b_iAmOpen, _selectPos and b_pulling, which
 * holds off swipes while cards are shown. A change of page goes through MovePageAction, whose
 * routine brings the controls back when the movement is over. A purchase goes from BuyGacha
 * through B_NeedHave, which pays and notes the price, to NormalModeGaChaRole, which asks for the
 * roles and later calls back here to refresh points, level and pages.
 */
#include "progression/summon/NormalModeGaChaChoice.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "data/Roles.h"
#include "economy/store/UI_RoleOncePackManager.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/drawing/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/summon/NormalModeGaChaRole.h"
#include "progression/summon/UI_GaChaCard.h"
#include "rules/Summon.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/guides/LobbyGuidePoint.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/lobby/UI_GoldExpPannel.h"
#include "ui/popups/UI_GetWay.h"

namespace MyGame {

using namespace engine;

const Class<NormalModeGaChaChoice> NormalModeGaChaChoice::listed =
    Class<NormalModeGaChaChoice>("NormalModeGaChaChoice")
        .Field("b_iAmOpen", &NormalModeGaChaChoice::b_iAmOpen)
        .Field("_selectPos", &NormalModeGaChaChoice::_selectPos)
        .Field("movePannel", &NormalModeGaChaChoice::movePannel)
        .Field("pagePannel", &NormalModeGaChaChoice::pagePannel)
        .Field("page_cards", &NormalModeGaChaChoice::page_cards)
        .Field("page_controls", &NormalModeGaChaChoice::page_controls)
        .Field("bar", &NormalModeGaChaChoice::bar)
        .Field("tx_type1_btnName", &NormalModeGaChaChoice::tx_type1_btnName)
        .Field("im_leftPageBtn", &NormalModeGaChaChoice::im_leftPageBtn)
        .Field("im_rightPageBtn", &NormalModeGaChaChoice::im_rightPageBtn)
        .Field("im_upPoolRole_A", &NormalModeGaChaChoice::im_upPoolRole_A)
        .Field("im_upPoolRole_B", &NormalModeGaChaChoice::im_upPoolRole_B)
        .Field("tx_upPoolRemainTime", &NormalModeGaChaChoice::tx_upPoolRemainTime)
        .Field("slider_progress", &NormalModeGaChaChoice::slider_progress)
        .Field("slider_progress_Out", &NormalModeGaChaChoice::slider_progress_Out)
        .Field("slider_text", &NormalModeGaChaChoice::slider_text)
        .Field("slider_progress_pjLevel", &NormalModeGaChaChoice::slider_progress_pjLevel)
        .Field("slider_text_pjLevel", &NormalModeGaChaChoice::slider_text_pjLevel)
        .Field("tx_pjLevel", &NormalModeGaChaChoice::tx_pjLevel)
        .Operation("BtnOpenSet", &NormalModeGaChaChoice::BtnOpenSet)
        .Operation("BtnCloseSet", &NormalModeGaChaChoice::BtnCloseSet)
        .Operation("MarkActionOver", &NormalModeGaChaChoice::MarkActionOver)
        .Operation("BtnMovePageTo", &NormalModeGaChaChoice::BtnMovePageTo)
        .Operation("MovePage", &NormalModeGaChaChoice::MovePage)
        .Operation("BuyGacha", &NormalModeGaChaChoice::BuyGacha);

constexpr int lastSummonPage = 2;
constexpr float pageChangeTime = 0.2f;

void NormalModeGaChaChoice::OnStarted()
{
    SetUpPoolRoleCard();
    UIManager::uiManager->leavingPages.Add(*this, [this] {
        if (b_iAmOpen) BtnCloseSet(true);
    });
}

// ==== opening and closing

void NormalModeGaChaChoice::BtnOpenSet()
{
    // A closing may still be waiting for its animation; left to run, it would close the panel just
    // opened.
    StopRoutine(co_close);
    b_iAmOpen = true;
    fingerBegin.reset();
    UIManager::uiManager->SetOpenPannel_LastSibling_ShowBlur(*object);
    ShowMovePannel(true);
    SetSlider();
    SetUpPoolRoleCard();
    SetFirstOpen();
    ShowPijiuLevelProgress();
    AudioControl::me->MusicMute(true);
}

void NormalModeGaChaChoice::SetFirstOpen()
{
    // Enough tickets for ten summons lead to the first page; otherwise the hall opens on the page
    // shown last.
    BtnMovePageTo(SaveManager::me->CanPay(Rules::ticketsOfTenSummons) ? 0 : _selectPos);
}

void NormalModeGaChaChoice::BtnCloseSet(bool b_noActionClose)
{
    // A second call replaces a closing under way, so a call without animation cuts short one that
    // waits.
    StopRoutine(co_close);
    co_close = StartRoutine(CloseAction(b_noActionClose));
}

Routine NormalModeGaChaChoice::CloseAction(bool b_noActionClose)
{
    if (const Ref<Animator> animator = Get<Animator>(); animator && !b_noActionClose) {
        // Cleared before the animation starts, or the mark left by an earlier closing would end
        // the wait at once.
        b_actionOver = false;
        Animator::Fire(*object, "Close");
        // Gives the animator a frame to enter "Close"; asked sooner, it could still name the old
        // state and the wait would be over.
        co_await EndOfFrame();
        // The second test lets the closing finish if the state is left without a call to
        // MarkActionOver.
        co_await Until([this, animator] { return b_actionOver || animator->StateName() != "Close"; });
    }

    b_iAmOpen = false;
    UIManager::uiManager->ClearBlur();
    ShowMovePannel(true);
    UIManager::uiManager->SetClosePannel(*object);
    // The exchange empties the field, so a new role is offered once. While a guide leads the
    // player, the role is kept for a later closing.
    if (_lastNewQ4Role > 0 && !LobbyGuidePoint::me->B_LeadsPlayer())
        UI_RoleOncePackManager::Ac_CallRolePackPop(std::exchange(_lastNewQ4Role, -1));
    // A battle that goes on behind the lobby leaves the lobby its counters.
    if (GameManager::b_startBattle && IdleModeManager::b_inBattle)
        ItemManager::me->goldExpCom->HideAll();
    else
        ItemManager::me->goldExpCom->Show_Gold_Diamond(false);
    AudioControl::me->MusicMute(false);
}

// ==== pages

// A swipe turns one page, however long it is. What lies over the hall, such as a help or a guide, keeps its fingers,
// and so does a button that pays: a thumb slips on it.
static bool BeginsSwipe(const Ref<Object>& touched, const Object& hall)
{
    if (!touched || !touched->IsBelow(hall)) return false;
    const Ref<Button> button = touched->GetInParents<Button>();
    return !button || !button->b_deliberate;
}

void NormalModeGaChaChoice::OnFrame()
{
    if (!b_iAmOpen || b_pulling) return;
    if (Input::IsPressed() && BeginsSwipe(Pointer::TopAt(Input::Position()), *object)) fingerBegin = Input::Position();
    if (fingerBegin) {
        const Vec2 segment = Input::Position() - *fingerBegin;
        // 2% of the screen's width: on a screen 1000 wide the finger must go more than 20. Both
        // sides are squared below, which saves a root.
        const float threshold = 0.02f * Screen::Size().x;
        if (segment.x * segment.x + segment.y * segment.y > threshold * threshold) {
            // Dropped also after a mostly vertical movement, so that press can no longer turn a
            // page.
            fingerBegin.reset();
            if (std::abs(segment.x) > std::abs(segment.y)) MovePage(segment.x > 0);
        }
    }
    // Comes last, so that movement in the frame of the release still counts.
    if (Input::IsReleased()) fingerBegin.reset();
}

void NormalModeGaChaChoice::BtnMovePageTo(int selectPos)
{
    // A step past either end stays where it is: 3 becomes 2, and the movement to page 2 runs
    // again.
    _selectPos = std::clamp(selectPos, 0, lastSummonPage);
    MovePageAction(_selectPos);
}

void NormalModeGaChaChoice::MovePage(bool b_right)
{
    // Steps are ignored while a change runs, so quick swipes do not pile up; BtnMovePageTo called
    // directly does not wait.
    if (!co_change) BtnMovePageTo(_selectPos + (b_right ? -1 : 1));
}

void NormalModeGaChaChoice::MovePageAction(int _position)
{
    Tween::StopAll(*pagePannel);
    // The carrier moves against the page's own offset: a page at x 800 is in place when the
    // carrier is at -800.
    Tween::MoveAnchored(*pagePannel, {-page_cards[_position]->Anchored().x, pagePannel->Anchored().y}, pageChangeTime);
    for (int page = 0; page <= lastSummonPage; ++page)
        Tween::Scale(*page_cards[page], page == _position ? 1 : 0.8f, pageChangeTime);

    // An earlier routine would wake up and show the controls of its page beside those of this one.
    StopRoutine(co_change);
    co_change = StartRoutine(PageChangeIE(_position));
    PageBtnLightONOFF(_position);
    AudioControl::me->GoGUIAudioFormChild(GuiSound::move);
}

void NormalModeGaChaChoice::PageBtnLightONOFF(int _position)
{
    UIManager::SetImageGray(*im_leftPageBtn, _position <= 0);
    UIManager::SetImageGray(*im_rightPageBtn, _position >= lastSummonPage);
}

Routine NormalModeGaChaChoice::PageChangeIE(int _position)
{
    tx_type1_btnName->text = UIManager::ReplaceF1(LG::St("L_zhaohuanf1"), "");
    ChangeDoingShow();
    // As long as the tweens in MovePageAction take, so the controls come back when the pages have
    // arrived.
    co_await Seconds(pageChangeTime);

    NormalModeGaChaRole::me->ResetShowPointSlider(_position);
    page_controls[_position]->SetActive(true);
    bar->SetLocalScale(Vec3(_position > 0));  // the first page shows no points
}

void NormalModeGaChaChoice::ChangeDoingShow()
{
    for (const Ref<Object>& controls : page_controls) controls->SetActive(false);
    bar->SetLocalScale(Vec3(0));
}

// ==== paying

void NormalModeGaChaChoice::BuyGacha(int _selectType)
{
    // The order matters: B_NeedHave sets _selectNeedCount, which Cloud_GachaRole reads for the
    // size of the pull and sends to the backend.
    if (!B_NeedHave(_selectType)) return;
    NormalModeGaChaRole::me->Cloud_GachaRole(_selectType);
    ShowMovePannel(false);
}

bool NormalModeGaChaChoice::B_NeedHave(int _selectType)
{
    const Rules::SummonOffer offer = Rules::OfferOfSummon(_selectType);
    if (offer.roles == 0) {
        LogError("按钮中的ID填写错误  _selectType = " + std::to_string(_selectType));  // the button names no kind
        return false;
    }

    _selectNeedCount = int(offer.price.count);
    if (SaveManager::me->CanPay(offer.price)) {
        SaveManager::me->Pay(offer.price);
        return true;
    }
    if (offer.price.item == Item::diamonds)
        UI_GetWay::me->CallSetMe(Item::diamonds);
    else
        UIManager::uiManager->CallPrompt(LG::St("L_needitemno"), Prompt::brief);
    return false;
}

void NormalModeGaChaChoice::ShowMovePannel(bool b_shown)
{
    b_pulling = !b_shown;
    fingerBegin.reset();
    if (b_shown)
        UIManager::uiManager->SetChildOpenPannel(*movePannel);
    else
        UIManager::uiManager->SetChildClosePannel(*movePannel);
}

// ==== bars

void NormalModeGaChaChoice::SetSlider()
{
    slider_progress_Out->SetValue(slider_progress->Value());
    slider_progress_Out->object->SetActive(_selectPos > 0);  // the first page shows no points
}

void NormalModeGaChaChoice::AddAndShowPijiuLevelProgress(bool b_oneGacha)
{
    // Entry 2 counts the summons behind the level. It grows even if no hall exists to show it.
    SaveManager::me->list_GachaPointDetail[2] += b_oneGacha ? 1 : 10;
    if (NormalModeGaChaRole::me) NormalModeGaChaRole::me->normalModeGaChaChoice->ShowPijiuLevelProgress();
}

// Each level takes so many more summons than the one before.
void NormalModeGaChaChoice::ShowPijiuLevelProgress()
{
    const auto& levels = SaveManager::me->dataGachaRole;
    const int total = SaveManager::me->list_GachaPointDetail[2], level = NormalModeGaChaRole::GachaLevel();
    int start = 0;
    // With counts 10, 20 and 30 and a total of 45, level 3, if it is not the top, starts at 10 +
    // 20 = 30; its own row, of index 2, gives the size 30, and the bar shows 15/30.
    for (int line = 0; line < std::min(level - 1, levels.Count()); ++line) start += int(levels[line]._count);
    const int size = level < Rules::topSummonLevel ? std::max(int(levels[level - 1]._count), 0) : 0;
    const int progress = std::clamp(total - start, 0, size);

    // The top level has size 0: the bar is full and no division by zero takes place.
    slider_progress_pjLevel->SetValue(size > 0 ? float(progress) / float(size) : 1);
    slider_text_pjLevel->text =
        level < Rules::topSummonLevel ? std::to_string(progress) + "/" + std::to_string(size) : "MAX";
    tx_pjLevel->text = LG::St("L_CT_01") + std::to_string(level);
    Log("summons: " + std::to_string(total) + ", level " + std::to_string(level) + " from " + std::to_string(start) +
        ", " + std::to_string(progress) + " of " + std::to_string(size));
}

// ==== roles that come more often for a while: those of the pool that ends next, or still holds until the next login

void NormalModeGaChaChoice::SetUpPoolRoleCard()
{
    const SaveManager& player = *SaveManager::me;
    if (player.hasSpecialHoliday.GachaUpPool.empty()) return Log("Unable to find GachaUpPool data.");
    if (player.serverNowTime.empty()) return Log("Unable to find GachaUpPool or serverNowTime data.");

    const std::vector<int>* roles = nullptr;
    int minutesLeft = 0;
    for (const auto& [until, pool] : player.hasSpecialHoliday.GachaUpPool) {
        // Pools that had ended before the login are out; one that ended since then is still a
        // candidate.
        if (SaveManager::TwoDifferTimeMinutes(player.loginTime, until) < 0) continue;
        const int minutes = player.MinutesUntil(until);
        // The least time left wins, but 0 minutes yields to a pool that still runs: 0, 300 and 120
        // are taken in turn and 120 stays, while after 300 a 0 is passed over.
        if (roles && minutesLeft > 0 && (minutes == 0 || minutes >= minutesLeft)) continue;
        roles = &pool;
        minutesLeft = minutes;
    }
    if (!roles) return Log("No available GachaUpPool data found.");

    for (const Ref<Text>& text : tx_upPoolRemainTime) text->text = SaveManager::TimeLeft(minutesLeft);
    // The first role goes to A, a later one to B; a pool of one role leaves B as it was.
    for (size_t i = 0; i < roles->size(); ++i) {
        const int chKey = (*roles)[i];
        (i == 0 ? NormalModeGaChaRole::upPoolRoleA_LG : NormalModeGaChaRole::upPoolRoleB_LG) =
            player.dataTankM[chKey].name;
        ShowUpRole(i == 0 ? im_upPoolRole_A : im_upPoolRole_B, chKey);
    }
}

void NormalModeGaChaChoice::ShowUpRole(const std::vector<Ref<UI_GaChaCard>>& cards, int chKey)
{
    for (const Ref<UI_GaChaCard>& card : cards) {
        card->object->SetActive(true);
        card->ShowRole(chKey);
        // The key is captured by value, for the press comes after this call has ended. Each card
        // needs a button among its parents.
        card->object->GetInParents<Button>()->pressed.Set(*this,
                                                          [chKey] { LobbyManager::me->CallMP_PopRoleDesSet(chKey); });
    }
}

}  // namespace MyGame
