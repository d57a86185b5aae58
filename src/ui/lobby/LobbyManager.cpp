/*
 * Runs the lobby scene: it resets what the last battle left behind, puts the team's models on the
 * stage, keeps the reward point up to date, opens panels on demand and watches the connection. The
 * start follows an order: battle tips, then a level-up that is due, then the news of opened
 * features, each level-up leading on to the next when it is closed. Panels are made through
 * UIManager::CallOnceUI, which may return nothing, so the Call methods check it before they fill
 * the panel. B_IsQuiet draws the shared flags together for those who want to show a notice.
 */
#include "ui/lobby/LobbyManager.h"

#include <algorithm>

#include "account/login/LoginDataManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "battle/IdleModeManager.h"
#include "battle/view/ShadowFixer.h"
#include "content/BundleManager.h"
#include "data/Layers.h"
#include "economy/rewards/UI_ListReward.h"
#include "economy/services/AttributionManager.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/drawing/Renderer.h"
#include "engine/physics/Collider.h"
#include "engine/services/Device.h"
#include "engine/storage/SaveFile.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Button.h"
#include "progression/roles/TeamDataManager.h"
#include "progression/roles/UI_PopRoleDes.h"
#include "progression/technology/UI_Technology.h"
#include "progression/weapons/UI_WeaponEdit.h"
#include "rules/Claims.h"
#include "rules/LoopLevels.h"
#include "ui/UIManager.h"
#include "ui/UI_Loading.h"
#include "ui/guides/LobbyGuidePoint.h"
#include "ui/guides/UI_Dialogue.h"
#include "ui/lobby/EnemyInfoPanel.h"
#include "ui/lobby/LordLevelUpPanel.h"
#include "ui/lobby/SetNamePanel.h"
#include "ui/lobby/UI_Lord.h"
#include "ui/popups/UI_TipBillboard.h"
#include "units/AnimationEvent.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using namespace engine;

Ref<LobbyManager> LobbyManager::me;

const Class<LobbyManager> LobbyManager::listed =
    Class<LobbyManager>("LobbyManager")
        .Static("me", &LobbyManager::me)
        .Field("ui_loading", &LobbyManager::ui_loading)
        .Field("ui_Dialogue", &LobbyManager::ui_Dialogue)
        .Field("ui_WeaponEdit", &LobbyManager::ui_WeaponEdit)
        .Field("m_tipsImage", &LobbyManager::m_tipsImage)
        .Field("redPoint_listReward", &LobbyManager::redPoint_listReward)
        .Field("rolePoints", &LobbyManager::rolePoints)
        .Field("danceAnimator", &LobbyManager::danceAnimator)
        .Operation("SaveLevelButton", &LobbyManager::SaveLevelButton)
        .Operation("BtnClearSaveButtonList", &LobbyManager::BtnClearSaveButtonList)
        .Operation("BtnClickEvent_Attribution", &LobbyManager::BtnClickEvent_Attribution)
        .Operation("PointerGoLogin", &LobbyManager::PointerGoLogin)
        .Operation("CallSetNamePannel", &LobbyManager::CallSetNamePannel)
        .Operation("CallTechSet", &LobbyManager::CallTechSet)
        .Operation("CallListRewardSet", &LobbyManager::CallListRewardSet);

constexpr float serchMaxTime = 180;  // real seconds between two looks at the connection

void LobbyManager::OnCreated()
{
    me = *this;
    // 180 * 0.9 is 162, so the first look comes after about 18 seconds instead of 180.
    serchChatBragTime = serchMaxTime * 0.9f;  // the first look comes sooner
}

