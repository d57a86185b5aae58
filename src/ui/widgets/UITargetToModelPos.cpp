/*
 * Projects a model's position through the 3D camera and turns the screen point into a point of the
 * target canvas, where the widget is anchored. The start and the frames use targetModel until
 * SetToTarget sets the lock, which nothing here clears.
 */
#include "ui/widgets/UITargetToModelPos.h"

#include "engine/core/Class.h"
#include "engine/drawing/Camera.h"
#include "engine/ui/Canvas.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UITargetToModelPos> UITargetToModelPos::listed =
    Class<UITargetToModelPos>("UITargetToModelPos")
        .Optional("targetModel", &UITargetToModelPos::targetModel)
        .Field("target3DCamera", &UITargetToModelPos::target3DCamera)
        .Field("targetCanvas", &UITargetToModelPos::targetCanvas);

void UITargetToModelPos::SetMe()
{
    // Does not ask for the lock: a direct call moves the widget back over targetModel even after
    // SetToTarget.
    if (targetModel) PlaceOver(*targetModel);
}

void UITargetToModelPos::SetToTarget(Object& model)
{
    b_lockUpdate = true;
    PlaceOver(model);
}

// A widget that was shown and placed in one go starts only afterwards.
void UITargetToModelPos::OnStarted()
{
    if (!b_lockUpdate) SetMe();
}

void UITargetToModelPos::OnFrame()
{
    if (UIManager::b_saveFlipIsPortrait && !b_lockUpdate) SetMe();
}

void UITargetToModelPos::PlaceOver(const Object& model)
{
    object->SetAnchored(LocalPoint(*targetCanvas, target3DCamera->ToScreen(model.Position())));
}

}  // namespace MyGame
