// Boards, comments and mail. They show the players of this backend, often one alone.
#include <algorithm>

#include "backend/Booking.h"
#include "backend/Ranking.h"
#include "backend/functions/Functions.h"
#include "data/Roles.h"

namespace MyGame::Backend {

// Boards end after so many rows. A player's own rank is told also beyond them.
constexpr int mostSeasonRows = 100, mostClearRows = 10;

// {"tongguan":{"1|40000":[…]}}: who has cleared which layer
Json GetRankData(Call& call) { return {{"tongguan", call.storage.Clears(mostClearRows)}}; }

// {"data":{"Leaderboard":[{"StatValue":31,"Profile":{"PlayerId":"…","DisplayName":"…"}}]},"myPosition":4}
Json GetBackendRankData(Call& call)
{
    // Stays an empty list for any board name other than Rank_Season, so Leaderboard is there in
    // every answer.
    Json rows = Json::array();
    Json answer = Json::object();
    if (call.Text("rc_rankName") == "Rank_Season") {
        for (const Standing& standing : call.storage.SeasonBoard(mostSeasonRows))
            rows.push_back({{"StatValue", standing.layers},
                            {"Profile", {{"PlayerId", standing.account}, {"DisplayName", standing.name}}}});
        // 0 counts as a valid place. A negative one means the player is not on the board, and then
        // myPosition is left out rather than sent as a number.
        if (const int place = call.storage.SeasonPlace(call.account.id); place >= 0) answer["myPosition"] = place;
    }
    answer["data"] = {{"Leaderboard", rows}};
    return answer;
}

Json GetRankRewardsItems(Call& call)
{
    // The exchange empties the claim while it reads it, so a second call finds nothing and cannot
    // pay the same reward twice.
    const std::vector<ItemCount> reward = std::exchange(call.account.claims.rankReward, {});
    Give(call, {.items = reward});
    return {{"item", reward.empty() ? Json::array() : ItemList(reward)}};
}

Json GetPlayerTeamData(Call& call)
{
    const std::string player = call.Text("rc_playerid");
    // The caller's own account is taken from the call, as it stands right now; another player's is
    // looked up in the storage.
    const std::optional<Account> account = player == call.account.id ? call.account : call.storage.Find(player);
    // An unknown player gets the same two members, empty, so the shape of the answer does not
    // change.
    if (!account) return {{"teamData", Json::object()}, {"lordHead", 0}};
    return {{"teamData", TeamOf(*account)}, {"lordHead", account->lordHead}};
}

// {"14":{"player":{"content":"…","up":3,"down":0,…}}}: role, player, comment
Json GetScoreData(Call& call)
{
    Json comments = Json::object();
    for (const Comment& comment : call.storage.Comments()) {
        std::optional<Account> account = call.storage.Find(comment.account);
        if (!account) continue;  // damaged, and no reason to tell anybody but its player
        Json talents = Json::array();
        // An author who no longer has the role still gets the comment shown, with an empty
        // thisTalent.
        if (const OwnedRole* role = account->Role(comment.role))
            for (int line : role->talents)
                if (const auto talent = account->talents.find(line); talent != account->talents.end())
                    talents.push_back(std::to_string(line) + "|0|" + std::to_string(talent->second.level));
        comments[std::to_string(comment.role)][comment.account] = {
            {"content", comment.text},       {"up", comment.votes[0]},
            {"down", comment.votes[1]},      {"userName", ShownName(*account)},
            {"lordHead", account->lordHead}, {"role", TeamOf(*account)},
            {"thisTalent", talents}};
    }
    return comments;
}

// At most so many signs, and never half of one.
static std::string Shortened(std::string text, size_t signs)
{
    // Bytes of the form 10xxxxxx continue a UTF-8 sign, so only the others count. With two signs
    // allowed, "aéb" counts a at 0 and é at 1, passes over the byte at 2, and is cut at b to 3
    // bytes. The cut also ends the loop.
    for (size_t at = 0; at < text.size(); ++at)
        if ((text[at] & 0xC0) != 0x80 && signs-- == 0) text.resize(at);
    return text;
}

// "14|text": the player's one comment on a role
Json SaveScoreTalk(Call& call)
{
    constexpr size_t longestComment = 200;
    const std::string input = call.Text("rc_input");
    const size_t bar = input.find('|');
    // Without a bar this reads the whole input; the next line refuses that case before the text
    // behind the bar is used.
    const std::vector<int> role = ReadEntry(std::string_view(input).substr(0, bar), 1);
    if (bar == input.npos || role.empty() || !Find(call.tables.dataTankM, role[0])) return "0";
    call.storage.SaveComment(role[0], call.account.id, Shortened(input.substr(bar + 1), longestComment));
    return "1";
}

// ['14|player|0']: 0 up, 1 down, 2 report
Json SaveScoreFeedBack(Call& call)
{
    for (const std::string& item : call.List("rc_Arr")) {
        const size_t first = item.find('|');
        // The player is whatever lies between the first and the last bar: in "14|player|0" these
        // are at 2 and 9, which leaves 6 signs from 3 on. No bar and a single bar both make first
        // equal to last.
        const size_t last = item.rfind('|');
        if (first == last) continue;
        const std::vector<int> role = ReadEntry(std::string_view(item).substr(0, first), 1);
        const std::vector<int> vote = ReadEntry(std::string_view(item).substr(last + 1), 1);
        if (role.empty() || vote.empty() || vote[0] < 0 || vote[0] > 2) continue;
        call.storage.Vote(role[0], item.substr(first + 1, last - first - 1), vote[0]);
    }
    return "1";
}

Json MailItemTake(Call& call)
{
    Account& account = call.account;
    const auto mail = std::ranges::find(call.server.mails, call.Text("rc_newsID"), &Mail::id);
    // An empty group means a mail for everybody. Any entry in account.mails bars the taking,
    // whatever its status, and MailStatusSet writes to the same map.
    if (mail == call.server.mails.end() || (!mail->group.empty() && mail->group != account.userGroup) ||
        mail->attached.items.empty() || account.mails.contains(mail->id))
        return "0";
    account.mails[mail->id] = 0;
    Give(call, mail->attached);
    return ItemList(mail->attached.items);
}

// ['welcome|0','old|-1']: read or removed
Json MailStatusSet(Call& call)
{
    for (const std::string& item : call.List("rc_newsStatus")) {
        const size_t bar = item.rfind('|');
        // The last bar is the one that separates, so an id may hold bars itself; an empty id is
        // passed over.
        if (bar == item.npos || bar == 0) continue;
        const std::vector<int> status = ReadEntry(std::string_view(item).substr(bar + 1), 1);
        if (!status.empty() && (status[0] == 0 || status[0] == -1)) call.account.mails[item.substr(0, bar)] = status[0];
    }
    return true;
}

}  // namespace MyGame::Backend
