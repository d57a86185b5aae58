// Who a role is, its first moments on the field, and what it does in each step.
#include "units/roles/TankAI.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/MapCube.h"
#include "data/Layers.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/drawing/Renderer.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Slider.h"
#include "units/enemies/EnemyAI.h"

namespace MyGame {

using engine::BoxCollider;
using engine::Layers::Enemy;
using engine::Layers::Tank;

const engine::Class<TankAI> TankAI::listed = engine::Class<TankAI>("TankAI")
                                                 .Field("model", &TankAI::model)
                                                 .Field("maHandPoint", &TankAI::maHandPoint)
                                                 .Field("bulletStartPositon", &TankAI::bulletStartPositon)
                                                 .Field("hpPosition", &TankAI::hpPosition)
                                                 .Optional("enemyPoint", &TankAI::enemyPoint)
                                                 .Optional("offHandPoint", &TankAI::offHandPoint)
                                                 .Optional("readyEfPosition", &TankAI::readyEfPosition)
                                                 .Optional("selfEffect", &TankAI::selfEffect)
                                                 .Optional("_selfEffectLife", &TankAI::_selfEffectLife)
                                                 .Optional("_scalePer", &TankAI::_scalePer)
                                                 .Optional("b_useMyAnimator", &TankAI::b_useMyAnimator)
                                                 .Optional("iAmSumon", &TankAI::iAmSumon)
                                                 .Optional("targetScaleObj", &TankAI::targetScaleObj)
                                                 .Optional("targetLocalScale", &TankAI::targetLocalScale)
                                                 .Optional("targetLocalPosition", &TankAI::targetLocalPosition)
                                                 .Optional("tankTalkAudio", &TankAI::tankTalkAudio)
                                                 .Optional("readyHitAudio", &TankAI::readyHitAudio)
                                                 .Optional("skillTallkAudio", &TankAI::skillTallkAudio)
                                                 .Optional("skillTallkAudio2", &TankAI::skillTallkAudio2)
                                                 .Optional("waveStartTallk", &TankAI::waveStartTallk)
                                                 .Optional("waveOverTallk", &TankAI::waveOverTallk);

// ---- who it is

bool TankAI::PlaceInGround() const { return myMapCube && myMapCube->B_InGround(); }

bool TankAI::IAmHideTank() const { return b_iAmHideTank || !myMapCube; }

bool TankAI::B_IAmDead() const { return b_iAmHideTank && DeadHp() && PlaceInGround(); }

// ---- its first moments

void TankAI::OnStarted()
{
    if (!model) {
        engine::LogError("model 丢失!!!!!");
        return;
    }
    if (!maHandPoint) {
        engine::LogError(object->GetName() + "的maHandPoint是空的,取消角色创建");
        return;
    }

    myCollider = Get<BoxCollider>();
    myNoOnBoxC = NoOnBoxCollider();
    if (myNoOnBoxC) saveMyNoOnBoxCV3 = myNoOnBoxC->centre;
    Get<engine::SphereCollider>()->SetEnabled(false);  // until it stands
    AWSaveEnmeyPointV3();
    TargetScaleSet();

    GetSetBullet();
    GetSetMyWeaponAndAnimator(_weaLine);
    renderers = model->GetAllBelow<engine::MeshRenderer>(true);
    GetAniLength();
    _timer = _ratetime;  // the first attack comes at once
    InitSkillTriggerData();
    b_animatorInitOver = true;
    ResetTank(true);
}

BodyBox TankAI::NoOnBoxCollider() const
{
    for (const BodyBox& box : object->GetAllBelow<BoxCollider>(true))
        if (!box->b_trigger) return box;
    return nullptr;
}

// ---- each step

void TankAI::OnStep()
{
    UpdateBuffs();
    if (SaveManager::gamePause || !b_animatorInitOver) return;
    if (IAmHideTank()) {
        if (B_IAmDead()) myMapCube->TankRevival();
        return;
    }

    if (!b_freeze && !b_jumpInDoing) {
        FixSkillTimeStop();
        if (enemylist.empty())
            HealOrBuffToPartner();
        else
            Update_ToAtkAndTaunt();
        Update_Move();
    }
    for (SkillSlot& slot : slots) CompareTime(slot);
    Buff_EveryTimeLayerUp();
    if (iAmSumon) _sumonTime += engine::stepLength;
}

void TankAI::HealOrBuffToPartner()
{
    if (myjob != Job::zhiYi) return;
    targetlist = &tankList;
    _timerCount += engine::stepLength;
    if (_timerCount <= RateTimeFormula()) return;

    _timerCount = 0;
    if (b_countIsMaxCallSkill)
        Fire();
    else
        StartCounting();
}

void TankAI::Update_ToAtkAndTaunt()
{
    targetlist = &enemylist;
    if (engine::FrameCount() % 2 == 0) LookAtTargetUpdate();
    UPRateTimeToAttack();
    if (engine::FrameCount() % 5 == 0) UPTaunt();
}

void TankAI::OnFrame()
{
    if (IAmHideTank()) return;
    HpSliderPosMove();
    MyMarkPosToMe();
    if (iAmSumon && zsSlider) zsSlider->SetValue(1 - _sumonTime / _sumonLife);
}

// ---- who is in range

static BodyBox BodyOf(engine::Collider& collider)
{
    return collider.b_trigger ? nullptr : dynamic_cast<BoxCollider*>(&collider);
}

// Also its own body meets others here, but those are triggers.
void TankAI::OnEnter(engine::Collider& other)
{
    const uint8_t layer = other.object->layer;
    if ((layer != Enemy && layer != Tank) || IAmHideTank()) return;
    const BodyBox body = BodyOf(other);
    if (!body) return;

    if (layer == Tank) {
        if (HelpsPartners() && std::ranges::find(tankList, body) == tankList.end()) tankList.push_back(body);
        return;
    }
    if (!body->object->Get<EnemyAI>()) return;
    enemylist.push_back(body);
    ToTaunt();
    EnemyCountChanged();
}

void TankAI::OnLeave(engine::Collider& other)
{
    const uint8_t layer = other.object->layer;
    if (layer != Enemy && layer != Tank) return;
    BodyBoxes& list = layer == Enemy ? enemylist : tankList;
    const auto found = std::ranges::find(list, BodyBox(dynamic_cast<BoxCollider*>(&other)));
    if (found == list.end()) return;
    list.erase(found);
    if (layer == Enemy) EnemyCountChanged();
}

bool TankAI::B_HaveEnemyInMyRange() const { return !enemylist.empty() && enemylist.front(); }

}  // namespace MyGame
