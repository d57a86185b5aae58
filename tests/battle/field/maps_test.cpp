#include <set>

#include "battle/battle_fixture.h"
#include "battle/effects/Mine.h"
#include "battle/field/GetWaypointManager.h"
#include "data/Levels.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Text.h"

using namespace MyGame;
using engine::Vec3;

namespace {

// A place for each unit of its length.
std::vector<Vec3> StepsOf(const Route& route)
{
    std::vector<Vec3> steps;
    float ahead = 0;
    for (size_t i = 1; i < route.size(); ++i) {
        const Vec3 from = route[i - 1]->Position(), to = route[i]->Position();
        const float stretch = glm::distance(from, to);
        for (; ahead < stretch; ++ahead) steps.push_back(glm::mix(from, to, ahead / stretch));
        ahead -= stretch;
    }
    return steps;
}

float DistanceTo(const Route& route, Vec3 place)
{
    place.y = route[0]->Position().y;
    float shortest = 1000;
    for (size_t i = 1; i < route.size(); ++i) {
        const Vec3 from = route[i - 1]->Position(), way = route[i]->Position() - from;
        const float share = glm::clamp(glm::dot(place - from, way) / glm::dot(way, way), 0.f, 1.f);
        shortest = std::min(shortest, glm::distance(place, from + share * way));
    }
    return shortest;
}

float StepsWithin(float reach, const MapCube& slot, const std::vector<Vec3>& steps)
{
    const Vec3 place = slot.object->Position();
    const auto b_near = [&](Vec3 step) { return std::hypot(step.x - place.x, step.z - place.z) < reach; };
    return float(std::ranges::count_if(steps, b_near));
}

// Between the controls at the top and at the bottom, on the narrowest screen.
bool B_InView(const engine::Object& object)
{
    const engine::Vec2 place = GameManager::gameManager->WorldToUIPosition(object.Position());
    return std::abs(place.x) < 630 && std::abs(place.y) < 270;
}

}  // namespace

TEST_CASE_FIXTURE(WholeBattle, "every map is in view, has its slots off the road, and is about as hard as the others")
{
    constexpr float usualRange = 13.5f, padAndHalfRoad = 2.1f, slimmestBody = 0.9f;
    std::set<int> maps;
    for (int layer = 0; layer < SaveManager::me->dataLevelXunHuan.Count(); ++layer) {
        const int map = SaveManager::me->dataLevelXunHuan[layer].sceneID;
        if (!maps.insert(map).second) continue;
        CAPTURE(map);
        SaveManager::me->_xunhuanSelectBattleLine = layer;
        StartBattle();
        Run(4);

        const auto ground = MapCubeParent::SlotsOf(*MapCubeParent::me->groundMapCubeParent);
        const auto bench = MapCubeParent::SlotsOf(*MapCubeParent::me->tableMapCubeParent);
        const std::vector<Route>& routes = GetWaypointManager::me->routeList;
        CHECK(ground.size() >= 4);
        REQUIRE(bench.size() == 14);
        REQUIRE(routes.size() == 3);
        CHECK(StepsOf(routes[0]).size() >= 60);

        for (const Route& route : routes) {
            const std::vector<Vec3> steps = StepsOf(route);
            CHECK(route.size() >= 5);
            for (const auto& point : route) CHECK(B_InView(*point));
            for (const auto& group : {ground, bench})
                for (const auto& slot : group)
                    CHECK((B_InView(*slot->object) && !StepsWithin(padAndHalfRoad, *slot, steps)));

            float inRange = 0;
            for (const auto& slot : bench) inRange += StepsWithin(usualRange, *slot, steps) / float(bench.size());
            CHECK(inRange > (&route == &routes[0] ? 37 : 29));
            CHECK(inRange < 55);
        }

        // Bosses leave the road for the roles that hold them, and would walk through a building.
        for (const char* name : {"barn", "windmill", "lighthouse", "pagoda", "hut", "ice"})
            if (const ObjectRef building = engine::World::Find(name); building->IsActive())
                for (const auto& slot : ground)
                    for (const auto& point : routes[0])
                        CHECK(DistanceTo({point, slot->object}, building->Position()) > 2);

        const TankAI& miner = Place(6, "P=0");
        int unreached = 0;
        for (int i = 0; i < 200; ++i) {
            const engine::Object& mine = *GameManager::gameManager->SetMine("Skill_Mine", miner)->object;
            const float reach = mine.Get<engine::SphereCollider>()->radius + slimmestBody / 2;
            unreached += DistanceTo(routes[0], mine.Position()) > reach;
        }
        CHECK(unreached < 5);
    }
}

TEST_CASE_FIXTURE(WholeBattle, "the keep shows what the base has lost, and is whole in the next battle")
{
    const auto harms = [] {
        const auto shown = engine::World::Find("meadow")->Find("harms")->Children();
        return std::ranges::count_if(shown, [](const engine::Object* harm) { return harm->IsActive(); });
    };
    const auto isRed = [] { return engine::World::Find("tx_remainHp")->Get<engine::Text>()->colour.g < 1; };
    StartBattle();
    for (const int shown : {0, 1, 2, 3}) {
        SupplyHome::me->SetDamage(SupplyHome::me->_allhp * 0.22f);
        Run(0.2f);
        CHECK(harms() == shown);
        CHECK(isRed() == (shown >= 2));
        CHECK(engine::World::Find("meadow")->Find("blow")->IsActive());
    }
    StartBattle();
    Run(4);
    CHECK(harms() == 0);
    CHECK_FALSE(isRed());
}
