/*
 * Walks the object tree below a canvas and hands what is shown to a visitor, parents before
 * children. On the way down an Around gathers what the objects above do: transparency, clipping,
 * touchability and held buttons. Enter applies one object to it; WalkObject uses it going down,
 * FindAround going up to the root first.
 */
#include "engine/ui/Walk.h"

#include <algorithm>

#include "engine/drawing/Particles.h"
#include "engine/ui/Button.h"
#include "engine/ui/Groups.h"
#include "engine/ui/ScrollList.h"

namespace engine {

static void ClipTo(const Vec4& box, Around& around)
{
    // The first box is taken as it is, since the default clip is an empty box and sharing with it
    // would leave nothing.
    around.clip = around.b_clipped ? Shared(around.clip, box) : box;
    around.b_clipped = true;
}

// What one object does to all that is shown below it. False when nothing there is shown.
static bool Enter(const Object& object, Around& around)
{
    if (!object.IsActiveSelf() || object.LocalScale().x == 0 || object.LocalScale().y == 0) return false;

    const Object* viewportAbove = around.viewport;
    // Reset for each object, so lip reaches just the graphics beside the held button, while sunk
    // carries on to everything below.
    around.lip = 0;
    for (const Component* component : object.Components()) {
        if (IsA<Graphic>(*component)) continue;
        if (IsA<Canvas>(*component)) {
            const auto& canvas = static_cast<const Canvas&>(*component);
            if (!canvas.IsEnabled()) return false;
            // FindAround from outside a walk leaves walked null, so this test does not stop it.
            if (around.walked && around.walked != &canvas && canvas.order != 0) return false;  // has its own walk
        } else if (IsA<AlphaGroup>(*component) && component->IsEnabled()) {
            const auto& group = static_cast<const AlphaGroup&>(*component);
            // Nested groups multiply: 0.5 inside 0.5 gives 0.25.
            around.alpha *= std::clamp(group.alpha, 0.f, 1.f);
            around.b_touchable &= group.b_touchable;
        } else if (IsA<Button>(*component)) {
            const auto& button = static_cast<const Button&>(*component);
            around.button = &button;
            if (button.IsHeld()) around.sunk += around.lip = button.lip;
        } else if (IsA<ScrollList>(*component)) {
            around.viewport = static_cast<const ScrollList&>(*component).Viewport().Get();
        }
    }
    // The viewport is either named by a list further up or is the list's own object.
    if (viewportAbove == &object || around.viewport == &object) ClipTo(BoxOf(object), around);
    return true;
}

bool FindAround(const Object& object, Around& around)
{
    const Ref<Object> parent = object.Parent();
    if (parent && !FindAround(*parent, around)) return false;
    return Enter(object, around);
}

// Around comes by value, so what one child adds never reaches its siblings.
static void WalkObject(const Object& object, Around around, Visitor& visitor)
{
    const Object* viewport = around.viewport;
    if (!Enter(object, around)) return;
    if (around.alpha <= 0 && !visitor.WantsFaint()) return;

    if (viewport == &object) visitor.OnViewport(object, around);
    for (Component* component : object.Components()) {
        if (!component->IsEnabled()) continue;
        if (IsA<Graphic>(*component))
            visitor.OnGraphic(static_cast<Graphic&>(*component), around);
        else if (IsA<ParticleSystem>(*component))
            visitor.OnParticles(static_cast<ParticleSystem&>(*component), around);
    }
    for (const Object* child : object.Children()) WalkObject(*child, around, visitor);
}

void Walk(const Canvas& canvas, Visitor& visitor)
{
    const Object& object = *canvas.object;
    Around around;
    if (const Ref<Object> parent = object.Parent(); parent && !FindAround(*parent, around)) return;
    around.walked = &canvas;
    WalkObject(object, around, visitor);
}

Vec4 BoxOf(const Object& rectangle)
{
    const Mat4& world = rectangle.World();
    const Vec2 size = rectangle.Size();
    const Vec2 from = -rectangle.GetRect().pivot * size;
    // The corner at the rectangle's own origin. Size 100 by 40 with pivot 0.5 at (200, 100),
    // unscaled, starts at (150, 80).
    const Vec2 start = Vec2(world[3]) + Vec2(world[0]) * from.x + Vec2(world[1]) * from.y;
    const Vec2 right = Vec2(world[0]) * size.x, up = Vec2(world[1]) * size.y;

    // A mirrored or turned rectangle has negative edges, hence min and max per edge.
    const Vec2 low = start + glm::min(right, Vec2(0)) + glm::min(up, Vec2(0));
    const Vec2 high = start + glm::max(right, Vec2(0)) + glm::max(up, Vec2(0));
    return {low, high};
}

// Boxes that merely touch do not overlap.
bool Overlap(const Vec4& a, const Vec4& b) { return a[0] < b[2] && b[0] < a[2] && a[1] < b[3] && b[1] < a[3]; }

Vec4 Shared(const Vec4& a, const Vec4& b)
{
    return {std::max(a[0], b[0]), std::max(a[1], b[1]), std::min(a[2], b[2]), std::min(a[3], b[3])};
}

}  // namespace engine
