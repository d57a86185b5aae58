/*
 * Checks the small components that panels are put together from, such as scroll lists, tabs,
 * highlights, layout switches and shader setters. Most tests describe a few objects in markup, let
 * Build set them up on their own canvas over the real lobby, feed touches or call a method, and
 * then read sizes, parents and colours. Named reaches into the lobby while Widget reaches into the
 * test's own objects. Many components act some frames later, so the waits before the checks are
 * part of the tests.
 */
#include "data/Roles.h"
#include "engine/core/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Renderer.h"
#include "engine/ui/Groups.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "ui/lobby_world.h"
#include "ui/widgets/AutoFlipScale.h"
#include "ui/widgets/ScrollManager.h"
#include "ui/widgets/UI_ButtonDisHide.h"
#include "ui/widgets/UI_GoToPannel.h"
#include "ui/widgets/UI_Toggles.h"
#include "ui/widgets/UI_WidthManager.h"
#include "ui/widgets/mobileLog.h"

using namespace engine;
using namespace MyGame;

namespace {

// Widgets on a canvas of their own, over the real lobby.
struct Widgets : LobbyWorld {
    // The root is called "widgets" and not "UI", so Enter does not remove it. A test that builds
    // twice has to destroy the first root itself, or Widget could search the old one.
    void Build(const std::string& objects)
    {
        Enter();
        BuildScene("<scene><object name='widgets'><Canvas order='95'/>" + objects + "</object></scene>");
        Frames(2);
    }
    static Object& Widget(const char* name) { return *World::Find("widgets")->Find(name); }
    // The finger is at 0 0, where a widget without an "at" lies. Two frames pass so that the
    // components can react before the caller looks.
    static void Touch(TouchPhase phase)
    {
        Input::Feed(0, phase, {0, 0});
        Frames(2);
    }
};

}  // namespace

TEST_CASE_FIXTURE(Widgets, "lists and rows are as large as their shown entries need")
{
    // The text ends with the closing tag of the list itself, so the parts in Build merely open
    // one. Counting from child 1 leaves out the head, b is inactive and c has no scale, so a and d
    // are the entries that count.
    const std::string rows =
        "<object name='head'/><object name='a'/><object name='b' active='false'/><object name='c' scale='0'/><object "
        "name='d'/></object>";
    Build("<object name='adds' size='9 100'><ScrollManager _startChild='1' b_baseAdd='true'/>" + rows +
          "<object name='low' size='9 50'><ScrollManager _startChild='1' b_gridPosSetOver='true'/>" + rows +
          "<object name='high' size='9 200'><ScrollManager _startChild='1'/><UI_WidthManager/>" + rows);
    Widget("high").Get<UI_WidthManager>()->SetWidthWithActive();
    Run(4.3f);
    // The two shown entries need 60. This list adds them to its own height: 100 + 60 = 160.
    CHECK(Widget("adds").Size().y == 160);
    // 60 would fit into 200, and a list does not shrink below its own height.
    CHECK(Widget("high").Size().y == 200);
    CHECK(Widget("high").Size().x == doctest::Approx(360));
    // With b_gridPosSetOver the list keeps its height until SetThisScoll is called, and then grows
    // from 50 to the 60 it needs.
    CHECK(Widget("low").Size().y == 50);
    Widget("low").Get<ScrollManager>()->SetThisScoll();
    CHECK(Widget("low").Size().y == 60);
}

