#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

// Lays one element out for a landscape (_Ls) or a portrait (_Pt) screen. The first mode that is set counts.
class AutoFlipScale : public engine::Component {
public:
    void SetScale(bool b_portrait);

    bool b_iAmPortrait = false;  // as the general mode last laid it out

private:
    bool b_isCamera = false;
    engine::Vec3 v3_Ls{0}, v3_Pt{0};
    float fieldView_Ls = 0, fieldView_Pt = 0;  // 0: stays

    bool b_isMallStore = false;
    bool b_mainButton = false;  // lies over a model

    bool b_isRoleBox = false;
    engine::Vec3 v3_roleBox_Ls{0}, v3_roleBox_Pt{0};

    bool b_isScencePlane = false;  // its landscape values are those it starts with
    engine::Vec3 v3_positonSCPlane{0}, v3_rotateSCPlane{0}, v3_localSCPlane{1};
    engine::Vec3 v3_positonSCPlane_Pt{0}, v3_rotateSCPlane_Pt{0}, v3_localSCPlane_Pt{1};

    bool b_setToOtherScale = false;
    float otherScale_Pt = 1;

    bool b_otherWidthHeight_Pt = false;
    engine::Vec2 otherWidthHeight_Ls{0}, otherWidthHeight_Pt{0};

    // ---- the general mode
    bool b_name_Move = false;  // its descendant "Move" is scaled in its place
    bool b_changeParent = false;
    ObjectRef parent_Ls, parent_Pt;
    bool b_childOwnSet = false;       // its children are scaled and sized one by one
    bool b_changeMallChilds = false;  // the lists below count; those of one line go together by index
    std::vector<ObjectRef> targets, targetToParent_Ls, targetToParent_Pt;
    std::vector<ObjectRef> activeSet_Ls, activeSet_Pt;
    std::vector<ObjectRef> targets_ScaleChange;
    std::vector<engine::Vec3> sizeDetailV3_Ls, sizeDetailV3_Pt, posV3_Ls, posV3_Pt;
    std::vector<ObjectRef> targets_ownSet;
    std::vector<engine::Vec3> ownSet_sizeDetailV3_Ls, ownSet_sizeDetailV3_Pt;
    bool b_onlyActive = false;
    std::vector<ObjectRef> onlyActiveSet_Ls, onlyActiveSet_Pt;

    void OnCreated() override;
    void OnStarted() override;
    void SetGeneral(bool b_portrait);
    void SetChildren(bool b_portrait);

    static const engine::Class<AutoFlipScale> listed;
};

}  // namespace MyGame
