#pragma once
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"

namespace MyGame {

// The pages of a picture tip: a term and a sprite for each. Templates hold them.
class UI_InfoImageSet : public engine::Component {
public:
    std::vector<std::string> deses;
    std::vector<engine::AssetRef<engine::Sprite>> sprites;

private:
    static const engine::Class<UI_InfoImageSet> listed;
};

// Shows such pages one after another, while the game pauses. Opened by UIManager::CallInfoImageTip.
class InfoImageTip : public engine::Component {
public:
    std::vector<std::string> deses;
    std::vector<engine::AssetRef<engine::Sprite>> sprites;

    // Once it was read to the end, `id` is noted in SaveManager::newGameInfoOver. clickActionName: an
    // animation that shows where to tap, "" for none.
    void CallMe(int id, const std::string& clickActionName);
    void BtnNext();
    void AwakeSet() { ShowPage(0); }

private:
    engine::Ref<engine::Text> myDes;
    engine::Ref<engine::Image> myImage;
    engine::Ref<engine::Button> btn_Next;
    ObjectRef battleClickAction;
    size_t _next = 1;  // the page after the open one
    int _getID = 0;

    void OnStarted() override;
    void ShowPage(size_t page);
    void End();

    static const engine::Class<InfoImageTip> listed;
};

}  // namespace MyGame
