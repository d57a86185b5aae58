#include "ui/guides/UI_NewGameMask.h"

#include <algorithm>
#include <vector>

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Button.h"
#include "rules/LoopLevels.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

const engine::Class<UI_NewGameMask> UI_NewGameMask::listed =
    engine::Class<UI_NewGameMask>("UI_NewGameMask")
        .Field("levelID", &UI_NewGameMask::levelID)
        .Field("modeName", &UI_NewGameMask::modeName)
        .Optional("openRedPoint", &UI_NewGameMask::openRedPoint)
        .Optional("needHideButton", &UI_NewGameMask::needHideButton)
        .Field("_guideID", &UI_NewGameMask::_guideID);

// The levels that open the feature.
static std::vector<std::string> LevelsOf(const std::string& levelID)
{
    constexpr std::string_view ofTuning = "my_";
    std::vector<std::string> levels = UIManager::StringTwoPointToStringList(levelID);
    for (std::string& level : levels) {
        int line = 0;
        if (level.starts_with(ofTuning) && engine::ReadNumber(std::string_view(level).substr(ofTuning.size()), line))
            level = Rules::LoopLevelID(int(SaveManager::me->dataMyM[line]._count));
    }
    return levels;
}

void UI_NewGameMask::OnCreated() { UIManager::uiManager->newGameMaskList.emplace_back(*this); }

void UI_NewGameMask::OnStarted()
{
    const std::vector<std::string> levels = LevelsOf(levelID);
    const bool b_locked = std::ranges::none_of(levels, SaveManager::B_IsWon);
    if (needHideButton) needHideButton->SetLocalScale(engine::Vec3(b_locked ? 0 : 1));
    if (b_locked) {
        object->Get<engine::Button>()->pressed.Add(*this, [this] { CallTip(); });
        return;
    }
    if (std::ranges::any_of(levels, SaveManager::B_JustWon)) Announce();
    object->SetActive(false);
}

void UI_NewGameMask::Announce() const
{
    if (openRedPoint) openRedPoint->SetActive(true);
    if (!modeName.empty()) UIManager::ReadyTipBillborad(LG::St(modeName), _guideID);
}

void UI_NewGameMask::CallTip() const
{
    const std::string level = UIManager::LevelName(LevelsOf(levelID).front());
    UIManager::uiManager->CallPrompt(UIManager::ReplaceF1(LG::St("L_tonguanf1"), level), Prompt::brief);
}

}  // namespace MyGame
