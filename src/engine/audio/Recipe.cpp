/*
 * Turns the text of a recipe into a flat list of tones, each with its time, pitch and loudness.
 * Outside a track, a line that describes a tone goes into the list at once through `Add`. Music
 * takes two steps: the lines first fill parts with chords, tracks and notes counted in beats, and
 * `WriteOut` turns these into seconds and hertz after the last line, when all lengths and chords
 * are known. Instruments, phrases and the tempo must stand above the lines that use them. Whatever
 * cannot be read throws an `Error`, and no half recipe comes back.
 */
#include "engine/audio/Recipe.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>
#include <string>

#include "engine/core/Log.h"
#include "engine/text/Numbers.h"

namespace engine {

namespace {

// A setting that is a plain number. `value` points to the member of `Tone` that `ReadTone` fills,
// so a new word needs just a new row; both limits are allowed values.
struct Word {
    std::string_view name;
    float Tone::*value;
    float least, most;
};
constexpr Word words[] = {
    {"at", &Tone::at, 0, 60},
    {"for", &Tone::hold, 0, 60},
    {"loud", &Tone::loud, 0, 10},
    {"pan", &Tone::pan, -1, 1},
    {"times", &Tone::times, 1, 100},
    {"every", &Tone::every, 0, 10},
    {"rise", &Tone::rise, -48, 48},
    {"attack", &Tone::attack, 0, 10},
    {"decay", &Tone::decay, 0.001f, 20},
    {"sustain", &Tone::sustain, 0, 1},
    {"release", &Tone::release, 0.002f, 20},
    {"lowpass", &Tone::lowpass, 20, 15000},
    {"highpass", &Tone::highpass, 20, 15000},
    {"sweep", &Tone::sweep, 20, 15000},
    {"vibrato", &Tone::vibrato, 0, 24},
    {"speed", &Tone::speed, 0, 100},
    {"detune", &Tone::detune, 0, 200},
    {"fm", &Tone::fm, 0, 10},
    {"ratio", &Tone::ratio, 0, 20},
    {"drop", &Tone::drop, -60, 60},
    {"breath", &Tone::breath, 0, 1},
};

// Written as a recipe would define its own.
constexpr std::string_view instruments[][2] = {
    {"bell", "sine fm 1.3 ratio 3.5 attack 0.002 decay 0.9 sustain 0 release 0.6"},
    {"glass", "sine fm 0.5 ratio 5.4 attack 0.002 decay 1.2 sustain 0 release 0.9"},
    {"marimba", "sine fm 0.7 ratio 4 attack 0.002 decay 0.35 sustain 0 release 0.2"},
    {"pluck", "string attack 0.001 lowpass 4200 decay 1.2 sustain 0 release 0.25 loud 2.4"},
    {"harp", "string attack 0.002 lowpass 2600 decay 2.5 sustain 0 release 1.2 loud 2.6"},
    {"piano", "sine fm 1.1 ratio 1 attack 0.003 decay 1.6 sustain 0.05 release 0.3 detune 3 loud 0.7"},
    {"flute", "triangle breath 0.05 attack 0.06 decay 0.2 sustain 0.85 release 0.12 vibrato 0.12 lowpass 3000"},
    {"organ", "triangle fm 0.6 ratio 2 attack 0.02 release 0.1 detune 5 loud 0.7"},
    {"pad", "saw detune 14 attack 0.5 decay 1 sustain 0.8 release 0.9 lowpass 900"},
    {"strings", "saw detune 10 attack 0.15 decay 0.5 sustain 0.85 release 0.35 vibrato 0.06 lowpass 2000"},
    {"brass", "sine fm 2.4 ratio 1 attack 0.05 decay 0.25 sustain 0.7 release 0.12 detune 5 loud 0.75"},
    {"lead", "square detune 7 attack 0.008 decay 0.3 sustain 0.7 release 0.1 vibrato 0.08 lowpass 2400"},
    {"bass", "triangle fm 0.7 ratio 1 attack 0.004 decay 0.6 sustain 0.5 release 0.08 lowpass 900"},
    {"kick", "sine 48 drop 26 attack 0.001 decay 0.3 sustain 0 release 0.08"},
    {"snare", "triangle 185 drop 5 breath 0.75 attack 0.001 decay 0.2 sustain 0 release 0.05 highpass 140"},
    {"hat", "noise attack 0.001 decay 0.07 sustain 0 release 0.02 highpass 7000"},
    {"shaker", "noise attack 0.025 decay 0.09 sustain 0 release 0.03 highpass 5000"},
    {"tom", "sine 105 drop 9 breath 0.06 attack 0.001 decay 0.4 sustain 0 release 0.1"},
    {"clap", "noise attack 0.002 decay 0.16 sustain 0 release 0.05 highpass 800 lowpass 3800 loud 1.3"},
    {"boom", "sine 55 drop 14 breath 0.6 attack 0.002 decay 0.7 sustain 0 release 0.4 lowpass 1400 sweep 120 loud 1.8"},
    {"zap", "saw 320 drop 26 attack 0.001 decay 0.22 sustain 0 release 0.06 lowpass 3600 detune 9 loud 1.4"},
    {"whoosh", "noise attack 0.09 decay 0.25 sustain 0 release 0.15 highpass 250 lowpass 700 sweep 2600 loud 3.5"},
    {"wind", "noise attack 0.8 release 1.2 highpass 120 lowpass 600 loud 3"},
};

constexpr std::pair<std::string_view, Tone::Wave> waves[] = {
    {"sine", Tone::sine}, {"triangle", Tone::triangle}, {"square", Tone::square}, {"pulse", Tone::pulse},
    {"saw", Tone::saw},   {"string", Tone::string},     {"noise", Tone::noise},
};

using Words = std::vector<std::string_view>;

// Semitones above C, from the root up.
struct ChordKind {
    // What is written after the root: "m7" in "Am7", nothing for a major chord.
    std::string_view name;
    std::vector<int> notes;
};
// Notes go upward and stay within one octave, which is why the ninth of "add9" stands as 2. Each
// kind needs a note of 6 or more, because `Laid` takes the first of these for its fifth without
// checking that there is one.
const ChordKind chordKinds[] = {
    {"", {0, 4, 7}},        {"m", {0, 3, 7}},         {"5", {0, 7}},           {"sus2", {0, 2, 7}},
    {"sus4", {0, 5, 7}},    {"dim", {0, 3, 6}},       {"aug", {0, 4, 8}},      {"6", {0, 4, 7, 9}},
    {"m6", {0, 3, 7, 9}},   {"7", {0, 4, 7, 10}},     {"maj7", {0, 4, 7, 11}}, {"m7", {0, 3, 7, 10}},
    {"add9", {0, 2, 4, 7}}, {"7sus4", {0, 5, 7, 10}}, {"m7b5", {0, 3, 6, 10}},
};

// `bass` differs from `root` in a chord such as C/G, which has 7 and 0.
struct Chord {
    float at;  // beats
    int bass;  // 0 to 11, from C
    int root;
    const ChordKind* kind;
};

// `pitches` are settled while reading, but `ofChord` has to wait until the chords are laid. One
// note may have both, as "1+C4" does.
struct Note {
    float at, length;  // beats
    std::vector<float> pitches;
    std::vector<int> ofChord;  // counted from below, 0 for all
    bool b_stressed;
};

// What a track's words and notes come to. `length` is also the place where the next note begins,
// and in the end the span after which the track repeats.
struct Track {
    Tone tone;
    float step = 0.5f;
    // `up` shifts the notes written by name, in semitones; `grow` is the factor of loudness
    // reached at the end of the part.
    float up = 0, grow = 1;
    int near = 48;        // semitones above C0: the middle of its chords
    int bass = 0;         // the same: the lowest note it may have, when it plays the basses of the chords
    bool b_hold = false;  // `for` was given: notes are cut short
    float length = 0;
    std::vector<Note> notes;
};

struct Part {
    std::string name;
    std::vector<Track> tracks;
    std::vector<Chord> chords;
    float length = 0;  // of the chords
};

// Good for one recipe: the fields gather what the lines say, and `Read` moves the result out.
class Reader {
public:
    Recipe Read(std::string_view text);

private:
    Recipe recipe;
    // 0 until it is given.
    float tempo = 0;
    // Searched before the built-in names, so a recipe may have a "piano" of its own.
    std::map<std::string, Tone, std::less<>> own;
    // Kept as words, since the same phrase gives other times and pitches in a track with another
    // `step` or `up`.
    std::map<std::string, std::vector<std::string>, std::less<>> phrases;
    std::vector<Part> parts;
    std::vector<std::string> order;  // names of parts; those that sound together are joined by +
    // Decides whether a line that begins with no keyword holds notes or describes a tone.
    bool b_inTrack = false;
    int struck = 0;  // notes until now

