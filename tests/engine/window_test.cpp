// What passes between the window and the widgets.
#include <SDL.h>

#include <algorithm>
#include <cstring>

#include "engine/desktop.h"
#include "engine/display/Display.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/Texture.h"
#include "engine/storage/Files.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Slider.h"
#include "engine/ui_world.h"

using namespace engine;

namespace {

// A pixel for each unit of the canvas, 1500 by 750. A busy machine would ease the picture, and so draw it anew.
struct WindowWorld : UiWorld {
    WindowWorld()
    {
        // Without a window the size is certain to be the one asked for, which the pixel positions
        // below rely on.
        REQUIRE(Display::Open({.width = 1500, .height = 750, .b_window = false, .quality = PictureQuality::full}));
    }
    ~WindowWorld()
    {
        Display::Close();
        World::Reset();
    }

    void Send(SDL_Event event)
    {
        // Each event gets its own poll and frame, so a press, a move and a release arrive as three
        // steps. Poll returns false once the game is to quit, so a quit event cannot be sent this
        // way.
        SDL_PushEvent(&event);
        CHECK(Display::Poll());
        Frame();
    }
    void Mouse(Uint32 type, Vec2 position)
    {
        // The canvas has its origin in the middle with y going up, the window in its top left
        // corner with y going down. A place of {-450, 0} becomes x 300, y 375.
        const int x = 750 + int(position.x), y = 375 - int(position.y);
        if (type == SDL_MOUSEMOTION) return Send({.motion = {.type = type, .x = x, .y = y}});
        Send({.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = x, .y = y}});
    }
    void Key(SDL_Keycode key) { Send({.key = {.type = SDL_KEYDOWN, .keysym = {.sym = key}}}); }
    void Write(const char* text)
    {
        SDL_Event event{.text = {.type = SDL_TEXTINPUT}};
        // The event holds the text in a small array of fixed size, so it must be short, counted in
        // bytes with the closing zero; a Chinese character takes three.
        std::strcpy(event.text.text, text);
        Send(event);
    }
};

// A real window, which a hand on the mouse meets.
struct DesktopWorld : UiWorld {
    DesktopWorld() { REQUIRE(Display::Open({.title = "game"})); }
    ~DesktopWorld()
    {
        Display::Close();
        World::Reset();
    }

    void Use(const std::string& commands)
    {
        Desktop::Use(commands);
        CHECK(Display::Poll());
        for (int i = 0; i < 3; ++i) Frame();  // a touch that came and went takes two
    }

    // Members are built before the body of the constructor and destroyed after that of the
    // destructor, so the desktop is there before Open and still there during Close.
    Desktop desktop;  // until the display is closed
};

// Writes down each pause and return in order, so that a single comparison shows missing, doubled
// and swapped calls.
struct Away : Component {
    std::string notes;
    void OnPause(bool b_paused) override { notes += b_paused ? "paused " : "back "; }
};

}  // namespace

TEST_CASE_FIXTURE(WindowWorld, "the mouse drags a slider and a scroll bar, and its wheel moves the list below it")
{
    Slider& slider = AddImage("slider", {-400, 0}, {200, 40}).Add<Slider>();
    slider.b_display = false;
    ScrollBar& bar = AddImage("bar", {400, 0}, {200, 40}).Add<ScrollBar>();
    bar.SetSize(0.5f);
    Object& window = AddImage("window", {0, 0}, {200, 200});
    Object& list = Object::CreateUI("list", canvas.Get());
    window.SetParent(&list);
    const ScrollList& scroll = list.Add<ScrollList>();
    Object& content = Object::CreateUI("content", &window);
    // The content hangs from the top edge of the window. It is 800 high in a window of 200, which
    // leaves 600 to scroll.
    content.SetRect({.anchorMin = {0.5f, 1}, .anchorMax = {0.5f, 1}, .pivot = {0.5f, 1}, .sizeDelta = {200, 800}});
    Frame();

    // Both are 200 wide and are dragged by 80, from 50 left of their middle to 30 right of it.
    for (const float middle : {-400.f, 400.f}) {
        Mouse(SDL_MOUSEBUTTONDOWN, {middle - 50, 0});
        Mouse(SDL_MOUSEMOTION, {middle + 30, 0});
        Mouse(SDL_MOUSEBUTTONUP, {middle + 30, 0});
    }
    // Let go 130 from the left end of 200, which is 0.65.
    CHECK(slider.Value() == doctest::Approx(0.65));
    // The handle takes up half of the 200, so it has 100 to travel, and 80 of these are 0.8.
    CHECK(bar.Value() == doctest::Approx(0.8));

    const auto turnWheel = [&](float lines) {
        Send({.wheel = {.type = SDL_MOUSEWHEEL, .preciseY = lines}});
        return scroll.Position();
    };
    // The wheel event below carries no place, so the mouse has to lie over the list beforehand.
    Mouse(SDL_MOUSEMOTION, {0, 0});
    // Two lines move the content by 120 of its 600, so one line is a tenth of the way.
    CHECK(turnWheel(-2) == doctest::Approx(0.2));

    // One that lies in it and has no further to go leaves the wheel to it.
    Object& inner = AddImage("inner", {0, 0}, {200, 800}, &content);
    // Row and inner window are equally high, so the inner list has nothing to scroll. The outer
    // one goes on from 0.2 to 0.4, and one line back takes it to 0.3.
    AddImage("row", {0, 0}, {200, 800}, &AddImage("inner window", {0, 0}, {200, 800}, &inner));
    inner.Add<ScrollList>();
    Frame();
    CHECK(turnWheel(-2) == doctest::Approx(0.4));
    CHECK(turnWheel(1) == doctest::Approx(0.3));
}

