/*
 * Shows news of other players, one line at a time in a single text. A line comes from the queue's
 * routine or is forced in its place, and both ways lead through CallChatBarg, which builds the
 * coloured text and fires the animation. While b_Off is set, no line gets through.
 */
#include "ui/lobby/UI_ChatBarrage.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "data/Talents.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Text.h"
#include "rules/LoopLevels.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_ChatBarrage> UI_ChatBarrage::listed = Class<UI_ChatBarrage>("UI_ChatBarrage")
                                                         .Field("barrages", &UI_ChatBarrage::barrages)
                                                         .Field("obj_btnClose", &UI_ChatBarrage::obj_btnClose)
                                                         .Operation("BtnOFFSet", &UI_ChatBarrage::BtnOFFSet);

void UI_ChatBarrage::CheckOpen()
{
    // Layers count from 0, so 29 is the one shown as stage 30.
    constexpr int opensWithLayer = 29;
    if (SaveManager::B_IsWon(Rules::LoopLevelID(opensWithLayer))) return;
    b_Off = true;
    BtnOFFSet();
}

void UI_ChatBarrage::CallChatBarg_Queue(std::vector<BarrageEvent> chatArr)
{
    if (b_Off || _queue < _queueMax) return;
    // The handle holds one routine. If the old one were not stopped before the handle is
    // overwritten, both would write to the same text.
    StopRoutine(co_callchatBarg_Queue);
    co_callchatBarg_Queue = StartRoutine(QueueIE(std::move(chatArr)));
}

void UI_ChatBarrage::CallChatBarg_Force(const BarrageEvent& detailHas)
{
    if (b_Off) return;
    StopRoutine(co_callchatBarg_Queue);
    CallChatBarg(detailHas);
    // The stopped routine can no longer move its counters. Equal zeros let the next
    // CallChatBarg_Queue in.
    _queue = _queueMax = 0;
}

// A player's name must not open a tag.
static std::string BarrageName(const std::string& userName)
{
    // The limit itself still passes: a length of 20 is shown, 21 with a 'u' anywhere in it is not.
    if (Length16(userName) > 20 && userName.find('u') != userName.npos) return "??";
    return ReplaceAll(userName, "<", "‹");
}

void UI_ChatBarrage::CallChatBarg(const BarrageEvent& detailHas)
{
    using Kind = BarrageEvent::Kind;
    // Built at each call because a talent brings its own grade, while the other kinds have a fixed
    // one. The grade picks the colour of the value.
    const struct {
        Kind kind;
        const char* term;
        int grade;
    } looks[] = {
        {Kind::stage, "L_newchat_0", 2},     {Kind::talent, "L_newchat_2", detailHas._qualityID},
        {Kind::roleLevel, "L_newchat_4", 1}, {Kind::lordLevel, "L_newchat_5", 1},
        {Kind::boxes, "L_newchat_6", 1},
    };
    const auto look = std::ranges::find_if(looks, [&](const auto& each) { return each.kind == detailHas.typeID; });
    // A kind without a row, such as none, stops here, before look is read.
    if (b_Off || look == std::end(looks)) return;

    if (barrages->object->Size().x < 2000) barrages->object->SetSize({2000, 60});
    const std::string value = look->kind == Kind::talent ? LG::St(SaveManager::me->dataTalent[detailHas._line].name)
                                                         : std::to_string(detailHas._line);
    const std::string text = "[" + std::string(LG::L_wanjia) + ":" + BarrageName(detailHas.userName) + "]" +
                             LG::St(look->term) + "<color=#" + UIManager::QualityColorString(look->grade) + ">" +
                             value + "</color>";
    // Runs over the whole line, the term and the value included. The colour tag has no quotes, so
    // it stays intact.
    barrages->text = ReplaceAll(text, "\"", " ");
    Animator::Fire(*object, "Awake");
    obj_btnClose->SetActive(true);
}

void UI_ChatBarrage::BtnOFFSet()
{
    barrages->text.clear();
    Get<Animator>()->SetEnabled(false);
    obj_btnClose->SetActive(false);
}

// The list is taken by value, so the routine owns it across its waits. A reference could outlive
// the caller's list.
Routine UI_ChatBarrage::QueueIE(std::vector<BarrageEvent> chatArr)
{
    _queue = 1;
    _queueMax = int(chatArr.size());
    for (const BarrageEvent& event : chatArr) {
        CallChatBarg(event);
        ++_queue;
        co_await Seconds(10);
    }
}

}  // namespace MyGame
