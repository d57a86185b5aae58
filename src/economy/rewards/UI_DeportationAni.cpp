/*
 * Plays the handing-over animation in one of three layouts. Each Show method calls Begin first,
 * which clears what an earlier showing left, opens the panel and freezes the screen, and then
 * fills its own layout. HideMe undoes this. For a role RoleIE calls it after a delay, while the
 * other showings need a call from elsewhere. aniGoing is shared by all of them and falls either
 * with the clip's AniOFF or with HideMe.
 */
#include "economy/rewards/UI_DeportationAni.h"

#include "account/player/SaveManager.h"
#include "data/Items.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "rules/RandomBoxes.h"
#include "ui/AudioControl.h"
#include "ui/LG.h"
#include "ui/UIEffectManager.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_DeportationAni> UI_DeportationAni::me;
bool UI_DeportationAni::aniGoing = false;

const Class<UI_DeportationAni> UI_DeportationAni::listed =
    Class<UI_DeportationAni>("UI_DeportationAni")
        .Static("me", &UI_DeportationAni::me)
        .Static("aniGoing", &UI_DeportationAni::aniGoing)
        .Field("im_randomBoxON", &UI_DeportationAni::im_randomBoxON)
        .Field("im_randomBoxOFF", &UI_DeportationAni::im_randomBoxOFF)
        .Field("im_roleHead", &UI_DeportationAni::im_roleHead)
        .Field("im_otherHead", &UI_DeportationAni::im_otherHead)
        .Field("tx_openBoxCount", &UI_DeportationAni::tx_openBoxCount)
        .Field("tx_name", &UI_DeportationAni::tx_name)
        .Field("tx_chatDes", &UI_DeportationAni::tx_chatDes)
        .Field("type0", &UI_DeportationAni::type0)
        .Field("type1", &UI_DeportationAni::type1)
        .Field("type_openBox", &UI_DeportationAni::type_openBox)
        .Field("roleChat", &UI_DeportationAni::roleChat)
        .Field("books", &UI_DeportationAni::books)
        .Operation("AniOFF", &UI_DeportationAni::AniOFF)
        .Operation("CallAudioChildID", &UI_DeportationAni::CallAudioChildID);

constexpr int roleLeaves = 0, talentWash = 3, somethingArrives = 4;

void UI_DeportationAni::ShowOpenTalentBox(int quality, int openCount)
{
    // Begin has to come before the trigger, since HideMe leaves the Animator disabled. Boxes use
    // the same type number as a role that joins.
    Begin(somethingArrives, *type_openBox);
    Animator::Fire(*object, "OpenBox");
    tx_openBoxCount->text = "x" + std::to_string(openCount);

    const bool b_known = size_t(quality) < std::size(Rules::boxQualities);
    im_randomBoxOFF->sprite = SaveManager::me->dataItemM[Rules::boxQualities[b_known ? quality : 0].item].icon;
    im_randomBoxON->object->SetActive(b_known);
    if (b_known) im_randomBoxON->sprite = UIManager::GetRandomBox(quality);
}

void UI_DeportationAni::ShowMe(int typeID, SpriteRef head, const std::string& name)
{
    Begin(typeID, *type0);
    const bool b_role = typeID == roleLeaves || typeID == somethingArrives;
    im_roleHead->object->SetActive(b_role);
    im_otherHead->object->SetActive(!b_role);
    (b_role ? im_roleHead : im_otherHead)->sprite = head;
    tx_name->text = name;
    if (!b_role) return;

    tx_chatDes->text = LG::St(typeID == roleLeaves ? "L_zaijian" : "L_zbrudui");
    // Shown at once for a role that joins; for one that leaves, RoleIE shows it a second later.
    roleChat->SetActive(typeID == somethingArrives);
    co_role = StartRoutine(RoleIE());
}

void UI_DeportationAni::ShowMeWash(const std::vector<SpriteRef>& heads)
{
    Begin(talentWash, *type1);
    for (size_t book = 0; book < books.size(); ++book) {
        // With two pictures and five books, the last three are scaled to 0 together with their
        // parent. Pictures beyond the number of books are ignored.
        const bool b_shown = book < heads.size() && heads[book];
        books[book]->object->Parent()->SetLocalScale(Vec3(b_shown));
        if (b_shown) books[book]->sprite = heads[book];
    }
}

void UI_DeportationAni::HideMe()
{
    AudioControl::me->GoGUIAudioFormChild(GuiSound::awaken);
    // Talents and everything of type 4, boxes included, end without this effect.
    if (_getTypeID != talentWash && _getTypeID != somethingArrives)
        UIEffectManager::me->CallUIEffectFrmChild(UIEffect::boxOpened, object->Position(), 1);
    UIManager::uiManager->HideCanvasFreezeMask();
    UIManager::uiManager->SetClosePannel(*object);
    for (const Ref<Object>& part : {roleChat, type0, type1, type_openBox}) part->SetActive(false);
    aniGoing = false;
    Get<Animator>()->SetEnabled(false);
}

void UI_DeportationAni::Begin(int typeID, const Object& layout)
{
    // A RoleIE left from an earlier showing would otherwise close the new one in the middle.
    StopRoutine(co_role);
    // Compares addresses, so layout has to be one of the members listed here. roleChat is not
    // passed as a layout and therefore starts hidden.
    for (const Ref<Object>& part : {roleChat, type0, type1, type_openBox}) part->SetActive(part.Get() == &layout);
    Get<Animator>()->SetEnabled(true);
    _getTypeID = typeID;
    AudioControl::me->GoGUIAudioFormChild(GuiSound::rolling);
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    UIManager::uiManager->ShowCanvasFreezeMask();
    aniGoing = true;
}

Routine UI_DeportationAni::RoleIE()
{
    co_await Seconds(1);
    if (aniGoing) roleChat->SetActive(true);
    co_await Seconds(2.5f);
    // After 3.5 seconds in all, a visible chat means that the showing is still open. HideMe
    // switches the chat off, so a panel closed earlier is not closed twice.
    if (roleChat->IsActiveSelf()) HideMe();
}

// The number is cast without a check, so what the clip passes has to match a value of GuiSound.
void UI_DeportationAni::CallAudioChildID(int slot) { AudioControl::me->GoGUIAudioFormChild(GuiSound(slot)); }

}  // namespace MyGame
