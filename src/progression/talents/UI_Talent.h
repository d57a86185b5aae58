#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

class UI_TalentBookItem;
class UI_TalentPoint;

// The talents that the selected role wears, and the list of the player's talents that it chooses from. The three slots
// come with <use panel="talents/slots"/>; the panel itself is the frame that points them out.
class UI_Talent : public engine::Component {
public:
    static engine::Ref<UI_Talent> me;

    // ---- the panel
    bool iAmOpen = false;
    int _frmId = 0;  // opened from: 1 the role screen, 2 a role's panel, 3 elsewhere
    void BtnOpenSet();
    void BtnCloseSet();

    // ---- slots
    std::vector<engine::Ref<UI_TalentPoint>> allPoints;  // in their order
    engine::Ref<UI_TalentPoint> selectTalent;            // the one tapped last

    void ResetTalentPannle(int chKey);  // shows the slots of a role; nothing for one that the player lacks
    void CheckTalentUnlock(int _chLevel, int _chKey);  // again, at a level that opens a slot
    static int _UnLockLevel(int _slotID);
    static engine::Colour TalentBGColor(int _quality);
    void CloseWashPannel();  // the choice of a talent, and its bag

    // ---- books: a talent as lists and cards show it
    engine::Ref<UI_TalentBookItem> talentHead;                    // template
    std::map<int, engine::Ref<UI_TalentBookItem>> talentBookDic;  // one for each owned talent, by its line

    // With a showType ("new", "starUp", "chip", "item7") a card of the reveal, else an entry of the list. It shows
    // the talent's own chips for _assignChips -1.
    UI_TalentBookItem& CreatTalentDetail(int _talentLine, const std::string& showType, bool b_firstCreat,
                                         int _assignChips);
    // Tells anew who wears it. Without minus, makes a missing entry.
    void TalentBookAddMinus(int _talentLine, bool minus);
    void AddTalentBook(int _talentLine);  // one more copy: a new talent, a chip, or talent experience

    // -1 all, 0 to 97 one page type, 98 the best first, 101 recommended, any other the best last.
    void SelectChoicePannelPage(int id);
    static std::vector<int> RecommendedForSelected();  // those of its row, and those for everybody

    // ---- who wears what, also while no panel is there
    static int _TalentIsEquipChkey(int _talentLine);     // the role that wears the talent, -1 for none
    static bool RoleIsEquipThisTalent(int _talentLine);  // the selected role does
    static std::vector<int> GetThisChRecomTalens();      // what the selected role's row recommends

    // The main attribute of a talent counts only on roles for which it is recommended.
    static bool B_ChkeyIsCotainsTalentRecomLines(int _talentLine, int _chKey);
    static bool B_TalentIsEquipChAndActiveMainAtt(int _talentLine);  // such a role wears it

private:
    void OnCreated() override { me = *this; }
    void OnStarted() override;
    void ShowGranted(int _talentLine);

    static const engine::Class<UI_Talent> listed;
};

}  // namespace MyGame
