#pragma once
#include <vector>

#include "engine/animation/Ease.h"
#include "engine/core/Asset.h"
#include "engine/core/Class.h"

// A clip moves the parts of one model or panel and calls out at certain times. It is written by hand:
//
//     <clip name="recoil">
//         <move part="turret/gun" keys="0: 0 0 0, 0.05: 0 0 -0.3, 0.4: 0 0 0"/>
//         <event at="0.05" call="AttackTime"/>
//     </clip>
//
// `keys` holds "time: value" pairs, times in game seconds. `part` is a path of child names; without it the
// animator's own object moves. `ease` shapes the way between two keys ("inOutSine" when left out). The clip
// lasts until its last key or event, or as long as `length` says.
//
// What can be written, and the value of a key:
//     move      x y z    added to the position at rest        position  x y z    the position itself
//     turn      x y z    degrees, added                    rotation  x y z    the angles themselves
//     grow      f        times the size at rest            scale     x y z    the size itself (or one number)
//     active    0 or 1   switches the part on and off
//     alpha     f        colour    #RRGGBB or #RRGGBBAA    of the part's image or text
//     value     f        any other number of a component: field="fieldOfView"
// Positions are those seen from the parent; on a UI object they are anchored, in canvas units.
//
// <event at="0.4" call="CallAudio" int="3"/> calls the operation CallAudio of the components on the
// animator's own object; instead of `int` also `float`, `text`, `bool`, `object` or `asset`, or none of them.
namespace engine {

struct Key {
    float time = 0;
    Vec4 value{0};
};

struct Track {
    enum Kind { move, position, turn, rotation, grow, scale, active, alpha, colour, value };
    Kind kind = move;
    std::string part;   // "" is the animator's own object
    std::string field;  // of `value`
    Ease ease = Ease::inOutSine;
    std::vector<Key> keys;  // at least one, by time

    Vec4 At(float time) const;
};

struct ClipEvent {
    float time = 0;
    std::string operation;
    Argument argument;
};

class Clip : public Asset {
public:
    float length = 0;  // game seconds
    std::vector<Track> tracks;
    std::vector<ClipEvent> events;  // by time
};

}  // namespace engine
