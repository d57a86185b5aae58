/*
 * Puts a talent's values into words with colour tags. Two numbers feed the texts: BasicShare, the
 * side bonus that is always a share, and MainValue, whose kind is given by the talent's desType.
 * Each is printed by a helper and, for the main value, set into the talent's own sentence by
 * Effect. The public functions differ in what they compare: a role that wears it, the level steps,
 * the next level, or a given star.
 */
#include "progression/talents/TalentTexts.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "engine/text/Numbers.h"
#include "progression/talents/UI_Talent.h"
#include "rules/Cells.h"
#include "rules/Talents.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using engine::PrintNumber;
using engine::Rounded;

static const std::string white = "<color=#FFFFFF>", green = "<color=#3ad25d>", grey = "<color=#929292>",
                         end = "</color>";

// ---- values. Shares are 0.1 for 10 %.

static float BasicShare(int line, int star, int level)
{
    const TalentDataClass& talent = SaveManager::me->dataTalent[line];
    // The first level is already in _att_3, hence level - 1: with 0.05 and 0.01 a level, level 3
    // gives 0.07 before the stars. The last argument asks for the stars' part for this share;
    // MainValue passes true for its own.
    return talent._att_3 + talent._oneLvAtt_3 * (level - 1) + SaveManager::me->_TalentStarAddAtt(line, star, false);
}

static float MainValue(int line, int star, int level)
{
    const TalentDataClass& talent = SaveManager::me->dataTalent[line];
    // The base value is kept as text in the data. Starting at 0 keeps the sum defined even if
    // nothing is read from it.
    float first = 0;
    engine::ReadNumber(talent._att, first);
    return first + Rules::TalentLevelGain(talent.tupoAtts, level) +
           SaveManager::me->_TalentStarAddAtt(line, star, true);
}

static std::string Percent(float share)
{
    // Small shares keep a second decimal so that little gains stay visible: 0.0567 becomes 5.67%,
    // while 0.1234 becomes 12.3%.
    const float percent = share * 100;
    return PrintNumber(Rounded(percent, percent >= 10 ? 1 : 2)) + "%";
}

static std::string MainNumber(int line, float value)
{
    const DesType type = SaveManager::me->dataTalent[line].desType;
    if (type == DesType::isPer) return Percent(value);
    // Whole-number talents are rounded here, so 7.9 reads 8, and the remaining kind keeps one
    // decimal.
    return PrintNumber(Rounded(value, type == DesType::isInt ? 0 : 1));
}

// Tooltips cut whole numbers, as the battle does.
static std::string MainNumber_Tooltip(int line, float value)
{
    // Unlike MainNumber, a whole-number talent at 7.9 reads 7 here. Shares keep up to two decimals
    // whatever their size.
    switch (SaveManager::me->dataTalent[line].desType) {
        case DesType::isInt:
            return PrintNumber(engine::Whole(value));
        case DesType::isNotPer:
            return PrintNumber(value);
        default:
            return PrintNumber(Rounded(value * 100, 2)) + "%";
    }
}

// ---- words

static std::string BasicName(int line)
{
    return LG::St(SaveManager::me->dataTalent[line].attID_3 ? "L_talent_jichu1" : "L_talent_jichu0");
}

// Texts say "+6%" with [f1] and "6%" with [f2].
static std::string Effect(int line, const std::string& withPlus, const std::string& plain)
{
    const std::string des = LG::St(SaveManager::me->dataTalent[line].des);
    return UIManager::ReplaceF2(UIManager::ReplaceF1(des, withPlus), plain);
}

std::string GetTalentDes(int _talentLine, int _level, int _star, int forChKey)
{
    // A negative forChKey means the role that wears the talent now. If nobody wears it, chKey
    // stays negative and the text is written as not active.
    const int wearer = UI_Talent::_TalentIsEquipChkey(_talentLine);
    const int chKey = forChKey >= 0 ? forChKey : wearer;
    const bool b_active = chKey >= 0 && UI_Talent::B_ChkeyIsCotainsTalentRecomLines(_talentLine, chKey);
    // Said only of the role that really wears the talent without being suited to it. When the text
    // is for a role that does not wear it, the effect is greyed but not called wasted.
    const bool b_wasted = !b_active && wearer >= 0 && wearer == chKey;

    const std::string value = MainNumber_Tooltip(_talentLine, MainValue(_talentLine, _star, _level));
    // The unmark is no closing tag: it sets the colour for the words that follow the value. An
    // inactive talent gets neither, so the grey put before the bracket runs on through the value.
    const std::string mark = b_active ? "<#FFEC4A>" : "", unmark = b_active ? "<#B5D1FF>" : "";
    return LG::St(SaveManager::me->dataTalent[_talentLine].name) + UIManager::titleSeparator + "+" +
           PrintNumber(Rounded(BasicShare(_talentLine, _star, _level) * 100, 2)) + "%" + BasicName(_talentLine) +
           "<br>" + (b_active ? "" : "<#8A9D96>") + "[" + LG::St(b_wasted ? "L_weishengxiao" : "L_xiaoguo") + "] " +
           Effect(_talentLine, mark + "+" + value + unmark, mark + value + unmark);
}

// Lists the main value at every fifth level, from 0 up to the top, and lights up the step the
// player is on.
std::string GetTalentDes_Compared(int _talentLine, int _star, int _nowLevel)
{
    constexpr int levelsOfStep = 5;
    std::string steps;
    for (int level = 0; level <= Rules::topTalentLevel; level += levelsOfStep) {
        // Whole division finds the step reached: level 7 gives 7 / 5 = 1, as does step 5, so that
        // one is green until level 10.
        const bool b_now = _nowLevel / levelsOfStep == level / levelsOfStep;
        if (level > 0) steps += grey + "/" + end;
        steps += (b_now ? green : grey) + MainNumber(_talentLine, MainValue(_talentLine, _star, level)) + end;
    }
    // The plus sign stands once before the whole row instead of before each step.
    return Effect(_talentLine, "+" + steps, steps);
}

// Writes the side bonus now and, after an arrow, at the next level. The name leads here, so it is
// trimmed and given its own space, while the other texts append it straight to the number.
std::string GetTalentDes_Compared_ATT3(int _talentLine, int _star, int _nowLevel)
{
    const float now = BasicShare(_talentLine, _star, _nowLevel);
    std::string des = std::string(engine::Trimmed(BasicName(_talentLine))) + " " + white + "+" + Percent(now) + end;
    // At the top level there is no next value to promise, so the arrow is left out.
    if (_nowLevel < Rules::topTalentLevel)
        des += " " + green + "→ " + Percent(BasicShare(_talentLine, _star, _nowLevel + 1)) + end;
    return des;
}

// Gives both effects for a chosen star and level without colours. It takes no role into account
// and rounds through MainNumber, so a whole-number talent can read one higher than in its tooltip.
std::string GetTargetStarTalentDes(int _talentLine, int _star, int _nowLevel)
{
    const std::string value = MainNumber(_talentLine, MainValue(_talentLine, _star, _nowLevel));
    return "+" + Percent(BasicShare(_talentLine, _star, _nowLevel)) + BasicName(_talentLine) + "<br><br>[" +
           LG::St("L_xiaoguo") + "] " + Effect(_talentLine, "+" + value, value);
}

}  // namespace MyGame
