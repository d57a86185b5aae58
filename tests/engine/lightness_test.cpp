// What keeps the game light on a phone, and within a finger's reach.
#include <SDL_mixer.h>

#include <climits>
#include <filesystem>
#include <thread>

#include "engine/assets/Bundle.h"
#include "engine/assets/Resources.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Ogg.h"
#include "engine/audio/Synth.h"
#include "engine/display/Display.h"
#include "engine/display/Glyphs.h"
#include "engine/display/Graphics.h"
#include "engine/display/Quality.h"
#include "engine/display/Speaker.h"
#include "engine/drawing/Font.h"
#include "engine/drawing/Frame.h"
#include "engine/drawing/PackedPixels.h"
#include "engine/drawing/Screen.h"
#include "engine/storage/Files.h"
#include "engine/ui/Groups.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui_world.h"
#include "testing.h"

using namespace engine;

// Fills the bytes with a count that starts again after 250. A row of 700 pixels takes 2800 bytes,
// which is no multiple of 251, so neighbouring rows differ and a shifted or swapped row shows up
// in a comparison. The packing comes last because it works on the finished pixels.
static AssetRef<Texture> Striped(int width, int height)
{
    auto texture = std::make_shared<Texture>();
    texture->width = width;
    texture->height = height;
    for (int i = 0; i < width * height * 4; ++i) texture->pixels.push_back(uint8_t(i % 251));
    texture->packed = PackPixels(*texture);
    return texture;
}

TEST_CASE("packed pixels come back premultiplied, at full and half size, and damaged ones are refused")
{
    const AssetRef<Texture> texture = Striped(700, 602);
    std::vector<uint8_t> wanted(texture->pixels.size()), found;
    Premultiply(texture->pixels, wanted.data());
    // Unpacks in two calls that share soFar: the first is limited to 1, the second takes all the
    // rest. It returns false as soon as either call refuses, and found then holds whatever had
    // arrived by that time.
    const auto unpack = [&](Detail detail, size_t row) {
        found.clear();
        const auto take = [&](int top, int rows, const uint8_t* pixels) {
            // Bands must follow one another without gap or overlap: the first row of a band has to
            // be where the bytes so far end.
            CHECK(top * row == found.size());
            found.insert(found.end(), pixels, pixels + rows * row);
        };
        UnpackedSoFar soFar;  // the first band by itself, as in a quiet frame
        return UnpackPixels(*texture, detail, take, soFar, 1) && UnpackPixels(*texture, detail, take, soFar, INT_MAX);
    };

    CHECK(unpack(Detail::full, 700 * 4));
    CHECK(found == wanted);
    CHECK(unpack(Detail::half, 350 * 4));
    // Half size halves both sides, so 700 x 602 becomes 350 x 301 and a quarter of the bytes
    // remain.
    CHECK(found.size() == wanted.size() / 4);
    const uint8_t* last = &wanted.back();
    // The last byte at half size is the mean of the same channel in the last 2 x 2 block: the last
    // pixel, its left neighbour, and the two above them. Adding 2 before dividing by 4 rounds to
    // the nearest value. The mean is taken of premultiplied values, as wanted holds those.
    CHECK(found.back() == (last[0] + last[-4] + last[-700 * 4] + last[-701 * 4] + 2) / 4);

    // One missing byte at the end is enough for a refusal.
    texture->packed.bytes.pop_back();
    CHECK_FALSE(unpack(Detail::half, 350 * 4));
    // A width of 701 cannot be halved evenly, so such a texture has no half size to unpack.
    CHECK_FALSE(Striped(701, 602)->packed.HasHalf());
}

// A display prepares glyphs and textures of all that was ever taken from a bundle.
static void ResetWithTemplates()
{
    World::Reset();
    // A reference to an object that is already gone tests false, so those entries are passed over.
    for (const Ref<Object>& taken : Bundle::Templates())
        if (taken) taken->Destroy();
}

// Gives the picture on the display as the bytes of its PNG file, so that two pictures can be
// compared with ==. A file that can't be read gives an empty string, which is why the shot itself
// is checked as well.
static std::string Seen()
{
    std::filesystem::create_directories(Files::Where().data);
    const std::string path = Files::Where().data + "/seen.png";
    CHECK(Display::Shot(path));
    return Files::Read(path).value_or("");
}

