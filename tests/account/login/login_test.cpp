/*
 * Logs players in and out on the fixture and compares what the client holds in SaveManager with
 * what the backend has kept. Each case gets a fixture of its own and so starts with a new account.
 * Answers need frames to arrive: a check right after a call sees the state before the answer, one
 * after Settle the state behind it. Where a case logs in anew, the values come from the backend,
 * which proves that they were really stored.
 */
#include "account/account_fixture.h"
#include "data/Items.h"
#include "engine/storage/Preferences.h"

using namespace MyGame;

TEST_CASE_FIXTURE(AccountWorld, "a new player starts with roles, all of them in the team, and every item counted")
{
    BeginLogin();
    while (!SaveManager::me) Frames(1);
    Settle();
    const SaveManager& player = *SaveManager::me;
    CHECK(BackendManager::me->loadingServerOver);
    CHECK(SaveManager::itsNewGame);
    CHECK(player.haveChList.size() >= 4);
    CHECK(TeamDataManager::me->dic_TeamDataOtherMode["season"] == player.haveChList);
    CHECK(player.dic_HaveItems.at(Item::stamina) == 170);
    // Items of which the player has none need an entry too, so the map is as large as the table.
    CHECK(player.dic_HaveItems.size() == size_t(player.dataItemM.Count()));
    CHECK(player._xunhuanSelectBattleLine == 0);
    CHECK(player.storeDataGetOver);
    CHECK(player.list_RandomStoreLines.size() == 6);
    CHECK(player.dataPackM.Count() > 0);
    CHECK_FALSE(player.ArrDataStoreGiftPack.empty());
    CHECK(player.dic_saveTime_data.at("ADBox_gold_noCDCountRemain") == "3");
    CHECK(player.dic_saveTime_data.at("freeCount") == "0");
    CHECK(player.dic_dailyLine_Status.at(0).at("canGet") == "true");
    CHECK_FALSE(player.has_exchangeRate.empty());
}

TEST_CASE_FIXTURE(AccountWorld, "the lobby waits for all answers, and a lost one leads back to the login")
{
    ExpectTrouble("Failed to receive data");
    BeginLogin();
    // Answers now take half a second, but 20 frames are only a third of one: SaveManager is there,
    // the loading is not over.
    engine::BackendClient::SetDelay(0.5);
    Frames(20);
    CHECK(SaveManager::me);
    CHECK_FALSE(BackendManager::me->B_ServerLoadOver());
    engine::BackendClient::SetDelay(0);
    // Far more failures than the repeats can use up. The rest must be cancelled below, or the next
    // login would fail as well.
    engine::BackendClient::FailNext(100, "Failed to receive data");
    Frames(60);
    CHECK_FALSE(SaveManager::me);
    CHECK(engine::Preferences::GetInt("frmSignOut") == 1);

    engine::BackendClient::FailNext(0, "");
    LogIn();
    SaveManager::me->SaveDataNowTimeToCloud();  // as the lobby does
    LogInAnew();
    CHECK_FALSE(SaveManager::itsNewGame);
}

TEST_CASE_FIXTURE(AccountWorld, "a call is sent again five times; then the session ends")
{
    LogIn();
    int answers = 0;
    const auto ask = [&] {
        BackendManager::me->Ask("PlayModeWeek", {{"rc_get", "get"}}, [&](const engine::Json&) { ++answers; });
        Frames(20);
    };
    // One call and five repeats are six tries. Five failures leave the last try to succeed, and
    // the count of repeats goes back to 0; a sixth failure ends the session without an answer.
    engine::BackendClient::FailNext(5, "Failed to receive data");
    ask();
    CHECK(answers == 1);
    CHECK(BackendManager::me->_networkReconnectCount == 0);

    engine::BackendClient::FailNext(6, "Failed to receive data");
    ask();
    CHECK(answers == 1);
    CHECK_FALSE(SaveManager::me);
}

TEST_CASE_FIXTURE(AccountWorld, "coins that are owed arrive, also when the player logs out at once")
{
    LogIn();
    SaveManager* player = SaveManager::me.Get();
    const int diamonds = player->dic_HaveItems[Item::diamonds];
    // Changes the local number and also notes the coins as owed to the backend; only the second
    // part is uploaded.
    const auto grant = [&](int count) {
        player->SetItemToLocal(Item::diamonds, count, true);
        player->SaveLocal_ReadyToServerCoins(Item::diamonds, count);
    };
    grant(20);
    grant(30);
    player->ClearAndUpload_ReadyToServerCoins();
    CHECK(SaveManager::b_upCoinDoing);
    // Arrives while the first 50 are still on their way. It must be neither lost nor sent twice,
    // so the account ends up with 20 + 30 + 7 = 57 more.
    grant(7);
    Settle();
    CHECK_FALSE(SaveManager::b_upCoinDoing);

    LogInAnew();
    CHECK(SaveManager::me->dic_HaveItems[Item::diamonds] == diamonds + 57);
}

TEST_CASE_FIXTURE(AccountWorld, "a battle costs stamina, pays by its waves and opens the next layer")
{
    LogIn();
    SaveManager* player = SaveManager::me.Get();
    player->levelMode = LevelMode::XunHuan;
    CHECK(player->CheckTicketAndUse(LevelMode::XunHuan));
    // A new player has 170, and this battle costs 5.
    CHECK(player->dic_HaveItems[Item::stamina] == 165);

    const auto gold = [&] { return player->dic_HaveItems[Item::gold]; };
    const int before = gold();
    // Twelve of 31 waves, a share of about 0.39, bring gold but leave the next layer at 0. All 31
    // give a share of 1 and open layer 1. Both battles are counted.
    player->SaveLevelToServer("1|40000", 12, 12 / 31.0f);
    CHECK(SaveManager::saveLevelDataDoing);
    Settle();
    CHECK_FALSE(SaveManager::saveLevelDataDoing);
    CHECK(gold() > before);
    CHECK(player->GetNextLayer() == 0);

    player->SaveLevelToServer("1|40000", 31, 31 / 31.0f);
    Settle();
    CHECK(player->GetNextLayer() == 1);
    CHECK(player->GetNowXHMyMaxLayer() == 0);
    CHECK(player->GetUseLocalCount("victoryXunHuanCount") == 2);

    LogInAnew();
    CHECK(SaveManager::me->_xunhuanSelectBattleLine == 1);
    CHECK(SaveManager::me->GetUseLocalCount("victoryXunHuanCount") == 2);
}
