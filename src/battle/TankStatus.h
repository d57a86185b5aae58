#pragma once
#include "engine/core/Component.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace MyGame {

class MapCube;
class TankAI;

// The head card of a role in battle. It never shows; it ties a role to its slot and its drag handle.
class TankStatus : public engine::Component {
public:
    int _tankLine = -1;                // role key
    engine::Ref<MapCube> saveMapcube;  // where the role stands
    engine::Ref<TankAI> tankAI;
    bool b_buttonLock = false;  // the role waits for its revival

    engine::Ref<engine::Image> im_head;   // its portrait
    engine::Ref<engine::Image> lockMask;  // how long it still has to wait
    engine::Ref<engine::Text> tx_level;   // of the account
};

}  // namespace MyGame
