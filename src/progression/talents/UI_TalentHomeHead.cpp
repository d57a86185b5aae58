#include "progression/talents/UI_TalentHomeHead.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "progression/talents/TalentFace.h"
#include "progression/talents/UI_TalentHome.h"
#include "rules/Talents.h"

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

void UI_TalentHomeHead::ResetExpShow()
{
    const SaveManager& player = *SaveManager::me;
    const int level = UI_TalentHome::LevelOf(_talentLine), quality = int(player.dataTalent[_talentLine].quality);
    face->tx_level->text = std::to_string(level);
    CanLevelUpCheck(player.CanPay({Item::gold, Rules::LevelUpTalentNeedGold(level + 1, quality)}) &&
                    player.CanPay({Item::talentExperience, Rules::LevelUpTalentNeedEXP(level + 1, quality)}));
}

void UI_TalentHomeHead::CanLevelUpCheck(bool b_canPay)
{
    b_canUp = b_canPay && UI_TalentHome::B_HaveThisTalent(_talentLine) &&
              UI_TalentHome::LevelOf(_talentLine) < Rules::_maxTalentLevel;
    im_levelUpMark->SetActive(b_canUp);
}

void UI_TalentHomeHead::CheckLockAndShow()
{
    const bool b_owned = UI_TalentHome::B_HaveThisTalent(_talentLine);
    im_lock->SetActive(!b_owned);
    face->im_qualityMark->object->SetActive(b_owned);
    if (!b_owned) im_levelUpMark->SetActive(false);
}

void UI_TalentHomeHead::ResetStarAndSliderShow()
{
    face->Show(_talentLine);
    UI_TalentHome::ResetStarSlider(*slider_star, _talentLine, -1);
}

void UI_TalentHomeHead::DownPointer()
{
    if (im_lock->IsActiveSelf()) return;
    UI_TalentHome::me->ResetLeft(_talentLine, *this);
    SetSelectLight();
}

void UI_TalentHomeHead::SetSelectLight()
{
    Object& light = *UI_TalentHome::me->selectLight;  // fills whatever carries it
    light.SetActive(true);
    light.SetParent(lightPoint.Get(), Keep::local);
}

}  // namespace MyGame
