#pragma once
#include <string>

#include "engine/core/Component.h"

namespace MyGame {

// Turns the code in its input field into gifts. The game's operators have two commands there, too.
class UI_GMGiftPackage : public engine::Component {
public:
    void BtnGetGMGiftPackge();
    void GMGetGiftPackage(const std::string& giftKey);
    void SetMode(const std::string& command);
    void SuccessPop();

private:
    bool SetSeasonTeam(const std::string& command);

    static const engine::Class<UI_GMGiftPackage> listed;
};

}  // namespace MyGame
