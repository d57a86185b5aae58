#pragma once
#include "engine/animation/Clip.h"

// Which clip an animator plays when. Written by hand:
//
//     <controller name="walker">
//         <state name="Idle" clip="bob" loop="1"/>
//         <state name="Move" clip="walk" loop="1" on="Move"/>
//         <state name="Atk" clip="recoil" speed="CSpeed" on="Atk" then="Idle"/>
//         <go from="Move" to="Idle" on="Stop"/>
//     </controller>
//
// It begins in the first state. `on` names the trigger that leads there from any state, also from itself;
// `go` does so from one state only. `then` is the state that follows when the clip ends; without it the last
// pose stays. `speed` names the float parameter that the clip's speed is multiplied by. The clips stand
// beside the controller, or inside it as <clip> elements. A state without a clip moves nothing.
//
// What a state has moved goes back to rest when a state begins that does not move it.
namespace engine {

struct State {
    std::string name;
    AssetRef<Clip> clip;  // none: moves nothing
    bool b_loop = false;
    int next = -1;      // state that follows, -1 for none
    std::string speed;  // name of a float parameter, "" for always 1
};

struct Transition {
    std::string trigger;
    int from = -1;  // -1: from any state
    int to = 0;
};

class Controller : public Asset {
public:
    std::vector<State> states;  // the first is where it begins
    std::vector<Transition> transitions;

    std::vector<AssetRef<Clip>> Clips() const;                        // each once, in the order of the states
    int StateNamed(std::string_view name) const;                      // -1 when there is none
    const Transition* Way(int from, std::string_view trigger) const;  // none: it leads nowhere from there
};

}  // namespace engine
