#pragma once
#include <string>

// The moments that an advertiser may want to hear of. The game calls these hooks; in this build they report nothing.
namespace MyGame {

enum class GfitPackType;

class AttributionManager {
public:
    // ---- battles
    static void Attribution_XHLevelStart(const std::string& /*levelID*/) {}
    static void Attribution_BossFightStart() {}
    static void Attribution_SeasonStart() {}
    static void Attribution_ChallStart(int /*_dataLine*/) {}

    // ---- ads
    static void Attribution_LookAD_DailyReward(int /*_rewardID*/) {}
    static void Attribution_LookAD_TimeBox(const std::string& /*boxName*/) {}
    static void Attribution_VictoryDoubleGet() {}

    // ---- purchases
    static void Attribution_MoneyBuyDiamond(int /*_diamondCount*/) {}
    static void Attribution_MoneyBuyPack(GfitPackType /*packType*/, int /*_storeLine*/) {}
    static void Attribution_MoneyBuyVIPCARD() {}
    static void Attribution_BuyTalentBox() {}
    static void Attribution_BuyRoleGacha() {}

    // ---- the lobby
    static void Attribution_TaskOver() {}
    static void Attribution_Guide_Start() {}
    static void Attribution_Guide_Over() {}
    static void Attribution_ClickSystem(const std::string& /*systemName*/) {}
};

}  // namespace MyGame
