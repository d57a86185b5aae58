// server.json is read by the backend's own reader; what it gives away must exist in the tables.
#include <algorithm>
#include <climits>
#include <functional>
#include <numeric>
#include <regex>
#include <set>

#include "backend/ServerData.h"
#include "backend/ServerTime.h"
#include "engine/assets/Resources.h"
#include "engine/drawing/Texture.h"
#include "engine/text/Numbers.h"
#include "pack/Sources.h"
#include "rules/Cells.h"
#include "rules/Claims.h"
#include "rules/Store.h"
#include "rules/Talents.h"

namespace packer {

using namespace MyGame;

namespace {

constexpr const char* serverPath = "server/server.json";
constexpr size_t placesInTeam = 6;

// Holds the text of the file and the checks on it. All are const, yet they add mistakes to the
// sources, which they only refer to. Call HasItsLists first, then HasItsNumbers, and the others
// only when both agree, as they take the form of the file for granted.
struct ServerFile {
    // Must stay above text: members are initialised in this order, and text is read through it.
    Sources& sources;
    const std::string text = sources.ReadText(serverPath);

    std::string SourceOf(size_t byte) const
    {
        const auto before = std::string_view(text).substr(0, byte);
        return std::string(serverPath) + ":" + std::to_string(std::ranges::count(before, '\n') + 1);
    }

    void Report(const std::string& key, const std::string& mistake) const
    {
        // Finds the first place where the key stands in quotes, as a name or as a value, so that
        // ids of mails can be keys too. The line may thus be an earlier one than the entry that is
        // wrong. A key that is not in the file is reported with the path alone.
        const size_t at = text.find('"' + key + '"');
        sources.Report((at == text.npos ? serverPath : SourceOf(at)) + ", " + key, mistake);
    }

    void CheckRow(const std::string& key, std::string_view table, int line) const
    {
        // Rows count from 0, so a table of 10 rows has 9 as its last.
        if (line < 0 || line >= sources.RowsOf(table))
            Report(key, std::string(table) + " has no row " + std::to_string(line));
    }

    // Empty when there is no such role.
    std::string CellOfRole(int role, std::string_view column) const
    {
        const Table* roles = sources.FindTable("DataTank(RO)(Cloud)");
        // The row is tested before the cell is read, as callers pass numbers straight from the
        // file.
        const bool b_there = roles && role >= 0 && role < int(roles->cells.rows.size());
        return b_there ? roles->Cell(size_t(role), column) : "";
    }

    void CheckRole(const std::string& key, int role) const
    {
        CheckRow(key, "DataTank(RO)(Cloud)", role);
        // For a role that doesn't exist the cell is empty, so only CheckRow complains and the
        // mistake is told once.
        if (CellOfRole(role, "iAmSummon") == "true")
            Report(key, "role " + std::to_string(role) + " is only for battles");
    }

    void CheckGoods(const std::string& key, const Goods& goods) const
    {
        for (const ItemCount& item : goods.items) CheckRow(key, "DataItem(Cloud)", item.item);
        for (const RoleCount& role : goods.roles) CheckRole(key, role.role);
        for (const int talent : goods.talents) CheckRow(key, "DataTalent(Cloud)", talent);
    }

    // The game's reader passes over what it does not understand.
    Goods CheckPack(const std::string& key, const std::string& pack) const
    {
        const Goods goods = Rules::ReadPack(pack);
        const auto isNone = [](const auto& one) { return one.count < 1; };
        // Each piece has to become one item, role or talent. If a pack has three pieces and only
        // two entries come out, one was passed over. Counts below 1 are refused as well. What
        // could be read is still checked below, so that a missing row is told in the same run.
        if (goods.items.size() + goods.roles.size() + goods.talents.size() != Rules::Pieces(pack).size() ||
            std::ranges::any_of(goods.items, isNone) || std::ranges::any_of(goods.roles, isNone))
            Report(key, "cannot be \"" + pack + "\"");
        CheckGoods(key, goods);
        return goods;
    }

    // What the game is told of these gifts is a list of items: it would show nothing else.
    void CheckItemsOnly(const std::string& key, const Goods& goods) const
    {
        if (!goods.roles.empty() || !goods.talents.empty()) Report(key, "can only hold items");
    }

    void CheckPicture(const std::string& key, const char* home, const std::string& name) const
    {
        const engine::Bundle* pictures = engine::Resources::Open(home);
        if (!pictures || !pictures->Get<engine::Sprite>(name)) Report(key, std::string(home) + " has no " + name);
    }

