#include "progression/talents/UI_RecomendScroll.h"

#include "account/player/SaveManager.h"
#include "data/Roles.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "progression/talents/UI_TalentHome.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_RecomendScroll> UI_RecomendScroll::listed = Class<UI_RecomendScroll>("UI_RecomendScroll")
                                                               .Field("heads", &UI_RecomendScroll::heads)
                                                               .Field("tx_All", &UI_RecomendScroll::tx_All);

void UI_RecomendScroll::CallRecomendScroll(int _talentLine)
{
    const SaveManager& player = *SaveManager::me;
    const bool b_all = player.dataTalent[_talentLine].b_recomAll;
    const std::vector<int>& roles = UI_TalentHome::me->dic_talentLine_Recomlines[_talentLine];
    tx_All->SetActive(b_all);
    for (size_t i = 0; i < heads.size(); ++i) {
        const bool b_shown = !b_all && i < roles.size();
        heads[i]->object->SetActive(b_shown);
        if (!b_shown) continue;

        const TankDataClass& role = player.dataTankM[roles[i]];
        heads[i]->sprite = UIManager::GetRoleQualityBGSprite(int(role.quality));
        Image& portrait = *heads[i]->object->Child(0)->Get<Image>();
        portrait.sprite = UIManager::GetRoleSmallSprite(role.headCath);
        UIManager::HeroHeadScriptsCanClickDes(portrait, roles[i]);
    }
    UIManager::RestGrid(*heads.front()->object->Parent());
}

}  // namespace MyGame
