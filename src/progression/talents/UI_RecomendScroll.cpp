#include "progression/talents/UI_RecomendScroll.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "progression/talents/UI_Talent.h"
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
    tx_All->SetActive(b_all);

    size_t shown = 0;
    for (int chKey = 0; !b_all && chKey < player.dataTankM.Count() && shown < heads.size(); ++chKey) {
        if (!UI_Talent::B_ChkeyIsCotainsTalentRecomLines(_talentLine, chKey)) continue;
        const Ref<Image> frame = heads[shown++];
        const TankDataClass& role = player.dataTankM[chKey];
        frame->sprite = UIManager::GetRoleQualityBGSprite(int(role.quality));
        const Ref<Image> portrait = frame->object->Child(0)->Get<Image>();
        portrait->sprite = UIManager::GetRoleSmallSprite(role.headCath);
        UIManager::HeroHeadScriptsCanClickDes(*portrait, chKey);
    }
    for (size_t i = 0; i < heads.size(); ++i) heads[i]->object->SetActive(i < shown);
}

}  // namespace MyGame
