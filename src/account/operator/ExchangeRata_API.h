#pragma once
#include <string>

#include "engine/core/Component.h"

namespace engine {
class Text;
}

namespace MyGame {

// A tool for operators, not for players: hands the latest exchange rates over to the backend, which prices the
// store by them. Its button shows how far it got.
class ExchangeRata_API : public engine::Component {
public:
    void RefreshRate();
    bool Import();  // false when the service gives no rates

    std::string service, key;  // from the settings, unless they are set before it starts

    engine::Ref<engine::Text> tx_time;  // of the last success, as of the tool's start
    engine::Ref<engine::Text> tx_btnName;

private:
    void OnStarted() override;
    void LoadServer_upDataToSerVer(const std::string& json);
    void UpData(const std::string& json);

    static const engine::Class<ExchangeRata_API> listed;
};

}  // namespace MyGame
