/*
 * Gives the engine SDL's functions as members of one object, which stands for the shared library,
 * so that callers write `Sdl().SDL_GetError()`. The header of SDL supplies the types and
 * constants, while the functions are reached through the members. A function that is not listed in
 * the struct can't be called this way, so a new use of SDL begins with a line there.
 */
#pragma once
#include <SDL.h>

#include "engine/core/LateLibrary.h"

namespace engine {

// It brings fifty other libraries along. Another thread loads them while the game is built: see WarmUp.h.
struct SdlLibrary : LateLibrary {
    SdlLibrary() : LateLibrary("libSDL2-2.0.so.0") {}
    LATE_FUNCTION(SDL_AllocRW);
    LATE_FUNCTION(SDL_AudioStreamAvailable);
    LATE_FUNCTION(SDL_AudioStreamFlush);
    LATE_FUNCTION(SDL_AudioStreamGet);
    LATE_FUNCTION(SDL_AudioStreamPut);
    LATE_FUNCTION(SDL_ConvertSurfaceFormat);
    LATE_FUNCTION(SDL_CreateRGBSurfaceWithFormatFrom);
    LATE_FUNCTION(SDL_CreateWindow);
    LATE_FUNCTION(SDL_DestroyWindow);
    LATE_FUNCTION(SDL_DisableScreenSaver);
    LATE_FUNCTION(SDL_EnableScreenSaver);
    LATE_FUNCTION(SDL_FreeAudioStream);
    LATE_FUNCTION(SDL_FreeRW);
    LATE_FUNCTION(SDL_FreeSurface);
    LATE_FUNCTION(SDL_GL_CreateContext);
    LATE_FUNCTION(SDL_GL_DeleteContext);
    LATE_FUNCTION(SDL_GL_GetCurrentWindow);
    LATE_FUNCTION(SDL_GL_GetDrawableSize);
    LATE_FUNCTION(SDL_GL_SetAttribute);
    LATE_FUNCTION(SDL_GL_SetSwapInterval);
    LATE_FUNCTION(SDL_GL_SwapWindow);
    LATE_FUNCTION(SDL_GetCurrentDisplayMode);
    LATE_FUNCTION(SDL_GetCurrentVideoDriver);
    LATE_FUNCTION(SDL_GetDisplayUsableBounds);
    LATE_FUNCTION(SDL_GetError);
    LATE_FUNCTION(SDL_GetGlobalMouseState);
    LATE_FUNCTION(SDL_GetWindowDisplayIndex);
    LATE_FUNCTION(SDL_GetWindowFlags);
    LATE_FUNCTION(SDL_GetWindowSize);
    LATE_FUNCTION(SDL_InitSubSystem);
    LATE_FUNCTION(SDL_IsTextInputActive);
    LATE_FUNCTION(SDL_NewAudioStream);
    LATE_FUNCTION(SDL_OpenURL);
    LATE_FUNCTION(SDL_PollEvent);
    LATE_FUNCTION(SDL_PumpEvents);
    LATE_FUNCTION(SDL_QuitSubSystem);
    LATE_FUNCTION(SDL_RWFromConstMem);
    LATE_FUNCTION(SDL_SetError);
    LATE_FUNCTION(SDL_SetHint);
    LATE_FUNCTION(SDL_SetTextInputRect);
    LATE_FUNCTION(SDL_SetWindowIcon);
    LATE_FUNCTION(SDL_ShowSimpleMessageBox);
    LATE_FUNCTION(SDL_StartTextInput);
    LATE_FUNCTION(SDL_StopTextInput);
};
// The object is a static inside the function, so the first call makes it. If two threads come at
// once, one makes it and the other waits, and both get the same object.
const SdlLibrary& Sdl();

}  // namespace engine
