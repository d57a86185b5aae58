/*
 * Adds up damage per chKey in one static map, where it grows until ClearData empties it for the
 * next battle.
 */
#include "battle/Dashboard.h"

#include "engine/core/Class.h"

namespace MyGame {

engine::Ref<Dashboard> Dashboard::me;
std::map<int, int64_t> Dashboard::dicStatData_chKey_Damage;

void Dashboard::SaveStatData_Damage(int chKey, int _damage)
{
    if (chKey != -1) dicStatData_chKey_Damage[chKey] += _damage;
}

void Dashboard::ClearData() { dicStatData_chKey_Damage.clear(); }

}  // namespace MyGame
