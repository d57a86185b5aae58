#include <set>

#include "account/session/BackendManager.h"
#include "battle/battle_fixture.h"
#include "battle/effects/EffectSetRangeDamage.h"
#include "battle/effects/Mine.h"
#include "battle/effects/RobotAI.h"
#include "battle/field/GetWaypointManager.h"
#include "battle/guides/FirstStageGuide.h"
#include "battle/hud/Dashboard.h"
#include "battle/hud/SettingPanel.h"
#include "battle/hud/UI_WaveTips.h"
#include "battle/picks/SkillButton.h"
#include "battle/picks/cRoleLevelBox.h"
#include "data/Enemies.h"
#include "data/Levels.h"
#include "economy/rewards/UI_AutoIncome.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Renderer.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "progression/roles/TeamDataManager.h"
#include "progression/roles/UI_RoleSet.h"
#include "progression/roles/UI_TeamEdit.h"
#include "progression/summon/NormalModeGaChaChoice.h"
#include "progression/summon/NormalModeGaChaRole.h"
#include "progression/technology/UI_Technology.h"
#include "rules/Items.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/popups/GoldActionManager.h"
#include "ui/popups/UI_PopCom.h"
#include "ui/popups/UI_TipBillboard.h"
#include "ui/settings/UI_Setting.h"
#include "units/shots/BulletAI.h"

using namespace MyGame;
using engine::Ref;

static kCreatRandomRoleManager& Points() { return *kCreatRandomRoleManager::me; }

static std::string ResultTitle() { return GameManager::gameManager->victoryPanel->Need<engine::Text>("tx_title").text; }

// Its own recording, not that of another track.
static bool IsHeard(const std::string& music)
{
    const engine::AudioSource& track = *engine::World::Find(music)->Get<engine::AudioSource>();
    return track.IsPlaying() && track.Heard() == engine::Resources::Get<engine::Sound>("battle_audio/" + music);
}

TEST_CASE_FIXTURE(WholeBattle, "a battle is won once all 31 waves have fallen")
{
    const int stamina = SaveManager::me->dic_HaveItems[Item::stamina];
    StartBattle();
    SaveManager::me->dic_levelOpen.clear();
    CHECK(SaveManager::me->dic_HaveItems[Item::stamina] == stamina - 5);
    CHECK(engine::TimeScale() == doctest::Approx(2.3));
    CHECK(RunUntil([] {
        KillAll();
        TakePick();
        return GameManager::_victoryID > 0;
    }));
    CHECK(EnemyOpen::b_isVictory);
    CHECK(ResultTitle() == "Victory!");
    CHECK(IsHeard("musci_victory"));
    CHECK(EnemyOpen::me->_waveOver == 31);
    CHECK(SaveManager::gamePause);
    CHECK(engine::TimeScale() == 1);
    CHECK(GameManager::list_inBattleTanks.empty());
    Settle();
    CHECK(SaveManager::me->dic_levelOpen.at("1|40000") == 31);
}

TEST_CASE_FIXTURE(WholeBattle, "a battle is lost with the base, and counts the waves that were over")
{
    StartBattle();
    RunUntil([] {
        if (EnemyOpen::me->_waveOver == 3) return true;
        KillAll();
        return false;
    });
    SupplyHome::me->SetDamage(49);
    CHECK(GameManager::_victoryID == 0);
    CHECK(RunUntil([] { return GameManager::_victoryID > 0; }));  // by the next enemy at the end of its way
    CHECK_FALSE(EnemyOpen::b_isVictory);
    CHECK(ResultTitle() == "Defeat");
    CHECK(IsHeard("musci_failed"));
    CHECK(EnemyOpen::me->_waveOver == 3);
}

TEST_CASE_FIXTURE(WholeBattle, "on the first stage a hand asks for summons while there is room")
{
    StartBattle();
    const auto bench = MapCubeParent::SlotsOf(*MapCubeParent::me->tableMapCubeParent);
    for (const Ref<MapCube>& slot : bench) REQUIRE(GameManager::gameManager->CreatOneTank(gunner, *slot, 0));
    Run(11);
    CHECK_FALSE(GameManager::b_guideHandDoing);
    bench.front()->RemoveTank();
    Run(11);
    CHECK(GameManager::b_guideHandDoing);
}

TEST_CASE_FIXTURE(WholeBattle, "who could not use a boss core is not told after a defeat that one was left")
{
    struct {
        bool b_new, b_full;
    } cases[] = {{false, false}, {false, true}, {true, false}};
    for (const auto& [b_new, b_full] : cases) {
        StartBattle();
        if (b_new) SaveManager::me->dic_levelOpen.clear();
        const MapCubeParent& slots = *MapCubeParent::me;
        for (const Ref<engine::Object>& group : {slots.tableMapCubeParent, slots.groundMapCubeParent})
            for (const Ref<MapCube>& slot : MapCubeParent::SlotsOf(*group))
                if (b_full) REQUIRE(GameManager::gameManager->CreatOneTank(gunner, *slot, GameManager::maxBattleStar));
        GameManager::gameManager->skillButtons.at(int(PlayerSkill::callRole))->AddCountAndAction(1);
        Run(3);
        SupplyHome::me->SetDamage(1000);
        const std::string& advice = GameManager::gameManager->victoryPanel->Need<engine::Text>("tx_advice").text;
        CHECK((advice == LG::St("L_ui_adviceCore")) == (!b_new && !b_full));
    }
}

TEST_CASE_FIXTURE(WholeBattle, "who loses with pairs on the field is told to merge them")
{
    for (const bool b_many : {false, true}) {
        StartBattle();
        for (const char* slot : {"P=0", "P=1"}) Place(gunner, slot);
        if (b_many) Place(gunner, "P=2");
        SupplyHome::me->SetDamage(1000);
        const std::string& advice = GameManager::gameManager->victoryPanel->Need<engine::Text>("tx_advice").text;
        CHECK((advice == LG::St("L_ui_advicePairs")) == b_many);
    }
}

TEST_CASE_FIXTURE(WholeBattle, "who gives up early in a wave waits for the end")
{
    StartBattle();
    const struct {
        int sinceWave;
        bool b_waits;
    } cases[] = {{3, true}, {12, false}};
    for (const auto [sinceWave, b_waits] : cases) {
        GameManager::_victoryID = 0;
        EnemyOpen::me->_nowtimer = sinceWave;
        SettingPanel::me->ToFailure();
        CHECK((GameManager::_victoryID == 0) == b_waits);
        Run(6.1f);
        CHECK(GameManager::_victoryID == 1);
    }
}

