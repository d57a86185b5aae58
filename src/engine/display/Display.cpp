#include "engine/display/Display.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>
#include <fstream>
#include <thread>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/display/Speaker.h"
#include "engine/display/UiPainter.h"
#include "engine/display/WorldPainter.h"
#include "engine/drawing/Screen.h"
#include "engine/services/Device.h"

namespace engine::Display {

using Time = std::chrono::steady_clock;

struct Window {
    ~Window();

    SDL_Window* window = nullptr;
    SDL_GLContext graphics = nullptr;
    bool b_window = false;
    int ease = 0;  // 1 with harder shadows, 2 also with rough edges
    int slowFrames = 0;
    std::unique_ptr<WorldPainter> world;
    std::unique_ptr<UiPainter> ui;
    std::unique_ptr<Graphics::Canvas> smooth;  // all is drawn here
    std::unique_ptr<Graphics::Canvas> flat;    // and copied here to be read
};
static std::unique_ptr<Window> open;
static Statistics lastFrame;

// ---- open and close

static bool Fail(const std::string& what)
{
    LogError(what + ": " + SDL_GetError());
    open.reset();
    return false;
}

// The canvas has the window's size without its bars.
static void FitCanvas()
{
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(open->window, &width, &height);
    if (width <= 0 || height <= 0) return;
    Screen::SetPixels(width, height);
    const Vec2 size = glm::min(glm::round(Screen::Size() * Screen::PixelsPerUnit()), Vec2(width, height));
    GLint mostSamples = 0;
    glGetIntegerv(GL_MAX_SAMPLES, &mostSamples);
    const int samples = open->ease < 2 ? std::min(mostSamples, 4) : 0;
    const Graphics::Canvas* now = open->smooth.get();
    if (now && now->width == int(size.x) && now->height == int(size.y) && now->samples == samples) return;

    open->smooth = std::make_unique<Graphics::Canvas>(int(size.x), int(size.y), samples);
    open->flat = std::make_unique<Graphics::Canvas>(int(size.x), int(size.y));
}

bool Open(const Settings& settings)
{
    if (open) return true;
    open = std::make_unique<Window>();
    open->b_window = settings.b_window;

    if (!settings.b_window) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) return Fail("there is no screen to draw on");
    // SDL would rather play unseen than not at all.
    const bool b_unseen = SDL_GetCurrentVideoDriver() == std::string("offscreen");
    if (settings.b_window && b_unseen && !getenv("SDL_VIDEODRIVER")) {
        SDL_SetError("no window system is running");
        return Fail("there is no screen to draw on");
    }

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    const Uint32 flags = SDL_WINDOW_OPENGL | (settings.b_window ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : 0);
    open->window = SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                    settings.width, settings.height, flags);
    if (!open->window) return Fail("no window opens");
    open->graphics = SDL_GL_CreateContext(open->window);
    if (!open->graphics) return Fail("the graphics driver does not know OpenGL ES 3");
    SDL_GL_SetSwapInterval(settings.b_window ? 1 : 0);

    static int sessions = 0;
    Graphics::session = ++sessions;
    try {
        open->world = std::make_unique<WorldPainter>();
        open->ui = std::make_unique<UiPainter>();
    } catch (const Error& error) {
        return Fail(error.what());
    }
    FitCanvas();
    if (settings.b_window) {
        Speaker::Open();
        Device::SetLinkOpener([](const std::string& address) { SDL_OpenURL(address.c_str()); });
    }
    return true;
}

Window::~Window()
{
    smooth.reset();
    flat.reset();
    world.reset();
    ui.reset();
    Graphics::session = 0;
    if (graphics) SDL_GL_DeleteContext(graphics);
    if (window) SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Close()
{
    Speaker::Close();
    open.reset();
}

bool IsOpen() { return bool(open); }
WorldPainter& World() { return *open->world; }
bool HasWindow() { return open && open->b_window; }

double WaitForFrame()
{
    static Time::time_point last = Time::now();
    const auto due = last + std::chrono::duration<double>(1.0 / TargetFrameRate());
    std::this_thread::sleep_until(std::chrono::time_point_cast<Time::duration>(due));
    const Time::time_point now = Time::now();
    return std::chrono::duration<double>(now - std::exchange(last, now)).count();
}

// ---- drawing

static float Milliseconds(Time::time_point since)
{
    return std::chrono::duration<float, std::milli>(Time::now() - since).count();
}

// What this thread has worked, whatever else the machine does.
static double WorkedMilliseconds()
{
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
}

static void DrawUi(const UiList& list)
{
    const double start = WorkedMilliseconds();
    open->ui->Prepare(list);
    lastFrame.milliseconds += float(WorkedMilliseconds() - start);
    open->ui->Draw(*open->smooth);
}

// A slow device gets a simpler picture rather than a jerky game.
static void EaseWhenSlow(float milliseconds)
{
    constexpr float slow = 30;
    constexpr int patience = 40;
    open->slowFrames = milliseconds > slow ? open->slowFrames + 1 : 0;
    if (open->slowFrames < patience || open->ease == 2) return;
    open->slowFrames = 0;
    open->ease++;
    open->world->b_quick = true;
}

// In the middle of the window, with dark bars where its shape is another.
static void ShowInWindow()
{
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(open->window, &width, &height);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    const Graphics::Canvas& from = *open->flat;
    from.CopyTo(0, (width - from.width) / 2, (height - from.height) / 2, from.width, from.height);
    SDL_GL_SwapWindow(open->window);
}

void Draw()
{
    if (!open) return;
    FitCanvas();

    const auto start = Time::now();
    const double startWork = WorkedMilliseconds();
    const Frame frame = CollectFrame();
    lastFrame = {.milliseconds = float(WorkedMilliseconds() - startWork)};
    Graphics::count = {};

    open->smooth->DrawHere();
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    for (const Frame::Layer& layer : frame.layers) {
        open->world->Draw(layer.view, *open->smooth);
        DrawUi(layer.ui);
    }
    DrawUi(frame.top);
    open->smooth->CopyTo(open->flat->frame, 0, 0, open->flat->width, open->flat->height);

    lastFrame.draws = Graphics::count.draws;
    lastFrame.triangles = Graphics::count.triangles;
    if (!open->b_window) return;
    ShowInWindow();
    EaseWhenSlow(Milliseconds(start));
}

const Statistics& LastFrame() { return lastFrame; }

AssetRef<Picture> Drawn()
{
    const Vec2 size = glm::round(Screen::Size() * Screen::PixelsPerUnit());
    const AssetRef<Picture> picture = TemporaryPicture(int(size.x), int(size.y));
    if (const auto* canvas = static_cast<Graphics::Canvas*>(static_cast<Graphics::Texture*>(picture->kept.made.get())))
        open->flat->CopyTo(canvas->frame, 0, 0, canvas->width, canvas->height, true);
    return picture;
}

bool Shot(const std::string& path)
{
    if (!open) {
        LogError("no picture for " + path + ": there is no display");
        return false;
    }
    Draw();

    Picture picture;
    picture.width = int(std::lround(Screen::Size().x));
    picture.height = int(std::lround(Screen::Size().y));
    const Graphics::Canvas canvas(picture.width, picture.height);
    open->flat->CopyTo(canvas.frame, 0, 0, canvas.width, canvas.height, true);
    picture.pixels = canvas.Read();

    std::ofstream file(path, std::ios::binary);
    file << EncodePng(picture);
    file.close();
    if (!file) LogError("cannot write " + path);
    return bool(file);
}

}  // namespace engine::Display
