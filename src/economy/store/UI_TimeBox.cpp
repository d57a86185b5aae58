/*
 * Offers a box that can be claimed a limited number of times, for nothing, for an ad or for
 * diamonds. The number left is saved under RemainKey, and NowPrice derives the price from it and
 * from myTypeID. Init draws that price and BuyBox acts on it, so the label and the press follow
 * the same rule. The ways to pay meet in Claim, which asks the backend, books the answer and has
 * the box drawn again.
 */
#include "economy/store/UI_TimeBox.h"

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Tasks.h"
#include "economy/rewards/Rewards.h"
#include "economy/services/ADManager.h"
#include "economy/services/AttributionManager.h"
#include "economy/store/UI_Store.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "rules/Store.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_GetWay.h"

namespace MyGame {

using namespace engine;

const Class<UI_TimeBox> UI_TimeBox::listed = Class<UI_TimeBox>("UI_TimeBox")
                                                 .Field("myTypeID", &UI_TimeBox::myTypeID)
                                                 .Field("tx_detail", &UI_TimeBox::tx_detail)
                                                 .Field("tx_needDiamond", &UI_TimeBox::tx_needDiamond)
                                                 .Field("tx_titie", &UI_TimeBox::tx_titie)
                                                 .Field("tx_canGetCount", &UI_TimeBox::tx_canGetCount)
                                                 .Field("tx_remain", &UI_TimeBox::tx_remain)
                                                 .Field("btn_buy", &UI_TimeBox::btn_buy)
                                                 .Field("obj_AD", &UI_TimeBox::obj_AD)
                                                 .Field("diamondPrice", &UI_TimeBox::diamondPrice)
                                                 .Field("obj_offMask", &UI_TimeBox::obj_offMask)
                                                 .Field("redPoint", &UI_TimeBox::redPoint)
                                                 .Optional("redPoints_Out", &UI_TimeBox::redPoints_Out);

void UI_TimeBox::OnCreated() { btn_buy->pressed.Add(*this, &UI_TimeBox::BuyBox); }

// ---- what it costs now

int UI_TimeBox::RemainingCount() const { return SaveManager::me->SavedInt(RemainKey(), Rules::_maxNoCdCount); }
// The price depends on how many are left, so it can change after each claim.
int UI_TimeBox::NeedDiamonds() const { return Rules::DiamondsOfStaminaBox(RemainingCount()); }

// The order matters: a used-up box has no price, whatever its type. The gold box is free while its
// count is still full and costs an ad from the second claim on.
UI_TimeBox::Price UI_TimeBox::NowPrice() const
{
    if (RemainingCount() <= 0) return Price::usedUp;
    if (myTypeID == "ADBox_tiliDiamond") return Price::diamonds;
    return myTypeID == "ADBox_gold" && RemainingCount() >= Rules::_maxNoCdCount ? Price::free : Price::ad;
}

void UI_TimeBox::Init()
{
    // Writes the full count for a box that has none saved yet and leaves an existing count alone.
    SaveManager::me->dic_saveTime_data.try_emplace(RemainKey(), std::to_string(Rules::_maxNoCdCount));
    // The amount of gold is worked out from the diamond table. Without its first line, title and
    // amount keep what they had.
    if (myTypeID == "ADBox_gold" && StoreOffer{StoreKind::diamond, 1}.Exists()) {
        const SaveManager& player = *SaveManager::me;
        const int gold = Rules::GoldInBox(player.dataStoreDiamondM, player._NowOneMinutesGold());
        tx_titie->text = UIManager::ReplaceF1(LG::St("L_f1xiaoshisy"), std::to_string(Rules::hoursOfGoldBox));
        tx_canGetCount->text = "x" + UIManager::ToThousand(gold);
    }
    const Price price = NowPrice();
    tx_detail->text = price == Price::free ? LG::St("L_free") : "";
    tx_needDiamond->text = std::to_string(NeedDiamonds());
    tx_remain->text = std::to_string(RemainingCount());
    diamondPrice->SetActive(price == Price::diamonds);
    obj_AD->text = price == Price::ad ? LG::St(ADManager::ButtonTerm()) : "";
    obj_offMask->SetActive(price == Price::usedUp);
    redPoint->SetActive(price == Price::free);
    for (const Ref<Object>& point : redPoints_Out) point->SetActive(price == Price::free);
    // A used-up box cannot be pressed, so the usedUp case in BuyBox is reached just if the count
    // changed without a new Init.
    btn_buy->SetEnabled(price != Price::usedUp);
}

// ---- paying

void UI_TimeBox::BuyBox()
{
    switch (NowPrice()) {
        case Price::usedUp:
            return LogError("_remainNoCdCount <= 0");
        case Price::free:
            return Claim(0);
        case Price::ad:
            // Just the stamina box names an amount that could be lost; the gold box passes 0.
            return Rewards::AskIfLost(*this, myTypeID == "ADBox_tiliAD" ? Rules::staminaInBox : 0,
                                      ADManager::ButtonTerm(), [this] { BuyForAd(); });
        case Price::diamonds:
            return BuyForDiamonds();
    }
}

// The task counts an ad that is started, also when it is broken off.
void UI_TimeBox::BuyForAd()
{
    // Claim waits for the ad's callback, while the two calls below run as soon as the ad has been
    // asked for.
    ADManager::me->ShowRewardedVideo_Action(*this, [this] { Claim(0); });
    SaveManager::me->AddTaskMainAndSave(TaskType::ADCount);
    AttributionManager::Attribution_LookAD_TimeBox(myTypeID);
}

void UI_TimeBox::BuyForDiamonds()
{
    // Checked before the question, so the player is not asked to agree to something out of reach.
    if (!SaveManager::me->CanPay({Item::diamonds, NeedDiamonds()})) return UI_GetWay::me->CallSetMe(Item::diamonds);
    Rewards::AskIfLost(*this, Rules::staminaInBox, "L_goumai", [this] { Claim(NeedDiamonds()); });
}

// ---- the box

void UI_TimeBox::Claim(int diamonds)
{
    // The upload is started before Pay changes the local stock. The price is taken here without
    // waiting for the answer, and a refusal gives it back. Free and ad claims pass 0 and skip
    // both.
    if (diamonds > 0) {
        SaveManager::me->ClearAndUpload_ReadyToServerCoins();  // the backend takes the price from what it knows of
        SaveManager::me->Pay({Item::diamonds, diamonds});
    }
    // Holds copies of the id and the key instead of the box, so the reward is booked even if the
    // box is gone when the answer comes.
    const auto book = [id = myTypeID, key = RemainKey()](const Json& answer) {
        SaveManager& player = *SaveManager::me;
        if (id == "ADBox_tiliAD") player.AddTaskMainAndSave(TaskType::buyTiLi);
        ItemManager::CreatLocalAndShowMoreTypeItems(answer);
        player.dic_saveTime_data[key] = std::to_string(player.SavedInt(key, Rules::_maxNoCdCount) - 1);
    };
    // Runs on what has been booked: a gold box that was full now has one less and changes from
    // free to an ad.
    const auto show = [this](const Json&) {
        Init();
        UI_Store::me->CheckRedPoint_ADBox();
    };
    // Handles a box that may be gone by then, hence the checked Ref. The diamonds go back, and the
    // count is set to 0 whatever it was, so the box shows as used up and does not ask again.
    const auto refused = [box = Ref(*this), key = RemainKey(), diamonds] {
        Log("失败：返回为null");  // refused
        if (diamonds > 0) SaveManager::me->SetItemToLocal(Item::diamonds, diamonds, true);
        SaveManager::me->dic_saveTime_data[key] = "0";
        if (box) box->Init();
    };
    BackendManager::me->AskWaiting(*this, "BuyADBox", {{"rc_typeID", myTypeID}}, {book, show, refused, {}},
                                   {"链接失败！再次尝试", 4});  // no connection, trying again
}

}  // namespace MyGame