TEST_CASE_FIXTURE(WholeBattle, "the battle goes on behind the lobby")
{
    StartBattle();
    IdleModeManager::me->BtnReturnToLobby();
    CHECK(engine::TimeScale() == 1);
    CHECK_FALSE(GameManager::gameManager->battle_Go_Camera->IsRunning());
    const engine::Vec3 place = Enemies().at(0)->object->Position();
    Run(2);
    CHECK(Enemies().at(0)->object->Position() != place);

    IdleModeManager::me->BtnReturnToBattle();
    CHECK(engine::TimeScale() == doctest::Approx(2.3));
    IdleModeManager::me->BtnGoBattle();  // anew, with an empty field
    Run(2);
    CHECK(Enemies().empty());
    int& seenInLobby = SaveManager::me->_xunhuanSelectBattleLine = 5;
    Run(1);
    CHECK(SaveManager::me->_getLevelID == "1|40000");
    CHECK(seenInLobby == 5);
}

TEST_CASE_FIXTURE(WholeBattle, "each view has its own music, and the battle is heard in its own only")
{
    StartBattle();
    const auto heard = [] {
        std::string tracks;
        for (const Ref<engine::AudioSource>& track : engine::World::Find("music")->GetAllBelow<engine::AudioSource>())
            if (track->IsPlaying()) tracks += track->object->GetName() + " ";
        return tracks;
    };
    const auto shot =
        UIManager::GetRolePrefab(SaveManager::me->dataTankM[gunner].prefabCath)->Get<TankAI>()->tankTalkAudio;
    AudioControl& audio = *AudioControl::me;
    TankAI& fighter = Place(bulwark, "x=0");
    CHECK(heard() == "musci_battle ");
    CHECK(shot->Get<engine::AudioSource>()->Gain() == 1);

    IdleModeManager::me->BtnReturnToLobby();
    CHECK(heard() == "musci_lobby ");
    CHECK(shot->Get<engine::AudioSource>()->Gain() == 0);
    const auto& landing = *engine::World::Find("placeTank")->Get<engine::AudioSource>();
    const int landings = landing.PlayCount();
    fighter.SetDamage(1e9f, false, 100, false);
    REQUIRE(RunUntil([&] { return !fighter.b_iAmHideTank; }));
    Run(2);
    CHECK(landing.PlayCount() == landings);
    audio.GoBossMusic();
    LobbyManager::me->CallTechSet();
    CHECK(heard() == "");
    UI_Technology::me->BtnCloseSet();
    CHECK(heard() == "musci_lobby ");
    for (const bool b_inHall : {true, false}) {
        NormalModeGaChaChoice& hall = *NormalModeGaChaRole::me->normalModeGaChaChoice;
        b_inHall ? hall.BtnOpenSet() : hall.BtnCloseSet(true);
        Run(0.1f);
        CHECK((engine::World::Find("musci_lobby")->Get<engine::AudioSource>()->Gain() == 0) == b_inHall);
    }

    IdleModeManager::me->BtnReturnToBattle();
    CHECK(heard() == "music_bossComing ");
    CHECK(shot->Get<engine::AudioSource>()->Gain() == 1);
}

TEST_CASE_FIXTURE(WholeBattle, "a battle that ends behind the lobby says so, and its result waits")
{
    StartBattle();
    IdleModeManager::me->BtnReturnToLobby();
    const auto shown = [](const char* name) { return engine::World::Find(name)->Get<engine::Text>()->text; };
    CHECK(IdleModeManager::B_BattleRuns());
    CHECK(shown("tx_goal") == "Back to battle");
    CHECK(shown("tx_goalDetail") == "Stage 1");
    Points().cSelectRandomUp->ShowRoleUpSelect();
    Run(0.1f);
    CHECK(shown("tx_goalDetail") == "The battle waits for you.");
    CHECK(engine::World::Find("beginAnew")->IsActive());
    engine::World::FindFirst<UI_Setting>(true)->BtnCallMe();
    Run(1);
    CHECK(engine::World::Find("endsBattle")->IsActive());
    UIManager::uiManager->SetAllPannelClose();

    const auto experience = [] { return engine::World::Find("slider_userLv")->Get<engine::Slider>()->Value(); };
    const float before = experience();
    EnemyOpen::me->_waveOver = 12;
    SupplyHome::me->SetDamage(1000);
    Run(2);
    CHECK(experience() > before);
    CHECK(IdleModeManager::B_ResultWaits());
    CHECK(shown("tx_goal") == "Defeat");
    const std::string news = "Stage 1 is lost. Its result is waiting for you.";
    CHECK(RunUntil([&] { return shown("tx_upContent") == news; }, 10));
    CHECK_FALSE(engine::World::Find("beginAnew")->IsActive());
    CHECK_FALSE(engine::World::Find("endsBattle")->IsActive());

    // Whoever opens it at once neither takes the banner along nor finds it in the next lobby.
    GoldActionManager::Action_ShowOnlyOneItem(Item::gold, 5);
    UI_TipBillboard::Ac_CallMiddleTipDIY("Breakthrough", "");
    IdleModeManager::me->BtnReturnToBattle();
    Run(0.1f);
    for (const char* banner : {"upTip", "middleTip"}) CHECK_FALSE(IsOnScreen(*engine::World::Find(banner)));
    CHECK(engine::World::Find("flying")->ChildCount() == 0);
    CHECK(UIManager::uiManager->IsOpen(*GameManager::gameManager->victoryPanel));
    CHECK(engine::TimeScale() == 1);
    CHECK_FALSE(GameManager::b_startBattle);
    SaveManager::me->_xunhuanSelectBattleLine = 5;
    const std::vector<std::string>& banners = SaveManager::me->list_tipInUpBillboards;
    CHECK(std::ranges::count(banners, news) == 1);
    IdleModeManager::me->LeaveResult();
    CHECK(std::ranges::count(banners, news) == 0);
    CHECK(SaveManager::me->_xunhuanSelectBattleLine == 0);
}

TEST_CASE_FIXTURE(WholeBattle, "a new day waits for a fight behind the lobby, but not for its pick or its result")
{
    StartBattle();
    IdleModeManager::me->BtnReturnToLobby();
    SetTime("2030/01/08 00:00:10");
    const auto notice = [] {
        engine::World::FindFirst<UI_AutoIncome>()->Server_GetAutoData();
        Run(1);
        const bool b_open = std::exchange(UI_PopCom::me->b_iAmOpen, false);
        return b_open ? UI_PopCom::me->object->Find("tx_des")->Get<engine::Text>()->text : "";
    };
    CHECK(notice().empty());
    Points().cSelectRandomUp->ShowRoleUpSelect();
    CHECK(notice().ends_with(LG::St("L_tip_newdaybattle")));
    SupplyHome::me->SetDamage(1000);
    CHECK(notice().ends_with(LG::St("L_tip_newdayresult")));
}

