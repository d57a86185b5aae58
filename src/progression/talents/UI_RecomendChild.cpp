#include "progression/talents/UI_RecomendChild.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Text.h"
#include "progression/talents/TalentFace.h"
#include "progression/talents/UI_TalentHome.h"

namespace MyGame {

using namespace engine;

const Class<UI_RecomendChild> UI_RecomendChild::listed = Class<UI_RecomendChild>("UI_RecomendChild")
                                                             .Field("face", &UI_RecomendChild::face)
                                                             .Field("tx_des", &UI_RecomendChild::tx_des)
                                                             .Field("obj_lock", &UI_RecomendChild::obj_lock);

void UI_RecomendChild::SetMe(int _talentLine)
{
    face->Show(_talentLine, 1, 0);
    tx_des->text = UI_TalentHome::GetTalentDes(SaveManager::me->dataTalent[_talentLine], _talentLine, 1, 1);
    obj_lock->SetActive(!UI_TalentHome::B_HaveThisTalent(_talentLine));
}

}  // namespace MyGame
