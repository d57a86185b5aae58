/*
 * Buys from every part of the store through the lobby's pages and a local backend: items, daily
 * offers, packs, ad boxes, cards and payments by real money. The fixture enters the lobby and
 * fills the store; a case then changes the player, the clock or the connection, presses or calls
 * Buy, lets time pass, and reads amounts, cards and labels. Changes made directly to the player
 * appear only after the store is set again with CallMeSet or the lobby is entered anew.
 * CheckBooked ends many cases by comparing the player with what a new login brings.
 */
#include "economy/rewards/UI_RewardSlot.h"
#include "economy/services/ADManager.h"
#include "economy/services/IAPPay.h"
#include "economy/store/StoreOffer.h"
#include "economy/store/UI_PopBuy.h"
#include "economy/store/UI_RoleOncePackManager.h"
#include "economy/store/UI_Store.h"
#include "economy/store/UI_StoreExchangeRate.h"
#include "economy/store/UI_StoreHead.h"
#include "engine/services/Ads.h"
#include "engine/services/Purchases.h"
#include "engine/ui/ScrollList.h"
#include "ui/lobby_world.h"
#include "ui/popups/UI_GetWay.h"
#include "ui/popups/UI_PopCom.h"

using namespace engine;
using namespace MyGame;

struct StoreWorld : LobbyWorld {
    // The lobby needs a moment to start before the store can be filled; the cases rely on cards
    // being there already.
    StoreWorld()
    {
        Enter();
        Run(0.5f);
        UI_Store::me->CallMeSet();
    }
    static SaveManager& Player() { return *SaveManager::me; }
    // Asking for an item that the map lacks adds it with 0, which could make the comparison in
    // CheckBooked fail.
    static int Have(int item) { return Player().dic_HaveItems[item]; }
    // Offers for real money open a question first, so the OK button is pressed for them. The time
    // afterwards covers the purchase and its answer, and callers can check at once.
    static void Buy(const StoreOffer& offer, int count = 1)
    {
        UI_Store::me->Buy(offer, count);
        if (offer.ForRealMoney()) UI_PopCom::me->buttonOK->Press();
        Run(3.5f);
    }
    // Finds a card by its offer and not by its place, as cards may be sorted or left out. Without
    // a match the result is null, so callers must ask only for offers that are on show.
    static Ref<UI_StoreHead> Card(const std::string& grid, const StoreOffer& offer)
    {
        for (const Ref<UI_StoreHead>& head : Named(grid).GetAllBelow<UI_StoreHead>())
            if (head->offer == offer) return head;
        return nullptr;
    }
    static bool SoldOut(const Ref<UI_StoreHead>& card) { return card->object->Find("ob_offMask")->IsActive(); }
    static bool IsShown(const std::string& path) { return Named(path).IsActive(); }
    // What the backend has booked must be what the player saw.
    void CheckBooked()
    {
        // Copies, because the login replaces the player's own maps. Whole maps are compared, so a
        // gain known only to the device fails, and so does one that only the backend knows.
        const std::map<int, int> items = Player().dic_HaveItems;
        const std::map<std::string, int> used = Player().dic_SaveUse_Count;
        LogInAnew();
        CHECK(Player().dic_HaveItems == items);
        CHECK(Player().dic_SaveUse_Count == used);
    }
};

TEST_CASE_FIXTURE(StoreWorld, "players choose how many they can pay")
{
    const StoreOffer stones{StoreKind::diamond, 4};  // 100 diamonds; the player has 300
    UI_Store::me->CallWashPop(stones);
    CHECK(Shown("tx_selectCount") == "1");
    CHECK(Named("amount/btn_minus").Get<Button>()->IsEnabled());
    // 300 diamonds pay for three at 100 each, and each brings ten stones, hence x30. One less is
    // then bought: 200 diamonds leave 100, and 20 stones are added to the 20 at the start.
    Press("btn_addMax");
    CHECK(Shown("tx_selectCount") == "3");
    CHECK(Shown("tx_needCount") == "300/300");
    CHECK(Shown("amount/tx_count") == "x30");
    CHECK_FALSE(Named("amount/btn_add").Get<Button>()->IsEnabled());
    Press("amount/btn_minus");
    Press("amount/btn_buy");
    Run(3.5f);
    CHECK_FALSE(IsOpen(*UI_PopBuy::me));
    CHECK(Have(Item::diamonds) == 100);
    CHECK(Have(Item::breakthroughStone) == 40);

    // Only 100 diamonds are left, so the way to get more opens in place of the purchase.
    UI_Store::me->CallWashPop({StoreKind::diamond, 2});  // 250
    CHECK(IsOpen(*UI_GetWay::me));
    CheckBooked();
}

