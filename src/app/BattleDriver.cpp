#include "app/BattleDriver.h"

#include <algorithm>
#include <cstdio>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/field/MapCube.h"
#include "battle/field/SupplyHome.h"
#include "battle/guides/FirstStageGuide.h"
#include "battle/hud/Dashboard.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/core/World.h"
#include "engine/drawing/Screen.h"
#include "engine/text/Numbers.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using namespace engine;

constexpr float longestBattle = 40 * 60;  // real seconds

bool BattleDriver::Do(std::string_view command, std::string_view rest)
{
    const bool b_touches = command == "press" || command == "drag";
    if (b_touches && !rest.starts_with("dialogue") && !rest.starts_with("forciButton")) TapAdviceAway();

    if (command == "fight") {
        float seconds = longestBattle;
        if (!rest.empty() && !ReadNumber(rest, seconds)) throw ScriptError("fight wants seconds or nothing");
        Fight(seconds);
    } else if (command == "report") {
        Report(rest == "waves");
    } else if (command == "monkey") {
        int touches = 0;
        if (!ReadNumber(rest, touches)) throw ScriptError("monkey wants a number");
        Monkey(touches);
    } else {
        return Driver::Do(command, rest);
    }
    return true;
}

Vec2 BattleDriver::PlaceOf(const Object& object) const
{
    const Ref<MapCube> slot = object.Get<MapCube>();
    return Driver::PlaceOf(slot && slot->tankAI ? *slot->tankAI->object : object);
}

void BattleDriver::TapAdviceAway()
{
    constexpr int untilGuideBegins = 60;
    constexpr Vec2 besideButtons{640, 60};
    if (!Visible("dialogue") && !Visible("forciButton")) return;

    for (int taps = 0; taps < 20 && Visible("dialogue"); ++taps) Tap(besideButtons);
    for (int left = untilGuideBegins; left > 0; --left) {
        if (Visible("forciButton"))
            Tap(besideButtons);
        else
            Frames(1);
    }
}

void BattleDriver::Fight(float seconds)
{
    const double end = RealTime() + seconds;
    while (!Visible("btn_returnToHome")) {
        if (RealTime() > end && seconds == longestBattle) throw ScriptError("the battle does not end");
        if (RealTime() > end) return;
        if (!IdleModeManager::b_inBattle) {
            Frames(1);
            continue;
        }
        Observe();
        TapAdviceAway();
        if (!TakePick() && !ClosePanel() && !MergePair() && !MoveRole() && !Summon() && !BuyLevel()) Frames(20);
    }
}

// ---- how it goes

int BattleDriver::Points()
{
    int points = 0;
    ReadNumber(Read("kCreatRandomRoleManager._cPoint"), points);
    return points;
}

void BattleDriver::Observe()
{
    if (EnemyOpen::b_isVictory) return;  // the base is whole again
    const int wave = std::min(EnemyOpen::me->_waveNow, EnemyOpen::_waveMax);
    if (fought.empty() || wave < fought.back().wave) {
        fought.clear();
        fightBegan = RealTime();
    }
    if (fought.empty() || wave > fought.back().wave) fought.push_back({.wave = wave});

    WaveFigures& now = fought.back();
    now.seconds = RealTime() - fightBegan;
    now.baseHp = SupplyHome::me->_hp;
    now.points = Points();
    now.most = std::max(now.most, now.points);
    now.roles = GameManager::gameManager->InBattleTankCount();
}

void BattleDriver::Report(bool b_waves) const
{
    if (fought.empty()) throw ScriptError("nobody has fought yet");
    if (b_waves) {
        for (const WaveFigures& wave : fought)
            std::printf("wave %d: second %.0f, base %.0f, points %d, at most %d, roles %d\n", wave.wave, wave.seconds,
                        wave.baseHp, wave.points, wave.most, wave.roles);
        return;
    }
    std::printf("waves %d base %.0f seconds %.0f", EnemyOpen::me->_waveOver, fought.back().baseHp,
                fought.back().seconds);
    for (const auto& [role, damage] : Dashboard::dicStatData_chKey_Damage)
        std::printf(" %d=%.3f", role, Dashboard::Share(role));
    std::printf("\n");
}

// ---- what a player does

// The last offer raises its role most.
bool BattleDriver::TakePick()
{
    for (const char* offer : {"Btn_Select[3]", "Btn_Select"}) {
        const Ref<Object> button = Visible(offer);
        if (!button) continue;
        Tap(PlaceOf(*button));
        return true;
    }
    return false;
}

// A drag that began beside a role has opened a panel over the field.
bool BattleDriver::ClosePanel()
{
    if (Visible("btn_summon")) return false;
    Tap({420, -320});
    return true;
}

bool BattleDriver::MergePair()
{
    const GameManager& field = *GameManager::gameManager;
    auto slots = field.mapCubeList;
    if (slots.empty()) return false;
    // Begins with another one each time: a role may be out of reach, or on its way.
    std::ranges::rotate(slots, slots.begin() + FrameCount() % slots.size());

    const int before = field.InBattleTankCount();
    int tries = 3;
    for (const Ref<MapCube>& from : slots) {
        for (const Ref<MapCube>& target : slots) {
            if (from == target || !from || !target || !from->tankAI || !target->tankAI) continue;
            if (!GameManager::B_CanMerge(*from->tankAI, *target->tankAI)) continue;
            if (!GameManager::B_CanPlace(*from->tankAI, *target)) continue;
            // Some follow an enemy out of sight.
            if (!IsSeen(*from->tankAI->object) || !IsSeen(*target->tankAI->object)) continue;
            Drag(PlaceOf(*from->object), PlaceOf(*target->object));
            if (field.InBattleTankCount() < before) return true;
            if (--tries == 0) return false;
        }
    }
    return false;
}

// Only where the lessons of the first battle wait for it.
bool BattleDriver::MoveRole()
{
    if (!FirstStageGuide::me || !FirstStageGuide::me->B_WantsMove() || !SaveManager::gamePause) return false;
    const auto& slots = GameManager::gameManager->mapCubeList;
    const Ref<Object> target = World::Find("P=13");
    if (slots.empty() || !target) return false;
    Drag(PlaceOf(*slots.back()->object), PlaceOf(*target));
    return true;
}

bool BattleDriver::Summon()
{
    const Ref<Object> button = Visible("btn_summon");
    if (!button || !kCreatRandomRoleManager::me->B_CanHaveOne()) return false;
    const int before = Points();
    Tap(PlaceOf(*button));
    return Points() < before;  // else the field is full
}

// For whoever has done most.
bool BattleDriver::BuyLevel()
{
    const Ref<Object> mark = Visible("damage/im_canUp");
    if (mark) Tap(PlaceOf(*mark));
    return bool(mark);
}

void BattleDriver::Monkey(int touches)
{
    const auto anywhere = [] {
        const Vec2 half = Screen::Size() / 2.f;
        const float x = RandomFloat(-half.x, half.x);
        return Vec2(x, RandomFloat(-half.y, half.y));
    };
    for (; touches > 0; --touches) {
        const Vec2 from = anywhere();
        if (RandomInt(0, 2))
            Tap(from);
        else
            Drag(from, anywhere());
    }
}

}  // namespace MyGame
