#include "ui/widgets/UITargetToModelPos.h"

#include "engine/core/Class.h"
#include "engine/drawing/Camera.h"
#include "engine/ui/Canvas.h"

namespace MyGame {

using namespace engine;

const Class<UITargetToModelPos> UITargetToModelPos::listed =
    Class<UITargetToModelPos>("UITargetToModelPos")
        .Optional("targetModel", &UITargetToModelPos::targetModel)
        .Field("target3DCamera", &UITargetToModelPos::target3DCamera)
        .Field("targetCanvas", &UITargetToModelPos::targetCanvas);

void UITargetToModelPos::SetMe()
{
    if (targetModel) SetToTarget(*targetModel);
}

void UITargetToModelPos::SetToTarget(Object& model)
{
    object->SetAnchored(LocalPoint(*targetCanvas, target3DCamera->ToScreen(model.Position())));
}

}  // namespace MyGame