TEST_CASE_FIXTURE(StoreWorld, "an offer of the day sells once, and new ones cost gold")
{
    // The gold is set for the device and also handed on for the backend. With the first alone,
    // CheckBooked would find two different amounts.
    Player().SetItemToLocal(Item::gold, 30000, true);
    Player().SaveLocal_ReadyToServerCoins(Item::gold, 30000);
    const StoreOffer offer{StoreKind::random, Player().list_RandomStoreLines[0]};
    const Ref<UI_StoreHead> card = Card("gridRandom", offer);
    CHECK_FALSE(SoldOut(card));
    Buy(offer);
    CHECK(SoldOut(card));

    // Taken after the purchase, so that the difference is the price of new offers alone.
    const int gold = Have(Item::gold);
    Press("btn_refreshRandomStore");
    Run(0.5f);
    CHECK(Have(Item::gold) == gold - 1000);
    CHECK(Shown("tx_refreshRemainCount") == "2/3");
    CHECK(Named("gridRandom").ChildCount() == 6);
    Press("btn_refreshRandomStore");  // who pays need not wait
    Run(0.5f);
    CHECK(Shown("tx_refreshRemainCount") == "1/3");
    CheckBooked();

    // An empty list makes the lobby fetch six offers on its own. That must not use up one of the
    // player's paid refreshes, so the counter stays at 1/3.
    Player().list_RandomStoreLines.clear();  // all of them were bought
    Enter();
    Run(0.5f);
    UI_Store::me->CallMeSet();
    CHECK(Shown("tx_refreshRemainCount") == "1/3");
    CHECK(Named("gridRandom").ChildCount() == 6);
}

TEST_CASE_FIXTURE(StoreWorld, "a card tells what copies would bring, and what the player has all of is sold out")
{
    const StoreOffer breaker{StoreKind::random, 22}, bulwark{StoreKind::random, 7}, might{StoreKind::random, 10};
    // Replaces the offers of the day before the lobby is entered, since its cards are made from
    // this list. The three lines give copies of role 9, copies of role 0 and a talent.
    Player().list_RandomStoreLines = {22, 7, 10};
    Enter();
    Run(0.5f);
    const Ref<UI_StoreHead> card = Card("gridRandom", breaker);
    // Both lambdas look at the card again at each call. The card itself is fetched only once, so
    // CallMeSet has to update it in place.
    const auto marked = [&] { return card->object->Find("ob_newRole")->IsActiveSelf(); };
    const auto chips = [&] { return card->object->Find("tx_star")->Get<engine::Text>()->text; };
    CHECK(marked());
    CHECK(chips() == "6/5");  // the first of three copies is the role itself

    // Now that the role is owned, all three copies turn into chips: 9 in place of 6, three for
    // each copy. At level 15 the goal is a breakthrough, which asks for 50.
    Player().AddRole(9);
    Player().Set_ChKey_Level(9, 15);
    UI_Store::me->CallMeSet();
    CHECK_FALSE(marked());
    CHECK(chips() == "9/50");  // it has to break through

    // The highest level alone does not end the need for copies of role 0, as its chips are still
    // missing. The talent has all it can use, so its card is sold out already.
    Player().Set_ChKey_Level(0, 50);
    Player().dic_TalentLine_Chip[1] = 60;
    UI_Store::me->CallMeSet();
    CHECK_FALSE(SoldOut(Card("gridRandom", bulwark)));
    CHECK(SoldOut(Card("gridRandom", might)));
    Player().Set_ChKey_StarChips(0, 150, true);  // enough for its last breakthrough
    UI_Store::me->CallMeSet();
    CHECK(SoldOut(Card("gridRandom", bulwark)));
    // With the last breakthrough done there is no next goal, and the card shows MAX in place of a
    // fraction.
    Player().Set_ChKey_TuPoLevel(0, 50);
    UI_Store::me->CallMeSet();
    CHECK(Card("gridRandom", bulwark)->object->Find("tx_star")->Get<engine::Text>()->text == "MAX");
}