    // The game finds heads, and the name and the picture of what is sold, by their numbers.
    void CheckLooks(const Backend::ServerData& data) const
    {
        // The names are put together from numbers here: a head is named by its value, a pack or
        // card by its place in the list. Moving a line therefore gives it another picture, and a
        // new third pack needs "pack_2".
        for (const int head : data.lordHeads)
            CheckPicture("lordHeads", "icon_head_lord", "lordHead_" + std::to_string(head));
        for (size_t pack = 0; pack < data.packs.size(); ++pack)
            CheckPicture("packs", "lobby_once_pack", "pack_" + std::to_string(pack));
        for (size_t card = 0; card < data.vipCards.size(); ++card)
            CheckPicture("vipCards", "lobby_once_pack", "card_" + std::to_string(card));

        // The pairs hold references, so the lists are not copied and must outlive this array.
        const std::pair<const char*, const std::vector<StoreItemDataClass>&> sold[] = {
            {"giftPacks", data.giftPacks}, {"rolePacks", data.rolePacks}, {"vipCards", data.vipCards}};
        for (const auto& [key, lines] : sold)
            for (const StoreItemDataClass& line : lines)
                for (const std::string& term : {line.name, line.des})
                    if (!term.empty() && !sources.terms.contains(term)) Report(key, "there is no term " + term);
    }

    // A day's sign-in tells of its items and of one role.
    void CheckSignIn(const Backend::ServerData& data) const
    {
        for (const Backend::SignInRewards& track : data.signIn)
            for (int day = 0; day < Rules::signInDays; ++day) {
                // A track takes consecutive packs: with firstPack 10, the third day gives pack 12.
                const int line = track.firstPack + day;
                const Goods goods = Rules::ReadPack(data.packs[size_t(line)]);
                if (goods.roles.size() > 1 || !goods.talents.empty() ||
                    (!goods.roles.empty() && goods.roles[0].count > 1))
                    Report("signIn", "can hold no talents and only one role: pack " + std::to_string(line));
            }
    }

    // The game passes over a member that it doesn't know.
    void CheckMembers(const engine::Json& object, const std::string& known) const
    {
        // The known names are one text with single spaces between them, which also serves as the
        // message.
        const std::vector<std::string_view> names = Rules::Pieces(known, ' ');
        for (const auto& [name, value] : object.items())
            if (std::ranges::count(names, name) == 0) Report(name, "is not one of " + known);
    }

    // Whether each list is there, long enough and of the right kind, and nothing has a name that the game doesn't know.
    bool HasItsLists(const engine::Json& file) const
    {
        using Json = engine::Json;
        // What each list needs: its least length, the test that its entries must pass and, for
        // objects, the names of their members. A list of objects without names here would have all
        // of its members reported.
        const struct {
            const char* key;
            size_t least;
            bool (Json::*isEntry)() const noexcept;
            const char* members = "";
        } lists[] = {
            {"lordHeads", 1, &Json::is_number},
            {"packs", 1, &Json::is_string},
            {"giftPacks", 0, &Json::is_object, "pack kind money diamonds oldPrice layer linkageID"},
            {"rolePacks", 0, &Json::is_object, "pack kind money diamonds"},
            {"vipCards", 0, &Json::is_object, "item count money diamonds"},
            {"doubleDiamondDaysOfMonth", 0, &Json::is_number},
            {"signIn", 2, &Json::is_object, "name firstPack"},
            {"dailyAds", 3, &Json::is_string},
            {"talentGradePercent", 1, &Json::is_number},
            {"rateUpRoles", 0, &Json::is_array},
            {"boxContents", 3, &Json::is_array},
            {"mails", 0, &Json::is_object, "id published group content get"},
        };
        // Mistakes are counted instead of returning at the first one, so that a single run tells
        // all of them. The same is done in HasItsNumbers.
        const size_t before = sources.mistakes.size();
        // Starts with the members that are no lists; the loop adds the others. A new member of the
        // file has to be named here or in lists, or it is reported as unknown.
        std::string known = "codePatch severType postContent pub_talentBoxPer newAccount ratesFromHKD codes";
        for (const auto& [key, least, isEntry, members] : lists) {
            // Added before anything can skip the rest, or a list that is wrong would be called
            // unknown too.
            known += std::string(" ") + key;
            // A file that is no object counts as having no lists. Asking it for a value would
            // throw and end the checks.
            const Json list = file.is_object() ? file.value(key, Json()) : Json();
            if (!list.is_array() || list.size() < least) {
                Report(key, "must be a list of " + std::to_string(least) + " or more");
                continue;
            }
            for (const Json& entry : list) {
                if (!(entry.*isEntry)())
                    Report(key, "cannot hold " + entry.dump());
                else if (entry.is_object())
                    CheckMembers(entry, members);
            }
        }
        // Only after the loop, when known is complete.
        CheckMembers(file, known);
        return sources.mistakes.size() == before;
    }

