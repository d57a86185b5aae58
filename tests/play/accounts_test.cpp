/*
 * Checks that a player leaves nothing on a device that shows up in the account of the next one.
 * Newcomer first plays a given script, then registers, wins a stage, signs in again and collects
 * all lines of the screens it visits. The case calls it once after another player's long session
 * and once after nothing, and both must tell the same lines in the same order.
 */
#include <algorithm>

#include "engine/drive/Reading.h"
#include "play/played_game.h"

// What the game tells and shows to somebody who registers here and wins the first stage.
static std::vector<std::string> Newcomer(std::string_view playedBefore)
{
    PlayedGame game;
    game.Play(playedBefore);
    game.Play(R"(
        until btn_email
        press btn_email
        press btn_register
        type email_regId anna@example.org
        type email_regPassword secret
        press btn_goRegister
        until btn_accept
        press btn_accept
        gone login
        until dialogue 5
        ask SetUserName rc_name=Anna rc_free=true rc_language=English
        ask SaveLevelXunHuan rc_saveLevel=1|40000 rc_waveOver=31
        wait 0.5
        restart
        until email_id
        press btn_go
        until dialogue 20
        taught
        restart
        until email_id
        press btn_go
        until btn_goBattle
        gone UI_Loading
        wait 5
    )");
    std::vector<std::string> seen = engine::ReadScreen(false);
    // Each button that opens a panel, with the one that closes it. The latter are written with
    // their panel, as btn_retrun and btn_close each occur in two of them.
    const std::pair<const char*, const char*> panels[] = {{"btn_roles", "roleBag/btn_retrun"},
                                                          {"btn_goSummon", "summonChoice/btn_retrun"},
                                                          {"btn_inTask", "tasks/btn_close"},
                                                          {"btn_pass", "pass/btn_close"}};
    for (const auto& [open, close] : panels) {
        game.Play("press " + std::string(open) + "\nwait 1");
        std::ranges::move(engine::ReadScreen(false), std::back_inserter(seen));
        // Closed again before the next one is opened, so that each reading shows one panel over
        // the lobby.
        game.Play("press " + std::string(close) + "\nwait 1");
    }
    return seen;
}

TEST_CASE("who registers on somebody's device finds a game as new as anywhere")
{
    // Changes much that a newcomer is shown: stages, coins, roles and talents. It ends by logging
    // out, as the steps that follow wait for the button to sign in by email.
    constexpr const char* somebody = R"(
        until btn_bigAnonymous
        press btn_bigAnonymous
        until btn_accept
        press btn_accept
        gone login
        fight 60
        taught
        ask SaveLevelXunHuan rc_saveLevel=1|40000 rc_waveOver=31
        ask SaveLevelXunHuan rc_saveLevel=1|40001 rc_waveOver=31
        ask UpLoadCoins rc_coinArr=['1|90000','20|9000','50|90','36|60','5|60']
        ask GaChaRole rc_type=2
        ask BuyTalentBox rc_typeID=five rc_count=5
        wait 1
        restart
        until btn_bigAnonymous
        press btn_bigAnonymous
        until btn_goBattle
        gone UI_Loading
        wait 5
        press header
        wait 1
        press btn_logout
    )";
    CHECK(Newcomer(somebody) == Newcomer(""));
}
