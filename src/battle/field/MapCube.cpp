/*
 * Ties a role, its head card and its drag handle to a slot and keeps the lists of the field in
 * step. SetTank takes the role from a card, BuildTank brings it into the fight, and DestroyTank
 * takes it out, either leaving it here dead or moving it to a parking slot through SwapTank.
 * RemoveTank ends role, card and handle together. The lists belong to GameManager and are shared
 * by the slots, so coming goes through AddToDic and withdrawing through RemoveFrmDic.
 */
#include "battle/field/MapCube.h"

#include <algorithm>

#include "battle/GameManager.h"
#include "battle/LevelData.h"
#include "battle/field/Drag_Tank.h"
#include "battle/field/MapCubeParent.h"
#include "battle/hud/TankStatus.h"
#include "content/BundleManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/ui/Slider.h"
#include "units/roles/TankAI.h"

template <>
struct engine::FieldRules<MyGame::MapPositions> : MapRules<std::map<int, Vec3>> {
    static bool Read(MyGame::MapPositions& field, std::string_view text, Binder&)
    {
        field.clear();
        // "40000: -9 0 5" becomes key 40000 with the position (-9, 0, 5). The first entry that
        // can't be read ends the reading with false; those before it stay in the field.
        return std::ranges::all_of(ListParts(text), [&](std::string_view entry) {
            const size_t colon = entry.find(':');
            int map = 0;
            return colon != entry.npos && ReadNumber(entry.substr(0, colon), map) &&
                   ReadFloats(entry.substr(colon + 1), &field[map][0], 3);
        });
    }
};

