#pragma once
#include "engine/ui/Layout.h"
#include "engine/ui/TextLayout.h"

// Components that place and size what lies below them, each frame before the late hooks.
namespace engine {

// Puts the active children into cells, row by row in their order. Those at scale 0 keep their cell.
class GridGroup : public Arranged, public Sized {
public:
    Vec2 cell{100, 100};
    Vec2 spacing{0, 0};  // may be negative
    Vec4 padding{0};     // left, top, right, bottom
    Align align = Align::topLeft;
    int columns = 0;           // 0: as many as fit
    bool b_downFirst = false;  // fill columns first; `columns` then counts the rows

    Vec2 PreferredSize() const override;

private:
    bool Arrange() override;
    uint64_t arranged = 0;  // what it has last arranged

    static const Class<GridGroup> listed;
};

// Puts the active children under one another, each at its own size.
class VerticalGroup : public Arranged, public Sized {
public:
    float spacing = 0;
    Vec4 padding{0};  // left, top, right, bottom
    Align align = Align::top;
    bool b_sideBySide = false;  // from left to right instead

    Vec2 PreferredSize() const override;

private:
    bool Arrange() override;
    uint64_t arranged = 0;  // what it has last arranged

    static const Class<VerticalGroup> listed;
};

// Gives the object the size that its text or group needs. Readable from the end of the frame.
class SizeFitter : public Arranged {
public:
    bool b_width = false;
    bool b_height = true;

private:
    bool Arrange() override;

    static const Class<SizeFitter> listed;
};

// Fades everything below, and can let touches through.
class AlphaGroup : public Component {
public:
    float alpha = 1;
    bool b_touchable = true;

private:
    static const Class<AlphaGroup> listed;
};

}  // namespace engine
