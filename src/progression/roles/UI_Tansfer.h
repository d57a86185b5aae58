#pragma once
#include <string>

namespace MyGame {

struct TankDataClass;

// Transfers: the skills that a role gets by breaking through.
struct UI_Tansfer {
    // The line in dataSkillTriggerTansfer of "At1" to "At3" or "Bt1" to "Bt3"; 0 for none.
    static int GetTansferDataLine(const std::string& type, const TankDataClass& tankData);
    // The same, for a transfer that the backend names for another player's role.
    static int _GetTankTransferDataLine(const std::string& tansferID, int _chKey);
    static int TierOf(const std::string& tansferID);  // 2 of "Bt2"; 3 when it names none
};

}  // namespace MyGame
