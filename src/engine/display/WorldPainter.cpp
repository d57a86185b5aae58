/*
 * Draws a view with OpenGL: first the depths seen from the sun into a shadow map, then the meshes,
 * the sky and the effects into the target. Draw uploads the instances once, and the shadow pass
 * and the picture both read them through DrawBatch, which takes each mesh's buffers from a copy
 * kept with the mesh. The matrix from ShadowSpace serves both passes, so that the picture looks up
 * the shadow where it was drawn. The GL state carries over from step to step, so their order
 * matters: solid things, sky, see-through things, effects. Texture unit 1 holds the shadow map and
 * unit 0 the image of the batch.
 */
#include "engine/display/WorldPainter.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <glm/gtc/matrix_access.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/type_ptr.hpp>

namespace engine {

using Graphics::Program;

// ---- shaders

static const std::string skyVertex = R"(
uniform mat4 toWay;  // from the screen to the direction one looks in
out vec3 way;
void main()
{
    vec2 position = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    vec4 far = toWay * vec4(position, 1.0, 1.0);
    way = far.xyz / far.w;
    gl_Position = vec4(position, 1.0, 1.0);
}
)";

// Shared with the surface shader, so that haze fades into the very colour of the sky behind it. At
// or below the horizon this is skyEdge; a direction whose height is 0.225 gets an even mix, and
// from 0.45 upwards it is skyTop. It has to be defined before the strings below that are built
// from it.
static const std::string skyColour = R"(
uniform vec3 skyTop, skyEdge;
vec3 SkyAt(vec3 way) { return mix(skyEdge, skyTop, smoothstep(0.0, 0.45, normalize(way).y)); }
)";

static const std::string skyFragment = skyColour + R"(
in vec3 way;
out vec4 drawn;
void main()
{
    drawn = vec4(SkyAt(way), 1.0);
}
)";

// Faces are flat, so that all light but the shadow can be worked out at their corners.
static const std::string surfaceVertex = R"(
uniform mat4 toScreen, toShadow;
uniform vec3 sunFrom, sun, skyLight, groundLight, eye;
uniform vec2 textureOffset;
uniform float ground;
uniform bool b_unlit;
in vec3 position;
in vec3 normal;
in vec4 colour;  // its alpha is the glow
in vec2 inTexture;
in vec4 row0, row1, row2, tint, effect;
out vec3 sunPart, skyPart, inShadowMap;
out vec4 fromEye;  // and how much of the haze it takes
#ifdef RICH
out vec3 within;
out vec2 uv;
out float alpha;
#endif

void main()
{
    vec4 local = vec4(position, 1.0);
    vec3 world = vec3(dot(row0, local), dot(row1, local), dot(row2, local));
    mat3 turn = mat3(cross(row1.xyz, row2.xyz), cross(row2.xyz, row0.xyz), cross(row0.xyz, row1.xyz));
    vec3 facing = normalize(normal * turn);

    vec3 own = mix(colour.rgb * tint.rgb, effect.rgb, effect.a);
    own *= own;  // light adds up in squares of what the screen shows
    float glow = b_unlit ? 1.0 : colour.a;
    // Little light reaches the lower ends of what stands on the ground.
    float open = mix(1.0, 0.6 + 0.4 * smoothstep(0.0, 0.9, world.y - ground), 1.0 - max(facing.y, 0.0));
    vec3 around = mix(groundLight, skyLight, facing.y * 0.5 + 0.5) * open;
    skyPart = own * mix(around, vec3(1.0), glow);
    sunPart = own * sun * max(dot(facing, sunFrom), 0.0) * (1.0 - glow);

    inShadowMap = (toShadow * vec4(world + facing * 0.04, 1.0)).xyz * 0.5 + 0.5;
#ifdef RICH
    uv = inTexture + textureOffset;
    within = position;
    alpha = tint.a;
#endif
    fromEye = vec4(world - eye, 1.0 - glow);
    gl_Position = toScreen * vec4(world, 1.0);
}
)";

static const std::string surfaceFragment = skyColour + R"(
uniform sampler2DShadow shadows;
uniform vec2 fogRange;
uniform float shadowStrength, shadowTexel;
in vec3 sunPart, skyPart, inShadowMap;
in vec4 fromEye;
out vec4 drawn;

