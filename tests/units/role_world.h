/*
 * Builds a fight in which a role shoots at enemies, using hand-written table rows and small
 * prefabs packed into bundles in a temporary folder. The constructor writes the bundles and gives
 * their folder to the resource loader; a test then edits the rows, calls Place for the role and
 * Target for an enemy, and lets time run. Place hands copies of the role and weapon rows to the
 * shared save manager, so later edits of those two members do not reach a placed role. The battle
 * state is global, which is why the destructor resets the world and takes the folder away.
 */
#pragma once
#include <doctest/doctest.h>

#include <filesystem>
#include <pugixml.hpp>

#include "data/Numbers.h"
#include "data/Talents.h"
#include "data/Weapons.h"
#include "engine/animation/Animator.h"
#include "engine/animation/ClipReader.h"
#include "engine/assets/BundleWriter.h"
#include "engine/assets/Resources.h"
#include "engine/storage/Files.h"
#include "units/battlefield.h"

// A battlefield with roles that fight. Its tables hold one role, one weapon and a few skills: change them before
// the role is placed.
struct RoleWorld : Battlefield {
    MyGame::TankDataClass role{.place = MyGame::Place::All,
                               .weaponLine = 1,
                               .growing_Dmg_Lv = "0|0|0|0|0",
                               .starUpInBT_Dmg = "0|1|2|3|4|5|6|7|8",
                               .atkMeCount = 2};
    MyGame::WeaponDataClass weapon{
        .damageWL = "50", .range = "10", .ratetime = "1", .bulletCath = "Bullet/Bullet_test"};
    std::vector<MyGame::SkillTriggerDataClass> skills{{.triggerIs = MyGame::TriggerIs::heroHp_1P}, {}};
    std::vector<MyGame::PassiveSkillDataClass> passives{{}, {}};
    std::vector<MyGame::TalentDataClass> talents{{}, {}};
    std::vector<MyGame::TraitsDataClass> traits{{}, {}};
    // These references are bound as soon as the Battlefield base has been constructed, so both
    // managers must exist by then.
    MyGame::SaveManager& save = *MyGame::SaveManager::me;
    MyGame::GameManager& field = *MyGame::GameManager::gameManager;

    RoleWorld()
    {
        // The folder has to exist before Pack writes into it, and the bundles are written before
        // the loader is told where to look.
        std::filesystem::create_directories(folder);
        Pack("battle_com", {"bullet_test", "bullet_emptynoaudiogun"}, "<object name='shot'><BulletAI/></object>");
        Pack("battle_mine", {"skill_mine"}, mine);
        Pack("role_rozh_skeleton", {"rozh_skeleton"}, robot);
        Pack("role_rozh_robot_z", {"rozh_robot_z"}, robot);
        engine::Resources::SetFolders({folder, PackedContent()});
        MyGame::GameManager::b_startBattle = true;
    }
    ~RoleWorld()
    {
        // The objects go first, then the loader's folders, and the files last, so that the loader
        // no longer has the folder on its list when it is deleted.
        engine::World::Reset();
        engine::Resources::SetFolders({});
        std::filesystem::remove_all(folder);
    }

    MyGame::TankAI& Place(engine::Vec3 place = {0, 0, 0}, const char* slotTag = "InGround")
    {
        using namespace MyGame;
        save.dataTankM = TableRef(std::vector{role, role});
        save.dataWeaponM = TableRef(std::vector{weapon, weapon});
        save.dataSkillTriggerM = TableRef(skills);
        save.dataPassiveSkillM = TableRef(passives);
        save.dataTalent = TableRef(talents);
        save.traitsData = TableRef(traits);
        save.traitsPassData = TableRef(std::vector<MyDataClass>(27));
        save.dataMyM = TableRef(std::vector(3, MyDataClass{._count = 50}));

        engine::Object& slot = engine::Object::Create("x=0");
        slot.tag = slotTag;
        slot.SetPosition(place);
        slot.SetActive(false);
        MapCube& cube = slot.Add<MapCube>();

        engine::Object& object = engine::BuildTree(fighter);
        pugi::xml_document text;
        text.load_string(moves);
        // The animator gets its controller before the role is woken, so that the states are there
        // when its components start.
        object.Find("model")->Get<engine::Animator>()->controller = engine::ReadController(text.first_child());
        object.SetPosition(place);
        engine::Lifecycle::Wake(object);

        TankAI& placed = *object.Get<TankAI>();
        placed.receivedTankData = role;
        placed.chKey = placed._myLine = 1;
        placed.myPlace = role.place;
        placed.myMapCube = cube;
        cube.tankAI = placed;
        GameManager::list_inBattleTanks.push_back(placed);
        // This comes after the row, the line and the place have been set, because the attributes
        // are to be worked out from them. A test that changes the tables later calls it again.
        placed.GetSetAtt();
        return placed;
    }

