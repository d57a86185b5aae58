/*
 * Draws a talent's face from its data, a star count and a level. The short Show looks up the star
 * and level that apply to the player and hands them to the long one, which others can call with
 * values of their own, such as for a preview. ShowLevel changes the level alone and leaves the
 * rest of the face as it is.
 */
#include "progression/talents/TalentFace.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/talents/UI_TalentHome.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

// The talent's name is the one optional part here, which is why Show tests tx_talentName before it
// writes to it.
const Class<TalentFace> TalentFace::listed = Class<TalentFace>("TalentFace")
                                                 .Field("im_quality", &TalentFace::im_quality)
                                                 .Field("im_qualityMark", &TalentFace::im_qualityMark)
                                                 .Field("tx_grade", &TalentFace::tx_grade)
                                                 .Field("im_icon", &TalentFace::im_icon)
                                                 .Field("im_star", &TalentFace::im_star)
                                                 .Field("tx_level", &TalentFace::tx_level)
                                                 .Field("levelBox", &TalentFace::levelBox)
                                                 .Optional("tx_talentName", &TalentFace::tx_talentName);

void TalentFace::Show(int _talentLine)
{
    Show(_talentLine, SaveManager::me->_TalentStar(_talentLine), UI_TalentHome::LevelOf(_talentLine));
}

void TalentFace::Show(int _talentLine, int _star, int _level)
{
    constexpr const char* numerals[] = {"I", "II", "III", "IV", "V"};
    const TalentDataClass& talent = SaveManager::me->dataTalent[_talentLine];
    const int quality = int(talent.quality);
    im_quality->sprite = UIManager::GetTalentQualityBigBG(quality);
    im_qualityMark->sprite = UIManager::GetTalentQualitySmallMak(quality);
    tx_grade->text = numerals[std::clamp(quality, 0, 4)];
    im_icon->sprite = talent.icon;
    UI_TalentHome::StarShow(im_star, _star, quality);
    ShowLevel(_level);
    if (tx_talentName) tx_talentName->text = LG::St(talent.name);
}

void TalentFace::ShowLevel(int _level)
{
    // A level of 0 or less clears the number and hides its box as well, so no empty frame is left
    // on the face.
    tx_level->text = _level > 0 ? std::to_string(_level) : "";
    levelBox->SetActive(_level > 0);
}

}  // namespace MyGame