    // The reader of the file would stumble over these without naming them, or take a word for maintenance.
    bool HasItsNumbers(const engine::Json& file) const
    {
        const size_t before = sources.mistakes.size();
        // Begins outside of the permitted range, so that a number which is missing or can't be
        // read is reported as well.
        int severType = INT_MAX;
        engine::ReadNumber(engine::LenientText(file, "severType"), severType);
        if (severType < -2 || severType > 1) Report("severType", "must be 1, 0, -1 or -2");
        // HasItsLists must have agreed before: reading a const object with [] requires that the
        // member is there. It also made sure that each entry is a list.
        for (const engine::Json& pair : file["rateUpRoles"])
            if (pair.size() != 2 || !std::ranges::all_of(pair, &engine::Json::is_number))
                Report("rateUpRoles", "needs the rows of two roles, not " + pair.dump());
        // Reported under the currency, so that the message leads to its own line. The type is
        // tested first, as only a number can be compared with 0 in a meaningful way.
        for (const auto& [currency, rate] : engine::Member(file, "ratesFromHKD").items())
            if (!rate.is_number() || rate <= 0) Report(currency, "needs a number above 0, not " + rate.dump());
        return sources.mistakes.size() == before;
    }

    // Tells all languages whose text is not as it should be at once.
    void CheckTexts(const std::string& key, const engine::Json& texts, const std::string& wanted,
                    const std::function<bool(const std::string&)>& isRight) const
    {
        // Collects the languages, so that one message says, for example, "needs a text in de, fr".
        std::string wrong;
        for (const std::string& language : sources.languages)
            if (!isRight(engine::LenientText(texts, language))) wrong += (wrong.empty() ? "" : ", ") + language;
        if (!wrong.empty()) Report(key, wanted + " in " + wrong);
    }

    // The game gives the gifts of the first mail with an id.
    void CheckMails(const engine::Json& mails) const
    {
        std::set<std::string> ids;
        for (const engine::Json& mail : mails) {
            const std::string id = engine::LenientText(mail, "id");
            // insert gives false for an id that is already there. The second mail is still checked
            // in full.
            if (!ids.insert(id).second) Report(id, "there are two mails with this id");
            CheckItemsOnly(id, CheckPack(id, engine::LenientText(mail, "get")));
            CheckTexts(id, mail.value("content", engine::Json()), "needs a title, one | and a text",
                       [](const std::string& text) { return Rules::Pieces(text).size() == 2; });

            const std::string published = engine::LenientText(mail, "published");
            // The time is read and written again, and one of the two ways of writing must give the
            // same text, sign for sign. Whatever the reader skips or changes on the way shows up
            // as a difference.
            const Backend::Time time = Backend::ReadTime(published);
            if (published != Backend::SlashTime(time) && published != Backend::DashTime(time))
                Report(id, "published must be like 2027/01/31 09:00:00, not \"" + published + "\"");
        }
    }

    void CheckPrices(const engine::Json& file) const
    {
        for (const char* list : {"giftPacks", "rolePacks", "vipCards"})
            for (const engine::Json& line : file[list]) {
                // Below the lowest price, so that a line without a readable price is reported.
                // Free is allowed.
                int price = -1;
                // When a line has both, only money is looked at.
                engine::ReadNumber(engine::LenientText(line, line.contains("money") ? "money" : "diamonds"), price);
                if (price < 0) Report(list, "needs a price of 0 or more: " + line.dump());
            }
    }

    // Players are told the chances of talents, and after how many boxes one is sure.
    void CheckTalentChances(const Backend::ServerData& data) const
    {
        const int sum = std::accumulate(data.talentGradePercent.begin(), data.talentGradePercent.end(), 0);
        // Stops here, since texts compared with wrong chances would only bring more messages about
        // the same mistake.
        if (sum != 100) return Report("talentGradePercent", "must make 100, not " + std::to_string(sum));

        // What each text has to contain: chances of 70, 25 and 5 give "70%", "25%" and "5%",
        // followed by the two numbers of boxes from the rules. Changing either the chances or the
        // rules thus calls for new texts in all languages.
        std::vector<std::string> numbers;
        for (const int percent : data.talentGradePercent) numbers.push_back(std::to_string(percent) + "%");
        for (const int boxes : {Rules::talentsForSureGrade3, Rules::talentsForSureTarget})
            numbers.push_back(std::to_string(boxes));
        std::string wanted = "must tell";
        for (const std::string& number : numbers) wanted += " " + number;
        CheckTexts("pub_talentBoxPer", data.pub_talentBoxPer, wanted, [&](const std::string& text) {
            return std::ranges::all_of(numbers, [&](const std::string& number) {
                // The signs on both sides keep "5%" from being found in "25%", and a number of
                // boxes from being found in a percentage. They have to be there: a number at the
                // very start or end of the text doesn't count.
                return std::regex_search(text, std::regex("[^0-9]" + number + "[^0-9%]"));
            });
        });
    }