TEST_CASE_FIXTURE(DesktopWorld, "a window fits the screen, and hears the mouse when it comes back to it")
{
    int x = 0, y = 0, width = 0, height = 0;
    SDL_GetWindowPosition(SDL_GL_GetCurrentWindow(), &x, &y);
    SDL_GetWindowSize(SDL_GL_GetCurrentWindow(), &width, &height);
    // The second pair of parentheses is needed, as doctest cannot take an expression with &&
    // apart.
    CHECK((x >= 0 && x + width <= Desktop::width));
    CHECK((y >= 0 && y + height < Desktop::height));

    int clicks = 0;
    AddImage("button", {0, 0}, {400, 400}).Add<Button>().pressed.Add(*canvas, [&] { ++clicks; });
    Frame();
    // The focus goes away (1) and returns with the click.
    Use("mousemove --window %1 480 270 windowfocus 1 windowfocus %1 click 1");
    // The click that brings the focus back must count, and only once.
    CHECK(clicks == 1);

    Use("mousedown 1");
    CHECK(Input::IsHeld());
    // The button is let go while the window is hidden, so the release cannot be relied on to
    // arrive there. The press must end all the same, or the finger would stay down for good.
    Use("windowunmap mouseup 1");
    CHECK_FALSE(Input::IsHeld());
    // Whether the press that was broken off counts as a click is left open here; only the click
    // after the return is measured.
    clicks = 0;
    Use("windowmap --sync windowfocus mousemove --window %1 470 270");
    Use("click 1");
    CHECK(clicks == 1);
}

TEST_CASE_FIXTURE(WindowWorld, "keys write and edit, and the game hears when its window is put away or closed")
{
    InputField& field = AddImage("field", {0, 0}, {300, 60}).Add<InputField>();
    Tap({0, 0});
    // Backspace leaves 坦克, Home and Delete take 坦 away, and Right steps behind 克, where the
    // exclamation mark goes in.
    Write("坦克x");
    Key(SDLK_BACKSPACE);
    Key(SDLK_HOME);
    Key(SDLK_DELETE);
    Key(SDLK_RIGHT);
    Write("!");
    CHECK(field.GetText() == "克!");
    // After a tab comes a password, which would go on in a field that all can read.
    for (const SDL_Keycode end : {SDLK_RETURN, SDLK_TAB}) {
        // Each of the two keys must take the focus away by itself, so the field gets it back in
        // every round.
        field.Focus();
        Key(end);
        CHECK_FALSE(InputField::Focused());
    }

    const Away& away = canvas->Add<Away>();
    Frame();
    for (const Uint8 change : {SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_RESTORED})
        Send({.window = {.type = SDL_WINDOWEVENT, .event = change}});
    // The same news as the two window events above, in the form in which SDL tells it on phones.
    // Each pair must add one pause and one return.
    for (const Uint32 change : {SDL_APP_WILLENTERBACKGROUND, SDL_APP_DIDENTERFOREGROUND}) Send({.type = change});
    CHECK(away.notes == "paused back paused back ");

    // Not by Send, which expects Poll to return true.
    SDL_Event quit{.type = SDL_QUIT};
    SDL_PushEvent(&quit);
    CHECK_FALSE(Display::Poll());
}