float InSun()
{
    vec3 position = inShadowMap;
#ifdef QUICK
    float lit = texture(shadows, position);
#else
    float lit = texture(shadows, position + vec3(-0.9, -0.3, 0.0) * shadowTexel);
    lit += texture(shadows, position + vec3(0.3, -0.9, 0.0) * shadowTexel);
    lit += texture(shadows, position + vec3(0.9, 0.3, 0.0) * shadowTexel);
    lit += texture(shadows, position + vec3(-0.3, 0.9, 0.0) * shadowTexel);
    lit *= 0.25;
#endif
    return 1.0 - (1.0 - lit) * shadowStrength;
}

// Leaves colours as they are and bends only what would be too bright.
vec3 Shown(vec3 light)
{
    vec3 over = max(light - 0.75, 0.0);
    float haze = clamp((length(fromEye.xyz) - fogRange.x) / (fogRange.y - fogRange.x), 0.0, 1.0) * fromEye.w;
    vec3 shown = sqrt(light - over + over / (1.0 + over * 2.5));
#ifdef QUICK
    return mix(shown, skyEdge, haze);  // what is far enough for haze lies near the horizon
#else
    return mix(shown, SkyAt(fromEye.xyz), haze);
#endif
}

#ifndef RICH
void main() { drawn = vec4(Shown(skyPart + sunPart * InSun()), 1.0); }
#else
uniform sampler2D image;
uniform float cutoff;
uniform bool b_textured, b_clear, b_bright;
in vec3 within;
in vec2 uv;
in float alpha;

// A pattern of small cubes, for what dissolves without a texture.
float Grain() { return fract(sin(dot(floor(within * 9.0), vec3(12.9898, 78.233, 37.719))) * 43758.5453); }

void main()
{
    vec4 seen = b_textured ? texture(image, uv) : vec4(1.0);
#ifdef HOLES
    if ((b_textured ? seen.a : Grain()) < cutoff) discard;
#endif

    vec3 own = seen.rgb / max(seen.a, 0.004);
    vec3 shown = Shown((skyPart + sunPart * InSun()) * own * own);
    float thick = b_clear ? alpha * seen.a : 1.0;
    drawn = vec4(shown * thick, b_bright ? 0.0 : thick);
}
#endif
)";

// Declares the same inputs as the surface shader, though it needs only the position and the rows,
// so that DrawBatch can feed either from one vertex array.
static const std::string shadowVertex = R"(
uniform mat4 toShadow;
in vec3 position;
in vec3 normal;
in vec4 colour;
in vec2 inTexture;
in vec4 row0, row1, row2, tint, effect;
void main()
{
    vec4 local = vec4(position, 1.0);
    gl_Position = toShadow * vec4(dot(row0, local), dot(row1, local), dot(row2, local), 1.0);
}
)";

// Only depth is wanted, and the shadow frame has no colour attachment to write to.
static const std::string shadowFragment = "void main() {}";

static const std::string effectVertex = R"(
uniform mat4 toScreen;
in vec3 position;
in vec2 inTexture;
in vec4 colour;
out vec2 uv;
out vec4 tint;
void main()
{
    uv = inTexture;
    tint = colour;
    gl_Position = toScreen * vec4(position, 1.0);
}
)";

// The product goes out as it is and is blended with GL_ONE, so the colours must already be
// multiplied by their alpha.
static const std::string effectFragment = R"(
uniform sampler2D image;
in vec2 uv;
in vec4 tint;
out vec4 drawn;
void main() { drawn = texture(image, uv) * tint; }
)";

// ---- meshes on the graphics card

namespace {

// Goes to the graphics card byte for byte, and the attributes in Pack describe it by offsets. The
// fourth byte of the normal is filler that keeps what follows on a multiple of four.
struct PackedPoint {
    Vec3 position;
    int8_t normal[4];
    uint8_t colour[4];
    Vec2 inTexture;
};

// The buffers of one mesh, owned by this object and kept alive by the mesh's shared pointer.
struct PackedMesh {
    PackedMesh() : session(Graphics::session) { glGenBuffers(2, buffers); }
    ~PackedMesh()
    {
        // In another session these numbers may belong to somebody else's buffers, so they are only
        // given back in the one that made them.
        if (session == Graphics::session) glDeleteBuffers(2, buffers);
    }
    // The points, then the corners that index them.
    GLuint buffers[2];
    Graphics::VertexArray array;
    // Mutable because DrawBatch moves it while the mesh itself stays const. The -1 matches no
    // batch, so the first draw sets the attributes.
    mutable int firstInstance = -1;  // from which its attributes begin now
    int session;
};

}  // namespace

