#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

// Some roles bring packs that can be bought once, within 48 hours of their arrival. One window serves as the list
// of all of them and as the pop-up for one role.
class UI_RoleOncePackManager : public engine::Component {
public:
    static engine::Callback<int> Ac_CallRolePackPop;  // shows those of this role, if it has any

    void BtnCallMe();
    void BtnClose();

    static bool B_PackIsBuyOver(int _storeLine);
    std::string Get48HourOverTime(int _storeLine) const;  // of a line that the last refresh found

private:
    engine::Ref<engine::Object> gridRolePack;
    engine::Ref<engine::Object> btn_rolePack;  // in the lobby, while there are any
    engine::Ref<engine::Text> tx_time;         // how long the first of them stay
    engine::Ref<engine::Image> im_role;        // whom the first pack came with
    engine::Ref<engine::Text> tx_role;

    std::vector<int> creatLineList;
    std::map<int, std::string> storeLine_roleGetDate;

    void OnCreated() override;
    void OnStarted() override;
    engine::Routine AwakeSetIE();
    void ResetMe();
    void CreatAndCallPop(int chKey);
    void Open(const std::vector<int>& lines);

    static const engine::Class<UI_RoleOncePackManager> listed;
};

}  // namespace MyGame