TEST_CASE_FIXTURE(UiWorld, "the UI covers the picture to its edges, whatever the size of the window")
{
    // Larger than the canvas at any of the sizes below, so an uncovered edge cannot come from the
    // image itself.
    AddImage("veil", {0, 0}, {9000, 9000});
    for (const auto& [width, height] : {std::pair{700, 650}, {1301, 419}, {1196, 672}}) {
        CAPTURE(width);
        REQUIRE(Display::Open({.width = width, .height = height, .b_window = false}));
        Frame();
        // The least byte of the whole picture is looked at. A single row or column at the edge
        // that the white image does not fill completely would bring it below 255.
        CHECK(std::ranges::min(Display::Picture().pixels) == 255);
        Display::Close();
    }
    // UiWorld only resets the world when it begins, so the veil is taken away here.
    World::Reset();
}

TEST_CASE_FIXTURE(WindowWorld, "a frame can be kept, blurred and shown again")
{
    Object& square = AddImage("square", {0, 0}, {100, 100});
    Frame();
    Display::Draw();
    const AssetRef<Texture> frame = Display::Drawn(), blurred = TemporaryTexture(frame->width, frame->height);
    Material blur;
    blur.shader = std::make_shared<Shader>();
    blur.shader->look = Shader::Look::blur;
    blur.SetFloat("_BlurSize", 10);
    DrawInto(*blurred, *frame, &blur, 1);

    // With the square gone, light in the next picture can only come from the blurred copy.
    square.Destroy();
    Object& shown = Object::CreateUI("shown", canvas.Get());
    shown.SetRect({.sizeDelta = {1500, 750}});
    shown.Add<RawImage>().texture = blurred;
    Frame();
    const std::string file = Files::Where().cache + "/blurred.png";
    // Replaces what an earlier run may have left, so that an old picture cannot pass for the new
    // one.
    Files::Write(file, "");
    REQUIRE(Display::Shot(file));
    const AssetRef<Texture> shot = DecodeTexture(*Files::Read(file));
    // The first of the four bytes of the pixel x to the right of the middle: row 375 of 1500
    // pixels each, column 750 + x.
    const auto lightAt = [&](int x) { return int(shot->pixels[(375 * 1500 + 750 + x) * 4]); };
    CHECK(lightAt(0) > 240);
    // The square ended 50 from the middle. At 55 some of its light must have spread, but less than
    // inside, and at 100 none may be left.
    CHECK((lightAt(55) > 20 && lightAt(55) < 200));
    CHECK(lightAt(100) < 10);
}

TEST_CASE_FIXTURE(WindowWorld, "a picture that stands still is drawn once, until something may have changed it")
{
    const auto texture = std::make_shared<Texture>();
    texture->width = texture->height = 1;
    texture->pixels.assign(4, 200);
    RawImage& picture = Object::CreateUI("picture", canvas.Get()).Add<RawImage>();
    picture.texture = texture;

    // Each entry is a reason to draw again. In every round the first Update must draw and the
    // second, after a frame without a change, must not, so each round also starts from a picture
    // that stands still.
    const std::pair<std::string, std::function<void()>> changes[] = {
        {"nothing was drawn yet", [] {}},
        {"a colour", [&] { picture.colour.a = 0.5f; }},
        {"pixels", [&] { ++texture->version; }},
        {"a texture in the place of another",
         [&] {
             // The new texture is built at the very address of the old one, with the same size,
             // pixels and version. Comparing pointers or versions would not notice that it is
             // another.
             const Texture next = *texture;
             std::destroy_at(texture.get());
             std::construct_at(texture.get(), next);
         }},
        {"a window that was covered",
         [&] { Send({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_EXPOSED}}); }},
        {"its size", [] { SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 1600, 750); }},
        {"a picture taken meanwhile", [] { Display::Draw(); }},
    };
    for (const auto& [what, change] : changes) {
        CAPTURE(what);
        change();
        Frame();
        CHECK(Display::Update());
        Frame();
        CHECK_FALSE(Display::Update());
    }

    // WasDrawn speaks of the time that the last WaitForFrame closed. The loop above drew, so it is
    // true at first; after that comes one Update that draws nothing, and it turns false.
    Display::WaitForFrame();
    CHECK(WasDrawn());
    CHECK_FALSE(Display::Update());
    Display::WaitForFrame();
    CHECK_FALSE(WasDrawn());

    Object::Create("camera").Add<Camera>();  // the world always moves
    for (int i = 0; i < 3; ++i) CHECK(Display::Update());
    Display::WaitForFrame();
    CHECK(WasDrawn());
    // Drawn once for the veil itself. After that the camera behind it, which forced a new picture
    // each time, no longer does so.
    AddImage("veil", {0, 0}, Screen::Size()).Get<Image>()->colour = {0, 0, 0, 0.91f};  // and hardly shows through this
    CHECK(Display::Update());
    CHECK_FALSE(Display::Update());
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 1400, 750);
    for (int i = 0; i < 2; ++i) CHECK(Display::Update());  // what lies behind is laid out anew only after the first
}
