/*
 * Closes the open tooltip through UIManager on the one kind of pointer event that Handles accepts.
 */
#include "ui/popups/UI_DescripClose.h"

#include "engine/core/Class.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_DescripClose> UI_DescripClose::listed = Class<UI_DescripClose>("UI_DescripClose");

void UI_DescripClose::OnPointer(const PointerEvent&) { UIManager::uiManager->CloseDescription(); }

}  // namespace MyGame
