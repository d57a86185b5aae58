#define DOCTEST_CONFIG_IMPLEMENT_WITH_MAIN
#include <doctest/doctest.h>

#ifdef __SANITIZE_ADDRESS__
// The leak check can't see what a graphics driver still holds once it is unloaded.
extern "C" int dlclose(void*) { return 0; }
#endif
