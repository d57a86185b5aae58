/*
 * Publishes mails to a local backend and plays the lobby's mailbox by its buttons: reading, taking
 * gifts, removing. The fixture replaces the backend to change the mails, and a new login at the
 * end shows what was really stored, apart from what the page remembered.
 */
#include "ui/lobby_world.h"

using namespace engine;
using namespace MyGame;

struct SocialWorld : LobbyWorld {
    // What the operators publish, besides what is there.
    void Publish(const Json& mails)
    {
        Json server = *ReadJson(Text("assets/server/server.json"));
        server["mails"] = mails;
        LogOut();
        BackendClient::Connect(nullptr);
        // The client is disconnected first, so it holds no pointer to what is destroyed here. The
        // old backend must be gone before another opens the same account folder.
        backend.reset();
        backend = std::make_unique<Backend::LocalBackend>(
            Backend::LocalBackend::Settings{folder / "accounts", server.dump(), 7});
        BackendClient::Connect(backend.get());
        LogIn();
        Open();
    }
    void Open()
    {
        Enter();
        Run(2);
    }
    static int Have(int item) { return SaveManager::me->dic_HaveItems[item]; }
    static bool IsShown(const std::string& path) { return Named(path).IsActive(); }
    static int Rows(const std::string& grid) { return Named(grid).ChildCount(); }
    static void PressRow(int row) { Named("titleGrid").Child(row)->Get<Button>()->Press(); }
};

TEST_CASE_FIXTURE(SocialWorld, "mails are for their group, bring gifts once and can be removed after that")
{
    const auto mail = [](const char* id, const std::string& title) {
        return Json{{"id", id}, {"published", "2030/01/05 09:00:00"}, {"content", {{"English", title + "|text"}}}};
    };
    Json vip = mail("vip", "For others"), gift = mail("gift", "Gift");
    // This player is not in that group, so two of the three mails appear.
    vip["group"] = "vip";
    // Item and amount: 1000 of item 1, the gold counted below.
    gift["get"] = "1=1000|20=50";
    Publish({mail("old", "Old"), vip, gift});

    CHECK(IsShown("btn_mail/redPoint"));
    CHECK(Rows("titleGrid") == 2);
    Press("btn_mail");
    CHECK_FALSE(IsShown("btn_mail/redPoint"));

    PressRow(0);  // the latest of the new ones
    CHECK(Shown("letter/tx_title") == "Gift");
    Press("btn_removeMail");  // not before its gifts are taken
    CHECK(Rows("titleGrid") == 2);
    const int gold = Have(Item::gold);
    Press("btn_take");
    Settle();
    CHECK(Have(Item::gold) == gold + 1000);
    CHECK_FALSE(IsShown("btn_take"));
    Press("btn_removeMail");

    Frames(1);
    // The old mail has moved up into row 0.
    PressRow(0);  // is read by that
    Press("mail/btn_close");
    Settle();
    LogInAnew();
    Open();
    CHECK(Rows("titleGrid") == 1);
    CHECK_FALSE(IsShown("btn_mail/redPoint"));
    CHECK(Have(Item::gold) == gold + 1000);
}
