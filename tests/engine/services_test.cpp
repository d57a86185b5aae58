#include <doctest/doctest.h>

#include "engine/core/Class.h"
#include "engine/core/World.h"
#include "engine/services/Ads.h"
#include "engine/services/Device.h"
#include "engine/services/Localisation.h"
#include "engine/services/Purchases.h"
#include "testing.h"

using namespace engine;

namespace {

class Notice : public Component {
public:
    LocalisedString L_hello;
    LocalisedString L_other;
};
const auto listedNotice = Class<Notice>("Notice").Field("L_hello", &Notice::L_hello).Field("L_other", &Notice::L_other);

}  // namespace

TEST_CASE("a term turns into the present language's text at each use")
{
    World::Reset();
    Localisation::LoadTerms("key,Korean,English\r\nL_hello,\"안녕, \"\"너\"\"\",Hello\nL_bare,,Only here\n");
    Localisation::SetLanguage("English");
    const Notice& notice = Object::Create("notice").Add<Notice>();
    CHECK(notice.L_hello.Text() == "Hello");
    CHECK(notice.L_other.Text() == "L_other");

    const int before = Localisation::Version();
    CHECK_FALSE(Localisation::SetLanguage("Japanese"));
    CHECK(Localisation::Version() == before);
    CHECK(Localisation::SetLanguage("Korean"));
    CHECK(Localisation::Version() != before);
    CHECK(notice.L_hello.Text() == "안녕, \"너\"");
    CHECK_FALSE(Localisation::Find("L_bare"));
    Localisation::SetLanguage("English");
    Localisation::LoadTerms("");
}

TEST_CASE("an ad is loaded, covers the game and rewards, or fails as it is told")
{
    World::Reset();
    std::string seen;
    Notice& owner = Object::Create("manager").Add<Notice>();
    const auto note = [&](auto& event, std::string name) {
        event.Set(owner, [&seen, name](auto...) { seen += name + " "; });
    };
    note(Ads::events.loaded, "loaded");
    note(Ads::events.loadFailed, "no-load");
    note(Ads::events.displayed, "shown");
    note(Ads::events.displayFailed, "not-shown");
    note(Ads::events.rewarded, "rewarded");
    note(Ads::events.hidden, "hidden");

    Ads::behaviour = {.failingLoads = 1, .closedEarly = 1};
    SetTimeScale(0);  // the video does not care
    for (int i = 0; i < 3; ++i) {
        Ads::Load("unit");
        World::Frame(0.1);
        Ads::Show("unit");
        for (int frame = 0; frame < 35; ++frame) World::Frame(0.1);
    }
    CHECK(seen == "no-load not-shown loaded shown hidden loaded shown rewarded hidden ");
    CHECK_FALSE(World::Find("AdPanel"));
    Ads::behaviour = {};
}

TEST_CASE("a purchase completes or fails, never inside the call")
{
    World::Reset();
    std::string seen;
    StoreController* controller = nullptr;
    Purchases::AddConsumable("gems");
    Purchases::FailPurchases(1, "UserCancelled");
    Purchases::Initialise({.ready = [&](StoreController& given) { controller = &given; },
                           .bought = [&](const std::string& id) { seen += id; },
                           .notBought = [&](const std::string&, const std::string& why) { seen += why + " "; }});
    CHECK_FALSE(controller);
    World::Frame(0.1);
    REQUIRE(controller);
    for (const char* id : {"gems", "unknown", "gems"}) controller->Buy(id);
    CHECK(seen.empty());
    World::Frame(0.1);
    CHECK(seen == "UserCancelled ProductUnavailable gems");
}

TEST_CASE("the device keeps its identity, and a run that must repeat sees fixed values")
{
    ExpectTrouble("no page to open");
    Device::ReadInfo();
    const std::string id = Device::Info().uniqueId;
    CHECK(id.size() == 32);
    CHECK(Device::Info().memory > 0);
    const size_t interfaces = Device::Info().interfaces.size();
    setenv("LC_ALL", "", 1);
    setenv("LC_MONETARY", "de_DE.UTF-8", 1);
    Device::ReadInfo();
    CHECK(Device::Info().region == "DE");  // whatever its language
    unsetenv("LC_MONETARY");
    CHECK(Device::Info().uniqueId == id);
    CHECK(Device::Info().interfaces.size() == interfaces);
    Device::SetInfo({});
    CHECK(Device::Info().uniqueId == "reproducible-device");

    static std::string opened;
    Device::SetLinkOpener([](const std::string& address) { opened += address; });
    for (const char* link : {"file:///etc/passwd", "market://details?id=x", "-x"}) Device::OpenLink(link);
    CHECK(opened == "market://details?id=x");
    Device::SetLinkOpener(nullptr);
}