TEST_CASE_FIXTURE(WholeBattle, "the second tap on a level takes no talent that nobody has seen")
{
    StartBattle();
    for (const int line : TeamDataManager::SeasonTeam()) SaveManager::me->dic_ChKey_BattleLevel[line] = 9;
    cSelectRandomUp& levels = *Points().cSelectRandomUp;
    const engine::Object& talents = *levels.cRandomTalentSkill->object;
    const auto tap = [] {
        for (const auto phase : {engine::TouchPhase::began, engine::TouchPhase::ended}) {
            engine::Input::Feed(0, phase, {-340, -256});
            engine::World::Frame(1 / 60.0);
        }
    };
    levels.ShowRoleUpSelect();
    Run(2.3f);
    tap();
    Run(0.3f);
    CHECK(talents.IsActive());
    tap();
    CHECK(talents.IsActive());
    Run(3);
    tap();
    CHECK_FALSE(talents.IsActive());
}

TEST_CASE_FIXTURE(WholeBattle, "who begins anew is paid for the waves held")
{
    StartBattle();
    EnemyOpen::me->_waveOver = 10;
    const int gold = SaveManager::me->Stock(Item::gold);
    IdleModeManager::me->BtnReturnToLobby();
    IdleModeManager::me->BtnGoBattle();
    Settle();
    CHECK(SaveManager::me->Stock(Item::gold) > gold);
    CHECK(EnemyOpen::me->_waveOver == 0);
}

TEST_CASE_FIXTURE(WholeBattle, "nothing covers a result or a pick")
{
    StartBattle();
    Place(gunner, "P=0");
    GameManager& field = *GameManager::gameManager;
    const engine::Object& all = *engine::World::Find("battle");
    const auto press = [&all](const char* name) {
        all.Find(name)->Get<engine::Button>()->Press();
        Run(0.2f);
    };
    const auto covered = [](const engine::Object& panel) {
        Run(0.5f);
        const Ref<engine::Object> top = engine::Pointer::TopAt(engine::CentreOnScreen(panel));
        return !top || !top->IsBelow(panel);
    };
    const auto openAll = [&] {
        field.touchMapCube = Slot("P=0");
        field.ShowUpgradePanel();
        press("IconSkill1");
        CHECK(UIManager::b_descpriOpen);
        press("btn_statistics");
        press("btn_dashboard");
    };

    openAll();
    Points().cSelectRandomUp->ShowRoleUpSelect();
    CHECK_FALSE(covered(*Points().cSelectRandomUp->heads[1]->object));
    CHECK_FALSE(UIManager::b_descpriOpen);
    TakePick();

    SUBCASE("the boards and the text of a skill") { openAll(); }
    SUBCASE("the settings") { press("btn_battleSettings"); }
    SUBCASE("the pause") { press("btn_pause"); }
    SupplyHome::me->SetDamage(1000);
    CHECK_FALSE(covered(*engine::World::Find("btn_returnToHome")));
    CHECK(engine::TimeScale() == 1);
}

TEST_CASE("what a boss still owes and late hits open no pick over the result")
{
    constexpr int crowd = 30;  // leaves the field one by one
    WholeBattle battle({{.count = crowd}});
    battle.StartBattle();
    REQUIRE(battle.RunUntil([] { return EnemyOpen::_enemyLife == crowd; }, 60));
    SUBCASE("a boss")
    {
        kCreatRandomRoleManager::AC_GetFrmEneyDead(EnemyType::Boss, 50, true);
        battle.Run(4.8f);
    }
    SUBCASE("late hits")
    {
        BodyBoxes bodies;
        for (const Ref<EnemyAI>& enemy : battle.Enemies()) bodies.push_back(enemy->MyBox());
        GameManager::gameManager->HitInputEnemy(bodies, 1e9f, ZhuDamage::WuLi, 0.1f, -1, "");
    }
    SupplyHome::me->SetDamage(1000);
    CHECK_FALSE(battle.RunUntil([] { return Points().cSelectRandomUp->B_IsOpen(); }, 1));
}

TEST_CASE_FIXTURE(WholeBattle, "the settings show what was switched in the pause")
{
    StartBattle();
    const engine::Object &pause = *engine::World::Find("pausePannle"), &settings = *SettingPanel::me->object;
    for (const bool b_on : {true, false}) {
        SettingPanel::me->OpenPausePannel();
        pause.Find("damageNumbers")->GetBelow<engine::Toggle>()->SetOn(b_on);
        SettingPanel::me->ClosePausePannel();
        SettingPanel::me->OpenPanel();
        CHECK(settings.Find("damageNumbers")->GetBelow<engine::Toggle>()->IsOn() == b_on);
        SettingPanel::me->ClosePanel();
    }
}

TEST_CASE_FIXTURE(WholeBattle, "once the last wave has fallen nobody loses any more")
{
    StartBattle();
    EnemyOpen::me->_waveOver = EnemyOpen::waveCount;
    SUBCASE("by giving up") { SettingPanel::me->ToFailure(); }
    SUBCASE("with the base") { SupplyHome::me->SetDamage(1000); }
    Run(7);
    CHECK(ResultTitle() == "Victory!");
    CHECK_FALSE(UIManager::openWait);
}

TEST_CASE_FIXTURE(WholeBattle, "what grows in the lobby reaches the roles on the field")
{
    ExpectTrouble("最新角色等级到服务返回为false");  // the backend knows of no such riches
    SaveManager& save = *SaveManager::me;
    save.dic_HaveItems[Item::gold] = save.dic_HaveItems[Item::breakthroughStone] = 9999;
    save.dic_ChKey_StarChips[gunner] = 999;
    StartBattle();
    TankAI& role = Place(gunner, "P=0");
    role.Call_Buff_UpHp(0.5f, 60, 1);
    role._hp = role._allhp / 2;
    role.Call_Buff_UpCrit(0.5f, 60, "crit");
    const auto inTheLobby = [](auto grow) {
        IdleModeManager::me->BtnReturnToLobby();
        UI_TeamEdit::me->selectChKey = gunner;
        UI_RoleSet::me->BtnOpenSet();
        grow();
        UI_RoleSet::me->BtnCloseSet();
        IdleModeManager::me->BtnReturnToBattle();
    };

    const float damage = role._damageWL, hitPoints = role._allhp;
    inTheLobby([] { UI_TeamEdit::me->LevelUp(); });
    CHECK(role._damageWL > damage);

    save.dic_ChKey_Level[gunner] = 15;
    CHECK(role.ChanceOf(0).together == 0.2f);
    inTheLobby([] { UI_TeamEdit::me->Breakthrough(); });
    CHECK(role.ChanceOf(0).together == 0.25f);  // its first skill is that of the next tier

    inTheLobby([&] {
        save.dic_ChKey_TalentIDs[gunner] = {0, -1, -1};
        BackendManager::me->AddTalentLocationToReadyDic(gunner);
    });
    CHECK(role._allhp > hitPoints);

    const float damageBefore = role._damageWL, base = SupplyHome::me->_hp;
    inTheLobby([&] {
        save.dic_TechnologyActiveLine_child[0] = 2;
        BackendManager::me->readyDic_technology_ActiveLine = {"0=2"};
        BackendManager::me->technology_LevelIsEditChge = true;
        BackendManager::me->SaveToServer_TechnologyLevel();
    });
    CHECK(role._damageWL > damageBefore);
    CHECK(SupplyHome::me->_hp > base);

    CHECK(role.RemainPerHP() == doctest::Approx(0.5f));  // but heals nobody, and takes nothing
    CHECK(role._crit == 0.5f);

    const auto levelsForSale = [] { return Points().cRoleLevelBox->object->GetAllBelow<RoleLevelHead>().size(); };
    const size_t roles = levelsForSale();
    TeamDataManager::me->dic_TeamDataOtherMode["season"].pop_back();
    Run(3);
    CHECK(levelsForSale() == roles - 1);
}

