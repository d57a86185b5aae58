#include <algorithm>
#include <set>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "battle/field/SupplyHome.h"
#include "data/Roles.h"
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
#include "progression/roles/TeamDataManager.h"
#include "rules/Cells.h"

using namespace engine;
using namespace MyGame;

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

// What lasts on purpose: the bridge stays down, and the boss's trailing bar goes on from where the last boss has left
// it. The lobby is not shown.
bool IsLeftOut(const std::string& name)
{
    static const std::set<std::string> names = {"bridge", "bossWhiteSlider", "lobby"};
    return names.contains(name);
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
        if (IsA<AudioSource>(*component)) line += Print(static_cast<const AudioSource*>(component)->Gain());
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

struct Battle {
    int stage;
    std::vector<int> team;
    const char* way;
    size_t looks;  // one each three seconds
};

// Everybody has grown far, and wears other talents than the others.
void Prepare(const Battle& battle)
{
    SaveManager& player = *SaveManager::me;
    player._xunhuanSelectBattleLine = battle.stage - 1;
    TeamDataManager::me->dic_TeamDataOtherMode["season"] = battle.team;
    for (const int role : battle.team) {
        player.dic_ChKey_Level[role] = player.dic_ChKey_TuPoLevel[role] = 60;
        const std::vector<int> talents = Rules::Numbers(player.dataTankM[role].recomLines);
        for (size_t slot = 0; slot < 3; ++slot) {
            const int talent = talents[(3 * size_t(role) + slot) % talents.size()];
            player.dic_ChKey_TalentIDs[role][slot] = talent;
            player.dic_TalentLine_Level[talent] = 10;
        }
    }
}

std::vector<BattleSight> Fight(PlayedGame& game, const Battle& battle)
{
    GameManager::HoldBattle(*GameManager::gameManager);  // one behind the lobby would draw lots, too
    Prepare(battle);
    game.Play("wait 125");  // for two minutes no role says what another one has said
    AlignClock();
    SeedRandom(5);
    IdleModeManager::me->BtnGoBattle();  // a finger would take some frames, in which the last battle still draws lots
    game.Play("until btn_summon\nwait 3");
    SupplyHome::me->_hp = 1e4f;  // so that it lasts, whatever becomes of the stages

    std::vector<BattleSight> sights;
    while (GameManager::b_init && sights.size() < battle.looks) {
        game.Play("fight " + std::string(battle.way) + " 3.008");  // ends between two frames
        BattleSight& sight = sights.emplace_back();
        for (const Object* root : World::Roots()) Look(*root, "", sight);
        std::ranges::sort(sight);
    }
    return sights;
}

// Only the way over the result loads the lobby anew.
void Leave(PlayedGame& game, bool b_overResult)
{
    for (int picks = 0; SaveManager::gamePause && picks < 100; ++picks) game.Play("fight 0.1");
    game.Play("fight until btn_pause\npress btn_pause");
    game.Play(b_overResult ? "press btn_giveUp\nuntil btn_returnToHome\nwait 1\npress btn_returnToHome"
                           : "press btn_toLobby");
    game.Play("until btn_goBattle\ngone UI_Loading\nwait 2");
}

std::string Difference(const std::vector<BattleSight>& first, const std::vector<BattleSight>& second)
{
    const auto [before, after] = std::ranges::mismatch(first, second);
    if (before == first.end() || after == second.end()) return first.size() == second.size() ? "" : "one is longer";
    BattleSight onlyFirst, onlySecond;
    std::ranges::set_difference(*before, *after, std::back_inserter(onlyFirst));
    std::ranges::set_difference(*after, *before, std::back_inserter(onlySecond));
    std::string changes = "look " + std::to_string(before - first.begin());
    for (const std::string& line : onlyFirst) changes += "\nfirst:  " + line;
    for (const std::string& line : onlySecond) changes += "\nsecond: " + line;
    return changes;
}

}  // namespace

TEST_CASE("a battle looks and sounds the same, whatever was fought before")
{
    PlayedGame game;
    SaveFile::Save("BossItemShowOver", true);  // what is told once was told
    game.Play("play tools/tours/steps/guest.drive");
    for (int stage = 0; stage < 60; ++stage)
        game.Play("ask SaveLevelXunHuan rc_saveLevel=1|" + std::to_string(40000 + stage) + " rc_waveOver=31");
    game.Play("taught\nplay tools/tours/steps/return.drive\nwait 2");
    TheClock().gameTime = TheClock().stepTime = TheClock().realTime = 32768;  // sums round alike until it has doubled

    const Battle battles[] = {
        {46, {0, 1, 3, 4, 6, 12}, "good", 85},
        {36, {2, 5, 7, 9, 10, 16}, "skilled", 85},
        {30, {11, 13, 14, 15, 17, 20}, "good", 85},
    };
    std::vector<std::vector<BattleSight>> first;
    for (const Battle& battle : battles) {
        first.push_back(Fight(game, battle));
        Leave(game, first.size() < std::size(battles));
    }
    for (size_t i = 0; i < first.size(); ++i) {
        CAPTURE(battles[i].stage);
        const std::string difference = Difference(first[i], Fight(game, battles[i]));
        CHECK_MESSAGE(difference.empty(), difference);
        Leave(game, false);
    }
}
