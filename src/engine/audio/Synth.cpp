/*
 * Turns the text of a recipe into 16-bit samples. Tones that differ only in time, loudness and pan
 * are rendered once, as one or two voices that run through an envelope and filters, and then mixed
 * in wherever they occur. Room and echo work on the finished mix. The peak is measured after them,
 * since they can raise it, and the final scaling rests on that peak.
 */
#include "engine/audio/Synth.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "engine/audio/Recipe.h"

namespace engine {

namespace {

constexpr int rate = 32000;
constexpr float pi = std::numbers::pi_v<float>;

struct Stereo {
    explicit Stereo(size_t length) : left(length), right(length) {}
    std::vector<float> left, right;
};

// Noise that is the same on every run.
struct Hiss {
    // Must not start at 0: shifts and exclusive ors would keep it there, and the noise would be
    // silence.
    uint32_t state;
    float operator()()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return float(int32_t(state)) / 2147483648.f;
    }
};

// A state-variable filter: both what lies below its frequency and what lies above.
struct Filter {
    // `first` and `second` carry the filter from sample to sample. Set leaves them alone, so the
    // frequency can move while a tone sounds without a click.
    float a1 = 0, a2 = 0, a3 = 0, first = 0, second = 0, low = 0, high = 0;

    void Set(float hertz)
    {
        // The tangent runs off to infinity at half the rate, so the frequency stops at 0.45 of it,
        // 14400 Hz. `k` damps the filter and must equal the 1.3f in Feed.
        const float g = std::tan(pi * std::min(hertz, rate * 0.45f) / rate), k = 1.3f;
        a1 = 1 / (1 + g * (g + k));
        a2 = g * a1;
        a3 = g * a2;
    }
    void Feed(float sample)
    {
        const float rest = sample - second;
        const float band = a1 * first + a2 * rest;
        low = second + a2 * first + a3 * rest;
        first = 2 * band - first;
        second = 2 * low - second;
        high = sample - 1.3f * band - low;
    }
};

// Rounds off the jump of a saw or square wave, which would ring harshly otherwise.
float Smoothing(float phase, float step)
{
    // Just after the jump this climbs from -1 to 0, and just before it from 0 to 1. A saw that
    // leaps from 1 to -1 thus passes through 0. `step` must stay below 0.5, or the two stretches
    // overlap.
    if (phase < step) {
        const float t = phase / step;
        return t + t - t * t - 1;
    }
    if (phase > 1 - step) {
        const float t = (phase - 1) / step;
        return t * t + t + t + 1;
    }
    return 0;
}

// The bare exponential would end at 0.0067 and stop with a small step; taking that off and
// dividing by the rest makes it run from 1 to almost exactly 0.
float Falling(float share) { return (std::exp(-5 * share) - 0.0067f) / 0.9933f; }  // 1 to 0

struct Envelope {
    explicit Envelope(const Tone& tone) : tone(tone), last(Held(tone.hold)) {}
    const Tone& tone;
    // Must be declared after `tone`, because its initialiser calls Held, which reads `tone`. The
    // release starts from this level, so a tone let go during its attack doesn't jump: with an
    // attack of 0.004 and a hold of 0.002 it falls from 0.5.
    float last;  // before it is let go

    float Held(float t) const
    {
        if (t < tone.attack) return t / tone.attack;
        const float share = std::min((t - tone.attack) / tone.decay, 1.f);
        return tone.sustain + (1 - tone.sustain) * Falling(share);
    }
    float operator()(float t) const
    {
        if (t < tone.hold) return Held(t);
        return last * Falling(std::min((t - tone.hold) / tone.release, 1.f));
    }
};

// What is left of it after whole turns, 0 to 1. Faster than std::floor.
float Turned(float phase)
{
    // The cast cuts towards zero, so -0.25 leaves -0.25, which becomes 0.75 below.
    const float rest = phase - float(int(phase));
    return rest < 0 ? rest + 1 : rest;
}

// One oscillator of a tone.
class Voice {
public:
    Voice(const Tone& tone, float cents, uint32_t seed) : tone(tone), bend(std::exp2(cents / 1200)), hiss{seed}
    {
        phase = tone.wave == Tone::string || cents == 0 ? 0 : 0.37f;
        overtone = phase * tone.ratio;  // in step, or the wave would hang to one side
        if (tone.wave != Tone::string) return;
        // The length in whole samples would be out of tune: a filter delays by the rest.
        const float period = std::max(rate / (tone.pitch * bend), 3.f) - 0.5f;
        // At 440 Hz a period is 72.73 samples. Averaging two neighbours in Plucked delays by 0.5,
        // the string holds 72, and the filter adds the remaining 0.23. Taking off 0.1 keeps that
        // remainder between 0.1 and 1.1: at 0 `tuning` would be 1 and the filter would never
        // settle.
        string.resize(size_t(period - 0.1f));
        const float rest = period - float(string.size());
        tuning = (1 - rest) / (1 + rest);
        float middle = 0;
        // The string starts as noise with its mean taken out. A constant offset would hardly fade,
        // as each round keeps 0.996 of it.
        for (float& sample : string) middle += (sample = hiss()) / float(string.size());
        for (float& sample : string) sample -= middle;
    }

