/*
 * Plays three visits of a hundred random deeds and compares the account before a logout with what
 * a new login brings. Player does in code what the panels do: it checks the price, changes the
 * local state and sends or queues the change for the backend. Queued changes leave with a later
 * Save or ClearAndUpload call, and Settle lets requests finish before the next deed. A change made
 * on one side alone shows as a difference between the two snapshots.
 */
#include <algorithm>

#include "account/account_fixture.h"
#include "account/player/ItemManager.h"
#include "account/snapshot.h"
#include "data/Talents.h"
#include "data/Tasks.h"
#include "engine/core/Random.h"
#include "rules/Cells.h"
#include "rules/LoopLevels.h"
#include "rules/Roles.h"
#include "rules/Talents.h"
#include "rules/Technology.h"

using namespace MyGame;
using engine::Json;

namespace {

// A player who does anything that the lobby and battles allow, as their panels do it.
struct Player {
    // Bound to the objects of the present session, so a Player is made after a login and not
    // carried over to the next.
    SaveManager& state = *SaveManager::me;
    BackendManager& backend = *BackendManager::me;

    // The upper bound is not included: 30 is true for the numbers 0 to 29. AnyOf relies on the
    // same rule and needs a list that is not empty.
    static bool Chance(int percent) { return engine::RandomInt(0, 100) < percent; }
    template <class List>
    static auto& AnyOf(List&& list)
    {
        return *std::next(list.begin(), engine::RandomInt(0, int(list.size())));
    }

    int Stock(int item) const { return state.dic_HaveItems.at(item); }
    void Reward(ItemCount given)
    {
        if (given.count <= 0) return;
        // Entered twice: in the stock at hand, and in the list that goes out with the next
        // ClearAndUpload_ReadyToServerCoins.
        state.SetItemToLocal(given.item, int(given.count), true);
        state.SaveLocal_ReadyToServerCoins(given.item, int(given.count));
    }

    void Battle()
    {
        state.levelMode = LevelMode::XunHuan;
        if (Stock(Item::stamina) < 5) return Reward({Item::stamina, 100});
        CHECK(state.CheckTicketAndUse(state.levelMode));
        // From the first layer up to the next one to be won: if that is 3, one of 0 to 3.
        const std::string level = Rules::LoopLevelID(engine::RandomInt(0, state.GetNextLayer() + 1));
        // About half of the battles are won; the others end with fewer waves, possibly none.
        const int waves = Chance(50) ? Rules::wavesOfLayer : engine::RandomInt(0, Rules::wavesOfLayer);
        if (Rules::IsCleared(waves)) state.CheckSaveTask();
        state.SaveLevelToServer(level, waves, waves / 31.0f);
        if (waves == 0 || !Chance(30)) return;
        // The same result is sent once more with true, which needs the first one to be stored
        // already.
        AccountWorld::Settle();
        state.Server_SaveLevelXunHuan(level, waves, waves / 31.0f, true);
    }

    void GrowRole()
    {
        const int role = AnyOf(state.haveChList);
        for (int steps = engine::RandomInt(1, 20); steps > 0; --steps) {
            const int level = state.Get_ChKey_Level(role);
            // A breakthrough comes before the next level and takes a step of its own; the level
            // stays as it is.
            if (Rules::NeedsBreakthrough(level, state.Get_ChKey_TuPoLevel(role))) {
                const auto price = Rules::PriceOfBreakthrough(level);
                if (Stock(Item::breakthroughStone) < price.stones || state.Get_ChKey_StarChips(role) < price.chips)
                    break;
                state.SetItemToLocal(Item::breakthroughStone, price.stones, false);
                state.Set_ChKey_StarChips(role, price.chips, false);
                state.Set_ChKey_TuPoLevel(role, level);
                backend.AddChkeyTuPoToReadyDic(role, level);
                continue;
            }
            // Prices are those of the level to be reached, so a role at 4 pays for 5.
            const int gold = Rules::RoleLevelGold(state.dataTankM[role], level + 1);
            const int chips = Rules::GetNeedChip(level + 1);
            if (level == Rules::MAX_CHARACTER_LEVEL || Stock(Item::gold) < gold ||
                state.Get_ChKey_StarChips(role) < chips)
                break;
            state.SetItemToLocal(Item::gold, gold, false);
            state.Set_ChKey_StarChips(role, chips, false);
            state.Set_ChKey_Level(role, level + 1);
            backend.AddChkeyLevelToReadyDic(role, level + 1);
            state.AddTaskMainAndSave(TaskType::roleUpLevelCount);
        }
        state.ClearAndUpload_ReadyToServerCoins();
        if (backend.ch_LevelIsEditChge) backend.SaveToServer_ChLevel();
    }

