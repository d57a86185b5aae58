/*
 * Draws named chances that rise with each failure: Try asks for the present chance, then either
 * clears that name's record or stores a raised chance for the next call.
 */
#include "units/roles/ProcTable.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Random.h"

namespace MyGame {

bool ProcTable::Try(std::string_view name, float chance, int shotsAtOnce)
{
    auto found = lucks.find(name);
    if (found == lucks.end()) found = lucks.emplace(std::string(name), Luck{.baseProb = chance}).first;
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
    // With a first chance of 0.5 the limit is 4; the first try counts twice, so after three
    // failures the fourth is certain.
    const bool b_certain = luck.skillAttempts > 0 && luck.skillAttempts >= std::floor(2 / luck.baseProb);
    return b_certain ? 1 : luck.perBaoDi;
}

void ProcTable::SetPerBaoDi(Luck& luck, float _nowPer, int shotsAtOnce)
{
    ++luck.skillAttempts;
    const float growth = 1 + 0.5f * std::log10(luck.skillAttempts + 1.f);
    // Growth starts from the chance passed in, not from the last raised one, so it does not
    // compound.
    luck.perBaoDi = std::min(_nowPer / shotsAtOnce * growth, MAX_PROB_FACTOR * luck.baseProb);
}

void ProcTable::ResetPerBaoDi(Luck& luck)
{
    luck.perBaoDi = 0;
    luck.skillAttempts = 0;
}

}  // namespace MyGame
