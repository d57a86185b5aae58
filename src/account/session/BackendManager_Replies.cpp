// How the six answers of the start are read into SaveManager. What cannot be read raises an error, and nothing takes
// its place: a key that is no number must not become role 0.
#include <algorithm>
#include <cmath>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "data/Items.h"
#include "data/Roles.h"
#include "data/Store.h"
#include "data/Talents.h"
#include "engine/core/Log.h"
#include "engine/storage/SaveFile.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "rules/Cells.h"
#include "rules/Claims.h"
#include "ui/LG.h"

namespace MyGame {

using engine::Json;
using engine::LenientText;

// ---- pieces of the answers

// Null, which lists nothing, for a member that is missing.
static const Json& MemberOr(const Json& object, const char* name)
{
    static const Json nothing;
    return object.contains(name) ? object[name] : nothing;
}

static std::string NeededText(const Json& object, const char* name)
{
    if (MemberOr(object, name).is_null()) throw engine::Error(std::string("JSON: no member ") + name);
    return engine::TextOf(object[name]);
}

// A number or its text; 0 for null.
static int Number(const Json& value)
{
    double number = 0;
    if (!value.is_null() && !engine::ReadNumber(engine::TextOf(value), number))
        throw engine::Error("JSON: a number wanted, found " + value.dump());
    return int(std::lrint(std::clamp<double>(number, INT32_MIN, INT32_MAX)));
}
static int Number(const Json& object, const char* name) { return Number(MemberOr(object, name)); }
static int LineOf(const std::string& key) { return Number(Json(key)); }

// Items and chests have the numbers 0 to 255.
static bool ReadSmallID(const Json& value, uint8_t& id)
{
    if (engine::ReadNumber(engine::TextOf(value), id)) return true;
    engine::LogError(engine::TextOf(value) + "此itemID包含特殊字符");  // no such number
    return false;
}

// Whatever the account names is shown from its table later on.
template <class Row>
static bool IsInTable(const TableRef<Row>& table, int line, const std::string& kind)
{
    if (line >= 0 && line < table.Count()) return true;
    engine::LogError("the account has " + kind + " " + std::to_string(line) + ", which its table lacks");
    return false;
}

static std::vector<int> NumberList(const Json& list)
{
    std::vector<int> numbers;
    for (const Json& value : list) numbers.push_back(Number(value));
    return numbers;
}

static std::vector<std::string> TextList(const Json& list)
{
    std::vector<std::string> texts;
    for (const Json& value : list) texts.push_back(engine::TextOf(value));
    return texts;
}

// {"14": 3}: numbers by line
static std::map<int, int> NumbersByLine(const Json& object)
{
    std::map<int, int> numbers;
    for (const auto& [line, value] : object.items()) numbers.emplace(LineOf(line), Number(value));
    return numbers;
}

static std::map<std::string, int> NumbersByName(const Json& object)
{
    std::map<std::string, int> numbers;
    for (const auto& [name, value] : object.items()) numbers.emplace(name, Number(value));
    return numbers;
}

static Json ObjectIn(const Json& text)
{
    Json object = BackendManager::jsonStringToHashtable(text);
    if (object.is_null()) throw engine::Error("JSON: cannot read " + text.dump());
    return object;
}

static Json ListIn(const Json& text)
{
    Json list = BackendManager::jsonToArrayList(text);
    if (list.is_null()) throw engine::Error("JSON: cannot read " + text.dump());
    return list;
}

// ---- roles: whether the account is new, and a text with the roles

// 35 or "35|5|2": only the line is read.
static std::array<int, 3> WornTalents(const Json& talents)
{
    std::array<int, 3> worn = {-1, -1, -1};
    for (size_t slot = 0; slot < std::min(talents.size(), worn.size()); ++slot) {
        const std::string text = engine::TextOf(engine::Entry(talents, slot));
        const int line = LineOf(text.substr(0, text.find('|')));
        if (line != -1 && IsInTable(SaveManager::me->dataTalent, line, "talent")) worn[slot] = line;
    }
    return worn;
}

// Those that the player has paid for, on top of the weapon's own attributes.
static void ReadWeaponEntries(const std::string& weaKey, const Json& entries)
{
    SaveManager& player = *SaveManager::me;
    SaveManager::Attributes& attributes = player.dic_WeaKey_Att[weaKey] =
        player.GetNewWeaAttDic(Rules::NumberAt(weaKey, 0));
    for (const auto& [key, value] : entries.items()) attributes[key] = float(engine::LenientNumber(value));
}

static void ReadRole(const Json& role)
{
    SaveManager& player = *SaveManager::me;
    const int chKey = Number(role, "tankLine");
    if (!IsInTable(player.dataTankM, chKey, "role")) return;
    if (player.dic_ChKey_TalentIDs.contains(chKey))
        return engine::LogError("dic_ChKey_TalentID_QualityID 已存在角色" + std::to_string(chKey));  // it came twice

    player.dic_ChKey_TalentIDs[chKey] = WornTalents(MemberOr(role, "talent"));
    if (role.contains("weaponKey")) player.dic_chKey_WeaKey[chKey] = LenientText(role, "weaponKey");
    if (role.contains("weaponEntries")) ReadWeaponEntries(NeededText(role, "weaponKey"), role["weaponEntries"]);
    if (LenientText(role, "lock") == "1") player.dic_chKey_LockStatus[std::to_string(chKey)] = 1;
    if (role.contains("starChip")) player.dic_ChKey_StarChips[chKey] = Number(role, "starChip");
    if (role.contains("tupoLevel")) player.dic_ChKey_TuPoLevel[chKey] = Number(role, "tupoLevel");
    if (role.contains("firstGetDate")) player.dic_ChKey_firstGetDate[chKey] = LenientText(role, "firstGetDate");
    player.dic_ChKey_Level[chKey] = std::max(Number(role, "level"), 1);
    player.haveChList.push_back(chKey);
}

void BackendManager::LoadServer_HaveRole_Server(const Json& obj)
{
    if (obj.is_null()) engine::Log("角色：obj为NULL或者是新账号");  // no answer, or a new account
    const Json answer = ListIn(obj);
    SaveManager::itsNewGame = engine::TextOf(engine::Entry(answer, 0)) == "1";
    for (const Json& role : ObjectIn(engine::Entry(answer, 1))) ReadRole(role);
    engine::Log("角色：数据获取完毕");  // the roles are here
}

// ---- items, the player and all progress: a list of fifteen parts, most of them texts that hold JSON

static void ReadItems(const Json& part)
{
    for (const Json& item : ListIn(part)) {
        uint8_t line = 0;
        if (!ReadSmallID(MemberOr(item, "item"), line)) continue;

        const bool b_noNumber = LenientText(item, "count") == "NaN";
        if (b_noNumber)
            engine::LogError("服务器中道具" + std::to_string(line) + "的count是NaN");  // its count is no number
        SaveManager::me->dic_HaveItems[line] = b_noNumber ? 0 : Number(item, "count");
    }
}

static void ReadProfile(const Json& part)
{
    SaveManager& player = *SaveManager::me;
    const Json profile = ObjectIn(part);
    if (!LenientText(profile, "lordHead").empty()) player._lordHeadID = Number(profile, "lordHead");
    player.list_haveLordHeadIDs = NumberList(MemberOr(profile, "lordHeadHaveIDArr"));
    player.overStageRewardList = NumberList(MemberOr(profile, "overLevelStage"));
    for (const auto& [row, columns] : MemberOr(profile, "overPassCountReward").items())
        player.overPassCountRewardList[LineOf(row)] = TextList(columns);
    player.overOpenBoxRewardList = NumberList(MemberOr(profile, "overOpenBoxReward"));
    player.overUseMoneyRewardList = NumberList(MemberOr(profile, "overUseMoneyReward"));
    player.overLayerRewardList = TextList(MemberOr(profile, "overLayerStage"));
    player.overUseDiamondRewardList = NumberList(MemberOr(profile, "overUseDiamondReward"));
    if (profile.contains("userName")) BackendManager::userName = LenientText(profile, "userName");
    BackendManager::userGroup = LenientText(profile, "userGroup");
}

static void ReadTechnology(const Json& part)
{
    SaveManager& player = *SaveManager::me;
    const Json nodes = ObjectIn(part);
    for (const auto& [line, node] : nodes.items())
        if (!line.empty()) player.dic_TechnologyActiveLine_child[LineOf(line)] = Number(node);
}

static void ReadBuilds(const Json& part)
{
    SaveManager& player = *SaveManager::me;
    const Json builds = ObjectIn(part);
    const auto read = [&](const char* kind, std::map<int, SaveManager::Texts>& boxes) {
        for (const auto& [key, build] : engine::Member(builds, kind).items()) {
            if (key == "newGameBuild" || key == "weiSuiJiQ3" || key == "weiSuiJiQ4") continue;
            if (key == "baodi") {
                player.dic_baodiType_count[kind] = Number(build);
                continue;
            }
            SaveManager::Texts& box = boxes[LineOf(key)];
            for (const auto& [name, value] : build.items()) box[name] = engine::TextOf(value);
        }
    };
    read("weapon", player.dicWea_biuLine_buildBox);
    read("device", player.dicDevice_biuLine_buildBox);
}

static void ReadBook(const Json& part)
{
    const Json book = ObjectIn(part);
    for (const auto& [type, lines] : book.items()) {
        auto& known = SaveManager::me->dicHandBook_Type_Line_QIDOrStatus[type];
        for (const auto& [line, tiers] : lines.items())
            if (line.find('=') == line.npos)
                known[LineOf(line)] = {Number(tiers, "0"), Number(tiers, "1"), Number(tiers, "2"), Number(tiers, "3")};
    }
}

static void ReadCounters(const Json& part) { SaveManager::me->dic_SaveUse_Count = NumbersByName(ObjectIn(part)); }

static void ReadTalents(const Json& part)
{
    SaveManager& player = *SaveManager::me;
    const Json talents = ObjectIn(part);
    player.dic_TalentLine_Chip = NumbersByLine(MemberOr(talents, "chip"));
    for (const auto& [line, level] : NumbersByLine(MemberOr(talents, "level")))
        if (IsInTable(player.dataTalent, line, "talent")) player.dic_TalentLine_Level[line] = level;
}

static void ReadMails(const Json& part) { SaveManager::me->dic_newsKey_status = NumbersByName(ObjectIn(part)); }

// The choice of a server needs it at the next start. The login does not fail over a file that cannot be written.
static void ReadCountry(const Json& part)
{
    BackendManager::countryCode = engine::TextOf(part);
    engine::Log("serverCountryCode:" + BackendManager::countryCode);
    engine::Guarded("saving serverCountryCode",
                    [] { engine::SaveFile::Save("serverCountryCode", BackendManager::countryCode); });
}

static void ReadServerTime(const Json& part)
{
    const Json time = ObjectIn(part);
    SaveManager::me->NoteServerTime(SaveManager::SlashTimeFixToDashTime(NeededText(time, "nowTime")));
    SaveManager::me->serverWeek = Number(time, "nowWeek");
}

void BackendManager::LoadServer_HaveItems_OverSet(const Json& obj)
{
    constexpr struct {
        size_t place;
        void (*read)(const Json&);
    } parts[] = {{0, ReadItems},    {3, ReadProfile},  {5, ReadTechnology}, {6, ReadBuilds},   {8, ReadBook},
                 {9, ReadCounters}, {11, ReadTalents}, {12, ReadMails},     {13, ReadCountry}, {14, ReadServerTime}};

    userGroup.clear();  // of the account before
    const Json answer = ListIn(obj);
    for (const auto& [place, read] : parts)
        if (const Json& part = engine::Entry(answer, place); !part.is_null() && engine::TextOf(part) != "0") read(part);

    SaveManager::me->FixItemZero();
    SaveManager::me->InitGetLordLevelAndNeed();  // the levels up to here have had their rewards
    SaveManager::me->RecallUnseenLordLevels();
}

// ---- what is kept for a day

static void ReadSignIn(const Json& tracks)
{
    for (const auto& [track, entry] : tracks.items()) {
        SaveManager::Texts status;
        const Json& days = engine::Member(entry, "data");
        for (int day = 1; day <= Rules::signInDays; ++day) {
            const std::string name = "day" + std::to_string(day) + "_itemLine";
            if (days.contains(name)) status[name] = LenientText(days, name);
        }
        if (days.contains("name")) status["name"] = LG::St(LenientText(days, "name"));
        status["count"] = std::to_string(Number(entry, "count"));
        status["canGet"] = LenientText(entry, "canGet");
        status["_huiguiMinutes"] = NeededText(entry, "_huiguiMinutes");
        SaveManager::me->dic_dailyLine_Status[LineOf(track)] = std::move(status);
    }
}

static std::map<std::string, int> CountersOfMode(const Json& mode)
{
    std::map<std::string, int> counters;
    for (const auto& [name, value] : mode.items()) counters[name] = int(engine::LenientInt(value));
    return counters;
}

// One member of "saveTime". Its parts go into one flat map, under the keys by which the panels know them.
static void ReadSaveTime(const std::string& name, const Json& value)
{
    SaveManager& player = *SaveManager::me;
    const auto keep = [&](const std::string& key, const char* member) {
        player.dic_saveTime_data.emplace(key, NeededText(value, member));
    };

    if (name == "Q1TimeTalentBox") {
        keep("normalTalentBox_LastTime", "lastTime");
        keep("freeCount", "freeCount");
    } else if (name == "Q3TimeTalentBox") {
        keep("goodTalentBox_LastTime", "lastTime");
    } else if (name.find("ADBox") != name.npos) {
        keep(name + "_noCDCountRemain", "_noCDCountRemain");
    } else if (name == "TXTalentBox") {
        if (value.contains("baodiCount") && value.contains("baodiGet")) {
            keep("TXTalentBox_BaoDiCountQ4", "baodiCount");
            keep("TXTalentBox_BaoDiGetQ4", "baodiGet");
        }
        player.dic_saveTime_data["TXTalentBox_BaoDiCountQ3"] =
            value.contains("baodiCountQ3") ? LenientText(value, "baodiCountQ3") : "0";
    } else if (name == "season") {
        player.hasSeasonData = CountersOfMode(value);
    } else if (name == "bossFight") {
        player.hasBossFightData = CountersOfMode(value);
    } else if (name == "gachaPoint") {
        player.list_GachaPointDetail = {Number(value, "_nowPoint"), Number(value, "_nowPointType2"),
                                        Number(value, "_heapGachaPijiu")};
        keep("remainGachaFree", "_remainFree");
    } else if (name == "ADBuildRemain") {
        if (value.contains("0")) keep("BuildLine0_remainADCount", "0");
        if (value.contains("1")) keep("BuildLine1_remainADCount", "1");
    } else if (name == "dayADgetOverCount" || name == "storeRefreshCount_AD" || name == "storeRefreshCount_Diamond") {
        player.dic_saveTime_data[name] = engine::TextOf(value);
    } else if (name == "autoBattle") {
        keep("autoBattle_usingQuality", "usingQuality");
        keep("autoBattle_remainSecond", "remainSecond");
    } else if (name == "Rank" && value.contains("rankRewards")) {
        player.dic_saveTime_data["rankRewards"] = "TRUE";
    }
}

void BackendManager::LoadServerGetDay_Overset(const Json& obj)
{
    const Json answer = jsonStringToHashtable(obj);
    if (!answer.contains("dailyPackage")) return;

    const Json& daily = answer["dailyPackage"];
    ReadSignIn(engine::Member(daily, "package"));
    if (!daily.contains("saveTime")) return;

    for (const auto& [name, value] : daily["saveTime"].items()) ReadSaveTime(name, value);
    engine::Log("saveTime数据: 获取完毕");  // the timers are here
}

// ---- levels

void BackendManager::LoadServer_LevelOpenInfo_OverSet(const Json& obj)
{
    if (obj.is_null()) return;
    if (engine::TextOf(obj) == "0") throw engine::Error("JSON: a list wanted, found 0");

    SaveManager& player = *SaveManager::me;
    for (const Json& level : ListIn(obj)) {
        const std::string id = NeededText(level, "levelInfo");
        const int waves = Number(level, "starInfo");
        if (id.find('|') != id.npos) player.SaveDicLevelOpen(id, waves);
    }
    engine::Log("获取关卡完毕！！！");  // the levels are here
    player._xunhuanSelectBattleLine = player.GetNextLayer();
}

// ---- the store

static std::vector<StoreItemDataClass> StoreRows(const Json& list)
{
    std::vector<StoreItemDataClass> rows;
    for (const Json& entry : list) {
        StoreItemDataClass& row = rows.emplace_back();
        row.name = LenientText(entry, "name");
        row.backendID = LenientText(entry, "backendID");
        row._line = Number(entry, "_line");
        row._count = Number(entry, "_count");
        row.quality = ItemQuality(Number(entry, "quality"));
        row._needItem = Number(entry, "_needItem");
        row._needCount = Number(entry, "_needCount");
        row._needUserLv = Number(entry, "_needUserLv");
        row._prop = float(engine::LenientNumber(entry, "_prop"));
        row.giftPackType = GfitPackType(Number(entry, "giftPackType"));
        row._buyLimit = Number(entry, "_buyLimit");
        row._refreshNeedDay = Number(entry, "_refreshNeedDay");
        row.linkageID = LenientText(entry, "linkageID");
        row.des = LenientText(entry, "des");
    }
    return rows;
}

static std::vector<ItemDataClass> PackRows(const Json& list)
{
    std::vector<ItemDataClass> rows;
    for (const Json& entry : list) {
        ItemDataClass& row = rows.emplace_back();
        row.id = LenientText(entry, "id");
        row.idTips = LenientText(entry, "idTips");
        row.name = LenientText(entry, "name");
        row.des = LenientText(entry, "des");
    }
    return rows;
}

void BackendManager::GetServer_GetStoreData_OverSet(const Json& obj)
{
    engine::Log("store data Ok");
    SaveManager& player = *SaveManager::me;
    const Json store = jsonStringToHashtable(obj);
    player.list_RandomStoreLines = NumberList(engine::Member(store, "randomStoreItem"));
    std::erase_if(player.list_RandomStoreLines,
                  [&](int line) { return !IsInTable(player.dataStoreM, line, "store line"); });
    player.saveRandomStoreLastTime = SaveManager::SlashTimeFixToDashTime(NeededText(store, "lastTime"));
    player.dic_DiaLimitStoreLine_Remain = NumbersByLine(engine::Member(store, "limitDiamondStoreItem"));
    player.dic_SeasonLimitStoreLine_Remain = NumbersByLine(engine::Member(store, "limitSeasonStoreItem"));
    for (const auto& [limit, lines] : engine::Member(store, "limitPackStoreItem").items())
        player.dic_GiftPackLimitStoreLine_Remain[limit] = NumbersByLine(lines);
    const Json& cards = MemberOr(store, "vipCardData");
    for (const auto& [line, since] : cards.items()) player.has_vipCardData[LineOf(line)] = engine::TextOf(since);

    player.ArrDataStoreGiftPack = StoreRows(MemberOr(store, "DataStoreGiftPack"));
    player.ArrDataStoreRoleGiftPack = StoreRows(MemberOr(store, "DataStoreRoleGiftPack"));
    player.ArrDataStoreVIPCard = StoreRows(MemberOr(store, "DataStoreVIPCard"));
    player.ArrDataPack = PackRows(MemberOr(store, "DataPack"));
    player.dataPackM = TableRef<ItemDataClass>(player.ArrDataPack);

    const Json& holiday = MemberOr(store, "SpecialHoliday");
    const Json& pools = MemberOr(holiday, "GachaUpPool");
    for (const auto& [until, roles] : pools.items()) player.hasSpecialHoliday.GachaUpPool[until] = NumberList(roles);
    player.hasSpecialHoliday.DiamondDoubledDay = TextList(MemberOr(holiday, "DiamondDoubledDay"));
    player.storeDataGetOver = true;
}

// ---- tasks. Kinds that this version does not know are left out.

void BackendManager::LoadServer_GetTaskData_Overset(const Json& obj)
{
    const Json answer = ObjectIn(obj);
    for (const SaveManager::TaskKind& kind : SaveManager::me->TaskKinds())
        for (const auto& [line, task] : MemberOr(answer, kind.name).items()) {
            const Json& status = MemberOr(task, "status");
            if (task.contains("status"))
                kind.ended[LineOf(line)] = !status.is_null() && engine::StrictText(status) == "1";
            kind.counts[LineOf(line)] = Number(task, "overCount");
        }
    for (const Json& chest : MemberOr(answer, "dailyRewardOverID"))
        if (uint8_t id = 0; ReadSmallID(chest, id)) SaveManager::me->dic_taskDailyListRewardGetOveID.push_back(id);
}

}  // namespace MyGame
