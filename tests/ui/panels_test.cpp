/*
 * Checks how UIManager opens, closes and stacks panels, with and without a blurred background, and
 * how it fades the screen to black. A panel moves between trendCanvas, where open ones lie, and
 * falseCanvas, where closed ones are parked. The fixture's string "closed" collects the names of
 * panels whose close buttons were pressed, so it shows the order of the ways back. Much of this
 * happens some frames after the call, which is why the tests run a little time before they look.
 */
#include "engine/drawing/Screen.h"
#include "testing.h"
#include "ui/game_ui.h"

using namespace engine;
using namespace MyGame;

TEST_CASE_FIXTURE(GameUi, "a closed panel is parked and stays active, an opened one lies on top")
{
    Object &a = Panel("a"), &b = Panel("b");
    ui.SetOpenPannel_LastSibling(a);
    ui.SetOpenPannel_LastSibling(b);
    CHECK(a.Parent() == ui.trendCanvas->object);
    CHECK(b.SiblingIndex() == a.SiblingIndex() + 1);

    ui.SetClosePannel(b);
    CHECK(b.Parent() == ui.falseCanvas->object);
    // Closing moves the panel far to the side instead of switching it off.
    CHECK(b.Anchored() == Vec2(8000, 0));
    CHECK(b.IsActive());
}

TEST_CASE_FIXTURE(GameUi, "going back to the lobby presses the ways back, the latest first")
{
    Object &a = Panel("a"), &b = Panel("b"), &c = Panel("c"), &d = Panel("d");
    // Panel a is opened twice, yet its way back counts once. With b closed, a, c and d remain.
    // Pressing d also closes c, so c's own button is skipped and a follows: "da".
    for (Object* panel : {&a, &b, &a, &c, &d}) ui.SetOpenPannel_LastSibling(*panel);
    ui.SetClosePannel(b);
    // Closing d takes c along.
    d.Find("btn_close")->Get<Button>()->pressed.Add(d, [&] { ui.SetClosePannel(c); });

    int left = 0;
    ui.leavingPages.Add(ui, [&] { ++left; });
    ui.SetAllPannelClose();
    CHECK(closed == "da");
    CHECK(left == 1);
    CHECK(Named("mianBG").IsActive());
    CHECK_FALSE(Named("other").IsActive());

    // Nothing is open any more, so a second call presses no button.
    ui.SetAllPannelClose();
    CHECK(closed == "da");
}

TEST_CASE_FIXTURE(GameUi, "a rarely used panel lives ten seconds after its last use")
{
    ExpectTrouble("MP_None");
    WriteTemplate("lobby_once_ui", "mp_post", "<object name='MP_Post' size='9 9'/>");
    CHECK_FALSE(ui.CallOnceUI("MP_None"));
    const ObjectRef post = ui.CallOnceUI("MP_Post");
    REQUIRE(post);
    ui.CloseOnceUI("MP_Post");
    Run(9);
    // Asking again within the ten seconds stops the countdown. The check after two more seconds is
    // 11 seconds after the closing, and the panel still lives.
    CHECK(ui.CallOnceUI("MP_Post") == post);
    Run(2);
    CHECK(post);
    ui.CloseOnceUI("MP_Post");
    Run(10.1f);
    // The reference turns empty once the object is destroyed, so the next call has to build a new
    // panel.
    CHECK_FALSE(post);
    CHECK(ui.CallOnceUI("MP_Post"));
}

TEST_CASE_FIXTURE(GameUi, "a panel opens when its blurred picture is there, unless it was closed before")
{
    Object& panel = Panel("panel");
    Object::CreateUI("BG", &panel);
    // A faster clock is set first to show that opening over a blur puts it back to 1.
    SetTimeScale(2);
    ui.SetOpenPannel_LastSibling_ShowBlur(panel);
    CHECK(panel.Parent() == ui.falseCanvas->object);
    CHECK(TimeScale() == 1);
    Run(0.1f);
    CHECK(panel.Parent() == ui.trendCanvas->object);
    CHECK(ui.B_UIIsOpen());
    Screen::SetPixels(2000, 750);  // the player widens the window
    Run(0.1f);
    CHECK(Named("rawBG").Size() == Vec2(2000, 750));
    Screen::SetPixels(1334, 750);
    ui.SetClosePannel(panel);
    ui.ClearBlur();
    CHECK_FALSE(ui.B_UIIsOpen());

    // The request is withdrawn before the picture is ready, once by closing the panel and once by
    // forgetting all that wait. Neither the panel nor the blur may turn up afterwards.
    for (const bool b_viewEnds : {false, true}) {
        ui.SetOpenPannel_LastSibling_ShowBlur(panel);
        b_viewEnds ? ui.ForgetWaitingPanels() : ui.SetClosePannel(panel);
        Run(0.1f);
        CHECK(panel.Parent() == ui.falseCanvas->object);
        CHECK_FALSE(ui.B_UIIsOpen());
    }

    // One panel leads to the next.
    Object& next = Panel("next");
    Object::CreateUI("BG", &next);
    ui.SetOpenPannel_LastSibling_ShowBlur(panel);
    Run(0.1f);
    ui.SetOpenPannel_LastSibling_ShowBlur(next);
    ui.SetClosePannel(panel);
    // Clearing the blur of the old panel must not cancel the picture that the next one is waiting
    // for.
    ui.ClearBlur();
    Run(0.1f);
    CHECK(next.Parent() == ui.trendCanvas->object);
    CHECK(ui.B_UIIsOpen());
}

TEST_CASE_FIXTURE(GameUi, "a sub-panel opens over its blur where it hangs, with a way back")
{
    Object& panel = Panel("part");
    panel.SetParent(&Named("main"));
    Object::CreateUI("BG", &panel);
    ui.SetChildClosePannel(panel);
    ui.SetChildOpenPannel_ShowBlur(panel);
    CHECK_FALSE(ui.IsOpen(panel));
    Run(0.1f);
    CHECK(ui.IsOpen(panel));
    // A sub-panel keeps its parent and is not moved to trendCanvas.
    CHECK(panel.Parent()->GetName() == "main");
    ui.SetAllPannelClose();
    CHECK(closed == "part");

    ui.AutoActive(panel);
    CHECK_FALSE(panel.IsActive());
}

TEST_CASE_FIXTURE(GameUi, "the screen is black for its whole fade before it clears")
{
    ui.ShowCanvasBlackMask();
    Run(0.2f);
    ui.ShowCanvasBlackMask();  // starts no second one
    ui.HideCanvasBlackMask();
    // This is 0.9 seconds after the first call and the mask still stands, though hiding was asked
    // for at 0.2. At 1.1 it is gone. Had the second call begun a new fade, it would have ended 0.2
    // seconds later.
    Run(0.7f);
    CHECK(Named("black").IsActive());
    Run(0.2f);
    CHECK_FALSE(Named("black").IsActive());
}
