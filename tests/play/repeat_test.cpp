/*
 * Plays the same minute of battle twice, each time in a PlayedGame of its own, and compares the
 * hit points of all enemies, noted after each tenth of a second.
 */
#include "battle/GameManager.h"
#include "play/played_game.h"
#include "units/enemies/EnemyAI.h"

using namespace MyGame;

TEST_CASE("the same seed gives the same battle, hit by hit, whatever was played before")
{
    const auto battle = [] {
        PlayedGame game;
        game.Play(R"(
            until btn_bigAnonymous
            press btn_bigAnonymous
            until btn_accept
            press btn_accept
            gone login
        )");
        std::vector<float> hitPoints;
        for (int i = 0; i < 600; ++i) {
            game.Play("fight 0.1");
            for (const auto& enemy : GameManager::gameManager->allEnemys) hitPoints.push_back(enemy->_hp);
        }
        CHECK(game.troubles == std::vector<std::string>{});
        return hitPoints;
    };
    const std::vector<float> before = battle();
    // Two empty lists would be equal too, so enough numbers must have been gathered.
    CHECK(before.size() > 1000);
    CHECK(battle() == before);
}