TEST_CASE_FIXTURE(StoreWorld, "offers change by themselves after twelve hours, and a failed renewal is not repeated")
{
    const std::string before = Player().saveRandomStoreLastTime;
    SetTime("2030/01/07 21:00:00");
    Enter();
    Run(2);
    // Both failures hit the renewal. The connection then works again, yet for 31 seconds the page
    // must not try by itself; only entering the lobby anew brings new offers.
    BackendClient::FailNext(2, "offline");
    UI_Store::me->CallMeSet();
    Run(2);
    BackendClient::FailNext(0, "");
    Run(31);
    CHECK(Player().saveRandomStoreLastTime == before);

    Enter();
    Run(0.5f);
    UI_Store::me->CallMeSet();
    Run(0.5f);
    // Dates are compared as text. That works because they run from year to second with leading
    // zeros, and the countdown below is compared in the same way.
    CHECK(Player().saveRandomStoreLastTime > before);
    CHECK(Shown("tx_countTime") >= "11:59:00");
    Run(31);

    // Renewed shortly after 21:00, the offers last until shortly after 09:00, so at 05:00 about
    // four hours are left. The countdown must follow the clock and not the seconds that it has
    // run.
    SetTime("2030/01/08 05:00:00");  // the device has slept
    Run(2);
    CHECK(Shown("tx_countTime") <= "04:01:00");
}

TEST_CASE_FIXTURE(StoreWorld, "lines that the tables lack are left out, and nothing is bought without the means")
{
    Player().list_RandomStoreLines = {9999, 7, -1};
    Player().ArrDataStoreRoleGiftPack.clear();
    Enter();
    Run(3);
    CHECK(Named("gridRandom").GetAllBelow<UI_StoreHead>().size() == 1);
    // Searching for a missing line and calling for packs that the player does not have must both
    // pass without effect.
    UI_Store::me->BtnSearchAndOpenStoreHead(9999);
    UI_RoleOncePackManager::Ac_CallRolePackPop(11);
    CHECK(Named("gridRolePack").ChildCount() == 0);

    // Neither the refresh nor the offer may take anything from this sum.
    Player().dic_HaveItems[Item::gold] = 1000;
    Press("btn_refreshRandomStore");
    Buy({StoreKind::random, 7});
    CHECK(IsOpen(*UI_GetWay::me));
    CHECK(Have(Item::gold) == 1000);
}

TEST_CASE_FIXTURE(StoreWorld, "prices are shown in the currency of the player's country")
{
    // The outer key is the price in Hong Kong dollars, the inner one the currency, and the amounts
    // are text.
    Player().has_exchangeRate = {{"HKD38.8", {{"USD", "4.50"}, {"EUR", "4.1"}, {"MXN", "85"}, {"BRL", "27"}}}};
    CHECK(BackendManager::countryCode == "US");
    const UI_StoreExchangeRate& rates = *UI_Store::me->Get<UI_StoreExchangeRate>();
    // The text 4.50 loses its last zero. Some currencies have a sign and others show their code;
    // China keeps the number and changes only the sign, and Japan, which has no rate here, falls
    // back to HKD.
    const std::pair<const char*, const char*> cases[] = {{"", "$ 4.5"},   {"DE", "EUR 4.1"}, {"MX", "Mex$ 85"},
                                                         {"BR", "R$ 27"}, {"CN", "¥ 38.8"},  {"JP", "HKD 38.8"}};
    for (const auto& [country, price] : cases) {
        BackendManager::countryCode = country;
        CHECK(rates.GetExchangeRatePrice(38.8f) == price);
    }
    // The table has no row for a price of 7. That is reported, and the original price is shown in
    // place of a converted one.
    ExpectTrouble("HKD7");
    BackendManager::countryCode = "US";
    CHECK(rates.GetExchangeRatePrice(7) == "HKD 7");
}

