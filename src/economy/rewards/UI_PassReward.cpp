/*
 * Shows the pass as a row of steps with three rewards each and claims everything open at once.
 * What a reward is, locked, open or taken, is worked out anew from the claimed list, the highest
 * cleared layer and the two pass flags of the store. A tap on a row goes through a static callback
 * to the panel, which marks the open rewards as claimed, sends them to the server and redraws the
 * rows after the answer. The panel works before it is first opened too, because the red point
 * outside depends on the same status.
 */
#include "economy/rewards/UI_PassReward.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "economy/rewards/Rewards.h"
#include "economy/rewards/UI_RewardSlot.h"
#include "economy/store/StoreOffer.h"
#include "economy/store/UI_Store.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "rules/Claims.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Callback<> UI_PassReward::action_Server_Complet;
Callback<> UI_PassReward::action_RestBuyButton;
Callback<> UI_PassReward::action_ResetChildsStatus;
// Shared by the rows and the status rules. CreatChilds and ResetChilsStatus read it from the save,
// so it is -1 until one of them has run.
int UI_PassReward::_nowHeapLayer = -1;

const Class<UI_PassRewardCell> UI_PassRewardCell::listed = Class<UI_PassRewardCell>("UI_PassRewardCell")
                                                               .Field("slot", &UI_PassRewardCell::slot)
                                                               .Field("btn_get", &UI_PassRewardCell::btn_get)
                                                               .Field("im_lock", &UI_PassRewardCell::im_lock)
                                                               .Field("im_getOver", &UI_PassRewardCell::im_getOver);

const Class<UI_PassRewardChild> UI_PassRewardChild::listed =
    Class<UI_PassRewardChild>("UI_PassRewardChild")
        .Field("items", &UI_PassRewardChild::items)
        .Field("tx_need", &UI_PassRewardChild::tx_need)
        .Field("progressSlider", &UI_PassRewardChild::progressSlider)
        .Field("dot", &UI_PassRewardChild::dot)
        .Operation("GoComplet", &UI_PassRewardChild::GoComplet);

const Class<UI_PassReward> UI_PassReward::listed = Class<UI_PassReward>("UI_PassReward")
                                                       .Static("_nowHeapLayer", &UI_PassReward::_nowHeapLayer)
                                                       .Field("grid", &UI_PassReward::grid)
                                                       .Field("childCach", &UI_PassReward::childCach)
                                                       .Field("btn_buyPassNormal", &UI_PassReward::btn_buyPassNormal)
                                                       .Field("btn_buyPassHigh", &UI_PassReward::btn_buyPassHigh)
                                                       .Field("tx_buyNormalPass", &UI_PassReward::tx_buyNormalPass)
                                                       .Field("tx_buyHighPass", &UI_PassReward::tx_buyHighPass)
                                                       .Field("obj_buyOverNormal", &UI_PassReward::obj_buyOverNormal)
                                                       .Field("obj_buyOverHigh", &UI_PassReward::obj_buyOverHigh)
                                                       .Field("outRedPoint", &UI_PassReward::outRedPoint)
                                                       .Operation("BtnOpenSet", &UI_PassReward::BtnOpenSet)
                                                       .Operation("BtnCloseSet", &UI_PassReward::BtnCloseSet);

// ---- what the player may have

namespace {

constexpr int columns = 3;
enum class PassStatus { locked, open, taken };

// Column 0 gives "item1". The same text goes into the claimed list and into the request, so
// changing it would make rewards already taken look unclaimed.
std::string ColumnKey(int column) { return "item" + std::to_string(column + 1); }

bool B_IsOver(int line, int column)
{
    const auto& claimed = SaveManager::me->overPassCountRewardList;
    // A lookup with find, so that asking about a line does not add an empty entry to the claimed
    // list.
    const auto ofLine = claimed.find(line);
    return ofLine != claimed.end() && std::ranges::count(ofLine->second, ColumnKey(column)) > 0;
}

PassStatus PassStatusOf(int line, int column)
{
    // Taken is checked first, since a claimed reward may still meet the conditions for being open
    // and would otherwise be offered again.
    if (B_IsOver(line, column)) return PassStatus::taken;
    // The flags are read on each call, so a bought pass shows as soon as the rows are asked for
    // their status again.
    const Rules::OwnedPasses passes{UI_Store::b_passNormalActive, UI_Store::b_passHighActive};
    const LevelStageRewardDataClass& step = SaveManager::me->dataPassReward[line];
    const bool b_open = Rules::PassRewardIsOpen(step, column, UI_PassReward::_nowHeapLayer, passes);
    return b_open ? PassStatus::open : PassStatus::locked;
}

struct OpenReward {
    int line, column;
};

std::vector<OpenReward> OpenRewards()
{
    // Ordered by line, then by column. ScrollToNextIE counts on the first entry being the earliest
    // step.
    std::vector<OpenReward> open;
    for (int line = 0; line < SaveManager::me->dataPassReward.Count(); ++line)
        for (int column = 0; column < columns; ++column)
            if (PassStatusOf(line, column) == PassStatus::open) open.push_back({line, column});
    return open;
}

}  // namespace

