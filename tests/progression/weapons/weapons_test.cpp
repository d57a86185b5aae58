/*
 * Plays through the lobby's team and weapon panels as a player would: it presses buttons and reads
 * texts by object name, then checks what the managers hold. Every case starts in a lobby that
 * WeaponsWorld has entered and settled. State lives in singletons such as SaveManager and
 * UI_WeaponBag, so the cases that replace the bag's list call Enter again before they open the
 * bag. Checks of what the backend has answered wait for Settle.
 */
#include "battle/LevelData.h"
#include "engine/ui/Toggle.h"
#include "progression/roles/TeamDataManager.h"
#include "progression/roles/UI_TeamSetting.h"
#include "progression/weapons/UI_WeaponBag.h"
#include "progression/weapons/UI_WeaponEdit.h"
#include "progression/weapons/UI_WeaponEntryChange.h"
#include "progression/weapons/UI_WeaponHead.h"
#include "ui/guides/LobbyGuidePoint.h"
#include "ui/lobby_world.h"
#include "ui/popups/UI_PopCom.h"

using namespace engine;
using namespace MyGame;

struct WeaponsWorld : LobbyWorld {
    // Bound once the base class is built, so SaveManager::me has to be set by then.
    SaveManager& player = *SaveManager::me;

    WeaponsWorld()
    {
        Enter();
        Settle();
    }
};

TEST_CASE_FIXTURE(WeaponsWorld, "a team is looked over before its mode starts, and saved when it was changed")
{
    auto& teams = TeamDataManager::me->dic_TeamDataOtherMode;
    teams["season"] = {0, 1, 2};
    int started = 0;
    const auto open = [&](const char* type) { LevelData::BtnCreatTeamSettingPannel(type, [&] { ++started; }); };
    open("season");
    Run(1);
    Press("M_TeamSetting (Copy)/btn_go");
    CHECK(started == 1);
    // With this flag the call for "trial" goes straight to the callback and brings started to 2
    // without a press. The panel keeps the season's team, which is why the edits below land in
    // teams["season"].
    LobbyGuidePoint::b_frmGuideToSeason = true;
    open("trial");
    CHECK(started == 2);

    const auto place = [](int i) {
        return Named("M_TeamSetting (Copy)/member_" + std::to_string(i)).Get<UI_TeamSettingHead>();
    };
    CHECK(place(2)->_chKey == 2);
    CHECK(place(3)->_chKey == -1);
    CHECK_FALSE(Named("M_TeamSetting (Copy)/member_0/btn_down").IsActive());
    Named("M_TeamSetting (Copy)/toggle").Get<Toggle>()->SetOn(true);
    CHECK(Named("M_TeamSetting (Copy)/member_0/btn_down").IsActive());
    CHECK_FALSE(Named("M_TeamSetting (Copy)/member_3/btn_down").IsActive());

    // Role 1 goes and its place stays free. Pressing a taken place selects nothing; the free one
    // sets selectHead, which AddChToMe needs. The stored list does not follow the places: 0, 1, 2
    // becomes 0, 2 and then 0, 2, 5.
    Press("M_TeamSetting (Copy)/member_1/btn_down");
    Press("M_TeamSetting (Copy)/member_0");  // is taken
    CHECK_FALSE(UI_TeamSetting::selectHead);
    Press("M_TeamSetting (Copy)/member_1");
    UI_TeamSetting::selectHead->AddChToMe(5);
    CHECK(teams["season"] == std::vector{0, 2, 5});
    Press("M_TeamSetting (Copy)/btn_close");
    Settle();
    CHECK_FALSE(TeamDataManager::b_seasonTeamNeedUpdate);
    TeamDataManager::me->ReGet();
    Settle();
    CHECK(teams["season"] == std::vector{0, 2, 5});

    open("trial");
    CHECK(place(0)->_chKey == -1);
    // Asked with contains, because teams["trial"] would itself insert an empty team.
    CHECK_FALSE(teams.contains("trial"));
}

static UI_WeaponBag& Bag() { return *UI_WeaponBag::me; }

