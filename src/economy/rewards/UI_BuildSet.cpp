#include "economy/rewards/UI_BuildSet.h"

#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"

namespace MyGame {

const engine::Class<UI_BuildSet> UI_BuildSet::listed("UI_BuildSet");

void UI_BuildSet::Cloud_Build(std::string severType, std::string buildType)
{
    BackendManager::me->Ask("Build", {{"rc_type", severType}, {"rc_buildKey", buildType}, {"rc_inputCHJ", "0"}}, {},
                            {.failure = "失败，重新尝试", .resends = 4});
}

}  // namespace MyGame
