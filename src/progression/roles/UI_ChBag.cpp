/*
 * Keeps the role cards in two grids, team and bag, and leads the player through swapping a team
 * member. The cards are made once, after the season team is known, and from then on only change
 * grid, order and state. A swap lasts while UI_TeamEdit::readyToTeamChKey is zero or more:
 * ChangeRoleMode marks the team's cards, a tap on one leads to ChangeRole, and EndChangeMode
 * cleans up. Closing the bag does not end a swap; the next opening takes it up again.
 */
#include "progression/roles/UI_ChBag.h"

#include <algorithm>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Roles.h"
#include "engine/core/Class.h"
#include "progression/roles/TeamDataManager.h"
#include "progression/roles/UI_ChHead.h"
#include "progression/roles/UI_TeamEdit.h"
#include "progression/summon/NormalModeGaChaRole.h"
#include "progression/summon/NormalModeGaChaShowCard.h"
#include "progression/summon/UI_NewRoleBox.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/lobby/UI_GoldExpPannel.h"

namespace MyGame {

using namespace engine;

Ref<UI_ChBag> UI_ChBag::me;
Callback<int> UI_ChBag::Action_CreatNewRole;
Callback<int> UI_ChBag::Action_CreatRoleAndShow;
Callback<> UI_ChBag::Action_ChangeRoleMode;
Callback<UI_ChHead&> UI_ChBag::Action_ChangeRole;

const Class<UI_ChBag> UI_ChBag::listed = Class<UI_ChBag>("UI_ChBag")
                                             .Static("me", &UI_ChBag::me)
                                             .Field("grid_inTeam", &UI_ChBag::grid_inTeam)
                                             .Field("grid_inBag", &UI_ChBag::grid_inBag)
                                             .Field("obj_changeModeMask", &UI_ChBag::obj_changeModeMask)
                                             .Field("obj_fromSummons", &UI_ChBag::obj_fromSummons)
                                             .Operation("BtnSetInMy", &UI_ChBag::BtnSetInMy)
                                             .Operation("BtnSetColse", &UI_ChBag::BtnSetColse)
                                             .Operation("BtnCancelChange", &UI_ChBag::BtnCancelChange);

static std::vector<Ref<UI_ChHead>> HeadsIn(const Object& grid) { return grid.GetAllBelow<UI_ChHead>(true); }

void UI_ChBag::OnCreated()
{
    me = *this;
    Action_CreatNewRole.Bind(*this, &UI_ChBag::CreatNewHero);
    Action_CreatRoleAndShow.Bind(*this, &UI_ChBag::CreatRoleAndShow);
    Action_ChangeRoleMode.Bind(*this, &UI_ChBag::ChangeRoleMode);
    Action_ChangeRole.Bind(*this, &UI_ChBag::ChangeRole);
    SaveManager::Action_RoleChanged.Bind(*this, &UI_ChBag::ShowGranted);
}

// ==== the grids

void UI_ChBag::OnStarted() { StartRoutine(BuildGridsIE()); }

Routine UI_ChBag::BuildGridsIE()
{
    // Put asks TeamDataManager which grid a card belongs to, so no card is made until the season
    // team has been read.
    co_await Until([] { return TeamDataManager::b_serverGetTeamDataOver; });

    const SaveManager& player = *SaveManager::me;
    for (int chKey = 0; chKey < player.dataTankM.Count(); ++chKey) {
        if (player.dataTankM[chKey].iAmSummon) continue;
        UI_ChHead& head = UI_TeamEdit::me->SetHeadDetail(chKey);
        Put(head);
        std::ranges::count(player.haveChList, chKey) ? head.ToOpen() : head.ToLock();
        // Handing the stored mark back only sets the red point; ShowNew writes nothing when the
        // mark stays the same.
        head.ShowNew(head.B_IsNew());
        head.ShowSlider();
    }
    MaskClose();
}

Object& UI_ChBag::QualityGrid(int _chKey) const
{
    return TeamDataManager::me->B_InTeam(_chKey) ? *grid_inTeam : *grid_inBag;
}

// Status and grid both follow from B_InTeam, so the team data must be changed before this is
// called. It also ends the readyChanged state of the card.
void UI_ChBag::Put(UI_ChHead& head) const
{
    head.status = TeamDataManager::me->B_InTeam(head.chKey) ? UI_ChHead::Status::inTeam : UI_ChHead::Status::inBag;
    head.object->SetParent(&QualityGrid(head.chKey), Keep::local);
    head.object->SetLocalScale(Vec3(1));
}

// Owned roles come first, and the highest grade before others.
void UI_ChBag::BagGridSorting()
{
    // Tuples compare from left to right and false comes before true, so owned cards lead. The
    // grade is negated to put high ones first: an owned role 7 of grade 2 gives (false, -2, 7) and
    // precedes an owned role 3 of grade 1, (false, -1, 3). The key settles ties, which keeps the
    // order the same each time.
    const auto rank = [](const Ref<UI_ChHead>& head) {
        return std::tuple(head->B_Locked(), -SaveManager::me->GetTankQuality(head->chKey), head->chKey);
    };
    std::vector<Ref<UI_ChHead>> heads = HeadsIn(*grid_inBag);
    std::ranges::sort(heads, {}, rank);
    for (const Ref<UI_ChHead>& head : heads) {
        // Moving each card to the end in sorted order leaves the whole grid in that order. The
        // scale of one brings back the cards that ChangeRoleMode has shrunk to zero.
        head->object->SetLast();
        head->object->SetLocalScale(Vec3(1));
    }
    obj_fromSummons->SetActive(std::ranges::any_of(heads, [](const auto& head) { return head->B_Locked(); }));
}

// A new member keeps the place that it took only until the bag opens again.
void UI_ChBag::TeamGridSorting()
{
    std::vector<Ref<UI_ChHead>> team = HeadsIn(*grid_inTeam);
    std::ranges::sort(team, {}, [](const auto& head) { return head->chKey; });
    for (const Ref<UI_ChHead>& head : team) head->object->SetLast();
}

// ==== opening and closing

void UI_ChBag::BtnSetInMy()
{
    iAmOpen = true;
    UIManager::uiManager->SetChildClosePannel(*UI_TeamEdit::me->LeftPannel);
    UIManager::uiManager->SetOpenPannel(*object);
    TeamGridSorting();
    BagGridSorting();
    // This has to follow BagGridSorting, which makes all bag cards visible; ChangeRoleMode then
    // hides all but the waiting one again.
    if (UI_TeamEdit::me->readyToTeamChKey >= 0) ChangeRoleMode();  // it was closed in the middle of a swap
    ItemManager::me->goldExpCom->Show_Gold_Diamond(true);
}

void UI_ChBag::BtnSetColse()
{
    iAmOpen = false;
    UIManager::uiManager->SetChildClosePannel(*UI_TeamEdit::me->LeftPannel);
    UIManager::uiManager->SetClosePannel(*object);
    ItemManager::me->goldExpCom->Show_Gold_Diamond(false);
    // Several swaps in one visit to the bag thus end in a single send here, and the lobby's roles
    // are rebuilt only if the team has changed.
    if (TeamDataManager::b_seasonTeamNeedUpdate) {
        TeamDataManager::me->Cloud_SaveNowTeam("season");
        LobbyManager::me->CreatLobbyRole();
    }
    BackendManager::me->Cloud_TalentWash();

    // Each head that can still grow lights the lobby's point again.
    UI_TeamEdit::me->greenPoint_out->SetActive(false);
    for (const auto& [chKey, head] : UI_TeamEdit::me->chHeadDic) head->ShowSlider();
}

// ==== roles that come in

void UI_ChBag::CreatNewHero(int _tankLine) { SaveManager::me->AddRole(_tankLine); }

void UI_ChBag::CreatRoleAndShow(int chKey)
{
    // Ownership has to be asked before AddRole books the copy. Asked afterwards, a first copy
    // would pass for a further one, and the box would show it as such.
    const bool b_known = std::ranges::count(SaveManager::me->haveChList, chKey) > 0;
    const Reward added = SaveManager::me->AddRole(chKey);

    NormalModeGaChaShowCard& reveal = *NormalModeGaChaRole::me->normalModeGaChaShowCard;
    reveal.ShowNewRoleBox(chKey, 2);
    if (b_known) reveal.newRoleBox->ShowCopy(added);
}

// Runs for a first copy as well as for later ones. A card that is still locked tells that the role
// is new: it is marked and opened once, while a role already owned only gets its chips refreshed.
void UI_ChBag::ShowGranted(int chKey)
{
    const auto known = UI_TeamEdit::me->chHeadDic.find(chKey);
    if (known == UI_TeamEdit::me->chHeadDic.end()) return;  // the grids are still to come

    if (UI_ChHead& head = *known->second; head.B_Locked()) {
        head.ShowNew(true);
        head.ToOpen();
        // Sorting reads the lock, so it comes after ToOpen. It is left out during a swap because
        // it would bring the hidden cards back; EndChangeMode sorts later, and so does opening the
        // bag if it is closed now.
        if (iAmOpen && UI_TeamEdit::me->readyToTeamChKey < 0) BagGridSorting();  // the store lies on top
    }
    ResetChHead(chKey);
}

void UI_ChBag::ResetChHead(int _tankLine) { UI_TeamEdit::me->ResetHeadSlider(_tankLine); }

// ==== another role in the team

void UI_ChBag::ChangeRoleMode()
{
    for (const Ref<UI_ChHead>& head : HeadsIn(*grid_inTeam)) {
        // This status is what makes UI_ChHead::DownPointer hand a tap to ChangeRole instead of
        // opening the role.
        head->status = UI_ChHead::Status::readyChanged;
        UIManager::TweenActive(*head->object, true);
    }
    for (const Ref<UI_ChHead>& head : HeadsIn(*grid_inBag)) {
        const bool b_waiting = head->chKey == UI_TeamEdit::me->readyToTeamChKey;
        // The bool becomes a scale of 1 or 0, so only the role waiting for a place stays visible.
        // The others remain children of the grid and keep their status.
        head->object->SetLocalScale(Vec3(b_waiting));
        if (b_waiting) head->object->SetFirst();
    }
    UIManager::RestGrid(*grid_inBag);
    MaskOpen();
}

void UI_ChBag::ChangeRole(UI_ChHead& downChHead)
{
    // A role must be waiting here: at() throws for -1 or for a key without a card.
    UI_ChHead& upChHead = *UI_TeamEdit::me->chHeadDic.at(UI_TeamEdit::me->readyToTeamChKey);
    // The place is read first, since Put may move the card to the other grid. If the leaving card
    // had index 2, the new one is set to index 2 as well, whatever its position in the saved team.
    const int index = downChHead.object->SiblingIndex();
    // The data changes before the cards do, because both Put calls look up the team to find the
    // new grids.
    TeamDataManager::me->DataRplace_ChangeTeam(upChHead.chKey, downChHead.chKey);
    Put(downChHead);
    Put(upChHead);
    upChHead.object->SetSiblingIndex(index);
    EndChangeMode();
    AudioControl::me->GoGUIAudio("placeTank");
}

void UI_ChBag::BtnCancelChange() { EndChangeMode(); }

// Ends a swap whether it was carried out or cancelled. The team's cards that were not chosen still
// have readyChanged and return to inTeam; the two swapped ones already got their status from Put.
// Without the reset to -1, the next opening of the bag would start the choice again.
void UI_ChBag::EndChangeMode()
{
    UI_TeamEdit::me->readyToTeamChKey = -1;
    for (const auto& [chKey, head] : UI_TeamEdit::me->chHeadDic) {
        UIManager::TweenActive(*head->object, false);
        // The tween may be stopped at any angle, so the card is set upright by hand.
        head->object->SetLocalRotation(noTurn);
        if (head->status == UI_ChHead::Status::readyChanged) head->status = UI_ChHead::Status::inTeam;
    }
    BagGridSorting();
    MaskClose();
}

void UI_ChBag::MaskOpen() { obj_changeModeMask->SetActive(true); }
void UI_ChBag::MaskClose() { obj_changeModeMask->SetActive(false); }

}  // namespace MyGame
