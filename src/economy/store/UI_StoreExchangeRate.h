#pragma once
#include <string>

namespace MyGame::UI_StoreExchangeRate {

// A price for real money as players read it, in the currency of their country: "$ 1.02". The tables of the store
// count in Hong Kong dollars. "？" while nothing can be bought.
std::string GetExchangeRatePrice(float _price);

}  // namespace MyGame::UI_StoreExchangeRate
