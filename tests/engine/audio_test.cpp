/*
 * Checks sound on its way from recipe text to mixer channel. Synthesise and ReadRecipe turn text
 * into samples or tones, an AudioSource tells from the time passed in World::Frame whether its
 * clip still sounds, and Speaker::Update carries that state over to SDL_mixer. The cases share one
 * global World, so those that create objects reset it first. Those that open the Speaker choose
 * SDL's dummy driver beforehand and close the Speaker at the end.
 */
#include <SDL_mixer.h>
#include <doctest/doctest.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <complex>
#include <numbers>
#include <thread>

#include "engine/audio/AudioSource.h"
#include "engine/audio/Ogg.h"
#include "engine/audio/Recipe.h"
#include "engine/audio/Synth.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/display/Speaker.h"

using namespace engine;

TEST_CASE("a source plays in real time and falls silent with its object")
{
    World::Reset();
    AudioSource& source = Object::Create("sound").Add<AudioSource>();
    source.Play();
    CHECK_FALSE(source.IsPlaying());  // no clip, no sound

    source.clip = Synthesise("bell A4 for 0.5 release 0.5");
    source.mixer = std::make_shared<Mixer>();
    source.group = "Music";
    // Game time stands still from here, so only real time can bring the clip of about one second
    // to its end: 0.3 s leaves it playing, 0.3 + 0.9 = 1.2 s does not.
    SetTimeScale(0);
    source.Play();
    World::Frame(0.3);
    CHECK(source.IsPlaying());
    CHECK(source.Gain() == 1);
    source.mixer->SetVolume("BattleVolume", -80);
    CHECK(source.Gain() == 1);
    // BattleVolume leaves a source of the group Music alone, but MasterVolume reaches it. The gain
    // must then be exactly 0, not merely small.
    source.mixer->SetVolume("MasterVolume", -80);
    CHECK(source.Gain() == 0);
    World::Frame(0.9);
    CHECK_FALSE(source.IsPlaying());

    source.b_loop = true;
    source.Play();
    World::Frame(5);
    CHECK(AudioSource::Playing().size() == 1);
    // Switching the object off ends even a looping sound, and switching it on again does not
    // resume it.
    source.object->SetActive(false);
    source.object->SetActive(true);
    CHECK_FALSE(source.IsPlaying());
    source.SetEnabled(false);
    source.Play();
    CHECK(AudioSource::Playing().empty());
}

TEST_CASE("recipes become sounds of the wanted length and loudness")
{
    const AssetRef<Sound> coin = Synthesise("volume 0.5\nbell E6 for 0.05\nbell B6 at 0.07 for 0.3 # higher");
    CHECK(coin->channels == 1);
    CHECK(coin->Seconds() > 0.3f);
    // Half of 32767 is 16383.5, cut to 16383. The search compares magnitudes but returns the
    // sample itself, which may be negative, hence the outer abs.
    CHECK(std::abs(*std::ranges::max_element(coin->samples, {}, [](int s) { return std::abs(s); })) == 16383);

    // Eight beats at 120 a minute; the last note rings on into the beginning.
    const AssetRef<Sound> tune = Synthesise(
        "tempo 120\nloop\n"
        "part a\ntrack pad step 1\nC4+E4 . . A4!\ntrack kick\nx .\n"
        "part b\ntrack harp step 1 loud 0.5\nBb3 - F#4 |\nC5\n"
        "play a b");
    // Part a has four steps, the chord C4+E4 being one of them, and part b has Bb3, the dash, F#4
    // and C5. Eight beats of 0.5 s make 4 s.
    CHECK(tune->Seconds() == 4);
    CHECK(tune->samples[0] != 0);

    // The messages must match in full. A mistake within a line names that line, counted from 1;
    // one that shows only against the whole recipe, such as an unknown part or silence, names
    // none.
    struct {
        const char* recipe;
        const char* wrong;
    } cases[] = {
        {"bell E6\nbel E6", "line 2: there is no instrument \"bel\""},
        {"sine", "line 1: a pitch is missing"},
        {"sine 440 loud", "line 1: \"loud\" has no value"},
        {"sine 440 loud 99", "line 1: 99 lies outside 0 to 10"},
        {"tempo 90\ntrack bell step 0/4\nC4", "line 2: 0/4 lies outside 0.01 to 64"},
        {"tempo 90\ntrack bell\nC4 H4", "line 3: \"H4\" is no note"},
        {"tempo 90\ntrack bell\nC4\nplay b", "there is no part \"b\""},
        {"tempo 90\nchords Em | Hm", "line 2: \"Hm\" is no chord"},
        {"tempo 90\ntrack bell\n1 3", "notes of a chord, but no chords"},
        {"# nothing", "nothing sounds"},
    };
    for (const auto& [recipe, wrong] : cases) CHECK_THROWS_WITH_AS(Synthesise(recipe), wrong, Error);
}

