/*
 * Samples a running battle at fixed intervals and sums up what it sees by topic. Each Observe
 * reads the floating texts, then the roles, enemies and base; Follow compares a unit's health with
 * that of the look before, while Average and Last collect attributes and the time that states
 * last. Tell turns the sums into lines. All weights assume that exactly one interval passes
 * between two looks, so the caller must run the world for that long each time.
 */
#include "battle/fights/FightNotes.h"

#include <algorithm>
#include <cmath>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/SupplyHome.h"
#include "battle/hud/Dashboard.h"
#include "battle/hud/TextBloodManager.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "engine/drawing/Renderer.h"
#include "engine/physics/Collider.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using namespace engine;

void FightNotes::Observe()
{
    // Texts and effects are read even while the game is paused; units and bars are not, so a pause
    // adds nothing to their seconds.
    ReadTexts();
    if (b_watchesEffects) WatchEffects();
    if (SaveManager::gamePause) return;
    // Roles are remembered here, so that one which has left the game's list is still looked at, as
    // long as its object exists.
    for (const Ref<TankAI>& role : GameManager::list_inBattleTanks)
        if (std::ranges::find(roles, role) == roles.end()) roles.push_back(role);
    for (const Ref<TankAI>& role : roles)
        if (role) Look(*role);
    for (const Ref<EnemyAI>& enemy : GameManager::gameManager->allEnemys)
        if (enemy) Look(*enemy);
    Follow(*SupplyHome::me->object, SupplyHome::me->_hp, true, base);
    if (b_readsBars) LookAtBars();
}

void FightNotes::LookAway()
{
    // With no earlier state known, Follow takes the next look as a fresh start and finds no
    // difference. The sums gathered so far stay. Bars remain unread from here on.
    units.clear();
    b_readsBars = false;  // they show hits and heals only
}

void FightNotes::Topic::Average(const char* what, float value)
{
    // All units of a topic share one mean, weighted by time: two roles with ranges 10 and 20 over
    // the same looks give 15.
    Mean& mean = means[what];
    mean.sum += value * interval;
    mean.seconds += interval;
}

void FightNotes::Topic::Last(const char* what, bool b_lasts)
{
    // The entry is made only when the state holds, which keeps states that never came out of the
    // answer. Two units slowed for one second add up to 2.
    if (b_lasts) sums[what] += interval;
}

static bool IsTinted(const Object& model)
{
    const Ref<MeshRenderer> shape = model.GetBelow<MeshRenderer>();
    return shape && shape->material && shape->material->GetFloat("_EffectIntensity") > 0;
}

void FightNotes::Look(const TankAI& unit)
{
    Topic& topic = unit.receivedTankData.iAmSummon ? partner : role;
    // This goes before the return below, so that the fall itself is counted. The attributes of the
    // fallen stay out of the means.
    Follow(*unit.object, unit._hp, !unit.DeadHp(), topic);
    topic.Last("down", unit.DeadHp());
    if (unit.DeadHp()) return;
    topic.Last("tinted", IsTinted(*unit.model));
    topic.Average("attack power", unit.GetAllDamage());
    topic.Average("interval", GameManager::GetRateTime(unit));
    topic.Average("range", unit.Get<SphereCollider>()->radius);
    topic.Average("critical chance", unit._crit + unit._crit_Get);
    topic.Average("critical damage", unit._critDamageP + unit._critDamageP_Get);
    topic.Average("defence", unit._defenWL * (1 + unit._upDefenWLP) + unit._defenYS * (1 + unit._upDefenYSP));
    topic.Average("full hp", unit.AllHp());
}

// Beside what befalls them: by how much that changes them.
void FightNotes::Look(EnemyAI& enemy)
{
    Topic& topic = enemy._dataLine == enemyLine ? it : enemies;
    Follow(*enemy.object, enemy._hp, enemy.IsInBattle(), topic);
    if (!enemy.IsInBattle()) return;
    // The watched kind is also told in absolute values. What follows below applies to both topics
    // and is relative to the enemy's own base values, so 1 means unchanged and a speed of 0.5
    // means slowed to half.
    if (&topic == &it) {
        it.Average("full hp", enemy._allhp);
        it.Average("walks", enemy._saveSpeed);
        it.Average("strikes", enemy._saveDamageWL + enemy._saveDamageYS);
        it.Average("armour", enemy._defenWL + enemy._defenYS);
        it.Average("taken off hits", enemy._offsetDefen);
        it.Last("casting", enemy.b_casting);
        it.Last("fighting", enemy.startAttack);
    }
    const float defence = enemy._defenWL + enemy._defenYS;
    if (!enemy.stopMove) topic.Average("speed", enemy._speed / enemy._saveSpeed);
    // Enemies without any defence are left out, which also avoids a division by zero.
    if (defence > 0) topic.Average("defence", (enemy.TrueDefen(true) + enemy.TrueDefen(false)) / defence);
    topic.Average("attack", enemy.GetAllDamage() / (enemy._saveDamageWL + enemy._saveDamageYS));
    topic.Last("slowed", enemy.b_slowStart);
    topic.Last("frozen", enemy.b_freezStart);
    topic.Last("stunned", enemy.b_stunStart);
    topic.Last("held", enemy.b_held);
    topic.Last("thrown up", enemy.b_flyStart);
    topic.Last("rooted", enemy.notMoveStart);
    topic.Last("pushed", enemy.moveForce);
    topic.Last("burning", enemy.b_burningStart);
    topic.Last("corroded", enemy.b_fushiStart);
    topic.Last("bleeding", enemy.b_bleedStart);
    topic.Last("poisoned", enemy.b_du);
    topic.Last("marked", enemy.b_lingGMarkStart);
    topic.Last("silent", enemy.silent);
    topic.Last("tinted for nothing", IsTinted(*enemy.model) && !enemy.B_debuffDoing());
}

