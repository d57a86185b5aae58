/*
 * Plays battles from a script the way a person would, with taps and drags on what is visible. Do
 * takes the commands fight, report and monkey and leaves the others to Driver. Fight loops until
 * the battle ends, the time runs out or a goal appears; while the battle runs, each round records
 * its state, clears advice away and lets Act do one thing. The chosen way of playing decides which
 * helpers Act may use. Several helpers judge their success by the game itself, such as points
 * spent or a role fewer on the field.
 */
#include "app/BattleDriver.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/field/GetWaypointManager.h"
#include "battle/field/MapCube.h"
#include "battle/field/MapCubeParent.h"
#include "battle/guides/FirstStageGuide.h"
#include "battle/hud/Dashboard.h"
#include "battle/picks/SkillButton.h"
#include "battle/picks/cSelectRandomUp.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/core/World.h"
#include "engine/drawing/Screen.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "rules/Cells.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using namespace engine;

constexpr float longestBattle = 40 * 60;  // real seconds

bool BattleDriver::Do(std::string_view command, std::string_view rest)
{
    const bool b_touches = command == "press" || command == "drag";
    // Advice would catch a touch meant for something else, so it is cleared first, unless the
    // script aims at it.
    if (b_touches && !rest.starts_with("dialogue") && !rest.starts_with("forciButton")) TapAdviceAway();

    if (command == "fight") {
        Fight(rest);
    } else if (command == "report") {
        rest == "waves" ? LastFight().PrintWaves() : LastFight().Print();
    } else if (command == "monkey") {
        int touches = 0;
        if (!ReadNumber(rest, touches)) throw ScriptError("monkey wants a number");
        Monkey(touches);
    } else {
        return Driver::Do(command, rest);
    }
    return true;
}

Vec2 BattleDriver::PositionOf(const Object& object) const
{
    const Ref<MapCube> slot = object.Get<MapCube>();
    // A role can stand away from its slot, so an occupied slot is touched where its role is.
    return Driver::PositionOf(slot && slot->tankAI ? *slot->tankAI->object : object);
}

void BattleDriver::TapAdviceAway()
{
    constexpr int untilRead = 600, untilGuideBegins = 60;
    constexpr Vec2 besideButtons{640, 60};
    if (!Visible("dialogue") && !Visible("forciButton")) return;

    for (int left = untilRead; left > 0 && Visible("dialogue"); --left)
        Pointer::Answers(besideButtons) ? Tap(besideButtons) : Frames(1);
    // All 60 rounds run even with nothing in sight, since forciButton may come some frames after
    // the dialogue has gone.
    for (int left = untilGuideBegins; left > 0; --left) {
        if (Visible("forciButton"))
            Tap(besideButtons);
        else
            Frames(1);
    }
}

const BattleRecord& BattleDriver::LastFight() const
{
    if (record.IsEmpty()) throw ScriptError("nobody has fought yet");
    return record;
}

void BattleDriver::Fight(std::string_view how)
{
    float seconds = longestBattle;
    way = Way::plain;
    // For "until btn_fire" the exchange hands substr the old text, so goal becomes "btn_fire" and
    // how becomes "plain". A goal therefore goes with plain play and the default time.
    const std::string_view goal = how.starts_with("until ") ? std::exchange(how, "plain").substr(6) : "";
    // "good 90" sets the way to good and the limit to 90 seconds; a later word overrides an
    // earlier one of its kind.
    for (const std::string_view word : Rules::Pieces(how, ' ')) {
        if (word == "careless")
            way = Way::careless;
        else if (word == "good")
            way = Way::good;
        else if (word == "skilled")
            way = Way::skilled;
        else if (word != "plain" && !ReadNumber(word, seconds))
            throw ScriptError("fight wants careless, plain, good or skilled, seconds, or nothing");
    }

    const double end = RealTime() + seconds;
    while (GameManager::b_init || !Visible("btn_returnToHome")) {
        // seconds equal to longestBattle stands for no limit given, and then running out of time
        // is an error. A shorter limit that was asked for ends the command quietly on the next
        // line.
        if (RealTime() > end && seconds == longestBattle) throw ScriptError("the battle does not end");
        if (RealTime() > end || (!goal.empty() && Visible(goal))) return;
        if (!IdleModeManager::b_inBattle) {
            Frames(1);
            continue;
        }
        record.Observe();
        TapAdviceAway();
        if (const char* done = Act()) {
            record.NoteAction(done);
            if (way == Way::skilled) TakeTime(done);
        } else {
            Frames(20);
        }
    }
    if (!goal.empty()) throw ScriptError("the battle is over, and " + std::string(goal) + " did not appear");
}

