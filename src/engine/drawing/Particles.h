#pragma once
#include <vector>

#include "engine/core/Class.h"
#include "engine/core/Enum.h"
#include "engine/drawing/UiList.h"

namespace engine {

NAMED_ENUM(ParticleShape, dot, disc, ring, star, square, smoke, streak);

// A spark points along its way. A beam lies along the object's forward direction, startSize long and with its
// middle at the object.
NAMED_ENUM(ParticleLie, facing, spark, ground, beam);

// Many short-lived specks: smoke, sparks, rings, beams. Starts when its object is switched on, runs on game
// time and needs no window. Specks leave upwards, as the object lies.
class ParticleSystem : public Component {
public:
    // ---- when
    bool b_loop = false;
    bool b_playAtOnce = true;
    float duration = 1;  // seconds in which specks are born; starts over when looping
    float delay = 0;
    float rate = 0;  // born a second
    int burst = 0;   // born at the start of each round

    // ---- how one starts; x is the least, y the most
    Vec2 life{0.5f, 0.5f};
    Vec2 speed{1, 1};  // units a second
    Vec2 sizes{1, 1};  // times startSize
    float startSize = 1;
    Colour startColour;
    float spread = 25;  // degrees away from straight up; 180 is every way
    float radius = 0;   // born within this ball
    Vec2 turns{0, 0};   // degrees it lies turned
    Vec2 spin{0, 0};    // degrees a second

    // ---- how it goes on
    float gravity = 0;            // units a second squared, downwards
    float drag = 0;               // share of its speed lost a second
    std::vector<Colour> colours;  // over its life, times startColour; empty: it fades out
    std::vector<float> growth;    // over its life, times its size; empty: stays
    bool b_follow = false;        // moves with the object

    // ---- how it looks
    ParticleShape shape = ParticleShape::dot;
    ParticleLie lies = ParticleLie::facing;
    float width = 0.2f;         // of a spark or beam; as a share of a spark's length
    bool b_bright = false;      // adds its light to what lies behind
    AssetRef<Texture> texture;  // in place of the shape's own

    void Play();
    void Stop();                                  // no more are born; the living go on
    void Clear();                                 // stops and takes away the living
    bool IsPlaying() const { return b_playing; }  // until the last one has gone

    struct Speck {
        Vec3 position, speed;
        Colour colour;
        float size, age, life, turn, spin;
    };
    const std::vector<Speck>& Specks() const { return specks; }
    Speck Seen(const Speck& speck) const;  // in the world, with the size and colour of its age

private:
    std::vector<Speck> specks;
    float age = 0;   // of this round
    float owed = 0;  // part of a speck
    bool b_playing = false;
    bool b_bearing = false;

    void OnSwitchedOn() override;
    void OnSwitchedOff() override;
    void Advance(float seconds);
    void BearDue(float seconds);
    void Bear(int count);
    friend struct Effects;

    static const Class<ParticleSystem> listed;
};

// Appends a system that lives on a canvas to what the UI shows, at this point of the order.
void PaintParticles(const ParticleSystem& particles, UiList& list);

}  // namespace engine
