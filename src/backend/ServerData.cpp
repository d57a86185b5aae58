/*
 * Turns the text of a JSON document into one ServerData value. ReadServerData parses the text,
 * copies plain members straight over and hands the sale lines and mails to small readers that
 * build one record for each row. Check runs last, because it compares the finished lists with each
 * other: lines and sign-in tracks refer to packs by index. Faults found by this code are raised as
 * engine::Error, so the caller gets a complete value or none.
 */
#include "backend/ServerData.h"

#include "engine/core/Log.h"
#include "engine/text/Numbers.h"
#include "rules/Cells.h"
#include "rules/Store.h"

namespace MyGame::Backend {

using engine::Json;
using engine::LenientInt;
using engine::LenientText;
using engine::Member;

static const std::string noLinkage = "0";

// The position of a name in the enum's list becomes the enum value, which is right only while the
// members count up from 0 without gaps. In a list "a, b, c" the name "c" gives 2.
static GfitPackType ReadKind(const std::string& name)
{
    const auto kinds = Rules::Pieces(MemberNames(GfitPackType()), ',');
    for (size_t kind = 0; kind < kinds.size(); ++kind)
        if (engine::Trimmed(kinds[kind]) == name) return GfitPackType(kind);
    // There is no default kind: one unknown name ends the whole read.
    throw engine::Error("server data: no kind of pack is called " + name);
}

// Something sold for real money has a product of its own in the purchase catalogue.
static void SetPrice(StoreItemDataClass& line, const Json& row, const std::string& product)
{
    // The presence of the member decides, not its value. A row with "money": 0 is still priced in
    // real money, and its "diamonds" are then ignored.
    const bool b_money = row.contains("money");
    line._needItem = b_money ? Item::realMoney : Item::diamonds;
    line._needCount = int(LenientInt(row, b_money ? "money" : "diamonds"));
    // Lines priced in diamonds keep the default backendID, and the product passed in goes unused.
    if (b_money) line.backendID = product;
}

// The pack number serves three times: a row with pack 7 gets the name "L_pack7", sells index 7 of
// the packs and, if it costs money, is the product "pack_7".
static std::vector<StoreItemDataClass> ReadPackLines(const Json& rows)
{
    std::vector<StoreItemDataClass> lines;
    for (const Json& row : rows) {
        const std::string pack = LenientText(row, "pack");
        StoreItemDataClass& line = lines.emplace_back();
        line.name = "L_pack" + pack;
        line._line = int(LenientInt(row, "pack"));
        line._count = 1;
        line.quality = ItemQuality::Q1;
        line.giftPackType = ReadKind(LenientText(row, "kind"));
        line._buyLimit = 1;
        line._needUserLv = int(LenientInt(row, "layer"));
        line._prop = float(LenientInt(row, "oldPrice"));
        line.linkageID = row.contains("linkageID") ? LenientText(row, "linkageID") : noLinkage;
        SetPrice(line, row, "pack_" + pack);
    }
    return lines;
}

static std::vector<StoreItemDataClass> ReadVipCards(const Json& rows)
{
    std::vector<StoreItemDataClass> lines;
    for (const Json& row : rows) {
        // Taken before the new line is added, so cards count from 0: the first is "L_vip0" and its
        // product "vip_0". Moving rows in the JSON therefore changes the names and products of the
        // cards.
        const std::string number = std::to_string(lines.size());
        StoreItemDataClass& line = lines.emplace_back();
        line.name = "L_vip" + number;
        line.des = line.name + "_d";
        line._line = int(LenientInt(row, "item"));
        line._count = int(LenientInt(row, "count"));
        line.quality = ItemQuality::Q2;
        line._buyLimit = 1;
        line.linkageID = noLinkage;
        SetPrice(line, row, "vip_" + number);
    }
    return lines;
}

static std::vector<Mail> ReadMails(const Json& rows)
{
    std::vector<Mail> mails;
    for (const Json& row : rows) {
        // The body repeats just these parts of the row, and leaves out those the row lacks. The id
        // and the time are kept only in the Mail itself.
        Json body = Json::object();
        for (const char* part : {"group", "content", "get"})
            if (row.contains(part)) body[part] = row[part];
        mails.push_back({LenientText(row, "id"), ReadTime(LenientText(row, "published")), LenientText(row, "group"),
                         Rules::ReadPack(LenientText(row, "get")), body.dump()});
    }
    return mails;
}

// Lines and packs are used without further doubts later on.
static void Check(const ServerData& data)
{
    const auto demand = [](bool b_sound, const char* fault) {
        if (!b_sound) throw engine::Error(std::string("server data: ") + fault);
    };
    // A pack is named by its index, so with 10 packs the numbers 0 to 9 are valid.
    const auto isPack = [&](int pack) { return pack >= 0 && pack < int(data.packs.size()); };
    // The VIP cards are not among these, since their _line comes from "item" and is no index into
    // the packs.
    for (const auto* lines : {&data.giftPacks, &data.rolePacks})
        for (const StoreItemDataClass& line : *lines) demand(isPack(line._line), "a line sells a pack that is missing");
    // Testing both ends covers the five packs between them. With 10 packs a track may start at 3,
    // using 3 to 9, but not at 4.
    for (const SignInRewards& track : data.signIn)
        demand(isPack(track.firstPack) && isPack(track.firstPack + 6), "a sign-in track needs seven packs");
    // Opening a box picks one entry from its list, so each list needs at least one.
    for (const auto& contents : data.boxContents) demand(!contents.empty(), "a kind of box has no contents");
    for (const Mail& mail : data.mails) demand(!mail.id.empty(), "a mail has no id");
}

ServerData ReadServerData(std::string_view text)
{
    const std::optional<Json> read = engine::ReadJson(text);
    if (!read) throw engine::Error("server data: not JSON");
    // Refers into the optional above, which has to stay alive until everything has been copied
    // out.
    const Json& file = *read;

    ServerData data;
    data.codePatch = LenientText(file, "codePatch");
    data.severType = int(LenientInt(file, "severType"));
    data.postContent = Member(file, "postContent");
    data.pub_talentBoxPer = Member(file, "pub_talentBoxPer");

    data.newAccount = Rules::ReadPack(LenientText(file, "newAccount"));
    Member(file, "lordHeads").get_to(data.lordHeads);

    Member(file, "packs").get_to(data.packs);
    data.giftPacks = ReadPackLines(Member(file, "giftPacks"));
    data.rolePacks = ReadPackLines(Member(file, "rolePacks"));
    data.vipCards = ReadVipCards(Member(file, "vipCards"));
    for (const auto& [currency, rate] : Member(file, "ratesFromHKD").items()) data.ratesFromHKD[currency] = rate;
    Member(file, "doubleDiamondDaysOfMonth").get_to(data.doubleDiamondDaysOfMonth);

    const Json& signIn = Member(file, "signIn");
    // Tracks are matched by position, and the size of the array sets how many are read; further
    // entries in the JSON are ignored.
    for (size_t track = 0; track < data.signIn.size(); ++track)
        data.signIn[track] = {LenientText(engine::Entry(signIn, track), "name"),
                              int(LenientInt(engine::Entry(signIn, track), "firstPack"))};
    Member(file, "dailyAds").get_to(data.dailyAds);
    Member(file, "talentGradePercent").get_to(data.talentGradePercent);
    Member(file, "rateUpRoles").get_to(data.rateUpRoles);
    Member(file, "boxContents").get_to(data.boxContents);

    for (const auto& [code, goods] : Member(file, "codes").items()) data.codes[code] = goods;
    data.mails = ReadMails(Member(file, "mails"));
    // Has to come after all the lists are filled, as a line may refer to any of the packs.
    Check(data);
    return data;
}

}  // namespace MyGame::Backend