    // A string ignores `hertz`: its length was fixed in the constructor, so slide, vibrato and
    // drop don't reach it.
    float Next(float hertz, float level)
    {
        // The cap keeps the two stretches in Smoothing apart, even for very high pitches.
        const float step = std::min(hertz * bend / rate, 0.45f);
        phase = Turned(phase + step);
        const float bent = tone.fm == 0 ? phase : Bent(step, level);
        const float plain = Wave(bent, step);
        return tone.breath == 0 ? plain : plain + (hiss() - plain) * tone.breath;
    }

private:
    const Tone& tone;
    float bend, phase = 0, overtone = 0;
    Hiss hiss;
    std::vector<float> string;
    size_t plucked = 0;
    float tuning = 0, before = 0, fed = 0, returned = 0;

    float Bent(float step, float level)
    {
        overtone = Turned(overtone + step * tone.ratio);
        // `fm` is in radians and is divided down to turns. It follows the envelope, so a tone
        // grows plainer as it fades.
        return Turned(phase + tone.fm * level * std::sin(2 * pi * overtone) / (2 * pi));
    }

    float Wave(float p, float step)
    {
        switch (tone.wave) {
            case Tone::sine:
                return std::sin(2 * pi * p);
            case Tone::triangle:
                // Starts at 0 like the sine: 0.25 gives 1, 0.5 gives 0 and 0.75 gives -1.
                return 1 - 4 * std::abs(p < 0.75f ? p - 0.25f : p - 1.25f);
            case Tone::saw:
                return 0.6f * (2 * p - 1 - Smoothing(p, step));
            case Tone::square:
                return 0.5f * Pulse(p, step, 0.5f);
            case Tone::pulse:
                return 0.5f * Pulse(p, step, 0.25f);
            case Tone::noise:
                return hiss();
            case Tone::string:
                return Plucked();
        }
        return 0;
    }

    static float Pulse(float p, float step, float width)
    {
        // The wave jumps up at 0 and down at `width`. The second term shifts the phase so that
        // `width` counts as 0; the added 1 keeps it from going negative.
        return (p < width ? 1.f : -1.f) + Smoothing(p, step) - Smoothing(Turned(p + 1 - width), step);
    }

    // A wave that runs round a string and loses its edges on the way.
    float Plucked()
    {
        const float now = string[plucked];
        // Twice 0.498 is just under 1, so the string dies away slowly, and the average of
        // neighbours takes the high overtones first.
        const float dulled = 0.498f * (now + std::exchange(before, now));
        // An all-pass filter: it changes no loudness, only delays by the fraction of a sample that
        // the constructor worked out.
        returned = tuning * (dulled - returned) + std::exchange(fed, dulled);
        string[plucked] = returned;
        if (++plucked == string.size()) plucked = 0;
        return now;
    }
};

// What a tone leaves of one of its voices between `highpass` and `lowpass`.
struct Band {
    const Tone& tone;
    Filter low, high;

