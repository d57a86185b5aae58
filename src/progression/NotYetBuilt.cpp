#include "progression/UI_Talent.h"

// Stands in until the talents' own screens are there.
#define NOT_YET __attribute__((weak))

namespace MyGame {

NOT_YET int UI_Talent::_TalentIsEquipChkey(int) { return -1; }
NOT_YET bool UI_Talent::B_ChkeyIsCotainsTalentRecomLines(int, int) { return false; }

}  // namespace MyGame