    // An enemy that stands still, far from the base and without defence.
    MyGame::EnemyAI& Target(engine::Vec3 place)
    {
        MyGame::EnemyAI& enemy = Spawn();
        enemy.waypoints = {far};
        enemy._speed = enemy._defenWL = 0;
        // Current and full hit points start equal, so Lost begins at 0, and a hit of 50 makes it
        // 10000 - 9950 = 50. A test that lowers _hp by hand raises Lost as well.
        enemy._hp = enemy._allhp = 10000;
        enemy.object->SetPosition(place);
        field.allEnemys.push_back(enemy);
        return enemy;
    }
    static float Lost(const MyGame::EnemyAI& enemy) { return enemy._allhp - enemy._hp; }

    // A battle runs 2.3 game seconds in each real second.
    static void RunBattle(float seconds) { Run(seconds * MyGame::GameManager::orginTimeScale); }

private:
    // Writes one bundle file in which all the given names share the same prefab text. The folder
    // must exist already.
    void Pack(const std::string& bundle, const std::vector<std::string>& names, const char* text) const
    {
        engine::BundleWriter writer(bundle);
        for (const std::string& name : names) writer.Add("template", name + ".prefab", text);
        writer.Write(folder + "/" + bundle);
    }
    // Members are initialised before the constructor's body runs, so the path is ready for the
    // first Pack although it is declared down here.
    const std::string folder = engine::Files::Where().cache + "/role_test";
    const engine::Ref<engine::Object> far = [] {
        engine::Object& end = engine::Object::Create("far");
        end.SetPosition({0, 0, 500});
        return &end;
    }();

    static constexpr const char* mine =
        "<object name='mine'><SphereCollider b_trigger='true' radius='0.8'/><Mine/></object>";
    static constexpr const char* robot = R"(
    <object name="robot">
        <RobotAI/>
        <object name="model"/>
        <object name="myMine"><SphereCollider b_trigger="true" radius="0.8"/><Mine/></object>
    </object>)";

    static constexpr const char* fighter = R"(
    <object name="role" layer="Tank">
        <BoxCollider size="1 2 1" centre="0 1 0"/><SphereCollider b_trigger="1"/><TankAI/>
        <object name="holder" at="0 1 0"><object name="model">
            <Animator/><AnimationEvent/>
            <object name="maHandPoint"><object name="weapon"/></object><object name="offHandPoint"/>
            <object name="bulletStartPositon"/>
        </object></object>
        <object name="hpPosition"/>
        <object name="enemyPoint"><object at="2 0 0"/><object at="-2 0 0"/><object at="0 0 2"/></object>
    </object>)";

    // Blows fall early in the clips, which last a second.
    static constexpr const char* moves = R"(
    <controller name="fighter">
        <state name="Idle" on="Idle"/><state name="Ready" on="Ready"/><state name="Move" on="Move"/><state name="JumpIn"/>
        <state name="Atk" clip="atk" speed="CSpeed" on="Atk" then="Idle"/>
        <state name="Skill1" clip="skill" speed="CSpeed" on="Skill1" then="Idle"/>
        <clip name="atk" length="1"><event at="0.1" call="AttackTime"/></clip>
        <clip name="skill" length="1"><event at="0.1" call="SkillTime"/><event at="0.5" call="SkillEnd"/></clip>
    </controller>)";
};
