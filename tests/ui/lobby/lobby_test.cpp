/*
 * Plays the lobby through the fixture's world: a test plants player data in SaveManager, calls
 * Enter to open the lobby, presses named objects and lets time run, then compares what is shown
 * with what is stored. Writes made straight into the dictionaries announce nothing, so some tests
 * follow them with a notice or a reopened panel before they look. Data that the lobby reads on
 * opening, such as cleared levels or unlocked portraits, has to be in place before Enter.
 * SaveManager::me becomes null when the session ends, and the test of the lost connection relies
 * on that.
 */
#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/view/ShadowFixer.h"
#include "data/Levels.h"
#include "data/Roles.h"
#include "engine/assets/Resources.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Mixer.h"
#include "engine/core/Clock.h"
#include "engine/core/Scenes.h"
#include "engine/storage/SaveFile.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "rules/LoopLevels.h"
#include "rules/LordLevel.h"
#include "ui/FPS.h"
#include "ui/UI_Loading.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/lobby/UI_LordHeadBag.h"
#include "ui/lobby/UI_UserLvUp.h"
#include "ui/lobby_world.h"
#include "ui/popups/UI_Description.h"
#include "ui/popups/UI_GetWay.h"
#include "ui/popups/UI_PopCom.h"
#include "ui/popups/UI_PopShowItem.h"
#include "ui/popups/UI_TipBillboard.h"

using namespace engine;
using namespace MyGame;

TEST_CASE_FIXTURE(LobbyWorld, "the next battle plays the next layer, or an earlier one that the player chose")
{
    SaveManager& player = *SaveManager::me;
    const int top = player.dataLevelXunHuan.Count() - 1;
    // A furthest of -1 leaves dic_levelOpen empty, and 31 waves count as cleared. {4, 31, 4, 5}:
    // the stored layer is the furthest one and was cleared, so the choice moves on to 5. {4, 31,
    // 2, 2}: an earlier layer was stored, so it stays. With 12 waves layer 4 is played again, and
    // at top there is no next index to move to.
    struct {
        int furthest, waves, stored;
        int selected;
        bool b_arrows;
    } cases[] = {
        {-1, 0, -1, 0, false},     // a new player
        {0, 31, 0, 1, false},      // cleared the first one
        {4, 31, 4, 5, true},       // cleared the newest one
        {4, 31, 2, 2, true},       // went back to an earlier one
        {4, 12, 4, 4, true},       // lost
        {top, 31, top, top, true}  // there is nothing after the last one
    };
    for (const auto& [furthest, waves, stored, selected, b_arrows] : cases) {
        player.dic_levelOpen.clear();
        if (furthest >= 0) player.dic_levelOpen[Rules::LoopLevelID(furthest)] = waves;
        player._xunhuanSelectBattleLine = stored;
        Enter();
        CHECK(player._xunhuanSelectBattleLine == selected);
        CHECK(Shown("tx_selectLayer").find(std::to_string(selected + 1)) != std::string::npos);
        CHECK(Named("im_btnLeft").IsActive() == b_arrows);
        if (!b_arrows) continue;
        // From layer 2 three presses reach layer 5, and the other two must change nothing. With 12
        // waves the limit is layer 4 itself, so no press may move the choice.
        for (int i = 0; i < 5; ++i) Press("im_btnRight");  // no further than may be played
        CHECK(player._xunhuanSelectBattleLine == std::min(furthest + (waves == 31), top));
    }
    const auto isGrey = [](const char* arrow) { return Named(arrow).Get<Image>()->look == UiLook::grey; };
    CHECK(isGrey("im_btnRight"));
    // The last case left the choice at top, so top presses would reach 0; the four extra ones test
    // the lower end.
    for (int i = 0; i <= top + 3; ++i) Press("im_btnLeft");
    CHECK(player._xunhuanSelectBattleLine == 0);
    CHECK(isGrey("im_btnLeft"));
    CHECK_FALSE(isGrey("im_btnRight"));
}

