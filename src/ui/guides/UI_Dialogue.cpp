/*
 * Plays a dialogue table as one routine that shows a row, waits until its last page is turned and
 * goes on to the next. ShowRow fills desList and calls CallDialogue, which raises dialoging;
 * BtnNext moves _num on until CallDialogue finds no page left and lowers it, and this lets PlayIE
 * continue. Whoever wants a table played sets dialogueDataObj and then calls StartAction; the
 * field is emptied at the end, so others can wait for that.
 */
#include "ui/guides/UI_Dialogue.h"

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "battle/field/EnemyOpen.h"
#include "content/BundleManager.h"
#include "data/DataTable.h"
#include "data/Levels.h"
#include "data/Texts.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/guides/LobbyGuidePoint.h"

namespace MyGame {

using namespace engine;

Ref<UI_Dialogue> UI_Dialogue::me;

const Class<UI_Dialogue> UI_Dialogue::listed = Class<UI_Dialogue>("UI_Dialogue")
                                                   .Static("me", &UI_Dialogue::me)
                                                   .Field("inLobbyCanOpen", &UI_Dialogue::inLobbyCanOpen)
                                                   .Field("ch", &UI_Dialogue::ch)
                                                   .Field("des", &UI_Dialogue::des)
                                                   .Field("dialoging", &UI_Dialogue::dialoging)
                                                   .Field("dia999Active", &UI_Dialogue::dia999Active)
                                                   .Operation("BtnNext", &UI_Dialogue::BtnNext);

void UI_Dialogue::OnStarted()
{
    if (inLobbyCanOpen || !SaveManager::me->inBattle) return;
    dialogueDataObj = SaveManager::me->_getLevelData->dialogueData;
    StartAction();
}

void UI_Dialogue::StartAction()
{
    // A routine that is still playing is stopped first, or two would fill the same box.
    StopRoutine(co_dialogue);
    if (dialogueDataObj) co_dialogue = StartRoutine(PlayIE(dialogueDataObj));
}

void UI_Dialogue::StopAction()
{
    StopRoutine(co_dialogue);
    dialogueDataObj = {};
}

void UI_Dialogue::CallDialogue()
{
    AudioControl::me->GoGUIAudio("click");
    // With two pages the second press brings _num to 2, which is no longer below the size: the box
    // closes and the battle is released. A row without pages takes that way at once.
    dialoging = _num < desList.size();
    if (dialoging) {
        des->text = desList[_num];
        object->GetBelow<Button>()->Renew();  // nobody has read this page yet
        GameManager::HoldBattle(*this);
        UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    } else {
        desList.clear();
        GameManager::ReleaseBattle(*this);
        UIManager::uiManager->SetClosePannel(*object);
    }
}

void UI_Dialogue::BtnNext()
{
    ++_num;
    CallDialogue();
}

void UI_Dialogue::CallTalkAudio(const std::string& audioName)
{
    // A row's _lessTaskID need not name a voice; other text is passed over here.
    if (audioName.find("Audio") == audioName.npos) return;
    const ObjectRef original = BundleManager::me->LoadPrefabAB("battle_mine", audioName, 99);
    if (!original) return;

    Object& voice = original->Copy(object.Get());
    if (!SaveManager::audioStop) voice.GetBelow<AudioSource>(true)->Play();
    voice.DestroyAfter(5);
}

bool UI_Dialogue::B_isNewGame() { return SaveManager::me->LevelsWon() == 0; }

void UI_Dialogue::ShowGuide(int _guideShowID)
{
    if (_guideShowID > 0) LobbyGuidePoint::Action_ShowGuide(_guideShowID);
}

// A new player gets a row's guide while its pages are open, everybody else afterwards.
Routine UI_Dialogue::PlayIE(TableRef<DialogueDataClass> rows)
{
    co_await Seconds(0.2f);
    // A pick may have come first. The lessons of the first battle hold it themselves.
    co_await Until([] { return !IdleModeManager::b_inBattle || !SaveManager::gamePause || EnemyOpen::b_isFirstGuide; });
    // The coroutine holds rows as its own parameter, so emptying dialogueDataObj does not take the
    // table away from this loop.
    for (const DialogueDataClass& row : rows) {
        if (SaveManager::me->inBattle) co_await Ended(StartRoutine(WaitForWaveIE(row._wave, row._triggerWvTime)));
        ShowRow(row);
        if (B_isNewGame()) ShowGuide(row._guideShowID);
        co_await Until([this] { return !dialoging; });
        if (!B_isNewGame()) ShowGuide(row._guideShowID);
    }
    dialogueDataObj = {};
}

Routine UI_Dialogue::WaitForWaveIE(int _wave, float _triggerWvTime)
{
    constexpr int whenReleased = 999;
    if (_wave == whenReleased) {
        co_await Until([this] { return dia999Active; });
        co_return;
    }
    // The waits come one after the other: for wave 3 and time 5, _waveOver must reach 3 before
    // _nowtimer is compared with 5. A row whose values are already reached comes without delay.
    co_await Until([=] { return EnemyOpen::me->_waveOver >= _wave; });
    co_await Until([=] { return float(EnemyOpen::me->_nowtimer) >= _triggerWvTime; });
}

void UI_Dialogue::ShowRow(const DialogueDataClass& row)
{
    // Without a headPath the last speaker's picture stays.
    if (!row.headPath.empty()) ch->sprite = UIManager::GetRoleSprite(row.headPath);
    desList = {LG::St(row.des1), LG::St(row.des2), LG::St(row.des3)};
    // Texts "Hi", "0" and "" leave one page, so no blank one has to be tapped away.
    std::erase_if(desList, [](const std::string& page) { return page.empty() || page == "0"; });

    _num = 0;
    CallDialogue();
    CallTalkAudio(row._lessTaskID);
}

}  // namespace MyGame
