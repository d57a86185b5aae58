// What the session does by itself while the player is in the lobby.
#include "account/login/LoginCheck.h"
#include "account/watched_world.h"
#include "ui/lobby_world.h"
#include "ui/popups/UI_PopCom.h"

using namespace MyGame;

namespace {

struct WatchedLobby : LobbyWorld {
    WatchedBackend* server = nullptr;

    WatchedLobby()
    {
        // The lobby world has logged in through its own backend; the watched one takes over
        // between two sessions.
        LogOut();
        server = &Watch(*this);
        LogIn();
        SaveManager::me->dic_levelOpen = {{"1|40000", 31}};  // a new player is sent into battle
        // The name that the check compares: an answer that names another device ends in a notice.
        BackendManager::me->saveLocalDeviceID = "here";
        Enter();
    }

    // The notice that this answer to the check brings; "" for none.
    std::string NoticeFor(std::string_view answer)
    {
        server->replies["GetLocalDeviceID"] = *engine::ReadJson(answer);
        BackendManager::me->CheckLocalDeviceID();
        Settle();
        return UI_PopCom::me->b_iAmOpen ? UI_PopCom::me->object->Find("tx_des")->Get<engine::Text>()->text : "";
    }
};

}  // namespace

TEST_CASE_FIXTURE(WatchedLobby, "the check notices a curfew, another device and a closed backend")
{
    CHECK(NoticeFor(R"({"cloudDeviceID":"","nowTime":"2030/01/07 09:00:00"})") == "");
    CHECK(SaveManager::me->serverNowTime == "2030-01-07 09:00:00");
    CHECK(SaveManager::me->GetNowJetTime().starts_with("2030-01-07 09:00"));  // summer time may have begun

    BackendManager::me->b_needIDCard = true;
    BackendManager::me->_userAge = 12;
    // The day is a Monday, on which a minor may not play at any hour, so the curfew is noticed
    // although the device is the right one.
    CHECK(NoticeFor(R"({"cloudDeviceID":"here","nowTime":"2030/01/07 09:00:00"})").find("宵禁") != std::string::npos);
    ExpectTrouble("there，本机ID：here");
    CHECK(NoticeFor(R"({"cloudDeviceID":"there","nowTime":"2030/01/07 09:00:00"})") == LG::L_tip_samedevicein.Text());
    // The three causes have an order: the player is still a minor, yet another device goes before
    // the curfew, and a closed backend goes before both.
    CHECK(NoticeFor(R"({"cloudDeviceID":"there","nowTime":"2030/01/07 09:00:00","severType":0})") ==
          LG::L_tip_networker.Text());
}

TEST_CASE_FIXTURE(WatchedLobby, "the report of versions carries the logs of the update")
{
    LoginCheck::downCheckVersionLog = "checked";
    BackendManager::me->serverCodeFixVersion = "7";
    BackendManager::me->SetUpVersion("patched");
    Run(17);
    // The report leaves by itself between 17 and 17.5 seconds, and not at once with SetUpVersion.
    CHECK(server->Sent("SetLocalVersion", "rc_version").empty());
    Run(0.5f);
    CHECK(server->Sent("SetLocalVersion", "rc_version") == std::vector<std::string>{" CodeVersion=7"});
    CHECK(server->Sent("SetLocalVersion", "rc_checklog") == std::vector<std::string>{"checked"});
    // The log is static and would otherwise go out with the report of a later test.
    LoginCheck::downCheckVersionLog.clear();
}
