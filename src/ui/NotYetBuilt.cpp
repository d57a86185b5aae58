#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "economy/AppAnalyticsExamples.h"
#include "ui/GoldActionManager.h"
#include "ui/LobbyGuidePoint.h"
#include "ui/LobbyManager.h"
#include "ui/UI_DescriptionManager.h"
#include "ui/UI_GetWay.h"
#include "ui/UI_GoldExpPannel.h"
#include "ui/UI_LinkAccount.h"
#include "ui/UI_Lord.h"
#include "ui/UI_PopShowItem.h"
#include "ui/UI_TipBillboard.h"

// Stands in for what other rooms have still to build. A real definition takes the place of one here by itself;
// whoever writes the last one deletes this file.
#define NOT_YET __attribute__((weak))

namespace MyGame {

NOT_YET engine::Ref<GameManager> GameManager::gameManager;
NOT_YET float GameManager::_saveTimeScale = 2.3f;
NOT_YET engine::Ref<IdleModeManager> IdleModeManager::me;
NOT_YET bool IdleModeManager::b_inBattle = false;

NOT_YET engine::Ref<LobbyManager> LobbyManager::me;
NOT_YET void LobbyManager::CallMP_PopRoleDesSet(int) {}
NOT_YET void LobbyManager::CloseSetNamePannel() {}
NOT_YET void LobbyManager::CheckLordLevelUp() {}
NOT_YET void LobbyManager::CreatLobbyRole() {}
NOT_YET void LobbyManager::CheckRedPoint_ListReward() {}
NOT_YET void LobbyManager::ActiveRedPoint_ListReward(bool) {}
NOT_YET void LobbyManager::OnCreated() {}
NOT_YET void LobbyManager::OnStarted() {}
NOT_YET void LobbyManager::OnFrame() {}
NOT_YET bool LobbyGuidePoint::b_guideDoing = false;

NOT_YET engine::Ref<UI_DescriptionManager> UI_DescriptionManager::me;
NOT_YET void UI_DescriptionManager::CloseDescription() {}
NOT_YET engine::Ref<UI_PopShowItem> UI_PopShowItem::me;
NOT_YET engine::Ref<engine::Object> UI_PopShowItem::SetIconSprite(const std::string&, const std::string&)
{
    return nullptr;
}

NOT_YET void UI_PopShowItem::CallItemShowCom(std::vector<std::string>&, const std::string&, const std::string&) {}

NOT_YET void UI_GoldExpPannel::HideAll() {}
NOT_YET void UI_GoldExpPannel::Show_Gold_Diamond(bool) {}
NOT_YET void UI_GoldExpPannel::LocalResetGoldExpShow() {}
NOT_YET engine::Ref<UI_GetWay> UI_GetWay::me;
NOT_YET void UI_GetWay::CallSetMe(int) {}
NOT_YET engine::Ref<UI_LinkAccount> UI_LinkAccount::me;
NOT_YET void UI_LinkAccount::SetLinkButtonShow() {}
NOT_YET engine::Callback<std::string> UI_Lord::action_GetSetUserName;
NOT_YET engine::Callback<> UI_Lord::action_RefreshLordLevel;
NOT_YET engine::Callback<int, int> GoldActionManager::Action_ShowOnlyOneItem;
NOT_YET engine::Callback<int, engine::Vec2> GoldActionManager::Action_ShowDIYItem;
NOT_YET engine::Callback<int> GoldActionManager::Action_ShowOnlyOneCard;
NOT_YET engine::Callback<> GoldActionManager::Action_ShowCurrency;
NOT_YET engine::Callback<> UI_TipBillboard::Ac_CallTipInUpBillboard;
NOT_YET engine::Callback<std::string, std::string> UI_TipBillboard::Ac_CallMiddleTipDIY;

NOT_YET engine::Ref<AppAnalyticsExamples> AppAnalyticsExamples::me;
NOT_YET void AppAnalyticsExamples::OnSystemEnter(const std::string&) {}

}  // namespace MyGame
