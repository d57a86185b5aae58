#pragma once
#include <vector>
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// Three stars on their backgrounds.
class Starpanel : public engine::Component {
public:
    // 1 to 3: so many, and the backgrounds stay as they are. 4: the third alone. Anything else: nothing.
    void StarContrl(int i);

private:
    std::vector<engine::Ref<engine::Image>> stars, starsBG;

    static const engine::Class<Starpanel> listed;
};

}  // namespace MyGame
