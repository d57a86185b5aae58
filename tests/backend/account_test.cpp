/*
 * Tests accounts, logins, bans, names and cloud functions against a LocalBackend that writes real
 * files. Requests go mostly through Ask, which waits for the answer, or through Run, which also
 * insists on a result and needs a login first. Restart builds a new backend on the same folder, so
 * whatever is still there afterwards came from disk. Between the two, some tests change the files
 * by hand to see what the next backend makes of them.
 */
#include "backend/backend_fixture.h"
#include "backend/functions/Functions.h"
#include "testing.h"

using namespace MyGame;
using namespace MyGame::Backend;

using engine::EmailAccount;
using engine::Json;
using engine::LoginResult;

TEST_CASE_FIXTURE(BackendWorld, "an account outlives the process, byte for byte")
{
    const LoginResult first = LogIn();
    CHECK(first.b_newlyCreated);
    CHECK(first.accountId.size() == 12);
    Run("LoadHaveRole");
    Give(Item::gold, 250);
    const Json items = Run("GetUserItems");

    Restart();
    CHECK(LogIn().b_newlyCreated);  // its player has not been in the lobby
    Run("GetSetTime", {{"rc_getSetTimeData", "saveNow"}});
    backend.reset();
    // With the rows of logins gone, the device must still lead to its account: the id below has to
    // be the first one, and a new account would fail the test.
    for (const auto& file : std::filesystem::directory_iterator(folder))
        if (file.path().extension() == ".db") engine::Database(file.path()).Run("DELETE FROM logins");
    Restart();
    const LoginResult second = LogIn();
    CHECK(second.accountId == first.accountId);
    CHECK_FALSE(second.b_newlyCreated);
    CHECK(Run("GetUserItems") == items);

    backend->SetTitleId("ABCDE");
    CHECK(Run("GetUserItems") == items);  // the running session keeps its title
    CHECK(LogIn().b_newlyCreated);
}

TEST_CASE_FIXTURE(BackendWorld, "a damaged database is kept, and a new one begun")
{
    ExpectTrouble("is damaged");
    LogIn();
    backend.reset();
    // Looks for ".db" anywhere in the path, not just at its end, so that a file set aside with a
    // longer name is found as well.
    const auto databases = [&] {
        std::vector<std::filesystem::path> files;
        for (const auto& entry : std::filesystem::directory_iterator(folder))
            if (entry.path().string().find(".db") != std::string::npos) files.push_back(entry.path());
        return files;
    };
    REQUIRE(databases().size() == 1);
    const std::string rubbish(5000, 'x');
    // Opening for output empties the file first, and the temporary stream closes at the end of the
    // statement, so the rubbish is on disk before Restart.
    std::ofstream(databases()[0], std::ios::binary) << rubbish;

    Restart();
    // The first login reports the failure and only the next one gets a new account. LogIn would
    // not do here, as it demands a result.
    const auto first = Ask<LoginResult>([&](auto answer) { backend->LoginWithCustomId("device", true, answer); });
    CHECK(first.error == engine::storageFailure);
    CHECK(LogIn().b_newlyCreated);
    std::string kept;
    for (const auto& file : databases())
        if (file.string().find(".damaged") != std::string::npos) std::getline(std::ifstream(file), kept);
    CHECK(kept == rubbish);
}

TEST_CASE_FIXTURE(BackendWorld, "logins and their refusals, in the words that the client knows")
{
    const auto logIn = [&](std::string email, std::string password) {
        return Ask<LoginResult>([&](auto answer) { backend->LoginWithEmail(email, password, answer); });
    };
    const auto add = [&](EmailAccount account) {
        return Ask<engine::Done>([&](auto answer) { backend->AddEmailLogin(account, answer); }).error;
    };
    const auto stranger = Ask<LoginResult>([&](auto answer) { backend->LoginWithCustomId("stranger", false, answer); });
    CHECK(stranger.error == "User not found");

    const std::string guest = LogIn().accountId;
    CHECK(add({"anna", "secret", ""}) != "");
    // Spaces and capitals in the address do not count: the login below succeeds with the plain
    // lower-case form. In the password, capitals do count.
    CHECK(add({" Anna@Example.org ", "secret", ""}) == "");
    CHECK(add({"bea@example.org", "secret", ""}) == "User already linked to a different account");
    CHECK(LogIn().accountId == guest);  // the device keeps its way in

    CHECK(logIn("anna@example.org", "secret").result->accountId == guest);
    CHECK(logIn("anna@example.org", "Secret").error == "Invalid email address or password");
    CHECK(logIn("nobody@example.org", "secret").error == "User not found");

    const auto registered = Ask<LoginResult>([&](auto answer) {
        backend->Register({"anna@example.org", "secret2", "x"}, answer);
    });
    CHECK(registered.error == "Email address not available");
}

TEST_CASE_FIXTURE(BackendWorld, "two password calls at once both end")
{
    std::atomic<int> ended = 0;
    const engine::BackendAnswer<LoginResult> count = {[&](const LoginResult&) { ++ended; },
                                                      [&](const engine::BackendError&) { ++ended; }};
    // Neither call is waited for, so either answer may be a success or a refusal; only their
    // number matters. Both must have come when reset returns, because the handlers refer to a
    // local variable.
    backend->Register({"a@b.c", "secret", ""}, count);
    backend->LoginWithEmail("a@b.c", "secret", count);
    backend.reset();
    CHECK(ended == 2);
}