TEST_CASE("a texture is uploaded in the detail it is drawn in, and gives way to others once it has left the screen")
{
    ResetWithTemplates();
    REQUIRE(Display::Open({.b_window = false, .quality = PictureQuality::half}));
    Object& canvas = Object::CreateUI("Canvas");
    canvas.Add<Canvas>();
    RawImage& image = Object::CreateUI("image", &canvas).Add<RawImage>();
    // Draws one frame with the given picture and size, and returns the texture bytes that the
    // display holds after it.
    const auto show = [&](const AssetRef<Texture>& texture, float size) {
        image.texture = texture;
        image.object->SetSize({size, size});
        World::Frame(0.02);
        Display::Draw();
        return Display::LastFrame().textureBytes;
    };
    // Four bytes a pixel, and a third more, which is what a chain of ever halved copies adds:
    // 5,592,405 bytes for 1024 x 1024.
    constexpr size_t full = 1024 * 1024 * 4 * 4 / 3;
    const AssetRef<Texture> first = Striped(1024, 1024);
    // What the display holds without the picture is measured first, so that the checks below count
    // the picture alone.
    const size_t others = show(nullptr, 1);

    // At 512 the half size of 512 x 512 is enough and costs a quarter. At 700 it is too coarse and
    // the full size is uploaded. Going back to 512 keeps the full size, as what is there already
    // need not be uploaded again.
    CHECK(show(first, 512) == others + full / 4);
    CHECK(show(first, 700) == others + full);
    CHECK(show(first, 512) == others + full);

    show(first, 700);
    const auto before = Seen();
    std::vector<AssetRef<Texture>> later;
    // The vector keeps all copies alive, so memory can go down only if the display drops textures
    // that are no longer shown. The limit is the budget, or two full textures if those are more,
    // since the picture just replaced may still be there beside the new one.
    while (later.size() * full < 2 * Graphics::textureBudget)
        CHECK(show(later.emplace_back(std::make_shared<Texture>(*first)), 700) <=
              std::max(Graphics::textureBudget, others + 2 * full));
    // Twice the budget has passed through since the first picture was shown, so this draws it
    // after it had to give way, and it must look as before.
    show(first, 700);
    // The second pair of brackets hands doctest a plain bool, so a failure does not print whole
    // PNG files.
    CHECK((Seen() == before));
    Display::Close();
}

TEST_CASE("a page with much to upload is drawn once all of it is there, two megabytes a frame")
{
    ResetWithTemplates();
    REQUIRE(Display::Open({.b_window = false, .quality = PictureQuality::half}));
    Object& canvas = Object::CreateUI("Canvas");
    canvas.Add<Canvas>();
    World::Frame(0.02);
    // The empty page has to be ready first, or its own uploads would count among the frames below.
    REQUIRE(Display::DrawWhenReady());
    for (int i = 0; i < 3; ++i) {
        RawImage& image = Object::CreateUI("image", &canvas).Add<RawImage>();
        image.texture = Striped(700, 602);
        image.object->SetSize({600, 500});
    }
    // Three pictures of 700 x 602 x 4 bytes make 5,056,800 bytes. Two frames of 2,097,152 are too
    // few for that and three are enough, so the third call is the first to draw.
    for (const bool b_ready : {false, false, true}) {
        CHECK(Display::DrawWhenReady() == b_ready);
        CHECK(Display::LastFrame().uploadedBytes <= 2 << 20);
    }
    Display::Close();
}

TEST_CASE("the glyphs of hidden texts, and of those that are expected, are made before they are seen")
{
    ResetWithTemplates();
    REQUIRE(Display::Open({.b_window = false, .quality = PictureQuality::half}));
    Object& canvas = Object::CreateUI("Canvas");
    canvas.Add<Canvas>();
    Text& label = Object::CreateUI("label", &canvas).Add<Text>();
    // No other test in this file uses this size, so none of them has made these glyphs before.
    label.size = 43;
    label.text = "hid";
    label.later = {"lat"};
    label.object->SetActive(false);
    const auto draw = [] {
        World::Frame(0.02);
        Display::Draw();
        return GlyphCount();
    };
    // Glyphs made ahead may take several frames, so the count is taken in the sixth.
    for (int i = 0; i < 5; ++i) draw();
    const size_t made = draw();
    label.object->SetActive(true);
    CHECK(draw() == made);
    label.text = "lat";
    CHECK(draw() == made);
    label.text = "new";
    // The letters n, e and w occur neither in "hid" nor in "lat", so exactly three glyphs are
    // added in the frame that shows them. This also proves that the count does move when something
    // is missing.
    CHECK(draw() == made + 3);
    Display::Close();
}

