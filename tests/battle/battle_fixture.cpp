#include "battle/battle_fixture.h"

#include "battle/LevelData.h"
#include "engine/assets/AssetKinds.h"
#include "engine/assets/SceneReader.h"
#include "engine/core/Life.h"
#include "engine/drawing/Picture.h"
#include "pack/Includes.h"

namespace MyGame {

void WholeBattle::OpenLobby()
{
    std::vector<engine::Mistake> withoutPictures;
    const auto scene = packer::Includes("assets", withoutPictures).Read("scenes/lobby.xml");
    for (engine::Object* root : engine::BuildScene(packer::TextOf(scene->document_element()), &withoutPictures))
        engine::Life::Wake(*root);
    Frames(20);  // the store fills over several of them

    // Only the first stage has waves.
    SaveManager::me->_xunhuanSelectBattleLine = 0;
    LevelData::me->SetDataToSaveManager();
}

static constexpr const char* moves = R"(
    <controller name="fighter">
        <state name="Idle" on="Idle"/><state name="Ready" on="Ready"/><state name="Move" on="Move"/>
        <state name="Run" on="Run"/><state name="JumpIn"/><state name="Dead" on="Dead"/>
        <state name="Atk" clip="atk" speed="CSpeed" on="Atk" then="Idle"/>
        <state name="Skill1" clip="skill" speed="CSpeed" on="Skill1" then="Idle"/>
        <clip name="atk" length="1"><event at="0.1" call="AttackTime"/></clip>
        <clip name="skill" length="1"><event at="0.1" call="SkillTime"/><event at="0.5" call="SkillEnd"/></clip>
    </controller>)";
static constexpr const char* shot = R"(
    <object name="shot" tag="Bullet"><BoxCollider size="0.2 0.2 0.2"/><BulletAI/></object>)";
static constexpr const char* roleModel = R"(
    <object name="role" layer="Tank">
        <BoxCollider size="1 2 1" centre="0 1 0"/><SphereCollider b_trigger="true"/><TankAI/>
        <object name="holder" at="0 1 0"><object name="model">
            <Animator controller="animations/fighter"/><AnimationEvent/>
            <object name="maHandPoint"/><object name="bulletStartPositon"/>
        </object></object>
        <object name="hpPosition"/>
        <object name="enemyPoint" at="0 1 0"><object at="2 0 0"/><object at="-2 0 0"/><object at="0 0 2"/></object>
    </object>)";
static constexpr const char* enemyModel = R"(
    <object name="enemy" layer="Enemy" tag="Enemy">
        <BoxCollider size="1 2 1" centre="0 1 0"/><EnemyAI/>
        <object name="holder"><object name="model">
            <Animator controller="animations/fighter"/><AnimationEvent/>
        </object></object>
        <object name="hpPosition"/><object name="hitPosition" at="0 0.8 0"/><object name="bulletStartPositon"/>
    </object>)";

void WholeBattle::PackContent(const std::vector<Group>& groups) const
{
    engine::TableText waves{{"name", "_wave", "_delayTime", "_routeID", "_enemyLines", "_hpUp", "_damageUp", "_count",
                             "_gapTime", "_climboutRouteID", "_newEnemyID"},
                            {}};
    for (const Group& group : groups)
        waves.rows.push_back({"", std::to_string(group.wave), std::to_string(group.delay), std::to_string(group.route),
                              group.enemyLines, "0", "0", std::to_string(group.count), "0.5", "0", "0"});
    Pack("data_data_loop", "table", {"W00"}, engine::PackTable(*engine::FindTableClass(waves.columns), waves));

    engine::Picture map;
    map.width = map.height = 1;
    map.pixels.resize(4);
    Pack("battle_map", "picture", {"map_40000.jpg"}, engine::PackPicture(map));
    Pack("com_audio", "mixer", {"MyAudioMixer"}, "{}");
    Pack("animations", "controller", {"fighter"}, moves);
    Pack("battle_com", "template",
         {"bullet_shell.prefab", "bullet_slash.prefab", "bullet_heal.prefab", "bullet_frost.prefab",
          "bullet_flame.prefab", "bullet_arc.prefab", "bullet_beam.prefab", "bullet_missile.prefab",
          "bullet_enemyshot.prefab", "bullet_emptynoaudiogun.prefab"},
         shot);
    for (const std::string role : {"bulwark", "gunner", "blade", "medic", "flame", "frost", "miner", "rocket",
                                   "captain", "ranger", "chaingun", "arc"}) {
        Pack("role_" + role, "template", {role + ".prefab"}, roleModel);
        Pack("weapon_we_" + role, "template", {"we_tank_" + role + ".prefab"}, "<object name='weapon'/>");
    }
    Pack("battle_effect", "template",
         {"ef_buff_roleq2.prefab", "ef_buff_starup.prefab", "ef_buff_tisheng.prefab", "ef_buff_tisheng3.prefab",
          "ef_buff_tisheng4.prefab", "ef_buff_tisheng5.prefab", "ef_debuff_taunt.prefab", "ef_hit_skill.prefab",
          "ef_ready_jumpinbattle.prefab", "ef_ready_skill.prefab"},
         "<object name='effect'/>");
    for (const char* pictures : {"icon_head_hero", "icon_icon_markcom", "icon_icon_traits"})
        Pack(pictures, "text", {"none"}, "");
    Pack("monster_mn_raider", "template", {"mn_raider_01.prefab"}, enemyModel);
}

void WholeBattle::Pack(const std::string& bundle, const char* kind, const std::vector<std::string>& names,
                       const std::string& bytes) const
{
    engine::BundleWriter writer(bundle);
    for (const std::string& name : names) writer.Add(kind, name, bytes);
    writer.Write((folder / bundle).string());
}

}  // namespace MyGame
