#pragma once
#include "engine/core/Component.h"

namespace engine {
class Button;
class Text;
template <class T>
class Class;
}  // namespace engine

namespace MyGame {

// Announces a role that joins the team during the first battle. The game pauses until the player goes on.
class TipAddNewRole : public engine::Component {
public:
    void ShowMe(int _tankLine);

private:
    engine::Ref<engine::Object> obj_role0, obj_role26;  // the first for role 0, the second for all others
    engine::Ref<engine::Text> tx_name;
    engine::Ref<engine::Button> btn_close;

    void Close();

    static const engine::Class<TipAddNewRole> listed;
};

}  // namespace MyGame
