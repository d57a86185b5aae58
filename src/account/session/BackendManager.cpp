/*
 * Holds the static state of BackendManager and registers it by name with the engine's class list.
 * The statics belong to no instance, so the account, the switches and the callbacks outlast a
 * single session, while OnCreated points me at the instance created last.
 */
#include "account/session/BackendManager.h"

#include "engine/core/Class.h"

namespace MyGame {

engine::Ref<BackendManager> BackendManager::me;
std::string BackendManager::userName;
std::string BackendManager::userGroup;
// Still read after a session has ended: SendLate compares it to see whether another account has
// taken over.
std::string BackendManager::backendID;
std::string BackendManager::countryCode;
std::string BackendManager::language;
std::string BackendManager::clientAndServerVerison;
bool BackendManager::b_getAgeDoing = false;
int BackendManager::_ABTestID = 0;
bool BackendManager::b_usePlatformIAP = false;
bool BackendManager::forceIdel = false;
bool BackendManager::b_closeAD = false;
bool BackendManager::b_closePurchase = false;
engine::Callback<std::string> BackendManager::Action_NameChanged;
engine::Callback<bool> BackendManager::Action_RoleLevelsSending;
engine::Callback<bool> BackendManager::Action_TechnologySending;
engine::Callback<std::vector<std::string>> BackendManager::Action_TasksSaved;
engine::Callback<> BackendManager::Reset_InBattleTalentAtt;
engine::Callback<> BackendManager::Reset_HandBookAwakeAtt;
engine::Callback<> BackendManager::Action_SessionEnds;

// The names are plain strings that the compiler does not check against the members, so a renamed
// member needs its string changed by hand. Static entries give the address of one shared variable;
// Field gives a member that each instance has for itself.
const engine::Class<BackendManager> BackendManager::listed =
    engine::Class<BackendManager>("BackendManager")
        .Static("me", &BackendManager::me)
        .Static("userName", &BackendManager::userName)
        .Static("userGroup", &BackendManager::userGroup)
        .Static("backendID", &BackendManager::backendID)
        .Static("countryCode", &BackendManager::countryCode)
        .Static("language", &BackendManager::language)
        .Static("clientAndServerVerison", &BackendManager::clientAndServerVerison)
        .Static("b_getAgeDoing", &BackendManager::b_getAgeDoing)
        .Static("_ABTestID", &BackendManager::_ABTestID)
        .Static("b_usePlatformIAP", &BackendManager::b_usePlatformIAP)
        .Static("b_closeAD", &BackendManager::b_closeAD)
        .Static("b_closePurchase", &BackendManager::b_closePurchase)
        .Static("forceIdel", &BackendManager::forceIdel)
        .Field("loadingServerOver", &BackendManager::loadingServerOver);

void BackendManager::OnCreated() { me = *this; }

}  // namespace MyGame
