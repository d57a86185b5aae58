#include "engine/display/Display.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <algorithm>
#include <chrono>
#include <cmath>
#include <fstream>
#include <thread>
#include <tuple>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/display/Rehearsal.h"
#include "engine/display/Sdl.h"
#include "engine/display/Speaker.h"
#include "engine/display/SystemEnd.h"
#include "engine/display/UiPainter.h"
#include "engine/display/WorldPainter.h"
#include "engine/drawing/PackedPixels.h"
#include "engine/drawing/Screen.h"
#include "engine/services/Device.h"

namespace engine::Display {

using Time = std::chrono::steady_clock;

namespace {

struct Window {
    ~Window();

    SDL_Window* window = nullptr;
    SDL_GLContext graphics = nullptr;
    bool b_window = false;
    bool b_inBackground = false;
    bool b_forSoftware = false;
    std::optional<PictureQuality> fixedQuality;
    QualityChooser chooser;
    std::unique_ptr<WorldPainter> world;
    std::unique_ptr<UiPainter> ui;
    Rehearsal rehearsal;
    Time::time_point drawingBegan;

    static constexpr int longestWait = 5;
    int framesWaited = longestWait;  // for the textures of the next picture; the first one comes at once
    bool b_drawn = false;            // in this frame
    bool b_shown = false;            // the window shows this and nothing that moves
    UiList shown;
    // The last of `smooth` and `flat` is the window itself where it can be, which spares a copy of each frame.
    Vec2 fittedTo{0};  // pixels of the window
    PictureQuality fittedFor = PictureQuality::full;
    GLenum format = GL_RGBA8;                  // of the window's pixels
    int64_t shownSinceFit = 0;                 // frames
    std::unique_ptr<Graphics::Canvas> smooth;  // all is drawn here
    std::unique_ptr<Graphics::Canvas> flat;    // and copied here to be read, if that one is multisampled
    std::unique_ptr<Graphics::Canvas> half;    // the 3D picture of a slow device
    std::unique_ptr<Graphics::Canvas> veiled;  // what lay behind a thick veil when that came
    size_t quadsVeiled = 0;

    const Graphics::Canvas& Finished() const { return flat ? *flat : *smooth; }
};

}  // namespace
static std::unique_ptr<Window> open;
static Statistics lastFrame;

// ---- open and close

static bool Fail(const std::string& what)
{
    LogError(what + ": " + Sdl().SDL_GetError());
    open.reset();
    return false;
}

static GLint Ask(GLenum what)
{
    GLint answer = 0;
    glGetIntegerv(what, &answer);
    return answer;
}

// Samples can only be merged into pixels of the same format, and only the driver knows the window's.
static bool CanCopyToWindow(const Graphics::Canvas& canvas)
{
    while (glGetError() != GL_NO_ERROR) continue;
    canvas.CopyTo(0, 0, 0, canvas.width, canvas.height);
    return glGetError() == GL_NO_ERROR;
}

static void MakeCanvases(int width, int height, bool b_bars, PictureQuality quality)
{
    using Graphics::Canvas;
    // First, so that the new ones can have their memory.
    for (auto* old : {&open->smooth, &open->flat, &open->half}) old->reset();
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    const GLenum format = open->format = Ask(GL_ALPHA_BITS) > 0 ? GL_RGBA8 : GL_RGB8;
    auto window = b_bars ? nullptr : std::make_unique<Canvas>(Canvas::OfWindow(), width, height);

    if (quality == PictureQuality::full) {
        open->smooth = std::make_unique<Canvas>(width, height, std::min(Ask(GL_MAX_SAMPLES), 4), format);
        open->flat = window && CanCopyToWindow(*open->smooth)
                         ? std::move(window)
                         : std::make_unique<Canvas>(width, height, Canvas::texture, format);
    } else {
        open->smooth = window ? std::move(window) : std::make_unique<Canvas>(width, height, 0, format);
    }
    if (quality == PictureQuality::half) open->half = std::make_unique<Canvas>((width + 1) / 2, (height + 1) / 2, 0);
}

// The canvas has the window's size without its bars.
static void FitCanvas()
{
    int width = 0, height = 0;
    Sdl().SDL_GL_GetDrawableSize(open->window, &width, &height);
    if (width <= 0 || height <= 0) return;
    Screen::SetPixels(width, height);
    const Vec2 pixels(width, height);
    const PictureQuality quality = open->fixedQuality.value_or(open->chooser.Chosen());
    if (pixels == open->fittedTo && quality == open->fittedFor) return;
    open->fittedTo = pixels;
    open->fittedFor = quality;

    open->world->SetQuality(quality);
    open->ui->SetQuick(open->b_forSoftware || quality != PictureQuality::full);
    const Vec2 size = glm::min(glm::round(Screen::Size() * Screen::PixelsPerUnit()), pixels);
    MakeCanvases(int(size.x), int(size.y), size != pixels, quality);
    open->shownSinceFit = 0;
    Refresh();
}

static bool StartVideo(const Settings& settings)
{
    if (!settings.b_window) Sdl().SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    Sdl().SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    Sdl().SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    Sdl().SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    Sdl().SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that brings the window back counts as well
    if (Sdl().SDL_InitSubSystem(SDL_INIT_VIDEO)) return Fail("there is no screen to draw on");
    // SDL would rather play unseen than not at all.
    const bool b_unseen = Sdl().SDL_GetCurrentVideoDriver() == std::string("offscreen");
    if (settings.b_window && b_unseen && !getenv("SDL_VIDEODRIVER")) {
        Sdl().SDL_SetError("no window system is running");
        return Fail("there is no screen to draw on");
    }
    if (settings.b_window) HearSystemEnd(settings.lost);
    return true;
}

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
    const float fitting = std::min({1.f, float(roomWide) / float(width), float(roomHigh) / float(height)});
    width = int(std::ceil(float(width) * fitting));  // a narrower picture would get bars
    height = int(float(height) * fitting);
    return {room.x + (roomWide - width) / 2, room.y + (roomHigh - height) / 2, width, height};
}

