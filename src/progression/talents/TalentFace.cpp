#include "progression/talents/TalentFace.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "rules/Talents.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

const Class<TalentFace> TalentFace::listed = Class<TalentFace>("TalentFace")
                                                 .Field("im_quality", &TalentFace::im_quality)
                                                 .Field("im_icon", &TalentFace::im_icon)
                                                 .Field("im_star", &TalentFace::im_star)
                                                 .Field("tx_level", &TalentFace::tx_level);

void TalentFace::Show(int _talentLine)
{
    const SaveManager& player = *SaveManager::me;
    Show(_talentLine, player._TalentStar(_talentLine), ValueOr(player.dic_TalentLine_Level, _talentLine, 1));
}

void TalentFace::Show(int _talentLine, int _star, int _level)
{
    const TalentDataClass& talent = SaveManager::me->dataTalent[_talentLine];
    im_quality->sprite = UIManager::GetRoleQualityBGSprite(int(talent.quality));
    im_icon->sprite = talent.icon;
    StarShow(im_star, _star);
    tx_level->text = _level > 0 ? std::to_string(_level) : "";
}

void TalentFace::StarShow(const std::vector<Ref<Image>>& im_stars, int _star)
{
    for (size_t i = 0; i < im_stars.size(); ++i) im_stars[i]->object->SetActive(int(i) < _star - 1);
}

void TalentFace::SliderShow(Slider& slider_star, int _talentLine, int chips)
{
    const int quality = int(SaveManager::me->dataTalent[_talentLine].quality);
    const int star = Rules::TalentStar(chips, quality);
    const Ref<Text> number = slider_star.GetBelow<Text>();
    if (star >= Rules::topTalentStar) {
        slider_star.SetValue(1);
        if (number) number->text = LG::St("L_ui_max");
        return;
    }

    for (int reached = 2; reached <= star; ++reached) chips -= Rules::TalentStarChips(reached, quality);
    const int need = Rules::TalentStarChips(star + 1, quality);
    slider_star.SetValue(float(chips) / need);
    if (number) number->text = std::to_string(chips) + "/" + std::to_string(need);
}

}  // namespace MyGame
