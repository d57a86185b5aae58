#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"

namespace MyGame {

// Shows what the game's operators announce.
class UI_PostManger : public engine::Component {
    std::string url_image;                         // of a picture above the text; empty: none
    engine::AssetRef<engine::Picture> saveSprite;  // once it was downloaded
    engine::Ref<engine::Object> mp_post;           // while it is there

    void CallMe(std::string type);  // "postContent"
    engine::Routine ShowHeader();
    void BtnClosePost();

    static const engine::Class<UI_PostManger> listed;
};

}  // namespace MyGame
