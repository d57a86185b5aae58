/*
 * Declares the calls by which level starts, level ends and opened panels are reported, reached
 * through the shared me.
 */
#pragma once
#include <string>

#include "engine/core/Component.h"

namespace MyGame {

// Reports what players do.
class AppAnalyticsExamples : public engine::Component {
public:
    static engine::Ref<AppAnalyticsExamples> me;

    // Like the other two level reports, names the level by worldId and levelId.
    void OnLevelComplete(int worldId, const std::string& levelId, int score);
    void OnLevelFail(int worldId, const std::string& levelId, const std::string& failReason);
    void OnSystemEnter(const std::string& systemName);  // a panel was opened
    void OnLevelStart(int worldId, const std::string& levelId);
};

}  // namespace MyGame
