/*
 * Plays guides, dialogues and tips in a lobby world and checks what the player would see. A test
 * mostly sets the saved progress first, then enters the lobby, lets time pass, presses buttons and
 * looks at objects by name. The progress sits in dic_levelOpen, where 31 marks a stage as won, and
 * in _lastGetLevelID, the stage of the last battle. Both are shared through SaveManager::me, so
 * they have to be set before Enter if the lobby is to react to them on arrival. A guide shows
 * itself as a ring, the child M_TipsImage of a button, or as a forced button under forciButton.
 */
#include "battle/field/EnemyOpen.h"
#include "data/Levels.h"
#include "data/Texts.h"
#include "engine/drawing/Screen.h"
#include "engine/storage/SaveFile.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Input.h"
#include "rules/LoopLevels.h"
#include "ui/guides/InfoBubbleTip.h"
#include "ui/guides/InfoImageTip.h"
#include "ui/guides/LobbyGuidePoint.h"
#include "ui/guides/UI_Dialogue.h"
#include "ui/guides/UI_DialogueGuide.h"
#include "ui/guides/UI_NewGameMask.h"
#include "ui/lobby_world.h"

using namespace engine;
using namespace MyGame;

TEST_CASE_FIXTURE(LobbyWorld, "dialogues know what was won, and by the last battle")
{
    SaveManager& player = *SaveManager::me;
    player.dic_levelOpen.clear();
    // "new" holds only while no level is recorded, so it is asked before the map is filled.
    CHECK(UI_DialogueGuide::B_NeedCallDialogue("new"));
    player.dic_levelOpen = {{"1|40000", 31}, {"1|40001", 31}, {"1|40002", 12}};
    player._lastGetLevelID = "1|40001";

    // A lone level holds while it is not won: 40002 stands at 12 and holds, 40001 at 31 does not.
    // The part after & asks for the last battle, here 40001, and ! turns that around. So
    // 1|40002&1|40001 holds, and 1|40002&!1|40001 does not. An id without its chapter, or one that
    // is no number, is refused without an error.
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
    // The same condition held in the table above; only the lost battle makes the difference.
    player.b_lastLevelIsFail = true;
    CHECK_FALSE(UI_DialogueGuide::B_NeedCallDialogue("1|40002&1|40001"));
}

// Looks the button up anew on each call, because guides create and remove it. Gives null when
// there is none, and also while it is hidden.
static Ref<Button> ForcedButton()
{
    const ObjectRef forced = World::Find("forciButton");
    return forced ? forced->GetBelow<Button>() : nullptr;
}

TEST_CASE_FIXTURE(LobbyWorld, "no guide locks the lobby")
{
    SaveManager::me->dic_levelOpen = {{"1|40000", 31}, {"1|40001", 31}, {"1|40002", 31}, {"1|40003", 31}};
    // Guide number to the button that must carry its ring.
    const std::map<int, const char*> rings = {{4, "btn_talents"}, {7, "btn_roles"}, {11, "btn_goBattle"},
                                              {15, "btn_tech"},   {18, "btn_rank"}, {23, "btn_goBattle"}};
    const std::vector<int> forcing = {2, 3, 7, 9, 12, 13, 16};
    Enter();
    for (int guide = 0; guide < 25; ++guide) {
        CAPTURE(guide);
        LobbyGuidePoint::Action_ShowGuide(guide);
        Run(0.2f);
        // Checked both ways: a listed guide must force a button, and one not listed must not. For
        // guide 7 only the ring is checked.
        if (guide != 7) CHECK(bool(ForcedButton()) == (std::ranges::count(forcing, guide) > 0));
        if (rings.contains(guide)) CHECK(Named(rings.at(guide)).FindChild("M_TipsImage"));
        // Some guides may lead from one forced button to the next. Five presses are the limit; a
        // button still there after that fails the checks below.
        for (int step = 0; step < 5 && ForcedButton(); ++step) {
            ForcedButton()->Press();
            Run(1.5f);
        }
        if (guide == 3 || guide == 9) Run(10);  // the summon's reveal
        // After this wait nothing may hold the player: no guide under way, no forced button, no
        // mask. All guides run in the same lobby, so whatever one leaves behind would also meet
        // the next.
        Run(2.5f);
        CHECK_FALSE(LobbyGuidePoint::b_guideDoing);
        CHECK_FALSE(ForcedButton());
        CHECK_FALSE(Named("maskCanvas").IsActive());
    }
}

