/*
 * Plays enemy skills in small simulated fights and checks what they do to life, speed, attack,
 * armour and the wave count. A skill is a table row: Teach appends it and points an enemy row at
 * it, so enemies spawned from that row afterwards have it, until the next Teach. Several tests
 * therefore spawn the bearer first and then teach a blank or different skill before its neighbours
 * appear. The order of casts, hits and runs is part of what each test proves. The last tests play
 * whole battles, where waves, lobby and boss panels take part.
 */
#include "account/session/BackendManager.h"
#include "battle/battle_fixture.h"
#include "battle/guides/UI_BossItemShow.h"
#include "battle/hud/UI_Warning.h"
#include "battle/hud/UI_WaveTips.h"
#include "data/Enemies.h"
#include "engine/audio/AudioSource.h"
#include "ui/popups/GoldActionManager.h"
#include "ui/settings/UI_PowerSaveMode.h"
#include "units/role_world.h"

using namespace engine;
using namespace MyGame;

namespace {

// Enemies of this kind have this skill from now on.
void Teach(int enemyLine, const PassiveSkillDataClass& skill)
{
    SaveManager& save = *SaveManager::me;
    save.dataEnemySkillM.asset->Table.Rows.push_back(skill);
    EnemyDataClass& row = save.dataEnemyM.asset->Table.Rows[enemyLine];
    row._skillID1 = save.dataEnemySkillM.Count() - 1;
    row._range = 6;
}

struct Skilled : RoleWorld {
    Skilled()
    {
        save.dataEnemySkillM = TableRef(std::vector<PassiveSkillDataClass>(1));
        // A world starts with one blank row and can be taught 49 more skills before push_back
        // moves the rows away from under the enemies that look at them.
        save.dataEnemySkillM.asset->Table.Rows.reserve(50);  // enemies keep looking into it
    }
    EnemyAI& With(const PassiveSkillDataClass& skill, Vec3 place = {0, 0, 0})
    {
        Teach(plain, skill);
        return Target(place);
    }
};

}  // namespace

// ---- halos

TEST_CASE_FIXTURE(Skilled, "halos help the enemies around, their bearer too, and end with it")
{
    // A speed halo of 0.5 turns 3 into 3 × 1.5 = 4.5. A healing halo of 0.1 adds 1000 once within
    // the run, which fits a tenth of a full life of 10000.
    struct {
        const char* what;
        int type;
        float value;
        std::function<float(const EnemyAI&)> read;
        float before, within;
    } cases[] = {
        {"speed", 1, 0.5f, [](const EnemyAI& enemy) { return enemy._speed; }, 3, 4.5f},
        {"healing", 2, 0.1f, [](const EnemyAI& enemy) { return enemy._hp; }, 1000, 1000 + 1000},
        {"armour", 6, 2, [](const EnemyAI& enemy) { return enemy._offsetDefen; }, 0, 0.9f},
    };
    for (const auto& [what, type, value, read, before, within] : cases) {
        CAPTURE(what);
        EnemyAI* enemies[] = {&With({._typeID = type, ._float = value}), nullptr, nullptr};
        Teach(plain, {});
        enemies[1] = &Target({5, 0, 0});
        enemies[2] = &Target({8, 0, 0});  // out of reach
        for (EnemyAI* enemy : enemies) {
            enemy->_speed = 3;
            enemy->_hp = 1000;
        }
        Run(0.3f);
        CHECK(read(*enemies[0]) == doctest::Approx(within));
        CHECK(read(*enemies[1]) == doctest::Approx(within));
        CHECK(read(*enemies[2]) == doctest::Approx(before));

        enemies[0]->SetDamage(1e9f, nullptr, HitType::normal);
        Run(3);
        // Healing is left out because life that was given stays when the halo ends; speed and
        // armour must fall back.
        if (type != 2) CHECK(read(*enemies[1]) == doctest::Approx(before));
        enemies[1]->ClearAndRemoveMe();
        enemies[2]->ClearAndRemoveMe();
    }
}

