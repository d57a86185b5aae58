#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"

namespace MyGame {

// The parts of the announcement's pop-up.
class UI_PostPanel : public engine::Component {
public:
    engine::Ref<engine::Text> tx_title, tx_content;
    engine::Ref<engine::RawImage> im_postTitle;
    engine::Ref<engine::Button> btn_close;

private:
    static const engine::Class<UI_PostPanel> listed;
};

// Shows what the game's operators announce: in the lobby on "MP_Post", elsewhere on its own object.
class UI_PostManger : public engine::Component {
public:
    static engine::Ref<UI_PostManger> me;

    void CallMe(std::string type);  // only "postContent" is shown
    void BtnClosePost();

private:
    std::string url_image;                         // of a picture above the text; empty: none
    engine::AssetRef<engine::Texture> saveSprite;  // once it was downloaded
    engine::Ref<UI_PostPanel> mp_post;             // while it is there

    void OnCreated() override { me = *this; }
    engine::Routine ShowHeader();

    static const engine::Class<UI_PostManger> listed;
};

}  // namespace MyGame
