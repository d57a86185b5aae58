/*
 * Calls less travelled parts of the lobby directly: mode entries, the chat strip, priced popups,
 * icon flights, UI effects and static helpers. The tests fetch a component from a named object or
 * a singleton, call it and read the result from the shown text, the child counts or SaveManager.
 * Effects, banners and flights run on game time, so their checks belong to the pauses before them
 * and shift with them.
 */
#include "account/player/ItemManager.h"
#include "engine/text/Json.h"
#include "engine/ui/Input.h"
#include "ui/UIEffectManager.h"
#include "ui/UI_Loading.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/lobby/UI_ChatBarrage.h"
#include "ui/lobby/UI_GoldExpPannel.h"
#include "ui/lobby/UI_LevelMode_BossFight.h"
#include "ui/lobby/UI_LevelSelect.h"
#include "ui/lobby/UI_LordHeadBag.h"
#include "ui/lobby/UI_UserLvUp.h"
#include "ui/lobby_world.h"
#include "ui/popups/GoldAction.h"
#include "ui/popups/GoldActionManager.h"
#include "ui/popups/UI_DescriptionManager.h"
#include "ui/popups/UI_PopCom.h"
#include "ui/popups/UI_PopComNeedItem.h"
#include "ui/popups/UI_PopShowItem.h"
#include "ui/popups/UI_TipBillboard.h"
#include "ui/settings/UI_LinkAccount.h"

using namespace engine;
using namespace MyGame;

TEST_CASE_FIXTURE(LobbyWorld, "the entries of the other modes lock when their tries are used up")
{
    Enter();
    Run(1.1f);
    CHECK(Shown("tries_0") == "3");
    CHECK(Shown("tries_1") == "0");
    // Four tries are spent where three are left, so the last one must leave the counters at 0
    // rather than at -1.
    for (int i = 0; i < 4; ++i) {
        SaveManager::Action_ChallengeTried(0);
        Named("bossFight").Get<UI_LevelMode_BossFight>()->MinusLocalCount();
    }
    Named("bossFight").Get<UI_LevelMode_BossFight>()->DayCountAdd();
    CHECK(SaveManager::me->hasBossFightData.at("dayCount") == 1);
    CHECK(Shown("tx_remainCount_input") == "0");
    CHECK(Shown("bossFight/tx_remainCount") == "0");
    CHECK_FALSE(Named("btn_levels").Child(11)->Get<Button>()->IsEnabled());
    CHECK_FALSE(Named("btn_goBossFight").Get<Button>()->IsEnabled());
}

TEST_CASE_FIXTURE(LobbyWorld, "the barrage shows a queue one by one and hides odd names")
{
    using Kind = BarrageEvent::Kind;
    SaveManager::me->dic_levelOpen["1|40029"] = 31;
    Enter();
    UI_ChatBarrage& strip = *Named("barrage").Get<UI_ChatBarrage>();
    strip.CallChatBarg_Queue({{Kind::stage, "A\"nn", 31}, {Kind::boxes, std::string(21, 'u'), 4}, {Kind::none}});
    strip.CallChatBarg_Queue({{Kind::stage, "Bob", 1}});
    CHECK(Shown("barrages") == "[Player:A nn] cleared stage <color=#5AB4ED>31</color>");
    Run(10.1f);
    CHECK(Shown("barrages").starts_with("[Player:??]"));
    // Shown at once, although Bob is still waiting in the queue.
    strip.CallChatBarg_Force({Kind::lordLevel, "Eve", 9});
    CHECK(Shown("barrages").starts_with("[Player:Eve]"));
    Press("barrage/obj_btnClose");
    CHECK(Shown("barrages").empty());
}

