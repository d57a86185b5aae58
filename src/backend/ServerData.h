#pragma once
#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "backend/ServerTime.h"
#include "data/Store.h"
#include "engine/text/Json.h"
#include "rules/Items.h"

// What the operators of the game decide, read from assets/server/server.json.
namespace MyGame::Backend {

struct SignInRewards {
    std::string name;
    int firstPack = 0;  // and the six after it
};

struct Mail {
    std::string id;
    Time published = 0;
    std::string group;  // empty: for everybody
    Goods attached;
    std::string body;  // as the client reads it
};

struct ServerData {
    std::string codePatch;
    int severType = 1;
    engine::Json postContent;
    engine::Json pub_talentBoxPer;

    Goods newAccount;
    std::vector<int> lordHeads;

    std::vector<std::string> packs;
    std::vector<StoreItemDataClass> giftPacks;
    std::vector<StoreItemDataClass> rolePacks;
    std::vector<StoreItemDataClass> vipCards;
    std::map<std::string, double> ratesFromHKD;
    std::vector<int> doubleDiamondDaysOfMonth;

    std::array<SignInRewards, 2> signIn;
    std::vector<std::string> dailyAds;  // contents, or the text hourOfIdleGold
    std::vector<int> talentGradePercent;
    std::vector<std::array<int, 2>> rateUpRoles;
    std::array<std::vector<std::string>, 3> boxContents;

    std::map<std::string, std::string> codes;
    std::vector<Mail> mails;
};

constexpr std::string_view hourOfIdleGold = "an hour of idle gold";

ServerData ReadServerData(std::string_view text);  // raises an error that names the fault

}  // namespace MyGame::Backend
