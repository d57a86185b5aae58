/*
 * Poll empties SDL's event queue and turns what it finds into calls of Input and World, in the
 * units and numbering that these use. Window and mouse positions become shares of the window first
 * and then go through ToScreen, as finger positions do directly. The mouse is fed as one more
 * finger, and b_mouseDown remembers whether that finger is down, so that presses which SDL
 * swallowed can be made up for. Before the queue is read, Poll also brings the speaker, the screen
 * saver and text input up to date.
 */
#include <algorithm>
#include <vector>

#include "engine/core/World.h"
#include "engine/display/Display.h"
#include "engine/display/Sdl.h"
#include "engine/display/Speaker.h"
#include "engine/drawing/Screen.h"
#include "engine/services/Device.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"

namespace engine::Display {

// The position on the screen, from shares of the window counted from its upper left.
static Vec2 ToScreen(Vec2 share)
{
    // The drawable's size is in pixels, as PixelsPerUnit needs it. The result counts from the
    // middle with y up: at 1334 x 750 pixels and one pixel per unit, the share (0.75, 0.25) gives
    // (333.5, 187.5).
    int width = 0, height = 0;
    Sdl().SDL_GL_GetDrawableSize(Sdl().SDL_GL_GetCurrentWindow(), &width, &height);
    return Vec2((share.x - 0.5f) * float(width), (0.5f - share.y) * float(height)) / Screen::PixelsPerUnit();
}

static Vec2 MousePosition(int x, int y)
{
    // Mouse events count in window coordinates, which on a dense screen are not pixels, so they
    // are divided by the window's size and not by the drawable's.
    int width = 1, height = 1;
    Sdl().SDL_GetWindowSize(Sdl().SDL_GL_GetCurrentWindow(), &width, &height);
    return ToScreen(Vec2(x, y) / Vec2(width, height));
}

// Fingers count from 1; the mouse is 0.
static void FeedFinger(const SDL_TouchFingerEvent& finger, TouchPhase phase)
{
    // A finger keeps its slot until it lifts; -1 marks a free one. With fingers 1 and 2 down,
    // lifting the first frees slot 0, and the next to touch becomes 1 while the other stays 2.
    static std::vector<SDL_FingerID> down;
    auto found = std::ranges::find(down, finger.fingerId);
    if (found == down.end()) found = std::ranges::find(down, -1);
    // The returned iterator is needed, as growing the vector invalidates the old one.
    if (found == down.end()) found = down.insert(found, -1);
    *found = phase == TouchPhase::ended ? -1 : finger.fingerId;
    // Slots are freed but not erased, so the number still holds for a finger that has just lifted.
    Input::Feed(int(found - down.begin()) + 1, phase, ToScreen({finger.x, finger.y}));
}

static bool b_mouseDown = false;

// A hidden window does not hear that the button was released. SDL takes it for held from then on, and so swallows the
// next press: that shows in what follows.
static bool MissedPress(const SDL_Event& event)
{
    if (b_mouseDown) return false;
    if (event.type == SDL_MOUSEBUTTONUP) return true;
    // SDL's own button state can be stale here, so the system must confirm that the button is
    // really held.
    return event.type == SDL_MOUSEMOTION && (event.motion.state & SDL_BUTTON_LMASK) &&
           (Sdl().SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK);
}

static void TouchWithMouse(TouchPhase phase, Vec2 position)
{
    b_mouseDown = phase != TouchPhase::ended;
    Input::Feed(0, phase, position);
}

static void FeedMouse(const SDL_Event& event)
{
    // Some window managers leave a dragging mouse to a window that they have hidden.
    if (Sdl().SDL_GetWindowFlags(Sdl().SDL_GL_GetCurrentWindow()) & SDL_WINDOW_MINIMIZED) return;
    // Has to come before the button test, since a wheel event has no button field to read.
    if (event.type == SDL_MOUSEWHEEL) return Input::FeedWheel(event.wheel.preciseY);
    const bool b_moved = event.type == SDL_MOUSEMOTION;
    if (!b_moved && event.button.button != SDL_BUTTON_LEFT) return;

    const Vec2 position =
        b_moved ? MousePosition(event.motion.x, event.motion.y) : MousePosition(event.button.x, event.button.y);
    // A missed press is made up for before the event itself is passed on, so a lone release still
    // arrives as a whole touch: began, then ended at the same place.
    if (event.type == SDL_MOUSEBUTTONDOWN || MissedPress(event)) TouchWithMouse(TouchPhase::began, position);
    if (b_moved) b_mouseDown ? TouchWithMouse(TouchPhase::moved, position) : Input::FeedHover(position);
    if (event.type == SDL_MOUSEBUTTONUP) TouchWithMouse(TouchPhase::ended, position);
}

static void SetAway(bool b_away)
{
    if (b_away) {
        // The release may go unheard from here on. Left true, this would keep MissedPress from
        // noticing the next swallowed press.
        b_mouseDown = false;
        Input::EndTouches();
    }
    World::TellPause(b_away);
}

static void FeedKey(SDL_Keycode key)
{
    // SDL sends a held key as repeated key-down events, and each is passed on, so holding
    // backspace goes on erasing.
    struct {
        SDL_Keycode key;
        TextKey meaning;
    } static constexpr keys[] = {
        {SDLK_BACKSPACE, TextKey::erase}, {SDLK_DELETE, TextKey::eraseNext}, {SDLK_LEFT, TextKey::left},
        {SDLK_RIGHT, TextKey::right},     {SDLK_HOME, TextKey::first},       {SDLK_END, TextKey::last},
        {SDLK_RETURN, TextKey::enter},    {SDLK_KP_ENTER, TextKey::enter},   {SDLK_ESCAPE, TextKey::leave},
        {SDLK_AC_BACK, TextKey::leave},   {SDLK_TAB, TextKey::leave},
    };
    for (const auto& entry : keys)
        if (entry.key == key) Input::FeedKey(entry.meaning);
}

// Typing, and the keyboard of a phone, are on while a field is being written in. What Chinese is put
// together from appears beside that field.
static void FollowWriting()
{
    const Ref<InputField> field = InputField::Focused();
    if (bool(field) != bool(Sdl().SDL_IsTextInputActive()))
        field ? Sdl().SDL_StartTextInput() : Sdl().SDL_StopTextInput();
    if (!field) return;

    int width = 0, height = 0;
    Sdl().SDL_GetWindowSize(Sdl().SDL_GL_GetCurrentWindow(), &width, &height);
    const Vec2 pointsPerUnit = Vec2(width, height) / Screen::Size();
    // The field's upper left corner, counted from the screen's upper left with y down. On a screen
    // of 1334 x 750, a field of 200 x 50 centred at (0, 100) has it at (567, 250).
    const Vec2 corner = (CentreOnScreen(*field->object) * Vec2(1, -1) + (Screen::Size() - field->object->Size()) / 2.f);
    const Vec2 at = corner * pointsPerUnit, size = field->object->Size() * pointsPerUnit;
    const SDL_Rect area{int(at.x), int(at.y), int(size.x), int(size.y)};
    Sdl().SDL_SetTextInputRect(&area);
}

static void FeedWindow(const SDL_WindowEvent& window)
{
    switch (window.event) {
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            return World::TellFocus(true);
        case SDL_WINDOWEVENT_FOCUS_LOST:
            return World::TellFocus(false);
        case SDL_WINDOWEVENT_MINIMIZED:
            return SetAway(true);
        case SDL_WINDOWEVENT_RESTORED:
            return SetAway(false);
        default:
            return;
    }
}

bool Poll()
{
    // True, so that a loop which runs without a display goes on.
    if (!IsOpen()) return true;
    Speaker::Update();
    Device::Screen().b_neverSleeps ? Sdl().SDL_DisableScreenSaver() : Sdl().SDL_EnableScreenSaver();
    // Before the queue is read, so that typing is already on or off for the field that has the
    // focus now.
    FollowWriting();

    bool b_stays = true;
    for (SDL_Event event; Sdl().SDL_PollEvent(&event);) {
        switch (event.type) {
            case SDL_QUIT:
                // The loop still runs on, so events queued behind this one are delivered too.
                b_stays = false;
                break;
            case SDL_WINDOWEVENT:
                Refresh();  // it may have been covered
                FeedWindow(event.window);
                break;
            case SDL_FINGERDOWN:
                FeedFinger(event.tfinger, TouchPhase::began);
                break;
            case SDL_FINGERMOTION:
                FeedFinger(event.tfinger, TouchPhase::moved);
                break;
            case SDL_FINGERUP:
                FeedFinger(event.tfinger, TouchPhase::ended);
                break;
            case SDL_MOUSEWHEEL:
            case SDL_MOUSEMOTION:
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                FeedMouse(event);
                break;
            case SDL_KEYDOWN:
                FeedKey(event.key.keysym.sym);
                break;
            case SDL_TEXTINPUT:
                Input::FeedText(event.text.text);
                break;
            case SDL_TEXTEDITING:
                Input::FeedComposing(event.edit.text);
                break;
            case SDL_APP_WILLENTERBACKGROUND:
                // Set before the pause is told, so DrawsEachFrame already answers false to whoever
                // hears of it. On the way back, drawing is likewise allowed again before the pause
                // ends.
                SetInBackground(true);
                SetAway(true);
                break;
            case SDL_APP_DIDENTERFOREGROUND:
                Refresh();
                SetInBackground(false);
                SetAway(false);
                break;
        }
    }
    return b_stays;
}

}  // namespace engine::Display