    void Set(float held)
    {
        // Moves by equal ratios: from 4000 to 500 Hz, halfway through the hold it stands at 1414.
        low.Set(tone.sweep > 0 ? tone.lowpass * std::pow(tone.sweep / tone.lowpass, held) : tone.lowpass);
        high.Set(tone.highpass);
    }
    float operator()(float sample)
    {
        if (tone.lowpass > 0) {
            low.Feed(sample);
            sample = low.low;
        }
        if (tone.highpass > 0) {
            high.Feed(sample);
            sample = high.high;
        }
        return sample;
    }
};

float PitchAt(const Tone& tone, float t, float held)
{
    if (tone.drop == 0 && tone.vibrato == 0 && tone.slide == 0) return tone.pitch;
    // The drop has shrunk to 6% after 0.1 seconds, and the vibrato takes a third of a second to
    // reach its full depth.
    const float semitones =
        tone.drop * std::exp(-t * 28) + tone.vibrato * std::min(t * 3, 1.f) * std::sin(2 * pi * tone.speed * t);
    const float hertz = tone.pitch * std::exp2(semitones / 12);
    return tone.slide > 0 ? hertz * std::pow(tone.slide / tone.pitch, held) : hertz;
}

// One voice of a tone. `apart` is how much louder it is on the left.
void Render(const Tone& tone, float cents, uint32_t seed, float loud, float apart, Stereo& out)
{
    const Envelope envelope(tone);
    Voice voice(tone, cents, seed);
    Band band{tone};
    float hertz = tone.pitch;
    for (size_t i = 0; i < out.left.size(); ++i) {
        const float t = float(i) / rate, level = envelope(t);
        // Powers are slow, so pitch and sweep move only every 16 samples, which is half a
        // millisecond.
        if (i % 16 == 0) {
            const float held = tone.hold > 0 ? std::min(t / tone.hold, 1.f) : 1;
            hertz = PitchAt(tone, t, held);
            // The first call is needed even without a sweep, since the filters let nothing useful
            // through until they are set.
            if (i == 0 || tone.sweep > 0) band.Set(held);
        }
        const float sample = band(voice.Next(hertz, level) * level * loud);
        out.left[i] += sample * (1 + apart);
        out.right[i] += sample * (1 - apart);
    }
}

Stereo Render(const Tone& tone, uint32_t seed)
{
    Stereo out(size_t((tone.hold + tone.release) * rate));
    // Without detune both sides are identical, which lets Recorded store one channel if nothing
    // else parts them.
    if (tone.detune == 0) {
        Render(tone, 0, seed, 1, 0, out);
    } else {
        // Two voices stand a little apart, which makes them wide.
        Render(tone, -tone.detune / 2, seed, std::sqrt(0.5f), 0.35f, out);
        // Another seed gives this voice noise of its own. The square root of a half keeps two
        // voices about as strong as one.
        Render(tone, tone.detune / 2, seed + 77, std::sqrt(0.5f), -0.35f, out);
    }
    return out;
}

struct Moment {
    float at, loud, pan;
};

// What lies beyond the end wraps round to the start when the music loops.
void Mix(const Stereo& tone, const Moment& moment, bool b_loop, Stereo& out)
{
    // Pan only softens the far side: 0.5 leaves the right at full loudness and halves the left.
    const float left = moment.loud * std::min(1 - moment.pan, 1.f), right = moment.loud * std::min(1 + moment.pan, 1.f);
    const size_t length = tone.left.size(), end = out.left.size();
    size_t from = 0, to = size_t(moment.at * rate);
    if (b_loop) to %= end;
    // In a loop of 100 samples, a tone of 30 that starts at 90 puts 10 at the end and 20 at the
    // start. A tone longer than the loop goes round several times. Without a loop the rest is
    // dropped.
    while (from < length && to < end) {
        const size_t count = std::min(length - from, end - to);
        for (size_t i = 0; i < count; ++i) {
            out.left[to + i] += tone.left[from + i] * left;
            out.right[to + i] += tone.right[from + i] * right;
        }
        from += count;
        to = b_loop ? 0 : end;
    }
}

// Music repeats most of its tones, only elsewhere and a little louder or softer.
struct Repeated {
    Tone tone;
    uint32_t seed;
    std::vector<Moment> moments;
};

// Groups stay in the order in which their tones first appear.
std::vector<Repeated> Sorted(const std::vector<Tone>& tones)
{
    std::vector<Repeated> sorted;
    for (size_t i = 0; i < tones.size(); ++i) {
        Tone tone = tones[i];
        // Time, loudness and pan go back to fixed values, so that the comparison below sees only
        // what changes the rendered tone.
        const Moment moment{std::exchange(tone.at, 0), std::exchange(tone.loud, 1), std::exchange(tone.pan, 0)};
        // Noise that came back would be heard as such.
        const bool b_noise = tone.wave == Tone::noise || tone.wave == Tone::string || tone.breath > 0;
        const auto known = b_noise ? sorted.end() : std::ranges::find(sorted, tone, &Repeated::tone);
        if (known != sorted.end())
            known->moments.push_back(moment);
        else
            sorted.push_back({tone, uint32_t(i) * 2654435761u + 12345, {moment}});
    }
    return sorted;
}

class Echo {
public:
    // At least one sample long, since every call reads and writes the line. `back` must stay below
    // 1 for the returns to die away.
    Echo(float seconds, float back) : line(size_t(std::max(seconds * rate, 1.f))), back(back) {}
    float operator()(float sample)
    {
        const float heard = line[at];
        dull += (heard - dull) * 0.45f;  // each return is softer and duller
        line[at] = sample + dull * back;
        if (++at == line.size()) at = 0;  // much faster than a remainder
        return heard;
    }

private:
    std::vector<float> line;
    float back, dull = 0;
    size_t at = 0;
};

void AddRoom(const Recipe& recipe, Stereo& out)
{
    int turn = 0;
    for (std::vector<float>* side : {&out.left, &out.right}) {
        // The right side's walls lie 0.7 ms further off, so the two sides differ and the room
        // sounds wide.
        const float apart = 0.0007f * float(turn++);
        Echo walls[] = {{0.0297f + apart, 0.8f},  {0.0371f + apart, 0.78f}, {0.0411f + apart, 0.76f},
                        {0.0437f + apart, 0.74f}, {0.0531f + apart, 0.72f}, {0.0617f + apart, 0.7f}};
        Echo echo(recipe.echoTime, 0.4f);

        // Each call moves the delay lines on by one sample, so samples must go through once and in
        // order. It gives only the returns, without the sample itself.
        const auto returned = [&](float sample) {
            float room = 0;
            if (recipe.room > 0)
                for (Echo& wall : walls) room += wall(sample);
            return room * recipe.room * 0.28f + (recipe.echo > 0 ? echo(sample) * recipe.echo * 0.6f : 0);
        };

        // What loops has been heard before, and its end still sounds in the room.
        constexpr size_t longest = 10 * rate;
        // This pass throws its results away and only fills the delay lines. It has to finish
        // before the next loop changes the samples.
        if (recipe.b_loop)
            for (size_t i = side->size() - std::min(side->size(), longest); i < side->size(); ++i) returned((*side)[i]);
        for (float& sample : *side) sample += returned(sample);
    }
}

void CutSilence(Stereo& out, float loudest)
{
    size_t length = out.left.size();
    // Drops the tail below 0.2% of the peak but keeps one sample, even of pure silence.
    while (length > 1 && std::max(std::abs(out.left[length - 1]), std::abs(out.right[length - 1])) < loudest * 0.002f)
        --length;
    const size_t fade = std::min<size_t>(length, rate / 100);
    for (std::vector<float>* side : {&out.left, &out.right}) {
        side->resize(length);
        // Fades the last 10 ms, down to exactly 0 on the final sample.
        for (size_t i = 0; i < fade; ++i) (*side)[length - 1 - i] *= float(i) / float(fade);
    }
}

AssetRef<Sound> Recorded(const Recipe& recipe, const Stereo& out, float loudest)
{
    const auto sound = std::make_shared<Sound>();
    sound->rate = rate;
    sound->channels = out.left == out.right ? 1 : 2;
    sound->samples.reserve(out.left.size() * size_t(sound->channels));
    // The peak lands on `volume`, whatever the tones add up to: at 0.5 it becomes about 16384.
    // Above 1 it would no longer fit 16 bits.
    const float gain = recipe.volume / loudest * 32767;
    for (size_t i = 0; i < out.left.size(); ++i) {
        sound->samples.push_back(int16_t(std::lround(out.left[i] * gain)));
        if (sound->channels == 2) sound->samples.push_back(int16_t(std::lround(out.right[i] * gain)));
    }
    return sound;
}

}  // namespace

