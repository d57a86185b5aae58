#pragma once
#include "engine/core/Enum.h"
#include "engine/ui/Graphic.h"

namespace engine {

NAMED_ENUM(Fill, whole, right, up, round);

// A sprite, stretched over the rectangle; its border keeps its size. Without a sprite a plain area.
class Image : public Graphic {
public:
    AssetRef<Sprite> sprite;
    bool b_keepShape = false;  // as large as fits without being stretched

    // How much is shown, 0 to 1: from the left, from below, or clockwise from the top.
    Fill fill = Fill::whole;
    float amount = 1;

private:
    void Draw(std::vector<Piece>& pieces) const override;
    bool HasChanged() override;

    struct State {
        AssetRef<Sprite> sprite;
        bool b_keepShape = false;
        Fill fill = Fill::whole;
        float amount = 1;
        bool operator==(const State&) const = default;
    } drawn;

    static const Class<Image> listed;
};

// A bare texture, such as one that came from the net or from a camera.
class RawImage : public Graphic {
public:
    AssetRef<Texture> texture;
    Vec4 area{0, 0, 1, 1};  // left, top, right, bottom, 0..1; beyond 1 the texture repeats

private:
    void Draw(std::vector<Piece>& pieces) const override;
    bool HasChanged() override;

    AssetRef<Texture> drawnTexture;
    Vec4 drawnArea{0};

    static const Class<RawImage> listed;
};

}  // namespace engine
