#include "battle/LevelData.h"
#include "battle/battle_fixture.h"
#include "battle/hud/Dashboard.h"
#include "battle/hud/TextBloodManager.h"
#include "battle/hud/UI_StatData.h"
#include "battle/hud/UI_TankAttShow.h"
#include "battle/picks/SkillButton.h"
#include "content/BattlePool.h"
#include "engine/drawing/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Groups.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

using namespace MyGame;
using engine::Button;
using engine::Object;
using engine::Ref;
using engine::Text;

static Object& Named(const char* name) { return *engine::World::Find(name); }
static const std::string& TextOf(const Object& object) { return object.GetBelow<Text>(true)->text; }
static const Text& TextIn(const Object& panel, const char* name) { return *panel.Find(name)->Get<Text>(); }

TEST_CASE("the shares of damage belong to roles, not to nobody")
{
    Dashboard::ClearData();
    CHECK(Dashboard::ShareText(1) == "0%");
    Dashboard::SaveStatData_Damage(1, 100);
    Dashboard::SaveStatData_Damage(2, 300);
    Dashboard::SaveStatData_Damage(-1, 5000);
    CHECK(Dashboard::ShareText(2) == "75%");
    CHECK(Dashboard::ShareText(3) == "0%");

    std::vector<int> roles{3, 1, 2};
    Dashboard::Sort(roles);
    CHECK(roles == std::vector{2, 1, 3});

    for (int i = 0; i < 3; ++i) Dashboard::SaveStatData_Damage(1, 2'000'000'000);
    CHECK(Dashboard::ShareText(1) == "100%");
    Dashboard::ClearData();
}

TEST_CASE_FIXTURE(WholeBattle, "the result counts rewards by waves, and doubles them for an ad")
{
    StartBattle();
    SaveManager::me->getLevelItems = {{"5|100", 100}, {"20|50|888", 50}, {"1|1300", 1300}};
    const Object &first = Named("item_0"), &second = Named("item_1"), &third = Named("item_2");
    const auto show = [&](int waves) {
        EnemyOpen::me->_waveOver = waves;
        GameManager::_victoryID = 0;
        GameManager::gameManager->VictorySet();
        Run(0.5f);
    };

    show(0);
    CHECK(TextOf(*first.Child(2)) == "0");
    CHECK(first.Need<engine::Image>("icon").look == engine::UiLook::grey);
    CHECK_FALSE(Named("btn_lookAD").Get<Button>()->IsEnabled());

    show(12);
    CHECK(TextOf(*first.Child(2)) == "39");
    CHECK(first.Need<engine::Image>("icon").look == engine::UiLook::normal);
    CHECK(TextOf(*second.Child(2)) == "503");
    CHECK_FALSE(third.IsActive());  // only for the first clear
    CHECK(Named("btn_lookAD").Get<Button>()->IsEnabled());

    Settle();
    const int gold = SaveManager::me->Stock(Item::gold);
    SkipAds();
    Named("btn_lookAD").Get<Button>()->Press();
    Run(1);
    Settle();
    CHECK(SaveManager::me->Stock(Item::gold) > gold);
    constexpr int watchAds = 5;
    CHECK(SaveManager::me->dic_taskDailyLine_overCount[watchAds] == 1);
    CHECK(TextOf(*first.Child(2)) == "78");
    CHECK(TextOf(*second.Child(2)) == "1K");
    CHECK_FALSE(Named("btn_lookAD").Get<Button>()->IsEnabled());

    for (const bool b_first : {true, false}) {
        LevelData::b_firstLevel = b_first;
        show(EnemyOpen::waveCount);
        CHECK(third.IsActive() == b_first);
    }

    const Object &result = *GameManager::gameManager->victoryPanel, &rewards = *result.Find("iconGrid");
    for (Object* slot : rewards.Children()) slot->SetActive(true);
    CHECK(rewards.Get<engine::VerticalGroup>()->PreferredSize().x <= result.Find("slider_progress")->Size().x);
}

TEST_CASE_FIXTURE(WholeBattle, "a result waits for the backend's list where the mode says so")
{
    StartBattle();
    SaveManager::me->b_levelHavePerItem = SaveManager::saveLevelDataDoing = true;
    GameManager::gameManager->VictorySet();
    Run(1);
    CHECK_FALSE(GameManager::gameManager->victoryPanel->IsActive());

    EnemyOpen::me->_waveOver = EnemyOpen::waveCount;
    SaveManager::me->serverBackLevelItemArr = {{Item::gold, 30}, {Item::gold, 12}};
    SaveManager::saveLevelDataDoing = false;
    Run(0.2f);
    CHECK(TextIn(*GameManager::gameManager->victoryPanel, "count").text == "42");
    CHECK_FALSE(UIManager::openWait);
}

TEST_CASE_FIXTURE(WholeBattle, "the board ranks all roles, the statistics those of the team")
{
    StartBattle();
    TeamDataManager::me->dic_TeamDataOtherMode["season"] = {bulwark, gunner};
    const Object& board = *Dashboard::me->object->Find("box");
    Run(2.5f);
    const float empty = board.Size().y;
    Dashboard::SaveStatData_Damage(gunner, 100);
    Dashboard::SaveStatData_Damage(20, 300);
    CHECK(Dashboard::_GetFirstDmgRole() == 20);

    Named("btn_dashboard").Get<Button>()->Press();
    Run(0.2f);
    REQUIRE(UIManager::uiManager->IsOpen(*Dashboard::me->object));
    Dashboard::me->BtnPage_Next();
    for (const auto& [rank, share] : {std::pair{"rank1", "75%"}, {"rank2", "25%"}, {"rank3", "0%"}})
        CHECK(TextIn(*Dashboard::me->object->Find(rank), "tx_vaule").text == share);
    CHECK(board.Size().y > empty);
    Dashboard::me->BtnOFFDashBoard();
    CHECK(engine::TimeScale() == doctest::Approx(2.3));

    GameManager::gameManager->BtnCallStatDataPannel();
    const Object& rows =
        *GameManager::gameManager->MainCanvas(BattleCanvas::panels).object->Find("uI_StatDataChildrens");
    CHECK(TextIn(*rows.Child(0), "tx_damage").text == "25%");
    CHECK_FALSE(rows.Child(2)->IsActive());
    Dashboard::SaveStatData_Damage(gunner, 400);
    Run(2.5f);
    CHECK(TextIn(*rows.Child(0), "tx_damage").text == "62.5%");  // it counts on while it is read
    Object& statistics = *rows.GetInParents<UI_StatData>()->object;
    for (const char* panel : {"battleSettings", "pausePannle", "dashboard"})
        CHECK(Named(panel).Need<engine::Image>("BG").colour == statistics.Need<engine::Image>("BG").colour);
    statistics.Need<Button>("btn_close").Press();
    CHECK_FALSE(UIManager::uiManager->IsOpen(statistics));
}

TEST_CASE_FIXTURE(WholeBattle, "the panel of a role shows what has grown in green")
{
    StartBattle();
    GameManager& field = *GameManager::gameManager;
    TankAI& gunner = [&]() -> TankAI& {
        field.CreatOneTank(1, Slot("P=0"), 0);
        Run(0.5f);
        return *Slot("P=0").tankAI;
    }();
    field.touchMapCube = Slot("P=0");
    field.ShowUpgradePanel();

    const Object& panel = Named("upgradeTankPanel");
    const auto &damage = TextIn(panel, "att_damageWL"), &interval = TextIn(panel, "att_rateTime");
    CHECK(damage.object->IsActive());
    CHECK_FALSE(panel.Find("row_damageYS")->IsActive());
    const engine::Colour plain;
    for (int level = 0; level < 3; ++level) {  // what is its own is not green, however it is rounded
        CHECK(damage.colour == plain);
        kCreatRandomRoleManager::me->cSelectRandomUp->LevelBoxSelectOne(gunner.chKey);
        Run(0.5f);
    }
    gunner._damageWL = 0.4f;
    gunner._ratetime = 0.9747f;
    Run(0.5f);
    CHECK(damage.text == "1");
    CHECK(interval.text == "0.97");  // rounded once

    gunner._damageWL = 1234;
    gunner._ratetime = 0.98f;
    Run(0.5f);
    CHECK(damage.text == "1.2K");
    CHECK(damage.colour != plain);
    CHECK(interval.text == "0.99");
    gunner._ratetime /= 2;
    Run(0.5f);
    CHECK(interval.colour != plain);
    CHECK(TextIn(panel, "b_att_damageWL").text == "1.2K");

    const engine::Vec3 ring = field.rangeMesh->LocalScale();
    field.AllTaknRangeUpBossTime();
    Run(0.5f);
    CHECK(field.rangeMesh->LocalScale() == 2.f * ring);

    SaveManager::me->dic_ChKey_TalentIDs[bulwark] = {0, -1, -1};
    Place(bulwark, "x=0");
    for (const auto& [slot, talents] : {std::pair{"x=0", 1}, {"P=0", 0}}) {
        field.touchMapCube = Slot(slot);
        Run(0.5f);
        CHECK(panel.Find("talent_heads")->Child(0)->LocalScale().x == talents);
    }
}

TEST_CASE_FIXTURE(WholeBattle, "the panel of a role fits the screen, whatever the role has learned")
{
    GameManager& field = *GameManager::gameManager;
    const Object& panel = *field.upgradeTankPanel;
    SaveManager& save = *SaveManager::me;
    StartBattle();
    SupplyHome::me->_hp = 999;
    for (int line = 0; line < save.dataTankM.Count(); ++line) {
        if (save.dataTankM[line].iAmSummon) continue;
        save.dic_ChKey_TuPoLevel[line] = 50;
        Place(line, "P=3");
        field.touchMapCube = Slot("P=3");
        for (const char* language : {"Chinese", "Korean", "Vietnam", "English"}) {
            LG::SetLanguage(language);
            field.ShowUpgradePanel();
            Run(0.1f);
            CHECK_MESSAGE(panel.Find("box")->Size().y < panel.Size().y, save.dataTankM[line].tip, " in ", language);
            field.CloseUpgradePannel();
        }
        Slot("P=3").RemoveTank();
    }
}

TEST_CASE_FIXTURE(WholeBattle, "giving up is a finger's width away from all that harms nothing")
{
    StartBattle();
    Named("btn_pause").Get<Button>()->Press();
    Run(0.5f);
    const Object& giveUp = Named("btn_giveUp");
    for (const char* name : {"btn_continue", "btn_toLobby", "btn_powerSave"}) {
        const Object& other = Named(name);
        const engine::Vec3 apart = abs(giveUp.LocalPosition() - other.LocalPosition());
        const engine::Vec2 sizes = (giveUp.Size() + other.Size()) / 2.f;
        CHECK_MESSAGE(std::max(apart.x - sizes.x, apart.y - sizes.y) > 80, name);
    }
    const Object& summon = Named("btn_summon");  // a thumb may go on there
    const float above = CentreOnScreen(giveUp).y - CentreOnScreen(summon).y;
    CHECK(above >= (engine::fingerSize + summon.Size().y) / 2);
}

TEST_CASE_FIXTURE(WholeBattle, "a hit on a role shows its number only to who has asked for numbers")
{
    StartBattle();
    TankAI& role = Place(bulwark, "x=0");
    role._hp = role._allhp = 1e6f;
    const auto isShown = [](const auto& label) { return label->text == "777"; };
    for (const bool b_numbers : {false, true}) {
        SaveManager::openBtext = b_numbers;
        role.SetDamage(777, false, 100, false);
        CHECK(std::ranges::any_of(Named("textAniBox").GetAllBelow<engine::Text>(), isShown) == b_numbers);
    }
}

TEST_CASE_FIXTURE(WholeBattle, "numbers float up in short form, unless they are too small or power is saved")
{
    StartBattle();
    TextBloodManager& numbers = *TextBloodManager::me;
    const auto floating = [&](auto show, float damage) {
        (numbers.*show)(damage, engine::Vec3(0));
        std::string text;
        for (const auto& number : Named("textAniBox").GetAllBelow<BloodText>())
            text += number->damageText->text + (number->ts_image->LocalScale().x > 0 ? "!" : "");
        Run(5);
        return text;
    };
    const auto hit = &TextBloodManager::AtkTankTextAni, heal = &TextBloodManager::HealTextAni;
    numbers.BloodTextAni(70, nullptr, engine::Vec3(0));
    CHECK(floating(hit, 0) == "70!");  // a critical one, whose text the next ones take over
    CHECK(floating(hit, 2) == "");
    CHECK(floating(hit, 2.5f) == "2");
    CHECK(floating(hit, 1234) == "1.2K");
    CHECK(floating(heal, -0.5f) == "");
    CHECK(floating(heal, -12.7f) == "+12");

    SaveManager::me->b_isPowerSaveMode = true;
    CHECK(floating(hit, 1234) == "");
}

TEST_CASE_FIXTURE(WholeBattle, "an enemy's bar is shown for three seconds after its last hit")
{
    StartBattle();
    EnemyAI& enemy = *Enemies().at(0);
    const auto& bars = Named("bloodBox").Children();
    const Object& bar = **std::ranges::find(bars, "hpSlider (Copy)", &Object::GetName);
    CHECK_FALSE(bar.IsActive());
    for (int hit = 0; hit < 2; ++hit) {
        enemy.SetDamage(1, nullptr, HitType::normal);
        Run(2);
        CHECK(bar.IsActive());
    }
    Run(1.2f);
    CHECK_FALSE(bar.IsActive());
}

TEST_CASE_FIXTURE(WholeBattle, "a role's bar shows what is left of it")
{
    StartBattle();
    TankAI& role = Place(gunner, "P=0");
    const auto& bars = Named("bloodBox").Children();
    const engine::Slider& bar =
        *(*std::ranges::find(bars, "hpSlider_My (Copy)", &Object::GetName))->Get<engine::Slider>();
    role.SetDamage(0.8f * role._allhp, false, 100, false);
    CHECK(bar.Value() == doctest::Approx(role._hp / role._allhp));
    role.SetHeal(0.5f * role._allhp);
    CHECK(bar.Value() == doctest::Approx(role._hp / role._allhp));
}

TEST_CASE_FIXTURE(WholeBattle, "the player's ice cools down, called roles cost charges")
{
    StartBattle();
    const Ref<EnemyAI> enemy = Enemies().at(0);
    SkillButton &role = *GameManager::gameManager->skillButtons.at(0),
                &ice = *GameManager::gameManager->skillButtons.at(1);
    const Object &cooling = *ice.object->Find("lockMask"), &empty = *role.object->Find("lockMask");

    ice.Lock();
    ice.OnPointerUp();
    CHECK_FALSE(cooling.IsActive());
    ice.Open();
    ice.OnPointerUp();
    Run(1);
    const engine::Vec3 place = enemy->object->Position();
    Run(2);
    CHECK(glm::distance(enemy->object->Position(), place) < 0.1f);
    Run(20 * 2.3f);
    enemy->SetSlow(0, 5, false);
    const engine::Ref<Object> stars = enemy->stunEffectObject;
    GameManager::HoldBattle(ice);
    Run(20 * 2.3f);  // not while the battle stands still
    GameManager::ReleaseBattle(ice);
    CHECK(stars->IsActive());
    Run(9 * 2.3f - 3);
    CHECK(cooling.IsActive());
    Run(3);
    CHECK_FALSE(cooling.IsActive());

    role.OnPointerUp();
    Run(0.5f);
    CHECK(GameManager::list_inBattleTanks.empty());
    for (int core = 0; core < 2; ++core) role.AddCountAndAction(1);
    CHECK(empty.IsActive());
    Run(3);
    for (int tap = 0; tap < 3; ++tap) role.OnPointerUp();
    Run(0.5f);
    REQUIRE(GameManager::list_inBattleTanks.size() == 2);
    CHECK(GameManager::list_inBattleTanks[0]->_battleStar == 2);
    CHECK(empty.IsActive());
}

TEST_CASE_FIXTURE(WholeBattle, "points fly to their counter, fifteen icons at most")
{
    StartBattle();
    const auto flying = [] {
        int icons = 0;
        for (const Object* icon : GameManager::gameManager->bloodBox->Children())
            icons += icon->GetName().starts_with("ts_gamePoint");
        return icons;
    };
    GameManager::gameManager->FlyingAction({-18, -6.74f, 8}, 40, "gamePoint");
    Run(2.5f);
    CHECK(flying() == 15);
    Run(5);
    CHECK(flying() == 0);
}

TEST_CASE_FIXTURE(WholeBattle, "effects go back to their pool when their time is over")
{
    StartBattle();
    GameManager& field = *GameManager::gameManager;
    EnemyAI& enemy = *Enemies().at(0);
    const engine::Vec3 place = enemy.object->Position();
    const Ref<Object> passing[] = {field.CreatEffect("EF_hit_enemyShield", 1, place, 1),
                                   field.CreateChainEffect("EF_hit_enemyShield", place, place + engine::Vec3(1), 1),
                                   enemy.CreatEffect("EF_debuff_taunt", 1, *enemy.object)};
    const Ref<Object> kept = field.CreatEffect("EF_hit_enemyShield", 99, place, 1);
    const auto isOut = [](const Ref<Object>& effect) { return BattlePool()->IsMine(effect); };
    for (const Ref<Object>& effect : passing) CHECK(isOut(effect));
    CHECK(Place(gunner, "P=1", 3).object->Find("ef_buff_tisheng3 (Copy)"));
    Run(1.5f);
    for (const Ref<Object>& effect : passing) CHECK_FALSE(isOut(effect));
    CHECK(isOut(kept));

    constexpr int mender = 5;
    enemy.ResetMe(mender);
    const Ref<Object> halo = enemy.haloEffect;
    CHECK(isOut(halo));
    enemy.SetDamage_chKey(enemy._allhp, -1, true, true);
    CHECK_FALSE(isOut(halo));  // its body is still there

    // A role keeps its own ones, and shows them again and again.
    std::map<int, ObjectRef> ofRole;
    for (int time = 0; time < 2; ++time) {
        const ObjectRef own =
            GameManager::InstantiatePool(ofRole, UIManager::GetBattleEffectPrefab("EF_hit_enemyShield"), place);
        GameManager::ReturnPool(own, 1);
        CHECK(own->IsActive());
        Run(1.5f);
        CHECK_FALSE(own->IsActive());
    }
}

TEST_CASE_FIXTURE(WholeBattle, "enemies that fall together shake the field, and leave it where it was")
{
    StartBattle();
    const engine::Object& camera = *GameManager::gameManager->mainCamera->object;
    const engine::Vec3 before = camera.Position();
    for (int fall = 0; fall < 2; ++fall) {
        GameManager::gameManager->CameraShake();
        Run(0.1f);
        CHECK(camera.Position() != before);
    }
    Run(1);
    CHECK(camera.Position() == before);
}
