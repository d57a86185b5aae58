#include "battle/field/MapCube.h"

#include <algorithm>

#include "battle/GameManager.h"
#include "battle/LevelData.h"
#include "battle/field/Drag_Tank.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/ui/Slider.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::Ref;

const engine::Class<MapCube> MapCube::listed = engine::Class<MapCube>("MapCube")
                                                   .Field("places", &MapCube::places)
                                                   .Field("iAmEbase", &MapCube::iAmEbase)
                                                   .Optional("tankAI", &MapCube::tankAI);

bool MapCube::B_InGround() const
{
    static const engine::Name inGround = "InGround";
    return object->tag == inGround;
}

void MapCube::SetTank(TankAI& newTank)
{
    tankAI = newTank;
    TellTank();
}

void MapCube::BuildTank()
{
    tankAI->b_iAmHideTank = false;
    tankAI->ResetTank(true);
    AddToDic();
    CreatTankDragCom();
    MyTankPosToMe();
    GameManager::gameManager->StopGuideHandAction();
}

void MapCube::DestroyTank()
{
    if (!tankAI) {
        engine::LogError("撤退失败，找不到TankGo!");
        return;
    }

    LeaveField();
    tankAI->HideMyLevelMarks();
    tankAI->HideCanMergeMark();
    if (tankAI->hpSlider) tankAI->hpSlider->object->SetActive(false);
    tankAI->DeadColor();
    tankAI->OFF_MyCollider();
    tankAI->CreatRelifeSlider();
    tankAI->b_iAmHideTank = true;
    if (meDragCom) meDragCom->SetActive(false);
}

void MapCube::TankRevival()
{
    if (tankAI->relifeSlider) tankAI->relifeSlider->object->Destroy();
    BuildTank();
}

void MapCube::RemoveTank()
{
    if (!tankAI) return;

    LeaveField();
    tankAI->DestroyMyMarks();
    for (const Ref<engine::Slider>& bar : {tankAI->hpSlider, tankAI->relifeSlider})
        if (bar) bar->object->Destroy();
    if (meDragCom) meDragCom->Destroy();
    tankAI->object->Destroy();

    tankAI = nullptr;
    meDragCom = nullptr;
}

void MapCube::SwapTank(MapCube& other)
{
    std::swap(tankAI, other.tankAI);
    std::swap(meDragCom, other.meDragCom);

    auto& taken = GameManager::gameManager->mapCubeList;
    for (MapCube* slot : {this, &other}) {
        std::erase(taken, Ref<MapCube>(*slot));
        if (!slot->tankAI) continue;

        slot->TellTank();
        if (!slot->tankAI->b_iAmHideTank) slot->AddToDic();
        slot->MyTankPosToMe();
        slot->tankAI->ShowMyLevelMarks();
    }
}

void MapCube::MyTankPosToMe()
{
    if (!tankAI) return;

    tankAI->ForceRemoveTaunt();  // whom it held up would fight on from there, out of everybody's reach
    tankAI->object->SetPosition(object->Position());
    tankAI->SaveNowPlacePosition();
}

void MapCube::ChangeToNewLevelPos(int _typeLevelID)
{
    if (const engine::Vec3* place = LevelData::OfMap(places, _typeLevelID)) object->SetLocalPosition(*place);
    if (!tankAI || tankAI->b_iAmHideTank) return;

    MyTankPosToMe();
    tankAI->CleanDeBuff();
    tankAI->CleanMineCount();
}

void MapCube::CreatTankDragCom()
{
    const GameManager& field = *GameManager::gameManager;
    if (!meDragCom) {
        meDragCom = field.dragCach->Copy(&*field.dragHeadBox);
        TellTank();
    }
    meDragCom->SetActive(true);
}

void MapCube::AddToDic()
{
    auto& tanks = GameManager::list_inBattleTanks;
    auto& slots = GameManager::gameManager->mapCubeList;
    if (std::ranges::find(tanks, tankAI) == tanks.end()) tanks.push_back(tankAI);
    if (std::ranges::find(slots, Ref<MapCube>(*this)) == slots.end()) slots.emplace_back(*this);
}

void MapCube::LeaveField()
{
    GameManager& field = *GameManager::gameManager;
    field.CloseUpgradePannel();  // its ring may hang on the role
    std::erase(GameManager::list_inBattleTanks, tankAI);
    std::erase(field.mapCubeList, Ref<MapCube>(*this));

    tankAI->RemoveMeFromEnemy();
    tankAI->CleanDeBuff();
    for (const auto& [templateId, effect] : tankAI->poolDic)
        if (effect) effect->Destroy();
    tankAI->poolDic.clear();
}

void MapCube::TellTank()
{
    tankAI->myMapCube = *this;
    if (!meDragCom) return;
    meDragCom->Get<Drag_Tank>()->mapCube = *this;
    meDragCom->SetName(object->GetNameKey());  // so that scripts can touch a role by its slot
}

}  // namespace MyGame
