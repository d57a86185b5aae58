#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"

namespace MyGame {

// The pages of a picture tip: a term and a picture for each. Templates hold them.
class UI_InfoImageSet : public engine::Component {
public:
    std::vector<std::string> deses;
    std::vector<engine::AssetRef<engine::Sprite>> sprites;

private:
    static const engine::Class<UI_InfoImageSet> listed;
};

// Shows such pages one after another, while the game pauses.
class InfoImageTip : public engine::Component {
public:
    // Once it was read to the end, `id` is noted in SaveManager::newGameInfoOver. clickActionName: an
    // animation that shows where to tap, "" for none.
    void CallMe(const engine::Ref<UI_InfoImageSet>& newPages, int id, const std::string& clickActionName);

private:
    engine::Ref<engine::Text> myDes;
    engine::Ref<engine::Image> myImage;
    engine::Ref<engine::Button> btn_Next;
    engine::Ref<engine::Object> battleClickAction;
    engine::Ref<UI_InfoImageSet> pages;
    size_t _next = 0;
    int _getID = 0;

    void OnStarted() override;
    void BtnNext();
    void ShowPage();

    static const engine::Class<InfoImageTip> listed;
};

}  // namespace MyGame
