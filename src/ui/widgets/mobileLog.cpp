/*
 * Collects messages through a log listener from its start until it is destroyed, and draws the
 * newest as one block of text while showFlag is set.
 */
#include "ui/widgets/mobileLog.h"

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/ui/Text.h"

namespace MyGame {

using namespace engine;

const Class<mobileLog> mobileLog::listed =
    Class<mobileLog>("mobileLog").Field("showFlag", &mobileLog::showFlag).Field("logCount", &mobileLog::logCount);

void mobileLog::OnStarted()
{
    listener = ListenToLog([this](LogKind kind, const std::string& message) { Add(kind, message); });
}

void mobileLog::OnFrame()
{
    if (showFlag) ShowNote({.text = m_ShowLog, .size = 18, .colour = color, .area = {0, 0, 1000, 1000}});
}

void mobileLog::OnDestroyed()
{
    // The listener's callback holds a pointer to this component, so it must not outlive it.
    if (listener) StopListeningToLog(*listener);
}

void mobileLog::Add(LogKind kind, const std::string& message)
{
    // Messages that arrive while showFlag is off are dropped, not kept for later.
    if (!showFlag || kind == LogKind::warning) return;

    color = kind == LogKind::error ? Colour{1, 0, 0} : Colour{};
    // With a logCount of 100, the 101st message pushes the oldest out.
    logQueue.push_back(message);
    while (int(logQueue.size()) > std::max(logCount, 0)) logQueue.pop_front();
    m_ShowLog.clear();
    for (const std::string& line : logQueue) m_ShowLog += "\r\n" + line;
}

}  // namespace MyGame
