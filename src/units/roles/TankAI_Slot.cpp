// How a role comes onto the field and leaves it.
#include "account/player/SaveManager.h"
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

}  // namespace MyGame
