#pragma once
#include <string>
#include <vector>

#include "data/DataTable.h"
#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"

namespace MyGame {

struct StringStringDataClass;

// Shows players around in the lobby. A forced guide leads from button to button, blocks everything else and lets the
// advisor speak. Others only leave rings on buttons that are worth a look. What the guides point at stands in
// assets/scenes/lobby.xml; dialogue tables and feature masks ask for them by number, 1 to 23.
class LobbyGuidePoint : public engine::Component {
public:
    static engine::Ref<LobbyGuidePoint> me;

    static engine::Callback<int> Action_ShowGuide;
    static engine::Callback<> Action_FistGameCanvasHideUserSkill;  // a new player has no skills yet
    static bool b_guideDoing;        // one is announced or lays out its pointers; the lobby starts frozen meanwhile
    static bool b_frmGuideToSeason;  // the team needs no second look before its mode starts

    void ShowGuide(int _guideID);  // an unknown one only takes the last one's forced buttons away
    void FistGameCanvasHideUserSkill();
    bool B_LeadsPlayer() const { return !forciGuids.empty(); }  // from button to button: what opens now is out of reach

    // ---- forced buttons. One whose target cannot be pressed or paid is passed over: the player would be locked in.

    void CreatForceBtn(int _i, float _wait);  // of the present sequence, after so many game seconds
    void CreatOneForceBtn(engine::Object& targetBtn);
    void ForciBtnRemove(const ObjectRef& forced);
    void TemporaryHideForciBtn() { ShowForced(false); }
    void TemporaryShowForciBtn() { ShowForced(true); }
    void ClickSaveAdd(engine::Object& pointer);  // it goes when the next guide starts

    // The advisor, above or below that position on the screen.
    void CallGuanJiaTip(int _i, engine::Vec2 forciBtnPos);
    void CallGuanJiaTipDIY(engine::Vec2 targetBtnPOs, const std::string& des);

    // ---- on the battle field (LobbyGuidePoint_Field.cpp)

    void BattleCameraUnLock();
    void ShowInBattleClick();  // marks the first skill in the first battle

private:
    using Targets = std::vector<ObjectRef>;
    Targets guide_2, guide_3, guide_7, guide_9, guide_10, guide_12, guide_13, guide_16;  // forced
    // Rings.
    Targets guide_4, guide_7Ruo, guide_15, guide_17, guide_18, guide_19, guide_20, guide_21, guide_22, guide_23;
    Targets redPoints_toBuild;

    ObjectRef forciButton;  // template: the button over the target, and the dark around it
    ObjectRef forciGuanJiaTip;
    engine::Ref<engine::Text> tx_guanJiaDes;
    engine::Ref<engine::Button> btn_firstGameBtn, btn_nextMapCubeBtn, btn_treeMapCubeBtn;  // lie over slots
    ObjectRef obj_showUserSkillPannel, obj_skillBox, obj_Btn_GaChaRole;

    Targets forciGuids;                               // of the present sequence
    TableRef<StringStringDataClass> forceTipStrings;  // what the advisor says at each of them
    std::vector<ObjectRef> forciBtnSave, clickSave;
    engine::RoutineHandle co_force;

    void OnCreated() override;
    engine::Routine ShowGuideIE(int _guideID);
    void LayOut(int _guideID);

    void Force(const Targets& guide, const char* textTable, int firstStep = 0);
    void InsertForced(size_t index, engine::Object& target);
    engine::Routine CreatForceBtnIE(int _i, float _wait);
    engine::Object& MakeForced(engine::Object& target, int _forciNum);
    engine::Routine FollowIE(ObjectRef forced, ObjectRef target, int _forciNum);
    void ShowForced(bool b_shown);

    engine::Routine SetToClickTip(Targets guide);
    void RingTalentSlot();
    void ForceTalentHead(int _talentLine, size_t index);

    void LockPortraitCamera();
    void BtnMathToOneRole_InBattle(int _tankLine, bool b_firstGameBtn);
    engine::Ref<engine::Button> SlotButton(int _mapCubeOrder) const;
    void SetNewGameBtn(int _mapCubeOrder);
    void TouchMapCube(int _mapCubeOrder);

    static const engine::Class<LobbyGuidePoint> listed;
};

}  // namespace MyGame