// Converts the points to the packed form and uploads them, with the corners, into the buffers of a
// PackedMesh.
static void Pack(const Mesh& mesh, const PackedMesh& packed)
{
    std::vector<PackedPoint> points;
    points.reserve(mesh.points.size());
    for (const MeshPoint& point : mesh.points) {
        // Components must lie within -1 to 1 to fit a signed byte: 1 becomes 127, and 0.5 becomes
        // 63 as the fraction is dropped. The shader normalizes the result, so the changed length
        // does no harm.
        const Vec3 normal = point.normal * 127.f;
        const Colour c = point.colour;
        points.push_back({point.position,
                          {int8_t(normal.x), int8_t(normal.y), int8_t(normal.z), 0},
                          {ToByte(c.r), ToByte(c.g), ToByte(c.b), ToByte(point.glow)},
                          point.inTexture});
    }
    // The vertex array has to be in use first, since it records the attributes and the element
    // buffer that are set below.
    packed.array.Use();
    glBindBuffer(GL_ARRAY_BUFFER, packed.buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(points.size() * sizeof(PackedPoint)), points.data(), GL_STATIC_DRAW);
    // In the order of the first four names in meshAttributes, for locations 0 to 3; the instances
    // continue at 4.
    static constexpr Graphics::VertexArray::Attribute attributes[] = {
        {3, GL_FLOAT, offsetof(PackedPoint, position)},
        {3, GL_BYTE, offsetof(PackedPoint, normal)},
        {4, GL_UNSIGNED_BYTE, offsetof(PackedPoint, colour)},
        {2, GL_FLOAT, offsetof(PackedPoint, inTexture)}};
    Graphics::VertexArray::Set(0, attributes, sizeof(PackedPoint), 0, false);
    // This binding becomes part of the vertex array, so DrawBatch needs only the array to find the
    // corners.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, packed.buffers[1]);
    // Two bytes a corner, so an index can reach no further than 65535.
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(mesh.corners.size() * 2), mesh.corners.data(), GL_STATIC_DRAW);
}

// Returns the kept buffers while session and version still match, else builds new ones and puts
// them in the mesh. Whoever changes a mesh must therefore change its version, or the old shape
// goes on being drawn. The reference holds until the mesh's copy is replaced.
static const PackedMesh& PackedOf(const Mesh& mesh)
{
    const auto* packed = static_cast<const PackedMesh*>(mesh.kept.made.get());
    if (packed && packed->session == Graphics::session && mesh.kept.version == mesh.version) return *packed;
    auto made = std::make_shared<PackedMesh>();
    Pack(mesh, *made);
    mesh.kept.made = made;
    mesh.kept.version = mesh.version;
    return *made;
}

// Draws with whichever program is in use, for the shadow as for the picture. The instances must
// have been filled before.
void WorldPainter::DrawBatch(const MeshBatch& batch)
{
    const PackedMesh& packed = PackedOf(*batch.mesh);
    packed.array.Use();
    // The start of the instances is recorded in the vertex array, so it is set again only when it
    // differs. If a mesh comes in two batches that start at 0 and 12, each pass switches it to 0
    // and then to 12; a mesh with a single batch is set once and then left alone.
    if (std::exchange(packed.firstInstance, batch.first) != batch.first) {
        constexpr size_t row = sizeof(Vec4);
        static constexpr Graphics::VertexArray::Attribute attributes[] = {
            {4, GL_FLOAT, 0},
            {4, GL_FLOAT, row},
            {4, GL_FLOAT, 2 * row},
            {4, GL_FLOAT, offsetof(MeshInstance, tint)},
            {4, GL_FLOAT, offsetof(MeshInstance, effect)}};
        instances.Bind();
        Graphics::VertexArray::Set(4, attributes, sizeof(MeshInstance), size_t(batch.first) * sizeof(MeshInstance),
                                   true);
    }
    Graphics::Draw(GL_TRIANGLES, int(batch.mesh->corners.size()), batch.count);
}

