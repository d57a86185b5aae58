#include "battle/picks/SkillButton.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/AudioControl.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

const engine::Class<SkillButton> SkillButton::listed = engine::Class<SkillButton>("SkillButton")
                                                           .Field("_typeID", &SkillButton::_typeID)
                                                           .Optional("tx_Count", &SkillButton::tx_Count)
                                                           .Field("tx_Timr", &SkillButton::tx_Timr)
                                                           .Field("lockMask", &SkillButton::lockMask)
                                                           .Operation("OnPointerUp", &SkillButton::OnPointerUp);

void SkillButton::OnPointerUp()
{
    if (b_lock || coolTime > 0) return;
    if (_typeID == PlayerSkill::freeze)
        Skill_BingDSL();
    else
        Skill_CreatRole();
}

void SkillButton::RestMe()
{
    CancelDelays();  // a charge under way, the second ice
    Cool(0);
    SetCount(0);
}

void SkillButton::SetCullTime()
{
    if (_typeID == PlayerSkill::freeze) _cullTime = 30;
}

// ==== a role for a charge

void SkillButton::AddCountAndAction(int _add)
{
    constexpr float untilItArrives = 2.88f;
    Delay(untilItArrives, [=, this] {
        engine::Animator::Fire(*object, "LevelUp");
        SetCount(_count + _add);
    });
}

void SkillButton::SetCount(int count)
{
    if (!tx_Count) return;
    _count = count;
    tx_Count->text = std::to_string(count);
    lockMask->object->SetActive(count <= 0);
}

void SkillButton::Skill_CreatRole()
{
    GameManager& field = *GameManager::gameManager;
    const int line = _count > 0 ? field._GetRandomRoleKeyFrmTeam(-1, true) : -1;
    if (line >= 0 && field.CreatNew2StarRoleToPlace(line)) SetCount(_count - 1);
}

// ==== ice for everybody

static engine::Ref<EnemyAI> FreezeEnemies()
{
    engine::Ref<EnemyAI> first;
    // A copy: ice can set off a mark that kills, and the dead may leave others behind.
    const std::vector<engine::Ref<EnemyAI>> enemies = GameManager::gameManager->allEnemys;
    for (const engine::Ref<EnemyAI>& enemy : enemies) {
        if (!enemy || !enemy->IsInBattle()) continue;
        enemy->SetSlow(0.01f, 7.5f, true);
        if (!first) first = enemy;
    }
    return first;
}

void SkillButton::Skill_BingDSL()
{
    if (const engine::Ref<EnemyAI> first = FreezeEnemies())
        GameManager::gameManager->InstantiateEffect("Effect/EF_hit_uskillIce", 3, first->object->Position());
    DelayOtherSlow();
    Cool(_cullTime);
    AudioControl::me->GoGUIAudio("userSkill0");
    engine::Animator::Fire(*object, "Normal");
    for (const engine::Ref<TankAI>& tank : GameManager::list_inBattleTanks)
        if (!tank->b_iAmHideTank) tank->AwakeTraitsSkill();
}

// For those who come a moment later.
void SkillButton::DelayOtherSlow()
{
    Delay(1, [] { FreezeEnemies(); });
}

void SkillButton::OnFrame()
{
    if (b_lock || coolTime <= 0 || SaveManager::gamePause) return;
    Cool(coolTime - engine::FrameTime() * GameManager::realPerGame);
    if (coolTime <= 0) engine::Animator::Fire(*object, "Awake");
}

// The last seconds show tenths.
void SkillButton::Cool(float seconds)
{
    coolTime = std::max(0.f, seconds);
    const float share = coolTime > 0 ? coolTime / _cullTime : 0;
    lockMask->object->SetActive(coolTime > 0);
    lockMask->amount = share;
    tx_Timr->object->SetActive(coolTime > 0);
    tx_Timr->text = engine::PrintNumber(share < 0.3f ? engine::Rounded(coolTime, 1) : int(coolTime)) + "s";
}

}  // namespace MyGame
