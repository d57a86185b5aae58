/*
 * Fits the scene to the mode and level being played, in one pass over a table. Each row names a
 * mode, perhaps a level, and three lists of objects: to activate, to deactivate and to shrink to
 * nothing. OnStarted reads the choice from SaveManager, so mode and level must be set before this
 * component starts. When no row fits, the scene stays as it was built.
 */
#include "battle/view/BattleShowHideSet.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"

namespace MyGame {

const engine::Class<BattleShowHideSet> BattleShowHideSet::listed =
    engine::Class<BattleShowHideSet>("BattleShowHideSet")
        .Optional("shows_qumo", &BattleShowHideSet::shows_qumo)
        .Optional("hides_qumo", &BattleShowHideSet::hides_qumo)
        .Optional("shows_chongtu", &BattleShowHideSet::shows_chongtu)
        .Optional("hides_chongtu", &BattleShowHideSet::hides_chongtu)
        .Optional("scaleZero_chongtu", &BattleShowHideSet::scaleZero_chongtu)
        .Optional("shows_1_1", &BattleShowHideSet::shows_1_1)
        .Optional("hides_1_1", &BattleShowHideSet::hides_1_1)
        .Optional("shows_1_2", &BattleShowHideSet::shows_1_2)
        .Optional("hides_1_2", &BattleShowHideSet::hides_1_2)
        .Optional("shows_1_3", &BattleShowHideSet::shows_1_3)
        .Optional("hides_1_3", &BattleShowHideSet::hides_1_3)
        .Optional("shows_1_4", &BattleShowHideSet::shows_1_4)
        .Optional("hides_1_4", &BattleShowHideSet::hides_1_4)
        .Optional("shows_1_5", &BattleShowHideSet::shows_1_5)
        .Optional("hides_1_5", &BattleShowHideSet::hides_1_5);

void BattleShowHideSet::OnStarted()
{
    // Stands in where a row has no list of that kind. The rows hold references, so it has to live
    // as long as they do.
    const Objects none;
    const struct {
        LevelMode mode;
        // Level IDs count from 0 where the lists count from 1: "1|0" belongs to shows_1_1 and
        // "1|4" to shows_1_5.
        std::string levelID;  // "": any
        const Objects &shown, &hidden, &collapsed;
    } sets[] = {
        {LevelMode::XunHuan, "", shows_qumo, none, hides_qumo},
        {LevelMode::ChongTu, "", shows_chongtu, hides_chongtu, scaleZero_chongtu},
        {LevelMode::Normal, "1|0", shows_1_1, hides_1_1, none},
        {LevelMode::Normal, "1|1", shows_1_2, hides_1_2, none},
        {LevelMode::Normal, "1|2", shows_1_3, hides_1_3, none},
        {LevelMode::Normal, "1|3", shows_1_4, hides_1_4, none},
        {LevelMode::Normal, "1|4", shows_1_5, hides_1_5, none},
    };

    const SaveManager& save = *SaveManager::me;
    for (const auto& set : sets) {
        if (set.mode != save.levelMode || (!set.levelID.empty() && set.levelID != save._getLevelID)) continue;
        // Hiding comes after showing, so an object in both lists ends up hidden.
        for (const ObjectRef& shown : set.shown) shown->SetActive(true);
        for (const ObjectRef& hidden : set.hidden) hidden->SetActive(false);
        // Scale alone changes here, so the object stays active if it was.
        for (const ObjectRef& collapsed : set.collapsed) collapsed->SetLocalScale(engine::Vec3(0));
    }
}

}  // namespace MyGame
