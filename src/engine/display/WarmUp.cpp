#include "engine/display/WarmUp.h"

#include <filesystem>
#include <fstream>
#include <future>

#ifdef __GLIBC__
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>
#endif

#include "engine/assets/Resources.h"
#include "engine/display/Glyphs.h"
#include "engine/display/Sdl.h"

namespace engine::WarmUp {

constexpr size_t heapOfTheStart = 8 << 20, heapOfAScene = 16 << 20, heapOfAPanel = 4 << 20;

static bool b_enabled = false;

#ifdef __GLIBC__
constexpr uintptr_t largePage = 2 << 20;

// Where the system has them.
static void UseLargePages(void* block, size_t size)
{
    const uintptr_t first = (uintptr_t(block) + largePage - 1) / largePage * largePage;
    const uintptr_t end = (uintptr_t(block) + size) / largePage * largePage;
    if (first < end) madvise(reinterpret_cast<void*>(first), end - first, MADV_HUGEPAGE);
}
#endif

void Enable()
{
    b_enabled = true;
#ifdef __GLIBC__
    // The blocks have to come from the heap, and to stay there when they are freed.
    mallopt(M_MMAP_THRESHOLD, 2 * heapOfAScene);
    mallopt(M_TRIM_THRESHOLD, 4 * heapOfAScene);

    // The start has no time for another thread to get ahead.
    void* volatile block = malloc(heapOfTheStart + largePage);
    UseLargePages(block, heapOfTheStart + largePage);
    free(block);
#endif
}

void ForWindow()
{
    static const std::future<void> work = std::async(std::launch::async, [] {
        Sdl();
        OpenLargeFonts();
    });
}

// A block for which this thread's heap had to grow; null when it had that much free.
static void* FreshBlock([[maybe_unused]] size_t size)
{
#ifdef __GLIBC__
    const void* end = sbrk(0);
    void* volatile block = malloc(size);
    if (sbrk(0) != end) {
        UseLargePages(block, size);
        return block;
    }
    free(block);
#endif
    return nullptr;
}

static void TouchAndFree(void* block, size_t size)
{
    constexpr size_t smallestPage = 4096;
    for (size_t at = 0; block && at < size; at += smallestPage) static_cast<volatile char*>(block)[at] = 0;
    std::free(block);
}

static void ReadThrough(const std::string& folder)
{
    char part[1 << 16];
    std::error_code missing;
    for (const auto& entry : std::filesystem::directory_iterator(folder, missing))
        for (std::ifstream file(entry.path(), std::ios::binary); file.read(part, sizeof part);) continue;
}

void Advance()
{
    constexpr int firstFrame = 10;  // until then the start needs the machine
    static int frames = 0;
    static std::future<void> work;
    if (!b_enabled || (frames < firstFrame && ++frames < firstFrame)) return;

    if (!work.valid()) {
        work = std::async(std::launch::async, [block = FreshBlock(heapOfAScene), folders = Resources::Folders()] {
            TouchAndFree(block, heapOfAScene);
            for (const std::string& folder : folders) ReadThrough(folder);
            OpenLargeFonts();
        });
    } else if (work.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
        if (void* block = FreshBlock(heapOfAPanel))
            work = std::async(std::launch::async, TouchAndFree, block, heapOfAPanel);
    }
}

}  // namespace engine::WarmUp
