/*
 * Runs the lobby's guides, chosen by number. ShowGuide stops the old one and closes the panels,
 * ShowGuideIE removes old pointers, and LayOut sets up the new guide. Rings merely mark their
 * targets. Forced buttons are copies laid over their targets, one step at a time: CreatForceBtn,
 * CreatForceBtnIE, MakeForced, then a tap or FollowIE leads back to CreatForceBtn with the next
 * number. forciGuids holds the targets of the steps, forciBtnSave the copies now in use; whoever
 * takes a copy off that list is the one that leads on.
 */
#include "ui/guides/LobbyGuidePoint.h"

#include <algorithm>
#include <utility>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "content/BundleManager.h"
#include "data/Texts.h"
#include "economy/services/AttributionManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Groups.h"
#include "engine/ui/Text.h"
#include "progression/summon/UI_GaChaPrice.h"
#include "progression/talents/UI_Talent.h"
#include "progression/talents/UI_TalentHome.h"
#include "progression/talents/UI_TalentHomeHead.h"
#include "progression/talents/UI_TalentPoint.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/guides/UI_ClickTip.h"
#include "ui/guides/UI_DialogueGuide.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/GoldActionManager.h"
#include "ui/popups/UI_TipBillboard.h"

namespace MyGame {

using namespace engine;

Ref<LobbyGuidePoint> LobbyGuidePoint::me;
Callback<int> LobbyGuidePoint::Action_ShowGuide;
Callback<> LobbyGuidePoint::Action_FistGameCanvasHideUserSkill;
// True from ShowGuide until LayOut has returned, not until the player has finished the steps.
bool LobbyGuidePoint::b_guideDoing = false;
bool LobbyGuidePoint::b_frmGuideToSeason = false;

const Class<LobbyGuidePoint> LobbyGuidePoint::listed =
    Class<LobbyGuidePoint>("LobbyGuidePoint")
        .Static("b_guideDoing", &LobbyGuidePoint::b_guideDoing)
        .Static("b_frmGuideToSeason", &LobbyGuidePoint::b_frmGuideToSeason)
        .Field("guide_2", &LobbyGuidePoint::guide_2)
        .Field("guide_3", &LobbyGuidePoint::guide_3)
        .Field("guide_4", &LobbyGuidePoint::guide_4)
        .Field("guide_7", &LobbyGuidePoint::guide_7)
        .Field("guide_7Ruo", &LobbyGuidePoint::guide_7Ruo)
        .Field("guide_9", &LobbyGuidePoint::guide_9)
        .Field("guide_10", &LobbyGuidePoint::guide_10)
        .Field("guide_12", &LobbyGuidePoint::guide_12)
        .Field("guide_13", &LobbyGuidePoint::guide_13)
        .Field("guide_15", &LobbyGuidePoint::guide_15)
        .Field("guide_16", &LobbyGuidePoint::guide_16)
        .Field("guide_17", &LobbyGuidePoint::guide_17)
        .Field("guide_18", &LobbyGuidePoint::guide_18)
        .Field("guide_19", &LobbyGuidePoint::guide_19)
        .Field("guide_20", &LobbyGuidePoint::guide_20)
        .Field("guide_21", &LobbyGuidePoint::guide_21)
        .Field("guide_22", &LobbyGuidePoint::guide_22)
        .Field("guide_23", &LobbyGuidePoint::guide_23)
        .Field("redPoints_toBuild", &LobbyGuidePoint::redPoints_toBuild)
        .Field("forciButton", &LobbyGuidePoint::forciButton)
        .Field("forciGuanJiaTip", &LobbyGuidePoint::forciGuanJiaTip)
        .Field("tx_guanJiaDes", &LobbyGuidePoint::tx_guanJiaDes)
        .Field("btn_firstGameBtn", &LobbyGuidePoint::btn_firstGameBtn)
        .Field("btn_nextMapCubeBtn", &LobbyGuidePoint::btn_nextMapCubeBtn)
        .Field("btn_treeMapCubeBtn", &LobbyGuidePoint::btn_treeMapCubeBtn)
        .Field("obj_showUserSkillPannel", &LobbyGuidePoint::obj_showUserSkillPannel)
        .Field("obj_skillBox", &LobbyGuidePoint::obj_skillBox)
        .Field("obj_Btn_GaChaRole", &LobbyGuidePoint::obj_Btn_GaChaRole);

void LobbyGuidePoint::OnCreated()
{
    me = *this;
    b_guideDoing = false;  // the last lobby took its guide along
    Action_ShowGuide.Bind(*this, &LobbyGuidePoint::ShowGuide);
    Action_FistGameCanvasHideUserSkill.Bind(*this, &LobbyGuidePoint::FistGameCanvasHideUserSkill);
}

void LobbyGuidePoint::ShowGuide(int _guideID)
{
    StopRoutine(co_force);
    // CreatForceBtnIE may just have been stopped between showing and hiding the mask, which would
    // then stay up.
    UIManager::uiManager->HideCanvasFreezeMask();
    b_guideDoing = true;
    UI_DialogueGuide::GuideBegins(_guideID);
    LobbyManager::me->b_frmLevelOpenTeamEdit = false;
    UIManager::uiManager->SetAllPannelClose();
    StartRoutine(ShowGuideIE(_guideID));
}

// Hides the box through its alpha and takes its touches away, while the object itself stays
// active.
void LobbyGuidePoint::FistGameCanvasHideUserSkill()
{
    Ref<AlphaGroup> group = obj_skillBox->Get<AlphaGroup>();
    if (!group) group = obj_skillBox->Add<AlphaGroup>();
    group->SetEnabled(true);
    group->alpha = 0;
    group->b_touchable = false;
}

// ==== the guides

Routine LobbyGuidePoint::ShowGuideIE(int _guideID)
{
    // The list is swapped for an empty one first, so pointers that register during the waiting are
    // not lost or destroyed with the old ones.
    for (const ObjectRef pointer : std::exchange(clickSave, {})) {
        if (pointer) pointer->Destroy();
        while (pointer) co_await NextFrame();
    }
    // With the copies off the list, a FollowIE that still runs for one of them ends without
    // starting another step.
    for (const ObjectRef& forced : std::exchange(forciBtnSave, {}))
        if (forced) forced->Destroy();
    forciGuids.clear();
    forceTipStrings = {};
    forciGuanJiaTip->SetActive(false);

    LayOut(_guideID);
    b_guideDoing = false;
    // Without forced steps there is nothing to wait for. Otherwise CreatForceBtn reports the end
    // after the last step.
    if (forciGuids.empty()) UI_DialogueGuide::GuideIsOver();
}

// Whoever closes the game after the guided summon is only shown where the new roles are: nobody pays twice.
static constexpr const char* guidedSummon = "guidedSummon";
constexpr int teamStep = 3;

void LobbyGuidePoint::LayOut(int _guideID)
{
    constexpr int guidedRole = 16, guidedTalent = 35, giftBox = 14;
    const std::map<int, const Targets*> rings = {{4, &guide_4},   {7, &guide_7Ruo}, {15, &guide_15}, {17, &guide_17},
                                                 {18, &guide_18}, {19, &guide_19},  {20, &guide_20}, {21, &guide_21},
                                                 {22, &guide_22}, {23, &guide_23}};
    // Apart from the switch below, as a guide may have both: 7 rings guide_7Ruo and forces
    // guide_7.
    if (rings.contains(_guideID)) StartRoutine(SetToClickTip(*rings.at(_guideID)));

    Object& btn_battle = *GameManager::gameManager->btn_goNextXHBattle;
    const auto showBattleButton = [&](bool b_shown) {
        UIManager::TweenActive(btn_battle, b_shown);  // its pulse would bring it back
        btn_battle.SetLocalScale(Vec3(b_shown ? 1 : 0));
    };
    switch (_guideID) {
        case 1:
            showBattleButton(false);
            obj_showUserSkillPannel->SetActive(true);
            LockPortraitCamera();
            return AttributionManager::Attribution_Guide_Start();
        case 2:
            showBattleButton(false);
            // With a tank already placed the guide has nothing to teach, and the battle button is
            // pressed for the player.
            if (GameManager::gameManager->InBattleTankCount() > 0) return btn_battle.Get<Button>()->Press();
            Force(guide_2, "des_guide2");
            SetNewGameBtn(0);
            LockPortraitCamera();
            // Has to follow Force, which replaces the whole list.
            return InsertForced(3, *btn_firstGameBtn->object);
        case 3:
            showBattleButton(true);
            // After the guided summon the steps 0 to 2 are left out. If step 2 is a summon,
            // CreatForceBtnIE still looks for its reveal and goes on when none begins in time.
            return Force(guide_3, "des_guide3", UI_DialogueGuide::LoadSaved_GuideOver(guidedSummon) ? teamStep : 0);
        case 7:
            BtnMathToOneRole_InBattle(guidedRole, true);
            Force(guide_7, "des_guide7");
            LockPortraitCamera();
            return RingTalentSlot();
        case 8:
            for (const ObjectRef& redPoint : redPoints_toBuild) redPoint->SetActive(true);
            return GoldActionManager::Action_ShowDIYItem(giftBox, {0, 0});
        case 9:
            return Force(guide_9, "des_guide3");
        case 10:
            BtnMathToOneRole_InBattle(guidedRole, true);
            return Force(guide_10, "des_guide10");
        case 11:
            UIManager::uiManager->CallInfoImageTip("InfoImage1-1", 99, "1-1");
            StartRoutine(SetToClickTip({btn_battle}));
            return;
        case 12:
            return Force(guide_12, "des_guide12");
        case 13:
            Force(guide_13, "des_guide13");
            return ForceTalentHead(guidedTalent, 2);
        case 16:
            return Force(guide_16, "des_guide16");
        case 23:
            return AttributionManager::Attribution_Guide_Over();
    }
}

// ==== forced buttons

void LobbyGuidePoint::Force(const Targets& guide, const char* textTable, int firstStep)
{
    // Targets and texts must both be in place before the first step, because CreatForceBtn takes
    // an empty list for a finished guide.
    forciGuids = guide;
    forceTipStrings = BundleManager::me->GetStringStringData(textTable);
    CreatForceBtn(firstStep, 0);
}

void LobbyGuidePoint::InsertForced(size_t index, Object& target)
{
    // A list shorter than index gets the target at its end: index 3 with two targets becomes 2.
    // The size is read anew at every step, so a target inserted after the start still gets its
    // turn.
    forciGuids.emplace(forciGuids.begin() + std::min(index, forciGuids.size()), target);
}

void LobbyGuidePoint::CreatForceBtn(int _i, float _wait)
{
    forciGuanJiaTip->SetActive(false);
    // With four targets the steps are 0 to 3; the call with 4 ends the guide.
    if (_i < int(forciGuids.size())) {
        co_force = StartRoutine(CreatForceBtnIE(_i, _wait));
        return;
    }
    forciGuids.clear();
    UI_DialogueGuide::GuideIsOver();
}

// Tells whether a tap on the target could do anything now: it must exist, have an enabled button,
// a scale above 0 and a place on the screen. One with a price must be payable too, so nobody is
// held at a summon they can't afford.
static bool CanBeForced(const ObjectRef& target)
{
    const Ref<Button> button = target ? target->Get<Button>() : nullptr;
    if (!button || !button->IsEnabled() || target->Scale().x <= 0 || !IsOnScreen(*target)) return false;

    const Ref<UI_GaChaPrice> price = target->Get<UI_GaChaPrice>();
    return !price || price->CanPay();
}

// What was summoned is shown first, and waits for a tap.
static Routine AfterTheReveal()
{
    constexpr double untilItBegins = 3;  // game seconds
    const auto b_shown = [] { return UI_TipBillboard::me->RevealIsShown(); };
    // If no reveal begins within the time, the wait after the loop passes at once.
    for (const double end = GameTime() + untilItBegins; !b_shown() && GameTime() < end;) co_await NextFrame();
    co_await Until([=] { return !b_shown(); });
}

Routine LobbyGuidePoint::CreatForceBtnIE(int _i, float _wait)
{
    constexpr double untilPanelsAreOpen = 1;  // game seconds
    // The step before was a summon. A step that was passed over is null in the list and doesn't
    // count.
    const bool b_summoned = _i > 0 && forciGuids[_i - 1] && forciGuids[_i - 1]->Get<UI_GaChaPrice>();
    if (b_summoned) {
        // Saved before the reveal, so that closing the game during it does not bring the summon
        // steps back.
        UI_DialogueGuide::SaveToStore(guidedSummon);
        co_await Ended(StartRoutine(AfterTheReveal()));
    }
    UIManager::uiManager->ShowCanvasFreezeMask();
    co_await Seconds(_wait);
    const ObjectRef target = forciGuids[_i];
    // The target may sit in a panel that is still opening, so it gets some time to become usable
    // before the step is passed over.
    for (const double end = GameTime() + untilPanelsAreOpen; !CanBeForced(target) && GameTime() < end;)
        co_await NextFrame();
    UIManager::uiManager->HideCanvasFreezeMask();

    if (CanBeForced(target)) {
        CallGuanJiaTip(_i, CentreOnScreen(MakeForced(*target, _i)));
        co_return;
    }
    forciGuids[_i] = nullptr;  // nobody waits for a summon that was passed over
    CreatForceBtn(_i + 1, 0);
}

constexpr int forcedAlone = 99;  // the number of a forced button outside the sequence

// For a single button outside any guide. There is no waiting here: a target that can't be used now
// gets no copy.
void LobbyGuidePoint::CreatOneForceBtn(Object& targetBtn)
{
    if (CanBeForced(targetBtn)) MakeForced(targetBtn, forcedAlone);
}

Object& LobbyGuidePoint::MakeForced(Object& target, int _forciNum)
{
    Object& forced = forciButton->Copy(object.Get());
    forced.SetName("forciButton");
    constexpr float upperEdge = 250;
    if (CentreOnScreen(target).y > upperEdge) {  // there the hand has room only below
        Object& hand = *forced.FindChild("hand");
        hand.SetAnchored({28, -48});
        hand.SetLocalEuler({0, 0, -155});
    }
    forced.SetActive(true);  // the hand begins to move around its position
    forciBtnSave.emplace_back(forced);

    Button& inner = *forced.GetBelow<Button>();
    // The order matters. The copy leaves the list first, so FollowIE does not lead on a second
    // time when the press makes the target unusable. The next step is started before the press, so
    // if the press calls ShowGuide, that can still stop it through co_force. The target may be
    // gone by the time of the tap.
    inner.pressed.Set(*this, [this, forced = ObjectRef(forced), target = ObjectRef(target), _forciNum] {
        constexpr float untilNext = 0.3f;  // game seconds: the panel that the target opens is still moving
        ForciBtnRemove(forced);
        forced->Destroy();
        if (_forciNum != forcedAlone) CreatForceBtn(_forciNum + 1, untilNext);
        if (target) target->Get<Button>()->Press();
    });
    UI_ClickTip& ring = inner.object->Add<UI_ClickTip>();
    ring.b_forci = true;
    ring._forciNum = _forciNum;
    StartRoutine(FollowIE(forced, target, _forciNum));
    return forced;
}

Routine LobbyGuidePoint::FollowIE(ObjectRef forced, ObjectRef target, int _forciNum)
{
    constexpr int patience = 2;  // frames: a window that changes its shape keeps its old layout for one of them
    // One bad frame is forgiven: bad then good sets missed back to 0, two bad ones in a row end
    // the loop.
    for (int missed = 0; forced && missed < patience; co_await NextFrame()) {
        missed = CanBeForced(target) ? 0 : missed + 1;
        if (missed > 0) continue;
        // Set every frame, since the target may scroll or change its size under the copy.
        forced->SetAnchored(LocalPoint(*object, CentreOnScreen(*target)));
        forced->SetSize(target->Size());
    }
    // A press that uses up the price has led on already.
    if (!forced || !std::ranges::count(forciBtnSave, forced)) co_return;

    ForciBtnRemove(forced);
    forced->Destroy();
    // The target was lost without a tap, so its step is skipped and the next one starts without a
    // delay.
    if (_forciNum != forcedAlone) CreatForceBtn(_forciNum + 1, 0);
}

void LobbyGuidePoint::ForciBtnRemove(const ObjectRef& forced) { std::erase(forciBtnSave, forced); }

void LobbyGuidePoint::ClickSaveAdd(Object& pointer) { clickSave.emplace_back(pointer); }

// Hides or shows the copies without taking them off the list, so their steps go on where they
// were.
void LobbyGuidePoint::ShowForced(bool b_shown)
{
    forciGuanJiaTip->SetActive(b_shown);
    for (const ObjectRef& forced : forciBtnSave)
        if (forced) forced->SetActive(b_shown);
}

void LobbyGuidePoint::CallGuanJiaTip(int _i, Vec2 forciBtnPos)
{
    if (!forceTipStrings) return;
    // Texts go by the number of the step. A target inserted at 3 therefore takes text 3 and moves
    // the later targets on by one; steps beyond the texts show no tip.
    if (_i < forceTipStrings.Count())
        CallGuanJiaTipDIY(forciBtnPos, LG::St(forceTipStrings[_i].string0));
    else
        forciGuanJiaTip->SetActive(false);
}

// Above a button in the lower half, below one in the upper half.
void LobbyGuidePoint::CallGuanJiaTipDIY(Vec2 targetBtnPOs, const std::string& des)
{
    constexpr float distance = 145;
    forciGuanJiaTip->SetActive(true);
    forciGuanJiaTip->SetLast();
    tx_guanJiaDes->text = des;
    // A button at y 200 puts the tip at 55, one at -100 puts it at 45.
    forciGuanJiaTip->SetAnchored({0, targetBtnPOs.y > 0 ? targetBtnPOs.y - distance : targetBtnPOs.y + distance});
}

// ==== rings, and the talents' pointers

Routine LobbyGuidePoint::SetToClickTip(Targets guide)
{
    // The list is taken by value because the routine outlives the call, and some callers pass a
    // temporary one.
    for (const ObjectRef& target : guide) {
        const Ref<UI_ClickTip> old = target ? target->Get<UI_ClickTip>() : nullptr;
        // An old ring is removed and waited for, so that the target gets a fresh one instead of
        // keeping the old.
        if (old) old->Destroy();
        while (old) co_await NextFrame();
        // Asked again, as the target may have gone or got another ring during the wait.
        if (target && !target->Get<UI_ClickTip>()) target->Add<UI_ClickTip>();
    }
}

// Rings the first talent slot, or does nothing while the talents are not there.
void LobbyGuidePoint::RingTalentSlot()
{
    if (UI_Talent::me && !UI_Talent::me->allPoints.empty())
        StartRoutine(SetToClickTip({UI_Talent::me->allPoints.front()->object}));
}

void LobbyGuidePoint::ForceTalentHead(int _talentLine, size_t index)
{
    const Ref<UI_TalentHomeHead> head = ValueOr(UI_TalentHome::me->dic_talentLine_headCom, _talentLine, nullptr);
    // Without this head the guide simply runs on without the extra step.
    if (!head) return;

    Object& grid = *head->object->Parent();
    // How far the grid must move up to bring the head's row to the top, since a head off the
    // screen can't be forced. A head at y -500 and 120 high gives 380; one at -60 gives -60, which
    // the next line raises to 0.
    const float rowToTheTop = -head->object->Anchored().y - head->object->Size().y;
    grid.SetAnchored({grid.Anchored().x, std::max(rowToTheTop, 0.f)});
    InsertForced(index, *head->object);
}

}  // namespace MyGame
