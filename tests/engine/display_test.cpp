/*
 * Checks drawing from single pictures and glyphs up to whole frames. Meshes, cameras and particles
 * are tested by their numbers, a portrait by its pixels, and a frame by the batches that
 * CollectFrame gathers before anything is drawn. Cases with objects reset the shared World first,
 * and where Display or Screen could carry state from one case to another, the case closes or sets
 * it itself.
 */
#include <doctest/doctest.h>

#include <pugixml.hpp>

#include "data/Layers.h"
#include "engine/core/World.h"
#include "engine/display/Display.h"
#include "engine/display/Portrait.h"
#include "engine/drawing/Font.h"
#include "engine/drawing/Frame.h"
#include "engine/drawing/Model.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/Shapes.h"

using namespace engine;

TEST_CASE("a picture comes back from its PNG file as it was")
{
    Texture picture;
    picture.width = 3;
    picture.height = 2;
    // Six pixels of four bytes, running from 0 to 230, so no two bytes are alike. Alpha varies
    // too, so colours must survive under partly clear pixels.
    for (int i = 0; i < 24; ++i) picture.pixels.push_back(uint8_t(i * 10));

    const AssetRef<Texture> read = DecodeTexture(EncodePng(picture));
    REQUIRE(read);
    CHECK(read->width == 3);
    CHECK(read->pixels == picture.pixels);
    CHECK(!DecodeTexture("no picture"));
}

TEST_CASE("glyphs come from the font that has them, at their true size")
{
    const Font plain;
    Font bold;
    bold.b_bold = true;
    // A glyph without a page has nothing to draw. A space still moves the pen, whereas U+FE0F,
    // which merely selects the emoji form of the letter before it, has no width at all. The same
    // sign comes plain or coloured depending on the asEmoji flag.
    struct {
        char32_t letter;
        bool b_drawn, b_coloured;
    } cases[] = {{'A', true, false}, {' ', false, false}, {U'关', true, false},         {U'한', true, false},
                 {U'⚡', true, true}, {U'▶', true, false}, {U'▶' | asEmoji, true, true}, {0xFE0F, false, false}};
    for (const auto& [letter, b_drawn, b_coloured] : cases) {
        CAPTURE(uint32_t(letter));
        const Glyph& glyph = GlyphOf(plain, 24, letter);
        CHECK((glyph.page != nullptr) == b_drawn);
        CHECK(glyph.b_coloured == b_coloured);
        CHECK((glyph.advance > 0) == (letter != 0xFE0F));
    }

    const Glyph& letter = GlyphOf(plain, 40, 'H');
    // An H is 0.714 of the font size high: 28.56 at size 40, give or take 5 percent.
    CHECK(letter.to.y - letter.from.y == doctest::Approx(0.714 * 40).epsilon(0.05));
    CHECK(GlyphOf(plain, 20, 'H').advance == doctest::Approx(letter.advance / 2).epsilon(0.01));
    CHECK(GlyphOf(bold, 40, 'H').advance > letter.advance);
    // The last argument widens the glyph on its sides, so the lower edge moves down by the same 3.
    CHECK(GlyphOf(plain, 40, 'H', 3).to.y == doctest::Approx(letter.to.y + 3).epsilon(0.05));
    CHECK(Ascent(plain, 40) < LineHeight(plain, 40));
}

TEST_CASE("the faces of models look outwards, and upwards on the ground")
{
    // Any mistake reported while reading fails the case at once, with its text. The document ends
    // with this call, so the mesh may not depend on it afterwards.
    const auto read = [](const std::string& body) {
        pugi::xml_document document;
        document.load_string(("<model>" + body + "</model>").c_str());
        return ReadModel(document.document_element(),
                         [](pugi::xml_node, const std::string& mistake) { FAIL_CHECK(mistake); });
    };
    for (const char* body : {"<box size='1 2 3'/>", "<box size='1 2 3' bevel='0.1' turn='10 20 30'/>", "<ball/>",
                             "<cylinder top='1' bottom='0.5' sides='6'/>", "<cylinder top='0' bottom='1'/>",
                             "<star peak='0.2'/>", "<plate corners='0 1, -1 -1, 0 -0.2, 1 -1'/>"}) {
        CAPTURE(body);
        const AssetRef<Mesh> mesh = read(body);
        // These bodies stand around the origin, so a normal that points outwards forms a sharp
        // angle with the position of its point. A body moved away from the origin could not be
        // tested like this.
        for (const MeshPoint& point : mesh->points) CHECK(glm::dot(point.normal, point.position) > 0);
    }
    // The same triangle appears with its corners in both directions, since the face must look up
    // whichever way round it is written.
    for (const char* body : {"<disc/>", "<polygon corners='0 0, 0 1, 1 0'/>", "<polygon corners='0 0, 1 0, 0 1'/>",
                             "<road way='0 0, 5 0, 5 5, -2 5'/>"}) {
        CAPTURE(body);
        const AssetRef<Mesh> mesh = read(body);
        // Without this an empty mesh would pass, as the loop below would have nothing to check.
        CHECK(mesh->points.size() >= 3);
        for (const MeshPoint& point : mesh->points) CHECK(point.normal.y == doctest::Approx(1));
    }
    CHECK(read("<box size='2 2 2' at='0 5 0' colour='#ff0000'/>")->GetBounds().middle.y == doctest::Approx(5));
}