// ---- what a player sees

static std::vector<Ref<MapCube>> FreeSlots(const Ref<Object>& group)
{
    std::vector<Ref<MapCube>> slots = MapCubeParent::SlotsOf(*group);
    std::erase_if(slots, [](const Ref<MapCube>& slot) { return !slot->B_TankisNULL(); });
    return slots;
}

// The share of the main road that lies within this range.
static float RoadInReach(const MapCube& slot, float range)
{
    const Route road = GetWaypointManager::me->GetOne(0);
    int steps = 0, reached = 0;
    for (size_t point = 1; point < road.size(); ++point) {
        const Vec3 from = road[point - 1]->Position(), to = road[point]->Position();
        const float length = glm::distance(from, to);
        // Samples the road in steps of one unit: a stretch of 2.5 is tested at 0, 1 and 2. If 2 of
        // 6 samples in all lie in range, the result is a third. A route with fewer than two points
        // gives 0.
        for (float walked = 0; walked < length; ++walked, ++steps)
            reached += glm::distance(glm::mix(from, to, walked / length), slot.object->Position()) < range;
    }
    return float(reached) / float(std::max(steps, 1));
}

// In roles without a star.
static float Worth(const TankAI& role)
{
    return 1 + Rules::Decimals(role.receivedTankData.starUpInBT_Dmg)[role._battleStar];
}

static bool BaseIsThreatened()
{
    return std::ranges::any_of(GameManager::gameManager->allEnemys, [](const Ref<EnemyAI>& enemy) {
        return enemy && enemy->IsInBattle() && !enemy->waypoints.empty() &&
               GameManager::GetPathRemainingDistance(*enemy) < GameManager::MAX_PATH_DISTANCE;
    });
}

// Levels pay best for whoever does most of the damage, and after that new twins do.
static bool LeaderHasAllLevels()
{
    const int leader = Dashboard::_GetFirstDmgRole();
    return leader >= 0 &&
           SaveManager::me->Get_ChKey_InBattleLevel(leader) >= kCreatRandomRoleManager::_baseMaxRoleLevel;
}

// ---- what a player does

const char* BattleDriver::Act()
{
    // The first thing that works ends the round, so the order below is the priority. Cards and
    // open panels come first because they stand in the way of the rest.
    if (TakePick()) return "pick";
    if (ClosePanel()) return "panel";

    // Relies on the order of the enum: good and skilled both count as clever. The lessons of the
    // first battle switch that off.
    const bool b_lessons = EnemyOpen::b_isFirstGuide, b_clever = !b_lessons && way >= Way::good;
    const bool b_roomIsShort = FreeSlots(MapCubeParent::me->tableMapCubeParent).size() < 2;
    if (b_clever && UseSkill()) return "skill";
    // A clever player with 1 free slot on the table merges now, but with 2 or more waits until
    // neither a move nor a summon works. A careless one merges only during the lessons.
    if ((b_lessons || way == Way::plain || (b_clever && b_roomIsShort)) && MergePair()) return "merge";
    if (b_clever && MoveToRoad()) return "move";
    if (MoveAsTaught()) return "move";
    if (Summon()) return "summon";
    if (b_lessons) return nullptr;
    if (b_clever && MergePair()) return "merge";
    if (way == Way::skilled && LeaderHasAllLevels() && ChangeRole()) return "change";
    // A level for whoever has done most.
    return kCreatRandomRoleManager::me->B_CanUpOneLevelRole() && TapIfSeen("damage/im_canUp") ? "level" : nullptr;
}

// As a hand needs it, with a look at what comes next.
void BattleDriver::TakeTime(std::string_view done)
{
    constexpr int second = 60;
    // At 60 frames a second, a merge or move takes about 36 to 72 frames, anything else 18 to 30.
    Frames(int(second * (done == "merge" || done == "move" ? RandomFloat(0.6f, 1.2f) : RandomFloat(0.3f, 0.5f))));
}

bool BattleDriver::TapIfSeen(std::string_view name)
{
    const Ref<Object> button = Visible(name);
    if (button) Press(button);
    return bool(button);
}