TEST_CASE_FIXTURE(WholeBattle, "who returns to the lobby waits for coins and tasks that are on their way")
{
    StartBattle();
    const auto waitsForTasks = [] { return engine::World::Find("waitBuyPannle")->IsActive(); };
    SaveManager::b_upCoinDoing = SaveManager::me->overTaskDoing = true;
    IdleModeManager::me->BtnReturnToLobby();
    Run(0.5f);
    CHECK(UIManager::openWait);
    CHECK(waitsForTasks());
    SaveManager::b_upCoinDoing = SaveManager::me->overTaskDoing = false;
    Run(0.5f);
    CHECK_FALSE(UIManager::openWait);
    CHECK_FALSE(waitsForTasks());
}

TEST_CASE_FIXTURE(WholeBattle, "the lessons bring two pairs of roles that are in the team")
{
    constexpr int venom = 10, chaingun = 16;
    SaveManager::me->AddRole(venom);
    SaveManager::me->dic_levelOpen.clear();
    IdleModeManager::me->BtnGoBattle();
    REQUIRE(RunUntil([] { return bool(FirstStageGuide::me); }, 20));
    TeamDataManager::me->DataRplace_ChangeTeam(venom, chaingun);  // in the lobby, while the battle waits
    FirstStageGuide& lessons = *FirstStageGuide::me;
    std::vector<int> summoned, merged;
    for (int i = 0; i < 4; ++i) summoned.push_back(lessons.GetRoleID());
    for (int i = 0; i < 2; ++i) merged.push_back(lessons.GetMergeRoleID());
    for (const int line : {summoned[0], summoned[1], merged[0], merged[1]}) CHECK(TeamDataManager::me->B_InTeam(line));
    CHECK(summoned[0] == summoned[2]);
    CHECK(summoned[1] == summoned[3]);
    CHECK(summoned[0] != summoned[1]);
    CHECK(merged[0] != merged[1]);
}

TEST_CASE_FIXTURE(WholeBattle, "a base that falls during the lessons ends them")
{
    SaveManager::me->dic_levelOpen.clear();
    IdleModeManager::me->BtnGoBattle();
    REQUIRE(RunUntil([] { return bool(FirstStageGuide::me); }, 20));
    Run(1);
    SupplyHome::me->SetDamage(1e6f);
    Run(3);
    CHECK_FALSE(FirstStageGuide::me);
    CHECK(ResultTitle() == "Defeat");
}

TEST_CASE_FIXTURE(WholeBattle, "a battle begun anew carries nothing over from the last")
{
    GameManager& field = *GameManager::gameManager;
    bool b_ended = false;
    SUBCASE("while that one runs") {}
    SUBCASE("after it has ended behind the lobby") { b_ended = true; }

    StartBattle();
    const EnemyAI& fallen = *Enemies().at(0);
    Place(bulwark, "x=0");
    const int shooter = TeamDataManager::SeasonTeam().front();
    const auto b_damageShown = [] {
        const auto heads = engine::World::FindFirst<cRoleLevelBox>()->object->GetAllBelow<RoleLevelHead>();
        return std::ranges::any_of(heads, [](const auto& head) { return head->tx_damage->text == "100%"; });
    };
    Dashboard::SaveStatData_Damage(shooter, 100);
    Run(3);
    CHECK(b_damageShown());
    IdleModeManager::me->BtnReturnToLobby();
    field.uI_WaveTip->InitBossSlider(5000);
    Points().cSelectRandomUp->ShowRoleUpSelect();
    field.CreatEnmey(
        {._enemyLine = 1, .frmEnemyPos = fallen.object->Position(), .waypoints = fallen.waypoints, ._count = 9});
    if (b_ended) SupplyHome::me->SetDamage(1000);
    Run(0.2f);
    kCreatRandomRoleManager::AC_GetFrmEneyDead(EnemyType::Boss, 3, true);
    field.skillButtons.at(0)->AddCountAndAction(1);
    KillAll();
    Run(0.7f);
    for (const auto& enemy : Enemies()) enemy->SetSlow(0.01f, 60, true);  // frozen

    IdleModeManager::me->BtnGoBattle();
    if (IdleModeManager::b_clearEnmyDoing) Dashboard::SaveStatData_Damage(shooter, 100);  // by a last shot
    REQUIRE(RunUntil([] { return !IdleModeManager::b_clearEnmyDoing; }, 1));
    CHECK_FALSE(b_damageShown());
    Run(1);
    CHECK_FALSE(engine::World::FindFirst<EnemyAI>());
    REQUIRE(RunUntil([] { return EnemyOpen::_enemyLife > 0; }, 8));
    CHECK(Enemies().at(0)->model->Get<engine::Animator>()->GetFloat("CSpeed") == 1);  // it moves its legs
    const auto blood = [](const engine::Object& bars) { return bars.Find("blood")->Get<engine::Image>()->sprite; };
    CHECK(blood(*field.bloodBox) == blood(*field.hpSlider));  // that of the fallen had changed
    CHECK_FALSE(SaveManager::gamePause);
    CHECK_FALSE(field.victoryPanel->IsActive());
    CHECK_FALSE(Points().cSelectRandomUp->B_IsOpen());
    CHECK_FALSE(engine::World::Find("box_bossSlider")->IsActive());
    CHECK_FALSE(Points().B_CanPay(7));
    field.skillButtons.at(0)->OnPointerUp();
    Points().CreatRadomRole();
    Run(0.5f);
    CHECK(GameManager::list_inBattleTanks.size() == 1);
    CHECK((Slot("x=0").tankAI || Slot("P=0").tankAI));
}

