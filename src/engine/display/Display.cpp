/*
 * Opens the window, or an unseen one, with its OpenGL ES context, and turns the collected frames
 * into pictures in it. Every drawing path first fits the render targets to the window, then
 * collects the frame and paints its layers, with the top UI last. `Update` skips a frame that is
 * already shown and keeps the old picture while textures are being uploaded; `Show` swaps the
 * buffers and reports the time taken, which steers the quality of later frames. All of it shares
 * the one `Window` in `open`, which must exist before anything is drawn.
 */
#include "engine/display/Display.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <fstream>
#include <thread>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/display/FrameTargets.h"
#include "engine/display/Rehearsal.h"
#include "engine/display/Sdl.h"
#include "engine/display/Speaker.h"
#include "engine/display/StillPicture.h"
#include "engine/display/SystemEnd.h"
#include "engine/display/UiPainter.h"
#include "engine/display/WorldPainter.h"
#include "engine/drawing/PackedPixels.h"
#include "engine/drawing/Screen.h"
#include "engine/services/Device.h"

namespace engine::Display {

using Time = std::chrono::steady_clock;

namespace {

// Everything that lives as long as the window. Members may still be null while it is being opened,
// and the destructor copes with that.
struct Window {
    ~Window();

    SDL_Window* window = nullptr;
    SDL_GLContext graphics = nullptr;
    bool b_window = false;
    bool b_inBackground = false;
    bool b_forSoftware = false;
    // When set, it overrides the chooser, which goes on measuring frames without effect.
    std::optional<PictureQuality> fixedQuality;
    QualityChooser chooser;
    std::unique_ptr<WorldPainter> world;
    std::unique_ptr<UiPainter> ui;
    Rehearsal rehearsal;
    Time::time_point drawingBegan;

    static constexpr int longestWait = 5;
    int framesWaited = longestWait;  // for the textures of the next picture; the first one comes at once
    bool b_drawn = false;            // in this frame
    // While this equals `FrameCount()`, `DrawLayers` keeps no still of the veiled layers.
    int resizedIn = 0;               // frame

    FrameTargets targets;
    StillPicture still;
};

}  // namespace
static std::unique_ptr<Window> open;
static Statistics lastFrame;

// ---- open and close

static bool Fail(const std::string& what)
{
    // The message is read before the reset, whose own SDL calls could replace it.
    LogError(what + ": " + Sdl().SDL_GetError());
    open.reset();
    return false;
}

static void FollowSize()
{
    int width = 0, height = 0;
    Sdl().SDL_GL_GetDrawableSize(open->window, &width, &height);
    // A window without an area keeps its old targets and screen size.
    if (width <= 0 || height <= 0) return;
    Screen::SetPixels(width, height);
    const PictureQuality quality = open->fixedQuality.value_or(open->chooser.Chosen());
    // Runs before each frame, so the painters are set anew and the still is dropped only when
    // `Fit` reports a change.
    if (!open->targets.Fit({width, height}, quality)) return;

    open->world->SetQuality(quality);
    open->ui->SetQuick(open->b_forSoftware || quality != PictureQuality::full);
    open->resizedIn = FrameCount();
    Refresh();
}

static bool StartVideo(const Settings& settings)
{
    // Hints for the video driver count only if they are set before the subsystem starts.
    if (!settings.b_window) Sdl().SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    Sdl().SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    // Otherwise SDL also makes mouse events out of touches, and the reverse, so that one tap would
    // arrive twice.
    Sdl().SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    Sdl().SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    Sdl().SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that brings the window back counts as well
    if (Sdl().SDL_InitSubSystem(SDL_INIT_VIDEO)) return Fail("there is no screen to draw on");
    // SDL would rather play unseen than not at all.
    const bool b_unseen = Sdl().SDL_GetCurrentVideoDriver() == std::string("offscreen");
    // Whoever names a driver in the environment may have the unseen one even when a window was
    // asked for.
    if (settings.b_window && b_unseen && !getenv("SDL_VIDEODRIVER")) {
        Sdl().SDL_SetError("no window system is running");
        return Fail("there is no screen to draw on");
    }
    if (settings.b_window) HearSystemEnd(settings.lost);
    return true;
}

// Unpacks the icon band by band, then divides each colour by its alpha: 64 at alpha 128 becomes 64
// * 255 / 128 = 127. Alpha 0 divides by 1 instead, and the result is capped at 255.
static void ShowIcon(const Texture& texture)
{
    std::vector<uint8_t> pixels;
    const bool b_sound = UnpackPixels(texture, Detail::full, [&](int, int rows, const uint8_t* band) {
        pixels.insert(pixels.end(), band, band + size_t(rows * texture.width) * 4);
    });
    if (!b_sound) return;
    // Window systems want colours that are not premultiplied.
    for (auto pixel = pixels.begin(); pixel != pixels.end(); pixel += 4)
        for (int i = 0; i < 3; ++i) pixel[i] = uint8_t(std::min(pixel[i] * 255 / std::max<int>(pixel[3], 1), 255));

    // The surface borrows the memory of `pixels`, so the vector must outlive it.
    SDL_Surface* icon = Sdl().SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), texture.width, texture.height, 32,
                                                                 texture.width * 4, SDL_PIXELFORMAT_RGBA32);
    Sdl().SDL_SetWindowIcon(open->window, icon);
    Sdl().SDL_FreeSurface(icon);
}

