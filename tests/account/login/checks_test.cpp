// What the login scene can ask of the outside world, with servers on this machine.
#include <sodium.h>

#include <atomic>

#include "account/login/IDCardVerification.h"
#include "account/login/LoginCheck.h"
#include "account/login/LongTimeNoOperation.h"
#include "account/login/MyGmaeServerPath.h"
#include "account/login/UI_BackendFacebookLogin.h"
#include "account/login/UI_BackendGoogleLogin.h"
#include "account/login/UI_StartPost.h"
#include "account/returning_player.h"
#include "account/session/BackendManager.h"
#include "engine/WebServer.h"
#include "engine/net/BackendClient.h"
#include "engine/services/Device.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/SaveFile.h"
#include "engine/text/Hash.h"
#include "engine/text/Json.h"
#include "play/played_game.h"

using namespace MyGame;

// The length is counted in bytes, so Chinese text is right too. Each line in `headers` must bring
// its own \r\n, because the blank line that ends the head follows directly.
static std::string Page(const std::string& text, const std::string& headers = "")
{
    return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(text.size()) + "\r\n" + headers + "\r\n" + text;
}

// Makes a new Ed25519 key pair for each object. The client is given only Key(), the public half,
// and has to check with it what Sign() made with the secret half.
struct Publisher {
    unsigned char publicKey[crypto_sign_PUBLICKEYBYTES], secretKey[crypto_sign_SECRETKEYBYTES];
    Publisher() { crypto_sign_keypair(publicKey, secretKey); }

    std::string Key() const { return engine::ToBase64({reinterpret_cast<const char*>(publicKey), sizeof publicKey}); }
    std::string Sign(const std::string& text) const
    {
        // The text needs its full length beforehand, because crypto_sign_detached writes the
        // signature straight into its bytes and does not make room itself.
        std::string mark(crypto_sign_BYTES, '\0');
        crypto_sign_detached(reinterpret_cast<unsigned char*>(mark.data()), nullptr,
                             reinterpret_cast<const unsigned char*>(text.data()), text.size(), secretKey);
        return engine::ToBase64(mark);
    }
};

