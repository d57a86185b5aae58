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

    void SetQualityAndHead();  // its pictures, name and level
    void ShowSlider();         // its star chips, and whether they suffice for the next step
    void ToOpen();
    void ToLock();
    bool B_Locked() const;  // the player does not have it
    void ShowNew(bool b_new);
    bool B_IsNew() const;  // and nobody has looked at it yet
    void DownPointer();

private:
    engine::Ref<engine::Object> redPoint;    // new
    engine::Ref<engine::Object> greenPoint;  // it can grow
    engine::Ref<engine::Image> im_head, im_levelMark, im_dingwei, im_qualityBigBG;
    engine::Ref<engine::Object> im_lock, owned;  // what only one of the two states shows
    engine::Ref<engine::Text> tx_name, tx_level;
    engine::Ref<engine::Slider> slider_star;
    engine::Ref<engine::Image> im_fill;

    void ShowOwned(bool b_owned);

    static const engine::Class<UI_ChHead> listed;
};

// Marks the template of a role's card. It does nothing itself.
class UI_ChHeadPoint : public engine::Component {
    static const engine::Class<UI_ChHeadPoint> listed;
};

}  // namespace MyGame
