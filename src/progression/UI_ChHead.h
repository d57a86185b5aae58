#pragma once
#include "engine/core/Component.h"

namespace engine {
class Image;
class Slider;
class Text;
template <class T>
class Class;
}  // namespace engine

namespace MyGame {

// The card of a role in the bag. There is one for each role.
class UI_ChHead : public engine::Component {
public:
    enum class Status { inBag, inTeam, readyChanged };  // readyChanged: a tap puts another role in its place

    int chKey = -1;
    Status status = Status::inBag;

    void SetQualityAndHead();  // its pictures and its level
    void ShowSlider();         // star chips for the next step
    void ShowOwned(bool b_owned);
    void ShowNew();
    bool B_Locked() const;  // the player does not have it
    void DownPointer();

private:
    engine::Ref<engine::Object> redPoint, greenPoint;
    engine::Ref<engine::Image> im_head, im_levelMark, im_qualityBigBG;
    engine::Ref<engine::Object> im_lock;
    engine::Ref<engine::Text> tx_level;
    engine::Ref<engine::Slider> slider_star;

    static const engine::Class<UI_ChHead> listed;
};

}  // namespace MyGame
