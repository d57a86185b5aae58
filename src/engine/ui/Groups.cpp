#include "engine/ui/Groups.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>

#include "engine/core/Class.h"

namespace engine {

const Class<GridGroup> GridGroup::listed = Class<GridGroup>("GridGroup")
                                               .Field("cell", &GridGroup::cell)
                                               .Field("spacing", &GridGroup::spacing)
                                               .Field("padding", &GridGroup::padding)
                                               .Field("align", &GridGroup::align)
                                               .Field("columns", &GridGroup::columns)
                                               .Field("downFirst", &GridGroup::b_downFirst);
const Class<VerticalGroup> VerticalGroup::listed = Class<VerticalGroup>("VerticalGroup")
                                                       .Field("spacing", &VerticalGroup::spacing)
                                                       .Field("padding", &VerticalGroup::padding)
                                                       .Field("align", &VerticalGroup::align)
                                                       .Field("sideBySide", &VerticalGroup::b_sideBySide);
const Class<SizeFitter> SizeFitter::listed =
    Class<SizeFitter>("SizeFitter").Field("width", &SizeFitter::b_width).Field("height", &SizeFitter::b_height);
const Class<AlphaGroup> AlphaGroup::listed =
    Class<AlphaGroup>("AlphaGroup").Field("alpha", &AlphaGroup::alpha).Field("touchable", &AlphaGroup::b_touchable);

// ---- helpers

namespace {
// A number that changes with everything a group depends on. Groups place their children only then, so that
// animations may move them in between.
class Fingerprint {
public:
    template <class... Values>
    explicit Fingerprint(const Values&... values)
    {
        (Add(values), ...);
    }
    template <class Value>
    void Add(const Value& value)
    {
        static_assert(std::is_arithmetic_v<Value> && sizeof value <= sizeof(uint32_t));
        uint32_t bits = 0;
        std::memcpy(&bits, &value, sizeof value);
        print = (std::rotl(print, 23) ^ bits) * 0x9e3779b97f4a7c15;
    }
    void Add(const Vec2& value) { Add(value.x), Add(value.y); }
    void Add(const Vec4& value) { Add(value.x), Add(value.y), Add(value.z), Add(value.w); }
    uint64_t print = 0xcbf29ce484222325;
};
}  // namespace

static Vec2 PaddingOf(const Vec4& padding) { return {padding[0] + padding[2], padding[1] + padding[3]}; }

// The share of the free room that lies left of and above the content.
static Vec2 Shares(Align align) { return {int(align) % 3 / 2.f, int(align) / 3 / 2.f}; }

// Puts a child's rectangle at a position counted from the upper left corner of its parent's.
static void Place(Object& child, Vec2 fromCorner)
{
    const Object& parent = *child.Parent();
    const Vec2 size = parent.Size(), pivot = parent.GetRect().pivot;
    const Vec2 corner{-pivot.x * size.x, (1 - pivot.y) * size.y};
    const Vec2 childPivot = child.GetRect().pivot * child.Size();
    const Vec2 position = corner + Vec2(fromCorner.x + childPivot.x, -fromCorner.y - child.Size().y + childPivot.y);
    child.SetLocalPosition({position, child.LocalPosition().z});
}

// ---- grid

static int CountActive(const Object& object)
{
    return int(std::ranges::count_if(object.Children(), [](const Object* child) { return child->IsActiveSelf(); }));
}

// Columns and rows for so many cells.
static std::pair<int, int> ShapeOf(const GridGroup& grid, int count)
{
    const Vec2 room = grid.object->Size() - PaddingOf(grid.padding), step = grid.cell + grid.spacing;
    const float length = grid.b_downFirst ? room.y : room.x, each = grid.b_downFirst ? step.y : step.x;
    const float gap = grid.b_downFirst ? grid.spacing.y : grid.spacing.x;

    int lines = grid.columns;
    if (lines <= 0) lines = each > 0 ? int((length + gap + 0.01f) / each) : count;
    lines = std::clamp(lines, 1, std::max(count, 1));
    const int others = (count + lines - 1) / lines;
    return grid.b_downFirst ? std::pair(others, lines) : std::pair(lines, others);
}

static Vec2 SizeOf(const GridGroup& grid, std::pair<int, int> shape)
{
    const Vec2 cells(shape.first, shape.second);
    return glm::max(Vec2(0), cells * grid.cell + (cells - 1.f) * grid.spacing);
}

Vec2 GridGroup::PreferredSize() const
{
    const int count = CountActive(*object);
    return (count ? SizeOf(*this, ShapeOf(*this, count)) : Vec2(0)) + PaddingOf(padding);
}

bool GridGroup::Arrange()
{
    Fingerprint print(cell, spacing, padding, int(align), columns, b_downFirst, object->Size());
    for (const Object* child : object->Children())
        if (child->IsActiveSelf()) print.Add(child->Id());
    if (std::exchange(arranged, print.print) == print.print) return false;

    const int count = CountActive(*object);
    const std::pair<int, int> shape = ShapeOf(*this, count);
    const Vec2 free = object->Size() - PaddingOf(padding) - SizeOf(*this, shape);
    const Vec2 start = Vec2(padding[0], padding[1]) + free * Shares(align);
    int index = 0;
    for (Object* child : object->Children()) {
        if (!child->IsActiveSelf()) continue;
        const int line = b_downFirst ? index % shape.second : index / shape.first;
        const int column = b_downFirst ? index / shape.second : index % shape.first;
        const bool b_lastRow = !b_downFirst && line == shape.second - 1;
        const float gaps = b_lastRow ? float(shape.first * shape.second - count) * Shares(align).x : 0;
        child->SetSize(cell);
        Place(*child, start + Vec2(float(column) + gaps, line) * (cell + spacing));
        ++index;
    }
    return true;
}

// ---- rows and columns

Vec2 VerticalGroup::PreferredSize() const
{
    const int along = b_sideBySide ? 0 : 1, across = 1 - along;
    Vec2 size{0};
    int count = 0;
    for (const Object* child : object->Children()) {
        if (!child->IsActiveSelf()) continue;
        size[along] += child->Size()[along] + (count++ ? spacing : 0);
        size[across] = std::max(size[across], child->Size()[across]);
    }
    return size + PaddingOf(padding);
}

bool VerticalGroup::Arrange()
{
    Fingerprint print(spacing, padding, int(align), b_sideBySide, object->Size());
    for (const Object* child : object->Children())
        if (child->IsActiveSelf()) print.Add(child->Id()), print.Add(child->Size());
    if (std::exchange(arranged, print.print) == print.print) return false;

    const int along = b_sideBySide ? 0 : 1, across = 1 - along;
    const Vec2 room = object->Size() - PaddingOf(padding), shares = Shares(align);
    Vec2 pen = Vec2(padding[0], padding[1]);
    pen[along] += (object->Size() - PreferredSize())[along] * shares[along];
    for (Object* child : object->Children()) {
        if (!child->IsActiveSelf()) continue;
        Vec2 position = pen;
        position[across] += (room - child->Size())[across] * shares[across];
        Place(*child, position);
        pen[along] += child->Size()[along] + spacing;
    }
    return true;
}

// ---- size fitter

bool SizeFitter::Arrange()
{
    for (Component* component : object->Components()) {
        if (!IsA<Sized>(*component)) continue;
        const Vec2 now = object->Size(), wanted = dynamic_cast<Sized&>(*component).PreferredSize();
        const Vec2 next{b_width ? wanted.x : now.x, b_height ? wanted.y : now.y};
        if (glm::distance(now, next) < 0.01f) return false;
        object->SetSize(next);
        return true;
    }
    return false;
}

}  // namespace engine
