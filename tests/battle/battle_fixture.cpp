#include "battle/battle_fixture.h"

#include "engine/assets/AssetKinds.h"
#include "engine/assets/SceneReader.h"
#include "engine/core/Life.h"
#include "engine/drawing/Picture.h"

namespace MyGame {

// Components come in the order in which they need one another.
static constexpr const char* scene = R"(<scene>
<object name="lobby">
    <Canvas/><UIManager/><ItemManager goldExpCom="counters"/>
    <object name="sounds"><AudioControl/><object name="music"/><object name="named"/><object name="guiAudios"/></object>
    <object name="staticCanvas"><Canvas/></object><object name="bgCanvas"><Canvas/></object>
    <object name="trendCanvas"><Canvas/></object><object name="falseCanvas"><Canvas/></object>
    <object name="messageCanvas"><Canvas/></object><object name="maskCanvas"/><object name="black"/>
    <object name="promptPanel" active="false"><Text/></object><object name="promptGridPanel"/>
    <object name="main"><Canvas/></object>
    <object name="counters"><UI_GoldExpPannel/>
        <object><object name="tx_gold"><Text/></object><object name="tx_diamond"><Text/></object><object name="tx_tili"><Text/></object></object>
        <object><object name="tx_tuposhi"><Text/></object><object name="tx_gachaRole"><Text/></object><object name="tx_gachaTalent"><Text/></object></object>
        <object><object name="tx_diy1"><Text/></object><object name="tx_diy2"><Text/></object><object name="tx_diy3"><Text/></object></object>
    </object><object name="waitPannle"/><object name="waitBuyPannle"/>
</object>
<object name="pool"><ObjectPool poolName="battlePool"/><TexturesManager/></object>
<object name="battle">
    <GameManager uI_TankAttShow="upgradeTankPanel"/><IdleModeManager/><LevelData/><EnemyOpen/><GetWaypointManager/>
    <object name="battle_Go_Camera" at="0 63 -48.5" turn="54.93 0 0"><Camera fieldOfView="14"/></object>
    <object name="levelPlane"><MeshRenderer/></object>
    <object name="ef_waveEffect_start"/><object name="ef_waveEffect_end"/>
    <object name="rangeMesh"><SphereCollider b_trigger="true"/><RangeMesh/></object>
    <object name="wayPointsPrents"><object name="any">
        <object name="long"><object name="a" at="-10 -6.74 0"/><object name="b" at="10 -6.74 0"/></object>
        <object name="short"><object name="a" at="0 -6.74 5"/><object name="b" at="1 -6.74 5"/></object>
    </object></object>
    <object name="slots"><MapCubeParent/>
        <object name="tableMapCubeParent">
            <object name="P=0" layer="MapCube" at="-4 -7.74 -5"><MapCube places="-4 -7.74 -5"/><BoxCollider size="2 1 2"/></object>
            <object name="P=1" layer="MapCube" at="0 -7.74 -5"><MapCube places="0 -7.74 -5"/><BoxCollider size="2 1 2"/></object>
            <object name="P=2" layer="MapCube" at="4 -7.74 -5"><MapCube places="4 -7.74 -5"/><BoxCollider size="2 1 2"/></object>
        </object>
        <object name="groundMapCubeParent">
            <object name="x=0" layer="MapCube" tag="InGround" at="-4 -7.74 3"><MapCube/><BoxCollider size="2 1 2"/></object>
            <object name="x=1" layer="MapCube" tag="InGround" at="0 -7.74 3"><MapCube/><BoxCollider size="2 1 2"/></object>
            <object name="x=2" layer="MapCube" tag="InGround" at="4 -7.74 3"><MapCube/><BoxCollider size="2 1 2"/></object>
        </object>
        <object name="npcMapCubeParent">
            <object name="N=0" layer="MapCube" tag="NpcGround" at="0 -7.74 0"><MapCube/><BoxCollider size="2 1 2"/></object>
        </object>
    </object>
    <object name="view"><Canvas/>
        <object name="mainCanvas">
            <object name="heads"><Canvas/></object><object name="boss"><Canvas/></object><object name="numbers"><Canvas/></object>
            <object name="buttons"><Canvas/></object><object name="statistics"><Canvas/></object>
        </object>
        <object name="canvasTs_Hp">
            <object name="bloodBox"/><object name="bloodBoxEnemy"/><object name="box_tankLevelMark"/><object name="dragHeadBox"/>
            <object name="drageHeadIcon" active="false"><object name="light"><Image/></object><object name="role"><Image/></object></object>
        </object>
        <object name="obj_guide_hand"><Image/></object><object name="btn_goNextXHBattle"/>
        <object name="upgradeTankPanel"><UI_TankAttShow/><object name="btnChangeRole"><Image/><Button/><Text/></object></object>
        <object name="uI_XunHuanShowOver"><UI_XunHuanShowOver/><object name="tx_title"><Text/></object></object>
        <object name="victoryPanel"><UI_Victory/>
            <object name="tx_title"><Text/></object><object name="tx_waveProgress"><Text/></object><object name="tx_tip"><Text/></object>
            <object name="slider_progress"><Slider/></object><object name="iconGrid"/>
            <object name="btn_lookAD"><Image/><Button/></object><object name="btn_returnToHome"><Image/><Button/></object>
        </object>
        <object name="uI_WaveTip"><UI_WaveTips/>
            <object name="tx_waveInBattle"><Text/></object><object name="tx_bossSliderHp"><Text/></object>
            <object name="box_bossSlider" active="false"/>
            <object name="slider_wave"><Slider/></object><object name="bossHpSlider"><Slider/></object><object name="bossWhiteSlider"><Slider/></object>
        </object>
        <object name="home"><SupplyHome/>
            <object name="tx_remainHp"><Text/></object><object name="tx_damageHp"><Text/></object>
            <object name="ani_hpDamage"><Animator/></object>
        </object>
        <object name="setting"><SettingPanel/><object name="pausePannle"/></object>
        <object name="summon"><kCreatRandomRoleManager cSelectRandomUp="pick" cRoleLevelBox="levels"/>
            <object name="fillImage"><Image/></object><object name="tx_CreatRoleCount"><Text/></object>
            <object name="slider_level"><Slider/></object><object name="tx_level"><Text/></object>
            <object name="vector_havePoint"/>
        </object>
        <object name="pick" at="8000 0"><cSelectRandomUp cRandomTalentSkill="talents"/>
            <object name="heads"><each/></object>
            <object name="btn_AD"><Image/><Button/></object><object name="tx_ADCount"><Text/></object>
        </object>
        <object name="talents" at="8000 0" active="false"><cRandomTalentSkill/>
            <object name="heads"><each/></object>
            <object name="btn_AD"><Image/><Button/></object><object name="tx_ADCount"><Text/></object>
        </object>
        <object name="levels"><cRoleLevelBox cSelectRandomUp="pick"/><object name="heads"><each/></object></object>
        <object name="templates" active="false">
            <object name="dragCach"><Drag_Tank/><Image/></object>
            <object name="lineImagePrefab"><RawImage/></object><object name="ts_myStarMark"><Text/></object><object name="smear"><SmearMove/></object>
        </object>
    </object>
</object>
</scene>)";

