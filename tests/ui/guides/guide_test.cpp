#include "ui/guides/LobbyGuidePoint.h"
#include "ui/guides/UI_DialogueGuide.h"
#include "ui/lobby_world.h"

using namespace engine;
using namespace MyGame;

TEST_CASE_FIXTURE(LobbyWorld, "dialogues know what was won, and by the last battle")
{
    SaveManager& player = *SaveManager::me;
    player.dic_levelOpen.clear();
    CHECK(UI_DialogueGuide::B_NeedCallDialogue("new"));
    player.dic_levelOpen = {{"1|40000", 31}, {"1|40001", 31}, {"1|40002", 12}};
    player._lastGetLevelID = "1|40001";

    const struct {
        const char* condition;
        bool b_holds;
    } cases[] = {
        {"new", false},
        {"1|40002", true},
        {"1|40001", false},
        {"1|40002&1|40001", true},
        {"1|40002&1|40000", false},
        {"1|40002&!1|40003", true},
        {"1|40002&!1|40001", false},
        {"1>|40001", true},
        {"1>|40000", false},
        {"1>|stage", false},
        {"40002", false},
    };
    for (const auto& [condition, b_holds] : cases) {
        CAPTURE(condition);
        CHECK(UI_DialogueGuide::B_NeedCallDialogue(condition) == b_holds);
    }
    player.b_lastLevelIsFail = true;
    CHECK_FALSE(UI_DialogueGuide::B_NeedCallDialogue("1|40002&1|40001"));
}

TEST_CASE_FIXTURE(LobbyWorld, "no guide locks the lobby")
{
    ExpectTrouble("there is no guide");
    SaveManager::me->dic_levelOpen = {{"1|40000", 31}};
    Enter();
    for (int guide = 0; guide < 25; ++guide) {
        CAPTURE(guide);
        LobbyGuidePoint::Action_ShowGuide(guide);
        Run(1);
        for (int tap = 0; tap < 3 && LobbyGuidePoint::b_guideDoing; ++tap) Press("forciButton/dark");
        Run(4);
        CHECK_FALSE(LobbyGuidePoint::b_guideDoing);
        CHECK_FALSE(Named("forciButton").IsActive());
    }
}