    void ReadLine(const Words& line);
    Tone ReadTone(Words line, Track* track = nullptr);
    Tone FindInstrument(std::string_view name);
    bool ReadTrackWord(std::string_view name, std::string_view value, Track& track);
    void ReadChords(const Words& line);
    void ReadNotes(const Words& line);
    void ReadNote(std::string_view text);
    void WriteOut();
    void WriteOut(const std::vector<const Part*>& together);
    void WriteOut(const Track& track, const std::vector<Chord>& chords, float length);
    void Add(Tone tone);
};

Words Split(std::string_view line)
{
    Words split;
    while (!(line = Trimmed(line)).empty()) {
        const std::string_view word = line.substr(0, line.find_first_of(" \t"));
        // Only a # standing alone begins a remark, or F#4 would be cut in two.
        if (word == "#") break;
        split.push_back(word);
        line.remove_prefix(word.size());
    }
    return split;
}

float Number(std::string_view text, float least, float most)
{
    float number = 0;
    // "1/3" gives 0.333. The divisor is at least 1, so nothing is divided by zero, and the limits
    // of the caller then apply to the quotient.
    if (const size_t stroke = text.find('/'); stroke != text.npos)
        number = Number(text.substr(0, stroke), 0, 1000) / Number(text.substr(stroke + 1), 1, 1000);
    else if (!ReadNumber(text, number))
        throw Error("\"" + std::string(text) + "\" is no number");
    if (number < least || number > most)
        throw Error(std::string(text) + " lies outside " + PrintNumber(least) + " to " + PrintNumber(most));
    return number;
}

// Takes a name such as F# from the text and gives its semitones above C.
std::optional<int> TakeNoteName(std::string_view& text)
{
    // The blank stands in for an empty text and matches no step. Where there is no name, the text
    // stays untouched.
    constexpr std::pair<char, int> steps[] = {{'C', 0}, {'D', 2}, {'E', 4}, {'F', 5}, {'G', 7}, {'A', 9}, {'B', 11}};
    const auto step = std::ranges::find(steps, text.empty() ? ' ' : text[0], &std::pair<char, int>::first);
    if (step == std::end(steps)) return std::nullopt;
    text.remove_prefix(1);
    int semitones = step->second;
    if (text.starts_with('#')) ++semitones;
    // Cb gives -1 and B# gives 12. This is wanted in `Pitch`, where Cb4 has to lie just below C4;
    // `ReadChords` wraps them into the octave.
    if (text.starts_with('b')) --semitones;
    if (text.starts_with('#') || text.starts_with('b')) text.remove_prefix(1);
    return semitones;
}

// A4 is 9 + 12 * 4 = 57 and gives 440; 69 gives 880.
float Hertz(int semitones) { return 440 * std::exp2(float(semitones - 57) / 12); }  // above C0

// 0 for what is no pitch.
float Pitch(std::string_view text)
{
    float hertz = 0;
    // A bare number is hertz, and one outside the limits counts as no pitch.
    if (ReadNumber(text, hertz)) return hertz >= 10 && hertz <= 15000 ? hertz : 0;

    const std::optional<int> name = TakeNoteName(text);
    int octave = 0;
    if (!name || !ReadNumber(text, octave) || octave < 0 || octave > 9) return 0;
    return Hertz(*name + 12 * octave);
}

Recipe Reader::Read(std::string_view text)
{
    for (int number = 1; !text.empty(); ++number) {
        const std::string_view line = text.substr(0, text.find('\n'));
        // The last line may lack its line break, hence the `min`.
        text.remove_prefix(std::min(line.size() + 1, text.size()));
        try {
            if (const Words split = Split(line); !split.empty()) ReadLine(split);
        } catch (const Error& error) {
            // Mistakes that `WriteOut` finds have no line number, as they concern the recipe as a
            // whole.
            throw Error("line " + std::to_string(number) + ": " + error.what());
        }
    }
    WriteOut();
    if (recipe.tones.empty()) throw Error("nothing sounds");
    return std::move(recipe);
}

void Reader::ReadLine(const Words& line)
{
    const std::string_view first = line[0];
    const auto value = [&](float least, float most) {
        if (line.size() != 2) throw Error(std::string(first) + " takes one number");
        return Number(line[1], least, most);
    };

    if (first == "volume") {
        recipe.volume = value(0, 1);
    } else if (first == "room") {
        recipe.room = value(0, 1);
    } else if (first == "echo") {
        recipe.echo = value(0, 1);
    } else if (first == "tempo") {
        tempo = value(20, 400);
    } else if (first == "loop") {
        recipe.b_loop = true;
    } else if (first == "instrument") {
        if (line.size() < 4 || line[2] != "=") throw Error("write: instrument NAME = INSTRUMENT ...");
        // Read at once and stored finished, so an instrument can build on earlier ones, even on
        // one of its own name: `instrument bell = bell loud 0.5`. No track is passed, so words
        // such as `step` are refused here.
        own[std::string(line[1])] = ReadTone({line.begin() + 3, line.end()});
    } else if (first == "part") {
        if (line.size() != 2) throw Error("a part has one name");
        parts.push_back({.name = std::string(line[1])});
        b_inTrack = false;
    } else if (first == "phrase") {
        if (line.size() < 4 || line[2] != "=") throw Error("write: phrase NAME = NOTES");
        phrases[std::string(line[1])].assign(line.begin() + 3, line.end());
    } else if (first == "play") {
        // Several such lines add up, and a part may be named again to be heard again.
        order.insert(order.end(), line.begin() + 1, line.end());
    } else if (first == "chords") {
        // Music without a `part` line goes into a part with an empty name.
        if (parts.empty()) parts.emplace_back();
        ReadChords(line);
    } else if (first == "track") {
        // `WriteOut` does nothing without a tempo, so the notes would vanish without a word.
        if (tempo == 0) throw Error("music needs a tempo first");
        if (parts.empty()) parts.emplace_back();
        Track track;
        track.tone = ReadTone({line.begin() + 1, line.end()}, &track);
        parts.back().tracks.push_back(track);
        b_inTrack = true;
    } else if (b_inTrack) {
        // The keywords above come first: a phrase named like one of them cannot begin a line of
        // notes.
        ReadNotes(line);
    } else {
        const Tone tone = ReadTone(line);
        // Noise is the one wave that sounds without a pitch.
        if (tone.pitch == 0 && tone.wave != Tone::noise) throw Error("a pitch is missing");
        Add(tone);
    }
}

Tone Reader::FindInstrument(std::string_view name)
{
    if (const auto found = own.find(name); found != own.end()) return found->second;
    for (const auto& [wave, value] : waves)
        if (wave == name) return {.wave = value};
    // Goes back through `ReadTone`, but just one step deep, since each built-in text begins with
    // the name of a wave. An own instrument called "sine" is found first there as well and so
    // changes the built-in ones that begin with it.
    for (const auto& [instrument, recipeOfIt] : instruments)
        if (instrument == name) return ReadTone(Split(recipeOfIt));
    throw Error("there is no instrument \"" + std::string(name) + "\"");
}

Tone Reader::ReadTone(Words line, Track* track)
{
    if (line.empty()) throw Error("an instrument is missing");
    Tone tone = FindInstrument(line[0]);
    size_t next = 1;
    // The pitch is optional and has no word before it: "bell A4 loud 0.5" gives 440, and pairs of
    // word and value follow.
    if (next < line.size() && Pitch(line[next]) > 0) tone.pitch = Pitch(line[next++]);

    for (; next < line.size(); next += 2) {
        if (next + 1 == line.size()) throw Error("\"" + std::string(line[next]) + "\" has no value");
        const std::string_view name = line[next], value = line[next + 1];
        const auto word = std::ranges::find(words, name, &Word::name);
        // Not in the table, because its value may be the name of a note.
        if (name == "slide") {
            tone.slide = Pitch(value);
            if (tone.slide == 0) throw Error("\"" + std::string(value) + "\" is no pitch");
        } else if (track && ReadTrackWord(name, value, *track)) {
            continue;
        } else if (name == "loud") {
            // Multiplied, not replaced: "piano loud 2" comes to 0.7 * 2 = 1.4.
            tone.loud *= Number(value, word->least, word->most);  // instruments are evened out by theirs
        } else if (word != std::end(words)) {
            tone.*word->value = Number(value, word->least, word->most);
            // From now on the length of a note no longer sets `hold`. A `for` in an `instrument`
            // line does not do this, so a track replaces that one by the lengths of its notes.
            if (track && name == "for") track->b_hold = true;
        } else {
            throw Error("there is no word \"" + std::string(name) + "\"");
        }
    }
    // Checked after the last pair, so the two words may come in either order.
    if (tone.sweep > 0 && tone.lowpass == 0) throw Error("sweep needs a lowpass to begin from");
    return tone;
}

// False means that the word is none of its own, and `ReadTone` goes on to look in the table. A bad
// value throws instead.
bool Reader::ReadTrackWord(std::string_view name, std::string_view value, Track& track)
{
    const auto semitones = [&] {
        if (Pitch(value) == 0) throw Error("\"" + std::string(value) + "\" is no pitch");
        // `Hertz` backwards: C4 is 261.6 hertz and comes out as 57 - 9 = 48. Rounding also lets a
        // plain frequency name the nearest note.
        return int(std::lround(57 + 12 * std::log2(Pitch(value) / 440)));
    };
    if (name == "step") {
        track.step = Number(value, 0.01f, 64);
    } else if (name == "up") {
        track.up = Number(value, -48, 48);
    } else if (name == "grow") {
        track.grow = Number(value, 0, 10);
    } else if (name == "near") {
        track.near = semitones();
    } else if (name == "bass") {
        track.bass = semitones();
    } else {
        return false;
    }
    return true;
}

// Those of a bar share its four beats.
void Reader::ReadChords(const Words& line)
{
    Part& part = parts.back();
    for (auto word = line.begin() + 1; word != line.end();) {
        // "C G" gives each chord two beats, and "C - - G" puts G on beat 3. An empty bar counts as
        // one word to avoid a division by zero, but adds no length as the loop below does not run.
        const auto end = std::find(word, line.end(), "|");
        const float length = 4 / float(std::max<ptrdiff_t>(end - word, 1));
        for (; word != end; ++word, part.length += length) {
            // The loop still adds the length, so the chord before it lasts longer.
            if (*word == "-") continue;  // the one before stays
            std::string_view text = *word;
            const std::optional<int> root = TakeNoteName(text);
            const std::string_view name = text.substr(0, text.find('/'));
            const auto kind = std::ranges::find(chordKinds, name, &ChordKind::name);
            // In "C/G" the name is empty and the cut takes the stroke, leaving "G" for the bass.
            // In "Am7" nothing is left, and the root is the bass.
            text.remove_prefix(std::min(name.size() + 1, text.size()));
            const std::optional<int> bass = text.empty() ? root : TakeNoteName(text);
            if (!root || !bass || !text.empty() || kind == std::end(chordKinds))
                throw Error("\"" + std::string(*word) + "\" is no chord");
            // `part.length` is still the start of this chord here. Adding 12 before the remainder
            // keeps Cb from going negative: -1 becomes 11.
            part.chords.push_back({part.length, (*bass + 12) % 12, (*root + 12) % 12, kind});
        }
        if (word != line.end()) ++word;
    }
}

void Reader::ReadNotes(const Words& line)
{
    for (const std::string_view text : line) {
        // The search begins at the second character, as a * in front means the whole chord.
        // "riff*3" is the phrase three times.
        const size_t star = text.find('*', 1);
        const auto phrase = phrases.find(text.substr(0, star));
        if (phrase == phrases.end()) {
            ReadNote(text);
            continue;
        }
        const int times = star == text.npos ? 1 : int(Number(text.substr(star + 1), 1, 64));
        // The words go straight to `ReadNote`, so a phrase cannot contain another phrase.
        for (int i = 0; i < times; ++i)
            for (const std::string& note : phrase->second) ReadNote(note);
    }
}

void Reader::ReadNote(std::string_view text)
{
    // Bar lines are there for the eye and take no time, unlike those in `chords`.
    if (text == "|") return;
    Track& track = parts.back().tracks.back();
    const bool b_stressed = text.size() > 1 && text.ends_with('!');
    if (b_stressed) text.remove_suffix(1);

    if (text == "-") {
        // The last note now reaches to the end of this step: with a step of 0.5, "C4 - -" lasts
        // 1.5 beats. With no note before it, just the time passes.
        if (!track.notes.empty()) track.notes.back().length = track.length + track.step - track.notes.back().at;
    } else if (text != ".") {
        Note note{track.length, track.step, {}, {}, b_stressed};
        while (!text.empty()) {
            const std::string_view one = text.substr(0, text.find('+'));
            // Pieces joined by + sound together: * is the whole chord, a digit one of its notes, x
            // the pitch the track was given, and the rest are pitches.
            if (one == "*") {
                note.ofChord.push_back(0);
            } else if (one.size() == 1 && one[0] >= '1' && one[0] <= '9') {
                note.ofChord.push_back(one[0] - '0');
            } else {
                // `up` moves the written pitches, so 12 doubles them, but leaves x alone.
                note.pitches.push_back(one == "x" ? track.tone.pitch : Pitch(one) * std::exp2(track.up / 12));
                if (note.pitches.back() == 0 && track.tone.wave != Tone::noise)
                    throw Error("\"" + std::string(one) + "\" is no note");
            }
            text.remove_prefix(std::min(one.size() + 1, text.size()));
        }
        track.notes.push_back(std::move(note));
    }
    // A rest and a "-" take their step too.
    track.length += track.step;
}

// ---- chords

// Its notes from below, in semitones above C0. Of all ways to lay them, the one that moves least from the chord before.
std::vector<int> Laid(const Chord& chord, const Track& track, const std::vector<int>& before)
{
    // A bass track gets the first fitting bass at or above `track.bass`, a second note and the
    // octave. With 28 as the lowest, C gives 36, 43, 48. C/G gives 31, 36, 43: its second note is
    // the root, since the fifth is in the bass already.
    if (track.bass > 0) {
        const int bass = track.bass + (chord.bass - track.bass % 12 + 12) % 12;
        const int fifth = *std::ranges::find_if(chord.kind->notes, [](int note) { return note >= 6; });
        const int second = chord.bass == chord.root ? fifth : (chord.root - chord.bass + 12) % 12;
        return {bass, bass + second, bass + 12};
    }

    std::vector<int> best;
    float least = 0;
    // Tries each lowest note around `near`. With `near` at 48, C comes first and is laid 43 48 52.
    // F then becomes 45 48 53, which moves by 2 + 0 + 1, rather than 48 53 57, which moves by 0 +
    // 1 + 5 and lies further from the middle.
    for (int lowest = std::max(track.near - 14, 0); lowest < track.near + 3; ++lowest) {
        std::vector<int> laid;
        // Puts each note at its first place from `lowest` upward, so the chord stays within an
        // octave.
        for (const int note : chord.kind->notes) laid.push_back(lowest + (chord.root + note - lowest % 12 + 12) % 12);
        std::ranges::sort(laid);
        // Here `lowest` is no note of the chord, and the layout belongs to a higher start.
        if (laid[0] != lowest) continue;

        float middle = 0, way = 0;
        for (const int note : laid) {
            middle += float(note) / float(laid.size());
            // The first chord has nothing to move from, so its distance to `near` and the rubbing
            // decide.
            int nearest = before.empty() ? 0 : 99;
            for (const int old : before) nearest = std::min(nearest, std::abs(note - old));
            way += float(nearest);
        }
        // Keeps the B of Cmaj7 from lying right below a C, unless nothing else is left.
        for (size_t i = 1; i < laid.size(); ++i) way += laid[i] - laid[i - 1] == 1 ? 99 : 0;  // they would rub
        way += 0.7f * std::abs(middle - float(track.near));
        if (best.empty() || way < least) {
            best = laid;
            least = way;
        }
    }
    return best;
}

// ---- from parts and notes to tones

void Reader::WriteOut()
{
    // A recipe of plain tones ends here.
    if (tempo == 0) return;
    // Three quarters of a beat: 0.375 seconds at a tempo of 120.
    recipe.echoTime = 0.75f * 60 / tempo;
    if (order.empty())
        for (const Part& part : parts) order.push_back(part.name);
    for (const std::string& names : order) {
        std::vector<const Part*> together;
        std::string_view rest = names;
        // Runs at least once, so that the empty name finds the part without one.
        do {
            const std::string_view name = rest.substr(0, rest.find('+'));
            rest.remove_prefix(std::min(name.size() + 1, rest.size()));
            const auto part = std::ranges::find(parts, name, &Part::name);
            if (part == parts.end()) throw Error("there is no part \"" + std::string(name) + "\"");
            together.push_back(&*part);
        } while (!rest.empty());
        WriteOut(together);
    }
}

void Reader::WriteOut(const std::vector<const Part*>& together)
{
    // Of the parts that sound together, the one with the longest chords lends them to all tracks,
    // along with its length. Without chords the longest track sets the length.
    const Part& harmony = **std::ranges::max_element(together, {}, &Part::length);
    float length = harmony.length;
    if (length == 0)
        for (const Part* part : together)
            for (const Track& track : part->tracks) length = std::max(length, track.length);
    for (const Part* part : together)
        for (const Track& track : part->tracks) WriteOut(track, harmony.chords, length);
    // Moved on only after the tracks, which all start from the old value. 8 beats at a tempo of
    // 120 add 4 seconds.
    recipe.seconds += length * 60 / tempo;
}

void Reader::WriteOut(const Track& track, const std::vector<Chord>& chords, float length)
{
    // Also keeps the loop below from standing still: with a note, `track.length` is above 0.
    if (track.notes.empty()) return;
    const float beat = 60 / tempo;
    // Laid anew for each track, since `near` and `bass` are its own, and each chord follows from
    // the one before.
    std::vector<std::vector<int>> laid;
    for (const Chord& chord : chords)
        laid.push_back(Laid(chord, track, laid.empty() ? std::vector<int>() : laid.back()));

    const auto sound = [&](const Note& note, float at, float until, const std::vector<float>& pitches) {
        Tone tone = track.tone;
        // Added to the track's own `at`, which thus delays all its notes.
        tone.at += recipe.seconds + at * beat;
        // The missing 8 percent part a note from the next: one beat at a tempo of 120 holds for
        // 0.46 seconds.
        if (!track.b_hold) tone.hold = (until - at) * beat * 0.92f;
        // Nobody strikes twice with the same force.
        const float force = std::fmod(0.618f * float(struck++ % 1000), 1.f);
        // The force runs 0, 0.618, 0.236 and so on, which gives factors from 0.9 to 1.1, the same
        // ones at every reading. With a `grow` of 2, a note halfway through the part is 1.5 times
        // as loud.
        tone.loud *= (0.9f + 0.2f * force) * (note.b_stressed ? 1.4f : 1) * (1 + (track.grow - 1) * at / length);
        for (const float pitch : pitches) {
            tone.pitch = pitch;
            Add(tone);
            tone.at += 0.007f;  // fingers never strike a chord all at once
        }
    };

    // A track of 4 beats sounds four times in a part of 16, and the last round is cut where the
    // part ends. The 0.001 absorbs rounding, as steps of 1/3 do not add up exactly.
    for (float start = 0; start < length - 0.001f; start += track.length) {
        for (const Note& note : track.notes) {
            const float at = start + note.at, end = std::min(at + note.length, length);
            // Notes stand in order of time, so the later ones of this round lie outside too.
            if (at >= length - 0.001f) break;
            sound(note, at, end, note.pitches);
            if (note.ofChord.empty()) continue;
            if (chords.empty()) throw Error("notes of a chord, but no chords");

            // One that is held into the next chord moves on with it.
            for (size_t i = 0; i < chords.size(); ++i) {
                // The stretch that note and chord share. A note from beat 3 to 5 over chords at 0
                // and 4 is struck twice, for 3 to 4 and for 4 to 5.
                const float from = std::max(at, chords[i].at);
                const float until = i + 1 < chords.size() ? std::min(end, chords[i + 1].at) : end;
                if (until - from < 0.001f) continue;
                std::vector<float> pitches;
                const int count = int(laid[i].size());
                // 0 runs through the whole chord, another number takes a single note. Numbers
                // beyond the chord go on an octave higher: 4 in a chord of three is its lowest
                // note plus 12.
                for (const int number : note.ofChord)
                    for (int n = number ? number - 1 : 0; n < (number ? number : count); ++n)
                        pitches.push_back(Hertz(laid[i][size_t(n % count)] + 12 * (n / count)));
                sound(note, from, until, pitches);
            }
        }
    }
}

void Reader::Add(Tone tone)
{
    const int times = int(tone.times);
    // Each repeat becomes a tone of its own, so the stored ones must not ask for more.
    tone.times = 1;
    for (int i = 0; i < times; ++i) {
        recipe.tones.push_back(tone);
        // Checked here because all tones pass through, whether from plain lines or from music.
        if (recipe.tones.size() > 20000) throw Error("too many tones");
        // With a `rise` of 12, three times 220 gives 220, 440 and 880. `slide` is scaled alike to
        // keep its interval, and 0 stays 0.
        const float up = std::exp2(tone.rise / 12);
        tone.at += tone.every;
        tone.pitch *= up;
        tone.slide *= up;
    }
}

}  // namespace

Recipe ReadRecipe(std::string_view text) { return Reader().Read(text); }

}  // namespace engine