namespace MyGame {

using engine::Ref;

const engine::Class<MapCube> MapCube::listed = engine::Class<MapCube>("MapCube")
                                                   .Field("dic_type_vec3", &MapCube::dic_type_vec3)
                                                   .Field("dic_type_vec3Save", &MapCube::dic_type_vec3Save)
                                                   .Field("iAmEbase", &MapCube::iAmEbase)
                                                   .Field("levelDamage", &MapCube::levelDamage)
                                                   .Field("levelRange", &MapCube::levelRange)
                                                   .Field("levelRatetime", &MapCube::levelRatetime)
                                                   .Optional("tankAI", &MapCube::tankAI)
                                                   .Optional("freeSign", &MapCube::freeSign)
                                                   .Optional("takenSign", &MapCube::takenSign);

bool MapCube::B_InGround() const
{
    static const engine::Name inGround = "InGround";
    return object->tag == inGround;
}

bool MapCube::B_CanDead() const { return tankAI && tankAI->DeadHp(); }

bool MapCube::B_IsParking() const { return object->GetName() == MapCubeParent::parkingName; }

// ==== its role

void MapCube::SetTank(TankStatus& card)
{
    tankButton = card;
    tankAI = card.tankAI;
    TellTank();
    ShowWhetherFree();
}

// Needs a role from SetTank, as TankRevival uses tankAI without a check. It also serves a slot
// that already has a handle, which is then kept.
void MapCube::BuildTank()
{
    BundleManager::me->Load_Batlle_Ani_AB();
    TankRevival();
    CreatTankDragCom();
}

void MapCube::DestroyTank(bool b_firstCreat)
{
    if (!tankAI) return engine::Log("撤退失败，找不到TankGo!");  // no role to withdraw

    RemoveFrmDic();
    RemoveSkill();
    // A dead role keeps its slot and is not parked. On a first creation this is passed over,
    // whatever the hit points say.
    if (B_CanDead() && !b_firstCreat) return tankAI->Fall();

    ClosePanelOfRole();
    tankAI->LeaveField();
    tankAI->HideCanMergeMark();
    ReplaceMapCube();
}

void MapCube::DestroyTankIdleIE(bool b_firstCreat) { StartRoutine(DestroyTankIE(b_firstCreat)); }

engine::Routine MapCube::DestroyTankIE(bool b_firstCreat)
{
    // The role may come later than this call. Without the wait DestroyTank would find none, log
    // that and leave the role in the fight.
    co_await engine::Until([this] { return !B_TankisNULL(); });
    co_await engine::EndOfFrame();
    DestroyTank(b_firstCreat);
}

// The ring of its range hangs on the role.
void MapCube::ClosePanelOfRole()
{
    GameManager& field = *GameManager::gameManager;
    if (field.touchMapCube.Get() == this) field.CloseUpgradePannel();
}

// Parks the role.
void MapCube::ReplaceMapCube()
{
    if (B_IsParking()) return;
    SwapTank(MapCubeParent::me->NewParking());
    // Summons fill the slots in their order, so the slot just left is the last to be used again.
    object->SetLast();
}

void MapCube::TankRevival()
{
    TankMoveBackAndReset();
    AddToDic();
    if (tankAI->relifeSlider) tankAI->relifeSlider->object->Destroy();
}

void MapCube::TankMoveBackAndReset()
{
    // While this is set, SwapTank keeps the role out of the lists and ChangeToNewLevelPos does not
    // move it.
    tankAI->b_iAmHideTank = false;
    tankAI->ResetTank(true);
    PlaceBuff_Set();
    MyTankPosToMe();
    GameManager::gameManager->StopGuideHandAction();
}

Ref<MapCube> MapCube::RemoveTank()
{
    if (!tankAI) {
        engine::Log("撤退失败，找不到TankGo!");  // no role to withdraw
        return nullptr;
    }

    // The lists and halos are cleared first because they are found through tankAI, which is null a
    // few lines on.
    RemoveFrmDic();
    PlaceBuff_Remove();
    ClosePanelOfRole();
    std::exchange(tankAI, nullptr)->Remove();
    ShowWhetherFree();
    if (meDragCom) std::exchange(meDragCom, nullptr)->Destroy();
    if (tankButton) std::exchange(tankButton, nullptr)->object->Destroy();

    if (B_IsParking()) {
        object->Destroy();
        return nullptr;
    }
    object->SetLast();
    return *this;
}

// The slot that a role leaves waits for a summon as long as its new one would have.
static void ExchangeTurns(engine::Object& left, engine::Object& taken)
{
    if (left.Parent() != taken.Parent()) return left.SetLast();

    // Both places are read before the slot they belong to moves, as each move shifts the others.
    // With left at 2 and taken at 5, left goes to 5 and taken to 2.
    const int leftTurn = left.SiblingIndex();
    left.SetSiblingIndex(taken.SiblingIndex());
    taken.SetSiblingIndex(leftTurn);
}

void MapCube::SwapTank(MapCube& target)
{
    std::swap(tankAI, target.tankAI);
    std::swap(tankButton, target.tankButton);
    std::swap(meDragCom, target.meDragCom);
    ExchangeTurns(*object, *target.object);

    for (MapCube* slot : {this, &target}) {
        // Both slots leave the list, and AddToDic enters again those with a role that is not
        // hidden. So an empty or parking slot does not stay in it.
        std::erase(GameManager::gameManager->mapCubeList, Ref<MapCube>(*slot));
        slot->ShowWhetherFree();
        if (!slot->tankAI) continue;

        slot->TellTank();
        slot->MyTankPosToMe();
        if (slot->tankAI->b_iAmHideTank) continue;
        slot->AddToDic();
        slot->tankAI->ShowMyLevelMarks();
    }
    // This comes last because the loop above still uses the object.
    if (B_IsParking() && !tankAI) object->Destroy();
}

void MapCube::MoveBackTankButton()
{
    if (tankButton) tankButton->saveMapcube = *this;
}

void MapCube::TellTank()
{
    tankAI->myMapCube = *this;
    MoveBackTankButton();
    if (meDragCom) meDragCom->SetName(object->GetNameKey());  // so that scripts can touch a role by its slot
}

void MapCube::MyTankPosToMe()
{
    tankAI->ForceRemoveTaunt();  // whom it held up would fight on from there, out of everybody's reach
    tankAI->object->SetPosition(object->Position());
    tankAI->SaveNowPlacePosition();
}

void MapCube::ShowWhetherFree()
{
    if (freeSign) freeSign->SetActive(B_TankisNULL());
    if (takenSign) takenSign->SetActive(!B_TankisNULL());
}

void MapCube::CreatTankDragCom()
{
    if (meDragCom) return;
    const GameManager& field = *GameManager::gameManager;
    meDragCom = field.dragCach->Copy(&*field.dragHeadBox);
    meDragCom->Get<Drag_Tank>()->tankStatus = tankButton;
    // TellTank names a handle just when there is one, so it has to run again now that the handle
    // exists.
    TellTank();
}

// ==== the lists of the field

template <class T>
static void AddOnce(std::vector<Ref<T>>& list, const Ref<T>& entry)
{
    // A role can come back while it is still listed, so a second entry has to be prevented here.
    if (std::ranges::find(list, entry) == list.end()) list.push_back(entry);
}

void MapCube::AddToDic()
{
    AddOnce(GameManager::list_inBattleTanks, tankAI);
    AddOnce(GameManager::gameManager->mapCubeList, Ref<MapCube>(*this));
}

void MapCube::RemoveFrmDic()
{
    GameManager& field = *GameManager::gameManager;
    std::erase(GameManager::list_inBattleTanks, tankAI);
    std::erase(field.mapCubeList, Ref<MapCube>(*this));
}

void MapCube::PlaceBuff_Set()
{
    // Roles on slots of the other side never enter this list.
    if (!iAmEbase && tankAI->buff_chuNuHalo) AddOnce(GameManager::gameManager->chuNuTanks, tankAI);
}

static void LeaveAngerHalo(TankAI& role)
{
    if (role.buff_chuNuHalo) role._chuNuLayer = 0;
    std::erase(GameManager::gameManager->chuNuTanks, Ref<TankAI>(role));
}

void MapCube::PlaceBuff_Remove()
{
    // This and RemoveSkill differ in the second halo: here its counter is set to zero, there the
    // layer is taken off through RemoveBuffLayer.
    LeaveAngerHalo(*tankAI);
    if (tankAI->buff_zhenFenHalo) tankAI->_zhenFenLayer = 0;
}

void MapCube::RemoveSkill()
{
    LeaveAngerHalo(*tankAI);
    if (tankAI->buff_zhenFenHalo) tankAI->RemoveBuffLayer(TankAI::rallyLayer);
}

// ==== its position on each map

bool MapCube::HavePosData() const
{
    // A position of (0, 0, 0) counts as not filled in. If the whole first set is like that, or
    // empty, GetPosData answers the second one.
    return std::ranges::any_of(dic_type_vec3, [](const auto& entry) { return entry.second != engine::Vec3(0); });
}

void MapCube::ChangeToNewLevelPos(int _typeLevelID)
{
    const MapPositions positions = GetPosData();
    // Id 0 stands for the first map. An id that the chosen set does not name leads to the scene
    // position, even if the other set has it.
    const auto own = positions.find(_typeLevelID == 0 ? LevelData::firstMap : _typeLevelID);
    object->SetLocalPosition(own == positions.end() ? scenePosition : own->second);
    // The slot has moved by now, but a hidden role stays where it is and keeps its debuffs and
    // mine count.
    if (!tankAI || tankAI->b_iAmHideTank) return;

    MyTankPosToMe();
    tankAI->CleanDeBuff();
    tankAI->CleanMineCount();
}

}  // namespace MyGame
