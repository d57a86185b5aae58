// The lives of an enemy: how one begins, what happens in each step, how it ends.
#include "units/enemies/EnemyAI.h"

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/hud/UI_WaveTips.h"
#include "content/BattlePool.h"
#include "data/Enemies.h"
#include "data/Layers.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Renderer.h"
#include "engine/physics/Collider.h"
#include "engine/pool/ObjectPool.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using engine::ObjectPool;

// Carries one object through many lives. OnCreated remembers what the object was made with;
// ResetMe clears the last life and builds the next from a data row, so the level and the wave's
// shares must be set before it. OnStep then drives walking, fighting and debuffs until b_iAmDead
// stops it. LeaveField makes the enemy unreachable, and ClearAndRemoveMe also hands the object
// back to its pool.
const engine::Class<EnemyAI> EnemyAI::listed = engine::Class<EnemyAI>("EnemyAI")
                                                   .Field("model", &EnemyAI::model)
                                                   .Field("hpPosition", &EnemyAI::hpPosition)
                                                   .Field("hitPosition", &EnemyAI::hitPosition)
                                                   .Field("bulletStartPositon", &EnemyAI::bulletStartPositon)
                                                   .Optional("_skillPercent", &EnemyAI::_skillPercent)
                                                   .Optional("_cutDamage", &EnemyAI::_cutDamage)
                                                   .Optional("logdisAtkPlaceTank", &EnemyAI::logdisAtkPlaceTank)
                                                   .Optional("atkID", &EnemyAI::atkID)
                                                   .Optional("haveGoldEffect", &EnemyAI::haveGoldEffect)
                                                   .Optional("changeAnimator", &EnemyAI::changeAnimator)
                                                   .Optional("changeScaleZero", &EnemyAI::changeScaleZero)
                                                   .Optional("shadow", &EnemyAI::shadow)
                                                   .Optional("atkEffect", &EnemyAI::atkEffect)
                                                   .Optional("deadAudio", &EnemyAI::deadAudio)
                                                   .Optional("atkAudio", &EnemyAI::atkAudio)
                                                   .Optional("skillAudio", &EnemyAI::skillAudio)
                                                   .Optional("awakeAudio", &EnemyAI::awakeAudio);

engine::Callback<const EnemyAI&> EnemyAI::Action_LapEnds;

void EnemyAI::OnCreated()
{
    animator = model->Get<engine::Animator>();
    meshRenderers = model->GetAllBelow<engine::MeshRenderer>(true);
    const ObjectRef bones = model->FindChild("Bip001");
    b_offOptimizeObj = bones && bones->ChildCount() > 1;
    // The value it was made with. ResetMe restores it from here, so a change lasts for one life
    // only.
    b_bornToLeave = logdisAtkPlaceTank;
    if (!shadow) shadow = object->FindChild("shadow");
    if (shadow) shadow->layer = engine::Layers::Enemy;

    myBox = Get<engine::BoxCollider>();
    // Kept because the box is destroyed at the end of each life and has to be built again from
    // these.
    myBoxCenter = myBox->centre;
    myBoxSize = myBox->size;
}

// ---- a new life

void EnemyAI::ResetMe(int line)
{
    // Comes before the clearing, so that no routine or delay of the last life acts on the new one.
    StopMyAllCoroutine();
    flight.Stop();
    DestroyPoolObject();
    logdisAtkPlaceTank = b_bornToLeave;
    // Resets just the EnemyLife part. Fields of EnemyAI itself, such as _level and the wave's
    // shares, keep their values, so a new field that must start afresh belongs in EnemyLife or
    // needs its own line here.
    static_cast<EnemyLife&>(*this) = {};
    waypoints = {};
    listTank.clear();
    ResetGetPont();

    _dataLine = line;
    receviedData = &SaveManager::me->dataEnemyM[line];
    enemyType = receviedData->type;
    thisIsBoss = enemyType == EnemyType::Boss;
    b_isSuperBoss = enemyType == EnemyType::SuperBoss;
    SetAttributes();
    if (!bullet) bullet = UIManager::GetBulletPrefab(receviedData->bulletPrefab);

    // In the first life the box from OnCreated is still there. Later ones get a new box, so
    // references to the old one don't lead to the reborn enemy.
    if (!myBox) {
        myBox = object->Add<engine::BoxCollider>();
        myBox->centre = myBoxCenter;
        myBox->size = myBoxSize;
    }
    model->SetLocalPosition({0, 0, 0});
    model->SetLocalRotation(engine::noTurn);
    heading = engine::noTurn;
    b_turning = false;
    hpPosition->SetActive(true);
    if (shadow) shadow->SetActive(true);
    if (atkEffect) atkEffect->SetActive(false);  // it may have left the field in mid-attack
    if (changeScaleZero) changeScaleZero->SetLocalScale({1, 1, 1});
    // The exchange empties saveOriginAni, so the controller is put back once for each time it was
    // replaced. It comes before the trigger, which is meant for the restored controller.
    if (saveOriginAni) animator->SetController(std::exchange(saveOriginAni, {}));
    SetTrigger("Run");
    animator->SetFloat("CSpeed", 1);

    CreatHpSlider();
    if (haveGoldEffect) haveGoldEffect->Destroy();
    RestColor();
    ForceResetColorText();
    Play_Audio(awakeAudio);
    if (thisIsBoss) BossShow();
    for (const int skill : {receviedData->_skillID1, receviedData->_skillID2, receviedData->_skillID3}) GetSkill(skill);
}