TEST_CASE("a portrait shows the same in a corner of the canvas of a larger one")
{
    World::Reset();
    const auto mesh = std::make_shared<Mesh>();
    Shapes::AddBox(*mesh, {}, Vec3(1));
    Object& model = Object::Create("model");
    model.Add<MeshRenderer>().mesh = mesh;

    constexpr int times = 5;
    // The large portrait comes first, so the small one is drawn when a larger canvas has already
    // been in use.
    const Texture large = DrawPortrait(model, {.width = 100 * times, .height = 80 * times});
    const Texture small = DrawPortrait(model, {.width = 100, .height = 80});
    int furthest = 0;
    for (int i = 0; i < 100 * 80; ++i) {
        int alpha = 0;
        for (int j = 0; j < times * times; ++j) {
            // Each small pixel stands for a block of 5 by 5 large ones. Pixel 205 is column 5 of
            // row 2, so its block begins at x 25, y 10, and j walks through it row by row.
            const int x = i % 100 * times + j % times, y = i / 100 * times + j / times;
            alpha += large.pixels[(size_t(y) * large.width + x) * 4 + 3];
        }
        furthest = std::max(furthest, std::abs(alpha / (times * times) - small.pixels[size_t(i) * 4 + 3]));
    }
    // The averages may differ by less than 80 of 255, which leaves room for edges that the two
    // sizes smooth differently.
    CHECK(furthest < 80);
    Display::Close();
}

TEST_CASE("a camera finds the place of a point on the screen and back")
{
    World::Reset();
    Camera& camera = Object::Create("camera").Add<Camera>();
    camera.object->SetPosition({3, 20, -15});
    camera.object->LookAt({3, 0, 0});
    camera.fieldOfView = 30;

    // Screen places are counted from the middle, so the point looked at comes out as zero.
    CHECK(glm::length(Vec2(camera.ToScreen({3, 0, 0}))) < 0.01f);
    CHECK(camera.ToScreen({5, 0, 0}).x > 0);
    CHECK(camera.ToScreen({3, 0, 4}).y > 0);  // farther away is higher up
    // Seen from the target, this point is exactly twice as far out as the camera, (0, 40, -30)
    // against (0, 20, -15). It lies straight behind the camera, which a negative z tells.
    CHECK(camera.ToScreen({3, 40, -30}).z < 0);

    camera.SetEnabled(false);  // conversions go on
    for (const Vec3 point : {Vec3(5, 0, 1), Vec3(-4, 2, 6)}) {
        const Vec3 seen = camera.ToScreen(point);
        const Ray ray = camera.RayThrough(seen);
        // The cross product vanishes when the point lies on the line of the ray, so this undoes
        // ToScreen without knowing the depth.
        CHECK(glm::length(glm::cross(ray.direction, point - ray.origin)) < 0.01f);
        const Vec4 drawn = camera.Projection() * camera.View() * Vec4(point, 1);
        // The matrices give -1 to 1 across the screen; times half the width this must be the same
        // pixel as ToScreen found.
        CHECK(drawn.x / drawn.w * Screen::Size().x / 2 == doctest::Approx(seen.x).epsilon(0.001));
    }
}

