#include <algorithm>

#include "battle/hud/TankStatus.h"
#include "data/Talents.h"
#include "data/Weapons.h"
#include "progression/roles/TeamDataManager.h"
#include "units/role_world.h"
#include "units/roles/ProcTable.h"
#include "units/roles/SkillLuck.h"

using namespace MyGame;

TEST_CASE("a fresh role fires at once, then once in its interval, on the field and on the bench")
{
    for (const char* slot : {"InGround", "Untagged"})
        for (const float faster : {0.f, 1.f}) {
            CAPTURE(slot);
            CAPTURE(faster);
            RoleWorld world;
            world.Place({0, 0, 0}, slot)._upRatetimeP = faster;
            const EnemyAI& target = world.Target({0, 0, 5});
            world.RunBattle(0.5f);
            CHECK(RoleWorld::Lost(target) == 50);
            world.RunBattle(3);
            CHECK(RoleWorld::Lost(target) == 50 * (1 + 3 * (1 + faster)));
        }
}

TEST_CASE("rule and pattern of a weapon decide who is hit")
{
    struct {
        Target target;
        AttackMode mode;
        std::string hit;  // of four enemies: near, far ahead, aside, out of range
    } cases[] = {
        {Target::firstEnemy, AttackMode::one, "1000"},          {Target::longDisEnemy, AttackMode::one, "0100"},
        {Target::nearDisEnemy, AttackMode::one, "1000"},        {Target::longDisInBattleEnemy, AttackMode::one, "0001"},
        {Target::weaponTarget, AttackMode::weaponMode, "1000"}, {Target::firstEnemy, AttackMode::myRange, "1110"},
        {Target::firstEnemy, AttackMode::inLine, "1100"},       {Target::firstEnemy, AttackMode::sectorRange, "1100"},
        {Target::firstEnemy, AttackMode::targetRange, "1000"},  {Target::firstEnemy, AttackMode::allEnemys, "1111"},
    };
    for (const auto& [target, mode, hit] : cases) {
        CAPTURE(int(target));
        CAPTURE(int(mode));
        RoleWorld world;
        world.weapon.target = target;
        world.weapon.atkMode = mode;
        world.weapon.ratetime = "3";  // all are there before the first blow falls
        world.Place({0, 0, 0}, "Untagged");
        std::vector<const EnemyAI*> enemies;
        for (engine::Vec3 place : {engine::Vec3(0, 0, 3), {0, 0, 9}, {-7, 0, -1}, {0, 0, 30}}) {
            enemies.push_back(&world.Target(place));
            world.RunBattle(1 / 60.f);
        }
        world.RunBattle(1.5f);
        std::string seen;
        for (const EnemyAI* enemy : enemies) seen += RoleWorld::Lost(*enemy) > 0 ? '1' : '0';
        CHECK(seen == hit);
    }
}

TEST_CASE_FIXTURE(RoleWorld, "a role with a weapon of its own attacks as that weapon does")
{
    TankAI& tank = Place();
    tank.weaKey = "0|0|0";
    WeaponDataClass other = weapon;
    other.atkMode = AttackMode::myRange;
    save.dataWeaponM = TableRef(std::vector{other, weapon});
    const EnemyAI *near = &Target({0, 0, 3}), *far = &Target({0, 0, 6});
    RunBattle(0.5f);
    CHECK(Lost(*near) == 50);
    CHECK(Lost(*far) == 50);
}

TEST_CASE_FIXTURE(RoleWorld, "the field knows the nearest, the farthest and those in a line, also without a role")
{
    const BodyBoxes all = {Target({5, 0, 0}).MyBox(), Target({0, 0, 3}).MyBox(), Target({0, 0, 20}).MyBox()};
    RunBattle(0.1f);
    CHECK(field.GetNearDisTarget(all) == all[1]);
    CHECK(field.GetLongDisTarget(all) == all[2]);
    CHECK(GameManager::GetLineRangeEnemy({}, *field.object, "Enemy") == BodyBoxes{all[1]});
    CHECK_FALSE(TankAI::TargetIsFlyEnemy(*all[0]));
    all[0]->Get<EnemyAI>()->runMode = RunMode::Fly;
    CHECK(TankAI::TargetIsFlyEnemy(*all[0]));
}