    void GrowTalent()
    {
        if (state.dic_TalentLine_Level.empty()) return;
        const int talent = AnyOf(state.dic_TalentLine_Level).first;
        const int quality = int(state.dataTalent[talent].quality);
        // A reference, so that ++level below raises the player's talent and gives the number to
        // send in one stroke.
        int& level = state.dic_TalentLine_Level[talent];
        const int gold = Rules::LevelUpTalentNeedGold(level + 1, quality);
        const int experience = Rules::LevelUpTalentNeedEXP(level + 1, quality);
        if (level == Rules::_maxTalentLevel || Stock(Item::gold) < gold || Stock(Item::talentExperience) < experience)
            return;
        state.SetItemToLocal(Item::gold, gold, false);
        state.AddMiusTalentEXPToLocal(experience, false);
        backend.AddTalentLevelToReadyDic(talent, ++level);
        backend.SaveToServer_TalentLevel();
    }

    void WearTalent()
    {
        if (state.dic_TalentLine_Level.empty()) return;
        const int talent = AnyOf(state.dic_TalentLine_Level).first;
        // A talent is worn in one place: its old slot is emptied with -1, and that role is queued
        // too, or the backend would keep the talent on both.
        for (auto& [role, worn] : state.dic_ChKey_TalentIDs)
            if (const auto slot = std::ranges::find(worn, talent); slot != worn.end()) {
                *slot = -1;
                backend.AddTalentLocationToReadyDic(role);
            }
        const int role = AnyOf(state.haveChList);
        state.dic_ChKey_TalentIDs[role][engine::RandomInt(0, 3)] = talent;
        backend.AddTalentLocationToReadyDic(role);
        backend.Cloud_TalentWash();
    }

    void TakeTechnology()
    {
        // Holds one entry, the last node taken; the nodes before it follow from the order. Taking
        // the next one therefore replaces the map instead of adding to it.
        auto& taken = state.dic_TechnologyActiveLine_child;
        Rules::TechnologyNode last;
        if (!taken.empty()) last = {taken.begin()->first, taken.begin()->second};
        const Rules::TechnologyNode next = Rules::NextTechnology(last);
        if (next.line >= state.dataTechnologyM.Count() || !Rules::TechnologyIsOpen(next.line, state._lordLevel)) return;
        const ItemCount price = Rules::TechnologyPrice(state.dataTechnologyM[next.line], next.node);
        if (Stock(price.item) < price.count) return;
        state.SetItemToLocal(price.item, int(price.count), false);
        taken = {{next.line, next.node}};
        backend.technology_LevelIsEditChge = true;
        backend.readyDic_technology_ActiveLine.push_back(std::to_string(next.line) + "=" + std::to_string(next.node));
        backend.SaveToServer_TechnologyLevel();
    }

    void Awaken()
    {
        auto& [type, lines] = AnyOf(state.dicHandBook_Type_Line_QIDOrStatus);
        auto& [line, tiers] = AnyOf(lines);
        const int tier = engine::RandomInt(0, 4);
        if (!Rules::AwakenTier(tiers, tier)) return;
        backend.readyDic_handBookType_LineOrqID[type].push_back(std::to_string(line) + "|" + std::to_string(tier));
        backend.GetServer_HandBookAwakeStatus();
    }

