#include "progression/talents/UI_TalentHome.h"

#include "account/player/SaveManager.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "rules/Talents.h"
#include "ui/Rgb.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

static int GradeOfTalent(int line) { return int(SaveManager::me->dataTalent[line].quality); }
static int ChipsShown(int line, int assignChips)
{
    return assignChips >= 0 ? assignChips : SaveManager::me->_HaveTalentChip(line);
}

bool UI_TalentHome::B_HaveThisTalent(int _talentLine)
{
    return SaveManager::me->dic_TalentLine_Level.contains(_talentLine);
}

int UI_TalentHome::LevelOf(int _talentLine) { return ValueOr(SaveManager::me->dic_TalentLine_Level, _talentLine, 1); }

bool UI_TalentHome::B_TalentStarIsMax(int _talentLine)
{
    return SaveManager::me->_TalentStar(_talentLine) >= Rules::_maxTalentStar;
}

bool UI_TalentHome::B_AddOneTalentIsStarUp(int _talentLine)
{
    const SaveManager& player = *SaveManager::me;
    return Rules::_ChipToTalentStar(player._HaveTalentChip(_talentLine) + 1, GradeOfTalent(_talentLine)) >
           player._TalentStar(_talentLine);
}

void UI_TalentHome::StarShow(const std::vector<Ref<Image>>& im_stars, int _star, int _quality)
{
    for (int i = 0; i < int(im_stars.size()); ++i) {
        im_stars[i]->object->SetActive(i < _star - 1);
        if (i < _star - 1) im_stars[i]->sprite = UIManager::GetTalentQualityStar(_quality);
    }
}

void UI_TalentHome::ResetStarShow(const std::vector<Ref<Image>>& im_stars, int _talentLine, int assignChips)
{
    const int quality = GradeOfTalent(_talentLine);
    StarShow(im_stars, Rules::_ChipToTalentStar(ChipsShown(_talentLine, assignChips), quality), quality);
}

void UI_TalentHome::ResetStarSlider(Slider& slider_star, int _talentLine, int assignChips)
{
    const int quality = GradeOfTalent(_talentLine);
    int chips = ChipsShown(_talentLine, assignChips);
    const int star = Rules::_ChipToTalentStar(chips, quality);
    slider_star.object->SetActive(true);
    slider_star.object->Need<Image>("Fill").colour = Rgb(quality == 0 ? 0xCC41F0 : quality == 1 ? 0xFCB434 : 0xAA350D);

    for (int reached = 2; reached <= star; ++reached) chips -= Rules::_TalentStarNeedChip(reached, quality);
    const int need = Rules::_TalentStarNeedChip(star + 1, quality);
    const bool b_max = star >= Rules::_maxTalentStar;
    slider_star.SetValue(b_max ? 1 : float(chips) / float(need));
    if (const Ref<Text> number = slider_star.GetBelow<Text>(true))
        number->text = b_max ? "Max" : std::to_string(chips) + "/" + std::to_string(need);
}

}  // namespace MyGame
