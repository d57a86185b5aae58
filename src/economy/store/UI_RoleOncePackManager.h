#pragma once
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

// Some roles bring packs that can be bought once, within 48 hours of their arrival.
class UI_RoleOncePackManager : public engine::Component {
public:
    static engine::Callback<int> Ac_CallRolePackPop;  // shows those of this role, if it has any

    void BtnCallMe();  // those of all roles that are still new
    void BtnClose();

private:
    engine::Ref<engine::Object> gridRolePack;
    engine::Ref<engine::Object> btn_rolePack;  // in the lobby, while there are any
    engine::Ref<engine::Text> tx_time;         // how long the first of them stay

    void OnCreated() override;
    void OnStarted() override;
    void CreatAndCallPop(int chKey);
    void Open(const std::vector<int>& lines);
    void ResetMe();

    static const engine::Class<UI_RoleOncePackManager> listed;
};

}  // namespace MyGame
