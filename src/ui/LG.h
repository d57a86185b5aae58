#pragma once
#include <string>
#include <string_view>

#include "engine/core/Component.h"
#include "engine/services/LocalisedString.h"

namespace MyGame {

// The texts that players read, in their language. The login scene's LG chooses it when the game starts.
class LG : public engine::Component {
public:
    // The text of a term, the term itself when it has none. Blanks in the term don't count.
    static std::string St(std::string_view term);

    // One of "Chinese", "Chinese (Taiwan)", "English", "Korean", "Vietnam"; another name changes nothing.
    static void SetLanguage(const std::string& languageName);
    static std::string GetNomalFontName();  // of the present language
    static bool b_setLanguageOver;          // the language has been chosen

    // Often used terms. They turn into text where they are used.
    static const engine::LocalisedString L_tip_notili, L_tip_nocount, L_tip_noghzj, L_tip_nogold, L_xitong, L_wanjia,
        L_tip_no20, L_newg_tuozhuai, L_kaisuodoing, L_gongxihuode, L_zxchenggong, L_tuichu, L_tip_samedevicein,
        L_wcrenwu, L_tip_networker, L_tip_longtimenoani, L_tip_networkerbc, L_tip_networkerbcready, L_tip_saodangover,
        L_huode, L_suipian, L_att_critdmg, L_att_crit, L_att_damagewl, L_att_defenwl, L_att_damageys, L_att_defenys,
        L_att_hp, L_att_range, L_att_ratetimeP, L_att_ratetime, L_att_dodge, L_lingqu, L_weimingz, L_dixiao,
        L_team_isshangxian, L_nozsdian, L_b_dsgoumai, L_b_dsjibai;

private:
    void OnCreated() override;

    static const engine::Class<LG> listed;
};

}  // namespace MyGame