// An offer of a pick, or a head of the level box.
static constexpr const char* head = R"(<object name="head"><Button/>
    <object name="im_quality"><Image/></object><object name="im_canUp"/><object name="im_roleShadow"><Image/></object>
    <object name="im_role_body"><Image/></object><object name="im_skillIcon"><Image/></object>
    <object name="im_sliderLight"><Image/></object><object name="im_sliderLightUp"><Image/></object>
    <object name="im_activeSkill"/><object name="tx_zhanliInt"><Text/></object><object name="tx_NowLevel"><Text/></object>
    <object name="tx_name"><Text/></object><object name="tx_attack"><Text/></object><object name="tx_newLevel"><Text/></object>
    <object name="tx_Des"><Text/></object><object name="tx_Title"><Text/></object><object name="Btn_Select"><Button/></object>
    <object name="roleIcon"><Image/></object><object name="roleQuality"><Image/></object>
    <object name="tx_nowLevel"><Text/></object><object name="tx_damage"><Text/></object><object name="slider_vaule"><Slider/></object>
</object>)";

void WholeBattle::OpenLobby()
{
    std::string text = scene;
    const std::string_view place = "<each/>";
    for (size_t at; (at = text.find(place)) != text.npos;)
        text.replace(at, place.size(), std::string(head) + head + head);

    std::vector<engine::Mistake> withoutPictures;
    const std::vector<engine::Object*> roots = engine::BuildScene(text, &withoutPictures);
    for (engine::Object* root : roots) engine::Life::Wake(*root);
    Frames(2);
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
                                   "captain", "ranger", "chaingun", "arc"})
        Pack("role_" + role, "template", {role + ".prefab"}, roleModel);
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
