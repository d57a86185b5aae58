/*
 * Answers what a line of a store sells, costs and still allows, by joining the store's table with
 * the player's state in SaveManager. A StoreOffer holds just a kind and a line number; Row looks
 * the line up again for each question, so the answers follow changes in the account. AllOf and
 * PacksOf collect the offers that exist, and Remaining works out what is left of one. MarkBought
 * writes a purchase back to the state that Remaining reads.
 */
#include "economy/store/StoreOffer.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "content/BundleManager.h"
#include "data/Items.h"
#include "data/Talents.h"
#include "engine/core/Log.h"
#include "rules/Cells.h"
#include "rules/Roles.h"
#include "rules/Store.h"
#include "rules/Talents.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

namespace {

struct StoreType {
    const char* name;
    const char* functionNameS;
};

// In the order of StoreKind.
constexpr StoreType storeTypes[] = {
    {"random", "BuyRandomStoreItem"},    {"diamond", "BuyDiamondStoreItem"}, {"money", "MoneyBuyDiamond"},
    {"tchip", "BuyTalentChipStoreItem"}, {"season", "BuySeasonStoreItem"},   {"vipCard", "BuyVIPCard"},
    {"rolePack", "MoneyBuyRolePack"},    {"giftPack", "MoneyBuyPack"},
};

}  // namespace

// The span is a view of rows that SaveManager holds, not a copy. The default case serves giftPack.
std::span<const StoreItemDataClass> StoreOffer::GetStoreData(StoreKind kind)
{
    const SaveManager& player = *SaveManager::me;
    switch (kind) {
        case StoreKind::random:
            return player.dataStoreM.Table().Rows;
        case StoreKind::diamond:
            return player.dataStoreDiamondM.Table().Rows;
        case StoreKind::money:
            return player.dataStoreMoneyM.Table().Rows;
        case StoreKind::tchip:
            return player.dataStoreTalentChipM.Table().Rows;
        case StoreKind::season:
            return player.dataStoreSeasonM.Table().Rows;
        case StoreKind::vipCard:
            return player.ArrDataStoreVIPCard;
        case StoreKind::rolePack:
            return player.ArrDataStoreRoleGiftPack;
        default:
            return player.ArrDataStoreGiftPack;
    }
}

std::vector<StoreOffer> StoreOffer::AllOf(StoreKind kind)
{
    std::vector<StoreOffer> offers;
    // Lines that fail Exists are left out while the others keep their table number, so the
    // position of an offer in the result is not its line.
    for (int line = 0; line < int(GetStoreData(kind).size()); ++line)
        if (const StoreOffer offer{kind, line}; offer.Exists()) offers.push_back(offer);
    return offers;
}

std::vector<StoreOffer> StoreOffer::PacksOf(GfitPackType kind)
{
    std::vector<StoreOffer> packs = AllOf(StoreKind::giftPack);
    std::erase_if(packs, [kind](const StoreOffer& pack) { return pack.Row().giftPackType != kind; });
    return packs;
}

// A pack needs its content too.
bool StoreOffer::Exists() const
{
    // The cast turns a negative line into a huge number, so one comparison refuses both -1 and a
    // line past the end. It has to come before Row, which would throw.
    if (size_t(_storItLine) >= GetStoreData(kind).size()) return false;
    return !IsPack() || (Row()._line >= 0 && Row()._line < SaveManager::me->dataPackM.Count());
}

const StoreItemDataClass& StoreOffer::Row() const
{
    const std::span<const StoreItemDataClass> rows = GetStoreData(kind);
    if (size_t(_storItLine) >= rows.size())
        throw engine::Error(std::string("the store ") + TypeName() + " has no line " + std::to_string(_storItLine));
    return rows[_storItLine];
}

// The number of the kind is the index into storeTypes, so a new StoreKind needs its entry at the
// same place there.
const char* StoreOffer::TypeName() const { return storeTypes[size_t(kind)].name; }
const char* StoreOffer::BuyFunction() const { return storeTypes[size_t(kind)].functionNameS; }

// ---- what players read

static int HoursOfGold(const StoreOffer& offer)
{
    return offer.kind == StoreKind::diamond ? Rules::HoursOfGold(offer._storItLine) : 0;
}

std::string StoreOffer::Title() const
{
    // Zero hours means that the offer is not gold by the hour, and the name comes from a table
    // instead.
    if (const int hours = HoursOfGold(*this))
        return UIManager::ReplaceF1(LG::St("L_f1xiaoshisy"), std::to_string(hours));

    const StoreItemDataClass& row = Row();
    if (row.type == StoreItemType::role) return LG::St(SaveManager::me->dataTankM[row._line].name);
    if (row.type == StoreItemType::talent) return LG::St(SaveManager::me->dataTalent[row._line].name);
    return LG::St(row.name);
}

