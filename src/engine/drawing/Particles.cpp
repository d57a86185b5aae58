/*
 * Simulates short-lived specks and works out how each one looks at its age. Play sets the clock of
 * a round, and Advance then moves the living specks, drops the expired ones and lets BearDue add
 * new ones until the round ends. Stored specks keep their starting size and colour; Seen applies
 * growth, colours and the object's position to a copy. Two flags carry the state: b_bearing while
 * specks are still born, b_playing until the last one has gone.
 */
#include "engine/drawing/Particles.h"

#include <cmath>

#include "engine/drawing/ActiveList.h"

namespace engine {

const Class<ParticleSystem> ParticleSystem::listed = Class<ParticleSystem>("ParticleSystem")
                                                         .Field("loop", &ParticleSystem::b_loop)
                                                         .Field("playAtOnce", &ParticleSystem::b_playAtOnce)
                                                         .Field("duration", &ParticleSystem::duration)
                                                         .Field("delay", &ParticleSystem::delay)
                                                         .Field("rate", &ParticleSystem::rate)
                                                         .Field("burst", &ParticleSystem::burst)
                                                         .Field("life", &ParticleSystem::life)
                                                         .Field("speed", &ParticleSystem::speed)
                                                         .Field("sizes", &ParticleSystem::sizes)
                                                         .Field("startSize", &ParticleSystem::startSize)
                                                         .Field("startColour", &ParticleSystem::startColour)
                                                         .Field("spread", &ParticleSystem::spread)
                                                         .Field("radius", &ParticleSystem::radius)
                                                         .Field("turns", &ParticleSystem::turns)
                                                         .Field("spin", &ParticleSystem::spin)
                                                         .Field("gravity", &ParticleSystem::gravity)
                                                         .Field("drag", &ParticleSystem::drag)
                                                         .Field("colours", &ParticleSystem::colours)
                                                         .Field("growth", &ParticleSystem::growth)
                                                         .Field("follow", &ParticleSystem::b_follow)
                                                         .Field("shape", &ParticleSystem::shape)
                                                         .Field("lies", &ParticleSystem::lies)
                                                         .Field("width", &ParticleSystem::width)
                                                         .Field("bright", &ParticleSystem::b_bright)
                                                         .Optional("texture", &ParticleSystem::texture)
                                                         .Operation("Play", &ParticleSystem::Play)
                                                         .Operation("Stop", &ParticleSystem::Stop);

// Effects have a chance of their own, so that changing one leaves battles with the same seed as they were.
static float Chance(Vec2 range)
{
    // One sequence for all systems, so each call shifts what the others get. The upper 24 bits are
    // used, as the low bits of such a generator repeat soon; a float holds 24 bits exactly, which
    // keeps the share below 1.
    static uint32_t state = 1;
    state = state * 1664525 + 1013904223;
    return range.x + (range.y - range.x) * float(state >> 8) / float(1 << 24);
}

// Equal slices of a ball's height have equal surface, so an even chance for y spreads the
// directions evenly. A leastY of -1 allows every way, 1 only straight up.
static Vec3 AnyDirection(float leastY)
{
    const float y = Chance({leastY, 1}), turn = Chance({0, 6.2832f}), flat = std::sqrt(1 - y * y);
    return {flat * std::cos(turn), y, flat * std::sin(turn)};
}

// A negative age is the delay still to wait. Specks of an earlier run live on.
void ParticleSystem::Play()
{
    b_playing = b_bearing = true;
    age = -delay;
    owed = 0;
}

void ParticleSystem::Stop() { b_bearing = false; }

void ParticleSystem::Clear()
{
    specks.clear();
    b_playing = b_bearing = false;
}

void ParticleSystem::OnSwitchedOn()
{
    ActiveList<ParticleSystem>::Add(*this);
    if (b_playAtOnce) Play();
}

// Leaves no specks behind, so switching on again begins with none.
void ParticleSystem::OnSwitchedOff()
{
    ActiveList<ParticleSystem>::Remove(*this);
    Clear();
}

void ParticleSystem::Bear(int count)
{
    if (count <= 0) return;
    // With b_follow, specks are kept relative to the object and Seen places them; otherwise they
    // are born in the world and no longer heed the object.
    const Quat turn = b_follow ? noTurn : object->Rotation();
    const Vec3 middle = b_follow ? Vec3(0) : object->Position();
    const float scale = object->Scale().x;
    const float leastY = std::cos(glm::radians(spread));

    for (int i = 0; i < count; ++i) {
        Speck speck;
        // The volume of a ball grows with the cube of its radius, so the cube root fills it
        // evenly: a chance of 0.125 lands at half the radius. Without it specks would crowd in the
        // middle.
        speck.position = middle + turn * (AnyDirection(-1) * radius * scale * std::cbrt(Chance({0, 1})));
        speck.speed = turn * AnyDirection(leastY) * Chance(speed) * scale;
        speck.colour = startColour;
        speck.size = startSize * Chance(sizes) * scale;
        speck.age = 0;
        speck.life = Chance(life);
        speck.turn = Chance(turns);
        speck.spin = Chance(spin);
        specks.push_back(speck);
    }
}

void ParticleSystem::Advance(float seconds)
{
    if (!b_playing) return;

    // A drag of 2 over 0.1 seconds keeps 0.8 of the speed. The limit at 0 stops a long step from
    // turning specks around.
    const float kept = std::max(0.f, 1 - drag * seconds);
    for (Speck& speck : specks) {
        speck.age += seconds;
        speck.speed *= kept;
        speck.speed.y -= gravity * seconds;
        speck.position += speck.speed * seconds;
        speck.turn += speck.spin * seconds;
    }
    // Before the new ones are born, so that even a speck with a life of 0 remains until the next
    // step.
    std::erase_if(specks, [](const Speck& speck) { return speck.age >= speck.life; });

    if (b_bearing) BearDue(seconds);
    b_playing = b_bearing || !specks.empty();
}

void ParticleSystem::BearDue(float seconds)
{
    const float before = age;
    age += seconds;
    if (age < 0) return;

    // The age is 0 after Play without a delay and after a round that loops, and below 0 while the
    // delay runs.
    const bool b_newRound = before <= 0;
    if (b_newRound) Bear(burst);
    // Of the step that ends the delay, only the time after it counts. Fractions carry over: a rate
    // of 90 at 60 steps a second owes 1.5, bears 1, then owes 2 and bears 2.
    owed += rate * std::min(age, seconds);
    Bear(int(owed));
    owed -= std::floor(owed);

    if (age < duration) return;
    // The next round starts without the delay.
    age = 0;
    b_bearing = b_loop;
}

// Spreads the values evenly over the life. Of three values at a share of 0.75, `at` is 1.5,
// halfway between the second and the third. At a share of 1 both indices stop at the last value.
// There must be at least one value, which Seen checks.
template <class Value>
static Value AlongLife(const std::vector<Value>& values, float share, auto mix)
{
    const float at = share * float(values.size() - 1);
    const size_t first = std::min(size_t(at), values.size() - 1);
    return mix(values[first], values[std::min(first + 1, values.size() - 1)], at - float(first));
}

ParticleSystem::Speck ParticleSystem::Seen(const Speck& speck) const
{
    // The lower limit keeps a life of 0 from dividing by zero.
    const float share = std::min(speck.age / std::max(speck.life, 1e-4f), 1.f);
    Speck seen = speck;
    if (!growth.empty())
        seen.size *= AlongLife(growth, share, [](float a, float b, float t) { return a + (b - a) * t; });

    const Colour over =
        colours.empty() ? Colour{1, 1, 1, 1 - share} : AlongLife(colours, share, [](Colour a, Colour b, float t) {
            return Colour{a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
        });
    seen.colour = {speck.colour.r * over.r, speck.colour.g * over.g, speck.colour.b * over.b, speck.colour.a * over.a};
    if (b_follow) {
        // The object's scale is left out here because Bear has already applied it.
        seen.position = object->Position() + object->Rotation() * speck.position;
        seen.speed = object->Rotation() * speck.speed;
    }
    return seen;
}

}  // namespace engine
