/*
 * Reads from a table cell the steps at which a role learns its traits, and names the transfer that
 * a breakthrough level has reached.
 */
#include "rules/Traits.h"

#include "engine/text/Numbers.h"
#include "rules/Cells.h"

namespace MyGame::Rules {

// "5=12|14=tupo15": trait 5 at level 12, trait 14 by the breakthrough at level 15.
std::vector<TraitStep> TraitSteps(const TankDataClass& role)
{
    constexpr std::string_view breakthrough = "tupo";
    std::vector<TraitStep> steps;
    for (const std::string_view entry : Pieces(role.traitsIDs)) {
        const std::vector<std::string_view> halves = Pieces(entry, '=');
        // An entry without exactly one "=" is left out.
        if (halves.size() != 2) continue;

        TraitStep step{.b_needTupo = halves[1].starts_with(breakthrough)};
        engine::ReadNumber(halves[0], step._dataLine);
        // b_needTupo has to be set by now, as it decides whether the prefix is cut off before the
        // number is read.
        engine::ReadNumber(halves[1].substr(step.b_needTupo ? breakthrough.size() : 0), step._needLevel);
        steps.push_back(step);
    }
    return steps;
}

std::string TransferOf(int breakthroughLevel)
{
    return breakthroughLevel >= 50 ? "At3" : breakthroughLevel >= 30 ? "At2" : breakthroughLevel >= 15 ? "At1" : "";
}

}  // namespace MyGame::Rules
