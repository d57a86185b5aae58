#pragma once
#include <string>
#include <vector>

namespace engine {
class Texture;
}

// Whether the texts on the screen can be read at arm's length. What grows and fades while it is shown, and so lies
// below an object with the tag "Fleeting", is not measured.
namespace engine::Legibility {

constexpr float leastSize = 22;        // canvas units, as drawn: after shrinking and scaling
constexpr float leastSizeInMark = 18;  // on or below an object with the tag "SmallMark"
constexpr float leastContrast = 4.5f;

struct Flaw {
    std::string path;  // of the object
    std::string what;  // with the number that was measured
    std::string text;
};

// Texts that are too small, do not fit their rectangle, or show a term's key, and notes over all. Needs no display, and
// so includes what lies under other panels or beyond the end of a list.
std::vector<Flaw> OfLayout();

// Texts that are too like their ground, or like their outline if they have one. `seen` is what the screen shows now;
// two more frames are drawn. What is covered, veiled, faded or part of a disabled button is left out.
std::vector<Flaw> OfContrast(const Texture& seen);

}  // namespace engine::Legibility
