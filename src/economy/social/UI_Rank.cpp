/*
 * Shows the leaderboards on one panel and keeps their fetched rows in memory. GetData picks a
 * board and then waits for a running load, starts one, or draws what is already there. LoadData
 * sends its requests together through Ask, which counts them in waitingAnswers; the last one to
 * finish, well or badly, calls SetDataAndShow. That redraws title, rows, own rank and rewards,
 * unless the same board and level are already on view. b_loaded and the backend's b_rankNeedUpData
 * together decide whether the rows must be fetched again.
 */
#include "economy/social/UI_Rank.h"

#include <iterator>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "battle/LevelData.h"
#include "data/Numbers.h"
#include "economy/rewards/Rewards.h"
#include "economy/rewards/UI_RewardSlot.h"
#include "economy/social/UI_RankChild.h"
#include "engine/assets/Resources.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/net/BackendClient.h"
#include "engine/text/Json.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "rules/LoopLevels.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

namespace MyGame {

using namespace engine;

namespace {

// An empty string, not a null one, means that a board lacks something, as the code reads the first
// character without a test for null. No statistic hides the player's own rank, no points blanks
// the column heading, and no rewards hides the reward button.
struct Board {
    const char* statistic = "";  // the backend's name
    const char* points = "";     // what the players are compared by
    const char* title = "L_tongguanck";
    const char* rewards = "";
    bool b_fetched = false;
};

// Boards 4 to 7 belong to modes that nobody can play now.
constexpr Board boards[] = {
    {},
    {"Rank_BossFight", "L_rank_lvanddmg", "L_paiming", "DataRankReward_BossFight", true},
    {},  // who has cleared the level
    {"Rank_Season", "L_rank_maxly", "L_paiming", "DataRankReward_Season", true},
    {"Rank_JinJi_L", "L_rank_zuji0", "L_paiming", "DataRankReward_JinJiL"},
    {"Rank_JinJi_M", "L_rank_zuji30", "L_paiming", "DataRankReward_JinJiM"},
    {"Rank_JinJi_H", "L_rank_zuji60", "L_paiming", "DataRankReward_JinJiH"},
    {"Rank_ChongTu", "L_zongjiangbei", "L_paiming", "DataRankReward_ChongTu"},
    {"Rank_SmallGame", "", "L_tongguanck", "DataRankReward_SmallGame", true},
};
// Positions in the list above. Its order is relied on elsewhere too: GetData tests for 4 to 6, and
// _nowType starts at 1.
constexpr int bossBoard = 1, clearBoard = 2;

// The cast turns a negative number into a huge one, so a single comparison catches both ends: with
// nine entries, -1 and 9 both give the empty board 0.
const Board& BoardOf(int number) { return boards[size_t(number) < std::size(boards) ? number : 0]; }

}  // namespace

Ref<UI_Rank> UI_Rank::me;

const Class<UI_RankRewardRow> UI_RankRewardRow::listed = Class<UI_RankRewardRow>("UI_RankRewardRow")
                                                             .Field("im_rank123", &UI_RankRewardRow::im_rank123)
                                                             .Field("tx_wave", &UI_RankRewardRow::tx_wave)
                                                             .Field("im_head1", &UI_RankRewardRow::im_head1)
                                                             .Field("im_head2", &UI_RankRewardRow::im_head2);

const Class<UI_Rank> UI_Rank::listed = Class<UI_Rank>("UI_Rank")
                                           .Static("me", &UI_Rank::me)
                                           .Field("grid", &UI_Rank::grid)
                                           .Field("gridReward", &UI_Rank::gridReward)
                                           .Field("ui_rankChild", &UI_Rank::ui_rankChild)
                                           .Field("ui_rankChild_TG", &UI_Rank::ui_rankChild_TG)
                                           .Field("ui_rankChildReward", &UI_Rank::ui_rankChildReward)
                                           .Field("im_load", &UI_Rank::im_load)
                                           .Field("im_No", &UI_Rank::im_No)
                                           .Field("freePlaces", &UI_Rank::freePlaces)
                                           .Field("im_rankType", &UI_Rank::im_rankType)
                                           .Field("tx_titleFirst", &UI_Rank::tx_titleFirst)
                                           .Field("tx_bigTitle", &UI_Rank::tx_bigTitle)
                                           .Field("tx_myRank", &UI_Rank::tx_myRank)
                                           .Field("tx_remainTime", &UI_Rank::tx_remainTime)
                                           .Field("tx_inRewardRemainTime", &UI_Rank::tx_inRewardRemainTime)
                                           .Field("tab_standing", &UI_Rank::tab_standing)
                                           .Field("tab_clears", &UI_Rank::tab_clears)
                                           .Field("clearsTip", &UI_Rank::clearsTip)
                                           .Field("myRankBox", &UI_Rank::myRankBox)
                                           .Field("btn_callReward", &UI_Rank::btn_callReward)
                                           .Operation("BtnCallMe", &UI_Rank::BtnCallMe)
                                           .Operation("GetData", &UI_Rank::GetData)
                                           .Operation("BtnCloseSet", &UI_Rank::BtnCloseSet);

void UI_Rank::OnStarted()
{
    // _nowType is read when the delay ends, not now, so a board picked in the meantime stays
    // picked.
    Delay(0.31f, [this] { GetData(_nowType); });
}

void UI_Rank::BtnCallMe(int board)
{
    UIManager::uiManager->SetOpenPannel_LastSibling_ShowBlur(*object);
    GetData(board);
}

void UI_Rank::BtnCloseSet()
{
    UIManager::uiManager->ClearBlur();
    UIManager::uiManager->SetClosePannel(*object);
}

void UI_Rank::GetData(int board)
{
    // Stored before the early return below, so that answers still on their way end up drawing the
    // board picked last. The tabs, emblem and remaining time change at once and don't wait for
    // them.
    _nowType = board;
    tab_clears->SetActive(board == clearBoard);
    clearsTip->object->SetActive(board == clearBoard);
    clearsTip->text = UIManager::ReplaceF1(LG::St("L_ui_clearsTip"), std::to_string(LevelData::ChosenLayer() + 1));
    tab_standing->SetActive(board != clearBoard);
    ShowRankType(board);
    GetRemainTime(board);

    if (waitingAnswers > 0) return;  // it is shown once they are there
    // Boards 4 to 6 get by without a request. Board 7 isn't fetched either, but a look at it does
    // bring the others up to date.
    if (board >= 4 && board <= 6)
        LoadData_Jinji();
    else if (!b_loaded || BackendManager::me->b_rankNeedUpData)
        LoadData();
    else
        SetDataAndShow();
}

void UI_Rank::ShowRankType(int board)
{
    // The board of clears has no statistic and yet an emblem, hence the second test. Any other
    // board without a statistic gets an empty sprite, which also removes the emblem of the board
    // before.
    const bool b_known = BoardOf(board).statistic[0] || board == clearBoard;
    im_rankType->sprite = b_known ? UIManager::GetRankTypeSprite(board) : SpriteRef();
}

// The boss fight's season ends with the week.
void UI_Rank::GetRemainTime(int board)
{
    tx_remainTime->text = tx_inRewardRemainTime->text =
        board == bossBoard ? SaveManager::MinutesReturnDateNoMin(SaveManager::CalculateMinutesUntilNextMonday()) : "";
}

// ==== loading

void UI_Rank::LoadData()
{
    // Cleared before the requests go out, because a failed one sets it again; clearing it
    // afterwards could wipe that out.
    BackendManager::me->b_rankNeedUpData = false;
    // Makes SetDataAndShow see a change and redraw a board from 1 up, even if it is the one
    // already on view with old rows.
    _lastSelectType = 0;
    im_load->SetActive(true);
    // Four requests in all: this one, and one each for boards 1, 3 and 8, which are marked
    // b_fetched. im_load stays on until the fourth has finished.
    Ask("GetRankData", {{"rc_get", "get"}}, &UI_Rank::ReadClears, clearBoard);
    for (int board = 0; board < int(std::size(boards)); ++board)
        if (boards[board].b_fetched)
            Ask("GetBackendRankData", {{"rc_rankName", boards[board].statistic}}, &UI_Rank::ReadStatistic, board);
}

// These boards are never fetched. The others stay out of date until one of them is asked for.
void UI_Rank::LoadData_Jinji()
{
    // The need for fresh rows moves from the shared flag to b_loaded. GetData tests both, so the
    // next look at a board outside 4 to 6 still starts LoadData.
    if (BackendManager::me->b_rankNeedUpData) {
        BackendManager::me->b_rankNeedUpData = b_loaded = false;
        _lastSelectType = 0;
    }
    SetDataAndShow();
}

// Both kinds of answer share these handlers; read says which member unpacks the data, and board is
// handed on to it. Each request must end in exactly one call of answered. If one never did,
// waitingAnswers would stay above 0 and GetData would return early from then on.
void UI_Rank::Ask(const char* function, const Json& parameters, void (UI_Rank::*read)(int, const Json&), int board)
{
    ++waitingAnswers;
    // With four requests out, the first three to finish only lower the count, and the fourth
    // draws. Failures count as well, so one failed board doesn't hold back the other three.
    const auto answered = [this] {
        if (--waitingAnswers > 0) return;
        b_loaded = true;
        im_load->SetActive(false);
        SetDataAndShow();
    };
    const auto onAnswer = [this, function, read, board, answered](const Json& answer) {
        // A null answer keeps the rows of the load before and, unlike a failure, doesn't ask for
        // another load.
        if (answer.is_null())
            Log(function + std::string(" object re = null"));
        else
            (this->*read)(board, BackendManager::jsonStringToHashtable(answer));
        answered();
    };
    const auto onFailure = [answered](const BackendError& error) {
        Log(error.Report());
        BackendManager::me->b_rankNeedUpData = true;  // the next look at the boards tries again
        answered();
    };
    BackendManager& backend = *BackendManager::me;
    backend.AskOnce(function, parameters, backend.WhileThisLasts(*this, onAnswer),
                    backend.WhileThisLasts(*this, onFailure));
}

// {"data":{"Leaderboard":[{"StatValue":31,"Profile":{"PlayerId":"…","DisplayName":"…"}}]},"myPosition":4}
void UI_Rank::ReadStatistic(int board, const Json& answer)
{
    // The position counts from 0, so 4 is shown as 5. If it is missing, the earlier one stays,
    // whereas the rows are replaced in any case, by an empty list if the answer has none.
    if (answer.contains("myPosition")) rankName_myRank[board] = int(LenientInt(answer, "myPosition"));
    boardRows[board] = answer.value("data", Json::object()).value("Leaderboard", Json::array());
}

// {"tongguan":{"1|40000":[…]}}
void UI_Rank::ReadClears(int, const Json& answer) { tgRankData = answer.value("tongguan", Json::object()); }

// ==== the board that is shown

void UI_Rank::SetDataAndShow()
{
    // The clears differ from level to level, so board 2 is drawn again when another layer has been
    // chosen. For the other boards the level is empty, and the board number alone decides.
    const std::string level = _nowType == clearBoard ? Rules::LoopLevelID(LevelData::ChosenLayer()) : "";
    if (_lastSelectType == _nowType && lastLevelID == level) return;
    _lastSelectType = _nowType;
    lastLevelID = level;

    SetTitle();
    // The old routine may still be adding a row a frame to the same grid; left running, it would
    // mix its players into the new board.
    StopRoutine(co_creatChilds);
    co_creatChilds = StartRoutine(
        CreatChildsIE(_nowType == clearBoard ? tgRankData.value(level, Json::array()) : boardRows[_nowType]));
    SetShowMyRank();
    CreatReward();
}

void UI_Rank::SetTitle()
{
    const Board& board = BoardOf(_nowType);
    tx_bigTitle->text = LG::St(board.title);
    tx_titleFirst->text = *board.points ? LG::St(board.points) : "";
}

// A statistic may have a hundred rows: they come one a frame.
Routine UI_Rank::CreatChildsIE(Json rows)
{
    // The routine goes on over many frames, so it works on its own copy of the rows and of the
    // board number; an answer or another choice may change the members meanwhile.
    const int board = _nowType;
    grid->DestroyChildren();
    im_No->SetActive(rows.empty());
    const auto& row = board == clearBoard ? ui_rankChild_TG : ui_rankChild;
    // With 3 rows and 8 places, places 3 to 7 are drawn. With no rows none is, and im_No appears
    // instead. They take the size of the template in use, as the two kinds of row may differ.
    for (size_t free = 0; free < freePlaces.size(); ++free) {
        freePlaces[free]->SetActive(!rows.empty() && free >= rows.size());
        freePlaces[free]->SetSize(row->Size());
    }
    UIManager::RestGrid(*grid);

    int place = 0;
    for (const Json& player : rows) {
        // The order of the list is the ranking: the first player gets rank 0. The rows of clears
        // all come within one frame.
        AddRow<UI_RankChild>(*row, *grid).SetMe(player, board, place++);
        if (board != clearBoard) co_await NextFrame();
    }
}

void UI_Rank::SetShowMyRank()
{
    // Ranks count from 0, so 999 reads "1000" and 1000 reads "1000+". A player without a known
    // rank gets -1 and reads "1000+" too.
    constexpr int lastShown = 999;
    myRankBox->SetActive(*BoardOf(_nowType).statistic);
    const int place = ValueOr(rankName_myRank, _nowType, -1);
    tx_myRank->text = place < 0 || place > lastShown ? "1000+" : std::to_string(place + 1);
}

void UI_Rank::CreatReward()
{
    const std::string table = BoardOf(_nowType).rewards;
    btn_callReward->SetActive(!table.empty());
    if (table.empty()) return;

    gridReward->DestroyChildren();
    const TableRef<MyDataClass> rewards = Resources::Get<TableRef<MyDataClass>::Object>("Data/" + table);
    for (int line = 0; line < rewards.Count(); ++line) {
        const ItemCount first = Rules::ReadReward(rewards[line].rankItem1);
        const ItemCount second = Rules::ReadReward(rewards[line].rankItem2);
        // A line without a first reward gets no row but still counts, so medals and rank texts go
        // by the line of the table, not by the row on screen.
        if (first.count <= 0) continue;

        const UI_RankRewardRow& row = AddRow<UI_RankRewardRow>(*ui_rankChildReward, *gridReward);
        row.im_rank123->object->SetActive(line < 3);
        if (line < 3) row.im_rank123->sprite = UIManager::GetRankQiZhiSprite(line);
        row.tx_wave->text = line < 3 ? "" : rewards[line].type;
        row.im_head1->ShowItem(first.item, std::to_string(first.count));
        if (second.count > 0) row.im_head2->ShowItem(second.item, std::to_string(second.count));
    }
}

}  // namespace MyGame