TEST_CASE("a frame draws equal meshes with one call, clear ones last, and only what the camera's layers hold")
{
    World::Reset();
    Camera& camera = Object::Create("camera").Add<Camera>();
    camera.object->SetPosition({0, 0, -20});
    camera.layers.bits = Layers::Mask(Layers::Default);

    const auto mesh = std::make_shared<Mesh>();
    Shapes::AddBox(*mesh, {}, Vec3(1));
    const auto clear = std::make_shared<Material>();
    clear->shader = FindShader("Transparent/Diffuse");
    const auto put = [&](Vec3 place, const AssetRef<Material>& material, int layer) -> MeshRenderer& {
        MeshRenderer& renderer = Object::Create("box").Add<MeshRenderer>();
        renderer.object->SetPosition(place);
        renderer.object->layer = uint8_t(layer);
        renderer.mesh = mesh;
        renderer.material = material;
        return renderer;
    };
    put({0, 0, 0}, clear, Layers::Default);
    put({1, 0, 0}, nullptr, Layers::Default).OwnMaterial().SetColour("_AlbedoColor", {1, 0, 0, 1});
    put({2, 0, 0}, nullptr, Layers::Default);
    put({3, 0, 0}, nullptr, Layers::Enemy);
    // With the camera 20 away, a box 500 to the side lies far outside the view and must be left
    // out.
    put({500, 0, 0}, nullptr, Layers::Default);
    put({4, 0, 0}, nullptr, Layers::Default).SetEnabled(false);

    const Frame frame = CollectFrame();
    REQUIRE(frame.layers.size() == 1);
    const View& view = frame.layers[0].view;
    REQUIRE(view.batches.size() == 2);
    // Of six boxes three remain. The red one and the plain one share a batch although one has a
    // material of its own, so a different colour alone does not split a batch. The clear box was
    // made first but comes last.
    CHECK(view.batches[0].count == 2);
    CHECK(view.batches[1].look == Shader::Look::transparent);
}

TEST_CASE("particles live on game time, without a window")
{
    World::Reset();
    Object& object = Object::Create("sparks");
    ParticleSystem& sparks = object.Add<ParticleSystem>();
    sparks.burst = 5;
    sparks.duration = 0.1f;
    sparks.life = {0.5f, 0.5f};

    World::Frame(0.02);
    CHECK(sparks.Specks().size() == 5);
    SetTimeScale(0);
    // Two real seconds pass here, far more than the specks live, but at scale 0 they do not age.
    for (int i = 0; i < 100; ++i) World::Frame(0.02);
    CHECK(sparks.IsPlaying());
    SetTimeScale(1);
    // Another 0.6 s of game time outlasts both the 0.1 s of duration and the 0.5 s of life.
    for (int i = 0; i < 30; ++i) World::Frame(0.02);
    CHECK(!sparks.IsPlaying());

    object.SetActive(false);
    object.SetActive(true);  // restarts it
    World::Frame(0.02);
    CHECK(sparks.Specks().size() == 5);

    sparks.b_loop = true;
    sparks.Play();
    for (int i = 0; i < 200; ++i) World::Frame(0.02);
    CHECK(sparks.IsPlaying());
    sparks.Stop();
    // After Stop a looping system needs no more than the life of its last specks, 0.5 s, to end;
    // these frames last 0.6 s.
    for (int i = 0; i < 30; ++i) World::Frame(0.02);
    CHECK(!sparks.IsPlaying());
}

namespace {
// Keeps a half-sized copy of the first picture it is given and then switches itself off, so later
// frames do not overwrite it.
class Waiting : public CameraHook {
public:
    AssetRef<Texture> frame;
    void OnDrawn(const AssetRef<Texture>& drawn) override
    {
        frame = TemporaryTexture(drawn->width / 2, drawn->height / 2);
        DrawInto(*frame, *drawn);
        SetEnabled(false);
    }
};
}  // namespace

TEST_CASE("a camera hook gets its picture also without a display, once its camera is on")
{
    World::Reset();
    Screen::SetPixels();  // another case may have had a window
    Object& object = Object::Create("blur");
    object.Add<Camera>().SetEnabled(false);
    const Waiting& hook = object.Add<Waiting>();
    World::Frame(0.02);
    // The hook is enabled, but its camera is not, so there was no picture to hand over.
    CHECK(!hook.frame);
    object.Get<Camera>()->SetEnabled(true);
    World::Frame(0.02);
    REQUIRE(hook.frame);
    // Half the width that the screen has after SetPixels without arguments.
    CHECK(hook.frame->width == 667);
    CHECK(!hook.IsEnabled());
}
