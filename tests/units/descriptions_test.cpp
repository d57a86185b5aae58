// Numbers that a description writes out stay behind when its rows change. Here they are held against the rows.
#include <algorithm>
#include <cmath>
#include <regex>

#include "account/player/SaveManager.h"
#include "battle/battle_fixture.h"
#include "data/Enemies.h"
#include "data/Talents.h"
#include "engine/services/Localisation.h"
#include "engine/text/Numbers.h"
#include "rules/Cells.h"
#include "ui/LG.h"
#include "units/roles/SkillLuck.h"

using namespace engine;
using namespace MyGame;

namespace {

// The numbers that a text may name. A share stands for its per cent.
struct Nameable {
    std::vector<float> numbers;
    std::string chance;  // that the text has to name

    void Add(std::initializer_list<float> more) { numbers.insert(numbers.end(), more); }

    void AddEffect(int id, float duration)
    {
        const PassiveSkillDataClass& effect = SaveManager::me->dataPassiveSkillM[id];
        const float value = effect._float, count = float(effect._int);
        Add({value, count, duration});

        // What the code adds to the row, by mode.
        const std::map<int, std::vector<float>> byCode{{1, {duration / realSecond}},
                                                       {6, {5}},
                                                       {15, {duration * realSecond}},
                                                       {20, {1 + value}},
                                                       {27, {2, 20 * value}},
                                                       {28, {value - 1}},
                                                       {30, {value + 2, 0.2f}},
                                                       {32, {2, 20 * value}},
                                                       {37, {count + 1, 0.1f}},
                                                       {43, {count / 100}},
                                                       {44, {30}},
                                                       {51, {2}},
                                                       {53, {0.75f}},
                                                       {57, {0.5f}},
                                                       {58, {0.3f}},
                                                       {76, {7}},
                                                       {102, {1 + value}},
                                                       {106, {std::floor(1 / value)}},
                                                       {114, {1}}};
        if (const auto more = byCode.find(effect._typeID); more != byCode.end())
            numbers.insert(numbers.end(), more->second.begin(), more->second.end());
    }

    // The text of a skill of its own has a blank for its chance.
    Nameable& AddSkill(const SkillTriggerDataClass& skill, bool b_ownText)
    {
        const bool b_byChance = skill.triggerIs == TriggerIs::attacking;
        const float often = SkillChance{.chance = skill._tiFloat, .together = skill._tiFloat}.HowOften();
        if (b_byChance && !b_ownText) chance = std::to_string(RoundedWhole(often * 100)) + "%";
        Add({b_byChance ? Rounded(often, 2) : skill._tiFloat, skill.hitEf_life / realSecond});
        AddEffect(skill.pID1, skill.pID1duration);
        AddEffect(skill.pID2, skill.pID2duration);
        AddEffect(skill.pID3, skill.pID3duration);
        return *this;
    }

    void Check(const std::string& term) const
    {
        static const std::regex markup(R"(<[^>]*>|\[f\d\])"), number(R"((\d+(?:\.\d+)?)(%?))");
        for (const char* language : {"Chinese", "Chinese (Taiwan)", "Korean", "Vietnam", "English"}) {
            REQUIRE(Localisation::SetLanguage(language));
            const std::string text = std::regex_replace(LG::St(term), markup, " ");
            CHECK_MESSAGE(text.find(chance) != text.npos, term, " in ", std::string(language), " lacks ", chance);
            for (std::sregex_iterator found(text.begin(), text.end(), number), end; found != end; ++found) {
                float named = 0;
                REQUIRE(ReadNumber(found->str(1), named));
                if (found->length(2) > 0) named /= 100;
                // "Every second" is written with a 1 in some languages.
                const auto fits = [&](float one) { return std::abs(one - named) < 0.01f * named; };
                if (found->str() != "1" && std::ranges::none_of(numbers, fits))
                    FAIL_CHECK(term << " in " << std::string(language) << " names " << found->str() << ": " << text);
            }
        }
    }
};

}  // namespace

TEST_CASE_FIXTURE(WholeBattle, "descriptions name the numbers of their rows, in every language")
{
    const SaveManager& save = *SaveManager::me;
    for (const SkillTriggerDataClass& skill : save.dataSkillTriggerM)
        Nameable().AddSkill(skill, true).Check(skill.description);

    for (int line = 0; line < save.dataTankM.Count(); ++line) {
        const TankDataClass& role = save.dataTankM[line];
        if (role.iAmSummon) continue;
        Nameable{{float(role.atkMeCount)}}
            .AddSkill(save.dataSkillTriggerM[role.trigger2_ID], false)
            .Check(role.description);

        // The text of a transfer tells of the first skill and of the third.
        for (const char* tier : {"At1", "At2", "At3"}) {
            const auto cells = save.GetTansferList(line, tier);
            const SkillTriggerDataClass& first = save.dataSkillTriggerTansfer[Rules::Numbers(cells[0]).at(0)];
            const SkillTriggerDataClass& third = save.dataSkillTriggerM[Rules::Numbers(cells[2].substr(1)).at(0)];
            Nameable().AddSkill(first, true).AddSkill(third, false).Check(first.tip);
        }
    }

    for (const EnemyDataClass& enemy : save.dataEnemyM) {
        constexpr int healingHalo = 2, pulsesPerSecond = 2;
        Nameable nameable;
        for (const int id : {enemy._skillID1, enemy._skillID2, enemy._skillID3}) {
            const PassiveSkillDataClass& skill = save.dataEnemySkillM[id];
            nameable.Add({skill._float * (skill._typeID == healingHalo ? pulsesPerSecond : 1), float(skill._int),
                          float(skill._int) / 100});
        }
        nameable.Check(enemy.des);
    }
}

TEST_CASE_FIXTURE(WholeBattle, "players are told which roles can stand by the road")
{
    const std::string help = LG::St("L_help_0");
    for (const TankDataClass& role : SaveManager::me->dataTankM) {
        if (role.iAmSummon) continue;
        CAPTURE(role.tip);
        const bool b_byRoad = role.place == Place::All;
        CHECK((LG::St(role.description).find("by the road") != std::string::npos) == b_byRoad);
        CHECK((help.find(LG::St(role.name)) != std::string::npos) == b_byRoad);
    }
}

TEST_CASE_FIXTURE(WholeBattle, "talents and picks say whose share of hit points they mean")
{
    std::vector<std::string> terms;
    for (const TalentDataClass& talent : SaveManager::me->dataTalent) terms.push_back(talent.des);
    for (const TraitsDataClass& pick : SaveManager::me->dataTalent3Select1) terms.push_back(pick.description);
    for (const std::string& term : terms) {
        const std::string text = LG::St(term);
        if (text.find("% of hit points") != std::string::npos)
            CHECK_MESSAGE(std::regex_search(text, std::regex("[Ee]nemies")), text);
    }
}
