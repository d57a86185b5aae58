#include "progression/roles/UI_Tansfer.h"

#include "account/player/SaveManager.h"
#include "engine/text/Numbers.h"
#include "rules/Cells.h"

namespace MyGame {

int UI_Tansfer::GetTansferDataLine(const std::string& type, const TankDataClass& tankData)
{
    using Role = TankDataClass;
    static const std::map<std::string, std::string Role::*> cells = {
        {"At1", &Role::At1}, {"At2", &Role::At2}, {"At3", &Role::At3}, {"Bt1", &Role::Bt1}, {"Bt2", &Role::Bt2}};
    const auto cell = cells.find(type);

    // What stands behind "=" is a line of another table.
    int line = 0;
    for (const std::string_view piece : Rules::Pieces(tankData.*(cell == cells.end() ? &Role::Bt3 : cell->second)))
        if (engine::ReadNumber(piece, line) && line != 0) return line;
    return 0;
}

int UI_Tansfer::_GetTankTransferDataLine(const std::string& tansferID, int _chKey)
{
    const char* path = tansferID.find('A') != tansferID.npos ? "At" : "Bt";
    const bool b_known = tansferID.ends_with('1') || tansferID.ends_with('2');
    return GetTansferDataLine(path + (b_known ? tansferID.substr(tansferID.size() - 1) : "3"),
                              SaveManager::me->dataTankM[_chKey]);
}

}  // namespace MyGame
