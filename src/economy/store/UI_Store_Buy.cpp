// Buying something: the player agrees, the backend decides, its answer is applied here.
#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Tasks.h"
#include "economy/rewards/Rewards.h"
#include "economy/rewards/UI_PassReward.h"
#include "economy/services/AttributionManager.h"
#include "economy/services/IAPPay.h"
#include "economy/store/UI_FirstPay.h"
#include "economy/store/UI_PiggyBank.h"
#include "economy/store/UI_PopBuy.h"
#include "economy/store/UI_Store.h"
#include "engine/core/Clock.h"
#include "engine/text/Json.h"
#include "progression/roles/UI_ChBag.h"
#include "rules/Store.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_GetWay.h"
#include "ui/popups/UI_PopCom.h"
#include "ui/popups/UI_PopShowItem.h"

namespace MyGame {

using namespace engine;

// The amount the dialog promises. What is credited later is the amount in the backend's answer.
static Reward GoodsWithBonus(const StoreOffer& offer)
{
    Reward goods = offer.Goods();
    if (!offer.DoubleKeyName().empty()) goods.count *= Rules::firstTimeDiamonds;
    return goods;
}

void UI_Store::CallWashPop(const StoreOffer& offer, int count)
{
    // Checked for a single unit before the count popup opens, so a player without enough diamonds
    // for even one is led to a way to get them.
    if (!offer.IsPack() && offer.Row()._needItem == Item::diamonds && !offer.CanPay(1))
        return UI_GetWay::me->CallSetMe(Item::diamonds);
    // count matters here alone; an offer without a choice is bought once, whatever was passed.
    if (offer.CanChooseCount()) return UI_PopBuy::me->CallPopBuy(offer, count);
    Buy(offer, 1);
}

// Checks run from cheap to final: purchases closed, not enough to pay, then the confirmation where
// one is needed. StartBuying is not reached unless all of them pass.
void UI_Store::Buy(const StoreOffer& offer, int count)
{
    if (offer.Row()._needItem == Item::realMoney && BackendManager::b_closePurchase)
        return UIManager::uiManager->CallPrompt(LG::St("L_needitemno"), Prompt::brief);
    if (!offer.CanPay(count)) {
        UI_GetWay::me->CallSetMe(offer.Row()._needItem);
        return UIManager::uiManager->CallPrompt(LG::St("L_needitemno"), Prompt::brief);
    }
    // The confirmation below uses the same popup, so one that is still open has to be closed
    // first.
    if (UI_PopCom::me->b_iAmOpen) UI_PopCom::me->BtnCloseSet();
    if (!offer.ForRealMoney() || BackendManager::b_usePlatformIAP) return StartBuying(offer, count);

    // Nothing is charged without a platform's store, and players should know before they press.
    const std::string text = UIManager::ReplaceF1(LG::St("L_ui_noMoneyTaken"), offer.Title());
    UI_PopCom::me->CallPopCom(UIManager::ReplaceF2(text, PriceText(offer)), LG::St("L_goumai"),
                              LG::St("L_ui_purchase"));
    if (offer.Lasts()) UI_PopCom::me->AddPicture(offer.Picture(), offer.Title());
    UI_PopCom::me->AddItems(offer.IsPack() ? Rules::PackEntries(offer.PackContent())
                                           : std::vector{GoodsWithBonus(offer)});
    // The offer is captured by copy because the reference may be gone when the player presses OK.
    // The confirmed purchase is for one unit.
    UI_PopCom::me->OnOK(*this, [this, offer] { StartBuying(offer, 1); });
}

void UI_Store::BtnSearchAndOpenStoreHead(int storeLine, int inputCount)
{
    // A line that the table does not have is ignored without a message.
    if (const StoreOffer offer{StoreKind::diamond, storeLine}; offer.Exists()) CallWashPop(offer, inputCount);
}

void UI_Store::Call_BackendAPI(const StoreOffer& offer, const std::string& checkItemArr, int buyCount)
{
    const Json wanted = {{"rc_storeItemLine", std::to_string(offer._storItLine)},
                         {"rc_checkItemArr", checkItemArr},
                         {"rc_buyCount", std::to_string(buyCount)}};
    // Captures copies and not the page, so the answer is applied even if the store has been
    // destroyed in the meantime.
    const auto onAnswer = [offer, buyCount](const Json& answer) { Server_OverSet(answer, offer, buyCount); };
    BackendManager::me->Ask(offer.BuyFunction(), wanted, onAnswer,
                            {"链接失败！重新再试"});  // no connection, trying again
}

// ---- on the way

// The wait gets short again once the page has been closed for a while.
void UI_Store::RestHeapBuyCount()
{
    constexpr float _heapMaxTime = 4;
    // Time counts while the page is closed and opening does not reset it: 3 seconds closed, a
    // visit, then 1.5 more seconds pass the limit of 4.
    if (b_Opening || _heapBuyCount < 1) return;
    _heapTime += RealFrameTime();
    if (_heapTime <= _heapMaxTime) return;
    _heapTime = 0;
    _heapBuyCount = 0;
}

void UI_Store::StartBuying(const StoreOffer& offer, int count)
{
    // The wait panel opened here is closed by Server_OverSet, or by Server_Buy itself when it
    // gives up.
    UIManager::uiManager->CallWaitBuyPannle(true, LG::St("L_guanjiabuying"));
    StartRoutine(Server_Buy(offer, count));
}

// All waiting comes first: once the platform has the money, the backend hears of it at once.
Routine UI_Store::Server_Buy(StoreOffer offer, int count)
{
    constexpr int _heapBuyMax = 2;
    // Purchases in quick succession wait 1, 1 and 2.5 seconds, then start over, as the counter
    // goes 0, 1, 2, 0. The offer is a parameter by value because this routine outlives its caller.
    const bool b_third = _heapBuyCount >= _heapBuyMax;
    co_await Seconds(b_third ? 2.5f : 1);
    _heapBuyCount = b_third ? 0 : _heapBuyCount + 1;

    // The backend has to know of everything that the player pays with.
    SaveManager::me->ClearAndUpload_ReadyToServerCoins();
    co_await Until([] { return !SaveManager::b_upCoinDoing; });

    const std::string& productId = offer.Row().backendID;
    if (!offer.ForRealMoney() || !BackendManager::b_usePlatformIAP) {
        // No platform purchase took place, so the text "null" stands where its proof would go.
        Call_BackendAPI(offer, "null", count);
    } else if (productId.empty()) {
        // Without a product id no request goes out and no answer will come, so the wait panel has
        // to be closed here.
        LogError(std::to_string(offer._storItLine) + "行的BackendID 是 null 或者 Empty");  // no product id
        UIManager::uiManager->ForceCloseWaitBuy();
    } else {
        // The task counts a purchase when it is handed to the platform, before its outcome is
        // known.
        SaveManager::me->AddTaskMainAndSave(TaskType::purchaseCount);
        IAPPay::me->BuyProductID(offer, productId);
    }
}

// ---- the answer

static void ReceiveDiamonds(int diamonds, const StoreOffer& offer)
{
    // The key is asked for with some minutes of grace, so a bonus that ran out during the purchase
    // is still found. It is marked as used just when the backend really gave more than the table:
    // with a _count of 60, an answer of 120 marks it and one of 60 does not.
    const std::string counter = offer.DoubleKeyName(Rules::minutesOfPromise);
    if (diamonds > offer.Row()._count && !counter.empty()) SaveManager::me->SaveUseLocalCount(counter, 1);
    SaveManager::me->SetItemToLocal(Item::diamonds, diamonds, true);
    Rewards::PopUp({{Item::diamonds, diamonds}});
    AttributionManager::Attribution_MoneyBuyDiamond(diamonds);
}

static void ReceiveTalentChip(const Json& answer, const StoreOffer& offer)
{
    // The talent is booked before the check for the UI, so it is kept even when no prompt can be
    // shown.
    SaveManager::me->AddTalent(int(LenientInt(BackendManager::jsonStringToHashtable(answer), "talentKey")));
    if (!UIManager::uiManager) return;
    UIManager::uiManager->CallPrompt(UIManager::ReplaceF1(LG::St("L_huodehexin"), "[" + offer.Title() + "x1]]"),
                                     Prompt::stacked);
}

// The answer leaves out the role of this pack, so that it can be introduced.
static void FirstPayGetRole()
{
    // Without the popup there is nothing to introduce the role in, so it is simply added.
    if (!UI_PopShowItem::me) {
        SaveManager::me->AddRole(UI_Store::firstPackChKey);
        return;
    }
    UI_ChBag::Action_CreatRoleAndShow(UI_Store::firstPackChKey);
    UI_PopShowItem::me->b_haveFirstPackRole = true;
}

void UI_Store::Server_OverSet(const Json& answer, const StoreOffer& offer, int count)
{
    // Closed in the usual way it would stand over the rewards for a while.
    if (UIManager::uiManager) UIManager::uiManager->ForceCloseWaitBuy();
    // A refusal leaves before anything is marked, booked or reported.
    if (answer.is_null()) return Log("失败：返回为null");  // refused

    // Marked before the page is redrawn, because the cards and the piggy bank check in ShowBought
    // read Remaining().
    offer.MarkBought(count);
    if (offer.kind == StoreKind::rolePack) Log("获得礼包中内容" + TextOf(answer));  // what the pack held
    if (offer.kind == StoreKind::money)
        ReceiveDiamonds(int(LenientInt(answer)), offer);
    else if (offer.kind == StoreKind::tchip)
        ReceiveTalentChip(answer, offer);
    else
        ItemManager::CreatLocalAndShowMoreTypeItems(answer);
    if (offer.Row().giftPackType == GfitPackType::firstPayPack) FirstPayGetRole();
    ReadOwnership();

    // The page may be gone by now. Goods and ownership are already booked, so just the display is
    // skipped.
    if (me) me->ShowBought(offer);
    if (offer.kind == StoreKind::vipCard) AttributionManager::Attribution_MoneyBuyVIPCARD();
    AttributionManager::Attribution_MoneyBuyPack(offer.Row().giftPackType, offer._storItLine);
}

void UI_Store::ShowBought(const StoreOffer& offer)
{
    const GfitPackType kind = offer.Row().giftPackType;
    UI_PopBuy::me->CloseSet();
    RefreshHeads();
    if (kind == GfitPackType::offADPack) ShowTimeBoxes();
    if (mp_firstPay) mp_firstPay->CheckFirstPayPackShow();
    // Remaining() already includes this purchase, so 0 means that it was the last one.
    if (kind == GfitPackType::linkagePack && offer.Remaining() == 0) UI_PiggyBank::Ac_GetOverSet();
    if (kind == GfitPackType::passNormalPack || kind == GfitPackType::passHighPack) {
        UI_PassReward::action_RestBuyButton();
        UI_PassReward::action_ResetChildsStatus();
    }
    // Listeners are told last, when the cards and the popups already show the new state.
    bought.Call();
}

}  // namespace MyGame