TEST_CASE("skills come by count, by time or instead of every attack")
{
    struct {
        TriggerIs kind;
        float value;
        std::vector<float> blows;  // damage of each, for attacks of 50 and skills of 200
    } cases[] = {
        {TriggerIs::atkEvery, 3, {50, 50, 50, 200, 50, 50, 50, 200}},
        {TriggerIs::atkEvery, 1, {50, 200, 50, 200}},
        {TriggerIs::attackingAlwaysAtk, 0, {250, 250, 250}},
        {TriggerIs::timeEvery, 3.5f, {50, 50, 50, 50, 200, 50}},
        {TriggerIs::heroHp_1P, 0, {50, 50, 50}},
    };
    constexpr int physicalDamage = 9, slow = 13;
    for (const auto& [kind, value, blows] : cases) {
        CAPTURE(int(kind));
        RoleWorld world;
        world.role.trigger2_ID = 1;
        world.passives = {{}, {._typeID = physicalDamage, ._float = 4}, {._typeID = slow, ._float = 0.5f}};
        world.skills[1] = {.triggerIs = kind,
                           ._tiFloat = value,
                           .target = Target::weaponTarget,
                           .atkMode = AttackMode::weaponMode,
                           .pID1 = 2,
                           .pID2 = 1};
        world.Place();
        const EnemyAI& target = world.Target({0, 0, 5});

        std::vector<float> seen;
        for (float before = 0; seen.size() < blows.size() && engine::GameTime() < 60;
             before = RoleWorld::Lost(target)) {
            world.RunBattle(1 / 60.f);
            if (RoleWorld::Lost(target) > before) seen.push_back(RoleWorld::Lost(target) - before);
        }
        std::string asText;
        for (float blow : seen) asText += std::to_string(int(blow)) + " ";
        INFO(asText);
        CHECK(std::ranges::equal(seen, blows));
    }
}

TEST_CASE_FIXTURE(RoleWorld, "a healer counts towards its skill without enemies, and reaches all on the battlefield")
{
    constexpr int heal = 40;
    const TankAI& bench = Place({0, 0, -6}, "Untagged");
    const TankAI& partner = Place({4, 0, 0});
    RunBattle(0.2f);  // they have read their rows
    role.trigger1_ID = 1;
    passives[1] = {._typeID = heal, ._float = 0.5f};
    skills[1] = {.triggerIs = TriggerIs::atkEvery,
                 ._tiFloat = 2,
                 .target = MyGame::Target::partnerAllGround,
                 .atkMode = AttackMode::myRange,
                 .pID1 = 1,
                 .pID1duration = 2};
    TankAI& healer = Place({0, 0, -3}, "Untagged");
    healer.myjob = Job::zhiYi;
    RunBattle(0.2f);
    for (const engine::Ref<TankAI>& one : GameManager::list_inBattleTanks) {
        field.mapCubeList.push_back(one->myMapCube);
        one->_hp = 10;
    }
    RunBattle(0.5f);
    CHECK(partner._hp == 10);
    RunBattle(3);
    CHECK(partner._hp > 10);
    CHECK(healer._hp > 10);
    CHECK(bench._hp == 10);
}

TEST_CASE_FIXTURE(RoleWorld, "a medic heals the weakest of those in its range")
{
    constexpr int heal = 40;
    TankAI &near = Place({3, 0, 0}, "Untagged"), &leaving = Place({-3, 0, 0}, "Untagged");
    RunBattle(0.2f);
    role.trigger1_ID = 1;
    passives[1] = {._typeID = heal, ._float = 0.1f};
    skills[1] = {.triggerIs = TriggerIs::atkEvery,
                 ._tiFloat = 2,
                 .target = MyGame::Target::partnerMinHp,
                 .pID1 = 1,
                 .pID1duration = 2};
    TankAI& medic = Place({0, 0, 0}, "Untagged");
    medic.myjob = Job::zhiYi;
    near._hpRecover = leaving._hpRecover = 0;
    for (const bool b_left : {false, true}) {
        if (b_left) leaving.object->SetPosition({-30, 0, 0});
        near._hp = 60;
        leaving._hp = 10;
        RunBattle(4);
        CHECK((leaving._hp > 10) != b_left);
        CHECK((near._hp > 60) == b_left);
    }
}