void LobbyManager::OnStarted()
{
    UI_Lord::action_GetSetUserName(BackendManager::userName);
    // The name may change while no name panel was ever opened; CloseSetNamePannel checks for that.
    BackendManager::Action_NameChanged.Bind(*this, [this](std::string name) {
        CloseSetNamePannel();
        UI_Lord::action_GetSetUserName(name);
    });
    // The scene is loaded anew after a battle, but these flags live outside it and would keep
    // their battle values.
    SaveManager::me->inBattle = false;
    SaveManager::gamePause = false;
    SaveManager::me->serverBackLevelItemArr.reset();
    BackendManager::forceIdel = false;
    Device::Screen().b_neverSleeps = false;
    ui_loading->object->SetActive(false);

    CreatLobbyRole();
    // Tips come first, then the level-up. If that panel is open, the news waits: CloseLordLevelUp
    // calls ShowNews when no further level is due.
    Delay(1, [this] {
        if (!IdleModeManager::b_inBattle) UI_TipBillboard::Ac_CallTipInUpBillboard();  // tasks that a battle completed
        ShowLordLevelUp();
        // A lobby that is frozen for its news lets the player take the reward first.
        if (LevelUpIsOpen())
            UIManager::uiManager->HideCanvasFreezeMask();
        else
            ShowNews();
    });
    // One of the main pages, though it is made anew for each visit. Once read, its texts can be prepared.
    Delay(1, [] { BundleManager::me->LoadPrefabAB("lobby_once_ui", "MP_Technology", 0.5f); });
    CheckRedPoint_ListReward();
    // The check above covers the state on arrival; this one repeats it when a battle is counted
    // while the lobby exists.
    SaveManager::me->battleCounted.Add(*this, &LobbyManager::CheckRedPoint_ListReward);
}

void LobbyManager::OnFrame()
{
    serchChatBragTime += RealFrameTime();
    if (serchChatBragTime <= serchMaxTime) return;
    serchChatBragTime = 0;
    // With the loading screen up, a way out is already being taken. ErrorToLogin opens that screen
    // itself, so a later look doesn't start it again.
    const bool b_leaving = ui_loading->object->IsActive();
    if (!BackendManager::me && !b_leaving) ErrorToLogin();
}

void LobbyManager::SaveLevelButton(ObjectRef myBtn) { levelInOtherButtons = {myBtn->Get<Button>()}; }

void LobbyManager::BtnClickEvent_Attribution(std::string systemName)
{
    AttributionManager::Attribution_ClickSystem(systemName);
}

bool LobbyManager::B_IsQuiet() const
{
    // A battle in front counts even while paused. One that runs behind the lobby counts only until
    // gamePause is set: b_inBattle false, B_BattleRuns true and gamePause true give no fight.
    const bool b_fight = IdleModeManager::b_inBattle || (IdleModeManager::B_BattleRuns() && !SaveManager::gamePause);
    const bool b_lesson =
        LobbyGuidePoint::b_guideDoing || LobbyGuidePoint::me->B_LeadsPlayer() || ui_Dialogue->dialogueDataObj;
    return !b_fight && !b_lesson && !UI_TipBillboard::me->RevealIsShown() && !B_LevelUpIsDue();
}

// ---- the team on its stage

void LobbyManager::CreatLobbyRole()
{
    // A routine still loading models would otherwise go on beside the new one, and both would fill
    // the same points.
    StopRoutine(co_lobbyRole);
    co_lobbyRole = StartRoutine(CreatLobbyRoleIE());
}

Routine LobbyManager::CreatLobbyRoleIE()
{
    co_await Until([] { return TeamDataManager::b_serverGetTeamDataOver; });

    // Cleared only after the wait, so the models of an earlier call stay on the stage until the
    // team is known.
    for (const Ref<Object>& point : rolePoints) point->DestroyChildren();

    const std::vector<int>& team = TeamDataManager::SeasonTeam();
    // The shorter list decides: five roles on three points show the first three, and points
    // without a role stay empty.
    for (size_t i = 0; i < std::min(team.size(), rolePoints.size()); ++i) {
        ShowRole(team[i], *rolePoints[i]);
        co_await NextFrame();  // each model takes its time to load
    }
}

