#include "engine/ui/Pointer.h"

#include "engine/ui/Groups.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Toggle.h"
#include "ui_world.h"

using namespace engine;

namespace {

// Notes what reaches it.
class Listener : public Component {
public:
    std::vector<std::string> notes;

    void First() { notes.push_back("first"); }
    void Replace()
    {
        notes.push_back("replace");
        object->Get<Button>()->pressed.Set(*this, &Listener::Last);
    }
    void Last() { notes.push_back("last"); }
    void Choose(std::string what) { notes.push_back(what); }
    void Switch(bool b_on) { notes.push_back(b_on ? "on" : "off"); }
    void Follow(const PointerEvent& event)
    {
        constexpr const char* names[] = {"enter", "leave",      "press", "release",
                                         "click", "begin drag", "drag",  "end drag"};
        notes.push_back(names[event.kind]);
    }
};
const auto listedListener = Class<Listener>("Listener")
                                .Operation("First", &Listener::First)
                                .Operation("Choose", &Listener::Choose)
                                .Operation("Switch", &Listener::Switch);

using Notes = std::vector<std::string>;

struct NoBinder : Binder {
    Ref<Object> FindObject(std::string_view path) override { return World::FindPath(path); }
    AssetRef<Asset> FindAsset(std::string_view, const std::type_info&) override { return nullptr; }
};

}  // namespace

TEST_CASE_FIXTURE(UiWorld, "a press runs the handlers as they stood, from code whatever the state")
{
    Object& object = AddImage("button", {0, 0}, {200, 80});
    Button& button = object.Add<Button>();
    Listener& listener = object.Add<Listener>();
    button.pressed.Add(listener, &Listener::Replace);
    button.pressed.Add(listener, &Listener::First);

    Tap({90, 30});
    CHECK(listener.notes == Notes{"replace", "first"});
    Tap({90, 30});
    CHECK(listener.notes.back() == "last");

    button.SetEnabled(false);
    Tap({90, 30});
    CHECK(listener.notes.size() == 3);
    object.SetActive(false);
    button.Press();
    CHECK(listener.notes == Notes{"replace", "first", "last", "last"});
}

TEST_CASE_FIXTURE(UiWorld, "scene files bind operations, and copies call their own")
{
    Object& panel = AddImage("panel", {0, 0}, {400, 400});
    panel.Add<Listener>();
    AddImage("button", {0, 0}, {200, 80}, &panel).Add<Button>();

    NoBinder binder;
    const FieldInfo& pressed = *FindClass("Button")->Field("pressed");
    const auto bind = [&](std::string_view text) {
        return pressed.type->read(pressed.In(panel.GetBelow<Button>().Get()), text, binder);
    };
    CHECK_FALSE(bind("Listener.Unknown"));
    CHECK(bind("Listener.Choose(English); panel:Listener.First"));

    Object& copy = panel.Copy(canvas.Get());
    copy.GetBelow<Button>()->Press();
    CHECK(copy.Get<Listener>()->notes == Notes{"English", "first"});
    CHECK(panel.Get<Listener>()->notes.empty());
}

TEST_CASE_FIXTURE(UiWorld, "a toggle tells only of changes")
{
    Toggle& toggle = AddImage("toggle", {0, 0}, {80, 40}).Add<Toggle>();
    Listener& listener = toggle.object->Add<Listener>();
    toggle.changed.Add(listener, &Listener::Switch);
    toggle.SetOn(false);
    toggle.SetOn(true);
    Tap({0, 0});
    CHECK(listener.notes == Notes{"on", "off"});
}

TEST_CASE_FIXTURE(UiWorld, "a drag ends after its release and is no click; the pointer stays where it left")
{
    Object& object = AddImage("card", {0, 0}, {100, 100});
    Listener& listener = object.Add<Listener>();
    PointerEvents& events = object.Add<PointerEvents>();
    for (auto* event :
         {&events.pressed, &events.released, &events.clicked, &events.dragBegun, &events.dragged, &events.dragEnded})
        event->Add(listener, &Listener::Follow);

    Touch(TouchPhase::began, {0, 0});
    Touch(TouchPhase::moved, {4, 0});
    CHECK(listener.notes == Notes{"press"});
    Touch(TouchPhase::moved, {60, 0});
    Touch(TouchPhase::ended, {60, 0});
    CHECK(listener.notes == Notes{"press", "begin drag", "drag", "release", "end drag"});
    Frame();
    CHECK(Input::Position() == Vec2(60, 0));
    CHECK(Input::Touches().empty());

    SUBCASE("a tap between two frames is a whole tap")
    {
        listener.notes.clear();
        Input::Feed(0, TouchPhase::began, {0, 0});
        Input::Feed(0, TouchPhase::ended, {0, 0});
        Frame();
        CHECK(Input::IsPressed());
        Frame();
        CHECK(listener.notes == Notes{"press", "release", "click"});
    }
    SUBCASE("what is switched off while held hears no more")
    {
        listener.notes.clear();
        Touch(TouchPhase::began, {0, 0});
        object.SetActive(false);
        Touch(TouchPhase::ended, {0, 0});
        CHECK(listener.notes == Notes{"press"});
    }
}

