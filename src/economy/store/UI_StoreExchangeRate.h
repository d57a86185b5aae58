#pragma once
#include <string>

#include "engine/core/Component.h"

namespace MyGame {

// Prices for real money in the currency of the player's country. The tables of the store count in Hong Kong dollars.
class UI_StoreExchangeRate : public engine::Component {
public:
    // "$ 1.02"; "？" while nothing can be bought. A price without an exchange rate stays "HKD 8".
    std::string GetExchangeRatePrice(float _price) const;

    static float GetTurePrice(float _price, const std::string& countryCode);  // unchanged in other countries
    static float FixReFloat(float _price, const std::string& cashCode);       // -1, and an error, without a rate
    static bool B_EURCounty(const std::string& iso3166Code);

private:
    static const engine::Class<UI_StoreExchangeRate> listed;
};

}  // namespace MyGame