// ---- the shadow

constexpr float tallest = 5;  // units above the ground within which shadows fall

// Fits the sun's view to the ground that the camera sees.
static Mat4 ShadowSpace(const View& view, int shadowSize)
{
    // The four corner rays of the camera are cut to the stretch where shadows can be seen. The
    // ends of these stretches, turned into the sun's axes, give the box that the map must cover.
    const Vec3 sunFrom = glm::normalize(view.light.sunFrom);
    // With the sun almost straight above, the usual upward direction would be parallel to the view
    // and leave no usable axes, so another one steps in.
    const Mat4 turn = glm::lookAtLH(Vec3(0), -sunFrom, std::abs(sunFrom.y) > 0.99f ? Vec3(0, 0, 1) : Vec3(0, 1, 0));
    const Mat4 fromScreen = glm::inverse(view.projection * view.toCamera);

    Vec3 least(1e9f), most(-1e9f);
    for (const Vec2 corner : {Vec2(-1, -1), Vec2(1, -1), Vec2(1, 1), Vec2(-1, 1)}) {
        const Vec4 far = fromScreen * Vec4(corner, 1, 1);
        const Vec3 way = glm::normalize(Vec3(far) / far.w - view.eye);
        // Distance along the ray to a height. From 10 above the ground, with way.y at -0.5, the
        // ground is 20 away and the top of the layer 10. Rays that do not descend never arrive,
        // and get a huge number instead.
        const auto until = [&](float height) { return way.y < 0 ? (height - view.eye.y) / way.y : 1e9f; };
        const float ground = view.light.ground, top = ground + tallest;
        // From above the layer a ray counts only from where it enters it, from within at once. The
        // limit keeps rays towards the sky from giving a boundless box.
        const float start = view.eye.y > top ? std::min(until(top), 1e4f) : 0;
        // With a shadowReach of 30, the ray in the example above runs from 10 to 20, where it
        // meets the ground. A flat one ends 30 after its start.
        const float end = std::min(until(ground), start + view.light.shadowReach);
        for (const float away : {start, end}) {
            const Vec3 position = Vec3(turn * Vec4(view.eye + way * away, 1));
            least = glm::min(least, position);
            most = glm::max(most, position);
        }
    }

    // Whole steps keep the shadow's edge still while the camera moves.
    const float size = std::ceil(std::max(most.x - least.x, most.y - least.y) / 4) * 4 + 2;
    // Eight texels of the map. An extent of 21 gives a size of 24 + 2 = 26, and at 2048 texels a
    // step of about 0.1. The 2 units to spare make up for the middle being rounded by up to half a
    // step.
    const float step = size / shadowSize * 8;
    const Vec2 middle = glm::round(Vec2(least + most) / 2.f / step) * step;
    constexpr float room = 40;  // for what stands between the sun and the ground seen
    return glm::orthoLH_NO(middle.x - size / 2, middle.x + size / 2, middle.y - size / 2, middle.y + size / 2,
                           least.z - room, most.z + room) *
           turn;
}

namespace {
// In texels of the shadow map, from its lower left corner, as glScissor takes it.
struct Square {
    int left, bottom, size;
};
}  // namespace

// The part of the shadow map that matters. Clearing all of it takes longer than drawing a model.
static Square ShadowPart(const View& view, const Mat4& toShadow, int shadowSize)
{
    // Without a radius there is nothing to narrow it down to, so the whole map counts.
    if (view.around.radius <= 0) return {0, 0, shadowSize};
    // The length of the first row tells how much of the map's -1 to 1 one world unit takes. For a
    // size of 26 that is 2 / 26, or about 79 texels of 2048, so a radius of 2 reaches 157 + 4
    // texels to each side.
    const float texels = shadowSize / 2.f, scale = glm::length(Vec3(glm::row(toShadow, 0)));
    // Adding 1 turns -1 to 1 into 0 to 2, which half the map's size then scales to texels.
    const Vec2 middle = Vec2(toShadow * Vec4(view.around.middle, 1)) + 1.f;
    const int reach = int(view.around.radius * scale * texels) + 4;
    return {int(middle.x * texels) - reach, int(middle.y * texels) - reach, 2 * reach};
}