TEST_CASE_FIXTURE(Skilled, "poison lets nothing heal")
{
    EnemyAI& enemy = With({._typeID = 2, ._float = 0.1f});
    enemy._hp = 1000;
    enemy.Call_DeBuff_DownHeal(0.6f, 1);
    // The halo alone would add 1000, as in the test above, so an exact 1000 shows that it healed
    // nothing and that this poison took nothing.
    enemy.Call_DeBuff_DU(0, 1, 0, Wound::poison, -1, 0.5f);
    Run(1);
    CHECK(enemy._hp == 1000);
}

// ---- against roles

TEST_CASE("fog, quakes, ice and a last blast keep roles from hurting anybody for a while")
{
    const auto cast = [](EnemyAI& enemy) { enemy.TriggerSkill(); };  // as its clip does
    // The first case is the yardstick: after a blank skill the role must still hurt somebody. Fog
    // works without a cast, so its use is empty; the silenced one shows that silence lifts fog
    // already at work.
    struct {
        std::string what;
        PassiveSkillDataClass skill;
        std::function<void(EnemyAI&)> use;
        bool b_stops;
    } cases[] = {
        {"nothing", {}, cast, false},
        {"fog", {._typeID = 19, .face = "E", ._float = 1}, [](EnemyAI&) {}, true},
        {"silenced fog",
         {._typeID = 19, .face = "E", ._float = 1},
         [](EnemyAI& enemy) { enemy.Call_DeBuff_Silent(99); },
         false},
        {"quake", {._typeID = 5, ._float = 2.7f, ._int = 99}, cast, true},
        {"ice", {._typeID = 4, ._float = 2.7f, ._int = 99}, cast, true},
        {"last blast",
         {._typeID = 18, ._float = 1},
         [](EnemyAI& enemy) { enemy.SetDamage(1e9f, nullptr, HitType::normal); },
         true},
    };
    for (const auto& [what, skill, use, b_stops] : cases) {
        CAPTURE(what);
        Skilled world;
        world.weapon.atkMode = AttackMode::myRange;  // so that the other enemy tells of every attack
        EnemyAI& enemy = world.With(skill, {3, 0, 0});
        Teach(Skilled::plain, {});
        EnemyAI& other = world.Target({-3, 0, 0});
        world.Place();
        world.Run(1);
        use(enemy);
        other._hp = other._allhp;
        world.Run(5.5f);
        // In these 5.5 seconds no attack may land if the skill stops roles. With the bearer gone,
        // 6 more seconds must bring a loss, since the effect has to end.
        CHECK((world.Lost(other) == 0) == b_stops);
        enemy.ClearAndRemoveMe();
        world.Run(6);
        CHECK(world.Lost(other) > 0);
    }
}

TEST_CASE("what else a row of DataEnemySkill gives")
{
    // Returns the life the role has lost: three pulses of 5 make 15. Without face "E" the same row
    // costs the role nothing.
    const auto roleLoses = [](Skilled& world, EnemyAI&) {
        const TankAI& role = world.Place();
        world.RunBattle(1.2f);  // three pulses
        return role._allhp - role._hp;
    };
    struct {
        std::string what;
        PassiveSkillDataClass skill;
        std::function<float(Skilled&, EnemyAI&)> play;
        float expected;
    } cases[] = {
        {"a halo of poison", {._typeID = 3, .face = "E", ._float = 5}, roleLoses, 15},
        {"turned to its own side", {._typeID = 3, ._float = 5}, roleLoses, 0},
        {"a blast by its elemental attack",
         {._typeID = 14, ._float = 5},
         [](Skilled& world, EnemyAI& enemy) {
             const TankAI& role = world.Place();
             enemy._damageYS = 2;
             enemy.SetDamage(1e9f, nullptr, HitType::normal);
             return role._allhp - role._hp;
         },
         10},
        {"a block shield",
         {._typeID = 16, ._int = 2},
         [](Skilled& world, EnemyAI& enemy) {
             world.Place();
             // The shield of 2 swallows two of the three attacks, so the enemy loses the 50 of a
             // single one.
             world.RunBattle(2.5f);  // three attacks
             return world.Lost(enemy);
         },
         50},
        {"a cast without a clip",
         {._typeID = 8, ._float = 1, ._int = 99},
         [](Skilled& world, EnemyAI& enemy) {
             world.Run(0.1f);
             enemy.TriggerSkillNoAction();
             world.Run(0.2f);
             // A cast that has not ended gives 0 and fails the check. Otherwise the attack is 1 +
             // 2.3 × 1 = 3.3, the same rule that makes 2.15 of a _float of 0.5 in the roar test.
             return enemy.b_casting ? 0 : enemy._damageWL;
         },
         3.3f},
    };
    for (const auto& [what, skill, play, expected] : cases) {
        CAPTURE(what);
        Skilled world;
        CHECK(play(world, world.With(skill, {3, 0, 0})) == doctest::Approx(expected));
    }
}

