/*
 * Chooses what the lobby tells on opening: the first entry of levelIDs that is due and has a
 * table, else a guide that was broken off, else nothing. TellIE hands the table to the shared
 * UI_Dialogue and waits for its dialogueDataObj to become empty before it notes the condition, so
 * a story cut short by leaving stays unnoted. Conditions and guide numbers share the guideOver_
 * keys. LobbyGuidePoint::b_guideDoing is raised before the half-second delay, and ThawLobby lowers
 * it once a page is open or nothing is to be told.
 */
#include "ui/guides/UI_DialogueGuide.h"

#include <algorithm>

#include "account/player/AccountNotes.h"
#include "account/player/SaveManager.h"
#include "content/BundleManager.h"
#include "data/DataTable.h"
#include "data/Levels.h"
#include "data/Texts.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/storage/SaveFile.h"
#include "engine/text/Numbers.h"
#include "engine/text/Unicode.h"
#include "rules/Cells.h"
#include "rules/LoopLevels.h"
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
    if (B_HavaveGuide() || GuideUnderWay()) LobbyGuidePoint::b_guideDoing = true;  // nobody is quicker than the advisor
    Delay(0.5f, [this] { StartGuideDialogue(); });
}

void UI_DialogueGuide::GetData()
{
    if (!dialogueDataObjs.empty()) return;
    for (const std::string& name : dialogueDataNames)
        dialogueDataObjs.push_back(BundleManager::me->GetDialogueData(name));
}

// The lobby has waited for the advisor. A banner that is due thaws it by itself.
static void ThawLobby()
{
    if (!LobbyGuidePoint::b_guideDoing || !SaveManager::me->dic_tipBillboards_guideID.empty()) return;
    LobbyGuidePoint::b_guideDoing = false;
    UIManager::uiManager->HideCanvasFreezeMask();
}

void UI_DialogueGuide::StartGuideDialogue()
{
    // Fewer than two stories are set up.
    if (dialogueDataObjs.size() < 2) return LogError("剧情挂载数量不足2个，请挂上相应数量");

    if (UI_Dialogue::B_isNewGame()) LobbyGuidePoint::Action_FistGameCanvasHideUserSkill();
    for (size_t i = 0; i < levelIDs.size(); ++i) {
        const std::string& condition = levelIDs[i];
        if (!B_IsDue(condition)) continue;
        // A condition without a table is passed over, and the search goes on with the next one.
        if (i >= dialogueDataObjs.size()) {
            if (condition != newPlayer && condition.find('>') == condition.npos) Log("Continue");
            continue;
        }
        if (condition != newPlayer) UIManager::uiManager->SetAllPannelClose();
        StartRoutine(TellIE(condition, dialogueDataObjs[i]));
        return;
    }
    if (const int guide = GuideUnderWay())
        LobbyGuidePoint::Action_ShowGuide(guide);
    else
        ThawLobby();
}

Routine UI_DialogueGuide::TellIE(std::string note, TableRef<DialogueDataClass> table)
{
    const Ref<UI_Dialogue> box = LobbyManager::me->ui_Dialogue;
    // Both would cover it.
    co_await Until(
        [] { return SaveManager::me->dic_tipBillboards_guideID.empty() && !LobbyManager::me->B_LevelUpIsDue(); });
    GetDialogue(table);
    // A table may end without a page being open, so an empty dialogueDataObj ends this wait too;
    // otherwise the lobby would stay frozen.
    co_await Until([box] { return box->dialoging || !box->dialogueDataObj; });
    ThawLobby();
    co_await Until([box] { return !box->dialogueDataObj; });
    SaveToStore(note);
}

void UI_DialogueGuide::GetDialogue(const TableRef<DialogueDataClass>& table)
{
    if (!table) return;
    LobbyManager::me->ui_Dialogue->dialogueDataObj = table;
    LobbyManager::me->ui_Dialogue->StartAction();
}

void UI_DialogueGuide::TellOnce(const std::string& dialogue)
{
    // The box is shared: while it holds a table, the new dialogue is dropped, not queued.
    if (LoadSaved_GuideOver(dialogue) || LobbyManager::me->ui_Dialogue->dialogueDataObj) return;
    StartRoutine(TellIE(dialogue, BundleManager::me->GetDialogueData(dialogue)));
}

bool UI_DialogueGuide::B_HavaveGuide() const
{
    return std::ranges::any_of(
        levelIDs, [](const std::string& condition) { return condition != newPlayer && B_IsDue(condition); });
}

