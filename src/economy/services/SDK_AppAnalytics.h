#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// Begins and ends the reported session as the application comes and goes.
class SDK_AppAnalytics : public engine::Component {
private:
    bool b_inSession = false;  // never in the copy that a second login scene brings and drops

    void OnStarted() override;
    void OnFrame() override;
    void OnPause(bool b_paused) override;
    void OnFocus(bool b_focused) override;
    void OnQuit() override { EndSession("quits"); }
    void OnDestroyed() override { EndSession("is taken down"); }
    void EndSession(const char* why);

    static const engine::Class<SDK_AppAnalytics> listed;
};

// The place for reports about social features. There are none yet.
class Event_Social : public engine::Component {
    static const engine::Class<Event_Social> listed;
};

}  // namespace MyGame
