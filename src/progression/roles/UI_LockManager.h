#pragma once
#include <string>

#include "engine/core/Component.h"

namespace MyGame {

// The lock of a role, a weapon or a device. A change lasts until the next login: no call takes it to the backend.
class UI_LockManager : public engine::Component {
public:
    enum Kind { role = 0, weapon = 1, device = 3 };

    int _typeID = role;  // any other kind has no saved locks
    bool b_lock = false;

    void ResetLockStatus(const std::string& newKey);  // whose lock it is; a role's key as text
    void ClickMe();
    void ToLock() { ShowLocked(true); }
    void ToUnLock() { ShowLocked(false); }

private:
    std::string key;
    engine::Ref<engine::Object> im_lock, im_unLock;  // each may be missing

    void OnStarted() override;
    void ShowLocked(bool b_locked);

    static const engine::Class<UI_LockManager> listed;
};

}  // namespace MyGame
