#pragma once
#include <string>
#include <vector>

#include "data/DataTable.h"
#include "engine/core/Component.h"

namespace MyGame {

struct DialogueDataClass;

// Lets somebody speak to the player when the lobby opens: the first dialogue whose condition holds.
class UI_DialogueGuide : public engine::Component {
public:
    void GetData();  // loads the tables, once
    void StartGuideDialogue();
    static void GetDialogue(const TableRef<DialogueDataClass>& table);  // plays it, unless it is missing
    bool B_HavaveGuide() const;                                         // a condition other than "new" holds

    // Levels are won or not, and the last battle may have been the one that won them:
    //     new              no battle is on record
    //     1|40002          not won
    //     1|40002&1|40001  not won, but the last battle won 40001 for the first time
    //     1|40002&!1|40003 neither is won
    //     1>|40001         the last battle was 40001, and it was not won before
    static bool B_NeedCallDialogue(const std::string& condition);
    static bool LastLevelIsMath(const std::string& needLevelID);

    // Whether the reward of this main task was taken; false for the name of a voice.
    static bool CheckTaskNotAwk(const std::string& _leesTaskID);

    // Played conditions are noted on the device, but never read back: one that still holds plays again.
    static void SaveToStore(const std::string& levelID);
    static void ClearSavedGuideKeys();
    static bool LoadSaved_GuideOver(const std::string&) { return false; }

private:
    std::vector<std::string> levelIDs;           // the conditions
    std::vector<std::string> dialogueDataNames;  // their tables, in the same order
    std::vector<TableRef<DialogueDataClass>> dialogueDataObjs;

    void OnStarted() override;

    static const engine::Class<UI_DialogueGuide> listed;
};

}  // namespace MyGame
