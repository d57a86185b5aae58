#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// What a talent looks like everywhere: its picture on the colour of its grade, its stars and its level. It comes with
// <use panel="talents/face"/>.
class TalentFace : public engine::Component {
public:
    void Show(int _talentLine);                         // as the player owns it; star and level 1 for others
    void Show(int _talentLine, int _star, int _level);  // without a level for 0

    static void StarShow(const std::vector<engine::Ref<engine::Image>>& im_stars, int _star);  // none for star 1
    // The way to the next star: "3/8", or that there is none.
    static void SliderShow(engine::Slider& slider_star, int _talentLine, int chips);

private:
    engine::Ref<engine::Image> im_quality, im_icon;
    std::vector<engine::Ref<engine::Image>> im_star;
    engine::Ref<engine::Text> tx_level;

    static const engine::Class<TalentFace> listed;
};

}  // namespace MyGame
