/*
 * Opens a shared library and looks up its functions, turning each failure into an Error with the
 * loader's own message.
 */
#include "engine/core/LateLibrary.h"

#include <dlfcn.h>

#include "engine/core/Log.h"

namespace engine {

LateLibrary::LateLibrary(const char* file) : handle(dlopen(file, RTLD_LAZY))
{
    if (!handle) throw Error(dlerror());
}

void* LateLibrary::Find(const char* function) const
{
    void* found = dlsym(handle, function);
    if (!found) throw Error(dlerror());
    return found;
}

}  // namespace engine
