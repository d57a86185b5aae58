#include "account/login/LoginDataManager.h"

#include "engine/core/Class.h"

namespace MyGame {

engine::Ref<LoginDataManager> LoginDataManager::me;

const engine::Class<LoginDataManager> LoginDataManager::listed =
    engine::Class<LoginDataManager>("LoginDataManager").Static("me", &LoginDataManager::me);

void LoginDataManager::OnCreated()
{
    me = *this;
    object->KeepOverScenes();
}

}  // namespace MyGame