void EnemyAI::SetAttributes()
{
    // Level and wave shares add up rather than multiply. With 1000 hit points, 0.1 per level,
    // level 5 and 0.2 from the wave, it gets 1000 * (1.5 + 0.2) = 1700. A defence of 100 with the
    // same shares and a _cutDamage of 0.25 becomes 170 * 0.75 = 127.5.
    const float growth = 1 + receviedData->_levelUpPer * float(_level);
    _hp = _allhp = receviedData->_hp * (growth + _hpUp_frmWave);
    _defenWL = receviedData->_defenWL * (growth + _defenUp_frmWave) * (1 - _cutDamage);
    _defenYS = receviedData->_defenYS * (growth + _defenUp_frmWave) * (1 - _cutDamage);
    _speed = _saveSpeed = receviedData->_moveSpeed * 1.5f;
    _ratetime = receviedData->_rateTime;
    _timer = _ratetime;  // the first attack comes at once
    _homeDamage = BaseHomeDamage() + _toHomeDamageUp_frmWave + _level_toHomeDmage;
}

void EnemyAI::BossShow()
{
    CreatEffect("Effect/EF_buff_isBOSS", 99, *hpPosition);
    GameManager& field = *GameManager::gameManager;
    field.uI_WaveTip->InitBossSlider(_allhp);
    field.CallWarning(UIManager::ReplaceF1(LG::St("L_b_weixmogo"), LG::St(receviedData->name)), 3, Warning::boss);
    // Waits as long as the warning is given. The delay belongs to this life: a boss that leaves
    // the field sooner starts no music.
    Delay(3, [this] { GoBossMusic(); });
    EnemyOpen::me->IsBossTime(true);
    field.AllTaknRangeUpBossTime();
}

void EnemyAI::GoBossMusic()
{
    Play_Audio(awakeAudio);
    AudioControl::me->GoBossMusic();
}

// ---- each step

void EnemyAI::OnStep()
{
    if (SaveManager::gamePause || b_iAmDead) return;

    if (b_needCheckLifeTime && engine::FrameCount() % 3 == 0) CheckLifeTime();
    // Only walking depends on this test. The debuff steps below run for a helpless enemy too, so
    // that its state can come to an end.
    if (!IsHelpless()) Move();
    ResumeWalk();
    FollowTaunter();
    if (startAttack && !listTank.empty()) RateTimeToAttack();
    if (!silent) {
        AutoSkill();
        HaloUpdate();
    }
    DeBuff_SlowStun();
    DeBuff_Fly();
    MoveToPositionUpdate();
    Debuff_DoNotMove();
    AdvanceChanges();
    AdvancePlagues();
    TurnModel();
}

// ---- the end of a life

void EnemyAI::ClearAndRemoveMe()
{
    LeaveField();
    if (object->IsActive()) ClearPoolManagerPool();  // else it is there already
}

// Nobody meets it any more. A dying one still shows its end.
void EnemyAI::LeaveField()
{
    // Cancels whatever is pending, so anything that a dying enemy still has to do must be
    // scheduled after LeaveField.
    StopMyAllCoroutine();
    b_iAmDead = b_iAmHide = true;
    listTank.clear();
    ResetGetPont();
    animator->ResetTriggers();
    DeadSetHpSlider();
    RemoveHaloEffect(haloEffect);
    if (shadow) shadow->SetActive(false);
    MoveOutBoxColider();
}

void EnemyAI::MoveOutBoxColider()
{
    // Clearing the reference makes MyBox give none from now on and tells ResetMe to build a new
    // box. A second call finds nothing to destroy.
    if (myBox) myBox->Destroy();
    myBox = nullptr;
}

void EnemyAI::StopMyAllCoroutine()
{
    StopAllRoutines();
    CancelDelays();
}

void EnemyAI::ClearPoolManagerPool()
{
    DestroyPoolObject();
    // There may be no pool, or the object may not come from it; then it is destroyed instead of
    // kept for another life.
    const engine::Ref<ObjectPool> pool = BattlePool();
    if (pool && pool->IsMine(object))
        pool->GiveBack(object);
    else
        object->Destroy();
}

}  // namespace MyGame
