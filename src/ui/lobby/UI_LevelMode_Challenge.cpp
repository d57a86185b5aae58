/*
 * Shows the tries left for each kind of challenge and their sum, and locks the buttons of kinds
 * that are used up. The counts live in SaveManager's challenge data under a key for each kind.
 * Action_ChallengeTried leads to MinusLocalCount, which lowers one count and redraws everything.
 */
#include "ui/lobby/UI_LevelMode_Challenge.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "data/DataTable.h"
#include "data/Levels.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/UIManager.h"
#include "ui/guides/UI_NewGameMask.h"

namespace MyGame {

using namespace engine;

const Class<UI_LevelMode_Challenge> UI_LevelMode_Challenge::listed =
    Class<UI_LevelMode_Challenge>("UI_LevelMode_Challenge")
        .Field("btn_levels", &UI_LevelMode_Challenge::btn_levels)
        .Field("tx_remainCounts", &UI_LevelMode_Challenge::tx_remainCounts)
        .Field("tx_remainCount_input", &UI_LevelMode_Challenge::tx_remainCount_input)
        .Field("tansferIcons", &UI_LevelMode_Challenge::tansferIcons);

static std::string ChallengeKey(int type) { return "remainCountType_" + std::to_string(type); }

static int ChallengeTries(int type)
{
    // A kind without an entry has 3 tries, and the result is never below 0.
    return std::max(ValueOr(SaveManager::me->hasChallData, ChallengeKey(type), 3), 0);
}

void UI_LevelMode_Challenge::MinusLocalCount(int type)
{
    SaveManager::me->hasChallData[ChallengeKey(type)] = std::max(ChallengeTries(type) - 1, 0);
    ShowTries();
}

void UI_LevelMode_Challenge::OnStarted()
{
    SaveManager::Action_ChallengeTried.Bind(*this, &UI_LevelMode_Challenge::MinusLocalCount);
    Delay(1, [this] { ShowTries(); });

    const int day = SaveManager::me->serverWeek;
    // Day 0 shows both pairs, since it also meets day <= 2. Days 1, 2 and 5 show the first pair,
    // and 3, 4 and 6 the second.
    const bool b_firstPair = day <= 2 || day == 5, b_secondPair = day == 0 || !b_firstPair;
    for (size_t i = 0; i < tansferIcons.size(); ++i) tansferIcons[i]->SetActive(i < 2 ? b_firstPair : b_secondPair);
}

void UI_LevelMode_Challenge::ShowTries()
{
    int total = 0;
    for (int type = 0; type < int(tx_remainCounts.size()); ++type) {
        // A closed kind shows 0 and adds nothing to the sum. With 3 and 2 tries in two open kinds
        // and the others closed, the sum is 5.
        const int tries = B_TypeIsOpen(type) ? ChallengeTries(type) : 0;
        tx_remainCounts[type]->text = std::to_string(tries);
        total += tries;
    }
    tx_remainCount_input->text = std::to_string(total);

    constexpr int levelsOfType = 3;
    for (int row = 0; row < int(btn_levels.size()); ++row) {
        // Whole division turns a row into its kind: rows 0 to 2 give 0, rows 3 to 5 give 1. A sum
        // of 0 locks every row.
        const bool b_locked = total == 0 || ChallengeTries(row / levelsOfType) == 0;
        btn_levels[row]->SetEnabled(!b_locked);
        UIManager::SetImageGray(*btn_levels[row]->Get<Image>(), b_locked);
    }
}

// The mask on the button of its first level says what opens it.
bool UI_LevelMode_Challenge::B_TypeIsOpen(int type) const
{
    if (type == 0) return true;

    const TableRef<LevelDataClass>& levels = SaveManager::me->dataLevelChallengeM;
    // Bounded by the table and by the buttons, since the row indexes both.
    for (int row = 0; row < std::min(levels.Count(), int(btn_levels.size())); ++row) {
        if (levels[row]._ticketNeed != type) continue;
        const Ref<UI_NewGameMask> mask = btn_levels[row]->GetBelow<UI_NewGameMask>(true);
        // The first row of the kind decides and ends the search. Without a mask on its button the
        // kind counts as closed.
        return mask && SaveManager::B_IsWon(mask->levelID);
    }
    return false;
}

}  // namespace MyGame
