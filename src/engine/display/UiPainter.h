#pragma once
#include <optional>

#include "engine/display/Graphics.h"
#include "engine/drawing/UiList.h"

namespace engine {

// Draws the pieces of the UI in their order, as many with one call as their textures allow.
class UiPainter {
public:
    UiPainter();
    void Prepare(const UiList& list);
    void Draw(const Graphics::RenderTarget& target);  // what was prepared

    // One texture a call. A software driver reads all four for each pixel, which costs far more than the calls.
    void SetQuick(bool quick);

private:
    static constexpr int slots = 4;  // textures that the pieces of one call can show
    struct Point {
        Vec2 position;  // pixels from the lower left
        Vec2 inTexture;
        uint8_t colour[4];
        uint8_t how[4];   // slot, look, bright, unused
        int16_t clip[4];  // left, bottom, right, top in pixels
    };
    struct Call {
        const Texture* textures[slots] = {};
        bool b_repeated[slots] = {};  // shown beyond their edges
        Detail details[slots] = {};
        int used = 0;
        int first = 0, count = 0;  // quads
    };

    int SlotFor(const Texture* texture);

    Graphics::Program ofFour;
    std::optional<Graphics::Program> ofOne;  // made when first needed
    Graphics::Quads quads;
    std::vector<Point> points;
    std::vector<Call> calls;
    bool b_quick = false;
};

}  // namespace engine
