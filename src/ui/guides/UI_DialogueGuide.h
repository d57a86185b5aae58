#pragma once
#include <string>
#include <vector>

#include "data/DataTable.h"
#include "engine/core/Component.h"

namespace MyGame {

struct DialogueDataClass;

// Lets somebody speak to the player when the lobby opens: the first dialogue whose condition holds. What a victory
// teaches is owed until it was heard to the end, also after a restart.
class UI_DialogueGuide : public engine::Component {
public:
    void GetData();  // loads the tables, once
    void StartGuideDialogue();
    static void GetDialogue(const TableRef<DialogueDataClass>& table);  // plays it, unless it is missing
    void TellOnce(const std::string& dialogue);                         // at any time, until it was heard to the end
    bool B_HavaveGuide() const;                                         // a dialogue other than the greeting is due

    // Levels are won or not, and the last battle may have been the one that won them:
    //     new              none is won
    //     1|40002          not won
    //     1|40002&1|40001  not won, but the last battle won 40001 for the first time
    //     1|40002&!1|40003 neither is won
    //     1>|40001         the last battle was 40001, and it was not won before
    static bool B_NeedCallDialogue(const std::string& condition);
    static bool LastLevelIsMath(const std::string& needLevelID);

    // Whether the reward of this main task was taken; false for the name of a voice.
    static bool CheckTaskNotAwk(const std::string& _leesTaskID);

    // Whether the player has still to hear what a victory brings. Only the newest one counts: an account that comes
    // from another device is not told all of them again.
    static bool B_IsOwed(const std::string& won, const std::string& next, bool b_told);

    // Noted on the device for each account: the conditions of dialogues that were read to their last page, and the
    // numbers of guides.
    static void SaveToStore(const std::string& levelID, bool b_over = true);
    static bool LoadSaved_GuideOver(const std::string& levelID);
    static void ClearSavedGuideKeys();
    static constexpr const char* changeRole = "DataDialogue_Change";
    static void SkipLessons();  // notes all of them, for scripts and tests that begin behind them

    // Guides are noted when they begin, too, so that one that was broken off is taken up again.
    static void GuideBegins(int _guideID);
    static void GuideIsOver();
    static int GuideUnderWay();  // 0: none

private:
    std::vector<std::string> levelIDs;           // the conditions
    std::vector<std::string> dialogueDataNames;  // their tables, in the same order
    std::vector<TableRef<DialogueDataClass>> dialogueDataObjs;

    void OnStarted() override;
    static bool B_IsDue(const std::string& condition);
    engine::Routine TellIE(std::string note, TableRef<DialogueDataClass> table);

    static const engine::Class<UI_DialogueGuide> listed;
};

}  // namespace MyGame
