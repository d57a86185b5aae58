#include "ui/guides/UI_Dialogue.h"

#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "battle/field/EnemyOpen.h"
#include "content/BundleManager.h"
#include "data/Texts.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/guides/LobbyGuidePoint.h"

namespace MyGame {

using engine::Ref;

Ref<UI_Dialogue> UI_Dialogue::me;

const engine::Class<UI_Dialogue> UI_Dialogue::listed = engine::Class<UI_Dialogue>("UI_Dialogue")
                                                           .Static("me", &UI_Dialogue::me)
                                                           .Field("ch", &UI_Dialogue::ch)
                                                           .Field("des", &UI_Dialogue::des)
                                                           .Field("dialoging", &UI_Dialogue::dialoging)
                                                           .Field("dia999Active", &UI_Dialogue::dia999Active)
                                                           .Operation("BtnNext", &UI_Dialogue::BtnNext);

void UI_Dialogue::StartAction(const TableRef<DialogueDataClass>& lines)
{
    StopRoutine(co_dialogue);
    co_dialogue = StartRoutine(PlayIE(lines));
}

engine::Routine UI_Dialogue::PlayIE(TableRef<DialogueDataClass> lines)
{
    co_await engine::Seconds(0.2f);
    for (const DialogueDataClass& line : lines) {
        while (!B_ItsTime(line)) co_await engine::NextFrame();
        ShowLine(line);
        co_await engine::Until([this] { return !dialoging; });
        if (line._guideShowID > 0) LobbyGuidePoint::Action_ShowGuide(line._guideShowID);
    }
}

bool UI_Dialogue::B_ItsTime(const DialogueDataClass& line) const
{
    constexpr int whenReleased = 999;
    if (!IdleModeManager::b_inBattle || line._wave < 1) return true;
    if (line._wave == whenReleased) return dia999Active;

    const EnemyOpen& waves = *EnemyOpen::me;
    return waves._waveOver > line._wave || (waves._waveOver == line._wave && waves._nowtimer >= line._triggerWvTime);
}

void UI_Dialogue::ShowLine(const DialogueDataClass& line)
{
    if (!line.headPath.empty()) ch->sprite = UIManager::GetRole3DSprite(line.headPath);
    desList.clear();
    for (const std::string& term : {line.des1, line.des2, line.des3})
        if (!term.empty() && term != "0") desList.push_back(LG::St(term));

    _num = 0;
    CallDialogue();
}

void UI_Dialogue::BtnNext()
{
    AudioControl::me->GoGUIAudio("click");
    ++_num;
    CallDialogue();
}

void UI_Dialogue::CallDialogue()
{
    dialoging = _num < desList.size();
    if (dialoging) {
        des->text = desList[_num];
        GameManager::HoldBattle(*this);
        UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    } else {
        GameManager::ReleaseBattle(*this);
        UIManager::uiManager->SetClosePannel(*object);
    }
}

}  // namespace MyGame
