/*
 * Picks the language of the game once and turns terms into text from then on. OnCreated takes the
 * saved choice or, without one, maps the device's language to a table name; SetLanguage hands that
 * name to Localisation and copies the result to BackendManager::language. St looks terms up in
 * Localisation, while the font name follows from the copy in BackendManager, so a change of
 * language has to go through SetLanguage to keep both in step.
 */
#include "ui/LG.h"

#include <algorithm>

#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/services/Device.h"
#include "engine/services/Localisation.h"
#include "engine/storage/SaveFile.h"

namespace MyGame {

using namespace engine;

bool LG::b_setLanguageOver = false;

const Class<LG> LG::listed = Class<LG>("LG").Static("b_setLanguageOver", &LG::b_setLanguageOver);

// Looks the term up without its blanks but gives it back unchanged when nothing is found: "L_hu
// ode" is looked up as L_huode, and without an entry the player reads "L_hu ode".
std::string LG::St(std::string_view term)
{
    std::string key(term);
    std::erase(key, ' ');
    const std::string* text = Localisation::Find(key);
    return text ? *text : std::string(term);
}

// ---- the language

namespace {
struct DeviceChoice {
    DeviceLanguage device;
    const char* language;
};
}  // namespace
// Both plain Chinese and simplified Chinese lead to "Chinese". A device language that is not
// listed here, English included, falls back to "English" in LanguageOfDevice.
constexpr DeviceChoice deviceChoices[] = {
    {DeviceLanguage::chinese, "Chinese"},
    {DeviceLanguage::chineseSimplified, "Chinese"},
    {DeviceLanguage::chineseTraditional, "Chinese (Taiwan)"},
    {DeviceLanguage::korean, "Korean"},
    {DeviceLanguage::vietnamese, "Vietnam"},
};

static std::string LanguageOfDevice()
{
    const DeviceLanguage device = Device::Info().language;
    // The number of the device language is the index into this list, so its order and length must
    // match DeviceLanguage; the names serve the log line only.
    constexpr const char* names[] = {
        "Chinese", "ChineseSimplified", "ChineseTraditional", "English", "Korean", "Vietnamese", "other"};
    Log(std::string("device language: ") + names[int(device)]);
    const auto choice = std::ranges::find(deviceChoices, device, &DeviceChoice::device);
    return choice == std::end(deviceChoices) ? "English" : choice->language;
}

void LG::OnCreated()
{
    // An empty string counts as no choice yet, and only then is the device asked.
    const std::string chosen = SaveFile::Load<std::string>("Language_MyGame");
    SetLanguage(chosen.empty() ? LanguageOfDevice() : chosen);
    // Set last, so that whoever sees the flag also finds the language in place.
    b_setLanguageOver = true;
}

void LG::SetLanguage(const std::string& languageName)
{
    Localisation::SetLanguage(languageName);
    // Read back rather than copied from the argument: an unknown name changes nothing, and the
    // copy must then still name the language in use.
    BackendManager::language = Localisation::Language();
}

std::string LG::GetNomalFontName()
{
    // "Chinese" and "English" share the last font, as does an empty name before the first
    // SetLanguage.
    const std::string& language = BackendManager::language;
    if (language == "Chinese (Taiwan)") return "Font_Normal_CNTW";
    if (language == "Korean") return "Font_Normal_KO";
    if (language == "Vietnam") return "Font_Normal_Other";
    return "Font_Normal_CN";
}

// ---- often used terms

const LocalisedString LG::L_tip_notili{"L_tip_notili"};
// The string is the term that gets looked up, not the member's name; here both are spelled alike.
const LocalisedString LG::L_tip_nocount{"L_tip_nocount"};
const LocalisedString LG::L_tip_noghzj{"L_tip_noghzj"};
const LocalisedString LG::L_tip_nogold{"L_tip_nogold"};
const LocalisedString LG::L_xitong{"L_xitong"};
const LocalisedString LG::L_wanjia{"L_wanjia"};
const LocalisedString LG::L_tip_no20{"L_tip_no20"};
const LocalisedString LG::L_newg_tuozhuai{"L_newg_tuozhuai"};
const LocalisedString LG::L_kaisuodoing{"L_kaisuodoing"};
const LocalisedString LG::L_gongxihuode{"L_gongxihuode"};
const LocalisedString LG::L_zxchenggong{"L_zxchenggong"};
const LocalisedString LG::L_tuichu{"L_tuichu"};
const LocalisedString LG::L_tip_samedevicein{"L_tip_samedevicein"};
const LocalisedString LG::L_wcrenwu{"L_wcrenwu"};
const LocalisedString LG::L_tip_networker{"L_tip_networker"};
const LocalisedString LG::L_tip_longtimenoani{"L_tip_longtimenoani"};
const LocalisedString LG::L_tip_networkerbc{"L_tip_networkerbc"};
const LocalisedString LG::L_tip_networkerbcready{"L_tip_networkerbcready"};
const LocalisedString LG::L_tip_saodangover{"L_tip_saodangover"};
const LocalisedString LG::L_huode{"L_huode"};
const LocalisedString LG::L_suipian{"L_suipian"};
const LocalisedString LG::L_att_critdmg{"L_att_critdmg"};
const LocalisedString LG::L_att_crit{"L_att_crit"};
const LocalisedString LG::L_att_damagewl{"L_att_damagewl"};
const LocalisedString LG::L_att_defenwl{"L_att_defenwl"};
const LocalisedString LG::L_att_damageys{"L_att_damageys"};
const LocalisedString LG::L_att_defenys{"L_att_defenys"};
const LocalisedString LG::L_att_hp{"L_att_hp"};
const LocalisedString LG::L_att_range{"L_att_range"};
const LocalisedString LG::L_att_ratetimeP{"L_att_ratetimeP"};
const LocalisedString LG::L_att_ratetime{"L_att_ratetime"};
const LocalisedString LG::L_att_dodge{"L_att_dodge"};
const LocalisedString LG::L_lingqu{"L_lingqu"};
const LocalisedString LG::L_weimingz{"L_weimingz"};
const LocalisedString LG::L_dixiao{"L_dixiao"};
const LocalisedString LG::L_team_isshangxian{"L_team_isshangxian"};
const LocalisedString LG::L_nozsdian{"L_nozsdian"};
const LocalisedString LG::L_b_dsgoumai{"L_b_dsgoumai"};
const LocalisedString LG::L_b_dsjibai{"L_b_dsjibai"};

}  // namespace MyGame