TEST_CASE_FIXTURE(RoleWorld, "the leaping role jumps onto the farthest enemy")
{
    weapon.target = MyGame::Target::longDisInBattleEnemy;
    TankAI& tank = Place();
    tank._myLine = 24;
    Target({0, 0, 3});
    Target({0, 0, 30});
    bool b_there = false;
    for (int step = 0; step < 100 && !b_there; ++step) {
        Run(engine::stepLength);
        b_there = tank.object->Position().z > 29;
    }
    CHECK(b_there);
}

TEST_CASE("from its first breakthrough on a role has the skills of its transfer")
{
    struct {
        int breakthrough;
        const char* transfer;
        float blow;
    } cases[] = {{14, "1|=0|=0", 50}, {15, " 1|=0|=0", 250}, {15, "=0|=1|=0", 100}, {15, "0", 50}};
    for (const auto& [breakthrough, transfer, blow] : cases) {
        CAPTURE(std::string(transfer));
        RoleWorld world;
        world.passives = {{}, {._typeID = 9, ._float = 1}, {._typeID = 9, ._float = 4}};
        world.skills[1] = {.triggerIs = TriggerIs::attackingAlwaysAtk, .pID1 = 1};
        std::vector improved = world.skills;
        improved[1].pID1 = 2;
        world.save.dataSkillTriggerTansfer = TableRef(improved);
        world.save.dic_ChKey_TuPoLevel[1] = breakthrough;
        world.role.At1 = transfer;
        world.Place();
        const EnemyAI& target = world.Target({0, 0, 5});
        world.RunBattle(0.5f);
        CHECK(RoleWorld::Lost(target) == blow);
    }
}

TEST_CASE("a skill that goes by chance comes at last, and is rarer right after")
{
    const SkillChance fifth{.chance = 0.2f, .together = 0.2f};
    CHECK(fifth.Thousandths() == 72);
    CHECK(SkillChance{.chance = 0.6f, .together = 0.6f}.Thousandths() == 288);

    // Players are told how often it really comes.
    struct {
        SkillChance chance;
        float told;
        int longest;
    } cases[] = {{fifth, 0.22f, 14},
                 {{.chance = 0.2f, .together = 0.2f, ._upTriSkillPer = 1}, 0.29f, 8},
                 {{.chance = 0.35f, .together = 0.35f, ._upTriSkillPer = 3}, 0.5f, 2},
                 {{.chance = 0.6f, .together = 0.6f}, 0.49f, 4}};
    for (const auto& [chance, told, most] : cases) {
        CAPTURE(told);
        CHECK(engine::Rounded(chance.HowOften(), 2) == told);
        engine::World::Reset(5);
        SkillLuck luck;
        int misses = 0, longest = 0, skills = 0;
        for (int attack = 0; attack < 20000; ++attack) {
            const bool b_skill = luck.Try(chance);
            skills += b_skill;
            misses = b_skill ? 0 : misses + 1;
            longest = std::max(longest, misses);
        }
        CHECK(longest <= most);
        CHECK(skills / 20000.f == doctest::Approx(told).epsilon(0.03));
    }
}

TEST_CASE("a proc that fails is certain after 2 / chance attempts")
{
    engine::World::Reset(3);
    for (const auto& [chance, certainAfter] : {std::pair(0.5f, 4), {0.2f, 10}}) {
        ProcTable procs;
        int misses = 0, longest = 0;
        for (int attempt = 0; attempt < 5000; ++attempt) {
            misses = procs.Try("proc", chance) ? 0 : misses + 1;
            longest = std::max(longest, misses);
        }
        CHECK(longest == certainAfter - 1);
    }
    CHECK(ProcTable().Try("sure", 1));
}

