#pragma once
#include <string>

#include "engine/core/Component.h"

namespace MyGame {

// Production in the lobby. It belongs to modes that are not played, so there is only its line to the backend.
class UI_BuildSet : public engine::Component {
public:
    void Cloud_Build(std::string severType, std::string buildType);

private:
    static const engine::Class<UI_BuildSet> listed;
};

}  // namespace MyGame
