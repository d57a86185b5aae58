#include "ui/guides/UI_DialogueGuide.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/IdleModeManager.h"
#include "content/BundleManager.h"
#include "data/DataTable.h"
#include "data/Texts.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/storage/SaveFile.h"
#include "engine/text/Numbers.h"
#include "engine/text/Unicode.h"
#include "rules/Cells.h"
#include "ui/UIManager.h"
#include "ui/guides/LobbyGuidePoint.h"
#include "ui/guides/UI_Dialogue.h"
#include "ui/lobby/LobbyManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_DialogueGuide> UI_DialogueGuide::listed =
    Class<UI_DialogueGuide>("UI_DialogueGuide")
        .Field("levelIDs", &UI_DialogueGuide::levelIDs)
        .Field("dialogueDataNames", &UI_DialogueGuide::dialogueDataNames);

static constexpr const char *newPlayer = "new", *GUIDEOVER_ = "guideOver_";

void UI_DialogueGuide::OnStarted()
{
    GetData();
    Delay(0.5f, [this] { StartGuideDialogue(); });
}

void UI_DialogueGuide::GetData()
{
    if (!dialogueDataObjs.empty()) return;
    for (const std::string& name : dialogueDataNames)
        dialogueDataObjs.push_back(BundleManager::me->GetDialogueData(name));
}

void UI_DialogueGuide::StartGuideDialogue()
{
    // Fewer than two stories are set up.
    if (dialogueDataObjs.size() < 2) return LogError("剧情挂载数量不足2个，请挂上相应数量");

    for (size_t i = 0; i < levelIDs.size(); ++i) {
        const std::string& condition = levelIDs[i];
        if (!B_NeedCallDialogue(condition)) continue;
        if (i >= dialogueDataObjs.size()) {
            if (condition != newPlayer && condition.find('>') == condition.npos) Log("Continue");
            continue;
        }
        if (condition == newPlayer) {
            LobbyGuidePoint::Action_FistGameCanvasHideUserSkill();
            ClearSavedGuideKeys();
            return GetDialogue(dialogueDataObjs[i]);
        }
        if (IdleModeManager::b_inBattle) return;  // the player was quicker

        GetDialogue(dialogueDataObjs[i]);
        UIManager::uiManager->SetAllPannelClose();
        return SaveToStore(condition);
    }
}

void UI_DialogueGuide::GetDialogue(const TableRef<DialogueDataClass>& table)
{
    if (!table) return;
    LobbyManager::me->ui_Dialogue->dialogueDataObj = table;
    LobbyManager::me->ui_Dialogue->StartAction();
}

bool UI_DialogueGuide::B_HavaveGuide() const
{
    return std::ranges::any_of(
        levelIDs, [](const std::string& condition) { return condition != newPlayer && B_NeedCallDialogue(condition); });
}

bool UI_DialogueGuide::B_NeedCallDialogue(const std::string& condition)
{
    if (condition == newPlayer) return UI_Dialogue::B_isNewGame();
    if (condition.find('|') == condition.npos) return false;

    if (condition.find('>') != condition.npos) {
        const std::string& last = SaveManager::me->_lastGetLevelID;
        int level = 0;
        return ReadNumber(UIManager::StringToStringList(condition)[1], level) && last.find('|') != last.npos &&
               Rules::NumberAt(last, 1) == level;
    }

    const std::vector<std::string> parts = UIManager::StringSSToStringList(condition);
    if (SaveManager::B_IsWon(ReplaceAll(parts[0], "!", ""))) return false;
    if (parts.size() < 2) return true;
    return parts[1].starts_with('!') ? !SaveManager::B_IsWon(parts[1].substr(1)) : LastLevelIsMath(parts[1]);
}

bool UI_DialogueGuide::LastLevelIsMath(const std::string& needLevelID) { return SaveManager::B_JustWon(needLevelID); }

bool UI_DialogueGuide::CheckTaskNotAwk(const std::string& _leesTaskID)
{
    int16_t line = 0;
    return ReadNumber(_leesTaskID, line) && !ValueOr(SaveManager::me->dic_TaskOverSave_Main, line, true);
}

void UI_DialogueGuide::SaveToStore(const std::string& levelID) { SaveFile::Save(GUIDEOVER_ + levelID, true); }

void UI_DialogueGuide::ClearSavedGuideKeys()
{
    for (const std::string& key : SaveFile::Keys())
        if (key.find(GUIDEOVER_) != key.npos) SaveFile::Delete(key);
}

}  // namespace MyGame
