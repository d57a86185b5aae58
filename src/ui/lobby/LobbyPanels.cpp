#include "ui/lobby/LobbyPanels.h"

#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"

namespace MyGame {

using namespace engine;

const Class<SetNamePanel> SetNamePanel::listed = Class<SetNamePanel>("SetNamePanel")
                                                     .Field("inputUserName", &SetNamePanel::inputUserName)
                                                     .Field("btn_setOver", &SetNamePanel::btn_setOver)
                                                     .Field("btn_close", &SetNamePanel::btn_close)
                                                     .Field("price", &SetNamePanel::price);

const Class<LordLevelUpPanel> LordLevelUpPanel::listed = Class<LordLevelUpPanel>("LordLevelUpPanel")
                                                             .Field("BG", &LordLevelUpPanel::BG)
                                                             .Field("tx_lordLevel", &LordLevelUpPanel::tx_lordLevel);

const Class<EnemyInfoPanel> EnemyInfoPanel::listed = Class<EnemyInfoPanel>("EnemyInfoPanel")
                                                         .Field("BG", &EnemyInfoPanel::BG)
                                                         .Field("im_head", &EnemyInfoPanel::im_head)
                                                         .Field("tx_title", &EnemyInfoPanel::tx_title)
                                                         .Field("tx_des", &EnemyInfoPanel::tx_des);

}  // namespace MyGame
