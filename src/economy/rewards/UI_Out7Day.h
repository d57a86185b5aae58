#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

enum class DayStatus { lock, canGet, getOver };

// One day on the board.
class UI_DayHead : public engine::Component {
public:
    engine::Ref<engine::Text> tx_day, tx_count;
    engine::Ref<engine::Image> im_icon;
    engine::Ref<engine::Button> btn_lookRole;
    engine::Ref<engine::Object> nowDay, getOver;  // can be taken; was taken

private:
    static const engine::Class<UI_DayHead> listed;
};

// The board with the seven days of a sign-in track. UI_DailyPackage makes it and fills it.
class UI_Out7Day : public engine::Component {
public:
    void CallMeSetTitle(int daliyType);
    // Days count from 1; packLine is a row of SaveManager::dataPackM, action takes the reward.
    void SetDayHead(int day, int packLine, DayStatus status, std::function<void()> action);
    void SetToGetOver();  // the day that could be taken
    void BtnCloseSet();

private:
    engine::Ref<engine::Image> header;
    engine::Ref<engine::Text> tx_title;
    std::vector<engine::Ref<UI_DayHead>> dayHead;
    int _canGetchildID = 0;

    static const engine::Class<UI_Out7Day> listed;
};

}  // namespace MyGame
