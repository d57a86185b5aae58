#pragma once
#include <map>
#include <vector>
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class cRandomTalentSkill;
class PickRedraw;

// One offer of the pick below.
class LevelPickOffer : public engine::Component {
public:
    engine::Ref<engine::Image> im_quality, im_role, im_roleShadow, im_role_body;
    engine::Ref<engine::Text> tx_name, tx_attack, tx_zhanliInt, tx_NowLevel, tx_newLevel;
    engine::Ref<engine::Image> im_sliderLight, im_sliderLightUp;  // the way through ten levels, now and then
    ObjectRef im_activeSkill;                                     // the rise brings a talent
    engine::Ref<engine::Button> Btn_Select;

private:
    static const engine::Class<LevelPickOffer> listed;
};

// The pick that each level of experience brings: one of three roles of the team rises by 2, 3 or 4 battle
// levels. The battle waits meanwhile.
class cSelectRandomUp : public engine::Component {
public:
    void ShowRoleUpSelect();
    bool B_IsOpen() const { return !dic_chKey_getLevel.empty(); }
    void SelectOne(int _chKey);  // one that is on offer
    void ADClick();
    void ClearMe();
    void ClearADCount();
    void FollowTeam();  // draws anew if somebody on offer has left the team

    void LevelBoxSelectOne(int _chKey);  // a bought level

    // The next draw. Lines that were offered often come less often, above all in the same offer slot.
    static std::vector<int> GetWeightedRandomSelection(std::vector<int> mathChKeys, int count);
    static int GetAddLevel(int i) { return i + 2; }  // in that offer slot
    static bool IsNextEvenRange(int oldLevel, int newLevel) { return oldLevel / 10 < newLevel / 10; }
    static bool B_CanCallRandomSkill(int _newLevel, int _oldLevel) { return IsNextEvenRange(_oldLevel, _newLevel); }
    static bool B_BattleLevelIsMax(int _chKey);

    std::vector<engine::Ref<LevelPickOffer>> heads;
    engine::Ref<MyGame::cRandomTalentSkill> cRandomTalentSkill;

private:
    engine::Ref<PickRedraw> btn_AD;
    std::map<int, int> dic_chKey_getLevel;  // the lines on offer, and the levels they would get

    void ShowOffer(int _chKey, LevelPickOffer& head);
    void SetGetLevel(int _chKey, LevelPickOffer& head, int i);
    static void SetSliderShow(int _oldLevel, int _newLevel, LevelPickOffer& head);
    void AddLevel(int _chKey, int _addLevel);
    static int _GetZhanDouLi(int _chKey);  // the power of its roles on the field

    static const engine::Class<cSelectRandomUp> listed;
};

}  // namespace MyGame