// The main address belongs to a server that never delivers the patch, the second one to a server
// that has it but sends a forged one first. To get in, the client has to give up on the first,
// refuse the forged code and load again. Then a restart must do without the network, and the
// repair tool must remove both stored copies.
TEST_CASE("the code patch comes from whichever server has it, and only with its publisher's signature")
{
    ExpectTrouble("热修复");
    const Publisher publisher;
    const std::string patch = "new code";
    std::atomic<int> asked = 0;
    std::atomic<bool> b_forged = true;
    ExpectTrouble("not signed by its publisher");
    // It tells the patch's length, if anything, and never sends a signature.
    std::atomic<bool> b_over = false;
    // The body runs once for each subcase, starting from the top, so this is false in the first
    // run and true in the second.
    bool b_tellsLength = false;
    SUBCASE("the first server never answers") {}
    SUBCASE("the first server falls silent") { b_tellsLength = true; }
    // Holds a request open without an answer for up to 6000 waits of 5 ms, which is 30 seconds, or
    // until `b_over` is set. The flag is atomic because the handler waits while the test goes on.
    const WebServer silent([&](const std::string& request, const WebServer::Send& send) {
        if (b_tellsLength && request.starts_with("HEAD")) return send("HTTP/1.1 200 OK\r\nContent-Length: 8\r\n\r\n");
        for (int waited = 0; !b_over && waited < 6000; ++waited)
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
    });
    const WebServer good([&](const std::string& request, const WebServer::Send& send) {
        ++asked;
        if (request.starts_with("HEAD")) return send("HTTP/1.1 200 OK\r\nContent-Length: 8\r\n\r\n");
        // The blank after `.sign` is the end of the path in the request line, so this tells the
        // signature's file from the patch itself.
        const bool b_signature = request.find(".sign ") != request.npos;
        if (b_signature) return send(Page(publisher.Sign(patch)));
        // This holds for the load after the forged patch as well: the client begins again at byte
        // 0 and does not continue what it has refused.
        CHECK(request.find("Range: bytes=0-8") != request.npos);
        // `exchange` returns the old value, so only the first load gets the forged code. Both
        // texts are 8 bytes long, just as HEAD has told, so the length cannot give the forged one
        // away and only the signature can.
        send(Page(b_forged.exchange(false) ? "bad code" : patch));
    });

    // Declared after the servers and so destroyed before them: the client is gone before those
    // that it asks.
    PlayedGame game;
    // The key and both addresses have to be set before the button is pressed, since the press
    // starts the check. The restart further down needs them again, so the steps are kept together
    // here.
    const auto logIn = [&] {
        game.Play(
            "until btn_bigAnonymous\n"
            "set LoginCheck.b_closeHotFix false\n"
            "set LoginCheck.patchKey " +
            publisher.Key() +
            "\n"
            "set MyGmaeServerPath.svrUrl " +
            silent.Address() +
            "\n"
            "set MyGmaeServerPath.svrUrlBeifen " +
            good.Address() +
            "\n"
            "press btn_bigAnonymous");
    };
    logIn();
    game.Play("until btn_accept\npress btn_accept");
    REQUIRE(PlayedGame::Wait([] { return LoginCheck::me->AddressOver; }));
    CHECK(engine::SaveFile::Load<std::string>("saveByte") == patch);
    // Lets the silent handler return now instead of sitting out its 30 seconds.
    b_over = true;
    CHECK(engine::Files::Read(game.player / "game.patch.bytes") == patch);
    // Were this still true, the forged patch would never have been sent, and the checks above
    // would say nothing about refusing it.
    CHECK_FALSE(b_forged);
    game.Play("gone login");

    // The next time it is there already.
    const int before = asked;
    game.Play("restart");
    logIn();
    game.Play("gone login");
    // The good server counts each request, HEAD and signature too, so an equal number means that
    // it was not asked at all.
    CHECK(asked == before);

    // The repair tool throws it away.
    game.Play("restart\nwait 0.5\npress btn_fix\nuntil buttonOK\npress buttonOK\nuntil btn_clear");
    CHECK_FALSE(engine::SaveFile::Exists("saveByte"));
    CHECK_FALSE(engine::Files::Exists(game.player / "game.patch.bytes"));
}

TEST_CASE("where the age counts, players say who they are, and minors play on weekend evenings")
{
    // The times are UTC, and the names tell them eight hours later: 12:30 is 20:30 in China. The
    // expected age is the difference of the years alone: 2030 - 1949 = 81, although that birthday
    // is on the last day of December, and 2030 - 2015 = 15.
    struct {
        const char *name, *time, *birthday;
        int age;
        const char* then;
    } cases[] = {
        {"an adult", "2030-01-07 08:00:00", "19491231", 81, "gone login"},
        {"a minor on Friday at 20:30", "2030-01-04 12:30:00", "20150101", 15, "until less18AgePannel\ngone login"},
        {"a minor on Friday at 19:30", "2030-01-04 11:30:00", "20150101", 15,
         "until buttonOK\nexpect tx_title = 时间限制\npress buttonOK\nuntil btn_clear"},
    };
    for (const auto& one : cases) {
        INFO(one.name);
        const WebServer gateway([&](const std::string& request, const WebServer::Send& send) {
            // The name has to arrive as percent-encoded UTF-8, three bytes for each of its two
            // characters: E5 BC A0 and E4 B8 89.
            CHECK(request.starts_with("GET /release/eid/check?idcard=11010519491231002X&name=%E5%BC%A0%E4%B8%89 "));
            CHECK(request.find("X-Source: market") != request.npos);
            CHECK(request.find("hmac id=\"me\", algorithm=\"hmac-sha1\", headers=\"x-date x-source\"") != request.npos);
            // The Date header says 12:30 in every case, also in the one played at 11:30. That
            // minor is still turned away, so the game's own clock decides about the hour.
            send(Page("{\"res\":\"1\",\"result\":{\"birthday\":\"" + std::string(one.birthday) + "\"}}",
                      "Date: Fri, 04 Jan 2030 12:30:00 GMT\r\n"));
        });

        PlayedGame game(one.time);
        game.Play(
            "until btn_bigAnonymous\n"
            "set LoginCheck.b_needIDCard true\n"
            "press btn_bigAnonymous\n"
            "until btn_accept\n"
            "press btn_accept\n"
            "until btn_goIdCardCheck\n"
            "type InputName 张三\n"
            "type inputID 11010519491231002X");
        const auto verification = engine::World::FindFirst<IDCardVerification>();
        // The address ends with a slash and the path that follows begins with one, so the last
        // character is cut off; otherwise the request would start with two.
        verification->gateway = gateway.Address().substr(0, gateway.Address().size() - 1);
        verification->keyId = "me";
        game.Play("press btn_goIdCardCheck");
        // The age is known only when the gateway has answered, so this wait comes before the steps
        // that depend on it.
        REQUIRE(PlayedGame::Wait([&] { return BackendManager::me->_userAge == one.age; }));
        game.Play(one.then);
    }
}