TEST_CASE("parts sound together, and tracks follow their chords")
{
    // Writes each tone as name, octave and start. At tempo 60 a beat lasts one second, so the
    // number after @ counts beats as well.
    const auto notes = [](const std::string& recipe) {
        std::string names;
        for (const Tone& tone : ReadRecipe("tempo 60\n" + recipe).tones) {
            constexpr const char* steps[] = {"C", "C#", "D", "D#", "E", "F", "F#", "G", "G#", "A", "A#", "B"};
            // A4 lies 4 * 12 + 9 = 57 semitones above C0. So 440 Hz gives 57, of which 57 % 12 = 9
            // picks A and 57 / 12 = 4 is the octave. Rounding takes up small errors of the
            // logarithm.
            const int semitones = int(std::lround(57 + 12 * std::log2(tone.pitch / 440)));
            names += steps[semitones % 12] + std::to_string(semitones / 12) + "@" + std::to_string(int(tone.at)) + " ";
        }
        return names;
    };
    // In the second case the two chords share four beats, and the note after the slash becomes the
    // bass. In the fourth, "up 12" lifts the phrase from C4 to C5 and "up*2" plays it twice.
    struct {
        const char* recipe;
        const char* notes;
    } cases[] = {
        // What two chords share stays where it is.
        {"chords C | F\ntrack pad step 8\n*", "G3@0 C4@0 E4@0 A3@4 C4@4 F4@4 "},
        {"chords C E/G#\ntrack bass bass E2 step 1\n1 2 1 3", "C3@0 G3@1 G#2@2 G#3@3 "},
        {"chords Am\ntrack harp near C4 step 1\n1 4", "A3@0 A4@1 A3@2 A4@3 "},
        {"phrase up = C4 D4\npart a\nchords C\npart b\ntrack harp up 12 step 1\nup*2\nplay a+b",
         "C5@0 D5@1 C5@2 D5@3 "},
        {"part a\ntrack harp step 4\nC4\npart b\ntrack bell step 4\nE4\nplay a+b b", "C4@0 E4@0 E4@4 "},
    };
    for (const auto& [recipe, heard] : cases) CHECK(notes(recipe) == std::string(heard));
}

TEST_CASE("a piece of music fades before the next one begins")
{
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    World::Reset();
    REQUIRE(Speaker::Open());
    const std::string file = EncodeOgg(*Synthesise("sine 440 for 7"));
    const auto play = [&] {
        AudioSource& source = Object::Create("music").Add<AudioSource>();
        source.clip = std::make_shared<Sound>();
        source.clip->ogg.assign(file.begin(), file.end());
        source.clip->oggSeconds = 7;
        source.b_loop = true;
        source.Play();
        Speaker::Update();
        return Ref(source);
    };
    play()->Stop();
    // The first source has stopped, but no Update has run since. The one inside this call
    // therefore meets the old piece still sounding and the new one waiting.
    play();
    CHECK(Mix_FadingMusic() == MIX_FADING_OUT);
    // The fade advances with the audio device and not with World::Frame, so the case has to sleep,
    // for about 400 * 5 ms = 2 s at most.
    for (int i = 0; i < 400 && Mix_FadingMusic() != MIX_NO_FADING; ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    CHECK_FALSE(Mix_PlayingMusic());
    Speaker::Update();
    CHECK(Mix_PlayingMusic());
    CHECK(Mix_FadingMusic() == MIX_NO_FADING);
    Speaker::Close();
}

TEST_CASE("the speaker follows sources that start anew, end and go")
{
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    World::Reset();
    REQUIRE(Speaker::Open());
    AudioSource& source = Object::Create("sound").Add<AudioSource>();
    source.clip = Synthesise("tempo 120\nloop\ntrack pad\nC4 E4");
    source.b_loop = true;
    for (int i = 0; i < 3; ++i) {
        source.Play();
        Speaker::Update();
        World::Frame(0.1);
        Speaker::Update();
        // Channel -1 asks for the number of all playing channels. A source that starts anew must
        // replace its old sound, not add a second one.
        CHECK(Mix_Playing(-1) == 1);
    }
    AudioSource& click = Object::Create("click").Add<AudioSource>();
    click.clip = Synthesise("sine 440 for 5");
    click.Play();
    source.object->Destroy();
    Speaker::Update();
    World::Frame(0.1);
    Speaker::Update();
    CHECK(Mix_Playing(-1) == 1);
    // The world jumps 6 s ahead in an instant, past the 5 s of the click. The device has played
    // hardly any of it, so Update has to halt the channel itself.
    World::Frame(6);
    Speaker::Update();
    CHECK(Mix_Playing(-1) == 0);
    Speaker::Close();
}

TEST_CASE("instruments are in tune with each other")
{
    // Measures how much of one frequency a sound holds: a matching wave adds up in one direction,
    // others cancel out. The step of i keeps to the first channel, and i / (rate * channels) is
    // the time in seconds. At 0 hertz the sum is the offset from the middle line.
    const auto strength = [](const Sound& sound, double hertz) {
        std::complex<double> sum;
        for (size_t i = 0; i < sound.samples.size(); i += size_t(sound.channels))
            sum += double(sound.samples[i]) *
                   std::polar(1.0, hertz * 2 * std::numbers::pi * double(i) / (sound.rate * sound.channels));
        return std::abs(sum);
    };
    const AssetRef<Sound> harp = Synthesise("harp C6 for 1"), brass = Synthesise("brass C6 for 1");
    CHECK(strength(*harp, 1046.5) > 3 * strength(*harp, 1080));  // half a semitone sharp
    CHECK(strength(*brass, 1046.5) > 10 * strength(*brass, 0));  // the wave hangs to neither side
}