// Copies the role's prefab under the point, lets TankAI equip and scale it, and then strips what
// only a battle needs. The order matters, since TankAI has to be there for the weapon and the
// scale before it is destroyed.
void LobbyManager::ShowRole(int chKey, Object& point)
{
    const TankDataClass& row = SaveManager::me->dataTankM[chKey];
    const Ref<Object> original = UIManager::GetRolePrefab(row.prefabCath);
    // A role without a prefab leaves its point empty; the others still come.
    if (!original) return;

    Object& role = original->Copy(&point);
    if (const Ref<TankAI> fighter = role.Get<TankAI>()) fighter->GetSetMyWeaponAndAnimator(row.weaponLine);
    UIManager::RereshMeshShader_FixOutLine_NoShared(role);
    role.SetLocalPosition(Vec3(0));
    role.SetLocalRotation(noTurn);
    role.SetLocalScale(Vec3(1));
    if (role.Find("shadow")) SetShadowParent(role);  // a model without that part casts a real one
    role.SetLayerRecursively(Layers::LobbyModels);

    // Here it only has to look good.
    if (const Ref<TankAI> fighter = role.Get<TankAI>()) {
        fighter->TargetScaleSet();
        fighter->Destroy();
    }
    if (const Ref<AnimationEvent> events = role.GetBelow<AnimationEvent>()) events->Destroy();
    for (const Ref<Collider>& collider : role.GetAllBelow<Collider>(true)) collider->Destroy();
    if (const Ref<Animator> animator = role.GetBelow<Animator>()) animator->SetController(danceAnimator);
}

// Breadth first, so that the topmost bone of the spine counts.
static ObjectRef SpineOf(Object& role)
{
    std::vector<Object*> parts{&role};
    // The list grows while it is walked, so the loop goes by index. `part` refers to the object
    // and not to the vector's slot, and stays valid when the vector moves its contents.
    for (size_t i = 0; i < parts.size(); ++i) {
        Object& part = *parts[i];
        // Compared in lower case, so "Spine1" and "spine_01" both match. The role's own name is
        // tested first.
        if (LowerCase(part.GetName()).find("spine") != std::string::npos) return part;
        parts.insert(parts.end(), part.Children().begin(), part.Children().end());
    }
    return nullptr;
}

// Hangs a copy of the shadow under the spine as an invisible holder and moves the real shadow
// below it. The holder follows the spine and carries the ShadowFixer, while the real shadow keeps
// its own renderer.
void LobbyManager::SetShadowParent(const ObjectRef& roleTransform)
{
    if (!roleTransform) return;

    const ObjectRef shadow = roleTransform->Find("shadow"), spine = SpineOf(*roleTransform),
                    model = roleTransform->Find("model");
    // Both parts are checked before the return, so the log names each one that is missing.
    if (!shadow) LogWarning("Shadow object not found in role hierarchy");
    if (!spine) LogWarning("Spine object not found in role hierarchy");
    if (!shadow || !spine) return;

    Object& holder = shadow->Copy(spine.Get());
    if (const Ref<MeshRenderer> renderer = holder.Get<MeshRenderer>()) renderer->SetEnabled(false);
    holder.SetLocalPosition(Vec3(0));
    holder.SetLocalScale(Vec3(1));
    holder.Add<ShadowFixer>();
    shadow->SetParent(&holder);
    // Dividing by the model's scale evens out its size: scale 2 gives 0.2 / 2 * 4 = 0.4, scale 1
    // or no model gives 0.8. It is set after SetParent because it is meant relative to the holder.
    shadow->SetLocalPosition({0, 0, 0.2f / (model ? model->LocalScale().x : 1) * 4});
    shadow->SetLocalRotation(noTurn);
}

// ---- the player's name

void LobbyManager::CallSetNamePannel()
{
    const Ref<Object> panel = UIManager::uiManager->CallOnceUI("Mp_SetName");
    if (!panel) return;
    Mp_SetName = panel->Get<SetNamePanel>();
    Mp_SetName->CallMe();
}