TEST_CASE_FIXTURE(ReturningPlayer, "a guest of unknown age who has an e-mail already says in the lobby who they are")
{
    const WebServer gateway([](const std::string&, const WebServer::Send& send) {
        send(Page(R"({"res":"1","result":{"birthday":"19491231"}})", "Date: Fri, 04 Jan 2030 12:30:00 GMT\r\n"));
    });
    LoginCheck::me->Get<IDCardVerification>()->gateway = gateway.Address().substr(0, gateway.Address().size() - 1);
    // An age of 0 means that it is not known yet, which is what makes the game ask for the
    // identity number.
    BackendManager::me->_userAge = 0;
    // The one ordered failure hits the call that links the e-mail, since it is set just before the
    // press. The game then takes the e-mail for one that has an account already, and the form for
    // the identity number comes up once the message is confirmed.
    Play(
        "set LoginCheck.b_needIDCard true\n"
        "press header\nuntil btn_callForm\nwait 0.3\npress btn_callForm\nwait 0.3\n"
        "type email_regId ben@example.org\n"
        "type email_regPassword secret\n"
        "fail 1 User already linked to a different account\n"
        "press form/btn_go\n"
        "until buttonOK\nwait 0.3\npress buttonOK\nwait 0.3\n"
        "type InputName 张三\n"
        "type inputID 11010519491231002X\n"
        "press btn_goIdCardCheck");
    REQUIRE(Wait([] { return BackendManager::me->_userAge == 81; }));
    Play("gone btn_goIdCardCheck");
}

TEST_CASE("identity numbers are checked before anybody is asked")
{
    // The last sign of the long form is a check digit: the weighted sum of 11010519491231002 is
    // 167, which leaves 2 when divided by 11, and 2 is written as X. That is why the same number
    // ending in 1 is bad, while a small x will do. The short form has neither century nor check
    // digit, so its bad examples differ in other ways: a province 99, a month 13, a letter at the
    // end.
    const struct {
        const char* number;
        bool b_good;
    } cases[] = {
        {"11010519491231002X", true},  {"11010519491231002x", true},  {"110105194912310021", false},
        {"01010519491231002X", false}, {"11010519491331002X", false}, {"110105491231002", true},
        {"990105491231002", false},    {"110105491331002", false},    {"11010549123100a", false},
    };
    for (const auto& [number, b_good] : cases) {
        INFO(number);
        CHECK((LoginCheck::CheckIdCard18(number) || LoginCheck::CheckIdCard15(number)) == b_good);
    }
    CHECK(LoginCheck::IsChinaName("张三"));
    CHECK_FALSE(LoginCheck::IsChinaName("张3"));
}