// ---- at the sight of death

TEST_CASE_FIXTURE(Skilled, "a wound sets its skill off once, below its threshold")
{
    // _int is the threshold in percent. With a full life of 10000, a hit of 7000 leaves exactly 30
    // percent, which is not yet below it. One more point sets the skill off, and another changes
    // nothing.
    struct {
        int type;
        std::function<float(const EnemyAI&)> read;
        float before, after;
    } cases[] = {
        {9, [](const EnemyAI& enemy) { return enemy._saveSpeed; }, 3, 4.5f},
        {10, [](const EnemyAI& enemy) { return enemy._damageWL; }, 1, 1.5f},
        {11, [](const EnemyAI& enemy) { return enemy._upRatetimeP; }, 0, 0.5f},
    };
    for (const auto& [type, read, before, after] : cases) {
        EnemyAI& enemy = With({._typeID = type, ._float = 0.5f, ._int = 30});
        enemy.SetDamage(7000, nullptr, HitType::normal);
        CHECK(read(enemy) == before);
        enemy.SetDamage(1, nullptr, HitType::normal);
        CHECK(read(enemy) == after);
        enemy.SetDamage(1, nullptr, HitType::normal);
        CHECK(read(enemy) == after);
        enemy.ClearAndRemoveMe();
    }
}

TEST_CASE_FIXTURE(Skilled, "roars don't add up, and leave the berserk alone; a cry in place of a blow is for its own")
{
    EnemyAI& roarer = With({._typeID = 8, ._float = 0.5f, ._int = 99});
    Teach(plain, {._typeID = 7});
    EnemyAI& berserk = Target({2, 0, 0});
    roarer.TriggerSkill();
    Run(10);
    // The second roar renews the time instead of adding to the attack. The effect still holds 15
    // seconds after it, 25 after the first, and is gone 6 seconds later.
    roarer.TriggerSkill();
    CHECK(roarer._damageWL == doctest::Approx(2.15));
    CHECK(berserk._damageWL == 1);
    Run(15);
    CHECK(roarer._damageWL == doctest::Approx(2.15));
    Run(6);
    CHECK(roarer._damageWL == doctest::Approx(1));

    // _int stays 0 here, so the cry leaves the roarer standing near at its attack of 1.
    EnemyAI& crier = With({._typeID = 8, ._float = 0.5f});
    crier.TriggerSkill();
    CHECK(crier._damageWL == doctest::Approx(2.15));
    CHECK(roarer._damageWL == doctest::Approx(1));
}

