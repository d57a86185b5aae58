/*
 * Builds the store page in the lobby, opens and closes it, and keeps the flags of what the player
 * owns. OnCreated resets the static state; OnStarted reads ownership and starts CreatHeadsIE,
 * which lays out the cards in stages and sets b_awakeCreatOver near its end. CreatHead picks a
 * template by the kind of offer, while GridOf decides where a gift pack goes. Opening the page
 * refreshes the cards that exist instead of building them again.
 */
#include "economy/store/UI_Store.h"

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "data/Items.h"
#include "economy/store/UI_ChaperPackPageSet.h"
#include "economy/store/UI_FirstPay.h"
#include "economy/store/UI_StoreExchangeRate.h"
#include "economy/store/UI_StoreHead.h"
#include "economy/store/UI_StoreLayoutSet.h"
#include "economy/store/UI_TimeBox.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "progression/summon/NormalModeGaChaChoice.h"
#include "progression/summon/NormalModeGaChaRole.h"
#include "rules/Summon.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_Store> UI_Store::me;
bool UI_Store::b_Opening = false;
bool UI_Store::b_awakeCreatOver = false;
bool UI_Store::b_offADIsActive = false;
bool UI_Store::b_passNormalActive = false;
bool UI_Store::b_passHighActive = false;
bool UI_Store::b_vipCard1Active = false;

const Class<UI_Store> UI_Store::listed =
    Class<UI_Store>("UI_Store")
        .Static("me", &UI_Store::me)
        .Static("b_Opening", &UI_Store::b_Opening)
        .Static("b_awakeCreatOver", &UI_Store::b_awakeCreatOver)
        .Static("b_offADIsActive", &UI_Store::b_offADIsActive)
        .Static("b_passNormalActive", &UI_Store::b_passNormalActive)
        .Static("b_passHighActive", &UI_Store::b_passHighActive)
        .Static("b_vipCard1Active", &UI_Store::b_vipCard1Active)
        .Field("btn_goMall", &UI_Store::btn_goMall)
        .Field("btn_mallReturn", &UI_Store::btn_mallReturn)
        .Field("uI_StoreLayoutSet", &UI_Store::uI_StoreLayoutSet)
        .Field("storeHeadCach", &UI_Store::storeHeadCach)
        .Field("storeMallHeadCach", &UI_Store::storeMallHeadCach)
        .Field("storeBigMallHeadCach", &UI_Store::storeBigMallHeadCach)
        .Field("storeHeadRandomNullMaskCach", &UI_Store::storeHeadRandomNullMaskCach)
        .Field("gridRandom", &UI_Store::gridRandom)
        .Field("gridDiamond", &UI_Store::gridDiamond)
        .Field("gridMoney", &UI_Store::gridMoney)
        .Field("gridSmallPack", &UI_Store::gridSmallPack)
        .Field("gridDayPack", &UI_Store::gridDayPack)
        .Field("gridWeekPack", &UI_Store::gridWeekPack)
        .Field("gridDiamondPack", &UI_Store::gridDiamondPack)
        .Field("gridOffADPack", &UI_Store::gridOffADPack)
        .Field("gridVIPCard", &UI_Store::gridVIPCard)
        .Field("gridChapterPack", &UI_Store::gridChapterPack)
        .Field("goldOffers", &UI_Store::goldOffers)
        .Field("diamondOffers", &UI_Store::diamondOffers)
        .Field("adBox_1", &UI_Store::adBox_1)
        .Field("adBox_2", &UI_Store::adBox_2)
        .Field("adBox_3", &UI_Store::adBox_3)
        .Field("mp_firstPay", &UI_Store::mp_firstPay)
        .Field("redPoin_Parent", &UI_Store::redPoin_Parent)
        .Field("redPoint_gachaRole10", &UI_Store::redPoint_gachaRole10)
        .Field("redPoint_gachaRole1", &UI_Store::redPoint_gachaRole1)
        .Field("redPoint_gachaTalent5", &UI_Store::redPoint_gachaTalent5)
        .Field("redPoint_gachaTalent1", &UI_Store::redPoint_gachaTalent1)
        .Field("tx_countTime", &UI_Store::tx_countTime)
        .Field("tx_refreshRemainCount", &UI_Store::tx_refreshRemainCount)
        .Field("btn_refreshRandomStore", &UI_Store::btn_refreshRandomStore)
        .Operation("CallMeSet", &UI_Store::CallMeSet)
        .Operation("CloseMeSet", &UI_Store::CloseMeSet);

void UI_Store::CallMeSet()
{
    UIManager::openWait = false;
    // Saved only when the page was closed. A second call with the page open would save the store's
    // own counters, and CloseMeSet would bring those back instead of the earlier ones.
    if (!b_Opening) countersBehind = ItemManager::me->goldExpCom->Shown();
    b_Opening = true;
    b_renewalAsked = false;
    RefreshHeads();
    gridChapterPack->AwakeSetShow();
    ShowTimeBoxes();
    ShowTimeCountUpdate();
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    ItemManager::me->goldExpCom->Show_Gold_Diamond(true);
}