TEST_CASE_FIXTURE(LobbyWorld, "messages with a price, a mark, a second button or a help page")
{
    Enter();
    SaveManager::me->dic_HaveItems[9] = 3;
    // Three are in stock against 1500 needed, hence the red count. A need of zero, as in 1|0, gets
    // no slot. OK closes the popup even though the price cannot be met.
    Named("needItems").Get<UI_PopComNeedItem>()->CallNeedItemCom("9|1500", "1|0", "", "Build?", "Yes", "Cost");
    CHECK(Shown("needItems/need_0/tx_count") == "1.5K");
    CHECK(Named("needItems/need_0/tx_count").Get<engine::Text>()->colour == UIManager::color_red);
    CHECK_FALSE(Named("needItems/need_1").IsActive());
    CHECK(Shown("tx_diy1") == "3");
    Press("needItems/buttonOK");
    CHECK_FALSE(UIManager::uiManager->IsOpen(Named("needItems")));

    UI_PopCom& pop = *UI_PopCom::me;
    std::vector<std::string> gold{"1|5"};
    // One popup object serves these three calls, so a call must show again what the one before it
    // hid: the description after this one, the OK button after the next.
    pop.CallItemShow(gold, "", "OK", "Yours");
    CHECK_FALSE(Named("UI_PopCom/tx_des").IsActive());
    pop.CallPopComAction(
        "Take?", "Yes", "", [] {}, "Taken");
    CHECK(Named("UI_PopCom/tx_des").IsActive());
    CHECK_FALSE(pop.buttonOK->object->IsActive());
    pop.CallPopComTwoButton("Which?", "This", "That");
    CHECK(pop.buttonOK->object->IsActive());
    CHECK(Shown("buttonOther/text") == "That");
    pop.buttonOther->Press();
    CHECK_FALSE(pop.b_iAmOpen);

    UIManager::uiManager->CallLongDesPop(2);
    const std::string firstOdds = Shown("popLong/tx_des");
    CHECK(firstOdds.find("[q") == std::string::npos);
    // Twelve presses run past the last page; the label has to stop at 10.
    for (int i = 0; i < 12; ++i) Press("popLong/btn_rightLevel");
    CHECK(Shown("popLong/tx_level").ends_with("10"));
    CHECK(Shown("popLong/tx_des") != firstOdds);

    Named("userLevelUp").Get<UI_UserLvUp>()->CallMe(8);
    CHECK(Shown("tx_oldLevel") == "7");
    CHECK(Named("p_getGeniusPoint").IsActive());

    // A count may come as text or as a number. The id x is not an item number and must not spoil
    // the entry for gold, whose 12345 is shown as 12.3K.
    ItemManager::me->goldExpCom->ResetHasGoldExp(*ReadJson(R"([{"item":"1","count":"12345"},{"item":"x","count":1}])"));
    CHECK(Shown("tx_gold") == "12.3K");
}

TEST_CASE_FIXTURE(LobbyWorld, "flights take a ring each, also with counts beyond all reason")
{
    Enter();
    const auto flying = [](const char* name) {
        return std::ranges::count_if(Named("flying").Children(),
                                     [&](const Object* icon) { return icon->IsActive() && icon->GetName() == name; });
    };
    // The largest int twice: the sum does not fit an int, and icons in proportion would be beyond
    // counting. The flight has to stay at 20.
    const Reward heap = Reward::OfItem({Item::gold, 2147483647});
    UI_PopShowItem::me->Show({heap, heap});
    Run(1);
    Press("rewards/buttonOK");
    // Starts while the first gold is in the air. Nothing here asks for diamonds, so the three
    // diamondObj icons belong to this flight, which gets a set of its own; the zero of stamina
    // adds none to either count.
    GoldActionManager::Action_ShowOnlyOneItem(Item::gold, 3);
    GoldActionManager::Action_ShowOnlyOneItem(Item::stamina, 0);
    CHECK(flying("goldObj (Copy)") == 20);
    CHECK(flying("diamondObj (Copy)") == 3);
    Run(1);
    CHECK(Named("effect_gold").IsActive());

    GoldActionManager::Action_ShowOnlyOneCard(0);
    // A box and an item held back for a later show: Action_ShowCurrency takes them from both
    // dictionaries, so they are not shown twice.
    SaveManager::me->dic_delayBoxShow[14] = 1;
    SaveManager::me->dic_delayItemShow[Item::gold] = 1;
    GoldActionManager::Action_ShowCurrency();
    CHECK(flying("carObj (Copy)") + flying("boxObj (Copy)") == 2);
    Run(2.1f);
    CHECK(flying("carObj (Copy)") + flying("boxObj (Copy)") + flying("goldObj (Copy)") == 0);
    CHECK_FALSE(Named("effect_gold").IsActive());
    CHECK(SaveManager::me->dic_delayBoxShow.empty());  // they come in once
    CHECK(SaveManager::me->dic_delayItemShow.empty());

    // To the counter that is seen: the lobby's, which the store lifts and moves, or a panel's own.
    const struct {
        const char* opened;
        int item;
        const char* counters;
    } flights[] = {{"", Item::diamonds, "goldExp/diamonds"},
                   {"", Item::lordExperience, "end_userEXP"},
                   {"btn_goMall", Item::diamonds, "goldExp/diamonds"},
                   {"store/btn_retrun", Item::stamina, "goldExp/stamina"},
                   {"btn_talents", Item::gold, "talentHome"}};
    for (const auto& [opened, item, counters] : flights) {
        if (*opened) Press(opened);
        Run(1);
        GoldActionManager::Action_ShowOnlyOneItem(item, 1);
        const auto& icons = Named("flying").Children();
        // The list holds pointers, hence the two stars. Taking the first active icon works because
        // the wait of 4 s lets the flight of the row before end.
        const Object& icon =
            **std::ranges::find_if(icons, [](const Object* one) { return one->IsActive() && one->Get<GoldAction>(); });
        Run(4);
        const Object& end = Named("flights").Get<GoldActionManager>()->EndPoint_OneItem(item);
        CHECK(end.IsBelow(Named(counters)));
        CHECK(icon.Position() == end.Position());
        if (item == Item::gold) CHECK(Named("effect_gold").Position() == end.Position());
    }

    GoldActionManager::Action_ShowOnlyOneItem(Item::gold, 3);
    LobbyManager::me->ui_loading->object->SetActive(true);
    // The loading starts with icons still in the air, and they have to be removed at once, not
    // left to land.
    LobbyManager::me->ui_loading->LoadLevel(UI_Loading::lobby);
    Run(0.05f);
    CHECK(Named("flying").ChildCount() == 0);  // the loading screen has no counters
}