Reward StoreOffer::Goods() const
{
    const StoreItemDataClass& row = Row();
    if (row.type == StoreItemType::role) return Reward::OfRole(row._line, row._count);
    if (row.type == StoreItemType::talent) return {Reward::Kind::talent, row._line, row._count};
    // Gold by the hour grows with the player's income: at 50 a minute, 2 hours add 50 * 60 * 2 =
    // 6000 to _count. For other lines HoursOfGold is 0 and _count stands alone.
    return Reward::OfItem({row._line, row._count + SaveManager::me->_NowOneMinutesGold() * 60 * HoursOfGold(*this)});
}

const std::string& StoreOffer::PackContent() const { return SaveManager::me->dataPackM[Row()._line].id; }

SpriteRef StoreOffer::Picture() const
{
    const std::string name =
        IsPack() ? SaveManager::me->dataPackM[Row()._line].idTips : "card_" + std::to_string(_storItLine);
    return BundleManager::me->LoadHeadSpriteAB_PackingOver("lobby_once_pack", name + ".png");
}

bool StoreOffer::Lasts() const
{
    const GfitPackType pack = Row().giftPackType;
    return kind == StoreKind::vipCard || pack == GfitPackType::offADPack || pack == GfitPackType::passNormalPack ||
           pack == GfitPackType::passHighPack;
}

// ---- what the player may buy

bool StoreOffer::ForRealMoney() const { return Row()._needItem == Item::realMoney && Row()._needCount > 0; }

bool StoreOffer::CanChooseCount() const
{
    return kind != StoreKind::random && !IsPack() && Row()._needItem != Item::realMoney && Row()._needCount > 0;
}

bool StoreOffer::CanPay(int count) const
{
    const StoreItemDataClass& row = Row();
    // Real money passes without a look at the account. The price is widened before the product, as
    // 50000 * 100000 would not fit a 32-bit int.
    return row._needItem == Item::realMoney ||
           SaveManager::me->CanPay({row._needItem, int64_t(row._needCount) * count});
}

// The backend's count of purchases left, where it keeps one. Role packs have line numbers of their own.
static int* LimitOf(const StoreOffer& offer)
{
    // The pointer leads into the player's own map, so MinusLimitItemShow can lower the count
    // through it. Null means that no count is kept.
    const auto in = [&](std::map<int, int>& counts) {
        const auto found = counts.find(offer._storItLine);
        return found == counts.end() ? nullptr : &found->second;
    };
    SaveManager& player = *SaveManager::me;
    if (offer.kind == StoreKind::diamond) return in(player.dic_DiaLimitStoreLine_Remain);
    if (offer.kind == StoreKind::season) return in(player.dic_SeasonLimitStoreLine_Remain);
    if (!offer.IsPack()) return nullptr;

    for (auto& [limitType, counts] : player.dic_GiftPackLimitStoreLine_Remain)
        if ((limitType == "rolePack") == (offer.kind == StoreKind::rolePack) && in(counts)) return in(counts);
    return nullptr;
}

bool StoreOffer::HasAll() const
{
    const SaveManager& player = *SaveManager::me;
    const StoreItemDataClass& row = Row();
    if (row.type == StoreItemType::role)
        return player.Get_ChKey_StarChips(row._line) >= Rules::ChipsToFullRole(player.Get_ChKey_Level(row._line),
                                                                               player.Get_ChKey_TuPoLevel(row._line),
                                                                               Rules::RoleLevelCap(player.dataMyM));
    return row.type == StoreItemType::talent && player._TalentStar(row._line) >= Rules::_maxTalentStar;
}

int StoreOffer::Remaining() const
{
    const SaveManager& player = *SaveManager::me;
    // This comes first because a role or talent that the player has in full is at 0 whatever its
    // store still allows.
    if (HasAll()) return 0;
    if (kind == StoreKind::random) return int(std::ranges::count(player.list_RandomStoreLines, _storItLine));
    if (kind == StoreKind::vipCard) return !player.has_vipCardData.contains(_storItLine);
    if (kind == StoreKind::rolePack) return !LimitOf(*this);  // only those that were bought are listed
    if (Row().giftPackType == GfitPackType::firstPayPack) return player.GetUseLocalCount("firstPay") <= 0;

    const int* left = Row()._buyLimit > 0 ? LimitOf(*this) : nullptr;
    // A count below zero is raised to 0, since -1 would read as unlimited. A limited row without a
    // count answers unlimited too, which LacksItsLimit tells apart.
    return left ? std::max(*left, 0) : unlimited;
}

