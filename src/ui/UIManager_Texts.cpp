/*
 * Turns table cells, numbers, enums and skill data into the lists, texts and colours that the
 * interface shows. Names and colours are mostly picked from small tables through EntryFor, which
 * answers an unknown number with the last entry, and several methods read their data from
 * SaveManager::me, which must exist by then. The longest path is GetFixedSkillDes: WithTrigger
 * fills in when the skill fires, then up to three passive skills fill in its strength by way of
 * the Replace methods.
 */
#include <algorithm>
#include <utility>

#include "account/player/SaveManager.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/text/Numbers.h"
#include "engine/text/Unicode.h"
#include "rules/Cells.h"
#include "rules/LoopLevels.h"
#include "ui/LG.h"
#include "ui/Rgb.h"
#include "ui/UIManager.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::Colour;
using engine::PrintNumber;
using engine::ReplaceAll;

// ---- lists inside cells

// In the log, all readers of numbers go by one name, and all readers of texts by another.
static bool HasText(const std::string& cell, const char* reader)
{
    // An empty cell is reported but not fatal: the callers of this test then return an empty list.
    if (cell.empty()) engine::LogError(std::string(reader) + ": Input string is null or empty");
    return !cell.empty();
}

std::vector<int> UIManager::StringToIntList(const std::string& str)
{
    return HasText(str, "StringToIntList") ? Rules::Numbers(str) : std::vector<int>();
}

std::vector<float> UIManager::StringToFloatList(const std::string& str)
{
    return HasText(str, "StringToIntList") ? Rules::Decimals(str) : std::vector<float>();
}

// Empty parts stay, so that each keeps its index.
static std::vector<std::string> Split(std::string_view text, char separator)
{
    std::vector<std::string> parts;
    // The view is cut from the front after each separator, while the parts own their text. "a||b"
    // gives "a", "" and "b"; an empty text gives one empty part.
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        parts.emplace_back(text.substr(0, end));
    parts.emplace_back(text);
    return parts;
}

static std::vector<std::string> SplitCell(const std::string& cell, char separator)
{
    // Differs from Split for an empty cell: the list has no parts at all, so callers must check
    // its size before they index it.
    return HasText(cell, "StringToStringList") ? Split(cell, separator) : std::vector<std::string>();
}

std::vector<std::string> UIManager::StringToStringList(const std::string& str) { return SplitCell(str, '|'); }
std::vector<std::string> UIManager::StringEqualToStringList(const std::string& str) { return SplitCell(str, '='); }
std::vector<std::string> UIManager::String__ToStringList(const std::string& str) { return SplitCell(str, '_'); }
std::vector<std::string> UIManager::StringTwoPointToStringList(const std::string& str) { return SplitCell(str, ':'); }
// Goes to Split directly, so an empty path is not logged and gives one empty part.
std::vector<std::string> UIManager::PathStringToPathStringList(const std::string& str) { return Split(str, '/'); }

std::vector<std::string> UIManager::StringSSToStringList(const std::string& str)
{
    // Logs an empty row but goes on, so the result has one empty part, where the SplitCell methods
    // return none.
    if (str.empty()) engine::LogError("该行未填写，请检查");  // this row is not filled in
    return Split(str, '&');
}

// ---- numbers

std::string UIManager::ToThousand(int _value)
{
    if (_value < 1000) return PrintNumber(_value);
    // 1234 becomes 1.234 and then "1.2K". Negative values have already left through the first
    // line, unshortened.
    if (_value < 1000000) return PrintNumber(FloatFixLast(float(_value) / 1000, 1)) + "K";
    return PrintNumber(FloatFixLast(float(_value) / 1000000, 1)) + "M";
}

float UIManager::FloatFixLast(float input, int lastNum) { return engine::Rounded(input, lastNum); }

std::string UIManager::GetRealTime(float _inputSecond)
{
    const int seconds = engine::Whole(_inputSecond);
    // 3725 seconds give 3725 / 3600 = 1, 62 % 60 = 2 and 3725 % 60 = 5, so "01:02:05". Hours do
    // not wrap into days: 90000 seconds give "25:00:00".
    return engine::PrintPadded(seconds / 3600, 2) + ":" + engine::PrintPadded(seconds / 60 % 60, 2) + ":" +
           engine::PrintPadded(seconds % 60, 2);
}

std::string UIManager::GetRealTime_NoSecond(float _inputSecond)
{
    const int minutes = engine::Whole(_inputSecond) / 60;
    // 3725 seconds are 62 whole minutes, shown as "01:02:00"; the seconds are dropped but keep
    // their place. Up to and including 60 seconds the text is "<1".
    return _inputSecond <= 60 ? "<1" : checkOO(minutes / 60) + ":" + checkOO(minutes % 60) + ":00";
}

