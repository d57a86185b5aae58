/*
 * Turns a table price into the text the player sees, by country. The country picks a prefix and a
 * currency code, the code picks a price from the account's rates, and a negative number travels
 * back as the sign that none was found.
 */
#include "economy/store/UI_StoreExchangeRate.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/text/Numbers.h"

namespace MyGame {

using engine::PrintNumber;

const engine::Class<UI_StoreExchangeRate> UI_StoreExchangeRate::listed("UI_StoreExchangeRate");

namespace {

struct Currency {
    const char* prefix;
    const char* code;  // of the exchange rates; empty: the price as it stands in the table
};

Currency CurrencyOf(const std::string& country)
{
    // An empty country counts as US, while one that is named but not listed falls through to the
    // last line.
    if (country.empty() || country == "US") return {"$ ", "USD"};
    if (country == "MX") return {"Mex$ ", "MXN"};
    if (country == "BR") return {"R$ ", "BRL"};
    if (country == "CN") return {"¥ ", ""};
    if (UI_StoreExchangeRate::B_EURCounty(country)) return {"EUR ", "EUR"};
    return {"HKD ", ""};
}

}  // namespace

std::string UI_StoreExchangeRate::GetExchangeRatePrice(float _price) const
{
    if (BackendManager::b_closePurchase) return "？";

    const float price = GetTurePrice(_price, BackendManager::countryCode);
    // Without a rate the table price is shown as HKD, since the player's own prefix would not fit
    // that number.
    if (price < 0) return "HKD " + PrintNumber(_price);
    return CurrencyOf(BackendManager::countryCode).prefix + PrintNumber(price);
}

float UI_StoreExchangeRate::GetTurePrice(float _price, const std::string& countryCode)
{
    const Currency currency = CurrencyOf(countryCode);
    return *currency.code ? FixReFloat(_price, currency.code) : _price;
}

float UI_StoreExchangeRate::FixReFloat(float _price, const std::string& cashCode)
{
    // The rates hold a ready price for each table price, so nothing is multiplied and the key must
    // match the way PrintNumber writes it.
    const std::string key = "HKD" + PrintNumber(_price);
    float price = -1;
    // The defaults turn a missing price or currency into an empty text, so both end in the same
    // log as an unreadable number.
    if (!engine::ReadNumber(ValueOr(ValueOr(SaveManager::me->has_exchangeRate, key, {}), cashCode, ""), price))
        engine::LogError(key + "的价格Key不存在,无法换算为其他货币价格");  // no rate for this price
    return price;
}

bool UI_StoreExchangeRate::B_EURCounty(const std::string& iso3166Code)
{
    constexpr std::string_view countries[] = {"AT", "BE", "BG", "HR", "CY", "CZ", "DK", "EE", "FI", "FR",
                                              "DE", "GR", "HU", "IE", "IT", "LV", "LT", "LU", "MT", "NL",
                                              "PL", "PT", "RO", "SK", "SI", "ES", "SE", "GB"};
    // Compares exactly, so lower-case codes do not match.
    return std::ranges::count(countries, iso3166Code) > 0;
}

}  // namespace MyGame