// Some follow an enemy out of sight.
bool BattleDriver::DragRole(const MapCube& from, const MapCube& target)
{
    // from must hold a role. True means only that the drag was made; the callers check the field
    // or the points to learn whether it worked.
    if (!IsSeen(*from.tankAI->object) || !IsSeen(target.tankAI ? *target.tankAI->object : *target.object)) return false;
    Drag(PositionOf(*from.object), PositionOf(*target.object));
    return true;
}

// The last card raises its role most. That beats picking by who is on the field, since merges change who is.
bool BattleDriver::TakePick()
{
    if (!SaveManager::gamePause || !Visible("Btn_Select")) return false;
    if (way == Way::careless) return TapIfSeen("Btn_Select");
    if (way == Way::skilled && TakeStrongest()) return true;
    return TapIfSeen("Btn_Select[3]") || TapIfSeen("Btn_Select");
}

// By what the cards say about the power on the field.
bool BattleDriver::TakeStrongest()
{
    const cSelectRandomUp& offers = *kCreatRandomRoleManager::me->cSelectRandomUp;
    if (!offers.B_IsOpen()) return false;
    const auto power = [](const Ref<LevelPickOffer>& offer) {
        int number = 0;
        // A hidden card or an unreadable number counts as -1, so among 120, unreadable and 300 the
        // last is pressed. heads must not be empty, since the result is dereferenced.
        return offer->object->IsActive() && ReadNumber(offer->tx_zhanliInt->text, number) ? number : -1;
    };
    Press((*std::ranges::max_element(offers.heads, {}, power))->Btn_Select->object);
    return true;
}

// A drag that began beside a role has opened a panel over the field. It can be as high as the screen, on either side.
bool BattleDriver::ClosePanel()
{
    constexpr Vec2 betweenSides{0, 340};
    // A visible summon button is taken as the sign that no panel is open.
    if (Visible("btn_summon")) return false;
    Tap(betweenSides);
    return true;
}

bool BattleDriver::MergePair()
{
    const GameManager& field = *GameManager::gameManager;
    // A copy, because it is rotated below: at frame 17 with 5 slots the search begins at index 2,
    // while the field keeps its own order.
    auto slots = field.mapCubeList;
    if (slots.empty()) return false;
    // Begins with another one each time: a role may be out of reach, or on its way.
    std::ranges::rotate(slots, slots.begin() + FrameCount() % slots.size());

    constexpr float usualRange = 13;
    const int before = field.InBattleTankCount();
    int tries = 3;
    for (const Ref<MapCube>& from : slots) {
        for (const Ref<MapCube>& target : slots) {
            if (from == target || !from || !target || !from->tankAI || !target->tankAI) continue;
            if (!GameManager::B_CanMerge(*from->tankAI, *target->tankAI)) continue;
            // If from sees more of the road and the other role may stand there, this pair is left
            // for its turn with the parts swapped, so that the drag goes toward the better slot.
            // Only good play looks at this.
            const bool b_otherWayIsBetter = way == Way::good && GameManager::B_CanPlace(*target->tankAI, *from) &&
                                            RoadInReach(*from, usualRange) > RoadInReach(*target, usualRange);
            if (b_otherWayIsBetter || !DragRole(*from, *target)) continue;
            // A merge leaves fewer roles, so the count proves it. After three drags without that,
            // the search gives up for this round.
            if (field.InBattleTankCount() < before) return true;
            if (--tries == 0) return false;
        }
    }
    return false;
}

// Only where the lessons of the first battle wait for it.
bool BattleDriver::MoveAsTaught()
{
    if (!FirstStageGuide::me || !FirstStageGuide::me->B_WantsMove() || !SaveManager::gamePause) return false;
    const auto& slots = GameManager::gameManager->mapCubeList;
    const Ref<Object> target = World::Find("P=13");
    if (slots.empty() || !target) return false;
    Drag(PositionOf(*slots.back()->object), PositionOf(*target));
    return true;
}

