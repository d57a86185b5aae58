/*
 * Reads reward entries from text and wraps item counts as rewards.
 */
#include "rules/Reward.h"

#include "rules/Cells.h"

namespace MyGame {

std::optional<Reward> Reward::Read(std::string_view text)
{
    // A cell such as "0" means no reward and ends here.
    if (text.find('|') == text.npos) return {};

    // The letter is cut off before the number is read: "r7|2" becomes "7|2", role 7 twice.
    if (text.starts_with('t')) return OfTalent(Rules::NumberAt(text.substr(1), 0));
    if (text.starts_with('r')) return OfRole(Rules::NumberAt(text.substr(1), 0), Rules::NumberAt(text.substr(1), 1));
    return OfItem({Rules::NumberAt(text, 0), Rules::NumberAt(text, 1)});
}

std::vector<Reward> RewardsOf(const std::vector<ItemCount>& items)
{
    std::vector<Reward> rewards;
    for (const ItemCount& given : items) rewards.push_back(Reward::OfItem(given));
    return rewards;
}

}  // namespace MyGame
