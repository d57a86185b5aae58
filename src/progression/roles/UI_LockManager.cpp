/*
 * Keeps one lock button in step with the stored lock of one item. ResetLockStatus takes the item's
 * key and draws the stored state; a click then flips b_lock and writes it under that same key, so
 * ResetLockStatus has to run before the first click. Both paths end in ShowLocked, which sets
 * b_lock and the two icons together.
 */
#include "progression/roles/UI_LockManager.h"

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "progression/weapons/UI_WeaponEdit.h"
#include "progression/weapons/UI_WeaponHead.h"
#include "ui/lobby/LobbyManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_LockManager> UI_LockManager::listed = Class<UI_LockManager>("UI_LockManager")
                                                         .Field("_typeID", &UI_LockManager::_typeID)
                                                         .Field("b_lock", &UI_LockManager::b_lock)
                                                         .Optional("im_lock", &UI_LockManager::im_lock)
                                                         .Optional("im_unLock", &UI_LockManager::im_unLock);

void UI_LockManager::OnStarted() { Get<Button>()->pressed.Add(*this, &UI_LockManager::ClickMe); }

void UI_LockManager::ResetLockStatus(const std::string& newKey)
{
    const SaveManager& player = *SaveManager::me;
    key = newKey;
    // A key without an entry counts as 0, and so does a kind such as 2. Just 1 means locked, so
    // both come up unlocked.
    const int status = _typeID == role     ? ValueOr(player.dic_chKey_LockStatus, key, 0)
                       : _typeID == weapon ? ValueOr(player.dic_weaKey_LockStatus, key, 0)
                       : _typeID == device ? ValueOr(player.dic_devKey_LockStatus, key, 0)
                                           : 0;
    status == 1 ? ToLock() : ToUnLock();
}

void UI_LockManager::ClickMe()
{
    b_lock ? ToUnLock() : ToLock();
    // ToLock or ToUnLock has already changed b_lock, so the new state is what gets stored here.
    BackendManager::me->readyDic_typeID_KeyOrLockStatus[_typeID][key] = b_lock;
    BackendManager::me->b_lockChge = true;
    if (_typeID == role) SaveManager::me->dic_chKey_LockStatus[key] = b_lock;
    if (_typeID != weapon) return;

    SaveManager::me->dic_weaKey_LockStatus[key] = b_lock;
    // The head of the selected weapon draws the lock too and has to follow; selectWeaCom may be
    // empty.
    if (const Ref<UI_WeaponHead> head = LobbyManager::me->ui_WeaponEdit->selectWeaCom) head->ResetLockStatus();
}

void UI_LockManager::ShowLocked(bool b_locked)
{
    b_lock = b_locked;
    if (im_lock) im_lock->SetActive(b_locked);
    if (im_unLock) im_unLock->SetActive(!b_locked);
}

}  // namespace MyGame