// With its title bar in the middle of what the system's panels leave of the screen, and no larger than that.
static SDL_Rect PlaceOnScreen(int width, int height)
{
    SDL_Rect room;
    if (Sdl().SDL_GetDisplayUsableBounds(0, &room) || room.w <= 0) return {0, 0, width, height};
    constexpr int borders = 16, titleBar = 48;  // at most; the system tells them once the window is there
    const int roomWide = room.w - borders, roomHigh = room.h - titleBar;
    // One factor for both sides keeps the shape, and the 1 prevents enlarging. For 3840 x 2160 in
    // a usable area of 1936 x 1128, the room is 1920 x 1080, the factor 0.5 and the window 1920 x
    // 1080.
    const float fitting = std::min({1.f, float(roomWide) / float(width), float(roomHigh) / float(height)});
    width = int(std::ceil(float(width) * fitting));  // a narrower picture would get bars
    height = int(float(height) * fitting);
    return {room.x + (roomWide - width) / 2, room.y + (roomHigh - height) / 2, width, height};
}

static bool OpenWindow(const Settings& settings)
{
    // These attributes shape the window's pixel format and its context, so they must be set before
    // either is created.
    Sdl().SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    Sdl().SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    Sdl().SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    for (const SDL_GLattr colour : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE})
        Sdl().SDL_GL_SetAttribute(colour, 8);
    Sdl().SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    const Uint32 flags = SDL_WINDOW_OPENGL | (settings.b_window ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : 0);
    const SDL_Rect place = settings.b_window ? PlaceOnScreen(settings.width, settings.height)
                                             : SDL_Rect{0, 0, settings.width, settings.height};
    open->window = Sdl().SDL_CreateWindow(settings.title.c_str(), place.x, place.y, place.w, place.h, flags);
    if (!open->window) return Fail("no window opens");
    if (settings.icon) ShowIcon(*settings.icon->texture);
    open->graphics = Sdl().SDL_GL_CreateContext(open->window);
    if (!open->graphics) return Fail("the graphics driver does not know OpenGL ES 3");
    // With a window, a swap waits for the screen's refresh; unseen pictures need not wait.
    Sdl().SDL_GL_SetSwapInterval(settings.b_window ? 1 : 0);
    return true;
}

bool Open(const Settings& settings)
{
    // A second call keeps the present window and ignores the new settings.
    if (open) return true;
    open = std::make_unique<Window>();
    open->b_window = settings.b_window;
    open->b_forSoftware = settings.b_forSoftware;
    open->fixedQuality = settings.quality;
    // `Fail` has already closed whatever was opened by then.
    if (!StartVideo(settings) || !OpenWindow(settings)) return false;

    static int sessions = 0;
    // Each opening gets a new number, starting at 1, before the painters are made; the window's
    // destructor sets it back to 0.
    Graphics::session = ++sessions;
    try {
        open->world = std::make_unique<WorldPainter>();
        open->ui = std::make_unique<UiPainter>();
    } catch (const Error& error) {
        return Fail(error.what());
    }
    // Only now, as it passes the quality on to both painters.
    FollowSize();
    if (settings.b_window) {
        Speaker::OpenSoon();
        Device::SetLinkOpener([](const std::string& address) { Sdl().SDL_OpenURL(address.c_str()); });
    }
    return true;
}