TEST_CASE_FIXTURE(Widgets, "a touch moves highlights, clears red points and looks through an overlay")
{
    // The tab carries several components that answer the same touch, so the test also shows that
    // they do not get in each other's way. The highlights start beside the tab, not below it.
    Build(R"xml(
        <object name="overlay"/><object name="light"/><object name="mark"/><object name="frame"/>
        <object name="other"><Text/></object>
        <object name="tab" size="200 200">
            <Image/><Button pressed="UI_Toggles.BtnSwitchChange(@.)"/>
            <UI_ButtonFeedBack selectLightAniON="true" obj_selectLight="light"/>
            <UI_Page selecLight="mark"/><UI_Item/><ButtonChoice/><UI_LongClickHide target="overlay"/>
            <UI_Toggles btnSwitchLight="frame" togglePlainTexts="other, label" baseColor="#000000" toColor="#ff0000"/>
            <object name="redPoint"/><object name="label"><Text/></object>
        </object>
        <object name="arrow" at="400 0"><Image/><ScrollLeftRightButton b_iAmLeft="true"/></object>
        <object name="bar" at="400 200">
            <ScrollBar changed="ScrollLeftRightButton.LinkToScrollBarSetMeStatus(@.)"/><object name="Handle"/>
        </object>)xml");
    Touch(TouchPhase::began);
    Run(1);
    // The overlay fades out while the finger stays down and comes back after it is lifted.
    CHECK(Widget("overlay").Get<AlphaGroup>()->alpha < 0.05f);
    Touch(TouchPhase::ended);
    Run(1);
    CHECK(Widget("overlay").Get<AlphaGroup>()->alpha > 0.95f);
    // The three belong to different components, and each one is moved below the tab that was
    // touched.
    for (const char* highlight : {"light", "mark", "frame"}) CHECK(Widget(highlight).Parent()->GetName() == "tab");
    CHECK_FALSE(Widget("redPoint").IsActive());
    // The label lies below the touched tab and gets toColor, while the text of the other tab gets
    // baseColor.
    CHECK(Widget("label").Get<engine::Text>()->colour == Colour{1, 0, 0});
    CHECK(Widget("other").Get<engine::Text>()->colour == Colour{0, 0, 0});

    ScrollBar& bar = *Widget("bar").Get<ScrollBar>();
    bar.SetSize(0.5f);
    for (const float value : {0.3f, 0.f}) {
        bar.SetValue(value);
        // The left arrow is grey only at the very start of the bar, where there is nothing further
        // left. The value 0.3 comes first, so the grey has to appear through the change.
        CHECK((Widget("arrow").Get<Image>()->look == UiLook::grey) == (value == 0));
    }
}

TEST_CASE_FIXTURE(Widgets, "a button lights up while the mouse is over it")
{
    Build(R"xml(
        <object name="light"/>
        <object name="tinted" size="100 100">
            <Image/><UI_ButtonFeedBack mouseInOut="true" buttonLightType="color" selectColor="#ff0000"/>
        </object>
        <object name="framed" at="300 0" size="100 100">
            <Image/><UI_ButtonFeedBack mouseInOut="true" buttonLightType="toChid" selectObj="light"/>
        </object>)xml");
    // The mouse goes from the first button to the second, so the second round also shows that the
    // tint is taken back when the mouse leaves.
    for (const float x : {0.f, 300.f}) {
        Input::FeedHover({x, 0});
        Frames(2);
        CHECK(Widget("tinted").Get<Image>()->colour == (x == 0 ? Colour{1, 0, 0} : Colour{1, 1, 1}));
        CHECK(Widget("light").IsBelow(Widget("framed")) == (x == 300));
    }
}

