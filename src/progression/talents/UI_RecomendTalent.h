#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

class UI_RecomendChild;

// What to look for: the talents that suit the selected role best, owned or not.
class UI_RecomendTalent : public engine::Component {
public:
    void BtnCallMe();
    void BtnCloseSet();

private:
    std::vector<engine::Ref<UI_RecomendChild>> recommended;  // as many can be shown

    static const engine::Class<UI_RecomendTalent> listed;
};

}  // namespace MyGame
