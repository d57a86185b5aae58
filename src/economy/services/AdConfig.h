#pragma once
#include <string>

#include "content/Settings.h"

// What a release has agreed with the ad services. None of it goes to the log.
namespace MyGame::AdConfig {

inline std::string AppKey() { return Settings::Text("adAppKey"); }
inline std::string RewardedVideoAdUnitId() { return Settings::Text("rewardedVideoAdUnit"); }
inline std::string AttributionKey() { return Settings::Text("attributionKey"); }
inline std::string Network() { return Settings::Text("adNetwork"); }

}  // namespace MyGame::AdConfig