TEST_CASE_FIXTURE(StoreWorld, "a pack shows its entries in their order, and how long it stays")
{
    const UI_StoreHead::Slots slots = Named("gridWeekPack").GetAllBelow<UI_RewardSlot>(true);
    UI_StoreHead::SetPackItemShow("1=12000|t5=2|r11=1|20=5", 1, slots);
    CHECK(slots[0]->tx_count->text == "12000");
    CHECK(slots[1]->tx_count->text == "12000");
    CHECK(slots[2]->tx_count->text == "x1");

    // Days end at midnight and the week at the midnight before Monday the 14th. From the 9th at
    // 09:59:50 that is 14 hours and 4 days 14 hours; on Sunday the 13th both labels agree.
    const struct {
        const char *now, *dayLeft, *weekLeft;
    } cases[] = {{"2030-01-09 09:59:50", "0d 14h ", "4d 14h "},
                 {"2030-01-13 17:59:50", "0d 6h ", "0d 6h "},
                 {"2030-01-13 23:14:50", "45min", "45min"}};
    UI_Store::me->CallMeSet();
    for (const auto& [now, dayLeft, weekLeft] : cases) {
        SetTime(now);
        // Gives the labels time to renew. Each clock is set ten seconds before a full step, so
        // these 1.1 seconds do not lower the number.
        Run(1.1f);
        CHECK(Shown("gridDiamondPack/tx_time") == dayLeft);
        CHECK(Shown("gridWeekPack/tx_time") == weekLeft);
    }
}

TEST_CASE_FIXTURE(StoreWorld, "chapter packs come with their stages and are paged through")
{
    CHECK_FALSE(IsShown("tab_chapter"));
    Named("store/parts").Get<ScrollList>()->SetPosition(1);
    CHECK(CentreOnScreen(Named("part_specials")).x > 0);  // without the packs the strip is shorter
    // Opens eight stages, 40000 to 40007, which is enough for two pages of chapter packs.
    for (int layer = 0; layer <= 7; ++layer) Player().dic_levelOpen["1|" + std::to_string(40000 + layer)] = 31;
    UI_Store::me->CallMeSet();
    Run(0.5f);
    CHECK(IsShown("tab_chapter"));
    const Object& pages = Named("gridChapterPack");
    // Pages are hidden by a scale of 0 and stay active, so the scale is what must be checked. The
    // second press to the right stays on the last page.
    for (const auto& [button, page] : {std::pair{"im_btnLeft", 0}, {"im_btnRight", 1}, {"im_btnRight", 1}}) {
        Press((std::string("part_chapter/") + button).c_str());
        CHECK(pages.Child(page)->LocalScale().x == 1);
        CHECK(pages.Child(1 - page)->LocalScale().x == 0);
    }

    // The line of the first pack is looked for in every list of remaining purchases, so the case
    // need not know which list holds it.
    const int first = pages.Child(0)->Get<UI_StoreHead>()->offer._storItLine;
    for (auto& [type, left] : Player().dic_GiftPackLimitStoreLine_Remain)
        if (left.contains(first)) left[first] = 0;  // it was bought
    UI_Store::me->CallMeSet();
    Run(0.5f);
    CHECK(Named("gridChapterPack").Child(1)->LocalScale().x == 1);  // the first that is left
}