// Members are destroyed after this body has run, when the context is already gone. So whatever
// holds graphics objects is emptied by hand first, then the context goes, then the window.
Window::~Window()
{
    // They need the context once more.
    still = {};
    targets = {};
    world.reset();
    ui.reset();
    Graphics::session = 0;
    if (graphics) Sdl().SDL_GL_DeleteContext(graphics);
    if (window) Sdl().SDL_DestroyWindow(window);
    Sdl().SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Close()
{
    Speaker::Close();
    open.reset();
    Screen::SetPixels();
}

void ShowSystemMessage(const std::string& title, const std::string& text)
{
    Sdl().SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}

bool IsOpen() { return bool(open); }
// Only valid while `IsOpen()`.
WorldPainter& World() { return *open->world; }

bool DrawsEachFrame()
{
    if (!open || !open->b_window || open->b_inBackground) return false;
    return !(Sdl().SDL_GetWindowFlags(open->window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED));
}

void SetInBackground(bool b_inBackground) { open->b_inBackground = b_inBackground; }

// Sleeps until the next frame is due and returns the seconds since the previous call woke up,
// which is the real time to hand to the game.
double WaitForFrame()
{
    static Time::time_point last = Time::now(), due = last;
    constexpr int hiddenRate = 20;
    // Reading the flag also clears it, so it tells of one frame only.
    SetWasDrawn(open && std::exchange(open->b_drawn, false));
    // At 50 frames a second the length is 20 ms. Waking at 23 for a frame due at 20 leaves the
    // next one due at 40; if the work lasts until 55, that one is due at 55 and the lost time is
    // dropped.
    const auto length = Time::duration(std::chrono::seconds(1)) / (DrawsEachFrame() ? TargetFrameRate() : hiddenRate);
    // Counted from when the last frame was due, so that oversleeping is made up for; a slow frame is not.
    due = std::max(due + length, Time::now());
    std::this_thread::sleep_until(due);
    const Time::time_point now = Time::now();
    return std::chrono::duration<double>(now - std::exchange(last, now)).count();
}

// ---- drawing

static void DrawWorld(const View& view)
{
    const Graphics::RenderTarget& target = open->targets.Main();
    const Graphics::RenderTarget* background = open->targets.Background();
    // Without a target of its own for backgrounds, or for a view that has none, the world goes
    // straight into the main target.
    if (!background || !view.b_background) return open->world->Draw(view, target);
    open->world->Draw(view, *background);
    // The copy covers the whole target, so its former contents need not be kept.
    target.ForgetAll();
    background->CopyTo(target.frame, 0, 0, target.width, target.height);
}

static void DrawUi(const UiList& list)
{
    open->ui->Prepare(list);
    open->ui->Draw(open->targets.Main());
}

static void DrawLayers(const Frame& frame)
{
    const Graphics::RenderTarget& target = open->targets.Main();
    // A kept picture of the veiled layers replaces drawing them all again; `Paint` still puts the
    // top UI over it.
    if (const auto* veiled = open->still.Veiled(frame)) return Graphics::Copy(*veiled, target);

    open->still.Forget();
    // A first layer with a background is left to cover the old picture itself.
    if (frame.layers.empty() || !frame.layers[0].view.b_background) {
        target.DrawHere();
        glClear(GL_COLOR_BUFFER_BIT);
    }
    for (const Frame::Layer& layer : frame.layers) {
        DrawWorld(layer.view);
        DrawUi(layer.ui);
    }
    DrawUi(frame.veiled);
    const bool b_laidOut = open->resizedIn != FrameCount();  // the layout follows a new size one frame later
    // Copied before `Paint` adds the top UI, which therefore can change while the still is in use.
    if (frame.b_veiled && b_laidOut) open->still.KeepVeiled(frame, open->targets.CopyOfMain());
}

static const Frame& BeginFrame()
{
    // Comes before collecting, so that the frame is gathered with the current screen size.
    FollowSize();
    open->drawingBegan = Time::now();
    return CollectFrame();
}

// False when it was not worth it.
static bool Paint(const Frame& frame, bool b_allTextures = true)
{
    Graphics::BeginFrame(b_allTextures);
    glClearColor(0, 0, 0, 1);
    DrawLayers(frame);
    DrawUi(frame.top);
    open->targets.MergeSamples();
    // Tells the rehearsal whether this frame got by without uploading anything.
    open->rehearsal.Advance(Graphics::count.uploadedBytes == 0);
    lastFrame = {Graphics::count.draws, Graphics::count.triangles, Graphics::textureBytes,
                 Graphics::count.uploadedBytes};
    return Graphics::EndFrame();
}

void Draw()
{
    if (!open) return;
    Refresh();
    // Asks for all textures at once and ignores the result, so the picture does not wait for a
    // later frame.
    Paint(BeginFrame());
}

// The first sight of a page may need several megabytes of textures. Until they are up, the last picture stays, and the
// game goes on behind it.
static bool PaintWhenReady(const Frame& frame)
{
    // The count starts at its limit, so the first picture asks for all textures. After a finished
    // picture it is 0: five tries in a row may fail, and the sixth asks for all.
    if (Paint(frame, open->framesWaited == Window::longestWait)) {
        open->framesWaited = 0;
        return true;
    }
    ++open->framesWaited;
    // `DrawLayers` may just have kept a veiled picture that lacks textures.
    open->still.Forget();
    return false;
}

bool DrawWhenReady()
{
    Refresh();
    return PaintWhenReady(BeginFrame());
}

// ---- the window

void Refresh() { open->still.Forget(); }

// Returns true only when a new picture has reached the window. False means either that nothing
// changed or that textures are still on their way.
bool Update()
{
    const Frame& frame = BeginFrame();
    if (open->still.IsShown(frame)) {
        open->rehearsal.Advance(true);
        return false;
    }
    if (!PaintWhenReady(frame)) return false;
    Show();
    // Noted only after the swap, so an unfinished frame is never taken for the one on show.
    open->still.NoteShown(frame);
    return true;
}

static int RefreshRate()
{
    SDL_DisplayMode mode{};
    // A negative index means that SDL could not tell the display, and the first one is asked. If
    // this call fails too, the rate stays 0 and becomes 60 below.
    Sdl().SDL_GetCurrentDisplayMode(std::max(Sdl().SDL_GetWindowDisplayIndex(open->window), 0), &mode);
    return mode.refresh_rate > 0 ? mode.refresh_rate : 60;
}

void Show()
{
    open->targets.FillWindow();
    // Without a connection to the window system a software driver would never return. This finds out, see SystemEnd.h.
    Sdl().SDL_PumpEvents();
    Sdl().SDL_GL_SwapWindow(open->window);
    open->b_drawn = true;
    // Measured from `BeginFrame` and including the swap, so waiting for the screen's refresh
    // counts as well. `FollowSize` picks up the resulting choice with the next frame.
    open->chooser.AddFrame(std::chrono::duration<double>(Time::now() - open->drawingBegan).count(), RefreshRate());
}

const Statistics& LastFrame() { return lastFrame; }

// Copies the last finished picture, at full pixel size, without drawing anew. If the temporary
// texture has nothing made on the graphics side, it is returned unfilled.
AssetRef<Texture> Drawn()
{
    const Vec2 size = glm::round(Screen::Size() * Screen::PixelsPerUnit());
    const AssetRef<Texture> picture = TemporaryTexture(int(size.x), int(size.y));
    if (const auto* copy =
            static_cast<Graphics::RenderTarget*>(static_cast<Graphics::GpuTexture*>(picture->kept.made.get())))
        open->targets.Finished().CopyTo(copy->frame, 0, 0, copy->width, copy->height, true);
    return picture;
}

// Draws afresh and reads the pixels back. The size is in screen units, so it does not depend on
// how many pixels the window has for each.
Texture Picture()
{
    Draw();

    Texture picture;
    picture.width = int(std::lround(Screen::Size().x));
    picture.height = int(std::lround(Screen::Size().y));
    const Graphics::RenderTarget copy(picture.width, picture.height);
    open->targets.Finished().CopyTo(copy.frame, 0, 0, copy.width, copy.height, true);
    picture.pixels = copy.Read();
    return picture;
}

bool Shot(const std::string& path)
{
    // `Draw` copes without a window, but the copying in `Picture` needs its targets.
    if (!open) {
        LogError("no picture for " + path + ": there is no display");
        return false;
    }
    std::ofstream file(path, std::ios::binary);
    file << EncodePng(Picture());
    // Closing writes out what is still buffered, so the test below also notices a failure at the
    // very end.
    file.close();
    if (!file) LogError("cannot write " + path);
    return bool(file);
}

}  // namespace engine::Display
