// Six offers that change twice a day, or for gold.
#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "economy/store/UI_Store.h"
#include "engine/core/Clock.h"
#include "engine/text/Json.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "rules/Store.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

constexpr int _maxTime = Rules::secondsOfOffer;
constexpr int _refreshCount = Rules::goldOfRefresh;
constexpr const char* StoreRefreshCount_Diamond = "storeRefreshCount_Diamond";

static int RefreshesLeft() { return SaveManager::me->SavedInt(StoreRefreshCount_Diamond, Rules::refreshesPerDay); }

void UI_Store::RefreshRandom()
{
    constexpr size_t slots = 6;
    gridRandom->DestroyChildren();
    const std::vector<int>& offered = SaveManager::me->list_RandomStoreLines;
    for (size_t slot = 0; slot < slots; ++slot) {
        if (slot < offered.size())
            CreatHead({"random", offered[slot]}, *gridRandom);
        else
            storeHeadRandomNullMaskCach->Copy(gridRandom.Get()).SetActive(true);
    }

    tx_refreshRemainCount->text = std::to_string(RefreshesLeft()) + "/" + std::to_string(Rules::refreshesPerDay);
    UIManager::SetImageGray(*btn_refreshRandomStore->Get<Image>(), RefreshesLeft() <= 0);
}

void UI_Store::ShowTimeCountUpdate()
{
    _coutTime += RealFrameTime();
    if (!b_Opening || lockRefesh || _coutTime < 1) return;

    _coutTime = 0;
    const int passed = SaveManager::me->SecondsSince(SaveManager::me->saveRandomStoreLastTime);
    tx_countTime->text = UIManager::GetRealTime(float(std::max(_maxTime - passed, 0)));
    if (passed > _maxTime) RefreshToServer(false);
}

void UI_Store::BtnRefresh() { RefreshToServer(true); }

void UI_Store::RefreshToServer(bool isBuy)
{
    if (isBuy && SaveManager::me->Stock(Item::gold) <= _refreshCount)
        return UIManager::uiManager->CallPrompt(LG::St("L_needitemno"), Prompt::brief);
    if (isBuy && RefreshesLeft() <= 0) return;
    if (lockRefesh) return UIManager::uiManager->CallPrompt(LG::St("L_tip_errcaozuopf"), Prompt::brief);

    UIManager::openWait = true;
    StartRoutine(Server_RefreshStore(isBuy));
}

Routine UI_Store::Server_RefreshStore(bool isBuy)
{
    if (!isBuy) {  // not again at once, whatever the answer
        lockRefesh = true;
        Delay(30, [this] { lockRefesh = false; });
    }
    SaveManager::me->ClearAndUpload_ReadyToServerCoins();
    co_await Until([] { return !SaveManager::b_upCoinDoing; });

    const auto onAnswer = [me = Ref(*this), isBuy](const Json& answer) {
        UIManager::openWait = false;
        if (answer.is_null()) return Log("失败：返回为null");
        if (me) me->RefreshStore_OverSet(answer, isBuy);
    };
    const auto onFailure = [](const BackendError&) {
        UIManager::openWait = false;
        Log("链接失败！");
    };
    BackendManager::me->AskOnce("RefreshStore", {{"rc_buyRefresh", isBuy ? "True" : "False"}, {"rc_type", "random"}},
                                onAnswer, onFailure);
}

void UI_Store::RefreshStore_OverSet(const Json& answer, bool isBuy)
{
    SaveManager& player = *SaveManager::me;
    const Json offer = BackendManager::jsonStringToHashtable(answer);
    player.saveRandomStoreLastTime = SaveManager::SlashTimeFixToDashTime(LenientText(offer, "lastTime"));
    player.list_RandomStoreLines.clear();
    for (const Json& line : Member(offer, "randomStoreItem"))
        player.list_RandomStoreLines.push_back(int(LenientInt(line)));

    if (isBuy) {
        player.dic_saveTime_data[StoreRefreshCount_Diamond] = std::to_string(std::max(RefreshesLeft() - 1, 0));
        player.SetItemToLocal(Item::gold, _refreshCount, false);
    }
    RefreshRandom();
}

}  // namespace MyGame
