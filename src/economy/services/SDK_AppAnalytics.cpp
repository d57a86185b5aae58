/*
 * Starts the analytics, reports the start of the game and then watches performance on each frame.
 * Pause, lost focus, quitting and destruction all lead to EndSession, which reports the exit.
 */
#include "economy/services/SDK_AppAnalytics.h"

#include "economy/services/AppAnalyticsExamples.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/services/Analytics.h"

namespace MyGame {

const engine::Class<SDK_AppAnalytics> SDK_AppAnalytics::listed = engine::Class<SDK_AppAnalytics>("SDK_AppAnalytics");
const engine::Class<Event_Social> Event_Social::listed = engine::Class<Event_Social>("Event_Social");

void SDK_AppAnalytics::OnStarted()
{
    engine::Analytics::Initialise();
    AppAnalyticsExamples::me->OnGameStart();
    // Set last, so a component that was destroyed before it started has no session to end and
    // reports no exit.
    b_inSession = true;
}

void SDK_AppAnalytics::OnFrame()
{
    if (AppAnalyticsExamples::me) AppAnalyticsExamples::me->MonitorPerformance();
}

void SDK_AppAnalytics::OnPause(bool b_paused)
{
    if (b_paused) EndSession("is paused");
}

void SDK_AppAnalytics::OnFocus(bool b_focused)
{
    if (!b_focused) EndSession("has lost the focus");
}

void SDK_AppAnalytics::EndSession(const char* why)
{
    if (!b_inSession || !AppAnalyticsExamples::me) return;
    engine::Log(std::string("the session ends: the application ") + why);
    AppAnalyticsExamples::me->OnGameExit();
}

}  // namespace MyGame
