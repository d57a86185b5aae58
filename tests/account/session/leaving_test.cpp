// The whole game, when it is closed or its session breaks off at a bad moment.
#include "account/returning_player.h"
#include "account/session/BackendManager.h"
#include "battle/GameManager.h"
#include "battle/field/EnemyOpen.h"
#include "engine/net/BackendClient.h"
#include "engine/storage/Database.h"
#include "engine/text/Json.h"
#include "rules/LordLevel.h"
#include "testing.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/UI_PopCom.h"
#include "units/enemies/EnemyAI.h"

using namespace MyGame;

static const std::string celebrate = "wait 1.5\ntap 0 -330\nwait 0.5";  // the new level

static void ExpectNotice(PlayedGame& game, const std::string& notice)
{
    game.Play("until buttonOK 70\nwait 1\nexpect UI_PopCom/tx_des = " + notice);
}

TEST_CASE_FIXTURE(ReturningPlayer, "closing the game with a panel open keeps what was done there")
{
    const int diamonds = Stock(Item::diamonds);
    ClaimTask();
    const int claimed = Stock(Item::diamonds);
    REQUIRE(claimed > diamonds);
    // The panel with the claimed reward is still open here; nothing closes it before the game
    // ends.
    Restart();
    CHECK(Stock(Item::diamonds) == claimed);
    Play("press btn_inTask\nwait 1\ngone btn_complet 1");
}

TEST_CASE_FIXTURE(ReturningPlayer,
                  "closing the game in mid-battle counts the waves held, and rewards the level that they bring")
{
    const int diamonds = Stock(Item::diamonds);
    const int level = SaveManager::me->_lordLevel;
    Play("press btn_goBattle\nuntil btn_summon\nwait 3");
    // Just the counter is set; the end of the game has to hand in these 30 waves by itself.
    EnemyOpen::me->_waveOver = 30;
    Restart();
    CHECK(SaveManager::me->dic_levelOpen["1|40001"] == 30);
    REQUIRE(SaveManager::me->_lordLevel > level);
    Play("until tx_lordLevel 3\n" + celebrate);
    // The new level was shown once and paid 50; a further start must neither show nor pay it
    // again.
    Restart();
    Play("wait 2\ngone tx_lordLevel 0.1");
    CHECK(Stock(Item::diamonds) == diamonds + 50);
}

// From the lobby: a new battle, and the wave that brings it to so many.
static void HoldWave(PlayedGame& game, int wave)
{
    game.Play("press btn_goBattle\nuntil btn_summon\nwait 3");
    // Starts one wave short and then fells the enemies, so that the game itself ends the wave and
    // notes it, as it does in play. The condition runs again while waiting, which also hits
    // enemies that appear later.
    EnemyOpen::me->_waveOver = wave - 1;
    REQUIRE(game.Wait([wave] {
        for (const auto& enemy : GameManager::gameManager->allEnemys) enemy->SetDamage(1e9f, nullptr, HitType::normal);
        return EnemyOpen::me->_waveOver == wave;
    }));
}

TEST_CASE_FIXTURE(ReturningPlayer, "a battle that the system ends in the background is paid once, by the next session")
{
    const int diamonds = Stock(Item::diamonds);
    HoldWave(*this, 30);
    // The killed game has no chance to hand in its waves, so the login that follows has to pay for
    // them.
    Play("kill");
    LogIn();
    CHECK(SaveManager::me->dic_levelOpen["1|40001"] == 30);
    // One for the stage won by the fixture and one for this battle; a second payment would make it
    // 3.
    CHECK(SaveManager::me->GetUseLocalCount("victoryXunHuanCount") == 2);
    CHECK(Stock(Item::diamonds) == diamonds + 50);  // for the level that it brings
    const int gold = Stock(Item::gold);
    Play("kill");
    LogIn();
    CHECK(Stock(Item::gold) == gold);
}

