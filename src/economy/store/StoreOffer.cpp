#include "economy/store/StoreOffer.h"

#include <algorithm>
#include <span>

#include "account/player/SaveManager.h"
#include "economy/store/UI_StoreExchangeRate.h"
#include "rules/Store.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

struct StoreType {
    const char* name;
    const char* buyFunction;
    std::span<const StoreItemDataClass> (*lines)(const SaveManager&);
};

static const StoreType types[] = {
    {"random", "BuyRandomStoreItem",
     [](const SaveManager& player) { return std::span(player.dataStoreM.Table().Rows); }},
    {"diamond", "BuyDiamondStoreItem",
     [](const SaveManager& player) { return std::span(player.dataStoreDiamondM.Table().Rows); }},
    {"money", "MoneyBuyDiamond",
     [](const SaveManager& player) { return std::span(player.dataStoreMoneyM.Table().Rows); }},
    {"vipCard", "BuyVIPCard", [](const SaveManager& player) { return std::span(player.ArrDataStoreVIPCard); }},
    {"rolePack", "MoneyBuyRolePack",
     [](const SaveManager& player) { return std::span(player.ArrDataStoreRoleGiftPack); }},
    {"giftPack", "MoneyBuyPack", [](const SaveManager& player) { return std::span(player.ArrDataStoreGiftPack); }},
};

static const StoreType& TypeOf(const std::string& typeName)
{
    const auto type = std::ranges::find(types, typeName, &StoreType::name);
    return type == std::end(types) ? *std::prev(std::end(types)) : *type;
}

int StoreOffer::LinesOf(const std::string& typeName) { return int(TypeOf(typeName).lines(*SaveManager::me).size()); }
const StoreItemDataClass& StoreOffer::Row() const { return TypeOf(typeName).lines(*SaveManager::me)[_storItLine]; }
const char* StoreOffer::BuyFunction() const { return TypeOf(typeName).buyFunction; }

// ---- what players read

static int HoursOfGold(const StoreOffer& offer)
{
    return offer.typeName == "diamond" ? Rules::HoursOfGold(offer._storItLine) : 0;
}

static bool IsPack(const StoreOffer& offer) { return offer.typeName == "giftPack" || offer.typeName == "rolePack"; }

std::string StoreOffer::Title() const
{
    if (const int hours = HoursOfGold(*this))
        return UIManager::ReplaceF1(LG::St("L_f1xiaoshisy"), std::to_string(hours));
    const std::string count = typeName == "money" ? std::to_string(Row()._count) + " " : "";
    return count + LG::St(Row().name);
}

// Whoever buys wants to know exactly, as long as there is room for it.
static std::string CountText(int64_t count)
{
    return count < 10000 ? std::to_string(count) : UIManager::ToThousand(int(count));
}

std::vector<std::pair<std::string, std::string>> StoreOffer::Contents() const
{
    const StoreItemDataClass& row = Row();
    if (!IsPack(*this)) {
        constexpr const char* kinds[] = {"", "r", "t"};
        const int count = row._count + SaveManager::me->_NowOneMinutesGold() * 60 * HoursOfGold(*this);
        return {{kinds[size_t(row.type)] + std::to_string(row._line), CountText(count)}};
    }

    const Goods goods = Rules::ReadPack(SaveManager::me->dataPackM[row._line].id);
    std::vector<std::pair<std::string, std::string>> contents;
    for (const RoleCount& role : goods.roles)
        contents.emplace_back("r" + std::to_string(role.role), std::to_string(role.count));
    for (const ItemCount& item : goods.items) contents.emplace_back(std::to_string(item.item), CountText(item.count));
    for (int talent : goods.talents) contents.emplace_back("t" + std::to_string(talent), "1");
    return contents;
}

std::string StoreOffer::Price() const
{
    const StoreItemDataClass& row = Row();
    if (row._needCount <= 0) return LG::St("L_free");
    if (row._needItem == Item::realMoney) return UI_StoreExchangeRate::GetExchangeRatePrice(row._needCount);
    return std::to_string(row._needCount);
}

// ---- what the player may buy

bool StoreOffer::ForRealMoney() const { return Row()._needItem == Item::realMoney && Row()._needCount > 0; }

