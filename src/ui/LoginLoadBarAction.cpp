/*
 * Shows five loading tips in turn, one with each call of ShowNext.
 */
#include "ui/LoginLoadBarAction.h"

#include "engine/core/Class.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"

namespace MyGame {

const engine::Class<LoginLoadBarAction> LoginLoadBarAction::listed =
    engine::Class<LoginLoadBarAction>("LoginLoadBarAction")
        .Field("tx_des", &LoginLoadBarAction::tx_des)
        .Operation("ShowNext", &LoginLoadBarAction::ShowNext);

void LoginLoadBarAction::ShowNext()
{
    constexpr int tips = 5;
    tx_des->text = LG::St("L_loadingtip_" + std::to_string(_id + 1));
    // With `_id` 4 the text above is L_loadingtip_5, and (4 + 1) % 5 starts again at 0.
    _id = (_id + 1) % tips;
}

}  // namespace MyGame
