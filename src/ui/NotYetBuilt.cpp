#include "ui/LobbyGuidePoint.h"

// Stands in for what other rooms have still to build. A real definition takes the place of one here by itself;
// whoever writes the last one deletes this file.
#define NOT_YET __attribute__((weak))

namespace MyGame {

NOT_YET bool LobbyGuidePoint::b_guideDoing = false;
NOT_YET engine::Callback<int> LobbyGuidePoint::Action_ShowGuide;

}  // namespace MyGame