bool StoreOffer::LacksItsLimit() const { return Row()._buyLimit > 0 && !LimitOf(*this); }

bool StoreOffer::ChapterPackCanOpen() const
{
    // A _needUserLv of 0 or less opens the pack at once; 5 needs a highest layer of 5 or more.
    return Row()._needUserLv < 1 || SaveManager::me->GetNowXHMyMaxLayer() >= Row()._needUserLv;
}

bool StoreOffer::Owns(GfitPackType kind)
{
    // One pack of the type at 0 is enough. An unlimited one, at -1, does not count as owned.
    return std::ranges::any_of(PacksOf(kind), [](const StoreOffer& pack) { return pack.Remaining() == 0; });
}

bool StoreOffer::IsNewRole() const
{
    return Row().type == StoreItemType::role && !std::ranges::count(SaveManager::me->haveChList, Row()._line);
}

int StoreOffer::Chips() const { return Row()._count - (IsNewRole() ? Rules::chipsOfRoleCopy : 0); }

std::string StoreOffer::DoubleKeyName(int grace) const
{
    if (kind != StoreKind::money) return "";
    const SaveManager& player = *SaveManager::me;
    std::vector<Rules::SpecialDay> days;
    // Each special day goes in as its start and the minutes between that start and now. The grace
    // is handed on to FirstTimeCounter, which picks the counter.
    for (const std::string& start : player.hasSpecialHoliday.DiamondDoubledDay)
        days.push_back({start, SaveManager::TwoDifferTimeMinutes(start, player.GetNowJetTime())});
    return Rules::FirstTimeCounter(Row()._count, days, player.dic_SaveUse_Count, grace);
}

std::string StoreOffer::LinkageType() const { return Row().linkageID.substr(0, Row().linkageID.find('=')); }
int StoreOffer::LinkageID() const
{
    const std::vector<int> halves = Rules::Numbers(Row().linkageID, '=');
    return halves.size() < 2 ? 0 : halves[1];
}

std::vector<StoreOffer> StoreOffer::LinkagePackShowNext()
{
    std::vector<StoreOffer> next;
    for (const StoreOffer& pack : PacksOf(GfitPackType::linkagePack)) {
        // Sold packs are passed over, and so are unlimited ones, whose -1 is not above 0 either.
        if (pack.Remaining() <= 0 || pack.Row().linkageID.find('=') == std::string::npos) continue;
        // Each chain keeps its lowest index. With a=0 sold and a=2, a=1, b=0 left in this order,
        // a=2 enters first, a=1 takes its place, and the result is a=1, b=0.
        const auto chain = std::ranges::find(next, pack.LinkageType(), &StoreOffer::LinkageType);
        if (chain == next.end())
            next.push_back(pack);
        else if (pack.LinkageID() < chain->LinkageID())
            *chain = pack;
    }
    return next;
}

// ---- bought

void StoreOffer::MarkBought(int count) const
{
    SaveManager& player = *SaveManager::me;
    const StoreItemDataClass& row = Row();
    // A price in real money takes nothing from the account's items. A negative price counts as 0,
    // so that a purchase cannot add to them.
    if (row._needItem != Item::realMoney) player.Pay({row._needItem, int64_t(std::max(row._needCount, 0)) * count});
    Rules::SaveUse(player.dic_SaveUse_Count, row, count);
    if (B_CanLimit()) MinusLimitItemShow(count);
}

// The counter of the first payment is its limit.
bool StoreOffer::B_CanLimit() const
{
    return Row().giftPackType != GfitPackType::firstPayPack && Remaining() != unlimited;
}

void StoreOffer::MinusLimitItemShow(int minusCount) const
{
    SaveManager& player = *SaveManager::me;
    // "bought"
    engine::Log("STORE 购买  type =" + std::string(Rules::GetLimitPackType(Row().giftPackType)) +
                "  _storeLine=" + std::to_string(_storItLine));
    // Each branch writes what Remaining reads for that kind. For cards and role packs the entry
    // itself marks the purchase, whatever its value; a counted line goes from 5 to 3 when 2 are
    // bought.
    if (kind == StoreKind::random)
        std::erase(player.list_RandomStoreLines, _storItLine);
    else if (kind == StoreKind::vipCard)
        player.has_vipCardData[_storItLine] = player.GetNowJetTime();
    else if (kind == StoreKind::rolePack)
        player.dic_GiftPackLimitStoreLine_Remain["rolePack"][_storItLine] = 0;
    else if (int* left = LimitOf(*this))
        *left -= minusCount;
}

}  // namespace MyGame
