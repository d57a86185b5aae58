#include "economy/store/UI_StoreExchangeRate.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Log.h"

namespace MyGame {

struct Currency {
    const char* prefix;
    const char* code;  // of the exchange rates; empty: the price as it stands in the table
};

static Currency CurrencyOf(const std::string& country)
{
    constexpr std::string_view euroCountries[] = {"AT", "BE", "BG", "HR", "CY", "CZ", "DK", "EE", "FI", "FR",
                                                  "DE", "GR", "HU", "IE", "IT", "LV", "LT", "LU", "MT", "NL",
                                                  "PL", "PT", "RO", "SK", "SI", "ES", "SE", "GB"};
    if (country.empty() || country == "US") return {"$ ", "USD"};
    if (country == "MX") return {"Mex$ ", "MXN"};
    if (country == "BR") return {"R$ ", "BRL"};
    if (country == "CN") return {"¥ ", ""};
    if (std::ranges::count(euroCountries, country)) return {"EUR ", "EUR"};
    return {"HKD ", ""};
}

std::string UI_StoreExchangeRate::GetExchangeRatePrice(float _price)
{
    if (BackendManager::b_closePurchase) return "？";

    const Currency currency = CurrencyOf(BackendManager::countryCode);
    const std::string price = std::to_string(int(_price));
    if (!*currency.code) return currency.prefix + price;

    const auto& rates = SaveManager::me->has_exchangeRate;
    const auto rate = rates.find("HKD" + price);
    if (rate == rates.end() || !rate->second.contains(currency.code)) {
        engine::LogError("HKD" + price + "的价格Key不存在,无法换算为其他货币价格");
        return "HKD " + price;  // never a price that is not asked for
    }
    return currency.prefix + rate->second.at(currency.code);
}

}  // namespace MyGame
