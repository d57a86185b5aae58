// All that the client loads before the lobby opens.
#include "backend/Days.h"
#include "backend/functions/Functions.h"
#include "engine/text/Numbers.h"
#include "rules/Claims.h"

namespace MyGame::Backend {

// Two answers carry texts that hold JSON themselves. "0" is a part without anything.
static Json AsText(const Json& part) { return part.dump(); }

// [new account "1" or "0", roles]. The tables are there from this call on, so a new account is filled here.
Json LoadHaveRole(Call& call)
{
    Account& account = call.account;
    // A negative day marks an account that has not been filled yet. Filling has to come before
    // StartDay, which then finds a complete account.
    if (account.day < 0) FillNewAccount(call);
    StartDay(call);

    Json roles = Json::object();
    for (const OwnedRole& role : account.roles) {
        // The reference points into roles, so the member added below lands in the stored entry and
        // not in a copy.
        Json& entry = roles[std::to_string(role.key)] = {
            {"tankLine", role.key},         {"level", role.level},    {"tupoLevel", role.breakthrough},
            {"starChip", role.chips},       {"talent", role.talents}, {"weaponKey", role.weaponKey},
            {"firstGetDate", role.firstGet}};
        // Looked up by the weapon's key, not the role's. A weapon without an entry leaves
        // weaponEntries out.
        if (const auto paidFor = account.weapons.find(role.weaponKey); paidFor != account.weapons.end())
            entry["weaponEntries"] = paidFor->second;
    }
    // A savedTime of 0 is what makes an account new for the client; the day that was set above
    // plays no part in it.
    return {account.savedTime == 0 ? "1" : "0", AsText(roles)};
}

static Json Profile(const Account& account)
{
    Json pass = Json::object();
    // JSON members need text as names, so each numbered row is turned into a string. Book, Talents
    // and ByLine do the same.
    for (const auto& [row, columns] : account.claims.pass) pass[std::to_string(row)] = columns;

    Json profile = {{"lordHead", std::to_string(account.lordHead)},
                    {"lordHeadHaveIDArr", account.lordHeads},
                    {"overLevelStage", account.claims.stages},
                    {"overPassCountReward", pass},
                    {"overLayerStage", account.claims.layers}};
    // Name and group are left out while they are empty, so the client can tell "not chosen" from a
    // value.
    if (!account.userName.empty()) profile["userName"] = account.userName;
    if (!account.userGroup.empty()) profile["userGroup"] = account.userGroup;
    return profile;
}

static Json Book(const Account& account)
{
    Json book = Json::object();
    for (const auto& [type, lines] : account.book)
        for (const auto& [line, tiers] : lines)
            for (size_t tier = 0; tier < tiers.size(); ++tier)
                book[type][std::to_string(line)][std::to_string(tier)] = tiers[tier];
    return book;
}

static Json Talents(const Account& account)
{
    Json talents = {{"chip", Json::object()}, {"level", Json::object()}};
    for (const auto& [line, talent] : account.talents) {
        // Chips are listed only above zero, the level for every talent, so "level" is the full
        // list of what the player owns.
        if (talent.chips > 0) talents["chip"][std::to_string(line)] = talent.chips;
        talents["level"][std::to_string(line)] = talent.level;
    }
    return talents;
}

Json GetUserItems(Call& call)
{
    Account& account = call.account;
    Json items = Json::array();
    for (auto& [item, count] : account.items) {
        // Works on the account itself through the reference, so a debt left by the uploads is
        // struck out for good and not just hidden in the answer. Call this when the client loads,
        // not in the middle of its uploads.
        count = std::max<int64_t>(count, 0);  // coins that are still missing now will not come any more
        items.push_back({{"item", item}, {"count", count}});
    }
    Json technology = "0";
    if (account.technology.node >= 0)
        technology = AsText({{std::to_string(account.technology.line), account.technology.node}});

    const Json unused = "0";
    // The parts are told apart by their place alone. Each unused "0" keeps the later ones where
    // they belong, so adding or dropping a part in the middle would shift all that follow.
    return {AsText(items),
            unused,
            unused,
            AsText(Profile(account)),
            unused,
            technology,
            unused,
            unused,
            AsText(Book(account)),
            AsText(account.counters),
            unused,
            AsText(Talents(account)),
            AsText(account.mails),
            account.country,
            AsText({{"nowTime", SlashTime(call.now)}, {"nowWeek", WeekdayOf(call.now)}})};
}

static Json SignInTracks(const Call& call)
{
    const Account& account = call.account;
    Json tracks = Json::object();
    for (size_t track = 0; track < account.signIn.size(); ++track) {
        const SignIn& signIn = account.signIn[track];
        // The account and the server number the tracks alike, so the server needs rewards for each
        // track that an account has.
        const SignInRewards& rewards = call.server.signIn[track];
        const bool b_runs = SignInRuns(account, track);

        Json days = Json::object();
        // Names count from 1 and packs from firstPack: with a firstPack of 7, day1_itemLine is "7"
        // and day2_itemLine is "8".
        for (int day = 0; day < Rules::signInDays; ++day)
            days["day" + std::to_string(day + 1) + "_itemLine"] = std::to_string(rewards.firstPack + day);
        days["name"] = rewards.name;

        // The minutes away count for track 1 alone, and only while it runs; in any other case the
        // text is "0".
        Json& entry = tracks[std::to_string(track)] = {
            {"data", days},
            {"count", signIn.count},
            {"_huiguiMinutes", std::to_string(track == 1 && b_runs ? account.awayMinutes : 0)}};
        // canGet is left out, not set to "false", when the track does not run or when claimedDay
        // shows that today's reward has been taken.
        if (b_runs && signIn.claimedDay != account.day) entry["canGet"] = "true";
    }
    return tracks;
}

// All members, always: the client refreshes only those that it was sent.
Json GetDay(Call& call)
{
    const Account& account = call.account;
    Json saved = {{"Q1TimeTalentBox",
                   {{"lastTime", DashTime(account.talentBox.freeTime)},
                    {"freeCount", std::to_string(account.talentBox.freeCount)}}}};
    // Each box is a member of its own beside the fixed ones, under the name it has in the account.
    for (const auto& [box, left] : account.store.adBoxes) saved[box] = {{"_noCDCountRemain", std::to_string(left)}};
    saved["TXTalentBox"] = {{"baodiCount", std::to_string(account.talentBox.withoutGrade4)},
                            {"baodiGet", std::to_string(account.talentBox.target)},
                            {"baodiCountQ3", std::to_string(account.talentBox.withoutGrade3)}};
    saved["gachaPoint"] = {{"_nowPoint", account.summons.ticketPoints},
                           {"_nowPointType2", account.summons.diamondPoints},
                           {"_heapGachaPijiu", account.summons.total},
                           {"_remainFree", "0"}};
    saved["dayADgetOverCount"] = std::to_string(account.dayAds);
    saved["storeRefreshCount_Diamond"] = std::to_string(account.store.paidRefreshes);
    // Present only while a reward waits. GetRankRewardsItems empties the claim, so the next answer
    // no longer has this member.
    if (!account.claims.rankReward.empty()) saved["Rank"] = {{"rankRewards", 1}};
    return {{"dailyPackage", {{"package", SignInTracks(call)}, {"saveTime", saved}}}};
}

// Lost levels too, with the waves that were held.
Json GetLevelOpenData(Call& call)
{
    Json levels = Json::array();
    for (const auto& [id, waves] : call.account.levels) levels.push_back({{"levelInfo", id}, {"starInfo", waves}});
    return levels;
}

static Json StoreRows(const std::vector<StoreItemDataClass>& lines)
{
    Json rows = Json::array();
    for (const StoreItemDataClass& line : lines)
        rows.push_back({{"name", line.name},
                        {"backendID", line.backendID},
                        {"_line", line._line},
                        {"_count", line._count},
                        {"quality", int(line.quality)},
                        {"_needItem", line._needItem},
                        {"_needCount", line._needCount},
                        {"giftPackType", int(line.giftPackType)},
                        {"_buyLimit", line._buyLimit},
                        {"_refreshNeedDay", line._refreshNeedDay},
                        {"linkageID", line.linkageID},
                        {"des", line.des},
                        {"_prop", engine::PrintNumber(line._prop)},
                        {"_needUserLv", line._needUserLv}});
    return rows;
}

static Json PackRows(const std::vector<std::string>& packs)
{
    Json rows = Json::array();
    for (const std::string& content : packs) {
        // Taken before the row is added, so it is the index of the new row: the first pack gets
        // "pack_0" and "L_pack0". The order of the packs therefore decides their names.
        const std::string line = std::to_string(rows.size());
        rows.push_back({{"id", content}, {"idTips", "pack_" + line}, {"name", "L_pack" + line}, {"des", "0"}});
    }
    return rows;
}

template <class Value>
static Json ByLine(const std::map<int, Value>& values)
{
    Json object = Json::object();
    // Also serves a map without entries, which gives an empty object and not null.
    for (const auto& [line, value] : values) object[std::to_string(line)] = value;
    return object;
}

Json GetStoreData(Call& call)
{
    Store& store = call.account.store;
    // The offer is renewed on request and not by a timer: the first call at or after offerLasts
    // replaces it. This has to come first, since all below reads the store.
    if (call.now - store.offerTime >= offerLasts) NewOffer(call);
    // Changes the stored offer too, after a possible renewal, so that no line without a row in the
    // table reaches the client.
    std::erase_if(store.offer, [&](int line) { return !Find(call.tables.dataStoreM, line); });  // the table has shrunk

    // "once" and "NULL" are there even if the account has no counts for them; the loop below
    // replaces them when it has.
    Json packsLeft = {{"once", Json::object()}, {"NULL", Json::object()}};
    for (const auto& [type, left] : store.packLeft) packsLeft[type] = ByLine(left);
    packsLeft["rolePack"] = Json::object();
    // rolePacks is a plain list of lines, so each gets 0 as what is left of it.
    for (int line : store.rolePacks) packsLeft["rolePack"][std::to_string(line)] = 0;

    Json vipCards = Json::object();
    for (const auto& [line, since] : store.vipCards) vipCards[std::to_string(line)] = SlashTime(since);

    Json pools = Json::object();
    // The end of the rate-up is the member's name and its roles are the value. A week without one
    // leaves pools empty.
    if (const std::optional<RateUp> pool = RateUpOfWeek(call)) pools[SlashTime(pool->until)] = pool->roles;

    return {{"randomStoreItem", store.offer},
            {"lastTime", SlashTime(store.offerTime)},
            {"limitDiamondStoreItem", ByLine(store.diamondLeft)},
            {"limitSeasonStoreItem", Json::object()},
            {"limitPackStoreItem", packsLeft},
            {"vipCardData", vipCards},
            {"DataStoreGiftPack", StoreRows(call.server.giftPacks)},
            {"DataStoreRoleGiftPack", StoreRows(call.server.rolePacks)},
            {"DataPack", PackRows(call.server.packs)},
            {"DataStoreVIPCard", StoreRows(call.server.vipCards)},
            {"SpecialHoliday", {{"GachaUpPool", pools}, {"DiamondDoubledDay", DoubleDiamondDays(call)}}}};
}

// These five members and no other: the client knows each by its name.
Json GetTaskData(Call& call)
{
    Json answer = Json::object();
    for (const char* kind : {"main", "branch", "daily", "week"}) {
        // Set to an empty object first, so a kind without tasks is still sent.
        Json& tasks = answer[kind] = Json::object();
        for (const auto& [line, task] : call.account.tasks[kind]) {
            Json& entry = tasks[std::to_string(line)] = {{"overCount", task.count}};
            // No status means that the task is still open. "1" is written by SaveTaskMain when it
            // is complete, "0" by OverTaskMain when it is claimed.
            if (!task.status.empty()) entry["status"] = task.status;
        }
    }
    answer["dailyRewardOverID"] = call.account.claims.dailyChests;
    return answer;
}

Json GetPost(Call& call)
{
    return {{"severType", call.server.severType},
            {"postContent", call.server.postContent},
            {"pub_talentBoxPer", call.server.pub_talentBoxPer}};
}

}  // namespace MyGame::Backend
