#include "economy/store/StoreOffer.h"
#include "economy/store/UI_PopBuy.h"
#include "economy/store/UI_RoleOncePackManager.h"
#include "economy/store/UI_Store.h"
#include "economy/store/UI_StoreHead.h"
#include "engine/services/Purchases.h"
#include "ui/lobby_world.h"
#include "ui/popups/UI_GetWay.h"
#include "ui/popups/UI_PopCom.h"

using namespace engine;
using namespace MyGame;

struct StoreWorld : LobbyWorld {
    StoreWorld()
    {
        Enter();
        Run(0.5f);
        UI_Store::me->CallMeSet();
    }
    static SaveManager& Player() { return *SaveManager::me; }
    static int Have(int item) { return Player().dic_HaveItems[item]; }
    static void Buy(const StoreOffer& offer, int count = 1)
    {
        UI_Store::me->Buy(offer, count);
        if (offer.ForRealMoney()) UI_PopCom::me->buttonOK->Press();
        Run(3);
    }
    static Ref<UI_StoreHead> Card(const std::string& grid, const StoreOffer& offer)
    {
        for (const Ref<UI_StoreHead>& head : Named(grid).GetAllBelow<UI_StoreHead>())
            if (head->offer == offer) return head;
        return nullptr;
    }
    static bool SoldOut(const Ref<UI_StoreHead>& card) { return card->object->Find("ob_offMask")->IsActive(); }
    // What the backend has booked must be what the player saw.
    void CheckBooked()
    {
        const std::map<int, int> items = Player().dic_HaveItems;
        const std::map<std::string, int> used = Player().dic_SaveUse_Count;
        LogInAnew();
        CHECK(Player().dic_HaveItems == items);
        CHECK(Player().dic_SaveUse_Count == used);
    }
};

TEST_CASE_FIXTURE(StoreWorld, "players choose how many they can pay")
{
    const StoreOffer stones{"diamond", 4};  // 100 diamonds; the player has 300
    UI_Store::me->CallWashPop(stones);
    CHECK(Shown("tx_selectCount") == "1");
    CHECK_FALSE(Named("amount/btn_minus").Get<Button>()->IsEnabled());
    Press("btn_addMax");
    CHECK(Shown("tx_selectCount") == "3");
    CHECK(Shown("tx_needCount") == "300/300");
    CHECK_FALSE(Named("amount/btn_add").Get<Button>()->IsEnabled());
    Press("amount/btn_minus");
    Press("amount/btn_buy");
    Run(3);
    CHECK_FALSE(IsOpen(*UI_PopBuy::me));
    CHECK(Have(Item::diamonds) == 100);
    CHECK(Have(Item::breakthroughStone) == 40);

    UI_Store::me->CallWashPop({"diamond", 2});  // 250
    CHECK(IsOpen(*UI_GetWay::me));
    CheckBooked();
}

TEST_CASE_FIXTURE(StoreWorld, "an offer of the day sells once, and new ones cost gold")
{
    Player().SetItemToLocal(Item::gold, 10000, true);
    Player().SaveLocal_ReadyToServerCoins(Item::gold, 10000);
    const StoreOffer offer{"random", Player().list_RandomStoreLines[0]};
    const Ref<UI_StoreHead> card = Card("gridRandom", offer);
    CHECK_FALSE(SoldOut(card));
    Buy(offer);
    CHECK(SoldOut(card));

    const int gold = Have(Item::gold);
    Press("btn_refreshRandomStore");
    Run(0.5f);
    CHECK(Have(Item::gold) == gold - 1000);
    CHECK(Shown("tx_refreshRemainCount") == "2/3");
    CHECK(Named("gridRandom").ChildCount() == 6);
    CheckBooked();
}

TEST_CASE_FIXTURE(StoreWorld, "offers change by themselves after twelve hours")
{
    const std::string before = Player().saveRandomStoreLastTime;
    SetTime("2030/01/07 21:00:00");
    Run(1.5f);
    CHECK(Player().saveRandomStoreLastTime > before);
}

