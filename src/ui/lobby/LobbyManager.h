#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"

namespace MyGame {

class EnemyInfoPanel;
class LordLevelUpPanel;
class SetNamePanel;
class UI_Dialogue;
class UI_Loading;
class UI_WeaponEdit;

// The lobby, and the battle behind it: they share a scene, which is loaded anew after each battle. Whoever
// needs to know whether the game is there asks for `me`.
class LobbyManager : public engine::Component {
public:
    static engine::Ref<LobbyManager> me;

    engine::Ref<UI_Loading> ui_loading;
    engine::RoutineHandle co_devisServerSave;  // a weapon's head waits for UIManager::toServing
    engine::Ref<UI_Dialogue> ui_Dialogue;
    engine::Ref<UI_WeaponEdit> ui_WeaponEdit;
    ObjectRef m_tipsImage;  // template of a guide's ring

    bool userLvUpAniDoing = false;  // UI_UserLvUp is shown: banners wait
    bool b_frmLevelOpenTeamEdit = false;

    // The level button that was pressed last, if there is one.
    std::vector<engine::Ref<engine::Button>> levelInOtherButtons;
    void SaveLevelButton(ObjectRef myBtn);
    void BtnClearSaveButtonList() { levelInOtherButtons.clear(); }

    void BtnClickEvent_Attribution(std::string systemName);  // reports that a way out of the lobby was taken

    void CreatLobbyRole();                            // the season team comes onto the stage, in the order it has now
    void ShowRole(int chKey, engine::Object& point);  // a role that only has to look good
    static void SetShadowParent(const ObjectRef& roleTransform);  // its part "shadow" follows its spine, and lies flat

    // False while something goes on that a notice would break into: a dialogue, a guide, a reveal, a battle. One behind
    // the lobby counts until it waits for the player, at a pick or with its result.
    bool B_IsQuiet() const;

    // ---- the player's name

    void CallSetNamePannel();
    void CloseSetNamePannel();
    void BtnSetUserName(bool b_newGame);  // the first name of one's own is free, later ones cost gold
    // Tell the player what is wrong with it.
    bool B_InputNameNot(const std::string& inputName) const;
    bool B_LengthNot(const std::string& inputName) const;

    // ---- the player's level

    void CheckLordLevelUp();      // after experience came in
    void ShowLordLevelUp();       // and pays the reward that is due, if there is one and the lobby is in view
    bool B_LevelUpIsDue() const;  // it is shown, or comes at once
    void CloseLordLevelUp();      // the next one comes, or the news of the lobby

    // ---- rewards for layers

    void CheckRedPoint_ListReward();                         // the point is on while one can be claimed
    void ActiveRedPoint_ListReward(int _typeID, bool b_ON);  // only type 0 has a button

    // ---- rarely used panels. Whoever closes one of them by itself calls the second.

    void CallTechSet();
    void CloseTechSet();
    void CallListRewardSet(int _type);
    void CloseListRewardSet();
    void CallMP_PopRoleDesSet(int _tankLine);  // describes a role
    void CloseMP_PopRoleDesSet();
    void CallMP_EnemyInfoSet(int _enemyLine);  // describes an enemy
    void CloseMP_EnemyInfoSet();

    // ---- the way out

    void PointerGoLogin();  // signs out
    void ErrorToLogin();    // the connection to the backend has been lost

private:
    ObjectRef redPoint_listReward;
    std::vector<engine::Ref<engine::Object>> rolePoints;  // where the team stands
    engine::AssetRef<engine::Controller> danceAnimator;

    float serchChatBragTime = 0;  // real seconds since the connection was last looked at

    // Empty while nobody needs them.
    engine::Ref<LordLevelUpPanel> MP_LordLevelUp;
    engine::Ref<EnemyInfoPanel> MP_EnemyInfo;
    engine::Ref<SetNamePanel> Mp_SetName;

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

    engine::RoutineHandle co_lobbyRole;
    engine::Routine CreatLobbyRoleIE();

    bool LevelUpIsOpen() const;
    void CallLordLevelUp(int level);
    static void ShowNews();  // the features that the last battle has opened

    static const engine::Class<LobbyManager> listed;
};

}  // namespace MyGame
