// The player's account is read in three steps, since later answers build on earlier ones. Whatever cannot be
// read leads back to the login.
#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Log.h"
#include "engine/net/BackendClient.h"
#include "engine/storage/SaveFile.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "progression/roles/TeamDataManager.h"
#include "progression/weapons/WeaponDataManager.h"
#include "rules/Cells.h"
#include "ui/LG.h"

namespace MyGame {

using engine::Json;
using engine::LenientInt;
using engine::LenientText;

void BackendManager::StartGetData() { StartRoutine(GetDataFormServer()); }

engine::Routine BackendManager::GetDataFormServer()
{
    using Me = BackendManager;
    if (!SaveManager::me) {
        engine::Object& store = engine::Object::Create("SaveManager");
        store.KeepOverScenes();
        saveSceneObject = store;
        store.Add<SaveManager>();
        store.Add<TeamDataManager>();
        store.Add<WeaponDataManager>();
    }
    if (!SaveManager::me->dataTankM) co_return;  // the player was told
    loadingServerOver = false;
    _getServerCount = 0;

    Load("LoadHaveRole", {{"rc_getRole", "get"}}, &Me::LoadServer_HaveRole_Server, "角色数据,获取失败！");
    co_await engine::Until([this] { return _getServerCount >= 1; });

    Load("GetUserItems", {{"itemType", "all"}}, &Me::LoadServer_HaveItems_OverSet, "item,获取失败！");
    Load("GetDay", {{"rc_get", "get"}}, &Me::LoadServerGetDay_Overset, "每日每周数据，获取失败！");
    co_await engine::Until([this] { return _getServerCount >= 3; });

    Load("GetLevelOpenData", {{"rc_getLevelOpenData", "get"}}, &Me::LoadServer_LevelOpenInfo_OverSet,
         "关卡数据,获取失败！");
    Load("GetStoreData", {{"rc_get", "get"}}, &Me::GetServer_GetStoreData_OverSet, "商店数据获取失败");
    Load("GetTaskData", {{"rc_get", "get"}}, &Me::LoadServer_GetTaskData_Overset, "任务数据，获取失败！");
    co_await engine::Until([this] { return B_ServerLoadOver(); });
    if (SaveManager::itsNewGame) SaveManager::me->SaveDataNowTimeToCloud();
    loadingServerOver = true;
}

void BackendManager::Load(const char* function, const Json& parameter, Reader reader, const char* failure)
{
    const auto giveUp = [this, failure](const std::string& error) {
        engine::LogError(failure + (" " + error));
        ErrorToRetrun(true);
    };
    const auto onAnswer = [this, reader, giveUp](const Json& answer) {
        try {
            (this->*reader)(answer);
            ++_getServerCount;
        } catch (const std::exception& error) {
            giveUp(error.what());
        }
    };
    AskOnce(function, parameter, onAnswer, [giveUp](const engine::BackendError& error) { giveUp(error.Report()); });
}

// ---- pieces of the answers

static int Number(const Json& value) { return int(std::clamp<int64_t>(LenientInt(value), INT32_MIN, INT32_MAX)); }
static int Number(const Json& object, std::string_view name) { return Number(object.value(std::string(name), Json())); }

static int LineOf(const std::string& key)
{
    int line = 0;
    engine::ReadNumber(key, line);
    return line;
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

// A text that holds JSON; an empty object for one without anything.
Json BackendManager::Part(const Json& answer, size_t part)
{
    return jsonStringToHashtable(engine::Entry(answer, part));
}

// ---- roles: whether the account is new, and a text with the roles

void BackendManager::LoadServer_HaveRole_Server(const Json& obj)
{
    SaveManager& player = *SaveManager::me;
    const Json answer = jsonToArrayList(obj);
    SaveManager::itsNewGame = engine::TextOf(engine::Entry(answer, 0)) == "1";

    const Json roles = Part(answer, 1);
    for (const Json& role : roles) {
        const int chKey = Number(role, "tankLine");
        if (std::ranges::count(player.haveChList, chKey)) {
            engine::LogError("dic_ChKey_TalentID_QualityID 已存在角色" + std::to_string(chKey));
            continue;
        }
        player.haveChList.push_back(chKey);
        player.dic_ChKey_Level[chKey] = std::max(Number(role, "level"), 1);
        player.dic_ChKey_TuPoLevel[chKey] = Number(role, "tupoLevel");
        player.dic_ChKey_StarChips[chKey] = Number(role, "starChip");
        if (LenientText(role, "lock") == "1") player.dic_chKey_LockStatus[std::to_string(chKey)] = 1;
        if (role.contains("weaponKey")) player.dic_chKey_WeaKey[chKey] = LenientText(role, "weaponKey");
        if (role.contains("firstGetDate")) player.dic_ChKey_firstGetDate[chKey] = LenientText(role, "firstGetDate");

        std::array<int, 3>& worn = player.dic_ChKey_TalentIDs[chKey] = {-1, -1, -1};
        const std::vector<int> talents = NumberList(role.value("talent", Json::array()));
        std::copy_n(talents.begin(), std::min(talents.size(), worn.size()), worn.begin());
    }
}

// ---- items, the player and all progress: a list of fifteen parts

void BackendManager::LoadServer_HaveItems_OverSet(const Json& obj)
{
    SaveManager& player = *SaveManager::me;
    const Json answer = jsonToArrayList(obj);
    const Json items = jsonToArrayList(engine::Entry(answer, 0));
    for (const Json& item : items) {
        uint8_t line = 0;
        if (engine::ReadNumber(LenientText(item, "item"), line))
            player.dic_HaveItems[line] = Number(item, "count");
        else
            engine::LogError(LenientText(item, "item") + "此itemID包含特殊字符");
    }
    for (int line = 0; line < player.dataItemM.Count(); ++line) player.dic_HaveItems.try_emplace(line, 0);

    ReadProfile(Part(answer, 3));
    player.dic_TechnologyActiveLine_child = NumbersByLine(Part(answer, 5));
    const Json book = Part(answer, 8);
    for (const auto& [type, lines] : book.items())
        for (const auto& [line, tiers] : lines.items())
            for (size_t tier = 0; tier < 4; ++tier)
                player.dicHandBook_Type_Line_QIDOrStatus[type][LineOf(line)][tier] =
                    Number(tiers, std::to_string(tier));
    player.dic_SaveUse_Count = NumbersByName(Part(answer, 9));

    const Json talents = Part(answer, 11);
    player.dic_TalentLine_Chip = NumbersByLine(talents.value("chip", Json::object()));
    player.dic_TalentLine_Level = NumbersByLine(talents.value("level", Json::object()));
    player.dic_newsKey_status = NumbersByName(Part(answer, 12));

    // The choice of a server needs the country at the next start.
    if (const std::string country = engine::TextOf(engine::Entry(answer, 13)); !country.empty() && country != "0") {
        countryCode = country;
        engine::SaveFile::Save("serverCountryCode", country);
    }
    const Json time = Part(answer, 14);
    player.serverNowTime = SaveManager::SlashTimeFixToDashTime(LenientText(time, "nowTime"));
    player.jetLagMinutes = SaveManager::TwoDifferTimeMinutes(player.serverNowTime, SaveManager::GetLocalNowTime());
    player.serverWeek = Number(time, "nowWeek");
}

void BackendManager::ReadProfile(const Json& profile)
{
    SaveManager& player = *SaveManager::me;
    const auto list = [&](const char* name) { return profile.value(name, Json::array()); };
    player._lordHeadID = Number(profile, "lordHead");
    player.list_haveLordHeadIDs = NumberList(list("lordHeadHaveIDArr"));
    player.overStageRewardList = NumberList(list("overLevelStage"));
    player.overLayerRewardList = TextList(list("overLayerStage"));
    const Json pass = profile.value("overPassCountReward", Json::object());
    for (const auto& [row, columns] : pass.items()) player.overPassCountRewardList[LineOf(row)] = TextList(columns);
    if (profile.contains("userName")) userName = LenientText(profile, "userName");
    if (profile.contains("userGroup")) userGroup = LenientText(profile, "userGroup");
}

// ---- what is kept for a day. The game goes on without it.

void BackendManager::LoadServerGetDay_Overset(const Json& obj)
{
    engine::Guarded("GetDay", [&] {
        const Json answer = jsonStringToHashtable(obj);
        const Json& daily = engine::Member(answer, "dailyPackage");
        ReadSignIn(engine::Member(daily, "package"));
        ReadSaveTime(daily.value("saveTime", Json::object()));
    });
}

void BackendManager::ReadSignIn(const Json& tracks)
{
    for (const auto& [track, entry] : tracks.items()) {
        auto& status = SaveManager::me->dic_dailyLine_Status[LineOf(track)];
        const Json& days = engine::Member(entry, "data");
        for (int day = 1; day <= 7; ++day) {
            const std::string name = "day" + std::to_string(day) + "_itemLine";
            status[name] = LenientText(days, name);
        }
        status["name"] = LG::St(LenientText(days, "name"));
        status["count"] = std::to_string(Number(entry, "count"));
        for (const char* name : {"canGet", "_huiguiMinutes"}) status[name] = LenientText(entry, name);
    }
}

void BackendManager::ReadSaveTime(const Json& saved)
{
    struct Member {
        const char* group;
        const char* name;
        const char* key;  // under which the game knows it
    };
    constexpr Member members[] = {{"Q1TimeTalentBox", "lastTime", "normalTalentBox_LastTime"},
                                  {"Q1TimeTalentBox", "freeCount", "freeCount"},
                                  {"TXTalentBox", "baodiCount", "TXTalentBox_BaoDiCountQ4"},
                                  {"TXTalentBox", "baodiGet", "TXTalentBox_BaoDiGetQ4"},
                                  {"TXTalentBox", "baodiCountQ3", "TXTalentBox_BaoDiCountQ3"},
                                  {"gachaPoint", "_remainFree", "remainGachaFree"}};
    auto& data = SaveManager::me->dic_saveTime_data;
    for (const Member& member : members)
        if (saved.contains(member.group)) data[member.key] = LenientText(saved[member.group], member.name);

    for (const auto& [name, value] : saved.items()) {
        if (name.find("ADBox") != std::string::npos)
            data[name + "_noCDCountRemain"] = LenientText(value, "_noCDCountRemain");
        else if (value.is_primitive())
            data[name] = engine::TextOf(value);
    }
    if (saved.contains("Rank") && saved["Rank"].contains("rankRewards")) data["rankRewards"] = "TRUE";
    if (saved.contains("gachaPoint"))
        for (const char* name : {"_nowPoint", "_nowPointType2", "_heapGachaPijiu"})
            SaveManager::me->list_GachaPointDetail.push_back(Number(saved["gachaPoint"], name));
}

// ---- levels

void BackendManager::LoadServer_LevelOpenInfo_OverSet(const Json& obj)
{
    SaveManager& player = *SaveManager::me;
    const Json levels = jsonToArrayList(obj);
    for (const Json& level : levels) {
        const std::string id = LenientText(level, "levelInfo");
        if (id.find('|') != std::string::npos) player.dic_levelOpen[id] = Number(level, "starInfo");
    }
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
        row.linkageID = LenientText(entry, "linkageID");
        row.des = LenientText(entry, "des");
    }
    return rows;
}

static TableRef<ItemDataClass> Packs(const Json& list)
{
    std::vector<ItemDataClass> rows;
    for (const Json& entry : list) {
        ItemDataClass& row = rows.emplace_back();
        row.id = LenientText(entry, "id");
        row.idTips = LenientText(entry, "idTips");
        row.name = LenientText(entry, "name");
        row.des = LenientText(entry, "des");
    }
    return TableRef<ItemDataClass>(std::move(rows));
}

void BackendManager::GetServer_GetStoreData_OverSet(const Json& obj)
{
    SaveManager& player = *SaveManager::me;
    const Json store = jsonStringToHashtable(obj);
    player.list_RandomStoreLines = NumberList(engine::Member(store, "randomStoreItem"));
    player.saveRandomStoreLastTime = SaveManager::SlashTimeFixToDashTime(LenientText(store, "lastTime"));
    player.dic_DiaLimitStoreLine_Remain = NumbersByLine(engine::Member(store, "limitDiamondStoreItem"));
    player.dic_SeasonLimitStoreLine_Remain = NumbersByLine(engine::Member(store, "limitSeasonStoreItem"));
    for (const auto& [limit, lines] : engine::Member(store, "limitPackStoreItem").items())
        player.dic_GiftPackLimitStoreLine_Remain[limit] = NumbersByLine(lines);
    const Json cards = store.value("vipCardData", Json::object());
    for (const auto& [line, since] : cards.items()) player.has_vipCardData[LineOf(line)] = engine::TextOf(since);

    player.ArrDataStoreGiftPack = StoreRows(store.value("DataStoreGiftPack", Json::array()));
    player.ArrDataStoreRoleGiftPack = StoreRows(store.value("DataStoreRoleGiftPack", Json::array()));
    player.ArrDataStoreVIPCard = StoreRows(store.value("DataStoreVIPCard", Json::array()));
    player.dataPackM = Packs(store.value("DataPack", Json::array()));

    const Json holiday = store.value("SpecialHoliday", Json::object());
    const Json pools = holiday.value("GachaUpPool", Json::object());
    for (const auto& [until, roles] : pools.items()) player.hasSpecialHoliday.GachaUpPool[until] = NumberList(roles);
    player.hasSpecialHoliday.DiamondDoubledDay = TextList(holiday.value("DiamondDoubledDay", Json::array()));
    player.storeDataGetOver = true;
}

// ---- tasks

void BackendManager::LoadServer_GetTaskData_Overset(const Json& obj)
{
    const Json answer = jsonStringToHashtable(obj);
    for (const SaveManager::TaskKind& kind : SaveManager::me->TaskKinds()) {
        const Json tasks = answer.value(kind.name, Json::object());
        for (const auto& [line, task] : tasks.items()) {
            kind.counts[LineOf(line)] = Number(task, "overCount");
            if (task.contains("status")) kind.ended[LineOf(line)] = LenientText(task, "status") == "1";
        }
    }
    SaveManager::me->dic_taskDailyListRewardGetOveID = NumberList(answer.value("dailyRewardOverID", Json::array()));
}

}  // namespace MyGame
