#pragma once
#include <vector>

#include "engine/drive/Driver.h"

namespace MyGame {

// Adds what a player does in a battle:
//     fight        plays to the result: summons while it can, merges equal roles, takes each pick, buys battle
//                  levels when the field is full, and does what the lessons of the first battle ask for
//     fight SECONDS  the same for a while
//     report       prints how the last fight went, in one line
//     report waves   the same wave by wave
//     monkey N     as many taps and drags anywhere on the screen
// The name of a slot, "P=0" or "x=3", also stands for the role on it. `press` and `drag` first tap away what somebody
// says or shows to the player, unless they touch just that: "dialogue" and "forciButton".
class BattleDriver : public engine::Driver {
protected:
    bool Do(std::string_view command, std::string_view rest) override;

    // A slot's name also stands for the role on it, which may have gone to meet the enemy.
    engine::Vec2 PlaceOf(const engine::Object& object) const override;

private:
    static void TapAdviceAway();

    // What a wave left behind. Those of the last one are still moving.
    struct WaveFigures {
        int wave = 0;
        double seconds = 0;        // real ones since the battle began
        float baseHp = 0;          // of the base
        int points = 0, most = 0;  // unspent, at the end and at most
        int roles = 0;
    };
    std::vector<WaveFigures> fought;
    double fightBegan = 0;

    void Fight(float seconds);
    static int Points();
    void Observe();
    void Report(bool b_waves) const;
    static void Monkey(int touches);

    bool TakePick();
    bool ClosePanel();
    bool MergePair();
    bool MoveRole();
    bool Summon();
    bool BuyLevel();
};

}  // namespace MyGame