TEST_CASE_FIXTURE(StoreWorld, "the daily boxes cost nothing, an ad, or more diamonds each time")
{
    ExpectTrouble("Ad not ready");
    Ads::behaviour = {.seconds = 1};
    // The lobby's ad boxes need an ad manager. An ad takes one second here, so two seconds for
    // each press let it end and its box be booked.
    Object::Create("ads").Add<ADManager>();
    for (const char* left : {"2", "1", "0"}) {
        Press("adBox_1/btn_buy");
        Run(2);
        CHECK(Shown("adBox_1/tx_remain") == left);
    }
    CHECK(IsShown("adBox_1/obj_offMask"));

    // A victory behind the lobby raises what the box of gold brings.
    const std::string before = Shown("adBox_1/tx_canGetCount");
    for (int layer = 0; layer < 7; ++layer) Player().dic_levelOpen["1|" + std::to_string(40000 + layer)] = 31;
    UI_Store::me->CallMeSet();
    CHECK(Shown("adBox_1/tx_canGetCount") != before);

    // The press only asks a question; the remaining number falls after the answer.
    Press("adBox_2/btn_buy");
    CHECK(Shown("adBox_2/tx_remain") == "3");
    UI_PopCom::me->buttonOK->Press();  // stamina would be lost
    Run(2);
    CHECK(Shown("adBox_2/tx_remain") == "2");

    // Brings enough diamonds for the boxes below, of which the first costs 800 and the next 900.
    Buy({StoreKind::money, 2});
    const int diamonds = Have(Item::diamonds);
    Press("adBox_3/btn_buy");
    UI_PopCom::me->buttonOK->Press();  // stamina would be lost
    Run(1);
    CHECK(Have(Item::diamonds) == diamonds - 800);
    CHECK(Shown("adBox_3/tx_needDiamond") == "900");

    // The backend has no box left: the diamonds come back.
    for (int box = 0; box < 2; ++box) BackendManager::me->AskOnce("BuyADBox", {{"rc_typeID", "ADBox_tiliDiamond"}});
    // One box was bought in the lobby and two more directly at the backend, so the lobby still
    // believes that some are left. Its next purchase is refused: the 900 must return and the card
    // must close.
    Press("adBox_3/btn_buy");
    UI_PopCom::me->buttonOK->Press();
    Run(1);
    CHECK(Have(Item::diamonds) == diamonds - 800);
    CHECK(IsShown("adBox_3/obj_offMask"));
}

TEST_CASE_FIXTURE(StoreWorld, "a purchase is booked also when its lobby has gone, and lasts only for its account")
{
    UI_Store::Call_BackendAPI(StoreOffer::PacksOf(GfitPackType::offADPack)[0], "null", 1);
    // The page is gone before the answer comes, so handling the answer must not depend on it.
    UI_Store::me->Destroy();
    Settle();
    CHECK(UI_Store::b_offADIsActive);
    CheckBooked();

    LogOut();
    LogIn("other");
    Enter();
    // The flag is static and still set from the first account; entering the lobby has to settle it
    // for the new player.
    CHECK_FALSE(UI_Store::b_offADIsActive);
}

TEST_CASE_FIXTURE(StoreWorld, "the first diamonds of a kind come threefold")
{
    // 60 diamonds, and 180 the first time. The second purchase brings 60, which makes 4 * 60 in
    // all.
    const StoreOffer diamonds{StoreKind::money, 0};
    CHECK(Card("gridMoney", diamonds)->object->Find("ob_doubleMark")->IsActive());
    Buy(diamonds);
    CHECK(Have(Item::diamonds) == 300 + 3 * 60);
    CHECK_FALSE(Card("gridMoney", diamonds)->object->Find("ob_doubleMark")->IsActive());
    Buy(diamonds);
    CHECK(Have(Item::diamonds) == 300 + 4 * 60);
    CheckBooked();

    // They come so once more on the 15th, also to somebody who agrees just after its end.
    SetTime("2030/01/15 23:59:00");
    LogInAnew();
    Enter();
    Run(0.5f);
    // The second question replaces the first, so one is open and OK buys the 60 diamonds, not the
    // other offer.
    for (const StoreOffer& asked : {StoreOffer{StoreKind::money, 1}, diamonds}) UI_Store::me->Buy(asked, 1);
    CHECK(Named("UI_PopCom/destroysGrid").ChildCount() == 1);
    CHECK(Card("gridMoney", diamonds)->object->Find("ob_doubleMark")->IsActive());
    SetTime("2030/01/16 00:01:30");
    Run(1.1f);
    CHECK_FALSE(Card("gridMoney", diamonds)->object->Find("ob_doubleMark")->IsActive());
    UI_PopCom::me->buttonOK->Press();
    Run(3.5f);
    // The mark has gone, but the question was asked before midnight, so three times 60 are added
    // to the four from before.
    CHECK(Have(Item::diamonds) == 300 + 7 * 60);
    CheckBooked();
}

