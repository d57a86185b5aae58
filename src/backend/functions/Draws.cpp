// Talents, roles and weapon entries that chance decides.
#include <cmath>

#include "backend/Booking.h"
#include "backend/Days.h"
#include "backend/functions/Functions.h"
#include "data/Roles.h"
#include "data/Talents.h"
#include "engine/text/Numbers.h"
#include "rules/Cells.h"
#include "rules/Summon.h"
#include "rules/Talents.h"
#include "rules/WeaponEntries.h"

namespace MyGame::Backend {

// A grade without talents gives way to the next lower one.
static int AnyTalent(Call& call, int grade)
{
    std::vector<int> lines;
    // Each pass collects all lines of one grade, and the first grade that has some ends the
    // search.
    for (; lines.empty() && grade >= 0; --grade)
        for (int line = 0; line < call.tables.dataTalent.Count(); ++line)
            if (int(call.tables.dataTalent[line].quality) == grade) lines.push_back(line);
    return lines.empty() ? 0 : call.AnyOf(lines);
}

static int AnyGrade(Call& call)
{
    // The percentages are taken off the roll until it falls below 0. With 50, 30 and 20 a roll of
    // 60 leaves 10, then -20, which is grade 1. If they add up to less than 100, the rest falls to
    // grade 0.
    int roll = call.Below(100);
    const std::vector<int>& percent = call.server.talentGradePercent;
    for (size_t grade = 0; grade < percent.size(); ++grade)
        if ((roll -= percent[grade]) < 0) return int(grade);
    return 0;
}

// The 15th draw without a better one is of grade 3, the 50th the chosen target.
static int DrawPaidTalent(Call& call)
{
    TalentBox& box = call.account.talentBox;
    // Both counts go up before the draw, so that they include this one.
    ++box.withoutGrade4;
    ++box.withoutGrade3;

    const bool b_target = box.withoutGrade4 >= Rules::talentsForSureTarget;
    int talent;
    // A target below 0 means that none was chosen; the sure draw is then any talent of grade 4.
    if (b_target)
        talent = box.target >= 0 ? box.target : AnyTalent(call, 4);
    else
        talent = AnyTalent(call, box.withoutGrade3 >= Rules::talentsForSureGrade3 ? 3 : AnyGrade(call));

    const int grade = int(call.tables.dataTalent[talent].quality);
    // The sure draw resets this count even if the chosen target is of a lower grade.
    if (b_target || grade >= 4) box.withoutGrade4 = 0;
    if (grade >= 3) box.withoutGrade3 = 0;
    // The count can still be at its limit here, when the target or the talent found was below
    // grade 3. Held at 14, it makes the next draw the 15th again.
    box.withoutGrade3 = std::min(box.withoutGrade3, Rules::talentsForSureGrade3 - 1);
    return talent;
}

static bool TakeFreeDraw(Call& call)
{
    constexpr Time freeDrawEvery = Rules::secondsBetweenFreeTalentBoxes * minute / 60;
    TalentBox& box = call.account.talentBox;
    // A refused draw changes neither the count nor the time.
    if (box.freeCount >= Rules::freeTalentBoxesPerDay || call.now - box.freeTime < freeDrawEvery) return false;
    ++box.freeCount;
    box.freeTime = call.now;
    return true;
}

// {"talentArry":[{"talentKey":12}],"timeJson":{"TXTalentBox":{…}}}, talents in the order they were drawn
Json BuyTalentBox(Call& call)
{
    Account& account = call.account;
    std::vector<int> talents;
    if (call.Text("rc_typeID") == "freeQ1") {
        if (!TakeFreeDraw(call)) return nullptr;
        // A free draw goes by the percentages alone and does not move the counts towards a sure
        // talent.
        talents.push_back(AnyTalent(call, AnyGrade(call)));
    } else {
        const int count = call.Int("rc_count");
        if ((count != 1 && count != 3 && count != 5) || account.Stock(Item::talentTicket) < count) return nullptr;
        // The draws below run one after another on the same counts. Starting from 12 without grade
        // 3, the third of five is the sure one, unless an earlier one already reset the count.
        Charge(account, Item::talentTicket, count);
        while (int(talents.size()) < count) talents.push_back(DrawPaidTalent(call));
        account.counters["openBoxCount"] += count;
    }
    Give(call, {.talents = talents});

    Json drawn = Json::array();
    for (int talent : talents) drawn.push_back({{"talentKey", talent}});
    return {{"talentArry", drawn},
            {"timeJson",
             {{"TXTalentBox",
               {{"baodiCount", account.talentBox.withoutGrade4},
                {"baodiGet", account.talentBox.target},
                {"baodiCountQ3", account.talentBox.withoutGrade3}}}}}};
}

Json SetBaoDiTalent(Call& call)
{
    const int talent = call.Int("rc_talentLine");
    // Apart from -1, which clears the choice, only a line of the table is accepted, since
    // DrawPaidTalent later uses the target as an index.
    if (talent != -1 && !Find(call.tables.dataTalent, talent)) return nullptr;
    call.account.talentBox.target = talent;
    return "1";
}

namespace {

// The roles that can be summoned, the highest grades first, and how likely each share is.
struct SummonShares {
    std::vector<int> roles[3];
    float chances[3] = {0, 0, 1};
};

SummonShares SharesOf(Call& call)
{
    SummonShares shares;
    for (int key = 0; key < call.tables.dataTankM.Count(); ++key) {
        const TankDataClass& row = call.tables.dataTankM[key];
        // Quality 2 and above goes to share 0, quality 1 to share 1 and quality 0 to share 2.
        if (!row.iAmSummon) shares.roles[2 - std::min(int(row.quality), 2)].push_back(key);
    }
    // Levels count from 1, rows from 0.
    const int level = Rules::SummonLevel(call.tables.dataGachaRole, call.account.summons.total);
    size_t share = 0;
    for (std::string_view chance : Rules::Pieces(call.tables.dataGachaRole[level - 1].rankItem1))
        if (share < 3) engine::ReadNumber(chance, shares.chances[share++]);
    return shares;
}

int SummonRole(Call& call, const SummonShares& shares, const std::optional<RateUp>& rateUp, bool b_sure)
{
    float roll = float(call.Below(1'000'000)) / 1'000'000;
    // The roll is reduced by each share it passes. With chances 0.1, 0.3 and 0.6 a roll of 0.35
    // leaves 0.25 after the first and ends in share 1. The last share takes whatever is left, so
    // its chance is never compared.
    size_t share = 0;
    while (share < 2 && roll >= shares.chances[share]) roll -= shares.chances[share++];
    if (b_sure) share = 0;

    // A sure summon takes a rate-up role whenever there are any; a lucky one does so half of the
    // time.
    if (share == 0 && rateUp && (b_sure || call.Below(2) == 0)) return call.AnyOf(rateUp->roles);
    while (shares.roles[share].empty()) share = (share + 1) % 3;
    // An empty share has passed the summon on to the next, from the last back to the first, so at
    // least one share must hold a role.
    return call.AnyOf(shares.roles[share]);
}

}  // namespace

// {"point":11,"role":[16,2,14]}, in the order they are revealed. The client has already paid.
Json GaChaRole(Call& call)
{
    const int kind = call.Int("rc_type");
    const Rules::SummonOffer offer = Rules::OfferOfSummon(kind);
    // An offer without roles marks a kind that cannot be bought, and nothing is charged for it.
    if (offer.roles == 0) return nullptr;
    Charge(call.account, offer.price.item, offer.price.count);

    Summons& summons = call.account.summons;
    // Two separate counts lead to a sure role. This is a reference, so the count stays in the
    // account and carries over to the next summon.
    int& points = kind <= 2 ? summons.ticketPoints : summons.diamondPoints;
    const SummonShares shares = SharesOf(call);
    const std::optional<RateUp> rateUp = RateUpOfWeek(call);
    Json roles = Json::array();
    for (int i = 0; i < offer.roles; ++i) {
        // Only a sure role sets the points back; a high one won by chance does not.
        const bool b_sure = ++points >= Rules::summonPointsForSure;
        if (b_sure) points = 0;
        const int role = SummonRole(call, shares, rateUp, b_sure);
        GiveRole(call, role);
        roles.push_back(role);
    }
    // Added last: all roles of this summon share the chances that belong to the total before it.
    summons.total += offer.roles;
    return {{"point", points}, {"role", roles}};
}

// A value of "0.05|0.15" has as many decimals as its bounds, one of "1|2|3" is one of these.
static float RollValue(Call& call, const Rules::EntryChoice& choice)
{
    const std::vector<std::string_view> bounds = Rules::Pieces(choice.range);
    float low = 0, high = 0;
    // For this kind the range is a list, and one of its values is taken as it stands.
    if (choice.kind == WeaponEntry::skill) {
        engine::ReadNumber(call.AnyOf(bounds), low);
        return low;
    }
    engine::ReadNumber(bounds.front(), low);
    engine::ReadNumber(bounds.back(), high);
    const float steps = choice.range.find('.') == choice.range.npos ? 1.0f : 100.0f;
    // Below(1001) lets both bounds be reached. For "0.05|0.15" a roll of 500 gives 0.1; for "1|5"
    // a roll of 300 gives 2.2, rounded to 2.
    return std::round((low + (high - low) * float(call.Below(1001)) / 1000.0f) * steps) / steps;
}

// "critP+|0.12": an entry that may take the place of the selected one.
Json WeaponEntryChange_GetOne(Call& call)
{
    Account& account = call.account;
    const std::string weaponKey = call.Text("rc_weaKey");
    const std::string oldKey = call.Text("rc_selectAttName");
    const std::vector<int> numbers = ReadEntry(weaponKey, 3);
    const WeaponDataClass* weapon = numbers.empty() ? nullptr : Find(call.tables.dataWeaponM, numbers[0]);
    // The weapon may be carried by a role or lie among the account's own; either will do.
    const bool b_carried = std::ranges::count(account.roles, weaponKey, &OwnedRole::weaponKey) > 0;
    if (!weapon || (!b_carried && !account.weapons.contains(weaponKey))) return nullptr;
    if (account.Stock(Item::gold) < Rules::rerollGold || account.Stock(Item::entryCrystal) < Rules::rerollCrystals)
        return nullptr;

    const Rules::WeaponEntries entries(account.weapons[weaponKey].begin(), account.weapons[weaponKey].end());
    const std::vector<Rules::EntryChoice> choices =
        Rules::EntryChoices(*weapon, call.tables.dataEntry, numbers[1], call.Int("rc_selectID", 0), entries, oldKey);
    // Tested before the charges, so a request without a possible entry costs nothing.
    if (choices.empty()) return nullptr;

    Charge(account, Item::gold, Rules::rerollGold);
    Charge(account, Item::entryCrystal, Rules::rerollCrystals);
    const Rules::EntryChoice& choice = call.AnyOf(choices);
    // The offer is only remembered here and replaces an earlier one; the weapon changes when
    // WeaponEntryChange_SetNewEntry accepts it.
    account.entryOffer = {weaponKey, oldKey, Rules::FreeEntryKey(choice.kind, entries), RollValue(call, choice)};
    return account.entryOffer.newKey + "|" + engine::PrintNumber(account.entryOffer.value);
}

Json WeaponEntryChange_SetNewEntry(Call& call)
{
    Account& account = call.account;
    // Taking the offer out first means it can be used once. A request that does not match it uses
    // it up as well.
    const EntryOffer offer = std::exchange(account.entryOffer, {});
    if (offer.newKey.empty() || offer.weaponKey != call.Text("rc_weaKey") ||
        offer.oldKey != call.Text("rc_selectAttName"))
        return nullptr;
    // Erasing comes first: if both keys were the same, the other order would delete the new value.
    account.weapons[offer.weaponKey].erase(offer.oldKey);
    account.weapons[offer.weaponKey][offer.newKey] = offer.value;
    return "1";
}

}  // namespace MyGame::Backend