TEST_CASE("glyphs that came after their atlas was uploaded are there again in the next display")
{
    ResetWithTemplates();
    Object& canvas = Object::CreateUI("Canvas");
    canvas.Add<Canvas>();
    Text& label = Object::CreateUI("label", &canvas).Add<Text>();
    label.size = 47;
    // The text is set before the display opens, so its first picture already has to show it.
    const auto seen = [&](const char* text) {
        label.text = text;
        REQUIRE(Display::Open({.b_window = false, .quality = PictureQuality::half}));
        return Seen();
    };
    const auto blank = seen("");
    // This picture is not compared. The call puts a glyph into the atlas before W and q are asked
    // for.
    seen("a");
    const auto late = seen("Wq");
    Display::Close();
    // Without this check two blank pictures would pass the comparison that follows.
    CHECK((late != blank));
    CHECK((seen("Wq") == late));
    Display::Close();
}

TEST_CASE("a long sound effect is packed small, and is decoded to what it was")
{
    const AssetRef<Sound> sound = Synthesise("sine 440 for 1");
    const std::string file = EncodeOgg(*sound);
    const std::span bytes(reinterpret_cast<const uint8_t*>(file.data()), file.size());
    const std::vector<int16_t> samples = DecodeOgg(bytes);
    // The loop below reads both lists by one index, so a difference in length has to end the test
    // here.
    REQUIRE(samples.size() == sound->samples.size());
    double signal = 0, noise = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        signal += std::pow(sound->samples[i], 2);
        noise += std::pow(sound->samples[i] - samples[i], 2);
    }
    // The squared error must stay below a 300th of the squared signal, a distance of about 25
    // decibels.
    CHECK(noise < signal / 300);
    // A file cut off after 100 bytes gives no samples at all.
    CHECK(DecodeOgg(bytes.first(100)).empty());
}