void WorldPainter::DrawShadows(const View& view, const Mat4& toShadow)
{
    // The old map may stay as it is: at a strength of 0 the shader gives full sun whatever the map
    // holds.
    if (view.light.shadow <= 0) return;
    glBindFramebuffer(GL_FRAMEBUFFER, shadowFrame);
    glViewport(0, 0, shadowSize, shadowSize);
    const auto [left, bottom, size] = ShadowPart(view, toShadow, shadowSize);
    glEnable(GL_SCISSOR_TEST);
    glScissor(left, bottom, size, size);
    // Clearing obeys the scissor too, so it must come before the square is made smaller, or the
    // edge would keep old depths.
    glClear(GL_DEPTH_BUFFER_BIT);
    // The edge stays empty: what lies beyond it is in the sun.
    glScissor(left + 1, bottom + 1, size - 2, size - 2);
    shadow.Use();
    glUniformMatrix4fv(shadow.At("toShadow"), 1, false, glm::value_ptr(toShadow));
    // Moves the stored depths a little away from the sun, so that lit faces do not shadow
    // themselves through rounding.
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.5f, 4);
    for (const MeshBatch& batch : view.batches) {
        // Unlit and see-through batches cast no shadow. Cutout ones cast that of their whole
        // faces, as the shadow shader reads no image.
        const bool b_solid = batch.look == Shader::Look::lit || batch.look == Shader::Look::cutout;
        if (batch.b_castsShadow && b_solid) DrawBatch(batch);
    }
    glDisable(GL_POLYGON_OFFSET_FILL);
    glDisable(GL_SCISSOR_TEST);
}

// ---- the picture

static constexpr std::initializer_list<const char*> meshAttributes = {
    "position", "normal", "colour", "inTexture", "row0", "row1", "row2", "tint", "effect"};

// Both shaders get the same defines, because what RICH adds to the outputs of one has to match the
// inputs of the other.
static Program SurfaceProgram(const std::string& defines)
{
    return {defines + surfaceVertex, defines + surfaceFragment, meshAttributes};
}

// HOLES has an effect only together with RICH, as its discard stands within that part of the
// shader.
WorldPainter::Surfaces::Surfaces(const std::string& defines)
    : plain(SurfaceProgram(defines)),
      rich(SurfaceProgram(defines + "#define RICH\n")),
      withHoles(SurfaceProgram(defines + "#define RICH\n#define HOLES\n"))
{
}

WorldPainter::WorldPainter()
    : sky(skyVertex, skyFragment, {}),
      shadow(shadowVertex, shadowFragment, meshAttributes),
      effect(effectVertex, effectFragment, {"position", "inTexture", "colour"}),
      surfaces(""),
      effectPoints({{3, GL_FLOAT, offsetof(EffectPoint, position)},
                    {2, GL_FLOAT, offsetof(EffectPoint, inTexture)},
                    {4, GL_FLOAT, offsetof(EffectPoint, colour)}},
                   sizeof(EffectPoint))
{
    // Has to come first: as shadowSize is still 0, it allocates the map and leaves it bound, and
    // the texture settings below apply to what is bound.
    SetQuality(PictureQuality::full);
    Graphics::SetSmooth(GL_LINEAR);
    // The shader's sampler2DShadow needs this: a lookup then returns the outcome of a depth
    // comparison instead of the depth.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glGenFramebuffers(1, &shadowFrame);
    glBindFramebuffer(GL_FRAMEBUFFER, shadowFrame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, shadowMap.id, 0);
}

// May be called at any time between draws. The map is reallocated under the same id, so it stays
// attached to shadowFrame.
void WorldPainter::SetQuality(PictureQuality quality)
{
    b_quick = quality != PictureQuality::full;
    // Compiled at the first lower quality and kept from then on, so that switching back and forth
    // costs nothing more.
    if (b_quick && !quickSurfaces) quickSurfaces.emplace("#define QUICK\n");
    // Indexed by the value of the quality, so the order here must follow that of the enum, with
    // full as 0.
    constexpr int shadowSizes[] = {2048, 1024, 512};
    const int size = shadowSizes[int(quality)];
    if (std::exchange(shadowSize, size) == size) return;
    Graphics::BindTexture(1, shadowMap.id);
    // The new map has no defined contents until DrawShadows clears it.
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT16, size, size, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_SHORT, nullptr);
}

