#include <cstdio>

#include "pack/Pack.h"

// pack FROM TO: turns authored content into the bundles that the game reads.
int main(int count, char** arguments)
{
    if (count != 3) {
        std::fputs("pack FROM TO: turns the sources in FROM into the bundles in TO\n", stderr);
        return 2;
    }
    try {
        const packer::Outcome outcome = packer::Pack(arguments[1], arguments[2]);
        for (const engine::Mistake& mistake : outcome.mistakes)
            std::fprintf(stderr, "%s: %s\n", mistake.source.c_str(), mistake.text.c_str());
        return outcome.mistakes.empty() ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