TEST_CASE_FIXTURE(ReturningPlayer,
                  "a game that ends when the last wave has just fallen has won the stage, for the tasks too")
{
    constexpr int winBattles = 0;
    for (const char* end : {"restart", "kill"}) {
        CAPTURE(end);
        // Read anew in each round, since the second round starts with the win of the first already
        // counted.
        const int won = SaveManager::me->dic_taskWeekLine_overCount[winBattles];
        HoldWave(*this, 31);
        Play(end);
        LogIn();
        Play(celebrate);
        CHECK(SaveManager::me->dic_taskWeekLine_overCount[winBattles] == won + 1);
    }
}

TEST_CASE_FIXTURE(ReturningPlayer, "closing the game on a result rewards the level that its ad has brought")
{
    const int diamonds = Stock(Item::diamonds);
    Play("press btn_goBattle\nuntil btn_summon\nwait 3");
    EnemyOpen::me->_waveOver = 15;  // its experience alone is too little
    Play("press btn_pause\npress btn_giveUp\nuntil btn_lookAD\nwait 1\npress btn_lookAD\nwait 1");
    // The result is still on the screen, so no button has been pressed that could take the level's
    // reward.
    Restart();
    CHECK(SaveManager::me->_lordLevel == 1);
    CHECK(Stock(Item::diamonds) == diamonds + 50);
}

TEST_CASE_FIXTURE(ReturningPlayer, "results that cannot be sent wait for the player's next try")
{
    SaveManager::me->_lordLevel = Rules::topLordLevel;  // no reward leaves with a result
    const int results = SaveManager::me->GetUseLocalCount("victoryXunHuanCount");
    // The four failures last for two rounds, each ending in a notice; the second press of the
    // button then sends the results through.
    Play("press btn_goBattle\nuntil btn_summon\nwait 3\nfail 4");
    for (int waves : {10, 12}) SaveManager::me->SaveLevelToServer("1|40001", waves, float(waves) / 31);
    for (int attempt = 0; attempt < 2; ++attempt) {
        ExpectNotice(*this, LG::L_tip_networkerbcready);
        // Stays set while results wait, and falls when the backend has taken them.
        CHECK(SaveManager::saveLevelDataDoing);
        Play("press buttonOK\nwait 0.5");
    }
    CHECK_FALSE(SaveManager::saveLevelDataDoing);
    CHECK(SaveManager::me->serverBackLevelItemArr);
    CHECK(SaveManager::me->GetUseLocalCount("victoryXunHuanCount") == results + 2);
}

TEST_CASE_FIXTURE(ReturningPlayer, "waves that cannot be handed in while the lobby loads are handed in there")
{
    HoldWave(*this, 10);
    Play("kill\nuntil btn_bigAnonymous\npress btn_bigAnonymous");
    // With answers half a second late, the request that hands in the waves is still under way when
    // the failure strikes; the loaded items show that the account itself has arrived by then.
    engine::BackendClient::SetDelay(0.5);
    REQUIRE(Wait([] { return SaveManager::me && !SaveManager::me->dic_HaveItems.empty(); }));
    Play("wait 0.1\nfail 1");
    engine::BackendClient::SetDelay(0);
    Play("until btn_goBattle\nwait 2");
    CHECK_FALSE(SaveManager::saveLevelDataDoing);
    CHECK(SaveManager::me->GetUseLocalCount("victoryXunHuanCount") == 2);
}

