#include "engine/ui/Groups.h"
#include "engine/ui/Painter.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Slider.h"
#include "ui_world.h"

using namespace engine;

TEST_CASE_FIXTURE(UiWorld, "a grid gives cells to what is active, at any spacing")
{
    Object& object = Object::CreateUI("grid", canvas.Get());
    object.SetSize({300, 200});
    GridGroup& grid = object.Add<GridGroup>();
    Object* cells[5];
    for (Object*& cell : cells) cell = &AddImage("cell", {7, 7}, {10, 10}, &object);
    cells[1]->SetActive(false);
    cells[2]->SetLocalScale({0, 0, 0});
    Frame();
    CHECK(cells[0]->Position() == Vec3(-100, 50, 0));
    CHECK(cells[3]->Position() == Vec3(100, 50, 0));  // the one of no size has kept its cell
    CHECK(cells[4]->Position() == Vec3(-100, -50, 0));
    CHECK(cells[4]->Size() == Vec2(100, 100));

    cells[0]->SetAnchored({0, 0});  // an animation may move it
    Frame();
    CHECK(cells[0]->Position() == Vec3(0, 0, 0));

    grid.columns = 4;
    grid.spacing = {-90, 0};
    Frame();
    CHECK(cells[4]->Position().x - cells[0]->Position().x == doctest::Approx(30));
}

TEST_CASE_FIXTURE(UiWorld, "a fitted column grows with what it holds")
{
    Object& column = Object::CreateUI("column", canvas.Get());
    column.SetRect({.pivot = {0.5f, 1}, .sizeDelta = {100, 0}});
    column.Add<VerticalGroup>().spacing = 10;
    column.Add<SizeFitter>();
    Object& first = AddImage("first", {0, 0}, {100, 40}, &column);
    Object& second = AddImage("second", {0, 0}, {50, 20}, &column);
    Frame();
    CHECK(column.Size() == Vec2(100, 70));
    CHECK(second.Position() == Vec3(0, -60, 0));
    first.SetActive(false);
    Frame();
    CHECK(column.Size().y == 20);
    CHECK(second.Position() == Vec3(0, -10, 0));
}

TEST_CASE_FIXTURE(UiWorld, "a slider keeps its value in range and fills as much")
{
    Slider& slider = AddImage("bar", {0, 0}, {200, 20}).Add<Slider>();
    Object& fill = AddImage("Fill", {0, 0}, {0, 0}, slider.object.Get());
    slider.maximum = 4;
    struct {
        float set, value, width;
    } cases[] = {{1, 1, 50}, {9, 4, 200}, {-1, 0, 0}, {2, 2, 100}, {NAN, 0, 0}};
    for (const auto& [set, value, width] : cases) {
        slider.SetValue(set);
        CHECK(slider.Value() == value);
        CHECK(fill.Size().x == width);
    }
}

TEST_CASE_FIXTURE(UiWorld, "the painter shows what is on the screen, from back to front")
{
    const auto paint = [] {
        UiList list;
        Paint(list, nullptr);
        return list.quads;
    };
    Object& below = AddImage("below", {0, 0}, {100, 100});
    Object& above = AddImage("above", {20, 0}, {100, 100});
    below.Get<Image>()->colour = {1, 0, 0, 1};
    AddImage("parked", {8000, 0}, {100, 100});
    above.Add<AlphaGroup>().alpha = 0.5f;
    auto quads = paint();
    REQUIRE(quads.size() == 2);
    CHECK(quads[0].colour == Colour{1, 0, 0, 1});
    CHECK(quads[1].corners[0] == Vec2(-30, -50));
    CHECK(quads[1].colour.a == 0.5f);

    SUBCASE("stretched sprites keep their borders")
    {
        auto sprite = SpriteOf(std::make_shared<Texture>());
        sprite->texture->width = sprite->texture->height = 60;
        sprite->area = {0, 0, 60, 60};
        sprite->border = {20, 20, 20, 20};
        sprite->pixelsPerUnit = 2;
        above.SetActive(false);
        below.Get<Image>()->sprite = sprite;
        quads = paint();
        REQUIRE(quads.size() == 9);
        CHECK(quads[0].corners[2] == Vec2(-40, 50));
        CHECK(quads[4].corners[0] == Vec2(-40, -40));
        CHECK(quads[4].uvs[2].x == doctest::Approx(2 / 3.f));

        below.Get<Image>()->fill = Fill::right;
        below.Get<Image>()->amount = 0.5f;
        quads = paint();
        CHECK(quads.size() == 6);
        CHECK(quads[4 - 1].corners[1].x == 0);
    }
    SUBCASE("a round filling ends where its share of the turn does")
    {
        above.SetActive(false);
        below.Get<Image>()->fill = Fill::round;
        below.Get<Image>()->amount = 0.5f;
        quads = paint();
        REQUIRE(quads.size() == 2);
        CHECK(quads[0].corners[1].y == doctest::Approx(50));
        CHECK(quads[1].corners[3].y == doctest::Approx(-50));
        CHECK(quads[1].corners[3].x == doctest::Approx(0));
    }
    SUBCASE("lists cut off what leaves their window")
    {
        Object& window = AddImage("window", {0, 0}, {60, 60});
        Object& list = Object::CreateUI("list", canvas.Get());
        list.Add<ScrollList>().viewport = window;
        window.SetParent(&list);
        AddImage("row", {30, 0}, {60, 200}, &window);
        quads = paint();
        CHECK(quads.back().corners[0] == Vec2(0, -30));
        CHECK(quads.back().corners[2] == Vec2(30, 30));
        CHECK(quads.back().uvs[0].y == doctest::Approx(0.65f));
    }
}
