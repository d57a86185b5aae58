#include "economy/social/UI_Rank.h"

#include <algorithm>
#include <iterator>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "economy/rewards/Rewards.h"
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
constexpr int clearBoard = 2;

const Class<UI_Rank> UI_Rank::listed = Class<UI_Rank>("UI_Rank")
                                           .Field("grid", &UI_Rank::grid)
                                           .Field("gridReward", &UI_Rank::gridReward)
                                           .Field("ui_rankChild", &UI_Rank::ui_rankChild)
                                           .Field("ui_rankChild_TG", &UI_Rank::ui_rankChild_TG)
                                           .Field("ui_rankChildReward", &UI_Rank::ui_rankChildReward)
                                           .Field("im_load", &UI_Rank::im_load)
                                           .Field("im_No", &UI_Rank::im_No)
                                           .Field("im_rankType", &UI_Rank::im_rankType)
                                           .Field("tx_titleFirst", &UI_Rank::tx_titleFirst)
                                           .Field("tx_bigTitle", &UI_Rank::tx_bigTitle)
                                           .Field("tx_myRank", &UI_Rank::tx_myRank)
                                           .Field("myRankBox", &UI_Rank::myRankBox)
                                           .Field("rewardBox", &UI_Rank::rewardBox)
                                           .Operation("BtnCallMe", &UI_Rank::BtnCallMe)
                                           .Operation("GetData", &UI_Rank::GetData)
                                           .Operation("BtnCloseSet", &UI_Rank::BtnCloseSet);

void UI_Rank::OnStarted()
{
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
    _nowType = board;
    if (waitingAnswers > 0) return;  // it is shown once they are there
    if (!b_loaded || BackendManager::me->b_rankNeedUpData)
        LoadData();
    else
        SetDataAndShow();
}

// ==== loading

void UI_Rank::LoadData()
{
    BackendManager::me->b_rankNeedUpData = false;
    _lastSelectType = 0;
    im_load->SetActive(true);
    Ask("GetRankData", {{"rc_get", "get"}}, &UI_Rank::ReadClears, clearBoard);
    for (int board = 0; board < int(std::size(boards)); ++board)
        if (boards[board].b_fetched)
            Ask("GetBackendRankData", {{"rc_rankName", boards[board].statistic}}, &UI_Rank::ReadStatistic, board);
}

void UI_Rank::Ask(const char* function, const Json& parameters, void (UI_Rank::*read)(int, const Json&), int board)
{
    ++waitingAnswers;
    const auto answered = [me = Ref(*this)] {
        if (--me->waitingAnswers > 0) return;
        me->b_loaded = true;
        me->im_load->SetActive(false);
        me->SetDataAndShow();
    };
    const auto onAnswer = [me = Ref(*this), read, board, answered](const Json& answer) {
        if (!me) return;
        if (!answer.is_null()) ((*me).*read)(board, BackendManager::jsonStringToHashtable(answer));
        answered();
    };
    const auto onFailure = [me = Ref(*this), answered](const BackendError& error) {
        LogError(error.Report());
        if (!me) return;
        BackendManager::me->b_rankNeedUpData = true;  // the next look at the boards tries again
        answered();
    };
    BackendManager::me->AskOnce(function, parameters, onAnswer, onFailure);
}

// {"data":{"Leaderboard":[{"StatValue":31,"Profile":{"PlayerId":"…","DisplayName":"…"}}]},"myPosition":4}
void UI_Rank::ReadStatistic(int board, const Json& answer)
{
    if (answer.contains("myPosition")) rankName_myRank[board] = int(LenientInt(answer, "myPosition"));
    boardRows[board] = answer.value("data", Json::object()).value("Leaderboard", Json::array());
}

// {"tongguan":{"1|40000":[…]}}
void UI_Rank::ReadClears(int, const Json& answer) { tgRankData = answer.value("tongguan", Json::object()); }

// ==== the board that is shown

// The chosen one, or the highest that the player has cleared.
std::string UI_Rank::LevelToShow() const
{
    const SaveManager& player = *SaveManager::me;
    if (tgRankData.contains(player._getLevelID)) return player._getLevelID;
    return Rules::LoopLevelID(std::max(0, player.GetNowXHMyMaxLayer()));
}

void UI_Rank::SetDataAndShow()
{
    const Board& board = boards[_nowType];
    const std::string level = _nowType == clearBoard ? LevelToShow() : "";
    if (_lastSelectType == _nowType && lastLevelID == level) return;
    _lastSelectType = _nowType;
    lastLevelID = level;

    im_rankType->sprite = UIManager::GetRankTypeSprite(_nowType);
    tx_bigTitle->text = LG::St(board.title);
    tx_titleFirst->text = _nowType == clearBoard ? UIManager::LevelName(level) : LG::St(board.points);
    CreatChilds(_nowType == clearBoard ? tgRankData.value(level, Json::array()) : boardRows[_nowType]);
    SetShowMyRank();
    CreatReward();
}

void UI_Rank::CreatChilds(const Json& rows)
{
    grid->DestroyChildren();
    const Ref<Object>& row = _nowType == clearBoard ? ui_rankChild_TG : ui_rankChild;
    int place = 0;
    for (const Json& player : rows) {
        Object& child = row->Copy(grid.Get());
        child.SetActive(true);
        child.Get<UI_RankChild>()->SetMe(player, _nowType, place++);
    }
    im_No->SetActive(rows.empty());
    UIManager::RestGrid(*grid);
}

void UI_Rank::SetShowMyRank()
{
    constexpr int lastShown = 999;
    myRankBox->SetActive(_nowType != clearBoard);
    const int place = ValueOr(rankName_myRank, _nowType, -1);
    tx_myRank->text = place < 0 || place > lastShown ? "1000+" : std::to_string(place + 1);
}

void UI_Rank::CreatReward()
{
    const std::string table = boards[_nowType].rewards;
    rewardBox->SetActive(!table.empty());
    if (table.empty()) return;

    gridReward->DestroyChildren();
    const TableRef<MyDataClass> rewards = Resources::Get<TableRef<MyDataClass>::Object>("Data/" + table);
    for (int line = 0; line < rewards.Count(); ++line) {
        const ItemCount first = Rules::ReadReward(rewards[line].rankItem1);
        const ItemCount second = Rules::ReadReward(rewards[line].rankItem2);
        if (first.count <= 0) continue;

        Object& child = ui_rankChildReward->Copy(gridReward.Get());
        child.SetActive(true);
        child.FindChild("im_rank123")->SetActive(line < 3);
        child.FindChild("im_rank123")->Get<Image>()->sprite = UIManager::GetRankQiZhiSprite(line);
        child.FindChild("tx_wave")->Get<Text>()->text = line < 3 ? "" : rewards[line].type;
        Rewards::Show(*child.FindChild("im_head1"), first);
        if (second.count > 0) Rewards::Show(*child.FindChild("im_head2"), second);
    }
}

}  // namespace MyGame
