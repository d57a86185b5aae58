#include "progression/roles/UI_RoleSet.h"

#include "account/player/ItemManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "progression/roles/UI_ChBag.h"
#include "progression/roles/UI_TeamEdit.h"
#include "ui/UIManager.h"
#include "ui/lobby/UI_GoldExpPannel.h"

namespace MyGame {

using namespace engine;

Ref<UI_RoleSet> UI_RoleSet::me;

const Class<UI_RoleSet> UI_RoleSet::listed = Class<UI_RoleSet>("UI_RoleSet")
                                                 .Static("me", &UI_RoleSet::me)
                                                 .Field("mask_btnLvUp", &UI_RoleSet::mask_btnLvUp)
                                                 .Operation("BtnCloseSet", &UI_RoleSet::BtnCloseSet);

void UI_RoleSet::OnCreated()
{
    me = *this;
    BackendManager::Action_RoleLevelsSending.Bind(*this, [this](bool b_onTheirWay) {
        if (b_onTheirWay)
            ShowMask_BtnLvUp();
        else
            StartRoutine(HideMask_BtnLvUp());
    });
}

void UI_RoleSet::BtnOpenSet()
{
    iAmOpen = true;
    UI_TeamEdit::me->SetLeftDetail(UI_TeamEdit::me->selectChKey);
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    ShowBehind(false);
    ItemManager::me->goldExpCom->Show_TuPoshi(true);
}

void UI_RoleSet::BtnCloseSet()
{
    iAmOpen = false;
    UIManager::uiManager->CloseDescription();
    ShowBehind(true);
    UIManager::uiManager->SetClosePannel(*object);
    ItemManager::me->goldExpCom->Show_Gold_Diamond(UI_ChBag::me->iAmOpen);
    if (BackendManager::me->ch_LevelIsEditChge) BackendManager::me->SaveToServer_ChLevel();
    closed.Call();
}

void UI_RoleSet::ShowBehind(bool b_shown)
{
    if (!b_shown) {
        behind.assign({UIManager::uiManager->main});
        for (Object* panel : object->Parent()->Children())
            if (panel != object.Get()) behind.push_back(*panel);
    }
    for (const Ref<Object>& panel : behind)
        if (panel) panel->SetLocalScale(Vec3(b_shown));
}

// ==== the backend takes the levels of a quick player in its own time

constexpr int toServerMaxCount = 3;  // so often in a row
constexpr float pauseAfter = 5;      // real seconds

void UI_RoleSet::ShowMask_BtnLvUp()
{
    mask_btnLvUp->SetActive(true);
    if (++_toServerCount == toServerMaxCount) StartRoutine(PauseIE());
}

Routine UI_RoleSet::PauseIE()
{
    co_await RealSeconds(pauseAfter);
    _toServerCount = 0;
}

Routine UI_RoleSet::HideMask_BtnLvUp()
{
    co_await Until([this] { return _toServerCount < toServerMaxCount; });
    mask_btnLvUp->SetActive(false);
}

}  // namespace MyGame