TEST_CASE_FIXTURE(StoreWorld, "a role pack leaves the gift pack with its number alone")
{
    // Both kinds of pack have a number 2. Their remaining purchases must be counted by kind as
    // well, or buying one would use up the other.
    Buy({StoreKind::rolePack, 2});
    CheckBooked();
    CHECK(StoreOffer{StoreKind::giftPack, 2}.Remaining() == 1);
}

TEST_CASE_FIXTURE(StoreWorld, "a card lasts for good")
{
    const StoreOffer card{StoreKind::vipCard, 0};
    Buy(card);
    CHECK(IsShown("gridVIPCard/ob_remainBox"));
    CHECK_FALSE(IsShown("gridVIPCard/btn_buy"));
    CHECK(UI_Store::b_vipCard1Active);
    CheckBooked();
    // Asked after the new login, so this comes from the backend's own count.
    CHECK(card.Remaining() == 0);
}

TEST_CASE_FIXTURE(StoreWorld, "the piggy bank can be broken once it is full, and the next one is larger")
{
    // Sets the number of won battles and then gives the signal, without which an open page would
    // not notice the change.
    const auto fill = [](int battles) {
        Player().dic_SaveUse_Count["victoryXunHuanCount"] = battles;
        Player().battleCounted.Call();
    };
    // Each battle adds 20 diamonds: 49 make 980, one battle too few. At 70 it would be 1400, but
    // the bank stops at 1000, and the 400 beyond do not pass into the next one.
    fill(49);
    Press("btn_piggyBank");
    CHECK(Shown("MP_PiggyBank (Copy)/tx_slider") == "980/1000");
    CHECK_FALSE(Named("MP_PiggyBank (Copy)/btn_buy").Get<Button>()->IsEnabled());
    fill(70);
    CHECK(Shown("MP_PiggyBank (Copy)/tx_slider") == "1000/1000");
    CHECK(IsShown("btn_piggyBank/redPoint"));

    Press("MP_PiggyBank (Copy)/btn_buy");
    UI_PopCom::me->buttonOK->Press();
    Run(3.5f);
    CHECK(Have(Item::diamonds) == 300 + 1000);
    CHECK_FALSE(IsShown("btn_piggyBank/redPoint"));
    Press("btn_piggyBank");
    CHECK(Shown("MP_PiggyBank (Copy)/tx_slider") == "0/3000");
    CheckBooked();
}

TEST_CASE_FIXTURE(StoreWorld, "the packs of a new role are offered for 48 hours, each once")
{
    const Object& entry = Named("btn_rolePack");
    CHECK_FALSE(entry.IsActive());
    Player().AddRole(11);
    // The 48 hours start here and end on the 9th at 08:00. Setting the date by hand keeps the end
    // exact.
    Player().dic_ChKey_firstGetDate[11] = "2030/01/07 08:00:00";
    UI_RoleOncePackManager::Ac_CallRolePackPop(11);
    CHECK(entry.IsActive());
    Buy({StoreKind::rolePack, 0});
    CHECK(SoldOut(Card("gridRolePack", {StoreKind::rolePack, 0})));
    CHECK_FALSE(SoldOut(Card("gridRolePack", {StoreKind::rolePack, 1})));

    Press("rolePacks/btn_close");
    Press("btn_rolePack");
    CHECK(IsShown("gridRolePack/timeText"));

    Press("rolePacks/btn_close");
    SetTime("2030/01/09 06:00:00");
    // Two hours were left at 06:00; a minute later it is 1 hour 58 minutes, shown as 1h because
    // minutes are dropped.
    Run(61);
    CHECK(Shown("btn_rolePack/timeLeft") == "0d 1h ");
    SetTime("2030/01/09 08:01:00");
    // The time is over, so this press must remove the entry and the cards and not open them.
    Press("btn_rolePack");
    CHECK_FALSE(entry.IsActive());
    CHECK(Named("gridRolePack").ChildCount() == 0);

    // The clock goes back into the offer's time. Pack 0 is bought already, so the entry must stay
    // until packs 1 and 2 are sold as well.
    SetTime("2030/01/09 06:00:00");
    UI_RoleOncePackManager::Ac_CallRolePackPop(11);
    for (int line : {1, 2}) {
        CHECK(entry.IsActive());
        Buy({StoreKind::rolePack, line});
    }
    CHECK_FALSE(entry.IsActive());
}

