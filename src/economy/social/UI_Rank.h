#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Component.h"
#include "engine/text/Json.h"

namespace MyGame {

class UI_RewardSlot;

// What a range of ranks brings.
class UI_RankRewardRow : public engine::Component {
public:
    engine::Ref<engine::Image> im_rank123;
    engine::Ref<engine::Text> tx_wave;
    engine::Ref<UI_RewardSlot> im_head1, im_head2;

private:
    static const engine::Class<UI_RankRewardRow> listed;
};

// The leaderboards. All of them are fetched together soon after the lobby opens, and again after a battle.
class UI_Rank : public engine::Component {
public:
    static engine::Ref<UI_Rank> me;

    // Boards count from 1; any other number shows an empty one.
    void BtnCallMe(int board);
    void BtnCloseSet();
    void GetData(int board);

private:
    engine::Ref<engine::Object> grid, gridReward;  // the players; what each rank brings
    engine::Ref<engine::Object> ui_rankChild, ui_rankChild_TG, ui_rankChildReward;  // templates
    engine::Ref<engine::Object> im_load, im_No;                                     // nobody is there
    engine::Ref<engine::Text> clearsTip;
    std::vector<engine::Ref<engine::Object>> freePlaces;  // drawn where a short board has no row
    engine::Ref<engine::Image> im_rankType;
    engine::Ref<engine::Text> tx_titleFirst, tx_bigTitle, tx_myRank;
    engine::Ref<engine::Text> tx_remainTime, tx_inRewardRemainTime;  // of the boss fight's season
    engine::Ref<engine::Object> tab_standing, tab_clears;            // their lights
    engine::Ref<engine::Object> myRankBox, btn_callReward;

    int _nowType = 1;         // the board that is shown, an index into the list of boards
    int _lastSelectType = 0;  // whose rows are there, 0 for none
    std::string lastLevelID;
    int waitingAnswers = 0;
    bool b_loaded = false;
    engine::RoutineHandle co_creatChilds;
    std::map<int, engine::Json> boardRows;
    std::map<int, int> rankName_myRank;                // board to the player's rank, from 0
    engine::Json tgRankData = engine::Json::object();  // level to those who have cleared it

    void OnCreated() override { me = *this; }
    void OnStarted() override;
    void ShowRankType(int board);  // its emblem
    void GetRemainTime(int board);

    void LoadData();
    void LoadData_Jinji();
    void Ask(const char* function, const engine::Json& parameters, void (UI_Rank::*read)(int, const engine::Json&),
             int board);
    void ReadStatistic(int board, const engine::Json& answer);
    void ReadClears(int board, const engine::Json& answer);

    void SetDataAndShow();
    void SetTitle();
    engine::Routine CreatChildsIE(engine::Json rows);
    void SetShowMyRank();
    void CreatReward();

    static const engine::Class<UI_Rank> listed;
};

}  // namespace MyGame
