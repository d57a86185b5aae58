/*
 * Moves particles and trails on, and turns them into rectangles for a camera's view or for a
 * canvas. `Collect` picks what the layers allow, sorts it from far to near and lets an
 * EffectWriter append four points a piece to the view, grouped in batches by texture. It needs
 * `toCamera` and `eye` set in the view. Anything that sits on a canvas is left out there;
 * `PaintParticles` makes quads of particles for a UiList instead.
 */
#include "engine/drawing/Effects.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/ActiveList.h"
#include "engine/drawing/Trail.h"

namespace engine {

void Effects::Advance(float seconds)
{
    for (ParticleSystem* particles : ActiveList<ParticleSystem>::all) particles->Advance(seconds);
    for (Trail* trail : ActiveList<Trail>::all) trail->Advance(seconds);
}

namespace {
// A piece of an effect is a rectangle around its middle.
struct EffectPiece {
    Vec3 middle, right, up;  // from the middle to its sides
};

// What a particle system or a trail adds to the view.
class EffectWriter {
public:
    EffectWriter(View& view, const Texture& texture, bool b_bright) : view(view), b_bright(b_bright)
    {
        // A batch goes on as long as the texture stays the same. Another texture starts a new one
        // at the present end of the points: after 12 points it gets `first` 12. Only the last
        // batch is compared, since joining an earlier one would break the order from far to near.
        if (view.effects.empty() || view.effects.back().texture != &texture)
            view.effects.push_back({&texture, int(view.points.size()), 0});
    }

    void Add(const Vec3 (&positions)[4], const Vec4& area, Colour start, Colour end)
    {
        // The corners run lower left, lower right, upper right, upper left. The area counts from
        // the top, so the lower corners take area[3]. Corners 0 and 3 carry the start colour, 1
        // and 2 the end colour.
        const Vec2 inTexture[] = {{area[0], area[3]}, {area[2], area[3]}, {area[2], area[1]}, {area[0], area[1]}};
        for (int i = 0; i < 4; ++i)
            view.points.push_back({positions[i], inTexture[i], Light(i == 0 || i == 3 ? start : end)});
        view.effects.back().count += 4;
    }
    void Add(const EffectPiece& p, const Vec4& area, Colour colour)
    {
        Add({p.middle - p.right - p.up, p.middle + p.right - p.up, p.middle + p.right + p.up,
             p.middle - p.right + p.up},
            area, colour, colour);
    }

private:
    // The colour is multiplied with its alpha. Red 1 at alpha 0.5 becomes 0.5; a bright piece then
    // writes alpha 0, so it adds light and covers nothing.
    Colour Light(Colour c) const { return {c.r * c.a, c.g * c.a, c.b * c.a, b_bright ? 0 : c.a}; }

    View& view;
    bool b_bright;
};
}  // namespace

static Vec3 Normal(Vec3 direction, Vec3 otherwise)
{
    const float length = glm::length(direction);
    // Too short a direction would divide by almost zero, so the other one steps in.
    return length > 1e-6f ? direction / length : otherwise;
}

static EffectPiece PieceOf(const ParticleSystem& system, const ParticleSystem::Speck& speck, const View& view)
{
    // The rows of the camera's rotation are its axes in the world. Transposed, they can be read as
    // columns: 0 points right, 1 points up.
    const Mat4 camera = glm::transpose(view.toCamera);
    const Vec3 toRight = camera[0], toTop = camera[1];
    const float half = speck.size / 2, turn = glm::radians(speck.turn);
    const float along = half * std::cos(turn), across = half * std::sin(turn);

    switch (system.lies) {
        case ParticleLie::facing:
            return {speck.position, toRight * along + toTop * across, toTop * along - toRight * across};
        case ParticleLie::ground:
            return {speck.position, {along, 0, across}, {-across, 0, along}};
        // A spark lies along its flight. The cross product with the way to the eye turns its flat
        // side to the viewer; seen straight from the end that product vanishes, and the camera's
        // right takes over. `width` is a share of the size here.
        case ParticleLie::spark: {
            const Vec3 way = Normal(speck.speed, toTop);
            return {speck.position, way * half,
                    Normal(glm::cross(way, view.eye - speck.position), toRight) * half * system.width};
        }
        // A beam takes place and direction from the object, and only its length from the speck.
        // `width` is in world units here, not a share of the size.
        case ParticleLie::beam: {
            const Vec3 way = system.object->Forward();
            return {system.object->Position(), way * half,
                    Normal(glm::cross(way, view.eye - speck.position), toRight) * system.width / 2.f};
        }
    }
    return {};
}

static void Add(const ParticleSystem& system, View& view)
{
    EffectWriter writer(view, system.texture ? *system.texture : ShapeAtlas(), system.b_bright);
    const Vec4 area = system.texture ? Vec4(0, 0, 1, 1) : AreaOf(system.shape);
    for (const ParticleSystem::Speck& speck : system.Specks()) {
        const ParticleSystem::Speck seen = system.Seen(speck);
        writer.Add(PieceOf(system, seen, view), area, seen.colour);
    }
}

static void Add(const Trail& trail, View& view)
{
    EffectWriter writer(view, ShapeAtlas(), trail.b_bright);
    const Vec4 streak = AreaOf(ParticleShape::streak);
    // Left and right of the area are the same, so the picture changes only across the trail, and
    // its length shows no seams.
    const float middle = (streak[0] + streak[2]) / 2;
    const Vec4 area{middle, streak[1], middle, streak[3]};

    const auto& points = trail.Points();
    Vec3 lastSide{0};
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        const auto& [here, age] = points[i];
        const auto& [next, nextAge] = points[i + 1];
        // The share of life left narrows and fades the trail: age 0.5 of a life of 2 leaves 0.75
        // of width and alpha.
        const float left = 1 - age / trail.life, nextLeft = std::max(0.f, 1 - nextAge / trail.life);
        const Vec3 side = Normal(glm::cross(next - here, view.eye - here), {0, 1, 0}) * trail.width / 2.f;
        if (i == 0) lastSide = side;
        Colour colour = trail.colour, nextColour = trail.colour;
        colour.a *= left;
        nextColour.a *= nextLeft;
        // Each piece starts with the side on which the one before ended, so that bends have no
        // gaps.
        writer.Add({here - lastSide * left, next - side * nextLeft, next + side * nextLeft, here + lastSide * left},
                   area, colour, nextColour);
        lastSide = side;
    }
}