TEST_CASE_FIXTURE(StoreWorld, "where the platform has a store, goods come once it has the money")
{
    // Set before the lobby is entered again, so that its start finds the platform's store switched
    // on.
    BundleManager::me->b_isGooglePlatform = BackendManager::b_usePlatformIAP = true;
    Enter();
    Run(0.5f);
    Purchases::FailPurchases(1, "UserCancelled");
    const StoreOffer diamonds{StoreKind::money, 0};
    // The first payment is cancelled and leaves the 300 diamonds; the second goes through and
    // still counts as the first of its kind, with three times 60. The waiting sign has to go in
    // both.
    for (int diamondsAfter : {300, 300 + 3 * 60}) {
        UI_Store::me->Buy(diamonds, 1);
        Run(3.5f);
        CHECK(Have(Item::diamonds) == diamondsAfter);
        CHECK_FALSE(Named("waitBuyPannle").IsActive());
    }

    // What is paid while another player logs in does not become that player's.
    ExpectTrouble("its buyer had signed out");
    // Starts the payment without waiting for its end, so that the change of account comes in
    // between.
    IAPPay::me->BuyProductID(diamonds, diamonds.Row().backendID);
    LogOut();
    LogIn("other");
    CHECK(Player().GetUseLocalCount("useMoney") == 0);
    // Static, so it would otherwise stay on for the cases that follow.
    BackendManager::b_usePlatformIAP = false;
}

TEST_CASE_FIXTURE(StoreWorld, "where the platform's store does not start, nothing is sold and nobody waits")
{
    // The first message belongs to the failed start, the second to the attempt to buy in spite of
    // it.
    ExpectTrouble("the platform's store did not start: NoProductsAvailable");
    ExpectTrouble("IAP 还未初始化");
    BundleManager::me->b_isGooglePlatform = BackendManager::b_usePlatformIAP = true;
    Purchases::FailInitialise(1, "NoProductsAvailable", "the catalogue is empty");
    Enter();
    Run(0.5f);
    UI_Store::me->Buy({StoreKind::money, 0}, 1);
    Run(3.5f);
    CHECK(Have(Item::diamonds) == 300);
    CHECK_FALSE(Named("waitBuyPannle").IsActive());
    BackendManager::b_usePlatformIAP = false;
}

TEST_CASE_FIXTURE(StoreWorld, "a purchase without a connection costs nothing and does not keep the player waiting")
{
    // More failures than one purchase can use, so a repeated request does not get through either.
    BackendClient::FailNext(20, "offline");
    Buy({StoreKind::random, Player().list_RandomStoreLines[0]});
    CHECK_FALSE(Named("waitBuyPannle").IsActive());
    CHECK(UI_PopCom::me->b_iAmOpen);
    // The offer of the day may cost diamonds or gold, so both must be untouched.
    CHECK(Have(Item::diamonds) == 300);
    CHECK(Have(Item::gold) == 3000);
}

TEST_CASE_FIXTURE(StoreWorld, "the stores that no page shows sell talents and supplies too")
{
    Buy({StoreKind::tchip, 2});
    CHECK(Player().dic_TalentLine_Level.contains(1));
    // Two at once: ten stones for 100 diamonds. The other 60 went for the talent.
    Buy({StoreKind::season, 2}, 2);
    CHECK(Have(Item::breakthroughStone) == 20 + 10);
    CHECK(Have(Item::diamonds) == 300 - 60 - 100);
    CheckBooked();
}