TEST_CASE_FIXTURE(WeaponsWorld, "the weapons that a role can use come first, the best of them in front")
{
    SaveManager::me->list_BagHaveWeapons = {"undefined"};
    Enter();
    UI_WeaponBag& bag = Bag();
    bag.CallMe("2|4");
    CHECK(Named("btn_notHaveToGetWay").IsActive());

    for (const char* weapon : {"0|3|1", "2|1|1", "3|4|1", "4|2|1"}) bag.CreatLocalWeapon({{"level", "7"}}, weapon);
    bag.CreatOneWeapon("5|1|1", {{"level", "1"}});  // gets no head
    // Announced before the call that causes it. The level must then still be 7, not 9.
    ExpectTrouble("0|3|1 already");
    bag.CreatLocalWeapon({{"level", "9"}}, "0|3|1");  // is there already
    CHECK(player.dic_WeaKey_Att["0|3|1"]["level"] == 7);
    CHECK(player.dic_WeaKey_Att["0|3|1"]["ratetime"] == 3.5f);
    SaveManager::me->dic_weaKey_LockStatus["3|4|1"] = 1;
    bag.CallMe("2|4");
    CHECK_FALSE(Named("btn_notHaveToGetWay").IsActive());

    // One string tests order, number and locks together. Usable weapons come first, the middle
    // number of their keys falling 4, 2, 1; 0|3|1 is last in spite of its 3, because b_lockMe is
    // set. The lock status given to 3|4|1 above is another thing and costs it no place.
    std::string order;
    for (const Ref<UI_WeaponHead>& head : Named("bagGrid").GetAllBelow<UI_WeaponHead>())
        order += head->weaKey + (head->b_lockMe ? " not, " : ", ");
    CHECK(order == "3|4|1, 4|2|1, 2|1|1, 0|3|1 not, ");

    UI_WeaponHead& head = *Named("bagGrid").Child(1)->Get<UI_WeaponHead>();
    head.Get<Button>()->Press();
    Press("weaponEdit/lock");
    CHECK(head.object->Find("im_lock")->IsActive());
    CHECK(BackendManager::me->readyDic_typeID_KeyOrLockStatus[1]["4|2|1"] == 1);

    head.CallEF_Change();
    UIManager::toServing = true;
    CHECK(head.B_ServerSaving());
    CHECK(UIManager::openWait);
    UIManager::toServing = false;
    Run(1.1f);
    CHECK_FALSE(UIManager::openWait);
    CHECK_FALSE(head.object->Find("ef_change")->IsActive());
}

TEST_CASE_FIXTURE(WeaponsWorld, "entries are written as players read them")
{
    // The values are exact in binary, so these are true ties: 0.125 is 12.5 percent and becomes
    // 12, while 0.375 is 37.5 and becomes 38.
    struct {
        const char* key;
        float value;
        const char* text;
    } cases[] = {
        {"critP++", 0.125f, "12%Critical chance"},  // a half goes to the even neighbour
        {"critP++", 0.375f, "38%Critical chance"},
        {"damageWL+", 35.5f, "36Physical damage"},
        {"damageWL+", 36.5f, "36Physical damage"},
    };
    for (const auto& [key, value, text] : cases) CHECK(UI_WeaponEdit::GetEntryAttDes(key, value) == text);
    CHECK(UI_WeaponEdit::GetEntryAttDes("skill+", 1).starts_with("Burst"));
}

TEST_CASE_FIXTURE(WeaponsWorld, "an entry of a weapon is exchanged for what the backend offers")
{
    const std::string weapon = player.dic_chKey_WeaKey[0];
    SaveManager::Attributes& attributes = player.dic_WeaKey_Att[weapon];
    attributes["damageWL+"] = 5;
    attributes["skill+"] = 1;
    SaveManager::me->list_BagHaveWeapons = {weapon};
    Enter();
    const auto give = [&](int item, int count) {
        player.SetItemToLocal(item, count, true);
        player.SaveLocal_ReadyToServerCoins(item, count);
        player.ClearAndUpload_ReadyToServerCoins();
        Settle();
    };
    give(Item::gold, 1000);
    give(Item::entryCrystal, 9);
    const int gold = player.dic_HaveItems[Item::gold];

    Bag().CallMe("0");
    Named("bagGrid").Child(0)->Get<Button>()->Press();
    Press("btn_entryChange");
    CHECK(Shown("entry_0/tx_att") == "5Physical damage");
    CHECK_FALSE(Named("entry_2").IsActive());
    Press("entry_0/btn_showCanGet");
    CHECK(Shown("tx_canGetAtts").starts_with("+ <#578fc7>5<#CBBC9A> - <#578fc7>15<#CBBC9A> Physical damage\n"));

    Press("btn_goChange");  // one crystal is missing
    Settle();
    CHECK(player.dic_HaveItems[Item::gold] == gold);

    // 9 and 11 make 20 crystals, enough for two tries at 10 each. The price goes when an offer is
    // asked for, so 10 are left here and 0 after the second try, though that offer is refused.
    give(Item::entryCrystal, 11);
    Press("btn_goChange");
    Settle();
    CHECK(player.dic_HaveItems[Item::gold] == gold - 300);
    CHECK(player.dic_HaveItems[Item::entryCrystal] == 10);
    // A copy, because attributes is a reference and changes with the exchange.
    const SaveManager::Attributes before = attributes;
    const std::string offer = Shown("checkedEntryChild/tx_att");
    Press("btn_checkGet");
    Settle();
    CHECK(attributes != before);
    CHECK(attributes.size() == before.size());
    CHECK(Shown("entry_0/tx_att") == offer);
    CHECK(Shown("entry_1/tx_att").starts_with("Burst"));

    const SaveManager::Attributes kept = attributes;
    Press("btn_goChange");
    Settle();
    Press("btn_checkCancle");
    UI_PopCom::me->buttonOK->Press();
    CHECK(attributes == kept);
    CHECK(player.dic_HaveItems[Item::entryCrystal] == 0);
    CHECK(Shown("tx_needItem2") == "10");

    for (Object* panel : {&*World::FindFirst<UI_WeaponEntryChange>()->object, &Named("weaponEdit"), &*Bag().object}) {
        panel->Need<Button>("btn_close").Press();
        CHECK_FALSE(UIManager::uiManager->IsOpen(*panel));
    }
}