TEST_CASE_FIXTURE(Widgets, "a short cut waits for the blur only when there is one")
{
    // The child "BG" is what marks a panel as one with a blurred background. "cut" has none.
    Build(R"xml(
        <object name="cut"><UI_GoToPannel buttons="way"/><UI_ButtonDisHide pannels="blurred"/><object name="way"><Button/></object></object>
        <object name="blurred"><object name="BG"/></object>)xml");
    int pressed = 0;
    UI_GoToPannel& cut = *Widget("cut").Get<UI_GoToPannel>();
    Widget("way").Get<Button>()->pressed.Add(cut, [&] { ++pressed; });
    cut.Go(Widget("cut"));
    // Without a blur the button is pressed within the call itself.
    CHECK(pressed == 1);
    cut.Go(Widget("blurred"));
    // With a blur the press has to wait for the picture, so the count rises only after some
    // frames. The mask over the screen must be off again by then.
    CHECK(pressed == 1);
    Run(0.1f);
    CHECK(pressed == 2);
    CHECK_FALSE(Named("maskCanvas").IsActive());

    UIManager::uiManager->ShowBlur_InCanvasBG();
    Run(0.1f);
    CHECK(Named("rawBG_inCanvasBG").Get<RawImage>()->texture);
    UIManager::uiManager->ClearBlur();
    // ClearBlur also has to clear this second place for the picture.
    CHECK_FALSE(Named("rawBG_inCanvasBG").IsActive());

    Press("btn_inTask");
    Run(0.5f);
    // The short cut closes the open task panel and then presses its own button, which makes the
    // third press.
    cut.CloseAllReturnToLobby();
    CHECK(pressed == 3);
    CHECK_FALSE(UIManager::uiManager->IsOpen(Named("tasks")));

    Widget("cut").Get<UI_ButtonDisHide>()->HidePannel();
    CHECK_FALSE(UIManager::uiManager->IsOpen(Widget("blurred")));
}

TEST_CASE_FIXTURE(Widgets, "an element is laid out for either screen, and the console keeps the newest lines")
{
    Build(R"xml(
        <object name="panel"><AutoFlipScale b_name_Move="true" b_onlyActive="true" onlyActiveSet_Pt="tall"/><mobileLog logCount="2"/>
            <object name="Move"><object name="BG"/></object><object name="tall" active="false"/>
        </object>)xml");
    for (const bool b_portrait : {true, false}) {
        Widget("panel").Get<AutoFlipScale>()->SetScale(b_portrait);
        // In portrait the moved part grows to 2.7, and BG below it shrinks by the same factor, so
        // that its scale on the whole stays 1.
        CHECK(Widget("Move").LocalScale().x == (b_portrait ? 2.7f : 1));
        CHECK(Widget("BG").Scale().x == doctest::Approx(1).epsilon(0.01));
        // Objects listed in onlyActiveSet_Pt are shown in portrait and hidden in landscape.
        CHECK(Widget("tall").IsActive() == b_portrait);
    }

    ExpectTrouble("console");
    Log("one");
    Log("two");
    LogWarning("console warning");
    LogError("console error");
    const mobileLog& console = *Widget("panel").Get<mobileLog>();
    // With room for two lines, "one" has dropped out. The warning is not shown and takes no place,
    // or "two" would be gone as well.
    CHECK(console.m_ShowLog == "\r\ntwo\r\nconsole error");
    CHECK(console.color == Colour{1, 0, 0});
}

TEST_CASE_FIXTURE(Widgets, "models get the shaders that the device can run")
{
    Build(R"xml(
        <object name="toon"><RefreshChilds_OutlineToonShader b_alphaClipping="true" _alphaCutoff="0.5"/><MeshRenderer/></object>
        <object name="cut"><RefreshChilds_Shader resourcesPath="ShaderMt_Cutout"/><ScenceTriplanarSet contrlShadersParents="."/><MeshRenderer/></object>)xml");
    const auto materialOf = [](const char* name) { return Widget(name).Get<MeshRenderer>()->material; };
    // Required first, because two missing shaders would be equal and the next check would pass for
    // nothing.
    REQUIRE(UIManager::GetSshader_FixOutLine());
    CHECK(materialOf("toon")->shader == UIManager::GetSshader_FixOutLine());
    CHECK(materialOf("toon")->GetFloat("_AlphaCutoff") == 0.5f);
    CHECK(materialOf("cut")->shader->look == Shader::Look::cutout);
    CHECK(materialOf("cut")->GetFloat("_TriplanarHardness") > 1);

    // Neither shader runs on the device. "Fancy" is exchanged for one that does, while "Fancy
    // Unlit" is left as it is, and both setters have to agree on that.
    for (const std::string name : {"Fancy", "Fancy Unlit"}) {
        Material material;
        material.shader = std::make_shared<Shader>();
        material.shader->assetName = name;
        material.shader->b_supported = false;
        Material outlined = material;
        UIManager::SetMaterial_PBSOutLine(outlined);
        CHECK(outlined.shader->IsSupported() == (name == "Fancy"));
        UIManager::SetMaterial_FixOutLine(material);
        CHECK(material.shader->IsSupported() == (name == "Fancy"));
    }
}

