#pragma once
#include <map>
#include <string>
#include <vector>

#include "data/Talents.h"
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class TalentFace;
class UI_RecomendScroll;
class UI_TalentHomeHead;
class UI_TalentStarLook;
class UI_Toggles;

// All talents of the game. The player sees what each can do, and raises the levels of the owned ones; the new levels
// are sent when the screen closes. What talents cost and bring stands in rules/Talents.h.
class UI_TalentHome : public engine::Component {
public:
    static engine::Ref<UI_TalentHome> me;

    // ==== the screen (UI_TalentHome.cpp)
    bool b_iAmOpen = false;
    engine::Ref<engine::Object> grid_talent;
    engine::Ref<engine::Object> selectLight;  // lies around the selected head
    engine::Ref<UI_TalentStarLook> mp_talentStarLook;
    std::map<int, engine::Ref<UI_TalentHomeHead>> dic_talentLine_headCom;  // every talent has one
    std::map<int, std::vector<int>> dic_talentLine_Recomlines;             // and a list of the roles whose row names it

    void BtnOpenSet();
    void OpenMeFrmRoleSet(int _talentLine, bool b_open);  // at this talent; b_open: it is not on screen yet
    void BtnCloseSetSave();
    void CloseBtnReturnInRoleSet();  // the role's slots show the new levels
    void ReturnToMe();               // as by the lobby's button

    void SelectChoicePannelPage(int id);  // 0 owned, 98 the best first, any other the best last
    void ScrollTo(int _talentLine);       // brings its head into view
    void ResetPosY();
    void ResetHead(int _talentLine);  // another copy has come

    // ---- the selected talent
    int _selectLine = 0;
    int _selectLevel = 1;
    void SetSelectTalent(int selectLine) { _selectLine = selectLine; }
    void ResetLeft(int _talentLine, UI_TalentHomeHead& ui_head);  // shows it in full
    void BtnLevelUp();
    void BtnCallTalentStarLook();            // what it could do at other stars and levels
    void BtnCallTalentStarLookOnly1Level();  // at level 1, with the roles that it suits

    // ==== what the player has of a talent (UI_TalentHome_Stars.cpp)
    static bool B_HaveThisTalent(int _talentLine);
    static int LevelOf(int _talentLine);  // 1 for one that is not owned
    static bool B_TalentStarIsMax(int _talentLine);
    static bool B_AddOneTalentIsStarUp(int _talentLine);

    // Star 1 shows no image, star 5 all four. With assignChips -1 the talent's own chips count.
    static void StarShow(const std::vector<engine::Ref<engine::Image>>& im_stars, int _star, int _quality);
    static void ResetStarShow(const std::vector<engine::Ref<engine::Image>>& im_stars, int _talentLine,
                              int assignChips);
    static void ResetStarSlider(engine::Slider& slider_star, int _talentLine, int assignChips);  // "3/8" or "Max"

    // ==== what a talent does, as rich text (UI_TalentHome_Texts.cpp)
    //
    // Its basic attribute grows with every level, the main one with each fifth.

    // For tooltips: title and text. The main attribute is grey unless a role that it suits wears it, or is about to.
    static std::string GetTalentDes(const TalentDataClass& talentData, int _talentLine, int _level, int _star);
    // The main attribute at each fifth level, with that of _selectLevel marked.
    std::string GetTalentDes_Compared(int _talentLine, int _star) const;
    // The basic attribute, and what the next level makes of it.
    static std::string GetTalentDes_Compared_ATT3(int _talentLine, int _star, int _nowLevel);
    static std::string GetTargetStarTalentDes(int _talentLine, int _star, int _nowLevel);  // both

    static std::string RemoveColorSet(const std::string& dataDes);
    static std::string RemoveBetweenTags(std::string input, const std::string& startTag, const std::string& endTag);

private:
    engine::Ref<engine::ScrollList> list_talent;
    engine::Ref<UI_TalentHomeHead> headCach;  // template
    engine::Ref<UI_Toggles> pages;
    engine::Ref<engine::Button> btn_pageHave, btn_pageQulaityDown, btn_pageQulaityUP;
    engine::Ref<engine::Button> btn_openToMe, btn_returnInRoleSet;
    engine::RoutineHandle co_wait;

    // On the lobby's button: something can be done here, and so many talents can be raised.
    engine::Ref<engine::Object> redPoint_Out, redPoint_box;
    engine::Ref<engine::Text> tx_canUpCount;  // its parent is the badge

    // The selected talent.
    engine::Ref<engine::Object> left, obj_tipsBox;  // the second while there is none
    engine::Ref<TalentFace> face;
    engine::Ref<engine::Text> tx_tip, tx_title, tx_des, tx_desSmall;
    engine::Ref<engine::Slider> slider_star;
    engine::Ref<engine::Image> im_equipRole;  // its parent is the badge
    engine::Ref<UI_RecomendScroll> ui_RecomendScroll;
    engine::Ref<engine::Image> btnTs_levelUp;
    engine::Ref<engine::Object> mark_highest;
    engine::AssetRef<engine::Sprite> btnImg_red, btnImg_yellow;  // the step takes talent experience, or only gold
    engine::Ref<engine::Text> tx_levelUp, tx_needGold, tx_needChip;
    engine::Ref<UI_TalentHomeHead> selectHead;
    int _selectNeedExp = 0, _needGold = 0;

    void OnCreated() override { me = *this; }
    void OnStarted() override;
    void CreatHeads();
    engine::Routine FollowRedPointIE();
    void CanLevelUpCount();
    void StartOpening();
    engine::Routine BtnOpenSetIE();
    engine::Routine ScrollToIE(int _talentLine);
    void ResetAttShow(int _talentLine);
    void ShowPrice();
    void LevelUpSet();

    static const engine::Class<UI_TalentHome> listed;
};

}  // namespace MyGame