TEST_CASE("a last shot leaves nothing on the field of the next battle")
{
    constexpr int miner = 6, mortar = 13;
    WholeBattle world({{.count = 40, .hpUp = 1000}});
    world.StartBattle();
    world.Place(mortar, "P=0");
    REQUIRE(world.RunUntil([] {
        const Ref<BulletAI> shot = engine::World::FindFirst<BulletAI>();
        return shot && shot->in_triggerID > 0;  // its crater
    }));
    IdleModeManager::me->BtnReturnToLobby();
    IdleModeManager::me->BtnGoBattle();
    const TankAI& last = world.Place(miner, "P=1");  // roles still fight
    GameManager::CreatSkeleton(1, 1, last);
    GameManager::gameManager->SetMine("Skill_Mine", last)->object->SetPosition({0, 0, 99});  // no enemy steps on it
    REQUIRE(world.RunUntil([] { return !IdleModeManager::b_clearEnmyDoing; }, 5));
    CHECK_FALSE(engine::World::FindFirst<EffectSetRangeDamage>());
    CHECK_FALSE(engine::World::FindFirst<RobotAI>());
    CHECK_FALSE(engine::World::FindFirst<Mine>());
}

TEST_CASE_FIXTURE(WholeBattle, "the pause and a minimised window stop enemies and roles, the settings do not")
{
    StartBattle();
    EnemyAI& enemy = *Enemies().at(0);
    enemy._hp = enemy._allhp = 1e6f;
    for (const char* slot : {"P=0", "P=3"}) Place(gunner, slot);
    REQUIRE(RunUntil([&] { return enemy._hp < enemy._allhp; }, 60));
    const auto goesOn = [&] {
        Run(1.5f);  // shots that are under way
        const float hp = enemy._hp;
        const engine::Vec3 place = enemy.object->Position();
        Run(4);
        CHECK((enemy._hp < hp) == (enemy.object->Position() != place));
        return enemy._hp < hp;
    };

    TankAI& role = *Slot("P=0").tankAI;
    const Ref<engine::Object> glow = role.CreatEffect("EF_buff_ChongNQ", 1, *role.object);
    const auto minimised = [] {
        engine::World::TellPause(true);
        engine::World::TellPause(false);
    };
    SettingPanel::me->OpenPausePannel();
    minimised();
    CHECK_FALSE(UIManager::uiManager->IsOpen(*SettingPanel::me->object));
    CHECK_FALSE(goesOn());
    CHECK(glow->IsActive());
    SettingPanel::me->ClosePausePannel();

    IdleModeManager::me->BtnReturnToLobby();
    minimised();
    IdleModeManager::me->BtnReturnToBattle();
    CHECK_FALSE(UIManager::uiManager->IsOpen(*SettingPanel::me->object));

    engine::World::TellPause(true);
    CHECK(UIManager::uiManager->IsOpen(*SettingPanel::me->object));
    CHECK_FALSE(goesOn());
    engine::World::TellPause(false);
    CHECK(goesOn());
    CHECK_FALSE(glow->IsActive());
}

namespace {

struct OnTheField {
    float damage, pace, crit, range, baseHp, enemyHp;
};

// Of a gunner, the base and the first enemy, after one change before the battle and one in it.
OnTheField Measured(void (*before)(SaveManager&), void (*inBattle)(), float waveHpUp)
{
    WholeBattle world({{.hpUp = waveHpUp}});
    TeamDataManager::me->dic_TeamDataOtherMode["season"] = {WholeBattle::gunner};
    if (before) before(*SaveManager::me);
    world.StartBattle();
    const float enemyHp = world.Enemies().at(0)->_allhp;
    const TankAI& role = world.Place(WholeBattle::gunner, "P=0");
    if (inBattle) inBattle();
    return {role.GetAllDamage(), role._upRatetimeP_Get,  role._crit_Get,
            role._radiusSave,    SupplyHome::me->_allhp, enemyHp};
}

void PickLevels()
{
    Points().cSelectRandomUp->ShowRoleUpSelect();
    WholeBattle::TakePick();
}

void PickHeavyRounds()
{
    SaveManager::me->dataTankM.asset->Table.Rows[WholeBattle::gunner].talent3Select1s = "1";
    Points().cSelectRandomUp->cRandomTalentSkill->ShowRandomSkill(WholeBattle::gunner);
    WholeBattle::TakePick();
}

}  // namespace

TEST_CASE("growth, picks and the strength of stage and wave reach the field")
{
    const struct {
        std::string source;
        std::vector<float OnTheField::*> raised;
        void (*before)(SaveManager&) = nullptr;
        void (*inBattle)() = nullptr;
        float waveHpUp = 0;
    } cases[] = {
        {"role level", {&OnTheField::damage}, [](SaveManager& save) { save.dic_ChKey_Level[WholeBattle::gunner] = 4; }},
        {"first technology",
         {&OnTheField::damage, &OnTheField::pace},
         [](SaveManager& save) {
             save.dic_TechnologyActiveLine_child = {{0, 1}};
         }},
        {"more technology",
         {&OnTheField::damage, &OnTheField::pace, &OnTheField::crit, &OnTheField::range, &OnTheField::baseHp},
         [](SaveManager& save) {
             save.dic_TechnologyActiveLine_child = {{1, 2}};
         }},
        {"book",
         {&OnTheField::damage},
         [](SaveManager& save) {
             for (int line = 0; line < 5; ++line)
                 save.dicHandBook_Type_Line_QIDOrStatus["role"][line].fill(Rules::awakened);
         }},
        {"level pick", {&OnTheField::damage}, nullptr, PickLevels},
        {"talent pick", {&OnTheField::damage}, nullptr, PickHeavyRounds},
        {"stage", {&OnTheField::enemyHp}, [](SaveManager& save) { save._xunhuanSelectBattleLine = 9; }},
        {"wave", {&OnTheField::enemyHp}, nullptr, nullptr, 0.5f},
    };
    const OnTheField plain = Measured(nullptr, nullptr, 0);
    for (const auto& c : cases) {
        CAPTURE(c.source);
        const OnTheField changed = Measured(c.before, c.inBattle, c.waveHpUp);
        for (const auto value : {&OnTheField::damage, &OnTheField::pace, &OnTheField::crit, &OnTheField::range,
                                 &OnTheField::baseHp, &OnTheField::enemyHp})
            CHECK((changed.*value > plain.*value) == (std::ranges::count(c.raised, value) > 0));
    }
}

