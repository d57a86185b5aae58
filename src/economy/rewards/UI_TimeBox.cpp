/*
 * Runs a box that can be claimed a limited number of times, for nothing, for an ad or for
 * diamonds. The remaining count in the save decides the price, and Init draws the box from it. A
 * tap works out the price again, settles it and ends in Claim, which asks the server. The answer
 * comes back to OverSet, which books the contents, lowers the count and draws the next price.
 */
#include "economy/rewards/UI_TimeBox.h"

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "economy/services/ADManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "rules/Store.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_GetWay.h"
#include "ui/popups/UI_PopCom.h"

namespace MyGame {

using namespace engine;

const Class<UI_TimeBox> UI_TimeBox::listed = Class<UI_TimeBox>("UI_TimeBox")
                                                 .Field("myTypeID", &UI_TimeBox::myTypeID)
                                                 .Field("tx_detail", &UI_TimeBox::tx_detail)
                                                 .Field("tx_needDiamond", &UI_TimeBox::tx_needDiamond)
                                                 .Field("tx_titie", &UI_TimeBox::tx_titie)
                                                 .Field("tx_canGetCount", &UI_TimeBox::tx_canGetCount)
                                                 .Field("btn_buy", &UI_TimeBox::btn_buy)
                                                 .Field("obj_AD", &UI_TimeBox::obj_AD)
                                                 .Field("obj_offMask", &UI_TimeBox::obj_offMask)
                                                 .Field("redPoint", &UI_TimeBox::redPoint);

constexpr int staminaWouldBeLost = 166;  // from here on

void UI_TimeBox::OnStarted()
{
    btn_buy->pressed.Add(*this, &UI_TimeBox::BuyBox);
    Init();
}

// ---- what it costs now

std::string& UI_TimeBox::Remaining() const
{
    // A missing entry starts at the full count, while an existing one is left alone. The result
    // refers to the entry itself, so assigning to it changes the saved data. The key for the gold
    // box is "ADBox_gold_noCDCountRemain".
    const std::string key = myTypeID + "_noCDCountRemain";
    return SaveManager::me->dic_saveTime_data.try_emplace(key, std::to_string(Rules::adBoxesPerDay)).first->second;
}

// Text that is not a number reads as 0, which makes the box used up.
int UI_TimeBox::RemainingCount() const { return std::atoi(Remaining().c_str()); }
int UI_TimeBox::NeedDiamonds() const { return Rules::DiamondsOfStaminaBox(RemainingCount()); }

UI_TimeBox::Price UI_TimeBox::NowPrice() const
{
    // Has to come first, or a used up box would still get a price.
    if (RemainingCount() <= 0) return Price::usedUp;
    if (myTypeID == "ADBox_tiliDiamond") return Price::diamonds;
    // The gold box is free while its count is untouched. After one claim the count is below the
    // full number, and the rest cost an ad.
    return myTypeID == "ADBox_gold" && RemainingCount() >= Rules::adBoxesPerDay ? Price::free : Price::ad;
}

void UI_TimeBox::Init()
{
    if (myTypeID == "ADBox_gold") {
        const SaveManager& player = *SaveManager::me;
        const int gold = Rules::GoldInBox(player.dataStoreDiamondM, player._NowOneMinutesGold());
        tx_titie->text = UIManager::ReplaceF1(LG::St("L_f1xiaoshisy"), std::to_string(Rules::hoursOfGoldBox));
        tx_canGetCount->text = "x" + UIManager::ToThousand(gold);
    }
    // One price drives all the parts below, so exactly one of the four looks is shown. Parts that
    // do not apply are emptied or hidden, since Init also runs over an earlier look.
    const Price price = NowPrice();
    tx_detail->text = price == Price::free ? LG::St("L_free") : "";
    tx_needDiamond->text = price == Price::diamonds ? "💎 " + std::to_string(NeedDiamonds()) : "";
    obj_AD->SetActive(price == Price::ad);
    obj_offMask->SetActive(price == Price::usedUp);
    redPoint->SetActive(price == Price::free);
    btn_buy->SetEnabled(price != Price::usedUp);
}

// ---- paying

void UI_TimeBox::BuyBox()
{
    switch (NowPrice()) {
        case Price::usedUp:
            // Init disables the button in this state, so this is a second guard that claims
            // nothing.
            return LogError("_remainNoCdCount <= 0");
        case Price::free:
            return Claim();
        case Price::ad:
            return BuyForAd();
        case Price::diamonds:
            return BuyForDiamonds();
    }
}

void UI_TimeBox::BuyForAd()
{
    ADManager::me->ShowRewardedVideo_Action(*this, [this] { Claim(); });
    SaveManager::me->AddTaskMainAndSave(TaskType::ADCount);
}

void UI_TimeBox::BuyForDiamonds()
{
    const auto& items = SaveManager::me->dic_HaveItems;
    // An item the player never had counts as 0. Too few diamonds leads to the ways of getting
    // them, and nothing is paid.
    if (ValueOr(items, Item::diamonds, 0) < NeedDiamonds()) return UI_GetWay::me->CallSetMe(Item::diamonds);
    // With 165 stamina the purchase goes through at once. From 166 on the player has to confirm
    // first, and without that nothing is paid or claimed.
    if (ValueOr(items, Item::stamina, 0) < staminaWouldBeLost) return PayAndClaim();
    UI_PopCom::me->CallPopCom(LG::St("L_tip_yichu"), LG::St("L_goumai"));
    UI_PopCom::me->OnOK(*this, [this] { PayAndClaim(); });
}

void UI_TimeBox::PayAndClaim()
{
    // The price depends on the remaining count, so it must be taken before OverSet lowers that
    // count.
    SaveManager::me->SetItemToLocal(Item::diamonds, NeedDiamonds(), false);
    Claim();
}

// ---- the box

void UI_TimeBox::Claim()
{
    UIManager::openWait = true;
    // The box may be gone when the answer arrives. The waiting screen is lifted in either case,
    // and the rest runs only if the box still exists.
    const auto onAnswer = [me = Ref(*this)](const Json& answer) {
        UIManager::openWait = false;
        if (me) me->OverSet(answer);
    };
    BackendManager::me->Ask("BuyADBox", {{"rc_typeID", myTypeID}}, onAnswer, {"链接失败！再次尝试", 4});
}

void UI_TimeBox::OverSet(const Json& answer)
{
    if (answer.is_null()) {
        Log("失败：返回为null");
        // A null answer counts as nothing left: no reward is booked, and Init then draws the box
        // as used up.
        Remaining() = "0";
        return Init();
    }
    if (myTypeID == "ADBox_tiliAD") SaveManager::me->AddTaskMainAndSave(TaskType::buyTiLi);
    ItemManager::CreatLocalAndShowMoreTypeItems(answer);
    // Lowered after an answer with contents, so asking alone uses up nothing. A count of 3 is
    // stored as "2", and the Init that follows shows the price for that count.
    Remaining() = std::to_string(RemainingCount() - 1);
    Init();
}

}  // namespace MyGame
