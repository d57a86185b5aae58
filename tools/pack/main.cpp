#include <climits>
#include <cstdio>
#include <string_view>
#ifdef __GLIBC__
#include <malloc.h>
#endif

#include "engine/audio/Ogg.h"
#include "engine/audio/Synth.h"
#include "engine/core/Log.h"
#include "engine/storage/Files.h"
#include "pack/Pack.h"

static int WriteSound(const char* recipe, const char* to)
{
    const std::optional<std::string> text = engine::Files::Read(recipe);
    if (!text) throw engine::Error("there is no file " + std::string(recipe));
    return engine::Files::Write(to, engine::EncodeOgg(*engine::Synthesise(*text))) ? 0 : 1;
}

// pack FROM TO: turns authored content into the bundles that the game reads.
int main(int count, char** arguments)
{
    if (count != 3) {
        std::fputs(
            "pack FROM TO: turns the sources in FROM into the bundles in TO\n"
            "pack SOUND.txt SOUND.ogg: makes one sound, to listen to it\n",
            stderr);
        return 2;
    }
#ifdef __GLIBC__
    mallopt(M_ARENA_MAX, 2);  // else each thread that packs keeps a heap of its own
    // Fresh memory is slow at its first touch, so the next picture takes what the last one has left.
    mallopt(M_MMAP_MAX, 0);
    mallopt(M_TRIM_THRESHOLD, INT_MAX);
#endif
    try {
        if (std::string_view(arguments[1]).ends_with(".txt")) return WriteSound(arguments[1], arguments[2]);
        const packer::Outcome outcome = packer::Pack(arguments[1], arguments[2]);
        for (const engine::Mistake& mistake : outcome.mistakes)
            std::fprintf(stderr, "%s: %s\n", mistake.source.c_str(), mistake.text.c_str());
        return outcome.mistakes.empty() ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