TEST_CASE_FIXTURE(LobbyWorld, "the first name of one's own is free, later ones cost gold")
{
    Enter();
    SaveManager& player = *SaveManager::me;
    CHECK(Shown("tx_userName") == "Loard" + BackendManager::backendID.substr(0, 4));

    // Returns the name on show after the attempt, so a refused name gives back the old one.
    const auto rename = [&](const char* name) {
        Press("btn_rename");
        Named("InputField").Get<InputField>()->SetText(name);
        for (int finger = 0; finger < 2; ++finger) Press("btn_setOver");
        Settle();
        return Shown("tx_userName");
    };
    // One short of the price: 999 refuses Bob, and the one gold added later makes 1000, which the
    // rename takes down to 0. The refused A_nn must not use up the free change, or Ann would fail
    // at 999.
    player.dic_HaveItems[Item::gold] = 999;
    CHECK(rename("A_nn") != "A_nn");
    CHECK(rename("Ann") == "Ann");
    CHECK(player.dic_HaveItems[Item::gold] == 999);
    CHECK(rename("Bob") == "Ann");
    player.SetItemToLocal(Item::gold, 1, true);
    CHECK(rename("Bob") == "Bob");
    CHECK(player.dic_HaveItems[Item::gold] == 0);
    CHECK(Shown("tx_gold") == "0");

    LG::SetLanguage("Chinese");
    Press("btn_rename");
    Frames(2);
    Named("InputField").Get<InputField>()->SetText("买外挂吗");
    // Filtered characters are masked one for one, so the text keeps its length of four.
    CHECK(Named("InputField").Get<InputField>()->GetText() == "买**吗");
}

TEST_CASE_FIXTURE(LobbyWorld, "the lobby's red points go out when nothing is left to do")
{
    SaveManager& player = *SaveManager::me;
    player.dic_HaveItems[Item::gold] = 100'000;
    player.dic_ChKey_StarChips[0] = 100;
    Enter();
    Run(3);
    for (const char* point : {"redPoint_outTech", "greenPoint_out", "redPoint_store", "tab_boxes/redPoint"})
        CHECK_MESSAGE(Named(point).IsActiveSelf(), point);

    Press("adBox_1/btn_buy");
    Settle();
    // Gold and chips are emptied directly in the dictionaries, so nothing announces it; the points
    // have to go out through the visit to the roles panel and the three seconds that follow.
    player.dic_HaveItems[Item::gold] = 0;
    Press("btn_roles");
    player.dic_ChKey_StarChips[0] = 0;
    Press("roleBag/btn_retrun");
    Run(3);
    for (const char* point : {"redPoint_outTech", "greenPoint_out", "redPoint_store", "tab_boxes/redPoint"})
        CHECK_FALSE_MESSAGE(Named(point).IsActiveSelf(), point);
}

TEST_CASE_FIXTURE(LobbyWorld, "tickets light the points of what they pay for")
{
    Enter();
    Run(0.5f);
    // The expected names stand in the order of the loop below, with a space after each. Role1 and
    // Talent1 light at one ticket, while Role10 is dark at 1 and lit at 10, and Talent5 is dark at
    // 1 and lit at 5.
    const struct {
        int roleTickets, talentTickets;
        const char* lit;
    } cases[] = {{0, 0, ""}, {1, 5, "Role1 Talent1 Talent5 "}, {10, 1, "Role1 Role10 Talent1 "}};
    for (const auto& [roleTickets, talentTickets, lit] : cases) {
        SaveManager::me->dic_HaveItems[Item::roleTicket] = roleTickets;
        SaveManager::me->dic_HaveItems[Item::talentTicket] = talentTickets;
        // The counts were written straight into the dictionary, so the lobby hears of them through
        // this call.
        SaveManager::Action_TicketsChanged();
        std::string found;
        for (const std::string point : {"Role1", "Role10", "Talent1", "Talent5"})
            if (Named("redPoint_gacha" + point).IsActiveSelf()) found += point + " ";
        CHECK(found == lit);
    }
}

TEST_CASE_FIXTURE(LobbyWorld, "the legal pages open inside the game while no web site is set")
{
    Enter();
    for (const auto& [button, page] : {std::pair{"btn_terms", "L_page_terms"}, {"btn_privacy", "L_page_privacy"}}) {
        Press(button);
        CHECK(Shown("popLong/tx_des") == LG::St(page));
    }
}