TEST_CASE_FIXTURE(UiWorld, "a touch meets the topmost graphic that catches touches")
{
    Object& below = AddImage("below", {0, 0}, {200, 200});
    Object& above = AddImage("above", {0, 0}, {100, 100});
    CHECK(Pointer::TopAt({0, 0}) == Ref(above));
    CHECK(Pointer::TopAt({80, 0}) == Ref(below));
    CHECK_FALSE(Pointer::TopAt({300, 0}));

    SUBCASE("also when it is next to invisible")
    {
        above.Get<Image>()->colour.a = 0;
        CHECK(Pointer::TopAt({0, 0}) == Ref(above));
    }
    SUBCASE("not when it has no size")
    {
        above.SetLocalScale({0, 0, 0});
        CHECK(Pointer::TopAt({0, 0}) == Ref(below));
    }
    SUBCASE("not when its group lets touches through")
    {
        above.Add<AlphaGroup>().b_touchable = false;
        CHECK(Pointer::TopAt({0, 0}) == Ref(below));
    }
    SUBCASE("not in the frame in which it is destroyed")
    {
        above.Destroy();
        CHECK(Pointer::TopAt({0, 0}) == Ref(below));
    }
    SUBCASE("nor under a canvas that is off, though code may press what lies there")
    {
        Button& button = below.Add<Button>();
        Listener& listener = below.Add<Listener>();
        button.pressed.Add(listener, &Listener::First);
        canvas->Get<Canvas>()->SetEnabled(false);
        Tap({80, 0});
        CHECK(listener.notes.empty());
        button.Press();
        CHECK(listener.notes == Notes{"first"});
    }
    SUBCASE("and canvases of higher order lie on top")
    {
        Object& nested = AddImage("nested", {0, 0}, {50, 50}, &below);
        CHECK(Pointer::TopAt({0, 0}) == Ref(above));
        nested.Add<Canvas>().order = 1;
        CHECK(Pointer::TopAt({0, 0}) == Ref(nested));
        below.SetActive(false);
        CHECK(Pointer::TopAt({0, 0}) == Ref(above));
    }
}

TEST_CASE_FIXTURE(UiWorld, "a deliberate button that has just come is deaf for a moment, longer where somebody taps")
{
    Object& shop = AddImage("shop", {0, 0}, {200, 80});
    Button& buy = shop.Add<Button>();
    buy.b_deliberate = true;
    Listener& listener = shop.Add<Listener>();
    buy.pressed.Add(listener, &Listener::First);
    Object& cover = AddImage("cover", {0, 0}, {600, 400});
    cover.Add<Button>().pressed.Add(listener, [&cover] { cover.SetActive(false); });
    const auto wait = [&](float seconds) {
        for (int left = int(seconds * 60); left > 0; --left) Frame();
    };
    const auto secondsUntilBought = [&](Vec2 place, float apart) {
        const double start = RealTime();
        for (const size_t before = listener.notes.size(); listener.notes.size() == before; wait(apart)) Tap(place);
        return RealTime() - start - apart;
    };
    wait(2);

    for (const float apart : {0.f, 0.1f, 0.3f, 0.6f}) {
        CAPTURE(apart);
        const auto isAfter = [apart](double seconds, double least) {
            return seconds > least - 0.01 && seconds < least + apart + 0.2;  // it is seen ten times a second
        };
        cover.SetActive(true);
        wait(2);
        Tap({0, 0});  // closes the cover
        CHECK(isAfter(secondsUntilBought({30, 10}, apart), 1.2));

        Tap({0, 0});  // only the last tap counts
        cover.SetActive(true);
        wait(0.2f);
        Tap(shop.Anchored() + Vec2(130, 0));
        CHECK(isAfter(secondsUntilBought({0, 0}, apart), 0.45));

        wait(2);
        for (const float x : {130.f, 120.f}) Tap(shop.Anchored() + Vec2(x, 0));  // a finger that taps on is inexact
        buy.Renew();
        CHECK(isAfter(secondsUntilBought({0, 0}, apart), 1.2));

        buy.Renew();  // where it was tapped
        CHECK(isAfter(secondsUntilBought({0, 0}, apart), 1.2));
        wait(2);
        shop.SetAnchored({shop.Anchored().x > 0 ? 0.f : 50.f, 0});
        CHECK(isAfter(secondsUntilBought({30, 0}, apart), 0.45));
    }

    listener.notes.clear();
    for (int i = 0; i < 5; ++i) Tap({30, 0});  // it has been there all along by now
    CHECK(listener.notes.size() == 5);
}

