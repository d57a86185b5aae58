/*
 * Defines the shared reference to ItemManager and registers it by name.
 */
#include "account/ItemManager.h"

#include "engine/core/Class.h"

namespace MyGame {

engine::Ref<ItemManager> ItemManager::me;

static const auto listed = engine::Class<ItemManager>("ItemManager").Static("me", &ItemManager::me);

}  // namespace MyGame
