#pragma once
#include <functional>

#include "account/account_fixture.h"
#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/field/MapCube.h"
#include "battle/field/MapCubeParent.h"
#include "battle/field/SupplyHome.h"
#include "battle/hud/TankStatus.h"
#include "battle/picks/cRandomTalentSkill.h"
#include "battle/picks/cSelectRandomUp.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "engine/core/Clock.h"
#include "engine/ui/Button.h"
#include "ui/guides/UI_DialogueGuide.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

// A player in the real lobby, whose battles are whole, from the button to the result; only the waves are the
// test's own.
namespace MyGame {

struct WholeBattle : AccountWorld {
    struct Group {
        int wave = 0;
        int count = 1;
        float delay = 0;  // real seconds
        std::string enemyLines = "1";
        int route = 0;
        float hpUp = 0;
    };

    // One enemy in each of the 31 waves, unless groups are given.
    explicit WholeBattle(std::vector<Group> groups = {})
    {
        for (int wave = 0; groups.size() < size_t(wave + 1) && wave <= EnemyOpen::_waveMax; ++wave)
            groups.push_back({.wave = wave});
        PackContent(groups);
        LogIn();
        SaveManager::me->dic_levelOpen = {{"1|40000", 31}};  // no new player, who would be taught
        UI_DialogueGuide::SkipLessons();
        OpenLobby();
    }

    static void OpenLobby();

    // Until something has happened. Slower displays bring longer frames.
    static bool RunUntil(const std::function<bool()>& b_happened, float gameSeconds = 600, double frame = 1 / 30.0)
    {
        for (const double end = engine::GameTime() + gameSeconds; engine::GameTime() < end;) {
            engine::World::Frame(frame);
            if (b_happened()) return true;
        }
        return false;
    }
    static void Run(float gameSeconds)
    {
        RunUntil([] { return false; }, gameSeconds);
    }

    static void StartBattle()
    {
        IdleModeManager::me->BtnGoBattle();
        REQUIRE(RunUntil([] { return EnemyOpen::_enemyLife > 0; }));
    }

    static std::vector<engine::Ref<EnemyAI>> Enemies()
    {
        std::vector<engine::Ref<EnemyAI>> visible;
        for (const auto& enemy : GameManager::gameManager->allEnemys)
            if (enemy && enemy->IsInBattle()) visible.push_back(enemy);
        return visible;
    }
    static void KillAll()
    {
        for (const auto& enemy : Enemies()) enemy->SetDamage(1e9f, nullptr, HitType::normal);
    }

    // The first offer of whatever the player has to choose from.
    static void TakePick()
    {
        const cSelectRandomUp& roles = *kCreatRandomRoleManager::me->cSelectRandomUp;
        for (const engine::Ref<engine::Object>& pick : {roles.cRandomTalentSkill->object, roles.object})
            if (pick->IsActive() && pick->Anchored().x == 0) pick->Find("Btn_Select")->Get<engine::Button>()->Press();
    }

    static MapCube& Slot(const char* name) { return *engine::World::Find(name)->Get<MapCube>(); }

    // A role that stands ready.
    static TankAI& Place(int line, const char* slot, int star = 0)
    {
        REQUIRE(GameManager::gameManager->CreatOneTank(line, Slot(slot), star));
        Run(0.5f);
        return *Slot(slot).tankAI;
    }
    static constexpr int bulwark = 0, gunner = 1;  // the one stands where it likes, the other on the bench

    // Ads pay at once.
    static void SkipAds();

    // More scene data, in the running world.
    static engine::Object& Add(const char* tree);

private:
    void PackContent(const std::vector<Group>& groups) const;
    void Pack(const std::string& bundle, const char* kind, const std::vector<std::string>& names,
              const std::string& bytes) const;
};

}  // namespace MyGame
