#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class UI_Out7Day;

// The ways to the sign-in rewards: track 0 for everybody, track 1 for players who return after 15 days.
class UI_DailyPackage : public engine::Component {
public:
    void BtnCallOut7DailyMp(int dailyType);
    void BtnCloseSet();

private:
    engine::Ref<engine::Button> btn_page_qiandao0, btn_page_qiandao1;
    engine::Ref<engine::Object> redPoint_qiandao0, redPoint_qiandao1;
    engine::Ref<UI_Out7Day> uI_Out7Day;  // while it is there

    void OnStarted() override;
    engine::Routine AwakeSet();
    void ShowTrack(int dailyType);
    void ShowRed(int dailyType, bool b_on);

    void Set7DayBtns(int dailyType);
    void ToServer_Get(int dailyType);

    static const engine::Class<UI_DailyPackage> listed;
};

}  // namespace MyGame