std::string UIManager::checkOO(int _a) { return (_a <= 9 ? "0" : "") + PrintNumber(_a); }

// n & (n - 1) clears the lowest set bit, so nothing is left if it was the only one: 8 & 7 is 0,
// but 6 & 5 is 4. Zero would pass that test and is ruled out first.
bool UIManager::isPowerOfTwo(int n) { return n > 0 && (n & (n - 1)) == 0; }

std::vector<int> UIManager::GetRandomInt(std::vector<int>& list, int _getCount)
{
    // Shuffles the caller's own list in place, from the back. Each draw must lie between 0 and k -
    // 1, so that places already settled are not touched again.
    for (int k = int(list.size()); k > 1; --k) std::swap(list[k - 1], list[engine::RandomInt(0, k)]);

    std::vector<int> drawn;
    // Looks only at the first _getCount places and leaves out repeated values, so the result can
    // be shorter than asked for: {5, 5, 7} with a count of 2 may give just {5}.
    for (int i = 0; i < std::min(int(list.size()), _getCount); ++i)
        if (std::ranges::count(drawn, list[i]) == 0) drawn.push_back(list[i]);
    return drawn;
}

bool UIManager::B_IsNumber(const std::string& inputSring)
{
    // Read as a uint8_t, whose range is 0 to 255. The value is dropped; only the success of the
    // reading counts.
    uint8_t number = 0;
    return engine::ReadNumber(inputSring, number);
}

// ---- names

// By a grade, or by the number of an enum. The last one counts for everything beyond.
template <class Value, size_t count>
static const Value& EntryFor(const Value (&values)[count], int kind)
{
    // Negative numbers take the last entry too: in a table of six, both -1 and 9 give index 5. A
    // new entry therefore belongs before the last one.
    return values[kind >= 0 && kind < int(count) ? kind : count - 1];
}

std::string UIManager::LevelName(const std::string& inputLevelID)
{
    const int level = Rules::NumberAt(inputLevelID, 1);
    // Loop levels are tested first, so a number that fits both ranges counts as a stage. Layers
    // count from 0 and are shown from 1.
    if (const int layer = level - Rules::loopMode; layer >= 0 && layer < 10000)
        return "<color=#84FFA7>STAGE" + PrintNumber(layer + 1) + "</color>";

    const int challenge = level - 10000;
    // Numbers outside both ranges have no name, and the caller gets an empty text.
    if (challenge < 0 || challenge > 9999) return {};

    struct Difficulty {
        const char *term, *colour;
    };
    constexpr Difficulty difficulties[] = {{"L_putong", "BFF1FF"}, {"L_kunnan", "ECCD90"}, {"L_emeng", "FFB9AC"}};
    // The difficulty repeats in threes up to 7 and then stays at the third, while the tier below
    // rises after 2 and after 5. Challenge 4 gives 4 % 3 = 1, the second difficulty, in tier 2;
    // challenge 20 gives the third difficulty in tier 3.
    const auto& [term, colour] = difficulties[challenge > 7 ? 2 : challenge % 3];
    const char* tier = challenge <= 2 ? "1" : challenge <= 5 ? "2" : "3";
    return "<color=#7895FF>" + LG::St("L_tiaozhan") + tier + "(<color=#" + colour + ">" + LG::St(term) +
           "</color>)</color>";
}

std::string UIManager::ChapterLevelName(const std::string& inputLevelID)
{
    const int layer = Rules::NumberAt(inputLevelID, 1) - Rules::loopMode;
    if (layer < 0 || layer > 9999) return {};
    return "<color=#84FFA7>" + LG::St("L_zangjie") + PrintNumber(layer + 1) + "</color>";
}

std::string UIManager::ReturnTargetText(Target target)
{
    if (target == Target::nearDisEnemy) return LG::St("L_name_zuijin");
    // The other targets have no text of their own and give an empty one.
    return target == Target::longDisEnemy ? LG::St("L_name_zuiyuan") : "";
}

std::string UIManager::QualityName(int chKey)
{
    const int quality = SaveManager::me->GetTankQuality(chKey);
    // Everything other than 0 and 1, negative values included, gets the third name.
    return LG::St(quality == 0 ? "L_name_q2" : quality == 1 ? "L_name_q3" : "L_name_q4");
}

std::string UIManager::ReturnAtkModeText(int _tankLine)
{
    // Ordered by the number of AtkType. The last entry repeats the first, so an unknown mode reads
    // like mode 0.
    constexpr const char* terms[] = {"L_hit_danti",   "L_hit_rangemonster", "L_hit_line", "L_hit_sanxing",
                                     "L_hit_rangemy", "L_hit_tans5",        "L_hit_danti"};
    return LG::St(EntryFor(terms, int(SaveManager::me->dataTankM[_tankLine].AtkType)));
}