// A move costs a summon, so it is for roles that have stars.
bool BattleDriver::MoveToRoad()
{
    const kCreatRandomRoleManager& points = *kCreatRandomRoleManager::me;
    if (!points.B_CanHaveOne()) return false;

    Ref<MapCube> from, target;
    // Starting at 1 sets a bar: a role worth 4 that goes from 0.1 to 0.4 of the road gains 1.2 and
    // may move, while one worth 2 gains 0.6 and stays.
    float best = 1;
    for (const Ref<MapCube>& slot : GameManager::gameManager->mapCubeList) {
        if (!slot->tankAI || slot->B_InGround()) continue;
        const TankAI& role = *slot->tankAI;
        if (role._battleStar < 2) continue;
        for (const Ref<MapCube>& free : FreeSlots(MapCubeParent::me->groundMapCubeParent)) {
            if (!GameManager::B_CanPlace(role, *free)) continue;
            const float gain =
                Worth(role) * (RoadInReach(*free, role._radiusSave) - RoadInReach(*slot, role._radiusSave));
            if (gain <= best) continue;
            best = gain;
            from = slot;
            target = free;
        }
    }
    const int before = points.Points();
    // Only a drop in points shows that the game accepted the move.
    return from && DragRole(*from, *target) && points.Points() < before;
}

bool BattleDriver::UseSkill()
{
    if (SaveManager::gamePause || !GameManager::b_init) return false;
    const auto tapIfReady = [this](const SkillButton& skill) {
        if (!skill.B_IsReady() || !IsSeen(*skill.object)) return false;
        Tap(PositionOf(*skill.object));
        // A tap that leaves the skill ready had no effect, so Act goes on to something else.
        return !skill.B_IsReady();
    };
    const auto& skills = GameManager::gameManager->skillButtons;
    if (tapIfReady(*skills[int(PlayerSkill::callRole)])) return true;
    if (!BaseIsThreatened()) return false;

    const Ref<Object> cannon = Visible("btn_fire");
    // The cannon's shot does not count as the action: the freeze alone decides the result, so Act
    // may still do more in this round.
    if (cannon && cannon->Get<Button>()->IsRunning()) Tap(PositionOf(*cannon));
    return tapIfReady(*skills[int(PlayerSkill::freeze)]);
}

bool BattleDriver::Summon()
{
    const kCreatRandomRoleManager& points = *kCreatRandomRoleManager::me;
    const int before = points.Points();
    return points.B_CanHaveOne() && TapIfSeen("btn_summon") && points.Points() < before;  // else the field is full
}

// One that comes may be the twin of one that stays: likeliest where many have the same stars, and worth most where
// those are many.
bool BattleDriver::ChangeRole()
{
    std::map<int, std::vector<Ref<MapCube>>> byStar;
    for (const Ref<MapCube>& slot : MapCubeParent::SlotsOf(*MapCubeParent::me->tableMapCubeParent)) {
        // One free slot on the table is enough to refuse; changing roles is for a full table.
        if (slot->B_TankisNULL()) return false;
        if (GameManager::B_IsMergeable(*slot->tankAI)) byStar[slot->tankAI->_battleStar].push_back(slot);
    }
    const kCreatRandomRoleManager& points = *kCreatRandomRoleManager::me;
    Ref<MapCube> changed;
    float best = 0;
    for (const auto& [star, slots] : byStar) {
        // Possible twins times worth, divided by the cost: 4 roles worth 3 at a cost of 2 give
        // 4.5, and 3 worth 1 at a cost of 1 give 2. A role alone at its star gives 0 and is never
        // chosen.
        const float worth = float(slots.size() - 1) * Worth(*slots.front()->tankAI) /
                            float(kCreatRandomRoleManager::_RandomChangeNeedCount(star));
        if (worth <= best || !points.B_CanRadomChangeRole(star)) continue;
        best = worth;
        changed = slots[FrameCount() % slots.size()];
    }
    if (!changed || !IsSeen(*changed->tankAI->object)) return false;
    Tap(PositionOf(*changed->object));
    // Gives btnChangeRole time to appear after the tap.
    Frames(30);
    return TapIfSeen("btnChangeRole");
}

void BattleDriver::Monkey(int touches)
{
    const auto anywhere = [] {
        const Vec2 half = Screen::Size() / 2.f;
        // x is drawn in its own statement because C++ leaves the order of arguments open; with
        // both draws in one call, the same seed could give other points on another compiler.
        const float x = RandomFloat(-half.x, half.x);
        return Vec2(x, RandomFloat(-half.y, half.y));
    };
    for (; touches > 0; --touches) {
        const Vec2 from = anywhere();
        // Any number but 0 means a tap, and 0 a drag to a second random point.
        if (RandomInt(0, 2))
            Tap(from);
        else
            Drag(from, anywhere());
    }
}

}  // namespace MyGame
