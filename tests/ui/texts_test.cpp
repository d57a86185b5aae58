/*
 * Checks the texts that players read and the helpers that make them: split table cells, short
 * numbers and clocks, level names, skill descriptions and the choice of language. One test
 * compares the packed terms in five languages with the constants of the rules, so that neither can
 * change without the other. Terms, folders, language and device data are shared by the whole
 * program, so tests that set them put them back at the end.
 */
#include <regex>

#include "data/Skills.h"
#include "data/Tasks.h"
#include "engine/services/Device.h"
#include "engine/services/Localisation.h"
#include "engine/storage/Files.h"
#include "engine/storage/SaveFile.h"
#include "engine/ui/InputField.h"
#include "rules/Cells.h"
#include "rules/IdleIncome.h"
#include "rules/LoopLevels.h"
#include "rules/Names.h"
#include "rules/Store.h"
#include "rules/Talents.h"
#include "testing.h"
#include "ui/LG.h"
#include "ui/game_ui.h"
#include "ui/widgets/BlockTextManager.h"

using namespace engine;
using namespace MyGame;

TEST_CASE("cells are split as their lists are written")
{
    ExpectTrouble("Input string is null or empty");
    ExpectTrouble("该行未填写");
    using Texts = std::vector<std::string>;
    // Four parts give three numbers, so a faulty list of numbers does not keep its positions. The
    // list of texts below keeps the empty part in its place.
    CHECK(UIManager::StringToIntList("3||x|7") == std::vector{3, 0, 7});
    CHECK(UIManager::StringToFloatList("0.05|0.2") == std::vector{0.05f, 0.2f});
    CHECK(UIManager::StringToIntList("").empty());
    CHECK(UIManager::StringToStringList("a||b") == Texts{"a", "", "b"});
    CHECK(UIManager::StringToStringList("a") == Texts{"a"});
    CHECK(UIManager::StringToStringList("").empty());
    // Unlike StringToStringList, this one answers an empty text with one empty entry, so the two
    // cannot be exchanged.
    CHECK(UIManager::StringSSToStringList("") == Texts{""});
}

TEST_CASE("counters and clocks are short")
{
    // One decimal is kept and ".0" is left out. 1.25 is exactly halfway and becomes 1.2, while
    // 1.35 becomes 1.4. The unit is chosen before rounding, so 999999 gives 1000K and not 1M.
    // Negative numbers are not shortened.
    const std::pair<int, const char*> counters[] = {
        {-5000, "-5000"}, {999, "999"},      {1000, "1K"},    {1250, "1.2K"},      {1350, "1.4K"},
        {15500, "15.5K"}, {999999, "1000K"}, {1000000, "1M"}, {12340000, "12.3M"},
    };
    for (const auto& [count, text] : counters) CHECK(UIManager::ToThousand(count) == text);
    // The fraction is cut, not rounded: 3725 seconds are 1 hour, 2 minutes and 5 seconds.
    CHECK(UIManager::GetRealTime(3725.9f) == "01:02:05");
    // Hours go on past 24 and past two digits.
    CHECK(UIManager::GetRealTime(101 * 3600) == "101:00:00");
}

TEST_CASE("levels have names, other modes none")
{
    const std::pair<const char*, const char*> levels[] = {
        {"1|40000", "<color=#84FFA7>STAGE1</color>"},
        {"1|10004", "<color=#7895FF>L_tiaozhan2(<color=#ECCD90>L_kunnan</color>)</color>"},
        {"1|10009", "<color=#7895FF>L_tiaozhan3(<color=#FFB9AC>L_emeng</color>)</color>"},
        {"1|20000", ""},
        {"", ""},
    };
    // With no terms loaded the keys themselves appear, so the expected names depend on no
    // translation.
    Localisation::LoadTerms("key,English\n");
    for (const auto& [id, name] : levels) CHECK(UIManager::LevelName(id) == name);
}