TEST_CASE("small texts and numbers")
{
    CHECK(UIManager::GetRealTime_NoSecond(60) == "<1");
    // The seconds are dropped but their place stays: 3725 gives 01:02:00. Below a full step, as
    // with 60, the text is "<1".
    CHECK(UIManager::GetRealTime_NoSecond(3725) == "01:02:00");
    // Tags match in either case and are kept as written. The last one is never closed, so the text
    // after it stays untouched.
    CHECK(UIManager::TweenReplace("a<B>x</b>c<b>y</B><b>", "<b>", "</b>", "-") == "a<B>-</b>c<b>-</B><b>");
    std::vector<int> same{7, 7, 7};
    // Five are asked for but there is one distinct number, so one comes back. The search must end
    // there instead of looking for more.
    CHECK(UIManager::GetRandomInt(same, 5) == std::vector{7});
}

TEST_CASE_FIXTURE(Widgets, "each mode of the layout switch goes to portrait and back")
{
    // Each object switches on one mode of AutoFlipScale and gives it different values for
    // landscape and portrait. "plane" has a portrait scale only, so it has to return to the 5 it
    // started with, and "hidden" starts at 0 and must not be made visible by the change.
    Build(R"xml(
        <object name="eye"><Camera layers="" background="false"/>
            <AutoFlipScale b_isCamera="true" v3_Ls="1 0 0" v3_Pt="2 0 0" fieldView_Ls="14" fieldView_Pt="30"/></object>
        <object name="roles"><AutoFlipScale b_isRoleBox="true" v3_roleBox_Ls="3 0 0" v3_roleBox_Pt="4 0 0"/></object>
        <object name="plane" scale="5"><AutoFlipScale b_isScencePlane="true" v3_localSCPlane_Pt="6 6 6"/></object>
        <object name="main"><AutoFlipScale b_mainButton="true"/></object>
        <object name="hidden" scale="0"><AutoFlipScale b_mainButton="true"/></object>
        <object name="other"><AutoFlipScale b_setToOtherScale="true" otherScale_Pt="2"/></object>
        <object name="sized" size="1 1">
            <AutoFlipScale b_otherWidthHeight_Pt="true" otherWidthHeight_Ls="70 1" otherWidthHeight_Pt="80 1"/></object>
        <object name="wide"/><object name="tall"/><object name="shelf"/><object name="grown" size="1 1"/>
        <object name="mall">
            <AutoFlipScale b_changeParent="true" parent_Ls="wide" parent_Pt="tall" b_childOwnSet="true"
                b_changeMallChilds="true" targets="shelf" targetToParent_Ls="tall" targetToParent_Pt="wide"
                targets_ScaleChange="grown" sizeDetailV3_Ls="10 1 0" sizeDetailV3_Pt="20 1 0"/></object>)xml");

    // Portrait comes first, so the second round proves the way back and not just the starting
    // state.
    for (const bool b_portrait : {true, false}) {
        CAPTURE(b_portrait);
        for (const auto& element : UIManager::uiManager->autoFlipList) element->SetScale(b_portrait);
        // The checks below compare exact numbers, so gradual changes need time to arrive.
        Run(1.1f);
        const struct {
            float shown, landscape, portrait;
        } values[] = {
            {Widget("eye").LocalPosition().x, 1, 2},   {Widget("eye").Get<Camera>()->fieldOfView, 14, 30},
            {Widget("roles").LocalPosition().x, 3, 4}, {Widget("plane").LocalScale().x, 5, 6},
            {Widget("main").LocalScale().x, 1, 2.7f},  {Widget("hidden").LocalScale().x, 0, 0},
            {Widget("other").LocalScale().x, 1, 2},    {Widget("sized").Size().x, 70, 80},
            {Widget("grown").Size().x, 10, 20},        {Widget("grown").LocalScale().x, 1, 2.7f},
        };
        for (const auto& [shown, landscape, portrait] : values) CHECK(shown == (b_portrait ? portrait : landscape));
        CHECK(Widget("mall").Parent()->GetName() == (b_portrait ? "tall" : "wide"));
        // The shelf is moved to the opposite side from the mall itself: below "wide" in portrait
        // and "tall" in landscape.
        CHECK(Widget("shelf").Parent()->GetName() == (b_portrait ? "wide" : "tall"));
    }
}