void WorldPainter::Draw(const View& view, const Graphics::RenderTarget& target)
{
    // Leaves the target untouched, without even clearing it.
    if (view.IsEmpty()) return;

    glFrontFace(GL_CW);
    glEnable(GL_CULL_FACE);
    glEnable(GL_DEPTH_TEST);
    glDisable(GL_BLEND);
    // DrawEffects and see-through batches leave depth writing off, and then neither depth clear
    // below would do anything.
    glDepthMask(true);

    // Before both passes, as the batches point into this buffer by index.
    instances.Fill(view.instances);
    const Mat4 toShadow = ShadowSpace(view, shadowSize);
    DrawShadows(view, toShadow);

    target.DrawHere();
    // With neither flag set the colours stay, and this view is drawn over what the target already
    // shows. The depth always starts afresh.
    target.Clear(GL_DEPTH_BUFFER_BIT | (view.b_background || view.b_clear ? GL_COLOR_BUFFER_BIT : 0));
    DrawMeshes(view, toShadow);
    DrawEffects(view);
    target.ForgetDepth();
}

static void SetColour(GLint location, Colour colour, float strength = 1)
{
    glUniform3f(location, colour.r * strength, colour.g * strength, colour.b * strength);
}

void WorldPainter::DrawSky(const View& view)
{
    sky.Use();
    // Without the camera's position the inverse yields directions, not points in the world.
    const Mat4 turnOnly = Mat4(glm::mat3(view.toCamera));
    glUniformMatrix4fv(sky.At("toWay"), 1, false, glm::value_ptr(glm::inverse(view.projection * turnOnly)));
    SetColour(sky.At("skyTop"), view.light.skyTop);
    SetColour(sky.At("skyEdge"), view.light.skyEdge);
    // The one large triangle runs counter-clockwise on the screen and would be culled, since
    // clockwise faces are the front here.
    glDisable(GL_CULL_FACE);
    // The sky lies at the farthest depth, the same value that clearing leaves, so GL_LESS would
    // reject it everywhere.
    glDepthFunc(GL_LEQUAL);
    Graphics::DrawEverywhere();
    glDepthFunc(GL_LESS);
    glEnable(GL_CULL_FACE);
}

// Uniforms belong to a program, so each one needs this call for each view before it draws. It
// leaves that program in use.
void WorldPainter::SetLight(const Program& program, const View& view, const Mat4& toShadow) const
{
    const Light& light = view.light;
    program.Use();
    glUniformMatrix4fv(program.At("toScreen"), 1, false, glm::value_ptr(view.projection * view.toCamera));
    glUniformMatrix4fv(program.At("toShadow"), 1, false, glm::value_ptr(toShadow));
    glUniform3fv(program.At("sunFrom"), 1, glm::value_ptr(glm::normalize(light.sunFrom)));
    glUniform3fv(program.At("eye"), 1, glm::value_ptr(view.eye));
    SetColour(program.At("sun"), light.sun, light.sunStrength);
    SetColour(program.At("skyLight"), light.skyLight, light.skyStrength);
    SetColour(program.At("groundLight"), light.groundLight, light.skyStrength);
    SetColour(program.At("skyTop"), light.skyTop);
    SetColour(program.At("skyEdge"), light.skyEdge);
    // The shader divides by the difference of the two, so they must not be equal.
    glUniform2f(program.At("fogRange"), light.fogFrom, light.fogTo);
    glUniform1f(program.At("ground"), light.ground);
    glUniform1f(program.At("shadowStrength"), light.shadow);
    // One texel in texture coordinates, by which the shader spreads its four lookups.
    glUniform1f(program.At("shadowTexel"), 1.f / shadowSize);
    glUniform1i(program.At("image"), 0);
    glUniform1i(program.At("shadows"), 1);
}