std::string UIManager::ReturnRoleDingWeiText(DingWei dingWei)
{
    constexpr const char* terms[] = {"L_dingwei_damage", "L_dingwei_denfen",   "L_dingwei_heal", "L_dingwei_contorl",
                                     "L_dingwei_all",    "L_dingwei_zhaohuan", "L_dingwei_all"};
    return LG::St(EntryFor(terms, int(dingWei)));
}

// ---- colours

const Colour UIManager::color_white = Rgb(0xFFFFFF);
const Colour UIManager::color_red = Rgb(0xFF303A);
const Colour UIManager::color_green = Rgb(0x3CFF00);
const Colour UIManager::color_gray = Rgb(0x7D7D7D);
const Colour UIManager::color_yellow = Rgb(0xFFCF58);
const Colour UIManager::color_layerBtn = Rgb(0xC9B99D);
const Colour UIManager::color_lvBtnGray = Rgb(0x8CD7EB);
const Colour UIManager::color_normal = Rgb(0xF0F0D7);
const Colour UIManager::color_white_rgba = Rgb(0xFFFFFF);
const Colour UIManager::color_red_rgba = Rgb(0xFF303A);

Colour UIManager::QualityColor(int _qualityID)
{
    constexpr uint32_t colours[] = {0xD4E0E9, 0x78ED8C, 0x5AB4FF, 0xAA73CF, 0xF0AE38, 0xFFFDF0};
    return Rgb(EntryFor(colours, _qualityID));
}

Colour UIManager::GetQualityTextColor32(int _quality)
{
    constexpr uint32_t colours[] = {0xD3A6F7, 0xF1C345, 0xFF8637};
    return Rgb(EntryFor(colours, _quality));
}

Colour UIManager::GetQualityFrontNameColor32(int _quality)
{
    constexpr uint32_t colours[] = {0xEBDAFF, 0xFFF0B8, 0xFFD2B0};
    return Rgb(EntryFor(colours, _quality));
}

Colour UIManager::ReturnRoleDingWeiTextColor(DingWei dingWei)
{
    // In the same order as the terms in ReturnRoleDingWeiText. A new DingWei needs an entry in
    // both tables, before the last one.
    constexpr uint32_t colours[] = {0xFF8A6B, 0x7FB8FF, 0x78ED8C, 0x8FDCFF, 0xFFFDF0, 0xD29BF5, 0xFFFDF0};
    return Rgb(EntryFor(colours, int(dingWei)));
}

Colour UIManager::ItemEnouthColor(int _itemLine, int _needCount)
{
    return SaveManager::me->CanPay({_itemLine, _needCount}) ? color_normal : color_red;
}

std::string UIManager::QualityColorString(int _quality)
{
    // Only the digits, without "#", so the caller has to add it when building a tag.
    constexpr const char* colours[] = {"9DB3C9", "5AED7F", "5AB4ED", "D29BF5", "FAA04B", "FFFDF0"};
    return EntryFor(colours, _quality);
}

// ---- texts with placeholders

std::string UIManager::ReplaceF1(const std::string& des, const std::string& newZF)
{
    return ReplaceAll(des, "[f1]", newZF);
}
std::string UIManager::ReplaceF2(const std::string& des, const std::string& newZF)
{
    return ReplaceAll(des, "[f2]", newZF);
}
std::string UIManager::ReplaceF3(const std::string& des, const std::string& newZF)
{
    return ReplaceAll(des, "[f3]", newZF);
}
std::string UIManager::ReplaceF1_AddUnderline(const std::string& des, const std::string& newZF)
{
    return ReplaceF1(des, "<u>" + newZF + "</u>");
}

// The length of the text when there is none.
static size_t FindInAnyCase(const std::string& text, const std::string& marker, size_t start)
{
    // tolower is undefined for negative values, which a plain char can hold for bytes outside
    // ASCII; hence the unsigned parameter.
    const auto lower = [](unsigned char letter) { return std::tolower(letter); };
    // The search starts at start, but the result counts from the beginning of the text.
    return size_t(std::ranges::search(std::string_view(text).substr(start), marker, {}, lower, lower).begin() -
                  text.data());
}