void FightNotes::Follow(const Thing& unit, float hp, bool b_there, Topic& topic)
{
    // For a unit seen for the first time, the stored state is the present one, so nothing is
    // counted. For a known one, the exchange hands out the old state and keeps the new.
    const auto [known, b_new] = units.try_emplace(unit.Id(), Unit{hp, b_there});
    const Unit before = std::exchange(known->second, {hp, b_there});
    // Whoever was away at the last look is not compared, so health set while away, or on coming
    // back, is no gain or loss.
    if (!before.b_there) return;
    if (!b_there) topic.sums["falls"] += 1;
    // Health below zero is cut off: a blow that takes a unit from 30 to -50 counts as 30.
    if (hp < before.hp) topic.sums["loses hp"] += before.hp - std::max(hp, 0.f);
    if (hp > before.hp) topic.sums["gains hp"] += hp - before.hp;
}

// Those of the healthy must not look like those of the dying.
void FightNotes::LookAtBars()
{
    constexpr float low = 0.45f;
    for (const Object* bar : GameManager::gameManager->bloodBox->Children()) {
        const Ref<Object> blood = bar->IsActive() ? bar->Find("blood") : nullptr;
        if (!blood || bar->Get<Slider>()->Value() <= low) continue;
        // The image that counts as wrong depends on whose bar it is, told by the start of its
        // name.
        const char* wrong = bar->GetName().starts_with("hpSlider_My") ? "bar_red" : "bar_low";
        shown.Last("healthy with a low bar", blood->Get<Image>()->sprite->assetName.ends_with(wrong));
    }
}

static std::string LookOf(const Text& text)
{
    // Words are kept as they are, but numbers are told by colour alone, or every amount would
    // become an entry of its own.
    if (text.text.find_first_of("0123456789") == std::string::npos) return '"' + text.text + '"';
    const Colour& colour = text.colour;
    if (colour == Colour()) return "white numbers";
    if (colour.g > colour.r) return "green numbers";
    return colour.r == 1 ? "orange numbers" : "red numbers";
}

void FightNotes::ReadTexts()
{
    // lastText must not move during the loop, since the texts need not stand in the order they
    // came. With lastText at 5 and texts 7 and 6, both are new; moving it at once would lose the
    // 6.
    int latest = lastText;
    for (Object* text : texts->Children()) {
        const int spawn = pool->SpawnNumber(*text);
        if (spawn > lastText) shown.sums[LookOf(*text->Get<BloodText>()->damageText)] += 1;
        latest = std::max(latest, spawn);
    }
    lastText = latest;
}

static void FindEffects(const Object& object, std::map<int, const Object*>& found)
{
    // An inactive object hides all that is below it, so the search stops here. Below an effect it
    // goes on, and effects inside it are found as well.
    if (!object.IsActiveSelf()) return;
    if (object.GetName().starts_with("ef_")) found[object.Id()] = &object;
    for (const Object* child : object.Children()) FindEffects(*child, found);
}

// How many of each kind come, how large they are and how long they stay.
void FightNotes::WatchEffects()
{
    std::map<int, const Object*> found;
    for (const Object* root : World::Roots()) FindEffects(*root, found);
    for (const auto& [id, effect] : found) {
        const std::string name = effect->GetName().substr(0, effect->GetName().find(" (Copy)"));
        effects.sums["seconds of " + name] += interval;
        // An effect counts as new if its id was absent at the last look, so an object that goes
        // and comes back later counts again. Its size is the one at this first look: a scale of
        // 1.52 adds " of size 1.5", and 1 adds nothing.
        if (seenEffects.contains(id)) continue;
        const float size = Rounded(effect->Scale().x, 1);
        effects.sums[name + (size == 1 ? "" : " of size " + PrintNumber(size))] += 1;
    }
    seenEffects.clear();
    for (const auto& [id, effect] : found) seenEffects.insert(id);
}

// Three digits, or all of a large whole number.
static std::string Print(double number)
{
    // So 1234.2 becomes 1234, 41.23 becomes 41.2 and 0.456 becomes 0.46.
    return PrintNumber(Rounded(float(number), std::abs(number) >= 100 ? 0 : std::abs(number) >= 10 ? 1 : 2));
}

std::string FightNotes::Tell() const
{
    int64_t damage = 0;
    for (const auto& [role, done] : Dashboard::dicStatData_chKey_Damage) damage += done;
    std::string told = "all: damage " + std::to_string(damage) + ", points " +
                       std::to_string(kCreatRandomRoleManager::me->Points()) + ", base " +
                       Print(SupplyHome::me->_allhp);
    const std::pair<const char*, const Topic&> topics[] = {{"role", role},       {"partner", partner}, {"it", it},
                                                           {"enemies", enemies}, {"base", base},       {"shown", shown},
                                                           {"effects", effects}};
    for (const auto& [name, topic] : topics) {
        std::string line;
        // The seconds cannot be zero, as a mean exists only once Average has added an interval to
        // it.
        for (const auto& [what, mean] : topic.means) line += ", " + what + " " + Print(mean.sum / mean.seconds);
        for (const auto& [what, sum] : topic.sums) line += ", " + what + " " + Print(sum);
        if (!line.empty()) told += std::string("\n") + name + ": " + line.substr(2);
    }
    return told;
}

}  // namespace MyGame