static bool OpenWindow(const Settings& settings)
{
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
    Sdl().SDL_GL_SetSwapInterval(settings.b_window ? 1 : 0);
    return true;
}

bool Open(const Settings& settings)
{
    if (open) return true;
    open = std::make_unique<Window>();
    open->b_window = settings.b_window;
    open->b_forSoftware = settings.b_forSoftware;
    open->fixedQuality = settings.quality;
    if (!StartVideo(settings) || !OpenWindow(settings)) return false;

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
        Speaker::OpenSoon();
        Device::SetLinkOpener([](const std::string& address) { Sdl().SDL_OpenURL(address.c_str()); });
    }
    return true;
}

Window::~Window()
{
    for (auto* canvas : {&smooth, &flat, &half, &veiled}) canvas->reset();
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
WorldPainter& World() { return *open->world; }

bool DrawsEachFrame()
{
    if (!open || !open->b_window || open->b_inBackground) return false;
    return !(Sdl().SDL_GetWindowFlags(open->window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED));
}

void SetInBackground(bool b_inBackground) { open->b_inBackground = b_inBackground; }

double WaitForFrame()
{
    static Time::time_point last = Time::now(), due = last;
    constexpr int hiddenRate = 20;
    SetWasDrawn(open && std::exchange(open->b_drawn, false));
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
    const Graphics::Canvas& canvas = *open->smooth;
    if (!open->half || !view.b_background) return open->world->Draw(view, canvas);
    open->world->Draw(view, *open->half);
    canvas.ForgetAll();
    open->half->CopyTo(canvas.frame, 0, 0, canvas.width, canvas.height);
}

static void DrawUi(const UiList& list)
{
    open->ui->Prepare(list);
    open->ui->Draw(*open->smooth);
}

// Another number means that a panel has come or gone.
static bool HasVeiled(const Frame& frame)
{
    return frame.b_veiled && open->veiled && open->quadsVeiled == frame.veiled.quads.size();
}

static void DrawLayers(const Frame& frame)
{
    const Graphics::Canvas& canvas = *open->smooth;
    if (HasVeiled(frame)) return Graphics::Copy(*open->veiled, canvas);

    if (frame.layers.empty() || !frame.layers[0].view.b_background) {
        canvas.DrawHere();
        glClear(GL_COLOR_BUFFER_BIT);
    }
    for (const Frame::Layer& layer : frame.layers) {
        DrawWorld(layer.view);
        DrawUi(layer.ui);
    }
    DrawUi(frame.veiled);
    open->veiled.reset();
    if (!frame.b_veiled || open->shownSinceFit == 0) return;  // the layout follows a new size one frame later
    open->quadsVeiled = frame.veiled.quads.size();
    open->veiled =
        std::make_unique<Graphics::Canvas>(canvas.width, canvas.height, Graphics::Canvas::texture, open->format);
    canvas.CopyTo(open->veiled->frame, 0, 0, canvas.width, canvas.height);
}

static const Frame& BeginFrame()
{
    FitCanvas();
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
    if (open->flat) {
        open->smooth->CopyTo(open->flat->frame, 0, 0, open->flat->width, open->flat->height);
        open->smooth->ForgetAll();
    }
    open->rehearsal.Advance(Graphics::count.uploadedBytes == 0);
    lastFrame = {Graphics::count.draws, Graphics::count.triangles, Graphics::textureBytes,
                 Graphics::count.uploadedBytes};
    return Graphics::EndFrame();
}

void Draw()
{
    if (!open) return;
    Refresh();
    Paint(BeginFrame());
}

// The first sight of a page may need several megabytes of textures. Until they are up, the last picture stays, and the
// game goes on behind it.
static bool PaintWhenReady(const Frame& frame)
{
    if (Paint(frame, open->framesWaited == Window::longestWait)) {
        open->framesWaited = 0;
        return true;
    }
    ++open->framesWaited;
    open->veiled.reset();
    return false;
}

bool DrawWhenReady()
{
    Refresh();
    return PaintWhenReady(BeginFrame());
}

// ---- the window

void Refresh()
{
    open->b_shown = false;
    open->veiled.reset();
}

static bool AreEqual(const UiQuad& a, const UiQuad& b)
{
    const auto rest = [](const UiQuad& quad) {
        return std::tie(quad.colour, quad.texture, quad.look, quad.clip, quad.b_bright);
    };
    return std::ranges::equal(a.corners, b.corners) && std::ranges::equal(a.uvs, b.uvs) && rest(a) == rest(b);
}

// A texture may have changed, or have taken the place of one that is gone.
static bool IsShown(const UiList& list)
{
    const UiList& shown = open->shown;
    return list.clips == shown.clips && std::ranges::equal(list.quads, shown.quads, AreEqual) &&
           std::ranges::all_of(list.quads,
                               [](const UiQuad& quad) { return !quad.texture || Graphics::IsUploaded(*quad.texture); });
}

// What cameras see always moves.
static bool StandsStill(const Frame& frame)
{
    if (frame.b_veiled) return HasVeiled(frame);
    return std::ranges::all_of(
        frame.layers, [](const Frame::Layer& layer) { return layer.view.IsEmpty() && layer.ui.quads.empty(); });
}

bool Update()
{
    const Frame& frame = BeginFrame();
    if (open->b_shown && StandsStill(frame) && IsShown(frame.top)) {
        open->rehearsal.Advance(true);
        return false;
    }
    if (!PaintWhenReady(frame)) return false;
    Show();
    open->b_shown = StandsStill(frame);
    if (open->b_shown) open->shown = frame.top;
    return true;
}

// A software driver keeps the window's pixels and the canvases on the heap, where those of each old size leave holes.
// It lets go of them a frame or two after a resize.
static void CloseHoles()
{
#ifdef __GLIBC__
    if (open->shownSinceFit == 10) malloc_trim(0);
#endif
}

static int RefreshRate()
{
    SDL_DisplayMode mode{};
    Sdl().SDL_GetCurrentDisplayMode(std::max(Sdl().SDL_GetWindowDisplayIndex(open->window), 0), &mode);
    return mode.refresh_rate > 0 ? mode.refresh_rate : 60;
}

void Show()
{
    // In the middle of the window, with dark bars where its shape is another.
    if (const Graphics::Canvas& from = open->Finished(); from.frame != 0) {
        const glm::ivec2 corner = (glm::ivec2(open->fittedTo) - glm::ivec2(from.width, from.height)) / 2;
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glClear(GL_COLOR_BUFFER_BIT);
        from.CopyTo(0, corner.x, corner.y, from.width, from.height);
    }
    // Without a connection to the window system a software driver would never return. This finds out, see SystemEnd.h.
    Sdl().SDL_PumpEvents();
    Sdl().SDL_GL_SwapWindow(open->window);
    open->b_drawn = true;
    open->chooser.AddFrame(std::chrono::duration<double>(Time::now() - open->drawingBegan).count(), RefreshRate());
    ++open->shownSinceFit;
    CloseHoles();
}

const Statistics& LastFrame() { return lastFrame; }

AssetRef<Texture> Drawn()
{
    const Vec2 size = glm::round(Screen::Size() * Screen::PixelsPerUnit());
    const AssetRef<Texture> picture = TemporaryTexture(int(size.x), int(size.y));
    if (const auto* canvas =
            static_cast<Graphics::Canvas*>(static_cast<Graphics::GpuTexture*>(picture->kept.made.get())))
        open->Finished().CopyTo(canvas->frame, 0, 0, canvas->width, canvas->height, true);
    return picture;
}

Texture Picture()
{
    Draw();

    Texture picture;
    picture.width = int(std::lround(Screen::Size().x));
    picture.height = int(std::lround(Screen::Size().y));
    const Graphics::Canvas canvas(picture.width, picture.height);
    open->Finished().CopyTo(canvas.frame, 0, 0, canvas.width, canvas.height, true);
    picture.pixels = canvas.Read();
    return picture;
}

bool Shot(const std::string& path)
{
    if (!open) {
        LogError("no picture for " + path + ": there is no display");
        return false;
    }
    std::ofstream file(path, std::ios::binary);
    file << EncodePng(Picture());
    file.close();
    if (!file) LogError("cannot write " + path);
    return bool(file);
}

}  // namespace engine::Display
