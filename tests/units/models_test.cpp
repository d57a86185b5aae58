/*
 * Checks the real content against the real tables: every role, weapon and enemy row must lead to
 * prefabs with the parts that a fight needs. RealModels loads the tables through the resource
 * system; the tests then walk them row by row, with CAPTURE naming the row that fails. The helpers
 * follow a trigger through the animation controller to a clip and its timed calls, on which
 * attacks and skills depend.
 */
#include <doctest/doctest.h>

#include <algorithm>

#include "data/Enemies.h"
#include "data/GameTables.h"
#include "data/Weapons.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Resources.h"
#include "play/played_game.h"
#include "ui/UIManager.h"
#include "units/battlefield.h"
#include "units/shots/BulletAI.h"

using namespace engine;
using namespace MyGame;

namespace {

struct RealModels : Battlefield, GameTables {
    RealModels()
    {
        // The folder has to be set first, because the table loader below fetches through
        // Resources.
        Resources::SetFolders({PlayedGame::Content()});
        LoadTables(*this, [](std::string_view path, const std::type_info& type) {
            // Keeps just the last part of the path: a/b/Name becomes com_data/Name. Without a
            // slash rfind gives npos, npos + 1 wraps to 0, and the whole path is kept.
            return Resources::Get("com_data/" + std::string(path.substr(path.rfind('/') + 1)), type);
        });
    }
    ~RealModels()
    {
        World::Reset();
        Resources::SetFolders({});
    }
};

const Controller& MovesOf(const Object& model)
{
    const Ref<Animator> animator = model.Get<Animator>();
    // REQUIRE ends the test case on failure, so neither a missing animator nor a missing
    // controller is dereferenced.
    REQUIRE(animator);
    REQUIRE(animator->controller);
    return *animator->controller;
}

// The share of its length at which the clip of that trigger calls the operation; 0 when it never does.
float CallTime(const Controller& moves, const char* trigger, const char* operation)
{
    const Transition* way = moves.Way(-1, trigger);
    const Clip* clip = way ? moves.states[way->to].clip.get() : nullptr;
    if (!clip) return 0;
    const auto call = std::ranges::find(clip->events, operation, &ClipEvent::operation);
    // The first call of that name counts: at 0.5 seconds in a clip of 2 it gives 0.25. A call at
    // the very start gives 0 as well, just like a missing trigger, clip or call.
    return call == clip->events.end() ? 0 : call->time / clip->length;
}

// Without these calls it never shoots, and never ends a skill.
void CheckBlows(const Controller& moves)
{
    CHECK(CallTime(moves, "Atk", "AttackTime") > 0);
    CHECK(CallTime(moves, "Skill1", "SkillTime") > 0);
    // Since 0 stands for a missing call, this also demands that SkillEnd exists.
    CHECK(CallTime(moves, "Skill1", "SkillEnd") > CallTime(moves, "Skill1", "SkillTime"));
    CHECK(CallTime(moves, "Skill1", "SkillEnd") < 0.95f);  // at its very end the role would end it first
}

void CheckWays(const Controller& moves, std::initializer_list<const char*> triggers)
{
    for (const char* trigger : triggers) {
        CAPTURE(trigger);
        CHECK(moves.Way(-1, trigger));
    }
}

}  // namespace