AssetRef<Sound> Synthesise(std::string_view text)
{
    const Recipe recipe = ReadRecipe(text);
    float seconds = recipe.seconds;
    // A loop with a given length keeps it exactly, and Mix wraps what rings on. Otherwise the end
    // moves out to the last tone, plus 1.5 seconds for the room and six echoes, 1.68 seconds at
    // the default time.
    if (!recipe.b_loop || seconds == 0) {
        for (const Tone& tone : recipe.tones) seconds = std::max(seconds, tone.at + tone.hold + tone.release);
        seconds += 1.5f * (recipe.room > 0) + 6 * recipe.echoTime * (recipe.echo > 0);
    }

    // Never empty, because Mix takes a remainder by the length.
    Stereo out(std::max<size_t>(size_t(seconds * rate), 1));
    for (const Repeated& repeated : Sorted(recipe.tones)) {
        const Stereo tone = Render(repeated.tone, repeated.seed);
        for (const Moment& moment : repeated.moments) Mix(tone, moment, recipe.b_loop, out);
    }
    if (recipe.room > 0 || recipe.echo > 0) AddRoom(recipe, out);

    // Above 0, so that silence doesn't lead to a division by zero in Recorded.
    float loudest = 1e-6f;
    for (const auto* side : {&out.left, &out.right})
        for (const float sample : *side) loudest = std::max(loudest, std::abs(sample));
    // A loop is left whole: a cut would change its length and the fade would be heard at the seam.
    if (!recipe.b_loop) CutSilence(out, loudest);
    return Recorded(recipe, out, loudest);
}

}  // namespace engine
