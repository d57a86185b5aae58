/*
 * Opens the team panel for two modes, changes one team by presses and checks places, player data
 * and what is left after ReGet.
 */
#include "battle/LevelData.h"
#include "engine/ui/Toggle.h"
#include "progression/TeamDataManager.h"
#include "progression/UI_TeamSetting.h"
#include "ui/lobby_world.h"

using namespace engine;
using namespace MyGame;

struct ArmsWorld : LobbyWorld {
    SaveManager& player = *SaveManager::me;

    ArmsWorld()
    {
        WriteTemplates("lobby_once_ui", {"objects/lobby_once_ui/m_teamsetting.xml"});
        Enter();
        Settle();
    }
};

TEST_CASE_FIXTURE(ArmsWorld, "a team is looked over before its mode starts, and saved when it was changed")
{
    auto& teams = TeamDataManager::me->dic_TeamDataOtherMode;
    teams["season"] = {0, 1, 2};
    // A count, not a flag, so that a second start from one press would show.
    int started = 0;
    const auto open = [&](const char* type) { LevelData::BtnCreatTeamSettingPannel(type, [&] { ++started; }); };
    open("season");
    Run(1);
    Press("M_TeamSetting (Copy)/btn_go");
    CHECK(started == 1);

    const auto place = [](int i) {
        return Named("M_TeamSetting (Copy)/member_" + std::to_string(i)).Get<UI_TeamSettingHead>();
    };
    CHECK(place(2)->_chKey == 2);
    CHECK(place(3)->_chKey == -1);
    CHECK_FALSE(Named("M_TeamSetting (Copy)/member_0/btn_down").IsActive());
    Named("M_TeamSetting (Copy)/toggle").Get<Toggle>()->SetOn(true);
    CHECK(Named("M_TeamSetting (Copy)/member_0/btn_down").IsActive());
    CHECK_FALSE(Named("M_TeamSetting (Copy)/member_3/btn_down").IsActive());

    // A place that holds a role can't be selected, the freed one can. Role 5 put there turns {0,
    // 1, 2} into {0, 2, 5}, not {0, 5, 2}.
    Press("M_TeamSetting (Copy)/member_1/btn_down");
    Press("M_TeamSetting (Copy)/member_0");  // is taken
    CHECK_FALSE(UI_TeamSetting::selectHead);
    Press("M_TeamSetting (Copy)/member_1");
    UI_TeamSetting::selectHead->AddChToMe(5);
    CHECK(teams["season"] == std::vector{0, 2, 5});
    Press("M_TeamSetting (Copy)/btn_close");
    Settle();
    CHECK_FALSE(TeamDataManager::b_seasonTeamNeedUpdate);
    TeamDataManager::me->ReGet();
    Settle();
    CHECK(teams["season"] == std::vector{0, 2, 5});

    open("trial");
    CHECK(place(0)->_chKey == -1);
    // Looking at an unknown mode must not create a team for it. The check uses contains, as
    // teams["trial"] would add the entry itself.
    CHECK_FALSE(teams.contains("trial"));
}