TEST_CASE("the speaker opens and decodes beside the frames, also for sounds that go meanwhile")
{
    // SDL reads this variable when audio opens, so it has to be set before. The dummy driver needs
    // no sound hardware.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    World::Reset();
    const std::string file = EncodeOgg(*Synthesise("sine 440 for 2"));
    // The clip gets packed bytes but no samples, so it has to be decoded before it can be heard.
    // It loops, so that the count of playing channels does not drop because a sound has run out.
    const auto play = [&]() -> Object& {
        AudioSource& source = Object::Create("sound").Add<AudioSource>();
        source.clip = std::make_shared<Sound>();
        source.clip->ogg.assign(file.begin(), file.end());
        source.clip->oggSeconds = 2;
        source.b_loop = true;
        source.Play();
        return *source.object;
    };
    // Mix_QuerySpec returns 0 while no audio is open. Channel -1 asks for the number of all
    // channels that play.
    const auto playing = [] { return Mix_QuerySpec(nullptr, nullptr, nullptr) ? Mix_Playing(-1) : 0; };

    Speaker::OpenSoon();
    play();
    // Waits up to about ten seconds, 2000 rounds of 5 milliseconds, as opening and decoding take
    // their own time.
    for (int i = 0; i < 2000 && playing() == 0; ++i) {
        Speaker::Update();
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    CHECK(playing() == 1);

    // This sound goes after a single update, and its packed data may still be in work. The count
    // has to stay at 1, which is the first sound.
    Object& brief = play();
    Speaker::Update();
    brief.Destroy();
    World::Frame(0.02);
    Speaker::Update();
    CHECK(playing() == 1);
    Speaker::Close();
}

TEST_CASE("music is packed as a stream that the mixer library reads at its full length")
{
    Resources::SetFolders({PackedContent()});
    const AssetRef<Sound> music = Resources::Get<Sound>("battle_audio/musci_battle");
    // The folders are put back before the first check that can end the test, so that a failure
    // does not leave them set for others.
    Resources::SetFolders({});
    REQUIRE(music);
    CHECK(music->samples.empty());

    setenv("SDL_AUDIODRIVER", "dummy", 1);
    REQUIRE(Mix_OpenAudio(music->rate, AUDIO_S16SYS, 2, 1024) == 0);
    // SDL_RWFromConstMem does not copy, so music must outlive the stream. The last argument lets
    // the mixer close the reader together with the stream.
    Mix_Music* stream = Mix_LoadMUS_RW(SDL_RWFromConstMem(music->ogg.data(), int(music->ogg.size())), true);
    REQUIRE(stream);
    CHECK(Mix_MusicDuration(stream) == doctest::Approx(music->Seconds()));
    Mix_FreeMusic(stream);
    Mix_CloseAudio();
}

TEST_CASE("a slow device is eased within two seconds, and gets its quality back when it can")
{
    QualityChooser chooser;
    // Feeds equal frames until the time is used up, so the last one may overshoot: 1.8 seconds of
    // 0.22 are 9 frames, or 1.98 seconds, still within two.
    const auto play = [&](double seconds, double frame) {
        for (; seconds > 0; seconds -= frame) chooser.AddFrame(frame);
        return chooser.Chosen();
    };
    CHECK(play(1, 1) == PictureQuality::full);  // one long frame
    CHECK(play(1, 0.016) == PictureQuality::full);
    CHECK(play(1.8, 0.22) == PictureQuality::half);
    // Quality returns by one step at a time: from half to plain, and later from plain to full.
    CHECK(play(4, 0.016) == PictureQuality::plain);
    CHECK(play(1, 0.05) == PictureQuality::half);
    CHECK(play(4, 0.016) == PictureQuality::half);  // it has learnt from that try
    // About thirty seconds of good frames bring full quality back, although a frame of 0.033 falls
    // into every round.
    for (int i = 0; i < 10; ++i) {
        play(3, 0.016);
        chooser.AddFrame(0.033);  // a dropped frame
    }
    CHECK(chooser.Chosen() == PictureQuality::full);

    // 16 pairs of 0.025 and 0.1 make two seconds. Every second frame is fairly quick, and this
    // must not hide the slow ones.
    for (int i = 0; i < 16; ++i)  // two seconds of jerks
        for (const double frame : {0.025, 0.1}) chooser.AddFrame(frame);
    CHECK(chooser.Chosen() == PictureQuality::half);

    // A new chooser has forgotten the earlier try.
    chooser = {};
    CHECK(play(1, 0.021) != PictureQuality::full);  // before the game asks for fewer frames
}

TEST_CASE("the wait for a slow screen counts for no slow device")
{
    for (const int refreshRate : {24, 30, 50, 60}) {
        QualityChooser chooser;
        // Each frame takes 5 percent longer than the screen's own interval: 0.04375 seconds at 24
        // a second. Without the refresh rate such frames would count as slow.
        const double frame = 1.05 / refreshRate;
        for (int i = 0; i < 100; ++i) chooser.AddFrame(frame, refreshRate);
        CHECK(chooser.Chosen() == PictureQuality::full);
        for (int i = 0; i < 40; ++i) chooser.AddFrame(0.15, refreshRate);
        CHECK(chooser.Chosen() == PictureQuality::half);
        // 20 x refreshRate frames of 1.05 / refreshRate make 21 seconds at each of the rates.
        for (int i = 0; i < 20 * refreshRate; ++i) chooser.AddFrame(frame, refreshRate);
        CHECK(chooser.Chosen() == PictureQuality::full);
    }
}

TEST_CASE_FIXTURE(UiWorld, "what lies behind an opaque page is not drawn")
{
    Object::Create("camera").Add<Camera>();
    AddImage("behind", {0, 0}, {100, 100});
    Image& page = *AddImage("page", {0, 0}, Screen::Size()).Get<Image>();
    AddImage("in front", {0, 0}, {100, 100});
    // The page and the image in front of it remain. As the page covers the whole screen, the
    // camera's background is left out too.
    CHECK(CollectFrame().top.quads.size() == 2);
    CHECK_FALSE(CollectFrame().layers[0].view.b_background);

    // A little transparency is enough to bring back both the image behind and the background.
    page.colour.a = 0.89f;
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
    // The row is 40 high, but the canvas above the list is switched off, so the fitter has not
    // run.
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
    // No frame is collected at this size, so the label stays without glyphs while another one is
    // made.
    GlyphOf({}, 24, 'x');
    Screen::SetPixels(1334, 750);

    // The x is asked for before the next frame is collected, so it gets the first place on the
    // fresh page, one pixel from the left edge. The W must then lie to the right of it. A place
    // kept from before the resize would fail one of the two checks.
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
    // Button a reaches from -15 to 15 and b from 35 to 65. (-35, 35) is 20 off a on both axes and
    // still counts. 22 is nearer to a, 28 nearer to b, and -40 is 25 off, which is too far. All
    // four land on the ground, which does not stop them.
    for (const Vec2 point : {Vec2(-35, 35), Vec2(22, 0), Vec2(28, 0), Vec2(-40, 0)}) Tap(point);
    CHECK(pressed == "aab");

    AddImage("pop-up", {0, 0}, {40, 40});
    // The first tap is on the pop-up, 3 above the button it covers. The second is beside both, but
    // nearer to the pop-up's edge. Neither may reach the button.
    Tap({0, 18});
    Tap({-30, 0});
    CHECK(pressed == "aab");
}
