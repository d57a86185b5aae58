/*
 * Writes an account as JSON text, reads it back, and answers small lookups in it. The macros give
 * each struct its conversions, and those of Account call the ones of the structs inside it. Member
 * names are the keys in the text: a renamed field no longer finds its stored value, and one left
 * out of its macro is not stored at all.
 */
#include "backend/Account.h"

#include <algorithm>
#include <nlohmann/json.hpp>

namespace MyGame {

// The library finds conversions through the namespace of the type, so this one has to stand
// outside Backend, and the next one inside Rules.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(ItemCount, item, count)

namespace Rules {
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(TechnologyNode, line, node)
}

namespace Backend {

// A field that an older document lacks keeps its default.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Ban, reason, until)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(OwnedRole, key, level, breakthrough, chips, talents, weaponKey,
                                                firstGet)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(OwnedTalent, level, chips)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(EntryOffer, weaponKey, oldKey, newKey, value)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Battle, level, waves, b_firstClear, b_adWatched)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Teams, b_seasonSaved, season, normal)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(TaskProgress, count, status)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Claims, layers, stages, pass, dailyChests, codes, rankReward)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Store, offer, offerTime, paidRefreshes, diamondLeft, packLeft,
                                                rolePacks, vipCards, adBoxes)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(TalentBox, freeTime, freeCount, withoutGrade4, withoutGrade3, target)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Summons, ticketPoints, diamondPoints, total)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(RandomBoxes, ready, points, step)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(SignIn, count, claimedDay)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Account, id, userName, userGroup, country, bans, lordHead, lordHeads,
                                                age, abTest, device, guestDevice, created, lastSeen, savedTime, day,
                                                week, earlierDays, rateUpRoles, items, counters, roles, talents, book,
                                                technology, weapons, entryOffer, levels, lastBattle, teams, tasks,
                                                claims, mails, store, talentBox, summons, boxes, idleFrom, idleTaken,
                                                dayAds, signIn, awayMinutes)

std::string WriteAccount(const Account& account)
{
    // Bytes that are not valid UTF-8 are replaced. The library's default is to throw, and one bad
    // name would then keep the whole account from being written. Maps with int keys become lists
    // of pairs: 50 of item 3 reads [[3,50]].
    return nlohmann::json(account).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}
// Throws when the text is no JSON or a field has the wrong type; only missing fields fall back to
// their defaults.
Account ReadAccount(std::string_view text) { return nlohmann::json::parse(text).get<Account>(); }

// Looks with find, since operator[] would add an entry for each item asked about. The result can
// be negative.
int64_t Account::Stock(int item) const
{
    const auto found = items.find(item);
    return found == items.end() ? 0 : found->second;
}

int Account::Counter(const std::string& name) const
{
    const auto found = counters.find(name);
    return found == counters.end() ? 0 : found->second;
}

// The pointer leads into the vector, so it must not be used after a role has been added.
OwnedRole* Account::Role(int key)
{
    const auto found = std::ranges::find(roles, key, &OwnedRole::key);
    return found == roles.end() ? nullptr : &*found;
}

}  // namespace Backend
}  // namespace MyGame