TEST_CASE_FIXTURE(LobbyWorld, "several levels gained at once bring one reward")
{
    SaveManager& player = *SaveManager::me;
    player.dic_HaveItems[Item::stamina] = 178;
    // Five waves are too few for a victory, which keeps technology closed for the last check.
    player.dic_levelOpen = {{"1|40000", 5}};
    const int diamonds = player.dic_HaveItems[Item::diamonds];
    Enter();
    CHECK(LobbyManager::me->B_IsQuiet());
    player.SetItemToLocal(Item::lordExperience, 100000, true);
    player.LordLevel_CheckUP();
    CHECK_FALSE(LobbyManager::me->B_IsQuiet());  // no notice comes before it
    // LordLevel_CheckUP raised the level and left the reward pending. The first call here pays 50
    // diamonds, and the repeated one must find nothing more to pay.
    LobbyManager::me->CheckLordLevelUp();
    LobbyManager::me->CheckLordLevelUp();
    CHECK(player._lordLevel > 3);
    CHECK(player.dic_HaveItems[Item::diamonds] == diamonds + 50);
    CHECK(player.dic_HaveItems[Item::stamina] == 180);
    CHECK(Shown("tx_userLevel") == std::to_string(player._lordLevel + 1));
    Frames(2);
    CHECK_FALSE(Named("tx_moreTech").IsActive());  // technology opens with the first victory
}

TEST_CASE_FIXTURE(LobbyWorld, "a level that rose is paid once the lobby is in view, and each one by itself")
{
    SaveManager& player = *SaveManager::me;
    Enter();
    Run(1.2f);
    const int diamonds = player.Stock(Item::diamonds);
    const auto rise = [&] {
        player.SetItemToLocal(Item::lordExperience, Rules::GetLevelExpRequirement(player._lordLevel + 1), true);
        player.LordLevel_CheckUP();  // as the end of a battle does it
        LobbyManager::me->CheckLordLevelUp();
    };
    // During a battle the rises must be remembered but neither shown nor paid, so the popup is
    // absent and the diamonds are unchanged after both.
    IdleModeManager::b_inBattle = true;
    rise();
    rise();
    CHECK_FALSE(World::Find("MP_LordLevelUp (Copy)"));
    CHECK(player.Stock(Item::diamonds) == diamonds);

    IdleModeManager::me->BtnReturnToLobby();
    // The two rises come up as two popups in order, and closing the first makes way for the
    // second. Their levels 2 and 3 show that they were not merged, unlike levels gained in a
    // single check.
    for (const auto& [level, node] : {std::pair{"2", "icon_tech_4"}, {"3", "icon_tech_0"}}) {
        CHECK(Shown("tx_lordLevel") == level);
        CHECK(Named("newNodes/node_0").Get<Image>()->sprite->texture == UIManager::GetTechSprite(node)->texture);
        Press("MP_LordLevelUp (Copy)/btn_close");
    }
    CHECK(World::Find("musci_lobby")->Get<AudioSource>()->IsPlaying());
    Settle();
    CHECK(player.Stock(Item::diamonds) == diamonds + 100);
    // Two rewards of 50 make the 100. A new login reads the player again, which shows that the
    // payment was saved and is not made a second time.
    LogInAnew();
    CHECK(SaveManager::me->Stock(Item::diamonds) == diamonds + 100);
}