// ---- one step

void UI_PassRewardChild::SetMe(int _dataLine)
{
    _myDataLine = _dataLine;
    const LevelStageRewardDataClass& step = SaveManager::me->dataPassReward[_dataLine];
    tx_need->text = std::to_string(step._needStar + 1);  // players count stages from 1
    for (int column = 0; column < columns; ++column) {
        // The checked access throws if the row template has fewer than three cells.
        // OverSetMeStatus indexes the same cells unchecked right after.
        const ItemCount reward = Rewards::Read(Rules::RewardCell(step, column));
        items.at(column)->slot->ShowItem(reward.item, std::to_string(reward.count));
    }
    OverSetMeStatus();
}

void UI_PassRewardChild::OverSetMeStatus()
{
    for (int column = 0; column < columns; ++column) {
        const PassStatus status = PassStatusOf(_myDataLine, column);
        items[column]->btn_get->SetActive(status == PassStatus::open);
        items[column]->im_lock->SetActive(status == PassStatus::locked);
        items[column]->im_getOver->SetActive(status == PassStatus::taken);
    }
    ShowProGressSlider();
}

// The way to the next step.
void UI_PassRewardChild::ShowProGressSlider()
{
    const auto& steps = SaveManager::me->dataPassReward;
    const int layer = UI_PassReward::_nowHeapLayer, own = steps[_myDataLine]._needStar;
    const bool b_iAmLast = _myDataLine == steps.Count() - 1;
    UIManager::SetImageGray(*dot, layer < own);
    progressSlider->object->SetActive(!b_iAmLast);
    // The last step has no following row to read, so it must leave before the lookup below.
    if (b_iAmLast) return;

    const int next = steps[_myDataLine + 1]._needStar;
    // With this step at 5, the next at 10 and layer 7 cleared, the slider stands at 2 / 5 = 0.4.
    // If both steps need the same layer, one of the first two cases applies, so there is no
    // division by zero.
    progressSlider->SetValue(layer >= next ? 1 : layer <= own ? 0 : float(layer - own) / float(next - own));
}

void UI_PassRewardChild::GoComplet()
{
    // The row does not say which reward was tapped, because the panel claims all the open ones
    // anyway.
    AudioControl::me->GoGUIAudioFormChild(GuiSound::claim);
    UI_PassReward::action_Server_Complet();
}

// ---- all of them

void UI_PassReward::BtnOpenSet()
{
    // The buy buttons need the store's offers, so the panel stays shut until AwakeSetIE has seen
    // them made.
    if (!b_awkeOver) return UIManager::uiManager->CallPrompt(LG::St("L_pleasidle"), Prompt::brief);
    // Rows are made at the first opening and kept. Later openings show them as ResetChilsStatus
    // last left them.
    if (grid->ChildCount() == 0) {
        CreatChilds();
        ShowBuyPackBtn();
    }
    grid->SetActive(true);
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    StartRoutine(ScrollToNextIE());
}

void UI_PassReward::BtnCloseSet()
{
    grid->SetActive(false);
    UIManager::uiManager->SetChildClosePannel(*object);
}

void UI_PassReward::Server_Complet()
{
    // Each claim reads line|column, for example "4|item2". The rewards are marked as claimed
    // before the request leaves, so a second tap meanwhile finds nothing open and sends nothing.
    // The loop runs over a finished list, so changing the claimed list inside it does not disturb
    // it.
    std::vector<std::string> claims;
    for (const auto& [line, column] : OpenRewards()) {
        claims.push_back(std::to_string(line) + "|" + ColumnKey(column));
        SaveManager::me->overPassCountRewardList[line].push_back(ColumnKey(column));
    }
    if (!claims.empty()) BackendServer_Complet(claims);
}

