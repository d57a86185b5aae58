#include "economy/store/UI_Store.h"

#include <algorithm>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "economy/rewards/UI_PassReward.h"
#include "economy/store/UI_StoreHead.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Text.h"
#include "ui/UIManager.h"
#include "ui/lobby/UI_GoldExpPannel.h"

namespace MyGame {

using namespace engine;

Ref<UI_Store> UI_Store::me;
bool UI_Store::b_Opening = false;

const Class<UI_Store> UI_Store::listed =
    Class<UI_Store>("UI_Store")
        .Static("me", &UI_Store::me)
        .Static("b_Opening", &UI_Store::b_Opening)
        .Field("storeHeadCach", &UI_Store::storeHeadCach)
        .Field("storeMallHeadCach", &UI_Store::storeMallHeadCach)
        .Field("storeHeadRandomNullMaskCach", &UI_Store::storeHeadRandomNullMaskCach)
        .Field("parts", &UI_Store::parts)
        .Field("gridRandom", &UI_Store::gridRandom)
        .Field("gridDiamond", &UI_Store::gridDiamond)
        .Field("gridMoney", &UI_Store::gridMoney)
        .Field("gridPack", &UI_Store::gridPack)
        .Field("gridSpecial", &UI_Store::gridSpecial)
        .Field("gridChapterPack", &UI_Store::gridChapterPack)
        .Field("goldOffers", &UI_Store::goldOffers)
        .Field("diamondOffers", &UI_Store::diamondOffers)
        .Field("tx_countTime", &UI_Store::tx_countTime)
        .Field("tx_refreshRemainCount", &UI_Store::tx_refreshRemainCount)
        .Field("btn_refreshRandomStore", &UI_Store::btn_refreshRandomStore)
        .Operation("CallMeSet", &UI_Store::CallMeSet)
        .Operation("CloseMeSet", &UI_Store::CloseMeSet)
        .Operation("BtnShowPart", &UI_Store::BtnShowPart)
        .Operation("BtnRefresh", &UI_Store::BtnRefresh);

void UI_Store::OnCreated()
{
    me = *this;
    b_Opening = false;
    UI_PassReward::Action_BuyPass.Bind(*this, [this](GfitPackType pass) {
        for (const StoreOffer& pack : StoreOffer::PacksOf(pass)) CallWashPop(pack);
    });
}

void UI_Store::OnStarted()
{
    if (!SaveManager::me->storeDataGetOver) return LogError("没有store数据！");
    StartRoutine(CreatHeadsIE());
}

void UI_Store::OnFrame()
{
    ShowTimeCountUpdate();
    RestHeapBuyCount();
}

void UI_Store::CallMeSet()
{
    b_Opening = true;
    RefreshHeads();
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    ItemManager::me->goldExpCom->Show_Gold_Diamond(true);
}

void UI_Store::CloseMeSet()
{
    b_Opening = false;
    UIManager::uiManager->SetClosePannel(*object);
    ItemManager::me->goldExpCom->Show_Gold_Diamond(false);
}

// ==== cards

UI_StoreHead& UI_Store::CreatHead(const StoreOffer& offer, Object& parent)
{
    const bool b_pack = offer.typeName == "giftPack" || offer.typeName == "rolePack" || offer.typeName == "vipCard";
    Object& card = (b_pack ? storeMallHeadCach : storeHeadCach)->object->Copy(&parent);
    card.SetActive(true);
    UI_StoreHead& head = *card.Get<UI_StoreHead>();
    head.SetMe(offer);
    return head;
}

// Spread over several frames, so that none of them stalls.
Routine UI_Store::CreatHeadsIE()
{
    constexpr float pause = 0.04f;
    RefreshRandom();
    co_await Seconds(pause);

    constexpr int shownDiamondLines = 4;  // the others are sold where they are needed
    for (int line = 0; line < std::min(StoreOffer::LinesOf("diamond"), shownDiamondLines); ++line)
        CreatHead({"diamond", line}, *gridDiamond);
    co_await Seconds(pause);

    for (int line = 0; line < StoreOffer::LinesOf("money"); ++line) CreatHead({"money", line}, *gridMoney);
    co_await Seconds(pause);

    CreatPacks();
    co_await Seconds(pause);

    CreatHead({"diamond", 1}, *goldOffers);
    CreatHead({"diamond", 2}, *goldOffers);
    CreatHead({"money", 1}, *diamondOffers);
    CreatHead({"money", 4}, *diamondOffers);
}

void UI_Store::CreatPacks()
{
    for (int line = 0; line < StoreOffer::LinesOf("giftPack"); ++line) {
        const StoreOffer pack{"giftPack", line};
        if (const Ref<Object> grid = GridOf(pack.Row().giftPackType)) CreatHead(pack, *grid);
    }
    for (int line = 0; line < StoreOffer::LinesOf("vipCard"); ++line) CreatHead({"vipCard", line}, *gridSpecial);
    RefreshHeads();
}

// The others are offered elsewhere: with a role, with the pass, after the first payment.
Ref<Object> UI_Store::GridOf(GfitPackType kind) const
{
    switch (kind) {
        case GfitPackType::foreverPack:
        case GfitPackType::dayPack:
        case GfitPackType::weekPack:
            return gridPack;
        case GfitPackType::offADPack:
        case GfitPackType::linkagePack:
            return gridSpecial;
        case GfitPackType::chapterPack:
            return gridChapterPack;
        default:
            return nullptr;
    }
}

void UI_Store::RefreshHeads()
{
    for (const Ref<Object>& place :
         {gridRandom, gridDiamond, gridMoney, gridPack, gridSpecial, gridChapterPack, goldOffers, diamondOffers})
        for (const Ref<UI_StoreHead>& head : place->GetAllBelow<UI_StoreHead>(true)) head->Refresh();
    ShowLinkagePacks();

    bool b_chapterPack = false;
    for (const Ref<UI_StoreHead>& head : gridChapterPack->GetAllBelow<UI_StoreHead>(true)) {
        head->object->SetActive(head->offer.IsOpen());
        b_chapterPack |= head->offer.IsOpen();
    }
    gridChapterPack->Parent()->SetActive(b_chapterPack);
}

// "a=0", "a=1", "a=2": of each chain only the first that is left, or the last one, sold out.
void UI_Store::ShowLinkagePacks()
{
    std::map<std::string, Ref<UI_StoreHead>> shown;
    for (const Ref<UI_StoreHead>& head : gridSpecial->GetAllBelow<UI_StoreHead>(true)) {
        if (head->offer.Row().giftPackType != GfitPackType::linkagePack) continue;
        const std::string& linkage = head->offer.Row().linkageID;
        Ref<UI_StoreHead>& first = shown[linkage.substr(0, linkage.find('='))];
        if (!first || first->offer.Remaining() == 0) first = head;
        head->object->SetActive(false);
    }
    for (const auto& [chain, head] : shown) head->object->SetActive(true);
}

// ==== the parts of the page

void UI_Store::BtnShowPart(Ref<Object> part)
{
    const Object& strip = *parts->Content();
    const float room = strip.Size().x - parts->Viewport()->Size().x;
    const float left = strip.ToLocal(part->Position()).x - part->Size().x * part->GetRect().pivot.x +
                       strip.Size().x * strip.GetRect().pivot.x;
    StopRoutine(co_scroll);
    co_scroll = StartRoutine(ScrollIE(room > 0 ? std::clamp(left / room, 0.f, 1.f) : 0));
}

Routine UI_Store::ScrollIE(float goal)
{
    constexpr float seconds = 0.25f;
    const float start = parts->Position();
    for (float passed = 0; passed < seconds; passed += RealFrameTime()) {
        parts->SetPosition(start + (goal - start) * passed / seconds);
        co_await NextFrame();
    }
    parts->SetPosition(goal);
}

}  // namespace MyGame
