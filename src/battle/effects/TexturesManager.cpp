#include "battle/effects/TexturesManager.h"

#include "engine/core/Class.h"

namespace MyGame {

engine::Ref<TexturesManager> TexturesManager::me;

const engine::Class<TexturesManager> TexturesManager::listed =
    engine::Class<TexturesManager>("TexturesManager")
        .Static("me", &TexturesManager::me)
        .Field("hit", &TexturesManager::hit)
        .Field("buff_Ice", &TexturesManager::buff_Ice)
        .Field("buff_Bunring", &TexturesManager::buff_Bunring)
        .Field("buff_FuShi", &TexturesManager::buff_FuShi)
        .Field("buff_Bleed", &TexturesManager::buff_Bleed)
        .Field("dead", &TexturesManager::dead);

}  // namespace MyGame