TEST_CASE_FIXTURE(LobbyWorld,
                  "a forced button stays until it is pressed or the next guide comes; a ring goes with a press")
{
    Enter();
    LobbyGuidePoint::Action_ShowGuide(9);
    Run(0.2f);
    // Taps on the dark area around the button must not dismiss it.
    for (int tap = 0; tap < 5; ++tap) Press("forciButton/dark");
    Run(3);
    REQUIRE(ForcedButton());
    CHECK(Shown("tx_guanJiaDes") == LG::St("L_guide_summon"));

    // Asked for twice on purpose: a second ring would outlast the one press below.
    LobbyGuidePoint::Action_ShowGuide(22);
    LobbyGuidePoint::Action_ShowGuide(22);
    Run(0.2f);
    CHECK_FALSE(ForcedButton());
    CHECK_FALSE(Named("forciGuanJiaTip").IsActive());
    REQUIRE(Named("btn_inTask").FindChild("M_TipsImage"));
    Press("btn_inTask");
    CHECK_FALSE(Named("btn_inTask").FindChild("M_TipsImage"));
}

TEST_CASE_FIXTURE(LobbyWorld, "a feature that has just opened freezes the lobby until its banner was seen")
{
    SaveManager& player = *SaveManager::me;
    player.dic_levelOpen = {{"1|40000", 31}, {"1|40001", 31}};
    player._lastGetLevelID = "1|40001";
    Enter();
    CHECK(Named("maskCanvas").IsActive());
    // The banner shows after 2 s; after 4.5 s the mask is gone and the ring marks the new feature.
    Run(2);
    CHECK(Shown("tx_miContent") == LG::St("L_ui_talents"));
    Run(2.5f);
    CHECK_FALSE(Named("maskCanvas").IsActive());
    CHECK(Named("btn_talents").FindChild("M_TipsImage"));

    // The first round finds 1|40002 not won, so the prompt names it as the condition. In the
    // second it is won but the lock is still there, which calls for the other text.
    for (const auto& [wonAway, prompt] : {std::pair(false, "L_tonguanf1"), {true, "L_ui_wonAway"}}) {
        if (wonAway) player.dic_levelOpen["1|40002"] = 31;
        Press("btn_book/lock");
        const std::string level = UIManager::LevelName("1|40002");
        CHECK(World::Find("prompt (Copy)")->GetBelow<engine::Text>()->text ==
              UIManager::ReplaceF1(LG::St(prompt), level));
        // Long enough for the prompt to vanish. Prompts share one name, so an old one would be
        // found in place of the next, and would break the check for silence below.
        Run(4.1f);
    }

    UI_NewGameMask& book = *Named("btn_book/lock").Get<UI_NewGameMask>();
    // With no level, or with several of which none is won, the lock stays and says nothing.
    for (const char* silent : {"", "1|40008:1|40009"}) {
        book.levelID = silent;
        book.CheckOpen();
        Press("btn_book/lock");
        CHECK(book.object->IsActive());
        CHECK_FALSE(World::Find("prompt (Copy)"));
    }
    // One won level in the list is enough: 1|40008 is not won, but 1|40000 is.
    book.levelID = "1|40008:1|40000";
    book.CheckOpen();
    CHECK_FALSE(book.object->IsActive());
}

TEST_CASE_FIXTURE(LobbyWorld, "nobody speaks before the player has seen the new level")
{
    SaveManager& player = *SaveManager::me;
    player.dic_levelOpen = {{"1|40000", 31}, {"1|40001", 31}, {"1|40002", 31}, {"1|40003", 31}};
    player._lastGetLevelID = "1|40003";
    // Enough experience for a new lord level, whose panel has to be closed before the dialogue may
    // start.
    player.SetItemToLocal(Item::lordExperience, 1000, true);
    player.LordLevel_CheckUP();
    Enter();
    Run(0.9f);
    CHECK_FALSE(UI_Dialogue::me->dialoging);
    Run(0.3f);
    Press("MP_LordLevelUp (Copy)/btn_close");
    Run(0.3f);
    CHECK(Shown("dialogue/des") == LG::St("L_dlg_armour"));
}

TEST_CASE_FIXTURE(LobbyWorld, "whoever has won the last stage is told so once")
{
    SaveManager& player = *SaveManager::me;
    const int stages = player.dataLevelXunHuan.Count();
    for (int layer = 0; layer < stages; ++layer) player.dic_levelOpen[Rules::LoopLevelID(layer)] = 31;
    // The closing words need both: all stages won, and the last of them as the last battle. The
    // second visit changes only the battle, and the box stays shut.
    player._lastGetLevelID = Rules::LoopLevelID(stages - 1);
    Enter();
    Run(1);
    CHECK(Shown("dialogue/des") == LG::St("L_dlg_end"));
    Press("dialogue/BG");
    Run(0.2f);

    player._lastGetLevelID = "0";  // after any battle since
    Enter();
    Run(1);
    CHECK_FALSE(UI_Dialogue::me->dialoging);
}

