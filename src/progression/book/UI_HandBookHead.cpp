/*
 * Shows one entry of the book and keeps it in step with the player's data in SaveManager. SetMe
 * chooses picture, name and frame by the page and ends in ResetMe, which can be called again alone
 * after progress. ResetMe sets the lock and then, for roles and talents, the marks and either the
 * awaken button, the need of the next tier or the sign that all is done. A press on an open entry
 * leads to its details.
 */
#include "progression/book/UI_HandBookHead.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "data/Enemies.h"
#include "data/Roles.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/book/UI_HandBook.h"
#include "progression/book/UI_HandBookAwakeBtn.h"
#include "progression/talents/UI_TalentHome.h"
#include "progression/talents/UI_TalentHomeHead.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"

namespace MyGame {

using namespace engine;

const Class<UI_HandBookHead> UI_HandBookHead::listed = Class<UI_HandBookHead>("UI_HandBookHead")
                                                           .Field("im_quality", &UI_HandBookHead::im_quality)
                                                           .Field("headRoleIcon", &UI_HandBookHead::headRoleIcon)
                                                           .Field("im_talentIcon", &UI_HandBookHead::im_talentIcon)
                                                           .Field("tx_name", &UI_HandBookHead::tx_name)
                                                           .Field("lockOBJ", &UI_HandBookHead::lockOBJ)
                                                           .Field("awakeBox", &UI_HandBookHead::awakeBox)
                                                           .Field("marks", &UI_HandBookHead::marks)
                                                           .Field("canAwake", &UI_HandBookHead::canAwake)
                                                           .Field("over", &UI_HandBookHead::over)
                                                           .Field("tx_progress", &UI_HandBookHead::tx_progress)
                                                           .Field("stars", &UI_HandBookHead::stars)
                                                           .Operation("DownPointer", &UI_HandBookHead::DownPointer);

void UI_HandBookHead::ExpectRole(int line) { tx_name->later.push_back(LG::St(SaveManager::me->dataTankM[line].name)); }

void UI_HandBookHead::SetMe(const std::string& type, int line)
{
    // Both are set before ResetMe runs, because the lock and the tiers are looked up by them.
    status = type;
    _line = line;
    im_talentIcon->object->SetActive(status == "talent");
    headRoleIcon->object->SetActive(status != "talent");

    const SaveManager& player = *SaveManager::me;
    if (status == "role") {
        const TankDataClass& role = player.dataTankM[line];
        _quality = int(role.quality);
        headRoleIcon->sprite = UIManager::GetRoleSmallSprite(role.headCath);
        tx_name->text = LG::St(role.name);
    } else if (status == "talent") {
        const TalentDataClass& talent = player.dataTalent[line];
        _quality = int(talent.quality);
        im_talentIcon->sprite = talent.icon;
        tx_name->text = LG::St(talent.name);
    } else {
        // A monster sets no grade, so _quality keeps its 0 and picks the frame for 0.
        const EnemyDataClass& enemy = player.dataEnemyM[line];
        headRoleIcon->sprite = UIManager::GetMonsterSprite(enemy.icon);
        tx_name->text = LG::St(enemy.name);
    }
    im_quality->sprite = UIManager::GetRoleQuality_A_Sprite(_quality);
    ResetMe();
}

bool UI_HandBookHead::B_Open() const
{
    if (status == "monster") return UI_HandBook::B_HaveMet(_line);
    // Having an entry at all means having the role or talent, whatever its tiers are. contains
    // only looks, where [] on the line would add an entry and so open it.
    return SaveManager::me->dicHandBook_Type_Line_QIDOrStatus[status].contains(_line);
}

static void UnlockInTalentHome(int _line)
{
    const auto& heads = UI_TalentHome::me->dic_talentLine_headCom;
    const auto head = heads.find(_line);
    if (head == heads.end()) return LogError("找不到_line" + std::to_string(_line));  // it has no head there
    // The head in the talent home works out its own lock; it is only told to look again.
    head->second->CheckLockAndShow();
}

void UI_HandBookHead::ResetMe()
{
    B_Open() ? OpenMe() : LockMe();
    awakeBox->SetActive(status != "monster");
    // For monsters awakeBox hides everything below it, so the tiers need no reset.
    if (status != "monster") ResetLeftQulaityBtn();
}

void UI_HandBookHead::OpenMe()
{
    lockOBJ->SetActive(false);
    // Runs at each reset of an open talent, not only when it is new, so UI_TalentHome::me has to
    // exist by then.
    if (status == "talent") UnlockInTalentHome(_line);
}

void UI_HandBookHead::LockMe() { lockOBJ->SetActive(true); }

// ---- tiers

int UI_HandBookHead::TierToAwaken(const Rules::BookTiers& tiers)
{
    // Goes upwards, so the lowest tier wins: with tier 0 awakened and both 1 and 2 ready, the
    // result is 1.
    for (int tier = 0; tier < int(tiers.size()); ++tier) {
        // AwakenTier writes to what it is given. Each try gets a fresh copy, so asking awakens
        // nothing and one try can't affect the next.
        Rules::BookTiers after = tiers;
        if (tiers[tier] != Rules::awakened && Rules::AwakenTier(after, tier)) return tier;
    }
    return -1;
}

void UI_HandBookHead::ResetLeftQulaityBtn()
{
    const auto& entries = SaveManager::me->dicHandBook_Type_Line_QIDOrStatus[status];
    const auto entry = entries.find(_line);
    // An entry the player lacks is shown with default tiers and is not added to the data, which
    // would open it.
    const Rules::BookTiers tiers = entry == entries.end() ? Rules::BookTiers{} : entry->second;
    // marks[i] belongs to tier i, so there must be no more marks than tiers.
    for (size_t tier = 0; tier < marks.size(); ++tier) marks[tier]->SetActive(tiers[tier] == Rules::awakened);

    const bool b_canAwake = TierToAwaken(tiers) >= 0;
    // The first tier still closed. With tiers 0 and 1 awakened and 2 closed, next points at 2 and
    // GetQuaNeed(2) tells what it takes.
    const auto next = std::ranges::find(tiers, int(Rules::closed));
    canAwake->type = status;
    canAwake->_line = _line;
    // -1 when nothing can be awakened; the button is hidden then.
    canAwake->_qID = TierToAwaken(tiers);
    canAwake->object->SetActive(b_canAwake);
    // No closed tier is left and none waits for a press, so all are awakened.
    over->SetActive(!b_canAwake && next == tiers.end());
    tx_progress->object->SetActive(false);
    stars->SetActive(false);
    if (!b_canAwake && next != tiers.end()) GetQuaNeed(int(next - tiers.begin()));
}

void UI_HandBookHead::GetQuaNeed(int tier)
{
    // Talents show stars from tier 1 on; tier 0 falls through to the text, as for roles.
    if (status == "talent" && tier > 0) {
        stars->SetActive(true);
        UIManager::uiManager->ShowTargetStar(tier, 1, *stars);
        return;
    }
    tx_progress->object->SetActive(true);
    // Tier 0 has a text of its own. Higher ones name the breakthrough on one line and its level on
    // the next.
    tx_progress->text = tier == 0 ? LG::St("L_shangweihuode")
                                  : LG::St("L_tupo") + "<br>" + LG::St("L_ui_lv") + " " +
                                        std::to_string(Rules::BreakthroughOfTier(tier));
}

// ---- more about it

void UI_HandBookHead::DownPointer()
{
    // The lock on the screen serves as the state here, as ResetMe last set it.
    if (lockOBJ->IsActive()) return;
    if (status == "role") return LobbyManager::me->CallMP_PopRoleDesSet(_line);
    if (status == "monster") return LobbyManager::me->CallMP_EnemyInfoSet(_line);
    // The call after this one takes no line, so the talent has to be selected first.
    UI_TalentHome::me->SetSelectTalent(_line);
    UI_TalentHome::me->BtnCallTalentStarLookOnly1Level();
}

}  // namespace MyGame