static bool IsOnCanvas(const Object& object)
{
    for (const Object* up = &object; up; up = up->Parent().Get())
        if (up->HasRect()) return true;
    return false;
}

void Effects::Collect(View& view, LayerMask layers)
{
    struct Seen {
        float away;
        const ParticleSystem* particles;
        const Trail* trail;
    };
    static std::vector<Seen> seen;  // with its memory from frame to frame
    seen.clear();
    const auto look = [&](const auto& component, const ParticleSystem* particles, const Trail* trail) {
        const Object& object = *component.object;
        if (component.IsCondemned() || !layers.Has(object.layer) || IsOnCanvas(object)) return;
        seen.push_back({glm::distance(object.Position(), view.eye), particles, trail});
    };
    for (const ParticleSystem* particles : ActiveList<ParticleSystem>::all)
        if (!particles->Specks().empty()) look(*particles, particles, nullptr);
    // One point makes no piece; it takes two.
    for (const Trail* trail : ActiveList<Trail>::all)
        if (trail->Points().size() > 1) look(*trail, nullptr, trail);

    // Blending needs the far things first. Whole systems are sorted by their object's position,
    // not single specks, and equal distances keep their order.
    std::ranges::stable_sort(seen, std::greater(), &Seen::away);
    for (const auto& [away, particles, trail] : seen) particles ? Add(*particles, view) : Add(*trail, view);
}

// ---- on a canvas

void PaintParticles(const ParticleSystem& particles, UiList& list)
{
    const Vec4 area = particles.texture ? Vec4(0, 0, 1, 1) : AreaOf(particles.shape);
    for (const ParticleSystem::Speck& speck : particles.Specks()) {
        const ParticleSystem::Speck seen = particles.Seen(speck);
        const bool b_spark = particles.lies == ParticleLie::spark;
        // On the flat canvas a spark turns to its speed in x and y; a speed of (0, 3) gives a
        // quarter turn.
        const float turn = b_spark ? std::atan2(seen.speed.y, seen.speed.x) : glm::radians(seen.turn);
        const float half = seen.size / 2;
        const Vec2 right = Vec2(std::cos(turn), std::sin(turn)) * half;
        // `up` is `right` turned by 90 degrees: (2, 0) gives (0, 2), which a spark's `width` then
        // scales.
        const Vec2 up = Vec2(-right.y, right.x) * (b_spark ? particles.width : 1.f), middle = seen.position;

        UiQuad& quad = list.quads.emplace_back();
        const Vec2 corners[] = {middle - right - up, middle + right - up, middle + right + up, middle - right + up};
        const Vec2 uvs[] = {{area[0], area[3]}, {area[2], area[3]}, {area[2], area[1]}, {area[0], area[1]}};
        std::ranges::copy(corners, quad.corners);
        std::ranges::copy(uvs, quad.uvs);
        // The colour goes in without being multiplied by its alpha, unlike the points of a view.
        quad.colour = seen.colour;
        quad.texture = particles.texture ? particles.texture.get() : &ShapeAtlas();
        quad.b_bright = particles.b_bright;
    }
}

}  // namespace engine
