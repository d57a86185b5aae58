#pragma once
#include <string>
#include <vector>

#include "economy/store/StoreOffer.h"
#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

class UI_StoreHead;

// The store: its page in the lobby, and whatever buying something does, from wherever it was asked for.
class UI_Store : public engine::Component {
public:
    static engine::Ref<UI_Store> me;
    static bool b_Opening;  // the page is on screen

    void CallMeSet();
    void CloseMeSet();
    void BtnShowPart(engine::Ref<engine::Object> part);  // scrolls there

    // ---- buying (UI_Store_Buy.cpp)

    void CallWashPop(const StoreOffer& offer, int count = 1);  // lets the player choose how many, if that is possible
    void Buy(const StoreOffer& offer, int count);
    void BtnSearchAndOpenStoreHead(int storeLine, int inputCount = 1);  // of the diamond store
    engine::Event<> bought;                                             // the player's state knows of it already

    // ---- cards

    UI_StoreHead& CreatHead(const StoreOffer& offer, engine::Object& parent);
    void RefreshHeads();  // all of them, after a purchase

private:
    engine::Ref<UI_StoreHead> storeHeadCach, storeMallHeadCach;  // templates: a single thing, a pack
    engine::Ref<engine::Object> storeHeadRandomNullMaskCach;     // an offer of the day that was bought
    engine::Ref<engine::ScrollList> parts;

    engine::Ref<engine::Object> gridRandom, gridDiamond, gridMoney;
    engine::Ref<engine::Object> gridPack, gridSpecial, gridChapterPack;
    engine::Ref<engine::Object> goldOffers, diamondOffers;  // where the game tells how to get more of them

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

    engine::Routine CreatHeadsIE();
    void CreatPacks();
    engine::Ref<engine::Object> GridOf(GfitPackType kind) const;
    void ShowLinkagePacks();
    engine::RoutineHandle co_scroll;
    engine::Routine ScrollIE(float goal);

    // ---- buying
    int _heapBuyCount = 0;  // purchases in a row: the third has to wait longer
    float _heapTime = 0;    // since the page was closed
    void RestHeapBuyCount();
    void PayOnPlatform(const StoreOffer& offer, int count);
    void StartBuying(const StoreOffer& offer, int count);
    engine::Routine Server_Buy(StoreOffer offer, int count);
    void Server_OverSet(const engine::Json& answer, const StoreOffer& offer, int count);

    // ---- the offer of the day (UI_Store_Random.cpp)
    engine::Ref<engine::Text> tx_countTime, tx_refreshRemainCount;
    engine::Ref<engine::Button> btn_refreshRandomStore;
    float _coutTime = 0;  // since the countdown was last written
    bool lockRefesh = false;
    void RefreshRandom();  // lays it out
    void ShowTimeCountUpdate();
    void BtnRefresh();  // for gold
    void RefreshToServer(bool isBuy);
    engine::Routine Server_RefreshStore(bool isBuy);
    void RefreshStore_OverSet(const engine::Json& answer, bool isBuy);

    static const engine::Class<UI_Store> listed;
};

}  // namespace MyGame
