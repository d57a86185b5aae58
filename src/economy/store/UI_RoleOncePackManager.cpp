#include "economy/store/UI_RoleOncePackManager.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "economy/store/UI_Store.h"
#include "economy/store/UI_StoreHead.h"
#include "engine/core/Class.h"
#include "engine/ui/Text.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Callback<int> UI_RoleOncePackManager::Ac_CallRolePackPop;

const Class<UI_RoleOncePackManager> UI_RoleOncePackManager::listed =
    Class<UI_RoleOncePackManager>("UI_RoleOncePackManager")
        .Field("gridRolePack", &UI_RoleOncePackManager::gridRolePack)
        .Field("btn_rolePack", &UI_RoleOncePackManager::btn_rolePack)
        .Field("tx_time", &UI_RoleOncePackManager::tx_time)
        .Operation("BtnCallMe", &UI_RoleOncePackManager::BtnCallMe)
        .Operation("BtnClose", &UI_RoleOncePackManager::BtnClose);

constexpr int offeredFor = 2880;  // minutes

static std::vector<int> PacksOfRole(int chKey)
{
    const std::string& lines = SaveManager::me->dataTankM[chKey].packLines;
    return lines.empty() || lines == "0" ? std::vector<int>() : UIManager::StringToIntList(lines);
}

struct RoleOffer {
    std::vector<int> lines;
    int minutesLeft = 0;
};

// What can still be bought, by the order of the roles.
static std::vector<RoleOffer> RoleOffers()
{
    std::vector<RoleOffer> offers;
    const std::string now = SaveManager::me->GetNowJetTime();
    for (const auto& [chKey, since] : SaveManager::me->dic_ChKey_firstGetDate) {
        const RoleOffer offer{PacksOfRole(chKey), offeredFor - SaveManager::TwoDifferTimeMinutes(since, now)};
        const auto b_left = [](int line) { return StoreOffer{"rolePack", line}.Remaining() > 0; };
        if (offer.minutesLeft >= 0 && std::ranges::any_of(offer.lines, b_left)) offers.push_back(offer);
    }
    return offers;
}

void UI_RoleOncePackManager::OnCreated() { Ac_CallRolePackPop.Bind(*this, &UI_RoleOncePackManager::CreatAndCallPop); }

void UI_RoleOncePackManager::OnStarted()
{
    UI_Store::me->bought.Add(*this, &UI_RoleOncePackManager::ResetMe);
    ResetMe();
}

void UI_RoleOncePackManager::BtnCallMe()
{
    std::vector<int> lines;
    for (const RoleOffer& offer : RoleOffers()) std::ranges::copy(offer.lines, std::back_inserter(lines));
    Open(lines);
}

void UI_RoleOncePackManager::CreatAndCallPop(int chKey)
{
    ResetMe();
    if (const std::vector<int> lines = PacksOfRole(chKey); !lines.empty()) Open(lines);
}

void UI_RoleOncePackManager::Open(const std::vector<int>& lines)
{
    gridRolePack->DestroyChildren();
    for (int line : lines) UI_Store::me->CreatHead({"rolePack", line}, *gridRolePack);
    UIManager::RestGrid(*gridRolePack);
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

void UI_RoleOncePackManager::BtnClose() { UIManager::uiManager->SetClosePannel(*object); }

void UI_RoleOncePackManager::ResetMe()
{
    for (const Ref<UI_StoreHead>& head : gridRolePack->GetAllBelow<UI_StoreHead>(true)) head->Refresh();
    const std::vector<RoleOffer> offers = RoleOffers();
    btn_rolePack->SetActive(!offers.empty());
    if (!offers.empty()) tx_time->text = SaveManager::MinutesReturnDateNoMin(offers[0].minutesLeft);
}

}  // namespace MyGame
