// What each thing in a battle does, by a short fight of its own. docs/fights.txt keeps it, for designers too.
#include <algorithm>
#include <set>

#include "battle/events/BattleCanon.h"
#include "battle/events/Ship_EnemyBoom.h"
#include "battle/fights/Arena.h"
#include "battle/fights/FightList.h"
#include "battle/picks/SkillButton.h"
#include "battle/picks/cRoleLevelBox.h"
#include "data/Enemies.h"
#include "data/Levels.h"
#include "data/Talents.h"
#include "kept_list.h"
#include "rules/Cells.h"
#include "rules/HandBook.h"
#include "rules/Talents.h"
#include "rules/Technology.h"
#include "rules/Traits.h"

using namespace engine;
using namespace MyGame;

namespace {

// The fights of all chapters. Those that begin with how one role fights in training tell only what they change.
struct Fights {
    const Arena arena;
    SaveManager& save = *SaveManager::me;
    FightList list;
    // TellRoles fills it, and later chapters take from it the entry to compare with. Read before
    // that, operator[] would quietly add 0 for the role instead of its own entry.
    std::map<int, int> trained;  // that fight of each role

    void TellRoles();
    void TellBreaks();
    void TellTalents();
    void TellPicks();
    void TellGrowthOfAll();
    void TellPlayer();
    void TellMaps();
    void TellEnemies();

