#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// What a talent looks like everywhere: its picture on the colour of its grade, the grade's mark, its stars and its
// level. It comes with <use panel="talents/face"/>.
class TalentFace : public engine::Component {
public:
    std::vector<engine::Ref<engine::Image>> im_star;
    engine::Ref<engine::Text> tx_level;
    engine::Ref<engine::Image> im_qualityMark;

    void Show(int _talentLine);                         // as the player owns it; star and level 1 for others
    void Show(int _talentLine, int _star, int _level);  // without a level for 0
    void ShowLevel(int _level);

private:
    engine::Ref<engine::Image> im_quality, im_icon;
    ObjectRef levelBox;
    engine::Ref<engine::Text> tx_talentName;  // where there is room for it beside the face
    engine::Ref<engine::Text> tx_grade;       // the three highest grades share their colour

    static const engine::Class<TalentFace> listed;
};

}  // namespace MyGame
