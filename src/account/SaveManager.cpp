/*
 * Loads the game's tables when the component is created and hands them to the local backend, if
 * there is one.
 */
#include "account/SaveManager.h"

#include "backend/LocalBackend.h"
#include "content/BundleManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"

namespace MyGame {

engine::Ref<SaveManager> SaveManager::me;

static const auto listed =
    engine::Class<SaveManager>("SaveManager").Static("me", &SaveManager::me).Field("inBattle", &SaveManager::inBattle);

void SaveManager::OnCreated()
{
    me = *this;
    StartRoutine(AwakeSet());
}

// Ends inside the creation: the tables are there before the first answer of the backend.
engine::Routine SaveManager::AwakeSet()
{
    BundleManager::me->GetLocalData();
    co_await engine::Until([] { return BundleManager::b_getlocalDataOver; });
    // With b_lobbyAndDataNotUseBundle set, missing tables end the routine before the hand-over;
    // the message asks for the Data and Level files in the resource folder.
    if (!dataTankM && BundleManager::b_lobbyAndDataNotUseBundle) {
        engine::LogError("调试模式下需要把Data和Level文件拖拽到资源目录里！！");
        co_return;
    }
    if (Backend::LocalBackend* backend = Backend::LocalBackend::me) backend->UseTables(Backend::WithPanelTables(*this));
}

}  // namespace MyGame
