#include "progression/talents/UI_Talent.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "data/Roles.h"
#include "engine/core/Class.h"
#include "progression/roles/UI_RoleSet.h"
#include "progression/roles/UI_TeamEdit.h"
#include "progression/talents/UI_TalentBookBag.h"
#include "progression/talents/UI_TalentBookItem.h"
#include "progression/talents/UI_TalentHome.h"
#include "progression/talents/UI_TalentPoint.h"
#include "progression/talents/UI_TalentWash.h"
#include "rules/Cells.h"
#include "ui/Rgb.h"
#include "ui/UIManager.h"
#include "ui/popups/UI_PopCom.h"

namespace MyGame {

using namespace engine;

Ref<UI_Talent> UI_Talent::me;

const Class<UI_Talent> UI_Talent::listed = Class<UI_Talent>("UI_Talent")
                                               .Static("me", &UI_Talent::me)
                                               .Field("iAmOpen", &UI_Talent::iAmOpen)
                                               .Field("allPoints", &UI_Talent::allPoints)
                                               .Field("talentHead", &UI_Talent::talentHead)
                                               .Operation("BtnOpenSet", &UI_Talent::BtnOpenSet)
                                               .Operation("BtnCloseSet", &UI_Talent::BtnCloseSet)
                                               .Operation("SelectChoicePannelPage", &UI_Talent::SelectChoicePannelPage);

void UI_Talent::OnStarted()
{
    SaveManager::Action_TalentChanged.Bind(*this, &UI_Talent::ShowGranted);
    for (const auto& [line, level] : SaveManager::me->dic_TalentLine_Level) CreatTalentDetail(line, "", true, -1);
}

// ---- the panel

void UI_Talent::BtnOpenSet()
{
    iAmOpen = true;
    _frmId = UI_RoleSet::me->iAmOpen ? 2 : UI_TeamEdit::me->iAmOpen ? 1 : 3;
    UIManager::uiManager->SetChildOpenPannel(*object);
    if (_frmId == 2) object->SetSiblingIndex(UI_RoleSet::_mySlib + 1);
}

void UI_Talent::BtnCloseSet()
{
    UIManager::uiManager->SetChildClosePannel(*object);
    iAmOpen = false;
}

// ---- slots

static void SetEmptyOrLock(UI_TalentPoint& point, int roleLevel)
{
    roleLevel < UI_Talent::_UnLockLevel(point._thisSlotID) ? point.SetMeToLock() : point.SetMeToEmpty();
}

void UI_Talent::ResetTalentPannle(int chKey)
{
    const auto worn = SaveManager::me->dic_ChKey_TalentIDs.find(chKey);
    if (worn == SaveManager::me->dic_ChKey_TalentIDs.end()) return;

    for (const Ref<UI_TalentPoint>& point : allPoints) {
        point->chKey = chKey;
        point->_talentLine = worn->second[point->_thisSlotID];
        if (point->_talentLine >= 0)
            point->ResetMy(chKey);
        else
            SetEmptyOrLock(*point, SaveManager::me->Get_ChKey_Level(chKey));
    }
}

void UI_Talent::CheckTalentUnlock(int _chLevel, int _chKey)
{
    if (_chLevel == _UnLockLevel(0) || _chLevel == _UnLockLevel(2)) ResetTalentPannle(_chKey);
}

int UI_Talent::_UnLockLevel(int _slotID) { return _slotID == 2 ? 20 : 0; }

Colour UI_Talent::TalentBGColor(int _quality)
{
    return Rgb(_quality == 0 ? 0x871FD7 : _quality == 1 ? 0xB59111 : 0xB7511E);
}

void UI_Talent::CloseWashPannel()
{
    UI_TalentWash::me->b_Opening = false;
    UI_TalentWash::me->readyWashTalent = nullptr;
    UI_TalentBookBag::me->CloseMeAndActiveAllBooks();
    UIManager::uiManager->SetClosePannel(*UI_PopCom::me->object);
    UIManager::uiManager->SetClosePannel(*UI_TalentWash::me->object);
    UIManager::uiManager->ClearBlur();
}

// ---- books

UI_TalentBookItem& UI_Talent::CreatTalentDetail(int _talentLine, const std::string& showType, bool b_firstCreat,
                                                int _assignChips)
{
    UI_TalentBookItem& book =
        AddRow<UI_TalentBookItem>(*talentHead->object, showType.empty() ? *UI_TalentBookBag::me->grid : *object);
    book.Show(_talentLine, _assignChips);
    if (!showType.empty()) {
        book.ShowMark(showType);
        return book;
    }

    if (!b_firstCreat) SaveManager::me->dic_TalentLine_Level.try_emplace(_talentLine, 1);
    book.SetEquipRole();
    talentBookDic.try_emplace(_talentLine, book);
    return book;
}

void UI_Talent::TalentBookAddMinus(int _talentLine, bool minus)
{
    if (const auto book = talentBookDic.find(_talentLine); book != talentBookDic.end())
        book->second->SetEquipRole();
    else if (!minus)
        CreatTalentDetail(_talentLine, "", false, -1);
}

void UI_Talent::AddTalentBook(int _talentLine) { SaveManager::me->AddTalent(_talentLine); }

void UI_Talent::ShowGranted(int _talentLine)
{
    TalentBookAddMinus(_talentLine, false);
    talentBookDic[_talentLine]->Show(_talentLine, -1);
    UI_TalentHome::me->ResetHead(_talentLine);
}

// Books that are not on the page keep their cells, behind the others.
void UI_Talent::SelectChoicePannelPage(int id)
{
    constexpr int all = -1, bestFirst = 98, recommendedPage = 101;
    const std::vector<int> recommended = id == recommendedPage ? RecommendedForSelected() : std::vector<int>();
    UIManager::RestGrid(*UI_TalentBookBag::me->grid);

    std::vector<Ref<UI_TalentBookItem>> page;
    for (const Ref<UI_TalentBookItem>& book : UI_TalentBookBag::me->grid->GetAllBelow<UI_TalentBookItem>()) {
        if (id != all) book->object->SetLocalScale(Vec3(0));
        if (RoleIsEquipThisTalent(book->_talentLine)) continue;
        if (id != all && id < bestFirst && book->_typeID != id) continue;
        if (id == recommendedPage && !std::ranges::count(recommended, book->_talentLine)) continue;
        page.push_back(book);
    }
    const int direction = id < bestFirst ? 0 : id == bestFirst || id == recommendedPage ? -1 : 1;
    std::ranges::sort(page, {},
                      [&](const auto& book) { return std::pair(direction * book->qualityID, book->_talentLine); });
    for (int i = 0; i < int(page.size()); ++i) {
        page[i]->object->SetLocalScale(Vec3(1));
        if (id != all) page[i]->object->SetSiblingIndex(i);
    }
}

// A talent for everybody is not worth a slot of a bench role when its basic attribute is hit points.
std::vector<int> UI_Talent::RecommendedForSelected()
{
    const SaveManager& player = *SaveManager::me;
    const int chKey = UI_TeamEdit::me->selectChKey;
    const bool b_bench = chKey >= 0 && player.dataTankM[chKey].place == Place::Table;
    std::vector<int> lines = GetThisChRecomTalens();
    for (int line = 0; line < player.dataTalent.Count(); ++line)
        if (player.dataTalent[line].b_recomAll && !(b_bench && player.dataTalent[line].attID_3 == 0))
            lines.push_back(line);
    return lines;
}

// ---- who wears what

int UI_Talent::_TalentIsEquipChkey(int _talentLine)
{
    for (const auto& [chKey, worn] : SaveManager::me->dic_ChKey_TalentIDs)
        if (std::ranges::count(worn, _talentLine) > 0) return chKey;
    return -1;
}

bool UI_Talent::RoleIsEquipThisTalent(int _talentLine)
{
    const auto worn = SaveManager::me->dic_ChKey_TalentIDs.find(UI_TeamEdit::me->selectChKey);
    return worn != SaveManager::me->dic_ChKey_TalentIDs.end() && std::ranges::count(worn->second, _talentLine) > 0;
}

std::vector<int> UI_Talent::GetThisChRecomTalens()
{
    const int chKey = UI_TeamEdit::me->selectChKey;
    return chKey < 0 ? std::vector<int>() : Rules::Numbers(SaveManager::me->dataTankM[chKey].recomLines);
}

bool UI_Talent::B_ChkeyIsCotainsTalentRecomLines(int _talentLine, int _chKey)
{
    const SaveManager& player = *SaveManager::me;
    return player.dataTalent[_talentLine].b_recomAll ||
           (_chKey >= 0 && std::ranges::count(Rules::Numbers(player.dataTankM[_chKey].recomLines), _talentLine) > 0);
}

bool UI_Talent::B_TalentIsEquipChAndActiveMainAtt(int _talentLine)
{
    const int wearer = _TalentIsEquipChkey(_talentLine);
    return wearer >= 0 && B_ChkeyIsCotainsTalentRecomLines(_talentLine, wearer);
}

}  // namespace MyGame