TEST_CASE_FIXTURE(RealModels, "every role can fight")
{
    for (int line = 0; line < dataTankM.Count(); ++line) {
        const std::string& name = dataTankM[line].prefabCath;
        CAPTURE(name);
        const Ref<Object> role = UIManager::GetRolePrefab(name);
        REQUIRE(role);
        const Ref<TankAI> fighter = role->Get<TankAI>();
        REQUIRE(fighter);
        CHECK(fighter->model->Parent()->Parent() == role);  // where its animations look for it
        CHECK(fighter->model->Parent()->LocalPosition().y == 1);

        const Ref<BoxCollider> body = role->Get<BoxCollider>();
        CHECK((body && !body->b_trigger));
        CHECK((role->Get<SphereCollider>() && role->Get<SphereCollider>()->b_trigger));
        // These children are the places that enemies take beside a role; with none, an enemy drawn
        // to the role waits where it stands.
        CHECK(fighter->enemyPoint->ChildCount() >= 10);

        const Controller& moves = MovesOf(*fighter->model);
        CheckBlows(moves);
        CheckWays(moves, {"Idle", "Ready", "Move", "Dead"});
        // JumpIn is looked up as a state, not as a trigger; a negative index fails the check.
        CHECK(moves.StateNamed("JumpIn") >= 0);
        const auto named = [&](const char* word) {
            return std::ranges::any_of(
                moves.Clips(), [&](const auto& clip) { return clip->assetName.find(word) != std::string::npos; });
        };
        CHECK(named("atk"));  // their lengths set the pace
        CHECK(named("skill"));
    }
}

TEST_CASE_FIXTURE(RealModels, "every weapon can be held and shoots")
{
    for (int line = 0; line < dataWeaponM.Count(); ++line) {
        const WeaponDataClass& weapon = dataWeaponM[line];
        CAPTURE(weapon.maHandCath);
        CHECK(UIManager::GetWeaPrefab(weapon.maHandCath));
        const Ref<Object> shot = UIManager::GetBulletPrefab(weapon.bulletCath);
        REQUIRE(shot);
        CHECK(shot->tag == Name("Bullet"));
        CHECK(shot->Get<BulletAI>()->hitEffect);
    }
    // This bullet is asked for by its name, besides those of the table rows.
    CHECK(UIManager::GetBulletPrefab("Bullet/Bullet_emptyNoAudioGun"));
}

TEST_CASE_FIXTURE(RealModels, "every enemy can walk, fight and fall")
{
    for (int line = 0; line < dataEnemyM.Count(); ++line) {
        const EnemyDataClass& row = dataEnemyM[line];
        CAPTURE(row.prefab);
        const Ref<Object> enemy = UIManager::GetMonsterPrefab(row.prefab);
        REQUIRE(enemy);
        const Ref<EnemyAI> fighter = enemy->Get<EnemyAI>();
        REQUIRE(fighter);
        CHECK(fighter->model->Parent()->Parent() == enemy);
        CHECK(enemy->tag == Name("Enemy"));

        // Lines of fire pass one unit above the point that is aimed at.
        const Ref<BoxCollider> body = enemy->Get<BoxCollider>();
        REQUIRE(body);
        // The top of the box must lie above the line of fire. With a centre at 1 and a height of 2
        // the top is at 2, so the aimed point has to be below 1.
        CHECK(body->centre.y + body->size.y / 2 > fighter->hitPosition->LocalPosition().y + 1);

        const Controller& moves = MovesOf(*fighter->model);
        CheckBlows(moves);
        CheckWays(moves, {"Run", "Idle", "Stun", "Dead", "DeadBoom"});
        CHECK(UIManager::GetBulletPrefab(row.bulletPrefab));
    }
}

TEST_CASE_FIXTURE(RealModels, "the effects that the game asks for by name are there")
{
    for (const char* name :
         {"Effect/EF_buff_isBOSS", "Effect/EF_buff_starUp", "Effect/EF_buff_tiSheng", "Effect/EF_buff_tiSheng3",
          "Effect/EF_buff_tiSheng4", "Effect/EF_buff_tiSheng5", "EF_buff_roleQ2", "EF_buff_roleQ3", "EF_debuff_taunt",
          "EF_hit_enemyShield", "Effect/EF_hit_tanshe", "Effect/EF_hit_tansheLl", "Effect/EF_hit_fuTouAtk",
          "Effect/EF_chain_normal", "Effect/EF_chain_lightning", "Effect_EF_ready_JumpInBattle",
          "Effect_EF_ready_zhenDang", "Effect_EF_buff_ChongNQ", "Effect_EF_buff_speedStream"}) {
        CAPTURE(name);
        // CHECK goes on after a failure, so one run names every missing effect.
        CHECK(UIManager::GetBattleEffectPrefab(name));
    }
}
