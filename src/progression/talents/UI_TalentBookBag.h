#pragma once
#include <map>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_TalentBookItem;
class UI_Toggles;

// The talents that a role could put on, in three orders.
class UI_TalentBookBag : public engine::Component {
public:
    // Begins with the recommended ones, if the player has any of them.
    void OpenMeAndActiveAllBooks(int chKey);

    void SelectChoicePannelPage(int id);  // 101 recommended, 98 the best first, 99 the best last

private:
    engine::Ref<engine::Object> grid;
    engine::Ref<UI_TalentBookItem> talentHead;  // template
    engine::Ref<engine::Button> btn_pageTuiJian, btn_pageQulaityDown, btn_pageQulaityUP;
    engine::Ref<UI_Toggles> pages;
    engine::Ref<engine::Object> mark_impty;  // nothing to choose from

    int chKey = -1;
    std::map<int, engine::Ref<UI_TalentBookItem>> talentBookDic;  // one for each owned talent, by its line

    void OnStarted() override;
    bool B_Recommended(int _talentLine) const;

    static const engine::Class<UI_TalentBookBag> listed;
};

}  // namespace MyGame