TEST_CASE_FIXTURE(Widgets, "a row of tabs fits its buttons, and the chosen one gets its own font")
{
    Build(R"xml(
        <object name="tabs" size="9 9">
            <UI_WidthManager/><UI_Toggles toggleTexts="one, two" b_changeTMFONT="true" toggle_selectTM="Font_Normal_KO"/>
            <object name="one" size="50 9"><Button/><FontText/></object>
            <object name="two" size="90 9"><Button/><FontText/></object>
        </object>)xml");
    Widget("tabs").Get<UI_WidthManager>()->SetWidth();
    Run(0.3f);
    CHECK(Widget("tabs").Size().x == doctest::Approx(120));

    const auto fontOf = [](const char* tab) { return Widget(tab).Get<FontText>()->font; };
    Widget("tabs").Get<UI_Toggles>()->BtnSwitchChange(Widget("one"));
    const auto chosen = fontOf("one"), plain = fontOf("two");
    // The inner brackets are needed, since doctest cannot take apart an expression with "&&". If
    // both tabs had the same font, the swap below would prove nothing.
    REQUIRE((chosen && plain && chosen != plain));
    Widget("tabs").Get<UI_Toggles>()->BtnSwitchChange(Widget("two"));
    // Names are compared and not the fonts themselves, so a font that was fetched anew still
    // counts as the same.
    CHECK(fontOf("one")->assetName == plain->assetName);
    CHECK(fontOf("two")->assetName == chosen->assetName);
}

TEST_CASE_FIXTURE(Widgets, "a row of stars shows a grade, or a role's breakthroughs")
{
    Build(
        R"(<object name="stars"><object><Image/></object><object><Image/></object><object><Image/></object></object>)");
    UIManager& ui = *UIManager::uiManager;
    Object& row = Widget("stars");
    const auto shown = [&] { return row.GetAllBelow<Image>().size(); };
    // Two stars are asked for, and grades count from 0, so 1 is the second grade. Its sprite is
    // kept for the comparison below.
    ui.ShowTargetStar(2, 1, row);
    CHECK(shown() == 2);
    const SpriteRef secondGrade = row.Child(0)->Get<Image>()->sprite;

    // Breakthrough levels 0, 15 and 50 give no star, one star and all three of the row.
    for (const auto& [level, stars] : {std::pair{0, 0u}, {15, 1u}, {50, 3u}}) {
        SaveManager::me->dic_ChKey_TuPoLevel[0] = level;
        ui.ShowRoleStar(0, row);
        CHECK(shown() == stars);
        // The first star changes its sprite even at level 0, where none is shown, so the look of
        // the earlier grade does not linger.
        CHECK(row.Child(0)->Get<Image>()->sprite != secondGrade);
    }
}

