#include "progression/talents/UI_TalentHome.h"

#include "account/player/SaveManager.h"
#include "engine/text/Numbers.h"
#include "engine/text/Unicode.h"
#include "progression/roles/UI_TeamEdit.h"
#include "progression/talents/UI_Talent.h"
#include "progression/talents/UI_TalentWash.h"
#include "rules/Talents.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

namespace {

const std::string white = "<color=#FFFFFF>", green = "<color=#3ad25d>", grey = "<color=#929292>",
                  colourEnd = "</color>";

// ---- values. Shares are 0.1 for 10 %.

float BasicShare(int line, int star, int level)
{
    const TalentDataClass& talent = SaveManager::me->dataTalent[line];
    return talent._att_3 + talent._oneLvAtt_3 * float(level - 1) +
           SaveManager::me->_TalentStarAddAtt(line, star, false);
}

float MainValue(int line, int star, int level)
{
    const TalentDataClass& talent = SaveManager::me->dataTalent[line];
    float first = 0;
    ReadNumber(talent._att, first);
    return Rules::GetTalentTuPoAtt(talent.tupoAtts, level) + first +
           SaveManager::me->_TalentStarAddAtt(line, star, true);
}

// The value and what it becomes with a gain; both have as many decimals as the first.
std::string Rounding(DesType type, float value, float gain = 0)
{
    if (type == DesType::isInt) return PrintNumber(Rounded(value + gain, 0));
    if (type == DesType::isNotPer) return PrintNumber(Rounded(value + gain, 1));
    const float percent = value * 100;
    return PrintNumber(Rounded(percent + gain * 100, percent >= 10 ? 1 : 2)) + "%";
}

// Tooltips cut whole numbers, as the battle does.
std::string TooltipNumber(DesType type, float value)
{
    if (type == DesType::isInt) return PrintNumber(Whole(value));
    if (type == DesType::isNotPer) return PrintNumber(value);
    return PrintNumber(Rounded(value * 100, 2)) + "%";
}

// "2.8% → 2.9%"; without the arrow at the top level.
std::string NowAndNext(DesType type, float now, float gain, int level)
{
    const std::string next =
        level < Rules::_maxTalentLevel ? " " + colourEnd + green + "→ " + Rounding(type, now, gain) : "";
    return white + Rounding(type, now) + next + colourEnd;
}

// ---- words

std::string BasicName(const TalentDataClass& talent)
{
    return LG::St(talent.attID_3 ? "L_talent_jichu1" : "L_talent_jichu0");
}

// Texts say "+6%" with [f1] and "6%" with [f2].
std::string EffectText(const TalentDataClass& talent, const std::string& withPlus, const std::string& plain)
{
    return ReplaceAll(ReplaceAll(LG::St(talent.des), "[f1]", withPlus), "[f2]", plain);
}

}  // namespace

std::string UI_TalentHome::GetTalentDes(const TalentDataClass& talentData, int _talentLine, int _level, int _star)
{
    const bool b_choosing = UI_TalentWash::me && UI_TalentWash::me->b_Opening;
    const bool b_active = b_choosing
                              ? UI_Talent::B_ChkeyIsCotainsTalentRecomLines(_talentLine, UI_TeamEdit::me->selectChKey)
                              : UI_Talent::B_TalentIsEquipChAndActiveMainAtt(_talentLine);
    const bool b_unworn = b_choosing || UI_Talent::_TalentIsEquipChkey(_talentLine) < 0;

    const std::string value = TooltipNumber(talentData.desType, MainValue(_talentLine, _star, _level));
    const std::string effect =
        EffectText(talentData, "<#FFEC4A>+" + value + "<#B5D1FF>", "<#FFEC4A>" + value + "<#B5D1FF>");
    return LG::St(talentData.name) + UIManager::titleSeparator + "+" +
           TooltipNumber(DesType::isPer, BasicShare(_talentLine, _star, _level)) + BasicName(talentData) + "<br>" +
           (b_active ? "" : "<#8A9D96>") + "[" + LG::St(b_active || b_unworn ? "L_xiaoguo" : "L_weishengxiao") + "]" +
           (b_active ? effect : RemoveColorSet(effect));
}

std::string UI_TalentHome::GetTalentDes_Compared(int _talentLine, int _star) const
{
    constexpr int levelsOfStep = 5;
    const TalentDataClass& talent = SaveManager::me->dataTalent[_talentLine];
    std::string steps;
    for (int level = 0; level <= Rules::_maxTalentLevel; level += levelsOfStep) {
        const bool b_now = _selectLevel / levelsOfStep == level / levelsOfStep;
        steps += (b_now ? green : grey) + Rounding(talent.desType, MainValue(_talentLine, _star, level));
        if (level < Rules::_maxTalentLevel) steps += (b_now ? colourEnd + grey : "") + "/";
        steps += colourEnd;
    }
    return EffectText(talent, "+ " + steps + " ", " " + steps + " ");
}

std::string UI_TalentHome::GetTalentDes_Compared_ATT3(int _talentLine, int _star, int _nowLevel)
{
    const TalentDataClass& talent = SaveManager::me->dataTalent[_talentLine];
    return BasicName(talent) + "+" +
           NowAndNext(DesType::isPer, BasicShare(_talentLine, _star, _nowLevel), talent._oneLvAtt_3, _nowLevel);
}

std::string UI_TalentHome::GetTargetStarTalentDes(int _talentLine, int _star, int _nowLevel)
{
    const TalentDataClass& talent = SaveManager::me->dataTalent[_talentLine];
    const std::string value = NowAndNext(talent.desType, MainValue(_talentLine, _star, _nowLevel), 0, _nowLevel);
    return RemoveBetweenTags(GetTalentDes_Compared_ATT3(_talentLine, _star, _nowLevel), "</color><", colourEnd) +
           "<br><br>[" + LG::St("L_xiaoguo") + "]" + EffectText(talent, "+ " + value + " ", " " + value + " ");
}

std::string UI_TalentHome::RemoveColorSet(const std::string& dataDes)
{
    return ReplaceAll(ReplaceAll(dataDes, "<#FFEC4A>", ""), "<#B5D1FF>", "");
}

std::string UI_TalentHome::RemoveBetweenTags(std::string input, const std::string& startTag, const std::string& endTag)
{
    for (size_t start = 0; !startTag.empty() && (start = input.find(startTag, start)) != input.npos;) {
        const size_t end = input.find(endTag, start + startTag.size());
        if (end == input.npos) break;
        input.erase(start, end + endTag.size() - start);
    }
    return input;
}

}  // namespace MyGame