bool StoreOffer::CanChooseCount() const
{
    return typeName == "diamond" && Row()._needItem != Item::realMoney && Row()._needCount > 0;
}

bool StoreOffer::CanPay(int count) const
{
    const StoreItemDataClass& row = Row();
    return row._needItem == Item::realMoney || row._needCount <= 0 ||
           SaveManager::me->Stock(row._needItem) >= int64_t(row._needCount) * count;
}

bool StoreOffer::IsOpen() const
{
    return Row()._needUserLv < 1 || SaveManager::me->GetNowXHMyMaxLayer() >= Row()._needUserLv;
}

int StoreOffer::Remaining() const
{
    const SaveManager& player = *SaveManager::me;
    if (typeName == "random") return int(std::ranges::count(player.list_RandomStoreLines, _storItLine));
    if (typeName == "vipCard") return !player.has_vipCardData.contains(_storItLine);

    const StoreItemDataClass& row = Row();
    const std::string limit(typeName == "rolePack" ? "rolePack" : Rules::LimitType(row.giftPackType));
    const auto packs = player.dic_GiftPackLimitStoreLine_Remain.find(limit);
    const bool b_known = packs != player.dic_GiftPackLimitStoreLine_Remain.end() && packs->second.contains(_storItLine);
    if (typeName == "rolePack") return !b_known;  // only those that were bought are listed
    if (row.giftPackType == GfitPackType::firstPayPack) return player.GetUseLocalCount("firstPay") == 0;

    if (row._buyLimit < 1) return unlimited;
    if (typeName == "diamond") return ValueOr(player.dic_DiaLimitStoreLine_Remain, _storItLine, 0);
    return b_known ? packs->second.at(_storItLine) : 0;
}

std::string StoreOffer::DoubleKeyName() const
{
    if (typeName != "money") return "";
    const SaveManager& player = *SaveManager::me;
    std::vector<Rules::SpecialDay> days;
    for (const std::string& start : player.hasSpecialHoliday.DiamondDoubledDay)
        days.push_back({start, -SaveManager::TwoDifferTimeMinutes(player.serverNowTime, start)});
    return Rules::FirstTimeCounter(Row()._count, days, player.dic_SaveUse_Count);
}

std::vector<StoreOffer> StoreOffer::PacksOf(GfitPackType kind)
{
    std::vector<StoreOffer> packs;
    for (int line = 0; line < LinesOf("giftPack"); ++line)
        if (const StoreOffer pack{"giftPack", line}; pack.Row().giftPackType == kind) packs.push_back(pack);
    return packs;
}

bool StoreOffer::Owns(GfitPackType kind)
{
    return std::ranges::any_of(PacksOf(kind), [](const StoreOffer& pack) { return pack.Remaining() == 0; });
}

// ---- bought

void StoreOffer::MarkBought(int count) const
{
    SaveManager& player = *SaveManager::me;
    const StoreItemDataClass& row = Row();
    const int price = std::max(row._needCount, 0) * count;
    if (row._needItem != Item::realMoney) player.SetItemToLocal(row._needItem, price, false);
    Rules::CountPurchase(player.dic_SaveUse_Count, row, count);
    if (const std::string counter = DoubleKeyName(); !counter.empty()) player.SaveUseLocalCount(counter, 1);

    if (typeName == "random")
        std::erase(player.list_RandomStoreLines, _storItLine);
    else if (typeName == "vipCard")
        player.has_vipCardData[_storItLine] = player.GetNowJetTime();
    else if (typeName == "rolePack")
        player.dic_GiftPackLimitStoreLine_Remain["rolePack"][_storItLine] = 0;
    else if (row.giftPackType == GfitPackType::firstPayPack)
        return;  // its counter is its limit
    else if (row._buyLimit > 0 && typeName == "diamond")
        player.dic_DiaLimitStoreLine_Remain[_storItLine] -= count;
    else if (row._buyLimit > 0)
        player.dic_GiftPackLimitStoreLine_Remain[std::string(Rules::LimitType(row.giftPackType))][_storItLine] -= count;
}

}  // namespace MyGame
