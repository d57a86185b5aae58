/*
 * Runs the program that the first word names and turns its result into the exit code: 0 for
 * success, 1 when it returns false, 2 for an exception or an unknown word.
 */
#include <cstdio>
#include <string>

#include "balancing/Options.h"

using namespace balancing;

int main(int count, char** arguments)
{
    const std::string word = count > 1 ? arguments[1] : "";
    for (const Program* program : {&stages, &days, &slips}) {
        if (word != program->word) continue;
        try {
            return program->run({{arguments + 2, arguments + count}, program->options}) ? 0 : 1;
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n\n%s", error.what(), program->usage);
            return 2;
        }
    }
    for (const Program* program : {&stages, &days, &slips}) std::fputs(program->usage, stdout);
    return word == "--help" ? 0 : 2;
}