void UI_PassReward::BackendServer_Complet(const std::vector<std::string>& claims)
{
    // Booking the rewards captures nothing and so does not need the panel, unlike the redraw
    // below.
    const auto book = [](const Json& answer) { Rewards::PopUp(Rewards::Receive(answer)); };
    BackendManager::me->AskWaiting(*this, "GetPassReward",
                                   {{"rc_dataLines", Rewards::ClaimList("BackendServer_GetPassReward", claims)}},
                                   {book, [this](const Json&) { ResetChilsStatus(); }, Rewards::ClaimRefused},
                                   {"the pass's rewards were not claimed", 3});
}

void UI_PassReward::OnStarted()
{
    // The rows and the store reach the panel through these, so they are bound at the start and not
    // at the first opening.
    action_Server_Complet.Bind(*this, &UI_PassReward::Server_Complet);
    action_RestBuyButton.Bind(*this, &UI_PassReward::ShowBuyPackBtn);
    action_ResetChildsStatus.Bind(*this, &UI_PassReward::ResetChilsStatus);
    StartRoutine(AwakeSetIE());
}

Routine UI_PassReward::AwakeSetIE()
{
    co_await Until([] { return UI_Store::b_awakeCreatOver; });
    co_await Seconds(2);
    b_awkeOver = true;
    ResetChilsStatus();  // the red point
    // Added after the wait, so no battle redraws the status before the store is ready.
    SaveManager::me->battleCounted.Add(*this, &UI_PassReward::ResetChilsStatus);
}

void UI_PassReward::CreatChilds()
{
    // Must come before the rows are made, because SetMe already draws locks, dots and sliders from
    // this value.
    _nowHeapLayer = SaveManager::me->GetNowXHMyMaxLayer();
    for (int line = 0; line < SaveManager::me->dataPassReward.Count(); ++line)
        AddRow<UI_PassRewardChild>(*childCach, *grid).SetMe(line);
}

Routine UI_PassReward::ScrollToNextIE()
{
    co_await EndOfFrame();  // new rows have their places
    const auto& steps = SaveManager::me->dataPassReward;
    // Walks to the last step whose layer is reached, so the table has to be in rising order. With
    // needs of 2, 5 and 9 and layer 6 it stops at index 1. An open reward then takes precedence.
    int next = 0;
    while (next + 1 < steps.Count() && steps[next + 1]._needStar <= _nowHeapLayer) ++next;
    if (const std::vector<OpenReward> open = OpenRewards(); !open.empty()) next = open.front().line;

    ScrollList& list = *grid->GetInParents<ScrollList>();
    const float all = grid->Size().x, room = all - list.Viewport()->Size().x;
    // The position is a share of the part that can scroll, not of the whole width. For 20 steps on
    // a width of 2000 in a viewport of 500, step 6 starts at 600, and 600 / 1500 gives 0.4. When
    // everything fits there is no room to scroll, and the division is skipped.
    if (room > 0) list.SetPosition(all * float(next) / float(steps.Count()) / room);
}

void UI_PassReward::ShowBuyPackBtn()
{
    // One button serves all packs of a kind, so with several the last one decides what it shows. A
    // remaining count of 0 swaps the button for the owned mark. The tap keeps its own copy of the
    // pack, since it runs long after the loop.
    const auto show = [this](GfitPackType pass, Button& button, Text& price, Object& owned) {
        for (const StoreOffer& pack : StoreOffer::PacksOf(pass)) {
            button.object->SetActive(pack.Remaining() != 0);
            owned.SetActive(pack.Remaining() == 0);
            price.text = UI_Store::me->PriceText(pack);
            button.pressed.Set(*this, [pack] { UI_Store::me->CallWashPop(pack); });
        }
    };
    show(GfitPackType::passNormalPack, *btn_buyPassNormal, *tx_buyNormalPass, *obj_buyOverNormal);
    show(GfitPackType::passHighPack, *btn_buyPassHigh, *tx_buyHighPass, *obj_buyOverHigh);
}

void UI_PassReward::ResetChilsStatus()
{
    // The layer is read again first, as both the rows and the red point depend on it. Before the
    // first opening there are no rows, and just the red point changes.
    _nowHeapLayer = SaveManager::me->GetNowXHMyMaxLayer();
    for (const Ref<UI_PassRewardChild>& row : grid->GetAllBelow<UI_PassRewardChild>(true)) row->OverSetMeStatus();
    outRedPoint->SetActive(!OpenRewards().empty());
}

}  // namespace MyGame
