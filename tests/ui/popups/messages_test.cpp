/*
 * Checks the three kinds of notice that lie over the panels: short stacked messages, the waiting
 * signs and the popup with buttons. The first two are reached through UIManager and found below
 * its object, while the popup is built from markup and reached through UI_PopCom::me. The tests
 * turn on time: what replaces what, and how long something stays after it was told to go.
 */
#include "engine/ui/Groups.h"
#include "ui/game_ui.h"
#include "ui/popups/UI_PopCom.h"

using namespace engine;
using namespace MyGame;

TEST_CASE_FIXTURE(GameUi, "short messages that come together are stacked, a later one replaces them")
{
    const Object& grid = *ui.object->Find("promptGridPanel");
    // No frame passes between the calls, so the three count as one batch.
    for (const char* text : {"one", "two", "three"}) ui.CallPrompt(text, Prompt::stacked);
    Run(0.5f);
    REQUIRE(grid.ChildCount() == 3);
    CHECK(grid.Child(2)->GetBelow<Text>()->text == "three");
    // 17 fast steps of 7.89, then slow ones.
    CHECK(grid.Get<VerticalGroup>()->spacing == doctest::Approx(-622).epsilon(0.01));

    // This one comes half a second later, so it clears the three and stands alone.
    ui.CallPrompt("four", Prompt::stacked);
    CHECK(grid.ChildCount() == 1);
    Run(2.1f);
    CHECK_FALSE(grid.IsActive());
    CHECK(grid.ChildCount() == 0);

    // However many there are, all stay on the screen.
    for (int i = 0; i < 10; ++i) ui.CallPrompt("many", Prompt::stacked);
    Run(1.8f);
    // The spacing is negative and makes the entries overlap. It has to end near -705, as 780 - 705
    // = 75.
    CHECK(780 + grid.Get<VerticalGroup>()->spacing == doctest::Approx(75));

    SetTimeScale(2.3f);  // as in a battle, where nobody reads faster
    ui.CallPrompt("five", Prompt::stacked);
    // At a scale of 2.3, three seconds of game time are about 1.3 for the player. The message
    // would be gone if its life were counted in game time, as 2.1 seconds were enough above.
    Run(3);
    CHECK(grid.ChildCount() == 1);
}

TEST_CASE_FIXTURE(GameUi, "the spinner follows the flag, the waiting panel stays for a while")
{
    const Object &spinner = *ui.object->Find("waitPannle"), &waiting = *ui.object->Find("waitBuyPannle");
    UIManager::openWait = true;
    Run(0.1f);
    CHECK(spinner.IsActive());
    // The flag is merely set here. The spinner follows in a later frame, hence the short run after
    // each change.
    UIManager::openWait = false;
    Run(0.1f);
    CHECK_FALSE(spinner.IsActive());

    ui.CallWaitBuyPannle(true, "Opening");
    ui.CallWaitBuyPannle(false);
    // The call to close comes at once, but the panel goes only between 1.8 and 2 seconds later.
    Run(1.8f);
    CHECK(waiting.IsActive());
    Run(0.2f);
    CHECK_FALSE(waiting.IsActive());

    // The end of an older request does not hide a newer one.
    ui.CallWaitBuyPannle(true, "Buying");
    ui.CallWaitBuyPannle(false);
    ui.CallWaitBuyPannle(true, "Buying more");
    // Three seconds outlast the delayed closing of the first request, which would otherwise hide
    // the panel under the second.
    Run(3);
    CHECK(waiting.IsActive());
    ui.ForceCloseWaitBuy();
    CHECK_FALSE(waiting.IsActive());
}

TEST_CASE_FIXTURE(GameUi, "a forced message leaves only its button")
{
    BuildScene(R"(
        <scene>
            <object name="pop" size="9 9">
                <UI_PopCom/>
                <object name="btn_BG"><Button pressed="UI_PopCom.BtnCloseSet"/></object>
                <object name="btn_close"><Button/></object>
                <object name="buttonOK"><Button/><object name="label"><Text/></object></object>
                <object name="buttonOther"><Button/></object>
                <object name="tx_mark"><Text/></object>
                <object name="tx_title"><Text/></object>
                <object name="tx_des"><Text/></object>
                <object name="tx_desTop"><Text/></object>
                <object name="destroysGrid"/>
            </object>
        </scene>)");
    UI_PopCom& pop = *UI_PopCom::me;
    const Object &pannel = *pop.object, &close = *pannel.Find("btn_close");
    const Ref<Button> background = pannel.Find("btn_BG")->Get<Button>();

    pop.CallForcePopCom("Line lost", "Again");
    // Without a title the popup falls back to the term L_thishi, shown here as its bare key.
    CHECK(pannel.Find("tx_title")->Get<Text>()->text == "L_thishi");
    CHECK(pannel.Find("label")->Get<Text>()->text == "Again");
    CHECK_FALSE(close.IsActive());
    // The background closes the popup too, so a forced message has to shut this way out along with
    // the close button.
    CHECK_FALSE(background->IsEnabled());

    int pressed = 0;
    pop.OnOK(pop, [&] { ++pressed; });
    pop.buttonOK->Press();
    CHECK(pressed == 1);
    CHECK_FALSE(pop.b_iAmOpen);

    // The same popup is used again, so an ordinary message has to give back what the forced one
    // took away.
    pop.CallPopCom("Sure?", "Yes", "Question");
    CHECK(pop.b_iAmOpen);
    CHECK(close.IsActive());
    CHECK(background->IsEnabled());
}
