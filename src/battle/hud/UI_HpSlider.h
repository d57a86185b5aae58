#pragma once
#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"

namespace MyGame {

// The looks of a hit-point bar. It stands beside the bar itself.
class UI_HpSlider : public engine::Component {
public:
    void BloodChangeToRed();
    void BloodChangeToReset();

    engine::Ref<engine::Image> blockIMG;   // what is left of an enemy's block shield
    engine::Ref<engine::Slider> zsSlider;  // what is left of a summoned role's life

private:
    engine::Ref<engine::Image> blood, bloodBG;
    engine::AssetRef<engine::Sprite> normalBlood, normalBG, redBlood, redBg;

    static const engine::Class<UI_HpSlider> listed;
};

}  // namespace MyGame
