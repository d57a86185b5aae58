/*
 * Measures what a frame costs the main thread while the graphics driver is kept from the heavy
 * work. The GL functions defined here take precedence over the library's and pass calls on only
 * while b_driverRests is false. The replaced operator new counts allocations for each thread. A
 * Meter opens the display with the driver awake, then lets it rest and hooks itself into
 * engine::Driver, so that frames played by scripts pass through Measure. The flag and the hook are
 * shared by the whole process, so only one Meter may live at a time.
 */
#include "Meter.h"

#include <GLES3/gl3.h>
#include <dlfcn.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "ProcessorTime.h"
#include "engine/display/Display.h"
#include "engine/drive/Driver.h"

// ---- these take the place of the libraries' own in this program

static bool b_driverRests = false;

// RTLD_NEXT finds the library's function behind this one of the same name; a plain call to the
// name would recurse. The lookup happens once, at the first call, even if the driver rests then.
#define UNLESS_RESTING(name, parameters, ...)                                                \
    extern "C" void name parameters                                                          \
    {                                                                                        \
        static const auto real = reinterpret_cast<decltype(&name)>(dlsym(RTLD_NEXT, #name)); \
        if (!b_driverRests) real(__VA_ARGS__);                                               \
    }

// Storage and uploads rest together: a glTexSubImage2D that went through after a skipped
// glTexStorage2D would meet a texture without storage.
UNLESS_RESTING(glClear, (GLbitfield a), a)
UNLESS_RESTING(glGenerateMipmap, (GLenum a), a)
UNLESS_RESTING(glDrawArrays, (GLenum a, GLint b, GLsizei c), a, b, c)
UNLESS_RESTING(glBufferData, (GLenum a, GLsizeiptr b, const void* c, GLenum d), a, b, c, d)
UNLESS_RESTING(glDrawElementsInstanced, (GLenum a, GLsizei b, GLenum c, const void* d, GLsizei e), a, b, c, d, e)
UNLESS_RESTING(glTexStorage2D, (GLenum a, GLsizei b, GLenum c, GLsizei d, GLsizei e), a, b, c, d, e)
UNLESS_RESTING(glTexImage2D,
               (GLenum a, GLint b, GLint c, GLsizei d, GLsizei e, GLint f, GLenum g, GLenum h, const void* i), a, b, c,
               d, e, f, g, h, i)
UNLESS_RESTING(glTexSubImage2D,
               (GLenum a, GLint b, GLint c, GLint d, GLsizei e, GLsizei f, GLenum g, GLenum h, const void* i), a, b, c,
               d, e, f, g, h, i)
UNLESS_RESTING(glBlitFramebuffer,
               (GLint a, GLint b, GLint c, GLint d, GLint e, GLint f, GLint g, GLint h, GLbitfield i, GLenum j), a, b,
               c, d, e, f, g, h, i, j)

static thread_local size_t allocationCount = 0;

// The standard library's new[] and nothrow forms end up here too, so containers and strings count.
[[gnu::noinline]] void* operator new(size_t size)
{
    ++allocationCount;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

// ---- frames

bool Meter::IsOnPhone() { return std::getenv("ON_PHONE"); }

Meter::Meter()
{
    const double start = ProcessorTime();
    const int width = IsOnPhone() ? 2400 : 1334, height = IsOnPhone() ? 1080 : 750;
    // A failure throws before the flag and the hook are set, so nothing has to be undone.
    if (!engine::Display::Open({.width = width, .height = height, .b_window = false}))
        throw std::runtime_error("there is no graphics driver");
    openingSeconds = ProcessorTime() - start;
    b_driverRests = true;
    engine::Driver::aroundFrame = [this](const std::function<void()>& frame) { Measure(frame); };
}

Meter::~Meter()
{
    // The hook holds a pointer to this Meter and must not outlive it. The driver wakes before
    // Close, so that the calls made there reach it.
    engine::Driver::aroundFrame = nullptr;
    b_driverRests = false;
    engine::Display::Close();
}

void Meter::Measure(const std::function<void()>& frame)
{
    const size_t before = allocationCount;
    const double began = ProcessorTime(CLOCK_MONOTONIC), start = ProcessorTime();
    frame();
    engine::Display::DrawWhenReady();  // as for a window
    const double end = ProcessorTime();
    // The difference is taken before push_back can grow the vector, so the notes of a frame do not
    // count towards it.
    allocations.push_back(double(allocationCount - before));
    milliseconds.push_back((end - start) * 1000);
    mostTextureBytes = std::max(mostTextureBytes, double(engine::Display::LastFrame().textureBytes));
    uploadedBytes.push_back(double(engine::Display::LastFrame().uploadedBytes));

    // Read once in a process. With SLOW_FRAMES=8, a frame of 8.5 ms is printed with its wall-clock
    // start and end; its number counts from the last Forget.
    static const char* const slow = std::getenv("SLOW_FRAMES");
    if (slow && milliseconds.back() > std::strtod(slow, nullptr))
        std::fprintf(stderr, "frame %zu: %.2f ms, %.6f,%.6f\n", milliseconds.size(), milliseconds.back(), began,
                     ProcessorTime(CLOCK_MONOTONIC));
}

double Median(std::vector<double> values)
{
    std::ranges::sort(values);
    // For an even count this is the upper of the middle two: 1, 2, 3, 4 gives 3. An empty list
    // throws, which Report turns into a skipped benchmark.
    return values.at(values.size() / 2);
}

void Report(benchmark::State& state, const char* unit, const std::function<double()>& measure)
{
    try {
        // Each iteration overwrites the value, so the last one is what remains.
        for (auto _ : state) state.counters["value"] = measure();
        state.SetLabel(unit);
    } catch (const std::exception& error) {
        state.SkipWithError(error.what());
    }
}
