/*
 * Keeps the list of portraits and carries a choice through to the save data, the backend's field
 * and the two pictures of the current portrait. Opening the panel first adds the missing entries,
 * each of which works out its state from SaveManager. A tap on an entry closes the panel and hands
 * the entry's number to SetUseHead through the static me, so OnCreated must have set me before
 * that. SetUseHead then has all entries check their state again, which frees the old portrait and
 * marks the new one.
 */
#include "ui/lobby/UI_LordHeadBag.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Class.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_LordHeadBag> UI_LordHeadBag::me;

const Class<UI_LordHead> UI_LordHead::listed = Class<UI_LordHead>("UI_LordHead")
                                                   .Field("btn_change", &UI_LordHead::btn_change)
                                                   .Field("im_icon", &UI_LordHead::im_icon)
                                                   .Field("im_mask", &UI_LordHead::im_mask)
                                                   .Field("im_selected", &UI_LordHead::im_selected)
                                                   .Field("redPoint", &UI_LordHead::redPoint)
                                                   .Field("im_lock", &UI_LordHead::im_lock);

const Class<UI_LordHeadBag> UI_LordHeadBag::listed = Class<UI_LordHeadBag>("UI_LordHeadBag")
                                                         .Static("me", &UI_LordHeadBag::me)
                                                         .Field("grid", &UI_LordHeadBag::grid)
                                                         .Field("headCach", &UI_LordHeadBag::headCach)
                                                         .Field("im_useHead", &UI_LordHeadBag::im_useHead)
                                                         .Field("im_useHeadOut", &UI_LordHeadBag::im_useHeadOut)
                                                         .Operation("BtnCallMe", &UI_LordHeadBag::BtnCallMe)
                                                         .Operation("BtnCloseMe", &UI_LordHeadBag::BtnCloseMe);

// ---- one portrait

void UI_LordHead::ResetMe(int id)
{
    _myID = id;
    im_icon->sprite = UIManager::GetLordHeadSprite(id);
    // A tap has two handlers: ToTeam makes the choice, the other hides the red point.
    btn_change->pressed.Set(*this, &UI_LordHead::ToTeam);
    btn_change->pressed.Add(*this, [this] { RedPointSet(false); });
    ReCheckStatus();
}

void UI_LordHead::ReCheckStatus()
{
    const SaveManager& player = *SaveManager::me;
    // Portrait 0 belongs to everybody and needs no entry in the list.
    const bool b_owned = _myID == 0 || std::ranges::count(player.list_haveLordHeadIDs, _myID) > 0;
    // A saved number that is not owned does not count as in use: such a portrait shows the lock,
    // not the selection.
    const bool b_inUse = b_owned && player._lordHeadID == _myID;
    im_lock->SetActive(!b_owned);
    im_mask->SetActive(!b_owned || b_inUse);
    im_selected->SetActive(b_inUse);
    // Just the entries without the mask can be tapped, so the portrait in use cannot be chosen
    // again.
    btn_change->SetEnabled(b_owned && !b_inUse);
}

// Changes the widgets only, not the list of owned portraits: the next ReCheckStatus, which follows
// any choice, locks the entry again if its number is not in that list.
void UI_LordHead::OpenMe()
{
    im_mask->SetActive(false);
    im_lock->SetActive(false);
    btn_change->SetEnabled(true);
}

void UI_LordHead::ToTeam()
{
    UI_LordHeadBag::me->BtnCloseMe();
    UI_LordHeadBag::me->SetUseHead(_myID);
}

// ---- all of them

constexpr int portraits = 5;

void UI_LordHeadBag::CreatInBag()
{
    // Goes on after the entries that exist: the first opening makes 0 to 4, later ones none. An
    // entry's index is also its portrait number.
    for (int id = int(heads.size()); id < portraits; ++id) {
        heads.emplace_back(AddRow<UI_LordHead>(*headCach->object, *grid));
        heads.back()->ResetMe(id);
    }
}

void UI_LordHeadBag::BtnCallMe()
{
    CreatInBag();
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
}

void UI_LordHeadBag::BtnCloseMe() { UIManager::uiManager->SetClosePannel(*object); }

void UI_LordHeadBag::SetUseHead(int id)
{
    BackendManager::me->lordHeadID = std::to_string(id);
    // Must come before the two steps below, since both read the number from SaveManager.
    SaveManager::me->_lordHeadID = id;
    GetUseHead();
    for (const Ref<UI_LordHead>& head : heads) head->ReCheckStatus();
}

void UI_LordHeadBag::GetUseHead()
{
    im_useHead->sprite = im_useHeadOut->sprite = UIManager::GetLordHeadSprite(SaveManager::me->_lordHeadID);
}

}  // namespace MyGame
