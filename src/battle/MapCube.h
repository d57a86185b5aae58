#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace engine {
template <class T>
class Class;
}

namespace MyGame {

class TankAI;
class TankStatus;

using ObjectRef = engine::Ref<engine::Object>;

// A place where one role can stand. Slots stay where the map has them; roles go from slot to slot, together
// with their head card and drag handle.
//
// Names: "x=3" on the battlefield, "P=3" on the bench. Tags: "InGround" on the battlefield, "NpcGround" where
// players may put nothing.
class MapCube : public engine::Component {
public:
    engine::Ref<TankAI> tankAI;          // the role; a dead one keeps its place
    engine::Ref<TankStatus> tankButton;  // its head card
    ObjectRef meDragCom;                 // its drag handle
    bool b_isReserved = false;           // a role is on its way here
    bool iAmEbase = false;               // belongs to the other side

    bool B_TankisNULL() const { return !tankAI; }
    bool B_IsFree() const { return !tankAI && !b_isReserved; }
    bool B_InGround() const;

    // The role that belongs to this head card comes here, whole again.
    void BuildTank(TankStatus& tankStatus);
    void RemoveTank();  // the role is gone for good
    // The role has died: it stays, grey, until it stands up again.
    void DestroyTank();
    void TankRevival();

    // Both roles change places; one of the slots may be empty.
    void SwapTank(MapCube& other);

    void MyTankPosToMe();     // the role stands where the slot is
    void CreatTankDragCom();  // so does its handle

    void ChangeToNewLevelPos(int _typeLevelID);  // where this map has the slot

private:
    std::vector<engine::Vec3> places;  // on each map, seen from the parent; one alone is for all maps

    void AddToDic();
    void RemoveFrmDic();
    void LeaveField();  // what a role's death and its removal have in common
    void OwnTank();     // tells the role and what belongs to it that they are here
    ObjectRef TankObject() const;

    static const engine::Class<MapCube> listed;
};

}  // namespace MyGame