TEST_CASE_FIXTURE(RoleWorld, "a hit counts defence, what the enemy suffers from and how much is left of it")
{
    TankAI& role = Place();
    EnemyAI& target = Target({0, 0, 5});
    target._allhp = target._hp = 1000;
    ShotValues shot;
    shot.b_damageWL = 100;
    const auto damage = [&] { return role.GetDamage(target.MyBox(), shot); };
    CHECK(damage() == 100);
    target._defenWL = 150;
    CHECK(damage() == 50);
    target._defenWLPer = 0.5f;
    CHECK(damage() == 25);
    target._defenWL = target._defenWLPer = 0;

    role._talentBuff_XianFa = 0.1f;
    role._talentBuff_LieShaBN = 0.2f;
    role._talentBuff_AnShaF1 = 0.4f;
    const std::pair<float, float> byRest[] = {{750, 110}, {740, 100}, {500, 120}, {300, 160}};
    for (const auto& [left, expected] : byRest) {
        target._hp = left;
        CHECK(damage() == doctest::Approx(expected));
    }
    CHECK(role.GetDamage(nullptr, shot) == 0);
    role._damageWL = role.b_damageWL = 1;  // a shot in the air keeps what it was fired with
    CHECK(damage() == doctest::Approx(160));
}

TEST_CASE_FIXTURE(RoleWorld, "attributes add up from weapon, levels, star, traits, talents, picks and technology")
{
    talents[1] = {.attID_3 = 0,
                  ._att_3 = 0.1f,
                  ._oneLvAtt_3 = 0.01f,
                  .starAddAtts_3 = "0|0|0|0|0",
                  .attID_main = 1,
                  ._att = "0.2",
                  .tupoAtts = "0|0.1|0.2|0.3|0.4",
                  .starAddAtts = "0.05|0|0|0|0",
                  .b_recomAll = true};  // only the talent pages go by this
    save.dic_ChKey_TalentIDs[1] = {1, -1, -1};
    save.dic_TalentLine_Level[1] = 6;
    weapon.hp = "100";
    weapon.defenWL = "10", weapon.defenYS = "20", weapon.critP = "0.3", weapon.critDamageP = "0.4";
    weapon.penetWLP = "0.5", weapon.penetYSP = "0.6";
    TankAI& stranger = Place();
    const std::pair<float TankAI::*, float> ofWeapon[] = {{&TankAI::_defenWL, 10},    {&TankAI::_defenYS, 20},
                                                          {&TankAI::_crit_Get, 0.3f}, {&TankAI::_critDamageP_Get, 0.4f},
                                                          {&TankAI::_penetWLP, 0.5f}, {&TankAI::_penetYSP, 0.6f}};
    for (const auto& [field, value] : ofWeapon) CHECK(stranger.*field == value);
    CHECK(stranger._allhp == doctest::Approx(200 * 1.15f));  // the third attribute works on everybody
    CHECK(stranger._damageWL == 50);

    role.recomLines = "3|1";
    TankAI& friendly = Place();
    CHECK(friendly._damageWL == doctest::Approx(50 * 1.35f));
    friendly.SetBattleStar(2);
    CHECK(friendly._damageWL == doctest::Approx(50 * 3 * 1.35f));

    save.dataTalent3Select1 = TableRef(std::vector<TraitsDataClass>{{}, {._skillD = 3, ._float = 0.5f}});
    save.dic_ChKey_BattleSkill[1] = {1, 1};
    GameManager::_techATK = 10;
    friendly._hp = 1;
    friendly.GetSetAtt();
    CHECK(friendly._damageWL == doctest::Approx(60 * 3 * 1.35f));
    CHECK(friendly._upRatetimeP_Get == 1);
    CHECK(friendly.dicSaveRaw_attName_att["_ratetime"] == 0.5f);
    CHECK(friendly._hp == friendly._allhp);
    GameManager::_techATK = 0;
}

