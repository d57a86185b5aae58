#pragma once
#include <string>
#include <vector>

#include "data/DataTable.h"
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

struct DialogueDataClass;

// Somebody speaks to the player: the rows of a table one after another, each with up to three pages. A tap turns the
// page. In a battle, which waits meanwhile, rows may come with a certain wave.
class UI_Dialogue : public engine::Component {
public:
    static engine::Ref<UI_Dialogue> me;

    TableRef<DialogueDataClass> dialogueDataObj;  // empty once it is played
    void StartAction();
    void StopAction();

    void CallDialogue();  // shows the present page, or closes after the last
    void BtnNext();
    void CallTalkAudio(const std::string& audioName);  // a voice, if the name contains "Audio"
    static bool B_isNewGame();
    static void ShowGuide(int _guideShowID);  // 0: none

    bool dialoging = false;     // a row can be read
    bool dia999Active = false;  // rows of wave 999 may come

private:
    bool inLobbyCanOpen = false;    // it leaves the level's own dialogue alone
    engine::Ref<engine::Image> ch;  // who speaks
    engine::Ref<engine::Text> des;
    std::vector<std::string> desList;  // the pages of this row
    size_t _num = 0;                   // the open one
    engine::RoutineHandle co_dialogue;

    void OnCreated() override { me = *this; }
    void OnStarted() override;
    engine::Routine PlayIE(TableRef<DialogueDataClass> rows);
    engine::Routine WaitForWaveIE(int _wave, float _triggerWvTime);
    void ShowRow(const DialogueDataClass& row);

    static const engine::Class<UI_Dialogue> listed;
};

}  // namespace MyGame
