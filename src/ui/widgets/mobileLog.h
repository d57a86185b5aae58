#pragma once
#include <deque>
#include <optional>
#include <string>

#include "engine/core/Component.h"
#include "engine/core/Log.h"

namespace MyGame {

// The newest lines of the log on the screen, for a device without a console.
class mobileLog : public engine::Component {
public:
    bool showFlag = true;
    int logCount = 100;

    std::string m_ShowLog;  // what it shows
    engine::Colour color;   // all of it is red after an error

private:
    std::deque<std::string> logQueue;
    std::optional<int> listener;

    void OnStarted() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void Add(engine::LogKind kind, const std::string& message);

    static const engine::Class<mobileLog> listed;
};

}  // namespace MyGame
