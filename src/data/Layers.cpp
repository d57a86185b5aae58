#include "data/Layers.h"

namespace engine::Layers {

// As scene files call them.
[[maybe_unused]] static const uint8_t defined[] = {
    Define("MapCube", MapCube),
    Define("Authoring", Authoring),
    Define("Tank", Tank),
    Define("Enemy", Enemy),
    Define("Area", Area),
    Define("Cannon", Cannon),
    Define("LobbyModels", LobbyModels),
};

}  // namespace engine::Layers
