/*
 * Measures two things on a full screen of buttons: painting it, and finding what lies under one
 * point. FillScreen builds the screen before either loop starts. Each loop then works on the same
 * tree of objects.
 */
#include <benchmark/benchmark.h>

#include "engine/core/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"

using namespace engine;

// A full lobby: panels of bordered buttons with a picture and a caption each, about 1,500 quads.
static Object& FillScreen()
{
    World::Reset();
    Object& canvas = Object::CreateUI("Canvas");
    canvas.Add<Canvas>();
    auto picture = std::make_shared<Texture>();
    picture->width = picture->height = 64;
    auto bordered = SpriteOf(picture), plain = SpriteOf(picture);
    bordered->border = {16, 16, 16, 16};
    for (int i = 0; i < 90; ++i) {
        Object& button = Object::CreateUI("button", &canvas);
        // Fifteen columns 80 apart and six rows 100 apart, centred on zero: i = 37 is column 7 of
        // row 2, at (0, -50).
        button.SetRect({.anchored = {i % 15 * 80 - 560, i / 15 * 100 - 250}, .sizeDelta = {76, 90}});
        button.Add<Image>().sprite = bordered;
        button.Add<Button>();
        Object& icon = Object::CreateUI("icon", &button);
        icon.SetSize({40, 40});
        icon.Add<Image>().sprite = plain;
        Object& caption = Object::CreateUI("caption", &button);
        caption.SetSize({70, 20});
        caption.Add<Text>().text = "Lv " + std::to_string(i + 100);
        Object::CreateUI("mark", &button).SetActive(false);
    }
    // One frame runs here, so that first-time work stays out of the measured loops.
    World::Frame(1 / 60.0);
    return canvas;
}

static void ui_paint(benchmark::State& state)
{
    FillScreen();
    UiList list;
    for (auto _ : state) {
        // Without this the quads of all iterations would pile up in the list.
        list.Clear();
        Paint(list, nullptr);
        benchmark::DoNotOptimize(list.quads.data());
    }
}
BENCHMARK(ui_paint)->Unit(benchmark::kMicrosecond);

static void ui_touch(benchmark::State& state)
{
    FillScreen();
    for (auto _ : state) benchmark::DoNotOptimize(Pointer::TopAt({0, 0}));
}
BENCHMARK(ui_touch)->Unit(benchmark::kMicrosecond);
