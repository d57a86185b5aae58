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

    float now = GetPerBaoDi(luck);
    if (now <= 0) {
        SetPerBaoDi(luck, chance, shotsAtOnce);
        now = chance;
    }
    if (engine::RandomFloat(0, 1) < now || now >= 1) {
        ResetPerBaoDi(luck);
        return true;
    }
    SetPerBaoDi(luck, chance, shotsAtOnce);
    return false;
}

float ProcTable::GetPerBaoDi(const Luck& luck)
{
    const bool b_certain = luck.attempts > 0 && luck.attempts >= std::floor(2 / luck.first);
    return b_certain ? 1 : luck.next;
}

void ProcTable::SetPerBaoDi(Luck& luck, float chance, int shotsAtOnce)
{
    ++luck.attempts;
    const float growth = 1 + 0.5f * std::log10(luck.attempts + 1.f);
    luck.next = std::min(chance / shotsAtOnce * growth, MAX_PROB_FACTOR * luck.first);
}

void ProcTable::ResetPerBaoDi(Luck& luck)
{
    luck.next = 0;
    luck.attempts = 0;
}

}  // namespace MyGame
