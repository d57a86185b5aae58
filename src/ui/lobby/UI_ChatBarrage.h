#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// What another player has done.
struct BarrageEvent {
    enum class Kind { none = -1, stage = 0, talent = 3, roleLevel = 4, lordLevel = 5, boxes = 6 };
    Kind typeID = Kind::none;
    std::string userName;
    int _line = 0;  // the talent, else the number that is shown
    int _qualityID = 0;
};

// A line of news about other players. It stays off until stage 30 is won.
class UI_ChatBarrage : public engine::Component {
public:
    void CheckOpen();
    // One every 10 game seconds. Refused while a queue runs.
    void CallChatBarg_Queue(std::vector<BarrageEvent> chatArr);
    void CallChatBarg_Force(const BarrageEvent& detailHas);  // at once, in place of the queue
    void CallChatBarg(const BarrageEvent& detailHas);
    void BtnOFFSet();

private:
    engine::Ref<engine::Text> barrages;
    ObjectRef obj_btnClose;
    bool b_Off = false;
    engine::RoutineHandle co_callchatBarg_Queue;
    int _queue = 0, _queueMax = 0;

    void OnStarted() override { CheckOpen(); }
    engine::Routine QueueIE(std::vector<BarrageEvent> chatArr);

    static const engine::Class<UI_ChatBarrage> listed;
};

}  // namespace MyGame