TEST_CASE_FIXTURE(LobbyWorld, "in a battle a dialogue's row waits for its wave and its time")
{
    Enter();
    Run(1);
    DialogueDataClass row;
    row._wave = 3;
    row._triggerWvTime = 10;
    // "0" stands for no text, so the box goes straight to des2.
    row.des1 = "0";
    row.des2 = "L_dlg_1";
    row._guideShowID = 22;
    SaveManager::me->inBattle = true;
    SaveManager::me->dic_levelOpen["1|40000"] = 31;  // a new player gets the guide at once
    UI_Dialogue& box = *UI_Dialogue::me;
    box.dialogueDataObj = TableRef(std::vector{row});
    box.StartAction();
    // The wave alone is not enough; the row also waits until the timer reaches its 10.
    EnemyOpen::me->_waveOver = 4;
    Run(1);
    CHECK_FALSE(box.dialoging);
    EnemyOpen::me->_nowtimer = 10;
    Run(0.1f);
    CHECK(Shown("dialogue/des") == LG::St("L_dlg_1"));
    // The row's guide must wait until its last page was tapped away.
    CHECK_FALSE(Named("btn_inTask").FindChild("M_TipsImage"));
    box.BtnNext();
    Run(0.1f);
    CHECK_FALSE(SaveManager::gamePause);
    CHECK(Named("btn_inTask").FindChild("M_TipsImage"));

    UI_DialogueGuide::SaveToStore("1|40002");
    UI_DialogueGuide::GuideBegins(3);
    CHECK(UI_DialogueGuide::LoadSaved_GuideOver("1|40002"));
    CHECK(UI_DialogueGuide::GuideUnderWay() == 3);
    // Progress of guides is kept per account: under another id the same questions find nothing.
    // The old id has to be back before the clearing, so that the last check asks about the account
    // that had saved something.
    const std::string account = std::exchange(BackendManager::backendID, "of somebody else on this device");
    CHECK_FALSE(UI_DialogueGuide::LoadSaved_GuideOver("1|40002"));
    CHECK(UI_DialogueGuide::GuideUnderWay() == 0);
    BackendManager::backendID = account;
    UI_DialogueGuide::ClearSavedGuideKeys();
    CHECK_FALSE(UI_DialogueGuide::LoadSaved_GuideOver("1|40002"));
}

TEST_CASE_FIXTURE(LobbyWorld, "a picture tip pauses the game and counts as read only after its last page")
{
    Enter();
    // A reference, so it shows what is added later.
    const std::vector<int>& read = SaveManager::me->newGameInfoOver;
    UIManager::uiManager->CallInfoImageTip("UI/InfoImage1-1", 7, "1-1");
    Frames(2);
    CHECK(SaveManager::gamePause);
    // With one page fewer than the tip was opened with, Next still ends the pause, but 7 must not
    // count as read.
    Named("infoImageTip").Get<InfoImageTip>()->sprites.pop_back();
    Press("btn_Next");
    CHECK_FALSE(SaveManager::gamePause);
    CHECK(std::ranges::count(read, 7) == 0);

    // The panel about skills leads to one.
    Named("infoSkill").SetActive(true);
    Press("btn_nextInfo");
    Frames(2);
    for (const TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) Input::Feed(0, phase, {0, 0});
    Run(2);
    CHECK(Shown("myDes") == LG::St("L_info_move"));
    Press("btn_Next");
    Frames(2);
    CHECK(std::ranges::count(read, 99) == 1);
    CHECK_FALSE(Named("infoSkill").IsActive());

    // Asked for 1 s, the bubble is still there after 1.2 s and gone after 1.5 s.
    InfoBubbleTip::me->CallMe("Look", {0, 0}, 1);
    Run(1.2f);
    CHECK(InfoBubbleTip::me->object->IsActive());
    Run(0.3f);
    CHECK_FALSE(InfoBubbleTip::me->object->IsActive());
}

