#pragma once
#include "battle/field/GetWaypointManager.h"
#include "data/Talents.h"
#include "units/role_world.h"

// One role before five enemies that stand in a row, 3 to 7 units away, and neither walk nor fight. The role has 50
// damage and 100 hit points, and attacks every five real seconds: its first blow falls after a game second.
struct Duel : RoleWorld {
    // How its skill comes.
    enum Use {
        none,
        blow,     // with every attack, which keeps its damage
        counted,  // after every attack, with its clip
        own,      // always on
        timed,    // on itself, after 2.3 game seconds
    };
    struct Effect {
        int mode;
        float value = 0;
        int count = 0;
    };
    struct Gift {
        int id;
        float value;
    };
    struct Case {
        const char* what;
        Use use;
        std::vector<Effect> effects;  // of its skill; they last two real seconds
        float (*play)(Duel&);
        float expected;
        std::vector<Gift> picks;  // talent ids
        std::vector<Gift> traits;
    };

    static void Check(const std::vector<Case>& cases)
    {
        for (const Case& one : cases) {
            CAPTURE(std::string(one.what));
            Duel duel(one);
            CHECK(one.play(duel) == doctest::Approx(one.expected).epsilon(0.001));
        }
    }

    engine::Ref<MyGame::TankAI> tank;
    std::vector<MyGame::EnemyAI*> row;

    // Waits until the first enemy is hurt, and says how much.
    float Blow()
    {
        const float before = row[0]->_hp;
        for (int step = 0; step < 750 && row[0]->_hp == before; ++step) Run(engine::stepLength);
        return before - row[0]->_hp;
    }
    MyGame::EnemyAI& AfterBlow(float gameSeconds = 0, int enemy = 0)
    {
        Blow();
        Run(gameSeconds);
        return *row[enemy];
    }
    MyGame::TankAI& After(float gameSeconds)
    {
        Run(gameSeconds);
        return *tank;
    }
    // What the role loses by a hit.
    float Take(float damage)
    {
        const float before = tank->_hp;
        tank->SetDamage(damage, false, 0, false);
        return before - tank->_hp;
    }
    // What a shot of 100 would do to the first enemy.
    float Strength()
    {
        MyGame::ShotValues shot;
        shot.b_damageWL = 100;
        return tank->GetDamage(row[0]->MyBox(), shot);
    }
    void KillLast() { row[4]->SetDamage(1e9f, tank, MyGame::HitType::normal); }

private:
    explicit Duel(const Case& one)
    {
        using namespace MyGame;
        weapon.ratetime = "5";
        role.atkMeCount = 0;
        Teach(one);
        Give(one);
        LayGround();
        for (float z : {3.f, 4.f, 5.f, 6.f, 7.f}) {
            row.push_back(&Target({0, 0, z}));
            EnemyAI& enemy = *row.back();
            enemy.waypoints = {Named("start"), enemy.waypoints[0]};
            enemy._index = 1;
            enemy._speed = enemy._saveSpeed;  // so that slows show,
            enemy._monsterSpeedUp = -1;       // though it gets nowhere
        }
        tank = Place();
        Run(0.1f);
    }

    void Teach(const Case& one)
    {
        using namespace MyGame;
        passives = {{}};
        for (const Effect& effect : one.effects)
            passives.push_back({._typeID = effect.mode, ._float = effect.value, ._int = effect.count});
        passives.resize(4);

        constexpr TriggerIs kinds[] = {TriggerIs::heroHp_1P, TriggerIs::attackingAlwaysAtk, TriggerIs::atkEvery,
                                       TriggerIs::always, TriggerIs::timeEvery};
        skills[1] = {.triggerIs = kinds[one.use],
                     ._tiFloat = 1,
                     .target = one.use >= own ? MyGame::Target::me : MyGame::Target::firstEnemy,
                     .pID1 = 1,
                     .pID1duration = 2,
                     .pID2 = 2,
                     .pID2duration = 2,
                     .pID3 = 3,
                     .pID3duration = 2,
                     .hitEffect = "EF_area_fire",
                     .hitEf_life = 4,
                     .noAni = one.use == timed};
        role.trigger1_ID = 1;

        // A skill without strength that luck alone hardly ever brings.
        skills.push_back({.triggerIs = TriggerIs::attacking});
        role.trigger2_ID = 2;
    }

    void Give(const Case& one)
    {
        std::vector<MyGame::TraitsDataClass> picks(2);
        for (const Gift& pick : one.picks) {
            save.dic_ChKey_BattleSkill[1].push_back(int(picks.size()));
            picks.push_back({._skillD = pick.id, ._float = pick.value});
        }
        save.dataTalent3Select1 = MyGame::TableRef(picks);

        save.dic_ChKey_Level[1] = 1;
        for (const Gift& trait : one.traits) {
            role.traitsIDs += (role.traitsIDs.empty() ? "" : "|") + std::to_string(traits.size()) + "=1";
            traits.push_back({._skillD = trait.id, ._float = trait.value});
        }
    }

    // A place for mines and a route for robots, both away from the enemies.
    void LayGround()
    {
        engine::Object& ground = engine::Object::Create("N=0");
        ground.tag = "NpcGround";
        ground.Add<engine::BoxCollider>();
        ground.SetPosition({0, -1, -8});

        engine::Object& routes = engine::Object::Create("routes");
        routes.SetActive(false);
        MyGame::GetWaypointManager::me = routes.Add<MyGame::GetWaypointManager>();
        MyGame::GetWaypointManager::me->routeList = {{Named("start"), Named("corner"), Named("end")}};
    }
};
