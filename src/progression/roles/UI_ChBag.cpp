#include "progression/roles/UI_ChBag.h"

#include <algorithm>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "progression/roles/TeamDataManager.h"
#include "progression/roles/UI_TeamEdit.h"
#include "progression/summon/NormalModeGaChaRole.h"
#include "progression/summon/NormalModeGaChaShowCard.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/lobby/UI_GoldExpPannel.h"

namespace MyGame {

using namespace engine;
using Status = UI_ChHead::Status;

Ref<UI_ChBag> UI_ChBag::me;
Callback<int> UI_ChBag::Action_CreatRoleAndShow;

const Class<UI_ChBag> UI_ChBag::listed = Class<UI_ChBag>("UI_ChBag")
                                             .Static("me", &UI_ChBag::me)
                                             .Field("grid_inTeam", &UI_ChBag::grid_inTeam)
                                             .Field("grid_inBag", &UI_ChBag::grid_inBag)
                                             .Field("obj_changeModeMask", &UI_ChBag::obj_changeModeMask)
                                             .Field("greenPoint_out", &UI_ChBag::greenPoint_out)
                                             .Operation("BtnSetInMy", &UI_ChBag::BtnSetInMy)
                                             .Operation("BtnSetColse", &UI_ChBag::BtnSetColse)
                                             .Operation("EndChangeMode", &UI_ChBag::EndChangeMode);

static std::vector<Ref<UI_ChHead>> HeadsIn(const Object& grid) { return grid.GetAllBelow<UI_ChHead>(true); }

void UI_ChBag::OnCreated()
{
    me = *this;
    Action_CreatRoleAndShow.Bind(*this, &UI_ChBag::CreatRoleAndShow);
    SaveManager::Action_RoleChanged.Bind(*this, &UI_ChBag::ResetChHead);
}

void UI_ChBag::OnStarted() { StartRoutine(BuildGridsIE()); }

Routine UI_ChBag::BuildGridsIE()
{
    co_await Until([] { return TeamDataManager::b_serverGetTeamDataOver; });

    for (int chKey = 0; chKey < SaveManager::me->dataTankM.Count(); ++chKey)
        if (!SaveManager::me->dataTankM[chKey].iAmSummon)
            Put(UI_TeamEdit::me->SetHeadDetail(chKey), TeamDataManager::me->B_InTeam(chKey));
    BagGridSorting();
    ShowGreenPoint();
}

void UI_ChBag::Put(UI_ChHead& head, bool b_inTeam)
{
    head.status = b_inTeam ? Status::inTeam : Status::inBag;
    head.object->SetParent((b_inTeam ? grid_inTeam : grid_inBag).Get(), Keep::local);
}

// Owned roles come first, and the highest grade before others.
void UI_ChBag::BagGridSorting()
{
    const auto rank = [](const Ref<UI_ChHead>& head) {
        return std::pair(head->B_Locked(), -SaveManager::me->GetTankQuality(head->chKey));
    };
    std::vector<Ref<UI_ChHead>> heads = HeadsIn(*grid_inBag);
    std::ranges::stable_sort(heads, {}, rank);
    for (const Ref<UI_ChHead>& head : heads) {
        head->object->SetLast();
        head->object->SetLocalScale(Vec3(1));
    }
}

// ==== opening and closing

void UI_ChBag::BtnSetInMy()
{
    iAmOpen = true;
    BagGridSorting();
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    ItemManager::me->goldExpCom->Show_Gold_Diamond(true);
}

void UI_ChBag::BtnSetColse()
{
    iAmOpen = false;
    EndChangeMode();
    ShowGreenPoint();
    UIManager::uiManager->SetClosePannel(*object);
    ItemManager::me->goldExpCom->Show_Gold_Diamond(false);
    if (TeamDataManager::b_seasonTeamNeedUpdate) {
        TeamDataManager::me->Cloud_SaveNowTeam("season");
        LobbyManager::me->CreatLobbyRole();
    }
    BackendManager::me->Cloud_TalentWash();
}

// ==== another role in the team

void UI_ChBag::ChangeRoleMode()
{
    for (const Ref<UI_ChHead>& head : HeadsIn(*grid_inTeam)) {
        head->status = Status::readyChanged;
        UIManager::TweenActive(*head->object, true);
    }
    for (const Ref<UI_ChHead>& head : HeadsIn(*grid_inBag)) {
        const bool b_waiting = head->chKey == UI_TeamEdit::me->readyToTeamChKey;
        head->object->SetLocalScale(Vec3(b_waiting));
        if (b_waiting) head->object->SetFirst();
    }
    UIManager::RestGrid(*grid_inBag);
    obj_changeModeMask->SetActive(true);
}

void UI_ChBag::ChangeRole(UI_ChHead& downChHead)
{
    UI_ChHead& upChHead = *UI_TeamEdit::me->chHeadDic[UI_TeamEdit::me->readyToTeamChKey];
    const int place = downChHead.object->SiblingIndex();
    Put(downChHead, false);
    Put(upChHead, true);
    upChHead.object->SetSiblingIndex(place);
    TeamDataManager::me->DataRplace_ChangeTeam(upChHead.chKey, downChHead.chKey);
    EndChangeMode();
    AudioControl::me->GoGUIAudio("placeTank");
}

void UI_ChBag::EndChangeMode()
{
    UI_TeamEdit::me->readyToTeamChKey = -1;
    for (const auto& [chKey, head] : UI_TeamEdit::me->chHeadDic) {
        UIManager::TweenActive(*head->object, false);
        head->object->SetLocalRotation(noTurn);
        if (head->status == Status::readyChanged) head->status = Status::inTeam;
    }
    BagGridSorting();
    obj_changeModeMask->SetActive(false);
}

// ==== roles that come in

void UI_ChBag::CreatRoleAndShow(int chKey)
{
    SaveManager::me->AddRole(chKey);
    NormalModeGaChaRole::me->normalModeGaChaShowCard->ShowNewRoleBox(chKey);
}

void UI_ChBag::ResetChHead(int _tankLine)
{
    const auto known = UI_TeamEdit::me->chHeadDic.find(_tankLine);
    if (known == UI_TeamEdit::me->chHeadDic.end()) return;  // the grids are still to come

    UI_ChHead& head = *known->second;
    const bool b_new = head.B_Locked();
    head.SetQualityAndHead();
    if (b_new) head.ShowNew(true);
    ShowGreenPoint();
}

void UI_ChBag::ShowGreenPoint()
{
    greenPoint_out->SetActive(
        std::ranges::any_of(UI_TeamEdit::me->chHeadDic, [](const auto& entry) { return entry.second->B_CanGrow(); }));
}

}  // namespace MyGame
