#pragma once
#include <map>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_RecomendScroll;
class UI_TalentBookItem;
class UI_Toggles;

// The player chooses the talent that the boxes will bring for sure, or looks at what is in them.
class UI_SetBaoDiTalentBag : public engine::Component {
public:
    void CallBag(int type);  // -1: to choose; 0 to 4: only to look, at this page
    void PageSet(int _typeID);
    void BtnSelect();
    void BtnClearSelect();
    void BtnCloseSet();

private:
    engine::Ref<engine::Object> grid;
    engine::Ref<engine::ScrollList> list;
    engine::Ref<UI_TalentBookItem> talentHead;  // template
    engine::Ref<UI_Toggles> page_btns;
    engine::Ref<engine::Text> tx_title, tx_des;
    engine::Ref<engine::Object> obj_tips, im_selectLight;
    engine::Ref<UI_RecomendScroll> ui_RecomendScroll;
    engine::Ref<engine::Button> btn_select, btn_clear;

    std::map<int, engine::Ref<UI_TalentBookItem>> dic_talentLine_head;  // every talent has one
    int _selectTalentBoxPage = 0;
    int _selectLine = -1;

    void CreatHeads();
    void SelectMe(UI_TalentBookItem& head);
    void Cloud_SetBaoDiTalent(int line);

    static const engine::Class<UI_SetBaoDiTalentBag> listed;
};

}  // namespace MyGame