TEST_CASE_FIXTURE(RoleWorld, "a role of the opposing side has that team's weapon, level and talents, not the player's")
{
    engine::Object& teams = engine::Object::Create("teams");
    teams.SetActive(false);
    TeamDataManager::me = teams.Add<TeamDataManager>();
    talents[1] = {.attID_3 = 0, ._att_3 = 0.5f, .starAddAtts_3 = "0|0|0|0|0"};
    save.dic_ChKey_TalentIDs[1] = {1, -1, -1};
    save.dic_ChKey_Level[1] = 7;
    TankAI& tank = Place();
    CHECK(tank._allhp == 150);

    tank.myMapCube->iAmEbase = true;
    tank.GetSetAtt();
    CHECK(tank._allhp == 100);
    CHECK(tank._level == 1);
    CHECK(tank._damageWL == 50);

    tank.weaKey = "1|0|0";
    TeamDataManager::me->dic_WeaKey_Att[tank.weaKey] = {{"damageWL", 70}, {"renengUp", 0.5f}};
    tank.GetSetAtt();
    CHECK(tank._damageWL == 70);
    CHECK(tank._reNeng_Up == 0.5f);
}

TEST_CASE_FIXTURE(RoleWorld, "a role whose animator was switched off starts it again")
{
    ExpectTrouble("myAnimator.enabled = false");
    TankAI& tank = Place();
    RunBattle(0.2f);
    tank.model->Get<engine::Animator>()->SetEnabled(false);
    const EnemyAI& target = Target({0, 0, 5});
    RunBattle(0.5f);
    CHECK(Lost(target) == 50);
}

TEST_CASE("a role holds up as many enemies as it can, and none from the bench")
{
    for (const auto& [slot, held] : {std::pair("InGround", 2), {"Untagged", 0}}) {
        RoleWorld world;
        std::vector<const EnemyAI*> enemies;
        for (float x : {-2.f, 0.f, 2.f}) enemies.push_back(&world.Target({x, 0, 4}));
        TankAI& tank = world.Place({0, 0, 0}, slot);
        world.RunBattle(0.3f);
        const auto isHeld = [](const EnemyAI* enemy) { return !enemy->listTank.empty(); };
        CHECK(std::ranges::count_if(enemies, isHeld) == held);
        tank.ForceRemoveTaunt();
        CHECK(std::ranges::none_of(enemies, isHeld));
    }
}

TEST_CASE_FIXTURE(RoleWorld, "a role that has stood up hits at once, or one that keeps falling never would")
{
    TankAI& tank = Place();
    EnemyAI& enemy = Target({0, 0, 2});
    RunBattle(0.02f);
    for (int falls = 1; falls <= 4; ++falls) {
        tank.SetDamage(1000, false, 0, false);
        RunBattle(std::stof(weapon.ratetime));
        CHECK(Lost(enemy) == 50 * falls);
    }
}

TEST_CASE_FIXTURE(RoleWorld, "a fallen role stands up again, on the field and on the bench")
{
    TankAI &tank = Place(), &guest = Place({0, 0, -25}, "Untagged");
    role.place = MyGame::Place::Table;
    TankAI &gun = Place({0, 0, -20}, "Untagged"), &merged = Place({0, 0, -30});
    EnemyAI &held = Target({0, 0, 2}), &free = Target({0, 0, 9});
    RunBattle(0.5f);
    tank.SetDamage(30, false, 0, true);
    CHECK(tank._hp == tank._allhp);  // roles don't hurt each other
    tank._offsetDefen = 0.9f;
    tank.SetDamage(50, false, 0, false);
    CHECK(tank._hp == doctest::Approx(tank._allhp - 10));
    tank.SetHeal(1000);
    CHECK(tank._hp == tank._allhp);

    for (TankAI* role : {&tank, &guest, &gun, &merged}) {
        role->_offsetDefen = 0;
        role->SetDamage(1000, false, 0, false);
        CHECK(role->b_iAmHideTank);
    }
    RunBattle(0.1f);
    CHECK_FALSE(tank.b_iAmHideTank);
    CHECK(tank._hp == tank._allhp);
    CHECK_FALSE((guest.b_iAmHideTank || gun.b_iAmHideTank || merged.b_iAmHideTank));

    // It still sees all who stayed in its range.
    for (EnemyAI* enemy : {&held, &free}) {
        enemy->_hp = enemy->_allhp;
        RunBattle(2);
        CHECK(Lost(*enemy) > 0);
        enemy->ClearAndRemoveMe();
    }
}