std::string UIManager::TweenReplace(const std::string& text, const std::string& from, const std::string& to,
                                    const std::string& newZF)
{
    // With both markers empty, the loop below would never move forward.
    if (from.empty() || to.empty()) return text;

    std::string replaced;
    for (size_t done = 0;;) {
        // A missing marker gives the text's length, and adding its size would point past the end;
        // the limit keeps the next search within the text.
        const size_t begin = std::min(FindInAnyCase(text, from, done) + from.size(), text.size());
        const size_t end = FindInAnyCase(text, to, begin);
        if (end == text.size()) return replaced + text.substr(done);
        // Both markers stay, as they are written in the text; only what lies between them changes.
        // With "[", "]" and "y", "a[x]b" has begin 2 and end 3, which gives "a[y]", and the last
        // turn adds "b".
        replaced += text.substr(done, begin - done) + newZF + text.substr(end, to.size());
        done = end + to.size();
    }
}

// Holds the same colour code that the two recolouring methods below replace. After either of them
// the separator is no longer found, so the title has to be cut off first.
const std::string UIManager::titleSeparator = "<br><#B5D1FF><size=85%>";

std::string UIManager::GetDescriptionWithoutTitle(const std::string& description)
{
    const size_t title = description.find(titleSeparator);
    return title == description.npos ? description : description.substr(title + titleSeparator.size());
}

std::string UIManager::GetDescriptionToLobbyColor(const std::string& description)
{
    return ReplaceAll(description, "B5D1FF", "E1EDFF");
}
std::string UIManager::GetDescriptionToBattleColor(const std::string& description)
{
    return ReplaceAll(description, "B5D1FF", "C9B3DB");
}

static std::string OneDecimal(float number) { return PrintNumber(UIManager::FloatFixLast(number, 1)); }

// "[f3]" says when a skill fires: with a chance at each attack, or every so many seconds.
static std::string WithTrigger(const std::string& des, const SkillTriggerDataClass& skill,
                               const UIManager::SkillBonus& bonus)
{
    const TankAI* unit = bonus.tankAI.Get();
    if (skill.triggerIs == TriggerIs::attacking) {
        // Without a unit the chance comes from the skill alone. A bonus given from the lobby then
        // takes the place of the unit's own value, rather than adding to it.
        SkillChance chance =
            unit ? unit->ChanceOf(skill._tiFloat) : SkillChance{.chance = skill._tiFloat, .together = skill._tiFloat};
        chance._upTriSkillPer = bonus._lobby_upTriSkillPer.value_or(chance._upTriSkillPer);
        return UIManager::ReplaceF3(des, PrintNumber(engine::RoundedWhole(chance.HowOften() * 100)) + "%");
    }
    if (skill.triggerIs == TriggerIs::timeEvery) {
        const float sooner = unit ? unit->_upSkillEFP + unit->_upSkillEFPXiaoLv + unit->_upSkillEFPJianHua : 0;
        // The bonuses together shorten the wait by half at most: 10 seconds become 8 with 0.2, and
        // 5 with 0.7.
        return UIManager::ReplaceF3(des, OneDecimal(skill._tiFloat * (1 - std::min(sooner, 0.5f))));
    }
    return des;
}

std::string UIManager::GetFixedSkillDes(const std::string& skillDes, const SkillTriggerDataClass& skillTrData,
                                        const SkillBonus& bonus)
{
    std::string des = WithTrigger(skillDes, skillTrData, bonus);
    for (const int line : {skillTrData.pID1, skillTrData.pID2, skillTrData.pID3}) {
        // Numbers below 1 stand for an unused slot.
        if (line < 1) continue;

        const PassiveSkillDataClass& passive = SaveManager::me->dataPassiveSkillM[line];
        const auto [share, number] = SaveManager::FromeStarSkillUp(passive);
        // The damage bonus goes first if a passive has both flags; with neither, nothing is added.
        const float up = passive.b_getSkillDmg ? bonus._upDmg : passive.b_getSkillZY ? bonus._upZY : 0;
        const float grown = passive.levelAdd ? up + 1 : 1;

        // A negative share shrinks towards zero as the bonus grows. With up at 0.1, 0.2 becomes
        // 0.2 * 1.1, shown as 22%, while -0.2 becomes -0.2 * 0.9, shown as -18%.
        const float factor = share < 0 && passive.levelAdd ? 1 - up : grown;
        // Replaces all "[f1]" at once, so the first passive with a share decides the text and
        // later ones find no placeholder left.
        if (share != 0) des = ReplaceF1(des, OneDecimal(share * factor * 100) + "%");
        // The first passive that grows with the level ends the search; its number is then not
        // written.
        if (share != 0 && passive.levelAdd) break;
        if (number == 0) continue;

        if (passive.levelAdd && passive._special == 1)
            des = ReplaceF2(des, OneDecimal((up + float(number)) / 1000 * 100) + "%");
        else
            des = ReplaceF2(des, PrintNumber(engine::Whole(float(number) * grown)));
        if (passive.levelAdd) break;
    }
    return des;
}

}  // namespace MyGame
