/*
 * Offers the packs that came with the player's roles and drops them when their time is up. ResetMe
 * rebuilds the list of lines and the map of arrival dates from the account; it runs about once a
 * minute, after purchases and before the window opens. Open then turns a list of lines into cards
 * made by UI_Store. The dates have to be fresh before Open, as it takes the countdown of a card
 * from them.
 */
#include "economy/store/UI_RoleOncePackManager.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "data/Roles.h"
#include "economy/store/UI_Store.h"
#include "economy/store/UI_StoreHead.h"
#include "economy/store/UI_TimeTextShow.h"
#include "engine/core/Class.h"
#include "engine/text/Times.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Callback<int> UI_RoleOncePackManager::Ac_CallRolePackPop;

const Class<UI_RoleOncePackManager> UI_RoleOncePackManager::listed =
    Class<UI_RoleOncePackManager>("UI_RoleOncePackManager")
        .Field("gridRolePack", &UI_RoleOncePackManager::gridRolePack)
        .Field("btn_rolePack", &UI_RoleOncePackManager::btn_rolePack)
        .Field("tx_time", &UI_RoleOncePackManager::tx_time)
        .Field("im_role", &UI_RoleOncePackManager::im_role)
        .Field("tx_role", &UI_RoleOncePackManager::tx_role)
        .Operation("BtnCallMe", &UI_RoleOncePackManager::BtnCallMe)
        .Operation("BtnClose", &UI_RoleOncePackManager::BtnClose);

constexpr int offeredFor = 2880;  // minutes

// Lines that the backend did not send are left out.
static std::vector<int> PacksOfRole(int chKey)
{
    const std::string& cell = SaveManager::me->dataTankM[chKey].packLines;
    // An empty cell and a 0 both mean that the role has no packs.
    if (cell.empty() || cell == "0") return {};
    std::vector<int> lines = UIManager::StringToIntList(cell);
    std::erase_if(lines, [](int line) { return !StoreOffer{StoreKind::rolePack, line}.Exists(); });
    return lines;
}

void UI_RoleOncePackManager::BtnCallMe()
{
    ResetMe();
    if (!creatLineList.empty()) Open(creatLineList);
}

void UI_RoleOncePackManager::BtnClose()
{
    gridRolePack->DestroyChildren();
    UIManager::uiManager->SetClosePannel(*object);
}

bool UI_RoleOncePackManager::B_PackIsBuyOver(int _storeLine)
{
    return StoreOffer{StoreKind::rolePack, _storeLine}.Remaining() == 0;
}

std::string UI_RoleOncePackManager::Get48HourOverTime(int _storeLine) const
{
    DateTime since;
    // The line must be in the map that the last ResetMe filled, since at() throws for any other.
    // An arrival on the 1st at 10:00 gives the 3rd at 10:00.
    ReadTime(storeLine_roleGetDate.at(_storeLine), since);
    return PrintTime(since + offeredFor * DateTime::minute);
}

void UI_RoleOncePackManager::OnCreated() { Ac_CallRolePackPop.Bind(*this, &UI_RoleOncePackManager::CreatAndCallPop); }

void UI_RoleOncePackManager::OnStarted()
{
    UI_Store::me->bought.Add(*this, [this] {
        for (const Ref<UI_StoreHead>& head : gridRolePack->GetAllBelow<UI_StoreHead>(true)) head->Refresh();
        ResetMe();
    });
    StartRoutine(AwakeSetIE());
}

Routine UI_RoleOncePackManager::AwakeSetIE()
{
    // The periodic refresh starts after the store has built its cards; if that does not happen,
    // this routine stays here.
    co_await Until([] { return UI_Store::b_awakeCreatOver; });
    co_await Seconds(2);
    while (true) {
        ResetMe();
        co_await Seconds(60);
    }
}

void UI_RoleOncePackManager::ResetMe()
{
    const std::string now = SaveManager::me->GetNowJetTime();
    creatLineList.clear();
    storeLine_roleGetDate.clear();
    for (const auto& [chKey, since] : SaveManager::me->dic_ChKey_firstGetDate) {
        const std::vector<int> lines = PacksOfRole(chKey);
        // all_of is true for an empty list, so this also skips roles without packs. One pack still
        // to be had keeps all lines of its role. At 2880 minutes the offer still stands, at 2881
        // it is gone.
        if (std::ranges::all_of(lines, B_PackIsBuyOver) || SaveManager::TwoDifferTimeMinutes(since, now) > offeredFor)
            continue;
        // A line that two roles share is listed once, with the date of the role visited first.
        for (int line : lines)
            if (storeLine_roleGetDate.try_emplace(line, since).second) creatLineList.push_back(line);
    }

    btn_rolePack->SetActive(!creatLineList.empty());
    if (creatLineList.empty()) return;
    tx_time->text = SaveManager::TimeLeft(SaveManager::me->MinutesUntil(Get48HourOverTime(creatLineList[0])));
}

void UI_RoleOncePackManager::CreatAndCallPop(int chKey)
{
    ResetMe();
    // Takes the role's own lines and not creatLineList, so packs already bought or out of time are
    // laid out too.
    if (const std::vector<int> lines = PacksOfRole(chKey); !lines.empty()) Open(lines);
}

void UI_RoleOncePackManager::Open(const std::vector<int>& lines)
{
    gridRolePack->DestroyChildren();
    for (int line : lines) {
        const UI_StoreHead& head = UI_Store::me->CreatHead({StoreKind::rolePack, line}, *gridRolePack);
        // A line without a date has no running offer and gets no countdown; asking for its end
        // would throw.
        if (storeLine_roleGetDate.contains(line))
            head.timeText->AwakeSet(GfitPackType::rolePack, Get48HourOverTime(line));
    }
    for (int chKey = 0; chKey < SaveManager::me->dataTankM.Count() && !lines.empty(); ++chKey) {
        if (!std::ranges::count(PacksOfRole(chKey), lines[0])) continue;
        im_role->sprite = UIManager::GetRoleSprite3D_ChKey(chKey);
        tx_role->text = LG::St(SaveManager::me->dataTankM[chKey].name);
    }
    UIManager::RestGrid(*gridRolePack);
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

}  // namespace MyGame
