#include "battle/hud/Dashboard.h"

#include <algorithm>
#include <numeric>

#include "account/player/SaveManager.h"
#include "engine/text/Numbers.h"
#include "ui/UIManager.h"

namespace MyGame {

std::map<int, int64_t> Dashboard::dicStatData_chKey_Damage;

void Dashboard::SaveStatData_Damage(int chKey, int _damage)
{
    if (chKey != -1) dicStatData_chKey_Damage[chKey] += _damage;
}

void Dashboard::ClearData() { dicStatData_chKey_Damage.clear(); }

float Dashboard::Share(int chKey)
{
    int64_t sum = 0;
    for (const auto& [role, damage] : dicStatData_chKey_Damage) sum += damage;
    return sum > 0 ? float(double(ValueOr(dicStatData_chKey_Damage, chKey, 0)) / double(sum)) : 0;
}

std::string Dashboard::ShareText(int chKey)
{
    return engine::PrintNumber(UIManager::FloatFixLast(Share(chKey) * 100, 1)) + "%";
}

void Dashboard::Sort(std::vector<int>& chKeys)
{
    std::ranges::stable_sort(chKeys, std::greater(),
                             [](int chKey) { return ValueOr(dicStatData_chKey_Damage, chKey, 0); });
}

}  // namespace MyGame