TEST_CASE_FIXTURE(ReturningPlayer, "a notice that ends the session stays on top until its button leads to the login")
{
    ClaimTask();  // the currency bar lies above this panel
    // Read after the claim, so that a later difference could come only from what is pressed under
    // the notice.
    const int diamonds = Stock(Item::diamonds);
    ExpectTrouble("another phone");
    // Tells the backend that another device has the account; the session then has to find out by
    // itself.
    BackendManager::me->AskOnce("SetLocalDeviceID", {{"rc_deviceID", "another phone"}});
    ExpectNotice(*this, LG::L_tip_samedevicein);

    // The notice must swallow these taps, and the popups and the purchase cover called next must
    // neither replace it nor act on their buttons.
    for (const char* script : {"tap 560 335", "tap 400 335", "tap 0 -340"}) Play(script);
    UI_PopCom::me->CallPopCom("Buy?", "Yes");
    UI_PopCom::me->OnOK();
    UI_PopCom::me->CallForcePopCom("Again?", "Yes");
    UI_PopCom::me->OnOK();
    UIManager::uiManager->CallWaitBuyPannle(true, "Purchasing");
    ExpectNotice(*this, LG::L_tip_samedevicein);

    Play("press buttonOK");
    LogIn();
    CHECK(Stock(Item::diamonds) == diamonds);
    Play("press btn_inTask\nwait 1\ngone btn_complet 1");
}

TEST_CASE_FIXTURE(ReturningPlayer, "a notice that comes while the lobby loads is still there when it has loaded")
{
    Play("restart\nuntil btn_bigAnonymous\npress btn_bigAnonymous\nuntil UI_Loading");
    // The notice has to be called before the lobby exists, or its way through the change of scene
    // would not be tested.
    REQUIRE_FALSE(LobbyManager::me);
    BackendManager::me->NetWorkErroPop();
    Play("gone UI_Loading\nuntil btn_goBattle");
    ExpectNotice(*this, LG::L_tip_networker);
    Play("press buttonOK\nuntil btn_clear");
}

TEST_CASE_FIXTURE(ReturningPlayer, "a preference that cannot be written does not keep the player from the login")
{
    ExpectTrouble("preferences.db");
    engine::Database preferences(player / "preferences.db");
    // Holds the database's lock until the test ends, so the game cannot write its preference on
    // the way to the login.
    const engine::Database::Transaction lock(preferences);
    BackendManager::me->NetWorkErroPop();
    ExpectNotice(*this, LG::L_tip_networker);
    Play("press buttonOK\nuntil tx_trouble\npress btn_trouble\nuntil btn_bigAnonymous\ngone tx_trouble 0.1");
}

TEST_CASE_FIXTURE(ReturningPlayer, "a battle without stamina does not start")
{
    SaveManager::me->dic_HaveItems[Item::stamina] = 4;
    Play("press btn_goBattle\nwait 0.2\nexpect IdleModeManager.b_inBattle = False");
    // A battle costs 5, so 4 must be neither enough nor spent.
    CHECK(Stock(Item::stamina) == 4);
}

TEST_CASE_FIXTURE(ReturningPlayer, "a rename outlasts a lost connection, and a taken name changes nothing")
{
    BackendManager::me->SetUserName("Anna", true);
    // A single failure is repeated without the player's doing, so the name still arrives.
    Play("fail 1\nwait 1");
    CHECK(BackendManager::userName == "Anna");

    const int gold = Stock(Item::gold);
    // Here the failure carries a refusal, which is not tried again: the old name stays, no gold is
    // taken and the waiting cover goes.
    Play("fail 1 Name not available");
    BackendManager::me->SetUserName("Bert", false);
    Play("wait 0.5\nexpect prompt (Copy) = " + LG::St("L_tip_nameishave"));
    CHECK(BackendManager::userName == "Anna");
    CHECK(Stock(Item::gold) == gold);
    CHECK_FALSE(UIManager::openWait);
}

TEST_CASE_FIXTURE(ReturningPlayer, "all boxes of a kind are opened at once")
{
    Play("ask UpLoadCoins rc_coinArr=['55|3']\nwait 1");
    Restart();
    BackendManager::me->SaveToServer_OpenBox(Item::boxA);
    Play("wait 1");
    CHECK(Stock(Item::boxA) == 0);
    // What the game added by itself must be what the backend has stored, item by item.
    const auto shown = SaveManager::me->dic_HaveItems;
    Restart();
    CHECK(SaveManager::me->dic_HaveItems == shown);
}