TEST_CASE_FIXTURE(LobbyWorld, "switches are still as the player left them after a restart")
{
    Enter();
    const auto toggle = [](const char* name) { return Named(name).GetBelow<Toggle>(); };
    toggle("musicOff")->SetOn(true);
    // Switched on and off again so that a false is stored for it, which is not the same as having
    // no entry: the saved map below must contain {1, false}.
    toggle("damageNumbers")->SetOn(true);
    toggle("damageNumbers")->SetOn(false);
    toggle("soundOff")->SetOn(true);

    SaveManager::openBtext = true;
    Enter();
    CHECK(toggle("musicOff")->IsOn());
    CHECK(toggle("soundOff")->IsOn());
    CHECK_FALSE(toggle("damageNumbers")->IsOn());
    CHECK_FALSE(SaveManager::openBtext);
    CHECK(SaveFile::Load<std::map<int, bool>>("IsOn") == std::map<int, bool>{{1, false}, {4, true}, {5, true}});

    // The login scene is silent, too.
    const AssetRef<Mixer> mixer = Resources::Get<Mixer>("LoginAudioMixer");
    for (const char* volume : {"MasterVolume", "MusicVolume"}) mixer->SetVolume(volume, 0);
    Scenes::Load(UI_Loading::login);  // here an empty one
    Frames(1);
    const std::string login = Source("scenes/login.xml");
    std::string settings;
    // Cuts each UI_IsOn element out of the real login scene and wraps it in an object of its own.
    // The tag is cut before its closing mark, which is added back together with the end of the
    // object. The ++at steps past the match, or find would return the same place for ever.
    for (size_t at = 0; (at = login.find("<UI_IsOn", at)) != login.npos; ++at)
        settings += "<object>" + login.substr(at, login.find("/>", at) - at) + "/></object>";
    BuildScene("<scene>" + settings + "</scene>");
    Frames(3);
    CHECK(mixer->Gain("Master") < 0.001f);
    // Set back to 0 so that a silent master cannot account for the silence of the music.
    mixer->SetVolume("MasterVolume", 0);
    CHECK(mixer->Gain("Music") < 0.001f);
    for (const char* volume : {"MasterVolume", "MusicVolume"}) mixer->SetVolume(volume, 0);
}

TEST_CASE_FIXTURE(LobbyWorld, "the power-save screen tells a lost battle from a won one, in few frames")
{
    Enter();
    Object::Create("FPS").Add<FPS>();
    GameManager::_victoryID = 1;
    for (const bool b_won : {false, true}) {
        EnemyOpen::b_isVictory = b_won;
        Press("btn_powerSave");
        Frames(1);
        CHECK(SaveManager::audioStop);
        CHECK(TargetFrameRate() == 30);
        CHECK(Shown("tx_battleStatus") == (b_won ? "Defended" : "Defeated"));
        Press("powerSave/btn_back");
        Frames(1);
        CHECK_FALSE(SaveManager::audioStop);
        CHECK(TargetFrameRate() >= 60);
    }
    // Nor does it outlive a session that ends meanwhile.
    Press("btn_powerSave");
    // The scene changes with the screen still open, so its back button is not pressed; audioStop
    // is static and would stay set unless something clears it on the way out.
    Scenes::Load(UI_Loading::login);
    Frames(2);
    CHECK_FALSE(SaveManager::audioStop);
}

TEST_CASE_FIXTURE(LobbyWorld, "a model's shadow is hung under its spine")
{
    Object& role = Object::Create("role");
    Object &shadow = Object::Create("shadow", &role), &model = Object::Create("model", &role);
    Object& spine = Object::Create("Bip SPINE", &model);
    model.SetLocalScale(Vec3(2));
    LobbyManager::SetShadowParent(role);
    // The shadow starts beside the model and must end up below the spine, under a parent that
    // carries a ShadowFixer.
    CHECK(shadow.Parent()->Get<ShadowFixer>());
    CHECK(shadow.IsBelow(spine));
    CHECK(shadow.LocalPosition().z == doctest::Approx(0.4));
}

