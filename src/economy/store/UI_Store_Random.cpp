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

// A player with no saved count has the full number for the day.
static int RefreshesLeft() { return SaveManager::me->SavedInt(StoreRefreshCount_Diamond, Rules::refreshesPerDay); }

// By the clock: while the device sleeps, no frame passes.
static int GetPassTime()
{
    const std::string& last = SaveManager::me->saveRandomStoreLastTime;
    // With no time saved yet, nothing counts as passed: the countdown shows its full length and no
    // renewal is asked for.
    return last.empty() ? 0 : SaveManager::me->SecondsSince(last);
}

void UI_Store::RefreshRandom()
{
    // Lets CountDown ask again once the new offers have run out.
    b_renewalAsked = false;
    gridRandom->DestroyChildren();
    int taken = 0;
    for (int line : SaveManager::me->list_RandomStoreLines) {
        const StoreOffer offer{StoreKind::random, line};
        // A line that does not exist is skipped without using up a place, so a later one can fill
        // it.
        if (taken == Rules::linesOfOffer || !offer.Exists()) continue;  // the account may be older than the table
        CreatHead(offer, *gridRandom);
        ++taken;
    }
    // Places left over get a placeholder: 4 usable lines out of 6 leave 2 of them.
    for (; taken < Rules::linesOfOffer; ++taken) storeHeadRandomNullMaskCach->Copy(gridRandom.Get()).SetActive(true);

    tx_refreshRemainCount->text = std::to_string(RefreshesLeft()) + "/" + std::to_string(Rules::refreshesPerDay);
    UIManager::SetImageGray(*btn_refreshRandomStore->Get<Image>(), RefreshesLeft() <= 0);
    btn_refreshRandomStore->Renew();  // a double tap pays once
    ShowTimeCountUpdate();
}

void UI_Store::CountDown()
{
    if (lockRefesh || !b_Opening) return;
    _coutTime += RealFrameTime();
    // The text is rewritten about once a second, while the expiry check below runs each frame.
    if (_coutTime > 1) ShowTimeCountUpdate();
    if (b_renewalAsked || GetPassTime() <= _maxTime) return;

    // Set before the request, because the time stays expired until the answer comes and the
    // following frames would each ask again.
    b_renewalAsked = true;
    Log("时间到了~~~开始获取数据！！！！！！！！！！");  // time is up, asking for new offers
    RefreshToServer(false);
}

void UI_Store::ShowTimeCountUpdate()
{
    _coutTime = 0;
    // Between expiry and the new offers the difference is negative, and the clamp holds the
    // display at zero.
    tx_countTime->text = UIManager::GetRealTime(float(std::max(_maxTime - GetPassTime(), 0)));
}

void UI_Store::RefreshToServer(bool isBuy)
{
    if (isBuy && SaveManager::me->Stock(Item::gold) <= _refreshCount)
        return UIManager::uiManager->CallPrompt(LG::St("L_needitemno"), Prompt::brief);
    if (isBuy && RefreshesLeft() <= 0) return;
    // CountDown has already returned while the lock is set, so this prompt is for a refresh asked
    // for in another way.
    if (lockRefesh) return UIManager::uiManager->CallPrompt(LG::St("L_tip_errcaozuopf"), Prompt::brief);

    UIManager::openWait = true;
    StartRoutine(Server_RefreshStore(isBuy));
}

// Touches the player's data and not the page. The backend's time and lines replace the old ones;
// gold and one refresh are taken just for a paid request, and not before this answer.
static void RefreshStore_OverSet(const Json& answer, bool isBuy)
{
    SaveManager& player = *SaveManager::me;
    const Json offer = BackendManager::jsonStringToHashtable(answer);
    player.saveRandomStoreLastTime = SaveManager::SlashTimeFixToDashTime(LenientText(offer, "lastTime"));
    player.list_RandomStoreLines.clear();
    for (const Json& line : Member(offer, "randomStoreItem"))
        player.list_RandomStoreLines.push_back(int(LenientInt(line)));
    if (!isBuy) return;

    // With 3 refreshes left, "2" is saved; the count does not go below 0.
    player.dic_saveTime_data[StoreRefreshCount_Diamond] = std::to_string(std::max(RefreshesLeft() - 1, 0));
    player.Pay({Item::gold, _refreshCount});
}

Routine UI_Store::Server_RefreshStore(bool isBuy)
{
    SaveManager::me->ClearAndUpload_ReadyToServerCoins();
    // The backend judges a paid refresh by the gold it knows of, so the upload has to be finished
    // first.
    co_await Until([] { return !SaveManager::b_upCoinDoing; });

    // Draws from what the booking step has stored. Just a renewal by the clock starts the lock, so
    // paid refreshes can follow one another.
    const auto show = [this, isBuy](const Json&) {
        RefreshRandom();
        if (!isBuy) StartRoutine(LockReferesh());
    };
    BackendManager::me->AskWaiting(*this, "RefreshStore",
                                   {{"rc_buyRefresh", isBuy ? "True" : "False"}, {"rc_type", "random"}},
                                   {.book = [isBuy](const Json& answer) { RefreshStore_OverSet(answer, isBuy); },
                                    .show = show,
                                    .refused = [] { Log("失败：返回为null"); },                  // no new offer
                                    .failed = [](const BackendError&) { Log("链接失败！"); }});  // no connection
}

Routine UI_Store::LockReferesh()
{
    // For 30 seconds CountDown rests and RefreshToServer turns requests away, which keeps a
    // renewal from being followed at once by another.
    lockRefesh = true;
    co_await Seconds(30);
    lockRefesh = false;
}

}  // namespace MyGame
