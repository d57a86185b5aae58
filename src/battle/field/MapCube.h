#pragma once
#include <map>
#include "engine/core/Component.h"

namespace MyGame {

class TankAI;
class TankStatus;

// Local positions by map type id. Scene files write "40000: -9 0 5, 40100: -6 0 2".
struct MapPositions : std::map<int, engine::Vec3> {};

// A slot, where one role can stand. Slots stay where the map has them; roles go from slot to slot, and their head
// cards and drag handles with them. The order of the slots below their parent is the order in which summons fill them.
//
// Names: "x=3" on the battlefield, "P=3" on the bench. Tags: "InGround" on the battlefield, "NpcGround" where
// players may put nothing. A parked role waits on a slot of its own, far off the map, which goes when the role leaves.
class MapCube : public engine::Component {
public:
    engine::Ref<TankAI> tankAI;  // the role; one that is just coming, has died or is parked is hidden
    engine::Ref<TankStatus> tankButton;
    engine::Ref<engine::Object> freeSign, takenSign;         // the latter is seen while its role is far away
    bool iAmEbase = false;                                   // belongs to the other side
    int levelDamage = 0, levelRange = 0, levelRatetime = 0;  // points spent on the slot; nobody can so far

    bool B_TankisNULL() const { return !tankAI; }
    bool B_InGround() const;
    bool B_CanDead() const;

    // ---- its role

    void SetTank(TankStatus& card);  // keeps the slot for a new role
    void BuildTank();                // it jumps onto its slot, whole
    // Out of the fight. The dead stay, grey, until their revival; the living are parked, and so is every first
    // creation.
    void DestroyTank(bool b_firstCreat = false);
    void DestroyTankIdleIE(bool b_firstCreat);  // the same, after the frame in which the slot has a role
    void TankRevival();
    engine::Ref<MapCube> RemoveTank();  // gone for good; answers the slot if that is free now
    void SwapTank(MapCube& target);     // which may be empty
    void MoveBackTankButton();          // tells the head card that this is its slot

    // Where parked roles wait, and their handles.
    static constexpr engine::Vec3 vector4000{4000, 0, 0};

    // ---- its position on each map. A map that names none has the slot where the scene put it.

    void ChangeToNewLevelPos(int _typeLevelID);
    bool HavePosData() const;  // in the first set
    MapPositions GetPosData() const { return HavePosData() ? dic_type_vec3 : dic_type_vec3Save; }
    void SetPosData(const MapPositions& positions) { dic_type_vec3Save = positions; }
    MapPositions dic_type_vec3;  // the first set

private:
    MapPositions dic_type_vec3Save;  // counts while the first set has no data
    engine::Vec3 scenePosition{0};
    engine::Ref<engine::Object> meDragCom;  // the handle

    void OnCreated() override { scenePosition = object->LocalPosition(); }
    engine::Routine DestroyTankIE(bool b_firstCreat);
    bool B_IsParking() const;
    void ClosePanelOfRole();
    void ReplaceMapCube();
    void TankMoveBackAndReset();
    void MyTankPosToMe();
    void CreatTankDragCom();
    void TellTank();
    void ShowWhetherFree();
    void AddToDic();
    void RemoveFrmDic();
    void PlaceBuff_Set();
    void PlaceBuff_Remove();
    void RemoveSkill();

    static const engine::Class<MapCube> listed;
};

}  // namespace MyGame
