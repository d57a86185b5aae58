#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

class TankAI;

// A place where one role can stand. Slots stay where the map has them; roles go from slot to slot, and their drag
// handles with them.
//
// Names: "x=3" on the battlefield, "P=3" on the bench. Tags: "InGround" on the battlefield, "NpcGround" where
// players may put nothing.
class MapCube : public engine::Component {
public:
    engine::Ref<TankAI> tankAI;  // the role; one that is just coming, or has died, is hidden
    bool iAmEbase = false;       // belongs to the other side

    bool B_TankisNULL() const { return !tankAI; }
    bool B_InGround() const;

    void SetTank(TankAI& newTank);  // keeps the place for a new role
    void BuildTank();               // it jumps onto its place, whole
    void DestroyTank();             // it has died: it stays, grey, until its revival
    void TankRevival();
    void RemoveTank();  // it is gone for good

    void SwapTank(MapCube& other);  // one of the two may be empty

    void MyTankPosToMe();  // the role stands where the slot is
    void ChangeToNewLevelPos(int _typeLevelID);

private:
    std::vector<engine::Vec3> places;       // on each map, seen from the parent; one alone is for all maps
    engine::Ref<engine::Object> meDragCom;  // the handle

    void CreatTankDragCom();
    void AddToDic();
    void LeaveField();
    void TellTank();  // role and handle: this is their slot

    static const engine::Class<MapCube> listed;
};

}  // namespace MyGame
