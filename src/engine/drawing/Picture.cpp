/*
 * Makes a sprite that covers the whole picture and takes over its name and opacity; no picture
 * gives no sprite.
 */
#include "engine/drawing/Picture.h"

namespace engine {

AssetRef<Sprite> SpriteOf(AssetRef<Picture> picture)
{
    if (!picture) return nullptr;
    auto sprite = std::make_shared<Sprite>();
    sprite->assetName = picture->assetName;
    sprite->area = {0, 0, picture->width, picture->height};
    sprite->b_opaque = picture->b_opaque;
    // Last, since the lines above still read the picture.
    sprite->picture = std::move(picture);
    return sprite;
}

}  // namespace engine