void LobbyManager::CloseSetNamePannel()
{
    if (Mp_SetName) Mp_SetName->CloseMe();
}

// Needs the panel: Mp_SetName is set by CallSetNamePannel.
void LobbyManager::BtnSetUserName(bool b_newGame) { Mp_SetName->BtnSetUserName(b_newGame); }
bool LobbyManager::B_InputNameNot(const std::string& inputName) const
{
    return SetNamePanel::B_InputNameNot(inputName);
}
bool LobbyManager::B_LengthNot(const std::string& inputName) const { return SetNamePanel::B_LengthNot(inputName); }

// ---- the player's level

void LobbyManager::CheckLordLevelUp()
{
    // The check comes first because ShowLordLevelUp goes by b_lordLevelNeedUp; the display is
    // refreshed at the end, whether a panel came up or not.
    SaveManager::me->LordLevel_CheckUP();
    ShowLordLevelUp();
    UI_Lord::action_RefreshLordLevel();
}

// Over a battle it would hide the field, so there it waits for the way back to the lobby.
void LobbyManager::ShowLordLevelUp()
{
    // An open panel also stops a second call from paying the next reward before the player has
    // closed this one.
    if (!SaveManager::b_lordLevelNeedUp || IdleModeManager::b_inBattle || LevelUpIsOpen()) return;

    // The reward is paid before the panel is asked for, so it is not lost if the panel can't be
    // made. The returned level is the one to show.
    CallLordLevelUp(SaveManager::me->PayLordLevelReward());
}

bool LobbyManager::B_LevelUpIsDue() const
{
    return LevelUpIsOpen() || (SaveManager::b_lordLevelNeedUp && !IdleModeManager::b_inBattle);
}

bool LobbyManager::LevelUpIsOpen() const
{
    // The reference alone is not enough: it may still be set after the panel was closed.
    return MP_LordLevelUp && UIManager::uiManager->IsOpen(*MP_LordLevelUp->object);
}

void LobbyManager::CallLordLevelUp(int level)
{
    const Ref<Object> panel = UIManager::uiManager->CallOnceUI("MP_LordLevelUp");
    if (!panel) return;
    MP_LordLevelUp = panel->Get<LordLevelUpPanel>();
    MP_LordLevelUp->CallMe(level);
}

// Works through several levels one by one: each closing shows the next that is due, and the last
// one leads to the news.
void LobbyManager::CloseLordLevelUp()
{
    // Must come before ShowLordLevelUp, which returns at once while the panel is open.
    MP_LordLevelUp->CloseMe();
    if (SaveManager::b_lordLevelNeedUp) return ShowLordLevelUp();
    ShowNews();
}

void LobbyManager::ShowNews()
{
    // With nothing to tell, the lobby must not be frozen, as no banner would follow.
    if (SaveManager::me->dic_tipBillboards_guideID.empty()) return;

    UIManager::uiManager->ShowCanvasFreezeMask();
    UI_TipBillboard::Ac_CallNewSysTemTip();
}

// ---- rewards for layers

// Whether one of the three boxes of this layer waits to be opened.
static bool HasBoxToOpen(int layer)
{
    const SaveManager& player = *SaveManager::me;
    const auto level = player.dic_levelOpen.find(Rules::LoopLevelID(layer));
    // A level without an entry counts as 0 waves.
    const int waves = level == player.dic_levelOpen.end() ? 0 : level->second;
    for (int box = 0; box < 3; ++box) {
        // Claimed boxes are stored as layer and box, so the third box of layer 4 is "4|2".
        const std::string entry = std::to_string(layer) + "|" + std::to_string(box);
        const bool b_taken = std::ranges::count(player.overLayerRewardList, entry) > 0;
        if (!b_taken &&
            Rules::LayerBoxIsOpen(player.dataXunHuanLayerReward[layer], box, player.GetNowXHMyMaxLayer(), waves))
            return true;
    }
    return false;
}