// What happened to everybody, as precisely as numbers can be written.
static std::string BattleReport()
{
    WholeBattle world({{.wave = 0, .count = 8}, {.wave = 1, .count = 10, .enemyLines = "1|1|1", .route = 9}});
    world.StartBattle();
    std::string report;
    for (int i = 0; i < 60; ++i) {
        Points().CreatRadomRole();
        world.TakePick();
        world.Run(1);
        for (const Ref<EnemyAI>& enemy : world.Enemies())
            report += engine::PrintNumber(enemy->_hp) + "@" + engine::PrintNumber(enemy->object->Position().x) + " ";
        for (const Ref<TankAI>& tank : GameManager::list_inBattleTanks)
            report += std::to_string(tank->chKey) + "*" + std::to_string(tank->_battleStar) + " ";
    }
    return report;
}

TEST_CASE("the same chance brings the same battle, hit by hit")
{
    const std::string first = BattleReport();
    CHECK(first.size() > 1000);
    CHECK(BattleReport() == first);
}

// ==== waves

TEST_CASE("groups of a wave come one by one, in their time and on their route")
{
    ExpectTrouble("_unknown");
    WholeBattle world({{.wave = 0, .count = 2},
                       {.wave = 0, .count = 1, .delay = 4, .route = 1},
                       {.wave = 1, .count = 1, .delay = 10},
                       {.wave = 2, .count = 2, .enemyLines = "2"},      // there is no such model
                       {.wave = 3, .count = 1, .enemyLines = "1|2"}});  // the last kind never comes
    SaveManager::me->dataEnemyM.asset->Table.Rows[2].prefab += "_unknown";
    world.StartBattle();
    CHECK(world.Enemies().size() == 1);
    world.Run(0.6f);
    CHECK(world.Enemies().size() == 2);
    world.Run(4 * 2.3f - 1);
    CHECK(world.Enemies().size() == 2);
    world.Run(1);
    REQUIRE(world.Enemies().size() == 3);
    CHECK(std::ranges::equal(world.Enemies()[2]->waypoints, GetWaypointManager::me->GetOne(1)));

    world.KillAll();
    world.Run(0.2f);  // an empty field does not wait
    CHECK(EnemyOpen::me->_waveNow == 1);
    CHECK(world.Enemies().size() == 1);
    world.KillAll();
    world.Run(1);
    CHECK(EnemyOpen::me->_waveNow == 3);
    CHECK(world.Enemies().size() == 1);
}

TEST_CASE_FIXTURE(WholeBattle, "a group can drop onto the middle of its route")
{
    const auto plan = UIManager::GetLevelWaveData(SaveManager::me->dataLevelXunHuan[0].waveDataChild);
    plan.asset->Table.Rows[0]._climboutRouteID = 2;
    StartBattle();
    REQUIRE(RunUntil([] { return !Enemies().empty(); }, 5));
    CHECK(Enemies()[0]->_index >= 2);
}

TEST_CASE_FIXTURE(WholeBattle, "enemies that others call hold the wave open")
{
    StartBattle();
    const Ref<EnemyAI> caller = Enemies().at(0);
    GameManager::gameManager->CreatEnmey({._enemyLine = 1,
                                          .frmEnemyPos = caller->object->Position(),
                                          .waypoints = caller->waypoints,
                                          ._index = 1,
                                          ._count = 2});
    Run(1);
    CHECK(Enemies().size() == 3);
    caller->SetDamage(1e9f, nullptr, HitType::normal);
    Run(1);
    CHECK(EnemyOpen::me->_waveNow == 0);
    KillAll();
    Run(0.1f);
    CHECK(EnemyOpen::me->_waveNow == 1);
}

// ==== slots and roles

TEST_CASE("ice reaches everybody, though it kills some who fall apart")
{
    const int slime = 17, count = 8;
    WholeBattle battle({{.count = count, .enemyLines = std::to_string(slime)}});
    battle.StartBattle();
    REQUIRE(battle.RunUntil([&] { return battle.Enemies().size() == count; }));
    const std::vector<Ref<EnemyAI>> slimes = battle.Enemies();
    for (const int marked : {0, 1}) slimes[marked]->Call_DeBuff_KaiTangYJ(1e9f, 60);
    auto& all = GameManager::gameManager->allEnemys;
    all.shrink_to_fit();
    GameManager::gameManager->skillButtons.at(int(PlayerSkill::freeze))->OnPointerUp();
    CHECK(all.size() > count);
    for (const Ref<EnemyAI>& enemy : slimes) CHECK((enemy->b_iAmDead || enemy->b_freezStart));
}

TEST_CASE_FIXTURE(WholeBattle, "a summon is paid when there is room for the role")
{
    StartBattle();
    GameManager& field = *GameManager::gameManager;
    const int bench = int(MapCubeParent::SlotsOf(*MapCubeParent::me->tableMapCubeParent).size());
    for (int i = 0; i < bench; ++i) CHECK(field.CreatNewRoleToPlace(gunner));
    CHECK_FALSE(field.CreatNewRoleToPlace(gunner));
    CHECK(field.CreatNewRoleToPlace(bulwark));
    Run(0.5f);
    CHECK(GameManager::list_inBattleTanks.size() == bench + 1);
    CHECK(Slot("x=0").tankAI->chKey == bulwark);
    CHECK(Slot("P=2").tankAI->chKey == gunner);

    // A summon and a boss core call whoever has room.
    TeamDataManager::me->dic_TeamDataOtherMode["season"] = {gunner, bulwark};
    for (int i = 0; i < 3; ++i) Points().CreatRadomRole();
    CHECK(Points().B_CanPay(3));
    CHECK_FALSE(Points().B_CanPay(4));
    SkillButton& core = *field.skillButtons[int(PlayerSkill::callRole)];
    core.AddCountAndAction(3);
    Run(3);
    for (int i = 0; i < 3; ++i) core.OnPointerUp();
    CHECK_FALSE(core.B_IsReady());

    TeamDataManager::me->dic_TeamDataOtherMode["season"] = {gunner};
    Points().CreatRadomRole();
    CHECK(Points().B_CanPay(3));
    TeamDataManager::me->dic_TeamDataOtherMode["season"] = {};
    Points().CreatRadomRole();
    CHECK(Points().B_CanPay(3));
}