TEST_CASE("a closed backend and an old client are told to the player, who stays outside")
{
    PlayedGame game;
    // Taking the address step as done keeps the game from looking for a patch, so the announcement
    // can be tried alone.
    game.Play("until btn_bigAnonymous\nset LoginCheck.AddressOver true");
    UI_StartPost::me->SetPost(0, "Back at noon");
    game.Play("until postPannel\nexpect tx_postContent = Back at noon\ngone btn_postOK");
    UI_StartPost::me->SetPost(0, std::string(100, 'x'));
    game.Play("wait 1");
    CHECK(engine::World::Find("tx_postContent")->Size().y == doctest::Approx(334));
    // With -1 the text passed in is not shown; a fixed sentence takes its place.
    UI_StartPost::me->SetPost(-1, "Back at noon");
    game.Play("wait 1\nexpect tx_postContent = Access is closed.");

    game.Play("restart\nuntil btn_bigAnonymous");
    // Set after the restart and before the press, because the versions are compared on the way in.
    engine::Device::Application().version = "1.57";
    game.Play(
        "press btn_bigAnonymous\n"
        "until btn_accept\n"
        "press btn_accept\n"
        "until btn_postOK\n"
        "expect tx_postContent = A new version is out. Please update");
    // Static, so that the lambda can write to it without a capture. The opener is global, so it is
    // taken out again right after the press.
    static std::string opened;
    engine::Device::SetLinkOpener([](const std::string& address) { opened = address; });
    game.Play("press btn_postOK");
    engine::Device::SetLinkOpener(nullptr);
    CHECK(opened == MyGmaeServerPath::StoreURL());
}

TEST_CASE("updates come from servers near the player")
{
    const struct {
        const char *region, *known;  // of the device; of the account
        const char *first, *second;
    } cases[] = {
        {"MY", "", "updates-sea", "fast-sea"}, {"JP", "", "updates-sea", "fast-sea"},
        {"GB", "", "updates-eu", "fast-us"},   {"JP", "DE", "updates-eu", "fast-us"},
        {"CN", "", "fast-us", "fast-sea"},     {"BR", "", "fast-us", "fast-sea"},
    };
    PlayedGame game;
    // The servers are chosen while the component is added, so no frame has to run before the two
    // addresses are read.
    const auto choose = [](const char* region) {
        engine::DeviceInfo device;
        device.region = region;
        engine::Device::SetInfo(device);
        engine::Object::Create("servers").Add<MyGmaeServerPath>();
        return MyGmaeServerPath::svrUrl + " " + MyGmaeServerPath::svrUrlBeifen;
    };
    const auto both = [](const std::string& first, const std::string& second) {
        return "https://" + first + ".thirty-waves.example/ https://" + second + ".thirty-waves.example/";
    };
    for (const auto& [region, known, first, second] : cases) {
        // Saved in every case, even when empty; otherwise the DE of the fourth case would still
        // decide the two after it.
        engine::SaveFile::Save("serverCountryCode", std::string(known));
        CHECK(choose(region) == both(first, second));
    }
    // This saved choice outweighs the region: GB had updates-eu and fast-us above, and now gets
    // updates-cn for both.
    engine::SaveFile::Save("pickWestGateX", 1);
    CHECK(choose("GB") == both("updates-cn", "updates-cn"));
}

TEST_CASE("what is limited is counted by the day, and unused chances do not add up")
{
    PlayedGame game;
    // Answers whether the limit of 3 is used up: on the first day three calls say no and the
    // fourth says yes.
    const auto again = [](bool b_notAdd = false) { return LoginCheck::ToDayCountOver("count", "day", 3, b_notAdd); };
    for (int i = 0; i < 3; ++i) CHECK_FALSE(again());
    CHECK(again());
    CHECK(again(true));

    // One whole day later the stored day no longer matches, and the limit is open again.
    engine::SetWallClock(engine::UtcNow() + engine::DateTime::day);
    CHECK_FALSE(again(true));
    for (int i = 0; i < 4; ++i) CHECK_FALSE(again());
    CHECK(again());
}

