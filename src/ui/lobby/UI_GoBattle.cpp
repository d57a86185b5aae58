/*
 * Switches the lobby between the button that begins a battle and the one that leads back, and
 * tells the news of battles in banners. Refresh derives all buttons and texts from the state of
 * the battle, and OnFrame calls it again when the pause changes. NoteBattleLeft keeps a level in
 * the account notes until OnStarted reads and announces it.
 */
#include "ui/lobby/UI_GoBattle.h"

#include "account/player/AccountNotes.h"
#include "account/player/SaveManager.h"
#include "battle/IdleModeManager.h"
#include "battle/LevelData.h"
#include "battle/field/EnemyOpen.h"
#include "engine/core/Class.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

engine::Ref<UI_GoBattle> UI_GoBattle::me;

const engine::Class<UI_GoBattle> UI_GoBattle::listed =
    engine::Class<UI_GoBattle>("UI_GoBattle")
        .Static("me", &UI_GoBattle::me)
        .Field("btn_goBattle", &UI_GoBattle::btn_goBattle)
        .Field("btn_returnToBattle", &UI_GoBattle::btn_returnToBattle)
        .Field("beginAnew", &UI_GoBattle::beginAnew)
        .Field("tx_goal", &UI_GoBattle::tx_goal)
        .Field("tx_goalDetail", &UI_GoBattle::tx_goalDetail);

static std::string StageOf(const std::string& levelID)
{
    return UIManager::ReplaceF1(LG::St("L_lv_layer"), std::to_string(LevelData::XunHuanDataLine(levelID) + 1));
}

static std::string StageOfBattle() { return StageOf(SaveManager::me->_getLevelID); }

constexpr const char* battleLeft = "battleLeft";  // its level

void UI_GoBattle::NoteBattleLeft(const std::string& levelID) { AccountNotes::Save(battleLeft, levelID); }

void UI_GoBattle::OnStarted()
{
    const std::string level = AccountNotes::Load<std::string>(battleLeft);
    if (level.empty()) return;
    // Emptied before the banner is called, so a battle is told of once.
    AccountNotes::Save(battleLeft, std::string());
    UIManager::CallTipInUpBillborad(UIManager::ReplaceF1(LG::St("L_ui_battleLeft"), StageOf(level)));
}

// A pick holds the battle until the player comes back.
void UI_GoBattle::OnFrame()
{
    // Compares with what Refresh last recorded, so the texts are rebuilt on a change and not in
    // each frame.
    if (b_battleWaits != SaveManager::gamePause && IdleModeManager::B_BattleBehindLobby()) Refresh();
}

// A result comes first: beginning anew would give its double rewards away.
void UI_GoBattle::Refresh()
{
    const bool b_runs = IdleModeManager::B_BattleRuns(), b_over = IdleModeManager::B_ResultWaits();
    // With neither a battle nor a result only the start button shows. A result alone shows only
    // the way back, and a running battle adds beginAnew.
    btn_goBattle->SetActive(!b_runs && !b_over);
    btn_returnToBattle->SetActive(b_runs || b_over);
    beginAnew->SetActive(b_runs);

    const char* result = EnemyOpen::b_isVictory ? "L_ui_victory" : "L_ui_defeat";
    tx_goal->text = LG::St(b_over ? result : "L_ui_backToBattle");
    b_battleWaits = SaveManager::gamePause;
    const std::string detail = b_battleWaits ? LG::St("L_ui_battleWaits") : StageOfBattle();
    // A waiting result outranks both the pause and the stage.
    tx_goalDetail->text = b_over ? LG::St("L_ui_toResult") : detail;
}

static std::string NewsOfResult()
{
    return UIManager::ReplaceF1(LG::St(EnemyOpen::b_isVictory ? "L_ui_wonAway" : "L_ui_lostAway"), StageOfBattle());
}

void UI_GoBattle::TellResult()
{
    Refresh();
    UIManager::CallTipInUpBillborad(NewsOfResult());
}

// The banner is found by its text, so the victory flag and the level must still be those it was
// made from. Without a match nothing is erased.
void UI_GoBattle::ForgetResult() { std::erase(SaveManager::me->list_tipInUpBillboards, NewsOfResult()); }

}  // namespace MyGame
