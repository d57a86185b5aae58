/*
 * Lists the traits of the role selected in UI_TeamEdit, one row per step that the rules give for
 * it. Ac_UpgradUI, bound when the panel starts, runs UpgradUI, which reuses the rows, adds those
 * that are lacking and has InitMe write each visible one afresh. An ordinary row prints a value
 * from traitsData; a breakthrough row names a skill and hands its full text to the row's
 * UI_Description. UI_TeamEdit::me and SaveManager::me must exist by then.
 */
#include "progression/roles/UI_Traits.h"

#include "account/player/SaveManager.h"
#include "data/Skills.h"
#include "data/Talents.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/roles/UI_Tansfer.h"
#include "progression/roles/UI_TeamEdit.h"
#include "rules/Traits.h"
#include "ui/LG.h"
#include "ui/Rgb.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_Description.h"

namespace MyGame {

using namespace engine;

const Class<UI_Traits_Child> UI_Traits_Child::listed = Class<UI_Traits_Child>("UI_Traits_Child")
                                                           .Field("tx_level", &UI_Traits_Child::tx_level)
                                                           .Field("im_icon", &UI_Traits_Child::im_icon)
                                                           .Field("tx_needLevel", &UI_Traits_Child::tx_needLevel)
                                                           .Field("tx_des", &UI_Traits_Child::tx_des)
                                                           .Field("mark_Over", &UI_Traits_Child::mark_Over);

Callback<> UI_Traits::Ac_UpgradUI;

const Class<UI_Traits> UI_Traits::listed = Class<UI_Traits>("UI_Traits")
                                               .Field("grid", &UI_Traits::grid)
                                               .Field("child", &UI_Traits::child)
                                               .Operation("BtnCloseMe", &UI_Traits::BtnCloseMe);

// ==== one trait

void UI_Traits_Child::InitMe(const Rules::TraitStep& step, int chKey)
{
    const SaveManager& player = *SaveManager::me;
    // Locked first, and unlocked by DescriptionTransfor once it has found a skill and its title.
    // Rows are reused, so without this a row that showed a skill before would keep that tooltip
    // open on an ordinary trait.
    Get<UI_Description>()->b_lock = true;
    im_icon->sprite = UIManager::GetTansferSprite("trait_" + std::to_string(player.traitsData[step._dataLine]._skillD));
    tx_level->text = LG::St("L_ui_level") + (step.b_needTupo ? " " + std::to_string(step._needLevel) + " ·" : "");
    tx_needLevel->text = step.b_needTupo ? LG::St("L_tupo") : std::to_string(step._needLevel);
    // On a breakthrough row _float is no amount but the tier: 2.0 becomes 2, and
    // DescriptionTransfor looks up "At2".
    tx_des->text = step.b_needTupo ? DescriptionTransfor(int(player.traitsData[step._dataLine]._float), chKey)
                                   : Description(step._dataLine);

    const bool b_reached = step.IsReached(player.Get_ChKey_Level(chKey), player.Get_ChKey_TuPoLevel(chKey));
    mark_Over->SetActive(b_reached);
    constexpr Colour toCome = Rgb(0x616161);
    tx_level->colour = tx_needLevel->colour = tx_des->colour = b_reached ? Colour{} : toCome;
}

std::string UI_Traits_Child::Description(int trait) const
{
    const TraitsDataClass& row = SaveManager::me->traitsData[trait];
    // A share is stored as a fraction: 0.15 prints as 15%. Rounding comes after the
    // multiplication, which can leave float noise in the product.
    const std::string value =
        row.desType == DesType::isPer ? PrintNumber(Rounded(row._float * 100, 4)) + "%" : PrintNumber(row._float);
    return UIManager::ReplaceF1(LG::St(row.description), value);
}

std::string UI_Traits_Child::DescriptionTransfor(int tier, int chKey)
{
    const int line = UI_Tansfer::GetTansferDataLine("At" + std::to_string(tier), SaveManager::me->dataTankM[chKey]);
    if (line == 0) return "";

    const SkillTriggerDataClass& skill = SaveManager::me->dataSkillTriggerTansfer[line];
    const std::string text = UIManager::GetFixedSkillDes(LG::St(skill.tip), skill, {});
    // The title is what stands before the first line break tag; the row shows that part, the
    // tooltip the whole text.
    const size_t title = text.find("<br>");
    if (title == text.npos) {
        LogError("技能描述错误：" + text);  // the skill's text has no title
        return "";
    }
    Get<UI_Description>()->b_lock = false;
    Get<UI_Description>()->SetTansferDes(text);
    Get<UI_Description>()->icon = UIManager::GetTansferSprite(skill.icon);
    return UIManager::ReplaceF1_AddUnderline(LG::St("L_jiesuojinengF1"), text.substr(0, title));
}

// ==== all of them

void UI_Traits::OnStarted() { Ac_UpgradUI.Bind(*this, &UI_Traits::UpgradUI); }

void UI_Traits::BtnCloseMe() { UIManager::uiManager->SetClosePannel(*object); }

void UI_Traits::UpgradUI()
{
    const int chKey = UI_TeamEdit::me->selectChKey;
    const std::vector<Rules::TraitStep> steps = Rules::TraitSteps(SaveManager::me->dataTankM[chKey]);
    while (childSave.size() < steps.size()) childSave.push_back(AddRow<UI_Traits_Child>(*child->object, *grid));
    // Rows are hidden rather than removed: after a role with 7 steps, one with 5 hides rows 5 and
    // 6, which stay for the next role.
    for (size_t i = 0; i < childSave.size(); ++i) {
        childSave[i]->object->SetActive(i < steps.size());
        if (i < steps.size()) childSave[i]->InitMe(steps[i], chKey);
    }
}

}  // namespace MyGame