TEST_CASE("players are told the prices and limits that the rules have")
{
    Resources::SetFolders({PackedContent()});
    // No constant holds this sum, so it is added up from the task table. A reward cell has the
    // item first and its count second, and just the stamina is counted.
    int64_t ofDailyTasks = 0;
    for (const TaskDataClass& task : Resources::Get<TaskDataClassObject>("com_data/DataTaskDaily(Cloud)")->Table.Rows)
        for (const std::string& reward : {task.item1, task.item2, task.item3})
            if (Rules::NumberAt(reward, 0) == Item::stamina) ofDailyTasks += Rules::NumberAt(reward, 1);

    // Idle limits are divided by 60 here, because the texts name the larger unit.
    const std::pair<const char*, std::vector<int64_t>> told[] = {
        {"L_i6_d", {Rules::priceOfBattle.count, ofDailyTasks, Rules::staminaInBox}},
        {"L_ui_moreStamina", {Rules::staminaInBox}},
        {"L_tip_yichu", {Rules::mostStamina}},
        {"L_ui_renameFree", {Rules::goldOfNewName}},
        {"L_tip_no1", {Rules::goldOfNewName}},
        {"L_ui_targetHint", {Rules::talentsForSureTarget}},
        {"L_help_8", {Rules::IdleLimit(false) / 60, Rules::IdleLimit(true) / 60}},
        {"L_vip0_d", {Rules::IdleLimit(true) / 60}},
    };
    Localisation::LoadTerms(*Files::Read("assets/terms.csv"));
    for (const char* language : {"Chinese", "Chinese (Taiwan)", "Korean", "Vietnam", "English"}) {
        Localisation::SetLanguage(language);
        for (const auto& [term, numbers] : told) {
            // Tags are removed first, or digits in a colour code could pass for the number.
            const std::string text = std::regex_replace(LG::St(term), std::regex("<.*?>"), "");
            for (const int64_t number : numbers) {
                // The number has to stand alone: 20 is not found in 120 or 200. A number written
                // with a separator, such as 1,000, would not be found either.
                const std::regex alone("(^|\\D)" + std::to_string(number) + "(\\D|$)");
                CHECK_MESSAGE(std::regex_search(text, alone), text, " lacks ", number);
            }
        }
    }
    // Later tests expect bare keys and no packed content.
    Localisation::LoadTerms("");
    Resources::SetFolders({});
}

TEST_CASE_FIXTURE(GameUi, "the text of a skill shows what its owner adds")
{
    Resources::SetFolders({folder, PackedContent()});
    auto& player = Object::Create("player").Add<SaveManager>();
    // The rows are addressed by pID1 and pID2, and row 0 is an empty one.
    player.dataPassiveSkillM = TableRef<PassiveSkillDataClass>({
        {},
        {._float = 0.5f, .levelAdd = true, .b_getSkillDmg = true},
        {._int = 3},
    });
    const auto text = [](SkillTriggerDataClass skill, UIManager::SkillBonus bonus) {
        return UIManager::GetFixedSkillDes("[f1] [f2] [f3]", skill, bonus);
    };
    SkillTriggerDataClass often{.triggerIs = TriggerIs::attacking, ._tiFloat = 0.15f, .pID1 = 2, .pID2 = 1};
    // The placeholders go by the kind of value, not by the order of the effects: [f1] takes the
    // fraction from pID2 and [f2] the whole number from pID1. [f3] is the chance, and 0.15 is
    // shown as 18%.
    CHECK(text(often, {}) == "50% 3 18%");  // so often it really comes
    // A damage bonus of 0.5 makes 75% of 50% (0.5 * 1.5). The 3 comes from a row without
    // b_getSkillDmg and stays.
    CHECK(text(often, {._upDmg = 0.5f, ._lobby_upTriSkillPer = 0.2f}) == "75% 3 20%");
    often.pID1 = 1;  // a growing effect ends the text
    often.pID2 = 2;
    // The row with levelAdd comes first now and stops the filling, so [f2] remains as written.
    CHECK(text(often, {}) == "50% [f2] 18%");
}

TEST_CASE_FIXTURE(GameUi, "the language is the player's choice, else the device's, else English")
{
    // The order of the cases matters: the unknown "Klingon" leaves the language as it was, which
    // is the Korean of the case before.
    struct {
        const char* saved;
        DeviceLanguage device;
        const char* language;
    } cases[] = {
        {"", DeviceLanguage::other, "English"},
        {"", DeviceLanguage::vietnamese, "Vietnam"},
        {"Korean", DeviceLanguage::vietnamese, "Korean"},
        {"Klingon", DeviceLanguage::chinese, "Korean"},  // changes nothing
        {"", DeviceLanguage::chineseTraditional, "Chinese (Taiwan)"},
    };
    for (const auto& [saved, device, language] : cases) {
        if (*saved)
            SaveFile::Save("Language_MyGame", std::string(saved));
        else
            SaveFile::Delete("Language_MyGame");
        Device::SetInfo({.language = device});
        // Adding LG is what picks the language, so the saved choice and the device have to be set
        // before it.
        Object::Create("LG").Add<LG>();
        CHECK(Localisation::Language() == language);
    }
    SaveFile::Delete("Language_MyGame");
    Device::ReadInfo();
    CHECK(LG::St("L_none") == "L_none");

    BundleWriter words("resources");
    // The last case above left the language at "Chinese (Taiwan)", and the list is found by that
    // name. The entries are separated by "、".
    words.Add("text", "BannedWords_Chinese (Taiwan)", "外掛、私服");
    words.Write(folder + "/resources");
    Resources::SetFolders({folder});
    Object& field = Object::CreateUI("field");
    InputField& input = field.Add<InputField>();
    field.Add<BlockTextManager>();
    Run(0.1f);
    input.SetText("買外掛嗎");
    // Each banned character becomes one star, however many bytes it takes.
    CHECK(input.GetText() == "買**嗎");
    LG::SetLanguage("English");
}