TEST_CASE_FIXTURE(StoreWorld, "the first diamonds of a kind come threefold")
{
    const StoreOffer diamonds{"money", 0};
    CHECK(Card("gridMoney", diamonds)->object->Find("ob_doubleMark")->IsActive());
    Buy(diamonds);
    CHECK(Have(Item::diamonds) == 300 + 3 * 60);
    CHECK_FALSE(Card("gridMoney", diamonds)->object->Find("ob_doubleMark")->IsActive());
    Buy(diamonds);
    CHECK(Have(Item::diamonds) == 300 + 4 * 60);
    CheckBooked();
}

TEST_CASE_FIXTURE(StoreWorld, "packs that are linked follow one another")
{
    const StoreOffer first{"giftPack", 5}, second{"giftPack", 6};
    CHECK(Card("gridSpecial", first));
    CHECK_FALSE(Card("gridSpecial", second));
    Buy(first);
    CHECK_FALSE(Card("gridSpecial", first));
    CHECK(Card("gridSpecial", second));
    CheckBooked();
    CHECK(first.Remaining() == 0);
}

TEST_CASE_FIXTURE(StoreWorld, "a card lasts for good")
{
    const StoreOffer card{"vipCard", 0};
    Buy(card);
    CHECK(SoldOut(Card("gridSpecial", card)));
    CheckBooked();
    CHECK(card.Remaining() == 0);
}

TEST_CASE_FIXTURE(StoreWorld, "the piggy bank can be broken once it is full, and the next one is larger")
{
    const auto fill = [](int battles) {
        Player().dic_SaveUse_Count["victoryXunHuanCount"] = battles;
        SaveManager::Action_BattleCounted();
    };
    fill(49);
    CHECK(Shown("tx_slider_pig") == "980/1000");
    CHECK_FALSE(Named("piggyBank/btn_buy").Get<Button>()->IsEnabled());
    fill(70);
    CHECK(Shown("tx_slider_pig") == "1000/1000");

    Press("piggyBank/btn_buy");
    UI_PopCom::me->buttonOK->Press();
    Run(3);
    CHECK(Have(Item::diamonds) == 300 + 1000);
    CHECK(Shown("tx_slider_pig") == "0/3000");
}

TEST_CASE_FIXTURE(StoreWorld, "the packs of a new role are offered for 48 hours, each once")
{
    const Object& entry = Named("btn_rolePack");
    CHECK_FALSE(entry.IsActive());
    Player().AddRole(11);
    Player().dic_ChKey_firstGetDate[11] = "2030/01/07 08:00:00";
    UI_RoleOncePackManager::Ac_CallRolePackPop(11);
    CHECK(entry.IsActive());
    Buy({"rolePack", 0});
    CHECK(SoldOut(Card("gridRolePack", {"rolePack", 0})));
    CHECK_FALSE(SoldOut(Card("gridRolePack", {"rolePack", 1})));

    SetTime("2030/01/09 08:02:00");
    UI_Store::me->bought.Call();
    CHECK_FALSE(entry.IsActive());
}

TEST_CASE_FIXTURE(StoreWorld, "where the platform has a store, goods come once it has the money")
{
    BundleManager::me->b_isGooglePlatform = BackendManager::b_usePlatformIAP = true;
    Enter();
    Run(0.5f);
    Purchases::FailPurchases(1, "UserCancelled");
    const StoreOffer diamonds{"money", 0};
    for (int diamondsAfter : {300, 300 + 3 * 60}) {
        UI_Store::me->Buy(diamonds, 1);
        Run(3);
        CHECK(Have(Item::diamonds) == diamondsAfter);
        CHECK_FALSE(Named("waitBuyPannle").IsActive());
    }
    BackendManager::b_usePlatformIAP = false;
}

TEST_CASE_FIXTURE(StoreWorld, "a purchase without a line costs nothing and does not keep the player waiting")
{
    BackendClient::FailNext(20, "offline");
    Buy({"random", Player().list_RandomStoreLines[0]});
    CHECK_FALSE(Named("waitBuyPannle").IsActive());
    CHECK(UI_PopCom::me->b_iAmOpen);
    CHECK(Have(Item::diamonds) == 300);
    CHECK(Have(Item::gold) == 3000);
}
