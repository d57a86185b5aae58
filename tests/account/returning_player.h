/*
 * Brings the whole game to a state from which session tests can start: an account made, the first
 * stage won, the lessons skipped and the lobby open.
 */
#pragma once
#include "account/player/SaveManager.h"
#include "play/played_game.h"
#include "ui/guides/UI_DialogueGuide.h"

namespace MyGame {

// The whole game in its lobby, with the first stage won.
struct ReturningPlayer : PlayedGame {
    ReturningPlayer()
    {
        Play(
            "until btn_bigAnonymous\npress btn_bigAnonymous\nuntil btn_accept\npress btn_accept\ngone login\n"
            "ask SaveLevelXunHuan rc_saveLevel=1|40000 rc_waveOver=31\nwait 1");
        UI_DialogueGuide::SkipLessons();
        // The stage was won at the backend alone, so the game has to log in again to learn of it.
        Restart();
    }
    void LogIn() { Play("until btn_bigAnonymous\npress btn_bigAnonymous\nuntil btn_goBattle\nwait 2"); }
    void Restart()
    {
        Play("restart");
        LogIn();
    }
    void ClaimTask() { Play("press btn_inTask\nuntil btn_complet\npress btn_complet\nwait 1"); }
    static int Stock(int item) { return SaveManager::me->Stock(item); }
};

}  // namespace MyGame
