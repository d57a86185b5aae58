/*
 * Plays what follows a boss's death. CallMe silences the music and starts ShowIE, which presents
 * the item if the player has never seen it, adds one to the first skill button and brings the
 * music back. b_iAmOpen is set for that whole time, and blocks a second run. ForeceClose cuts the
 * routine short, and both ways end in Close.
 */
#include "battle/guides/UI_BossItemShow.h"

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/picks/SkillButton.h"
#include "data/Items.h"
#include "engine/core/Class.h"
#include "engine/storage/SaveFile.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/guides/UI_DialogueGuide.h"
#include "ui/popups/GoldActionManager.h"

namespace MyGame {

engine::Ref<UI_BossItemShow> UI_BossItemShow::me;
bool UI_BossItemShow::b_iAmOpen = false;

const engine::Class<UI_BossItemShow> UI_BossItemShow::listed = engine::Class<UI_BossItemShow>("UI_BossItemShow")
                                                                   .Static("me", &UI_BossItemShow::me)
                                                                   .Static("b_iAmOpen", &UI_BossItemShow::b_iAmOpen)
                                                                   .Field("im_item", &UI_BossItemShow::im_item)
                                                                   .Field("tx_name", &UI_BossItemShow::tx_name)
                                                                   .Field("tx_des", &UI_BossItemShow::tx_des);

constexpr const char* seenKey = "BossItemShowOver";

void UI_BossItemShow::OnCreated()
{
    me = *this;
    // The flag is static and outlives the object. Left on from an earlier battle, it would make
    // CallMe return at once.
    b_iAmOpen = false;
    // Earlier versions noted it for the device, and a new player there has not seen it.
    const bool b_notedByOldVersion = engine::SaveFile::Load<bool>(seenKey) && SaveManager::me->LevelsWon() > 0;
    b_showOver = b_notedByOldVersion || UI_DialogueGuide::LoadSaved_GuideOver(seenKey);
}

void UI_BossItemShow::CallMe()
{
    // A boss that falls while this is running gets no sound and no item of its own.
    if (b_iAmOpen) return;
    AudioControl::me->StopMusic(View::battle);
    AudioControl::me->GoGUIAudio("bossDead");
    // Returns before the flag is set, so in this wave nothing is shown or added.
    if (EnemyOpen::me->DoingMaxWave()) return;  // the silence lasts until the result
    b_iAmOpen = true;
    StartRoutine(ShowIE());
}

engine::Routine UI_BossItemShow::ShowIE()
{
    co_await engine::Seconds(2);
    if (!b_showOver) {
        // Held before the wait, so the battle stands still even while the player is elsewhere.
        // Close releases it.
        GameManager::HoldBattle(*this);
        // Neither the lobby nor the dark screen of the power saving is a place for it.
        co_await engine::Until([] { return IdleModeManager::b_inBattle && !SaveManager::me->b_isPowerSaveMode; });
        constexpr float untilItIsRead = 4;
        Present();
        co_await engine::Seconds(untilItIsRead);
    }
    if (IdleModeManager::b_inBattle) GoldActionManager::Action_ShowOnlyOneItem(DroppedItem(), 1);
    // Added whether or not the flight was shown, but only here: a ForeceClose before this point
    // leaves the count as it was.
    GameManager::gameManager->skillButtons.at(0)->AddCountAndAction(1);
    AudioControl::me->GoBattleMusic();
    Close();
}

void UI_BossItemShow::Present()
{
    // Noted at the start of the showing, so a battle that ends while the player reads does not
    // bring it up again.
    b_showOver = true;
    UI_DialogueGuide::SaveToStore(seenKey);
    const auto& item = SaveManager::me->dataItemM[DroppedItem()];
    im_item->sprite = item.icon;
    tx_name->text = LG::St(item.name);
    tx_des->text = LG::St(item.des);
    UIManager::uiManager->UITimeScale();
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

void UI_BossItemShow::ForeceClose()
{
    if (!b_iAmOpen) return;
    // Stopped first, or ShowIE would go on after the closing, add the item and start the battle
    // music.
    StopAllRoutines();
    Close();
}

void UI_BossItemShow::Close()
{
    b_iAmOpen = false;
    // Close also runs when Present was skipped, so there may be no hold, no open panel and no
    // changed time scale to undo.
    GameManager::ReleaseBattle(*this);
    UIManager::uiManager->SetClosePannel(*object);
    UIManager::uiManager->RebackTimeScale();
}

}  // namespace MyGame
