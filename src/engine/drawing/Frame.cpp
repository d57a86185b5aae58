/*
 * Gathers what a frame shows as plain data, from the front to the back. `CollectFrame` paints the
 * top UI first, then goes through the cameras from the last in order to the first, and stops
 * collecting once an opaque page hides the rest. For a camera that can be seen, `CollectView` sets
 * the matrices and the eye before meshes and effects are collected, because both rely on them.
 * Meshes that look alike share a batch, whose instances `Arrange` puts side by side.
 */
#include "engine/drawing/Frame.h"

#include <algorithm>

#include "engine/drawing/ActiveList.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Effects.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Screen.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Quads.h"

namespace engine {

bool MeshBatch::IsLike(const MeshBatch& other) const
{
    return mesh == other.mesh && texture == other.texture && look == other.look && cutoff == other.cutoff &&
           b_castsShadow == other.b_castsShadow && textureOffset == other.textureOffset;
}

static bool IsClear(Shader::Look look) { return look == Shader::Look::transparent || look == Shader::Look::additive; }

// ---- meshes

namespace {
struct SeenMesh {
    MeshInstance instance;
    int batch;
    float away;
};
}  // namespace

static MeshInstance InstanceOf(const MeshRenderer& renderer)
{
    static const Name albedo = "_AlbedoColor", effect = "_EffectColor", intensity = "_EffectIntensity";
    MeshInstance instance;
    // glm keeps matrices by columns, so the transpose makes world[i] a row. The fourth row of a
    // transform is 0, 0, 0, 1 and need not be kept.
    const Mat4 world = glm::transpose(renderer.object->World());
    for (int i = 0; i < 3; ++i) instance.rows[i] = world[i];
    instance.effect = {0, 0, 0, 0};
    if (const Material* material = renderer.material.get()) {
        instance.tint = material->GetColour(albedo);
        instance.effect = material->GetColour(effect);
        // An effect colour that is not set is white, but the intensity is then 0, which makes its
        // alpha 0 and hides it.
        instance.effect.a *= std::clamp(material->GetFloat(intensity), 0.f, 1.f);
    }
    return instance;
}

static MeshBatch BatchOf(const MeshRenderer& renderer)
{
    static const Name clipping = "_AlphaClipping", cutoff = "_AlphaCutoff";
    MeshBatch batch;
    batch.mesh = renderer.mesh.get();
    batch.b_castsShadow = renderer.b_castsShadow;
    if (const Material* material = renderer.material.get()) {
        batch.texture = material->texture.get();
        batch.textureOffset = material->textureOffset;
        if (material->shader) batch.look = material->shader->look;
        if (material->GetFloat(clipping) > 0) batch.cutoff = material->GetFloat(cutoff);
        // A cutout without a cutoff of its own would have no holes, so it gets 0.5.
        if (batch.look == Shader::Look::cutout && batch.cutoff == 0) batch.cutoff = 0.5f;
    }
    return batch;
}

namespace {
// The four sides of what the camera sees, as planes that look inwards.
struct SeenSpace {
    explicit SeenSpace(const View& view)
    {
        const Mat4 rows = glm::transpose(view.projection * view.toCamera);
        for (int i = 0; i < 4; ++i) {
            // With i = 0 and 1 this gives row 3 minus and plus row 0, the sides in x; 2 and 3 do
            // the same with row 1 for y. Near and far are not tested.
            const Vec4 plane = rows[3] + rows[i / 2] * (i % 2 ? 1.f : -1.f);
            // Divided by the length of its normal, a plane yields distances in world units, which
            // can be compared with a radius.
            sides[i] = plane / glm::length(Vec3(plane));
        }
    }
    bool Touches(Vec3 middle, float radius) const
    {
        // A ball is out only when it lies wholly behind one of the sides. Near a corner it may
        // pass without being seen, which costs a little drawing but loses nothing.
        return std::ranges::all_of(sides, [&](const Vec4& side) { return glm::dot(side, Vec4(middle, 1)) > -radius; });
    }
    Vec4 sides[4];
};
}  // namespace

// Puts the instances of each batch side by side, and the batches in the order in which they are drawn.
static void Arrange(View& view, const std::vector<SeenMesh>& solid, const std::vector<SeenMesh>& clear)
{
    // The counts become places: counts of 3 and 2 give `first` 0 and 3, and room for 5. Each count
    // is set back to 0 because it then serves as the writing position, and it ends at its old
    // value.
    int first = 0;
    for (MeshBatch& batch : view.batches) {
        batch.first = first;
        first += std::exchange(batch.count, 0);
    }
    view.instances.resize(first);
    for (const std::vector<SeenMesh>* seen : {&solid, &clear}) {
        for (const SeenMesh& mesh : *seen) {
            MeshBatch& batch = view.batches[mesh.batch];
            view.instances[batch.first + batch.count++] = mesh.instance;
        }
    }
    // The ground comes after what hides parts of it, and clear things after all others.
    std::ranges::stable_sort(view.batches, {}, [](const MeshBatch& batch) {
        // Sorting moves the batches, and the numbers in SeenMesh no longer fit them. That is why
        // the instances are put in place before.
        return IsClear(batch.look) ? 2 : batch.b_castsShadow ? 0 : 1;
    });
}

void CollectMeshes(View& view, LayerMask layers, std::span<MeshRenderer* const> renderers)
{
    // The view's `eye` must be set too, as the distances for sorting are measured from it.
    const SeenSpace space(view);
    static std::vector<SeenMesh> solid, clear;  // with their memory from frame to frame
    solid.clear();
    clear.clear();

    for (const MeshRenderer* renderer : renderers) {
        const Object& object = *renderer->object;
        if (!renderer->mesh || renderer->mesh->points.empty() || !layers.Has(object.layer)) continue;
        if (renderer->IsCondemned()) continue;

        const Mat4& world = object.World();
        const Mesh::Bounds bounds = renderer->mesh->GetBounds();
        // The largest stretch of the three axes counts: scales of 1, 3 and 1 make a radius of 2
        // into 6.
        const float scale =
            std::max({glm::length(Vec3(world[0])), glm::length(Vec3(world[1])), glm::length(Vec3(world[2]))});
        const Vec3 middle = Vec3(world * Vec4(bounds.middle, 1));
        constexpr float longestShadow = 4;  // of things just outside
        if (!space.Touches(middle, bounds.radius * scale + (renderer->b_castsShadow ? longestShadow : 0))) continue;

        const MeshBatch like = BatchOf(*renderer);
        auto batch = std::ranges::find_if(view.batches, [&](const MeshBatch& known) { return known.IsLike(like); });
        // A new batch goes to the end, so the numbers already noted in SeenMesh stay right.
        // `insert` returns a good iterator even when the vector moves its memory.
        if (batch == view.batches.end()) batch = view.batches.insert(batch, like);
        batch->count++;
        (IsClear(like.look) ? clear : solid)
            .push_back({InstanceOf(*renderer), int(batch - view.batches.begin()), glm::distance(middle, view.eye)});
    }
    // Clear things are drawn from the farthest to the nearest; for the others the order is all the same.
    std::ranges::stable_sort(clear, std::greater(), &SeenMesh::away);
    // The instances are copied in the order of these lists, so within a clear batch the farthest
    // come first.
    Arrange(view, solid, clear);
}

// ---- the whole frame

static void Empty(View& view)
{
    // Without background, batches and points the view counts as empty, as it must for a camera
    // that is hidden. The vectors keep their memory.
    view.b_background = false;
    view.instances.clear();
    view.batches.clear();
    view.points.clear();
    view.effects.clear();
}

static void CollectView(View& view, const Camera& camera)
{
    view.toCamera = camera.View();
    view.projection = camera.Projection();
    view.eye = camera.object->Position();
    view.b_background = camera.b_background;
    view.light = Scenery::Present();
    CollectMeshes(view, camera.layers, ActiveList<MeshRenderer>::all);
    Effects::Collect(view, camera.layers);
}

static bool CoversScreen(const UiQuad& quad)
{
    // A clipped, turned or bright quad may let something through, so it never counts as a cover.
    if (!quad.b_opaque || quad.b_bright || quad.clip >= 0 || !IsStraight(quad)) return false;
    // Canvas positions count from the middle of the screen. The 0.01 forgives rounding: a width of
    // 1920 asks for 959.99 to each side.
    const Vec2 half = Screen::Size() / 2.f - 0.01f, low = quad.corners[0], high = quad.corners[2];
    return low.x <= -half.x && low.y <= -half.y && high.x >= half.x && high.y >= half.y;
}

// True when the list hides all that is drawn before it.
static bool CollectUi(UiList& list, const Camera* camera)
{
    Paint(list, camera);
    // Searched from the end, for the page drawn last hides the most.
    const auto page = std::find_if(list.quads.rbegin(), list.quads.rend(),
                                   [](const UiQuad& quad) { return quad.colour.a >= 1 && CoversScreen(quad); });
    if (page == list.quads.rend()) return false;
    // This base() points at the page itself, which stays. With a page at index 3, quads 0 to 2 go.
    list.quads.erase(list.quads.begin(), std::next(page).base());
    return true;
}

static void SplitAtVeil(Frame& frame)
{
    std::vector<UiQuad>& quads = frame.top.quads;
    const auto veil = std::find_if(quads.rbegin(), quads.rend(), [](const UiQuad& quad) {
        constexpr float thick = 0.9f;
        return quad.colour.a >= thick && quad.colour.a < 1 && CoversScreen(quad);
    });
    frame.veiled.Clear();
    frame.b_veiled = veil != quads.rend();
    if (!frame.b_veiled) return;
    // The veil stays as the first quad of `top`; only what lies before it moves to `veiled`.
    const auto first = std::next(veil).base();
    frame.veiled.quads.assign(quads.begin(), first);
    // All clips are copied, since the quads refer to them by index.
    frame.veiled.clips = frame.top.clips;
    quads.erase(quads.begin(), first);
}

const Frame& CollectFrame()
{
    std::vector<Camera*> cameras = ActiveList<Camera>::all;
    // Works on a copy, so the list of active cameras stays as it is.
    std::erase_if(cameras, [](const Camera* camera) { return camera->IsCondemned(); });
    std::ranges::stable_sort(cameras, {}, &Camera::order);

    static Frame frame;
    frame.layers.resize(cameras.size());
    frame.top.Clear();

    // From the front to the back, as far as anything can be seen.
    bool b_hidden = CollectUi(frame.top, nullptr);
    SplitAtVeil(frame);
    for (size_t i = cameras.size(); i-- > 0;) {
        Frame::Layer& layer = frame.layers[i];
        layer.ui.Clear();
        Empty(layer.view);
        // Once hidden, no further canvas is painted, and the layers behind stay empty. A page on a
        // camera's own canvas hides that camera's view too.
        b_hidden = b_hidden || CollectUi(layer.ui, cameras[i]);
        if (!b_hidden) CollectView(layer.view, *cameras[i]);
    }
    return frame;
}

}  // namespace engine
