#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// A speech bubble with an exclamation mark, which folds up by itself.
class InfoBubbleTip : public engine::Component {
public:
    static engine::Ref<InfoBubbleTip> me;

    void CallMe(const std::string& des, engine::Vec2 vector2, float timr);  // at a world position, for game seconds

private:
    engine::Ref<engine::Text> text;
    ObjectRef im_tanhao;  // the mark
    engine::RoutineHandle co_fold;

    void OnStarted() override { me = *this; }
    engine::Routine FoldIE(float timr);

    static const engine::Class<InfoBubbleTip> listed;
};

}  // namespace MyGame