// The chests for single stages stand in the same panel.
static bool HasStageChestToOpen()
{
    const SaveManager& player = *SaveManager::me;
    // A chest waits when the level before it is won and its row number is not yet in
    // overStageRewardList.
    for (int line = 0; line < player.dataLevelStageRewardM.Count(); ++line)
        if (SaveManager::B_IsWon(player.dataLevelStageRewardM[line].previousLevel) &&
            !std::ranges::count(player.overStageRewardList, line))
            return true;
    return false;
}

void LobbyManager::CheckRedPoint_ListReward()
{
    bool b_waiting = HasStageChestToOpen();
    // Once something waits, the || skips the remaining layers' boxes, as one is enough for the
    // point.
    for (int layer = 0; layer < SaveManager::me->dataXunHuanLayerReward.Count(); ++layer)
        b_waiting = b_waiting || HasBoxToOpen(layer);
    ActiveRedPoint_ListReward(0, b_waiting);
}

void LobbyManager::ActiveRedPoint_ListReward(int _typeID, bool b_ON)
{
    if (_typeID == 0) redPoint_listReward->SetActive(b_ON);
}

// ---- rarely used panels

void LobbyManager::CallTechSet()
{
    if (const Ref<Object> panel = UIManager::uiManager->CallOnceUI("MP_Technology"))
        panel->Get<UI_Technology>()->BtnOpenSet();
}
// Closes by name, so no reference is kept; the name has to match the one in CallTechSet.
void LobbyManager::CloseTechSet() { UIManager::uiManager->CloseOnceUI("MP_Technology"); }

void LobbyManager::CallListRewardSet(int _type)
{
    if (const Ref<Object> panel = UIManager::uiManager->CallOnceUI("MP_ListReward"))
        panel->Get<UI_ListReward>()->CallMe(_type);
}
void LobbyManager::CloseListRewardSet() { UIManager::uiManager->CloseOnceUI("MP_ListReward"); }

void LobbyManager::CallMP_PopRoleDesSet(int _tankLine)
{
    if (const Ref<Object> panel = UIManager::uiManager->CallOnceUI("MP_PopRoleDes"))
        panel->Get<UI_PopRoleDes>()->CallMe(_tankLine);
}
void LobbyManager::CloseMP_PopRoleDesSet() { UIManager::uiManager->CloseOnceUI("MP_PopRoleDes"); }

void LobbyManager::CallMP_EnemyInfoSet(int _enemyLine)
{
    const Ref<Object> panel = UIManager::uiManager->CallOnceUI("MP_EnemyInfo");
    if (!panel) return;
    MP_EnemyInfo = panel->Get<EnemyInfoPanel>();
    MP_EnemyInfo->CallMe(_enemyLine);
}
// Goes through the panel, not by name like its neighbours, because CloseMe also plays the closing
// sound. CallMP_EnemyInfoSet must have set the reference.
void LobbyManager::CloseMP_EnemyInfoSet() { MP_EnemyInfo->CloseMe(); }

// ---- the way out

void LobbyManager::PointerGoLogin()
{
    // The team selection and the login result belong to the session that ends, so both go before
    // the return to the login is asked for.
    SaveFile::Delete("selectTeamID");
    LoginDataManager::me->loginResult.reset();
    BackendManager::me->ErrorToRetrun(true);
}

void LobbyManager::ErrorToLogin()
{
    LogError("the connection to the backend has been lost");
    // The player's data goes with the lost session. The object may already be gone, hence the
    // check.
    if (SaveManager::me) SaveManager::me->object->Destroy();
    // The loading screen goes on top before the load begins; OnFrame takes it as the sign that the
    // lobby is being left.
    UIManager::uiManager->SetOpenPannel_LastSibling(*ui_loading->object);
    ui_loading->LoadLevel(UI_Loading::login);
}

}  // namespace MyGame
