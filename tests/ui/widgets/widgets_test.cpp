#include "engine/core/Log.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Renderer.h"
#include "engine/ui/Groups.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/Slider.h"
#include "ui/lobby_world.h"
#include "ui/widgets/AutoFlipScale.h"
#include "ui/widgets/ScrollManager.h"
#include "ui/widgets/UI_ButtonDisHide.h"
#include "ui/widgets/UI_GoToPannel.h"
#include "ui/widgets/UI_WidthManager.h"
#include "ui/widgets/mobileLog.h"

using namespace engine;
using namespace MyGame;

namespace {

// Widgets on a canvas of their own, over the real lobby.
struct Widgets : LobbyWorld {
    void Build(const std::string& objects)
    {
        Enter();
        BuildScene("<scene><object name='widgets'><Canvas order='95'/>" + objects + "</object></scene>");
        Frames(2);
    }
    static Object& Widget(const char* name) { return *World::Find("widgets")->Find(name); }
    static void Touch(TouchPhase phase)
    {
        Input::Feed(0, phase, {0, 0});
        Frames(2);
    }
};

}  // namespace

TEST_CASE_FIXTURE(Widgets, "lists and rows are as large as their shown entries need")
{
    const std::string rows =
        "<object name='head'/><object name='a'/><object name='b' active='false'/><object name='c' scale='0'/><object "
        "name='d'/></object>";
    Build("<object name='adds' size='9 100'><ScrollManager _startChild='1' b_baseAdd='true'/>" + rows +
          "<object name='low' size='9 50'><ScrollManager _startChild='1' b_gridPosSetOver='true'/>" + rows +
          "<object name='high' size='9 200'><ScrollManager _startChild='1'/><UI_WidthManager/>" + rows);
    Widget("high").Get<UI_WidthManager>()->SetWidthWithActive();
    Run(4.3f);
    CHECK(Widget("adds").Size().y == 160);
    CHECK(Widget("high").Size().y == 200);
    CHECK(Widget("high").Size().x == doctest::Approx(360));
    CHECK(Widget("low").Size().y == 50);
    Widget("low").Get<ScrollManager>()->SetThisScoll();
    CHECK(Widget("low").Size().y == 60);
}

TEST_CASE_FIXTURE(Widgets, "a touch moves highlights, clears red points and looks through an overlay")
{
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
    CHECK(Widget("overlay").Get<AlphaGroup>()->alpha < 0.05f);
    Touch(TouchPhase::ended);
    Run(1);
    CHECK(Widget("overlay").Get<AlphaGroup>()->alpha > 0.95f);
    for (const char* highlight : {"light", "mark", "frame"}) CHECK(Widget(highlight).Parent()->GetName() == "tab");
    CHECK_FALSE(Widget("redPoint").IsActive());
    CHECK(Widget("label").Get<engine::Text>()->colour == Colour{1, 0, 0});
    CHECK(Widget("other").Get<engine::Text>()->colour == Colour{0, 0, 0});

    ScrollBar& bar = *Widget("bar").Get<ScrollBar>();
    bar.SetSize(0.5f);
    for (const float value : {0.3f, 0.f}) {
        bar.SetValue(value);
        CHECK((Widget("arrow").Get<Image>()->look == UiLook::grey) == (value == 0));
    }
}

TEST_CASE_FIXTURE(Widgets, "a short cut waits for the blur only when there is one")
{
    Build(R"xml(
        <object name="cut"><UI_GoToPannel buttons="way"/><UI_ButtonDisHide pannels="blurred"/><object name="way"><Button/></object></object>
        <object name="blurred"><object name="BG"/></object>)xml");
    int pressed = 0;
    UI_GoToPannel& cut = *Widget("cut").Get<UI_GoToPannel>();
    Widget("way").Get<Button>()->pressed.Add(cut, [&] { ++pressed; });
    cut.Go(Widget("cut"));
    CHECK(pressed == 1);
    cut.Go(Widget("blurred"));
    CHECK(pressed == 1);
    Run(0.1f);
    CHECK(pressed == 2);
    CHECK_FALSE(Named("maskCanvas").IsActive());

    UIManager::uiManager->ShowBlur_InCanvasBG();
    Run(0.1f);
    CHECK(Named("rawBG_inCanvasBG").Get<RawImage>()->picture);
    UIManager::uiManager->ClearBlur();
    CHECK_FALSE(Named("rawBG_inCanvasBG").IsActive());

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
        CHECK(Widget("Move").LocalScale().x == (b_portrait ? 2.7f : 1));
        CHECK(Widget("BG").Scale().x == doctest::Approx(1).epsilon(0.01));
        CHECK(Widget("tall").IsActive() == b_portrait);
    }

    ExpectTrouble("console");
    Log("one");
    Log("two");
    LogWarning("console warning");
    LogError("console error");
    const mobileLog& console = *Widget("panel").Get<mobileLog>();
    CHECK(console.m_ShowLog == "\r\ntwo\r\nconsole error");
    CHECK(console.color == Colour{1, 0, 0});
}

TEST_CASE_FIXTURE(Widgets, "models get the shaders that the device can run")
{
    Build(R"xml(
        <object name="toon"><RefreshChilds_OutlineToonShader b_alphaClipping="true" _alphaCutoff="0.5"/><MeshRenderer/></object>
        <object name="cut"><RefreshChilds_Shader resourcesPath="ShaderMt_Cutout"/><ScenceTriplanarSet contrlShadersParents="."/><MeshRenderer/></object>)xml");
    const auto materialOf = [](const char* name) { return Widget(name).Get<MeshRenderer>()->material; };
    REQUIRE(UIManager::GetSshader_FixOutLine());
    CHECK(materialOf("toon")->shader == UIManager::GetSshader_FixOutLine());
    CHECK(materialOf("toon")->GetFloat("_AlphaCutoff") == 0.5f);
    CHECK(materialOf("cut")->shader->look == Shader::Look::cutout);
    CHECK(materialOf("cut")->GetFloat("_TriplanarHardness") > 1);

    for (const std::string name : {"Fancy", "Fancy Unlit"}) {
        Material material;
        material.shader = std::make_shared<Shader>();
        material.shader->assetName = name;
        material.shader->b_supported = false;
        UIManager::SetMaterial_FixOutLine(material);
        CHECK(material.shader->IsSupported() == (name == "Fancy"));
    }
}

TEST_CASE("small texts and numbers")
{
    CHECK(UIManager::GetRealTime_NoSecond(60) == "<1");
    CHECK(UIManager::GetRealTime_NoSecond(3725) == "01:02:00");
    CHECK(UIManager::TweenReplace("a<B>x</b>c<b>y</B><b>", "<b>", "</b>", "-") == "a<B>-</b>c<b>-</B><b>");
    std::vector<int> same{7, 7, 7};
    CHECK(UIManager::GetRandomInt(same, 5) == std::vector{7});
}