TEST_CASE_FIXTURE(Skilled, "what changes an attack takes only its own with it, and a slow outlasts a halo")
{
    EnemyAI& howler = With({._typeID = 8, ._float = 0.5f, ._int = 99});
    Teach(plain, {._typeID = 10, ._float = 69, ._int = 50});
    EnemyAI& enemy = Target({2, 0, 0});
    // The list is one story, each event building on those before. The wound makes 1 × (1 + 69) =
    // 70, which the cut halves to 35. The roar and the weakening halo add up in one factor: 70 ×
    // 2.15 × 0.5 = 75.25, then 70 × (2.15 - 0.4) × 0.5 = 61.25. Without the cut that is 122.5,
    // without the halo 150.5, without the roar 70.
    const struct {
        std::string what;
        std::function<void()> happens;
        float attack;
    } events[] = {
        {"a cut", [&] { enemy.Call_DeBuff_DownDamage(0.5f, 5); }, 0.5f},
        {"a wound", [&] { enemy.SetDamage(6000, nullptr, HitType::normal); }, 35},
        {"a roar", [&] { howler.TriggerSkill(); }, 75.25f},
        {"a weakening halo", [&] { enemy.DeBuffHalo_DownDamage_ON(0.4f); }, 61.25f},
        {"the end of the cut", [] { Run(5.1f); }, 122.5f},
        {"the end of the halo", [&] { enemy.DeBuffHalo_DownDamage_OFF(); }, 150.5f},
        {"the end of the roar", [] { Run(15); }, 70},
        {"the end of no halo", [&] { enemy.DeBuffHalo_DownDamage_OFF(); }, 70},
    };
    // The last event takes off a halo that is no longer on, which must not raise the attack above
    // 70.
    for (const auto& [what, happens, attack] : events) {
        CAPTURE(what);
        happens();
        CHECK(enemy._damageWL == doctest::Approx(attack));
    }

    enemy.SetSlow(0.5f, 3, false);
    enemy.Call_Buff_SpeedUp(0.5f, 0.49f);
    // Slow and haste multiply: 0.5 × 1.5 = 0.75. After 1.5 seconds the haste of 0.49 and the hold
    // of 1 are over, and the slow of 3 seconds is what is left.
    CHECK(enemy._speed == doctest::Approx(0.75 * enemy._saveSpeed));
    enemy.Call_Debuff_DoNotMove(1);
    CHECK(enemy._speed < 0.1f);
    Run(1.5f);
    CHECK(enemy._speed == doctest::Approx(0.5 * enemy._saveSpeed));
}

// ---- whole battles

TEST_CASE_FIXTURE(Skilled, "a boss hurries only while it meets nobody")
{
    EnemyAI& boss = Target({0, 0, 3});
    boss.thisIsBoss = true;
    // _saveSpeed is the base from which slows and boosts are reckoned, so it has to change along
    // with _speed.
    boss._speed = boss._saveSpeed = 0.2f;
    Run(1.3f);
    CHECK(boss._monsterSpeedUp == 1);
    role.atkMeCount = 0;
    weapon.ratetime = "100";  // only its presence counts
    Place();
    Run(1.3f);
    CHECK(boss._monsterSpeedUp == 0);
}

TEST_CASE_FIXTURE(WholeBattle, "enemies call others, onto the ground; those who were called don't")
{
    Teach(1, {._typeID = 12, ._float = 1, ._int = 2});
    StartBattle();
    const EnemyAI& caller = *Enemies().at(0);
    const float ground = caller.object->Position().y;
    Enemies()[0]->SetFlying();
    Run(0.4f);
    KillAll();
    CHECK((caller.model->Rotation() * Vec3(0, 1, 0)).y > 0.999f);  // it will not lie askew
    Run(1);
    REQUIRE(Enemies().size() == 2);
    for (const auto& enemy : Enemies()) CHECK(enemy->object->Position().y == doctest::Approx(ground));
    CHECK(caller.object->Position().y == doctest::Approx(ground));
    CHECK(Enemies()[0]->b_iamSunmon);
    // The wave is not over while the called ones live. If they called others in turn when killed,
    // it could not reach 1 below.
    CHECK(EnemyOpen::me->_waveNow == 0);
    KillAll();
    Run(0.2f);
    CHECK(EnemyOpen::me->_waveNow == 1);
}