void UI_Store::CloseMeSet()
{
    b_Opening = false;
    UIManager::uiManager->SetClosePannel(*object);
    // Puts back the counters that CallMeSet saved, so closing has to follow an opening.
    ItemManager::me->goldExpCom->Show(countersBehind);
}

void UI_Store::CheckRedPoint()
{
    const int roleTickets = SaveManager::me->Stock(Item::roleTicket);
    const int talentTickets = SaveManager::me->Stock(Item::talentTicket);
    // The point for ten summons asks whether their whole price can be paid, while the single one
    // needs just one ticket.
    redPoint_gachaRole10->SetActive(SaveManager::me->CanPay(Rules::ticketsOfTenSummons));
    redPoint_gachaRole1->SetActive(roleTickets > 0);
    // With 4 talent tickets the point for one is lit and this one is not; with 5 both are.
    redPoint_gachaTalent5->SetActive(talentTickets >= 5);
    redPoint_gachaTalent1->SetActive(talentTickets > 0);
    redPoin_Parent->SetActive(roleTickets > 0 || talentTickets > 0);
}

// ==== cards

UI_StoreHead& UI_Store::CreatHead(const StoreOffer& offer, Object& parent)
{
    const bool b_wide = offer.IsPack() || offer.kind == StoreKind::vipCard;
    const bool b_chapter = offer.Row().giftPackType == GfitPackType::chapterPack;
    // The chapter test comes first, so a chapter pack gets the big template even when b_wide is
    // true as well.
    UI_StoreHead& head = AddRow<UI_StoreHead>(*(b_chapter ? storeBigMallHeadCach
                                                : b_wide  ? storeMallHeadCach
                                                          : storeHeadCach),
                                              parent);
    head.SetMe(offer);
    return head;
}

std::string UI_Store::PriceText(const StoreOffer& offer) const
{
    const StoreItemDataClass& row = offer.Row();
    // Tested before the currency, so an offer without a price reads as free even if its row names
    // diamonds.
    if (row._needCount <= 0) return LG::St("L_free");
    if (row._needItem == Item::diamonds) return std::to_string(row._needCount) + LG::St("L_zuanshi");
    // What is left is taken as a real-money price and shown in the currency of the player's
    // country.
    return Get<UI_StoreExchangeRate>()->GetExchangeRatePrice(float(row._needCount));
}

// ==== building the page

void UI_Store::OnCreated()
{
    me = *this;
    // These are static and outlive the component, so a new lobby would inherit the old values.
    // Code that waits for b_awakeCreatOver would then run before the new cards exist.
    b_Opening = b_awakeCreatOver = false;
    // ReadOwnership turns the first three on but not off, so they have to be cleared here.
    b_offADIsActive = b_passNormalActive = b_passHighActive = b_vipCard1Active = false;
    SaveManager::Action_TicketsChanged.Bind(*this, &UI_Store::CheckRedPoint);
}

void UI_Store::OnStarted()
{
    // Without store data no card is built and b_awakeCreatOver stays false, so the refresh routine
    // of UI_RoleOncePackManager keeps waiting.
    if (!SaveManager::me->storeDataGetOver) return LogError("没有store数据！");  // no store data
    // Comes before the cards, so the flags are set by the time they are built.
    ReadOwnership();
    StartRoutine(CreatHeadsIE());
}

void UI_Store::OnFrame()
{
    CountDown();
    RestHeapBuyCount();
}

// Spread over several frames, so that none of them stalls.
Routine UI_Store::CreatHeadsIE()
{
    constexpr float pause = 0.04f;
    RefreshRandom();
    CreatDiamondStore();
    co_await Seconds(pause);

    CreatGiftPacks();
    co_await Seconds(pause);

    // No cards are built for role packs here; UI_RoleOncePackManager asks for them when its window
    // opens.
    if (StoreOffer::GetStoreData(StoreKind::rolePack).empty()) Log("DataStoreGiftPack == null");
    co_await Seconds(pause);

    if (StoreOffer::GetStoreData(StoreKind::vipCard).empty()) Log("ArrDataStoreVIPCardArr == null");
    for (const StoreOffer& card : StoreOffer::AllOf(StoreKind::vipCard)) AddHead(card, *gridVIPCard);
    co_await Seconds(pause);

    CreatMoneyStore();
    ShowTimeBoxes();
    btn_refreshRandomStore->pressed.Set(*this, [this] { RefreshToServer(true); });
    NormalModeGaChaRole::me->normalModeGaChaChoice->ShowPijiuLevelProgress();
    // Follows the last cards, so that the layout is set with the grids filled.
    uI_StoreLayoutSet->SetMyLayoutAndScale();
    // Set once the cards and the layout are done, as UI_RoleOncePackManager waits for it.
    b_awakeCreatOver = true;
    CheckRedPoint();
}

