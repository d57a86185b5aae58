#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The help pop-up: long texts that a finger scrolls. Opened by UIManager::CallLongDesPop.
class UI_PopLong : public engine::Component {
public:
    static engine::Ref<UI_PopLong> me;

    void CallMeID(int _dataLine);  // a line of the help table
    void CallMe(const std::string& des, const char* titleTerm = "L_ui_help",
                const char* subject = "scroll");  // any text
    void ShowGongShi();                           // the odds of the talent boxes, as the operators announce them
    void BtnCloseSet();

    static std::string GetDataDes(int _dataLine);  // empty past the end of the table

private:
    engine::Ref<engine::Text> tx_title, tx_des;
    std::vector<engine::Ref<engine::Object>> subjects;  // pictures, of which one is shown
    engine::Ref<engine::ScrollList> list;
    engine::Ref<engine::Text> tx_level;
    engine::Ref<engine::Object> box_btnPage;  // turns the pages of the summon levels
    engine::Ref<engine::Button> btn_leftLevel;
    engine::Ref<engine::Button> btn_rightLevel;
    int _gachaLevel = 1;

    void OnCreated() override { me = *this; }
    void Open();
    void BtnPageLevel(bool b_left);
    void SetShow();
    void ShowBtn_Level();
    void ShowText(const std::string& des);
    void ShowSubject(std::string_view name);
    std::string GetGachaLevelMachDes() const;

    static const engine::Class<UI_PopLong> listed;
};

}  // namespace MyGame
