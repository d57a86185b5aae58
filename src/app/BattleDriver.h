#pragma once
#include "app/BattleRecord.h"
#include "engine/drive/Driver.h"

namespace MyGame {

class MapCube;

// Adds what a player does in a battle:
//     fight [WAY] [SECONDS]   plays to the result, or for a while. Everybody summons while they can, takes each pick,
//                  buys battle levels when the field is full, and does what the lessons of the first battle ask for.
//         careless     never merges, and takes the first card
//         plain        merges each pair, and takes the last card; the way when none is named
//         good         merges once room is short, takes the last card, brings roles of short reach to the
//                      road, and uses ice, boss cores and the cannon
//         skilled      the same at a hand's pace, takes the card with most power on the field, and when nothing is
//                      left to merge, changes roles once the strongest has all levels
//     fight until NAME   plays plainly until the thing can be seen
//     report       prints how the last fight went, in one line
//     report waves   the same wave by wave
//     monkey N     as many taps and drags anywhere on the screen
// The name of a slot, "P=0" or "x=3", also stands for the role on it. `press` and `drag` first tap away what somebody
// says or shows to the player, unless they touch just that: "dialogue" and "forciButton".
class BattleDriver : public engine::Driver {
public:
    const BattleRecord& LastFight() const;

protected:
    bool Do(std::string_view command, std::string_view rest) override;

    // A slot's name also stands for the role on it, which may have gone to meet the enemy.
    engine::Vec2 PositionOf(const engine::Object& object) const override;

private:
    enum class Way { careless, plain, good, skilled };

    Way way = Way::plain;
    BattleRecord record;

    static void TapAdviceAway();
    static void Monkey(int touches);
    void Fight(std::string_view how);

    const char* Act();  // what it has done, or none
    static void TakeTime(std::string_view done);

    // Each is true when it has done something.
    bool TapIfSeen(std::string_view name);
    bool DragRole(const MapCube& from, const MapCube& target);
    bool TakePick();
    bool TakeStrongest();
    bool ClosePanel();
    bool MergePair();
    bool MoveAsTaught();
    bool MoveToRoad();
    bool UseSkill();
    bool ChangeRole();
    bool Summon();
};

}  // namespace MyGame