TEST_CASE("the saved login of earlier versions is taken over once and no longer lies open")
{
    using Account = std::pair<std::string, std::string>;
    PlayedGame game;
    // Three parts are not a saved login, so nothing is taken over; exactly two, e-mail and
    // password, are.
    engine::Preferences::SetText("list_Account_password", "a@b.c|secret|more");
    CHECK_FALSE(BackendManager::LoadAccount());
    engine::Preferences::SetText("list_Account_password", "a@b.c|secret");
    CHECK(BackendManager::LoadAccount() == Account("a@b.c", "secret"));

    game.Play("restart\nuntil email_id\nexpect email_id = a@b.c");
    // What cannot be read counts as an empty text, in which nothing is found. In all other files
    // the password must not appear as plain bytes.
    for (const auto& file : std::filesystem::directory_iterator(game.player))
        CHECK(engine::Files::Read(file.path().string()).value_or("").find("secret") == std::string::npos);
}

TEST_CASE("a backend for testers lets in only their e-mails, and each reads the announcement in one language")
{
    const auto post = engine::Json::parse(
        R"({"severType": -2, "postContent": {"English": "Hello"}, "pub_talentBoxPer": {"Korean": "odds"}})");
    // Both rounds have the same saved e-mail and the same login at the backend; only `b_withEmail`
    // differs. The guest must still see the login after ten seconds, while the other one gets past
    // it.
    for (const bool b_guest : {true, false}) {
        PlayedGame game;
        game.Play("wait 0.2\nset LoginCheck.AddressOver true");
        engine::BackendClient::LoginWithCustomId("device", true, {}, {});
        BackendManager& session = *BackendManager::me;
        BackendManager::SaveAccount("zirezivira@example.org", "secret");
        BackendManager::language = "Korean";
        LoginCheck::me->b_withEmail = !b_guest;
        session.serverCodeFixVersion = "1";
        session.StartRoutine(session.PostSet(post));
        game.Play(b_guest ? "wait 10\nuntil login 0.1" : "gone login");
        // The main text has no Korean, so English is taken, and for the whole announcement: the
        // odds exist only in Korean and are left out rather than mixed in.
        CHECK(session.dic_postType_content == std::map<std::string, std::string>{{"postContent", "Hello"}});
    }
}

TEST_CASE("an announcement that cannot be fetched leads back to the login")
{
    for (const char* failure : {"BackendManager - ", "GetPost", "SetLocalDeviceID"}) ExpectTrouble(failure);
    PlayedGame game;
    game.Play("until btn_bigAnonymous");
    // A call is sent once and repeated up to five times, so six failures are just enough to make
    // it fail for good.
    engine::BackendClient::FailNext(6, "Failed to receive data");
    BackendManager::me->GetServer_GetPost();
    game.Play("until btn_clear");
}

TEST_CASE("the login scene's other providers are not available, and user names are letters and digits")
{
    PlayedGame game;
    game.Play("until btn_bigAnonymous");
    UI_BackendGoogleLogin::me->GoGoogleLogin();
    game.Play("wait 0.1");
    CHECK_FALSE(UI_BackendGoogleLogin::me->b_initOver);
    CHECK(UI_BackendGoogleLogin::me->serverAuthCode.empty());
    CHECK(UI_BackendFacebookLogin::me->_message.find("not available") != std::string::npos);

    const auto idle = engine::World::FindFirst<LongTimeNoOperation>();
    CHECK_FALSE(idle->isOpenCheck);
    idle->IsEditorOpen = true;
    idle->OpenCheck();
    CHECK(idle->isOpenCheck);

    // With 200 signs, a set that held anything besides letters and digits would almost surely show
    // it.
    const std::string name = LoginCheck::GetRandomString(200, true, true, true, false, "QP");
    CHECK(name.size() == 200);
    // The parameter is unsigned because std::isalnum is undefined for negative values, which a
    // plain char may have.
    CHECK(std::ranges::all_of(name, [](unsigned char sign) { return std::isalnum(sign); }));
}
