// Buying something: the player agrees, the backend decides, its answer is applied here.
#include <utility>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "economy/rewards/Rewards.h"
#include "economy/rewards/UI_PassReward.h"
#include "economy/services/IAPPay.h"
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

void UI_Store::CallWashPop(const StoreOffer& offer, int count)
{
    if (!offer.CanPay(1)) return UI_GetWay::me->CallSetMe(offer.Row()._needItem);
    if (offer.CanChooseCount()) return UI_PopBuy::me->CallPopBuy(offer, count);
    Buy(offer, count);
}

void UI_Store::BtnSearchAndOpenStoreHead(int storeLine, int inputCount)
{
    CallWashPop({"diamond", storeLine}, inputCount);
}

void UI_Store::Buy(const StoreOffer& offer, int count)
{
    if (offer.ForRealMoney() && BackendManager::b_closePurchase)
        return UIManager::uiManager->CallPrompt(LG::St("L_needitemno"), Prompt::brief);
    if (!offer.CanPay(count)) {
        UI_GetWay::me->CallSetMe(offer.Row()._needItem);
        return UIManager::uiManager->CallPrompt(LG::St("L_needitemno"), Prompt::brief);
    }
    if (!offer.ForRealMoney()) return StartBuying(offer, count);
    if (BackendManager::b_usePlatformIAP) return PayOnPlatform(offer, count);

    // Nothing is charged without a platform's store, and players should know before they press.
    const std::string text = UIManager::ReplaceF1(LG::St("L_ui_noMoneyTaken"), offer.Title());
    UI_PopCom::me->CallPopCom(UIManager::ReplaceF2(text, offer.Price()), LG::St("L_goumai"), LG::St("L_ui_purchase"));
    UI_PopCom::me->OnOK(*this, [this, offer, count] { StartBuying(offer, count); });
}

void UI_Store::PayOnPlatform(const StoreOffer& offer, int count)
{
    UIManager::uiManager->CallWaitBuyPannle(true, LG::St("L_guanjiabuying"));
    SaveManager::me->AddTaskMainAndSave(TaskType::purchaseCount);
    IAPPay::me->BuyProductID(offer.Row().backendID, [this, offer, count] { StartBuying(offer, count); });
}

void UI_Store::StartBuying(const StoreOffer& offer, int count)
{
    UIManager::uiManager->CallWaitBuyPannle(true, LG::St("L_guanjiabuying"));
    StartRoutine(Server_Buy(offer, count));
}

Routine UI_Store::Server_Buy(StoreOffer offer, int count)
{
    const bool b_third = _heapBuyCount >= 2;
    co_await Seconds(b_third ? 2.5f : 1);
    _heapBuyCount = b_third ? 0 : _heapBuyCount + 1;

    // The backend has to know of everything that the player pays with.
    SaveManager::me->ClearAndUpload_ReadyToServerCoins();
    co_await Until([] { return !SaveManager::b_upCoinDoing; });

    const Json wanted = {{"rc_storeItemLine", std::to_string(offer._storItLine)},
                         {"rc_checkItemArr", "null"},
                         {"rc_buyCount", std::to_string(count)}};
    const auto onAnswer = [me = Ref(*this), offer, count](const Json& answer) {
        if (me) me->Server_OverSet(answer, offer, count);
    };
    BackendManager::me->Ask(offer.BuyFunction(), wanted, onAnswer, {"链接失败！重新再试"});
}

// The answer leaves out the role of this pack, so that it can be introduced.
static void ShowFirstPayRole(const StoreOffer& offer)
{
    for (const RoleCount& role : Rules::ReadPack(SaveManager::me->dataPackM[offer.Row()._line].id).roles)
        UI_ChBag::Action_CreatRoleAndShow(role.role);
    UI_PopShowItem::me->b_haveFirstPackRole = true;
}

void UI_Store::Server_OverSet(const Json& answer, const StoreOffer& offer, int count)
{
    UIManager::uiManager->ForceCloseWaitBuy();
    if (answer.is_null()) return Log("失败：返回为null");

    UI_PopBuy::me->CloseSet();
    offer.MarkBought(count);
    if (offer.typeName == "money") {
        const int diamonds = int(LenientInt(answer));
        SaveManager::me->SetItemToLocal(Item::diamonds, diamonds, true);
        Rewards::PopUp({{Item::diamonds, diamonds}});
    } else {
        ItemManager::CreatLocalAndShowMoreTypeItems(answer);
    }
    if (offer.Row().giftPackType == GfitPackType::firstPayPack) ShowFirstPayRole(offer);
    RefreshHeads();
    UI_PassReward::action_ResetChildsStatus();
    bought.Call();
}

// The wait gets short again once the page has been closed for a while.
void UI_Store::RestHeapBuyCount()
{
    constexpr float calm = 4;
    _heapTime = b_Opening ? 0 : _heapTime + RealFrameTime();
    if (_heapTime > calm) _heapBuyCount = 0;
}

}  // namespace MyGame