TEST_CASE_FIXTURE(LobbyWorld, "UI effects end by themselves unless they are kept")
{
    Enter();
    UIEffectManager& effects = *UIEffectManager::me;
    Object& widget = Object::CreateUI("widget", &Named("main"));
    for (const int number : {1, 2, 3, 4, 8, 10, 11, 12, 13}) CHECK_FALSE(effects.B_IsNull(UIEffect(number)));
    // Effect 5 is not in the list above and adds no child; talentWorn is there at once and stays.
    // The card comes after 0.5 s and lasts 1 s, so there are two children at 1 s and one at 2 s.
    effects.CallUIEffectFrmChild(UIEffect(5), widget, 1);
    effects.CallUIEffectFrmChild(UIEffect::talentWorn, widget, 99);
    effects.CallUIEffectFrmChildDelay(UIEffect::card, widget, {}, 1, 0.5f);
    CHECK(widget.ChildCount() == 1);
    Run(1);
    CHECK(widget.ChildCount() == 2);
    Run(1);
    CHECK(widget.ChildCount() == 1);
    effects.DestroyAllUIEffect();
    CHECK(widget.ChildCount() == 0);
}

TEST_CASE_FIXTURE(LobbyWorld, "the lobby's controls that no button uses")
{
    Enter();
    SaveManager& player = *SaveManager::me;
    for (const int stamina : {0, 1}) {
        player.dic_HaveItems[Item::stamina] = stamina;
        Named("main").GetBelow<UI_LevelSelect>()->CheckStamina();
        CHECK(Named("btn_goBattle").Get<Button>()->IsEnabled() == (stamina > 0));
    }

    LobbyManager& lobby = *LobbyManager::me;
    for (const char* button : {"btn_rank", "btn_book"}) lobby.SaveLevelButton(Named(button));
    CHECK(lobby.levelInOtherButtons == std::vector{Named("btn_book").Get<Button>()});
    lobby.BtnClearSaveButtonList();
    CHECK(lobby.levelInOtherButtons.empty());

    ItemManager::me->goldExpCom->Show_Store(true);
    CHECK(Named("goldExp/tx_gachaTalent").IsActive());
    CHECK_FALSE(Named("goldExp/tx_tili").IsActive());

    const int stones = player.Stock(Item::breakthroughStone);
    UI_PopShowItem::me->CallItemShowComAndAdd(*ReadJson(R"([{"item":"5","count":7}])"));
    Run(1);
    CHECK(player.Stock(Item::breakthroughStone) == stones + 7);
    CHECK(Shown("rewards/destroysGrid/tx_count") == "7");

    CHECK(UI_LinkAccount::B_IsOnlyOneLink());
    BackendManager::me->b_googleLinkOver = BackendManager::me->b_emailLinkOver = true;
    CHECK_FALSE(UI_LinkAccount::B_IsOnlyOneLink());
}