TEST_CASE_FIXTURE(LobbyWorld, "rewards appear one after another and fly to their counters")
{
    Enter();
    UI_PopShowItem& panel = *UI_PopShowItem::me;
    // An entry is an id, a bar and a count. The bare 5 has no count and yields no entry: the other
    // five and the later 50|1 make the six children counted below, with the role r1 at index 3.
    std::vector<std::string> rewards{"1|100", "20|5", "t3|1", "5", "r1|2", "1|50"}, more{"50|1"};
    panel.CallItemShowCom(rewards);
    // The call empties the vector it is given, so a caller that still needs the strings has to
    // copy them first.
    CHECK(rewards.empty());
    const Object& grid = Named("destroysGrid");
    Run(0.35f);
    CHECK(grid.ChildCount() == 3);
    CHECK(Shown("destroysGrid/tx_name") == "Gold");
    CHECK_FALSE(Named("rewards/buttonOK").IsActive());
    panel.CallItemShowCom(more);  // another answer has arrived
    Run(1);
    CHECK(grid.ChildCount() == 6);
    CHECK(grid.Child(3)->Find("tx_name")->Get<engine::Text>()->text == "Gunner");

    grid.Child(0)->Get<Button>()->Press();
    CHECK(Shown("tx_haveCount") == std::to_string(SaveManager::me->Stock(Item::gold)));
    // Closed first, so that the flag checked after the next press speaks for the role alone.
    UIManager::uiManager->CloseDescription();
    grid.Child(3)->Get<Button>()->Press();  // the role
    CHECK_FALSE(UIManager::b_descpriOpen);
    REQUIRE(World::Find("MP_PopRoleDes (Copy)"));
    CHECK(Shown("MP_PopRoleDes (Copy)/tx_des") == LG::St(SaveManager::me->dataTankM[1].description));

    int flying = 0;
    panel.BtnCloseSet();
    for (const Object* icon : Named("flying").Children())
        flying += icon->IsActive() && icon->GetName().ends_with("Obj (Copy)");
    // The gold of 100 and 50 flies as one sum, limited to 20 icons; the five diamonds and the
    // ticket stay below the limit and get an icon apiece.
    CHECK(flying == 20 + 5 + 1);  // 150 gold, 5 diamonds, a ticket
    panel.MarkActionOver();
    CHECK_FALSE(IsOpen(panel));
    Run(3);
    for (const Object* icon : Named("flying").Children())
        CHECK_FALSE((icon->IsActive() && icon->GetName().ends_with("(Copy)")));
}

TEST_CASE_FIXTURE(LobbyWorld, "a tooltip says what a thing is and what can be done with it")
{
    Enter();
    Object& thing = Object::CreateUI("thing", &Named("main"));
    Button& button = thing.Add<Button>();
    UI_Description& description = thing.Add<UI_Description>();
    Frames(2);
    button.Press();
    CHECK_FALSE(UIManager::b_descpriOpen);  // there is nothing to say

    description.SetItemDes(Item::boxA);
    button.Press();
    CHECK(Shown("tooltip/tx_title") == "Field box");
    UIManager::uiManager->CloseDescription();

    description.SetItemDes(Item::gold);
    // The separator splits the text into title and body, and the colour tag in the body comes out
    // as another colour in the tooltip.
    description.des = "Whirl" + UIManager::titleSeparator + "Hits <#89ECAF>all";
    SaveManager::me->dic_HaveItems[Item::gold] = 77;
    const char* forSome[] = {"tooltip/btn_go", "tooltip/btn_go/Need", "tooltip/btn_go2"};
    for (const char* part : forSome) Named(part).SetActive(true);  // as the last one that had them
    button.Press();
    CHECK(UIManager::b_descpriOpen);
    CHECK(Shown("tooltip/tx_title") == "Whirl");
    CHECK(Shown("tooltip/tx_des") == "Hits <#e05a25>all");
    CHECK(Shown("tx_haveCount") == "77");
    for (const char* part : forSome) CHECK_FALSE(Named(part).IsActiveSelf());
    Press("tooltip/btn_getWay");
    CHECK(IsOpen(*UI_GetWay::me));
    CHECK_FALSE(UIManager::b_descpriOpen);
    // Pairs an item with the one object that may be shown as its source; an empty string means
    // that none of the five may be.
    const std::pair<int, std::string> ways[] = {{Item::gold, "goldBox"},
                                                {Item::talentExperience, "btn_toSupplies"},
                                                {Item::roleTicket, "btn_toOffers"},
                                                {Item::stamina, "btn_toBoxes"},
                                                {Item::lordExperience, ""},
                                                {Item::diamonds, "diamondBox"},
                                                {Item::breakthroughStone, "btn_toOffers"}};
    for (const auto& [item, way] : ways) {
        // One panel serves the whole table, so a call also has to hide what the call before it
        // showed.
        UI_GetWay::me->CallSetMe(item);
        for (const char* other : {"goldBox", "diamondBox", "btn_toOffers", "btn_toSupplies", "btn_toBoxes"})
            CHECK(Named("getWay").Find(other)->IsActive() == (way == other));
    }

    description.type = DescriptionType::box;  // is asked about instead
    button.Press();
    CHECK(UI_PopCom::me->b_iAmOpen);
}

