#pragma once
#include <string>

#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

enum class ItemType : int;

// The slot of an item, filled by the panel that lists it. A tap takes its red point away.
class UI_Item : public engine::Component {
public:
    void ShowRedPoint() { redPoint->SetActive(true); }

    MyGame::ItemType ItemType{};
    int _itemLine = 0;
    std::string status, myItemID;
    engine::Ref<engine::Image> im_icon, im_qualityBG;
    engine::Ref<engine::Text> tx_count, tx_title;

private:
    ObjectRef redPoint;

    void OnStarted() override;

    static const engine::Class<UI_Item> listed;
};

}  // namespace MyGame