TEST_CASE_FIXTURE(LobbyWorld, "what the player's state, the session and the UI offer to panels that are not there")
{
    Enter();
    SaveManager& player = *SaveManager::me;
    player.SaveUseLocalCount("visits", 2);
    player.RestUseLocalCount("visits");
    CHECK(player.GetUseLocalCount("visits") == 0);
    CHECK_FALSE(player.B_ChKey_IsMaxLevel(0));
    player.dic_ChKey_Level[0] = 999;
    CHECK(player.B_ChKey_IsMaxLevel(0));

    Object& grid = Object::CreateUI("ownGrid", &Named("main"));
    grid.SetSize({10, 80});
    grid.SetLocalScale(Vec3(3));
    // Moves the grid down by its own height of 80; the scale of 3 plays no part in that, or -240
    // would come out.
    UIManager::RestGridForceY(grid);
    UIManager::SetTextOrHpSliderScale(grid);
    UIManager::uiManager->ActiveFalse(grid);
    CHECK(grid.Anchored() == Vec2(0, -80));
    CHECK(grid.LocalScale() == Vec3(1));
    CHECK_FALSE(UIManager::GetChild(Named("main"), "ownGrid")->IsActive());

    // A copy, not a reference, since Device::Screen is changed in place and has to be put back for
    // other tests.
    const ScreenHabits habits = Device::Screen();
    UIManager::OFF_DeviceAutoFlip();
    CHECK(Device::Screen().orientation == Orientation::landscapeLeft);
    CHECK_FALSE(Device::Screen().b_landscapeRight);
    Device::Screen() = habits;

    Press("btn_portrait");
    UI_LordHead& locked = *Named("portraits").GetAllBelow<UI_LordHead>().back();
    locked.OpenMe();
    locked.Get<Button>()->Press();
    CHECK(player._lordHeadID == 4);

    BackendManager::me->NetWorkOfflineLongPop();
    CHECK(UI_PopCom::me->object->Need<engine::Text>("tx_des").text == LG::L_tip_longtimenoani.Text());
    // Confirming the message ends the session and clears SaveManager::me, so this has to stay
    // last, and player is not to be used after it.
    UI_PopCom::me->buttonOK->Press();
    Run(2);
    CHECK_FALSE(SaveManager::me);
}

TEST_CASE_FIXTURE(LobbyWorld, "a tooltip can be put beside the finger, on the side that has room")
{
    Enter();
    const struct {
        // The heights fit a drop of 250 with a floor of -100: 350 gives 100, while 100 and -100
        // both give -100. Sideways, a finger at -300 gives -370, but at 500 the box changes sides
        // and lands at -540.
        Vec2 finger, place;
    } cases[] = {{{-300, 100}, {-370, -100}},
                 {{500, 100}, {-540, -100}},
                 {{-300, 350}, {-370, 100}},
                 {{-300, -100}, {-370, -100}}};
    for (const auto& [finger, place] : cases) {
        Input::Feed(0, TouchPhase::began, finger);
        Frames(1);
        CHECK(UIManager::B_Click());
        UI_DescriptionManager::me->FixPosition();
        UI_DescriptionManager::me->ActionAni();
        CHECK(Named("tooltip/box").Anchored() == place);
        Input::Feed(0, TouchPhase::ended, finger);
        Frames(1);
    }
}

TEST_CASE_FIXTURE(LobbyWorld, "features are announced in the order in which they opened")
{
    Enter();
    UI_TipBillboard::Ac_CallMiddleTipDIY("A large title", "");
    // Zoo is readied before Arena, so an order by name would fail here: Zoo has to be on view at 2
    // s and Arena at 5 s.
    for (const char* feature : {"Zoo", "Arena"}) UIManager::ReadyTipBillborad(feature, 0);
    Run(2);
    CHECK(Shown("tx_miContent") == "Zoo");
    CHECK(Named("tx_miSmallTitle").LocalScale().x == 1);
    Run(3);
    CHECK(Shown("tx_miContent") == "Arena");
}