bool UI_DialogueGuide::B_IsDue(const std::string& condition)
{
    if (condition == newPlayer) return UI_Dialogue::B_isNewGame() && !LoadSaved_GuideOver(newPlayer);

    const std::vector<std::string> parts = UIManager::StringSSToStringList(condition);
    const bool b_told = LoadSaved_GuideOver(condition);
    // In 1|40002&1|40001 the second part is the level that was won and the first the one after it,
    // so they change places in the call.
    if (parts.size() == 2 && !parts[1].starts_with('!')) return B_IsOwed(parts[1], parts[0], b_told);
    return !b_told && B_NeedCallDialogue(condition);
}

bool UI_DialogueGuide::B_IsOwed(const std::string& won, const std::string& next, bool b_told)
{
    // A victory of just now is always news.
    return SaveManager::B_IsWon(won) && !SaveManager::B_IsWon(next) && (SaveManager::B_JustWon(won) || !b_told);
}

bool UI_DialogueGuide::B_NeedCallDialogue(const std::string& condition)
{
    if (condition == newPlayer) return UI_Dialogue::B_isNewGame();
    if (condition.find('|') == condition.npos) return false;

    // 1>|40001 splits at the bar, so element 1 is 40001; it is compared with the number at index 1
    // of the last level's ID. A part that is no number gives false.
    if (condition.find('>') != condition.npos) {
        const std::string& last = SaveManager::me->_lastGetLevelID;
        int level = 0;
        return ReadNumber(UIManager::StringToStringList(condition)[1], level) && last.find('|') != last.npos &&
               Rules::NumberAt(last, 1) == level;
    }

    const std::vector<std::string> parts = UIManager::StringSSToStringList(condition);
    // A ! in the first part changes nothing, since that level must be unwon in either case.
    if (SaveManager::B_IsWon(ReplaceAll(parts[0], "!", ""))) return false;
    if (parts.size() < 2) return true;
    return parts[1].starts_with('!') ? !SaveManager::B_IsWon(parts[1].substr(1)) : LastLevelIsMath(parts[1]);
}

bool UI_DialogueGuide::LastLevelIsMath(const std::string& needLevelID) { return SaveManager::B_JustWon(needLevelID); }

bool UI_DialogueGuide::CheckTaskNotAwk(const std::string& _leesTaskID)
{
    int16_t line = 0;
    // A line without an entry takes the default true and so gives false, like text that is no
    // number.
    return ReadNumber(_leesTaskID, line) && !ValueOr(SaveManager::me->dic_TaskOverSave_Main, line, true);
}

void UI_DialogueGuide::SaveToStore(const std::string& levelID, bool b_over)
{
    AccountNotes::Save(GUIDEOVER_ + levelID, b_over);
}

bool UI_DialogueGuide::LoadSaved_GuideOver(const std::string& levelID)
{
    return AccountNotes::Load<bool>(GUIDEOVER_ + levelID);
}

void UI_DialogueGuide::ClearSavedGuideKeys()
{
    for (const std::string& key : SaveFile::Keys())
        if (key.find(GUIDEOVER_) != key.npos) SaveFile::Delete(key);
}

// SkipLessons and GuideUnderWay go by this number, so a guide beyond it would be neither skipped
// nor taken up again.
constexpr int lastGuide = 23;

void UI_DialogueGuide::SkipLessons()
{
    SaveToStore(newPlayer);
    // Layer 0 gives the note LoopLevelID(1)&LoopLevelID(0), the next level first. It has to match
    // the condition in levelIDs letter for letter, as the text is part of the key.
    for (int layer = 0; layer < SaveManager::me->dataXunHuanLayerReward.Count(); ++layer)
        SaveToStore(Rules::LoopLevelID(layer + 1) + "&" + Rules::LoopLevelID(layer));
    for (int guide = 1; guide <= lastGuide; ++guide) SaveToStore(std::to_string(guide));
    SaveToStore(changeRole);
}

void UI_DialogueGuide::GuideBegins(int _guideID)
{
    // With guide 7 under way and 9 beginning, 7 is noted true and 9 false. Taking up 7 again notes
    // it true and then false, so it stays under way.
    GuideIsOver();  // the one before gives way
    SaveToStore(std::to_string(_guideID), false);
}

void UI_DialogueGuide::GuideIsOver()
{
    if (const int guide = GuideUnderWay()) SaveToStore(std::to_string(guide));
}

int UI_DialogueGuide::GuideUnderWay()
{
    // A guide without a note loads as true and counts as not under way; false is written when it
    // begins. The highest number wins if several are open.
    for (int guide = lastGuide; guide > 0; --guide)
        if (!AccountNotes::Load(GUIDEOVER_ + std::to_string(guide), true)) return guide;
    return 0;
}

}  // namespace MyGame
