#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_TeamSettingHead;

// Edits the team of one type, "season", before its mode starts. Opened by LevelData. Every change counts at once; only
// the season team is saved, when the panel closes.
class UI_TeamSetting : public engine::Component {
public:
    static engine::Ref<UI_TeamSettingHead> selectHead;  // the slot that gets the next role

    bool b_iAmOpen = false;
    std::string teamType;  // "" while closed

    static int _OpenHeadCount() { return 6; }  // further slots are hidden

    void ShowTeam(const std::string& type);
    void ShowButtonAndInputAction(std::function<void()> action);  // what "Go" does
    void ShowHideAllDownBtn();
    void BtnCloseSet();

private:
    std::vector<engine::Ref<UI_TeamSettingHead>> grid;
    engine::Ref<engine::Toggle> toggle;  // shows the buttons that remove roles
    engine::Ref<engine::Button> btn_go;

    static const engine::Class<UI_TeamSetting> listed;
};

// One slot of the team.
class UI_TeamSettingHead : public engine::Component {
public:
    int _chKey = -1;  // -1: empty

    void ToEmpty();
    void ToHead(int chKey);
    void ShowDownBtn(bool b_show);  // never on an empty slot
    void AddChToMe(int chKey);      // also a role that is in the team already
    void DownMe();

private:
    engine::Ref<engine::Object> face;  // all that an empty slot lacks
    engine::Ref<engine::Image> im_quality, im_head;
    engine::Ref<engine::Button> btn_down;
    engine::Ref<engine::Object> im_select;

    void SelectMe();
    void OnFrame() override;

    static const engine::Class<UI_TeamSettingHead> listed;
};

}  // namespace MyGame
