/*
 * Lists layers with three reward boxes apiece and claims the open ones in a single request. CallMe
 * empties the list and starts CreatAllChild, which works out how far the player has come and adds
 * rows over several frames. A row derives the state of its boxes from the saved claims, the level
 * reached and the waves survived there. A finished battle or the answer to a claim redraws the
 * rows that exist, using the _maxLevel kept by the list.
 */
#include "economy/rewards/UI_ListReward.h"

#include <algorithm>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "economy/rewards/Rewards.h"
#include "engine/core/Class.h"
#include "engine/text/Json.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "rules/Claims.h"
#include "rules/LoopLevels.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/lobby/UI_GoldExpPannel.h"

namespace MyGame {

using namespace engine;

const Class<UI_ListRewardBox> UI_ListRewardBox::listed = Class<UI_ListRewardBox>("UI_ListRewardBox")
                                                             .Field("slider_vaule", &UI_ListRewardBox::slider_vaule)
                                                             .Field("btn_Complete", &UI_ListRewardBox::btn_Complete)
                                                             .Field("im_getOver", &UI_ListRewardBox::im_getOver)
                                                             .Field("grid", &UI_ListRewardBox::grid);

const Class<UI_ListRewardChild> UI_ListRewardChild::listed =
    Class<UI_ListRewardChild>("UI_ListRewardChild")
        .Field("box", &UI_ListRewardChild::box)
        .Field("tx_needStage", &UI_ListRewardChild::tx_needStage);

const Class<UI_ListReward> UI_ListReward::listed = Class<UI_ListReward>("UI_ListReward")
                                                       .Field("grid", &UI_ListReward::grid)
                                                       .Field("ui_childCach", &UI_ListReward::ui_childCach)
                                                       .Operation("BtnComplet", &UI_ListReward::BtnComplet)
                                                       .Operation("Close", &UI_ListReward::Close);

namespace {

constexpr int boxes = 3;
constexpr int WAVEINT_8 = Rules::wavesOfFirstBox, WAVEINT_16 = Rules::wavesOfSecondBox, WAVEINT_30 = 30;

std::string ClaimEntry(int line, int box) { return std::to_string(line) + "|" + std::to_string(box); }
// A level that is missing from the map counts as 0 waves.
int GetLevelMaxWave(int line) { return ValueOr(SaveManager::me->dic_levelOpen, Rules::LoopLevelID(line), 0); }

using BoxStatus = UI_ListRewardChild::BoxStatus;

BoxStatus GetStatusID(int line, int box, int maxLevel)
{
    const SaveManager& player = *SaveManager::me;
    // Checked first, since a taken box can still meet the conditions for an open one.
    if (std::ranges::count(player.overLayerRewardList, ClaimEntry(line, box))) return BoxStatus::taken;
    const bool b_open =
        Rules::LayerBoxIsOpen(player.dataXunHuanLayerReward[line], box, maxLevel, GetLevelMaxWave(line));
    return b_open ? BoxStatus::open : BoxStatus::locked;
}

}  // namespace

// ---- one layer

void UI_ListRewardChild::InitMe(int _dataLine, int maxLevel, bool isLast)
{
    _myDataLine = _dataLine;
    b_iAmLast = isLast;
    const LevelStageRewardDataClass& step = SaveManager::me->dataXunHuanLayerReward[_dataLine];
    // Shown one higher than stored: a _needStar of 4 reads as 5.
    tx_needStage->text = std::to_string(step._needStar + 1);
    for (int i = 0; i < boxes; ++i) {
        const ItemCount reward = Rewards::Read(Rules::RewardCell(step, i));
        Rewards::ShowAll(*box.at(i)->grid, reward.count > 0 ? std::vector{reward} : std::vector<ItemCount>());
    }
    // Comes last because the states depend on _myDataLine and b_iAmLast, which are set above.
    StatusCheckAndShow(maxLevel);
}

void UI_ListRewardChild::StatusCheckAndShow(int maxLevel)
{
    _maxLevel = maxLevel;
    for (int i = 0; i < boxes; ++i) {
        const BoxStatus status = GetStatusID(_myDataLine, i, _maxLevel);
        SetStatusBtn(i, status);
        ShowProGressSlider(i, status);
    }
}

void UI_ListRewardChild::SetStatusBtn(int _i, BoxStatus status)
{
    box[_i]->btn_Complete->SetActive(status == BoxStatus::open);
    box[_i]->im_getOver->SetActive(status == BoxStatus::taken);
}

void UI_ListRewardChild::ShowProGressSlider(int _i, BoxStatus status)
{
    // The bar of a box leads to the next box, and that of the third box to the next row, so the
    // last row hides its third bar. The bool below becomes 0 or 1: a bar is either empty or full.
    box[_i]->slider_vaule->object->SetActive(!b_iAmLast || _i < boxes - 1);
    box[_i]->slider_vaule->SetValue(status != BoxStatus::locked && B_WayIsWalked(_i));
}

bool UI_ListRewardChild::B_WayIsWalked(int _i) const
{
    const auto& steps = SaveManager::me->dataXunHuanLayerReward;
    const int next = _GetNextDataLine();
    if (_maxLevel >= steps[next]._needStar) return true;
    // Short of the next layer's need, a bar can fill only if _maxLevel equals this row's need. The
    // third bar then looks at the waves of the next layer, the other two at this one's. The second
    // needs 31 waves, as 30 is not more than WAVEINT_30.
    if (_maxLevel != steps[_myDataLine]._needStar) return false;
    if (_i == 2) return GetLevelMaxWave(next) >= WAVEINT_8;
    return _i == 1 ? GetLevelMaxWave(_myDataLine) > WAVEINT_30 : GetLevelMaxWave(_myDataLine) >= WAVEINT_16;
}

int UI_ListRewardChild::_GetNextDataLine() const
{
    // For the last line this gives the line itself, which keeps the index within the table.
    return std::min(_myDataLine + 1, SaveManager::me->dataXunHuanLayerReward.Count() - 1);
}

// ---- the list

void UI_ListReward::OnStarted() { SaveManager::me->battleCounted.Add(*this, &UI_ListReward::Renew); }

void UI_ListReward::CallMe(int _typeID)
{
    UIManager::uiManager->SetOpenPannel_LastSibling(*object);
    if (_typeID == _selectTypeID) return;

    _selectTypeID = _typeID;
    // A CreatAllChild that is still adding rows has to stop first, or it would go on filling the
    // emptied grid.
    StopAllRoutines();
    grid->DestroyChildren();
    shown = 0;
    if (_typeID == 0) StartRoutine(CreatAllChild());
}

// A battle has ended behind the lobby, and may have opened boxes.
void UI_ListReward::Renew()
{
    // Kept in the member, so rows that CreatAllChild has yet to add use the new value too.
    _maxLevel = SaveManager::me->_ListRewardHeapIndex(_selectTypeID);
    for (const Ref<UI_ListRewardChild>& row : grid->GetAllBelow<UI_ListRewardChild>(true))
        row->StatusCheckAndShow(_maxLevel);
}

void UI_ListReward::BtnComplet()
{
    AudioControl::me->GoGUIAudioFormChild(GuiSound::claim);
    Server_Complet();
    Close();
}

void UI_ListReward::Close()
{
    AudioControl::me->GoGUIAudio("close");
    UIManager::uiManager->SetClosePannel(*object);
    ItemManager::me->goldExpCom->Show_Gold_Diamond(false);
    LobbyManager::me->CloseListRewardSet();
}

// Layers whose last box was taken are left out, except the latest one that was cleared. The rows beyond the edge
// of the window follow one a frame.
Routine UI_ListReward::CreatAllChild()
{
    constexpr int layersAhead = 19, rowsInSight = 3;
    const auto steps = SaveManager::me->ListRewardBaseData(_selectTypeID);
    _maxLevel = SaveManager::me->_ListRewardHeapIndex(_selectTypeID);
    int reached = 0;
    // Counts the layers whose need is met: with needs 0, 1, 2, 3 and a _maxLevel of 2, reached is
    // 3 and the latest cleared line is 2. Using the count as a position relies on needs that rise
    // from line to line.
    for (int line = 0; line < steps.Count(); ++line) reached += steps[line]._needStar <= _maxLevel;

    // With 3 reached, up to 22 lines are shown, fewer if the table ends before. It is set before
    // the first row is added, so Server_Complet covers lines whose rows are still to come.
    shown = std::min(reached + layersAhead, steps.Count());
    for (int line = 0; line < shown; ++line) {
        if (line < reached - 1 && GetStatusID(line, boxes - 1, _maxLevel) == BoxStatus::taken) continue;
        if (grid->ChildCount() >= rowsInSight) co_await NextFrame();
        AddRow<UI_ListRewardChild>(*ui_childCach, *grid).InitMe(line, _maxLevel, line == shown - 1);
    }
}

void UI_ListReward::Server_Complet()
{
    std::vector<std::string> claims;
    // Goes through lines and not rows, so a layer left out of the grid is still claimed if one of
    // its earlier boxes is open.
    for (int line = 0; line < shown; ++line)
        for (int box = 0; box < boxes; ++box)
            if (GetStatusID(line, box, _maxLevel) == BoxStatus::open) claims.push_back(ClaimEntry(line, box));
    if (claims.empty()) return;

    // The entries are recorded before the request goes out, not when its answer comes.
    std::ranges::copy(claims, std::back_inserter(*SaveManager::me->ListRewardOverData(_selectTypeID)));
    BackendServer_Complet(*this, claims, 0);
}

// The claim counts its resends apart from the session's, and goes on when the list has gone.
void UI_ListReward::BackendServer_Complet(Ref<UI_ListReward> list, const std::vector<std::string>& claims, int resent)
{
    // Captures by copy, since the vector belongs to the caller and may be gone when the failure
    // arrives. Failures with resent at 0, 1 and 2 send again; at 3, after four sends, the network
    // message appears.
    const auto failed = [=](const BackendError&) {
        if (resent > 2) return BackendManager::me->NetWorkErroPop();
        BackendServer_Complet(list, claims, resent + 1);
    };
    const std::string lines = Rewards::ClaimList("BackendServer_Complet", claims);
    BackendManager::me->AskWaiting(*BackendManager::me, "GetLevelStarReward",
                                   {{"rc_dataLines", lines}, {"rc_type", "0"}},
                                   {.book = [list](const Json& answer) { OverSet(list, answer); },
                                    .refused = Rewards::ClaimRefused,
                                    .failed = failed});
}

void UI_ListReward::OverSet(Ref<UI_ListReward> list, const Json& answer)
{
    // Rewards are received before the list is looked at, so they arrive even if it has been
    // destroyed; the redraw below is the part that needs it.
    Rewards::PopUp(Rewards::Receive(answer));
    if (LobbyManager::me) LobbyManager::me->CheckRedPoint_ListReward();
    if (!list) return;
    for (const Ref<UI_ListRewardChild>& row : list->grid->GetAllBelow<UI_ListRewardChild>(true))
        row->StatusCheckAndShow(list->_maxLevel);
}

}  // namespace MyGame