    void Buy()
    {
        if (state.list_RandomStoreLines.empty()) return;
        const int line = AnyOf(state.list_RandomStoreLines);
        const StoreItemDataClass& offer = state.dataStoreM[line];
        if (Stock(offer._needItem) < offer._needCount) return;
        backend.Ask("BuyRandomStoreItem", {{"rc_storeItemLine", line}, {"rc_buyCount", 1}},
                    [=, this](const Json& answer) {
                        // The answer must come even after failed tries, as the price is paid here
                        // and not before the request.
                        REQUIRE_FALSE(answer.is_null());
                        state.SetItemToLocal(offer._needItem, offer._needCount, false);
                        if (offer._needItem == Item::diamonds) state.SaveUseLocalCount("useDiamond", offer._needCount);
                        // The offer can be bought once. The lambda holds its own copies of line
                        // and offer, as it may run after Buy has returned.
                        std::erase(state.list_RandomStoreLines, line);
                        ItemManager::CreatLocalAndShowMoreTypeItems(answer);
                    });
    }

    void DrawTalents()
    {
        if (Stock(Item::talentTicket) < 3) return;
        backend.Ask("BuyTalentBox", {{"rc_typeID", "box"}, {"rc_count", "3"}}, [this](const Json& answer) {
            state.SetItemToLocal(Item::talentTicket, 3, false);
            state.SaveUseLocalCount("openBoxCount", 3);
            for (const Json& talent : answer["talentArry"]) state.AddTalent(talent["talentKey"]);
        });
    }

    void Summon()
    {
        constexpr int ten = 2;
        if (Stock(Item::roleTicket) < 10) return;
        // Paid before the answer, where DrawTalents pays inside it; after Settle both come to the
        // same.
        state.SetItemToLocal(Item::roleTicket, 10, false);
        backend.Ask("GaChaRole", {{"rc_type", ten}}, [this](const Json& answer) {
            for (const Json& role : answer["role"]) state.AddRole(role);
        });
    }

    void TakeTaskRewards()
    {
        for (auto& [line, b_complete] : state.dic_TaskOverSave_Daily) {
            if (!b_complete) continue;
            // True means complete and not yet claimed, so a second call skips the line.
            b_complete = false;
            Reward(Rules::ReadReward(state.dataTaskDailyM[line].item1));
            backend.readySave_TaskList.push_back("daily|" + std::to_string(line));
        }
        backend.SaveToServer_OverTaskMain();
        state.ClearAndUpload_ReadyToServerCoins();
    }

    void RiseAsLord()
    {
        // Gives 0 to 2999 points. With 0 the reward does nothing, but the level is checked all the
        // same, so one that a battle has brought is paid too.
        Reward({Item::lordExperience, engine::RandomInt(0, 3000)});
        state.LordLevel_CheckUP();
        if (SaveManager::b_lordLevelNeedUp) state.PayLordLevelReward();
        state.ClearAndUpload_ReadyToServerCoins();
    }
};

}  // namespace

TEST_CASE_FIXTURE(AccountWorld, "after any play a new login finds what the player had")
{
    ExpectTrouble("失败");  // "failed": the connection is lost now and then
    LogIn();
    {
        Player player;
        for (int item : {Item::gold, Item::diamonds, Item::breakthroughStone, Item::talentExperience,
                         Item::talentTicket, Item::roleTicket})
            player.Reward({item, 100000});
        player.state.ClearAndUpload_ReadyToServerCoins();
    }
    // Repeated entries raise the odds: Summon has three of the fourteen places and GrowRole two.
    constexpr void (Player::*actions[])() = {
        &Player::Battle,   &Player::GrowRole,    &Player::GrowTalent, &Player::WearTalent,      &Player::TakeTechnology,
        &Player::Awaken,   &Player::Buy,         &Player::Summon,     &Player::TakeTaskRewards, &Player::RiseAsLord,
        &Player::GrowRole, &Player::DrawTalents, &Player::Summon,     &Player::Summon};
    for (int visit = 0; visit < 3; ++visit) {
        Player player;
        player.state.InitGetLordLevelAndNeed();
        for (int action = 0; action < 100; ++action) {
            // Set before the deed, so that its first requests are the ones that fail.
            if (Player::Chance(10)) engine::BackendClient::FailNext(2, "Failed to receive data");
            (player.*Player::AnyOf(std::span(actions)))();
            Settle();
        }
        player.RiseAsLord();  // or the logout would pay for a level that a battle has brought
        Settle();
        const auto before = Snapshot();
        LogInAnew();
        // The walk goes over the parts found after the login; at throws if one of them was not
        // there before.
        for (const auto& [what, after] : Snapshot()) {
            INFO(what);
            CHECK(before.at(what).dump() == after.dump());
        }
    }
}
