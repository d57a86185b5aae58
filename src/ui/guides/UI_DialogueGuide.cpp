#include "ui/guides/UI_DialogueGuide.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/IdleModeManager.h"
#include "content/BundleManager.h"
#include "data/Texts.h"
#include "engine/core/Class.h"
#include "engine/text/Numbers.h"
#include "ui/UIManager.h"
#include "ui/guides/UI_Dialogue.h"

namespace MyGame {

const engine::Class<UI_DialogueGuide> UI_DialogueGuide::listed =
    engine::Class<UI_DialogueGuide>("UI_DialogueGuide")
        .Field("levelIDs", &UI_DialogueGuide::levelIDs)
        .Field("dialogueDataNames", &UI_DialogueGuide::dialogueDataNames);

static constexpr const char* newPlayer = "new";

void UI_DialogueGuide::OnStarted()
{
    Delay(0.5f, [this] { StartGuideDialogue(); });
}

void UI_DialogueGuide::StartGuideDialogue()
{
    for (size_t i = 0; i < std::min(levelIDs.size(), dialogueDataNames.size()); ++i) {
        if (!B_NeedCallDialogue(levelIDs[i])) continue;
        const auto lines = BundleManager::me->GetDialogueData(dialogueDataNames[i]);
        if (!lines) continue;

        // New players are on their way into the first battle, others may have gone into one.
        if (levelIDs[i] != newPlayer) {
            if (IdleModeManager::b_inBattle) return;
            UIManager::uiManager->SetAllPannelClose();
        }
        UI_Dialogue::me->StartAction(lines);
        return;
    }
}

static bool B_SecondHolds(const std::string& condition)
{
    if (condition.starts_with('!')) return !SaveManager::B_IsWon(condition.substr(1));
    return SaveManager::B_JustWon(condition);
}

bool UI_DialogueGuide::B_NeedCallDialogue(const std::string& condition)
{
    if (condition == newPlayer) return SaveManager::me->dic_levelOpen.empty();
    if (condition.find('|') == condition.npos) return false;

    if (condition.find('>') != condition.npos) {
        const auto LevelOf = [](const std::string& id) { return id.substr(std::min(id.find('|'), id.size())); };
        return LevelOf(condition) == LevelOf(SaveManager::me->_lastGetLevelID);
    }

    const size_t both = std::min(condition.find('&'), condition.size());
    std::string level = condition.substr(0, both);
    std::erase(level, '!');
    return !SaveManager::B_IsWon(level) && (both == condition.size() || B_SecondHolds(condition.substr(both + 1)));
}

}  // namespace MyGame