// Whatever the plain program cannot draw: images, holes, and any look other than lit and unlit. A
// cutout batch counts even without a texture.
static bool IsRich(const MeshBatch& batch)
{
    return batch.texture || batch.cutoff > 0 || (batch.look != Shader::Look::lit && batch.look != Shader::Look::unlit);
}

static bool IsSeenThrough(const MeshBatch& batch)
{
    return batch.look == Shader::Look::additive || batch.look == Shader::Look::transparent;
}

void WorldPainter::DrawMeshes(const View& view, const Mat4& toShadow)
{
    // DrawShadows has just drawn into this map, and from here on it is only read.
    Graphics::BindTexture(1, shadowMap.id);
    glDisable(GL_BLEND);
    const Surfaces& programs = b_quick ? *quickSurfaces : surfaces;
    const Program& plain = programs.plain;
    SetLight(plain, view, toShadow);
    for (const MeshBatch& batch : view.batches) {
        if (IsRich(batch)) continue;
        glUniform1i(plain.At("b_unlit"), batch.look == Shader::Look::unlit);
        DrawBatch(batch);
    }

    // Both are set up before the loops, because DrawRich switches between them from batch to
    // batch.
    SetLight(programs.rich, view, toShadow);
    SetLight(programs.withHoles, view, toShadow);
    // Fits colours that are already multiplied by alpha. An additive batch writes an alpha of 0,
    // so 0.3 over 0.5 gives 0.8.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    for (const MeshBatch& batch : view.batches)
        if (IsRich(batch) && !IsSeenThrough(batch)) DrawRich(programs, batch);

    // Only where nothing solid stands; a battle's ground leaves none of it.
    if (view.b_background) DrawSky(view);

    // Last, so that the sky is already there to shine through. They are blended in the order of
    // the batches; nothing sorts them here.
    for (const MeshBatch& batch : view.batches)
        if (IsSeenThrough(batch)) DrawRich(programs, batch);
}

// Expects SetLight to have run on both programs for this view. Blending and depth writing stay as
// this batch sets them.
void WorldPainter::DrawRich(const Surfaces& programs, const MeshBatch& batch)
{
    const Program& rich = batch.cutoff > 0 ? programs.withHoles : programs.rich;
    rich.Use();
    const bool b_bright = batch.look == Shader::Look::additive;
    const bool b_clear = IsSeenThrough(batch);
    b_clear ? glEnable(GL_BLEND) : glDisable(GL_BLEND);
    // See-through things are still hidden by solid ones, but do not hide what is drawn after them.
    glDepthMask(!b_clear);
    glUniform1f(rich.At("cutoff"), batch.cutoff);
    glUniform1i(rich.At("b_textured"), batch.texture != nullptr);
    glUniform1i(rich.At("b_clear"), b_clear);
    glUniform1i(rich.At("b_bright"), b_bright);
    // Additive batches count as glowing fully: they take neither sun, shadow nor haze.
    glUniform1i(rich.At("b_unlit"), b_bright || batch.look == Shader::Look::unlit);
    glUniform2f(rich.At("textureOffset"), batch.textureOffset.x, batch.textureOffset.y);
    const GLuint texture = Graphics::IdOf(batch.texture);
    Graphics::BindTexture(0, texture);
    // Lets a textureOffset that moves beyond 1 wrap around.
    if (batch.texture) Graphics::RepeatTexture(texture);
    DrawBatch(batch);
}

void WorldPainter::DrawEffects(const View& view)
{
    if (view.points.empty()) return;
    effect.Use();
    glUniformMatrix4fv(effect.At("toScreen"), 1, false, glm::value_ptr(view.projection * view.toCamera));
    glUniform1i(effect.At("image"), 0);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // Effects are tested against the depth of the meshes, but never cut into one another.
    glDepthMask(false);
    // The quads can be seen from both sides.
    glDisable(GL_CULL_FACE);

    effectPoints.Fill(view.points);
    for (const EffectBatch& batch : view.effects) {
        Graphics::BindTexture(0, Graphics::IdOf(batch.texture));
        // Batches count points, and a quad has four: a first of 8 and a count of 12 mean three
        // quads from number 2 on. Both must be multiples of four.
        effectPoints.Draw(batch.first / 4, batch.count / 4);
    }
}

}  // namespace engine
