#pragma once
#include "data/DataTable.h"
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

struct DialogueDataClass;

// Somebody speaks to the player: the lines of a table one after another, each with up to three pages. A tap turns the
// page. In a battle, which waits meanwhile, lines may come with a certain wave.
class UI_Dialogue : public engine::Component {
public:
    static engine::Ref<UI_Dialogue> me;

    void StartAction(const TableRef<DialogueDataClass>& lines);
    bool dialoging = false;     // a line can be read
    bool dia999Active = false;  // lines of wave 999 may come

private:
    engine::Ref<engine::Image> ch;  // who speaks
    engine::Ref<engine::Text> des;
    std::vector<std::string> desList;  // the pages of this line
    size_t _num = 0;                   // the open one
    engine::RoutineHandle co_dialogue;

    void OnCreated() override { me = *this; }

    engine::Routine PlayIE(TableRef<DialogueDataClass> lines);
    bool B_ItsTime(const DialogueDataClass& line) const;
    void ShowLine(const DialogueDataClass& line);
    void CallDialogue();
    void BtnNext();

    static const engine::Class<UI_Dialogue> listed;
};

}  // namespace MyGame
