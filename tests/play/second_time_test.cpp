#include <algorithm>
#include <set>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/ClockState.h"
#include "engine/core/Random.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Trail.h"
#include "engine/storage/SaveFile.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Groups.h"
#include "engine/ui/HastyTaps.h"
#include "play/played_game.h"

using namespace engine;

namespace {

using BattleSight = std::vector<std::string>;  // a line for whatever is seen or heard, sorted

template <class T>
std::string Print(const T& value)
{
    return " " + TypeOf<T>().print(&value, "");
}

std::string Rounded(Vec3 value) { return Print(glm::round(value * 10.f) / 10.f + 0.f); }

bool IsSeenOrHeard(const Component& component)
{
    if (!component.IsEnabled()) return false;
    if (IsA<AudioSource>(component)) return static_cast<const AudioSource&>(component).IsPlaying();
    if (IsA<Graphic>(component)) return static_cast<const Graphic&>(component).colour.a > 0;
    return IsA<MeshRenderer>(component) || IsA<ParticleSystem>(component) || IsA<Trail>(component);
}

// What lasts on purpose: the bridge stays down, the boss's trailing bar goes on from where the last boss has left it,
// and what a role has said is not heard again for two minutes. The lobby is not shown.
bool IsLeftOut(const std::string& name)
{
    static const std::set<std::string> names = {"bridge", "bossWhiteSlider", "lobby"};
    return names.contains(name) || name.starts_with("voice_");
}

void Look(const Object& object, std::string path, BattleSight& sight)
{
    constexpr float parked = 2000;  // there closed panels lie
    const Vec3 position = object.Position(), scale = object.Scale();
    if (!object.IsActiveSelf() || IsLeftOut(object.GetName()) || position.x > parked || scale == Vec3(0)) return;
    if (const Ref<AlphaGroup> group = object.Get<AlphaGroup>(); group && group->alpha == 0) return;

    path += "/" + object.GetName().substr(0, object.GetName().find(" (Copy)"));
    for (const Component* component : object.Components()) {
        if (!IsSeenOrHeard(*component)) continue;
        std::string line = path + Rounded(position) + Rounded(object.Rotation() * Vec3(1)) + Rounded(scale);
        for (const FieldInfo& field : component->GetClass().fields)
            line += " " + field.name + "=" + field.type->print(field.In(component), "");
        if (const Ref<MeshRenderer> shape = object.Get<MeshRenderer>(); shape && shape->material)
            for (const char* colour : {"_AlbedoColor", "_EffectColor", "_EffectIntensity"})
                line += Print(shape->material->GetColour(colour));
        sight.push_back(line);
    }
    for (const Object* child : object.Children()) Look(*child, path, sight);
}

// What happens in each n-th frame, or in steps, then meets the same moments, and sums of time round alike.
void AlignClock()
{
    constexpr int anyPeriod = 232'792'560;  // can be divided by each number up to 20
    ClockState& clock = TheClock();
    clock.frames += anyPeriod - clock.frames % anyPeriod;
    clock.stepTime = clock.gameTime = std::ceil(clock.gameTime);
    clock.realTime = std::ceil(clock.realTime);
    HastyTaps::Clear();
}

// The first four minutes and a half.
std::vector<BattleSight> Fight(PlayedGame& game)
{
    MyGame::GameManager::HoldBattle(*MyGame::GameManager::gameManager);  // one behind the lobby would draw lots, too
    game.Play("wait 3");
    AlignClock();
    SeedRandom(5);
    game.Play("press btn_goBattle\nuntil btn_summon\nwait 3");

    std::vector<BattleSight> sights(90);
    for (BattleSight& sight : sights) {
        game.Play("fight good 3.008");  // ends between two frames
        for (const Object* root : World::Roots()) Look(*root, "", sight);
        std::ranges::sort(sight);
    }
    return sights;
}

void Leave(PlayedGame& game, std::string_view way)
{
    for (int picks = 0; MyGame::SaveManager::gamePause && picks < 100; ++picks) game.Play("fight 0.1");
    game.Play("press btn_pause");
    game.Play(way);
}

}  // namespace

TEST_CASE("a battle looks and sounds the same, whatever was fought before")
{
    PlayedGame game;
    TheClock().gameTime = TheClock().stepTime = TheClock().realTime = 32768;  // sums round alike until it has doubled
    SaveFile::Save("BossItemShowOver", true);                                 // what is told once was told
    CHECK(game.driver->Play(*Files::Read("tools/tours/steps/grown.drive"), "tools/tours/steps/grown.drive"));
    game.Play("taught\nwait 2");

    const std::vector<BattleSight> first = Fight(game);
    Leave(game, "press btn_giveUp\nuntil btn_returnToHome\nwait 1\npress btn_returnToHome");
    game.Play("until btn_goBattle\ngone UI_Loading\nwait 2\npress im_btnLeft\npress btn_goBattle\nuntil btn_summon");
    game.Play("fight skilled 150");
    Leave(game, "press btn_toLobby\nuntil btn_goBattle\nwait 2\npress im_btnRight");
    const std::vector<BattleSight> second = Fight(game);

    const auto [before, after] = std::ranges::mismatch(first, second);
    if (before == first.end()) return;
    BattleSight onlyFirst, onlySecond;
    std::ranges::set_difference(*before, *after, std::back_inserter(onlyFirst));
    std::ranges::set_difference(*after, *before, std::back_inserter(onlySecond));
    std::string changes = "look " + std::to_string(before - first.begin());
    for (const std::string& line : onlyFirst) changes += "\nfirst:  " + line;
    for (const std::string& line : onlySecond) changes += "\nsecond: " + line;
    FAIL(changes);
}
