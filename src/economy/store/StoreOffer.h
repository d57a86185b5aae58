#pragma once
#include <span>
#include <string>
#include <vector>

#include "data/Store.h"
#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "rules/Reward.h"

namespace MyGame {

// No page offers lines of tchip (talent chips) or season.
enum class StoreKind { random, diamond, money, tchip, season, vipCard, rolePack, giftPack };

// Something on sale, known by its store and its line there. What it answers follows the player's state.
struct StoreOffer {
    StoreKind kind = StoreKind::giftPack;
    int _storItLine = 0;

    static std::span<const StoreItemDataClass> GetStoreData(StoreKind kind);
    static std::vector<StoreOffer> AllOf(StoreKind kind);
    static std::vector<StoreOffer> PacksOf(GfitPackType kind);

    bool Exists() const;                    // ask it of every line that a reply, a saved account or a cell names
    const StoreItemDataClass& Row() const;  // raises an error for a line that does not exist
    const char* TypeName() const;           // "giftPack"
    const char* BuyFunction() const;        // of the backend

    // ---- what players read

    bool IsPack() const { return kind == StoreKind::giftPack || kind == StoreKind::rolePack; }
    std::string Title() const;
    Reward Goods() const;                              // of one unit of a line that is no pack
    const std::string& PackContent() const;            // "20=300|r11=1"
    engine::AssetRef<engine::Sprite> Picture() const;  // of a pack or a card
    bool Lasts() const;  // a pass, a card, no more ads: it is more than what comes with it

    // ---- what the player may buy

    bool ForRealMoney() const;  // and not free
    bool CanChooseCount() const;
    bool CanPay(int count) const;

    static constexpr int unlimited = -1;
    int Remaining() const;                // purchases left
    bool LacksItsLimit() const;           // the table limits it, but the backend keeps no count for it
    bool ChapterPackCanOpen() const;      // some packs wait until a layer is cleared
    static bool Owns(GfitPackType kind);  // bought packs last: the passes, and no more ads

    bool IsNewRole() const;  // the player lacks it: the first copy is the role itself
    int Chips() const;       // that a role on sale would bring

    // The counter that makes a purchase of diamonds three times as large; empty when it has been used up. The backend
    // still grants it so many minutes after the end of a special day.
    std::string DoubleKeyName(int grace = 0) const;

    // Linked packs, "a=0", "a=1": their chain, their index in it, and of each chain the first that is left.
    std::string LinkageType() const;
    int LinkageID() const;
    static std::vector<StoreOffer> LinkagePackShowNext();

    void MarkBought(int count) const;  // price, counters and limits, as the backend has booked them
    bool operator==(const StoreOffer&) const = default;

private:
    bool HasAll() const;      // the player needs no more copies of this role or talent, ever
    bool B_CanLimit() const;  // a purchase leaves fewer
    void MinusLimitItemShow(int minusCount) const;
};

}  // namespace MyGame
