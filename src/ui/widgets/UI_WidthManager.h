#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// Makes a row as wide as its entries need, a moment after it was filled.
class UI_WidthManager : public engine::Component {
public:
    void SetWidth();            // by the buttons below it
    void SetWidthWithActive();  // by its shown children

private:
    engine::RoutineHandle co_width;

    engine::Routine SetWidthIE();
    void Fit(const engine::Object& entry, size_t count);

    static const engine::Class<UI_WidthManager> listed;
};

}  // namespace MyGame
