#pragma once
#include <map>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class TalentFace;
class UI_RecomendScroll;
class UI_TalentHomeHead;
class UI_Toggles;

// All talents of the game. The player sees what each can do, and raises the levels of his own; the new levels are sent
// when the screen closes.
class UI_TalentHome : public engine::Component {
public:
    static engine::Ref<UI_TalentHome> me;
    bool b_iAmOpen = false;

    void BtnOpenSet();
    void OpenMeFrmRoleSet(int _talentLine);  // at this talent
    void BtnCloseSetSave();

    void SelectChoicePannelPage(int id);      // 0 owned, 98 the best first, 99 the best last
    void ResetLeft(UI_TalentHomeHead& head);  // shows a talent in full
    void BtnLevelUp();                        // that one
    void BtnCallTalentStarLook();             // what it could do at other stars and levels

    std::map<int, engine::Ref<UI_TalentHomeHead>> dic_talentLine_headCom;  // every talent has one

    static bool B_HaveThisTalent(int _talentLine);
    static bool B_CanLevelUp(int _talentLine);  // owned, and there is enough to pay with

private:
    engine::Ref<engine::Object> grid_talent;
    engine::Ref<engine::ScrollList> list_talent;
    engine::Ref<UI_TalentHomeHead> headCach;  // template
    engine::Ref<UI_Toggles> pages;
    engine::Ref<engine::Button> btn_pageHave, btn_pageQulaityDown, btn_pageQulaityUP;
    engine::Ref<engine::Object> redPoint_Out;  // in the lobby: something can be done here

    // The selected talent.
    engine::Ref<engine::Object> left, obj_tipsBox;  // the second while there is none
    engine::Ref<TalentFace> face;
    engine::Ref<engine::Text> tx_title, tx_des, tx_desSmall;
    engine::Ref<engine::Slider> slider_star;
    engine::Ref<engine::Image> im_equipRole;
    engine::Ref<UI_RecomendScroll> ui_RecomendScroll;
    engine::Ref<engine::Object> btnTs_levelUp, selectLight;
    engine::Ref<engine::Text> tx_levelUp, tx_needGold, tx_needChip;
    engine::Ref<UI_TalentHomeHead> selectHead;

    void OnCreated() override { me = *this; }
    void OnStarted() override;
    engine::Routine FollowRedPointIE();
    void CreatHeads();
    void ResetHeads();
    void ResetAttShow();
    void LevelUpSet();

    static const engine::Class<UI_TalentHome> listed;
};

}  // namespace MyGame
