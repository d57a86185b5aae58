#pragma once
#include <string_view>
#include <vector>

namespace engine {

// How one tone sounds and when. Times are in seconds, pitches in hertz.
struct Tone {
    enum Wave { sine, triangle, square, pulse, saw, string, noise };
    Wave wave = sine;
    float pitch = 0;
    float slide = 0;  // 0: the pitch stays

    float at = 0, hold = 0.2f, loud = 1, pan = 0;
    float times = 1, every = 0.1f, rise = 0;

    float attack = 0.004f, decay = 0.1f, sustain = 1, release = 0.06f;
    float lowpass = 0, highpass = 0, sweep = 0;  // 0: nothing is cut
    float vibrato = 0, speed = 5;
    float detune = 0;
    float fm = 0, ratio = 2;
    float drop = 0;    // semitones it begins above its pitch, for an instant
    float breath = 0;  // share of noise in it

    bool operator==(const Tone&) const = default;
};

// A recipe as the tones it asks for, all written out.
struct Recipe {
    std::vector<Tone> tones;
    float volume = 0.5f;
    float room = 0;
    float echo = 0;
    float echoTime = 0.28f;
    float seconds = 0;  // of music, without what rings on; 0 for sounds
    bool b_loop = false;
};

Recipe ReadRecipe(std::string_view text);

}  // namespace engine
