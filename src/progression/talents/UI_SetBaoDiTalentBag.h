#pragma once
#include <map>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class TalentFace;
class UI_RecomendScroll;
class UI_TalentBookItem;

// The player chooses the talent that the boxes will bring for sure, or looks at what is in them.
class UI_SetBaoDiTalentBag : public engine::Component {
public:
    void CallBag(int type);  // below 0: to choose; 0 to 4: only to look, at this page
    void PageSet(int _typeID);
    void SaveTalentBoxPageSelect(int _selectPage) { _selectTalentBoxPage = _selectPage; }
    void SelectMe(UI_TalentBookItem& headCom);
    void BtnClearSelect();
    void BtnCloseSet();

private:
    std::vector<engine::Ref<engine::ScrollList>> pages;  // by page type
    std::vector<engine::Ref<engine::Button>> page_btns;
    engine::Ref<engine::Text> tx_title, tx_des;
    engine::Ref<engine::Object> obj_tips, im_selectLight;
    engine::Ref<TalentFace> picked;
    engine::Ref<UI_RecomendScroll> ui_RecomendScroll;
    engine::Ref<engine::Button> btn_select, btn_clear;

    std::map<int, engine::Ref<UI_TalentBookItem>> dic_talentLine_head;
    int _selectTalentBoxPage = 0;
    bool setOver = false;  // the heads are there, or on their way

    engine::Routine CreatHeadsIE();
    void ShowGrids(bool b_shown);
    void Cloud_SetBaoDiTalent(int line);
    void Cloud_SetBaoDiTalent_OverSet();

    static const engine::Class<UI_SetBaoDiTalentBag> listed;
};

}  // namespace MyGame
