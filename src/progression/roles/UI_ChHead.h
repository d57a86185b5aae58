#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// The card of a role in the bag. There is one for each role.
class UI_ChHead : public engine::Component {
public:
    enum class Status { inBag, inTeam, readyChanged };  // readyChanged: a tap puts another role in its place

    int chKey = -1;
    Status status = Status::inBag;

    void SetQualityAndHead();  // shows the role as it is now
    bool B_Locked() const;     // the player does not have it
    bool B_CanGrow() const;    // there are enough star chips for its next step
    void ShowNew(bool b_new);

private:
    engine::Ref<engine::Object> redPoint;    // new
    engine::Ref<engine::Object> greenPoint;  // it can grow
    engine::Ref<engine::Image> im_head, im_levelMark, im_dingwei, im_qualityBigBG;
    engine::Ref<engine::Object> im_lock;
    engine::Ref<engine::Text> tx_name, tx_level;
    engine::Ref<engine::Slider> slider_star;

    void DownPointer();

    static const engine::Class<UI_ChHead> listed;
};

}  // namespace MyGame