TEST_CASE_FIXTURE(UiWorld, "of fingers that leave together one presses")
{
    Object& button = AddImage("button", {0, 0}, {300, 80});
    Listener& listener = button.Add<Listener>();
    button.Add<Button>().pressed.Add(listener, &Listener::First);
    for (const bool b_frameLater : {false, true}) {
        listener.notes.clear();
        for (const TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {
            Input::Feed(0, phase, {-100, 0});
            if (b_frameLater) Frame();
            Input::Feed(1, phase, {100, 0});
            Frame();
        }
        CHECK(listener.notes == Notes{"first"});
    }
}

TEST_CASE_FIXTURE(UiWorld, "a list scrolls under its buttons and shows nothing outside its window")
{
    Object& window = AddImage("window", {0, 0}, {200, 200});
    Object& list = Object::CreateUI("list", canvas.Get());
    window.SetParent(&list);
    ScrollList& scroll = list.Add<ScrollList>();
    Object& content = Object::CreateUI("content", &window);
    content.SetRect({.anchorMin = {0.5f, 1}, .anchorMax = {0.5f, 1}, .pivot = {0.5f, 1}, .sizeDelta = {200, 1000}});
    Object& row = AddImage("row", {0, 450}, {200, 100}, &content);
    Listener& listener = row.Add<Listener>();
    row.Add<Button>().pressed.Add(listener, &Listener::First);
    Frame();

    Touch(TouchPhase::began, {0, 50});
    Touch(TouchPhase::moved, {0, 90});
    CHECK(scroll.Position() == doctest::Approx(40 / 800.f));
    for (const TouchPhase phase : {TouchPhase::began, TouchPhase::moved, TouchPhase::ended}) {
        Input::Feed(1, phase, {50, phase == TouchPhase::began ? 0.f : 60.f});
        Frame();
    }
    CHECK(scroll.Position() == doctest::Approx(40 / 800.f));
    Touch(TouchPhase::moved, {0, 90});
    Touch(TouchPhase::ended, {0, 90});
    CHECK(listener.notes.empty());

    Tap({0, 95});  // the list still runs on, and is caught
    CHECK(listener.notes.empty());
    const float caught = scroll.Position();
    for (int frame = 0; frame < 10; ++frame) Frame();
    CHECK(scroll.Position() == caught);

    CHECK(Pointer::TopAt({0, 95}) == Ref(row));
    CHECK_FALSE(Pointer::TopAt({0, 130}));
    Tap({0, 95});
    CHECK(listener.notes == Notes{"first"});

    scroll.SetPosition(1);
    CHECK(content.Anchored().y == doctest::Approx(800));
    CHECK_FALSE(IsOnScreen(row));
    content.SetLocalPosition({0, 100, 0});  // as panels move a list back to its start
    CHECK(scroll.Position() == 0);

    Touch(TouchPhase::began, {0, 50});
    Touch(TouchPhase::moved, {0, -30});  // beyond it
    CHECK(content.Anchored().y < 0);
    Touch(TouchPhase::ended, {0, -30});
    for (int frame = 0; frame < 60; ++frame) Frame();
    CHECK(content.Anchored().y == doctest::Approx(0));
}

TEST_CASE_FIXTURE(UiWorld, "a drag across a list moves the list around it")
{
    const auto addList = [&](Object& parent, bool b_horizontal) -> ScrollList& {
        ScrollList& list = Object::CreateUI("list", &parent).Add<ScrollList>();
        list.b_horizontal = b_horizontal;
        Object& window = AddImage("window", {0, 0}, {200, 200}, list.object.Get());
        Object& content = AddImage("content", {0, 0}, {1000, 1000}, &window);
        content.SetRect({.anchorMin = {0, 1}, .anchorMax = {0, 1}, .pivot = {0, 1}, .sizeDelta = {1000, 1000}});
        return list;
    };
    ScrollList& outer = addList(*canvas, false);
    ScrollList& inner = addList(*outer.Content(), true);
    inner.object->SetPosition({0, 0, 0});

    Touch(TouchPhase::began, {0, 0});
    Touch(TouchPhase::moved, {5, 80});
    CHECK(outer.Position() == doctest::Approx(0.1f));
    CHECK(inner.Position() == 0);
    Touch(TouchPhase::ended, {5, 80});

    outer.SetPosition(0);
    Touch(TouchPhase::began, {0, 0});
    Touch(TouchPhase::moved, {-80, 5});
    CHECK(inner.Position() == doctest::Approx(0.1f));
}
