#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"

namespace MyGame {

struct Reward;
class UI_Description;

// One reward: its sprite on the frame of its grade, and how many. A tap describes it.
class UI_RewardIcon : public engine::Component {
public:
    void Show(const Reward& reward);
    void ShowPicture(const engine::AssetRef<engine::Sprite>& picture, const std::string& name);  // it is no reward
    static std::string WhatItBecame(const Reward& copies);  // "Chips +6", "Gold +5000"; empty for what is new

    engine::Ref<engine::Text> tx_count;
    ObjectRef effect;  // flashes when it is switched on

private:
    engine::Ref<engine::Image> im_quality, im_icon;
    engine::Ref<engine::Text> tx_name;  // where there is room for it
    ObjectRef im_Mark;                  // of a talent

    void ShowName(const std::string& term, const Reward& reward) const;

    static const engine::Class<UI_RewardIcon> listed;
};

}  // namespace MyGame