TEST_CASE_FIXTURE(WholeBattle, "a dropped role moves, changes places, merges or stays")
{
    StartBattle();
    GameManager& field = *GameManager::gameManager;
    const int medic = 3;
    TeamDataManager::me->dic_TeamDataOtherMode["season"] = {medic};

    const struct {
        const char* what;
        int line, star;
        const char* target;
        int otherLine, otherStar;  // -1: nobody is there
        int lineThere, starThere, lineBehind;
        int paid;
    } cases[] = {
        {"move", gunner, 0, "P=1", -1, 0, gunner, 0, -1, 1},
        {"a shooter has no place on the battlefield", gunner, 0, "x=0", -1, 0, -1, 0, gunner, 0},
        {"nobody stands on the road", bulwark, 0, "N=0", -1, 0, -1, 0, bulwark, 0},
        {"other roles change places", gunner, 1, "P=1", bulwark, 1, gunner, 1, bulwark, 1},
        {"other stars too", gunner, 1, "P=1", gunner, 2, gunner, 1, gunner, 1},
        {"alike: merge", gunner, 4, "P=1", gunner, 4, medic, 5, -1, 0},
        {"five stars are the most", gunner, 5, "P=1", bulwark, 5, bulwark, 5, gunner, 0},
    };
    for (const auto& c : cases) {
        CAPTURE(c.what);
        field.AllTankDown();
        kCreatRandomRoleManager::AC_InitSet();
        MapCube &from = Slot("P=0"), &target = Slot(c.target);
        field.CreatOneTank(c.line, from, c.star);
        if (c.otherLine >= 0) field.CreatOneTank(c.otherLine, target, c.otherStar);
        Run(0.5f);
        field.PlaceTank(target, *from.tankButton);
        Run(0.5f);

        CHECK((target.tankAI ? target.tankAI->chKey : -1) == c.lineThere);
        if (target.tankAI) CHECK(target.tankAI->_battleStar == c.starThere);
        if (target.tankAI) CHECK(target.tankAI->object->Position() == target.object->Position());
        CHECK((from.tankAI ? from.tankAI->chKey : -1) == c.lineBehind);
        CHECK(Points().B_CanPay(6) == (c.paid == 0));
    }
}

TEST_CASE_FIXTURE(WholeBattle, "a role that changes places fights on as its new one asks")
{
    StartBattle();
    EnemyAI& enemy = *Enemies().at(0);
    enemy._hp = enemy._allhp = 1e6f;
    enemy._speed = 0;
    const Ref<TankAI> roles[] = {Place(bulwark, "P=0"), Place(bulwark, "x=1", 5)};
    for (const Ref<TankAI>& role : roles) role->_hp = role->_allhp / 2;
    const auto barHeight = [](const TankAI& role) { return role.object->Find("hpPosition")->LocalPosition().y; };
    CHECK(barHeight(*roles[1]) > barHeight(*roles[0]) + 1);  // it is larger
    const auto barOf = [](const TankAI& role) { return role.hpSlider->object->Child(0)->LocalScale().x; };

    for (const auto& [onRoad, onBench] : {std::pair(roles[1], roles[0]), std::pair(roles[0], roles[1])}) {
        if (onRoad == roles[0]) GameManager::gameManager->PlaceTank(Slot("x=1"), *onRoad->myHeadBtn);
        CHECK(barOf(*onRoad) == 1);
        CHECK(barOf(*onBench) == 0);
        CHECK(onRoad->_hp <= onRoad->_allhp / 2);
        for (const Ref<TankAI>& role : {onRoad, onBench}) {
            const engine::Vec3 slot = role->myMapCube->object->Position();
            enemy.object->SetPosition(slot + engine::Vec3(0, 0, 9));
            Run(1.5f);
            CHECK((role->object->Position() != slot) == (role == onRoad));
        }
    }

    const int around = roles[0]->object->ChildCount();
    roles[0]->Call_DeBuff_LoseEye(1, 9);
    CHECK(roles[0]->object->ChildCount() == around + 1);  // the fog goes along
    roles[0]->Call_DeBuff_Frezz(9, false);
    const ObjectRef ice = roles[0]->object->FindChild("ef_hit_bossice (Copy)");
    REQUIRE(ice);  // so does the ice, until it thaws
    roles[0]->CleanDeBuff();
    Run(0.1f);
    CHECK_FALSE(ice->IsActive());

    GameManager::gameManager->CallTankLevelUpEffect(bulwark);
    GameManager::gameManager->PlaceTank(Slot("x=2"), *roles[1]->myHeadBtn);
    Run(0.1f);
    CHECK(roles[1]->ts_levelUpMark->Anchored() == roles[1]->ts_myLevelMark->Anchored());  // and so do its marks
}

TEST_CASE_FIXTURE(WholeBattle, "a fallen role stands up again; a removed one leaves its slot to others")
{
    StartBattle();
    GameManager& field = *GameManager::gameManager;
    MapCube& slot = Slot("x=0");
    TeamDataManager::me->dic_TeamDataOtherMode["season"] = {bulwark};
    field.CreatOneTank(bulwark, slot, 2);
    Run(0.5f);
    const Ref<TankAI> tank = slot.tankAI;
    const float damage = tank->GetAllDamage();
    const auto isGrey = [&] {
        return tank->model->GetBelow<engine::MeshRenderer>()->OwnMaterial().GetFloat("_EffectIntensity") > 0;
    };
    tank->SetDamage(1e9f, false, 100, false);
    CHECK(isGrey());
    CHECK(GameManager::list_inBattleTanks.empty());
    Points().cSelectRandomUp->ShowRoleUpSelect();
    CHECK(Points().cSelectRandomUp->heads[0]->tx_zhanliInt->text == "900");
    TakePick();  // which reaches it as it lies there
    Run(0.1f);
    CHECK(tank->GetAllDamage() > damage);
    CHECK(GameManager::list_inBattleTanks.size() == 1);
    CHECK(tank->_hp == tank->_allhp);
    CHECK_FALSE(isGrey());
    CHECK(tank->_battleStar == 2);

    slot.RemoveTank();
    Run(0.1f);
    CHECK_FALSE(tank);
    CHECK(slot.B_TankisNULL());
    CHECK(field.mapCubeList.empty());
}

// ==== points, levels and picks

TEST_CASE_FIXTURE(WholeBattle, "kills bring points one by one and a pick with each level")
{
    StartBattle();
    for (int i = 0; i < 6; ++i) Points().MinusCount();
    const auto report = [](EnemyType type, bool b_boss) {
        kCreatRandomRoleManager::AC_GetFrmEneyDead(type, 1, b_boss);
    };
    for (int kill = 0; kill < 7; ++kill) report(EnemyType::NormalII, false);  // 21 points, 7 experience of 10
    Run(1.9f);
    CHECK_FALSE(Points().B_CanHaveOne());
    Run(2);
    CHECK(Points().B_CanHaveOne());
    CHECK_FALSE(SaveManager::gamePause);

    report(EnemyType::Boss, true);
    Run(4.8f);
    CHECK_FALSE(SaveManager::gamePause);
    Run(0.4f);
    CHECK(SaveManager::gamePause);
    TakePick();
    CHECK_FALSE(SaveManager::gamePause);
    int levels = 0;
    for (const auto& [line, level] : SaveManager::me->dic_ChKey_BattleLevel) levels += level - 1;
    CHECK(levels == 2);

    const std::string& shown = Points().object->Find("tx_level")->Get<engine::Text>()->text;
    CHECK(shown == "2");
    StartBattle();
    CHECK(shown == "1");
}

