/*
 * Gathers the state of the player and of the team in one map of named JSON values, so that two
 * states can be compared as a whole and a difference is found by its name.
 */
#pragma once
#include <map>
#include <string>

#include "account/player/SaveManager.h"
#include "engine/text/Json.h"
#include "progression/roles/TeamDataManager.h"

namespace MyGame {

// All that both sides keep, in a form that a failed test can show.
inline std::map<std::string, engine::Json> Snapshot()
{
    // Needs a login: neither SaveManager::me nor TeamDataManager::me is checked for null.
    const SaveManager& state = *SaveManager::me;
    // The values are copies and outlive the session. A field that is not listed here can differ
    // without any comparison noticing it.
    return {{"items", state.dic_HaveItems},
            {"roles", state.haveChList},
            {"levels", state.dic_ChKey_Level},
            {"breakthroughs", state.dic_ChKey_TuPoLevel},
            {"role chips", state.dic_ChKey_StarChips},
            {"worn talents", state.dic_ChKey_TalentIDs},
            {"weapons", state.dic_chKey_WeaKey},
            {"first dates", state.dic_ChKey_firstGetDate},
            {"talents", state.dic_TalentLine_Level},
            {"talent chips", state.dic_TalentLine_Chip},
            {"book", state.dicHandBook_Type_Line_QIDOrStatus},
            {"technology", state.dic_TechnologyActiveLine_child},
            {"counters", state.dic_SaveUse_Count},
            {"waves", state.dic_levelOpen},
            {"daily tasks", state.dic_taskDailyLine_overCount},
            {"ended daily tasks", state.dic_TaskOverSave_Daily},
            {"weekly tasks", state.dic_taskWeekLine_overCount},
            {"main tasks", state.dic_taskMainLine_overCount},
            {"offer", state.list_RandomStoreLines},
            {"team", TeamDataManager::me->dic_TeamDataOtherMode}};
}

}  // namespace MyGame