    // Half of the legends that players draw are featured roles.
    void CheckFeatured(int role) const
    {
        CheckRole("rateUpRoles", role);
        // Begins with a grade that passes: when the role doesn't exist, its cell is empty and
        // CheckRole has told so already.
        int grade = 2;
        engine::ReadNumber(CellOfRole(role, "quality"), grade);
        if (grade < 2) Report("rateUpRoles", "role " + std::to_string(role) + " is no legend");
    }

    void CheckContents(const engine::Json& file, const Backend::ServerData& data) const
    {
        // Takes the text from the file, because data holds the goods already read, where a piece
        // that was passed over no longer shows.
        CheckPack("newAccount", engine::LenientText(file, "newAccount"));
        // The message spells out placesInTeam, so change both together.
        if (data.newAccount.roles.empty() || data.newAccount.roles.size() > placesInTeam)
            Report("newAccount", "needs 1 to 6 roles, which are the first team");
        for (const std::string& pack : data.packs) CheckPack("packs", pack);
        // This one reward is a fixed word and not a pack, so it must not reach CheckPack.
        for (const std::string& reward : data.dailyAds)
            if (reward != Backend::hourOfIdleGold) CheckItemsOnly("dailyAds", CheckPack("dailyAds", reward));
        for (const auto& contents : data.boxContents)
            for (const std::string& content : contents)
                CheckItemsOnly("boxContents", CheckPack("boxContents", content));
        for (const auto& [code, goods] : data.codes) {
            CheckItemsOnly("codes", CheckPack("codes", goods));
            // Codes are checked by the same function as the rules use, so a code that can't be
            // entered is noticed here.
            if (!Rules::IsGiftCode(code)) Report("codes", "players need 9 signs with @ and g, not \"" + code + "\"");
        }
        CheckMails(file["mails"]);
        CheckTexts("postContent", data.postContent, "needs a text",
                   [](const std::string& text) { return !text.empty(); });
        CheckPrices(file);
        CheckTalentChances(data);
        CheckSignIn(data);
        // The line of a card is the row of its item.
        for (const StoreItemDataClass& card : data.vipCards) CheckRow("vipCards", "DataItem(Cloud)", card._line);
        for (const auto& pair : data.rateUpRoles)
            for (const int role : pair) CheckFeatured(role);
    }

    // Roles name their packs by the lines of this file.
    void CheckRolePacks(int packs) const
    {
        // Without the table there are no rows to check, and the loop ends at once.
        const Table* roles = sources.FindTable("DataTank(RO)(Cloud)");
        for (size_t row = 0; roles && row < roles->cells.rows.size(); ++row) {
            const std::string cell = roles->Cell(row, "packLines");
            // A cell with nothing but 0 is passed over. Within a longer list, 0 is the first line
            // like any other.
            if (cell == "0") continue;
            for (const int line : Rules::Numbers(cell))
                if (line < 0 || line >= packs)
                    sources.Report(roles->SourceOf(row, "packLines"),
                                   "rolePacks of server.json has no line " + std::to_string(line));
        }
    }
};

}  // namespace

void CheckServerData(Sources& sources)
{
    // Asked first, because [] on the next line would add the bundle if it were missing.
    if (!sources.bundles.contains("resources")) return;
    // The checks are only for builds whose resources have the server part; otherwise the file
    // isn't even read.
    if (std::ranges::count(sources.bundles["resources"], "server", &Part::name) == 0) return;

    // Reads the file outside of the try, so an error from reading goes on to the caller.
    const ServerFile file{sources};
    try {
        const engine::Json json = engine::Json::parse(file.text);
        // The order matters: HasItsNumbers goes through lists that HasItsLists has found, and ||
        // skips it when they are wrong. Either way ReadServerData never gets a file that failed
        // here.
        if (!file.HasItsLists(json) || !file.HasItsNumbers(json)) return;
        const Backend::ServerData data = Backend::ReadServerData(file.text);
        // Gets both forms: the raw one still shows what was written, the other what the backend
        // makes of it.
        file.CheckContents(json, data);
        file.CheckLooks(data);
        file.CheckRolePacks(int(data.rolePacks.size()));
    } catch (const engine::Json::parse_error&) {
        // told already
    } catch (const std::exception& error) {
        // Whatever else the reader or a check throws becomes one more mistake at the file, and the
        // caller can go on.
        sources.Report(serverPath, error.what());
    }
}

}  // namespace packer
