/*
 * Turns the horizontal gap on the UI canvas between this object and targetPoint into a step along
 * local z, frame by frame.
 */
#include "battle/view/ScencePlanManager.h"

#include "battle/GameManager.h"
#include "engine/core/Class.h"
#include "ui/UIManager.h"

namespace MyGame {

const engine::Class<ScencePlanManager> ScencePlanManager::listed =
    engine::Class<ScencePlanManager>("ScencePlanManager")
        .Field("targetPoint", &ScencePlanManager::targetPoint)
        .Field("b_moveCamera", &ScencePlanManager::b_moveCamera);

void ScencePlanManager::OnFrame()
{
    if (!UIManager::b_saveFlipIsPortrait || !b_moveCamera || !GameManager::gameManager) return;

    constexpr float canvasUnitsPerUnit = 17.893f;
    const GameManager& field = *GameManager::gameManager;
    const float dx = field.WorldToUIPosition(object->Position()).x - field.WorldToUIPosition(targetPoint->Position()).x;
    // A gap of 35.786 canvas units moves z by 2. Gaps up to 0.01 count as lined up.
    if (std::abs(dx) > 0.01f)
        object->SetLocalPosition(object->LocalPosition() + engine::Vec3(0, 0, dx / canvasUnitsPerUnit));
}

}  // namespace MyGame
