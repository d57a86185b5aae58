#include "account/login/LongTimeNoOperation.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/services/Device.h"

namespace MyGame {

const engine::Class<LongTimeNoOperation> LongTimeNoOperation::listed =
    engine::Class<LongTimeNoOperation>("LongTimeNoOperation")
        .Field("IsEditorOpen", &LongTimeNoOperation::IsEditorOpen)
        .Operation("OpenCheck", &LongTimeNoOperation::OpenCheck)
        .Operation("CloseCheck", &LongTimeNoOperation::CloseCheck);

void LongTimeNoOperation::OpenCheck()
{
    lasterTime = float(engine::GameTime());
    if (engine::Device::Info().b_mobile || IsEditorOpen) isOpenCheck = true;
}

}  // namespace MyGame
