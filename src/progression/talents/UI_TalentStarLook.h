#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class TalentFace;
class UI_RecomendScroll;

// Shows a talent outside its place: at any star and level, or with the roles for which it is recommended.
class UI_TalentStarLook : public engine::Component {
public:
    void CallMe(int _talentLine);                  // at its own star and level; the player may look at others
    void CallOnlyDesAndRecomend(int _talentLine);  // at level 1, with its roles
    void CallMeTalentDes(const std::string& des, int _talentLine);  // with this text and its roles
    void BtnPage(bool b_left);                                      // the star before or after
    void BtnPageLevel(bool b_left);
    void BtnClose();

private:
    int _selectTalent = 0;
    int _nowStar = 1;
    int _nowLevel = 1;

    engine::Ref<TalentFace> face;
    engine::Ref<engine::Text> tx_title, tx_des, tx_star, tx_level;
    engine::Ref<engine::Button> btn_left, btn_right, btn_leftLevel, btn_rightLevel;
    engine::Ref<engine::Object> Box_look, Box_recommend;
    engine::Ref<UI_RecomendScroll> uI_Recomend;

    void Open(int _talentLine, int level, bool b_recommend);
    void SetShow();
    void ShowIcon();
    void ShowBtn();  // the star, and the way to others
    void ShowBtn_Level();

    static const engine::Class<UI_TalentStarLook> listed;
};

}  // namespace MyGame
