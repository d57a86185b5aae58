/*
 * Makes the one `SdlLibrary` when `Sdl()` is first called.
 */
#include "engine/display/Sdl.h"

namespace engine {

const SdlLibrary& Sdl()
{
    static const SdlLibrary library;
    return library;
}

}  // namespace engine
