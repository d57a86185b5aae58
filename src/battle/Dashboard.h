#pragma once
#include <array>
#include <cstdint>
#include <map>

#include "engine/core/Component.h"

namespace engine {
class Slider;
class Text;
}  // namespace engine

namespace MyGame {

// Who has done how much damage in this battle. The totals work without the board.
class Dashboard : public engine::Component {
public:
    static engine::Ref<Dashboard> me;

    static void SaveStatData_Damage(int chKey, int _damage);  // -1 credits nobody
    static void ClearData();
    static std::map<int, int64_t> dicStatData_chKey_Damage;

    // The first five, as the board shows them.
    struct Rank {
        int chKey = -1;
        engine::Ref<engine::Text> tx_vaule;
        engine::Ref<engine::Slider> slider_vaule;
    };
    std::array<Rank, 5> ranks;
};

}  // namespace MyGame
