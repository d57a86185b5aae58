#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/text/JsonForward.h"

namespace MyGame {

// Gold and experience that came in while the player was away. The backend counts them and is asked every three
// minutes outside battles.
class UI_AutoIncome : public engine::Component {
public:
    void OpenSet();
    void BtnCloseSet();
    void Server_GetAutoData();                            // what waits
    void Server_GetAllAutoItem(bool b_notClose);          // takes it
    void Tip_NotOpen(engine::Ref<engine::Object> point);  // for a control that leads nowhere yet

private:
    engine::Ref<engine::Button> btn_callAutoIncome;  // in the lobby
    engine::Ref<engine::Object> redPoint;
    engine::Ref<engine::Button> btn_GetItem;
    engine::Ref<engine::Object> iconGrid;
    std::vector<engine::Ref<engine::Text>> tx_canGet;  // in an hour; one for each slot
    engine::Ref<engine::Text> tx_leaveTime, tx_maxTime;
    engine::Ref<engine::Slider> slider_time;  // full when no more comes in
    engine::Ref<engine::Object> obj_vipBox;
    engine::Ref<engine::Object> im_load;  // while the backend is asked

    std::string saveLastOpenTime;  // local time of the last answer
    float _timer = 0;              // real seconds since it was last asked

    void OnStarted() override;
    void OnFrame() override;

    void OverSet(const engine::Json& obj);
    void OverSet_GetAllAutoItem(bool b_collected, bool b_notClose);
    void ShowStaus(bool b_canGet, int minutes);
    void ShowWait();  // nothing is there
    void ShowGetSetItem(const engine::Json& waiting);
    void CheckNewDay(const engine::Json& answer);

    static const engine::Class<UI_AutoIncome> listed;
};

}  // namespace MyGame