TEST_CASE_FIXTURE(WholeBattle, "a boss comes with a warning, casts whenever it has charged, and holds the wave")
{
    GameManager& field = *GameManager::gameManager;
    // Each cast brings _int = 2 enemies: the boss and 2 make 3, and the next cast makes 5.
    Teach(1, {._typeID = 13, ._float = 3, ._int = 2, ._special = 2});
    std::vector<EnemyDataClass>& rows = SaveManager::me->dataEnemyM.asset->Table.Rows;
    rows[1].type = EnemyType::Boss;
    rows[2].prefab = rows[1].prefab;
    StartBattle();
    CHECK(field.t_warning->object->IsActive());
    CHECK(field.uI_WaveTip->object->Find("box_bossSlider")->IsActive());

    EnemyAI& boss = *Enemies().at(0);
    Run(0.2f);
    REQUIRE(boss.b_casting);
    // A slow to 0 stuns, as the same call shows once the cast is over. During the cast it must
    // not, and the boss must not move either.
    boss.SetSlow(0, 9, false);
    CHECK_FALSE(boss.b_stunStart);  // nothing befalls it meanwhile
    const Vec3 place = boss.object->Position();
    Run(0.2f);
    CHECK(boss.object->Position() == place);

    CHECK(RunUntil([&] { return !boss.b_casting; }, 5));
    Run(0.2f);
    CHECK(Enemies().size() == 3);
    CHECK(boss.object->Position() != place);
    boss.SetSlow(0, 1, false);
    CHECK(boss.b_stunStart);
    Run(3 * realSecond);
    CHECK(Enemies().size() == 5);

    KillAll();
    CHECK_FALSE(field.uI_WaveTip->object->Find("box_bossSlider")->IsActive());
}

TEST_CASE_FIXTURE(WholeBattle,
                  "what a boss leaves behind is shown once in a life, and not in the lobby; the wave waits for it")
{
    Teach(1, {});
    SaveManager::me->dataEnemyM.asset->Table.Rows[1].type = EnemyType::Boss;
    StartBattle();
    for (const bool b_first : {true, false}) {
        REQUIRE(RunUntil([] {
            TakePick();
            return !Enemies().empty();
        }));
        const int wave = EnemyOpen::me->_waveNow;
        if (b_first) IdleModeManager::me->BtnReturnToLobby();
        KillAll();
        Run(2.1f);
        if (b_first) {
            // An x of 0 means that the panel is in view. It has to stay away while the lobby or
            // the dark screen is up, and come once both are gone.
            CHECK(UI_BossItemShow::me->object->Anchored().x != 0);
            IdleModeManager::me->BtnReturnToBattle();
            UI_PowerSaveMode& darkScreen = *World::FindFirst<UI_PowerSaveMode>(true);
            darkScreen.CallMe();
            Run(0.1f);
            CHECK(UI_BossItemShow::me->object->Anchored().x != 0);
            darkScreen.Back();
            Run(0.1f);
        }
        CHECK((UI_BossItemShow::me->object->Anchored().x == 0) == b_first);
        if (b_first) CHECK(SaveManager::gamePause);  // until it has been read
        const GoldActionManager& flights = *World::FindFirst<GoldActionManager>();
        CHECK(flights.EndPoint_OneItem(UI_BossItemShow::DroppedItem()).IsBelow(*World::Find("btn_callRole")));
        // On the first pass the panel holds the wave back, so the number is unchanged; on the
        // second it has already risen by 1. After 4.5 seconds both passes agree.
        CHECK(EnemyOpen::me->_waveNow == wave + !b_first);
        Run(4.5f);
        CHECK(UI_BossItemShow::me->object->Anchored().x != 0);
        CHECK(EnemyOpen::me->_waveNow == wave + 1);
        CHECK(TimeScale() == doctest::Approx(2.3));
        CHECK(std::ranges::any_of(World::Find("music")->GetAllBelow<AudioSource>(), &AudioSource::IsPlaying));
    }

    // What has been shown is remembered by backendID across a new login: with the id unchanged the
    // panel stays away, with a suffix it appears again.
    for (const char* other : {"", " of somebody else on this device"}) {
        LogInAnew();
        BackendManager::backendID += other;
        UI_DialogueGuide::SkipLessons();
        SaveManager::me->dic_levelOpen = {{"1|40000", 31}};
        OpenLobby();
        StartBattle();
        KillAll();
        Run(2.1f);
        CHECK((UI_BossItemShow::me->object->Anchored().x == 0) == (*other != 0));
    }
}