    std::string NameOf(int role) const { return save.dataTankM[role].tip; }
    std::vector<int> Roles() const
    {
        std::vector<int> roles;
        for (int line = 0; line < save.dataTankM.Count(); ++line)
            if (!save.dataTankM[line].iAmSummon) roles.push_back(line);
        return roles;
    }
    // The first ones whose cell lists that number.
    std::vector<int> RolesWith(std::string TankDataClass::*cell, int number, size_t most) const
    {
        std::vector<int> roles = Roles();
        std::erase_if(roles, [&](int role) {
            return std::ranges::count(Rules::Numbers(save.dataTankM[role].*cell), number) == 0;
        });
        roles.resize(std::min(roles.size(), most));
        return roles;
    }
};

void Fights::TellRoles()
{
    list.Head("Roles at the road, each with a plain partner");
    for (const int role : Roles()) list.Add(NameOf(role), [=, this] { return arena.FightAtRoad(role); });

    list.Head("Roles in training, and what they get by their stars and levels");
    for (const int role : Roles()) {
        const int plain = list.Add(NameOf(role) + " in training", [=, this] { return arena.Train(role); });
        trained[role] = plain;
        const auto addStars = [](TankAI& unit) { unit.SetBattleStar(3); };
        list.Add(
            NameOf(role) + ", 3 stars", [=, this] { return arena.Train(role, addStars); }, plain);

        // Traits of the same level come together in one fight, as in "level 5, A, B", and the map
        // puts the levels in rising order.
        std::map<int, std::string> learned;  // by level
        for (const Rules::TraitStep& step : Rules::TraitSteps(save.dataTankM[role]))
            learned[step._needLevel] += ", " + save.traitsData[step._dataLine].tip;
        // Each level is compared with the one before: with traits at 5 and 10, level 5 tells what
        // it changes from the plain fight, level 10 only what it adds to level 5.
        int before = plain;
        for (const auto& [level, traits] : learned) {
            const auto fight = [=, this, level = level] {
                save.dic_ChKey_Level[role] = save.dic_ChKey_TuPoLevel[role] = level;
                return arena.Train(role);
            };
            before = list.Add(NameOf(role) + ", level " + std::to_string(level) + traits, fight, before);
        }
    }
}

// Every fight here is compared with the plain training of the same role, so whatever a pause, a
// fall or an earlier battle leaves behind appears as a difference.
void Fights::TellBreaks()
{
    list.Head("What a break changes in training. Chance may, the rest should not");
    // Held for two reasons, of which one ends sooner.
    const auto pause = [](TankAI& unit) {
        GameManager::HoldBattle(unit);
        GameManager::HoldBattle(*unit.object);
        // The object's hold goes at once and the unit's stays for the ten seconds. If one release
        // ended both, the fight would run on meanwhile and the result could differ.
        GameManager::ReleaseBattle(*unit.object);
        Arena::Run(10 * realSecond);
        GameManager::ReleaseBattle(unit);
    };
    const auto fall = [](TankAI& unit) {
        unit.SetDamage(1e9f, false, 100, false);
        Arena::Run(2 * realSecond);
    };
    const auto grow = [](TankAI&) { GameManager::gameManager->AllTankAttReset(); };
    // The result of the first fight is dropped. Only the second is told, so that it shows what the
    // first one left behind in spite of BeginAnew.
    const auto fightTwice = [this](int role) {
        arena.Train(role);
        arena.BeginAnew();
        return arena.Train(role);
    };
    for (const int role : Roles()) {
        const auto add = [=, this](const char* what, const FightList::Fight& fight) {
            list.Add(NameOf(role) + ", " + what, fight, trained[role]);
        };
        // Shares the fights out: role 4 gets the pause, role 5 the growth and the next battle, and
        // no role all three.
        if (role % 2 == 0) {
            add("after ten seconds of pause", [=, this] { return arena.Train(role, {}, pause); });
        } else {
            add("after something has grown in the lobby", [=, this] { return arena.Train(role, {}, grow); });
            add("in the next battle", [=] { return fightTwice(role); });
        }
        if (save.dataTankM[role].place == Place::All)
            add("after a fall", [=, this] { return arena.Train(role, {}, fall); });
    }
}

void Fights::TellTalents()
{
    list.Head("Talents, with all levels and stars");
    // One role stands for each talent, the first that lists it. For a talent that no role lists,
    // RolesWith is empty and no entry is made.
    for (int talent = 0; talent < save.dataTalent.Count(); ++talent)
        for (const int role : RolesWith(&TankDataClass::recomLines, talent, 1)) {
            const auto fight = [=, this] {
                save.dic_TalentLine_Level[talent] = Rules::_maxTalentLevel;
                save.dic_TalentLine_Chip[talent] = 999;
                // The talent takes the first of three places and the others get -1, so that no
                // other talent mixes into the difference.
                save.dic_ChKey_TalentIDs[role] = {talent, -1, -1};
                return arena.Train(role);
            };
            list.Add(save.dataTalent[talent].tip + " for " + NameOf(role), fight, trained[role]);
        }
}

void Fights::TellPicks()
{
    list.Head("Picks of a battle, for two roles each");
    for (int pick = 0; pick < save.dataTalent3Select1.Count(); ++pick)
        for (const int role : RolesWith(&TankDataClass::talent3Select1s, pick, 2)) {
            const auto fight = [=, this] {
                // Replaces the whole list of the role, so this pick fights alone.
                save.dic_ChKey_BattleSkill[role] = {pick};
                return arena.Train(role);
            };
            list.Add(save.dataTalent3Select1[pick].tip + " for " + NameOf(role), fight, trained[role]);
        }
}

void Fights::TellGrowthOfAll()
{
    list.Head("What helps all roles, here Gunner");
    // What grows has to be set before BeginAnew, so that the new battle starts with it. The fight
    // without growth goes the same way with an empty step, which leaves the growth as the only
    // difference between the two.
    const auto with = [this](const std::function<void()>& grow) {
        return [=, this] {
            grow();
            arena.BeginAnew();
            return arena.Train(Arena::gunner);
        };
    };
    const auto research = [this](Rules::TechnologyNode node) {
        // The assignment drops what was there, so a single node is recorded each time, not all
        // those before it.
        save.dic_TechnologyActiveLine_child = {{node.line, node.node}};
    };
    const int without = list.Add("Gunner in a new battle", with([] {}));
    int before = without;
    for (Rules::TechnologyNode node = Rules::NextTechnology({}); node.line < 2; node = Rules::NextTechnology(node))
        before = list.Add("technology " + std::to_string(node.line + 1) + "." + std::to_string(node.node + 1),
                          with([=] { research(node); }), before);
    const Rules::TechnologyNode last{save.dataTechnologyM.Count() - 1, 2};
    list.Add("all technology", with([=] { research(last); }), without);

    const std::pair<const char*, int> books[] = {{"role", save.dataTankM.Count()}, {"talent", save.dataTalent.Count()}};
    for (const auto& [kind, count] : books) {
        const auto awakenAll = [=, this, kind = kind, count = count] {
            for (int line = 0; line < count; ++line)
                save.dicHandBook_Type_Line_QIDOrStatus[kind][line].fill(Rules::awakened);
        };
        list.Add(std::string("each ") + kind + " awakened in the book", with(awakenAll), without);
    }
}

void Fights::TellPlayer()
{
    list.Head("What the player does in a battle, here for Gunner in training");
    const auto add = [this](const char* what, const Arena::Act& act) {
        list.Add(
            what, [=, this] { return arena.Train(Arena::gunner, {}, act); }, trained[Arena::gunner]);
    };
    const auto useIce = [] { GameManager::gameManager->skillButtons[int(PlayerSkill::freeze)]->OnPointerUp(); };
    add("ice", [=](TankAI&) { useIce(); });
    // The counterpart of the next fight: here the minute is held, there it runs freely. Side by
    // side they show how a pause counts towards the second ice.
    add("ice, a minute of pause, and ice again", [=](TankAI& unit) {
        useIce();
        GameManager::HoldBattle(unit);
        Arena::Run(60 * realSecond);
        GameManager::ReleaseBattle(unit);
        Arena::Run(10 * realSecond);
        useIce();
    });
    add("ice, a minute, and ice again", [=](TankAI&) {
        useIce();
        Arena::Run(60 * realSecond);
        useIce();
    });
    add("a boss core", [](TankAI&) {
        SkillButton& button = *GameManager::gameManager->skillButtons[int(PlayerSkill::callRole)];
        button.AddCountAndAction(1);
        Arena::Run(2 * realSecond);
        button.OnPointerUp();
    });
    add("a summon", [](TankAI&) { kCreatRandomRoleManager::me->CreatRadomRole(); });
    add("a battle level", [](TankAI& unit) { kCreatRandomRoleManager::me->cRoleLevelBox->BtnSelecMe(unit.chKey); });
    add("a move", [](TankAI& unit) { GameManager::gameManager->PlaceTank(Arena::Slot("P=5"), *unit.myHeadBtn); });
    add("a merge", [](TankAI& unit) {
        GameManager::gameManager->CreatNewRoleToPlace(Arena::gunner);
        Arena::Run(realSecond);
        // The new Gunner is taken as the last in the list, so nothing else may join the battle
        // between its creation and this line.
        GameManager::gameManager->PlaceTank(*unit.myMapCube, *GameManager::list_inBattleTanks.back()->myHeadBtn);
    });
    add("a change", [](TankAI& unit) {
        // BtnChangeRandomRole takes no argument, so the place is given beforehand, as the cube
        // last touched.
        GameManager::gameManager->touchMapCube = unit.myMapCube;
        GameManager::gameManager->BtnChangeRandomRole();
    });
    add("a look at the lobby", [](TankAI&) {
        IdleModeManager::me->BtnReturnToLobby();
        Arena::Run(2);
        IdleModeManager::me->BtnReturnToBattle();
    });
}

void Fights::TellMaps()
{
    list.Head("Gunner at the road of each map. Its cannon or its ship fires for a minute in the middle");
    const auto useMap = [](TankAI&) {
        const Ref<BattleCanon> cannon = World::FindFirst<BattleCanon>();
        // A map with neither ends here and tells the plain fight. With a ship alone the loop still
        // runs its minute, only without firing a cannon.
        if (!cannon && !World::FindFirst<Ship_EnemyBoom>()) return;
        EnemyOpen::me->_waveNow = 6;  // the ship brings nothing sooner
        for (int second = 0; second < 60; ++second) {
            Arena::Run(realSecond);
            if (cannon) cannon->Fire();  // once it has loaded
        }
    };
    std::set<int> maps;
    for (int layer = 0; layer < save.dataLevelXunHuan.Count(); ++layer) {
        // The first level on each scene stands for it: with scenes 1, 1, 2 the first and third
        // levels get an entry.
        if (!maps.insert(save.dataLevelXunHuan[layer].sceneID).second) continue;
        list.Add(save.dataLevelXunHuan[layer].name, [=, this] {
            // Chosen before BeginAnew, so that the new battle is on this level's map.
            save._xunhuanSelectBattleLine = layer;
            arena.BeginAnew();
            return arena.FightAtRoad(Arena::gunner, {}, useMap);
        });
    }
}

void Fights::TellEnemies()
{
    list.Head("Enemies, three of a kind or one boss, with followers, against three plain roles");
    for (int enemy = 1; enemy < save.dataEnemyM.Count(); ++enemy)
        list.Add(save.dataEnemyM[enemy].tip, [=, this] { return arena.FightAgainst(enemy); });
}

}  // namespace

// TellRoles has to come first, since the chapters on breaks, talents, picks and the player compare
// with what it puts into trained. A build with the address sanitizer skips this test, so a change
// to a battle has to be checked in another build.
TEST_CASE_FIXTURE(Fights, "each thing in a battle does what docs/fights.txt tells" *
                              doctest::skip(__has_feature(address_sanitizer)))
{
    TellRoles();
    TellBreaks();
    TellTalents();
    TellPicks();
    TellGrowthOfAll();
    TellPlayer();
    TellMaps();
    TellEnemies();
    CompareWithKept(list.Tell(), "fights.txt");
}
