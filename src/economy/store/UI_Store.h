#pragma once
#include <string>
#include <vector>

#include "economy/store/StoreOffer.h"
#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/text/JsonForward.h"
#include "ui/lobby/UI_GoldExpPannel.h"

namespace MyGame {

class UI_ChaperPackPageSet;
class UI_FirstPay;
class UI_StoreHead;
class UI_StoreLayoutSet;
class UI_TimeBox;

// The store: its page in the lobby, and whatever buying something does, from wherever it was asked for.
class UI_Store : public engine::Component {
public:
    static engine::Ref<UI_Store> me;
    static bool b_Opening;         // the page is on screen
    static bool b_awakeCreatOver;  // all its cards are built

    // What the player owns. Each lobby reads it from the account anew.
    static bool b_offADIsActive, b_passNormalActive, b_passHighActive, b_vipCard1Active;

    static constexpr int firstPackChKey = 11;  // the role that comes with the first payment

    engine::Ref<engine::Button> btn_goMall, btn_mallReturn;  // open and leave the page
    engine::Ref<UI_StoreLayoutSet> uI_StoreLayoutSet;

    void CallMeSet();
    void CloseMeSet();
    void CheckRedPoint();          // tickets that wait to be used
    void CheckRedPoint_ADBox() {}  // each box has a red point of its own

    // ---- cards

    std::vector<engine::Ref<UI_StoreHead>> oterHeadList;  // all on the page but the random offers
    UI_StoreHead& CreatHead(const StoreOffer& offer, engine::Object& parent);
    std::string PriceText(const StoreOffer& offer) const;  // of a pack, or of whatever costs real money

    // ---- buying (UI_Store_Buy.cpp)

    void CallWashPop(const StoreOffer& offer, int count = 1);  // lets the player choose how many, if that is possible
    void Buy(const StoreOffer& offer, int count);
    void BtnSearchAndOpenStoreHead(int storeLine, int inputCount = 1);  // of the diamond store; nothing without it
    engine::Event<> bought;                                             // the player's state knows of it already

    // Asks the backend for the goods, and books its answer also when the page has gone. checkItemArr is what the
    // platform's store was paid for, else "null".
    static void Call_BackendAPI(const StoreOffer& offer, const std::string& checkItemArr, int buyCount);

private:
    UI_GoldExpPannel::View countersBehind;  // while the page is open

    // Templates: a single thing, a pack, a chapter pack, a random offer that was bought.
    engine::Ref<engine::Object> storeHeadCach, storeMallHeadCach, storeBigMallHeadCach, storeHeadRandomNullMaskCach;

    engine::Ref<engine::Object> gridRandom, gridDiamond, gridMoney;
    engine::Ref<engine::Object> gridSmallPack, gridDayPack, gridWeekPack, gridDiamondPack, gridOffADPack, gridVIPCard;
    engine::Ref<UI_ChaperPackPageSet> gridChapterPack;
    engine::Ref<engine::Object> goldOffers, diamondOffers;  // where the game tells how to get more of them
    engine::Ref<UI_TimeBox> adBox_1, adBox_2, adBox_3;
    engine::Ref<UI_FirstPay> mp_firstPay;  // gone once its pack was taken
    engine::Ref<engine::Object> redPoin_Parent, redPoint_gachaRole10, redPoint_gachaRole1, redPoint_gachaTalent5,
        redPoint_gachaTalent1;

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

    engine::Routine CreatHeadsIE();
    void CreatDiamondStore();
    void CreatGiftPacks();
    void CreatMoneyStore();
    void AddHead(const StoreOffer& offer, engine::Object& grid);
    engine::Ref<engine::Object> GridOf(const StoreItemDataClass& pack) const;
    void RefreshHeads();
    void ShowTimeBoxes();
    static void ReadOwnership();

    // ---- buying
    int _heapBuyCount = 0;  // purchases in a row: the third has to wait longer
    float _heapTime = 0;    // real seconds with the page closed
    void RestHeapBuyCount();
    void StartBuying(const StoreOffer& offer, int count);
    engine::Routine Server_Buy(StoreOffer offer, int count);
    static void Server_OverSet(const engine::Json& answer, const StoreOffer& offer, int count);
    void ShowBought(const StoreOffer& offer);

    // ---- the random offers (UI_Store_Random.cpp)
    engine::Ref<engine::Text> tx_countTime, tx_refreshRemainCount;
    engine::Ref<engine::Button> btn_refreshRandomStore;
    float _coutTime = 0;  // real seconds since the countdown was last written
    bool lockRefesh = false;
    bool b_renewalAsked = false;  // and not answered: nobody asks again before the page is opened anew
    void RefreshRandom();         // lays them out
    void CountDown();
    void ShowTimeCountUpdate();
    void RefreshToServer(bool isBuy);
    engine::Routine Server_RefreshStore(bool isBuy);
    engine::Routine LockReferesh();

    static const engine::Class<UI_Store> listed;
};

}  // namespace MyGame
