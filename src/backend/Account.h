#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "backend/ServerTime.h"
#include "rules/HandBook.h"
#include "rules/Items.h"
#include "rules/Technology.h"

// Everything the backend keeps of one player. Plain values: a call works on a copy, which takes the place
// of the stored account once it is on disk.
namespace MyGame::Backend {

struct Ban {
    std::string reason;
    std::vector<std::string> until;  // empty: for good
};

struct OwnedRole {
    int key = 0;
    int level = 1;
    int breakthrough = 0;
    int chips = 0;
    std::array<int, 3> talents{-1, -1, -1};
    std::string weaponKey;
    std::string firstGet;
};

struct OwnedTalent {
    int level = 1;
    int chips = 0;
};

// An attribute that the player may put in place of one that a weapon has.
struct EntryOffer {
    std::string weaponKey;
    std::string oldKey;
    std::string newKey;  // empty: no offer
    float value = 0;
};

struct Battle {
    std::string level;  // empty once another battle has begun
    int waves = 0;
    bool b_firstClear = false;
    bool b_adWatched = false;
};

struct Teams {
    bool b_seasonSaved = false;  // the client makes the first team itself
    std::vector<int> season;
    std::map<int, int> normal;  // slot: role
};

struct TaskProgress {
    int count = 0;
    std::string status;  // empty while it runs, "1" complete, "0" claimed
};
using Tasks = std::map<int, TaskProgress>;

struct Claims {
    std::vector<std::string> layers;               // "row|box"
    std::vector<int> stages;                       // rows
    std::map<int, std::vector<std::string>> pass;  // row: "item1" to "item3"
    std::vector<int> dailyChests;
    std::vector<std::string> codes;
    std::vector<ItemCount> rankReward;  // waits since the end of a week
};

struct Store {
    std::vector<int> offer;  // lines of the random store
    Time offerTime = 0;
    int paidRefreshes = 0;                               // left today
    std::map<int, int> diamondLeft;                      // line: purchases left
    std::map<std::string, std::map<int, int>> packLeft;  // limit type: line: purchases left
    std::vector<int> rolePacks;                          // lines bought
    std::map<int, Time> vipCards;
    std::map<std::string, int> adBoxes;  // left today
};

struct TalentBox {
    Time freeTime = 0;  // of the last free draw
    int freeCount = 0;  // today
    int withoutGrade4 = 0;
    int withoutGrade3 = 0;
    int target = -1;
};

struct Summons {
    int ticketPoints = 0;
    int diamondPoints = 0;
    int total = 0;
};

struct RandomBoxes {
    std::array<std::vector<std::vector<ItemCount>>, 3> ready;  // contents of the next boxes: A, S, SS
    int points = 0;
    int step = 0;
};

struct SignIn {
    int count = 0;
    int64_t claimedDay = -1;
};

struct Account {
    std::string id;
    std::string userName;  // empty until the player chooses one
    std::string userGroup;
    std::string country;  // two letters, as of the last login
    std::vector<Ban> bans;
    int lordHead = 0;
    std::vector<int> lordHeads;
    int age = -1;
    int abTest = 0;
    std::string device;       // on which it was last played
    std::string guestDevice;  // whose guest it belongs to

    Time created = 0;
    Time lastSeen = 0;                 // to the hour
    Time savedTime = 0;                // 0: its player has not been in the lobby yet
    int64_t day = -1;                  // the day that its daily things belong to; after midnight still yesterday
    int64_t week = -1;                 // the Monday of that week
    std::vector<int64_t> earlierDays;  // before that one
    std::vector<int> rateUpRoles;      // the two of that week; empty: none

    std::map<int, int64_t> items;  // may fall below 0 until the next login: some coins arrive late
    std::map<std::string, int> counters;
    std::vector<OwnedRole> roles;  // in the order in which they came
    std::map<int, OwnedTalent> talents;
    std::map<std::string, std::map<int, Rules::BookTiers>> book;  // "role" and "talent"
    Rules::TechnologyNode technology;
    std::map<std::string, std::map<std::string, float>> weapons;  // rolled entries by weapon key
    EntryOffer entryOffer;

    std::map<std::string, int> levels;  // level id: most waves held, in lost ones too
    Battle lastBattle;
    Teams teams;

    std::map<std::string, Tasks> tasks;  // "main", "branch", "daily", "week"
    Claims claims;
    std::map<std::string, int> mails;  // news id: 0 read or claimed, -1 removed

    Store store;
    TalentBox talentBox;
    Summons summons;
    RandomBoxes boxes;
    Time idleFrom = 0;
    std::vector<Time> idleTaken;  // when idle income was taken lately
    int dayAds = 0;               // watched today
    std::array<SignIn, 2> signIn;
    int awayMinutes = 0;  // before the return that began the second sign-in track

    int64_t Stock(int item) const;
    int Counter(const std::string& name) const;
    OwnedRole* Role(int key);  // null when it is not owned
};

constexpr int accountFormat = 1;
std::string WriteAccount(const Account& account);
Account ReadAccount(std::string_view text);

}  // namespace MyGame::Backend
