#include "progression/talents/UI_TalentHomeHead.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Slider.h"
#include "progression/talents/TalentFace.h"
#include "progression/talents/UI_TalentHome.h"

namespace MyGame {

using namespace engine;

const Class<UI_TalentHomeHead> UI_TalentHomeHead::listed =
    Class<UI_TalentHomeHead>("UI_TalentHomeHead")
        .Field("_talentLine", &UI_TalentHomeHead::_talentLine)
        .Field("lightPoint", &UI_TalentHomeHead::lightPoint)
        .Field("face", &UI_TalentHomeHead::face)
        .Field("slider_star", &UI_TalentHomeHead::slider_star)
        .Field("im_lock", &UI_TalentHomeHead::im_lock)
        .Field("im_levelUpMark", &UI_TalentHomeHead::im_levelUpMark)
        .Operation("DownPointer", &UI_TalentHomeHead::DownPointer);

void UI_TalentHomeHead::ShowMe()
{
    const bool b_owned = UI_TalentHome::B_HaveThisTalent(_talentLine);
    if (b_owned)
        face->Show(_talentLine);
    else
        face->Show(_talentLine, 1, 0);
    TalentFace::SliderShow(*slider_star, _talentLine, SaveManager::me->_HaveTalentChip(_talentLine));
    im_lock->SetActive(!b_owned);
    im_levelUpMark->SetActive(UI_TalentHome::B_CanLevelUp(_talentLine));
}

void UI_TalentHomeHead::DownPointer()
{
    if (UI_TalentHome::B_HaveThisTalent(_talentLine)) UI_TalentHome::me->ResetLeft(*this);
}

}  // namespace MyGame
