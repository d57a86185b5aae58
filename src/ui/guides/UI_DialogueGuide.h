#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

// Lets somebody speak to the player when the lobby opens: the first dialogue whose condition holds.
class UI_DialogueGuide : public engine::Component {
public:
    // Levels are won or not, and the last battle may have been the one that won them:
    //     new              no battle is on record
    //     1|40002          not won
    //     1|40002&1|40001  not won, but the last battle won 40001 for the first time
    //     1|40002&!1|40003 neither is won
    //     1>|40001         the last battle was 40001, and it was not won before
    static bool B_NeedCallDialogue(const std::string& condition);

private:
    std::vector<std::string> levelIDs;           // the conditions
    std::vector<std::string> dialogueDataNames;  // their tables, in the same order

    void OnStarted() override;
    void StartGuideDialogue();

    static const engine::Class<UI_DialogueGuide> listed;
};

}  // namespace MyGame