TEST_CASE_FIXTURE(Widgets, "a switch that silences everything is kept, too")
{
    // The same markup is built twice, so the second switch can learn its state only from what was
    // stored.
    const char* setting =
        R"(<object name="silence"><UI_IsOn _typeID="allSilent" toggle="."/><Toggle changed="UI_IsOn.SetIsOn"/></object>)";
    Build(setting);
    Widget("silence").Get<Toggle>()->SetOn(true);
    CHECK(SaveManager::audioStop);

    World::Find("widgets")->Destroy();
    // The flag is static and outlives the widgets. Without this line the last check would pass
    // even if nothing had been stored.
    SaveManager::audioStop = false;
    Build(setting);
    CHECK(Widget("silence").Get<Toggle>()->IsOn());
    CHECK(SaveManager::audioStop);
}

TEST_CASE_FIXTURE(LobbyWorld, "names, colours and sprites that no panel shows yet")
{
    Enter();
    // Chapters count from 40000 as the first, so 40002 is the third.
    CHECK(UIManager::ChapterLevelName("1|40002") == "<color=#84FFA7>" + LG::St("L_zangjie") + "3</color>");
    CHECK(UIManager::ReturnTargetText(Target::nearDisEnemy) == LG::St("L_name_zuijin"));
    // An unknown term comes back as its own key, so the two checks above would pass without any
    // translation. This one makes sure that there is one.
    for (const char* term : {"L_zangjie", "L_name_zuijin", "L_name_zuiyuan"}) CHECK(LG::St(term) != term);
    // Every single underscore separates, so "a__b" gives "a", an empty text and "b".
    CHECK(UIManager::String__ToStringList("a__b").size() == 3);
    // Only whole numbers from 0 to 255 count, so 256 and -1 are refused like letters.
    for (const char* text : {"0", "255", "256", "-1", "t1"})
        CHECK(UIManager::B_IsNumber(text) == (text == std::string("0") || text == std::string("255")));

    SaveManager::me->dic_HaveItems[9] = 3;
    // Having exactly as many as needed is enough: 3 of 3 is normal, 3 of 4 is red.
    CHECK(UIManager::ItemEnouthColor(9, 3) == UIManager::color_normal);
    CHECK(UIManager::ItemEnouthColor(9, 4) == UIManager::color_red);
    // A quality beyond the known ones gets the colour of quality 2. The frames below do the same
    // with grade 4.
    CHECK(UIManager::GetQualityFrontNameColor32(7) == UIManager::GetQualityFrontNameColor32(2));
    CHECK(UIManager::ReturnRoleDingWeiTextColor(DingWei::Heal) !=
          UIManager::ReturnRoleDingWeiTextColor(DingWei::Damage));

    for (const auto& [grade, frame] : {std::pair{0, "itemBg_Q0"}, {1, "itemBg_Q1"}, {2, "itemBg_Q2"}, {4, "itemBg_Q2"}})
        CHECK(UIManager::GetQualityBgFrID(grade) == UIManager::GetSpriteFrmMarkcom(frame));

    CHECK(UIManager::GetSpriteFrmMarkcom("rankType_7"));
    CHECK(UIManager::GetTraitsSprite("tf_passID0"));
    CHECK_FALSE(UIManager::GetCampSprite(Camp::B));  // roles have no camps, so none is drawn
    CHECK_FALSE(UIManager::GetCampBarSprite(Camp::D, 1));
}

TEST_CASE_FIXTURE(Widgets, "a finger on the lobby's controls is on the UI, one on its stage is not")
{
    // The lobby alone is tested here, so Enter is called without any widgets. The fixture is used
    // for Touch.
    Enter();
    for (const auto& [place, b_onUI] : {std::pair{CentreOnScreen(Named("btn_goBattle")), true}, {Vec2(0), false}}) {
        Input::Feed(0, TouchPhase::began, place);
        // The new touch has to be taken in by a frame before the question is asked.
        Frames(1);
        CHECK(UIManager::IsPointerOverUIObject() == b_onUI);
        // The finger is lifted before the next round, so that this one begins a touch of its own.
        Touch(TouchPhase::ended);
    }
}