TEST_CASE("a fallen enemy pays its points once")
{
    WholeBattle world({{.count = 2}});  // the other one keeps the wave open
    world.StartBattle();
    world.Run(5);
    const int before = Points().Points();
    const int worth = kCreatRandomRoleManager::_EnemyTypeToCPoint(world.Enemies().at(0)->enemyType);
    REQUIRE(worth > 0);
    world.Enemies().at(0)->SetDamage(1e9f, nullptr, HitType::normal);
    world.Run(5);
    CHECK(Points().Points() == before + worth);
}

TEST_CASE_FIXTURE(WholeBattle, "shots hurt a boss")
{
    SaveManager::me->dataEnemyM.asset->Table.Rows[1].type = EnemyType::Boss;
    StartBattle();
    const EnemyAI& boss = *Enemies().at(0);
    REQUIRE(boss.thisIsBoss);
    for (const char* slot : {"P=0", "P=3"}) Place(gunner, slot);
    CHECK(RunUntil([&] { return boss._hp < boss._allhp; }, 60));
}

TEST_CASE_FIXTURE(WholeBattle, "who goes on buying levels at one place buys them for one role")
{
    StartBattle();
    const std::vector<int> team = TeamDataManager::SeasonTeam();
    const cRoleLevelBox& box = *Points().cRoleLevelBox;
    const auto first = [&] { return box.object->GetAllBelow<RoleLevelHead>().front(); };
    Dashboard::SaveStatData_Damage(team[2], 100);
    Run(1);
    const auto best = first();
    best->Get<engine::Button>()->Press();
    Dashboard::SaveStatData_Damage(team[1], 1000);
    Run(3);
    CHECK(first() == best);
    SaveManager::gamePause = true;  // as while a talent is picked
    Run(20);
    CHECK(first() == best);
    SaveManager::gamePause = false;
    CHECK(RunUntil([&] { return first() != best; }, 9));
}

TEST_CASE_FIXTURE(WholeBattle, "every ten battle levels bring a talent")
{
    ExpectTrouble("池子不够用");
    StartBattle();
    SaveManager& save = *SaveManager::me;
    TeamDataManager::me->dic_TeamDataOtherMode["season"] = {1};
    save.dic_ChKey_BattleLevel[1] = 8;
    Points().cSelectRandomUp->ShowRoleUpSelect();
    TakePick();
    CHECK(save.dic_ChKey_BattleLevel[1] == 10);
    CHECK(SaveManager::gamePause);
    CHECK(save.dic_ChKey_BattleSkill[1].empty());
    TakePick();
    CHECK(save.dic_ChKey_BattleSkill[1].size() == 1);
    CHECK_FALSE(SaveManager::gamePause);
    for (int i = 0; i < 7; ++i) {
        Points().cSelectRandomUp->cRandomTalentSkill->ShowRandomSkill(1);
        TakePick();
    }
    const std::vector<int>& taken = save.dic_ChKey_BattleSkill[1];
    CHECK(std::set(taken.begin(), taken.end()).size() == 8);  // none twice

    Points().cRoleLevelBox->BtnSelecMe(1);  // none is for sale while the field is empty
    CHECK(save.dic_ChKey_BattleLevel[1] == 10);
    Place(gunner, "P=0");
    Points().cRoleLevelBox->BtnSelecMe(1);
    CHECK(save.dic_ChKey_BattleLevel[1] == 11);
    CHECK_FALSE(Points().B_CanPay(5));
    GameManager::gameManager->CallTankLevelUpEffect(gunner);  // a second one at once takes the first one's place
    Run(0.1f);
    CHECK(std::ranges::count_if(GameManager::gameManager->box_tankLevelMark->Children(),
                                [](const engine::Object* mark) { return mark->GetName() == "ts_myStarMark (Copy)"; }) ==
          1);
    save.dic_ChKey_BattleLevel[1] = 30;
    Points().cRoleLevelBox->BtnSelecMe(1);
    CHECK(Points().B_CanPay(4));
    Points().cSelectRandomUp->ShowRoleUpSelect();  // nobody is left to choose from
    CHECK_FALSE(SaveManager::gamePause);
}

TEST_CASE_FIXTURE(WholeBattle, "both picks draw anew for an ad, three times in a battle")
{
    StartBattle();
    SkipAds();
    cSelectRandomUp& roles = *Points().cSelectRandomUp;
    roles.ShowRoleUpSelect();
    roles.cRandomTalentSkill->ShowRandomSkill(gunner);
    for (const ObjectRef& pick : {roles.object, roles.cRandomTalentSkill->object}) {
        for (int i = 0; i < 4; ++i) pick->Need<engine::Button>("btn_AD").Press();
        CHECK(pick->Need<engine::Text>("tx_ADCount").text == "3/3");
    }
    int offers = 0;
    for (const auto& [line, count] : kCreatRandomRoleManager::selectionCount) offers += count;
    CHECK(offers == 4 * 3);

    for (const int line : TeamDataManager::SeasonTeam())
        if (line != gunner) SaveManager::me->dic_ChKey_BattleLevel[line] = kCreatRandomRoleManager::_baseMaxRoleLevel;
    roles.ShowRoleUpSelect();
    CHECK_FALSE(roles.object->Find("btn_AD")->IsActive());  // nobody else is left to draw
}

TEST_CASE_FIXTURE(WholeBattle, "a pick that waited behind the lobby offers nobody who has left the team")
{
    StartBattle();
    IdleModeManager::me->BtnReturnToLobby();
    Points().cSelectRandomUp->ShowRoleUpSelect();
    std::vector<int>& team = TeamDataManager::me->dic_TeamDataOtherMode["season"];
    const std::vector<int> before = std::exchange(team, {2, 3, 4, 6, 7, 9});
    IdleModeManager::me->BtnReturnToBattle();
    for (const int line : before) Points().cSelectRandomUp->SelectOne(line);  // none of them is there to be taken
    CHECK(Points().cSelectRandomUp->B_IsOpen());
}

TEST_CASE("roles that were offered often come less often")
{
    engine::World::Reset();
    kCreatRandomRoleManager::selectionCount = {{1, 9}};
    kCreatRandomRoleManager::positionHistory = {{1, {{0, 9}}}};
    int first = 0;
    for (int i = 0; i < 1000; ++i) {
        auto counts = kCreatRandomRoleManager::selectionCount;
        auto places = kCreatRandomRoleManager::positionHistory;
        first += cSelectRandomUp::GetWeightedRandomSelection({1, 2, 3, 4}, 3).front() == 1;
        kCreatRandomRoleManager::selectionCount = counts;
        kCreatRandomRoleManager::positionHistory = places;
    }
    CHECK(first < 20);  // 1 in 300
    CHECK(cSelectRandomUp::GetWeightedRandomSelection({1, 2}, 3).size() == 2);
}