TEST_CASE_FIXTURE(LobbyWorld, "forced buttons can step aside, and what was saved goes with the next guide")
{
    Enter();
    LobbyGuidePoint& guide = *Named("lobbyGuide").Get<LobbyGuidePoint>();
    Screen::SetPixels(2000, 750);
    Run(0.1f);
    // Made for a wide window, the button must survive the narrower one.
    guide.CreatOneForceBtn(Named("btn_inTask"));
    Screen::SetPixels();  // the player makes the window narrower
    Run(0.1f);
    CHECK(ForcedButton());
    guide.TemporaryHideForciBtn();
    CHECK_FALSE(ForcedButton());
    guide.TemporaryShowForciBtn();
    REQUIRE(ForcedButton());
    // Pressing the forced button has to act like the button it stands for, here by opening the
    // tasks.
    ForcedButton()->Press();
    Run(0.5f);
    CHECK(UIManager::uiManager->IsOpen(Named("tasks")));

    const ObjectRef arrow = Object::CreateUI("arrow", &Named("main"));
    // Hands the arrow over to the guide, which destroys it when the next guide is shown. The
    // reference then turns empty.
    guide.ClickSaveAdd(*arrow);
    guide.ShowGuide(5);
    Run(0.1f);
    CHECK_FALSE(arrow);

    Object& upper = Named("btn_settings");
    guide.CreatOneForceBtn(upper);
    Run(0.45f);  // the hand has gone as far as it moves
    CHECK(CentreOnScreen(Named("forciButton/hand")).y < CentreOnScreen(upper).y);
}

TEST_CASE_FIXTURE(LobbyWorld, "a dialogue can be stopped, and its triggers asked without playing")
{
    Enter();
    UI_Dialogue& box = *UI_Dialogue::me;
    DialogueDataClass row;
    row.des1 = "L_dlg_1";
    box.dialogueDataObj = TableRef(std::vector{row});
    box.StartAction();
    // Stopped before a frame has run, the dialogue must not start later either.
    box.StopAction();
    Run(0.3f);
    CHECK_FALSE(box.dialoging);

    SaveManager& player = *SaveManager::me;
    const UI_DialogueGuide& triggers = *World::FindFirst<UI_DialogueGuide>();
    // After one stage, a dialogue is due until it is noted as told. After three, another one is
    // due although that note still stands. After none or 14, nothing is.
    const struct {
        int stagesWon;
        const char* told;  // as earlier versions noted it, too
        bool b_due;
    } cases[] = {
        {0, "", false}, {1, "", true}, {1, "1|40001&1|40000", false}, {3, "1|40001&1|40000", true}, {14, "", false}};
    for (const auto& [stagesWon, told, b_due] : cases) {
        CAPTURE(stagesWon);
        player.dic_levelOpen.clear();
        for (int layer = 0; layer < stagesWon; ++layer) player.dic_levelOpen[Rules::LoopLevelID(layer)] = 31;
        // Notes from the round before would otherwise still count.
        UI_DialogueGuide::ClearSavedGuideKeys();
        SaveFile::Save(std::string("guideOver_") + told, true);
        CHECK(triggers.B_HavaveGuide() == b_due);
    }

    // True only for a task that is listed and not over: 1 is open, 2 is over, 3 is not listed.
    // Texts that are no number must give false and not throw.
    player.dic_TaskOverSave_Main = {{1, false}, {2, true}};
    for (const std::string task : {"1", "2", "3", "", "Audio1"})
        CHECK(UI_DialogueGuide::CheckTaskNotAwk(task) == (task == "1"));
}

TEST_CASE_FIXTURE(LobbyWorld, "who taps on a frozen lobby does not tap away what the advisor says next")
{
    Enter();
    Run(1);
    // One tap lasts 0.24 s: 0.12 s held and 0.12 s released.
    const auto tap = [] {
        constexpr Vec2 battleButton{480, -290};
        for (const TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {
            Input::Feed(0, phase, battleButton);
            Run(0.12f);
        }
    };
    UIManager::uiManager->ShowCanvasFreezeMask();
    tap();
    UIManager::uiManager->HideCanvasFreezeMask();
    UI_DialogueGuide::GetDialogue(BundleManager::me->GetDialogueData("DataDialogue_First"));
    // About 2.4 s of steady tapping must not end the dialogue. One more tap in the same rhythm
    // leaves the page as it is; only after a rest of 0.7 s does a tap turn it.
    for (int i = 0; i < 10; ++i) tap();
    REQUIRE(UI_Dialogue::me->dialoging);
    const std::string firstPage = Shown("dialogue/des");
    tap();
    CHECK(Shown("dialogue/des") == firstPage);
    Run(0.7f);
    tap();
    CHECK(Shown("dialogue/des") != firstPage);
}