void UI_Store::CreatDiamondStore()
{
    constexpr int shownLines = 4;  // the others are sold where they are needed
    for (const StoreOffer& offer : StoreOffer::AllOf(StoreKind::diamond)) {
        const int line = offer._storItLine;
        // The backend has no limit for this line; the tables may differ.
        if (offer.LacksItsLimit())
            LogError(std::to_string(line) + "表中存在但服务器数据中没有该限购类物品，可能前后端表格不一致");
        if (line < shownLines) AddHead(offer, *gridDiamond);
        if (line == 1 || line == 2) CreatHead(offer, *goldOffers);
    }
}

void UI_Store::CreatGiftPacks()
{
    if (StoreOffer::GetStoreData(StoreKind::giftPack).empty())
        Log("DataStoreGiftPack == null");
    else if (SaveManager::me->dataPackM.Count() == 0)
        Log("ArrDataPack == null");

    for (const StoreOffer& pack : StoreOffer::AllOf(StoreKind::giftPack)) {
        // The backend has no limit for this pack; the tables differ.
        if (pack.LacksItsLimit())
            LogError(std::to_string(pack._storItLine) +
                     "行本地表中存在，但服务器表中没有(属于限购类)，前后端表格不一致! "
                     "(可以删除账号里的store数据并重新登录,但会让所有限购消失)");
        // GridOf gives null for packs sold elsewhere, so the test has to come before the grid is
        // dereferenced.
        if (const Ref<Object> grid = GridOf(pack.Row())) AddHead(pack, *grid);
    }
    // Follows the loop, which has just put the chapter cards below its object.
    gridChapterPack->AwakeSetShow();
    mp_firstPay->CheckFirstPayPackShow();
}

void UI_Store::CreatMoneyStore()
{
    for (const StoreOffer& offer : StoreOffer::AllOf(StoreKind::money)) {
        AddHead(offer, *gridMoney);
        // These second cards stay out of oterHeadList too, but RefreshHeads still reaches them
        // through diamondOffers.
        if (offer._storItLine == 1 || offer._storItLine == 4) CreatHead(offer, *diamondOffers);
    }
}

void UI_Store::AddHead(const StoreOffer& offer, Object& grid) { oterHeadList.push_back(CreatHead(offer, grid)); }

// The others have no card: they are sold by the piggy bank, by the pass, with a role, after the first payment.
Ref<Object> UI_Store::GridOf(const StoreItemDataClass& pack) const
{
    // Payment outranks type: a day pack that costs diamonds goes to gridDiamondPack and not to
    // gridDayPack.
    if (pack._needItem == Item::diamonds) return gridDiamondPack;
    switch (pack.giftPackType) {
        case GfitPackType::foreverPack:
            return gridSmallPack;
        case GfitPackType::dayPack:
            return gridDayPack;
        case GfitPackType::weekPack:
            return gridWeekPack;
        case GfitPackType::offADPack:
            return gridOffADPack;
        case GfitPackType::chapterPack:
            return gridChapterPack->object;
        default:
            return nullptr;
    }
}

void UI_Store::RefreshHeads()
{
    // Looks the cards up below their parents and not in oterHeadList, as that list lacks the extra
    // cards in goldOffers and diamondOffers.
    for (const Ref<Object>& place : {object, goldOffers, diamondOffers})
        for (const Ref<UI_StoreHead>& head : place->GetAllBelow<UI_StoreHead>(true))
            if (head->object->IsActiveSelf()) head->Refresh();  // templates are off
}

void UI_Store::ShowTimeBoxes()
{
    for (const Ref<UI_TimeBox>& box : {adBox_1, adBox_2, adBox_3}) box->Init();
}

void UI_Store::ReadOwnership()
{
    const struct {
        GfitPackType pack;
        // A reference to the static flag, so the loop below can set it although the array itself
        // is const.
        bool& b_owned;
        const char* log;
    } lasting[] = {{GfitPackType::passHighPack, b_passHighActive, "passHighPack ON "},
                   {GfitPackType::passNormalPack, b_passNormalActive, "passNormalPack ON "},
                   {GfitPackType::offADPack, b_offADIsActive, "AD OFF "}};
    for (const auto& [pack, b_owned, log] : lasting) {
        // A flag that is already on is not checked again, so its log line appears once until
        // OnCreated clears it.
        if (b_owned || !StoreOffer::Owns(pack)) continue;
        b_owned = true;
        Log(log);
    }
    // Assigned afresh on each call, so unlike the flags above it can also go off again.
    b_vipCard1Active = !SaveManager::me->has_vipCardData.empty();
}

}  // namespace MyGame
