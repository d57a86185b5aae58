/*
 * Sets the hit points of the base at start from the level mode and the difficulty, then writes
 * them to one or two texts. The values are static and outlive the object, so each start has to set
 * them anew.
 */
#include "battle/field/Home.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Text.h"

namespace MyGame {

engine::Ref<Home> Home::me;
float Home::_hp = 0;
float Home::_allhp = 0;
bool Home::b_isFalure = false;

const engine::Class<Home> Home::listed = engine::Class<Home>("Home")
                                             .Static("me", &Home::me)
                                             .Static("_hp", &Home::_hp)
                                             .Static("_allhp", &Home::_allhp)
                                             .Static("b_isFalure", &Home::b_isFalure)
                                             .Optional("tx_hp", &Home::tx_hp)
                                             .Optional("tx_hp_TY", &Home::tx_hp_TY);

static float OldBaseHp(LevelMode mode, int difficulty)
{
    // ChongTu has 10 at every difficulty. Normal has 10, 3 and 1 at difficulty 1, 2 and 3, and 5
    // at others such as 0.
    if (mode == LevelMode::ChongTu || (mode == LevelMode::Normal && difficulty == 1)) return 10;
    return difficulty == 2 ? 3 : difficulty == 3 ? 1 : 5;
}

void Home::OnStarted()
{
    b_isFalure = false;
    _hp = _allhp = OldBaseHp(SaveManager::me->levelMode, SaveManager::me->_difficult);
    Delay(1, [this] { ShowHp(); });
}

void Home::ShowHp()
{
    if (!tx_hp) return engine::LogError("找不到tx_hp，老的Home可能还残留导致");  // perhaps left over in the scene

    const std::string hp = engine::PrintNumber(_hp), all = engine::PrintNumber(_allhp);
    tx_hp->text = hp + "<color=#7ebfea><size=80%>/" + all;
    // In other modes the second text is left as it is. It gets the same numbers without tags.
    if (tx_hp_TY && SaveManager::me->levelMode == LevelMode::ChongTu) tx_hp_TY->text = hp + "/" + all;
}

}  // namespace MyGame
