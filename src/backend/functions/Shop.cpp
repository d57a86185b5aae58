// Whatever has a price. The client pays once it has the answer, so what it can't afford is refused.
// Without a platform's shop, purchases for real money count as paid.
#include "backend/Booking.h"
#include "backend/Days.h"
#include "backend/functions/Functions.h"
#include "rules/LoopLevels.h"
#include "rules/Roles.h"
#include "rules/Store.h"

namespace MyGame::Backend {

// Rows of zeros keep the place of stores that are closed. Nobody is sold what is worth less than its price to them.
template <class Lines>
static const StoreItemDataClass* FindForSale(const Call& call, const Lines& lines, int line)
{
    // line is the position of the row in its store, sent by the client, so both ends are checked
    // before indexing. The result points into the caller's table and is valid only as long as that
    // table is.
    const auto rows = std::ranges::distance(lines.begin(), lines.end());
    if (line < 0 || line >= rows) return nullptr;
    const StoreItemDataClass& row = lines.begin()[line];
    return row._count <= 0 || HasAllOf(call, row) ? nullptr : &row;
}

// The position of a row in its store. Don't mix it up with row._line, which names the item, role,
// talent or pack that the row sells.
static int LineOf(const Call& call) { return call.Int("rc_storeItemLine"); }

// The upper limit also keeps later products small: a price of 2,000,000,000 times 100000 is 2 *
// 10^14, well within int64_t.
static int CountOf(const Call& call)
{
    constexpr int mostAtOnce = 100000;  // nobody can pay for as many
    return call.Int("rc_buyCount", 1, mostAtOnce);
}

// Checks and charges in one step: a price of 50 and a count of 3 need 150 in stock. False means
// that nothing was changed. Real money has no stock to check, but its use is still counted, which
// TakeFirstPayPack relies on. As success already charges, callers put this after their other
// conditions.
static bool Pay(Account& account, const StoreItemDataClass& row, int count = 1)
{
    // A negative price counts as free, so a purchase can't add to the stock.
    const int64_t price = std::max<int64_t>(row._needCount, 0) * count;
    if (row._needItem != Item::realMoney) {
        if (account.Stock(row._needItem) < price) return false;
        Charge(account, row._needItem, price);
    }
    Rules::SaveUse(account.counters, row, count);
    return true;
}

static Json Deliver(Call& call, const Goods& goods)
{
    Give(call, goods);
    return GrantResult(goods);
}

// Turns a row into goods according to its type, with row._line as the key in each case.
static Goods GoodsOf(const StoreItemDataClass& row, int count)
{
    switch (row.type) {
        case StoreItemType::role:
            // Role rows count in chips. The division comes first and drops any remainder: a row
            // worth three copies, bought twice, gives six.
            return {.roles = {{row._line, row._count / Rules::chipsOfRoleCopy * count}}};
        case StoreItemType::talent:
            // Talents are listed one by one: a row of 2 bought 3 times repeats the same key six
            // times.
            return {.talents = std::vector<int>(size_t(row._count) * count, row._line)};
        default:
            return {.items = {{row._line, int64_t(row._count) * count}}};
    }
}

Json BuyRandomStoreItem(Call& call)
{
    const int line = LineOf(call);
    const StoreItemDataClass* row = FindForSale(call, call.tables.dataStoreM, line);
    // std::erase both tests and removes: 0 means that the line isn't on offer. A line that was
    // bought is gone from the offer, so it can't be bought from it again.
    if (!row || std::erase(call.account.store.offer, line) == 0 || !Pay(call.account, *row)) return nullptr;
    return Deliver(call, GoodsOf(*row, 1));
}

Json BuyDiamondStoreItem(Call& call)
{
    Account& account = call.account;
    const int line = LineOf(call);
    const int count = CountOf(call);
    const StoreItemDataClass* row = FindForSale(call, call.tables.dataStoreDiamondM, line);
    if (!row) return nullptr;
    // A limit of 0 or less means unlimited, and diamondLeft is then not touched. Otherwise the
    // whole count must fit, as part of an order is not sold.
    if (row->_buyLimit > 0 && account.store.diamondLeft[line] < count) return nullptr;
    if (!Pay(account, *row, count)) return nullptr;

    Goods goods = GoodsOf(*row, count);
    // Some lines add idle gold to the row's own amount: 2 hours bought 3 times add three times the
    // gold of 120 minutes. items[0] needs a row that GoodsOf turns into an item.
    if (const int hours = Rules::HoursOfGold(line); hours > 0)
        goods.items[0].count += IdleGold(account, hours * 60) * count;
    if (row->_buyLimit > 0) account.store.diamondLeft[line] -= count;
    return Deliver(call, goods);
}

Json BuySeasonStoreItem(Call& call)
{
    const StoreItemDataClass* row = FindForSale(call, call.tables.dataStoreSeasonM, LineOf(call));
    if (!row || !Pay(call.account, *row, CountOf(call))) return nullptr;
    // The same count sets the price and the goods, so the two can't drift apart.
    return Deliver(call, GoodsOf(*row, CountOf(call)));
}

Json BuyTalentChipStoreItem(Call& call)
{
    const StoreItemDataClass* row = FindForSale(call, call.tables.dataStoreTalentChipM, LineOf(call));
    if (!row || !Pay(call.account, *row)) return nullptr;
    // Bypasses GoodsOf and Deliver, since this answer names the one talent key instead of listing
    // goods.
    GiveTalent(call, row->_line);
    return {{"talentKey", row->_line}};
}

// Answers the number of diamonds credited.
Json MoneyBuyDiamond(Call& call)
{
    Account& account = call.account;
    const StoreItemDataClass* row = FindForSale(call, call.tables.dataStoreMoneyM, LineOf(call));
    if (!row || !Pay(account, *row)) return nullptr;

    std::vector<Rules::SpecialDay> days;
    const std::vector<std::string> starts = DoubleDiamondDays(call);
    // Whole minutes since each start; a day still to come gives a negative number once it is a
    // minute or more away.
    for (const std::string& start : starts) days.push_back({start, int((call.now - ReadTime(start)) / minute)});
    int64_t diamonds = row->_count;
    const std::string counter = Rules::FirstTimeCounter(row->_count, days, account.counters, Rules::minutesOfPromise);
    // An empty name means the plain amount. Otherwise the counter records that the bonus was used,
    // and 60 diamonds become 60 times firstTimeDiamonds.
    if (!counter.empty()) {
        ++account.counters[counter];
        diamonds *= Rules::firstTimeDiamonds;
    }
    GiveItem(account, Item::diamonds, diamonds);
    return diamonds;
}

// Free once any money was spent. The client adds the role of this pack by itself.
static Json TakeFirstPayPack(Call& call, const StoreItemDataClass& row, Goods goods)
{
    Account& account = call.account;
    // Needs an earlier purchase for money and no earlier claim. SaveUse is called directly, not
    // through Pay, because nothing is charged.
    if (account.Counter("useMoney") <= 0 || account.Counter("firstPay") > 0) return nullptr;
    Rules::SaveUse(account.counters, row, 1);
    Give(call, goods);
    // Cleared only after Give, so the account gets the role but the answer leaves it out;
    // otherwise the client would count it twice. goods is a copy, so the caller's stays whole.
    goods.roles.clear();
    return GrantResult(goods);
}

Json MoneyBuyPack(Call& call)
{
    Account& account = call.account;
    const int line = LineOf(call);
    const StoreItemDataClass* row = FindForSale(call, call.server.giftPacks, line);
    if (!row) return nullptr;
    auto& linesLeft = account.store.packLeft[std::string(Rules::GetLimitPackType(row->giftPackType))];
    const bool b_soldOut = row->_buyLimit > 0 && linesLeft[line] <= 0;
    // Despite its name, _needUserLv is compared with the highest cleared layer. Values below 1 set
    // no condition.
    const bool b_reached = row->_needUserLv < 1 || Rules::HighestClearedLayer(account.levels) >= row->_needUserLv;
    if (b_soldOut || !b_reached) return nullptr;

    const Goods goods = Rules::ReadPack(call.server.packs[row->_line]);
    // Branches off before Pay, so this pack is neither charged nor counted down in linesLeft.
    if (row->giftPackType == GfitPackType::firstPayPack) return TakeFirstPayPack(call, *row, goods);

    if (!Pay(account, *row)) return nullptr;
    // At 0 the pack is sold out, which Owns in Rewards.cpp reads as owning the pass.
    if (row->_buyLimit > 0) --linesLeft[line];
    return Deliver(call, goods);
}

Json MoneyBuyRolePack(Call& call)
{
    std::vector<int>& bought = call.account.store.rolePacks;
    const int line = LineOf(call);
    const StoreItemDataClass* row = FindForSale(call, call.server.rolePacks, line);
    // Each line is sold once to an account. The list is searched before Pay, so a repeated request
    // costs nothing.
    if (!row || std::ranges::count(bought, line) || !Pay(call.account, *row)) return nullptr;
    bought.push_back(line);
    return Deliver(call, Rules::ReadPack(call.server.packs[row->_line]));
}

// For good: it doubles the time that idle income may wait.
Json BuyVIPCard(Call& call)
{
    const int line = LineOf(call);
    const StoreItemDataClass* row = FindForSale(call, call.server.vipCards, line);
    if (!row || call.account.store.vipCards.contains(line) || !Pay(call.account, *row)) return nullptr;
    // The key marks the card as owned and blocks a second purchase; the value keeps the time it
    // was bought.
    call.account.store.vipCards[line] = call.now;
    return Deliver(call, GoodsOf(*row, 1));
}

// {"lastTime":"…","randomStoreItem":[3,8,1,0,6,2]}
Json RefreshStore(Call& call)
{
    constexpr Time clientIsEarly = 2 * minute;  // it counts the lag of its clock in whole minutes
    Account& account = call.account;
    if (call.Flag("rc_buyRefresh")) {
        if (account.store.paidRefreshes <= 0 || account.Stock(Item::gold) <= Rules::goldOfRefresh) return nullptr;
        --account.store.paidRefreshes;
        Charge(account, Item::gold, Rules::goldOfRefresh);
        // A paid refresh ignores the age of the offer. The free one below needs the offer to be
        // old enough, less two minutes: one that lasts 60 minutes may be replaced from minute 58.
        // If neither applies, the current offer is answered unchanged.
        NewOffer(call);
    } else if (call.now - account.store.offerTime >= offerLasts - clientIsEarly) {
        NewOffer(call);
    }
    return {{"lastTime", SlashTime(account.store.offerTime)}, {"randomStoreItem", account.store.offer}};
}

// Two hours of gold, and stamina for an ad or for diamonds that the client has already paid.
Json BuyADBox(Call& call)
{
    Account& account = call.account;
    const std::string box = call.Text("rc_typeID");
    const auto left = account.store.adBoxes.find(box);
    // Names missing from adBoxes are refused along with used-up ones, so the code below meets only
    // boxes the account has.
    if (left == account.store.adBoxes.end() || left->second <= 0) return nullptr;

    ItemCount content{Item::stamina, Rules::staminaInBox};
    // Stamina is the default and only the gold box replaces it, with an amount based on one minute
    // of this account's idle gold.
    if (box == "ADBox_gold")
        content = {Item::gold, Rules::GoldInBox(call.tables.dataStoreDiamondM, int(IdleGold(account, 1)))};
    // The price depends on how many boxes are left, so it must be read before the count goes down.
    if (box == "ADBox_tiliDiamond") Charge(account, Item::diamonds, Rules::DiamondsOfStaminaBox(left->second));
    --left->second;
    return Deliver(call, {.items = {content}});
}

}  // namespace MyGame::Backend