TEST_CASE_FIXTURE(BackendWorld, "a ban holds until its time has passed")
{
    const std::string id = LogIn().accountId;
    {
        Storage storage(folder / "4c4f43414c.db");
        Account account = storage.Load(id);
        // The clock stands at 08:00 on 7 January, so the ban has 16 hours to run. One day later it
        // is 08:00 on the 8th, and the login works again.
        account.bans = {{"cheating", {"2030/01/08 00:00:00"}}};
        storage.Save(account);
    }
    engine::BackendError refused;
    // Not sent through Ask, which keeps only the message of an error, while Report also gives the
    // reason and the end of the ban.
    backend->LoginWithCustomId("device", true, {[](const LoginResult&) {}, [&](auto error) { refused = error; }});
    CHECK(refused.Report() == "The account making this request is currently banned\ncheating: 2030/01/08 00:00:00");
    Wait(Backend::day);
    CHECK(LogIn().accountId == id);
}

TEST_CASE_FIXTURE(BackendWorld, "a new password waits in the outbox and replaces the old one when it is first used")
{
    const auto logIn = [&](std::string password) {
        return Ask<LoginResult>([&](auto answer) { backend->LoginWithEmail("a@b.c", password, answer); }).error;
    };
    const auto outbox = [&] {
        std::string line;
        std::getline(std::ifstream(folder / "outbox.txt"), line);
        return line;
    };
    Ask<LoginResult>([&](auto answer) { backend->Register({"a@b.c", "secret", ""}, answer); });
    Ask<engine::Done>([&](auto answer) { backend->SendRecoveryEmail("A@b.c", "LOCAL", answer); });
    // The password is the last word of the first line, so it is cut out behind the last space.
    const std::string password = outbox().substr(outbox().rfind(' ') + 1);
    CHECK(std::filesystem::status(folder / "outbox.txt").permissions() ==
          (std::filesystem::perms::owner_read | std::filesystem::perms::owner_write));

    // The order matters: the old password works until the new one is used for the first time. That
    // use empties the outbox and ends the old password.
    CHECK(logIn("secret") == "");
    CHECK(logIn(password) == "");
    CHECK(outbox() == "");
    CHECK(logIn("secret") == "Invalid email address or password");
    CHECK(logIn(password) == "");
}

TEST_CASE_FIXTURE(BackendWorld, "names belong to one account, and renaming costs gold after the first time")
{
    Enter();
    const auto take = [&](std::string name) {
        return Ask<engine::Done>([&](auto answer) { backend->SetDisplayName(name, answer); }).error;
    };
    const auto rename = [&](std::string name, std::string language = "English") {
        return Run("SetUserName", {{"rc_name", name}, {"rc_free", "false"}, {"rc_language", language}}) == true;
    };
    CHECK(take("Anna") == "");
    CHECK(take("Anna") == "");
    const int64_t gold = Stock(Item::gold);
    CHECK_FALSE(rename("An|na"));
    CHECK_FALSE(rename("ab "));
    CHECK(rename("Anna"));
    CHECK(Stock(Item::gold) == gold);
    // The rename before this one was the free one, although it kept the same name, so this one
    // costs 1000 gold.
    CHECK(rename("指挥 ", "Chinese"));
    CHECK(Stock(Item::gold) == gold - 1000);

    CHECK(take("Be|rt") == "");
    CHECK_FALSE(rename("Be|rt"));

    LogIn("other device");
    CHECK(take("指挥 ") != "");
    // The first account had this name until its rename was refused; now it is free for others,
    // while the name last accepted stays taken.
    CHECK(take("Be|rt") == "");
}

TEST_CASE_FIXTURE(BackendWorld, "every cloud function answers, whatever it is sent")
{
    const auto reply = Ask<Json>([&](auto answer) { backend->RunCloudFunction({"GetPost"}, answer); });
    CHECK(reply.error == "Not logged in");
    Enter();

    CHECK_MESSAGE(cloudFunctions.size() == 69, "a new one? Name its parameters below, and count it here");
    for (const auto& [name, function] : cloudFunctions)
        for (const char* nonsense : {"", "['']", "['x|y','1=','|','9999999999|1','-5|-5|-5','a|-1|99']", "-1", "999"}) {
            Json parameters = Json::object();
            for (const char* parameter :
                 {"rc_newLevels",     "rc_newTupo",       "rc_washArr",    "rc_awakeArr",      "rc_taskID",
                  "rc_dailyRewardID", "rc_coinArr",       "rc_teamArray",  "rc_storeItemLine", "rc_buyCount",
                  "rc_upA",           "rc_dataLines",     "rc_dataLine",   "rc_type",          "rc_count",
                  "rc_saveLevel",     "rc_waveOver",      "rc_input",      "rc_Arr",           "rc_newsStatus",
                  "rc_weaKey",        "rc_dataDailyLine", "rc_talentLine", "rc_new",           "rc_boxLine"})
                parameters[parameter] = nonsense;
            Run(std::string(name), parameters);
        }
    ExpectTrouble("No cloud function is called GetMoreGold");
    const auto unknown = Ask<Json>([&](auto answer) { backend->RunCloudFunction({"GetMoreGold"}, answer); });
    CHECK_FALSE(unknown.result);
}
