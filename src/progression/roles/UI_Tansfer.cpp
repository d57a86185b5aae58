/*
 * Finds the skill line that a transfer points to, by picking one of six text cells in the role's
 * row and reading the first usable number in it. Names from the backend are first brought into the
 * form "At1" to "Bt3".
 */
#include "progression/roles/UI_Tansfer.h"

#include "account/player/SaveManager.h"
#include "data/Roles.h"
#include "engine/text/Numbers.h"
#include "rules/Cells.h"

namespace MyGame {

using namespace engine;

int UI_Tansfer::GetTansferDataLine(const std::string& type, const TankDataClass& tankData)
{
    using Role = TankDataClass;
    static const std::map<std::string, std::string Role::*> cells = {
        {"At1", &Role::At1}, {"At2", &Role::At2}, {"At3", &Role::At3}, {"Bt1", &Role::Bt1}, {"Bt2", &Role::Bt2}};
    const auto cell = cells.find(type);

    // What stands behind "=" is a line of another table.
    int line = 0;
    // A type that is not in the map reads Bt3. Pieces that are no number, or are 0, are passed
    // over: of "x", "0" and "12" the result is 12.
    for (const std::string_view piece : Rules::Pieces(tankData.*(cell == cells.end() ? &Role::Bt3 : cell->second)))
        if (ReadNumber(piece, line) && line != 0) return line;
    return 0;
}

int UI_Tansfer::_GetTankTransferDataLine(const std::string& tansferID, int _chKey)
{
    const int tier = TierOf(tansferID);
    // "At2" gives path "At" and tier 2. "Bt7" gives tier 7, which is none of the cells, and so
    // becomes "Bt3".
    const char* path = tansferID.find('A') != tansferID.npos ? "At" : "Bt";
    return GetTansferDataLine(path + std::to_string(tier == 1 || tier == 2 ? tier : 3),
                              SaveManager::me->dataTankM[_chKey]);
}

int UI_Tansfer::TierOf(const std::string& tansferID)
{
    int tier = 3;
    // The tier starts at the third character, so an ID of two characters or fewer keeps 3.
    if (tansferID.size() > 2) ReadNumber(std::string_view(tansferID).substr(2), tier);
    return tier;
}

}  // namespace MyGame
