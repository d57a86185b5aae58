// What keeps the game light on a phone, and within a finger's reach.
#include <SDL_mixer.h>

#include "engine/assets/Resources.h"
#include "engine/audio/Sound.h"
#include "engine/display/Quality.h"
#include "engine/drawing/Font.h"
#include "engine/drawing/Frame.h"
#include "engine/drawing/PackedPixels.h"
#include "engine/drawing/Screen.h"
#include "engine/ui/Groups.h"
#include "engine/ui/Text.h"
#include "engine/ui_world.h"
#include "testing.h"

using namespace engine;

TEST_CASE("packed pixels come back premultiplied, and damaged ones are refused")
{
    Texture picture;
    picture.width = 700;
    picture.height = 601;
    std::vector<uint8_t> pixels(700 * 601 * 4), wanted(pixels.size()), found(pixels.size());
    for (size_t i = 0; i < pixels.size(); ++i) pixels[i] = uint8_t(i % 251);
    Premultiply(pixels, wanted.data());
    const std::string packed = PackPixels(pixels);
    picture.packed.assign(packed.begin(), packed.end());

    CHECK(UnpackPixels(picture, found.data()));
    CHECK(found == wanted);
    picture.packed.pop_back();
    CHECK_FALSE(UnpackPixels(picture, found.data()));
}

TEST_CASE("music is packed as a stream that the mixer library reads at its full length")
{
    Resources::SetFolders({PackedContent()});
    const AssetRef<Sound> music = Resources::Get<Sound>("battle_audio/musci_battle");
    Resources::SetFolders({});
    REQUIRE(music);
    CHECK(music->samples.empty());

    setenv("SDL_AUDIODRIVER", "dummy", 1);
    REQUIRE(Mix_OpenAudio(music->rate, AUDIO_S16SYS, 2, 1024) == 0);
    Mix_Music* stream = Mix_LoadMUS_RW(SDL_RWFromConstMem(music->ogg.data(), int(music->ogg.size())), true);
    REQUIRE(stream);
    CHECK(Mix_MusicDuration(stream) == doctest::Approx(music->Seconds()));
    Mix_FreeMusic(stream);
    Mix_CloseAudio();
}

TEST_CASE("a slow device is eased within two seconds, and gets its quality back when it can")
{
    QualityChooser chooser;
    const auto play = [&](double seconds, double frame) {
        for (; seconds > 0; seconds -= frame) chooser.AddFrame(frame);
        return chooser.Chosen();
    };
    CHECK(play(1, 1) == PictureQuality::full);  // one long frame
    CHECK(play(1, 0.016) == PictureQuality::full);
    CHECK(play(1.8, 0.22) == PictureQuality::half);
    CHECK(play(4, 0.016) == PictureQuality::plain);
    CHECK(play(1, 0.05) == PictureQuality::half);
    CHECK(play(4, 0.016) == PictureQuality::half);  // it has learnt from that try
    for (int i = 0; i < 10; ++i) {
        play(3, 0.016);
        chooser.AddFrame(0.033);  // a dropped frame
    }
    CHECK(chooser.Chosen() == PictureQuality::full);

    for (int i = 0; i < 16; ++i)  // two seconds of jerks
        for (const double frame : {0.025, 0.1}) chooser.AddFrame(frame);
    CHECK(chooser.Chosen() == PictureQuality::half);
}

TEST_CASE_FIXTURE(UiWorld, "what lies behind an opaque page is not drawn")
{
    Object::Create("camera").Add<Camera>();
    AddImage("behind", {0, 0}, {100, 100});
    Image& page = *AddImage("page", {0, 0}, Screen::Size()).Get<Image>();
    AddImage("in front", {0, 0}, {100, 100});
    CHECK(CollectFrame().top.quads.size() == 2);
    CHECK_FALSE(CollectFrame().layers[0].view.b_background);

    page.colour.a = 0.9f;
    CHECK(CollectFrame().top.quads.size() == 3);
    CHECK(CollectFrame().layers[0].view.b_background);
}

TEST_CASE_FIXTURE(UiWorld, "a closed panel is laid out in the frame in which it opens")
{
    Object& parked = Object::CreateUI("parked");
    parked.Add<Canvas>().SetEnabled(false);
    Object& list = AddImage("list", {0, 0}, {100, 0}, &parked);
    list.Add<VerticalGroup>();
    list.Add<SizeFitter>();
    Frame();
    AddImage("row", {0, 0}, {100, 40}, &list);
    Frame();
    CHECK(list.Size().y == 0);

    list.SetParent(canvas.Get());
    Frame();
    CHECK(list.Size().y == 40);
}

TEST_CASE_FIXTURE(UiWorld, "a resize drops the glyphs, and a text that was hidden meanwhile gets new ones")
{
    Object& label = Object::CreateUI("label", canvas.Get());
    label.Add<Text>().text = "W";
    CollectFrame();
    Screen::SetPixels(2000, 1125);
    GlyphOf({}, 24, 'x');
    Screen::SetPixels(1334, 750);

    const Glyph& first = GlyphOf({}, 24, 'x');
    CHECK(first.area[0] * float(first.page->width) == 1);
    CHECK(CollectFrame().top.quads[0].uvs[0].x > first.area[2]);
}

TEST_CASE_FIXTURE(UiWorld, "a touch that just misses goes to the nearest small button, but not below a pop-up")
{
    std::string pressed;
    AddImage("ground", {0, 0}, {600, 600});
    for (const auto& [name, x] : {std::pair("a", 0.f), {"b", 50.f}}) {
        Object& button = AddImage(name, {x, 0}, {30, 30});
        button.Add<Button>().pressed.Add(button, [&] { pressed += button.GetName(); });
    }
    for (const Vec2 point : {Vec2(-35, 35), Vec2(22, 0), Vec2(28, 0), Vec2(-40, 0)}) Tap(point);
    CHECK(pressed == "aab");

    AddImage("pop-up", {0, 0}, {40, 40});
    Tap({0, 18});
    Tap({-30, 0});
    CHECK(pressed == "aab");
}
