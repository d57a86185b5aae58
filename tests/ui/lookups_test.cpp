
/*
 * Checks how templates are found by name and how they are handed to a scene's object pool. Each
 * test writes small template bundles into the fixture's folder and asks UIManager for them, then
 * takes away a file or a pool to see what is remembered and what has to be done again.
 */
#include "engine/pool/ObjectPool.h"
#include "testing.h"
#include "ui/game_ui.h"

using namespace engine;
using namespace MyGame;

static void MakePool() { Object::Create("pools").Add<ObjectPool>().poolName = "battlePool"; }

TEST_CASE_FIXTURE(GameUi, "models are found by the rules of their names, and only looked for once")
{
    ExpectTrouble("monster_mn_elf");
    WriteTemplate("monster_mn_orc", "mn_orc_01", "<object name='orc'/>");
    WriteTemplate("weapon_we_gun", "we_tank_gun", "<object name='gun'/>");
    WriteTemplate("battle_effect", "ef_hit", "<object name='hit'/>");
    // The part after the slash is matched in lower case. The orc's bundle leaves out the number,
    // and the gun's leaves out the middle word: WE_Tank_Gun lies in weapon_we_gun.
    const ObjectRef orc = UIManager::GetMonsterPrefab("Character/MN_Orc_01");
    CHECK(orc);
    CHECK(UIManager::GetWeaPrefab("Weapon/WE_Tank_Gun"));
    CHECK(UIManager::GetBattleEffectPrefab("Effect/EF_hit"));
    CHECK(UIManager::GetBattleEffectPrefab("Effect_ef_HIT") == UIManager::GetBattleEffectPrefab("EF_hit"));
    for (const char* none : {"0", "", "Character/Orc"}) {
        CHECK_FALSE(UIManager::GetMonsterPrefab(none));
        CHECK_FALSE(UIManager::GetWeaPrefab(none));
    }

    Run(1);  // the bundle is closed by then
    std::filesystem::remove(folder + "/monster_mn_orc");
    // The file is gone by now, so the same orc can only come from memory.
    CHECK(UIManager::GetMonsterPrefab("Character/MN_Orc_01") == orc);
    CHECK_FALSE(UIManager::GetMonsterPrefab("Character/MN_Elf_01"));
    WriteTemplate("monster_mn_elf", "mn_elf_01", "<object name='elf'/>");
    // A failed search is remembered as well: the elf's bundle exists now, but the earlier miss
    // still counts.
    CHECK_FALSE(UIManager::GetMonsterPrefab("Character/MN_Elf_01"));
}

TEST_CASE_FIXTURE(GameUi, "each scene's pool gets its templates prepared once")
{
    WriteTemplate("role_skeleton", "skeleton", "<object name='skeleton'><object name='bone'/></object>");
    const auto summon = [] { return UIManager::GetPoolSumonPrefab("role_skeleton", "skeleton", {1, 0, 0}, 12, 3); };
    MakePool();
    const ObjectRef first = summon(), second = summon();
    CHECK(first != second);
    CHECK(first->Child(0)->layer == 12);
    const auto registered = [] { return ObjectPool::Named("battlePool")->list_saveInPoolNames.size(); };
    CHECK(registered() == 1);

    ObjectPool::Named("battlePool")->object->Destroy();
    Run(0.1f);
    MakePool();
    CHECK(summon());
    // The new pool bears the old name but starts empty. A count of 1 shows that the template was
    // registered again for it, not skipped as already known.
    CHECK(registered() == 1);
}
