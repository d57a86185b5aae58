// The whole game, when it is closed or its session breaks off at a bad moment.
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "battle/field/EnemyOpen.h"
#include "engine/net/BackendClient.h"
#include "engine/text/Json.h"
#include "play/played_game.h"
#include "testing.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_PopCom.h"

using namespace MyGame;

namespace {

// In the lobby, with the first stage won.
struct ReturningPlayer : PlayedGame {
    ReturningPlayer()
    {
        Play(
            "until btn_bigAnonymous\npress btn_bigAnonymous\nuntil btn_accept\npress btn_accept\ngone login\n"
            "ask SaveLevelXunHuan rc_saveLevel=1|40000 rc_waveOver=31\nwait 1");
        Restart();
    }
    void LogIn() { Play("until btn_bigAnonymous\npress btn_bigAnonymous\nuntil btn_goBattle\nwait 2"); }
    void Restart()
    {
        Play("restart");
        LogIn();
    }
    void ClaimTask() { Play("press btn_inTask\nuntil btn_complet\npress btn_complet\nwait 1"); }
    static int Stock(int item) { return SaveManager::me->Stock(item); }
    static void Expect(PlayedGame& game, const std::string& notice)
    {
        game.Play("until buttonOK 70\nwait 1\nexpect UI_PopCom/tx_des = " + notice);
    }
};

}  // namespace

TEST_CASE_FIXTURE(ReturningPlayer, "a result that cannot be sent waits for the player's next try")
{
    Play("press btn_goBattle\nuntil btn_summon\nwait 3\nfail 2");
    SaveManager::me->SaveLevelToServer("1|40001", 10, 10 / 31.0f);
    for (int attempt = 0; attempt < 2; ++attempt) {
        Expect(*this, LG::L_tip_networkerbcready);
        CHECK(SaveManager::saveLevelDataDoing);
        Play("press buttonOK\nwait 0.5");
    }
    CHECK_FALSE(SaveManager::saveLevelDataDoing);
    CHECK(SaveManager::me->serverBackLevelItemArr);
}

TEST_CASE_FIXTURE(ReturningPlayer, "a notice that ends the session stays on top until its button leads to the login")
{
    ClaimTask();  // the currency bar lies above this panel
    const int diamonds = Stock(Item::diamonds);
    ExpectTrouble("another phone");
    BackendManager::me->AskOnce("SetLocalDeviceID", {{"rc_deviceID", "another phone"}});
    Expect(*this, LG::L_tip_samedevicein);

    for (const char* script : {"tap 560 335", "tap 400 335", "tap 0 -340"}) Play(script);
    UI_PopCom::me->CallPopCom("Buy?", "Yes");
    UI_PopCom::me->OnOK();
    UI_PopCom::me->CallForcePopCom("Again?", "Yes");
    UI_PopCom::me->OnOK();
    UIManager::uiManager->CallWaitBuyPannle(true, "Purchasing");
    Expect(*this, LG::L_tip_samedevicein);

    Play("press buttonOK");
    LogIn();
    CHECK(Stock(Item::diamonds) == diamonds);
    Play("press btn_inTask\nwait 1\ngone btn_complet 1");
}

TEST_CASE_FIXTURE(ReturningPlayer, "a battle without stamina does not start")
{
    SaveManager::me->dic_HaveItems[Item::stamina] = 4;
    Play("press btn_goBattle\nwait 0.2\nexpect IdleModeManager.b_inBattle = False");
    CHECK(Stock(Item::stamina) == 4);
}

TEST_CASE_FIXTURE(ReturningPlayer, "a rename outlasts a lost connection, and a taken name changes nothing")
{
    BackendManager::me->SetUserName("Anna", true);
    Play("fail 1\nwait 1");
    CHECK(BackendManager::userName == "Anna");

    const int gold = Stock(Item::gold);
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
    const auto shown = SaveManager::me->dic_HaveItems;
    Restart();
    CHECK(SaveManager::me->dic_HaveItems == shown);
}
