/*
 * Wraps a whole texture in a sprite; the texture is moved in last, since the lines before still
 * read it.
 */
#include "engine/drawing/Texture.h"

namespace engine {

AssetRef<Sprite> SpriteOf(AssetRef<Texture> texture)
{
    if (!texture) return nullptr;
    auto sprite = std::make_shared<Sprite>();
    sprite->assetName = texture->assetName;
    sprite->area = {0, 0, texture->width, texture->height};
    sprite->b_opaque = texture->b_opaque;
    sprite->texture = std::move(texture);
    return sprite;
}

}  // namespace engine
