// How a role comes onto the field and leaves it.
#include "account/player/SaveManager.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Slider.h"
#include "units/roles/TankAI.h"

namespace MyGame {

void TankAI::SetRole(int line)
{
    receivedTankData = SaveManager::me->dataTankM[line];
    chKey = _myLine = line;
    myjob = receivedTankData.job;
    myPlace = receivedTankData.place;
    b_iAmHideTank = true;
    GetSetAtt();
}

void TankAI::ResetTank(bool b_needAction)
{
    if (!b_animatorInitOver) return;  // a new one does it by itself

    oneTarget = nullptr;
    b_jumpInDoing = b_skillTime = false;
    _fixSkillTimeCount = 0;
    model->SetLocalPosition(engine::Vec3(0));
    SaveNowPlacePosition();
    object->SetPosition(myMapcubeV3);
    if (selfEffect) selfEffect->SetActive(false);

    _hp = _allhp;
    ResetColor();
    ResetSlider();
    CreatMark();
    RebackEnmeyPoints();
    ON_MyCollider();
    ShowWeaPoint();
    CreatQualityEffect();
    LookToEnemyPoint();
    ResetTriggerAll();
    IdleAction();
    if (b_needAction) PlayJunmIn();
    firstCreat = false;
}

void TankAI::Fall()
{
    LeaveField();
    DeadColor();
    OFF_MyCollider();
    CreatRelifeSlider();
}

void TankAI::LeaveField()
{
    RemoveMeFromEnemy();
    CleanDeBuff();
    for (const auto& [templateId, effect] : std::exchange(poolDic, {}))
        if (effect) effect->Destroy();
    HideMyLevelMarks();
    if (hpSlider) hpSlider->object->SetActive(false);
    b_iAmHideTank = true;
}

void TankAI::Remove()
{
    LeaveField();
    EndWeakHalo(0);  // nobody would end it later
    DestroyMyMarks();
    for (const engine::Ref<engine::Slider>& bar : {hpSlider, relifeSlider})
        if (bar) bar->object->Destroy();
    object->Destroy();
}

// ---- whether it is met

void TankAI::ON_MyCollider()
{
    if (!myNoOnBoxC) return;
    myNoOnBoxC->centre = saveMyNoOnBoxCV3;

    // It took no note of who came while it was away. Switched on anew, its range meets all who are inside.
    engine::SphereCollider& range = *Get<engine::SphereCollider>();
    range.SetEnabled(false);
    range.SetEnabled(true);
}

void TankAI::OFF_MyCollider()
{
    if (myNoOnBoxC) myNoOnBoxC->centre = {4000, 0, 0};
}

}  // namespace MyGame
