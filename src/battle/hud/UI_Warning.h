#pragma once
#include <string>
#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"

namespace MyGame {

// The banner across the field that announces a boss. GameManager::CallWarning runs it.
class UI_Warning : public engine::Component {
public:
    void Show(const std::string& des);
    void Play(const engine::AssetRef<engine::Sprite>& band, const char* trigger);

private:
    engine::Ref<engine::Image> im_bg, im_effect;
    engine::Ref<engine::Text> tx_des;

    static const engine::Class<UI_Warning> listed;
};

}  // namespace MyGame
