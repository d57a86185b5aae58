#include "units/roles/ProcTable.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Random.h"

namespace MyGame {

bool ProcTable::Try(std::string_view name, float chance, int shotsAtOnce)
{
    auto found = lucks.find(name);
    if (found == lucks.end()) found = lucks.emplace(std::string(name), Luck{.first = chance}).first;
    Luck& luck = found->second;

    const bool b_certain = luck.attempts > 0 && luck.attempts >= std::floor(2 / luck.first);
    const bool b_afterSuccess = luck.attempts == 0;
    if (b_afterSuccess) MakeLikelier(luck, chance, shotsAtOnce);
    const float now = b_certain ? 1 : b_afterSuccess ? chance : luck.next;

    if (engine::RandomFloat(0, 1) < now || b_certain) {
        luck.attempts = 0;
        return true;
    }
    MakeLikelier(luck, chance, shotsAtOnce);
    return false;
}

void ProcTable::MakeLikelier(Luck& luck, float chance, int shotsAtOnce)
{
    ++luck.attempts;
    const float growth = 1 + 0.5f * std::log10(luck.attempts + 1.f);
    luck.next = std::min(chance / shotsAtOnce * growth, 2 * luck.first);
}

}  // namespace MyGame