TEST_CASE_FIXTURE(LobbyWorld, "a scene file can give a tooltip its item or its term, and a tap on it closes it")
{
    Enter();
    SaveManager::me->dic_HaveItems[Item::gold] = 77;
    BuildScene(R"(<scene>
        <object name="itemTip"><Button/><UI_Description b_setThisItem="true" _setItemline="1"/></object>
        <object name="termTip"><Button/><UI_Description b_inputDes="true" inputDes="L_ui_ok"/></object>
    </scene>)");
    Frames(2);
    World::Find("itemTip")->Get<Button>()->Press();
    CHECK(Shown("tooltip/tx_haveCount") == "77");
    World::Find("termTip")->Get<Button>()->Press();
    CHECK(Shown("tooltip/tx_des") == LG::St("L_ui_ok"));
    CHECK(World::Find("termTip")->Get<UI_Description>()->StausCheckOver());

    Run(0.5f);
    for (const TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {
        Input::Feed(0, phase, CentreOnScreen(Named("tooltip/box")));
        Frames(2);
    }
    CHECK_FALSE(UIManager::b_descpriOpen);
}

TEST_CASE_FIXTURE(LobbyWorld, "what tells more about a thing opens, and closes by its button")
{
    Enter();
    const struct {
        void (*open)();
        const char *panel, *close;
    } cases[] = {
        {[] { LobbyManager::me->CallMP_PopRoleDesSet(3); }, "MP_PopRoleDes (Copy)", "BG"},
        {[] { LobbyManager::me->CallMP_EnemyInfoSet(1); }, "MP_EnemyInfo (Copy)", "BG"},
        {[] { Press("btn_chances"); }, "popLong", "btn_close"},
        {[] { UIManager::uiManager->CallLongDesPop(9); }, "popLong", "btn_close"},
        {[] { Named("userLevelUp").Get<UI_UserLvUp>()->CallMe(2); }, "userLevelUp", "btn_close"},
    };
    BackendManager::me->dic_postType_content["pub_talentBoxPer"] = "One in ten";  // as the login scene fetches it
    for (const auto& [open, panel, close] : cases) {
        CAPTURE(std::string(panel));
        open();
        Run(0.5f);
        CHECK(UIManager::uiManager->IsOpen(Named(panel)));
        // The button is looked up below its panel, since BG and btn_close are each used by more
        // than one of them.
        Named(panel).Need<Button>(close).Press();
        CHECK_FALSE(UIManager::uiManager->IsOpen(Named(panel)));
    }
}

TEST_CASE_FIXTURE(LobbyWorld, "banners wait for one another, and none is lost")
{
    Enter();
    Run(6);  // to log in completes a task, which has a banner of its own
    SaveManager& player = *SaveManager::me;
    player.list_tipInUpBillboards = {"one", "two"};
    UI_TipBillboard::Ac_CallTipInUpBillboard();
    Run(1.5f);
    CHECK(Shown("tx_upContent") == "one");
    UIManager::uiManager->CallTipInUpBillborad("three");
    Run(1.5f);
    CHECK(Shown("tx_upContent") == "two");
    // Counted from the first call, one is up at 1.5 s, two at 3 s, three at 6 s, and the strip is
    // gone by 9.5 s, so a banner added during another waits its turn.
    Run(3);
    CHECK(Shown("tx_upContent") == "three");
    UI_TipBillboard::Ac_CallTipInUpBillboard();  // a task advanced, but none is done
    Run(0.1f);
    CHECK(Named("upTip").IsActive());
    Run(3.4f);
    CHECK(player.list_tipInUpBillboards.empty());
    CHECK_FALSE(Named("upTip").IsActive());

    // Queued before the lobby opens, so the lobby must pick the banner up without being called.
    player.list_tipInUpBillboards = {"from a battle"};
    Enter();
    Run(2.5f);
    CHECK(Shown("tx_upContent") == "from a battle");
}

TEST_CASE_FIXTURE(LobbyWorld,
                  "a banner waits until nothing lies over the lobby, and comes again if nobody could read it")
{
    Enter();
    Run(6);
    for (const char* name : {"summonReveal", "tasks", "dialogue"}) {
        CAPTURE(name);
        Object& panel = Named(name);
        const Object& banner = Named("upTip");
        UIManager::uiManager->SetOpenPannel_LastSibling(panel);
        UIManager::uiManager->CallTipInUpBillborad(name);
        Run(2);
        CHECK_FALSE(banner.IsActive());
        UIManager::uiManager->SetClosePannel(panel);
        Run(0.5f);
        CHECK(Shown("tx_upContent") == name);
        // Covered after at most half a second on view, too short to be read, so it must vanish and
        // return once the panel closes.
        UIManager::uiManager->SetOpenPannel_LastSibling(panel);
        Run(0.1f);
        CHECK_FALSE(banner.IsActive());
        UIManager::uiManager->SetClosePannel(panel);
        Run(2);
        CHECK(banner.IsActive());
        // By now it has been on view for longer and counts as read, so this time closing the panel
        // must not bring it back.
        UIManager::uiManager->SetOpenPannel_LastSibling(panel);
        Run(0.1f);
        UIManager::uiManager->SetClosePannel(panel);
        Run(0.1f);
        CHECK_FALSE(banner.IsActive());
    }
}

TEST_CASE_FIXTURE(LobbyWorld, "a player chooses among the portraits that are unlocked")
{
    SaveManager::me->list_haveLordHeadIDs = {2};
    Enter();
    Press("btn_portrait");
    const auto& heads = Named("portraits").Find("grid")->Children();
    REQUIRE(heads.size() == 5);
    const auto usable = [&] {
        std::string each;
        for (const Object* head : heads) each += head->Get<Button>()->IsEnabled() ? '1' : '0';
        return each;
    };
    CHECK(usable() == "00100");  // 0 is in use, the others are locked

    heads[2]->Get<Button>()->Press();
    CHECK(SaveManager::me->_lordHeadID == 2);
    // Portrait 0 can be chosen again although it is not among the unlocked ids, since it was
    // merely in use; 2 has taken its place.
    CHECK(usable() == "10000");
    CHECK_FALSE(IsOpen(*UI_LordHeadBag::me));
}

TEST_CASE_FIXTURE(LobbyWorld, "a lost connection to the backend leads back to the login")
{
    ExpectTrouble("has been lost");
    Enter();
    Run(20);
    CHECK(SaveManager::me);
    // The session survives 170 s without the backend and has ended by 185 s, so the time allowed
    // lies between the two. The 20 s before the loss show that a lobby with its backend stays.
    BackendManager::me->object->Destroy();
    Run(170);
    CHECK(SaveManager::me);
    Run(15);
    CHECK_FALSE(SaveManager::me);
    CHECK(engine::Scenes::ActiveName() == "login");
}

// Counts the object itself and, by recursion, its descendants, so a leaf gives 1.
static size_t ObjectsIn(const Object& tree)
{
    size_t count = 1;
    for (const Object* child : tree.Children()) count += ObjectsIn(*child);
    return count;
}

// What panels leave behind would add up over an evening.
TEST_CASE_FIXTURE(LobbyWorld, "opening and closing the lobby's own panels many times leaves nothing behind")
{
    Enter();
    const auto openAll = [] {
        Press("header");
        Press("btn_portrait");
        Press("btn_rename");
        LobbyManager::me->CloseSetNamePannel();
        UI_LordHeadBag::me->BtnCloseMe();
        Press("settings/btn_close");
        UI_GetWay::me->CallSetMe(Item::gold);
        UI_GetWay::me->BtnCloseSet();
        LobbyManager::me->CallMP_EnemyInfoSet(0);
        std::vector<std::string> rewards{"1|9", "20|9"};
        UI_PopShowItem::me->CallItemShowCom(rewards);
        Run(2);
        UI_PopShowItem::me->BtnCloseSet();
        UI_PopShowItem::me->MarkActionOver();
    };
    const auto objects = [] {
        // Waits for whatever ends after a delay, such as icons in flight, so that the count is
        // taken at rest.
        Run(11);
        size_t count = 0;
        for (const Object* root : World::Roots()) count += ObjectsIn(*root);
        return count;
    };
    // The first round is left out of the comparison, because panels made on first use and then
    // kept are not leftovers. Ten more rounds follow, so one object left behind per round would
    // put the total off by ten.
    openAll();
    const size_t before = objects();
    for (int i = 0; i < 10; ++i) openAll();
    CHECK(objects() == before);
}
