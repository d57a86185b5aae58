#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "economy/AppAnalyticsExamples.h"
#include "ui/InfoImageTip.h"
#include "ui/LobbyGuidePoint.h"
#include "ui/LobbyManager.h"
#include "ui/UI_DescriptionManager.h"
#include "ui/UI_PopShowItem.h"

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
NOT_YET bool LobbyGuidePoint::b_guideDoing = false;

NOT_YET engine::Ref<UI_DescriptionManager> UI_DescriptionManager::me;
NOT_YET void UI_DescriptionManager::CloseDescription() {}
NOT_YET void InfoImageTip::CallMe(int, const std::string&) {}
NOT_YET engine::Ref<UI_PopShowItem> UI_PopShowItem::me;
NOT_YET engine::Ref<engine::Object> UI_PopShowItem::SetIconSprite(const std::string&, const std::string&)
{
    return nullptr;
}

NOT_YET engine::Ref<AppAnalyticsExamples> AppAnalyticsExamples::me;
NOT_YET void AppAnalyticsExamples::OnSystemEnter(const std::string&) {}

}  // namespace MyGame
