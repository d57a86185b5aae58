#include "progression/talents/UI_RecomendTalent.h"

#include "engine/core/Class.h"
#include "progression/talents/UI_RecomendChild.h"
#include "progression/talents/UI_Talent.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_RecomendTalent> UI_RecomendTalent::listed =
    Class<UI_RecomendTalent>("UI_RecomendTalent")
        .Field("recommended", &UI_RecomendTalent::recommended)
        .Operation("BtnCallMe", &UI_RecomendTalent::BtnCallMe)
        .Operation("BtnCloseSet", &UI_RecomendTalent::BtnCloseSet);

void UI_RecomendTalent::BtnCallMe()
{
    const std::vector<int> lines = UI_Talent::GetThisChRecomTalens();
    for (size_t i = 0; i < recommended.size(); ++i) {
        recommended[i]->object->SetActive(i < lines.size());
        if (i < lines.size()) recommended[i]->SetMe(lines[i]);
    }
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

void UI_RecomendTalent::BtnCloseSet() { UIManager::uiManager->SetClosePannel(*object); }

}  // namespace MyGame