TEST_CASE_FIXTURE(RoleWorld, "while its head card is locked a fallen role lies there, without its weapon")
{
    TankAI& tank = Place();
    RunBattle(0.2f);
    engine::Object& card = engine::Object::Create("card");
    card.SetActive(false);
    tank.myHeadBtn = card.Add<TankStatus>();
    tank.myHeadBtn->b_buttonLock = true;
    tank.SetDamage(1000, false, 0, false);
    RunBattle(1);
    CHECK(tank.B_IAmDead());
    const char* hands[] = {"maHandPoint", "offHandPoint"};
    for (const char* hand : hands) CHECK(tank.model->Find(hand)->LocalScale().x == 0);

    tank.ResetTank(false);
    for (const char* hand : hands) CHECK(tank.model->Find(hand)->LocalScale().x == 1);
}

TEST_CASE_FIXTURE(RoleWorld, "a role goes after an enemy near its slot, and back when it is gone")
{
    weapon.range = "2";
    weapon.ratetime = "5";
    TankAI& tank = Place();
    EnemyAI& target = Target({0, 0, 8});
    RunBattle(0.4f);
    const float underWay = tank.object->Position().z;
    REQUIRE((underWay > 0 && underWay < 4));
    SaveManager::gamePause = true;
    RunBattle(1);
    CHECK(tank.object->Position().z == underWay);  // but not in a pause
    SaveManager::gamePause = false;
    RunBattle(1.1f);
    CHECK(tank.object->Position().z > 4);
    target.ClearAndRemoveMe();
    RunBattle(2);
    CHECK(tank.object->Position().z > 4);  // it waits a while
    RunBattle(4);
    CHECK(tank.object->Position().z < 0.5f);

    // Two short chases share one wait.
    for (float seconds : {0.6f, 0.1f}) {
        EnemyAI& passing = Target({0, 0, 8});
        RunBattle(seconds);
        passing.ClearAndRemoveMe();
        CHECK(tank.object->Position().z > 3);
        RunBattle(2);
    }
    CHECK(tank.object->Position().z < 3);
    CHECK(tank.model->Forward().z < 0);

    // It lets one go that draws it too far away.
    EnemyAI& fleeing = Target({0, 0, 8});
    RunBattle(1);
    fleeing.object->SetPosition({0, 0, 20});
    RunBattle(8);
    CHECK(tank.object->Position().z < 0.5f);

    // On its way back from a fight it stops none that is too far away to come.
    fleeing.object->SetPosition({0, 0, 8});
    RunBattle(2);
    fleeing.ClearAndRemoveMe();
    Run(8.5f);
    tank.Call_Buff_UpRange(6, 20, "wide");
    const EnemyAI& distant = Target({0, 0, 18});
    Run(0.5f);
    CHECK_FALSE(distant.stopMove);
}

TEST_CASE_FIXTURE(RoleWorld, "roles keep a distance in a fight, and go round those on the bench")
{
    weapon.range = "2";
    const TankAI &tank = Place(), &partner = Place({1, 0, 0});
    role.place = MyGame::Place::Table;
    const TankAI &beside = Place({-1.7f, 0, 0}, "Untagged"), &onTheWay = Place({0, 0, 4.5f}, "Untagged");
    const auto distance = [&](const TankAI& other) {
        return glm::distance(tank.object->Position(), other.object->Position());
    };
    EnemyAI& near = Target({0, 0, 2});
    RunBattle(1);
    CHECK(distance(partner) > 1.8f);
    CHECK(distance(beside) > 1.4f);

    near.ClearAndRemoveMe();
    Target({0, 0, 8});
    RunBattle(3);
    CHECK(tank.object->Position().z > 4);
    CHECK(distance(onTheWay) > 1.4f);
}
