// The player, the device and what the operators say.
#include <cmath>

#include "backend/Booking.h"
#include "backend/functions/Functions.h"
#include "engine/core/Log.h"
#include "engine/text/Numbers.h"
#include "rules/Names.h"

namespace MyGame::Backend {

Json SetLocalVersion(Call& call)
{
    engine::Log("client version " + call.Text("rc_version"));
    return "1";
}

// Answers the version of the code patch.
Json SetLocalDeviceID(Call& call)
{
    call.account.device = call.Text("rc_deviceID");
    if (call.account.device.empty()) return nullptr;
    return call.server.codePatch;
}

// A device other than its own tells the client that the player has logged in elsewhere.
Json GetLocalDeviceID(Call& call)
{
    return {
        {"cloudDeviceID", call.account.device}, {"nowTime", SlashTime(call.now)}, {"severType", call.server.severType}};
}

Json GetUserAge(Call& call)
{
    return {{"age", call.account.age}, {"loginTime", SlashTime(call.now)}, {"ABTestID", call.account.abTest}};
}

Json SetUserAge(Call& call)
{
    call.account.age = call.Int("rc_age", -1, 200);
    call.account.abTest = call.Int("rc_abTestID");
    return "1";
}

// The first name is free, and so is any that replaces the one the game gave.
static bool Rename(Call& call)
{
    Account& account = call.account;
    const std::string name = call.Text("rc_name");
    const std::string language = call.Text("rc_language");

    std::string_view typed = name;
    if (typed.ends_with(' ')) typed.remove_suffix(1);  // the client fills up short names
    const Rules::LengthRange lengths = Rules::NameLengths(language);
    const int length = Rules::NameLength(typed);
    if (length < lengths.shortest || length > lengths.longest || Rules::HasForbiddenSign(typed, language)) return false;

    const bool b_free = account.userName.empty() || Rules::IsDefaultName(account.userName);
    if (!b_free) {
        if (account.Stock(Item::gold) < Rules::goldOfNewName) return false;
        Charge(account, Item::gold, Rules::goldOfNewName);
    }
    account.userName = name;
    return true;
}

// The client has reserved the name before. A refused one is given back, and the old one reserved again.
Json SetUserName(Call& call)
{
    if (Rename(call)) return true;
    call.storage.ReleaseName(call.account.id);
    if (!call.account.userName.empty()) call.storage.TakeName(call.account.userName, call.account.id);
    return false;
}

Json ChangeLordHead(Call& call)
{
    const int head = call.Int("rc_newID");
    if (head != 0 && !std::ranges::count(call.account.lordHeads, head)) return "0";
    call.account.lordHead = head;
    return "1";
}

static std::map<std::string, double> Rates(Call& call)
{
    std::map<std::string, double> rates = call.server.ratesFromHKD;
    if (const auto uploaded = engine::ReadJson(call.storage.Shared("ratesFromHKD")))
        for (auto& [currency, rate] : rates) rate = engine::LenientNumber(*uploaded, currency);
    return rates;
}

// {"HKD8":{"USD":"1.02",…},…}: one member for each price in use.
Json GetExchangeRate(Call& call)
{
    Json prices = Json::object();
    const std::map<std::string, double> rates = Rates(call);
    const auto add = [&](float price) {
        if (price <= 0) return;
        Json& converted = prices["HKD" + engine::PrintNumber(price)];
        for (const auto& [currency, rate] : rates)
            converted[currency] = engine::PrintNumber(std::round(double(price) * rate * 100) / 100);
    };
    const auto addAll = [&](const auto& lines) {
        for (const StoreItemDataClass& line : lines) {
            if (line._needItem == Item::realMoney) add(float(line._needCount));
            add(line._prop);
        }
    };
    if (call.tables.dataStoreMoneyM) addAll(call.tables.dataStoreMoneyM);
    addAll(call.server.giftPacks);
    addAll(call.server.rolePacks);
    addAll(call.server.vipCards);
    return prices;
}

// Services that publish rates wrap them differently: the first object that holds all four counts.
static const Json* FindRates(const Json& value)
{
    constexpr const char* currencies[] = {"USD", "EUR", "MXN", "BRL"};
    if (value.is_object() && std::ranges::all_of(currencies, [&](const char* currency) {
            return engine::LenientNumber(value, currency) > 0;
        }))
        return &value;
    for (const Json& member : value)
        if (member.is_structured())
            if (const Json* found = FindRates(member)) return found;
    return nullptr;
}

Json SetExchangeRate(Call& call)
{
    const auto sent = engine::ReadJson(call.Text("rc_new"));
    const Json* rates = sent && sent->is_structured() ? FindRates(*sent) : nullptr;
    if (!rates) return false;
    call.storage.Share("ratesFromHKD", rates->dump());
    return true;
}

Json PlayModeWeek(Call&) { return {{"week", 1}}; }

// The building of this name belongs to modes that are not played.
Json Build(Call&) { return "1"; }

}  // namespace MyGame::Backend
