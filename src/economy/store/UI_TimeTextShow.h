#pragma once
#include <string>

#include "data/Store.h"
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// How long a pack stays. Hidden until it has something to say.
class UI_TimeTextShow : public engine::Component {
public:
    // Packs of the day and of the week know their end; others end at lastDay.
    void AwakeSet(GfitPackType packType, const std::string& lastDay);

private:
    engine::Ref<engine::Text> tx_time;

    GfitPackType pack{};
    std::string end;

    void OnFrame() override;
    void Show();

    static const engine::Class<UI_TimeTextShow> listed;
};

}  // namespace MyGame
