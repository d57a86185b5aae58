#include <doctest/doctest.h>

#include "engine/core/World.h"
#include "engine/services/Localisation.h"

using namespace engine;

namespace {

class Notice : public Component {
public:
    LocalisedString L_hello;
    LocalisedString L_other;
};
const auto listed = Class<Notice>("Notice").Field("L_hello", &Notice::L_hello).Field("L_other", &Notice::L_other);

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
