#pragma once
#include <string>

#include "engine/core/Component.h"

namespace MyGame {

// Awakens one tier of an entry of the collection book. It is sent when the book closes.
class UI_HandBookAwakeBtn : public engine::Component {
public:
    std::string type;  // "role" or "talent"
    int _line = 0;
    int _qID = -1;  // the tier

    void BtnAwakeQuality();

private:
    void SaveData() const;

    static const engine::Class<UI_HandBookAwakeBtn> listed;
};

}  // namespace MyGame
