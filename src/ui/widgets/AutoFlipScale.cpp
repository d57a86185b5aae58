/*
 * Switches an element between its landscape and portrait layout whenever SetScale is called. Each
 * component enters itself in UIManager's list when created. SetScale takes the first special mode
 * that is set, and without one falls to SetGeneral, which may move, scale and show things and
 * passes the lists on to SetChildren. Values are set outright, not multiplied, so calling it twice
 * with the same orientation gives the same scale.
 */
#include "ui/widgets/AutoFlipScale.h"

#include <algorithm>

#include "economy/store/UI_StoreLayoutSet.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/drawing/Camera.h"
#include "ui/UIManager.h"
#include "ui/widgets/UITargetToModelPos.h"

namespace MyGame {

using namespace engine;

const Class<AutoFlipScale> AutoFlipScale::listed =
    Class<AutoFlipScale>("AutoFlipScale")
        .Field("b_isCamera", &AutoFlipScale::b_isCamera)
        .Field("v3_Ls", &AutoFlipScale::v3_Ls)
        .Field("v3_Pt", &AutoFlipScale::v3_Pt)
        .Field("fieldView_Ls", &AutoFlipScale::fieldView_Ls)
        .Field("fieldView_Pt", &AutoFlipScale::fieldView_Pt)
        .Field("b_isMallStore", &AutoFlipScale::b_isMallStore)
        .Field("b_mainButton", &AutoFlipScale::b_mainButton)
        .Field("b_isRoleBox", &AutoFlipScale::b_isRoleBox)
        .Field("v3_roleBox_Ls", &AutoFlipScale::v3_roleBox_Ls)
        .Field("v3_roleBox_Pt", &AutoFlipScale::v3_roleBox_Pt)
        .Field("b_isScencePlane", &AutoFlipScale::b_isScencePlane)
        .Field("v3_positonSCPlane_Pt", &AutoFlipScale::v3_positonSCPlane_Pt)
        .Field("v3_rotateSCPlane_Pt", &AutoFlipScale::v3_rotateSCPlane_Pt)
        .Field("v3_localSCPlane_Pt", &AutoFlipScale::v3_localSCPlane_Pt)
        .Field("b_setToOtherScale", &AutoFlipScale::b_setToOtherScale)
        .Field("otherScale_Pt", &AutoFlipScale::otherScale_Pt)
        .Field("b_otherWidthHeight_Pt", &AutoFlipScale::b_otherWidthHeight_Pt)
        .Field("otherWidthHeight_Ls", &AutoFlipScale::otherWidthHeight_Ls)
        .Field("otherWidthHeight_Pt", &AutoFlipScale::otherWidthHeight_Pt)
        .Field("b_name_Move", &AutoFlipScale::b_name_Move)
        .Field("b_changeParent", &AutoFlipScale::b_changeParent)
        .Optional("parent_Ls", &AutoFlipScale::parent_Ls)
        .Optional("parent_Pt", &AutoFlipScale::parent_Pt)
        .Field("b_childOwnSet", &AutoFlipScale::b_childOwnSet)
        .Field("b_changeMallChilds", &AutoFlipScale::b_changeMallChilds)
        .Optional("targets", &AutoFlipScale::targets)
        .Optional("targetToParent_Ls", &AutoFlipScale::targetToParent_Ls)
        .Optional("targetToParent_Pt", &AutoFlipScale::targetToParent_Pt)
        .Optional("activeSet_Ls", &AutoFlipScale::activeSet_Ls)
        .Optional("activeSet_Pt", &AutoFlipScale::activeSet_Pt)
        .Optional("targets_ScaleChange", &AutoFlipScale::targets_ScaleChange)
        .Field("sizeDetailV3_Ls", &AutoFlipScale::sizeDetailV3_Ls)
        .Field("sizeDetailV3_Pt", &AutoFlipScale::sizeDetailV3_Pt)
        .Field("posV3_Ls", &AutoFlipScale::posV3_Ls)
        .Field("posV3_Pt", &AutoFlipScale::posV3_Pt)
        .Optional("targets_ownSet", &AutoFlipScale::targets_ownSet)
        .Field("ownSet_sizeDetailV3_Ls", &AutoFlipScale::ownSet_sizeDetailV3_Ls)
        .Field("ownSet_sizeDetailV3_Pt", &AutoFlipScale::ownSet_sizeDetailV3_Pt)
        .Field("b_onlyActive", &AutoFlipScale::b_onlyActive)
        .Optional("onlyActiveSet_Ls", &AutoFlipScale::onlyActiveSet_Ls)
        .Optional("onlyActiveSet_Pt", &AutoFlipScale::onlyActiveSet_Pt)
        .Operation("SetScale", &AutoFlipScale::SetScale);

// The factor for portrait; its inverse, 1 / 2.7 or about 0.3703, is used in SetGeneral and must
// change along with it.
constexpr float portraitScale = 2.7f;

// What is hidden by a scale of 0 stays hidden.
static void ScaleIfShown(Object& element, float scale)
{
    // Only x is tested, and all three axes get the new scale.
    if (element.LocalScale().x > 0) element.SetLocalScale(Vec3(scale));
}

static void ShowOneLayout(const std::vector<ObjectRef>& landscape, const std::vector<ObjectRef>& portrait,
                          bool b_portrait)
{
    // Portrait comes second and has the last word: an element in both lists is shown in portrait
    // and hidden in landscape.
    for (const ObjectRef& element : landscape) element->SetActive(!b_portrait);
    for (const ObjectRef& element : portrait) element->SetActive(b_portrait);
}

static void SetSizes(const std::vector<ObjectRef>& elements, const std::vector<Vec3>& sizes)
{
    // Elements beyond the end of the sizes keep the size they have. The z of a size is dropped.
    for (size_t i = 0; i < std::min(elements.size(), sizes.size()); ++i) elements[i]->SetSize(Vec2(sizes[i]));
}

// uiManager must exist before an element with this component is created.
void AutoFlipScale::OnCreated() { UIManager::uiManager->autoFlipList.emplace_back(*this); }

// Keeps the plane's own placement as its landscape layout. It has to run before the first
// SetScale, which would otherwise replace these values or use the defaults of the fields.
void AutoFlipScale::OnStarted()
{
    if (!b_isScencePlane) return;
    v3_positonSCPlane = object->LocalPosition();
    v3_rotateSCPlane = object->LocalEuler();
    v3_localSCPlane = object->LocalScale();
}

// The order of the branches is the order of precedence: with b_isCamera and b_isRoleBox both set,
// only the camera values are applied.
void AutoFlipScale::SetScale(bool b_portrait)
{
    if (b_isCamera) {
        object->SetLocalPosition(b_portrait ? v3_Pt : v3_Ls);
        if (const float view = b_portrait ? fieldView_Pt : fieldView_Ls; view > 0) Get<Camera>()->fieldOfView = view;
    } else if (b_isMallStore) {
        Get<UI_StoreLayoutSet>()->SetMyLayoutAndScale();
    } else if (b_mainButton) {
        ScaleIfShown(*object, b_portrait ? portraitScale : 1);
        // The follower is looked up when the delay is over, and an element without one just keeps
        // its new scale.
        Delay(1, [this] {
            if (const Ref<UITargetToModelPos> follower = Get<UITargetToModelPos>()) follower->SetMe();
        });
    } else if (b_isRoleBox) {
        object->SetLocalPosition(b_portrait ? v3_roleBox_Pt : v3_roleBox_Ls);
    } else if (b_isScencePlane) {
        object->SetLocalPosition(b_portrait ? v3_positonSCPlane_Pt : v3_positonSCPlane);
        object->SetLocalScale(b_portrait ? v3_localSCPlane_Pt : v3_localSCPlane);
        object->SetLocalEuler(b_portrait ? v3_rotateSCPlane_Pt : v3_rotateSCPlane);
    } else if (b_setToOtherScale) {
        ScaleIfShown(*object, b_portrait ? otherScale_Pt : 1);
    } else if (b_otherWidthHeight_Pt) {
        object->SetSize(b_portrait ? otherWidthHeight_Pt : otherWidthHeight_Ls);
    } else {
        SetGeneral(b_portrait);
    }
}

// Lays out the element itself or its "Move" descendant. Only scale, veil and depth go to that
// target; a change of parent concerns the whole object.
void AutoFlipScale::SetGeneral(bool b_portrait)
{
    const ObjectRef target = b_name_Move ? object->Find("Move") : object;
    // Leaves before the animator is touched, so there is nothing to restore.
    if (!target) return Log("target == null");

    const Ref<Animator> animator = Get<Animator>();
    const bool b_animated = animator && animator->IsEnabled();
    // Off while the layout is written, and on again at the end only if it was on before.
    if (b_animated) animator->SetEnabled(false);

    if (b_changeParent) {
        object->SetParent((b_portrait ? parent_Pt : parent_Ls).Get());
        // Puts the element at the origin of its new parent, whatever offset it had under the old
        // one.
        object->SetLocalPosition(Vec3(0));
        object->SetAnchored({0, 0});
    }
    // With b_childOwnSet the target is not scaled here. SetChildren scales the children instead,
    // but it runs only if b_changeMallChilds is set as well.
    if (!b_childOwnSet) {
        ScaleIfShown(*target, b_portrait ? portraitScale : 1);
        // Cancels the portrait scale of the target above it: 2.7 * 0.3703 is about 1, so the veil
        // keeps its size on the screen.
        if (const ObjectRef veil = target->Find("BG")) veil->SetLocalScale(Vec3(b_portrait ? 0.3703f : 1));
        // Keeps x and y and brings the depth back to 0.
        target->SetLocalPosition({Vec2(target->LocalPosition()), 0});
    }
    if (b_changeMallChilds) SetChildren(b_portrait);
    if (b_onlyActive) ShowOneLayout(onlyActiveSet_Ls, onlyActiveSet_Pt, b_portrait);
    b_iAmPortrait = b_portrait;

    if (b_animated) animator->SetEnabled(true);
}

// Works through the lists by index, for the orientation given. Lists may differ in length: with
// three targets and two parents, the third target stays where it is.
void AutoFlipScale::SetChildren(bool b_portrait)
{
    const std::vector<ObjectRef>& parents = b_portrait ? targetToParent_Pt : targetToParent_Ls;
    for (size_t i = 0; i < std::min(targets.size(), parents.size()); ++i) {
        targets[i]->SetParent(parents[i].Get(), Keep::local);
        targets[i]->SetLocalPosition(Vec3(0));
        // Under the new parent the scale starts from 1 again, except for targets hidden by a scale
        // of 0.
        ScaleIfShown(*targets[i], 1);
    }
    ShowOneLayout(activeSet_Ls, activeSet_Pt, b_portrait);

    SetSizes(targets_ScaleChange, b_portrait ? sizeDetailV3_Pt : sizeDetailV3_Ls);
    const std::vector<Vec3>& places = b_portrait ? posV3_Pt : posV3_Ls;
    for (size_t i = 0; i < targets_ScaleChange.size(); ++i) {
        // Written whatever the scale was before, 0 included, unlike ScaleIfShown.
        if (b_childOwnSet) targets_ScaleChange[i]->SetLocalScale(Vec3(b_portrait ? portraitScale : 1));
        // An element without a place of its own keeps its position but has been scaled all the
        // same.
        if (i < places.size()) targets_ScaleChange[i]->SetLocalPosition(places[i]);
    }
    // Comes last, so an element that is also in targets_ScaleChange ends with the size given here.
    if (b_childOwnSet) SetSizes(targets_ownSet, b_portrait ? ownSet_sizeDetailV3_Pt : ownSet_sizeDetailV3_Ls);
}

}  // namespace MyGame
