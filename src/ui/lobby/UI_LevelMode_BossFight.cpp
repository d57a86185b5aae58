/*
 * Shows the time left and the tries for the boss fight, and turns its button off when none are
 * left. The count lives in SaveManager's boss fight data, so MinusLocalCount changes it there and
 * then draws it again.
 */
#include "ui/lobby/UI_LevelMode_BossFight.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_LevelMode_BossFight> UI_LevelMode_BossFight::listed =
    Class<UI_LevelMode_BossFight>("UI_LevelMode_BossFight")
        .Field("tx_reaminSeasonTime", &UI_LevelMode_BossFight::tx_reaminSeasonTime)
        .Field("tx_remainCount", &UI_LevelMode_BossFight::tx_remainCount)
        .Field("btn_goBossFight", &UI_LevelMode_BossFight::btn_goBossFight);

// Without an entry there are 3 tries, and a negative one counts as 0.
static int BossFightTries() { return std::max(ValueOr(SaveManager::me->hasBossFightData, "remainCount", 3), 0); }

void UI_LevelMode_BossFight::MinusLocalCount()
{
    // The first use without an entry stores 2. At 0 it stays 0.
    SaveManager::me->hasBossFightData["remainCount"] = std::max(BossFightTries() - 1, 0);
    ShowTries();
}

void UI_LevelMode_BossFight::DayCountAdd() { ++SaveManager::me->hasBossFightData["dayCount"]; }

void UI_LevelMode_BossFight::OnStarted()
{
    // Worked out once at the start; it does not run down while the lobby is open.
    tx_reaminSeasonTime->text = SaveManager::MinutesReturnDateNoMin(SaveManager::CalculateMinutesUntilNextMonday());
    ShowTries();
}

void UI_LevelMode_BossFight::ShowTries()
{
    tx_remainCount->text = std::to_string(BossFightTries());
    btn_goBossFight->SetEnabled(BossFightTries() > 0);
    UIManager::SetImageGray(*btn_goBossFight->Get<Image>(), BossFightTries() == 0);
}

}  // namespace MyGame
